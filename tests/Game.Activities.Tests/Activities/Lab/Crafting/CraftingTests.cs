/*
 * Plays the crafting activity in a headless game, from choosing a toy through parts, paint and
 * drawing to the reveal and the way back to the world or the lab. The tests open a game over a
 * temporary folder made for that test alone, so a second game opened in the same test finds what
 * the first one saved. The helpers at the end bring the game to a known step: InSpace and Visit
 * open it and start recording signals, while GoOn and GoOnToThePaper lead on through the steps.
 * Between actions a test waits with Until for a state or lets time pass with Advance, and checks
 * only then.
 */
using System.Numerics;
using Pelmora.Activities.Lab.Crafting;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Files;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;
using Pelmora.Testing.Watching;

namespace Pelmora.Tests.Activities.Lab.Crafting;

public sealed class CraftingTests
{
    private static readonly Color Red = new(1, 0, 0);
    /// <summary>
    /// An entry is a craftable id followed by its slot, so "Spaceship" and slot "2" together give
    /// "Spaceship2".
    /// </summary>
    private static readonly string[] Designs = ["Spaceship1", "Spaceship2", "Spaceship3"];

    /// <summary>
    /// Filled by the ActivityComplete listener, which only InSpace and Visit add. NUnit by default
    /// runs the tests of a class on one instance, so both lists must be emptied before a test.
    /// </summary>
    private readonly List<string> _completed = [];
    /// <summary>
    /// Filled by the CreativityAwarded listener of InSpace; after Visit it stays empty.
    /// </summary>
    private readonly List<float> _dust = [];
    private string _folder = "";

    /// <summary>
    /// Looked up anew at each use, as the current location changes during a test. Use it only while
    /// Crafting is the current location, since the result is taken to be non-null.
    /// </summary>
    private static CraftingLocation Place => Managers.LocationManager.GetCurrentLocation<CraftingLocation>()!;
    /// <summary>
    /// Searched beneath the attach point at each use, so it needs a toy to be standing there
    /// already.
    /// </summary>
    private static Craftable Toy => Place.CraftableAttachPoint.FindInChildren<Craftable>()!;

    [SetUp]
    public void MakeFolder()
    {
        _folder = Directory.CreateTempSubdirectory("pelmora-test-").FullName;
        _completed.Clear();
        _dust.Clear();
    }

    /// <summary>
    /// Runs after the test method has ended, when its using declarations have already disposed the
    /// games that worked in this folder.
    /// </summary>
    [TearDown]
    public void RemoveFolder() => Directory.Delete(_folder, recursive: true);

    [Test]
    public void WhatTheChildMakesLivesInTheWorldFromThenOn()
    {
        // Declared outside the block because the colour read in the first game is compared with
        // the toy in the second.
        Color body;
        // A block rather than a using declaration: this game must be closed before the later one
        // opens on the same folder.
        using (var play = InSpace())
        {
            play.Tap(HeadlessGame.Find("RocketSign")!.FindNode("Head")!);
            // Catches the tray while it is still sliding, between 0 and 5900. Waiting for idle
            // first would miss the moment which the next check is about.
            play.Until(() => Launch.IsShowing("Crafting") && Place.Tray.LocalPosition.X is > 0 and < 5900);
            // The leftmost edge of the tray's sprites. In the viewport 0 is the left border, so a
            // negative X below means that the table already reaches past it while the tray moves.
            var tableEnd = Place.Tray.FindAll<Sprite>().Min(sprite => sprite.Bounds.Min.X);
            Assert.That(Place.MainCamera.WorldToViewport(new(tableEnd, 3000, 0)).X, Is.Negative, "the table was there before the toy");
            play.Until(() => Launch.IsIdle);
            // Finding the name is not enough: the node must also carry the part module before it
            // can be tapped as a choice.
            play.Until(() => HeadlessGame.Find("Rocket_Body_Can") is { } part && part.Find<CraftablePartModule>() != null);
            play.Advance(3);
            play.Tap("Rocket_Body_Can");
            play.Advance(0.5f);
            Assert.That(Toy.GetSection("Body")!.CurrentPartId, Is.EqualTo("Rocket_Body_Can"));
            // The same spot that PaintBody taps later. In this step no paint is at hand, so the
            // touch is answered with a sound.
            play.Tap(0.5f, 0.55f);
            Assert.That(play.Sounds, Has.Some.StartsWith("Lab_Tap"), "what is built answers a touch");

            GoOn(play);
            play.Until(() =>
                Managers.DialogManager.GetActiveDialog<CraftingPaintSelection_Ctrl>("CraftingPaintSelectionDialog") != null);
            play.Advance(3);
            PaintBody(play);
            // One tap of paint must not open the way on. After the second tap the main colour has
            // left the default, and GoOn waits until the button is active.
            Assert.That(Place.ContinueButton!.IsActive, Is.False);
            PaintBody(play);
            body = Toy.MainColor;
            Assert.That(body, Is.Not.EqualTo(Toy.Sections[0].DefaultColor));

            GoOn(play);
            play.Until(() => HeadlessGame.Find("ColoringHud") is { IsActive: true });
            play.Advance(1);
            Assert.That(Color.Hex(play.ColorAt(0.3f, 0.8f)), Is.EqualTo(body), "the paper has the colour of the toy");
            // Horizontal strokes from x 0.3 to 0.6, 0.03 apart, from height 0.3 to just under
            // 0.75.
            for (var y = 0.3f; y < 0.75f; y += 0.03f)
                play.Drag(0.1f, new(0.3f, y), new(0.6f, y));
            // Does not leave at once: the question comes up first, and "Stay" below keeps the
            // activity running so that the drawing can still be finished.
            Managers.LocationManager.GoBack();
            play.Until(() => Launch.IsShowing("UnfinishedDialog"));
            var asked = HeadlessGame.Find("UnfinishedDialog")!.Get<ConfirmMessage_Ctrl>().Picture!.Texture!;
            Assert.That(asked.GetPixel(asked.Width * 3 / 10, asked.Height / 5), Is.EqualTo(body), "it shows the drawing");
            play.Advance(1);
            play.Tap("Stay");
            play.Advance(1);

            // The first GoOn leads from the paper to the reveal, the second from the reveal out to
            // the world.
            GoOn(play);
            play.Until(() => Place.RevealEffect.IsActive);
            GoOn(play);
            play.Until(() => Launch.IsShowing("World") && Managers.LocationManager.IsReady);
            // Must be checked as soon as the world is ready. A second later the same sound is
            // expected exactly once, so an Advance before this line would break it.
            Assert.That(play.Sounds, Does.Not.Contain("Craftable_Rocketship_Blasts_Off"), "the child sees it on its pad first");
            play.Advance(1);
            // Joining the names shows the count as well: a second completion would read "Crafting
            // Crafting" and fail.
            Assert.That((string.Join(' ', _completed), _dust.Count), Is.EqualTo(("Crafting", 1)));
            Assert.That(play.Sounds.Count(sound => sound == "Craftable_Rocketship_Blasts_Off"), Is.EqualTo(1),
                "a new rocket starts by itself");
        }

        // Nothing is built in this game, so the rocket found here comes from the data in the
        // folder. It must keep its part, colour and drawing, and must not take off as a newly
        // built one does.
        using var later = InSpace();
        var rocket = HeadlessGame.Find("Craftable_Rocket")!.Get<Craftable>();
        Assert.That((rocket.GetSection("Body")!.CurrentPartId, rocket.MainColor.ToHex()),
            Is.EqualTo(("Rocket_Body_Can", body.ToHex())));
        Assert.That(rocket.GetSection("Body")!.GetPart("Rocket_Body_Can")!.Renderers[0]!.Materials[0].Has("_BaseColor"), Is.True);
        Assert.That(Managers.ArtOrganizer.GetCraftableDrawingPage("craft_Rocket")?.Thumb, Is.Not.Null);
        Assert.That(later.Sounds, Does.Not.Contain("Craftable_Rocketship_Blasts_Off"));
    }

    [Test]
    public void FromTheLabTheChildChoosesWhatToBuildAndComesBackThere()
    {
        using var play = new HeadlessGame(320, 200, _folder);
        play.Start("LabMap");
        play.Until(() => Launch.IsShowing("LabMap") && Launch.IsIdle);
        Managers.LocationManager.GetCurrentLocation<LabLocation>()!.GoToCrafts();
        // An open dialog is not yet enough; it must have finished entering before a toy is
        // selected.
        play.Until(() => Managers.DialogManager.GetActiveDialog<CraftableSelectionDialog>("CraftableSelectionDialog")
            is { IsEntered: true });
        play.Advance(1);
        SceneTree.Current.FindAll<CraftableDisplayModule>().First(module => module.Id == "Kite").Select();
        play.Until(() => Launch.IsShowing("Crafting") && Launch.IsIdle);
        Assert.That(Place.CreativeId, Is.EqualTo("Kite"));
        // Nothing has been changed on the kite yet, so the way back to the lab is expected without
        // a question in between.
        play.Press("Escape");
        play.Until(() => Launch.IsShowing("LabMap") && Launch.IsIdle);
    }

    [Test]
    public void TheToyInTheMiddleOfTheChoiceIsFramedAlsoWhileTheRowMoves()
    {
        using var play = new HeadlessGame(320, 200, _folder);
        play.Start("LabMap");
        play.Until(() => Launch.IsShowing("LabMap") && Launch.IsIdle);
        Managers.LocationManager.GetCurrentLocation<LabLocation>()!.GoToCrafts();
        play.Until(() => Launch.IsShowing("CraftableSelectionDialog"));
        play.Advance(1);
        var row = SceneTree.Current.FindAll<CraftableSelectionDialog>().Single().CraftableScroll;
        var first = Framed();
        Assert.That(first, Is.EqualTo(row.Middle!.Module!.Id));
        play.Drag(0.3f, new(0.8f, 0.5f), new(0.3f, 0.5f));
        // Looks twenty times over four seconds while the row runs out. The returned id is not
        // needed: Single inside Framed throws if no toy or more than one is framed, and that is
        // the check.
        for (var i = 0; i < 20; i++)
        {
            Framed();
            play.Advance(0.2f);
        }

        // Once the row has come to rest, the frame must be on the toy now in the middle, and the
        // drag must have brought a different one there.
        Assert.That(Framed(), Is.EqualTo(row.Middle!.Module!.Id).And.Not.EqualTo(first));

        static string Framed() =>
            SceneTree.Current.FindAll<CraftableDisplayModule>().Single(module => module.Frame.IsSwitchedOn).Id;
    }

    [TestCase(false, TestName = "What was chosen is built, also when its row is pulled on while its name is said")]
    [TestCase(true, TestName = "Also when the window changes")]
    public void Chosen(bool changesWindow)
    {
        using var play = new HeadlessGame(dataFolder: _folder);
        play.Start("LabMap");
        play.Until(() => Launch.IsShowing("LabMap") && Launch.IsIdle);
        Managers.LocationManager.GetCurrentLocation<LabLocation>()!.GoToCrafts();
        play.Until(() => Launch.IsShowing("CraftableSelectionDialog"));
        play.Advance(1);
        play.Tap(0.5f, 0.45f);
        // Each case disturbs the time between the tap and the start in one way only: either the
        // window is resized, or the loop below pulls the row twice. The crafting place must come
        // up in both.
        if (changesWindow)
            play.App.Get<Screen>().Resize(1680, 720);
        for (var pull = 0; pull < 2 && !changesWindow; pull++)
            play.Drag(0.2f, new(0.9f, 0.45f), new(0.1f, 0.45f));
        play.Until(() => Launch.IsShowing("Crafting"));
    }

    [TestCase(true, TestName = "Whoever has built a toy in the lab meets it outside")]
    [TestCase(false, TestName = "Whoever has built none is not led to its place")]
    public void TheWayOutOfTheLab(bool isBuilt)
    {
        using var play = new HeadlessGame(320, 200, _folder);
        play.Start("LabMap");
        play.Until(() => Launch.IsShowing("LabMap") && Launch.IsIdle);
        FirstDay.Skip();
        FirstDay.TakePrizes();
        // Names the planet as the thing to build, so no choice has to be made in the dialog.
        Managers.ActivityLauncher.LaunchActivity(
            new(ActivityLauncherType.Crafting) { DestinationData = { [DestinationKey.SelectorData] = "Planet" } });
        if (isBuilt)
        {
            play.Craft();
        }
        else
        {
            // Goes in and straight out again, so the toy is begun but never built.
            play.Reach("Crafting");
            Managers.LocationManager.GoBack();
        }

        play.Reach("LabMap");
        Managers.LocationManager.GoTo("World");
        play.Reach("World");
        var toy = HeadlessGame.Find("PlanetSign");
        // A missing sign counts as not seen, and so does one outside the view. A sign at viewport
        // X 0.5 gives true, one at 1.3 gives false; the result must equal isBuilt.
        Assert.That(toy != null && Camera.Main!.WorldToViewport(toy.Position).X is > 0 and < 1, Is.EqualTo(isBuilt));
    }

    [Test]
    public void TheChoiceOfWhatToBuildAsksAgain()
    {
        using var play = new HeadlessGame(320, 200, _folder);
        play.Start("LabMap");
        play.Until(() => Launch.IsShowing("LabMap") && Launch.IsIdle);
        HeadlessGame.Find("Crafts")!.FindInChildren<Touchable>()!.Tap(default, default);
        play.Until(() => Launch.IsShowing("CraftableSelectionDialog"));
        // Forty seconds without a touch: the sound is expected once for the opening and once more
        // as the reminder, two in all.
        play.Advance(40);
        Assert.That(play.Sounds.Count(sound => sound == "ActivitySound_Crafting"), Is.EqualTo(2));
    }

    /// <summary>
    /// The wish may name a kind or one exact design. "Spaceship" with 1 and 3 already built gets
    /// the free slot "2", while "Spaceship1" is split into id and slot "1" and is taken although it
    /// is built.
    /// </summary>
    [TestCase("", "Rocket", "")]
    [TestCase("Spaceship", "Spaceship", "2", "Spaceship1", "Spaceship3")]
    [TestCase("Spaceship1", "Spaceship", "1", "Spaceship1")]
    public void TheWishSaysWhatIsBuilt(string wish, string id, string slot, params string[] built)
    {
        using var play = Visit(wish, built);
        Assert.That((Place.CreativeId, Toy.AdditionalSaveId), Is.EqualTo((id, slot)));
    }

    [TestCase("Rocket")]
    [TestCase("Dinosaur")]
    [TestCase("Kite")]
    [TestCase("Spaceship")]
    [TestCase("Planet")]
    [TestCase("Robot")]
    [TestCase("Shoe")]
    [TestCase("Backpack")]
    [TestCase("HotAirBalloon")]
    [TestCase("JungleFace")]
    public void WhoDoesAsTheHandShowsChangesTurnsAndPaintsTheToy(string id)
    {
        using var play = Visit(id);
        // Joins the parts of all sections, so a change in any one of them makes the text differ.
        // Colors works the same way.
        string Parts() => string.Join(' ', Toy.Sections.Select(section => section.CurrentPartId));
        string Colors() => string.Join(' ', Toy.Sections.Select(section => section.Color.ToHex()));
        var parts = Parts();
        play.DoAsShown();
        Assert.That(Parts(), Is.Not.EqualTo(parts));

        // Without this the toy could turn by itself, and a changed rotation would not prove that
        // following the hand turned it.
        Toy.CanAutoRotate = false;
        Quaternion Turned() => Toy.Node.Rotation;
        var turned = Turned();
        play.DoAsShown();
        Assert.That(Turned(), Is.Not.EqualTo(turned));

        GoOn(play);
        play.Until(() => Place.CurrentStep == CraftingLocation.CraftingStep.SelectColors);
        play.Advance(3);
        // Read only after the paint step has begun, so that the difference can come from the
        // painting alone.
        var colors = Colors();
        play.DoAsShown();
        Assert.That(Colors(), Is.Not.EqualTo(colors));
    }

    [Test]
    public void WhenAllSpaceshipsAreBuiltOneIsBuiltAnew()
    {
        // With no free slot left, any of the three designs is a right answer, so only membership
        // in the list is checked.
        using var play = Visit("Spaceship", Designs);
        Assert.That(Designs, Does.Contain(Place.CreativeId + Toy.AdditionalSaveId));
    }

    [Test]
    public void AnUnknownWishIsExcusedAndLeadsBack()
    {
        // The wish matches no craftable. Visit still arrives at the crafting place and then
        // declares the error as expected.
        using var play = Visit("Submarine", expected: "There is no craftable 'Submarine'.");
        Assert.That(play.Logged, Has.Some.Contains("Submarine"));
        play.Press("Escape");
        play.Until(() => !Launch.IsShowing("Crafting") && Launch.IsIdle);
    }

    [TestCase(0.1f)]
    [TestCase(1.5f)]
    [TestCase(4f)]
    public void AChildMayLeaveAtAnyMoment(float seconds)
    {
        using var play = Visit("Kite");
        play.Advance(4);
        Place.OnSelectPart(SceneTree.Current.FindAll<CraftablePartModule>().First());
        Place.CompleteCurrentStep();
        // Again and again: only the first counts.
        Place.CompleteCurrentStep();
        // The times put the leaving at different moments after the step was completed, from almost
        // at once to four seconds later.
        play.Advance(seconds);
        play.GiveUp();
        play.Until(() => !Launch.IsShowing("Crafting") && Launch.IsIdle);
        // Leaving before the end must store nothing for the kite and must not report the activity
        // as complete.
        Assert.That((SaveUtil.Crafting.GetCraftableData("Kite"), _completed.Count), Is.EqualTo((default(CraftableSaveData), 0)));
    }

    [Test]
    public void NoHandPointsThroughAQuestionWhichIsAskedAgain()
    {
        using var play = Visit("Kite");
        play.Advance(4);
        Place.OnSelectPart(SceneTree.Current.FindAll<CraftablePartModule>().First());
        // A hand has to be showing before the question comes; otherwise its absence afterwards
        // would prove nothing.
        play.Until(() => Hands.Shown != null);
        Managers.LocationManager.GoBack();
        play.Until(() => Launch.IsShowing("UnfinishedDialog"));
        // Thirty looks 0.1 seconds apart cover the first three seconds of the question, so a hand
        // that comes up only briefly is likely to be noticed too.
        for (var looks = 0; looks < 30; looks++)
        {
            play.Advance(0.1f);
            Assert.That(Hands.Shown, Is.Null);
        }

        play.Until(() => play.Sounds.Count(sound => sound == "Unfinished_Question") == 2, 40);
    }

    [Test]
    public void TheChosenPaintKeepsItsTickHoweverFarTheTrayIsPulled()
    {
        using var play = Visit("Planet");
        play.Advance(4);
        Place.OnSelectPart(SceneTree.Current.FindAll<CraftablePartModule>().First());
        GoOn(play);
        play.Until(
            () => Managers.DialogManager.GetActiveDialog<CraftingPaintSelection_Ctrl>("CraftingPaintSelectionDialog") != null);
        play.Advance(3);
        IEnumerable<CraftablePaintModule> Paints() => SceneTree.Current.FindAll<CraftablePaintModule>();
        bool IsTicked(CraftablePaintModule paint) => paint.Selected!.Node.IsSwitchedOn;
        var chosen = Paints().First(IsTicked);
        // Id and height are copied now because the module itself is gone after the pulls. Drag
        // takes fractions of the window, hence the division: 100 in a window 200 high gives 0.5.
        var (id, height) = (chosen.Id, Fingers.PlaceOf(chosen.Node).Y / play.App.Get<Screen>().Size.Y);
        for (var pulls = 0; pulls < 12; pulls++)
        {
            play.Drag(0.2f, new(0.3f, height), new(0.8f, height));
            play.Advance(0.5f);
            // Compares the ticked paints with those of the chosen id that exist at this moment. If
            // the paint is out of the tray both lists are empty, and if it appears twice both
            // copies must be ticked.
            Assert.That(Paints().Where(IsTicked).Select(paint => paint.Id),
                Is.EqualTo(Paints().Where(paint => paint.Id == id).Select(paint => paint.Id)));
        }

        // Makes sure that the pulls went far enough: the tick has to survive on a new module, not
        // merely on the old one.
        Assert.That(chosen.Exists(), Is.False, "the tray has made it anew");
    }

    [Test]
    public void WhenTheDrawingCannotBeWrittenTheChildIsToldAndTheToyIsFinishedAllTheSame()
    {
        using var play = Visit("Planet");
        // A folder lies where the file should go.
        Directory.CreateDirectory(ColoringSerialization.GetColoringSavePath("craft_Planet"));
        play.Advance(4);
        Place.OnSelectPart(SceneTree.Current.FindAll<CraftablePartModule>().First());
        GoOn(play);
        play.Until(
            () => Managers.DialogManager.GetActiveDialog<CraftingPaintSelection_Ctrl>("CraftingPaintSelectionDialog") != null);
        play.Advance(3);
        // Carried there, paint does not wait for a tap.
        Place.SelectColorPosition(Red, new Vector2(1229, 790));
        // Paint is applied twice, as with the two taps of PaintBody, where the first leaves the
        // continue button off.
        Place.SelectColorPosition(Red, new Vector2(1229, 790));
        Assert.That(Toy.MainColor, Is.EqualTo(Red));
        // The crayon begins in this colour, and must not draw unseen.
        var crayon = Managers.DataHub.GetData<ColorsData>()!.Colors[71].ToColor();
        // Gives the toy the crayon's own colour. The paper takes the colour of the toy, so the
        // drawing step must select another one for its strokes to show.
        Place.SelectColorPosition(crayon, new Vector2(1229, 790));
        GoOn(play);
        play.Until(() => Managers.DialogManager.GetActiveDialog<ColoringHud_Ctrl>("ColoringHud") is { IsEntered: true });
        play.Advance(0.5f);
        Assert.That(Managers.DialogManager.GetActiveDialog<ColoringHud_Ctrl>("ColoringHud")!.SelectedColor,
            Is.Not.EqualTo(crayon));
        GoOn(play);
        play.Until(() => Managers.DialogManager.GetActiveDialog<GenericMessage_Ctrl>("GenericMessageDialog") != null);
        Assert.That(play.TakeComplaints(), Has.Some.Contains("craft_Planet"));
        // The reveal must come in spite of the failed drawing, and the toy's own data must be
        // saved without it.
        play.Until(() => Place.RevealEffect.IsActive);
        Assert.That(SaveUtil.Crafting.GetCraftableData("Planet"), Is.Not.Null);
    }

    [Test]
    public void WhoOnlyPaintsAToyAnewKeepsTheDrawingOnItUnlessItTakesACleanSheet()
    {
        // The four builds share one folder and depend on their order: a first sheet is blank, a
        // stroke makes it drawn, painting anew without drawing keeps that stroke, and only the
        // clean sheet empties it again.
        Assert.That(IsBuiltBlank(_ => { }), Is.True);
        Assert.That(IsBuiltBlank(play => play.Drag(0.2f, new(0.3f, 0.5f), new(0.6f, 0.5f))), Is.False);
        Assert.That(IsBuiltBlank(_ => { }), Is.False);
        Assert.That(IsBuiltBlank(TakeCleanSheet), Is.True);

        static void TakeCleanSheet(HeadlessGame play)
        {
            // The sheet is cleared in two taps, with time between them for "Bin" to become
            // tappable.
            play.Tap("Refresh");
            play.Advance(1.5f);
            play.Tap("Bin");
            play.Advance(1);
        }

        bool IsBuiltBlank(Action<HeadlessGame> draw)
        {
            // A new game for each call, disposed on return, so the next build can know the earlier
            // drawing only through the folder.
            using var play = Visit("Planet");
            play.Advance(4);
            Place.OnSelectPart(SceneTree.Current.FindAll<CraftablePartModule>().First());
            GoOn(play);
            play.Until(() => Place.CurrentStep == CraftingLocation.CraftingStep.SelectColors);
            play.Advance(3);
            Place.SelectColorPosition(Red, new Vector2(1229, 790));
            Place.SelectColorPosition(Red, new Vector2(1229, 790));
            GoOn(play);
            play.Until(() => Managers.DialogManager.GetActiveDialog<ColoringHud_Ctrl>("ColoringHud") is { IsEntered: true });
            play.Advance(1);
            draw(play);
            GoOn(play);
            // The drawing is judged only once the reveal is on, after the paper step has been
            // completed.
            play.Until(() => Place.RevealEffect.IsActive);
            return ColoringSerialization.IsBlank("craft_Planet");
        }
    }

    [Test]
    public void PartsOfANamedGroupAreInTheirOrder()
    {
        CraftablePartUIItem Part(string id, string group, string section, int order) =>
            new() { Id = id, Group = group, CraftableSectionId = section, Order = order };
        // Parts of group "g" are sorted by Order, so a2 with 2 and a1 with 1 come out as "a1 a2".
        // Parts without a group name are gathered by section and keep the order they came in: x
        // with 5 stays before z with 1.
        var groups =
            CraftingPartSelection_Ctrl.GroupItems([Part("a2", "g", "s", 2), Part("x", "", "s1", 5), Part("a1", "g", "s", 1),
                Part("y", "", "s2", 0), Part("z", "", "s1", 1)]);
        Assert.That(string.Join(" | ", groups.Select(group => string.Join(' ', group.Select(part => part.Id)))),
            Is.EqualTo("a1 a2 | x z | y"));
    }

    [Test]
    public void TheToyStandsBesideThePaperInEveryShapeOfWindow()
    {
        using var play = Visit("Rocket");
        GoOnToThePaper(play);

        // Goes from 320 by 200 to a much wider shape, from 1.6 to about 2.3, while the paper is
        // already open, so the toy's place has to be worked out again.
        play.App.Get<Screen>().Resize(420, 180);
        play.Advance(0.5f);
        Assert.That(Vector3.Distance(Place.CraftableAttachPoint.Position, Place.DrawingCraftablePosition.Position),
            Is.EqualTo(Place.Data!.DrawingOffset.Length()).Within(0.01f));
    }

    [Test]
    public void WhoLeavesAsTheToolBoxComesUpHearsItNoMore()
    {
        using var play = Visit("Kite");
        GoOnToThePaper(play);

        // No time passes between opening the tool box and leaving, so the place changes while the
        // box is still on its way. It must not turn up in the next location.
        Managers.DialogManager.GetActiveDialog<ColoringHud_Ctrl>("ColoringHud")!.OpenToolBox();
        Managers.LocationManager.GoTo("ErrorRecovery");
        play.Until(() => Launch.IsShowing("ErrorRecovery") && Launch.IsIdle);
        Assert.That(Launch.IsShowing("ColoringToolsDialog"), Is.False);
    }

    [Test]
    public void WhoRestsBeforeTheOpenToolBoxIsAskedToDraw()
    {
        using var play = Visit("Kite");
        GoOnToThePaper(play);
        Managers.DialogManager.GetActiveDialog<ColoringHud_Ctrl>("ColoringHud")!.OpenToolBox();
        // Marks where the sounds stand now, so that only those of the following idle minute are
        // judged; the painting reminder may well have been heard earlier.
        var before = play.Sounds.Count();
        play.Advance(60);
        Assert.That(play.Sounds.Skip(before), Does.Contain("Crafting_LetsDrawADesign").And.Not.Contain("Crafting_ColorEachPiece"));
    }

    /// <summary>
    /// Needs a game fresh from Visit. It picks the first part and then completes step after step
    /// through the location itself, without the button, until the drawing dialog has entered, so
    /// callers need not know how many steps lie between.
    /// </summary>
    private static void GoOnToThePaper(HeadlessGame play)
    {
        play.Advance(4);
        Place.OnSelectPart(SceneTree.Current.FindAll<CraftablePartModule>().First());
        // True both while the dialog is missing and while it is still entering.
        while (Managers.DialogManager.GetActiveDialog<ColoringHud_Ctrl>("ColoringHud") is not { IsEntered: true })
        {
            Place.CompleteCurrentStep();
            play.Advance(4);
        }
    }

    /// <summary>
    /// Goes on as a child would, by tapping the button. It waits for the button to become active,
    /// so it also serves as a check that the current step can be completed.
    /// </summary>
    private static void GoOn(HeadlessGame play)
    {
        play.Until(() => Place.ContinueButton!.IsActive);
        play.Step();
        play.Tap("GoOn");
    }

    /// <summary>
    /// Taps the toy near the middle of the window; it needs the paint selection to be open.
    /// </summary>
    private static void PaintBody(HeadlessGame play)
    {
        play.Tap(0.5f, 0.55f);
        play.Advance(0.3f);
    }

    private HeadlessGame InSpace()
    {
        var play = new HeadlessGame(320, 200, _folder);
        play.StartInWorld(District.Space, 27);
        FirstDay.Skip();
        FirstDay.TakePrizes();
        // The listeners are added after the first day's prizes have been taken, so the lists start
        // with what happens in the test itself.
        Signal.AddListener(SignalType.CreativityAwarded, _dust.Add);
        Signal.AddListener(SignalType.ActivityComplete, _completed.Add);
        play.Advance(2);
        return play;
    }

    /// <summary>
    /// Opens the crafting place with the given wish, coming from the lab. The caller owns the
    /// returned game and must dispose it.
    /// </summary>
    private HeadlessGame Visit(string wish, string[]? built = null, string expected = "")
    {
        var play = new HeadlessGame(320, 200, _folder);
        play.Start("LabMap");
        play.Until(() => Launch.IsShowing("LabMap") && Launch.IsIdle);
        Signal.AddListener(SignalType.ActivityComplete, _completed.Add);
        // Puts bare records without sections into the save data, which makes the ids count as
        // built. This has to happen before GoTo, because the free slot is chosen on arrival. In
        // the raw string doubled braces insert the id and single ones are JSON.
        foreach (var id in built ?? [])
            SaveUtil.Crafting.Craftables.Add(RecordJson.Read<CraftableSaveData>($$"""{"Id":"{{id}}","Sections":[]}"""));
        // Both values must be set before GoTo: one says what is built, the other where leaving
        // leads back to.
        Managers.LocationManager.SetDestinationData(DestinationKey.SelectorData, wish);
        Managers.LocationManager.SetDestinationData(DestinationKey.ReturnLocation, "LabMap");
        Managers.LocationManager.GoTo("Crafting");
        play.Until(() => Launch.IsShowing("Crafting") && Launch.IsIdle);
        if (expected.Length > 0)
            play.ExpectError(expected);
        return play;
    }
}
