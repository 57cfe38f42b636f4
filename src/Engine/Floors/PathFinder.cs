using System.Numerics;

namespace Pelmora.Engine.Floors;

/// <summary>Searches the shortest way from spot to spot.</summary>
internal sealed class PathFinder(FloorGrid grid)
{
    // Sideways first, so that a slanting step can see whether both of its neighbours let it pass.
    private static readonly (int Right, int Ahead)[] Steps =
    [
        (1, 0), (0, 1), (-1, 0), (0, -1), (1, 1), (-1, 1), (-1, -1), (1, -1),
    ];

    // A little more than 1 searches straight ahead first: many times quicker, and hardly ever a longer way.
    private const float Hurry = 1.3f;

    private readonly PriorityQueue<int, float> _open = new();
    private readonly List<Vector3> _spots = [];
    private Visit[] _visits = [];
    private int _search;

    /// <summary>
    /// Fills in the corners after the beginning. True when the way leads to its end; otherwise it leads as near as one can get.
    /// </summary>
    public bool Find(int start, int end, Vector3 from, Vector3 to, int areas, List<Vector3> corners)
    {
        var last = Search(start, end, areas);
        _spots.Clear();
        _spots.Add(last == end ? to : grid.NearestIn(last, to));
        for (var spot = _visits[last].From; spot >= 0 && spot != start; spot = _visits[spot].From)
            _spots.Add(grid.PlaceOf(spot));
        Straighten(from, areas, corners);
        return last == end;
    }

    /// <summary>Whether somebody can go straight ahead all the way.</summary>
    public bool IsClear(Vector3 from, Vector3 to, int areas)
    {
        var way = to - from;
        var steps = (int)MathF.Ceiling(new Vector2(way.X, way.Z).Length() / grid.Cell * 2);
        var height = from.Y;
        for (var i = 0; i <= steps; i++)
        {
            var place = from + way * (steps == 0 ? 1 : (float)i / steps);
            var spot = grid.AtHeight(grid.ColumnAt(place.X, place.Z), height, areas);
            if (spot < 0)
                return false;
            height = grid.NearestIn(spot, place).Y;
        }

        return true;
    }

    /// <summary>Gives the end when it can be reached, or the reachable spot that is nearest to it.</summary>
    private int Search(int start, int end, int areas)
    {
        if (_visits.Length < grid.SpotCount)
            _visits = new Visit[grid.SpotCount];
        _search++;
        _open.Clear();
        var target = grid.PlaceOf(end);
        var (nearest, least) = (start, Vector3.Distance(grid.PlaceOf(start), target));
        _visits[start] = new(_search, -1, 0);
        _open.Enqueue(start, least);
        Span<bool> isOpen = stackalloc bool[4];
        while (_open.TryDequeue(out var spot, out _) && nearest != end)
        {
            if (_visits[spot].IsDone)
                continue;
            _visits[spot].IsDone = true;
            for (var i = 0; i < Steps.Length; i++)
            {
                var next = i < 4 || isOpen[i - 4] && isOpen[(i - 3) % 4]
                    ? grid.StepTo(spot, Steps[i].Right, Steps[i].Ahead, areas)
                    : -1;
                if (i < 4)
                    isOpen[i] = next >= 0;
                if (next < 0)
                    continue;
                var length = _visits[spot].Length + (i < 4 ? 1 : 1.41421f) * grid.Cell;
                if (_visits[next].Search == _search && _visits[next].Length <= length)
                    continue;
                var toGo = Vector3.Distance(grid.PlaceOf(next), target);
                _visits[next] = new(_search, spot, length);
                _open.Enqueue(next, length + toGo * Hurry);
                if (toGo < least || next == end)
                    (nearest, least) = (next, next == end ? -1 : toGo);
            }
        }

        return nearest;
    }

    /// <summary>Leaves out what can be passed in a straight line. The spots begin with the last.</summary>
    private void Straighten(Vector3 from, int areas, List<Vector3> corners)
    {
        // Looking back further on a long way would take longer than the search.
        const int farthest = 60;
        corners.Clear();
        var passed = 0;
        for (var i = _spots.Count - 1; i > 0; i--)
        {
            if (passed++ < farthest && IsClear(from, _spots[i - 1], areas))
                continue;
            (from, passed) = (_spots[i], 0);
            corners.Add(from);
        }

        corners.Add(_spots[0]);
    }

    private struct Visit(int search, int from, float length)
    {
        public readonly int Search = search;
        public readonly int From = from;
        public readonly float Length = length;
        public bool IsDone;
    }
}
