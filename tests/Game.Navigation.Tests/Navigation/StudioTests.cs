/*
 * Plays through the studio, its hall and its rooms, and checks colours, ways in and out, things
 * that move and how the rooms fit the window. Each test gets its own small headless game from
 * Open, and Close disposes of it. A test begins with Start, which waits in Arrive until the room
 * can be used; then it moves the camera with LookAt, taps signs with TapSignOf or changes rooms
 * with GoTo. Map, CameraX and Wall read the current scene at each call, so after a change of rooms
 * they speak of the new one.
 */
using System.Numerics;
using Pelmora.Activities;
using Pelmora.Coloring.Hub;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Interface;
using Pelmora.Engine.Physics;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Tests.Navigation;

public sealed class StudioTests
{
    private HeadlessGame _game = null!;

    private static EnvironmentMap Map => EnvironmentMap.Current!;
    private static float CameraX => Map.EnvCam.Node.Position.X;
    /// <summary>
    /// Reads the first colour of the room's gradient, and throws unless the scene has exactly one
    /// GradientRoom. As hex, colours that differ by less than a written digit count as equal.
    /// </summary>
    private static string Wall => SceneTree.Current.FindAll<GradientRoom>().Single().GradPoints[0].Point[0].Color.ToHex();

    [SetUp]
    public void Open() => _game = new(320, 200);

    [TearDown]
    public void Close() => _game.Dispose();

    /// <summary>
    /// The camera visits the places of way in turn, and only the wall after the last is checked.
    /// The share says how far it has gone from the left colour to the right: at 1.25, coming back
    /// from 2, it is three quarters of the way from Coloring to Pets.
    /// </summary>
    [TestCase(new[] { 0.5f }, GameSection.COLORING, GameSection.PETS, 0,
        TestName = "A passage begins with the colours of its left station")]
    [TestCase(new[] { 1, 2, 1.25f }, GameSection.COLORING, GameSection.PETS, 0.75f, TestName = "The way back fades back")]
    [TestCase(new[] { 6f }, GameSection.LEARNING, GameSection.LEARNING, 0, TestName = "A leap to a station shows its colours")]
    [TestCase(new[] { 8, 3f }, GameSection.PETS, GameSection.LAB, 0.5f,
        TestName = "A leap into a passage blends its two stations")]
    [TestCase(new[] { 8, 11f }, GameSection.ARCADE, GameSection.ARCADE, 0, TestName = "Beyond the last station nothing changes")]
    public void TheHallWearsTheColoursOfWhereTheCameraIs(float[] way, GameSection left, GameSection right, float share)
    {
        Start("ActivityMap");
        foreach (var x in way)
            LookAt(x);
        Assert.That(Wall, Is.EqualTo(Color.Lerp(WallOf(left), WallOf(right), share).ToHex()));
    }

    [Test]
    public void OnlyTheFirstStationCountsAndTheHallOpensThereAgain()
    {
        Start("ActivityMap");
        LookAt(3.1f);
        TapSignOf("Lab");
        _game.Advance(0.1f);
        // Comes a tenth of a second after the first tap and must change neither the room nor the
        // section.
        TapSignOf("Pets");
        Arrive("LabMap");
        Assert.That((Managers.Game.CurrentGameSection, CameraX), Is.EqualTo((GameSection.LAB, 9.6f)));

        Managers.LocationManager.GoBack();
        // Arrive would wait too long for this check. The wait ends as soon as the hall is there
        // and its wall is no longer plain white, and by then the colour must already be that of
        // the Lab.
        _game.Until(
            () => Managers.LocationManager.CurrentLocation is ActivityMapLocation { IsInactive: false } && Wall != "FFFFFFFF");
        Assert.That(Wall, Is.EqualTo(WallOf(GameSection.LAB).ToHex()), "before the camera has arrived");
        Arrive("ActivityMap");
        // The hall was left at 3.1, but it opens at 4, where the station stands that was taken.
        Assert.That(CameraX, Is.EqualTo(4).Within(0.01f));
    }

    [Test]
    public void ARoomOpensWhereItWasLeftAndNotWhereAnotherWas()
    {
        Start("ColoringMap");
        LookAt(-7);
        TapSignOf("Tracing");
        Arrive("TracingBrowser");
        Assert.That(_game.Sounds, Has.One.EqualTo("ActivitySound_Tracing"));
        GoTo("ColoringMap");
        // The room was left at -7 and opens at -8: the station that was tapped decides, not the
        // camera's last place.
        Assert.That(CameraX, Is.EqualTo(-8).Within(0.01f));

        GoTo("ArcadeMap");
        GoTo("LearningMap");
        // The place remembered for the colouring room must not carry over, so the school opens at
        // a place of its own.
        Assert.That(CameraX, Is.EqualTo(2));
    }

    [TestCase("LabMap", 7.6f, "ColorPop", "ColorPopGame")]
    [TestCase("ColoringMap", 4, "Glow", "GlowBrowser")]
    [TestCase("LearningMap", -4, "Shapes", "ShapesGame")]
    [TestCase("LearningMap", -6, "Stickers", "QuestScene")]
    public void TheWayBackFromAStationLeadsToIt(string room, float x, string station, string location)
    {
        Start(room);
        LookAt(x);
        TapSignOf(station);
        Arrive(location);
        Managers.LocationManager.GoBack();
        Arrive(room);
        // The camera comes back to the station and not to the exact spot it left, so up to 1 of
        // difference is allowed.
        Assert.That(CameraX, Is.EqualTo(x).Within(1));
    }

    [Test]
    public void TheWayBackFromBeyondAStationLeadsToItsRoom()
    {
        Start("LabMap");
        GoTo("Gardening");
        // Goes on from the station to a second place. One step back from there must pass over
        // Gardening and end in the room.
        Managers.LocationManager.GetCurrentLocation<ActivityLocation>()!.LeaveTo("ARActivityScene");
        Arrive("ARActivityScene");
        Managers.LocationManager.GoBack();
        Arrive("LabMap");
    }

    [Test]
    public void TheWayBackOutOfTheStudioLeadsToTheWorld()
    {
        Start("LearningMap");
        foreach (var place in new[] { "ActivityMap", "World" })
        {
            Managers.LocationManager.GoBack();
            Arrive(place);
        }
    }

    [TestCase("ColoringMap", GameSection.COLORING)]
    [TestCase("LabMap", GameSection.LAB)]
    [TestCase("LearningMap", GameSection.LEARNING)]
    public void WhatIsNewIsMarkedInTheSectionMenuAndAtAStationOfItsRoom(string room, GameSection section)
    {
        Start(room);
        var menu = (QuickNav_Ctrl)Managers.DialogManager.GetDialog("QuickNavDialog")!;
        var option = menu.Options.Single(option => option.Section == section);
        var stations = SceneTree.Current.FindAll<NewContentBadge>().Where(badge => badge.ShowOnStart);
        // The order does not matter, but the number does: a type marked at two stations and listed
        // once in the menu fails.
        Assert.That(stations.SelectMany(badge => badge.Types), Is.EquivalentTo(option.Badge!.Types));
    }

    [Test]
    public void WhoHasHatchedAPetGoesAlongWithIt()
    {
        Start("LabMap");
        // The hatchery is entered from the lab, yet after hatching the way leads to the world and
        // not back to the room.
        Managers.LocationManager.GoTo("Hatchery");
        _game.Hatch();
        Arrive("World");
    }

    /// <summary>
    /// A number is taken as the camera's place, and anything else falls back to -2. NaN is a case
    /// of its own, because it can be parsed as a float and still is no place.
    /// </summary>
    [TestCase("6.5", 6.5f)]
    [TestCase("far", -2)]
    [TestCase("NaN", -2)]
    public void TheColouringRoomOpensWhereItIsAskedTo(string asked, float x)
    {
        Start("ActivityMap");
        Managers.LocationManager.SetDestinationData(DestinationKey.StartPos, asked);
        GoTo("ColoringMap");
        Assert.That(Map.EnvCam.Node.Position, Is.EqualTo(new Vector3(x, 1.8f, 0)));
    }

    [Test]
    public void CloudsComeAndGo()
    {
        Start("ColoringMap");
        _game.Advance(16);
        var heights = SceneTree.Current.FindAll<ColoringCloud>().OrderBy(cloud => cloud.Node.Position.X)
            .Select(cloud => cloud.Node.LocalPosition.Y);
        Assert.That(heights, Is.EqualTo([3.5f, 1.5f, 3.5f, 1.5f]), "the first has left, and a fifth has come");
        Assert.That(_game.Sounds, Has.One.EqualTo("Coloring_OnLoad"));
    }

    [Test]
    public void CloudsStayInTheSkyBehindTheWindows()
    {
        Start("ColoringMap");
        _game.Until(() => HeadlessGame.Find("LoadingScreen") is not { IsActive: true });
        Assert.That(CloudsAreSeen(), Is.True);
        // The list is finished before the first node is switched off, so the search does not run
        // while its results change. Once the doorways are gone, no cloud may be left in the
        // picture.
        foreach (var window in SceneTree.Current.FindAll<Sprite>().Where(sprite => sprite.Node.Name == "Doorway").ToList())
            window.Node.IsSwitchedOn = false;
        Assert.That(CloudsAreSeen(), Is.False);

        // Takes two pictures with no step between them, one with the clouds and one without, so a
        // difference comes from the clouds. They are switched on again for the next call.
        bool CloudsAreSeen()
        {
            var clouds = HeadlessGame.Find("Clouds")!;
            var with = _game.Look().GetPixels();
            clouds.IsSwitchedOn = false;
            var without = _game.Look().GetPixels();
            clouds.IsSwitchedOn = true;
            return !with.SequenceEqual(without);
        }
    }

    [Test]
    public void NoPetStrollsBeforeAnother()
    {
        Start("LabMap");
        // Entering the room anew lets the pets set out again. Forty visits with eight looks each
        // make 320 checks, so that rarer meetings turn up too.
        for (var visit = 0; visit < 40; visit++)
        {
            Map.Enter(null);
            for (var second = 0; second < 8; second++)
            {
                var (one, other) = (Map.Characters[0].Node.Position, Map.Characters[1].Node.Position);
                Assert.That(Staging.Gap(one, other, Map.EnvCam.Node.Position), Is.GreaterThan(0.8f));
                _game.Advance(1);
            }
        }
    }

    [Test]
    public void TheSeasonsPrintOnlyLightensARoom()
    {
        // The clock is set before the room starts, so that the room is dressed for that day.
        _game.App.Clock.SetUtc(new DateTime(2027, 12, 20, 10, 0, 0));
        Start("LabMap");
        _game.Until(() => HeadlessGame.Find("LoadingScreen") is not { IsActive: true });
        var printed = _game.Look().GetPixels();
        var room = SceneTree.Current.FindAll<GradientRoom>().Single();
        foreach (var squares in new[] { room.WallSquares, room.CurveSquares, room.FloorSquares })
        {
            foreach (var square in squares.LightSquares.Concat(squares.DarkSquares))
                square.Enabled = false;
        }

        // A difference above 1 is a value that the print makes lighter, below -1 one that it makes
        // darker. With 250 lighter values at most 24 may be darker. Without any lighter ones the
        // test fails too, so a print that is not seen does not pass.
        var change = printed.Zip(_game.Look().GetPixels(), (with, without) => with - without).ToList();
        // Now and then the edge of a model differs by a pixel.
        Assert.That(change.Count(difference => difference < -1), Is.LessThan(change.Count(difference => difference > 1) / 10));
    }

    [Test]
    public void TheCrayonStopsToWaveAndStrollsOn()
    {
        Start("ColoringMap");
        LookAt(16);
        var crayon = HeadlessGame.Find("Crayon")!.Get<Character>();
        // Waits until the crayon is walking, as a tap on one that stands would not show that it
        // stops.
        _game.Until(() => crayon.Agent!.Velocity.Length() > 0.5f, 20);
        _game.Tap("Crayon");
        _game.Step(2);
        var place = crayon.Node.Position;
        // The place must be exactly the same after a second and a half, and then the crayon has 20
        // seconds to move on.
        _game.Advance(1.5f);
        Assert.That((crayon.AnimationController.GetLastRequestedState(), crayon.Node.Position),
            Is.EqualTo(("CrayonWave", place)));
        _game.Until(() => Vector3.Distance(crayon.Node.Position, place) > 0.5f, 20);
    }

    [TestCase("LabMap", -18.7f, 17.3f)]
    [TestCase("ColoringMap", -10.7f, 22.7f)]
    public void AnOldPhoneGetsNoFilms(string room, float left, float right)
    {
        // Set before the start, so the room already finds the old phone when it loads.
        _game.Device.ApiLevel = 20;
        Start(room);
        // A room that has no node of this name passes, as does one where it is switched off.
        Assert.That(HeadlessGame.Find("Films"), Is.Null.Or.Property(nameof(Node.IsActive)).False);
        Assert.That(new[] { Map.LeftEdge.Position.X, Map.RightEdge.Position.X }, Is.EqualTo([left, right]).Within(0.01f));
    }

    [TestCase(false, "MoldMakerGame")]
    [TestCase(true, "MoldGallery")]
    public void AnEmptyCollectionLeadsToTheMoulds(bool hasCast, string location)
    {
        Start("ActivityMap");
        if (hasCast)
            SaveUtil.Trophies.AddTrophy(new());
        GoTo("LabMap");
        var lab = Managers.LocationManager.GetCurrentLocation<LabLocation>()!;
        Assert.That(lab.WaxCollectionPlusButton.IsActive, Is.EqualTo(!hasCast));

        // Only the choice is of interest here, and not the activity.
        foreach (var way in lab.Nav.NavSettings)
            way.Location = way.Location == location ? "ArcadeMap" : "LearningMap";
        // The ways were turned round just before: the expected one now leads to the arcade and the
        // others to the school. Arriving in the arcade thus proves the choice without loading the
        // activity itself.
        lab.GoToWaxCollection();
        Arrive("ArcadeMap");
        Assert.That(_game.Sounds, Does.Not.Contain("LabLobby_Intro"), "it was only about to be said");
    }

    [TestCase("ActivityMap", "Between")]
    [TestCase("LabMap", "Machines")]
    [TestCase("ArcadeMap", "Party")]
    [TestCase("ColoringMap", "Crayons")]
    [TestCase("LearningMap", "Globe")]
    [TestCase("LearningMap", "Bench")]
    public void WhatStandsBetweenTheStationsAnswersATouch(string room, string place)
    {
        Start(room);
        // The pets walk about and could catch a tap that is meant for a toy.
        HeadlessGame.Find("Pets")!.IsSwitchedOn = false;
        var toys = HeadlessGame.Find(place)!.FindAll<Touchable>();
        Assert.That(toys, Is.Not.Empty);
        foreach (var toy in toys)
        {
            // The mean of the collider centres: with two at x 1 and 3 the tap goes to 2, and the
            // camera stands at 3. A toy needs at least one collider for this.
            var middle = toy.Node.FindAll<Collider>().Aggregate(Vector3.Zero, (sum, reach) => sum + reach.Bounds.Center)
                / toy.Node.FindAll<Collider>().Count;
            LookAt(middle.X + 1);
            // Sounds heard up to here are skipped below, so a toy cannot pass by the sound of the
            // one before it.
            var before = _game.Sounds.Count();
            new Fingers(_game).Tap(Camera.Main!.WorldToScreen(middle).AsVector4().AsVector2());
            _game.Advance(0.5f);
            Assert.That(_game.Sounds.Skip(before), Has.Some.StartsWith(toy.ActivateSound.Name), $"at {middle.X}");
        }

        Assert.That(Launch.IsShowing(room));
    }

    [TestCase("LabMap", 0)]
    [TestCase("ActivityMap", 1)]
    public void TheTreasureChestAtTheTopTellsItsSecretInTheHallAlone(string room, int lines)
    {
        Start(room);
        _game.Advance(1);
        var meter = Managers.DialogManager.GetDialog<RewardFill_Ctrl>("RewardFillDialog")!;
        _game.Tap(meter.ChestRot);
        Assert.That(_game.Sounds.Count(heard => heard == "MainMenu_PlayActivities"), Is.EqualTo(lines));
    }

    [Test]
    public void AStationThatNeedsAPetShowsThePets()
    {
        Start("ArcadeMap");
        Managers.PetBuilder.AddUserPet(PetBuilder.GenerateDefaultPet(), save: false);
        TapSignOf("Dash");
        _game.Advance(3);
        var picker = Managers.DialogManager.GetDialog("PetSelectionDialog")!;
        Assert.That(picker.Node.FindInChildren<PetDisplayModule>(), Is.Not.Null);
        // Bodies without a definition are left out, so an empty one does not pass for a pet.
        Assert.That(SceneTree.Current.FindAll<PetBase>().Where(body => body.PetDef != null), Is.Not.Empty);
    }

    [Test]
    public void TheChoiceOfWhatToBuildStaysInItsRoom()
    {
        Start("LabMap");
        Managers.LocationManager.GetCurrentLocation<LabLocation>()!.GoToCrafts();
        // The dialog must have been there first, or its absence in the arcade would prove nothing.
        _game.Until(() => Launch.IsShowing("CraftableSelectionDialog"));
        GoTo("ArcadeMap");
        Assert.That(Launch.IsShowing("CraftableSelectionDialog"), Is.False);
    }

    [Test]
    public void MarblesKeepToTheirPipeAndDoNotPileUp()
    {
        Start("LabMap");
        var run = SceneTree.Current.FindAll<LabSlideBehavior>().Single();
        // Builds a new list at each call and leaves out marbles that have been destroyed, so calls
        // before and after can be compared.
        List<Node> Marbles() => [.. run.Node.Children.Where(node => node.Name == "LabMarbleBall" && node.Exists())];
        var known = Marbles();
        // The marbles known from the start are somewhere along the pipe. Only a new one has a
        // known beginning, so its place can be foretold by the time that passes.
        _game.Until(() => Marbles().Except(known).Any());
        var marble = Marbles().Except(known).Single();

        _game.Advance(1);
        var bend = new Vector3(0.7625f, 3.56f, -0.405f);
        Assert.That(Vector3.Distance(marble.LocalPosition, bend), Is.LessThan(0.05f));
        _game.Advance(6);
        Assert.That(marble.Get<Sprite>().Order, Is.EqualTo(204), "behind the pillar");
        _game.Advance(13.5f);
        // By now 20.5 seconds have passed since the marble was found. It must be gone, and six
        // others must be left.
        Assert.That((marble.Exists(), Marbles().Count), Is.EqualTo((false, 6)));
    }

    [Test]
    public void MarblesMoveWithTheRunThatIsTouched()
    {
        Start("LabMap");
        var run = SceneTree.Current.FindAll<LabSlideBehavior>().Single();
        LookAt(run.Node.Position.X);
        _game.Advance(6);
        var marble = run.Node.Children.First(node => node.Name == "LabMarbleBall");
        run.Node.Get<Touchable>().Tap(default, default);
        // The old place is renewed after each check, so a single step is measured each time: 30
        // steps in a row, none of which may move the marble by 0.1 or more.
        for (var (step, place) = (0, marble.LocalPosition); step < 30; step++, place = marble.LocalPosition)
        {
            _game.Step();
            Assert.That(Vector3.Distance(marble.LocalPosition, place), Is.LessThan(0.1f));
        }
    }

    [Test]
    public void ANewColourFlowsAlongThePipe()
    {
        Start("LabMap");
        var pipe = SceneTree.Current.FindAll<LabTubeBehavior>().First();
        var next = pipe.CycleColors[1].ToHex();
        // Stops at the moment the first piece takes the new colour. The last piece must still have
        // the old one then, which shows that the colour travels and does not change everywhere at
        // once.
        _game.Until(() => pipe.Fill[0].Color.ToHex() == next);
        Assert.That(pipe.Fill[^1].Color, Is.EqualTo(pipe.CycleColors[0]));
        _game.Advance(1.6f);
        Assert.That(pipe.Fill.Select(sprite => sprite.Color.ToHex()), Is.All.EqualTo(next));
    }

    [TestCase(1024, 768)]
    [TestCase(1280, 800)]
    [TestCase(1680, 720)]
    public void ThePipeRunsClearOfTheMenu(int width, int height)
    {
        Start("LabMap");
        _game.App.Get<Screen>().Resize(width, height);
        _game.Advance(1);
        var menu = HeadlessGame.Find("Sections/Pebble")!;
        var glass = SceneTree.Current.FindAll<LabTubeBehavior>().First().Node.Get<Sprite>();
        // The pipe lies in the world and the menu on a canvas, so both are turned into screen
        // places first. The top of the glass must stay below the lower edge of the menu.
        Assert.That(Map.EnvCam.WorldToScreen(glass.Bounds.Max).Y,
            Is.LessThan(menu.FindInParents<Canvas>()!.ScreenPoint(menu, menu.Box!.Rect.Min).Y));
    }

    [TestCase("ColoringMap")]
    [TestCase("LabMap")]
    [TestCase("ArcadeMap")]
    [TestCase("LearningMap")]
    public void SignsHangBelowTheMenu(string room)
    {
        Start(room);
        var menu = HeadlessGame.Find("Sections/Pebble")!;
        foreach (var (width, height) in new[] { (1024, 768), (1280, 800), (1680, 720) })
        {
            _game.App.Get<Screen>().Resize(width, height);
            _game.Advance(1);
            var ring = SceneTree.Current.FindAll<Sprite>().First(sprite => sprite.Node.Name == "Ring");
            // Compares the top of a sign's ring with the lower edge of the menu, both on the
            // screen, in each of the three window shapes.
            Assert.That(Map.EnvCam.WorldToScreen(ring.Bounds.Max).Y,
                Is.LessThan(menu.FindInParents<Canvas>()!.ScreenPoint(menu, menu.Box!.Rect.Min).Y), $"{width} x {height}");
        }
    }

    [TestCase("ColoringMap")]
    [TestCase("LabMap")]
    [TestCase("ArcadeMap")]
    [TestCase("LearningMap")]
    public void NoBareWallFollowsTheLastActivity(string room)
    {
        Start(room);
        _game.App.Get<Screen>().Resize(1024, 768);
        _game.Advance(1);
        // At each end of the way a sign must be near that side of the window: left of 0.32 here,
        // and right of 0.68 at the other end.
        LookAt(Map.CamLeftEdge);
        Assert.That(Signs().Min(), Is.LessThan(0.32f));
        LookAt(Map.CamRightEdge);
        Assert.That(Signs().Max(), Is.GreaterThan(0.68f));

        // A wider window shows more of the room, and not what lies beyond it.
        _game.App.Get<Screen>().Resize(1680, 720);
        _game.Advance(1);
        // The edge depends on the window's width. The camera stood at the old edge and must have
        // followed to the new one without being moved by the test.
        Assert.That(CameraX, Is.EqualTo(Map.CamRightEdge).Within(0.01f));

        IEnumerable<float> Signs() => SceneTree.Current.FindAll<Sprite>().Where(sprite => sprite.Node.Name == "Ring")
            .Select(ring => Map.EnvCam.WorldToViewport(ring.Node.Position).X);
    }

    [Test]
    public void WhereverTheSchoolIsLeftAnActivityStandsNearTheMiddle()
    {
        Start("LearningMap");
        var signs = SceneTree.Current.FindAll<Sprite>().Where(sprite => sprite.Node.Name == "Ring").ToList();
        for (var x = Map.CamLeftEdge; x < Map.CamRightEdge; x += 0.2f)
        {
            LookAt(x);
            // Half the window is 0.5, so the nearest sign has to stand between 0.23 and 0.77
            // wherever the camera stops.
            var nearest = signs.Min(sign => MathF.Abs(Map.EnvCam.WorldToViewport(sign.Bounds.Center).X - 0.5f));
            Assert.That(nearest, Is.LessThan(0.27f));
        }
    }

    [Test]
    public void TheGlobeNeverShowsAGapAndVialsBeginInTurn()
    {
        Start("LearningMap");
        var room = (Learning_Environment)Map;
        Node[] vials = [room.Vile1Trans, room.Vile2Trans, room.Vile3Trans];
        List<Node> begun = [];
        for (var step = 0; step < 25 * 6; step++)
        {
            _game.Step(10);
            // A vial counts as begun once its height falls below 1, and it is added only the first
            // time. ToArray finishes the query before the list grows, as the query reads that same
            // list.
            begun.AddRange(vials.Where(vial => vial.LocalScale.Y < 1).Except(begun).ToArray());
            // The two maps stay 3.3 apart, and the second keeps between 0 and 3.3. With the second
            // at 1.3 the first is at -2, so one takes over where the other ends.
            Assert.That(room.Map2.LocalPosition.X,
                Is.InRange(-0.01f, 3.3f).And.EqualTo(room.Map1.LocalPosition.X + 3.3f).Within(0.01f));
        }

        Assert.That(begun, Is.EqualTo(vials));
    }

    /// <summary>
    /// The start of the section's gradient, to be compared with what Wall reads from the room.
    /// </summary>
    private static Color WallOf(GameSection section) => Managers.Game.GetGameSectionInfo(section)!.RoomColor.Grad.At(0);

    private void Start(string room)
    {
        _game.Start(room);
        Arrive(room);
    }

    private void GoTo(string location)
    {
        Managers.LocationManager.GoTo(location);
        Arrive(location);
    }

    /// <summary>
    /// Being shown is not enough: the manager must be ready and the location active before a test
    /// may go on. While there is no current location the pattern is simply false, and the wait
    /// continues.
    /// </summary>
    private void Arrive(string location) =>
        _game.Until(() => Launch.IsShowing(location)
            && Managers.LocationManager is { IsReady: true, CurrentLocation.IsActive: true });

    private void TapSignOf(string station) => _game.Tap(HeadlessGame.Find(station)!.FindNode("Sign")!);

    /// <summary>
    /// Only x is changed. The step afterwards gives the room a chance to follow the camera before
    /// anything is read.
    /// </summary>
    private void LookAt(float x)
    {
        Map.EnvCam.Node.XPositionSet(x);
        _game.Step();
    }
}
