using Pelmora.Engine.Content;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Pictures;

/// <summary>The two ways in which a built picture is stored.</summary>
public static class PictureFile
{
    private const int Quality = 90;

    /// <summary>Pictures this thin take no room, and are often there to be stretched.</summary>
    private const int ThinSide = 64;

    /// <summary>These stretch, repeat or pack a picture again, which would show what the eye otherwise misses.</summary>
    private static readonly string[] ExactingSettings = ["border", "wrap", "filter", "atlas"];

    /// <summary>
    /// A picture to be looked at, in a third of the room where its settings allow that. Its alpha is always exact.
    /// </summary>
    public static AssetFile Picture(this Source source, SKBitmap bitmap, string nameEnding = "") =>
        Math.Min(bitmap.Width, bitmap.Height) <= ThinSide || ExactingSettings.Any(setting => source.Setting(setting).Length > 0)
            ? source.ExactPicture(bitmap, nameEnding)
            : source.Asset("picture", Small(bitmap), nameEnding);

    /// <summary>A picture whose pixels mean something, such as regions, or whose edges must meet.</summary>
    public static AssetFile ExactPicture(this Source source, SKBitmap bitmap, string nameEnding = "") =>
        source.Asset("picture", Exact(bitmap), nameEnding);

    public static byte[] Small(SKBitmap bitmap)
    {
        using var webp = bitmap.Encode(SKEncodedImageFormat.Webp, Quality);
        return webp.ToArray();
    }

    public static byte[] Exact(SKBitmap bitmap)
    {
        using var pixels = bitmap.PeekPixels();
        // Most of these are lines and flat colours, which filters make both slower and larger.
        using var png = pixels.Encode(new SKPngEncoderOptions(SKPngEncoderFilterFlags.None, 5))!;
        return png.ToArray();
    }
}
