using System.Numerics;

namespace Pelmora.Engine.Floors;

/// <summary>
/// Knows which spots hang together for those who keep to certain areas. A search only learns that there is no way when it has
/// been everywhere.
/// </summary>
internal sealed class Islands(FloorGrid grid, int areas)
{
    /// <summary>For each spot the lowest spot of its island. While they are being joined, any lower one.</summary>
    private int[] _islands = [];
    private int _version = -1;

    /// <summary>Numbers the islands anew unless it has seen this version of the floors.</summary>
    public void Follow(int version)
    {
        if (_version == version)
            return;
        _version = version;
        if (_islands.Length != grid.SpotCount)
            _islands = new int[grid.SpotCount];
        for (var spot = 0; spot < _islands.Length; spot++)
            _islands[spot] = spot;
        for (var spot = 0; spot < _islands.Length; spot++)
        {
            if (!grid[spot].IsFree(areas))
                continue;
            Join(spot, grid.StepTo(spot, -1, 0, areas));
            Join(spot, grid.StepTo(spot, 0, -1, areas));
        }

        for (var spot = 0; spot < _islands.Length; spot++)
            _islands[spot] = _islands[_islands[spot]];
    }

    public bool AreJoined(int one, int other) => _islands[one] == _islands[other];

    /// <summary>The end when it can be reached, or else the spot that is nearest to it among those that can.</summary>
    public int NearestReachable(int start, int end)
    {
        if (AreJoined(start, end))
            return end;
        var (island, target) = (_islands[start], grid.PlaceOf(end));
        var (nearest, least) = (start, Vector3.DistanceSquared(grid.PlaceOf(start), target));
        for (var spot = island; spot < _islands.Length; spot++)
        {
            if (_islands[spot] == island
                && Vector3.DistanceSquared(grid.PlaceOf(spot), target) is var distance && distance < least)
                (nearest, least) = (spot, distance);
        }

        return nearest;
    }

    private void Join(int spot, int neighbour)
    {
        if (neighbour < 0)
            return;
        var (one, other) = (LowestOf(spot), LowestOf(neighbour));
        _islands[Math.Max(one, other)] = Math.Min(one, other);
    }

    private int LowestOf(int spot)
    {
        while (_islands[spot] != spot)
            spot = _islands[spot] = _islands[_islands[spot]];
        return spot;
    }
}
