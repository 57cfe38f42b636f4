namespace Pelmora.WorldProps.Dyes;

/// <summary>The dyes of the main street by their numbers.</summary>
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

/// <summary>How one thing looks with each dye.</summary>
public sealed class DyeColors
{
    public required Color Default { get; set; }
    public required Color Red { get; set; }
    public required Color Yellow { get; set; }
    public required Color Blue { get; set; }
    public required Color Green { get; set; }
    public required Color White { get; set; }

    public static float OpacityOf(Dye dye) => dye == Dye.Default ? 0.5f : 0.9f;

    public Color Of(Dye dye) => dye switch
    {
        Dye.Red => Red,
        Dye.Yellow => Yellow,
        Dye.Blue => Blue,
        Dye.Green => Green,
        Dye.White => White,
        _ => Default,
    };
}
