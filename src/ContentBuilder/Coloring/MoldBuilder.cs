/*
 * Makes four pictures from one flat drawing, which is first read as ink shapes, centred and fitted
 * to the square. The cast comes first, as the other three are derived from it: the shading lights
 * its relief, the blur softens it, and the icon is the cast dyed and shaded, then made smaller.
 * Draw supplies a transparent bitmap for each step, and its caller has to dispose of it.
 */
using System.Xml.Linq;
using Pelmora.ContentBuilder.Pictures;
using Pelmora.Engine.Content;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Coloring;

/// <summary>
/// Makes what a mould gives, out of a flat picture: <c>&lt;Mold name="Mold_Fish" from="pack:flat/fish" /&gt;</c>. "Mold_Fish" is white, to be
/// dyed; "_Shading" lies on it and makes it look cast, "_Blur" is its soft outline, and "_Icon" shows a finished one.
/// </summary>
public sealed class MoldBuilder : IBuilder
{
    private const int Size = 512;
    private const int IconSize = 200;
    /// <summary>
    /// Stays empty around the shapes, apart from half a GrooveWidth that the cast grows. The blur
    /// needs this room, and Shade relies on the corner being empty.
    /// </summary>
    private const float Margin = 24;
    private const float GrooveWidth = 13;
    private const float Softness = 7;

    private static readonly SKColor Wax = SKColor.Parse("#FF9CC0");
    /// <summary>
    /// Points to the light: left, up, as y runs downwards, and towards the viewer.
    /// </summary>
    private static readonly SKPoint3 Light = new(-0.45f, -0.6f, 0.66f);

    public IReadOnlyList<string> Endings => [".mold"];

    public IEnumerable<AssetFile> Build(Source source)
    {
        var shapes = FlatPicture.Read(XElement.Parse(source.ReadText(source.Setting("from"))), Size / 32f);
        var bounds = InkShape.BoundsOf(shapes);
        // The longer side gets 512 - 48 = 464 pixels, so bounds of 32 by 20 are enlarged 14.5
        // times.
        var scale = (Size - 2 * Margin) / MathF.Max(bounds.Width, bounds.Height);
        // The order counts: the middle moves to the origin, is scaled there, and then goes to the
        // middle of the square.
        var place = SKMatrix.CreateTranslation(-bounds.MidX, -bounds.MidY)
            .PostConcat(SKMatrix.CreateScale(scale, scale))
            .PostConcat(SKMatrix.CreateTranslation(Size / 2, Size / 2));
        // A glint is a mark on an eye and would become a groove of its own in the wax.
        InkShape[] moved = [.. shapes.Where(shape => shape.Fill != InkFill.Glint).Select(shape => shape.Moved(place))];

        using var cast = Draw(canvas => DrawCast(canvas, moved));
        using var shading = Shade(cast, moved);
        using var blur = Draw(canvas =>
        {
            using var soft = new SKPaint { ImageFilter = SKImageFilter.CreateBlur(Margin / 3, Margin / 3) };
            canvas.DrawBitmap(cast, 0, 0, SKSamplingOptions.Default, soft);
        });
        using var finished = Draw(canvas =>
        {
            // Modulate multiplies, so white turns into the colour of the wax and transparent stays
            // transparent.
            using var dye = new SKPaint { ColorFilter = SKColorFilter.CreateBlendMode(Wax, SKBlendMode.Modulate) };
            canvas.DrawBitmap(cast, 0, 0, SKSamplingOptions.Default, dye);
            canvas.DrawBitmap(shading, 0, 0, SKSamplingOptions.Default);
        });
        using var icon = Scaling.Shrink(finished, IconSize, IconSize);
        return [Asset("", cast), Asset("_Shading", shading), Asset("_Blur", blur), Asset("_Icon", icon)];

        AssetFile Asset(string ending, SKBitmap picture) => source.Asset("picture", PictureBuilder.Encode(picture), ending);
    }

    private static SKBitmap Draw(Action<SKCanvas> draw)
    {
        var bitmap = new SKBitmap(Size, Size, SKColorType.Rgba8888, SKAlphaType.Premul);
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear();
        draw(canvas);
        return bitmap;
    }

    /// <summary>One piece without holes, a little fatter than the picture, as wax runs.</summary>
    private static void DrawCast(SKCanvas canvas, InkShape[] shapes)
    {
        // The stroke adds 6.5 pixels on each side of an outline, so gaps of less than 13 between
        // shapes close. Ink and paper alike become white here.
        using var wax = new SKPaint { Color = SKColors.White, IsAntialias = true, Style = SKPaintStyle.StrokeAndFill, StrokeWidth = GrooveWidth, StrokeJoin = SKStrokeJoin.Round };
        foreach (var shape in shapes)
            canvas.DrawPath(shape.Path, wax);
    }

    /// <summary>Lights the cast from the upper left: bright and dark without a colour of their own.</summary>
    private static SKBitmap Shade(SKBitmap cast, InkShape[] shapes)
    {
        const float Steepness = 22;
        const float Strength = 1.1f;
        // Alpha serves as height here. The cast is the high ground, and DstOut takes 110 of 255
        // away along the outlines, and on the whole of an ink shape, so that they lie lower.
        using var relief = Draw(canvas =>
        {
            canvas.DrawBitmap(cast, 0, 0, SKSamplingOptions.Default);
            using var groove = new SKPaint { BlendMode = SKBlendMode.DstOut, Color = SKColors.Black.WithAlpha(110), IsAntialias = true, StrokeWidth = GrooveWidth, StrokeJoin = SKStrokeJoin.Round };
            foreach (var shape in shapes)
            {
                groove.Style = shape.Fill == InkFill.Ink ? SKPaintStyle.Fill : SKPaintStyle.Stroke;
                canvas.DrawPath(shape.Path, groove);
            }
        });
        using var lit = Draw(canvas =>
        {
            // Runs before the lighting and turns the steep edges into slopes, which the light can
            // show as round.
            using var soft = SKImageFilter.CreateBlur(Softness, Softness);
            using var paint = new SKPaint { ImageFilter = SKImageFilter.CreateDistantLitDiffuse(Light, SKColors.White, Steepness, 1, soft) };
            canvas.DrawBitmap(relief, 0, 0, SKSamplingOptions.Default, paint);
        });

        // The corner lies outside the cast and is flat, so it gives the brightness of a surface
        // without a slope. What differs from it is light or shade.
        var level = lit.GetPixel(0, 0).Red;
        var shading = new SKBitmap(Size, Size, SKColorType.Rgba8888, SKAlphaType.Premul);
        for (var y = 0; y < Size; y++)
        {
            for (var x = 0; x < Size; x++)
            {
                var difference = lit.GetPixel(x, y).Red - level;
                // A difference of 100 gives 110, and from 182 on the limit of 200 holds. The alpha
                // of the cast then fades the shading out at its edge and leaves nothing beyond it.
                var alpha = Math.Min(200, Math.Abs(difference) * Strength) * cast.GetPixel(x, y).Alpha / 255;
                shading.SetPixel(x, y, (difference > 0 ? SKColors.White : ToyColor.Plum).WithAlpha((byte)alpha));
            }
        }

        return shading;
    }
}
