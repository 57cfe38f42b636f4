using System.Numerics;
using SkiaSharp;

namespace Pelmora.ContentBuilder.ShapeToys;

/// <summary>One of the shapes that children learn by name, around its middle, with y up.</summary>
internal sealed record PlainShape(string Name, Vector2 Size)
{
    /// <summary>How large each shape is when a child holds it.</summary>
    private static readonly Dictionary<string, Vector2> TokenSizes = new()
    {
        ["Circle"] = new(190, 190),
        ["Diamond"] = new(160, 220),
        ["Oval"] = new(220, 140),
        ["Rectangle"] = new(220, 125),
        ["Square"] = new(175, 175),
        ["Triangle"] = new(220, 195),
    };

    public PlainShape Token => this with { Size = TokenSizes[Name] };
    public string TokenPicture => "Shapes_" + Name;

    /// <summary>
    /// Whether the token has to make a quarter turn to lie like this one. A triangle keeps its tip where it is.
    /// </summary>
    public bool LiesAcrossToken => Name != "Triangle" && (Size.X - Size.Y) * (Token.Size.X - Token.Size.Y) < 0;

    /// <summary>None for a name that is no such shape.</summary>
    public static PlainShape? Find(string name) => TokenSizes.TryGetValue(name, out var size) ? new(name, size) : null;

    /// <summary>The corners of its outline, pushed outwards; a round shape has many.</summary>
    public SKPoint[] Corners(float margin = 0)
    {
        const int CornersOfRound = 16;
        var (x, y) = (Size.X / 2 + margin, Size.Y / 2 + margin);
        return Name switch
        {
            "Triangle" => [new(0, y), new(-x - margin, -y), new(x + margin, -y)],
            "Diamond" => [new(0, y + margin / 2), new(-x - margin / 2, 0), new(0, -y - margin / 2), new(x + margin / 2, 0)],
            "Rectangle" or "Square" => [new(x, y), new(-x, y), new(-x, -y), new(x, -y)],
            _ => [.. Enumerable.Range(0, CornersOfRound)
                .Select(i => MathF.SinCos(i * MathF.Tau / CornersOfRound))
                .Select(way => new SKPoint(x * way.Cos, y * way.Sin))],
        };
    }

    /// <summary>Soft to the touch, but with corners that can still be counted.</summary>
    public SKPath Path()
    {
        using var path = new SKPathBuilder();
        if (Name is "Circle" or "Oval")
        {
            path.AddOval(SKRect.Create(-Size.X / 2, -Size.Y / 2, Size.X, Size.Y));
            return path.Detach();
        }

        path.AddPoly(Corners());
        using var sharp = path.Detach();
        var rounding = (10 + MathF.Min(Size.X, Size.Y) * 0.09f) * (Name == "Triangle" ? 1.6f : 1);
        using var soft = new SKPaint { PathEffect = SKPathEffect.CreateCorner(rounding) };
        return soft.GetFillPath(sharp);
    }
}
