namespace Pelmora.Engine.Interface.Controls;

/// <summary>Knows which text field hears the keys.</summary>
internal sealed class TypingFocus
{
    public TextField? Field { get; set; }

    /// <summary>The last step whose keys a field has read.</summary>
    public long KeyFrame { get; set; } = -1;
}
