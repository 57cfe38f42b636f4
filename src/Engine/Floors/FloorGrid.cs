using System.Numerics;
using System.Runtime.InteropServices;

namespace Pelmora.Engine.Floors;

/// <summary>
/// All floors, cut into small squares. Each square of the ground has a column of spots to stand on, one above the other, so
/// that bridges and upper storeys work like everything else.
/// </summary>
internal sealed class FloorGrid
{
    private const float SmallestCell = 0.25f;
    private const int MostColumns = 400_000;

    /// <summary>A walker goes up and down this much without noticing.</summary>
    private const float HighestStep = 0.4f;

    private readonly List<Spot> _spots = [];
    private int[] _columns = [];
    private Vector2 _corner;
    private int _width;
    private int _depth;

    public float Cell { get; private set; } = SmallestCell;
    public int SpotCount => _spots.Count;

    public void Build(IReadOnlyList<Floor> floors)
    {
        _spots.Clear();
        var plans = floors.Select(floor => new Plan(floor)).Where(plan => plan.Tilt.Y > 0.1f).ToArray();
        var (min, max) = (new Vector2(float.PositiveInfinity), new Vector2(float.NegativeInfinity));
        foreach (var corner in plans.SelectMany(plan => plan.Outline))
            (min, max) = (Vector2.Min(min, corner), Vector2.Max(max, corner));
        if (plans.Length == 0)
            (min, max) = (Vector2.Zero, Vector2.Zero);
        var size = max - min;
        Cell = MathF.Max(SmallestCell, MathF.Sqrt(size.X * size.Y / MostColumns));
        (_corner, _width, _depth) = (min, (int)(size.X / Cell) + 1, (int)(size.Y / Cell) + 1);
        _columns = new int[_width * _depth];
        Array.Fill(_columns, -1);
        _spots.EnsureCapacity(_columns.Length);
        foreach (var plan in plans)
            Add(plan);
    }

    public ref Spot this[int spot] => ref CollectionsMarshal.AsSpan(_spots)[spot];

    /// <summary>The middle of a spot, where it is highest or lowest above the ground.</summary>
    public Vector3 PlaceOf(int spot) => this[spot].Place;

    /// <summary>The first spot in the column at a place; <see cref="Spot.Next"/> leads to the others. -1 is none.</summary>
    public int ColumnAt(float x, float z)
    {
        var (column, row) = ((int)MathF.Floor((x - _corner.X) / Cell), (int)MathF.Floor((z - _corner.Y) / Cell));
        return column >= 0 && column < _width && row >= 0 && row < _depth ? _columns[row * _width + column] : -1;
    }

    /// <summary>The spot where somebody gets to who goes a bit to a side, or -1.</summary>
    public int StepTo(int spot, int right, int ahead, int areas)
    {
        ref var from = ref this[spot];
        var (column, row) = (from.Column + right, from.Row + ahead);
        return column >= 0 && column < _width && row >= 0 && row < _depth
            ? AtHeight(_columns[row * _width + column], from.Place.Y, areas)
            : -1;
    }

    /// <summary>The spot of a column that is within a step of a height, or -1.</summary>
    public int AtHeight(int spot, float height, int areas)
    {
        for (; spot >= 0; spot = _spots[spot].Next)
        {
            if (MathF.Abs(this[spot].Place.Y - height) <= HighestStep && this[spot].IsFree(areas))
                return spot;
        }

        return -1;
    }

    /// <summary>The point within a spot that is nearest to a place, on the floor.</summary>
    public Vector3 NearestIn(int spot, Vector3 place)
    {
        var middle = PlaceOf(spot);
        var (x, z) = (Math.Clamp(place.X, middle.X - Cell / 2, middle.X + Cell / 2),
            Math.Clamp(place.Z, middle.Z - Cell / 2, middle.Z + Cell / 2));
        var slope = _spots[spot].Slope;
        return new(x, middle.Y + (x - middle.X) * slope.X + (z - middle.Z) * slope.Y, z);
    }

    /// <summary>Closes all spots that a blocker covers, and lets it remember them.</summary>
    public void Block(FloorBlocker blocker)
    {
        var (bounds, footprint) = (blocker.Bounds, blocker.Footprint);
        for (var x = bounds.Min.X; x < bounds.Max.X + Cell; x += Cell)
        {
            for (var z = bounds.Min.Z; z < bounds.Max.Z + Cell; z += Cell)
            {
                for (var spot = ColumnAt(x, z); spot >= 0; spot = _spots[spot].Next)
                {
                    if (!footprint.Covers(PlaceOf(spot)))
                        continue;
                    this[spot].Blockers++;
                    blocker.Spots.Add(spot);
                }
            }
        }
    }

    private void Add(Plan plan)
    {
        // Where the ground rises along x and z.
        var slope = new Vector2(-plan.Tilt.X, -plan.Tilt.Z) / plan.Tilt.Y;
        var (min, max) = (plan.Outline.Aggregate(Vector2.Min), plan.Outline.Aggregate(Vector2.Max));
        for (var row = Math.Max(0, (int)((min.Y - _corner.Y) / Cell)); row < _depth && _corner.Y + row * Cell <= max.Y; row++)
        {
            for (var column = Math.Max(0, (int)((min.X - _corner.X) / Cell)); column < _width
                && _corner.X + column * Cell <= max.X; column++)
            {
                var middle = _corner + new Vector2(column + 0.5f, row + 0.5f) * Cell;
                if (!Values.Outline.Contains(plan.Outline, middle))
                    continue;
                var height = plan.Origin.Y + Vector2.Dot(middle - new Vector2(plan.Origin.X, plan.Origin.Z), slope);
                ref var first = ref _columns[row * _width + column];
                if (AtHeight(first, height, ~0) >= 0)
                    continue;
                _spots.Add(new(column, row, first, new(middle.X, height, middle.Y), slope, plan.Area));
                first = _spots.Count - 1;
            }
        }
    }

    /// <summary>A floor as seen from above.</summary>
    private sealed class Plan(Floor floor)
    {
        public Vector3 Origin { get; } = floor.Node.Position;
        public Vector3 Tilt { get; } = floor.Node.Up;
        public int Area { get; } = floor.Area;
        public Vector2[] Outline { get; } = [.. floor.Outline
            .Select(corner => floor.Node.ToWorld(new(corner.X, 0, corner.Y)))
            .Select(corner => new Vector2(corner.X, corner.Z))];
    }
}

/// <summary>Room for the middle of one walker.</summary>
internal struct Spot(int column, int row, int next, Vector3 place, Vector2 slope, int area)
{
    public readonly int Column = column;
    public readonly int Row = row;

    /// <summary>The next one above or below, -1 after the last.</summary>
    public readonly int Next = next;
    public readonly Vector3 Place = place;
    public readonly Vector2 Slope = slope;
    private readonly int _area = 1 << area;

    /// <summary>How many blockers stand on it.</summary>
    public int Blockers;

    public readonly bool IsFree(int areas) => Blockers == 0 && (_area & areas) != 0;
}
