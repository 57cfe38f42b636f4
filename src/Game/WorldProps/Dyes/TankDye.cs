namespace Pelmora.WorldProps.Dyes;

/// <summary>The dyes of the main street by their numbers. Its palettes have an entry for each, in this order.</summary>
public enum Dye
{
    /// <summary>Clear water.</summary>
    Default,
    Red,
    Yellow,
    Blue,
    Green,
    White,
}

/// <summary>How a tank looks with one dye in it.</summary>
public class TankDye
{
    public required Color MainColor { get; set; }
    public required Color EdgeColor { get; set; }
    public required Color BubbleColor { get; set; }

    /// <summary>Of the burst with which it comes in.</summary>
    public required Color DyeColor { get; set; }

    public static float OpacityOf(Dye dye) => dye == Dye.Default ? 0.5f : 0.9f;

    internal ColorChange ChangeOf(IReadOnlyList<Drawable> water, IReadOnlyList<Drawable> bubbles, float opacity) => new ColorChange()
        .Add(water, "_ColorMain", MainColor)
        .Add(water, "_ColorEdge", EdgeColor)
        .Add(water, "_Opacity", opacity)
        .Add(bubbles, "_TintColor", BubbleColor);
}
