/*
 * Plays through the camera view of the garden as a child would: plants are taken from a tray,
 * moved, scaled and removed, pets appear, photos are saved and the visit is rewarded. Visit opens
 * the room and Leave closes it; in between, gestures go in through Play or the world-space helpers
 * Tap and Drag, and Play.Advance lets time pass so that animations and placement settle before a
 * check. Garden.Plants, which maps a plant to the anchor that holds it, is the state that many of
 * the checks read. Permissions and a blocked folder are prepared before Visit.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Input;
using Pelmora.Engine.Interface.Pointers;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;
using Pelmora.GardenAr;
using Pelmora.GardenAr.CameraView;
using Pelmora.GardenAr.Tracking;

namespace Pelmora.Tests.GardenAr.CameraView;

public sealed class CameraViewTests : CameraViewVisit
{
    [Test]
    public void APlantIsPlacedMovedTurnedScaledAndRemoved()
    {
        Visit();
        // The thumb stays down for the whole test, so the gestures below have to work with an
        // extra finger at the edge of the screen.
        Play.RestThumb(0.02f, 0.3f);
        Play.Tap("OpenTray");
        Play.Advance(1.5f);
        var offered = NodeOf("Tray").Get<ARGardeningTray>().Plants;
        Assert.That(offered, Has.Count.EqualTo(3), "a child without a garden gets a few plants");
        Play.Tap(offered[0].Node);
        Play.Advance(2);
        Assert.That((Plant.Data!.PlantType, Plant.IsAdult, Plant.Scale), Is.EqualTo((GardeningSeedType.Cactus, true, 2.5f)));
        Assert.That(Plant.Node.Position.Y, Is.EqualTo(TableHeight).Within(0.01), "the child looks at the table");

        var place = Plant.Node.Position;
        // The tap also chooses the plant, which is how the zoom below finds its target: 2.5 * 1.4
        // = 3.5.
        Tap(Plant);
        Assert.That(Vector3.Distance(Plant.Node.Position, place), Is.LessThan(0.02), "a tap alone does not move it");
        var turned = Plant.Rotation;
        InputState.Current.FeedZoom(1.4f);
        Play.Advance(1);
        // The first of the two fingers has to meet the plant.
        var (x, y) = OnScreen(Plant);
        Play.Twist(x - 0.049f, y, 40);
        Play.Advance(0.5f);
        Assert.That(Plant.Scale, Is.EqualTo(3.5f).Within(0.3));
        // The range allows for the wrap at 360: a turn from 10 back by 40 degrees reads 330, a
        // difference of 320.
        Assert.That(MathF.Abs(Plant.Rotation - turned), Is.InRange(30, 330));

        var foot = Plant.Node.Position;
        // Both points are raised by 0.2, so the finger holds the pot above its foot, and the foot
        // is aimed at a spot on the floor.
        Drag(1, foot + new Vector3(0, 0.2f, 0), new Vector3(0.6f, 0.2f, -0.8f));
        Play.Advance(0.5f);
        Assert.That(Plant.Node.Position.Y, Is.Zero.Within(0.01), "it came down to the floor");
        Assert.That(Garden.Plants[Plant].Exists(), Is.True);

        Tap(Plant);
        Play.Tap("Remove");
        Play.Advance(1.5f);
        Assert.That((Garden.Plants.Count, NodeOf("RemoveButton").IsActive), Is.EqualTo((0, false)));
        Assert.That(Heard,
            Does.Contain("AR_Tray_Open").And.Contain("AR_Tray_Close").And.Contain("Gardening_Removing_Plant_Room"));
    }

    [Test]
    public void EveryPlantFindsRoomWhereverTheChildLooks()
    {
        Visit();
        for (var i = 0; i < 3; i++)
            TakeFromTray();
        var places = Garden.Plants.Keys.Select(plant => plant.Node.Position).ToArray();
        Assert.That(places, Has.All.Matches<Vector3>(place => MathF.Abs(place.X) < 0.85f
            && MathF.Abs(place.Y - TableHeight) < 0.01f), "none hangs over the edge");
        Assert.That(LeastDistance(), Is.GreaterThan(0.65));
        Assert.That(OnScreen(Garden.Plants.Keys.ElementAt(1)).X, Is.LessThan(0.4), "the second one leaves the bear his room");

        // Chooses the first plant so that its bin is showing when the next plant arrives; the new
        // plant has to dismiss it.
        Tap(Garden.Plants.Keys.First());
        Assert.That(NodeOf("RemoveButton").IsActive, Is.True);
        LookTo(90);
        TakeFromTray();
        var last = Garden.Plants.Keys.Last();
        Assert.That(Garden.Plants, Has.Count.EqualTo(4));
        Assert.That(OnScreen(last).X, Is.EqualTo(0.5f).Within(0.05), "it stands before the child");
        // Above 0.9 means that the two directions differ by less than about 26 degrees.
        Assert.That(Vector3.Dot(last.Node.Forward, Camera.Main!.Node.Forward), Is.GreaterThan(0.9), "and does not turn its back");
        Assert.That(NodeOf("RemoveButton").IsActive, Is.False, "it would take out the new plant, far from where it is");
    }

    [Test]
    public void OnAFullTableNoPotSwallowsAnother()
    {
        Visit();
        for (var i = 0; i < 7; i++)
            TakeFromTray();
        // Seven plants may stand closer than the 0.65 asked for with three, but still apart.
        Assert.That(LeastDistance(), Is.GreaterThan(0.3));
    }

    /// <summary>
    /// Checks after every plant, not just at the end, that the newest one is in view. The tolerance
    /// holds for both numbers: x from 0.1 to 0.9 and y from 0.2 to 1.
    /// </summary>
    [TestCase(0, TestName = "On a full table, each new plant is seen")]
    [TestCase(45, TestName = "So it is on the floor beside the table")]
    public void EachNewPlantIsSeen(float yaw)
    {
        Visit();
        LookTo(yaw);
        for (var i = 0; i < 6; i++)
        {
            TakeFromTray();
            var (x, y) = OnScreen(Garden.Plants.Keys.Last());
            Assert.That((x, y), Is.EqualTo((0.5f, 0.6f)).Within(0.4f), $"plant {i}");
        }
    }

    [Test]
    public void WhoLooksAtTheWallGetsItsPlantToo()
    {
        Visit();
        // Twelve directions, 30 degrees apart. The plant is removed in each round, and the wait
        // lets it go, so that the count of one refers to the current direction.
        for (var yaw = 0; yaw < 360; yaw += 30)
        {
            Camera.Main!.Node.LocalAngles = new(-5, yaw, 0);
            TakeFromTray();
            Assert.That(Garden.Plants, Has.Count.EqualTo(1), $"at {yaw} degrees");
            Tap(Plant);
            Play.Tap("Remove");
            Play.Advance(1.5f);
        }
    }

    [TestCase(false, TestName = "A plant that is put on another steps aside")]
    [TestCase(true, TestName = "A pet that is put on a plant steps aside")]
    public void NothingMelts(bool isPet)
    {
        Visit();
        TakeFromTray();
        // Kept before a second plant is taken, since this one is the target that the other is
        // dropped on.
        var there = Plant;
        // Typed as Component because either the pet or a plant is dragged by the same code below.
        Component moved = Guest;
        if (isPet)
        {
            Guest.SetPosition(new(0.6f, TableHeight, -2.1f), isUserPlaced: true);
            Guest.SetVisible(true);
        }
        else
        {
            TakeFromTray();
            moved = Garden.Plants.Keys.Last();
        }

        Drag(1, moved.Node.Position + new Vector3(0, 0.2f, 0), there.Node.Position + new Vector3(0, 0.2f, 0));
        Play.Advance(0.5f);
        // The lower bound proves that the moved one stepped aside, the upper one that it stayed
        // close to where it was dropped.
        Assert.That(Vector3.Distance(moved.Node.Position, there.Node.Position), Is.InRange(isPet ? 0.6f : 0.68f, 1.2f));
    }

    [TestCase(false, 1, TestName = "A plant at the end of the table stands on it with its ring")]
    [TestCase(false, 1.5f, TestName = "A plant that grows at the end of the table still stands on it")]
    [TestCase(true, 1, TestName = "A pet at the end of the table stands on it with its ring")]
    public void NothingHangsOverTheTable(bool isPet, float growth)
    {
        Visit();
        Component thing = Guest;
        if (isPet)
        {
            Guest.SetPosition(new(0, TableHeight, -2.1f), isUserPlaced: true);
            Guest.SetVisible(true);
        }
        else
        {
            TakeFromTray();
            thing = Plant;
        }

        // Aims past the end of the table, so the thing has to be held back on the way.
        Drag(1, thing.Node.Position + new Vector3(0, 0.2f, 0), new(1.1f, TableHeight + 0.2f, -2.1f));
        Play.Advance(0.5f);
        InputState.Current.FeedZoom(growth);
        Play.Advance(1);
        var ring = NodeOf("Chosen");
        // Half the sprite's width times its world scale is the radius of the ring. It is measured
        // after the zoom, so a ring that has grown counts in full.
        var reach = ring.Get<Sprite>().Size.X / 2 * ring.WorldScale.X;
        Vector3[] ends = [new(reach, 0, 0), new(-reach, 0, 0), new(0, 0, reach), new(0, 0, -reach)];
        Assert.That(ring.Position.X + reach, Is.GreaterThan(1), "it went as far as it could");
        // The foot alone could be on the table while the ring sticks out, so the four outermost
        // points of the ring are tested against the table's plane.
        Assert.That(ends, Has.All.Matches<Vector3>(end => NodeOf("TableTop").Get<ARPlane>().Contains(ring.Position + end)));
    }

    [Test]
    public void AFingerThatCarriesAPlantIsNoPartOfAPinch()
    {
        Visit();
        TakeFromTray();
        var foot = Plant.Node.Position + new Vector3(0, 0.2f, 0);
        var (size, start) = (Plant.Scale, Camera.Main!.WorldToScreen(foot).AsVector2());
        // Finger 1 takes the plant and ends 60 pixels to the right. Finger 2 then goes from 120 to
        // 360, so the gap between them grows from 60 to 300, which would be a fivefold pinch if
        // the carrying finger counted.
        Play.Touch(TouchPhase.Began, start, finger: 1, steps: 12);
        Play.Touch(TouchPhase.Moved, start + new Vector2(60, 0), finger: 1, steps: 12);
        Play.Touch(TouchPhase.Began, start + new Vector2(120, 0), finger: 2, steps: 12);
        Play.Touch(TouchPhase.Moved, start + new Vector2(360, 0), finger: 2, steps: 12);
        Assert.That(Plant.Scale, Is.EqualTo(size));
    }

    [TestCase(0.3f, TestName = "A plant that is let go under the table stands on it")]
    [TestCase(0.17f, TestName = "So does one that has hardly left the tray, and not behind the buttons")]
    public void CarriedOut(float height)
    {
        Visit();
        Play.Tap("OpenTray");
        Play.Advance(1.5f);
        // Pulls a plant up out of the open tray and lets go at the given height, in one case
        // hardly above the tray. Both have to end on the table.
        Play.Drag(0.5f, new(0.5f, 0.1f), new(0.5f, 0.15f), new(0.5f, height));
        Play.Advance(0.5f);
        Assert.That(Plant.Node.Position.Y, Is.EqualTo(TableHeight).Within(0.01));
    }

    [Test]
    public void WhoNeverLooksAroundIsShownHowAndTheRoomWaits()
    {
        Visit();
        TakeFromTray();
        // Remembered to prove two things: the hint itself does not turn the camera, and following
        // it does.
        var start = Camera.Main!.Node.LocalAngles;
        Play.Tap("OpenTray");
        Play.Advance(50);
        Assert.That(Heard, Does.Not.Contain("AR_Look_Around"), "the tray lies over the floor");
        Play.Tap("CloseTray");
        // The hint is due only once the tray no longer covers the floor, so the long wait with the
        // open tray above must not have used it up.
        Play.Until(() => Heard.Contains("AR_Look_Around"), seconds: 60);
        Play.Advance(5);
        Assert.That(Camera.Main.Node.LocalAngles, Is.EqualTo(start));
        Play.DoAsShown();
        // Angles.Difference takes the short way round, so a turn across 0 degrees is not mistaken
        // for a large one.
        Assert.That(MathF.Abs(Angles.Difference(start.Y, Camera.Main.Node.LocalAngles.Y)), Is.GreaterThan(10));
        Play.Advance(60);
        Leave();
        Visit();
        Play.Advance(60);
        // Counted over both visits: once the child has followed the hint, it is not given again,
        // not even after coming back.
        Assert.That(Play.Sounds.Count(sound => sound == "AR_Look_Around"), Is.EqualTo(1));
    }

    [Test]
    public void TheBinStaysUntilSomethingElseIsTouched()
    {
        Visit();
        TakeFromTray();
        Tap(Plant);
        Play.Advance(6);
        Assert.That(NodeOf("RemoveButton").IsActive, Is.True);
        // Touches a spot away from the plant, which ends the choice and takes the bin with it.
        Play.Tap(0.2f, 0.25f);
        Play.Advance(0.1f);
        Assert.That(NodeOf("RemoveButton").IsActive, Is.False);
    }

    [Test]
    public void AFirstPinchMakesAPlantLarger()
    {
        Visit();
        TakeFromTray();
        var (x, y) = OnScreen(Plant);
        // No tap comes first, so the pinch has to choose the plant by itself: 2.5 * 1.4 = 3.5.
        Play.Pinch(x, y, 1.4f);
        Assert.That(Plant.Scale, Is.EqualTo(3.5f).Within(0.3));
    }

    /// <summary>
    /// Drags the plant to the right or left edge on screens of different shapes, where its bin
    /// comes close to the other buttons. The bin must still receive the tap.
    /// </summary>
    [TestCase(1024, 768, 0.97f, 0.4f)]
    [TestCase(1280, 800, 0.97f, 0.12f)]
    [TestCase(1680, 720, 0.03f, 0.4f)]
    public void ThePlantAtTheEdgeCanBeTakenOut(int width, int height, float x, float y)
    {
        Play.App.Get<Screen>().Resize(width, height);
        Visit();
        TakeFromTray();
        var (fromX, fromY) = OnScreen(Plant);
        Play.Drag(1, new(fromX, fromY), new(x, y));
        Play.Advance(1);
        Play.Tap("Remove");
        Play.Advance(1.5f);
        Assert.That(Garden.Plants, Is.Empty, "no other button lies on its bin");
    }

    [Test]
    public void TheBinOfALargePlantStaysOnTheScreen()
    {
        Visit();
        TakeFromTray();
        Tap(Plant);
        // Set directly, past what the gestures in these tests reach. The short wait lets the bin
        // follow the new size before it is tapped.
        Plant.Scale = 10;
        Play.Advance(0.2f);
        Play.Tap("Remove");
        Play.Advance(1.5f);
        Assert.That(Garden.Plants, Is.Empty);
    }

    [Test]
    public void APetTurnsUpWhenNobodyLooks()
    {
        Visit();
        Play.Advance(4);
        Assert.That(Guest.IsVisible, Is.False);
        // The pet does not appear while the child keeps looking at its place; turning away gives
        // it the chance, and turning to 180 brings it into view.
        LookTo(0);
        Play.Advance(3);
        Assert.That((Guest.IsVisible, Guest.Node.Position.Y), Is.EqualTo((true, TableHeight)));
        LookTo(180);
        Tap(Guest);
        // A point a little to the side of the pet's middle and 0.35 above its foot. What the
        // pointer finds there must belong to the room and not to the interface.
        var cheek = Guest.Node.Position + Camera.Main!.Node.Right * 0.1f + Vector3.UnitY * 0.35f;
        Assert.That(PointerRouter.Current.Find(Camera.Main.WorldToScreen(cheek).AsVector2()), Is.Not.Null
            .And.Property("IsInterface").False, "its bin does not hide its face");
        // A ninefold zoom ends at exactly 4, which is the limit for the pet.
        InputState.Current.FeedZoom(9);
        Play.Advance(1);
        Assert.That(Guest.Scale, Is.EqualTo(4));
        // Looks away again for longer than the pet needed to turn up, to show that it neither
        // vanishes nor loses its size.
        LookTo(0);
        Play.Advance(8);
        Assert.That((Guest.IsVisible, Guest.Scale), Is.EqualTo((true, 4)), "it stays where the child has put it");
    }

    [Test]
    public void WithoutAPlaceNothingFloats()
    {
        Visit();
        // Switches off the found surfaces after Visit, so that neither pets nor plants have
        // anything to stand on.
        foreach (var plane in NodeOf("Found").FindAll<ARPlane>())
            plane.Enabled = false;
        var tray = NodeOf("Tray").Get<ARGardeningTray>();
        Place.PetController.SpawnPets();
        Play.Advance(4);
        LookTo(0);
        Play.Advance(3);
        Assert.That(Place.PetController.Pets[1].IsVisible, Is.False);

        Play.Tap("OpenTray");
        Play.Advance(1.5f);
        Play.Tap(tray.Plants[0].Node);
        Play.Advance(1.5f);
        // The tray has closed after the tap and is opened again, since dragging a plant out is a
        // second way that must not leave one floating.
        Play.Tap("OpenTray");
        Play.Advance(1.5f);
        Play.Drag(1, new(0.5f, 0.2f), new(0.5f, 0.7f));
        Play.Advance(1.5f);
        Assert.That((Garden.Plants.Count, tray.Node.IsActive), Is.EqualTo((0, false)));
    }

    [TestCase(0, false)]
    [TestCase(9, true)]
    public void TheTrayGrowsWithItsPlantsUntilItFillsTheWindow(int more, bool fillsWindow)
    {
        Visit();
        Play.Advance(0.1f);
        var tray = OfferMore(more);
        Play.Tap("OpenTray");
        Play.Advance(1.5f);

        var (ground, window) = (tray.Ground.UseBox().Size.X, App.Current.Get<Screen>().Width);
        // The ground is what can be seen of the tray and Tray is its content. With few plants the
        // ground stays narrower than the window; with many it reaches the full width and the
        // content is wider still.
        Assert.That((ground < window, tray.Tray.UseBox().Size.X > ground), Is.EqualTo((!fillsWindow, fillsWindow)));
    }

    [Test]
    public void TheWayBackFirstClosesTheTray()
    {
        Visit();
        TakeFromTray();
        Play.Tap("OpenTray");
        Play.Advance(1.5f);
        Play.Press("Escape");
        Play.Advance(1.5f);
        Assert.That((NodeOf("Tray").IsActive, Garden.Plants.Count), Is.EqualTo((false, 1)));
        Play.Press("Escape");
        Play.Advance(0.1f);
        // The first Escape was used up by the tray and left the plant alone; after the second the
        // location manager is busy with the way out.
        Assert.That(Managers.LocationManager.IsReady, Is.False);
    }

    /// <summary>
    /// Photos are 720 high and as wide as the screen's shape asks, up to 4:3. 750 by 1000 gives 720
    /// * 0.75 = 540, while 1920 by 1080 would give 1280 and is held at 960.
    /// </summary>
    [TestCase(1920, 1080, 960)]
    [TestCase(1024, 768, 960)]
    [TestCase(750, 1000, 540)]
    public void EveryPhotoIsKept(int screenWidth, int screenHeight, int width)
    {
        Play.Permissions.Known[AndroidPermissions.WriteExternalStorage] = PermissionAnswer.Granted;
        Visit();
        Play.App.Get<Screen>().Resize(screenWidth, screenHeight);
        Play.Advance(0.2f);
        TakePhoto();
        var photo = NodeOf("Photo").Get<ARPhotoController>().PhotoImage.Picture!.Texture;
        Assert.That((photo.Width, photo.Height), Is.EqualTo((width, 720)));
        Play.Tap("SavePicture");
        Play.Advance(0.5f);
        // One tap has to leave a file in both folders and close the photo.
        Assert.That((FilesIn("Photos", "Captures").Length, FilesIn("Pictures").Length, NodeOf("Photo").IsActive),
            Is.EqualTo((1, 1, false)));
    }

    [Test]
    public void TheEscapeKeyLeadsAwayFromAPhoto()
    {
        Visit();
        TakePhoto();
        Play.Press("Escape");
        Play.Step();
        Assert.That(NodeOf("Photo").IsActive, Is.False);
    }

    [Test]
    public void AFolderThatTakesNoPhotoIsTold()
    {
        Play.Permissions.Known[AndroidPermissions.WriteExternalStorage] = PermissionAnswer.Granted;
        // A file takes the place of the pictures folder, so the folder cannot be made and saving
        // fails.
        File.WriteAllText(Play.Device.PicturesFolder, "in the way");
        Visit();
        TakePhoto();
        Play.Tap("SavePicture");
        Play.ExpectWarning("is not saved");
        Play.Advance(1);
        Assert.That(Managers.DialogManager.IsActiveUI("GenericMessageDialog"), Is.True);
        Assert.That(Heard, Does.Not.Contain("General_ObjectiveComplete"));
        // Leaves while the message is still open, to show that it does not keep the navigation
        // switched off.
        Leave();
        Assert.That(Managers.DialogManager.GetDialog("NavigationDialog")!.Node.IsSwitchedOn, Is.True,
            "the next screen has its way back");
    }

    /// <summary>
    /// The reward is settled on leaving, so the sounds and the dust are read after Leave. Of the
    /// dust text it only matters whether it is empty: if not, one payment of half the medium amount
    /// is expected, give or take 1 for rounding.
    /// </summary>
    [TestCase(10, false, "", TestName = "A short look pays nothing")]
    [TestCase(60, true, "half", TestName = "A minute pays half, and a touch is praised")]
    public void Reward(float seconds, bool touches, string dust)
    {
        Visit();
        if (touches)
            Play.Tap(0.5f, 0.9f);
        Play.Advance(seconds);
        Leave();
        var half = Managers.RewardManager.GetAmountForSize(CreativityRewardSize.Medium) / 2;
        Assert.That(Dust, dust.Length == 0 ? Is.Empty : Has.One.EqualTo(half).Within(1));
        Assert.That(Play.Sounds.Contains("Coloring_Finished"), Is.EqualTo(touches));
        Assert.That(Completed, Is.Empty);
    }

    [Test]
    public void PlantsComeBackWithTheRoomTheyStoodIn()
    {
        Visit();
        var map = Place.WorldMapController;
        var plant = new GardeningPlantData();
        plant.Randomize(isSprout: false, GardeningSeedType.Pine, index: 1);
        Garden.ClickNewPlant(plant);
        // Saving the map is what writes the plants down, together with the two ids of their
        // anchors.
        map.OnMapSavedCallback.Tell();
        var stored = SaveUtil.AR.Plants.Single();
        var anchor = map.GetAnchor(stored.TrackableSubId1, stored.TrackableSubId2);
        // Both ids have to match: with the second one raised by 1 no anchor is found.
        Assert.That((anchor, map.GetAnchor(stored.TrackableSubId1, stored.TrackableSubId2 + 1)),
            Is.EqualTo((Garden.Plants[Plant], (ARAnchor?)null)));

        // A disabled anchor stands for a place that is not recognised. The loaded plant waits for
        // it, then appears beside the one that never left, which makes two with the same id.
        anchor!.Enabled = false;
        map.OnMapLoadedCallback.Tell();
        Play.Advance(0.5f);
        Assert.That(Garden.Plants, Has.Count.EqualTo(1), "its place is not recognised yet");
        anchor.Enabled = true;
        Play.Advance(0.5f);
        var back = Garden.Plants.Keys.Last();
        Assert.That((Garden.Plants.Count, back.Data!.Id, back.Scale, back.Node.Parent),
            Is.EqualTo((2, plant.Id, 2.5f, anchor.Node)));
    }

    [Test]
    public void TheSessionTracksOnlyDuringTheVisitAndLightsWhatItKnows()
    {
        Visit();
        Assert.That(ARSession.Current.State, Is.EqualTo(ARSessionState.SessionTracking));
        var camera = NodeOf("Found").Get<ARCameraManager>();
        var light = NodeOf("Sun").Get<Light>();
        var before = light.Temperature;
        camera.Enabled = false;
        // The estimate carries a brightness and no colour temperature, so the strength becomes 0.4
        // and the temperature has to keep its old value.
        camera.FrameReceived.Tell(new ARLightEstimation(AverageBrightness: 0.4f));
        Assert.That((light.Strength, light.Temperature), Is.EqualTo((0.4f, before)));
        Leave();
        Assert.That((ARSession.Current.State, Managers.ARManager.IsARAvailable), Is.EqualTo((ARSessionState.Ready, true)));
    }

    private static float LeastDistance()
    {
        var places = Garden.Plants.Keys.Select(plant => plant.Node.Position).ToArray();
        // Takes for each plant the distance to its nearest neighbour, and of these the smallest.
        // It needs at least two plants that stand apart, as Min throws on an empty sequence.
        return places.Min(one => places.Where(other => other != one).Min(other => Vector3.Distance(one, other)));
    }

    private void TakePhoto()
    {
        Play.Tap("TakePicture");
        // The wait covers the time until the photo is shown, so callers can use its buttons at
        // once.
        Play.Advance(1.5f);
    }
}
