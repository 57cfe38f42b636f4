using Pelmora.ContentBuilder.Pictures;
using Pelmora.Engine.Content;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Coloring;

/// <summary>
/// Makes pictures of little squares from text, and "_Thumb", a large one for the list. Lines such as "o #FF9A3C" name the
/// colours, then each line is a row: a letter is a square of that colour, a capital its shade, '#' is ink and '.' is empty. Ink
/// also runs around the whole picture by itself. "mirror" above the rows says that they are only the left half.
/// </summary>
public sealed class PixelBuilder : IBuilder
{
    private const int ThumbSize = 288;

    /// <summary>How much light is left on a shaded square. Players see it as the same colour, only darker.</summary>
    private const byte ShadeAlpha = 208;

    public IReadOnlyList<string> Endings => [".pixels"];

    public IEnumerable<AssetFile> Build(Source source)
    {
        var colors = new Dictionary<char, SKColor> { ['#'] = SKColors.Black, ['.'] = SKColors.Empty };
        var rows = new List<string>();
        var isHalf = false;
        foreach (var line in source.Text.Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
        {
            if (line.StartsWith("# ", StringComparison.Ordinal))
                continue;
            if (line == "mirror")
                isHalf = true;
            else if (line.Length > 2 && line[1] == ' ')
                AddColor(source, colors, line);
            else
                rows.Add(isHalf ? line + string.Concat(line.Reverse()) : line);
        }

        if (rows.Find(row => row.Length != rows[0].Length) is { } uneven)
            throw source.Wrong($"the row '{uneven}' is not as long as the first one");
        if (rows.SelectMany(row => row).FirstOrDefault(letter => !colors.ContainsKey(letter)) is not '\0' and var unknown)
            throw source.Wrong($"'{unknown}' is no colour");

        using var picture = Draw(rows, colors);
        using var thumb = Enlarge(picture);
        return [source.ExactPicture(picture), source.ExactPicture(thumb, "_Thumb")];
    }

    private static void AddColor(Source source, Dictionary<char, SKColor> colors, string line)
    {
        if (!char.IsAsciiLetterLower(line[0]) || !SKColor.TryParse(line[2..], out var color))
            throw source.Wrong($"'{line}' names no colour");
        colors[line[0]] = color;
        colors[char.ToUpperInvariant(line[0])] = color.WithAlpha(ShadeAlpha);
    }

    private static SKBitmap Draw(List<string> rows, Dictionary<char, SKColor> colors)
    {
        // Squares keep their exact colour below any alpha, as it says what belongs together.
        var picture = new SKBitmap(rows[0].Length + 2, rows.Count + 2, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        for (var y = 0; y < picture.Height; y++)
        {
            for (var x = 0; x < picture.Width; x++)
            {
                var isEdge = !IsFilled(x, y)
                    && (IsFilled(x - 1, y) || IsFilled(x + 1, y) || IsFilled(x, y - 1) || IsFilled(x, y + 1));
                picture.SetPixel(x, y, isEdge ? SKColors.Black : IsFilled(x, y) ? colors[rows[y - 1][x - 1]] : SKColors.Empty);
            }
        }

        return picture;

        bool IsFilled(int x, int y) => x > 0 && y > 0 && y <= rows.Count && x <= rows[0].Length && rows[y - 1][x - 1] != '.';
    }

    private static SKBitmap Enlarge(SKBitmap picture)
    {
        var square = ThumbSize / Math.Max(picture.Width, picture.Height);
        var thumb = new SKBitmap(ThumbSize, ThumbSize, SKColorType.Rgba8888, SKAlphaType.Premul);
        using var canvas = new SKCanvas(thumb);
        canvas.Clear();
        canvas.Translate((ThumbSize - picture.Width * square) / 2, (ThumbSize - picture.Height * square) / 2);
        using var paint = new SKPaint();
        for (var y = 0; y < picture.Height; y++)
        {
            for (var x = 0; x < picture.Width; x++)
            {
                var color = picture.GetPixel(x, y);
                if (color.Alpha == 0)
                    continue;
                paint.Color = color == SKColors.Black ? ToyColor.Plum : Shaded(color);
                canvas.DrawRect(x * square, y * square, square, square, paint);
            }
        }

        return thumb;
    }

    private static SKColor Shaded(SKColor color) =>
        new((byte)(color.Red * color.Alpha / 255), (byte)(color.Green * color.Alpha / 255),
            (byte)(color.Blue * color.Alpha / 255));
}
