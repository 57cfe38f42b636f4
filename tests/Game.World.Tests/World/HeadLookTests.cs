/*
 * Tests how a head follows a target and how an overrider borrows that control for a while. Before
 * each test a small pet with the chain Chest, Neck, Head is spawned in a headless app; the tests
 * then set target and effect, advance time and read the angles of the bones.
 */
using System.Numerics;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Tests.World;

public sealed class HeadLookTests
{
    private HeadlessApp _app = null!;
    private HeadLookController _look = null!;
    private Node _head = null!;

    [SetUp]
    public void Start()
    {
        _app = new(assemblies: typeof(Launch).Assembly);
        _app.Write("Pet.xml", """
            <Node>
              <HeadLookController overrideAnimation="true">
                <Segments><BendingSegment firstTransform="#Chest" lastTransform="#Head" /></Segments>
              </HeadLookController>
              <Node name="Chest"><Node name="Neck"><Node name="Head" /></Node></Node>
            </Node>
            """);
        _look = _app.Spawn("Pet").Get<HeadLookController>();
        _head = _look.Node.FindNode("Head")!;
    }

    [TearDown]
    public void End() => _app.Dispose();

    /// <summary>
    /// Gives a point at distance one on the floor, with the angle measured from +Z towards +X: 0
    /// gives (0, 0, 1) and 90 gives (1, 0, 0).
    /// </summary>
    private static Vector3 At(float degrees) => new(MathF.Sin(degrees * MathF.PI / 180), 0, MathF.Cos(degrees * MathF.PI / 180));

    [TestCase(50, 30)]
    [TestCase(100, 70)]
    [TestCase(120, 80)]
    [TestCase(-50, -30)]
    public void TheHeadTurnsPartOfTheWay(float target, float turned)
    {
        _look.Target = At(target) * 10;
        _app.Advance(3);
        Assert.That(Angles.Difference(0, _head.WorldAngles.Y), Is.EqualTo(turned).Within(0.2f));
        // Two parents up from the head is the chest, the first of three bones. It carries a third
        // of the turn, so a head at 30 degrees has its chest at 10.
        Assert.That(Angles.Difference(0, _head.Parent!.Parent!.WorldAngles.Y), Is.EqualTo(turned / 3).Within(0.2f),
            "each bone takes its share");
    }

    [Test]
    public void ANewLookBeginsFromRest()
    {
        (_look.Effect, _look.Target) = (0, At(-120));
        _app.Advance(3);
        // With no effect the controller had a target far to the left. The new one lies to the
        // right, and after 0.05 seconds the head must have moved a little that way; a start from
        // the unseen old look would give a negative angle.
        _look.Node.Add<HeadLookControllerOverrider>().Override(true, 1, new Node { Position = At(50) });
        _app.Advance(0.05f);
        Assert.That(Angles.Difference(0, _head.WorldAngles.Y), Is.InRange(1, 15));
    }

    [Test]
    public void SomebodyElseMayTakeItOver()
    {
        var toy = new Node("Toy");
        _look.Effect = 0.5f;
        var overrider = _look.Node.Add<HeadLookControllerOverrider>();
        overrider.Override(true, 1, toy);
        // The second override comes while the first still holds. It must not take the first one's
        // effect of 1 as the value to return to, for the end of the test expects 0.5 again.
        overrider.Override(true, 0.8f, toy);
        Assert.That((_look.Effect, _look.TargetTransform), Is.EqualTo((0.8f, toy)));

        overrider.Restore();
        // A tenth of a second is still inside the fade back, as the range checked further down
        // shows, so this override interrupts it.
        _app.Advance(0.1f);
        overrider.Override(true, 0.8f, toy);
        _app.Advance(1);
        Assert.That((_look.Effect, _look.TargetTransform), Is.EqualTo((0.8f, toy)), "a new look outlasts the fading one");

        overrider.Restore();
        _app.Advance(0.1f);
        Assert.That(_look.Effect, Is.InRange(0.5f, 0.8f));
        _app.Advance(0.3f);
        // Once the fade is over, effect and target are as they were at the start and the overrider
        // has removed itself from the node.
        Assert.That((_look.Effect, _look.TargetTransform, overrider.IsDestroyed), Is.EqualTo((0.5f, (Node?)null, true)));
    }
}
