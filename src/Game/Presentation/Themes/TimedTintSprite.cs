namespace Pelmora.Presentation.Themes;

/// <summary>Colours a sprite at one time of the year.</summary>
public sealed class TimedTintSprite : TimedObject
{
    /// <summary>None is the one beside it.</summary>
    public Sprite? SpriteRenderer { get; set; }
    public Color Tint { get; set; } = Color.White;

    protected override void OnStart()
    {
        if (IsCurrent)
            (SpriteRenderer ?? Node.Find<Sprite>())?.Color = Tint;
    }
}
