/*
 * Keeps in _occupied which landing points are taken, one per butterfly. OnStart seats butterfly i
 * on point i and makes itself its director; each tap then comes back through TapButterfly, which
 * moves the reservation before the flight begins.
 */
namespace Pelmora.WorldProps.Habitats.Jungle;

/// <summary>Gives each butterfly a landing point of its own, and another one when it is tapped.</summary>
public sealed class ButterflyDirector : Component
{
    private bool[] _occupied = [];

    /// <summary>At least one more than there are butterflies.</summary>
    public IReadOnlyList<Node> LandingPoints { get; set; } = [];
    public IReadOnlyList<ButterflyController> Butterflies { get; set; } = [];
    public required EnvSorter Sorter { get; set; }

    /// <summary>How many are in the air.</summary>
    public int ActiveCount { get; private set; }

    public void TapButterfly(ButterflyController butterfly)
    {
        // The new point is chosen while the old one still counts as occupied, so a butterfly is
        // not sent back to where it came from.
        var (from, to) = (butterfly.Location, AssignLanding());
        ChangeLanding(from, to);
        ActiveCount++;
        Log.Message($"Butterfly: {butterfly.Node.Name} moving from {from} to {to}");
        PrintLandings();
        butterfly.GoToLanding(to, LandingPoints[to].Position, EndFly);
    }

    protected override void OnStart()
    {
        // At least one point must be spare, or a tap would find none free. After this error the
        // butterflies are not initialized here.
        if (LandingPoints.Count <= Butterflies.Count)
        {
            Log.Error("Butterfly director does not have enough Landing points.");
            return;
        }

        _occupied = new bool[LandingPoints.Count];
        foreach (var (i, butterfly) in Butterflies.Index())
        {
            _occupied[i] = true;
            butterfly.Initialize(this, i, LandingPoints[i].Position);
        }

        PrintLandings();
    }

    /// <summary>
    /// Each butterfly holds one point, so 6 points and 4 butterflies leave 2 free ones to draw
    /// from.
    /// </summary>
    private int AssignLanding() =>
        Enumerable.Range(0, _occupied.Length).Where(i => !_occupied[i])
            .ElementAtOrDefault(Chance.Range(0, LandingPoints.Count - Butterflies.Count));

    private void ChangeLanding(int from, int to) => (_occupied[from], _occupied[to]) = (false, true);

    private void EndFly() => ActiveCount--;

    private void PrintLandings() =>
        Log.Message(
            string.Join('\n', _occupied.Select((isTaken, i) => $"Landing: {i} = {(isTaken ? "Occupied" : "Available")}")));
}
