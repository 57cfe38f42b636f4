/*
 * Checks flat queries, triggers, bodies and springs, and the touches that flat colliders receive.
 * Tests open a HeadlessApp, build most nodes through Put, then either ask FlatWorld.Current at
 * once or step the app and look at positions, speeds or a TouchDiary. Queries see a node as soon
 * as it is placed, scaled or turned, while triggers, contacts and motion need steps. X and Y
 * decide what meets; Z orders what a query finds at the same distance.
 */
using System.Numerics;
using Pelmora.Engine.Physics;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Tests.Interface;

namespace Pelmora.Engine.Tests.Physics;

public sealed class FlatTests
{
    /// <summary>
    /// A body, if given, goes in before the collider; without one the node holds the collider
    /// alone.
    /// </summary>
    private static Node Put(string name, Vector3 at, FlatCollider collider, FlatBody? body = null)
    {
        var node = new Node(name) { Position = at };
        if (body != null)
            node.Add(body);
        node.Add(collider);
        return node;
    }

    /// <summary>A letter L, whose corner at the upper right is empty.</summary>
    private static FlatPolygon LetterL() => new() { Points = [new(0, 0), new(3, 0), new(3, 1), new(1, 1), new(1, 3), new(0, 3)] };

    /// <summary>
    /// A direction of zero asks about the point alone. All distances are then 0 and depth decides:
    /// L at Z 1 comes before Card at Z 5. Card begins at 2 - 2.5 = -0.5, so the line from X -4
    /// meets Dot at -3, Card at -0.5 and L at 0.
    /// </summary>
    [TestCase(0.5f, 0.5f, 0, 0, "L 0.0, Card 0.0", TestName = "All that lies at a point, from front to back")]
    [TestCase(2, 2, 0, 0, "Card 0.0", TestName = "The notch of an outline is no part of it")]
    [TestCase(2, 2, 0, -1, "Card 0.0, L 1.0", TestName = "A line meets the rest on its way")]
    [TestCase(-4, 0.5f, 1, 0, "Dot 1.0, Card 3.5, L 4.0", TestName = "Nearest first")]
    [TestCase(-4, 9, 1, 0, "", TestName = "A line that passes by")]
    public void ALineMeets(float x, float y, float toX, float toY, string met)
    {
        using var app = new HeadlessApp();
        Put("Card", new(2, 2, 5), new FlatBox { Size = new(5) });
        Put("L", new(0, 0, 1), LetterL());
        Put("Dot", new(-2, 0.5f, 0), new FlatCircle { Radius = 1 });
        var hits = new RayHit[4];
        var count = FlatWorld.Current.RayAll(new(x, y), new(toX, toY), hits, 150);
        Assert.That(
            string.Join(", ", hits[..count].Select(hit =>
                FormattableString.Invariant($"{hit.Collider.Node.Name} {hit.Distance:0.0}"))), Is.EqualTo(met));
    }

    [Test]
    public void ABoxAndACircleFindWhatReachesIn()
    {
        using var app = new HeadlessApp();
        var letter = Put("L", default, LetterL());
        letter.LocalScale = new(10, 10, 1);
        var found = new Collider[2];
        bool Box(float x, float y, float size) => FlatWorld.Current.OverlapBox(new(x, y), new(size), found) > 0;
        bool Circle(float x, float y, float radius) => FlatWorld.Current.OverlapCircle(new(x, y), radius, found) > 0;

        // Scaled by ten, the notch begins at (10, 10). Around (15, 15) the box of 9 starts at 10.5
        // and misses, while the one of 11 starts at 9.5 and reaches in. The box of 99 holds the
        // whole letter.
        Assert.That((Box(5, 5, 1), Box(15, 15, 9), Box(15, 15, 11), Box(0, 0, 99)), Is.EqualTo((true, false, true, true)));
        // (15, 15) is 5 away from both arms and (-3, -4) is 5 away from the corner at the origin,
        // so radii just below and above 5 show that the round shape counts, not the square around
        // it.
        Assert.That((Circle(5, 5, 1), Circle(15, 15, 4.9f), Circle(15, 15, 5.1f), Circle(-3, -4, 4.9f), Circle(-3, -4, 5.1f)),
            Is.EqualTo((true, false, true, false, true)));
        letter.LocalAngles = new(0, 0, 180);
        Assert.That((Box(5, 5, 1), Box(-5, -5, 1)), Is.EqualTo((false, true)));
    }

    [Test]
    public void TriggersHearWhatTheGameMoves()
    {
        using var app = new HeadlessApp();
        var scoop = Put("Scoop", default, new FlatCircle()).Add<TouchDiary>();
        var cherry = Put("Cherry", new(0, 3, 0), new FlatBox { IsTrigger = true }).Add<TouchDiary>();
        app.Step();
        cherry.Node.Position = new(0, 0.9f, 0);
        app.Step();
        cherry.Node.Position = new(0, 3, 0);
        app.Step();
        Assert.That((scoop.Read(), cherry.Read()), Is.EqualTo(("+Cherry -Cherry", "+Scoop -Scoop")));
    }

    [Test]
    public void ABodyFallsOntoTheFirstThingItMeets()
    {
        using var app = new HeadlessApp();
        // Layer 9 is the one bit missing from the scoop's mask, so it falls through Ghost on its
        // way to Cone.
        Put("Ghost", new(0, 2, 0), new FlatBox()).Layer = 9;
        Put("Cone", new(0, 0, 0), new FlatBox());
        var scoop = Put("Scoop", new(0, 5, 7), new FlatCircle(), new FlatBody { BumpsInto = ~(1 << 9) });
        var diary = scoop.Add<TouchDiary>();
        app.Advance(2);
        // Scoop keeps its Z of 7 and still lands on Cone at Z 0, so depth does not keep bodies
        // apart.
        Assert.That((scoop.Position.X, scoop.Position.Y, scoop.Position.Z),
            Is.EqualTo((0f, 1f, 7f)).Using<float>((a, b) => MathF.Abs(a - b) < 0.03f));
        Assert.That(diary.Read(), Is.EqualTo("!Cone"));
    }

    /// <summary>
    /// One step divides the speed by 1 + drag / 60: 6.1 / (1 + 1 / 60) = 6 and 6.1 / (1 + 1000 /
    /// 60) = 0.3453. Multiplying by 1 - drag / 60 would reverse the second speed.
    /// </summary>
    [TestCase(1, 6, TestName = "Some drag")]
    [TestCase(1000, 0.3453f, TestName = "However strong, drag only slows down")]
    public void DragDividesTheSpeed(float drag, float speed)
    {
        using var app = new HeadlessApp();
        var body = Put("Ball", default, new FlatCircle(), new FlatBody { GravityScale = 0, Drag = drag }).Get<FlatBody>();
        body.Velocity = new(6 * (1 + 1 / 60f), 0);
        app.Step();
        Assert.That(body.Velocity.X, Is.EqualTo(speed).Within(0.001f));
    }

    [Test]
    public void AStackOfSpringsSwaysWithItsFoot()
    {
        using var app = new HeadlessApp();
        var foot = Put("Foot", default, new FlatCircle(), new FlatBody { Motion = FlatMotion.Static });
        var links = new List<Node> { foot };
        for (var i = 1; i <= 6; i++)
        {
            var link = Put($"{i}", new(0, i * 0.6f, 0), new FlatCircle { Radius = 0.2f },
                new FlatBody { GravityScale = 0, Drag = 10, AngularDrag = 1000 });
            // Ties the link to a point 0.5 above the middle of the one before it. The list starts
            // with the foot, so the first link has a partner too.
            link.Add(new FlatSpring { To = links[^1].Get<FlatBody>(), AnchorThere = new(0, 0.5f), Distance = 0.2f });
            links.Add(link);
        }

        app.Advance(1);
        for (var i = 0; i < 60; i++)
        {
            foot.Position += new Vector3(0.1f, 0, 0);
            app.Step();
        }

        Assert.That(links.Take(4).Select(link => link.Position.X), Is.Ordered.Descending, "what is higher follows later");
        app.Advance(20);
        Assert.That(links.Zip(links.Skip(1), (one, next) => Vector3.Distance(one.Position, next.Position)),
            Is.All.InRange(0.25f, 0.8f));
        Assert.That(links[^1].Position.X, Is.GreaterThan(2));

        // Gravity was off and drag high, so both must change along with the spring. Free fall then
        // covers about 19.6 in two seconds.
        links[^1].Get<FlatSpring>().Enabled = false;
        links[^1].Get<FlatBody>().GravityScale = 1;
        links[^1].Get<FlatBody>().Drag = 0;
        links[^1].Get<FlatBody>().Velocity = new(5, 0);
        app.Advance(2);
        Assert.That(links[^1].Position.Y, Is.LessThan(0), "untied it falls");
    }

    [Test]
    public void FingersTouchTheFrontOfAFlatScene()
    {
        using var app = new HeadlessApp();
        app.Write("Cards.xml", """
            <Node>
              <Node name="Notebook"><Notebook /></Node>
              <Node position="0 0 -10"><Camera /></Node>
              <Node position="0 0 10"><FlatBox size="9" /><PointerEvents click="#Notebook.Add(back)" /></Node>
              <Node><FlatCircle /><PointerEvents click="#Notebook.Add(front)" /></Node>
            </Node>
            """);
        var notes = app.Spawn("Cards").FindInChildren<Notebook>()!.Lines;
        app.Tap(0, 0);
        // Twice as far away, the large card looks half its size.
        app.Tap(250, 0);
        app.Tap(400, 0);
        Assert.That(notes, Is.EqualTo(new[] { "front", "back" }));
    }
}
