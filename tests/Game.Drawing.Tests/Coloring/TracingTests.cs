/*
 * Plays a tracing page, in which lines are followed step by step, and checks its steps, hints,
 * view and saving. Begin chooses the tracing in the middle of the browser and waits until it is
 * ready to be drawn on. Tests then go on like a child, with Draw and taps on the buttons, or jump
 * ahead with Page.Advance(0, instant: true). The last entry of Page.Steps is the finished picture,
 * so loops stop at Count - 1 to reach it and at Count - 2 to stay on the last line. What was kept
 * is read from the book "Tracings" or from the folder "TracingPages".
 */
using System.Numerics;
using Pelmora.Coloring;
using Pelmora.Coloring.Tracing;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Tests.Coloring;

public sealed class TracingTests
{
    private PaintingChild _child = null!;

    /// <summary>
    /// Only for use while a tracing lies on the table; a finished one opens as a page to colour.
    /// </summary>
    private TracingPage Page => _child.Table.Surface.Tracing!;

    /// <summary>The steps whose lines can be seen.</summary>
    private string Shown => string.Join(' ', Page.Steps.Index()
        .Where(step => step.Item.Splines.Any(line => line.Node.IsActive))
        .Select(step => step.Index));

    [SetUp]
    public void Begin()
    {
        _child = new("TracingBrowser");
        _child.Reach("TracingBrowserDialog");
        _child.Game.Tap(0.5f, 0.5f);
        _child.Reach("ColoringHud");
        // Lets the opening play out, so that tests start with the first step in view.
        _child.Game.Advance(4);
    }

    [TearDown]
    public void End() => _child.Dispose();

    [Test]
    public void ATracingPaysOnceAndThenLeadsToItsPage()
    {
        // The rewards, the time of the last one and the multiplier are fixed first, so the 8
        // expected at the end does not depend on earlier play. The time comes from the game's own
        // clock.
        FirstDay.Skip();
        (SaveUtil.Rewards.TotalRewards, SaveUtil.Rewards.LastRewardTime) = (3, _child.Game.App.Clock.UtcNow.Ticks);
        Managers.RewardManager.ThemeMultiplier = 1;
        _child.Draw();

        var table = Managers.LocationManager.GetCurrentLocation<ColoringLocation>()!;
        table.CompleteTracing();
        // The second call must add nothing to the meter and must not hinder the way to the
        // browser.
        table.CompleteTracing();
        _child.Reach("BookBrowserDialog");

        Assert.That(SaveUtil.Rewards.CreativityMeter, Is.EqualTo(8));
    }

    [TestCase("Done", TestName = "The big button makes a page to colour of a finished tracing")]
    [TestCase("Top/Back", TestName = "The way back does so too")]
    [TestCase("", TestName = "And so does walking away")]
    public void AFinishedTracingIsKept(string button)
    {
        _child.Draw();
        for (var step = 0; step < Page.Steps.Count - 1; step++)
        {
            Assert.That(Shown, Is.EqualTo($"{step}"));
            // The first step is left by the button that appears with the praise, later ones by
            // Skip without a line. One drawn line is thus enough for the whole tracing to count as
            // drawn.
            _child.Game.Tap(step == 0 ? WaitForPraise() : "Skip");
            _child.Game.Advance(4);
        }

        Assert.That(_child.Game.Sounds, Does.Contain("Tracing_Whole").And.Contain("TraceSun_5"));
        if (button.Length > 0)
            _child.Game.Tap(button);
        else
            _child.Game.Advance(40);

        _child.Reach("BookBrowserDialog");
        Assert.That(Managers.ArtOrganizer.GetBook("Tracings")!.Pages, Is.EqualTo(new[] { _child.PageInFront }));
        _child.OpenPage();
        Assert.That(_child.Table.PageType, Is.EqualTo(ColoringType.Coloring));
        // The colour is taken before the stroke at a point in the middle of its way, so that the
        // same point can be compared afterwards.
        var paper = _child.Game.ColorAt(0.5f, 0.8f);
        _child.Game.Drag(0.3f, new Vector2(0.4f, 0.8f), new Vector2(0.6f, 0.8f));
        _child.Game.Step(5);
        Assert.That(_child.Game.ColorAt(0.5f, 0.8f), Is.Not.EqualTo(paper), "paint shows on it");
    }

    [Test]
    public void WhoOnlyTapsTheCheckMarkIsAskedToDraw()
    {
        // Stops one step before the finish, so the next tap on Skip is the one that would end the
        // tracing.
        while (!Page.Steps[Page.CurrentStep + 1].IsFinish)
        {
            _child.Game.Tap("Skip");
            _child.Game.Advance(4);
        }

        _child.Game.Tap("Skip");
        _child.Game.Advance(0.5f);
        // With nothing drawn, the tap must not finish the tracing and has to bring the request to
        // follow the line. After one Draw the same tap is enough.
        Assert.That((Page.Step!.IsFinish, _child.Game.Sounds.Contains("Tracing_Follow")), Is.EqualTo((false, true)));
        _child.Draw();
        _child.Game.Tap("Skip");
        Assert.That(Page.Step!.IsFinish);
    }

    [Test]
    public void NobodyIsSentToTheCheckMarkWhileDrawing()
    {
        _child.Game.Advance(6);
        // The 6 before and the 10 of drawing make 16, the same time that brings the hint below
        // when the child rests. The hint can stay away here only if drawing starts the wait anew.
        _child.Game.Drag(10, new(0.3f, 0.4f), new(0.5f, 0.5f), new(0.6f, 0.3f));
        Assert.That(_child.Game.Sounds, Does.Not.Contain("Tracing_Inactivity_TapTheCheckMark"));
        _child.Game.Advance(16);
        Assert.That(_child.Game.Sounds, Does.Contain("Tracing_Inactivity_TapTheCheckMark"));
    }

    [TestCase(true, TestName = "Closing the window after the last line keeps the picture")]
    [TestCase(false, TestName = "So does the way back")]
    public void LeavingAfterTheLastLine(bool closes)
    {
        // Leaves the tracing on its last line, one step short of the finish. A picture drawn that
        // far has to be kept without a tap on the button.
        while (Page.CurrentStep < Page.Steps.Count - 2)
            Page.Advance(0, instant: true);
        _child.Game.Advance(1);
        _child.Draw();
        if (closes)
            Lifecycle.Current.Close();
        else
            _child.GoBack("BookBrowserDialog");
        Assert.That(Managers.ArtOrganizer.GetBook("Tracings")!.Pages, Has.Count.EqualTo(1));
    }

    [Test]
    public void AFinishedPictureIsWrittenWhileTheChildLooksAtIt()
    {
        while (Page.CurrentStep < Page.Steps.Count - 1)
            Page.Advance(0, instant: true);
        _child.Game.Advance(3);
        var first = ReadKept();
        _child.Draw();
        _child.Game.Advance(3);
        Assert.That(ReadKept(), Is.Not.EqualTo(first), "with what was added");

        // Single demands one thumbnail only, so the second writing has to replace the first file
        // and not add another beside it.
        byte[] ReadKept() => File.ReadAllBytes(
            Directory.GetFiles(Path.Combine(_child.Game.DataFolder, "TracingPages"), "*_thumb.jpg").Single());
    }

    [TestCase("Done", "BookBrowserDialog", TestName = "A tracing that could not be written can be saved later")]
    [TestCase("Top/Back", "TracingBrowserDialog", TestName = "One that is left all the same waits for room")]
    public void APageThatCannotBeWritten(string button, string screen)
    {
        var folder = Path.Combine(_child.Game.DataFolder, "TracingPages");
        Directory.Delete(folder, recursive: true);
        // A file now has the folder's name, so nothing can be written into the folder. The folder
        // has to be deleted first, since both cannot share one path.
        File.WriteAllText(folder, "in the way");
        while (Page.CurrentStep < Page.Steps.Count - 1)
            Page.Advance(0, instant: true);
        _child.Game.Advance(3);
        _child.Game.Tap("Done");
        _child.Reach("GenericMessageDialog");
        _child.Game.TakeComplaints();
        Assert.That(_child.Game.Sounds, Does.Contain("CreateAPage_NotSaved"));

        _child.Find<GenericMessage_Ctrl>("GenericMessageDialog").HandleClose();
        // For Done the way is cleared before the second tap, so that this tap can save. For the
        // way back it stays blocked until the browser is reached, and the page has to be written
        // after that without another tap.
        if (button == "Done")
            File.Delete(folder);
        _child.Game.Advance(3);
        _child.Game.Tap(button);
        _child.Reach(screen);
        _child.Game.TakeComplaints();
        if (button != "Done")
            File.Delete(folder);
        _child.Game.Advance(6);
        // Both the page and its thumbnail have to be there under the id in the book, in any order
        // and with no other file. The folder itself has to be made anew, because the test has
        // deleted it.
        Assert.That(Directory.GetFiles(folder), Is.EquivalentTo(new[] { ".jpg", "_thumb.jpg" }.Select(
            ending => Path.Combine(folder, Managers.ArtOrganizer.GetBook("Tracings")!.Pages.Single() + ending))));
    }

    [Test]
    public void TheQuestionWhetherItMayBeLostShowsOnlyItsPaper()
    {
        _child.Game.App.Get<Screen>().Resize(1024, 768);
        _child.Game.Advance(1);
        _child.Draw();
        Managers.LocationManager.GoBack();
        _child.Reach("UnfinishedDialog");
        _child.Game.Advance(1);
        // Blue has little red in it, so a red part above 0.95 means that the light paper shows at
        // this point.
        Assert.That(Color.Hex(_child.Game.ColorAt(0.34f, 0.574f)).R, Is.GreaterThan(0.95f), "no blue above it");
    }

    [Test]
    public void NobodyAsksForATracingThatIsKeptOrLeadsAwayFromOneThatIsNot()
    {
        Managers.TutorialManager.ShowsTutorials = true;
        _child.Draw();
        _child.Game.Advance(25);
        Assert.That(_child.Game.Sounds, Does.Not.Contain("Coloring_WayOut"));
        while (Page.CurrentStep < Page.Steps.Count - 1)
            Page.Advance(0, instant: true);
        // Another test finds the picture on disk after 3, so by now there is nothing left for a
        // hint to save to ask for.
        _child.Game.Advance(11.5f);
        _child.Game.Tap("Done");
        _child.Reach("BookBrowserDialog");
        Assert.That(_child.Game.Sounds, Does.Not.Contain("Tracing_Inactivity_TapToSave"));
    }

    [TestCase(640, 400)]
    [TestCase(512, 384)]
    public void EveryStepLiesOnTheBoardAndNothingElseDoes(int width, int height)
    {
        var canvas = _child.Table.Surface;
        var screen = _child.Game.App.Get<Screen>();
        // A wide size comes first, so the board has to follow a change of the screen and is not
        // just laid out once.
        screen.Resize(840, 360);
        _child.Game.Advance(1);
        screen.Resize(width, height);
        _child.Game.Advance(1);
        // The window is measured from the middle of the screen. With a centre of (0, 0) on a
        // screen of 640 by 400, the board's centre is (320, 200).
        var board = Rect.Around(screen.Size / 2 + canvas.Window!.Value.Center, canvas.Window.Value.Size);
        foreach (var step in Page.Steps)
        {
            var points = step.Splines.SelectMany(line => line.Spline.Samples.Select(line.Node.ToWorld))
                .Select(canvas.MainCamera.WorldToScreen);
            // A line is wider than its points.
            var inside = Rect.Around(board.Center, board.Size * 0.94f);
            // The factor 0.94 leaves 3 percent free at each side, which is 15 on a board 500 wide.
            Assert.That(points.All(point => inside.Contains(new(point.X, point.Y))), step.Node.Name);
            // The corners are drawn in by one so that they lie just within the board. Both have to
            // hit the surface, which shows that it fills the board.
            var corners = new[] { board.Min + Vector2.One, board.Max - Vector2.One };
            Assert.That(corners.Select(canvas.ConvertScreenPointToSurfacePoint).All(canvas.IsPointInsideSurface), step.Node.Name);
            // Comes after the checks, so that each step is examined while it is the current one.
            Page.Advance(0, instant: true);
            _child.Game.Advance(1);
        }
    }

    [TestCase(true, false, true, TestName = "A line that was pushed out of sight comes back to a child that rests")]
    [TestCase(true, true, false, TestName = "Between two lines, nobody moves the page")]
    [TestCase(false, false, false, TestName = "Nor while the child can see its line")]
    public void TheViewIsTheChilds(bool isPushedAway, bool draws, bool comesBack)
    {
        var canvas = _child.Table.Surface;
        canvas.SetZoomFactor(3);
        // Ten times the page's size is far out of sight, while the first sample of the line puts
        // the line itself into view. The check below confirms this before any time passes.
        canvas.SetPanPosition(isPushedAway ? canvas.Size * 10 : Page.Step!.Samples.First().AsVector2());
        var view = canvas.GetPanPosition();
        Assert.That(Page.Step!.Samples.Any(canvas.Shows), Is.Not.EqualTo(isPushedAway));
        for (var second = 0; second < 18; second++)
        {
            // A turn lasts 1 either way, 0.2 of drawing and 0.8 of rest or a whole rest, so the
            // cases differ in what the child does and not in how long it takes.
            if (draws)
                _child.Game.Drag(0.2f, new Vector2(0.5f, 0.5f), new Vector2(0.55f, 0.5f));
            _child.Game.Advance(draws ? 0.8f : 1);
        }

        Assert.That((canvas.GetZoomFactor() < 2.9f, canvas.GetPanPosition() != view), Is.EqualTo((comesBack, comesBack)));
    }

    [Test]
    public void ThePenThatShowsTheWayStaysOnTheBoard()
    {
        var canvas = _child.Table.Surface;
        canvas.SetZoomFactor(3);
        canvas.SetPanPosition(Page.Step!.Samples.First().AsVector2());
        var pen = SceneTree.Current.FindAll<TracingCues>().Single().Pen;
        // At zoom 3 around the first sample, part of the line lies beyond the board, so the pen
        // has to leave it on its way.
        Page.ShowWay();
        var (shownOnBoard, shownBeside, framesBeside) = (false, false, 0);
        _child.Game.Until(() =>
        {
            if (Page.Step.Traced is not { } line)
                return true;
            var isOnBoard = canvas.Shows(line.Tracer.Node.Position);
            framesBeside += isOnBoard ? 0 : 1;
            shownOnBoard |= isOnBoard && pen.Alpha > 0.5f;
            shownBeside |= !isOnBoard && pen.Alpha > 0;
            return false;
        });
        // The pen has to be seen on the board and not even faintly beside it. More than 5 frames
        // beside the board make sure that the second value was really put to the test.
        Assert.That((shownOnBoard, shownBeside, framesBeside > 5), Is.EqualTo((true, false, true)));
    }

    [Test]
    public void NeitherPaperNorToolsAreWithinReachBesideTheBoard()
    {
        var blank = _child.CopyPaint();
        // At 0.17 the finger is beside the board, and the tap at 0.03 lies near the screen's edge.
        // Neither may leave paint or open the tool box.
        _child.Game.Drag(0.3f, new Vector2(0.17f, 0.5f), new Vector2(0.17f, 0.6f));
        _child.Game.Step(5);
        _child.Game.Tap(0.5f, 0.03f);
        _child.Game.Advance(1);

        Assert.That(_child.CopyPaint(), Is.EqualTo(blank));
        Assert.That(Launch.IsShowing("ColoringToolsDialog"), Is.False);
    }

    [Test]
    public void TheLinesShowOnThePaper()
    {
        var line = Page.Steps[0].Splines[0];
        // The viewport place runs from 0 to 1, as ColorAt takes it. The point lies three tenths
        // along the line and is compared with the middle of the screen.
        var place = _child.Table.EnvCamera!.WorldToViewport(line.Node.ToWorld(line.Spline.PointAt(0.3f)));

        Assert.That(_child.Game.ColorAt(place.X, place.Y), Is.Not.EqualTo(_child.Game.ColorAt(0.5f, 0.5f)));
    }

    [Test]
    public void TheStepsFollowUndoAndRedo()
    {
        _child.Draw();
        _child.Game.Tap(WaitForPraise());
        _child.Game.Advance(5);
        _child.Draw();
        _child.Draw();
        var shown = new List<string> { Shown };
        // One line lies on step 0 and two on step 1. The first two undos take the lines of step 1,
        // which stays in view; the third takes the line of step 0 and leads back to it. The first
        // redo returns that line, still on step 0, and the second brings step 1 back.
        foreach (var signal in new[] { SignalType.Undo, SignalType.Undo, SignalType.Undo, SignalType.Redo, SignalType.Redo })
        {
            Signal.Send(signal);
            shown.Add(Shown);
        }

        Assert.That(string.Join(", ", shown), Is.EqualTo("1, 1, 1, 0, 0, 1"));
    }

    [Test]
    public void ATracingThatIsGivenUpLeavesNoFile()
    {
        _child.Draw();
        _child.Game.Advance(3);
        _child.Game.GiveUp();
        _child.Reach("TracingBrowserDialog");

        // Searches all folders below the data folder, so a file left in any of them fails the
        // test.
        Assert.That(Directory.GetFiles(_child.Game.DataFolder, "fd_*", SearchOption.AllDirectories), Is.Empty);
    }

    /// <summary>Gives the name of the button that invites then.</summary>
    private string WaitForPraise()
    {
        // Callers use this as the argument of Tap, so the wait is over before the tap is made.
        _child.Game.Until(() => _child.Game.Sounds.Contains("Tracing_FirstPraise"));
        return "Next";
    }
}
