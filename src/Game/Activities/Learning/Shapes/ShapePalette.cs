/*
 * Resolves the configured colour entries once, in the constructor, and keeps each colour with the
 * clip that says its name. Colours and shapes are then turned into sound ids by lookup.
 */
namespace Pelmora.Activities.Learning.Shapes;

/// <summary>The colours of the shapes game, and what its colours and shapes are called.</summary>
public sealed class ShapePalette
{
    private readonly List<(Color Color, SoundId Name)> _named = [];

    public ShapePalette(ColorsData data)
    {
        foreach (var entry in data.ShapesColors)
        {
            // An entry is a position in data.Colors and must pass three tests: it is a number, it
            // lies in the list, and its swatch parses. With five colours, '5' finds no swatch, so
            // it is logged and left out.
            if (int.TryParse(entry, out var index) && data.Colors.ElementAtOrDefault(index) is { } swatch
                && Color.TryParse(swatch.Color, out var color))
                _named.Add((color, swatch.Audio));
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
