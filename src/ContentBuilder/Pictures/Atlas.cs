/*
 * Groups built sources by their "atlas" setting and swaps each named group for one packed result,
 * while sources without the setting pass through unchanged. For a group, Pack decodes the
 * pictures, Arrange finds a sheet size and a spot for each, Draw paints them, and each picture is
 * rewritten as a few XML settings that point into the sheet. The steps share the list of items:
 * Arrange leaves the spots in it, so it has to run before Draw and before the areas are written.
 */
using System.Text;
using System.Xml.Linq;
using Pelmora.Engine.Content;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Pictures;

/// <summary>
/// Puts the pictures of a folder that names an atlas on one sheet, so that a screen full of them is drawn in one go. A second
/// sheet of half the size, ending in "-SD", serves machines with little memory.
/// </summary>
public static class Atlas
{
    private const int LargestSheet = 4096;

    /// <summary>Smaller copies of the sheet mix neighbours; this much of each picture's edge goes on around it.</summary>
    private const int Margin = 6;

    /// <summary>
    /// Pixels is the asset under the picture's plain name, which may be XML; only its bytes get
    /// replaced in the end. Bitmap comes from the texture where there is one, and Pack disposes it.
    /// </summary>
    private sealed record Item(AssetFile Pixels, XElement Settings, SKBitmap Bitmap)
    {
        /// <summary>
        /// The top left corner of the picture itself, inside its margin, with rows counted from the
        /// top. Each run of HeightOn overwrites it.
        /// </summary>
        public SKPointI Place { get; set; }
    }

    /// <summary>Replaces the sources that belong to an atlas by the atlas and its pictures.</summary>
    public static IEnumerable<BuiltSource> PackAll(IEnumerable<(Source Source, BuiltSource Built)> sources)
    {
        foreach (var group in sources.GroupBy(item => item.Source.Setting("atlas"), item => item))
        {
            if (group.Key.Length == 0)
            {
                foreach (var (_, built) in group)
                    yield return built;
                continue;
            }

            var first = group.First().Source;
            var members = group.Select(item => item.Built).ToArray();
            // The keys of all members are part of the cache key, so a change to one picture means
            // a new sheet. Members are loaded only when Pack runs.
            yield return BuildCache.Keep(
                typeof(Atlas),
                [group.Key, .. members.Select(member => member.Key)],
                () => Pack(first, group.Key, members.SelectMany(member => member.Load())));
        }
    }

    private static IEnumerable<AssetFile> Pack(Source source, string name, IEnumerable<AssetFile> files)
    {
        // Throws if two members bring the same kind and name, so picture names must be unique
        // within an atlas.
        var all = files.ToDictionary(file => (file.Kind, file.Name));
        var items = new List<Item>();
        foreach (var file in all.Values.Where(file => file.Kind == "picture" && !file.Name.Contains('/')))
        {
            // Bytes that start with '<' are settings in XML; others are the pixels themselves,
            // which get empty settings to fill in.
            var settings = file.Bytes.Span[0] == '<' ? XElement.Parse(file.Text) : new XElement("Picture");
            // What repeats or shows its pixels has to stay alone.
            if (settings.Attribute("wrap") != null || settings.Attribute("filter") != null)
                continue;
            var pixels = all.GetValueOrDefault((file.Kind, file.Name + "/texture"), file);
            settings.SetAttributeValue("texture", null);
            items.Add(new(file, settings, SKBitmap.Decode(pixels.Bytes.Span)));
            // Removing while the loop still reads the dictionary is allowed in .NET; adding would
            // not be. What stays in it is returned unpacked.
            all.Remove((pixels.Kind, pixels.Name));
            all.Remove((file.Kind, file.Name));
        }

        var size = Arrange(items)
            ?? throw source.Wrong($"the pictures of atlas '{name}' need more than {LargestSheet} x {LargestSheet} pixels");
        using var sheet = Draw(items, size);
        using var half = Scaling.Shrink(sheet, (size.Width + 1) / 2, (size.Height + 1) / 2);
        foreach (var item in items)
        {
            // Rows count from the bottom in the game.
            var bottom = size.Height - item.Place.Y - item.Bitmap.Height;
            item.Settings.SetAttributeValue("atlas", name);
            item.Settings.SetAttributeValue("sheet", $"{size.Width} {size.Height}");
            // The area leaves out the margin. On a sheet 512 high, a picture 100 high placed at 6
            // from the top gets bottom 512 - 6 - 100 = 406.
            item.Settings.SetAttributeValue("area", $"{item.Place.X} {bottom} {item.Bitmap.Width} {item.Bitmap.Height}");
            item.Bitmap.Dispose();
        }

        return
        [
            .. all.Values,
            .. items.Select(item => item.Pixels with { Bytes = Encoding.UTF8.GetBytes(item.Settings.ToString()) }),
            new AssetFile("picture", name, source.Path, PictureFile.Exact(sheet)),
            new AssetFile("picture", name + "-SD", source.Path, PictureFile.Exact(half)),
        ];
    }

    /// <summary>On shelves, the tallest first, in the sheet that wastes least.</summary>
    private static SKSizeI? Arrange(List<Item> items)
    {
        // The first picture on a shelf sets its height, so lower ones that follow waste little.
        items.Sort((a, b) => b.Bitmap.Height.CompareTo(a.Bitmap.Height));
        SKSizeI? best = null;
        for (var width = 256; width <= LargestSheet; width *= 2)
        {
            // Compares areas; on a tie the narrower sheet, tried first, stays.
            if (HeightOn(items, width) is { } height && (best is not { } known || width * height < known.Width * known.Height))
                best = new(width, height);
        }

        // Later trials have overwritten the places, so the best width is laid out once more.
        if (best is { } size)
            HeightOn(items, size.Width);
        return best;
    }

    /// <summary>
    /// Returns the height used, or null if a picture is too wide or the shelves get too tall. Three
    /// pictures of 100 x 100 take 112 each with margins: on a width of 256 two fit at (6, 6) and
    /// (118, 6), the third opens a shelf at (6, 118), and the height is 224.
    /// </summary>
    private static int? HeightOn(List<Item> items, int sheetWidth)
    {
        var (left, top, shelfHeight) = (0, 0, 0);
        foreach (var item in items)
        {
            var (width, height) = (item.Bitmap.Width + 2 * Margin, item.Bitmap.Height + 2 * Margin);
            if (left + width > sheetWidth)
                (left, top, shelfHeight) = (0, top + shelfHeight, 0);
            item.Place = new(left + Margin, top + Margin);
            left += width;
            shelfHeight = Math.Max(shelfHeight, height);
            if (width > sheetWidth || top + shelfHeight > LargestSheet)
                return null;
        }

        return top + shelfHeight;
    }

    private static SKBitmap Draw(List<Item> items, SKSizeI size)
    {
        var sheet = new SKBitmap(size.Width, size.Height, SKColorType.Rgba8888, SKAlphaType.Premul);
        using var canvas = new SKCanvas(sheet);
        canvas.Clear();
        foreach (var item in items)
        {
            var place = SKMatrix.CreateTranslation(item.Place.X, item.Place.Y);
            // Clamping repeats the outermost pixels beyond the picture, which fills the margin
            // when the inflated rectangle is drawn.
            using var edges = item.Bitmap.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, place);
            using var paint = new SKPaint { Shader = edges };
            var area = SKRect.Create(item.Place.X, item.Place.Y, item.Bitmap.Width, item.Bitmap.Height);
            area.Inflate(Margin, Margin);
            canvas.DrawRect(area, paint);
        }

        return sheet;
    }
}
