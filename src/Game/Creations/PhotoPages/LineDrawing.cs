namespace Pelmora.Creations.PhotoPages;

/// <summary>
/// Draws a photo's lines anew, as a hand would: whole, even and with round ends. A line that is faint in places is drawn
/// through, one that is faint everywhere is left out, and small gaps close, so that paint stays inside.
/// </summary>
internal static class LineDrawing
{
    private const byte Faint = 35;
    private const byte Sure = 140;

    /// <summary>In pixels. Less is a speck.</summary>
    private const int ShortestSureLine = 150;
    private const float LeastSureShare = 0.15f;

    /// <summary>In pixels, to each side.</summary>
    private const int ReachOverGaps = 5;
    private const int Roundness = 3;

    private static readonly byte[] Ink = [59, 35, 80];

    /// <param name="pixels">r, g, b, a bytes: white paper, and ink that is the darker the surer it belongs to a line</param>
    public static void DrawAnew(byte[] pixels, int width)
    {
        var lines = TakeLines(ReadInk(pixels), width);
        // Lines grow until they meet, and shrink again where they did not.
        Grow(lines, width);
        Grow(lines, width);
        Draw(pixels, lines, width, Roundness);
    }

    /// <summary>Rounds the ends that a rubber has left. What is rubbed out stays a hole.</summary>
    public static void RoundEnds(byte[] pixels, int width) => Draw(pixels, ReadInk(pixels), width, Roundness - 1);

    private static byte[] ReadInk(byte[] pixels)
    {
        var ink = new byte[pixels.Length / 4];
        for (var i = 0; i < ink.Length; i++)
            ink[i] = (byte)Math.Min((255 - pixels[i * 4]) * pixels[i * 4 + 3] / (255 - Ink[0]), 255);
        return ink;
    }

    private static void Draw(byte[] pixels, byte[] ink, int width, int roundness)
    {
        for (var i = 0; i < 2; i++)
            Blur(ink, width, roundness);
        for (var i = 0; i < ink.Length; i++)
        {
            // A narrow step, which leaves an edge only as soft as a screen needs.
            var share = Math.Clamp((ink[i] - 95) * 6, 0, 255);
            for (var channel = 0; channel < 3; channel++)
                pixels[i * 4 + channel] = (byte)(255 - (255 - Ink[channel]) * share / 255);
        }
    }

    private static byte[] TakeLines(byte[] sureness, int width)
    {
        var lines = new byte[sureness.Length];
        var pieces = new InkPieces(Array.ConvertAll(sureness, sure => sure >= Faint), width);
        while (pieces.TakeNext(out var piece))
        {
            var sure = 0;
            foreach (var pixel in piece)
                sure += sureness[pixel] >= Sure ? 1 : 0;
            if (sure < ShortestSureLine || sure < piece.Length * LeastSureShare)
                continue;
            foreach (var pixel in piece)
                lines[pixel] = byte.MaxValue;
        }

        return lines;
    }

    /// <summary>Makes what is black or white wider, and then the other colour of it.</summary>
    private static void Grow(byte[] page, int width)
    {
        Blur(page, width, ReachOverGaps);
        for (var i = 0; i < page.Length; i++)
            page[i] = page[i] > 0 ? byte.MinValue : byte.MaxValue;
    }

    private static void Blur(byte[] page, int width, int reach)
    {
        var height = page.Length / width;
        var line = new byte[Math.Max(width, height)];
        for (var row = 0; row < height; row++)
            Blur(page, row * width, 1, line.AsSpan(0, width), reach);
        for (var column = 0; column < width; column++)
            Blur(page, column, width, line.AsSpan(0, height), reach);
    }

    private static void Blur(byte[] page, int start, int step, Span<byte> line, int reach)
    {
        for (var i = 0; i < line.Length; i++)
            line[i] = page[start + i * step];
        // Beyond the page it goes on as at its edge.
        var sum = line[0] * (reach + 1);
        for (var i = 0; i < reach; i++)
            sum += line[i];
        for (var i = 0; i < line.Length; i++)
        {
            sum += line[Math.Min(i + reach, line.Length - 1)] - line[Math.Max(i - reach - 1, 0)];
            page[start + i * step] = (byte)(sum / (reach * 2 + 1));
        }
    }
}
