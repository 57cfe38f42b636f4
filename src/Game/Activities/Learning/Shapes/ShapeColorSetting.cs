namespace Pelmora.Activities.Learning.Shapes;

/// <summary>A shape in a colour. Two that look alike stay two: only one of them is the one that was asked for.</summary>
public sealed class ShapeColorSetting(ShapesType shape, Color color)
{
    public ShapesType Shape => shape;
    public Color Color => color;

    /// <summary>Whether the other one looks the same, however faint it is.</summary>
    public bool Equals(ShapeColorSetting? other) => other?.Shape == Shape && ColorUtils.CompareColors(Color, other.Color);
}
