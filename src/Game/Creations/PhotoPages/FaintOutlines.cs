using System.Runtime.InteropServices;
using Pelmora.Drawing.Lines;

namespace Pelmora.Creations.PhotoPages;

/// <summary>
/// Draws the outlines of things to their end where they are almost as light as what is around them, such as a white shirt before
/// a wall, so that a bucket stops there.
/// </summary>
internal static class FaintOutlines
{
    // As PhotoStrokes draws them.
    public const byte EdgeOfLine = 47;
    public const byte MiddleOfLine = 94;

    /// <summary>How far beside a line it may go on faintly, in pixels.</summary>
    private const int Halo = 12;

    /// <summary>In a thing's outline, as a share of what is drawn. What has longer ones is only a shadow, or grain.</summary>
    private const float LongestGaps = 0.3f;

    /// <param name="lines">r, g, b, a bytes: red tells where lines are, and green, where they also go on faintly</param>
    public static void Draw(byte[] lines, int width)
    {
        var height = lines.Length / 4 / width;
        var walls = new byte[lines.Length];
        for (var i = 0; i < walls.Length; i += 4)
            walls[i + 3] = lines[i + 1] > 0 ? byte.MaxValue : (byte)0;
        var map = PaperRegions.Draw(Texture.FromPixels(width, height, walls));
        var regions = MemoryMarshal.Cast<byte, int>(map.GetPixels()).ToArray();

        // The wall and the floor reach a side or the top. People stand at the lower edge.
        var around = new HashSet<int>();
        for (var i = 0; i < regions.Length; i++)
        {
            if (i % map.Width is 0 || i % map.Width == map.Width - 1 || i >= regions.Length - map.Width)
                around.Add(regions[i]);
        }

        var borders = FindBorders().ToLookup(border => IsDrawn(border.Place, border.Across));
        var (drawn, open) = (LengthsOf(borders[true]), LengthsOf(borders[false]));
        foreach (var (one, other, place, _) in borders[false])
        {
            var thing = around.Contains(one) ? other : one;
            if (around.Contains(one) == around.Contains(other) || open[thing] > LongestGaps * drawn.GetValueOrDefault(thing))
                continue;
            foreach (var pixel in (ReadOnlySpan<int>)[place, place - 1, place + 1, place - width, place + width])
                lines[pixel * 4] = MiddleOfLine;
        }

        IEnumerable<(int One, int Other, int Place, int Across)> FindBorders()
        {
            for (var place = width; place < (height - 1) * width; place++)
            {
                foreach (var across in (int[])[1, width])
                {
                    if (RegionAt(place) != RegionAt(place + across))
                        yield return (RegionAt(place), RegionAt(place + across), place, across);
                }
            }
        }

        // What goes on faintly can be wider at one side of a line, and the border lies in its middle.
        bool IsDrawn(int place, int across)
        {
            var along = 1 + width - across;
            for (var i = -Halo; i <= Halo; i++)
            {
                if (IsLine(place + i * across) || (Math.Abs(i) <= 2 && IsLine(place + i * along)))
                    return true;
            }

            return false;

            bool IsLine(int pixel) => pixel >= 0 && pixel < lines.Length / 4 && lines[pixel * 4] >= MiddleOfLine;
        }

        int RegionAt(int place) =>
            regions[place / width * map.Height / height * map.Width + place % width * map.Width / width];
    }

    private static Dictionary<int, int> LengthsOf(IEnumerable<(int One, int Other, int, int)> borders) =>
        borders.SelectMany(border => (int[])[border.One, border.Other]).CountBy(region => region).ToDictionary();
}
