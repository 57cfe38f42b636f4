/*
 * Plays with the toys of the space district in a headless game and checks where things come to
 * rest, how fast they fly, what is heard and which interactions are signalled. Begin opens a new
 * Playtime before each test and End disposes of it, so the two fields start afresh each time. A
 * test brings a pet or toy to its place, lets game time pass with Step, Advance or Until, and then
 * reads the state. CarryTo brings a thing into a toy that holds it, Float leaves it where a
 * SpaceFloater takes it over, and FloaterOf finds that floater again.
 */
using System.Numerics;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;
using Pelmora.WorldProps;
using Pelmora.WorldProps.Crystals;
using Pelmora.WorldProps.Machines;
using Pelmora.WorldProps.Space;

namespace Pelmora.Tests.WorldProps;

/// <summary>The toys of space, played with where they stand.</summary>
public sealed class SpaceToyTests
{
    /// <summary>
    /// Filled by the listener from Begin with the name and the seconds of each signal, such as
    /// "SpaceCannon 3", so a comparison with the whole list also catches a signal sent twice.
    /// </summary>
    private readonly List<string> _interactions = [];
    private Playtime _play = null!;

    private HeadlessGame Game => _play.Game;
    /// <summary>
    /// Looked up again at each reading, so it must be read while the district is loaded.
    /// </summary>
    private Material Skin => _play.Toy<ForceField>("Bubble").Renderer.OwnMaterials()[0];

    [SetUp]
    public void Begin()
    {
        _play = new(District.Space.Scene);
        _interactions.Clear();
        Signal.AddListener(SignalType.WorldInteraction, (name, seconds) => _interactions.Add($"{name} {seconds}"));
    }

    [TearDown]
    public void End() => _play.Dispose();

    /// <summary>
    /// The same 300 up or down ends at 35 or at -8 degrees, so the expected angles are the limits
    /// of the barrel and not a measure of the drag.
    /// </summary>
    [TestCase(true, 300, 35, TestName = "A pet is shot as steeply as the barrel goes")]
    [TestCase(false, -300, -8, TestName = "A toy is shot as low as the barrel goes")]
    public void Cannon(bool isPet, float dragUp, float degrees)
    {
        var cannon = _play.All<SpaceCannon>().Single();
        var shot = CarryTo(cannon.Barrel, isPet);
        // The barrel can only be gripped once its drag collider is on, so the drag has to wait for
        // it.
        Game.Until(() => cannon.BarrelDragCollider.Enabled, 3);
        Assert.That(shot.SceneObject.FindInChildren<Model>()!.Enabled, Is.False, "inside");
        Assert.That(cannon.TryConstrainObject(_play.NewToy()), Is.False, "a second one");

        // Only the height changes along the drag, so the aim comes from the vertical movement
        // alone.
        var grip = Fingers.PlaceOf(cannon.Barrel);
        new Fingers(Game).Drag([grip, grip + new Vector2(0, dragUp)]);
        // The signal tells that the shot is off; the few steps after it give the floater time to
        // exist and to have its speed.
        Game.Until(() => _interactions.Count > 0, 3);
        Game.Step(4);
        var velocity = FloaterOf(shot)!.Rigidbody.Velocity;
        // The angle is measured from the X axis: at 35 degrees a speed of 6 is about 4.9 along X
        // and 3.4 along Y. The tolerance holds for the degrees and the speed alike.
        Assert.That((float.RadiansToDegrees(MathF.Atan2(velocity.Y, velocity.X)), velocity.Length()),
            Is.EqualTo((degrees, 6f)).Within(0.3f));
        // What was hidden in the barrel must be visible again, with no constraint data left over
        // from it.
        Assert.That((shot.SceneObject.FindInChildren<Model>()!.Enabled, shot.ConstrainVectorData),
            Is.EqualTo((true, (Vector3?)null)));
        Assert.That(_interactions, Is.EqualTo(["SpaceCannon 3"]));
    }

    /// <summary>
    /// The district is unloaded while the shard still sits in the cannon. The test passes only if a
    /// floater takes the shard over within five seconds, since a shard that nothing holds or moves
    /// would stay hanging.
    /// </summary>
    [Test]
    public void AShardLeftInTheCannonDoesNotHangInTheAirAtTheNextVisit()
    {
        var shard = Assets.Current.Find<Template>("CrystalShard")!.Spawn(_play.Map.Node, _play.OpenGround)
            .FindInChildren<ConstrainedEnvObject>()!;
        Game.Step(3);
        Assert.That(_play.All<SpaceCannon>().Single().TryConstrainObject(shard));
        Game.Advance(2);
        _play.UnloadDistrict();
        Game.Until(() => FloaterOf(shard) != null, 5);
    }

    [Test]
    public void WhatIsLetGoOfOutsideFloatsAndBouncesOffTheBubble()
    {
        ClearAsteroids();
        var (inside, outside) = (_play.NewToy(), _play.NewToy());
        // Of the two places, X 30 is within the bubble and X 52 beyond it. The first toy must sink
        // from 484 to the ground at 480, the second must stay where it was let go.
        _play.Drop(inside, new(30, 484, 11));
        var floater = Float(outside, new(52, 483, 11));
        Game.Advance(2);
        Assert.That((inside.CurrentlyConstrained, inside.MoveTarget.Position.Y), Is.EqualTo((false, 480f)).Within(0.1f));
        Assert.That(Vector3.Distance(floater.Node.Position, new(52, 483, 11)), Is.LessThan(0.3f), "dropped, it only spins");

        // The push goes towards the bubble, along negative X. However hard it is, the floater is
        // expected to travel at 7.
        floater.AddForce(new(-9000, 0, 0));
        Game.Step(2);
        Assert.That(floater.Rigidbody.Velocity.Length(), Is.EqualTo(7).Within(0.1f));
        // It was sent off along negative X, so a positive speed means that it has bounced back.
        Game.Until(() => floater.Rigidbody.Velocity.X > 0, 2);
        Game.Step(8);
        // Which of the five slots takes the hit does not matter, so the strongest one is checked.
        Assert.That(Enumerable.Range(0, 5).Max(slot => Skin.GetFloat($"_OffsetIntensity{slot}")), Is.GreaterThan(0.5f));
    }

    [Test]
    public void TheBlackHoleSendsAPetOutOfItsExitAndAFingerTakesItAtFullSize()
    {
        ClearAsteroids();
        var pet = _play.NewPet();
        var (hole, exit) = (_play.Named("BlackHole"), _play.Named("WhiteHole"));
        _play.LookAt(hole);
        Float(pet, hole.Position + new Vector3(-1, 3.5f, 0));
        // Near the exit the pet must still be tiny; only after that does it grow.
        Game.Until(() => pet.Node.Position.X > exit.Position.X - 2, 6);
        Assert.That(pet.Node.LocalScale.X, Is.LessThan(0.1f));
        Game.Until(() => pet.Node.LocalScale.X > 1.1f, 8);
        Assert.That(Game.Sounds, Is.SupersetOf((string[])["Space_Black_Hole_In", "Space_Black_Hole_Out"]));

        // At 1.1 the pet is still short of its full 1.5, so the drop must also see to it that it
        // gets the rest of its size and its behavior back.
        _play.Drop(pet.DragEnvObject!, _play.OpenGround);
        Game.Advance(1.5f);
        Assert.That((pet.Node.LocalScale.X, pet.IsBehaviorEnabled), Is.EqualTo((1.5f, true)).Within(0.01f));
    }

    /// <summary>
    /// The pet starts 3.6 to the right of the hole. Twenty seconds leave time for a second round,
    /// which would be heard as a second sound of going in.
    /// </summary>
    [Test]
    public void WhatComesFromTheSideOfTheExitIsSwallowedOnce()
    {
        ClearAsteroids();
        var hole = _play.Named("BlackHole");
        _play.LookAt(hole);
        Float(_play.NewPet(), hole.Position + new Vector3(3.6f, 0, 0));
        Game.Advance(20);
        Assert.That(Game.Sounds.Count(sound => sound == "Space_Black_Hole_In"), Is.EqualTo(1));
    }

    [Test]
    public void AnAsteroidBurstsAtATouch()
    {
        var rock = _play.All<AsteroidDestructible>().ElementAt(1);
        _play.LookAt(rock.Node);
        Game.Tap(rock.Node);
        Game.Step(2);
        Assert.That((rock.Exists(), _play.All<AsteroidShatterEffect>().Count()), Is.EqualTo((false, 1)));
        Assert.That(_interactions, Is.EqualTo(["Asteroid 3"]));
    }

    /// <summary>
    /// The same pet or toy is fed four times, and each meal must come out before the next. The
    /// level is the one that the animator holds after the last meal.
    /// </summary>
    [TestCase(true, 0, TestName = "Pets make the planet emptier, and all come out again")]
    [TestCase(false, 5, TestName = "Toys make the planet fuller, and all come out again")]
    public void Planet(bool isPet, int level)
    {
        ClearAsteroids();
        var planet = _play.Toy<HungryPlanet>("HungryPlanet");
        IConstrainable food = isPet ? _play.NewPet() : _play.NewToy();
        for (var meal = 0; meal < 4; meal++)
        {
            _play.Drop(food.Draggable!, planet.Node.Position with { Z = 11 });
            // The planet's collider is off from the bite until it is ready again, so it marks both
            // ends of a meal.
            Game.Until(() => !planet.Collider.Enabled, 1);
            Game.Until(() => FloaterOf(food) != null, 6);
            Assert.That(FloaterOf(food)!.Rigidbody.Velocity.Y, Is.EqualTo(-1.77f).Within(0.1f));
            // Without this wait the next meal would be dropped on a planet that does not take
            // anything yet.
            Game.Until(() => planet.Collider.Enabled, 3);
        }

        Assert.That((planet.Animator.GetInt("IdleLevel"), planet.Animator.CurrentState().Is("Idle")), Is.EqualTo((level, true)));
    }

    [Test]
    public void TheGeneratorTakesCrystalsOnlyAndColoursTheBubble()
    {
        var generator = _play.Toy<FieldGenerator>("Generator");
        var ring = generator.Node.FindNode("Ring")!;
        var pet = _play.NewPet();
        // The pet is let go right in the ring but must fall to the ground at 480, which shows that
        // it was refused.
        _play.Drop(pet.DragEnvObject!, ring.Position with { Z = 11 });
        Game.Advance(3);
        Assert.That((pet.CurrentlyConstrained, pet.Node.Position.Y), Is.EqualTo((false, 480f)).Within(0.1f));
        var shards = new List<Node>();
        // Two crystals follow each other without anything being taken out, so the second has to
        // replace the first.
        foreach (var color in (int[])[0, 6])
        {
            var shard = Assets.Current.Find<Template>("CrystalShard")!.Spawn(_play.Map.Node, _play.OpenGround);
            shard.FindInChildren<ColorCrystalShard>()!.SetCrystalColor(color);
            shards.Add(shard);
            Game.Step(3);
            _play.Drop(shard.FindInChildren<EnvObject>()!, ring.Position with { Z = 11 });
            Game.Advance(3.5f);
            Assert.That(generator.GetCurrentColors()[0], Is.EqualTo(generator.ColorTint[color]));
        }

        // The first shard is gone, while the second stays in the generator without its EnvObject,
        // the part by which it was dropped in.
        Assert.That((shards[0].Exists(), shards[1].Exists(), shards[1].FindInChildren<EnvObject>() != null),
            Is.EqualTo((false, true, false)));
        _play.UnloadDistrict();
        Assert.That(shards[1].Exists(), Is.False);
    }

    [Test]
    public void TheCrystalsBesideTheGeneratorFitIntoIt()
    {
        var (cluster, generator) = (_play.Toy<ColorCrystal>("Crystals"), _play.Toy<FieldGenerator>("Generator"));
        _play.LookAt(generator.Node);
        // Kept before the taps, so that the comparison at the end does not depend on a cluster
        // that is broken by then.
        var color = cluster.ColorIndex;
        // Counts down to and including zero, which makes one tap more than TapsBeforeBreak: a
        // value of 3 gives four taps.
        for (var taps = cluster.TapsBeforeBreak; taps >= 0; taps--)
            Game.Tap(cluster.ParticleFractureSparkle.Node);
        Game.Advance(1);
        var shard = SceneTree.Current.FindAll<ColorCrystalShard>().Single();
        _play.Carry(shard.Node.Position + Vector3.UnitY * 0.7f, generator.Node.FindNode("Ring")!.Position);
        Game.Advance(4);
        Assert.That(generator.GetCurrentColors()[0], Is.EqualTo(generator.ColorTint[color]));
    }

    /// <summary>
    /// The second value is the local height at which the platform rests after the ride: 0.3 is the
    /// lower floor and 3.2 the upper one.
    /// </summary>
    [TestCase("PinkLift", 0.3f, TestName = "The pink lift takes a pet up, and comes down by itself")]
    [TestCase("TealLift", 3.2f, TestName = "The teal lift takes a pet up, and waits there")]
    public void Lift(string name, float restsAt)
    {
        var lift = _play.Toy<SpacePlatform>(name);
        bool Shines(string lamp) => lift.Node.FindNode(lamp)!.Get<SpacePlatformLight>().Effect!.IsSwitchedOn;
        Assert.That((Shines("LowerLamp"), Shines("UpperLamp")), Is.EqualTo((true, false)));
        var pet = CarryTo(lift.Platform, isPet: true).Pet!;
        Assert.That(lift.UpLight!.Effect!.IsSwitchedOn);
        // A pet that can be constrained again and behaves by itself has been let off the lift.
        Game.Until(() => pet.CurrentlyConstrainable && pet.IsBehaviorEnabled, 8);
        Assert.That(Vector3.Distance(pet.Node.Position, lift.Floors[1].ExitPositions[0].Position), Is.LessThan(0.6f));
        pet.PutAt(_play.OpenGround);
        // Time enough for the pink lift to come down again; the teal one must not have moved in
        // it.
        Game.Advance(4);
        Assert.That((lift.Platform.LocalPosition.Y, lift.Constrainer.IsRunning), Is.EqualTo((restsAt, true)));
        // Any height below 1 counts as down and any above as up, so 0.3 expects the lower lamp
        // alone and 3.2 the upper one alone.
        Assert.That((Shines("LowerLamp"), Shines("UpperLamp")), Is.EqualTo((restsAt < 1, restsAt > 1)));

        // From wherever it rests, the next one gets to the other floor.
        Assert.That(lift.Constrainer.TryConstrainObject(pet));
        Game.Until(() => pet.CurrentlyConstrainable && pet.IsBehaviorEnabled, 9);
        // From 3.2 the ride ends at floor 0, from 0.3 at floor 1. The nearest exit of that floor
        // counts, whichever the pet has taken.
        Assert.That(lift.Floors[restsAt > 1
            ? 0
            : 1].ExitPositions.Min(exit => Vector3.Distance(pet.Node.Position, exit.Position)), Is.LessThan(0.6f));
    }

    [Test]
    public void EachTouchShowsTheNextFilmAndThenTheInterludeIsBack()
    {
        var screen = _play.Toy<MovieScreen>("DriveIn");
        Texture? Shown() => screen.Node.Get<Model>().OwnMaterials()[0].GetTexture("_MainTex");
        _play.LookAt(screen.Node);
        var button = screen.Node.ToLocal(_play.Named("DriveInButton").Position);
        // The screen reaches from -1 to 1 in its own coordinates, so one coordinate beyond that is
        // enough: a button at (0.4, -1.2) lies outside.
        Assert.That(MathF.Max(MathF.Abs(button.X), MathF.Abs(button.Y)), Is.GreaterThan(1), "it hides none of the films");
        // ToArray makes the four taps happen here and once; a lazy sequence would tap again each
        // time an assertion reads it.
        var shown = Enumerable.Range(0, 4).Select(_ =>
        {
            Game.Tap(screen.Node);
            Game.Advance(0.5f);
            return Shown();
        }).ToArray();
        // The films may come in any order, but each must have been shown once before the fourth
        // tap brings back the first.
        Assert.That(shown[..3], Is.EquivalentTo(screen.Movies.Select(movie => movie.Texture)));
        Assert.That(shown[3], Is.SameAs(shown[0]));
        Game.Until(() => Shown() == screen.Interlude.Texture, 10);
    }

    [Test]
    public void TheSatelliteTurnsNoFurtherThanItMayAndFallsSilent()
    {
        var satellite = _play.All<SpaceSatellite>().Single();
        _play.LookAt(satellite.Node);
        var at = Fingers.PlaceOf(satellite.Node);
        new Fingers(Game).Drag([at, at + new Vector2(-400, -400)]);
        Game.Advance(0.5f);
        // The drag is far longer than the parts can follow, so they must stop at -70 and 65
        // degrees. The difference from 0 gives a signed angle, so 290 would count as -70.
        Assert.That((Angles.Difference(0, satellite.Antenna.LocalAngles.Z), satellite.SolarPanels[1].LocalAngles.X),
            Is.EqualTo((-70f, 65f)).Within(0.1f));
        Assert.That(satellite.Antenna.FindInChildren<Model>()!.Node.Position.X, Is.LessThan(satellite.Antenna.Position.X),
            "it leans to where the finger has gone");
        Assert.That(Managers.SoundManager.FindPlaying("Space_Satellite_Positioning"), Is.Null);
    }

    /// <summary>
    /// The second tap comes while the die still turns, so one step of 90 degrees is expected and
    /// not 180.
    /// </summary>
    [Test]
    public void ATouchOnTheTurningDieAddsNoStep()
    {
        var die = _play.All<TapRotatable>().Single().Node;
        var before = die.WorldAngles.Y;
        _play.LookAt(die);
        Game.Tap(die);
        Game.Tap(die);
        Game.Advance(1);
        Assert.That(Angles.Difference(before, die.WorldAngles.Y), Is.EqualTo(90).Within(0.1f));
    }

    /// <summary>
    /// Three taps shut, open and shut the window again. The pauses of 0.7 seconds let each movement
    /// end before the next tap.
    /// </summary>
    [TestCase("Large")]
    [TestCase("Small")]
    public void AWindowOfTheLandedShipShutsAndOpensByTurns(string size)
    {
        var window = _play.Named($"LandedShip/{size}Window");
        _play.LookAt(window);
        for (var i = 0; i < 3; i++)
        {
            Game.Tap(window);
            Game.Advance(0.7f);
        }

        string[] ways = ["Close", "Open", "Close"];
        Assert.That(Game.Sounds.Where(sound => sound.StartsWith("Open_Ship_Window", StringComparison.Ordinal)),
            Is.EqualTo(ways.Select(way => $"Open_Ship_Window_{size}_{way}")));
        // A scale of 1 is the shut state, as the last of the three taps closes.
        Assert.That(window.FindNode("Shutter")!.LocalScale.Y, Is.EqualTo(1).Within(0.01f));
    }

    /// <summary>
    /// Gives null while nothing floats the thing, and throws if two floaters hold it at once.
    /// </summary>
    private SpaceFloater? FloaterOf(IConstrainable thing) =>
        _play.All<SpaceFloater>().SingleOrDefault(floater => floater.Constrainable == thing);

    private void ClearAsteroids() => _play.Named("Asteroids").Destroy();

    /// <summary>
    /// The place must be outside the bubble, as within it no floater appears and the wait fails
    /// after a second.
    /// </summary>
    private SpaceFloater Float(IConstrainable thing, Vector3 place)
    {
        _play.Drop(thing.Draggable!, place);
        Game.Until(() => FloaterOf(thing) != null, 1);
        return FloaterOf(thing)!;
    }

    /// <summary>
    /// Sets the pet or toy on the ground two units to the left of the place, so a place at X 40
    /// starts it at X 38, and carries it over. It returns only when the thing is held, so callers
    /// may rely on that.
    /// </summary>
    private IConstrainable CarryTo(Node place, bool isPet)
    {
        var ground = new Vector3(place.Position.X - 2, _play.OpenGround.Y, 2);
        _play.LookAt(place);
        IConstrainable carried = isPet ? _play.NewPet(ground) : _play.NewToy(ground);
        _play.Carry(ground + Vector3.UnitY * 0.5f, place.Position + Vector3.UnitY * 0.3f);
        Game.Until(() => carried.CurrentlyConstrained, 2);
        return carried;
    }
}
