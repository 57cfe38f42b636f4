namespace Pelmora.Activities.Learning.Letters;

/// <summary>Cells over the inside of a shape, and which of them a finger has passed.</summary>
public sealed class FillGrid
{
    private const float UnitPerGrid = 70;

    /// <summary>The side of the square, in cells, that a finger counts as.</summary>
    private const float DragHitGridScale = 1.5f;

    /// <summary>A cell is inside when all its parts touch the shape. It has this many of them each way.</summary>
    private const int Parts = 4;

    private readonly List<Rect> _hitAreas = [];
    private readonly bool[] _hits;
    private int _hitCount;

    /// <param name="touchesShape">whether anything of the shape lies in a rectangle</param>
    public FillGrid(Rect bounds, Func<Rect, bool> touchesShape)
    {
        var (columns, rows) = (CellsIn(bounds.Width), CellsIn(bounds.Height));
        var size = bounds.Size / new Vector2(columns, rows);
        for (var i = 0; i < columns * rows; i++)
        {
            var cell = new Rect(bounds.X + i % columns * size.X, bounds.Max.Y - (i / columns + 1) * size.Y, size.X, size.Y);
            if (PartsOf(cell).All(touchesShape))
                _hitAreas.Add(cell);
        }

        // A shape too thin for any cell could never be finished.
        if (_hitAreas.Count == 0)
            _hitAreas.Add(Rect.Around(bounds.Center, Vector2.Max(bounds.Size, new(UnitPerGrid))));
        _hits = new bool[_hitAreas.Count];
    }

    public IReadOnlyList<Rect> Cells => _hitAreas;

    public void Mark(Vector2 point)
    {
        for (var i = 0; i < _hits.Length; i++)
        {
            if (_hits[i] || !IsHit(_hitAreas[i], point))
                continue;
            _hits[i] = true;
            _hitCount++;
        }
    }

    public bool CheckForCompletion(float share) => (float)_hitCount / _hits.Length >= share;

    private static bool IsHit(Rect cell, Vector2 point) => cell.Overlaps(Rect.Around(point, cell.Size * DragHitGridScale));

    private static int CellsIn(float length) => Math.Max(1, (int)MathF.Round(length / UnitPerGrid));

    private static IEnumerable<Rect> PartsOf(Rect cell)
    {
        var size = cell.Size / Parts;
        for (var i = 0; i < Parts * Parts; i++)
            yield return new(cell.X + i % Parts * size.X, cell.Y + i / Parts * size.Y, size.X, size.Y);
    }
}
