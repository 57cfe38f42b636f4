/*
 * Plays the wax works and its gallery in a headless game, from mixing wax to the finished cast on
 * its shelf. The steps run from MIX over MODIFY, SHAKE, DRAIN, MOLD and BREAK to REVEAL, and the
 * helpers at the end either play them with fingers or skip them with NextStep. Each test has its
 * own save folder, so a test can dispose the game, start another on the same folder and see what
 * was really saved. Screen places are mostly given as shares of the screen from 0 to 1.
 */
using System.Numerics;
using Pelmora.Activities.Lab.Molds;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Files;
using Pelmora.Engine.Input;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;
using Step = Pelmora.Activities.Lab.Molds.MoldMakerGameStep;

namespace Pelmora.Tests.Activities.Lab;

/// <summary>A child in the wax works.</summary>
public sealed class MoldMakerTests
{
    /// <summary>
    /// Outlives a single game: tests that start a second one pass the same folder, and End deletes
    /// it.
    /// </summary>
    private string _folder = "";
    private HeadlessGame _game = null!;

    /// <summary>
    /// Looked up on each use, so it follows a change of location or game. It can be used only while
    /// the wax works are the current location.
    /// </summary>
    private static MoldMakerLocation Works => Managers.LocationManager.GetCurrentLocation<MoldMakerLocation>()!;
    private static MoldGalleryLocation Gallery => Managers.LocationManager.GetCurrentLocation<MoldGalleryLocation>()!;

    [SetUp]
    public void Begin()
    {
        _folder = Directory.CreateTempSubdirectory("pelmora-molds-").FullName;
        Start();
    }

    /// <summary>
    /// The game is disposed before its save folder is deleted.
    /// </summary>
    [TearDown]
    public void End()
    {
        _game.Dispose();
        Directory.Delete(_folder, true);
    }

    [TestCase(false, TestName = "An empty tank is not praised")]
    [TestCase(true, TestName = "Nor is one that was emptied again")]
    public void AnEmptyTank(bool wasFilled)
    {
        Go("MoldMakerGame");
        _game.Advance(1);
        if (wasFilled)
        {
            _game.Tap("Blue");
            _game.Tap("Restart");
        }

        _game.Advance(45);
        // Only the request to tap the nozzles may be heard, however often it is repeated. A sound
        // beginning with MoldMaker_Step1 would add a second entry and fail the test.
        Assert.That(_game.Sounds.Where(sound => sound.StartsWith("MoldMaker_Step1") || sound == "MoldMaker_TapNozzles")
            .Distinct(), Is.EqualTo(["MoldMaker_TapNozzles"]));
    }

    [TestCase(0.01f, TestName = "A finger that slips as it taps takes one squirt of wax")]
    [TestCase(0.4f, TestName = "So does one that pulls the glass down to the tank")]
    public void AGlassOfWax(float way)
    {
        Go("MoldMakerGame");
        _game.Advance(1);
        // Turned into a share of the screen, so the way of the drag can be added in the same
        // measure.
        var glass = Fingers.PlaceOf(HeadlessGame.Find("Blue")!) / App.Current.Get<Screen>().Size;
        _game.Drag(0.4f, glass, glass - new Vector2(way, way));
        _game.Advance(1);
        // A drag both starts and ends a touch, yet only one colour may be mixed from it.
        Assert.That(_game.Sounds.Count(sound => sound.StartsWith("MoldMaker_MixColor")), Is.EqualTo(1));
    }

    [Test]
    public void WhatIsCastStandsInTheGalleryAlsoTheNextDay()
    {
        var completed = new List<string>();
        // The game from Begin is replaced, because this visit has to start in the world, at the
        // sign.
        _game.Dispose();
        _game = new(320, 200, _folder);
        _game.StartInWorld(District.Cave, 22.4f);
        Signal.AddListener(SignalType.ActivityComplete, completed.Add);
        _game.Advance(2);
        _game.Tap(HeadlessGame.Find("MoldMakerSign")!.FindNode("Head")!);
        Arrive("MoldMakerGame");

        MixAndGoOn("Blue", "Yellow");
        var color = Works.MoldCastData!.CastColor;
        Assert.That(color.G, Is.GreaterThan(Math.Max(color.R, color.B)), "yellow and blue make green");
        PourJar();
        _game.Tap("Done");
        Shake();
        FillMold();
        Crack();
        // Completion is checked before the taps that lead on to the gallery, and once more after
        // them, so a second report would be noticed.
        _game.Advance(4.2f);
        Assert.That(completed, Has.Count.EqualTo(1), "it counts also for a child that does not go on to the gallery");
        _game.Tap(0.5f, 0.5f);
        _game.Tap(0.5f, 0.5f);
        Arrive("MoldGallery");

        Assert.That(completed, Is.EqualTo(["MoldMakerGame"]));
        _game.Advance(2);
        Assert.That(_game.Sounds, Does.Contain("MoldGallery_DropOnShelf"));
        var cast = SaveUtil.Trophies.Trophies.Single();
        Assert.That((cast.MoldId, cast.ModifierId, cast.Color), Is.EqualTo(("Fish", "Rainbow", color.ToHex())));

        // A new game on the same folder can know the cast only from the saved data. It then stands
        // on its shelf without the sound of being put there.
        _game.Dispose();
        Start();
        Go("MoldGallery");
        _game.Advance(1);
        var shown = HeadlessGame.Find("Molds")!.FindAll<MoldMakerMoldCast>().Single();
        Assert.That((shown.MoldData!.Id, shown.Shape.IsVisible, _game.Sounds.Contains("MoldGallery_DropOnShelf")),
            Is.EqualTo((cast.CastId, true, false)));
    }

    [Test]
    public void OnlyTheLastJarCountsAndOneThatMissesFliesBack()
    {
        // Makes a modifier new, so there is a badge that the visit can clear.
        Managers.UnlocksManager.UnlockItem("Snow", InvType.MoldModifier, UnlockType.Chest, save: false);
        Go("MoldMakerGame");
        MixAndGoOn("Red");
        Assert.That(Managers.UnlocksManager.HasNewContent(new HashSet<InvType> { InvType.MoldModifier }), Is.False,
            "the badges lead to nothing new any more");
        PourJar();
        _game.Advance(5);
        // The jar must be on screen to be dragged, and must differ from the Rainbow jar just
        // poured, or a change could not be seen.
        var other = SceneTree.Current.FindAll<MoldMakerModifier>()
            .First(jar => jar.Id != "Rainbow" && Fingers.IsOnScreen(jar.Node));
        var home = other.Node.Position;

        // This place is beside the tank, so the jar flies home and Rainbow stays in the cast.
        Drag(Fingers.PlaceOf(other.Node), new(0.85f, 0.2f));
        _game.Advance(1.2f);
        Assert.That((Works.MoldCastData!.ModifierId, other.Node.Position), Is.EqualTo(("Rainbow", home)));

        // Marked as new by hand, to see that pouring the jar takes the mark away.
        Managers.UnlocksManager.GetUnlockState(InvType.MoldModifier, other.Id).IsNew = true;
        Drag(Fingers.PlaceOf(other.Node), new(0.5f, 0.3f));
        Assert.That((Works.MoldCastData.ModifierId, Managers.UnlocksManager.IsNewContent(InvType.MoldModifier, other.Id)),
            Is.EqualTo((other.Id, false)));
        _game.Advance(1);
        _game.Tap("Restart");
        Assert.That(Works.MoldCastData.ModifierId, Is.Empty);
    }

    [Test]
    public void ATankThatIsLetGoTooEarlyIsShakenOn()
    {
        Go("MoldMakerGame");
        MixAndGoOn("Red");
        _game.Advance(2.5f);
        _game.Tap("Done");
        _game.Advance(1.5f);
        // Shaking adds up across several grips. 9000 pixels are not enough, and neither are 400
        // more, but a last 3000 finish the step although they are fewer than the first lot.
        Shake(pixels: 9000);
        _game.Advance(3);
        Assert.That(Works.CurrentStep, Is.EqualTo(Step.SHAKE));
        Shake(pixels: 400);
        // The finger stays down, so the tank is held until the touch is ended below.
        Drag(Fingers.PlaceOf(Works.Tank.Node), new(0.7f, 0.6f), holds: true);
        var inHand = Works.Tank.Container.Position;
        _game.Advance(0.3f);
        Assert.That(Works.Tank.Container.Position, Is.EqualTo(inHand), "it was on its way home when it was taken again");
        _game.Touch(TouchPhase.Ended, 0.7f, 0.6f);
        _game.Advance(1.2f);
        Shake(pixels: 3000);
        _game.Until(() => Works.CurrentStep == Step.DRAIN);
    }

    [TestCase(Step.MIX)]
    [TestCase(Step.MODIFY)]
    [TestCase(Step.SHAKE)]
    [TestCase(Step.DRAIN)]
    [TestCase(Step.MOLD)]
    public void LeavingEarlySavesNothingAndTheNextVisitBeginsAnew(Step step)
    {
        Go("MoldMakerGame");
        // NextStep skips a step without playing it. Draining goes on to the moulds by itself, so
        // there the loop waits instead.
        while (Works.CurrentStep < step)
        {
            _game.Advance(2.5f);
            if (Works.CurrentStep == Step.DRAIN)
                _game.Until(() => Works.CurrentStep == Step.MOLD);
            else
                Works.NextStep();
        }

        _game.Advance(0.4f);
        // The first step is left by going straight back, the later ones by giving up.
        if (step == Step.MIX)
            Managers.LocationManager.GoBack();
        else
            _game.GiveUp();
        Arrive("World");
        Assert.That(SaveUtil.Trophies.Trophies, Is.Empty);
        Go("MoldMakerGame");
        // A step kept from the first visit would show here.
        Assert.That(Works.CurrentStep, Is.EqualTo(Step.MIX));
    }

    [Test]
    public void WithoutAnyMouldOfItsOwnTheChildGetsTheUsualOne()
    {
        // Locking is done before the visit, since the belt is filled from what is unlocked, and
        // Fish must appear even so.
        foreach (var mold in Managers.DataHub.GetData<Pelmora.Content.DataFiles.MoldsData>()!.Molds)
            Managers.UnlocksManager.LockItem(mold.Id, InvType.Mold, save: false);
        GoToMolds();
        Assert.That(SceneTree.Current.FindAll<MoldMakerMold>().Select(mold => mold.Id), Is.EqualTo(["Fish"]));
    }

    [Test]
    public void TheNozzleWaitsForTheMoulds()
    {
        GoToSecondFloor();
        // Too early: the moulds have only just come into view, so the tap must choose none. After
        // 2.2 seconds the same tap does.
        _game.Tap("NozzleButton");
        Assert.That(Works.TargetMold, Is.Null);
        _game.Advance(2.2f);
        _game.Tap("NozzleButton");
        Assert.That(Works.TargetMold, Is.Not.Null);
    }

    [Test]
    public void TheNozzleFillsTheMouldThatTheBeltIsOnItsWayTo()
    {
        GoToMolds();
        var next = SceneTree.Current.FindAll<MoldMakerMold>().First(mold => mold.Id == "Flower");
        _game.Tap(next.Node);
        // Tapped while the belt still moves: the mould is already chosen, but the wax must not
        // flow yet.
        _game.Tap("NozzleButton");
        Assert.That((Works.TargetMold, _game.Sounds.Contains("MoldMaker_Molds_Fill")), Is.EqualTo((next, false)));
        _game.Until(() => Works.CurrentStep == Step.BREAK);
        Assert.That(Works.MoldCastData!.MoldId, Is.EqualTo("Flower"));
    }

    [Test]
    public void WhoeverAskedForACastGetsItsIdAndTheChildBack()
    {
        // Both values are set before the visit. The first names the entry that receives the cast's
        // id, the second the location to return to in place of the gallery.
        Managers.LocationManager.SetDestinationData(DestinationKey.MiscSaveTo, "locker");
        Managers.LocationManager.GetLocationStateSave("MoldMakerGame").Set(DestinationKey.BackOverride, "LabMap");
        GoToMolds();
        FillMold();
        Crack();
        Arrive("LabMap");
        Assert.That(SaveUtil.Misc.DataSet.GetValue("locker"), Is.EqualTo(SaveUtil.Trophies.Trophies.Single().CastId));
    }

    [Test]
    public void ACastThatTheDiskRefusesIsToldAndGoesAlongWithTheNextSave()
    {
        GoToMolds();
        FillMold();
        // The first tap ends a hint, which is saved as well.
        _game.Tap(0.5f, 0.5f);
        _game.Advance(0.3f);
        // A folder stands where the new save file would be written, so writing fails as on a disk
        // that refuses. It is made only after the earlier saves have had time to finish.
        var newVersion = Directory.CreateDirectory(Path.Combine(_folder, "GameSave", SafeFile.KeptFolder, "PlayerSave.txt.new"));
        Crack();
        _game.Until(() => Managers.DialogManager.GetActiveDialog<GenericMessage_Ctrl>("GenericMessageDialog") != null);
        _game.ExpectError("[Save Manager] Error Writing Player Data to Device: ");
        // With the folder gone, writing works again.
        newVersion.Delete();
        _game.Tap("Ok");
        Arrive("MoldGallery");

        // Only a second game shows that the cast reached the disk, for the first one has it in
        // memory anyway.
        _game.Dispose();
        Start();
        Assert.That(SaveUtil.Trophies.Trophies, Has.Count.EqualTo(1));
    }

    [Test]
    public void AnEmptyGalleryTellsMoreThanOnceWhatBelongsThere()
    {
        Go("MoldGallery");
        _game.Advance(35);
        // Twice in 35 seconds: the voice repeats itself, but does not nag.
        Assert.That(_game.Sounds.Count(sound => sound == "MoldGallery_Empty"), Is.EqualTo(2));
    }

    /// <summary>
    /// A shelf holds three casts and is 3.7 high. Six casts fill two shelves, and the seventh opens
    /// a third, so the rack moves from -4.6 to -8.3.
    /// </summary>
    [TestCase(6, -4.6f, TestName = "The sixth cast fills a shelf that is seen")]
    [TestCase(7, -8.3f, TestName = "The seventh brings the next shelf into view")]
    public void TheNewestCastIsInView(int casts, float rackHeight)
    {
        for (var i = 0; i < casts; i++)
            SaveUtil.Trophies.AddTrophy(new() { MoldId = "Star", ModifierId = "Glitter", CastColor = Color.White });
        Managers.LocationManager.SetDestinationData(DestinationKey.CreatedCastIndex, casts);
        Go("MoldGallery");
        _game.Advance(2);
        Assert.That(Gallery.ShelfCollider.Node.LocalPosition.Y, Is.EqualTo(rackHeight).Within(0.01f));
    }

    [Test]
    public void ThreeHundredCastsAreScrolledLikeThree()
    {
        for (var i = 0; i < 300; i++)
            SaveUtil.Trophies.AddTrophy(new() { MoldId = i == 4 ? "Gone" : "Star", ModifierId = i % 2 == 0
                ? "Glitter"
                : "Gone", CastColor = Color.White });
        Go("MoldGallery");
        var rack = Gallery.ShelfCollider.Node;
        var start = rack.Position.Y;
        // 300 casts at three to a shelf need 100 shelves. Two are in view at the end, so the rack
        // travels 98 times 3.7, which is 362.6.
        var end = start - 3.7f * 98;
        // More drags than needed, so the rack also has to stop at its end.
        for (var i = 0; i < 80; i++)
            Drag(new Vector2(0.5f, 0.8f), new(0.5f, 0.2f));
        _game.Advance(1.5f);

        Assert.That(rack.Position.Y, Is.EqualTo(end).Within(0.01f));
        var casts = SceneTree.Current.FindAll<MoldMakerMoldCast>().Where(cast => cast.Node.IsActive).ToList();
        // Of 300 casts only the few near the view may be active.
        Assert.That(casts, Has.Count.InRange(1, 15));
        Assert.That(casts.Select(cast => cast.Shape.Bounds.Min.Y - cast.Node.Position.Y), Is.All.EqualTo(0).Within(0.1f),
            "they stand on their shelves");
        _game.Tap(casts.First(cast => Fingers.IsOnScreen(cast.Shape.Node)).Shape.Node);
        Assert.That(_game.Sounds, Has.Some.StartsWith("Lab_Tap"));
        // Held, not let go, because the rack is past its end only while the finger pulls.
        Drag(new Vector2(0.5f, 0.8f), new(0.5f, 0.6f), holds: true);
        Assert.That(rack.Position.Y, Is.InRange(end - 1.6f, end - 0.1f), "it gives way a little past its end");
    }

    /// <summary>
    /// The expected numbers show white at nine tenths, FF becoming E6. After one RED the pair of
    /// red and white counts, not red alone: halfway from white to 00FF00 is 80FF80, and nine tenths
    /// of that is 73E673.
    /// </summary>
    [TestCase("", "E6E6E6", TestName = "The tank begins with white")]
    [TestCase("RED", "73E673", TestName = "A mixture is found while all its colours are fresh")]
    [TestCase("RED RED RED RED", "39AC1D", TestName = "White is forgotten after four others")]
    [TestCase("BLACK BLACK BLACK BLACK", "1C1C1C", TestName = "Nothing gets quite black")]
    [TestCase("BLUE", "E6E6E6", TestName = "An unknown colour is white")]
    public void Mixing(string kinds, string expected)
    {
        var mix = new PaintMix(
        [
            new() { ColorKinds = [MoldMakerColorKind.RED], Color = Color.Hex("FF0080") },
            new() { ColorKinds = [MoldMakerColorKind.WHITE], Color = Color.White },
            new() { ColorKinds = [MoldMakerColorKind.BLACK], Color = Color.Black },
            new() { ColorKinds = [MoldMakerColorKind.RED, MoldMakerColorKind.WHITE], Color = Color.Hex("00FF00") },
        ], steps: 4);
        // The tank starts with white, so the kinds of the case are always added on top of it.
        mix.Add(MoldMakerColorKind.WHITE);
        foreach (var kind in kinds.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            mix.Add(Enum.Parse<MoldMakerColorKind>(kind));
        // Six digits are red, green and blue; anything after them is left out.
        Assert.That(mix.Color.ToHex()[..6], Is.EqualTo(expected));
    }

    [TestCase(MoldMakerColorKind.YELLOW, MoldMakerColorKind.RED, TestName = "Red makes yellow wax orange")]
    [TestCase(MoldMakerColorKind.RED, MoldMakerColorKind.YELLOW, TestName = "So does yellow with red wax")]
    public void Orange(MoldMakerColorKind first, MoldMakerColorKind second)
    {
        Go("MoldMakerGame");
        // Uses the colours of the real tank instead of a made-up table, so a change to those can
        // fail here.
        var mix = new PaintMix(Works.Tank.ColorMatrix, steps: 4);
        mix.Add(MoldMakerColorKind.WHITE);
        mix.Add(first);
        mix.Add(second);
        var (r, g, b) = (mix.Color.R, mix.Color.G, mix.Color.B);
        // Tells the hue apart from brightness and from added white. Pure orange (1, 0.5, 0) gives
        // 0.5, and so does the paler (1, 0.75, 0.5), since 0.25 / 0.5 is the same.
        Assert.That((g - b) / (r - b), Is.InRange(0.25f, 0.72f), "from red, 0, to yellow, 1");
    }

    /// <summary>
    /// Opens a game on the current save folder. The first day is skipped only once the launch is
    /// idle.
    /// </summary>
    private void Start()
    {
        _game = new(320, 200, _folder);
        _game.Start("ErrorRecovery");
        _game.Until(() => Launch.IsIdle);
        FirstDay.Skip();
    }

    private void Go(string location)
    {
        Managers.LocationManager.GoTo(location);
        Arrive(location);
    }

    /// <summary>
    /// Waits until the location is shown and nothing is loading, then lets one more second pass
    /// before the test touches anything.
    /// </summary>
    private void Arrive(string location)
    {
        _game.Until(() => Launch.IsShowing(location) && Launch.IsIdle);
        _game.Advance(1);
    }

    private void MixAndGoOn(params string[] colors)
    {
        foreach (var color in colors)
        {
            _game.Tap(HeadlessGame.Find(color)!);
            _game.Advance(0.5f);
        }

        _game.Tap("Done");
        // The belt with the jars must begin to move before its 2.2 seconds are counted, or the
        // next drag could come too early.
        _game.Until(() => HeadlessGame.Find("JarBelt")!.Get<MoldMakerBelt>().IsAnimating);
        _game.Advance(2.2f);
    }

    /// <summary>
    /// Takes the jar in the middle of the belt, which is Rainbow on a new visit, and lets it go
    /// over the tank.
    /// </summary>
    private void PourJar()
    {
        Drag(new Vector2(0.5f, 0.72f), new(0.5f, 0.3f));
        _game.Advance(1);
    }

    /// <summary>
    /// Drags the tank to and fro in legs of 400 pixels at about 4000 pixels a second. For 9000 that
    /// is 22 full legs and one of 200, in 2.25 seconds.
    /// </summary>
    private void Shake(int pixels = 11000)
    {
        // The tank can be gripped only once its collider is enabled.
        _game.Until(() => Works.Tank.ColliderRef.Enabled);
        var (size, at) = (new Vector2(App.Current.Get<Screen>().Width, Screen.Height), Fingers.PlaceOf(Works.Tank.Node));
        var way = new List<Vector2> { at };
        for (var gone = 0; gone < pixels; gone += 400)
            way.Add(at + new Vector2(way.Count % 2 == 0 ? 0 : Math.Min(400, pixels - gone), 0));
        // The turning point on the right has to lie on the screen.
        Assert.That(way.All(place => place.X < size.X));
        new Fingers(_game).Drag(way, pixels / 4000f);
    }

    private void GoToMolds()
    {
        GoToSecondFloor();
        _game.Advance(2.2f);
    }

    /// <summary>
    /// Skips the steps up to draining, lets that one run, and returns when the first floor is gone.
    /// The moulds may still be moving then, which GoToMolds waits out.
    /// </summary>
    private void GoToSecondFloor()
    {
        Go("MoldMakerGame");
        while (Works.CurrentStep < Step.DRAIN)
        {
            _game.Advance(2.5f);
            Works.NextStep();
        }

        _game.Until(() => Works.CurrentStep == Step.MOLD && !Works.FirstFloorGrp.Exists());
    }

    private void FillMold()
    {
        _game.Until(() => !Works.FirstFloorGrp.Exists());
        // Before this the nozzle would not take a tap.
        _game.Advance(2.5f);
        _game.Tap("NozzleButton");
        _game.Until(() => Works.CurrentStep == Step.BREAK);
    }

    /// <summary>
    /// Five taps break the mould. The pauses between them keep each a tap of its own.
    /// </summary>
    private void Crack()
    {
        for (var tap = 0; tap < 5; tap++)
        {
            _game.Advance(0.3f);
            _game.Tap(0.5f, 0.5f);
        }

        Assert.That(Works.CurrentStep, Is.EqualTo(Step.REVEAL));
    }

    private void Drag(Vector2 from, Vector2 to, bool holds = false)
    {
        var size = new Vector2(App.Current.Get<Screen>().Width, Screen.Height);
        // A start with X above 1 is taken as pixels, such as the place of a node, and otherwise as
        // a share of the screen. The end is a share in both cases.
        var (start, end) = (from.X > 1 ? from : from * size, to * size);
        if (!holds)
        {
            new Fingers(_game).Drag([start, end], 0.3f);
            return;
        }

        // No touch is ended here, so the finger stays on the screen until the caller lifts it.
        foreach (var (phase, share) in new[] { (TouchPhase.Began, 0), (TouchPhase.Moved, 0.5f), (TouchPhase.Moved, 1) })
            _game.Touch(phase, Vector2.Lerp(start, end, share));
    }
}
