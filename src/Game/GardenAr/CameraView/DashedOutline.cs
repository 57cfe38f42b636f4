namespace Pelmora.GardenAr.CameraView;

/// <summary>Draws something that is missing: pale, in a dashed line with a white edge.</summary>
/// <param name="width">of the picture that shows the thing before nothing else, in pixels</param>
public sealed class DashedOutline(int width, int height)
{
    /// <summary>Thorns and gaps between leaves would only make the line restless.</summary>
    private const int SmoothingReach = 7;
    private const float Inside = 0.2f;
    private const float LineReach = 4;
    private const float EdgeReach = 9;

    /// <summary>A dash with the gap behind it.</summary>
    private const float DashLength = 31;
    private const float DashShare = 0.5f;

    private static readonly Color Line = Color.Hex("56B946");
    private static readonly Color Haze = Color.Hex("F4FFEC");
    private const float HazeShare = 0.5f;
    private const float Cover = 0.88f;

    private readonly float[] _shape = new float[width * height];
    private readonly float[] _edge = new float[width * height];
    private readonly float[] _line = new float[width * height];

    /// <returns>the pale thing in its outline, the outline alone, and the thing cut out of paper</returns>
    public (byte[] Whole, byte[] Empty, byte[] CutOut) Draw(byte[] pixels)
    {
        var (whole, empty, cutOut) = (new byte[pixels.Length], new byte[pixels.Length], new byte[pixels.Length]);
        // A shadow is no part of the thing.
        for (var i = 0; i < _shape.Length; i++)
            _shape[i] = pixels[i * 4 + 3] > 180 ? 1 : 0;
        for (var i = 0; i < 2; i++)
        {
            Smooth(1, width);
            Smooth(width, height);
        }

        var way = FollowEdge();
        for (var i = 0; i < _shape.Length; i++)
            _shape[i] = Math.Clamp((_shape[i] - Inside) * 12 + 0.5f, 0, 1);
        DrawAlong(way);
        for (var i = 0; i < _shape.Length; i++)
        {
            var own = new Color(pixels[i * 4] / 255f, pixels[i * 4 + 1] / 255f, pixels[i * 4 + 2] / 255f);
            var edge = Color.White.WithAlpha(_edge[i]);
            var cover = pixels[i * 4 + 3] / 255f;
            var pale = Color.Lerp(Haze, own, cover * (1 - HazeShare)).WithAlpha(Cover);
            Write(whole, i, Over(Over(edge, pale, _shape[i]), Line, _line[i]));
            Write(empty, i, Over(edge, Line, _line[i]));
            Write(cutOut, i, Over(Color.White.WithAlpha(MathF.Max(_edge[i], _shape[i])), own.WithAlpha(cover), _shape[i]));
        }

        return (whole, empty, cutOut);
    }

    private static void Write(byte[] pixels, int i, Color color) =>
        (pixels[i * 4], pixels[i * 4 + 1], pixels[i * 4 + 2], pixels[i * 4 + 3]) =
            (ToByte(color.R), ToByte(color.G), ToByte(color.B), ToByte(color.A));

    private static byte ToByte(float share) => (byte)MathF.Round(share * 255);

    private static Color Over(Color below, Color above, float share)
    {
        var cover = above.A * share;
        var alpha = cover + below.A * (1 - cover);
        return alpha <= 0 ? Color.Clear : Color.Lerp(below, above, cover / alpha).WithAlpha(alpha);
    }

    /// <summary>Each pixel becomes the mean of its neighbours in one direction.</summary>
    private void Smooth(int step, int count)
    {
        var line = new float[count];
        for (var start = 0; start < _shape.Length / count; start++)
        {
            var first = step == 1 ? start * width : start;
            for (var i = 0; i < count; i++)
                line[i] = _shape[first + i * step];
            for (var i = 0; i < count; i++)
            {
                var sum = 0f;
                for (var near = Math.Max(0, i - SmoothingReach); near <= Math.Min(count - 1, i + SmoothingReach); near++)
                    sum += line[near];
                _shape[first + i * step] = sum / (2 * SmoothingReach + 1);
            }
        }
    }

    private bool IsInside(int x, int y) =>
        x >= 0 && y >= 0 && x < width && y < height && _shape[y * width + x] > Inside;

    /// <summary>Once round the thing along the corners of its pixels, with the thing at the left hand.</summary>
    private List<Vector2> FollowEdge()
    {
        var way = new List<Vector2>();
        var first = Array.FindIndex(_shape, share => share > Inside);
        if (first < 0)
            return way;
        var (startX, startY) = (first % width, first / width);
        var (x, y, aheadX, aheadY) = (startX, startY, 1, 0);
        do
        {
            way.Add(new(x, y));
            (x, y) = (x + aheadX, y + aheadY);
            // The two pixels before the next corner.
            var left = IsInside(x + (aheadX - aheadY - 1) / 2, y + (aheadX + aheadY - 1) / 2);
            var right = IsInside(x + (aheadX + aheadY - 1) / 2, y + (aheadY - aheadX - 1) / 2);
            if (right)
                (aheadX, aheadY) = (aheadY, -aheadX);
            else if (!left)
                (aheadX, aheadY) = (-aheadY, aheadX);
        }
        while ((x, y) != (startX, startY));
        return way;
    }

    private void DrawAlong(List<Vector2> corners)
    {
        // Corners of pixels make steps.
        var way = new Vector2[corners.Count];
        for (var i = 0; i < way.Length; i++)
        {
            for (var near = -SmoothingReach; near <= SmoothingReach; near++)
                way[i] += corners[(i + near + way.Length) % way.Length] / (2 * SmoothingReach + 1);
        }

        var length = 0f;
        for (var i = 0; i < way.Length; i++)
            length += Vector2.Distance(way[i], way[(i + 1) % way.Length]);
        // All dashes are equally long, also where the line ends at its beginning.
        var dash = length / MathF.Max(1, MathF.Round(length / DashLength));
        var gone = 0f;
        for (var i = 0; i < way.Length; i++)
        {
            Dab(_edge, way[i], EdgeReach);
            if (gone % dash < dash * DashShare)
                Dab(_line, way[i], LineReach);
            gone += Vector2.Distance(way[i], way[(i + 1) % way.Length]);
        }
    }

    private void Dab(float[] layer, Vector2 place, float reach)
    {
        var (low, high) = (place - new Vector2(reach + 1), place + new Vector2(reach + 1));
        for (var y = Math.Max(0, (int)low.Y); y <= Math.Min(height - 1, (int)high.Y); y++)
        {
            for (var x = Math.Max(0, (int)low.X); x <= Math.Min(width - 1, (int)high.X); x++)
            {
                var cover = Math.Clamp(reach + 0.5f - Vector2.Distance(place, new(x + 0.5f, y + 0.5f)), 0, 1);
                layer[y * width + x] = MathF.Max(layer[y * width + x], cover);
            }
        }
    }
}
