namespace Pelmora.Presentation.Motion;

/// <summary>Leaves a sprite as faded as the next scene of play expects it, whenever it is switched off.</summary>
public sealed class AlphaSetter : Component
{
    /// <summary>None is the one beside it.</summary>
    public Sprite? Renderer { get; set; }
    public float OnDisableAlpha { get; set; }

    protected override void OnDisabled() => (Renderer ?? Node.Find<Sprite>())?.SetAlpha(OnDisableAlpha);
}
