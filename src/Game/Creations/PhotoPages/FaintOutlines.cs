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
    private const byte MiddleOfLine = 94;
    private const byte EdgeOfLine = 47;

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

        var borders = FindBorders().ToLookup(border => lines[border.Place * 4] > EdgeOfLine);
        var drawn = borders[true].SelectMany(border => (int[])[border.One, border.Other])
            .CountBy(region => region).ToDictionary();
        foreach (var gap in borders[false].GroupBy(border => (border.One, border.Other)))
        {
            var (one, other) = gap.Key;
            // What is hardly drawn is no thing, but a shadow or the grain of the camera.
            if (around.Contains(one) == around.Contains(other)
                || gap.Count() > Math.Min(drawn.GetValueOrDefault(one), drawn.GetValueOrDefault(other)))
                continue;
            foreach (var (_, _, place) in gap)
            {
                foreach (var pixel in (ReadOnlySpan<int>)[place, place - 1, place + 1, place - width, place + width])
                    lines[pixel * 4] = MiddleOfLine;
            }
        }

        IEnumerable<(int One, int Other, int Place)> FindBorders()
        {
            for (var place = width; place < (height - 1) * width; place++)
            {
                foreach (var next in (int[])[place + 1, place + width])
                {
                    var (one, other) = (RegionAt(place), RegionAt(next));
                    if (one != other)
                        yield return (Math.Min(one, other), Math.Max(one, other), place);
                }
            }
        }

        int RegionAt(int place) =>
            regions[place / width * map.Height / height * map.Width + place % width * map.Width / width];
    }
}
