/*
 * Plays scenes between pets, toys, portals and the screen in a running world, and checks where a
 * pet ends up and who has control of it. Each test first fills the world through Arrive,
 * ArriveQuietly or Meet, then arranges the scene, lets time pass through Play and reads positions,
 * animator states or flags such as IsFree. Greetings, dances and visits are asked of the shared
 * Director, whose percentages a test sets before its first request so that chance does not decide
 * the outcome. ElbowRoom is switched on by the tests in which a pet must move away by itself, and
 * only after the pet has been placed.
 */
using System.Numerics;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Input;
using Pelmora.Engine.Physics;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Pets;

/// <summary>Pets among each other in the world, and with the things there.</summary>
public sealed class PetCompanyTests : AmongPets
{
    [TestCase("CompanionHuey", "Huey")]
    [TestCase("CompanionPrism", "Prism")]
    [TestCase("CompanionTibbit", "Tibbit")]
    public void ACompanionPerformsWhenItIsSeenAndGoesOnWithItsDay(string name, string state)
    {
        Arrive(1, new(90, 5, -15));
        var pet = Stand(name, 90);
        var animator = pet.AnimationController.GetAnimator()!;
        Play.Until(() => animator.CurrentState().Is(state), 5);
        // Behaviour is off while the trick plays. The wait that follows needs both signs,
        // behaviour back on and another state, because either alone could come before the pet
        // really goes on with its day.
        Assert.That(pet.IsBehaviorEnabled, Is.False);
        Play.Until(() => pet.IsBehaviorEnabled && !animator.CurrentState().Is(state), 5);
    }

    [Test]
    public void ACompanionDoesNotGlowInSpace()
    {
        ArriveQuietly(1);
        var pet = Pet("CompanionComet");
        var companion = pet.Node.Get<CompanionPet>();
        // Both pets are made constrainable, so that the refusal of Huey further down comes from
        // the taken place and not from this flag.
        pet.CurrentlyConstrainable = Pet("CompanionHuey").CurrentlyConstrainable = true;
        var cloud = new Node("Cloud") { Position = new(3, 5, 0) };
        // The cloud is its own and only attach point, which is why one pet fills it.
        cloud.Add(new OpenSpace { AttachPoints = [cloud], ConstrainType = ConstrainType.Pet });
        Assert.That(companion.Effect.IsSwitchedOn, Is.False);
        // The glow is switched on by hand first. Otherwise the check after the spawn would pass on
        // an effect that was never on.
        companion.SetEffectActive(true);
        Assert.That(companion.Effect.IsSwitchedOn);

        var place = new PetSpawnOption();
        cloud.Add(place);
        Assert.That(place.TrySpawnPet(pet));
        Assert.That(companion.Effect.IsSwitchedOn, Is.False);
        Play.Advance(2);
        Assert.That(Vector3.Distance(pet.Node.Position, cloud.Position), Is.LessThan(0.01f), "it stays where it is held");
        Assert.That(place.TrySpawnPet(Pet("CompanionHuey")), Is.False, "there is no room for another");

        // Nothing calls SetEffectActive again here: the release itself has to bring the glow back,
        // and enableBehavior has to bring back the behaviour.
        pet.ReleaseConstrained(reset: true, enableBehavior: true);
        Assert.That(companion.Effect.IsSwitchedOn);
        Assert.That(pet.IsBehaviorEnabled);
    }

    [TestCase(7f, TestName = "Two pets walk up to each other and greet, and then not for three minutes")]
    [TestCase(0.3f, TestName = "Two that stand in each other step apart first")]
    public void Greeting(float distance)
    {
        // Meet sets the greeting chance to 100, and the dance chance of -1 leaves the pair with a
        // plain greeting. From 7 apart they must come closer and from 0.3 apart they must move
        // away, yet both cases have to end between 2 and 2.8 apart.
        var (one, other) = Meet(distance, dancePercent: -1);
        Play.Until(() => one.CurrentlyConstrained && other.CurrentlyConstrained, 5);
        Play.Advance(1.2f);
        var way = other.Node.Position - one.Node.Position;
        Assert.That(way.Length(), Is.InRange(2, 2.8f));
        // The way points from one to the other, so a pet that faces its partner gives a positive
        // product for one and a negative for the other. At a distance of 2 the limit of 1.9 allows
        // about 18 degrees of error, at 2.8 about 47.
        Assert.That((Vector3.Dot(one.Node.Forward, way) > 1.9f, Vector3.Dot(other.Node.Forward, way) < -1.9f),
            Is.EqualTo((true, true)));
        Assert.That(new[] { StateOf(one), StateOf(other) }, Has.None.EqualTo("Idle"));
        Play.Until(() => one.IsFree && other.IsFree, 6);

        // The pair is asked in the opposite order, so the pause has to hold whichever of the two
        // begins. Moving the clock on by three minutes is then enough for the same call to
        // succeed.
        Director.TryInitiatePetGreeting(other, one);
        Assert.That(one.IsFree);
        Play.App.Clock.SetUtc(Play.App.Clock.UtcNow.AddMinutes(3));
        Director.TryInitiatePetGreeting(other, one);
        Assert.That(Director.PetIsControlledByWorldPetDirector(one.Id));
    }

    [TestCase("time")]
    [TestCase("finger")]
    [TestCase("deletion")]
    public void AfterADanceOffAPetIsItselfAgainWhenItIsEndedBy(string end)
    {
        var (one, other) = Meet(5, dancePercent: 100);
        var animator = other.AnimationController.GetAnimator()!;
        // The end may only be forced once the dance runs, so this waits for a state whose name
        // starts with "pet_" but is not the idle one.
        Play.Until(() => animator.CurrentState().Name.StartsWith("pet_", StringComparison.Ordinal)
            && !animator.CurrentState().Is("pet_idle_01"), 15);
        if (end == "finger")
            PickUp(one);
        else if (end == "deletion")
            Signal.Send(SignalType.PetDeleted, one.Id);
        // Left alone, the dance may take up to 20 seconds to finish. When the partner is picked up
        // or deleted, the other must be free almost at once.
        Play.Until(() => other.IsFree, end == "time" ? 20 : 0.1f);
        // The machine must be PetLife again in all three cases. The partner is free only after
        // "time": with "finger" it is dragged, and with "deletion" it is neither, which gives
        // (PetLife, false, false).
        Assert.That((animator.Machine!.Name, one.IsDragging, one.IsFree),
            Is.EqualTo(("PetLife", end == "finger", end == "time")));
        Assert.That(other.Find<HeadLookController>()!.TargetTransform, Is.EqualTo(end == "finger" ? one.Node : null),
            "it watches who is carried");
    }

    [Test]
    public void NobodyWatchesAToyThatHasGoneInAHand()
    {
        ArriveQuietly(1);
        // Pets are among the EnvObjects too, so they have to be filtered out to get a real toy.
        var toy = World.EnvObjects.First(thing => thing is { Movable: true, IsPet: false });
        toy.StartDrag(default);
        Assert.That(Pet("Own00").Find<HeadLookController>()!.TargetTransform, Is.EqualTo(toy.MoveTarget));
        toy.RemoveFromScene();
        Play.Advance(1);
        Assert.That(Pet("Own00").Find<HeadLookController>()!.TargetTransform, Is.Null);
    }

    [Test]
    public void NoMoreThanFourPairsGreetAndNoneFromAfar()
    {
        ArriveQuietly(10);
        Director.GreetingLikelihoodPercentage = 100;
        var pets = World.Characters;
        // This pair is tried first, while both are still unengaged, so only their distance can
        // refuse it. Were it accepted, pets 0 and 6 would be taken and the pairs 0-1 and 6-7 could
        // not form as expected.
        Director.TryInitiatePetGreeting(pets[0], pets[6]);
        for (var i = 0; i < 10; i += 2)
            Director.TryInitiatePetGreeting(pets[i], pets[i + 1]);
        // Five pairs are asked and the first four are taken, which makes exactly the pets 0 to 7.
        // Pets 8 and 9 come too late.
        Assert.That(pets.Where(pet => Director.PetIsControlledByWorldPetDirector(pet.Id)), Is.EqualTo(pets[..8]));
    }

    [Test]
    public void PetsInAHeapMakeRoomForEachOther()
    {
        ArriveQuietly(4);
        var pets = World.Characters[..4];
        pets.ForEach(pet => Stand(pet.Id, 30).DragEnvObject!.Node.Get<ElbowRoom>().Enabled = true);
        Play.Advance(10);
        var places = pets.Select(pet => OnScreen(pet.Node.Position).X).Order().ToArray();
        // Zip stops at the shorter sequence, so four sorted places give three gaps between
        // neighbours, and each gap must exceed 38 pixels.
        Assert.That(places.Zip(places[1..], (left, right) => right - left), Has.All.GreaterThan(38),
            "the width of a pet on this screen");
    }

    [TestCase(0.5f, 3.5f, 9, true, TestName = "Two greet side by side")]
    [TestCase(3.5f, 0.5f, 9, false, TestName = "They do not greet one behind the other")]
    [TestCase(0.5f, 3.5f, 2, false, TestName = "They do not greet behind a third")]
    public void WhoGreetsIsSeen(float behind, float aside, float third, bool greets)
    {
        ArriveQuietly(3);
        // A larger z is farther from the camera. With behind 0.5 and aside 3.5 the pets stand at
        // (28, 5) and (31.5, 5.5), side by side. A third at x 30 and z 2 is then in front of the
        // gap between them, while one at x 37 is out of the way.
        var (one, other) = (Stand("Own00", 28, 5), Stand("Own01", 28 + aside, 5 + behind));
        Stand("Own02", 28 + third, 2);
        Play.Step(2);
        Director.GreetingLikelihoodPercentage = 100;
        Director.TryInitiatePetGreeting(one, other);
        Assert.That(Director.PetIsControlledByWorldPetDirector(one.Id), Is.EqualTo(greets));
    }

    [TestCase("Crossing", 0, false, TestName = "A pet does not stay on the rails")]
    [TestCase("Crossing", 0, true, TestName = "Nor does it sleep there")]
    [TestCase("Cupcake", 0, true, TestName = "A pet does not sleep in a toy")]
    [TestCase("Cupcake", 1.7f, true, TestName = "Nor behind one")]
    [TestCase("ByTheClock", -1.7f, true, 13, TestName = "Nor before the chest of the day")]
    public void NoPlaceToStay(string what, float behind, bool isAsleep, float view = -34)
    {
        ArriveQuietly(1);
        Play.LookAt(new(view, 5, District.ViewDepth));
        var thing = HeadlessGame.Find(what)!;
        thing.IsSwitchedOn = true;
        // A positive offset puts the pet behind the thing and a negative one before it. The
        // distance at the end is measured from this spot, not from the thing, so the pet has to
        // leave the spot itself.
        var place = thing.Position + new Vector3(0, 0, behind);
        var pet = Stand("Own00", place.X, place.Z);
        // The pet must already sleep when ElbowRoom starts, or it would be moved as a waking one.
        if (isAsleep)
            FallAsleep(pet);

        pet.DragEnvObject!.Node.Get<ElbowRoom>().Enabled = true;
        Play.Advance(8);
        Assert.That(Vector3.Distance(pet.Node.Position, place), Is.GreaterThan(1.2f));
    }

    [TestCase(1, TestName = "A pet that is picked up on its way is not called any more")]
    [TestCase(0.02f, TestName = "Nor is one that was just about to go")]
    public void PickedUpOnItsWay(float seconds)
    {
        ArriveQuietly(1);
        var pet = Stand("Own00", 28);
        Signal.Send(SignalType.TriggerAttracted, new AttractedInfo { TargetCharacter = pet, Destination = new(36, 0, 3) });
        Play.Advance(seconds);
        // Even after 0.02 seconds the call must have been taken up. Without this check the last
        // one would also pass for a pet that was never called.
        Assert.That(pet.IsAttracted);
        PickUp(pet);
        Assert.That(pet.IsDragging);
        Play.Touch(TouchPhase.Ended, OnScreen(pet.Node.Position));
        Play.Advance(2);
        Assert.That((pet.IsFree, pet.IsAttracted), Is.EqualTo((true, false)));
    }

    [Test]
    public void APetStepsOutOfAToyAlsoWhereItIsCrowded()
    {
        ArriveQuietly(5);
        var toy = SceneTree.Current.FindAll<EnvObjectContainer>().Single(container => container.ID == "StreetSunBlock").Node;
        Play.LookAt(new(toy.Position.X, 5, District.ViewDepth));
        // Own00 stands right on the toy, with two pets on either side at 2.55 and 7.35, so the
        // nearest ground is partly taken. Only Own00 gets its ElbowRoom switched on here, so it is
        // the one that has to find a gap.
        foreach (var (i, aside) in new[] { 0, -7.35f, -2.55f, 2.55f, 7.35f }.Index())
            Stand($"Own{i:00}", toy.Position.X + aside, toy.Position.Z);
        Pet("Own00").DragEnvObject!.Node.Get<ElbowRoom>().Enabled = true;
        Play.Advance(5);
        Assert.That(Vector3.Distance(Pet("Own00").Node.Position, toy.Position), Is.GreaterThan(1));
    }

    [Test]
    public void APetThatANarrowerWindowCutsOffStepsOutWhenThereIsNoRoomInView()
    {
        ArriveQuietly(4);
        var screen = Play.App.Get<Screen>();
        screen.Resize(1680, 720);
        Play.LookAt(new(30, 5, District.ViewDepth));
        // The other three stand about 3.3 apart across the middle of the view, which leaves little
        // room once the window is narrow.
        foreach (var (i, x) in new[] { 36.6f, 34, 30.7f, 27.4f }.Index())
            Stand($"Own{i:00}", x);
        var pet = Pet("Own00");
        pet.DragEnvObject!.Node.Get<ElbowRoom>().Enabled = true;
        Play.Advance(5);
        Assert.That(FromEdge(), Is.GreaterThan(0.1f), "it stands in view");

        // The shape goes from 7:3 to 4:3 around the same centre, so less width is seen and the pet
        // at the right is cut off without having moved.
        screen.Resize(1024, 768);
        Play.Step();
        Assert.That(FromEdge(), Is.LessThan(0.05f), "it is cut off");
        Play.Advance(5);
        Assert.That(FromEdge(), Is.GreaterThan(0.1f));

        // The right edge has viewport X 1, so the result is a share of the screen width: 0.05 is a
        // twentieth of it. The camera is read anew on each call, which lets the same pet be
        // measured before and after the resize.
        float FromEdge() => MathF.Abs(World.EnvCam.WorldToViewport(pet.Node.Position).X - 1);
    }

    [TestCase(24.2f, 3, TestName = "A pet does not stay before a low toy")]
    [TestCase(23, 9, TestName = "A pet does not stay before a sign")]
    [TestCase(29.2f, 2, TestName = "A pet does not stay at the edge of the screen")]
    public void Manners(float x, float z)
    {
        Arrive(1);
        Play.LookAt(new(22, -2000, District.ViewDepth));
        Quieten();
        var (pet, place) = (Pet("Own00"), new Vector3(x, -2005, z));
        pet.PutAt(place);
        pet.DragEnvObject!.Node.Get<ElbowRoom>().Enabled = true;
        Play.Advance(15);
        Assert.That(Vector3.Distance(pet.Node.Position, place), Is.GreaterThan(1.4f));
        // The height is dropped, so only the turn of the pet counts and not how high the camera
        // hangs. A product above 0.85 means it faces the camera within about 32 degrees.
        var toChild = (World.EnvCam.Node.Position - pet.Node.Position) with { Y = 0 };
        Assert.That(Vector3.Dot(pet.Node.Forward, Vector3.Normalize(toChild)), Is.GreaterThan(0.85f),
            "and then it shows its face");
    }

    [TestCase(1)]
    [TestCase(14)]
    public void WhereTheChildLooksThereAreSomePetsAndNeverAll(int ownPets)
    {
        Arrive(ownPets);
        // Many pets start in one heap in view, so they must spread out during the first minute
        // before anything is counted.
        if (ownPets > 1)
            World.Characters.ForEach(pet => pet.PutAt(new(30, 0, 4)));
        Play.Advance(60);
        // Sixty samples, one second apart, even out who happens to walk past. With one own pet, an
        // average above 1.1 needs others to come into view too; with fourteen, at most 12 means
        // that some stay away.
        var seen = Enumerable.Range(0, 60).Average(_ =>
        {
            Play.Advance(1);
            return World.Characters.Count(pet => pet.CharacterVisibility!.IsVisible);
        });
        // Spread evenly, five would give less than one.
        Assert.That(seen, Is.InRange(1.1, 12));
    }

    [TestCase(true, TestName = "The farthest pet walks in from the edge to what the child plays with")]
    [TestCase(false, TestName = "It is simply there when that is not seen")]
    public void Attraction(bool isSeen)
    {
        ArriveQuietly(1);
        var flower = new Node("Flower") { Position = new(isSeen ? 30 : 0, 0, 4) };
        flower.Add<GroundShadow>();
        flower.Add(new PetAttractor { AttractorName = "Flower" }).Attract();
        var visitor = World.Characters[^1];
        // When seen, the visitor must start more than 8 away and be on its way. When unseen, it is
        // neither attracted nor far off, and the wait below gives it just 0.1 seconds to be within
        // 3.1.
        Assert.That((visitor.IsAttracted, Vector3.Distance(visitor.Node.Position, flower.Position) > 8),
            Is.EqualTo((isSeen, isSeen)));
        Play.Until(() => Vector3.Distance(visitor.Node.Position, flower.Position) < (isSeen ? 1.5f : 3.1f), isSeen ? 10 : 0.1f);
    }

    [TestCase("a a a a a", 4)]
    [TestCase("a b a b a", 5)]
    public void OneThingHasFourVisitorsInAMinute(string names, int visitors)
    {
        ArriveQuietly(2);
        var flower = new Node("Flower") { Position = new(0, 0, 4) };
        // The same flower is used throughout, so visits are counted by the name that is passed:
        // five times "a" brings four pets, while three "a" and two "b" bring all five. No time
        // passes between the calls, so they fall within one minute.
        foreach (var name in names.Split(' '))
            Director.AttractPet(flower, name);
        Assert.That(World.Characters.Count(pet => pet.Node.Position.X < 5), Is.EqualTo(visitors));
    }

    [TestCase(true)]
    [TestCase(false)]
    public void OnlyTheSplashOfACrystalBringsAPet(bool isCrystal)
    {
        ArriveQuietly(1);
        World.SplashPrefab = Assets.Current.Find<Template>("WaterSplash");
        new Node("Pond") { Layer = 22 }.Add(new BoxCollider { Size = new(2, 0.1f, 2) });
        var toy = new Node("Toy").Add(isCrystal ? new Crystal() : new EnvObject());
        var hasLanded = false;
        // The listener has to be in place before the drop, or the landing could be missed.
        Signal.AddListener(SignalType.ObjectPlacedInWater, (_, _) => hasLanded = true);
        World.ForceDropObject(toy);
        Play.Until(() => hasLanded, 2);
        Assert.That(World.Characters.Any(pet => pet.Node.Position.X < 5), Is.EqualTo(isCrystal));
    }

    [TestCase("nothing")]
    [TestCase("tap")]
    [TestCase("district")]
    [TestCase("passer-by")]
    public void APetThatIsDroppedIntoAPortalIsSeenAndFreeAfter(string disturbance)
    {
        ArriveQuietly(2);
        var portals = SceneTree.Current.FindAll<PetPortal>().ToArray();
        var (entry, exit) = (portals[0].Node.Position, portals[1].Node.Position);
        Play.LookAt(new((entry.X + exit.X) / 2, 5, -15));
        var pet = Stand("Own00", entry.X + 3, 2);
        var model = pet.ModelObject.Get<Model>();
        PickUp(pet);
        Play.Touch(TouchPhase.Moved, OnScreen(entry));
        Play.Advance(2);
        Assert.That(pet.BeingTransferred, Is.False, "not out of the child's hand");
        Play.Touch(TouchPhase.Ended, OnScreen(entry));
        // The disturbance must hit the pet in the middle of its journey, and the hidden model is
        // the sign that it is under way.
        Play.Until(() => !model.Enabled, 5);

        if (disturbance == "tap")
            ((PetDrag)pet.DragEnvObject!).SelectPet();
        else if (disturbance == "district")
            Play.LookAt(new(0, -35, -15));
        else if (disturbance == "passer-by")
            Array.ForEach([entry.X, entry.X + 4], x => { Stand("Own01", x, entry.Z); Play.Step(3); });
        Play.Until(() => pet.IsFree, 8);
        var hasTravelled = disturbance is "nothing" or "passer-by";
        // However the journey ends, the pet must be visible again with its agent enabled. A
        // passer-by at the entry does not stop it, but after a tap or a change of district it is
        // not near the exit.
        Assert.That((model.Enabled, pet.Agent!.Enabled, MathF.Abs(pet.Node.Position.X - exit.X) < 4),
            Is.EqualTo((true, true, hasTravelled)));
    }

    private static void FallAsleep(Character pet)
    {
        // Sets the sleep action directly and at once, so a test need not wait until the pet
        // chooses to sleep. The action is given its pet through Init before the brain receives it.
        var nap = new SleepAction();
        nap.Init(pet);
        pet.Brain!.SetAction(nap, null, immediate: true);
    }

    private (Character, Character) Meet(float distance, float dancePercent)
    {
        ArriveQuietly(2);
        var (one, other) = (Stand("Own00", 28), Stand("Own01", 28 + distance));
        Play.Step(2);
        (Director.GreetingLikelihoodPercentage, Director.DanceOffProbabilityPercentage) = (100, dancePercent);
        Director.TryInitiatePetGreeting(one, other);
        return (one, other);
    }

    private sealed class Crystal : EnvObject, IColorCrystalShard;

    /// <summary>
    /// Has no code of its own: the interface alone makes this constrainer count as space, and the
    /// glow test rests on that.
    /// </summary>
    private sealed class OpenSpace : Constrainer, ISpaceFloatConstrainer;
}
