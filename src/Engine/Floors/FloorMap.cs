using System.Numerics;
using Pelmora.Engine.Running;

namespace Pelmora.Engine.Floors;

/// <summary>Knows where one can walk, and how to get there. Areas are a mask: see <see cref="Floor.Area"/>.</summary>
public sealed class FloorMap
{
    public const int AllAreas = -1;

    /// <summary>Whatever is this near to a floor stands on it.</summary>
    internal const float ReachOfFloor = 0.6f;
    private const float FarthestGoal = 20;

    private readonly FloorGrid _grid = new();
    private readonly PathFinder _finder;
    private readonly List<Floor> _floors = [];
    private readonly List<FloorBlocker> _blockers = [];
    private readonly Dictionary<int, Islands> _islandsByAreas = [];
    private bool _isStale;

    public FloorMap() => _finder = new(_grid);

    public static FloorMap Current => App.Current.Get<FloorMap>();

    internal List<FloorWalker> Walkers { get; } = [];

    /// <summary>Counts up whenever a way may have opened or closed.</summary>
    internal int Version { get; private set; }

    /// <summary>The point to stand on that is nearest to a place, no further away than a radius.</summary>
    public Vector3? Nearest(Vector3 place, float radius, int areas = AllAreas)
    {
        Refresh();
        return FindSpot(place, radius, areas) is var spot and >= 0 ? _grid.NearestIn(spot, place) : null;
    }

    /// <summary>Whether one can walk from a place to another; both have to be on a floor.</summary>
    public bool PathExists(Vector3 from, Vector3 to, int areas = AllAreas)
    {
        Refresh();
        var (start, end) = (FindSpot(from, ReachOfFloor, areas), FindSpot(to, ReachOfFloor, areas));
        return start >= 0 && end >= 0 && IslandsFor(areas).AreJoined(start, end);
    }

    /// <summary>
    /// Fills in the corners of the way, without its beginning. False when it only leads as near as one can get, or nowhere.
    /// </summary>
    public bool FindPath(Vector3 from, Vector3 to, List<Vector3> corners, int areas = AllAreas)
    {
        Refresh();
        corners.Clear();
        var (start, end) = (FindSpot(from, ReachOfFloor, areas), FindSpot(to, ReachOfFloor, areas));
        // A walker that is sent into a wall walks up to it.
        var isNear = end < 0;
        if (isNear)
            end = FindSpot(to, FarthestGoal, areas);
        if (start < 0 || end < 0)
            return false;
        var last = IslandsFor(areas).NearestReachable(start, end);
        return _finder.Find(start, last, _grid.NearestIn(start, from), _grid.NearestIn(last, to), areas, corners)
            && last == end && !isNear;
    }

    internal void Rebuild() => _isStale = true;

    internal bool IsClear(Vector3 from, Vector3 to, int areas) => _finder.IsClear(from, to, areas);

    internal void Add(Floor floor)
    {
        _floors.Add(floor);
        Rebuild();
    }

    internal void Remove(Floor floor)
    {
        _floors.Remove(floor);
        Rebuild();
    }

    internal void Add(FloorBlocker blocker)
    {
        _blockers.Add(blocker);
        // A scene brings floors and blockers in turns, and the grid is built once for all of them.
        if (_isStale)
            Version++;
        else
            Block(blocker);
    }

    internal void Remove(FloorBlocker blocker)
    {
        _blockers.Remove(blocker);
        Unblock(blocker);
    }

    /// <summary>Takes up what has changed since the last time.</summary>
    internal void Refresh()
    {
        if (_isStale)
        {
            _isStale = false;
            _grid.Build(_floors);
            foreach (var blocker in _blockers)
            {
                blocker.Spots.Clear();
                Block(blocker);
            }

            Version++;
            return;
        }

        for (var i = 0; i < _blockers.Count; i++)
        {
            if (!_blockers[i].HasMoved())
                continue;
            Unblock(_blockers[i]);
            Block(_blockers[i]);
        }
    }

    private Islands IslandsFor(int areas)
    {
        if (!_islandsByAreas.TryGetValue(areas, out var islands))
            _islandsByAreas[areas] = islands = new(_grid, areas);
        islands.Follow(Version);
        return islands;
    }

    private void Block(FloorBlocker blocker)
    {
        blocker.HasMoved();
        _grid.Block(blocker);
        Version++;
    }

    private void Unblock(FloorBlocker blocker)
    {
        foreach (var spot in blocker.Spots)
            _grid[spot].Blockers--;
        blocker.Spots.Clear();
        Version++;
    }

    private int FindSpot(Vector3 place, float radius, int areas)
    {
        var (found, least) = (-1, radius);
        var rings = (int)MathF.Ceiling(radius / _grid.Cell);
        for (var ring = 0; ring <= rings && (ring - 1) * _grid.Cell <= least; ring++)
        {
            for (var x = -ring; x <= ring; x++)
            {
                // Only the border of the square; what is inside was searched before.
                for (var z = -ring; z <= ring; z += Math.Abs(x) == ring ? 1 : Math.Max(ring * 2, 1))
                {
                    for (var spot =
                        _grid.ColumnAt(place.X + x * _grid.Cell, place.Z + z * _grid.Cell); spot >= 0; spot = _grid[spot].Next)
                    {
                        var distance = Vector3.Distance(_grid.NearestIn(spot, place), place);
                        if (distance <= least && _grid[spot].IsFree(areas))
                            (found, least) = (spot, distance);
                    }
                }
            }
        }

        return found;
    }
}
