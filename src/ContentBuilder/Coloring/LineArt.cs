using SkiaSharp;

namespace Pelmora.ContentBuilder.Coloring;

/// <summary>A colouring page as it comes out: the ink, and the regions between.</summary>
public sealed class LineArt : IDisposable
{
    public const int Width = 1600;
    public const int Height = 1200;

    private const int FewestRegions = 12;
    private const int MostRegions = 80;
    private const int SmallestRegion = 800;

    /// <summary>Sixteen shades make an edge as smooth as all would, and its file much smaller.</summary>
    private const int AlphaStep = 17;

    private static readonly SKImageInfo Plain = new(Width, Height, SKColorType.Rgba8888, SKAlphaType.Premul);

    /// <summary>How much of the paint each pixel hides. The glint of an eye hides it like the ink around.</summary>
    private readonly byte[] _cover;

    public LineArt(IReadOnlyCollection<InkShape> shapes)
    {
        Page = Draw(shapes);
        using var withoutGlints = Draw(shapes.Where(shape => shape.Fill != InkFill.Glint));
        _cover = ReadInk(withoutGlints);
        Regions = new(_cover, Width, Height);
    }

    /// <summary>Ink on white paper.</summary>
    public SKBitmap Page { get; }

    public RegionMap Regions { get; }

    /// <summary>What small hands could not colour, or none.</summary>
    public IEnumerable<string> Problems
    {
        get
        {
            if (Regions.Regions.Count is < FewestRegions or > MostRegions)
                yield return $"{Regions.Regions.Count} regions, but {FewestRegions} to {MostRegions} are fun to colour";
            foreach (var region in TooSmall)
                yield return $"the region at {region.X} {region.Y} has only {region.Area} square units of {SmallestRegion}";
        }
    }

    public IEnumerable<Region> TooSmall => Regions.Regions.Where(region => region.Area < SmallestRegion);

    /// <summary>Ink on nothing, to lie above the paint; glints are white.</summary>
    public SKBitmap DrawInk()
    {
        var ink = ReadInk(Page);
        var lines = new SKBitmap(Plain.WithAlphaType(SKAlphaType.Unpremul));
        unsafe
        {
            var pixels = (uint*)lines.GetPixels();
            for (var i = 0; i < ink.Length; i++)
            {
                var cover = Math.Max(_cover[i], ink[i]);
                var white = cover == 0 ? 0 : 255 - ink[i] * 255 / cover;
                var alpha = (cover + AlphaStep / 2) / AlphaStep * AlphaStep;
                pixels[i] = (uint)(Mix(Pen.Ink.Red, white) | Mix(Pen.Ink.Green, white) << 8
                    | Mix(Pen.Ink.Blue, white) << 16 | alpha << 24);
            }
        }

        return lines;
    }

    /// <summary>Each region in a colour of its own. Its borders lie under the ink, where half the detail is enough.</summary>
    public SKBitmap DrawRegions()
    {
        var map = new SKBitmap(Width / 2, Height / 2, SKColorType.Rgba8888, SKAlphaType.Opaque);
        unsafe
        {
            var pixels = (uint*)map.GetPixels();
            for (var y = 0; y < Height / 2; y++)
            {
                for (var x = 0; x < Width / 2; x++)
                    pixels[y * (Width / 2) + x] = ColorOf(Regions[x * 2, y * 2]);
            }
        }

        return map;
    }

    public void Dispose() => Page.Dispose();

    /// <summary>At least 50 of 255 apart in red, green or blue, so that no rounding mixes two up.</summary>
    private static uint ColorOf(int region) =>
        0xFF000000 | (uint)(region % 6 * 50 | region / 6 % 6 * 50 << 8 | region / 36 * 50 << 16);

    private static int Mix(int part, int white) => part + (255 - part) * white / 255;

    private static SKBitmap Draw(IEnumerable<InkShape> shapes)
    {
        var page = new SKBitmap(Plain);
        using var canvas = new SKCanvas(page);
        canvas.Clear(SKColors.White);
        Pen.Draw(canvas, shapes);
        return page;
    }

    private static byte[] ReadInk(SKBitmap page)
    {
        var pixels = page.GetPixelSpan();
        var ink = new byte[Width * Height];
        for (var i = 0; i < ink.Length; i++)
            ink[i] = (byte)Math.Min(255, (255 - pixels[i * 4 + 1]) * 255 / (255 - Pen.Ink.Green));
        return ink;
    }
}
