using System.Numerics;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Jigsaws;

/// <summary>The outlines of the six pieces of a board, in its pixels from its middle, with y going up.</summary>
/// <param name="edge">the line between two pieces, from 0 0 to 100 0; what stands out of it points to either side in turn</param>
/// <param name="lean">how far the inner corners are pushed out of line</param>
internal sealed class Cut(SKPath edge, float lean)
{
    public static readonly Vector2 Board = new(1082, 812);

    private const int Columns = 3;
    private const int Rows = 2;
    private const int PointsPerEdge = 120;
    private const float EdgeLength = 100;

    public IEnumerable<Vector2[]> Outlines() =>
        from row in Enumerable.Range(0, Rows)
        from column in Enumerable.Range(0, Columns)
        select Across(column, row).Concat(Upwards(column + 1, row))
            .Concat(Across(column, row + 1).Reverse()).Concat(Upwards(column, row).Reverse()).Distinct().ToArray();

    private static int SideAt(int column, int row) => (column + row) % 2 == 0 ? 1 : -1;

    private IEnumerable<Vector2> Across(int column, int row) =>
        Line(Corner(column, row), Corner(column + 1, row), row is 0 or Rows ? 0 : SideAt(column, row));

    private IEnumerable<Vector2> Upwards(int column, int row) =>
        Line(Corner(column, row), Corner(column, row + 1), column is 0 or Columns ? 0 : SideAt(column, row));

    private Vector2 Corner(int column, int row)
    {
        var push = new Vector2(column is 0 or Columns ? 0 : 1, row is 0 or Rows ? 0 : 0.5f) * lean * SideAt(column, row);
        return new Vector2(column, row) / new Vector2(Columns, Rows) * Board - Board / 2 + push;
    }

    /// <param name="side">0 for the straight rim of the board</param>
    private List<Vector2> Line(Vector2 from, Vector2 to, int side)
    {
        if (side == 0)
            return [from, to];
        using var measure = new SKPathMeasure(edge, false, 8);
        var along = (to - from) / EdgeLength;
        var outwards = new Vector2(-along.Y, along.X) * side;
        var between = Enumerable.Range(1, PointsPerEdge - 1)
            .Select(index => measure.GetPosition(measure.Length * index / PointsPerEdge));
        return [from, .. between.Select(point => from + along * point.X + outwards * point.Y), to];
    }
}
