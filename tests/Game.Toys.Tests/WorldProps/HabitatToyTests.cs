/*
 * Plays with the toys of the beach, the jungle and the cave as a child would, by tapping, carrying
 * and dragging. Each test begins with Visit, which opens the habitat and takes its pets off the
 * scene, so a test that needs a pet brings a new one. Tap then turns the camera to a toy, touches
 * the middle of its collider and lets time pass. The outcome is read from positions, flags and the
 * list of sounds heard so far, which keeps growing through a test.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Input;
using Pelmora.Engine.Physics;
using Pelmora.Engine.Scenes;
using Pelmora.WorldProps.Habitats.Beach;
using Pelmora.WorldProps.Habitats.Cave;
using Pelmora.WorldProps.Habitats.Jungle;
using Pelmora.WorldProps.Habitats.Spouts;

namespace Pelmora.Tests.WorldProps;

public sealed class HabitatToyTests
{
    /// <summary>
    /// This is null until Visit has run, so a test must call it before Game, Tap or anything else
    /// that uses the field.
    /// </summary>
    private Playtime _play = null!;

    private HeadlessGame Game => _play.Game;

    [TearDown]
    public void Close() => _play.Dispose();

    [TestCase("HabitatBeach")]
    [TestCase("HabitatJungle")]
    [TestCase("HabitatCave")]
    public void EveryToyIsWithinReachAndAnswersWithASound(string habitat)
    {
        Visit(habitat);
        // What is tapped is fixed in an array beforehand, because the taps change the scene. The
        // sign home is left out since it leads away, and so are characters and whatever belongs to
        // a spawn set.
        var colliders = _play.All<Collider>()
            .Where(one => 1 << one.Node.Layer == MapLayers.Touchables && one.IsRunning && !one.Node.Path.StartsWith("WayHome")
                && one.Node.FindInParents<Character>() == null
                && one.Node.FindInParents<EnvObject>() is not { BelongsToSpawnSet: true }).ToArray();
        // The query is lazy: the taps happen one by one when ToArray runs it in the check below,
        // and it must not be enumerated a second time. A toy is silent if the count of sounds is
        // the same after its tap as before.
        var silent = colliders.Where(collider =>
        {
            var heard = Game.Sounds.Count();
            Tap(collider.Node, 0.1f);
            return Game.Sounds.Count() == heard;
        });
        Assert.That(silent.Select(collider => collider.Node.Path).ToArray(), Is.Empty);
        Game.Advance(6);
    }

    [Test]
    public void TheCannonThrowsAPetAsFarAsItIsAimed()
    {
        Visit("HabitatBeach");
        var cannon = _play.Toy<HabitatCannon>("Cannon");
        _play.LookAt(cannon.Node);
        // The barrel is aimed by carrying its mouth to a point left of the pivot and below it,
        // which must bring the angle to 90 degrees. The flight of 6.75 units to the left measured
        // later belongs to this aim.
        _play.Carry(cannon.CannonLoadIntercept.Pos, cannon.Pivot.Position + new Vector3(-3, -2, 0));
        Assert.That(cannon.Pivot.LocalAngles.Z, Is.EqualTo(90).Within(0.1f));

        var pet = _play.NewPet(cannon.Node.Position + new Vector3(2, 0, -5));
        _play.Carry(pet.Node.Position + Vector3.UnitY, cannon.CannonLoadIntercept.Pos);
        Game.Advance(1);
        Assert.That(pet.Node.IsActive, Is.False);
        Assert.That(Game.Sounds, Has.One.StartsWith("General_ObjectDrop"), "it lands in the barrel");

        Tap(_play.Named("Fuse"), 0.5f);
        // The fuse is tapped again half a second after the first time. The count at the end, taken
        // 3 seconds after the landing, shows that this made no second shot.
        Tap(_play.Named("Fuse"), 0);
        Game.Until(() => pet.IsBehaviorEnabled, 5);
        Assert.That(pet.Node.Position.X, Is.EqualTo(cannon.Node.Position.X - 6.75f).Within(0.3f));
        Game.Advance(3);
        Assert.That(Game.Sounds.Count(sound => sound == "CannonFire"), Is.EqualTo(1));
    }

    [Test]
    public void TheClamMakesAFewPearlsAndSpitsOutWhatIsNotItsOwn()
    {
        Visit("HabitatBeach");
        var clam = _play.Toy<HabitatMagicChest>("Clam");
        clam.TreasureMax = 2;
        Tap(clam.Node, 2);
        // There are three rounds but a limit of two pearls, so the third must bring none. The
        // offset i - 1 lays them side by side at -1, 0 and 1 from the clam, and the check finds
        // just two, both outside.
        for (var i = 0; i < 3; i++)
        {
            Tap(clam.Node, 2);
            _play.Carry(clam.TreasureContainer.Position + Vector3.UnitY / 2, clam.Node.Position + new Vector3(i - 1, 0, -6));
            Game.Advance(1);
        }

        Assert.That(_play.All<HabitatTreasure>().Select(pearl => pearl.IsInChest), Is.EqualTo([false, false]));

        Tap(clam.Node, 2);
        var pet = _play.NewPet(clam.Node.Position + new Vector3(3.5f, 0, -4));
        _play.Carry(pet.Node.Position + Vector3.UnitY, clam.Node.Position + Vector3.UnitY);
        // The pet first vanishes into the clam, and must then be back and acting by itself within
        // 3 seconds. Waiting for the first state keeps the second from being met before the pet
        // was swallowed.
        Game.Until(() => !pet.Node.IsActive, 2);
        Game.Until(() => pet.Node.IsActive && pet.IsBehaviorEnabled, 3);
        Tap(clam.Node, 2);
        Assert.That(_play.All<HabitatTreasure>().Count(pearl => pearl.IsInChest), Is.EqualTo(1));
    }

    [Test]
    public void AFingerThatSlipsOnAPearlShutsTheClamOnce()
    {
        Visit("HabitatBeach");
        Tap(_play.Named("Clam"), 4);
        var pearl = Camera.Main!.WorldToViewport(_play.Toy<HabitatMagicChest>("Clam").TreasureContainer.Position);
        Game.TapClumsily(pearl.X, pearl.Y);
        Game.Advance(4);
        Assert.That(_play.All<HabitatTreasure>().Count(), Is.EqualTo(1));
    }

    [TestCase("Clam", TestName = "A crab that the clam spits out walks on")]
    [TestCase("Cannon", TestName = "So does one that is fired")]
    public void CrabInAToy(string name)
    {
        Visit("HabitatBeach");
        // Both toys are found as a DragIntercept, so one test serves the clam and the cannon. The
        // crab is handed over directly, without a finger.
        var (crab, mouth) = (_play.All<CrabBehaviour>().First(), _play.Toy<DragIntercept>(name));
        _play.LookAt(mouth.Node);
        mouth.InterceptObject(crab);
        Game.Advance(1);
        // The clam spits the crab out by itself, but the cannon needs its fuse lit.
        if (name == "Cannon")
            Tap(_play.Named("Fuse"), 3);
        Game.Until(() => crab is { IsIntercepted: false, IsFalling: false, MoveTarget.IsActive: true }, 5);
        // The landing place is noted only when the crab is free, down and visible, so the half
        // unit it must cover afterwards is its own walking and not its flight.
        var landing = crab.MoveTarget.Position;
        Game.Until(() => Vector3.Distance(crab.MoveTarget.Position, landing) > 0.5f, 5);
    }

    [Test]
    public void FruitFallsAtTheSecondTapAndDoesNotPileUp()
    {
        Visit("HabitatBeach");
        // Only fruit that has come loose and lies below a height of 0.1 counts, not what still
        // hangs in the palm.
        int Fallen() =>
            _play.Map.EnvObjects.Count(
                thing => thing is { SpawnerSource: "Fruit", Movable: true, MoveTarget.Position.Y: < 0.1f });
        var counts = Enumerable.Range(0, 6).Select(tap =>
        {
            // By its trunk or by its leaves.
            Tap(_play.Named(tap % 2 == 0 ? "Palm" : "Palm/Leaves"), tap % 2 == 0 ? 1 : 7);
            return Fallen();
        });
        // ToArray runs the taps in order, and each second one brings down three fruits: 0, 3, 3,
        // 6. The sixth tap would make it 9, but the count stays at 6 because older fruit makes
        // way.
        Assert.That(counts.ToArray(), Is.EqualTo([0, 3, 3, 6, 6, 6]));
    }

    [TestCase(false, TestName = "Fruit that waits in the cannon stays when more falls")]
    [TestCase(true, TestName = "So does fruit in the child's hand")]
    public void FruitInUse(bool isInHand)
    {
        Visit("HabitatBeach");
        ShakePalm();
        var fruit = _play.Map.EnvObjects.First(thing => thing is { SpawnerSource: "Fruit", Movable: true });
        if (isInHand)
            fruit.StartDrag(default);
        else
            _play.Toy<HabitatCannon>("Cannon").CannonLoadIntercept.InterceptObject(fruit);
        // Two more shakes bring the fallen fruit to nine, more than the six that are kept. The
        // fruit in use comes from the first fall and would be among those cleared away.
        ShakePalm();
        ShakePalm();
        Assert.That(fruit.Exists());

        void ShakePalm()
        {
            Tap(_play.Named("Palm"), 1);
            Tap(_play.Named("Palm"), 7);
        }
    }

    [TestCase("Chest", 1, "Beach_Dig", TestName = "A touch digs the chest out by one step")]
    [TestCase("Ship/Boat", 2, "Beach_ShipSinks", TestName = "A ship that sinks is not heard again")]
    public void HeardOnce(string toy, int taps, string sound)
    {
        Visit("HabitatBeach");
        _play.LookAt(_play.Named(toy));
        for (var tap = 0; tap < taps; tap++)
            Tap(_play.Named(toy), 1);
        Assert.That(Game.Sounds.Count(heard => heard.StartsWith(sound)), Is.EqualTo(1));
    }

    [TestCase("HabitatBeach", "Whales", "Blue", 0f, TestName = "A pet rides a water spout and leaves")]
    [TestCase("HabitatBeach", "Whales", "Blue", 7.5f, TestName = "A pet leaves a water spout that is tapped all the time")]
    [TestCase("HabitatJungle", "LeftSpout", "LeftSpout", 0f, TestName = "A pet rides an air spout and leaves")]
    [TestCase("HabitatJungle", "LeftSpout", "LeftSpout", 7.5f,
        TestName = "A pet leaves an air spout that is tapped all the time")]
    public void Riding(string habitat, string toy, string spout, float tappedFrom)
    {
        Visit(habitat);
        var (ride, place) = (_play.Toy<EnvObject>(toy), _play.Named(spout));
        _play.LookAt(place);
        var pet = _play.NewPet(place.Position - Vector3.UnitZ * 3);
        // The pet is sent to the toy through its investigate component, and the ride counts from
        // the moment it is engaged.
        ride.Node.Get<InvestigateComponent>().TriggerInvestigate(ride.Node, pet);
        Game.Until(() => pet.EngagedWithObject == ride, 10);
        Game.Advance(2.5f);
        Assert.That((pet.Node.Position.Y > 2.5f, pet.Node.Forward.Z < -0.9f), Is.EqualTo((true, true)), "it looks at the child");

        // The count starts at the 2.5 seconds that have already passed and goes on in quarters up
        // to 17, which is 58 rounds at most. It ends sooner once the pet has let go of the toy.
        for (var seconds = 2.5f; seconds < 17 && pet.EngagedWithObject != null; seconds += 0.25f)
        {
            // Zero means that nobody taps. With 7.5 the first 20 rounds pass quietly, and from
            // then on there is a tap every quarter of a second, which must not keep the pet up.
            if (tappedFrom > 0 && seconds >= tappedFrom)
                place.Get<Touchable>().Tap(default, default);
            Game.Advance(0.25f);
        }

        Assert.That((pet.EngagedWithObject, pet.IsBehaviorEnabled, pet.Node.Position.Y < 0.1f),
            Is.EqualTo(((EnvObject?)null, true, true)));
        Assert.That(Managers.SoundManager.FindPlaying("Jungle_AirLoop"), Is.Null);
    }

    [TestCase("HabitatBeach", "Blue")]
    [TestCase("HabitatJungle", "LeftSpout")]
    public void APetThatIsTappedAsItHopsOntoAJetStaysThere(string habitat, string jet)
    {
        Visit(habitat);
        var mouth = _play.Toy<DragIntercept>(jet);
        _play.LookAt(mouth.Node);
        var pet = _play.NewPet(mouth.Node.Position with { Y = 0, Z = 3 });
        mouth.InterceptObject(pet.DragEnvObject!);
        // After six steps the pet is still on its way onto the jet, which is the moment the tap
        // has to hit.
        Game.Step(6);
        Game.Tap(pet.Node);
        Game.Advance(3);
        // The tap must still give the pet the focus, but without taking it off the jet.
        Assert.That((_play.Map.GetFocusedPet(), mouth.Load), Is.EqualTo((pet, pet.DragEnvObject)));
    }

    [TestCase("HabitatBeach", "Blue")]
    [TestCase("HabitatJungle", "RightSpout")]
    public void AFingerThatSlipsOnAToyLeavesItOnItsJet(string habitat, string jet)
    {
        Visit(habitat);
        var (mouth, toy) = (_play.Toy<DragIntercept>(jet), _play.NewToy());
        _play.LookAt(mouth.Node);
        mouth.InterceptObject(toy);
        Game.Advance(4);
        var place = Fingers.PlaceOf(toy.MoveTarget);
        // A move of 30 by 12 in a fifth of a second is a slip and not a pull, so the toy must
        // still be held two seconds later.
        new Fingers(Game).Drag([place, place + new Vector2(30, 12)], 0.2f);
        Game.Advance(2);
        Assert.That(toy.IsIntercepted);
    }

    [TestCase(2.5f, 10)]
    [TestCase(3.5f, 10)]
    [TestCase(3, 15)]
    public void ATapOnTheWindOfAJetLeadsNowhere(float height, float view)
    {
        Visit("HabitatJungle");
        var jet = _play.Named("LeftSpout");
        // Only X changes, so the camera slides sideways and keeps its height and distance.
        Game.LookAt(_play.Map.EnvCam.Node.Position with { X = view });
        Game.Advance(0.2f);
        var wind = Camera.Main!.WorldToViewport(jet.Position + Vector3.UnitY * height);
        Game.Tap(wind.X, wind.Y);
        // If the tap had started a journey, four seconds give it time to show in the location
        // name.
        Game.Advance(4);
        Assert.That(Managers.LocationManager.CurrentLocationName, Is.EqualTo("HabitatJungle"));
    }

    [TestCase(1)]
    [TestCase(4)]
    public void NothingCoversTheSignThatLeadsHome(float view)
    {
        Visit("HabitatJungle");
        Game.LookAt(_play.Map.EnvCam.Node.Position with { X = view });
        Game.Advance(0.2f);
        var house = Camera.Main!.WorldToViewport(HeadlessGame.Find("WayHome")!.Position + Vector3.UnitY * 2.7f);
        // The tap goes to a point 2.7 units above the foot of the sign, as seen from each camera
        // position. Anything drawn before it that takes touches would swallow the tap, and the
        // world would not appear.
        Game.Tap(house.X, house.Y);
        Game.Until(() => Launch.IsShowing("World"));
    }

    [TestCase("HabitatBeach", "Drum1", "Drum4", "SteelDrum")]
    [TestCase("HabitatJungle", "Pipe2", "Pipe4", "Jungle_BambooTubes")]
    public void TwoHandsDrumTogether(string habitat, string left, string right, string note)
    {
        Visit(habitat);
        _play.LookAt(_play.Named(left));
        var hands = new[] { left, right }.Select(drum => Fingers.PlaceOf(_play.Named(drum)) + new Vector2(0, 100)).ToArray();
        // With no steps after the first touch, the second finger comes down before the game moves
        // on. It also lifts first, so the first hand is down all the while, and each must sound
        // one note.
        Game.Touch(TouchPhase.Began, hands[0], steps: 0);
        Game.Touch(TouchPhase.Began, hands[1], finger: 1, steps: 6);
        Game.Touch(TouchPhase.Ended, hands[1], finger: 1);
        Game.Touch(TouchPhase.Ended, hands[0], steps: 20);
        Assert.That(Game.Sounds.Count(sound => sound.StartsWith(note)), Is.EqualTo(2));
    }

    [Test]
    public void OnlyOneWhaleSpouts()
    {
        Visit("HabitatBeach");
        Tap(_play.Named("Blue"), 0.1f);
        Tap(_play.Named("Green"), 1);
        // The order is that of Spouts: the first whale must have stopped when the second was
        // tapped.
        Assert.That(_play.Toy<HabitatSpouts>("Whales").Spouts.Select(spout => spout.IsOn), Is.EqualTo([false, true]));
    }

    [Test]
    public void AJewelFromTheCartDyesAPoolAndOnlyItsPlaceIsFilledAgain()
    {
        Visit("HabitatCave");
        var (cart, pool) = (_play.Toy<BigCart>("Mine"), _play.Toy<CavePool>("RightPool"));
        Tap(_play.Named("Lever"), 9);
        // The jewels of the first ride are kept in an array, since the slots change later and the
        // old ones must still be told from new ones.
        var jewels = cart.GemContainers.Select(slot => slot.Gem!).ToArray();

        _play.Carry(jewels[0].Node.Position + Vector3.UnitY / 2, pool.Node.Position);
        Game.Advance(2);
        Assert.That((jewels[0].IsDestroyed, pool.Mesh.Color, pool.Falls[0].Color),
            Is.EqualTo((true, jewels[0].MyColor, jewels[0].MyColor)));

        Tap(_play.Named("Lever"), 9);
        // Each pair says whether the slot is full and whether its jewel is from the first ride.
        // The first slot was emptied into the pool and has a new jewel, while the other two keep
        // theirs.
        Assert.That(cart.GemContainers.Select(slot => (slot.Full, jewels.Contains(slot.Gem))),
            Is.EqualTo([(true, false), (true, true), (true, true)]));
    }

    [Test]
    public void TheCartHidesNothingThatWasPutOnItsRailsMeanwhile()
    {
        Visit("HabitatCave");
        var cart = _play.Toy<BigCart>("Mine").Node;
        // The place is noted before the lever is pulled. The toy is dropped there while the cart
        // is away, and the cart is back when its position equals this one again.
        var rails = cart.Position;
        Tap(_play.Named("Lever"), 2);
        var toy = _play.NewToy();
        _play.Drop(toy, rails + Vector3.UnitY);
        Game.Until(() => cart.Position == rails, 12);
        var (eye, middle) = (_play.Map.EnvCam.Node.Position, toy.MoveTarget.Position + Vector3.UnitY * 0.5f);
        // The line runs from the camera to half a unit above the toy's foot, and only parts of the
        // cart count as cover.
        Assert.That(Renderer.Current.IsCovered(eye, middle, node => node.IsBelow(cart)), Is.False);
    }

    [Test]
    public void IceMeltsOutsideItsCornerAndIsMadeAgain()
    {
        Visit("HabitatCave");
        Game.Advance(15);
        var cubes = _play.All<IceCube>().ToArray();
        foreach (var cube in cubes)
            Assert.That(cubes.Count(other => Vector3.Abs(other.Node.Position - cube.Node.Position) is { X: < 1.1f, Z: < 0.9f }),
                Is.EqualTo(1), "it stands in no other");
        // The two places lie on either side of the corner's edge: the cube at X = -30 stays and
        // the one at -28 melts. With the untouched third and one that is newly made there are
        // three again.
        _play.Drop(cubes[0], new(-30, 1, 1));
        _play.Drop(cubes[1], new(-28, 1, 1));
        Game.Advance(6);
        Assert.That(cubes.Select(cube => cube.IsDestroyed), Is.EqualTo([false, true, false]));
        Assert.That(_play.All<IceCube>().Count(), Is.EqualTo(3));
    }

    [TestCase(4f, 0, TestName = "A globe that is carried gently makes no snow")]
    [TestCase(0.3f, 1, TestName = "A globe that is shaken makes snow once")]
    public void Snow(float seconds, int snowfalls)
    {
        Visit("HabitatCave");
        var globe = _play.All<CaveSnowGlobe>().Single();
        _play.LookAt(globe.Node);
        var at = ShareOfScreen(globe.Node);
        // Both cases draw the same path, which ends where it began. Only the time differs, so the
        // finger is about 13 times as fast at 0.3 seconds as at 4.
        Game.Drag(seconds, at, at + new Vector2(0, 0.04f), at + new Vector2(0.2f, 0.1f), at + new Vector2(-0.2f, 0.1f), at);
        Assert.That(Game.Sounds.Count(sound => sound == "Cave_SnowGLobeSnow"), Is.EqualTo(snowfalls));
    }

    [Test]
    public void ButterfliesThatAreTappedInFlightStillLandOnFlowersOfTheirOwn()
    {
        Visit("HabitatJungle");
        var director = _play.Toy<ButterflyDirector>("Butterflies");
        for (var tap = 0; tap < 12; tap++)
        {
            // The twelve taps go round three butterflies, so each is tapped four times, 1.2
            // seconds apart.
            director.Butterflies[tap % 3].Tap(default, default);
            Game.Advance(0.4f);
        }

        Game.Until(() => director.ActiveCount == 0);
        // No two may have chosen the same landing point, and the next check shows that each really
        // sits on its own, to within 0.05.
        Assert.That(director.Butterflies.Select(one => one.Location), Is.Unique);
        Assert.That(director.Butterflies.Select(one =>
            Vector3.Distance(one.Node.Position, director.LandingPoints[one.Location].Position)), Is.All.LessThan(0.05f));
    }

    /// <summary>
    /// The toy is let go once right at the cap and once 1.1 to the left and 1.2 above it. Both must
    /// end 0.1 above the cap.
    /// </summary>
    [TestCase(0, 0)]
    [TestCase(-1.1f, 1.2f)]
    public void WhatIsPutOnTheMushroomBounces(float aside, float above)
    {
        Visit("HabitatJungle");
        var cap = _play.Toy<JumpShroom>("Shroom").Platform;
        _play.LookAt(cap);
        var toy = _play.Map.EnvObjects.First(thing => EnvObject.FindEnvObjectContainerId(thing.Container) == "Dino");
        _play.Carry(toy.Node.Position + Vector3.UnitY / 2, cap.Position + new Vector3(aside, above, 0));
        Game.Advance(2);
        Assert.That(toy.Node.Position.Y, Is.EqualTo(cap.Position.Y + 0.1f).Within(0.02f));
    }

    /// <summary>The pets are sent out of the way of the finger.</summary>
    private void Visit(string habitat)
    {
        _play = new(habitat);
        _play.Map.UnFocusPet(hideActivities: true);
        _play.Map.Characters.ForEach(pet => pet.Node.IsSwitchedOn = false);
        Game.Advance(1);
    }

    /// <summary>
    /// The middle of the collider is used rather than the node's position, which need not lie
    /// inside it. The result is a share of the screen, as Game.Tap takes it, and the conversions
    /// drop the depth.
    /// </summary>
    private Vector2 ShareOfScreen(Node toy) =>
        _play.Map.EnvCam.WorldToViewport(toy.Get<Collider>().Bounds.Center).AsVector4().AsVector2();

    private void Tap(Node toy, float thenWait)
    {
        // The camera must be turned before the place is worked out, or the tap would go where the
        // toy was seen before.
        _play.LookAt(toy);
        var (x, y) = (ShareOfScreen(toy).X, ShareOfScreen(toy).Y);
        Game.Tap(x, y);
        Game.Advance(thenWait);
    }
}
