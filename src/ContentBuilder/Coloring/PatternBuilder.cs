/*
 * Builds one repeating tile and derives the other pictures from it. Build takes the tile from
 * Strew or DrawOwn, depending on the ending, then hands it to DrawThumb and DrawRoller, which
 * paint with it through the shader of Repeat. Build owns the tile and must keep it alive until the
 * list of assets is complete. Thumb, roller and our own drawings are drawn at double size and
 * shrunk; a strewn tile is drawn at its final size.
 */
using System.Text;
using Pelmora.ContentBuilder.Pictures;
using Pelmora.Engine.Content;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Coloring;

/// <summary>
/// Makes patterns to roll onto a page, from a tile of our own, "Dots.pattern.svg", or of pack pictures strewn on a ground:
/// <c>&lt;Pattern name="Fruit" from="flat/cherries flat/pear" ground="#FFE3C2" dots="#FFFFFF" /&gt;</c>. Each becomes
/// "Pattern_Fruit", which repeats, and the pictures "_Thumb" for its button and "_Roller" for the roller in the child's hand.
/// </summary>
public sealed class PatternBuilder : IBuilder
{
    private const int TileSize = 512;
    private const int ThumbSize = 176;
    private const int RollerWidth = 300;
    private const int RollerHeight = 150;
    private const float MotifSize = 172;
    private const float DotRadius = 13;

    /// <summary>
    /// Two columns 256 apart, the second shifted by 128, half the step within a column, so that the
    /// repeated tile looks staggered. These are pixels of a 512 tile and must change with TileSize.
    /// </summary>
    private static readonly SKPoint[] Places = [new(128, 128), new(384, 0), new(128, 384), new(384, 256)];

    public IReadOnlyList<string> Endings => [".pattern.svg", ".pattern"];
    public IReadOnlyList<string> Settings => ["ground", "dots"];

    public IEnumerable<AssetFile> Build(Source source)
    {
        using var tile = source.Ending == ".pattern" ? Strew(source) : DrawOwn(source);
        using var thumb = DrawThumb(tile);
        using var roller = DrawRoller(tile);
        var name = "Pattern_" + source.Name;
        return
        [
            new("picture", name + "/texture", source.Path, PictureFile.Exact(tile)),
            new("picture", name, source.Path, Encoding.UTF8.GetBytes($"""<Picture texture="{name}/texture" wrap="Repeat" />""")),
            new("picture", name + "_Thumb", source.Path, PictureFile.Small(thumb)),
            new("picture", name + "_Roller", source.Path, PictureFile.Small(roller)),
        ];
    }

    private static SKBitmap DrawOwn(Source source)
    {
        using var drawing = SvgDrawing.Read(source, source.Text);
        using var large = drawing.Draw(TileSize * 2, TileSize * 2);
        return Scaling.Shrink(large, TileSize, TileSize);
    }

    private static SKBitmap Strew(Source source)
    {
        var tile = new SKBitmap(TileSize, TileSize, SKColorType.Rgba8888, SKAlphaType.Premul);
        using var canvas = new SKCanvas(tile);
        canvas.Clear(Color(source, "ground"));
        var motifs = source.Setting("from").Split(' ', StringSplitOptions.RemoveEmptyEntries)
            .Select(name => SvgDrawing.Read(source, source.ReadText("pack:" + name), isPack: true))
            .ToArray();
        using var dot = new SKPaint { Color = Color(source, "dots"), IsAntialias = true };
        foreach (var (i, place) in Places.Index())
        {
            // What reaches over an edge comes in again at the other side.
            foreach (var (x, y) in from x in new[] { -1, 0, 1 } from y in new[] { -1, 0, 1 } select (x, y))
            {
                // The place (384, 0) shows only its lower half at the top of the tile; its copy
                // with y = 1 stands at 512 and brings the upper half in at the bottom.
                var (middleX, middleY) = (place.X + x * TileSize, place.Y + y * TileSize);
                // Halfway to the next motif of the column, and drawn before the turn so that it
                // stays straight below. A motif's box turned by 12 degrees reaches about 86 *
                // (0.98 + 0.21) = 102 down, short of the dot's upper edge at 128 - 13 = 115.
                canvas.DrawCircle(middleX, middleY + TileSize / 4, DotRadius, dot);
                canvas.Save();
                canvas.RotateDegrees(i % 2 == 0 ? -12 : 12, middleX, middleY);
                // Motifs take turns by place: two names give each column its own, three give 0, 1,
                // 2, 0, and names after the fourth are not drawn.
                motifs[i % motifs.Length].DrawInto(canvas,
                    SKRect.Create(middleX - MotifSize / 2, middleY - MotifSize / 2, MotifSize, MotifSize));
                canvas.Restore();
            }
        }

        Array.ForEach(motifs, motif => motif.Dispose());
        return tile;
    }

    private static SKBitmap DrawThumb(SKBitmap tile)
    {
        const int Size = ThumbSize * 2;
        const float Rim = 14;
        using var thumb = new SKBitmap(Size, Size, SKColorType.Rgba8888, SKAlphaType.Premul);
        using (var canvas = new SKCanvas(thumb))
        {
            canvas.Clear();
            using var pebble = ToyShapes.Pebble(Size - 4 * Rim, Size - 4 * Rim);
            pebble.Transform(SKMatrix.CreateTranslation(2 * Rim, 1.5f * Rim));
            // Half of the 28 wide stroke, 14, shows around the pebble as a white rim; the pattern
            // drawn next covers the inner half.
            using var paint = new SKPaint { IsAntialias = true, Color = SKColors.White,
                Style = SKPaintStyle.StrokeAndFill, StrokeWidth = 2 * Rim };
            paint.ImageFilter = SKImageFilter.CreateDropShadow(0, 6, 5, 5, ToyColor.Plum.WithAlpha(90));
            canvas.DrawPath(pebble, paint);
            using var fill = new SKPaint { IsAntialias = true, Shader = Repeat(tile, 0.5f) };
            canvas.DrawPath(pebble, fill);
        }

        return Scaling.Shrink(thumb, ThumbSize, ThumbSize);
    }

    /// <summary>Wound around the drum of the roller, which is lit from above.</summary>
    private static SKBitmap DrawRoller(SKBitmap tile)
    {
        using var roller = new SKBitmap(RollerWidth * 2, RollerHeight * 2, SKColorType.Rgba8888, SKAlphaType.Premul);
        using (var canvas = new SKCanvas(roller))
        {
            canvas.Clear();
            using var drum = ToyShapes.Round(roller.Width, roller.Height, 56);
            using var paint = new SKPaint { IsAntialias = true, Shader = Repeat(tile, 0.6f) };
            canvas.DrawPath(drum, paint);
            // The same path is painted again, light over pattern: white is strongest at 60 of the
            // 300 pixels, gone at 144, and from there plum darkens the drum down to its lower
            // edge.
            paint.Shader = SKShader.CreateLinearGradient(
                new(0, 0), new(0, roller.Height),
                [SKColors.White.WithAlpha(60), SKColors.White.WithAlpha(130), SKColors.White.WithAlpha(0),
                    ToyColor.Plum.WithAlpha(30), ToyColor.Plum.WithAlpha(95)],
                [0, 0.2f, 0.48f, 0.66f, 1], SKShaderTileMode.Clamp);
            canvas.DrawPath(drum, paint);
        }

        return Scaling.Shrink(roller, RollerWidth, RollerHeight);
    }

    private static SKShader Repeat(SKBitmap tile, float scale)
    {
        // The shader holds its own reference to the image, which can therefore be disposed here
        // while the shader lives on.
        using var image = SKImage.FromBitmap(tile);
        var smooth = new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear);
        return image.ToShader(SKShaderTileMode.Repeat, SKShaderTileMode.Repeat, smooth, SKMatrix.CreateScale(scale, scale));
    }

    /// <summary>
    /// A strewn pattern needs both colours: a setting that does not parse stops the build. DrawOwn
    /// does not ask for them.
    /// </summary>
    private static SKColor Color(Source source, string setting) =>
        SKColor.TryParse(source.Setting(setting), out var color)
            ? color
            : throw source.Wrong($"'{source.Setting(setting)}' is no colour for '{setting}'");
}
