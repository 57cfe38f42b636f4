/*
 * Covers the life of pets in the open world: who is let in, how they arrive, how they answer a
 * call, a tap or a hand, and how wishes, seats and greetings are given out. A test sets up the
 * save before it arrives, because the arrival reads it, and then moves time on through Play.
 * Positions and the camera are given in world units, and OnScreen turns them into a place for the
 * finger. Waits with a number fail unless the awaited state comes within that many seconds.
 */
using System.Numerics;
using Pelmora.Engine.Input;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Pets;

/// <summary>Who lives in the world, how they get there, and what they ask for.</summary>
public sealed class WorldPetTests : AmongPets
{
    private static List<string> Ids => World.Characters.ConvertAll(pet => pet.Id);

    /// <summary>
    /// The same tap, 0.8 to the side of the pet, tickles one that is awake and misses one that
    /// sleeps.
    /// </summary>
    [TestCase(false, 1)]
    [TestCase(true, 0)]
    public void ATapBesideASleepingPetIsNotForIt(bool sleeps, int giggles)
    {
        ArriveQuietly(1);
        var pet = Stand("Own00", 30);
        if (sleeps)
        {
            var sleep = new SleepAction();
            sleep.Init(pet);
            pet.Brain!.SetAction(sleep, null, immediate: true);
        }

        Play.Advance(0.5f);
        var beside = OnScreen(pet.Node.Position + new Vector3(0.8f, 1, 0));
        Play.Touch(TouchPhase.Began, beside);
        Play.Touch(TouchPhase.Ended, beside);
        Play.Advance(0.2f);
        Assert.That(Play.Sounds.Count(sound => sound.StartsWith("Pet_Tickled", StringComparison.Ordinal)), Is.EqualTo(giggles));
    }

    [Test]
    public void TheRecentPetsComeFirstAndOneMoreSendsTheLastHome()
    {
        // One id stands twice and one belongs to no pet. The arrival is expected to drop both
        // extras and keep the order of the rest.
        Managers.SaveManager.DeviceSave.RecentPets = ["Own15", "Gone", "Own03", "Own15"];
        Arrive(16);
        Assert.That(Managers.SaveManager.DeviceSave.RecentPets, Is.EqualTo(["Own15", "Own03"]));
        // There is room for 18. The two recent pets take places 0 and 1, then Own00 and on follow
        // without Own03, so that Own12 stands at 13. Four companions fill 14 to 17, and Own13 and
        // Own14 stay out.
        Assert.That((Ids.Count, Ids[0], Ids[1], Ids[13], Ids[14]), Is.EqualTo((18, "Own15", "Own03", "Own12", "CompanionPrism")));
        Assert.That(Vector3.Distance(Pet("Own15").Node.Position, new(30, 0, 0)), Is.LessThan(2),
            "the latest stands before the camera");

        List<string> news = [];
        Signal.AddListener(SignalType.WorldPetDespawned, id => news.Add("-" + id));
        Signal.AddListener(SignalType.WorldPetSpawned, id => news.Add("+" + id));
        // Only the first call changes anything: the second finds the pet already there, and no pet
        // belongs to the last id. One pet leaves for the one that comes, so the count stays at 18.
        foreach (var id in new[] { "Own14", "Own14", "Gone" })
            World.SpawnPetIfNecessary(id);
        Assert.That(news, Is.EqualTo(["-CompanionComet", "+Own14"]));
        Assert.That((Ids.Count, Ids[0]), Is.EqualTo((18, "Own14")));
    }

    /// <summary>
    /// At x 40 and height 72 a floor lies below at 57, and the pet is put on it. At x 72 and height
    /// 485 none is near, so the pet stands at 0 instead of beside the camera.
    /// </summary>
    [TestCase(40, 72, 57, TestName = "Who comes back high above the clouds finds the menu, and the latest pet below")]
    [TestCase(72, 485, 0, TestName = "Where no floor is near, the menu is there and the pet stays at home")]
    public void BackHighUp(float x, float height, float ground)
    {
        Managers.SaveManager.DeviceSave.RecentPets = ["Own01"];
        Arrive(2, new(x, height, District.ViewDepth));
        Play.Until(() => World.QuickNav != null, 2);
        Assert.That(Pet("Own01").Node.Position.Y, Is.EqualTo(ground).Within(0.1f));
    }

    [TestCase(true, "HappySpin PickMe", TestName = "A new pet appears out of its effect")]
    [TestCase(false, "HappySpin Happy HappySpin", TestName = "The pet that the child comes back with cheers")]
    public void Arrival(bool isNew, string states)
    {
        (Habitat_Environment.S_TargetPetId, Habitat_Environment.S_NewPet) = ("Own01", isNew);
        Managers.SaveManager.DeviceSave.RecentPets = ["Own01"];
        Arrive(2);
        var pet = Pet("Own01");
        List<string> seen = [];
        // States are gathered inside the wait, since they come and go between two checks. Only
        // those shown while the behavior is off belong to the arrival, and a state that lasts over
        // several checks is noted once.
        Play.Until(() =>
        {
            if (!pet.IsBehaviorEnabled && StateOf(pet) is "HappySpin" or "Happy" or "PickMe"
                && seen.LastOrDefault() != StateOf(pet))
                seen.Add(StateOf(pet));
            return pet.IsFree;
        }, 8);
        Assert.That((string.Join(' ', seen), pet.CharacterVisibility!.IsVisible, Play.Sounds.Contains("Open_Pet_Spawn")),
            Is.EqualTo((states, true, isNew)));
    }

    /// <summary>
    /// The height of the camera decides the sound: at 5 the pet comes out of the ground, at 9 and
    /// 20 out of the air. Being held or a camera farther back makes no difference.
    /// </summary>
    [TestCase(5, false, "Open_Pet_Spawning_Ground")]
    [TestCase(9, false, "Open_PetSpawning_Air")]
    [TestCase(20, false, "Open_PetSpawning_Air")]
    [TestCase(5, true, "Open_Pet_Spawning_Ground")]
    [TestCase(5, false, "Open_Pet_Spawning_Ground", -28)]
    public void APickedPetComesBeforeTheCameraAndGoesOnWithItsDay(
        float cameraHeight, bool isHeld, string sound, float cameraDepth = District.ViewDepth)
    {
        ArriveQuietly(1);
        var pet = Pet("Own00");
        if (isHeld)
            pet.SetConstrained(new Node("Cloud").Add<Constrainer>(), default, default, false);
        Play.LookAt(new(10, cameraHeight, cameraDepth));
        var hasArrived = false;
        // The listener is added before the call, so that the signal cannot be missed.
        Signal.AddListener(SignalType.WorldPetTeleported, _ => hasArrived = true);
        World.Run(World.TeleportSelectedPet(pet.Id, snap: true, pan: true, 12, air: true));
        Play.Until(() => hasArrived, 13);
        // The pet comes down on the ground below the camera's x of 10, from whatever height it was
        // called.
        Assert.That(Vector3.Distance(pet.Node.Position, new(10, 0, 0)), Is.LessThan(3));
        Assert.That(Fingers.IsOnScreen(pet.Node), "the view comes down with a pet that falls");
        // The call must give everything back: the pet its freedom, the model its visibility and
        // the child the camera.
        Assert.That((pet.IsFree, pet.ModelObject.IsActive, World.CameraMovementDisabled), Is.EqualTo((true, true, false)));
        // Comparing the whole list also rules out a second spawning sound.
        Assert.That(Play.Sounds.Where(heard => heard.Contains("Spawning", StringComparison.Ordinal)), Is.EqualTo([sound]));
    }

    /// <summary>
    /// Here the camera starts below or beside a floor that is high up. Wherever the pet ends, the
    /// view has to have it on screen, also when a hand interrupts the call after four seconds.
    /// </summary>
    [TestCase(0, 46, TestName = "A pet that is called below the clouds takes the view up to them")]
    [TestCase(0, 468, TestName = "A pet that is called below the moon takes the view up to it")]
    [TestCase(72, 460, TestName = "So does one that is called beside the moon")]
    [TestCase(30, 460, true, TestName = "So does one that the child takes out of the air and lets go")]
    public void CalledBelowTheGround(float x, float cameraHeight, bool isTaken = false)
    {
        ArriveQuietly(1);
        Play.LookAt(new(x, cameraHeight, -15));
        World.Run(World.TeleportSelectedPet("Own00", snap: true, pan: true, 12, air: true));
        Play.Advance(4);
        if (isTaken)
        {
            PickUp(Pet("Own00"));
            Play.Advance(1);
            Play.Touch(TouchPhase.Ended, OnScreen(Pet("Own00").Node.Position));
        }

        Play.Advance(10);
        Assert.That(Fingers.IsOnScreen(Pet("Own00").Node), $"{Pet("Own00").Node.Position} {World.EnvCam.Node.Position}");
    }

    [Test]
    public void AViewThatHasLeftACalledPetStaysWhereItIs()
    {
        ArriveQuietly(1);
        Play.LookAt(new(40, 72, -15));
        World.Run(World.TeleportSelectedPet("Own00", snap: true, pan: true, 12, air: true));
        Play.Advance(4);
        // While the call still runs, the view goes from x 40 to x 10. From then on the pet may
        // fall without taking the camera along, so the height stays at 72.
        Play.LookAt(new(10, 72, -15));
        Play.Advance(10);
        Assert.That(World.CameraPosition.Y, Is.EqualTo(72));
    }

    [Test]
    public void APetThatIsPickedInOpenSpaceFloatsThere()
    {
        ArriveQuietly(1);
        Play.LookAt(new(53, 488, -15));
        World.Run(World.TeleportSelectedPet("Own00", snap: true, pan: true, 12, air: true));
        // There is no floor to land on at this height, so the call ends with the pet held by a
        // constrainer instead of walking free.
        Play.Until(() => Pet("Own00").CurrentlyConstrained, 9);
        Play.Advance(2);
        // The middle of the view is (0.5, 0.5). Less than 0.4 from it means well inside the
        // picture, two seconds after the pet was caught.
        Assert.That(Vector2.Distance(World.EnvCam.WorldToViewport(Pet("Own00").Node.Position).AsVector2(), new(0.5f)),
            Is.LessThan(0.4f));
    }

    [Test]
    public void APetThatIsCalledInItsFallKeepsItsShape()
    {
        ArriveQuietly(1);
        var pet = Stand("Own00", 10);
        PickUp(pet);
        Play.Touch(TouchPhase.Moved, OnScreen(new(10, 4, 5)));
        Play.Advance(1);
        Play.Touch(TouchPhase.Ended, OnScreen(new(10, 4, 5)));
        // A falling pet is stretched. The call is made only once its height is over 1.1 times its
        // width, so that it interrupts the stretch; afterwards the two must be equal again.
        Play.Until(() => pet.Node.LocalScale.Y > pet.Node.LocalScale.X * 1.1f, 2);
        World.Run(World.TeleportSelectedPet(pet.Id, snap: true, pan: true, 12, air: true));
        Play.Advance(4);
        Assert.That(pet.Node.LocalScale.Y, Is.EqualTo(pet.Node.LocalScale.X).Within(0.01f));
    }

    [Test]
    public void APetThatIsTakenOutOfTheAirIsLeftToTheChild()
    {
        ArriveQuietly(1);
        var (pet, hasArrived) = (Pet("Own00"), false);
        Signal.AddListener(SignalType.WorldPetTeleported, _ => hasArrived = true);
        Play.LookAt(new(10, 20, -15));
        World.Run(World.TeleportSelectedPet(pet.Id, snap: true, pan: true, 12, air: true));
        Play.Advance(6);
        // Taking the pet in the middle of its call ends the call for good. The signal for the
        // arrival must not follow, even after the pet has been let go and is free again.
        PickUp(pet);
        Play.Advance(1);
        Play.Touch(TouchPhase.Ended, OnScreen(pet.Node.Position));
        Play.Until(() => pet.IsFree, 8);
        Play.Advance(1);
        Assert.That(hasArrived, Is.False);
    }

    [Test]
    public void ATappedPetIsGladOnceAndAFingerEndsThat()
    {
        ArriveQuietly(1);
        var pet = Stand("Own00", 30);
        Play.Tap(pet.Node.FindNode("InMap/Greeting")!);
        // The second tap falls into the greeting that the first one started and must change
        // nothing: one button sound, and the pet still busy.
        Play.Tap(pet.Node.FindNode("InMap/Greeting")!);
        Assert.That((pet.IsFree, TimesHeard("General_Button_Press")), Is.EqualTo((false, 1)));
        Play.Until(() => pet.IsFree, 4);

        Play.Tap(pet.Node.FindNode("InMap/Greeting")!);
        PickUp(pet);
        // Four seconds are as long as the greeting may take above. If its end still had an effect,
        // the pet would have its behavior back by now, although it is in the hand.
        Play.Advance(4);
        Assert.That((pet.IsBehaviorEnabled, StateOf(pet)), Is.EqualTo((false, "PickedUp")));
    }

    /// <summary>
    /// The finger stays at x 30 throughout. In the first case the pet is there when the finger
    /// comes down and has gone to 36 when it lifts; in the second it is the other way round.
    /// </summary>
    [TestCase(30, true, TestName = "A pet that walks off under a slow finger was meant")]
    [TestCase(36, false, TestName = "One that comes by was not")]
    public void SlowTap(float start, bool isMeant)
    {
        ArriveQuietly(1);
        var pet = Stand("Own00", start);
        var finger = OnScreen(new(30, 1.2f, 3));
        // The other pet is kept away at 44 or stands at 30, so that in the second case the finger
        // comes down where this one is.
        Stand(World.Characters.First(other => other != pet).Id, isMeant ? 44 : 30);
        Play.Touch(TouchPhase.Began, finger);
        Play.Advance(0.5f);
        pet.PutAt(new(isMeant ? 36 : 30, 0, isMeant ? 3 : 1.5f));
        Play.Touch(TouchPhase.Ended, finger);
        Assert.That(pet.IsFree, Is.EqualTo(!isMeant));
    }

    /// <summary>
    /// Wishes grow with the number of own pets, and the second appears between three and four of
    /// them.
    /// </summary>
    [TestCase(3, 1)]
    [TestCase(4, 2)]
    [TestCase(14, 4)]
    public void TheMorePetsTheMoreWishes(int ownPets, int wishes)
    {
        Arrive(ownPets);
        // With an update each second, the quiet time at the start is what the test measures: no
        // wish after 57 seconds, the full number by 71.
        World.RequestUpdateInterval = 1;
        Play.Advance(57);
        Assert.That(World.Requests, Is.Empty);
        Play.Advance(14);
        // Pets are counted, not requests, so two wishes of one pet would count once.
        Assert.That(World.Requests.Select(request => request.Character).Distinct().Count(), Is.EqualTo(wishes));
    }

    [TestCase(true, TestName = "A tap on a wish grants it")]
    [TestCase(false, TestName = "A wish ends in time")]
    public void Wish(bool isTapped)
    {
        ArriveQuietly(1);
        World.RequestDurationRange = new(10);
        var pet = Stand("Own00", 30);
        World.StartRequest(pet, PetActivityType.Wash);
        Play.Until(() => StateOf(pet) == "PickMe", 1);
        // Twice taken up and let go, the pet keeps its wish and does not announce it again.
        for (var i = 0; i < 2; i++)
        {
            PickUp(pet);
            Play.Touch(TouchPhase.Ended, OnScreen(pet.Node.Position));
            Play.Advance(1);
        }

        Assert.That(TimesHeard("PetHabitat_Request"), Is.EqualTo(1));
        var bubble = World.Requests.Single().Bubble.Node;
        if (isTapped)
            Play.Tap(bubble.FindNode("Touch")!);
        var world = World;
        // A granted wish goes within half a second. Otherwise at most eight of its ten seconds are
        // left, as the two rounds above took at least two. The bubble may outlast the wish by 1.5
        // seconds.
        Play.Until(() => world.Requests.Count == 0, isTapped ? 0.5f : 8);
        Play.Until(() => bubble.IsDestroyed, 1.5f);
    }

    [Test]
    public void SeatsAreSeededOnlyWithPetsThatAreFree()
    {
        ArriveQuietly(2);
        var carried = Stand("Own00", 30);
        PickUp(carried);
        // Twelve seats for six pets, two own and four companions, so a lack of seats cannot be
        // what keeps a pet standing.
        var seats = Enumerable.Range(0, 12).Select(_ => new Node("Seat")).ToList();
        foreach (var seat in seats)
        {
            seat.Add(new Constrainer { AttachPoints = [seat], ConstrainType = ConstrainType.Pet });
            seat.Add<PetSpawnOption>();
        }

        // Seeding is repeated so that a pet which could be seated by chance would be by now. Only
        // the one in the hand may be left.
        for (var i = 0; i < 20; i++)
            Habitat_Environment.SeedPetsInInterestingSpawnPoints("WorldMainStreet");
        Assert.That(World.Characters.Where(pet => !pet.CurrentlyConstrained), Is.EqualTo([carried]));
        // The carried pet is made willing to sit, so that CanConstrain tells about the seats
        // alone. Five are taken, and the other seven have to be open to it.
        carried.CurrentlyConstrainable = true;
        Assert.That(seats.Count(seat => seat.Get<Constrainer>().CanConstrain(carried)), Is.EqualTo(12 - 5),
            "no seat is kept for one who is not there");
    }

    [TestCase(4, 0)]
    [TestCase(5, 1)]
    public void APlaceWithoutANameGetsAPetOnlyWhenThereAreMany(int ownPets, int fetched)
    {
        ArriveQuietly(ownPets);
        new Node("Place") { Position = new(0, 0, 3) }.Add<DefaultPetPosition>();
        Play.Step(5);
        // Its x of exactly 0 marks a pet as brought to this place. Four own pets leave the place
        // empty, five send one.
        Assert.That(World.Characters.Count(pet => pet.Node.Position.X == 0 && pet.IsFree), Is.EqualTo(fetched));
    }

    [Test]
    public void CompanionsComeAlongToTheNextDistrictInTheMiddleOfAGreeting()
    {
        ArriveQuietly(0);
        var (comet, tibbit) = (Pet("CompanionComet"), Pet("CompanionTibbit"));
        // At 100 percent the greeting does not depend on chance.
        Director.GreetingLikelihoodPercentage = 100;
        Director.TryInitiatePetGreeting(comet, tibbit);
        // The move to the next district has to come while the greeting holds the pet, so the test
        // waits for that first.
        Play.Until(() => comet.CurrentlyConstrained, 5);
        Play.LookAt(District.Space.Landing);
        Play.Step(5);
        Assert.That(new[] { comet, tibbit }.Select(pet => World.GetWorldSceneNameForObject(pet.Node)),
            Has.All.EqualTo("WorldSpace"));
    }

    [Test]
    public void APetThatWasSavedFarFromAllFloorsIsBroughtBack()
    {
        // The saved position is far outside the districts. Arriving must not leave the pet there
        // in the void, and it gets three seconds to stand on a floor.
        Managers.SaveManager.WorldSave.AddWorldVectorEntry("Own00", new(900, 12, -300));
        Arrive(1);
        Play.Until(() => Pet("Own00").Agent!.IsOnFloor, 3);
    }

    /// <summary>
    /// Compares only the start of the name, so numbered variants of a sound count together.
    /// </summary>
    private int TimesHeard(string sound) => Play.Sounds.Count(take => take.StartsWith(sound, StringComparison.Ordinal));
}
