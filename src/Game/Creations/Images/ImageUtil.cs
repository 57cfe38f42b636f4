using System.Runtime.InteropServices;

namespace Pelmora.Creations.Images;

/// <summary>What can be done with single colours and whole pictures, before there is a shader for it.</summary>
public static class ImageUtil
{
    public static Color Multiply(Color one, Color other) => one * other;

    /// <summary>Adds the light of both; what comes out is opaque.</summary>
    public static Color Screen(Color one, Color other) => SoftLight(one, other, 1);

    /// <summary>Adds a share of the light; what comes out is opaque.</summary>
    public static Color SoftLight(Color color, Color light, float intensity) => new(
        Math.Clamp(color.R + light.R * intensity, 0, 1), Math.Clamp(color.G + light.G * intensity, 0, 1),
        Math.Clamp(color.B + light.B * intensity, 0, 1));

    /// <summary>Each pixel becomes the mean of itself and those around it.</summary>
    public static PixelArray Soften(PixelArray image)
    {
        var soft = new PixelArray(image.Dims);
        for (var x = 0; x < image.W; x++)
        {
            for (var y = 0; y < image.H; y++)
            {
                var sum = Vector4.Zero;
                for (var near = 0; near < 9; near++)
                    sum += Nearest(image, x + near % 3 - 1, y + near / 3 - 1).ToVector();
                sum /= 9;
                soft.Pixels[x, y] = new(sum.X, sum.Y, sum.Z, sum.W);
            }
        }

        return soft;
    }

    public static int GetHistogramMax(IReadOnlyList<int> counts) => Math.Max(counts.DefaultIfEmpty().Max(), 0);

    /// <summary>Counts as bars that stand side by side; the highest fills its whole column.</summary>
    public static Texture GetHistogramAsTexture(IReadOnlyList<int> counts, IntVec2 dimensions, Color background, Color graph)
    {
        var max = GetHistogramMax(counts);
        var picture = new PixelArray(dimensions, Color.White);
        var (stride, scale) = ((float)counts.Count / picture.W, max > 0 ? (float)picture.H / max : 0);
        for (var x = 0; x < picture.W; x++)
        {
            var index = (int)(stride * x);
            if (index >= counts.Count)
            {
                Log.Warning("Index not found");
                continue;
            }

            var bar = (int)MathF.Ceiling(scale * counts[index]);
            for (var y = 0; y < picture.H; y++)
                picture.Pixels[x, y] = y <= bar ? graph : background;
        }

        return picture.CreateTexture();
    }

    /// <summary>Cuts out the middle. Where the picture is too small, its edge goes on.</summary>
    public static PixelArray CropImg(PixelArray source, IntVec2 size)
    {
        var cropped = new PixelArray(size);
        var (left, bottom) = ((source.W - size.X) / 2, (source.H - size.Y) / 2);
        for (var x = 0; x < size.X; x++)
        {
            for (var y = 0; y < size.Y; y++)
                cropped.Pixels[x, y] = Nearest(source, left + x, bottom + y);
        }

        return cropped;
    }

    /// <summary>Keeps what a camera sees now.</summary>
    /// <param name="size">of the middle that is cut out, if it is</param>
    public static Texture ConvertWebCamTextureToTexture2D(Texture camera, bool crop, IntVec2 size)
    {
        var picture = PixelArray.Of(camera);
        return (crop ? CropImg(picture, size) : picture).CreateTexture();
    }

    /// <summary>Turns the picture by half a circle.</summary>
    public static void ReverseImage(Texture texture)
    {
        var pixels = texture.GetPixels();
        MemoryMarshal.Cast<byte, uint>(pixels.AsSpan()).Reverse();
        texture.SetPixels(pixels);
    }

    /// <summary>Mirrors the picture, so that its top is at the bottom.</summary>
    public static void ReverseImage(PixelArray image)
    {
        var pixels = image.Pixels;
        for (var x = 0; x < image.W; x++)
        {
            for (var y = 0; y < image.H / 2; y++)
                (pixels[x, y], pixels[x, image.H - 1 - y]) = (pixels[x, image.H - 1 - y], pixels[x, y]);
        }
    }

    /// <summary>Gives a rectangle another shape by changing one of its sides.</summary>
    /// <param name="fit">it stays inside of what it was; otherwise it covers all of that</param>
    public static void SetRectTransformToAspect(Box rectangle, float aspect, bool fit)
    {
        var old = rectangle.Size;
        var oldAspect = old.X / old.Y;
        var size = fit == oldAspect < aspect ? old with { Y = old.X / aspect } : old with { X = old.Y * aspect };
        Log.Message($"TargetAspect: {aspect} OriginalAspect: {oldAspect} X: {old.X}->{size.X} - Y: {old.Y}->{size.Y}");
        rectangle.Size = size;
    }

    private static Color Nearest(PixelArray image, int x, int y) =>
        image.Pixels[Math.Clamp(x, 0, image.W - 1), Math.Clamp(y, 0, image.H - 1)];
}
