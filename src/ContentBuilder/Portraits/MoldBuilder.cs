using System.Numerics;
using Pelmora.ContentBuilder.Models;
using Pelmora.ContentBuilder.Pictures;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Values;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Portraits;

/// <summary>
/// Makes what a mould gives, out of a toy called "Mold_Fish.mold.clay". Its colour "wax" is that of the child, "icing" a paler
/// one of the same, and all others are painted on. "Mold_Fish" is its white shape, to be dyed. "_Shading" holds light, shade and
/// paint, and lies over the shape and whatever is mixed into it. "_Blur" fades out towards the edge, and "_Icon" shows a finished
/// one in the colour that its text gives the wax. All but the icon stand on their lower edge.
/// </summary>
public sealed class MoldBuilder : IBuilder
{
    private const int Size = 512;
    private const int IconSize = 256;
    private const float Margin = 6;
    private const float BlurWidth = 9;
    private const float TiltDegrees = 6;

    /// <summary>Two greys of wax; what light does to any other colour follows from them.</summary>
    private const float DarkWax = 0.3f;
    private const float PaleWax = 0.85f;
    private const float CreamInIcing = 0.62f;

    /// <summary>Light and shade are stronger than in the photos, or the form would be lost among all that is mixed in.</summary>
    private const float ExtraShade = 0.5f;
    private const float ShineBegins = 0.86f;
    private const float ShineStrength = 0.9f;

    /// <summary>Grey shade would make yellow muddy, and leave black without a form.</summary>
    private static readonly Vector3 Shade = new(0.36f, 0.12f, 0.42f);
    private static readonly Color Cream = Color.Hex("FFF0F8");
    private static readonly ModelBuilder Models = new();

    public IReadOnlyList<string> Endings => [".mold.clay"];

    public IEnumerable<AssetFile> Build(Source source)
    {
        var file = Path.GetFileName(source.Path);
        var sitting = new PortraitSitting(source.ReadBuilt(file, Models), Path.GetFileNameWithoutExtension(file), 0, TiltDegrees,
            PortraitBuilder.PhotoSizeFor(Size));
        using var photo = sitting.Take();
        var frame = Sticker.BoundsOf(photo);
        using var dark = Stand(sitting, DarkWax, frame);
        using var pale = Stand(sitting, PaleWax, frame);
        using var shading = ShadingOf(dark, pale);
        using var shape = Draw(pale, new() { ColorFilter = SKColorFilter.CreateBlendMode(SKColors.White, SKBlendMode.SrcIn) });
        using var blur =
            Draw(shape,
                new() { ImageFilter = SKImageFilter.CreateBlur(BlurWidth, BlurWidth,
                    SKImageFilter.CreateErode(BlurWidth, BlurWidth)) });
        using var large = PortraitBuilder.Fit(photo, frame, IconSize * 2);
        using var icon = Scaling.Shrink(large, IconSize, IconSize);
        return [Asset("", shape), Asset("_Shading", shading), Asset("_Blur", blur), Asset("_Icon", icon)];

        AssetFile Asset(string ending, SKBitmap picture) => source.Picture(picture, ending);
    }

    /// <summary>The toy in grey wax, as large as fits.</summary>
    private static SKBitmap Stand(PortraitSitting sitting, float grey, SKRect frame)
    {
        using var photo = sitting.Take(material => Dye(material, grey));
        using var large = new SKBitmap(Size * 2, Size * 2, SKColorType.Rgba8888, SKAlphaType.Premul);
        using var canvas = new SKCanvas(large);
        var scale = (Size - 2 * Margin) / MathF.Max(frame.Width, frame.Height);
        var (width, height) = (frame.Width * scale, frame.Height * scale);
        canvas.Clear();
        canvas.Scale(2);
        canvas.DrawBitmap(photo, frame, SKRect.Create((Size - width) / 2, Size - Margin - height, width, height), Scaling.Crisp);
        return Scaling.Shrink(large, Size, Size);
    }

    private static void Dye(Material material, float grey)
    {
        var color = new Color(grey, grey, grey);
        if (material.Name.EndsWith("-icing", StringComparison.Ordinal))
            color = Color.Lerp(color, Cream, CreamInIcing);
        else if (!material.Name.EndsWith("-wax", StringComparison.Ordinal))
            return;
        material.Set("_Color", color);
        material.Set("_LowColor", color);
        material.Set("_Gloss", 0.35f);
    }

    /// <summary>Clear as far as the two photos differ, for there the wax is seen; what they have in common lies on top.</summary>
    private static SKBitmap ShadingOf(SKBitmap dark, SKBitmap pale)
    {
        var shading = new SKBitmap(Size, Size, SKColorType.Rgba8888, SKAlphaType.Premul);
        var (darkPixels, palePixels, pixels) = (dark.Pixels, pale.Pixels, new SKColor[Size * Size]);
        for (var i = 0; i < pixels.Length; i++)
        {
            var (low, high) = (VectorOf(darkPixels[i]), VectorOf(palePixels[i]));
            var light = MathF.Max(Vector3.Dot(high - low, new(1 / 3f)) / (PaleWax - DarkWax), 0);
            var common = Vector3.Max(low - new Vector3(light * DarkWax), Vector3.Zero);
            var bareness = 1 - Math.Clamp(Brightest(common) * 3, 0, 1);
            var shade = Math.Clamp(1 - light, 0, 1) * MathF.Min(light * 3, 1);
            var shine = Math.Clamp((light - ShineBegins) * ShineStrength, 0, 1);
            var deeper = shade * bareness * ExtraShade;
            var onTop = Vector3.Lerp(Vector3.Max(common, Shade * (shade + deeper)), Vector3.One, shine);
            var alpha =
                Math.Clamp(MathF.Max(float.Lerp(MathF.Max(1 - light, 0) + deeper, 1, shine), Brightest(onTop)), 0.001f, 1);
            pixels[i] =
                (SKColor)new SKColorF(onTop.X / alpha, onTop.Y / alpha, onTop.Z / alpha, alpha * palePixels[i].Alpha / 255);
        }

        shading.Pixels = pixels;
        return shading;
    }

    private static float Brightest(Vector3 color) => MathF.Max(color.X, MathF.Max(color.Y, color.Z));

    private static Vector3 VectorOf(SKColor color) => new Vector3(color.Red, color.Green, color.Blue) / 255;

    private static SKBitmap Draw(SKBitmap picture, SKPaint paint)
    {
        using (paint)
        {
            var drawn = new SKBitmap(picture.Info);
            using var canvas = new SKCanvas(drawn);
            canvas.Clear();
            canvas.DrawBitmap(picture, 0, 0, SKSamplingOptions.Default, paint);
            return drawn;
        }
    }
}
