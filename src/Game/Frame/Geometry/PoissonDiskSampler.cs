/*
 * Grows a set of points outward from one random start: new points are tried around an accepted
 * one, which leaves the active list once a whole round finds no room. A grid keeps each distance
 * check to nearby cells. Points must enter through Add, or later checks miss them.
 */
namespace Pelmora.Frame.Geometry;

/// <summary>Strews points over a rectangle, evenly but without a pattern: none is nearer to another than allowed.</summary>
public static class PoissonDiskSampler
{
    /// <summary>
    /// Checked between rounds only, so from 99,999 points a last round of 30 tries can end at
    /// 100,029.
    /// </summary>
    private const int MaxPoints = 100_000;

    /// <summary>
    /// The last parameter counts the tries per round, not the points returned.
    /// </summary>
    public static List<Vector2> SamplePoints(Rect region, float minimumDistance, int pointsToGenerate = 30)
    {
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(minimumDistance);
        var chance = App.Current.Get<Chance>();
        // A cell is so small that it has room for one point only.
        var cellSize = minimumDistance / MathF.Sqrt(2);
        // One more for the cut-off cell at the far edge: width 10 at distance 2 gives 7.07, so 8
        // columns.
        var cells = new Vector2?[(int)(region.Width / cellSize) + 1, (int)(region.Height / cellSize) + 1];
        var points = new List<Vector2>();
        var active = new List<Vector2>();
        Add(region.Min + new Vector2(chance.Value, chance.Value) * region.Size);
        while (active.Count > 0 && points.Count < MaxPoints)
        {
            var place = chance.Range(0, active.Count);
            var center = active[place];
            var hasFound = false;
            for (var i = 0; i < pointsToGenerate; i++)
            {
                // Starts at the minimum distance, as the center itself would rule out anything
                // nearer.
                var reach = minimumDistance * (1 + chance.Value);
                var (sine, cosine) = MathF.SinCos(MathF.Tau * chance.Value);
                var point = center + new Vector2(sine, cosine) * reach;
                if (!region.Contains(point) || !IsFree(point))
                    continue;
                Add(point);
                hasFound = true;
            }

            if (!hasFound)
                active.RemoveAt(place);
        }

        return points;

        (int Column, int Row) CellOf(Vector2 point) =>
            ((int)((point.X - region.X) / cellSize), (int)((point.Y - region.Y) / cellSize));

        void Add(Vector2 point)
        {
            active.Add(point);
            points.Add(point);
            var (column, row) = CellOf(point);
            cells[column, row] = point;
        }

        bool IsFree(Vector2 point)
        {
            var (column, row) = CellOf(point);
            // Two cells each way suffice: three columns off means over two cell sides between,
            // about 1.41 minimum distances.
            for (var x = Math.Max(0, column - 2); x <= Math.Min(column + 2, cells.GetLength(0) - 1); x++)
            {
                for (var y = Math.Max(0, row - 2); y <= Math.Min(row + 2, cells.GetLength(1) - 1); y++)
                {
                    if (cells[x, y] is { } other && Vector2.Distance(other, point) < minimumDistance)
                        return false;
                }
            }

            return true;
        }
    }
}
