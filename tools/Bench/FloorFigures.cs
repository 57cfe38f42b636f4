/*
 * Builds one street with 80 houses and 40 pets at random places, then times the floor map in it.
 * The walkers come first, and the searches for single ways follow in the same town. A fence put up
 * halfway closes the street for the last three figures, so the order of the reports matters.
 */
using System.Numerics;
using Pelmora.Engine.Floors;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Bench;

/// <summary>Forty pets that stroll through a town full of houses, and look for a new way whenever they arrive.</summary>
internal static class FloorFigures
{
    public static void Measure(Report report)
    {
        using var app = new HeadlessApp();
        var chance = app.App.Get<Chance>();
        Vector3 Place() => new(chance.Range(-98f, 98), 0, chance.Range(-7f, 7));
        new Node("Street") { LocalScale = new(200, 1, 16) }.Add<Floor>();
        for (var i = 0; i < 80; i++)
            new Node("House") { Position = Place() }.Add(new FloorBlocker { Size = new(2, 2, chance.Range(1f, 8)) });
        var walkers = new List<FloorWalker>();
        for (var i = 0; i < 40; i++)
            walkers.Add(new Node("Pet") { Position = Place() }.Add<FloorWalker>());

        void Step()
        {
            foreach (var walker in walkers)
            {
                // Only a pet without a way gets a new goal, up to 15 along the street and 5 across
                // it.
                if (!walker.HasPath)
                    walker.GoTo(walker.Node.Position + new Vector3(chance.Range(-15f, 15), 0, chance.Range(-5f, 5)));
            }

            app.Step();
        }

        report.Add("40 walkers in a town", Report.MillisecondsOf(Step, repeats: 1500), "ms");
        report.Add("40 walkers in a town, garbage of a step", Report.BytesOf(Step), "bytes");
        var corners = new List<Vector3>();
        report.Add("a way through the whole town",
            Report.MillisecondsOf(() => FloorMap.Current.FindPath(new(-98, 0, 0), new(98, 0, 0), corners), repeats: 300), "ms");

        // The fence is 20 long where the street is 16 deep, and stands at 90, between the two
        // points at 80 and 96.
        var fence = new Node("Fence") { Position = new(90, 0, 0) };
        fence.Add(new FloorBlocker { Size = new(1, 2, 20) });
        var (here, beyond) =
            (FloorMap.Current.Nearest(new(80, 0, 0), 5)!.Value, FloorMap.Current.Nearest(new(96, 0, 0), 5)!.Value);
        void Refuse() => FloorMap.Current.PathExists(here, beyond);
        report.Add("no way: refused", Report.MillisecondsOf(Refuse, repeats: 300), "ms");
        // The fence moves by a hair before a check, so that the map has changed. Even 300 such
        // moves shift it by only 0.3, so it still parts the two points.
        report.Add("no way: refused right after a blocker has moved",
            Report.MillisecondsOf(Refuse, () => fence.Position += new Vector3(0.001f, 0, 0), 300), "ms");
        report.Add("no way: led as near as one can get",
            Report.MillisecondsOf(() => FloorMap.Current.FindPath(here, beyond, corners), repeats: 300), "ms");
    }
}
