/*
 * Builds the vertices and triangles of a slide piece from rows along the middle line and columns
 * around it. Make adds one way, or two mirrored ones for a fork, then the shell of a tunnel, and
 * at last joins the triangles of each material into one index list with a SubMesh for each. All
 * steps append to the same vertex lists and remember where their own vertices start. The lists are
 * not emptied, so one SlideMesh is meant for one call of Make.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Values;

namespace Pelmora.ContentBuilder.Slides;

/// <summary>Lays a surface around a middle line, with as few triangles as look round.</summary>
public sealed class SlideMesh(MiddleLine line)
{
    private const float LongestRow = 1.5f;
    private const float RimRadius = 0.42f;
    /// <summary>
    /// Each ring has 13 vertices, the last on the place of the first, so that the quads need no
    /// wrapping round.
    /// </summary>
    private const int RimCorners = 12;
    private const float ShellThickness = 0.45f;

    /// <summary>Where the floor ends and the sides begin.</summary>
    private const float FloorDegrees = 44;

    /// <summary>
    /// The four vertex lists run in step, one entry per vertex in each; Add is what keeps them so.
    /// </summary>
    private readonly List<Vector3> _positions = [];
    private readonly List<Vector3> _normals = [];
    private readonly List<Vector2> _uvs = [];
    private readonly List<uint> _colors = [];
    private readonly Dictionary<string, List<int>> _indices = [];
    /// <summary>
    /// Rounded up, so that no row is longer than LongestRow: a line of 10 gets 7 rows of about
    /// 1.43.
    /// </summary>
    private readonly int _rows = (int)MathF.Ceiling(line.Length / LongestRow);

    public float Radius { get; init; }
    /// <summary>
    /// Degrees from the lowest point up to either edge, so the whole surface spans twice as much.
    /// </summary>
    public float Side { get; init; }
    /// <summary>
    /// In distance along the line. The default of 0 to 0 leaves nothing out, as both comparisons
    /// are strict.
    /// </summary>
    public (float From, float To) Gap { get; init; }
    public (float From, float To, float Degrees) Hole { get; init; }
    public bool IsFork { get; init; }
    /// <summary>
    /// The order counts: floor, sides, rim and hole edge, or for a fork left floor, right floor,
    /// left sides, right sides and rim.
    /// </summary>
    public required IReadOnlyList<string> Materials { get; init; }

    private bool IsTunnel => Side >= 180;
    private int Columns => IsTunnel ? 36 : 18;

    /// <summary>It lies on a slide, and its picture fills it once.</summary>
    private bool IsPatch => Materials.Count == 2;
    /// <summary>
    /// With only two materials this falls back to the sides, which the ring of a tunnel then uses.
    /// </summary>
    private string Rim => Materials[IsFork ? 4 : Math.Min(2, Materials.Count - 1)];
    /// <summary>
    /// The last material, so without a fourth one a hole is edged like the rim.
    /// </summary>
    private string HoleEdge => Materials[^1];

    public Mesh Make(string name)
    {
        // A name that is given twice shares one list and becomes one part of the mesh.
        foreach (var material in Materials.Distinct())
            _indices[material] = [];
        if (IsFork)
        {
            AddWay(-1, Materials[0], Materials[2]);
            AddWay(1, Materials[1], Materials[3]);
        }
        else
        {
            AddWay(0, Materials[0], Materials[1]);
        }

        if (IsTunnel)
            AddShell();

        var mesh = new Mesh
        {
            Name = name, Positions = [.. _positions], Normals = [.. _normals], Uvs = [.. _uvs], Colors = [.. _colors],
            Indices = [.. _indices.Values.SelectMany(all => all)],
            Bounds = Bounds.Between(_positions.Aggregate(Vector3.Min), _positions.Aggregate(Vector3.Max)),
        };
        // Walks the dictionary in the same order as the joined indices above, so 300 floor indices
        // put the next part at 300. Materials without triangles get no part.
        var first = 0;
        var parts = new List<SubMesh>();
        foreach (var (material, indices) in _indices.Where(part => part.Value.Count > 0))
        {
            parts.Add(new(material, first, indices.Count, material));
            first += indices.Count;
        }

        mesh.Parts = parts;
        return mesh;
    }

    /// <param name="side">-1 or 1 for the left or the right way of a fork, 0 for the only one.</param>
    private void AddWay(int side, string floor, string sides)
    {
        var start = _positions.Count;
        // There is one more row of vertices than rows of quads. Those inside a gap or hole are
        // made as well, or the reckoning of corners below would not hold.
        for (var row = 0; row <= _rows; row++)
        {
            var (middle, up) = FrameAt(row, side);
            var (from, to) = ReachAt(middle.X, side);
            for (var column = 0; column <= Columns; column++)
            {
                var degrees = float.Lerp(from, to, (float)column / Columns);
                var outwards = Outwards(up, degrees);
                // The light that the sides take from the floor.
                var shade = 1 - 0.12f * (1 - MathF.Abs(degrees) / 90);
                // Across, the picture fills the floor from -44 to 44 degrees once and goes on up
                // the sides. Along, it is repeated by the floor's width: with a radius of 4.2 that
                // is about 6.45, so a line of 30 takes 5 repeats.
                var uv = IsPatch
                    ? new Vector2((float)column / Columns, (float)row / _rows)
                    : new(degrees / (2 * FloorDegrees) + 0.5f, VAt(row));
                // Turned up a little, or the sides and the roof would be gloomy.
                Add(middle + outwards * Radius, Vector3.Normalize(up * 0.75f - outwards * 0.5f), uv, shade);
            }
        }

        for (var row = 0; row < _rows; row++)
        {
            // The middle of a quad decides whether it is there and which material it gets, so gaps
            // and holes end on whole rows and columns.
            var distance = (row + 0.5f) * line.Length / _rows;
            if (distance > Gap.From && distance < Gap.To)
                continue;
            for (var column = 0; column < Columns; column++)
            {
                var (from, to) = ReachAt(FrameAt(row, side).Middle.X, side);
                var degrees = MathF.Abs(float.Lerp(from, to, (column + 0.5f) / Columns));
                if (HoleMargin(distance, degrees) is not { } margin)
                    continue;
                var corner = start + row * (Columns + 1) + column;
                AddQuad(margin ? HoleEdge : degrees < FloorDegrees ? floor : sides, corner, corner + Columns + 1,
                    corner + Columns + 2, corner + 1);
            }
        }

        // A tunnel closes on itself and has no edge to cover.
        if (IsTunnel || IsPatch)
            return;
        AddRim(side, isLeft: true);
        AddRim(side, isLeft: false);
    }

    /// <summary>None inside the hole, true at its edge.</summary>
    private bool? HoleMargin(float distance, float degrees)
    {
        // One row and one column of quads around the hole count as its edge. With a side of 78 a
        // column is about 8.67 degrees, so a hole of 30 degrees is edged up to about 38.67.
        var (along, aside) = (line.Length / _rows, 2 * Side / Columns);
        if (Hole.Degrees <= 0 || distance < Hole.From - along || distance > Hole.To + along || degrees > Hole.Degrees + aside)
            return false;
        return distance > Hole.From && distance < Hole.To && degrees < Hole.Degrees ? null : true;
    }

    private (Vector3 Middle, Vector3 Up) FrameAt(int row, int side)
    {
        var distance = row * line.Length / _rows;
        var middle = line.At(distance);
        // Only x is mirrored. The up direction has no x, so it fits both ways.
        return (side < 0 ? middle with { X = -middle.X } : middle, line.UpAt(distance));
    }

    /// <summary>The two ways of a fork meet in the middle, until they are far enough apart.</summary>
    private (float From, float To) ReachAt(float aside, int side)
    {
        if (side == 0)
            return (-Side, Side);
        // The angle at which the pipe crosses the plane x = 0. With a radius of 4.2, a middle 2.1
        // aside gives 30 degrees; at 0 the two halves form one pipe, and further out the angle
        // stops at Side.
        var inner = MathF.Min(MathF.Asin(MathF.Min(MathF.Abs(aside) / Radius, 1)) * 180 / MathF.PI, Side);
        return side > 0 ? (-inner, Side) : (-Side, inner);
    }

    private void AddRim(int side, bool isLeft)
    {
        var start = _positions.Count;
        var isOpen = new bool[_rows + 1];
        for (var row = 0; row <= _rows; row++)
        {
            var (middle, up) = FrameAt(row, side);
            var (from, to) = ReachAt(middle.X, side);
            var degrees = isLeft ? from : to;
            // The outer edge is open everywhere. The inner edge of a fork is so only where ReachAt
            // has come up to Side; the small allowance is for rounding.
            isOpen[row] = MathF.Abs(degrees) >= Side - 0.01f;
            var outwards = Outwards(up, degrees);
            // Points on around the pipe, past the edge, and spans the ring together with outwards.
            var upwards = Outwards(up, isLeft ? degrees - 90 : degrees + 90);
            for (var corner = 0; corner <= RimCorners; corner++)
            {
                var (sin, cos) = MathF.SinCos(MathF.Tau * corner / RimCorners);
                var normal = outwards * cos + upwards * sin;
                Add(middle + outwards * Radius + normal * RimRadius, normal, default, 1);
            }
        }

        // Starting with true spares the cap where the rim is there from the first row. None is
        // added after the last row either.
        var wasThere = true;
        for (var row = 0; row < _rows; row++)
        {
            var distance = (row + 0.5f) * line.Length / _rows;
            var isThere = isOpen[row] && isOpen[row + 1] && !(distance > Gap.From && distance < Gap.To);
            // The ring of this row is where the rim begins or ends, so one place serves both. The
            // triangles turn over between beginning and end, and between left and right.
            if (isThere != wasThere)
                AddCap(start + row * (RimCorners + 1), isLeft == isThere);
            wasThere = isThere;
            if (!isThere)
                continue;
            for (var i = 0; i < RimCorners; i++)
            {
                var corner = start + row * (RimCorners + 1) + i;
                var (a, b, c, d) = (corner, corner + RimCorners + 1, corner + RimCorners + 2, corner + 1);
                // The ring on the left runs the other way round, so its quads take their corners
                // in the opposite order to face outwards as well.
                if (isLeft)
                    AddQuad(Rim, a, b, c, d);
                else
                    AddQuad(Rim, a, d, c, b);
            }
        }
    }

    /// <summary>Closes the rim where it begins or ends.</summary>
    private void AddCap(int first, bool isTurned)
    {
        // A fan from the first corner: 12 corners make 10 triangles.
        for (var i = 1; i < RimCorners - 1; i++)
            _indices[Rim].AddRange(isTurned ? [first, first + i, first + i + 1] : [first, first + i + 1, first + i]);
    }

    /// <summary>What is seen of a tunnel from outside, and the ring at its entrance.</summary>
    private void AddShell()
    {
        var start = _positions.Count;
        var outside = Radius + ShellThickness;
        // Two rows are enough, since the outside runs straight from one end to the other.
        foreach (var row in (int[])[0, _rows])
        {
            var (middle, up) = FrameAt(row, 0);
            for (var column = 0; column <= Columns; column++)
            {
                var outwards = Outwards(up, 360f * column / Columns);
                Add(middle + outwards * outside, outwards, new(0.5f, VAt(row)), 0.94f);
            }
        }

        // The corners go the other way round than in AddWay, so that this surface is seen from
        // outside.
        for (var column = 0; column < Columns; column++)
            AddQuad(Materials[1], start + column, start + column + 1, start + Columns + 2 + column, start + Columns + 1 + column);

        var ring = _positions.Count;
        for (var column = 0; column <= Columns; column++)
        {
            var (middle, up) = FrameAt(0, 0);
            var outwards = Outwards(up, 360f * column / Columns);
            // Four points across the ring, from 0.1 inside the pipe to 0.6 beyond its radius. That
            // is further than the shell at 0.45, so the ring hides the shell's edge.
            foreach (var (reach, forward) in (ReadOnlySpan<(float, float)>)[(-0.1f, 0.5f), (-0.1f, -0.1f),
                (0.6f, -0.1f), (0.6f, 0.5f)])
                Add(middle + outwards * (Radius + reach) + new Vector3(0, 0, forward),
                    Vector3.Normalize(new Vector3(0, 0, -1) + outwards * (reach < 0 ? -1 : 1)), default, 1);
        }

        for (var column = 0; column < Columns; column++)
        {
            // Three strips join the four points: inner side, front and outer side. The back stays
            // open.
            for (var side = 0; side < 3; side++)
            {
                var corner = ring + column * 4 + side;
                AddQuad(Rim, corner, corner + 4, corner + 5, corner + 1);
            }
        }
    }

    private static Vector3 Outwards(Vector3 up, float degrees)
    {
        // 0 degrees points down, 90 towards x and 180 up; negative degrees go to the other side.
        var (sin, cos) = MathF.SinCos(degrees * MathF.PI / 180);
        return Vector3.UnitX * sin - up * cos;
    }

    /// <summary>Whole patterns on each piece, so that they go on over the joints.</summary>
    private float VAt(int row) =>
        MathF.Max(MathF.Round(line.Length / (2 * FloorDegrees * MathF.PI / 180 * Radius)), 1) * row / _rows;

    private void Add(Vector3 place, Vector3 normal, Vector2 uv, float shade)
    {
        _positions.Add(place);
        _normals.Add(normal);
        _uvs.Add(uv);
        _colors.Add(new Color(shade, shade, shade).ToVertex());
    }

    /// <summary>
    /// The corners must follow each other around the quad, as both triangles share the diagonal
    /// from a to c. The material has to be one of Materials, for which Make lays out the lists.
    /// </summary>
    private void AddQuad(string material, int a, int b, int c, int d) => _indices[material].AddRange([a, b, c, a, c, d]);
}
