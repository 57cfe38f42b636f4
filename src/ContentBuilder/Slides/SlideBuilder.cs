using System.Globalization;
using System.Numerics;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;

namespace Pelmora.ContentBuilder.Slides;

/// <summary>
/// Makes a piece of a slide, which is a half-pipe or a tunnel around a curve. An entry of a folder file:
/// <c>&lt;Slide name="RushDropTrack" from="0 0 0, 0 0 10, 0 -12 20, 0 -12 30" /&gt;</c>. The settings:
/// <list type="bullet">
/// <item>from: the middle line, a point and then two handles and a point for each part; it leads towards z</item>
/// <item>radius; side: how far up the surface goes, in degrees, 180 for a tunnel</item>
/// <item>gap="20 40": nothing there, in units along the line; hole="8 14 30": no floor there, so many degrees to both
/// sides</item>
/// <item>fork="true": a second way mirrors the first, and both grow apart out of one pipe</item>
/// <item>materials: of floor, sides and rim; without a rim it is a patch that lies on a slide; a fork has two floors, two sides
/// and a rim; a fourth one marks the edge of a hole</item>
/// </list>
/// </summary>
public sealed class SlideBuilder : IBuilder
{
    public IReadOnlyList<string> Endings => [".slide"];
    public IReadOnlyList<string> Settings => ["from", "radius", "side", "gap", "hole", "fork", "materials"];

    public IEnumerable<AssetFile> Build(Source source)
    {
        Vector3[] points = [.. source.Setting("from").Split(',').Select(point => Numbers(source, point, 3))
            .Select(place => new Vector3(place[0], place[1], place[2]))];
        if (points.Length < 4 || points.Length % 3 != 1)
            throw source.Wrong("'from' needs a point, and then two handles and a point for each part");
        var materials = source.Setting("materials").Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var isFork = source.Setting("fork") == "true";
        if (isFork ? materials.Length != 5 : materials.Length is < 2 or > 4)
            throw source.Wrong(
                "'materials' names those of floor, sides, rim and hole, for a fork two floors, two sides and the rim");

        var maker = new SlideMesh(new MiddleLine(points))
        {
            Radius = Numbers(source, source.Setting("radius", "4.2"), 1)[0],
            Side = Numbers(source, source.Setting("side", "78"), 1)[0],
            Gap = Numbers(source, source.Setting("gap", "0 0"), 2) is [var from, var to] ? (from, to) : default,
            Hole = Numbers(source, source.Setting("hole", "0 0 0"), 3) is [var start, var end, var degrees]
                ? (start, end, degrees)
                : default,
            IsFork = isFork,
            Materials = materials,
        };
        return [source.Asset(Mesh.Kind, maker.Make(source.Name).Write())];
    }

    private static float[] Numbers(Source source, string text, int count)
    {
        var words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var numbers = new float[words.Length];
        for (var i = 0; i < words.Length; i++)
        {
            if (!float.TryParse(words[i], CultureInfo.InvariantCulture, out numbers[i]))
                throw source.Wrong($"'{words[i]}' is no number");
        }

        return numbers.Length == count ? numbers : throw source.Wrong($"'{text}' is not {count} numbers");
    }
}
