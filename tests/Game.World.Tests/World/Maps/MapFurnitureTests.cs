/*
 * Checks small map components one at a time, mostly by spawning a piece of markup, letting time
 * pass and reading the result. Some tests need the running yard, such as the dwell area that
 * watches the camera, while the bound is a plain object asked directly. The wandering pet needs
 * another location, so that test travels there first.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;

namespace Pelmora.Tests.World.Maps;

/// <summary>The small things that a map is furnished with.</summary>
public sealed class MapFurnitureTests : InTheYard
{
    [Test]
    public void EachStayOverAnAreaIsToldOnce()
    {
        // Clears what the throttle has kept so far, so that earlier events have no say in whether
        // these are sent.
        Managers.DataHub.GetData<AnalyticsData>()!.AnalyticsThrottle.Clear();
        List<IReadOnlyDictionary<string, object>> told = [];
        EngineAnalytics.Current.Received += (name, parameters) =>
            told.AddRange(name == "WORLD_AreaTimeSpent" ? [parameters!] : []);
        var area = Spawn("""<DwellArea id="Lake" xBounds="20 30" yBounds="0 10" />""");
        // Both ends count as inside: 30 begins a stay of 2.5 seconds, 31 ends it, and 20 begins a
        // second one.
        foreach (var (x, seconds) in ((float, float)[])[(0, 1), (30, 2.5f), (31, 1), (20, 1)])
        {
            Map.EnvCam.Node.XPositionSet(x);
            Yard.Advance(seconds);
        }

        // The camera is still inside, so destroying the area must end and report the second stay.
        area.Destroy();
        Yard.Step(2);
        Assert.That(told.Select(one => one["aread_id"]), Is.EqualTo(["Lake", "Lake"]));
        Assert.That(told.Select(one => one["time_spent"]), Is.EqualTo([2.5f, 1f]).Within(0.01f));

        // The game closes over this one, which must log no error.
        Spawn("""<DwellArea id="Lake" xBounds="20 30" yBounds="0 10" />""");
        Yard.Advance(0.5f);
    }

    [Test]
    public void ABoundNarrowsWithHeightAndIsOpenInItsGap()
    {
        var bound = new WorldBound { XBoundsBottom = new(-10, 20), XBoundsTop = new(0, 10), YBounds = new(4, 8),
            HasYBoundGap = true, YBoundGap = new(2, 5) };
        // Height 6 is halfway from 4 to 8, so the left bound is halfway from -10 to 0 and the
        // right one halfway from 20 to 10. Heights outside that range take the nearer end.
        Assert.That(((float[])[0, 6, 99]).Select(bound.GetXBounds),
            Is.EqualTo((Vector2[])[new(-10, 20), new(-5, 15), new(0, 10)]));
        // The argument is an X: 3 lies in the gap and has no limits, while 5, the gap's end, is
        // already outside it.
        Assert.That((bound.GetYBounds(3), bound.GetYBounds(5)),
            Is.EqualTo((new Vector2(float.MinValue, float.MaxValue), new Vector2(4, 8))));
        bound.IgnoreUpperYBound = true;
        Assert.That(bound.GetYBounds(5), Is.EqualTo(new Vector2(4, float.MaxValue)));
        // The last point is in the gap and the upper bound is ignored, yet PointInBounds refuses a
        // height of 9: neither setting widens its answer as it does that of GetYBounds.
        Assert.That(((Vector3[])[new(10, 8, 0), new(11, 8, 0), new(3, 9, 0)]).Select(bound.PointInBounds),
            Is.EqualTo([true, false, false]));
    }

    [TestCase("Yard", true, false)]
    [TestCase("WorldCave", true, true)]
    [TestCase("Yard", false, true)]
    public void TheWayIntoADistrictIsBarredWhileItIsAway(string scene, bool watches, bool isBarred)
    {
        var disabler = Spawn($"""
            <NavMeshDisabler sceneName="{scene}" navBlocker="#Bar" sceneBlockingEnabled="{(watches ? "true" : "false")}" />
            <Node name="Bar" />
            """).Get<NavMeshDisabler>();
        Yard.Advance(1.5f);
        // When watching, the blocker is set to the opposite of what is expected, so the component
        // must correct it within the next second. When not watching, it is switched on and must be
        // left so.
        disabler.SetBlockerEnabled(!watches || !isBarred);
        Yard.Advance(1);
        Assert.That(disabler.NavBlocker.IsActive, Is.EqualTo(isBarred));
    }

    [TestCase("DisableRenderer", true, false)]
    [TestCase("DisableObject", false, true)]
    public void WhatOnlyShapesWaysIsHidden(string type, bool isActive, bool isDrawn)
    {
        var thing = Spawn($"""<NavMeshGeometry type="{type}" /><Node><Model mesh="YardPlank" /></Node>""");
        var model = thing.Children[0].Get<Model>();
        thing.Get<NavMeshGeometry>().StoreActiveStatus();
        Assert.That((thing.IsActive, model.Enabled), Is.EqualTo((isActive, isDrawn)));
        (thing.IsSwitchedOn, model.Enabled) = (!isActive, !isDrawn);
        thing.Get<NavMeshGeometry>().Restore();
        Assert.That((thing.IsActive, model.Enabled), Is.EqualTo((isActive, isDrawn)));
    }

    [Test]
    public void APetWandersAboutItsBox()
    {
        Managers.LocationManager.GoTo("PetYard");
        Yard.Until(() => Launch.IsShowing("PetYard") && Launch.IsIdle);
        var pet = Map.Characters[0];
        // ToList copies the characters first, so destroying them cannot upset the loop.
        Map.Characters.Skip(1).ToList().ForEach(other => other.Node.Destroy());
        // With its own behaviour off, the pet's goals come from the wander component.
        pet.SetBehaviorEnabled(false);
        Spawn("""<BoxCollider isTrigger="true" size="4 0.1 2" />""", """position="-5 0 2" """)
            .Add(new NavTargetWander { Character = pet });
        HashSet<Vector3> goals = [];
        for (var i = 0; i < 30; i++)
        {
            Yard.Advance(i == 0 ? 3.5f : 1);
            goals.Add(pet.Agent!.Destination);
        }

        // Thirty samples must show several goals, but fewer than one per sample, as a goal is kept
        // for a while.
        Assert.That(goals, Has.Count.InRange(5, 20));
        // The box reaches 2 along X and 1 along Z from its middle at (-5, 2); 0.3 is allowed on
        // top.
        Assert.That(goals.Append(pet.Node.Position).All(goal => MathF.Abs(goal.X + 5) < 2.3f && MathF.Abs(goal.Z - 2) < 1.3f));
    }

    [Test]
    public void AnIconBobsWithoutDrifting()
    {
        var icon = Spawn("""<HoverIcon hover="#Thing" amount="0.5" speed="2" />""");
        Yard.Advance(20);
        List<float> heights = [];
        for (var i = 0; i < 70; i++)
        {
            Yard.Step();
            heights.Add(icon.Position.Y);
        }

        // The samples are taken after 20 seconds, when a drift would have moved the lowest or
        // highest point.
        Assert.That((float[])[heights.Min(), heights.Max()], Is.EqualTo([0, 0.5f]).Within(0.01f));
    }

    /// <summary>
    /// From 0 both places are 2 away and the first listed wins; from -1 they are 3 and 1 away.
    /// </summary>
    [TestCase(0, 2)]
    [TestCase(-1, -2)]
    public void PixelArtGoesToTheNearestPlaceAndOfTwoToTheFirst(float x, float expected)
    {
        var places =
            Spawn(
                """<PixelObjectController pixelSpawnPoints="#A, #B" /><Node name="A" position="2 0 0" /><Node name="B" position="-2 0 0" />""");
        Assert.That(places.Get<PixelObjectController>().FindClosestSpawnPoint(new(x, 5, 0)).X, Is.EqualTo(expected));
    }
}
