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

    /// <summary>In pixels. What has a shorter one is an eye, and no thing to paint.</summary>
    private const int ShortestOutline = 250;

    /// <param name="lines">r, g, b, a bytes: red tells where lines are, and green, where they also go on faintly</param>
    public static void Draw(byte[] lines, int width)
    {
        var height = lines.Length / 4 / width;
        var regionAt = FindRegions(pixel => lines[pixel * 4 + 1] > 0);

        // The wall and the floor reach a side or the top. People stand at the lower edge.
        var around = new HashSet<int>(Enumerable.Range((height - 1) * width, width).Select(regionAt));
        for (var y = 0; y < height; y++)
            around.UnionWith([regionAt(y * width), regionAt(y * width + width - 1)]);

        var borders = FindBorders().ToLookup(border => IsDrawn(border.Place, border.Across));
        var (drawn, open) = (LengthsOf(borders[true]), LengthsOf(borders[false]));
        var gaps = borders[false].Where(border =>
        {
            var thing = around.Contains(border.One) ? border.Other : border.One;
            return around.Contains(border.One) != around.Contains(border.Other)
                && drawn.GetValueOrDefault(thing) > ShortestOutline && open[thing] <= LongestGaps * drawn[thing];
        }).ToArray();

        var closed = (byte[])lines.Clone();
        foreach (var gap in gaps)
            Close(closed, gap.Place);
        var partAt = FindRegions(pixel => closed[pixel * 4] > EdgeOfLine);
        // What parts nothing would be a scar on a face.
        foreach (var gap in gaps.Where(gap => partAt(gap.Place - 3 * gap.Across) != partAt(gap.Place + 4 * gap.Across)))
            Close(lines, gap.Place);

        void Close(byte[] page, int place)
        {
            foreach (var pixel in (ReadOnlySpan<int>)[place, place - 1, place + 1, place - width, place + width])
                page[pixel * 4] = MiddleOfLine;
        }

        IEnumerable<(int One, int Other, int Place, int Across)> FindBorders()
        {
            for (var place = width; place < (height - 1) * width; place++)
            {
                foreach (var across in (int[])[1, width])
                {
                    if (regionAt(place) != regionAt(place + across))
                        yield return (regionAt(place), regionAt(place + across), place, across);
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

        Func<int, int> FindRegions(Func<int, bool> isWall)
        {
            var walls = new byte[lines.Length];
            for (var pixel = 0; pixel < walls.Length / 4; pixel++)
                walls[pixel * 4 + 3] = isWall(pixel) ? byte.MaxValue : (byte)0;
            var map = PaperRegions.Draw(Texture.FromPixels(width, height, walls));
            var regions = MemoryMarshal.Cast<byte, int>(map.GetPixels()).ToArray();
            return place =>
            {
                var (row, column) = Math.DivRem(Math.Clamp(place, 0, width * height - 1), width);
                return regions[row * map.Height / height * map.Width + column * map.Width / width];
            };
        }
    }

    private static Dictionary<int, int> LengthsOf(IEnumerable<(int One, int Other, int, int)> borders) =>
        borders.SelectMany(border => (int[])[border.One, border.Other]).CountBy(region => region).ToDictionary();
}
