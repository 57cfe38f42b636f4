using System.Runtime.InteropServices;
using Pelmora.Drawing.Lines;

namespace Pelmora.Creations.PhotoPages;

/// <summary>
/// Draws the outlines of a photo to their end where they part things that are almost as light, such as a white shirt and a wall.
/// </summary>
internal static class FaintOutlines
{
    // As PhotoStrokes draws them.
    private const byte MiddleOfLine = 94;
    private const byte EdgeOfLine = 47;

    /// <summary>As a share of a thing's whole outline. What is longer is no gap, but the edge of a shadow.</summary>
    private const float LongestGap = 0.25f;

    /// <summary>Between the colours of two things, as a share of their light. A fold has less.</summary>
    private const float LeastContrast = 0.022f;

    /// <summary>In pixels, as is how far from its outline a thing has its own colour.</summary>
    private const int SmallestThing = 800;
    private const int Beside = 5;

    /// <param name="lines">r, g, b, a bytes: red tells where lines are, and green, where they also go on faintly</param>
    /// <param name="photo">of the same size</param>
    public static void Draw(byte[] lines, byte[] photo, int width)
    {
        var height = photo.Length / 4 / width;
        var walls = new byte[lines.Length];
        for (var i = 0; i < walls.Length; i += 4)
            walls[i + 3] = lines[i + 1] > 0 ? byte.MaxValue : (byte)0;
        var map = PaperRegions.Draw(Texture.FromPixels(width, height, walls));
        var regions = MemoryMarshal.Cast<byte, int>(map.GetPixels()).ToArray();
        var sizes = regions.CountBy(region => region).ToDictionary();

        var borders = FindBorders().ToArray();
        var lengths = borders.Select(border => border.One).Concat(borders.Select(border => border.Other))
            .CountBy(region => region).ToDictionary();
        var open = borders.Where(border => lines[border.Place * 4] <= EdgeOfLine).ToLookup(border => (border.One, border.Other));
        foreach (var gap in open)
        {
            var contrast = gap.Aggregate(Vector3.Zero, (sum, border) => sum + border.Contrast).Length();
            if (contrast < LeastContrast * gap.Sum(border => border.Light)
                || gap.Count() > LongestGap * Math.Min(lengths[gap.Key.One], lengths[gap.Key.Other]))
                continue;
            foreach (var place in gap.Select(border => border.Place))
            {
                foreach (var pixel in (ReadOnlySpan<int>)[place, place - 1, place + 1, place - width, place + width])
                    lines[pixel * 4] = MiddleOfLine;
            }
        }

        IEnumerable<(int One, int Other, int Place, Vector3 Contrast, float Light)> FindBorders()
        {
            for (var place = Beside * width; place < (height - Beside) * width; place++)
            {
                if (place % width < Beside || place % width >= width - Beside)
                    continue;
                foreach (var step in (int[])[1, width])
                {
                    var (one, other) = (RegionAt(place), RegionAt(place + step));
                    if (one == other || Math.Min(sizes[one], sizes[other]) < SmallestThing)
                        continue;
                    var (before, after) = (ColorAt(place - Beside * step), ColorAt(place + Beside * step));
                    var light = (before + after).Length();
                    yield return one < other
                        ? (one, other, place, after - before, light)
                        : (other, one, place, before - after, light);
                }
            }
        }

        int RegionAt(int place) =>
            regions[place / width * map.Height / height * map.Width + place % width * map.Width / width];

        Vector3 ColorAt(int place) => new(photo[place * 4], photo[place * 4 + 1], photo[place * 4 + 2]);
    }
}
