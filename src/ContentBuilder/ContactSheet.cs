/*
 * Lays the pictures out row by row in a grid of equal cells and writes it as one PNG; Draw sizes
 * the grid by their number and proportions, and Fit shrinks each picture to its cell.
 */
using Pelmora.ContentBuilder.Pictures;
using Pelmora.ContentBuilder.Fonts;
using SkiaSharp;

namespace Pelmora.ContentBuilder;

/// <summary>Many pictures on one, with their names, for whoever makes content.</summary>
public static class ContactSheet
{
    /// <summary>
    /// A target, not a limit: 12 columns would get 158 pixels each, are raised to 200, and make a
    /// sheet 2556 wide.
    /// </summary>
    private const int Width = 1900;
    private const int Gap = 12;
    private const int NameHeight = 22;
    private const string Font = "@fontsource/fredoka/files/fredoka-latin-500-normal.woff";

    public static void Draw(string path, IReadOnlyList<PreviewPicture> pictures)
    {
        // The list must not be empty, because the row count is divided by this. Ten pictures give
        // 4 columns, the root of 13 rounded up, and 3 rows.
        var columns = Math.Min(12, (int)MathF.Ceiling(MathF.Sqrt(pictures.Count * 1.3f)));
        var rows = (pictures.Count + columns - 1) / columns;
        var cellWidth = Math.Clamp(Width / columns, 200, 800);
        // The picture that is tallest for its width sets the height of all cells, up to a square.
        var flattest = pictures.Max(picture => (float)picture.Bitmap.Height / picture.Bitmap.Width);
        var cellHeight = (int)(cellWidth * MathF.Min(1, flattest));

        using var sheet = new SKBitmap(columns * (cellWidth + Gap) + Gap, rows * (cellHeight + NameHeight + Gap) + Gap);
        using var canvas = new SKCanvas(sheet);
        canvas.Clear(SKColor.Parse("#CFEFFB"));
        using var font = new SKFont(WebFont.Open(File.ReadAllBytes(Packs.Find(Font))), 15);
        using var ink = new SKPaint { Color = SKColor.Parse("#4B2A55"), IsAntialias = true };
        for (var i = 0; i < pictures.Count; i++)
        {
            var left = Gap + i % columns * (cellWidth + Gap);
            var top = Gap + i / columns * (cellHeight + NameHeight + Gap);
            using var picture = Fit(pictures[i].Bitmap, cellWidth, cellHeight);
            var (x, y) = (left + (cellWidth - picture.Width) / 2, top + (cellHeight - picture.Height) / 2);
            canvas.DrawBitmap(picture, x, y, SKSamplingOptions.Default);
            canvas.DrawText(pictures[i].Name, left + cellWidth / 2, top + cellHeight + 16, SKTextAlign.Center, font, ink);
        }

        using var file = File.Create(path);
        sheet.Encode(file, SKEncodedImageFormat.Png, 100);
    }

    private static SKBitmap Fit(SKBitmap bitmap, int width, int height)
    {
        // Small pictures keep their size, as the scale stops at 1. A very flat one keeps at least
        // one pixel of height: 1000 x 3 in a width of 200 would come to 0.
        var scale = MathF.Min(1, MathF.Min((float)width / bitmap.Width, (float)height / bitmap.Height));
        return Scaling.Shrink(bitmap, Math.Max(1, (int)(bitmap.Width * scale)), Math.Max(1, (int)(bitmap.Height * scale)));
    }
}
