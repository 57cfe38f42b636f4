using SkiaSharp;

namespace Pelmora.Engine.Drawing;

/// <summary>
/// Turns the bytes of packed pictures, PNG, JPEG and WebP files into pixels and back. Pixels are r, g, b, a, bottom row first.
/// </summary>
internal static class PictureFiles
{
    /// <summary>Written in a third of the usual time, and a sixth larger.</summary>
    private static readonly SKPngEncoderOptions QuickPng = new(SKPngEncoderFilterFlags.Up, 3);

    /// <summary>The size alone, which costs next to nothing; none when this is no picture.</summary>
    public static (int Width, int Height)? SizeOf(ReadOnlySpan<byte> file)
    {
        if (PackedPicture.IsOne(file))
            return PackedPicture.SizeOf(file);
        using var codec = Open(file);
        if (codec == null)
            return null;
        var isOnItsSide = codec.EncodedOrigin >= SKEncodedOrigin.LeftTop;
        return isOnItsSide ? (codec.Info.Height, codec.Info.Width) : (codec.Info.Width, codec.Info.Height);
    }

    /// <summary>None when the file is no picture or ends too early.</summary>
    public static byte[]? Decode(ReadOnlySpan<byte> file)
    {
        if (PackedPicture.IsOne(file))
            return PackedPicture.Read(file);
        if (SizeOf(file) is not var (width, height))
            return null;
        var pixels = new byte[checked(width * height * 4)];
        return Decode(file, pixels, SKAlphaType.Unpremul) ? pixels : null;
    }

    /// <summary>The same into room of the picture's size, for one that is not packed.</summary>
    public static unsafe bool Decode(ReadOnlySpan<byte> file, Span<byte> pixels, SKAlphaType alpha)
    {
        using var codec = Open(file);
        if (codec == null)
            return false;

        // Without a colour space nothing is converted: the values come out as they went in.
        var info = new SKImageInfo(codec.Info.Width, codec.Info.Height, SKColorType.Rgba8888, alpha);
        ArgumentOutOfRangeException.ThrowIfNotEqual(pixels.Length, info.BytesSize64);
        fixed (byte* start = pixels)
        {
            if (codec.GetPixels(info, (nint)start) != SKCodecResult.Success)
                return false;
        }

        if (codec.EncodedOrigin != SKEncodedOrigin.TopLeft)
            Upright(pixels, info.Width, info.Height, codec.EncodedOrigin).CopyTo(pixels);
        FlipRows(pixels, codec.EncodedOrigin >= SKEncodedOrigin.LeftTop ? info.Height : info.Width);
        return true;
    }

    public static byte[] Encode(ReadOnlySpan<byte> pixels, int width, int height, SKEncodedImageFormat format, int quality)
    {
        var rows = pixels.ToArray();
        FlipRows(rows, width);
        unsafe
        {
            fixed (byte* start = rows)
            {
                // A JPEG has no alpha; what was clear becomes white paper instead of black.
                var isOpaque = format == SKEncodedImageFormat.Jpeg;
                if (isOpaque)
                    LayOnWhite(rows);
                var info =
                    new SKImageInfo(width, height, SKColorType.Rgba8888, isOpaque ? SKAlphaType.Opaque : SKAlphaType.Unpremul);
                using var map = new SKPixmap(info, (nint)start);
                using var data = format == SKEncodedImageFormat.Png ? map.Encode(QuickPng) : map.Encode(format, quality);
                if (data == null)
                    throw new ArgumentException($"{width} x {height} pixels cannot be written as {format}.", nameof(format));
                return data.ToArray();
            }
        }
    }

    private static SKCodec? Open(ReadOnlySpan<byte> file)
    {
        if (file.IsEmpty)
            return null;
        // The codec holds the copy for as long as it needs it.
        using var data = SKData.CreateCopy(file);
        return SKCodec.Create(data);
    }

    private static void LayOnWhite(Span<byte> rgba)
    {
        for (var i = 0; i < rgba.Length; i += 4)
        {
            var alpha = rgba[i + 3];
            if (alpha == 255)
                continue;
            for (var part = i; part < i + 3; part++)
                rgba[part] = (byte)((rgba[part] * alpha + 255 * (255 - alpha) + 127) / 255);
            rgba[i + 3] = 255;
        }
    }

    private static void FlipRows(Span<byte> rgba, int width)
    {
        var row = width * 4;
        Span<byte> kept = new byte[row];
        for (int low = 0, high = rgba.Length - row; low < high; low += row, high -= row)
        {
            rgba.Slice(low, row).CopyTo(kept);
            rgba.Slice(high, row).CopyTo(rgba[low..]);
            kept.CopyTo(rgba[high..]);
        }
    }

    /// <summary>Cameras store how they were held instead of turning the picture.</summary>
    private static byte[] Upright(ReadOnlySpan<byte> pixels, int width, int height, SKEncodedOrigin origin)
    {
        var isOnItsSide = origin >= SKEncodedOrigin.LeftTop;
        var (newWidth, newHeight) = isOnItsSide ? (height, width) : (width, height);
        var turned = new byte[pixels.Length];
        for (var y = 0; y < newHeight; y++)
        {
            for (var x = 0; x < newWidth; x++)
            {
                var (fromX, fromY) = origin switch
                {
                    SKEncodedOrigin.TopRight => (width - 1 - x, y),
                    SKEncodedOrigin.BottomRight => (width - 1 - x, height - 1 - y),
                    SKEncodedOrigin.BottomLeft => (x, height - 1 - y),
                    SKEncodedOrigin.LeftTop => (y, x),
                    SKEncodedOrigin.RightTop => (y, height - 1 - x),
                    SKEncodedOrigin.RightBottom => (width - 1 - y, height - 1 - x),
                    _ => (width - 1 - y, x),
                };
                pixels.Slice((fromY * width + fromX) * 4, 4).CopyTo(turned.AsSpan((y * newWidth + x) * 4));
            }
        }

        return turned;
    }
}
