namespace Pelmora.Activities.Learning.Shapes;

/// <summary>The colours of the shapes game, and what its colours and shapes are called.</summary>
public sealed class ShapePalette
{
    private static readonly SoundId[] ColorSounds =
        ["Color_Red", "Color_Orange", "Color_Yellow", "Color_Green", "Color_Blue", "Color_Purple", "Color_Pink"];

    private readonly List<(Color Color, SoundId Name)> _named = [];

    /// <summary>A colour has its name by its place in the list, so those behind the last name are left out.</summary>
    public ShapePalette(ColorsData data)
    {
        if (data.ShapesColors.Count > ColorSounds.Length)
            Log.Error($"{nameof(ColorsData)}.{nameof(data.ShapesColors)}: only the first {ColorSounds.Length} have spoken names");
        foreach (var (entry, name) in data.ShapesColors.Zip(ColorSounds))
        {
            if (int.TryParse(entry, out var index) && Color.TryParse(data.Colors.ElementAtOrDefault(index)?.Color, out var color))
                _named.Add((color, name));
            else
                Log.Error($"{nameof(ColorsData)}.{nameof(data.ShapesColors)}: '{entry}' is no colour, playing without it");
        }

        Colors = _named.ConvertAll(named => named.Color);
    }

    public IReadOnlyList<Color> Colors { get; }

    /// <summary>None for a colour from elsewhere.</summary>
    public SoundId GetColorSound(Color color) => _named.Find(named => ColorUtils.CompareColors(named.Color, color)).Name;

    public static SoundId GetShapeSound(ShapesType shape) => shape switch
    {
        ShapesType.Circle => "Shapes_Shape_Circle",
        ShapesType.Diamond => "Shapes_Shape_Diamond",
        ShapesType.Oval => "Shapes_Shape_Oval",
        ShapesType.Rectangle => "Shapes_Shape_Rectangle",
        ShapesType.Square => "Shapes_Shape_Square",
        ShapesType.Triangle => "Shapes_Shape_Triangle",
        _ => default(SoundId),
    };
}
