/*
 * Checks the crafted toys where they stand in the clouds, in space and in the cave. Most tests
 * open a district as a Playtime, find a toy by its component type, and then either call its touch
 * and drag methods directly or send a simulated finger, which also proves that nothing is in the
 * way. After game time has passed they look at positions, sounds and particles. The sail test
 * starts a plain game instead, because it has to write the child's choice into the save data
 * before the kite is spawned.
 */
using System.Numerics;
using Pelmora.Activities.Lab.Crafting;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Files;
using Pelmora.WorldProps.Crafts;

namespace Pelmora.Tests.WorldProps;

/// <summary>What the child has built, where it lives.</summary>
public sealed class CraftedToyTests
{
    [Test]
    public void BalloonAndKiteCanBePulledButNotAway()
    {
        using var play = new Playtime(District.Clouds.Scene);
        play.Game.LookAt(new(60, 62, District.ViewDepth));
        // The toys are copied into an array first, so that the time passing inside the loop cannot
        // disturb the enumeration.
        foreach (var toy in play.All<WindCraftable>().ToArray())
        {
            var place = toy.Node.Position;
            toy.StartDrag(new(1200, 800));
            // A pull of 1500 to the side asks for far more than is allowed: the toy must stop at
            // DragRadius from its place, and still be there a second later while the drag goes on.
            toy.Drag(new(1200, 800), new(1500, 0));
            Assert.That(Vector3.Distance(toy.Node.Position, place), Is.EqualTo(toy.DragRadius).Within(0.8f), toy.Node.Name);
            play.Game.Advance(1);
            Assert.That(Vector3.Distance(toy.Node.Position, place), Is.EqualTo(toy.DragRadius).Within(0.8f),
                "it stays with the finger");
            toy.EndDrag(default);
            play.Game.Advance(40);
            Assert.That(Vector3.Distance(toy.Node.Position, place), Is.LessThan(1.4f), toy.Node.Name);
        }
    }

    [TestCase("Butterfly")]
    [TestCase("Diamond")]
    public void AKiteFliesTheWayOfTheSailThatTheChildHasChosen(string sail)
    {
        using var game = new HeadlessGame();
        game.Start();
        game.Until(() => HeadlessGame.Find("Play") is { IsActive: true });
        // With two dollar signs only the doubled braces are filled in, and the single ones stay as
        // JSON. "Butterfly" gives the part Kite_Sail_Butterfly, and the test then expects the clip
        // flyButterfly and the tail at the node TailAtButterfly.
        SaveUtil.Crafting.Craftables.Add(RecordJson.Read<CraftableSaveData>(
            $$"""{"Id":"Kite","Sections":[{"Id":"Sail","PartId":"Kite_Sail_{{sail}}","Color":"FF0000FF"}]}"""));
        var kite = game.Spawn("CraftedKite").FindInChildren<KiteCraftable>()!;
        game.Advance(0.5f);
        Assert.That(kite.Animator.CurrentClip()!.Name, Is.EqualTo("fly" + sail));
        Assert.That(Vector3.Distance(kite.KiteTails[0].Position, kite.Node.FindNode("TailAt" + sail)!.Position),
            Is.LessThan(0.001f));
    }

    [Test]
    public void KiteAndBalloonPassBeforeTheWorkshop()
    {
        using var play = new Playtime(District.Clouds.Scene);
        var workshop = play.Named("Workshop/Landmark");
        play.LookAt(workshop);
        foreach (var toy in play.All<WindCraftable>())
        {
            play.Game.Drag(toy.Node, workshop);
            // The filter takes only nodes below the workshop as cover, so other scenery before the
            // toy does not fail the test.
            Assert.That(Renderer.Current.IsCovered(
                Camera.Main!.Node.Position, toy.Node.Position, node => node.IsBelow(workshop)), Is.False, toy.ToString());
        }
    }

    [Test]
    public void FingersReachWhatStandsAmongScenery()
    {
        using var play = new Playtime(District.Space.Scene);
        var (rocket, planet) =
            (play.All<RocketCraftable>().Single(), play.All<PlanetCraftable>().First(toy => toy is not RobotCraftable));
        play.LookAt(planet.Node);
        play.Game.Drag(planet.Node, rocket.Node, seconds: 0.3f);
        // NUnit prints the message when the check fails, so it describes a planet that the finger
        // did not reach.
        Assert.That(planet.CurrentDrag, Is.Not.EqualTo(Vector3.UnitY), "it goes on as before");

        play.LookAt(rocket.Node);
        play.Game.Tap(rocket.RocketVisibilityRenderer.Node);
        play.Game.Advance(1);
        Assert.That(play.Game.Sounds, Does.Contain("Craftable_Rocketship_Blasts_Off"));
    }

    [Test]
    public void ThePlanetGoesOnTheWayItWasSpun()
    {
        using var play = new Playtime(District.Space.Scene);
        var planet = play.All<PlanetCraftable>().First(toy => toy is not RobotCraftable);
        planet.StartDrag(default);
        // A pull of 80 to the left must give an axis of +Y. The angle measured below has no sign,
        // so this is where the direction is checked.
        planet.Drag(default, new(-80, 0));
        planet.EndDrag(default);
        Assert.That(Vector3.Distance(planet.CurrentDrag, Vector3.UnitY), Is.LessThan(0.001f));

        var forward = planet.Node.Forward;
        play.Game.Advance(3);
        // Both forward vectors have length one, so the arc cosine of their dot product is the
        // angle between them: 30 degrees in 3 seconds, or 10 a second.
        Assert.That(float.RadiansToDegrees(MathF.Acos(Vector3.Dot(forward, planet.Node.Forward))), Is.EqualTo(30).Within(1));
        Assert.That(play.All<RobotCraftable>().Single().Enabled, Is.False, "nobody has built it");
    }

    [Test]
    public void NothingDripsThatNobodyPaints()
    {
        using var play = new Playtime(District.Space.Scene);
        var drips = play.All<Craftable>().SelectMany(thing => thing.Sections).SelectMany(section => section.PaintDripParticles);
        // All.False also holds for an empty list, so Not.Empty is needed to prove that drips were
        // looked at.
        Assert.That(drips.Select(drip => drip.IsEmitting), Is.Not.Empty.And.All.False);
    }

    [Test]
    public void TheRocketComesBackWhenNobodyLooks()
    {
        using var play = new Playtime(District.Space.Scene);
        play.Game.LookAt(new(30, 485, District.ViewDepth));
        var rocket = play.All<RocketCraftable>().Single();
        Assert.That(rocket.Fire.IsEmitting, Is.False, "it stands on its pad");
        rocket.Touch(default, default);
        // The second touch comes before any time has passed and must not launch the rocket again:
        // only one blast is counted below.
        rocket.Touch(default, default);
        play.Game.Advance(1);
        Assert.That(rocket.Fire.IsEmitting, Is.True);
        play.Game.Advance(13);
        Assert.That(play.Game.Sounds.Count(sound => sound == "Craftable_Rocketship_Blasts_Off"), Is.EqualTo(1));
        Assert.That((IsGone(rocket), rocket.BaseVisibilityRenderer.IsVisible), Is.EqualTo((true, true)));
        // The rocket is away now, so a touch brings smoke and beeps from the pad that stayed
        // behind.
        rocket.Touch(default, default);
        play.Game.Step();
        Assert.That(rocket.Smoke.IsOver, Is.False);
        Assert.That(play.Game.Sounds, Has.Some.StartsWith("World_Beeps"));

        play.Game.LookAt(new(-40, 485, District.ViewDepth));
        play.Game.Advance(2);
        Assert.That(IsGone(rocket), Is.False);
    }

    /// <summary>
    /// A second touch after 3 seconds is not answered, so the sound is counted once. After 8
    /// seconds the mask is ready again and it is counted twice.
    /// </summary>
    [TestCase(3, 1)]
    [TestCase(8, 2)]
    public void TheMaskWakesUpAgainAfterAWhile(float seconds, int times)
    {
        using var play = new Playtime(District.Cave.Scene);
        var mask = play.All<JungleFaceCraftable>().Single();
        mask.Touch(default, default);
        play.Game.Advance(seconds);
        mask.Touch(default, default);
        play.Game.Advance(0.5f);
        Assert.That(play.Game.Sounds.Count(sound => sound == "Craftable_Jungle_Mask"), Is.EqualTo(times));
    }

    /// <summary>
    /// The visible rocket rises while the node of the toy keeps its place, so the height between
    /// them tells whether it has flown off.
    /// </summary>
    private static bool IsGone(RocketCraftable rocket) =>
        rocket.RocketVisibilityRenderer.Node.Position.Y > rocket.Node.Position.Y + 20;
}
