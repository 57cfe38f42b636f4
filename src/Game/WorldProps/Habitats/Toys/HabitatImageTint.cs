/*
 * Picks a mesh and a colour for an image from a saved pair of indices, and writes the same pair
 * back when the habitat is saved. The indices are kept in fields because the image itself holds
 * only the mesh and the colour.
 */
namespace Pelmora.WorldProps.Habitats.Toys;

/// <summary>A thing whose shape and colour stand in the layout of its habitat.</summary>
public sealed class HabitatImageTint : EnvObject
{
    private int _spriteIndex;
    private int _colorIndex;

    /// <summary>The shapes that it can have.</summary>
    public required IReadOnlyList<Mesh> Sprites { get; set; }
    public required IReadOnlyList<Color> Colors { get; set; }
    public required Model Image { get; set; }

    public override void ApplySpawnSettings(string settings)
    {
        // Each index falls back to 0 on its own: with three shapes and three colours, "5,1" gives
        // shape 0 and colour 1. Both lists therefore need at least one entry.
        static int Index(string text, int count) => Utils.StringToInt(text) is >= 0 and var index && index < count ? index : 0;

        (_spriteIndex, _colorIndex) = (0, 0);
        if (settings.Split(',') is [var sprite, var color])
            (_spriteIndex, _colorIndex) = (Index(sprite, Sprites.Count), Index(color, Colors.Count));
        else
            Log.Warning($"{this}: the saved state '{settings}' is malformed, showing the first shape and colour.");
        (Image.Mesh, Image.Color) = (Sprites[_spriteIndex], Colors[_colorIndex]);
    }

    public override HabitatObjectData GenerateObjectData()
    {
        var data = base.GenerateObjectData();
        data.StateData = FormattableString.Invariant($"{_spriteIndex},{_colorIndex}");
        return data;
    }
}
