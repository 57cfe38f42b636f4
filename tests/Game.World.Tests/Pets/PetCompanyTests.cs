/*
 * Tries pets in the running world: how companions perform, how a pet is held in space, and what
 * attracts one. Begin builds the default pets while ErrorRecovery is showing and only then goes to
 * the world, where the tests look them up by name. Companions perform on arrival with their
 * behavior switched off, so a test that needs them free has to let that pass first. Each test has
 * a game of its own, which End disposes.
 */
using System.Numerics;
using Pelmora.Engine.Content;
using Pelmora.Engine.Physics;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Pets;

/// <summary>Pets among each other in the world, and with the things there.</summary>
public sealed class PetCompanyTests
{
    private HeadlessGame _game = null!;

    private static WorldEnvironment World => WorldEnvironment.S_World_Environment!;

    [SetUp]
    public void Begin()
    {
        _game = new();
        // A fixed time, set before the start, keeps the real date out of the tests.
        _game.App.Clock.SetUtc(new(2026, 5, 1, 10, 0, 0));
        _game.Start("ErrorRecovery");
        _game.Until(() => Launch.IsShowing("ErrorRecovery") && Launch.IsIdle);
        Managers.PetBuilder.BuildDefaultPets();
        Managers.LocationManager.GoTo("World");
        _game.Until(() => Launch.IsShowing("World") && Launch.IsIdle);
    }

    [TearDown]
    public void End() => _game.Dispose();

    [TestCase("CompanionHuey", "Huey")]
    [TestCase("CompanionPrism", "Prism")]
    [TestCase("CompanionTibbit", "Tibbit")]
    public void ACompanionPerformsWhenItIsSeenAndGoesOnWithItsDay(string name, string state)
    {
        var pet = Find(name);
        var animator = pet.AnimationController.GetAnimator()!;
        // The performance has to begin within 5 seconds, with the behavior off, and within 5 more
        // give way to another state with the behavior on again.
        _game.Until(() => animator.CurrentState().Is(state), 5);
        Assert.That(pet.IsBehaviorEnabled, Is.False);
        _game.Until(() => pet.IsBehaviorEnabled && !animator.CurrentState().Is(state), 5);
    }

    [Test]
    public void ACompanionDoesNotGlowInSpace()
    {
        var pet = Find("CompanionComet");
        var companion = pet.Node.Get<CompanionPet>();
        // Both pets may be held, so that the later refusal of Huey is due to the occupied place
        // and not to this flag.
        pet.CurrentlyConstrainable = Find("CompanionHuey").CurrentlyConstrainable = true;
        var cloud = new Node("Cloud") { Position = new(3, 5, 0) };
        cloud.Add(new SpaceFloatConstrainer());
        Assert.That(companion.Effect.IsSwitchedOn, Is.False);
        companion.SetEffectActive(true);
        Assert.That(companion.Effect.IsSwitchedOn);

        var place = new PetSpawnOption();
        cloud.Add(place);
        Assert.That(place.TrySpawnPet(pet));
        // Being held switches the glow off although SetEffectActive(true) asked for it just
        // before.
        Assert.That(companion.Effect.IsSwitchedOn, Is.False);
        _game.Advance(2);
        Assert.That(Vector3.Distance(pet.Node.Position, cloud.Position), Is.LessThan(0.01f), "it stays where it is held");
        Assert.That(place.TrySpawnPet(Find("CompanionHuey")), Is.False, "there is no room for another");

        pet.ReleaseConstrained(reset: true, enableBehavior: true);
        // The glow comes back without being asked for again, so the earlier request has outlasted
        // the hold.
        Assert.That(companion.Effect.IsSwitchedOn);
        Assert.That(pet.IsBehaviorEnabled);
    }

    [Test]
    public void TheNearestPetComesToWhatTheChildPlaysWith()
    {
        var flower = new Node("Flower") { Position = new(2, 0, 0) };
        var attractor = new PetAttractor { AttractorName = "Flower" };
        flower.Add(attractor);
        attractor.Attract();
        // Single fails when no pet is attracted, and also when more than one is.
        var visitor = World.Characters.Single(pet => pet.IsAttracted);
        _game.Until(() => Vector3.Distance(visitor.Node.Position, flower.Position) < 1.5f, 15);
    }

    [TestCase(true)]
    [TestCase(false)]
    public void OnlyTheSplashOfACrystalBringsAPet(bool isCrystal)
    {
        World.SplashPrefab = Assets.Current.Find<Template>("WaterSplash");
        new Node("Pond") { Layer = 22 }.Add(new BoxCollider { Size = new(2, 0.1f, 2) });
        var toy = new Node("Toy").Add(isCrystal ? new Crystal() : new EnvObject());
        var hasLanded = false;
        // Landing is recorded separately, because the case without a crystal would otherwise pass
        // even if the toy never reached the water.
        Signal.AddListener(SignalType.ObjectPlacedInWater, (_, _) => hasLanded = true);
        _game.Advance(6); // The companions perform first.
        World.ForceDropObject(toy);
        _game.Until(() => hasLanded, 2);
        Assert.That(World.Characters.Any(pet => pet.IsAttracted), Is.EqualTo(isCrystal));
    }

    /// <summary>
    /// Looks for the node by name and then for the character in it. A name that is not there ends
    /// the test with a null reference.
    /// </summary>
    private static Character Find(string pet) => HeadlessGame.Find(pet)!.FindInChildren<Character>()!;

    /// <summary>
    /// Differs from a plain EnvObject by the interface alone, so both cases of the splash test drop
    /// the same kind of thing and the interface decides.
    /// </summary>
    private sealed class Crystal : EnvObject, IColorCrystalShard;
}
