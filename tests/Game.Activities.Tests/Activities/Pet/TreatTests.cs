/*
 * Checks the treat prefabs by themselves, in a bare game without a location: how they fall, how a
 * finger finds them, when they can be eaten and how flavours colour them. Begin loads the treat
 * kinds once per test through PetThings, and most checks run over all of them. Physics and
 * particles move only while the game is advanced, so the waits are part of each check. Multiple
 * scopes gather failures, so one bad treat does not hide the next.
 */
using System.Numerics;
using Pelmora.Activities.Pet;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Effects;
using Pelmora.Engine.Physics;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Tests.Activities.Pet;

public sealed class TreatTests
{
    /// <summary>
    /// A single bit, 8192, so the ray meets colliders on layer 13 alone.
    /// </summary>
    private const int PickUpMask = 1 << 13;

    private HeadlessGame _game = null!;
    private PetTreatItem[] _kinds = [];

    [SetUp]
    public void Begin()
    {
        _game = new(48, 48);
        _kinds = PetThings.Load<PetTreatItem>(_game, InvType.PetTreat);
    }

    [TearDown]
    public void End() => _game.Dispose();

    [TestCase(2, 4, 0, TestName = "Every treat tumbles from the gentlest throw and comes to rest")]
    [TestCase(16, 14, -6, TestName = "Every treat tumbles from the wildest throw and comes to rest")]
    public void Thrown(float x, float y, float z)
    {
        PhysicsWorld.Current.Gravity = new(0, -50, 0);
        // The box is 4 high and centred at -2, which puts its top at y = 0, the height that the
        // resting check expects.
        new Node("Floor") { Position = new(0, -2, 0) }.Add(new BoxCollider { Size = new(80, 4, 80) });
        // A push lasts for a step, and before the first one no step has a length.
        _game.Advance(0.1f);
        using var all = Assert.EnterMultipleScope();
        foreach (var kind in _kinds)
        {
            var treat = kind.TreatPrefab!.Spawn<PetTreat>(at: new(0, 3, 0));
            var body = treat.Body!;
            treat.Node.LocalAngles = new(60, 0, 0);
            body.Velocity = new(x, y, z);
            // The spin follows the throw: a velocity of (2, 4, 0) gives a torque of (20, 40, 0).
            body.AddTorque(body.Velocity * 10);
            _game.Advance(0.2f);
            Assert.That(body.AngularVelocity.Length(), Is.InRange(0.5f, 20), $"{kind.Id} tumbles");

            _game.Advance(5);
            // Rest is measured as the way covered in one further second, after five seconds for
            // settling.
            var place = treat.Node.Position;
            _game.Advance(1);
            Assert.That(Vector3.Distance(place, treat.Node.Position), Is.LessThan(0.05f), $"{kind.Id} rests");
            Assert.That(treat.Node.Get<Model>().CornersInPose().Min(corner => treat.Node.ToWorld(corner).Y),
                Is.EqualTo(0).Within(0.06f), $"{kind.Id} lies on the floor");

            // Kinematic stands for being held: the body is lifted by 4 and must not have gone to
            // sleep for good in the two seconds before it is released.
            body.IsKinematic = true;
            treat.Node.Position += new Vector3(0, 4, 0);
            _game.Advance(2);
            (body.IsKinematic, body.Velocity) = (false, Vector3.Zero);
            _game.Advance(1);
            // Under a gravity of 50 a fall of 4 takes about 0.4 seconds, so one second is ample.
            Assert.That(treat.Node.Position.Y, Is.InRange(0, 1.5f), $"{kind.Id} drops when a finger lets it go");
            // The next kind needs an empty floor, or it could land on this one.
            treat.Node.Destroy();
        }
    }

    [Test]
    public void AFingerFindsEveryTreatAroundItsMiddleUnlessItLiesInTheHeap()
    {
        using var all = Assert.EnterMultipleScope();
        foreach (var kind in _kinds)
        {
            var treat = kind.TreatPrefab!.Spawn();
            // The middle and four points 0.2 away from it, so a collider that is too small or off
            // centre is noticed.
            Vector2[] fingers = [new(0, 0), new(0.2f, 0), new(-0.2f, 0), new(0, 0.2f), new(0, -0.2f)];
            Assert.That(fingers.Select(TreatUnder), Is.All.EqualTo(kind.Id));
            // Layer 0 is not in the mask. The collider is still there, but the ray must now pass
            // it by.
            treat.Layer = 0;
            Assert.That(fingers.Select(TreatUnder), Is.All.Null, kind.Id);
            treat.Destroy();
            _game.Step();
        }

        static string? TreatUnder(Vector2 finger) =>
            PhysicsWorld.Current.Ray(new(finger, -10), Vector3.UnitZ, 50, PickUpMask)?.Collider.Node.Find<PetTreat>()?.TypeId;
    }

    [Test]
    public void ANewTreatTastesOfNothingAndTakesAWhileToBeEatable()
    {
        var treat = _kinds[0].TreatPrefab!.Spawn<PetTreat>();
        // The two checks fall at 1.45 and 1.55 seconds, so the change has to happen between them.
        _game.Advance(1.45f);
        Assert.That((treat.IsEatable, treat.FlavorId), Is.EqualTo((false, "")));
        _game.Advance(0.1f);
        Assert.That(treat.IsEatable);
    }

    [Test]
    public void EveryFlavourShowsOnEveryTreatAndOnNoOther()
    {
        var flavors = PetThings.Load<PetTreatFlavorItem>(_game, InvType.PetTreatFlavor);
        // The background is black because Pixels drops black pixels; what remains belongs to the
        // treat.
        new Node("Camera") { Position = new(0, 0, -5) }
            .Add(new Camera { IsOrthographic = true, Size = 1, Background = Color.Black });
        using var all = Assert.EnterMultipleScope();
        foreach (var kind in _kinds)
        {
            var treat = kind.TreatPrefab!.Spawn<PetTreat>();
            var plain = Pixels();
            // Each is sprayed over the one before.
            foreach (var flavor in flavors)
            {
                treat.ApplyFlavor(flavor);
                var seen = Pixels();
                // Each pixel counts for the flavour whose colour is nearest. With 100 pixels seen,
                // more than 15 must be nearest to the one just applied.
                var flavored = seen.Count(pixel => flavors.MinBy(one => Vector3.Distance(Hue(one.BaseColor), pixel)) == flavor);
                Assert.That((float)flavored / seen.Length, Is.GreaterThan(0.15f), $"{flavor.Id} on {kind.Id}");
                Assert.That(seen, Is.Not.EqualTo(plain));
                Assert.That(treat.FlavorId, Is.EqualTo(flavor.Id));
            }

            // The sprayed treat is hidden and a new one spawned from the same prefab. It must look
            // like the plain one, which fails if a flavour was written into something they share.
            treat.Node.IsSwitchedOn = false;
            var next = kind.TreatPrefab.Spawn();
            Assert.That(Pixels(), Is.EqualTo(plain), $"the next {kind.Id}");
            next.IsSwitchedOn = false;
        }

        // Scaling to length 1 takes brightness out: (200, 100, 0) and (100, 50, 0) become the same
        // hue, so shading does not matter.
        static Vector3 Hue(Color color) => Vector3.Normalize(new(color.R, color.G, color.B));
        Vector3[] Pixels() => [.. _game.Look().GetPixels().Chunk(4).Where(pixel => pixel[0] + pixel[1] + pixel[2] > 0)
            .Select(pixel => Vector3.Normalize(new(pixel[0], pixel[1], pixel[2])))];
    }

    [Test]
    public void EachFlavourSplashesOnceInItsOwnColour()
    {
        foreach (var flavor in PetThings.Load<PetTreatFlavorItem>(_game, InvType.PetTreatFlavor))
        {
            var splash = flavor.EffectsPrefab!.Spawn().FindAll<Particles>();
            _game.Advance(0.2f);
            // Every shower of the effect must have living particles after 0.2 seconds, while only
            // the first is asked for the flavour's colour.
            Assert.That(splash.Select(shower => shower.Living.Length), Is.All.Positive, flavor.Id);
            Assert.That(splash[0].Colors, Has.Member(flavor.BaseColor), flavor.Id);
            _game.Until(() => splash.All(shower => shower.IsOver), 3);
        }
    }
}
