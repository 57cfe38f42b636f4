namespace Pelmora.Presentation.Themes;

/// <summary>A time of the year, from one day to the one on which it is over.</summary>
public abstract class TimeOfYear
{
    public int StartDay { get; set; }
    public int StartMonth { get; set; }
    public int EndDay { get; set; }
    public int EndMonth { get; set; }
    public bool IsCurrent => TimedObject.IsCurrentInYear(StartDay, StartMonth, EndDay, EndMonth);
}

public sealed class TimedSprite : TimeOfYear
{
    public required Picture Sprite { get; set; }
}

/// <summary>Shows the first picture whose time has come; without any, the sprite stays as it is.</summary>
public sealed class TimedSpriteSetter : Component
{
    /// <summary>None is the one beside it.</summary>
    public Sprite? Renderer { get; set; }
    public IReadOnlyList<TimedSprite> TimedSprites { get; set; } = [];

    protected override void OnStart()
    {
        if (TimedSprites.FirstOrDefault(sprite => sprite.IsCurrent) is { } current)
            (Renderer ?? Node.Find<Sprite>())?.Picture = current.Sprite;
    }
}
