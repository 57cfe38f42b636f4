/*
 * Lets particles fly for a known time and compares their number, places or colours with what can
 * be worked out by hand. Tests that only count or measure run in a HeadlessApp and read Living;
 * those about the look of things use a DrawingApp with a view from -5 to 5. Shower builds its
 * particles from XML, so those tests cover the reading of the settings as well. A second has 60
 * steps, and most expected numbers follow from that.
 */
using System.Numerics;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Effects;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Tests.Effects;

public sealed class ParticlesTests
{
    [Test]
    public void ABurstFliesAndIsOver()
    {
        using var app = new DrawingApp(100, 100);
        var camera = new Node("Camera") { LocalPosition = new(0, 0, -10) }.Add<Camera>();
        (camera.IsOrthographic, camera.Size) = (true, 5);
        var burst = (Particles)new Node("Burst").Add(new Particles
        {
            Pictures = [Picture.Of(Texture.White)],
            Burst = 1,
            Lifetime = new(1),
            Speed = new(4),
            Spread = 0,
            Colors = [Color.Hex("FF0000")],
        });

        // Read before any step: the burst is there as soon as its node has it.
        Assert.That((app.ColorAt(0.5f, 0.5f), app.ColorAt(0.5f, 0.7f)), Is.EqualTo(("FF0000", "000000")));
        // Half a second at speed 4 is 2 units, and 2 of the view's 10 units above the middle is
        // 0.7. The 31 steps after it make 61, one more than the lifetime of a second.
        app.Step(30);
        Assert.That((app.ColorAt(0.5f, 0.5f), app.ColorAt(0.5f, 0.7f), burst.IsOver), Is.EqualTo(("000000", "FF0000", false)));
        app.Step(31);
        Assert.That((app.ColorAt(0.5f, 0.7f), burst.IsOver), Is.EqualTo(("000000", true)));
    }

    [Test]
    public void AStreamKeepsItsPace()
    {
        using var app = new HeadlessApp();
        var born = 0;
        var stream = new Particles { PerSecond = 50, EmitSeconds = 2, Lifetime = new(0.5f) };
        // Asked for a place once for each particle born, which makes it a counter. It is set
        // before the stream joins its node, so that no birth is missed.
        stream.PlaceFinder = () =>
        {
            born++;
            return Vector2.Zero;
        };
        new Node("Stream").Add(stream);

        app.Advance(3);

        // 50 per second for 2 seconds. The last ones live until 2.5, so after 3 seconds the stream
        // is over too.
        Assert.That(born, Is.EqualTo(100).Within(1));
        Assert.That(stream.IsOver);

        stream.Stop();
        // Switching the node off and on starts the stream from the beginning, although its 2
        // seconds were used up: one more second brings 50 more.
        stream.Node.IsSwitchedOn = false;
        stream.Node.IsSwitchedOn = true;
        app.Advance(1);
        Assert.That(born, Is.EqualTo(150).Within(1), "a reused one is as good as new");
    }

    private static Particles Shower(string settings)
    {
        // Needs a running app, whose assets take the template. A test may call this twice under
        // the same name, and Find then has to give the newer one.
        App.Current.Get<Assets>()
            .Put(new("template", "Shower", "Shower.xml",
                System.Text.Encoding.UTF8.GetBytes($"<Node><Particles {settings} /></Node>")));
        return Assets.Current.Find<Template>("Shower")!.Spawn<Particles>();
    }

    /// <summary>
    /// Each particle is looked at after 1 of its 2 seconds. Gravity alone gives 2 x 1² / 2 = 1
    /// downwards. The OverLife settings are pairs of age and factor, with age from 0 to 1: "0 1,
    /// 0.5 0" lets the drift fade out over the first second, so half of 3 is left.
    /// </summary>
    [TestCase("gravity=\"0 -2 0\"", 0, -1, TestName = "Gravity makes them faster and faster")]
    [TestCase("gravity=\"0 -2 0\" gravityOverLife=\"0 0\"", 0, 0, TestName = "but only as far as their age allows")]
    [TestCase("drift=\"3 0 0\"", 3, 0, TestName = "Drift carries them along")]
    [TestCase("drift=\"3 0 0\" driftOverLife=\"0 1, 0.5 0\"", 1.5f, 0, TestName = "as long as they are young enough")]
    [TestCase("speed=\"5 5\" spread=\"0\" drag=\"1000\"", 0, 0, TestName = "Drag holds them")]
    [TestCase("drift=\"3 0 0\" playSpeed=\"0.5\"", 1.5f, 0, TestName = "All of it goes slower when wanted")]
    public void TheyMove(string settings, float x, float y)
    {
        using var app = new HeadlessApp();
        var particles = Shower($"burst=\"1\" lifetime=\"2\" {settings}");
        app.Advance(1);
        var place = particles.Living[0].Place;
        // The tolerance leaves room for the error of moving in steps, and for the little way that
        // a particle gets before the drag holds it.
        Assert.That((place.X, place.Y), Is.EqualTo((x, y)).Using<float>((a, b) => MathF.Abs(a - b) < 0.05f));
    }

    [Test]
    public void TheyBeginWhereTheirShapeIs()
    {
        using var app = new HeadlessApp();
        var ball = Shower("burst=\"200\" radius=\"2\" center=\"9 0 0\" speed=\"1 1\" flyApart=\"true\"");
        // Living is a span, which LINQ cannot take, so it is copied first.
        var offsets = ball.Living.ToArray()
            .Select(particle => (Place: particle.Place - ball.Center, particle.Velocity)).ToArray();
        Assert.That(offsets.Select(one => one.Place.Length()), Is.All.LessThan(2.01f));
        // The inner ball of radius 1 has an eighth of the volume, so an even spread puts about 175
        // of 200 outside it. Distances picked evenly from 0 to 2 would put only about 100 there.
        Assert.That(offsets.Count(one => one.Place.Length() > 1), Is.GreaterThan(150), "evenly, not in the middle");
        // At speed 1, straight away from the center, the velocity is the direction itself, and
        // their product is 1.
        Assert.That(offsets.Select(one => Vector3.Dot(Vector3.Normalize(one.Place), one.Velocity)),
            Is.All.EqualTo(1).Within(0.01f));

        var flat = Shower("burst=\"50\" radius=\"2\" isFlat=\"true\"");
        Assert.That(flat.Living.ToArray().Select(particle => particle.Place.Z), Is.All.Zero);
    }

    [Test]
    public void TheyStayBehindInAnEvenTrail()
    {
        using var app = new HeadlessApp();
        var sparks = Shower("perSecond=\"240\" lifetime=\"9\" stayBehind=\"true\"");
        for (var i = 0; i < 60; i++)
        {
            sparks.Node.Position += new Vector3(4, 0, 0);
            app.Step();
        }

        var places = sparks.Living.ToArray().Select(particle => particle.Place.X).ToArray();
        // 240 per second are 4 in each step, while the node moves 4 units, so they must be spread
        // 1 apart along the way. Born where the step ends, they would lie in heaps of four with
        // gaps of 4. The long lifetime keeps all of them, in the order of their birth.
        Assert.That(places.Zip(places.Skip(1), (one, next) => next - one), Is.All.EqualTo(1).Within(0.01f));
    }

    [Test]
    public void WholeEffectsPlayAndStop()
    {
        using var app = new HeadlessApp();
        app.Write("Fountain.xml", """
            <Node>
              <Particles playsAtOnce="false" burst="3" />
              <Node><Particles playsAtOnce="false" perSecond="60" lifetime="0.5" /></Node>
            </Node>
            """);
        var drops = app.Spawn("Fountain").Get<Particles>();
        var spray = drops.Node.Children[0].Get<Particles>();
        app.Advance(1);
        Assert.That((drops.IsOver, spray.Living.Length), Is.EqualTo((true, 0)));

        // Play and Stop on the outer particles reach those of the child node too.
        drops.Play();
        Assert.That(drops.Living.Length, Is.EqualTo(3));
        app.Advance(0.75f);
        drops.Stop();
        // Of 60 per second with half a second to live, 30 are there at a time. Stop ends the
        // births but leaves these alone.
        Assert.That((spray.IsEmitting, spray.Living.Length), Is.EqualTo((false, 30)));
        // Washed off: they live only a little longer.
        foreach (ref var particle in spray.Living)
            particle.SecondsLeft = 0.1f;
        app.Step(5);
        Assert.That(spray.Living.Length, Is.EqualTo(30));
        app.Step(2);
        Assert.That(spray.IsOver);
    }

    [Test]
    public void AMaskHidesThem()
    {
        using var app = new DrawingApp(100, 100);
        var camera = new Node("Camera") { LocalPosition = new(0, 0, -10) }.Add<Camera>();
        (camera.IsOrthographic, camera.Size) = (true, 5);
        var white = new Picture { Texture = Texture.White, Size = new(400) };
        new Node("Mask").Add(new SpriteMask { Picture = white });
        new Node("Foam").Add(
            new Particles { Pictures = [white], Burst = 1, Lifetime = new(9), Size = new(8), Masking = SpriteMasking.Inside });
        // The mask reaches 2 units from the middle and the foam 4. The places are 1.5 and 2.5
        // units out, so both are on the foam and only the first is inside the mask.
        Assert.That((app.ColorAt(0.65f, 0.5f), app.ColorAt(0.75f, 0.5f)), Is.EqualTo(("FFFFFF", "000000")));
    }

    [Test]
    public void AMeshMayBeOneToo()
    {
        using var app = new DrawingApp(100, 100);
        var camera = new Node("Camera") { LocalPosition = new(0, 0, -10) }.Add<Camera>();
        (camera.IsOrthographic, camera.Size) = (true, 5);
        var mesh = new Mesh
        {
            Positions = [new(-1, -1, 0), new(1, -1, 0), new(1, 1, 0), new(-1, 1, 0)],
            Indices = [0, 2, 1, 0, 3, 2, 0, 1, 2, 0, 2, 3],
            Parts = [new("all", 0, 12)],
            Bounds = new(default, new(2, 2, 0)),
        };
        new Node("Asteroid").Add(new Particles
        {
            Mesh = mesh,
            Materials = [new("Matte")],
            Burst = 1,
            Lifetime = new(float.PositiveInfinity),
            Proportions = new(2, 1, 1),
            Color = Color.Hex("FF0000"),
        });
        app.Step(500);

        bool IsThere(float x, float y) => app.ColorAt(x, y) is not "000000";
        // Proportions stretch the square to 2 units either way in x and leave 1 in y, so 1.5 is on
        // it sideways but not upwards. Only black or not is asked, as the shade of the material
        // does not matter here.
        Assert.That((IsThere(0.65f, 0.5f), IsThere(0.5f, 0.65f), IsThere(0.75f, 0.5f)), Is.EqualTo((true, false, false)));
    }
}
