/*
 * Drives the real World scene through simulated touches and time, and checks how districts are
 * loaded, left and shown as the camera moves between them. A typical test starts in a named
 * district, places the camera, drags or holds something, and then lets time pass until the world's
 * flight or lock flags change. The results are read from the loaded scenes, the camera position,
 * the music, or pictures taken with and without certain things. Each test gets its own game, and
 * the small helpers below ask the running world afresh whenever they are used.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Input;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.World;

/// <summary>Districts come and go around the camera.</summary>
public sealed class DistrictTests
{
    /// <summary>
    /// Made anew before each test and disposed after it, so no loaded district, touch or damaged
    /// file of one test is left in the game of the next.
    /// </summary>
    private HeadlessGame _game = null!;

    /// <summary>
    /// Read from the static instance each time, so it may only be used once the World scene has
    /// been started.
    /// </summary>
    private static WorldEnvironment World => WorldEnvironment.S_World_Environment!;
    /// <summary>
    /// A lazy query: it asks for the loaded scenes whenever it is enumerated, and lists them in the
    /// order of District.All, not in the order in which they were loaded.
    /// </summary>
    private static IEnumerable<string> Present =>
        District.All.Select(district => district.Scene).Where(Managers.LocationManager.SceneLoaded);

    [SetUp]
    public void Begin() => _game = new();

    [TearDown]
    public void End() => _game.Dispose();

    [TestCase("WorldMainStreet", 1, "WorldClouds", "Open_Transition_To_Clouds")]
    [TestCase("WorldClouds", 1, "WorldSpace", "Space_Screen_Transition")]
    [TestCase("WorldSpace", -1, "WorldClouds", "Open_Transition_To_Clouds")]
    [TestCase("WorldClouds", -1, "WorldMainStreet", "Music_World_Main_Street")]
    [TestCase("WorldMainStreet", -1, "WorldCave", "Open_Transition_To_Cave")]
    [TestCase("WorldCave", 1, "WorldMainStreet", "Music_World_Main_Street")]
    [TestCase("WorldMainStreet", 1, "WorldClouds", "Open_Transition_To_Clouds", 15,
        TestName = "It flies out from under the low clouds")]
    [TestCase("WorldClouds", -1, "WorldMainStreet", "Music_World_Main_Street", 23, TestName = "It flies in under the low clouds")]
    public void DraggedToItsEdgeTheCameraFliesOnToTheNextDistrict(
        string from, int upwards, string to, string heard, float x = -13.75f)
    {
        var world = _game.StartInWorld(District.Named(from)!, x);
        world.SetCameraPosition(world.CameraPosition with { Z = -14 });
        // Both signals write into one list, so it also records their order. The listeners are
        // added after the start, so the loading of the first district is not in it.
        var told = new List<string>();
        Signal.AddListener(SignalType.WorldUnloadScene, told.Add);
        Signal.AddListener(SignalType.WorldLoadedScene, told.Add);
        _game.Until(() =>
        {
            // The finger moves against the camera: with upwards 1 it goes from 0.9 down to 0.6 of
            // the screen height and the camera rises, with -1 from 0.6 up to 0.9 and it sinks. The
            // drag is repeated because one pull need not reach the edge. The lock on camera
            // movement shows that the flight has taken over.
            _game.Drag(0.4f, new(0.75f, 0.75f + 0.15f * upwards), new(0.75f, 0.75f - 0.15f * upwards));
            return world.CameraMovementDisabled;
        }, 0.5f);
        _game.Until(() => !world.CameraMovementDisabled, 12);
        _game.Advance(3);

        var district = District.Named(to)!;
        // The district that is left has to be unloaded before the new one reports that it is
        // loaded.
        Assert.That(told, Is.EqualTo([from, to]));
        Assert.That(Present, Is.EqualTo([to]).And.EqualTo(world.LoadedScenes));
        Assert.That(world.CameraPosition.Y, Is.EqualTo(district.Landing.Y).Within(1.1f));
        Assert.That(world.CameraPosition.Z, Is.EqualTo(District.ViewDepth).Within(0.1f));
        Assert.That(Managers.MusicManager.CurrMusic, Is.EqualTo(district.Music));
        Assert.That(_game.Sounds, Has.Some.StartsWith(heard));
        Assert.That(Managers.SaveManager.DeviceSave.VisitedWorlds, Is.EqualTo([from, to]));
        // The train belongs 5 below the landing height of the district, give or take 1.
        Assert.That(world.TrainController.TrainPositioner.Node.Position.Y, Is.EqualTo(district.Landing.Y - 5).Within(1),
            "the train has come along");
    }

    [TestCase("WorldMainStreet", 24, 0.8f, 0.5f, 57)]
    [TestCase("WorldClouds", 48, 0.2f, 0.8f, 12)]
    public void AFlightNeverNearlyStandsStillOnItsWay(string from, float height, float fromY, float toY, float end)
    {
        var world = _game.StartInWorld(District.Named(from)!, x: 20);
        _game.LookAt(new(20, height, District.ViewDepth));
        _game.Drag(0.2f, new(0.5f, fromY), new(0.5f, toY));
        _game.Until(() => world.IsFlying, 5);
        var speeds = new List<float>();
        // The last unit before the goal is left out, so the flight may slow down to arrive. 600
        // samples of 0.05 seconds are 30 seconds, so a flight that gets stuck ends the loop and
        // fails on its low speeds instead of running forever.
        for (var before = world.CameraPosition.Y; MathF.Abs(world.CameraPosition.Y - end) > 1 && speeds.Count < 600;
            before = world.CameraPosition.Y)
        {
            _game.Advance(0.05f);
            // A step lasts a twentieth of a second, so the distance times 20 is the speed in units
            // per second: 0.15 in one step is 3, which is enough, while 0.1 is 2, which is not.
            speeds.Add(MathF.Abs(world.CameraPosition.Y - before) * 20);
        }

        Assert.That(speeds, Has.All.GreaterThan(2));
    }

    [TestCase("WorldMainStreet", -40, 12, 0.7f, 0.6f)]
    [TestCase("WorldMainStreet", 80, 19, 0.7f, 0.6f)]
    [TestCase("WorldClouds", 20, 72, 0.6f, 0.7f)]
    [TestCase("WorldNeighborhood", 60, -1988, 0.6f, 0.65f)]
    public void TheViewStaysWhereItIsLetGoOfWithTheHousesInSight(
        string district, float x, float height, float fromY, float toY)
    {
        var world = _game.StartInWorld(District.Named(district)!, x);
        world.JumpTo(new(x, height, District.ViewDepth));
        _game.Advance(1);
        _game.Drag(1, new(0.6f, fromY), new(0.6f, toY));
        // The second after the release lets the view come to rest before its height is taken as
        // the reference for the next ten seconds.
        _game.Advance(1);
        var place = world.CameraPosition.Y;
        // The product is positive only if the view moved against the finger. From 0.7 to 0.6 the
        // finger goes down by 0.1, so a view that began at 12 must now be above 12. No movement
        // gives zero and fails.
        Assert.That((place - height) * (fromY - toY), Is.Positive);
        _game.Advance(10);
        Assert.That(world.CameraPosition.Y, Is.EqualTo(place).Within(0.05f));
        // A point at the landing height, well behind the pets' depth, must still lie above the
        // lower edge of the picture.
        Assert.That(HeightInView(new(world.CameraPosition.X, District.Named(district)!.Landing.Y, 9)), Is.Positive);
    }

    [TestCase("WorldMainStreet", 0.8f, 0.4f)]
    [TestCase("WorldMainStreet", 0.8f, 0.25f)]
    [TestCase("WorldClouds", 0.8f, 0.3f)]
    [TestCase("WorldClouds", 0.2f, 0.5f)]
    [TestCase("WorldClouds", 0.2f, 0.7f)]
    [TestCase("WorldSpace", 0.15f, 0.5f)]
    [TestCase("WorldSpace", 0.15f, 0.75f)]
    [TestCase("WorldNeighborhood", 0.8f, 0.4f)]
    public void NoQuickPullEndsInAnEmptySky(string from, float fromY, float toY)
    {
        var world = _game.StartInWorld(District.Named(from)!, x: 20);
        // Three pulls in the same direction, because the second and third begin wherever the one
        // before has led, perhaps in another district.
        for (var i = 0; i < 3; i++)
        {
            _game.Drag(0.15f, new(0.4f, fromY), new(0.4f, toY));
            _game.Advance(0.5f);
            // Both flags are needed: the camera may be gliding without a lock, or be locked by a
            // flight.
            _game.Until(() => !world.IsCameraMoving && !world.CameraMovementDisabled, 12);
            // One visible part is enough for a toy to count, as its own node may lie off screen or
            // have nothing to draw.
            var toys = SceneTree.Current.FindAll<Touchable>()
                .Where(toy => toy.Node.FindAll<Drawable>().Exists(part => Fingers.IsOnScreen(part.Node)));
            Assert.That(toys, Is.Not.Empty, $"at {world.CameraPosition}");
        }
    }

    [TestCase("WorldMainStreet", 24.9f, 0.7f, 0.4f, 9, "AtTheBandstand")]
    [TestCase("WorldClouds", 47.1f, 0.4f, 0.7f, 50, "AtTheHatchery")]
    public void AFlightEndsAtTheNearestOfItsPlaces(string from, float height, float fromY, float toY, float x, string place)
    {
        var world = _game.StartInWorld(District.Named(from)!, x);
        _game.LookAt(new(x, height, District.ViewDepth));
        _game.Drag(0.3f, new(0.6f, fromY), new(0.6f, toY));
        // The flight must be seen to begin first. Without this wait the next one would be over at
        // once, before the camera had left.
        _game.Until(() => world.IsFlying, 5);
        _game.Until(() => !world.IsFlying, 12);
        // The place is a node in the scene, and its position is where the camera itself has to
        // stop, not what it looks at.
        Assert.That(Vector3.Distance(world.CameraPosition, HeadlessGame.Find(place)!.Position), Is.LessThan(0.1f));
    }

    [Test]
    public void TheCameraFliesOnWhenNoDialogLiesOverTheWorldAnyMore()
    {
        var world = _game.StartInWorld(District.MainStreet, x: 40);
        _game.LookAt(new(40, 15, District.ViewDepth));
        _game.Drag(0.15f, new(0.5f, 0.85f), new(0.5f, 0.4f));
        // The dialog comes right after the pull, while the camera would still be on its way to the
        // next district.
        world.SetDialogShowing(true, toggleAudio: false);
        _game.Advance(1.5f);
        // The hold begins and ends while the dialog is showing, so letting go of the camera must
        // not be enough to send it on. Only the end of the dialog, further down, may do that.
        using (world.HoldCamera())
            _game.Advance(3);
        Assert.That(Present, Is.EqualTo(["WorldMainStreet"]));
        world.SetDialogShowing(false, toggleAudio: false);
        _game.Advance(10);
        Assert.That(Present, Is.EqualTo(["WorldClouds"]));
    }

    [TestCase(30, -6, 0, "WorldMainStreet", TestName = "Just between two districts")]
    [TestCase(900, -500, 70, "WorldCave", TestName = "Beside, below and behind everything")]
    [TestCase(0, 9000, -400, "WorldSpace", TestName = "Above everything")]
    [TestCase(float.NaN, 5, -15, "WorldMainStreet", TestName = "At no place at all")]
    public void WhereverTheCameraWasLeftItComesToRestInADistrict(float x, float y, float z, string district)
    {
        // The stored location is static and has to be set before the World scene starts, which
        // takes its first camera position from it.
        WorldEnvironment.CameraLocation = new(x, y, z);
        _game.Start("World");
        _game.Until(() => Launch.IsShowing("World") && Launch.IsIdle);
        _game.Advance(8);
        var camera = World.CameraPosition;
        Assert.That(Present, Is.EqualTo([district]));
        // Each pair holds the lower limit in X and the upper one in Y. The limits for one axis
        // depend on the place on the other, so both are asked for at the camera's final position.
        var (sides, heights) = (World.GetBound(camera).GetXBounds(camera.Y), World.GetBound(camera).GetYBounds(camera.X));
        Assert.That(camera.X, Is.InRange(sides.X - 0.01f, sides.Y + 0.01f));
        Assert.That(camera.Y, Is.InRange(heights.X - 0.01f, heights.Y + 0.01f));
        // The depth is rounded, so a remainder of less than half a unit does not matter. Starting
        // at depth 0, 70 or -400 must still end at the usual one.
        Assert.That((World.CameraMovementDisabled, MathF.Round(camera.Z)), Is.EqualTo((false, District.ViewDepth)));
    }

    [TestCase(26, TestName = "A flight to a district that does not load leads back")]
    [TestCase(62, TestName = "A start in a district that does not load leads to the main street")]
    public void DamagedDistrict(float height)
    {
        // The text breaks off inside a tag, so it cannot be read as XML. It has to be written
        // before the world starts, as the second case needs the district at once.
        _game.Write("WorldClouds.xml", "<Scene><Node");
        WorldEnvironment.CameraLocation = new(30, height, -15);
        _game.Start("World");
        _game.Until(() => Launch.IsShowing("World") && Launch.IsIdle);
        _game.Advance(12);
        // Both ways into the damaged district, the flight from height 26 and the start at 62, must
        // give the same three complaints.
        Assert.That(_game.TakeComplaints(), Has.Exactly(3).Contains("The district 'WorldClouds' could not be loaded."));
        Assert.That(Present, Is.EqualTo(["WorldMainStreet"]));
        Assert.That((World.CameraMovementDisabled, Managers.MusicManager.CurrMusic),
            Is.EqualTo((false, District.MainStreet.Music)));
        // The way back must still work after the failure, so the child is not shut in.
        _game.Press("Escape");
        _game.Until(() => Launch.IsShowing("TitleSplash"), 5);
    }

    [Test]
    public void ADistrictThatIsOnItsWayDoesNotFollowTheChildOutOfTheWorld()
    {
        var world = _game.StartInWorld(District.MainStreet);
        world.SetCameraPosition(District.Space.Landing);
        // Leaving is only of interest while the district is still loading, so the test waits for
        // that state and not for the finished scene.
        _game.Until(() => WorldEnvironment.SceneLoading("WorldSpace"));
        Managers.LocationManager.GoTo("BookBrowser", hideLoadingScreen: true);
        _game.Until(() => Launch.IsShowing("BookBrowser") && Launch.IsIdle);
        // Time for the load to finish late, if it has not been called off. A district that arrived
        // now would show up in the check below.
        _game.Advance(3);
        Assert.That(Present, Is.Empty);
        Assert.That(Launch.IsShowing("NavigationDialog"), "the next screen keeps its way back");
    }

    [TestCase(7, TestName = "A pet that is held through a flight comes along")]
    [TestCase(0.5f, TestName = "So does one that is let go of on the way")]
    public void CarriedUp(float secondsHeldOn)
    {
        var world = _game.StartInWorld(District.MainStreet, x: 30);
        var pet = world.Characters[0];
        pet.PutAt(new(30, 0, 1));
        var top = HoldUp(pet.Node);
        // Holding the pet at the upper edge is what starts the flight. The finger is not lifted
        // here, so the pet stays in the hand.
        _game.Until(() => world.CameraMovementDisabled && pet.IsDragging, 10);
        var secondsUnseen = 0f;
        for (var seconds = 0f; seconds < secondsHeldOn; seconds += 0.1f)
        {
            // A step counts as unseen when the pet is at or below the lower edge or at 0.9 of the
            // height or more. One such step in the whole loop makes the sum 0.1 and fails the
            // test.
            secondsUnseen += HeightInView(pet.Node.Position) is > 0 and < 0.9f ? 0 : 0.1f;
            _game.Advance(0.1f);
        }

        Assert.That(secondsUnseen, Is.Zero, "it flies along");
        // The finger comes down from 0.97 to about 0.58 of the screen height, away from the edge
        // that would send the camera on again.
        _game.Touch(TouchPhase.Moved, top with { Y = top.Y * 0.6f });
        _game.Advance(secondsHeldOn);
        _game.Touch(TouchPhase.Ended, top with { Y = top.Y * 0.6f });
        _game.Advance(6);
        Assert.That(Present, Does.Not.Contain("WorldMainStreet"));
        Assert.That(HeightInView(pet.Node.Position), Is.InRange(0, 0.9f));
        // Once it is let go of, the pet must find floor in the new district and be free again, not
        // fall on or stay in a dragged state.
        _game.Until(() => pet is { IsFree: true, Agent.IsOnFloor: true }, 10);
    }

    [Test]
    public void NoEarthHidesWhatIsCarriedUpTheWell()
    {
        var world = _game.StartInWorld(District.Cave, x: -13.75f);
        var pet = world.Characters[0];
        pet.PutAt(new(-13.75f, -40, 1));
        HoldUp(pet.Node);
        _game.Until(() => world.IsFlying, 10);
        var unseenAt = new List<float>();
        // Looks once every quarter of a second for as long as the flight lasts, and notes the
        // camera heights at which the pet was hidden, so a failure tells where.
        for (; world.IsFlying; _game.Advance(0.25f))
        {
            if (!IsSeen())
                unseenAt.Add(world.CameraPosition.Y);
        }

        Assert.That(unseenAt, Is.Empty);

        bool IsSeen()
        {
            var body = pet.Node.FindAll<Model>();
            // The pet is seen if the picture changes when its models are switched off. No time is
            // advanced between the two looks, so nothing else should move. More than 5000 pixels
            // must differ; a few at the rim do not count. The models are switched on again for the
            // flight to go on.
            var with = _game.Look().GetPixels();
            body.ForEach(part => part.Enabled = false);
            var without = _game.Look().GetPixels();
            body.ForEach(part => part.Enabled = true);
            return with.Zip(without).Count(pair => pair.First != pair.Second) > 5000;
        }
    }

    /// <param name="end">where the camera waits for a district that takes its time</param>
    [TestCase("WorldMainStreet", 26, "WorldClouds", 51, -5)]
    [TestCase("WorldClouds", 81, "WorldSpace", 120, -6)]
    [TestCase("WorldSpace", 439, "WorldClouds", 109, -5)]
    [TestCase("WorldClouds", 46, "WorldMainStreet", 38, 0)]
    [TestCase("WorldMainStreet", 0, "WorldCave", -10, -10)]
    [TestCase("WorldCave", -23, "WorldMainStreet", -5, -10)]
    public void NoDistrictComesOrGoesInView(string from, float height, string to, float end, float depth)
    {
        var world = _game.StartInWorld(District.Named(from)!, x: -13.75f);
        world.SetCameraPosition(world.CameraPosition with { Y = height });
        var shares = new List<float>();
        // The listener measures the old district at the moment it is told to go, and the call
        // further down measures the new one after it has loaded. Together that makes the two
        // shares expected at the end.
        Signal.AddListener(SignalType.WorldUnloadScene, AddShare);
        _game.Until(() => WorldDistricts.SceneLoaded(to), 12);
        // The camera may not have passed the waiting place before the district was there. From 26
        // to 51 it may have moved by at most 25.
        Assert.That(MathF.Abs(world.CameraPosition.Y - height), Is.LessThanOrEqualTo(MathF.Abs(end - height)), "it has waited");
        // Puts the camera exactly where it would wait, from where the new district is most likely
        // to be seen popping up.
        world.SetCameraPosition(new(world.CameraPosition.X, end, depth));
        AddShare(to);
        Assert.That(shares, Has.Count.EqualTo(2).And.All.LessThan(0.005f));

        void AddShare(string district)
        {
            // Only things that are enabled are collected, so switching them on again does not
            // reveal something that was hidden before.
            var things = SceneTree.Current.FindAll<Drawable>()
                .Where(thing => thing.Enabled && thing.Node.Scene.Name == district).ToList();
            // During a flight, a large picture is soft at first sight.
            _game.Look();
            var with = _game.Look().GetPixels();
            things.ForEach(thing => thing.Enabled = false);
            var without = _game.Look().GetPixels();
            things.ForEach(thing => thing.Enabled = true);
            // The share of the picture that the district fills, from 0 to 1. The limit of 0.005 is
            // half a percent of the pixels.
            shares.Add(with.Zip(without).Count(pair => pair.First != pair.Second) / (float)with.Length);
        }
    }

    [TestCase("WorldCave", 2)]
    [TestCase("WorldCave", 13.8f, TestName = "A pet that stands on the dance floor is picked up")]
    [TestCase("WorldClouds", 31)]
    [TestCase("WorldSpace", 4)]
    [TestCase("WorldMainStreet", 18)]
    [TestCase("WorldNeighborhood", 20)]
    public void NoHouseHidesWhatIsCarried(string district, float x)
    {
        var world = _game.StartInWorld(District.Named(district)!, x);
        var pet = world.Characters[0];
        // Five below the camera, so the pet starts in the picture and the finger can take hold of
        // it.
        pet.PutAt(new(x, world.CameraPosition.Y - 5, 1));
        HoldUp(pet.Node, height: 0.6f);
        _game.Advance(1);
        Assert.That(pet.IsDragging);
        // The line runs from the camera to a point one above the pet's origin. The pet's own parts
        // are left out, or they would count as covering it.
        Assert.That(Renderer.Current.IsCovered(
            world.CameraPosition, pet.Node.Position + Vector3.UnitY, node => !node.IsBelow(pet.Node)), Is.False);
    }

    [TestCase("WorldNeighborhood", 103, "Basketball", TestName = "A ball is held up above the hoop")]
    [TestCase("WorldNeighborhood", 103, null, TestName = "So is a pet")]
    [TestCase("WorldCave", 19, "Drum", TestName = "A toy is held up towards the way out of the cave")]
    public void HeldUpWhereItHasToStay(string district, float x, string? toy)
    {
        var world = _game.StartInWorld(District.Named(district)!, x);
        // No toy name means that a pet is held instead. It is put near the height of this
        // district, which lies some 2000 below the street.
        if (toy == null)
            world.Characters[0].PutAt(new(x, -2005, 1));
        var thing = toy == null ? world.Characters[0].DragEnvObject! : HeadlessGame.Find(toy)!.Get<EnvObject>();
        // The thing is held at 0.97 of the height, the same grip that starts a flight elsewhere.
        // Here the district must stay and the thing must remain in the hand.
        HoldUp(thing.MoveTarget);
        _game.Advance(6);
        // Single throws if no district or more than one is loaded, so this also rules out a flight
        // that is half done.
        Assert.That((Present.Single(), thing.IsDragging), Is.EqualTo((district, true)));
        Assert.That(HeightInView(thing.MoveTarget.Position), Is.InRange(0, 0.9f));
        Assert.That(HeightInView(thing.ShadowManager!.Target), Is.Positive, "the place where it will land is seen too");
    }

    [Test]
    public void TheTrainIsPushedAlongAndTakesTheCameraToTheEndOfTheStreet()
    {
        var world = _game.StartInWorld(District.MainStreet, x: 80);
        var train = world.TrainController;
        // A train that moves by itself would slip from under the grip, whose screen position is
        // worked out only once.
        train.StopTrain(immediate: true);
        train.TrainPositioner.Distance = 40;
        _game.Step(2);
        var grip = world.EnvCam.WorldToScreen(train.TrainPositioner.Node.Position + Vector3.UnitY * 2).AsVector2();
        _game.Touch(TouchPhase.Began, grip);
        // The finger moves right in 60 small steps and ends at almost twice its first distance
        // from the left edge, 1 + 60/64 or about 1.94 times.
        for (var i = 1; i <= 60; i++)
            _game.Touch(TouchPhase.Moved, grip with { X = grip.X * (1 + i / 64f) });

        _game.Advance(4);
        Assert.That((train.IsDragging, world.CameraPosition.X),
            Is.EqualTo((true, 93f)).Using<float>((a, b) => MathF.Abs(a - b) < 0.5f));
        Assert.That(Fingers.IsOnScreen(train.TrainPositioner.Node));
        _game.Touch(TouchPhase.Ended, grip);
        _game.Advance(3);
        Assert.That(world.CameraPosition.Z, Is.EqualTo(District.ViewDepth).Within(0.1f));
    }

    [Test]
    public void TheViewStaysWhereItIsWhenTheWindowChangesItsSize()
    {
        var world = _game.StartInWorld(District.Named("WorldNeighborhood")!);
        _game.Advance(2);
        var place = world.CameraPosition;
        _game.App.Get<Screen>().Resize(1300, 800);
        _game.Advance(2);
        Assert.That(Vector3.Distance(world.CameraPosition, place), Is.LessThan(0.1f));
    }

    [TestCase(5, 0)]
    [TestCase(-8.5f, 0.5f)]
    [TestCase(-35, 1)]
    public void TheLightTurnsIntoThatOfTheCaveOnTheWayDown(float y, float share)
    {
        var world = _game.StartInWorld(District.MainStreet);
        // The hold keeps the camera from travelling on, so the light is judged at the height
        // given. It lasts until the test returns.
        using var hold = world.HoldCamera();
        _game.LookAt(new(-13.75f, y, -15));
        // Share 0 is the light of the street and 1 that of the cave. At -8.5 the strength must lie
        // halfway between the two.
        var expected = float.Lerp(world.DefaultLightingSettings.Intensity1, world.CaveLightingSettings.Intensity1, share);
        Assert.That(world.DirectionalLight1.Strength, Is.EqualTo(expected).Within(0.001f));
    }

    [TestCase(480, "WorldSpace")]
    [TestCase(57, "WorldClouds")]
    [TestCase(0, "WorldMainStreet")]
    [TestCase(-40, "WorldCave")]
    [TestCase(-2005, "WorldNeighborhood")]
    public void AThingOfTheBaseSceneIsInTheDistrictAtItsHeight(float y, string district)
    {
        var world = _game.StartInWorld(District.MainStreet);
        // The thing hangs below the world's own node and belongs to no district scene, so its
        // height has to decide, even for districts that are not loaded.
        Assert.That(world.GetWorldSceneNameForObject(new Node("Thing", world.Node) { Position = new(0, y, 0) }),
            Is.EqualTo(district));
    }

    /// <summary>
    /// 0 is the lower edge of the picture and 1 the upper one; values outside that range are out of
    /// view.
    /// </summary>
    private static float HeightInView(Vector3 place) => World.EnvCam.WorldToViewport(place).Y;

    /// <summary>
    /// Grips a thing half a unit above its origin and draws it to the middle of the screen at the
    /// given share of its height. The touch is not ended: a caller that wants to let go must send
    /// the end itself, for which the final finger position is returned.
    /// </summary>
    private Vector2 HoldUp(Node thing, float height = 0.97f)
    {
        // A step first, so that a thing that has just been put somewhere is drawn and can be
        // touched there.
        _game.Step();
        var from = World.EnvCam.WorldToScreen(thing.Position + Vector3.UnitY * 0.5f).AsVector2();
        var top = _game.App.Get<Screen>().Size * new Vector2(0.5f, height);
        _game.Touch(TouchPhase.Began, from);
        // Twenty small moves make it a drag rather than a jump; the last has the share 20/20 and
        // lands exactly on the goal.
        for (var i = 1; i <= 20; i++)
            _game.Touch(TouchPhase.Moved, Vector2.Lerp(from, top, i / 20f));

        return top;
    }
}
