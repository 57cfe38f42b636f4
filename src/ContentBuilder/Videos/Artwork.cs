using SkiaSharp;

namespace Pelmora.ContentBuilder.Videos;

/// <summary>A picture for a film. It is drawn only when it is known how large it will ever be seen.</summary>
/// <param name="Bounds">where it lies around the middle of a thing of size 1</param>
/// <param name="Draw">at a width and height in pixels</param>
internal sealed record Artwork(SKRect Bounds, Func<int, int, SKBitmap> Draw)
{
    /// <summary>For what is drawn before the child's eyes: the darker a pixel is here, the sooner it shows.</summary>
    public Func<int, int, SKBitmap>? DrawOrder { get; init; }

    /// <summary>
    /// All that it is drawn from, where that is known: films that show it at the same size then draw it only once.
    /// </summary>
    public string? Recipe { get; init; }

    /// <summary>A part of a picture, measured against the whole that gives a thing its size and its middle.</summary>
    public static SKRect Within(SKRect whole, SKRect part)
    {
        var side = MathF.Max(whole.Width, whole.Height);
        return SKRect.Create((part.Left - whole.MidX) / side, (part.Top - whole.MidY) / side,
            part.Width / side, part.Height / side);
    }

    /// <summary>Paints something so that an area of it fills the picture.</summary>
    public static Func<int, int, SKBitmap> Painting(SKRect area, Action<SKCanvas> paint) => (width, height) =>
    {
        var picture = new SKBitmap(width, height, SKColorType.Rgba8888, SKAlphaType.Premul);
        using var canvas = new SKCanvas(picture);
        canvas.Clear();
        canvas.Scale(width / area.Width, height / area.Height);
        canvas.Translate(-area.Left, -area.Top);
        paint(canvas);
        return picture;
    };

    public Artwork Tinted(SKColor color) => new(Bounds, (width, height) =>
    {
        var picture = Draw(width, height);
        using var canvas = new SKCanvas(picture);
        canvas.DrawColor(color, SKBlendMode.Modulate);
        return picture;
    })
    {
        Recipe = Recipe == null ? null : $"{Recipe} {color}",
    };
}

/// <summary>The pictures of one movement; what stands still has only one.</summary>
internal sealed record Movement(string Name, bool Loops, Artwork[] Poses);

/// <summary>All that a thing can look like. Its first movement is what it does by itself.</summary>
/// <param name="Size">of its longer side, unless the film wants another</param>
internal sealed record Figure(float Size, IReadOnlyList<Movement> Movements)
{
    public Figure(float size, Artwork picture) : this(size, [new("still", true, [picture])]) { }

    public Movement? Find(string name) => Movements.FirstOrDefault(movement => movement.Name == name);
}
