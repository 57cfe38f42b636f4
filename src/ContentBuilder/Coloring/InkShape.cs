using SkiaSharp;

namespace Pelmora.ContentBuilder.Coloring;

public enum InkFill
{
    /// <summary>Paper: it hides what lies behind it and can be coloured.</summary>
    White,

    /// <summary>Solid, for eyes and mouths.</summary>
    Ink,

    /// <summary>White without a line, on solid ink.</summary>
    Glint,

    /// <summary>Only a line.</summary>
    None,
}

/// <summary>One closed shape or line of a colouring page; all are drawn with the same pen.</summary>
/// <param name="Number">counts the shapes of the picture that it comes from, from 1</param>
public sealed record InkShape(SKPath Path, InkFill Fill, int Number = 0)
{
    public InkShape Moved(SKMatrix matrix)
    {
        var path = new SKPath(Path);
        path.Transform(matrix);
        return this with { Path = path };
    }

    public static SKRect BoundsOf(IEnumerable<InkShape> shapes) =>
        shapes.Select(shape => shape.Path.TightBounds).Aggregate((all, one) => SKRect.Union(all, one));
}
