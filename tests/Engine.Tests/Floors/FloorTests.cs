/*
 * Builds a small house out of floors, a ramp and a wall, and asks the FloorMap for nearest points
 * and ways through it. Other tests put a FloorWalker on a node, give it a goal with GoTo and step
 * the app, which moves the node along the way found. Blockers and floors also change in mid-test,
 * to show when the map takes notice.
 */
using System.Numerics;
using Pelmora.Engine.Floors;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Tests.Floors;

public sealed class FloorTests
{
    /// <summary>
    /// Two rooms, joined by a ramp up to the second one. A wall with a gap at the back divides the first; the cellar below it has
    /// no stairs.
    /// </summary>
    private const string House = """
        <Node>
          <Node name="Hall"><Floor outline="0 0, 10 0, 10 6, 0 6" /></Node>
          <Node name="Ramp" position="10 0 0" rotation="0 0 26.565"><Floor outline="0 0, 2.236 0, 2.236 6, 0 6" /></Node>
          <Node name="Loft" position="12 1 0"><Floor outline="0 0, 4 0, 4 6, 0 6" area="3" /></Node>
          <Node name="Cellar" position="0 -3 0"><Floor outline="0 0, 10 0, 10 6, 0 6" /></Node>
          <Node name="Wall" position="5 0 2"><FloorBlocker size="0.2 2 4" /></Node>
        </Node>
        """;

    /// <summary>
    /// The caller owns the app that comes back and has to dispose it. The house must be written
    /// before Spawn can find it by name.
    /// </summary>
    private static HeadlessApp OpenHouse()
    {
        var app = new HeadlessApp();
        app.Write("House.xml", House);
        app.Spawn("House");
        return app;
    }

    /// <summary>
    /// The areas are a bit mask: the loft has area 3, so 8, which is 1 &lt;&lt; 3, allows the loft
    /// alone, and -1 allows all. An empty text means that nothing lies within the radius. On the
    /// slope, one unit along from x = 10 is half a unit up, hence 11 0.5. The wall's face is at
    /// 5.1, and the point found keeps 0.4 away from it.
    /// </summary>
    [TestCase(3, 0.3f, 3, 1, -1, "3 0 3", TestName = "Above a floor")]
    [TestCase(-1, 0, 3, 2, -1, "0 0 3", TestName = "Beside it")]
    [TestCase(-1, 0, 3, 0.9f, -1, "", TestName = "Too far beside it")]
    [TestCase(3, -2.8f, 3, 1, -1, "3 -3 3", TestName = "The storey that is nearer")]
    [TestCase(11, 0.5f, 3, 1, -1, "11 0.5 3", TestName = "On a slope")]
    [TestCase(9, 0, 3, 9, 8, "12 1 3", TestName = "Only in some areas")]
    [TestCase(5.1f, 0, 1, 1, -1, "5.5 0 1", TestName = "Beside a blocker")]
    public void TheNearestPointToStandOn(float x, float y, float z, float radius, int areas, string nearest)
    {
        using var app = OpenHouse();
        var found = FloorMap.Current.Nearest(new(x, y, z), radius, areas);
        // Written with the invariant culture, or a decimal comma would break the comparison on
        // some machines.
        Assert.That(found is { } point
            ? FormattableString.Invariant($"{point.X:0.#} {point.Y:0.#} {point.Z:0.#}")
            : "", Is.EqualTo(nearest));
    }

    /// <summary>
    /// The height comes last here, after x and z. Every way starts at 8 0 1, to the right of the
    /// wall. The mask 1 leaves out the loft's area 3, so the ramp leads nowhere in that case.
    /// </summary>
    [TestCase(1, 1, 0, -1, true, TestName = "Through the gap")]
    [TestCase(14, 1, 1, -1, true, TestName = "Up the ramp")]
    [TestCase(14, 1, 1, 1, false, TestName = "Not where one may not go")]
    [TestCase(14, 1, -3, -1, false, TestName = "Not to another storey")]
    [TestCase(20, 1, 0, -1, false, TestName = "Not into the air")]
    public void AWayExists(float x, float z, float y, int areas, bool exists)
    {
        using var app = OpenHouse();
        Assert.That(FloorMap.Current.PathExists(new(8, 0, 1), new(x, y, z), areas), Is.EqualTo(exists));
    }

    [Test]
    public void AWalkerGoesAroundTheWallAndUpTheRamp()
    {
        using var app = OpenHouse();
        var pet = new Node("Pet") { Position = new(2, 0, 1), LocalAngles = new(0, 30, 0) };
        var walker = (FloorWalker)pet.Add(new FloorWalker { Speed = 3, StoppingDistance = 0.5f });

        Assert.That(walker.GoTo(new(14, 1, 1)), Is.True);
        // The straight line is about 12.04 long; the way around the wall's end at z = 4 adds the
        // rest.
        Assert.That(walker.RemainingDistance, Is.InRange(13.5f, 16), "a bit more than in a straight line");
        var (widest, fastest) = (0f, 0f);
        // The ten seconds only end the loop for a walker that never arrives; about 14 units at
        // speed 3 take some five seconds.
        while (walker.HasPath && app.App.Clock.Seconds < 10)
        {
            app.Step();
            // Near the wall's plane at x = 5 the pet has to be beyond z = 4.2, which is in the
            // gap.
            Assert.That(MathF.Abs(pet.Position.X - 5) > 0.3f || pet.Position.Z > 4.2f, $"through the wall at {pet.Position}");
            (widest, fastest) = (MathF.Max(widest, pet.Position.Z), MathF.Max(fastest, walker.Velocity.Length()));
        }

        Assert.That(Vector3.Distance(pet.Position, new(14, 1, 1)), Is.EqualTo(0.5f).Within(0.05f));
        Assert.That(widest, Is.GreaterThan(4.2f));
        // A level pace of 3 comes to about 3.35 along a ramp that rises one in two, which the
        // margin of 0.5 lets pass.
        Assert.That(fastest, Is.EqualTo(3).Within(0.5f), "a little more while it climbs");
        Assert.That(pet.LocalAngles.Y, Is.EqualTo(30).Within(0.01f), "whoever wants it turned turns it");
        // Velocity still belongs to the last move on arrival; one more step brings it to zero.
        app.Step();
        Assert.That((walker.Velocity, walker.RemainingDistance), Is.EqualTo((Vector3.Zero, 0f)));
    }

    [Test]
    public void WaysOpenAndCloseWhileSomebodyWalks()
    {
        using var app = OpenHouse();
        var door = new Node("Door") { Position = new(5, 0, 5) };
        var pet = new Node("Pet") { Position = new(2, 0, 5) };
        var walker = pet.Add<FloorWalker>();
        walker.GoTo(new(8, 0, 5));
        app.Step(10);
        // Reaches from z = 3.75 to 6.25 and so shuts the whole gap between 4 and 6, while the pet
        // is still on the left.
        var blocker = (FloorBlocker)door.Add(new FloorBlocker { Size = new(0.2f, 2, 2.5f) });
        app.Advance(4);
        Assert.That(pet.Position.X, Is.InRange(3f, 4.7f), "as near as it gets");
        Assert.That(FloorMap.Current.PathExists(pet.Position, new(8, 0, 5)), Is.False);
        // False says that the goal is out of reach, but the walker sets out all the same, for the
        // nearest place it can get to.
        Assert.That(walker.GoTo(new(8, 0, 1)), Is.False);
        app.Advance(3);
        Assert.That(Vector3.Distance(pet.Position, new(4.5f, 0, 1)), Is.LessThan(0.3f), "along the wall to what lies behind it");

        // Switching the blocker off is enough to open the gap; it need not be removed.
        blocker.Enabled = false;
        Assert.That(walker.GoTo(new(8, 0, 5)), Is.True);
        app.Advance(4);
        Assert.That(pet.Position.X, Is.EqualTo(8).Within(0.01f));
    }

    [Test]
    public void AFloorGrowsWhenItIsRebuilt()
    {
        using var app = new HeadlessApp();
        var room = new Node("Room");
        var floor = room.Add<Floor>();
        // Asks from x = 40 with a radius of 50, which reaches the right edge at 0.5 as well as at
        // 15, so there is a value in both cases.
        float Right() => FloorMap.Current.Nearest(new(40, 0, 0), 50)!.Value.X;

        Assert.That(Right(), Is.EqualTo(0.5f).Within(0.13f));
        room.LocalScale = new(30, 1, 4.8f);
        // A new scale alone leaves the map as it was; Rebuild brings it in, and the edge moves to
        // half of 30.
        Assert.That(Right(), Is.EqualTo(0.5f).Within(0.13f));
        floor.Rebuild();
        Assert.That(Right(), Is.EqualTo(15).Within(0.13f));
    }

    [Test]
    public void WhoIsLiftedStartsFromWhereItIsPutDown()
    {
        using var app = OpenHouse();
        var pet = new Node("Pet") { Position = new(2, 0, 1) };
        var walker = pet.Add<FloorWalker>();
        pet.Position = new(2, 4, 1);
        app.Step();
        // The tuple is read from left to right, so the height is taken after GoTo was refused: the
        // pet must still hang at 4 and not be drawn down.
        Assert.That((walker.IsOnFloor, walker.GoTo(new(3, 0, 1)), pet.Position.Y), Is.EqualTo((false, false, 4f)));
        // Only 0.2 above the floor, near enough for the step to set it down at height 0.
        pet.Position = new(3, 0.2f, 2);
        app.Step();
        Assert.That((walker.IsOnFloor, pet.Position), Is.EqualTo((true, new Vector3(3, 0, 2))));

        // From here on the walker reckons its way in NextPosition only, and the node stays at z =
        // 2.
        walker.MovesNode = false;
        walker.GoTo(new(3, 0, 5));
        app.Advance(2);
        Assert.That((walker.NextPosition.Z, pet.Position.Z),
            Is.EqualTo((5f, 2f)).Using<float>((a, b) => MathF.Abs(a - b) < 0.01f));
    }

    [Test]
    public void TwoThatMeetPassEachOther()
    {
        using var app = OpenHouse();
        var (one, other) = (new Node("One") { Position = new(6, 0, 3) }, new Node("Other") { Position = new(10, 0, 3) });
        one.Add<FloorWalker>().GoTo(new(10, 0, 3));
        other.Add<FloorWalker>().GoTo(new(6, 0, 3));
        // Larger than the distance of 4 they start with, so the first step replaces it. Both walk
        // the same line in opposite directions and have to give way to keep more than 0.5 apart.
        var nearest = 9f;
        for (var i = 0; i < 180; i++)
        {
            app.Step();
            nearest = MathF.Min(nearest, Vector3.Distance(one.Position, other.Position));
        }

        Assert.That(nearest, Is.GreaterThan(0.5f));
        Assert.That((one.Position.X, other.Position.X), Is.EqualTo((10f, 6f)).Using<float>((a, b) => MathF.Abs(a - b) < 0.05f));
    }
}
