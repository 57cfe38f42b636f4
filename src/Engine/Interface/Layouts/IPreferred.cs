namespace Pelmora.Engine.Interface.Layouts;

/// <summary>Says how large it would like to be. Layouts ask in every step, so the answer must be at hand when nothing has changed.</summary>
public interface IPreferred
{
    float PreferredWidth { get; }

    /// <summary>For the width that it has now.</summary>
    float PreferredHeight { get; }
}
