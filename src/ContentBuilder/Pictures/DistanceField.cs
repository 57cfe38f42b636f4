using SkiaSharp;

namespace Pelmora.ContentBuilder.Pictures;

/// <summary>How far each pixel is from a shape, exactly, in two passes over the rows and the columns.</summary>
public static class DistanceField
{
    /// <summary>Fills what lies within a distance of the opaque parts, with a smooth rim, and gaps that stay between.</summary>
    public static void Grow(SKBitmap shape, SKBitmap grown, float distance, float gap = 0)
    {
        var (width, height) = (shape.Width, shape.Height);
        var source = shape.GetPixelSpan();
        var squares = new float[width * height];
        for (var i = 0; i < squares.Length; i++)
            squares[i] = source[i * 4 + 3] >= 128 ? 0 : float.MaxValue;

        Measure(squares, width, height);
        if (gap > 0)
        {
            // The shape grows too far, and what is still outside then grows back.
            var reach = (distance + gap) * (distance + gap);
            for (var i = 0; i < squares.Length; i++)
                squares[i] = squares[i] > reach ? 0 : float.MaxValue;
            Measure(squares, width, height);
        }

        unsafe
        {
            var target = (byte*)grown.GetPixels();
            var rowBytes = grown.RowBytes;
            for (var y = 0; y < height; y++)
            {
                for (var x = 0; x < width; x++)
                {
                    var away = MathF.Sqrt(squares[y * width + x]);
                    var inside = gap > 0 ? away - gap : distance + 0.5f - away;
                    target[y * rowBytes + x] = (byte)(255 * Math.Clamp(inside, 0, 1));
                }
            }
        }
    }

    /// <summary>Turns zeros and infinities into squared distances to the nearest zero.</summary>
    private static void Measure(float[] squares, int width, int height)
    {
        var line = new float[Math.Max(width, height)];
        var peaks = new int[line.Length];
        var borders = new float[line.Length + 1];
        for (var x = 0; x < width; x++)
            MeasureLine(squares, x, width, height, line, peaks, borders);
        for (var y = 0; y < height; y++)
            MeasureLine(squares, y * width, 1, width, line, peaks, borders);
    }

    /// <summary>The lower envelope of the parabolas that stand on each pixel of the line.</summary>
    private static void MeasureLine(float[] squares, int start, int step, int count, float[] line, int[] peaks, float[] borders)
    {
        for (var i = 0; i < count; i++)
            line[i] = squares[start + i * step];

        var last = -1;
        for (var i = 0; i < count; i++)
        {
            if (line[i] == float.MaxValue)
                continue;
            var border = float.NegativeInfinity;
            while (last >= 0)
            {
                var peak = peaks[last];
                border = (line[i] + i * i - line[peak] - peak * peak) / (2 * (i - peak));
                if (border > borders[last])
                    break;
                last--;
            }

            last++;
            peaks[last] = i;
            borders[last] = last == 0 ? float.NegativeInfinity : border;
        }

        if (last < 0)
            return;
        borders[last + 1] = float.PositiveInfinity;
        for (int i = 0, current = 0; i < count; i++)
        {
            while (borders[current + 1] < i)
                current++;
            var away = i - peaks[current];
            squares[start + i * step] = away * away + line[peaks[current]];
        }
    }
}
