/*
 * Checks coloring on the pixel table, the library it is opened from, the saving of pieces and the
 * printer. Most tests open a page written as text, act through PixelChild and read the grid back
 * with PixelPictures.Tell, where x is a colored square, - an empty one and # a line. The words of
 * such a text are rows from the top down, while At counts rows from the bottom, so in a page of
 * two rows y = 1 is the first word. Lessons are started by hand with AskToPrint, once the table is
 * showing.
 */
using System.Numerics;
using Pelmora.Creations.Pixels;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Files;
using static Pelmora.Tests.Creations.PixelChild;

namespace Pelmora.Tests.Creations;

/// <summary>The library of pages, the graph paper and the printer beside it.</summary>
public sealed class PixelColoringTests
{
    /// <summary>
    /// The stroke crosses the whole upper row in 0.04 seconds, so the squares between two touches
    /// have to be filled in. It starts on r and therefore skips g, but colors the r squares behind
    /// it again.
    /// </summary>
    [TestCase("rrRrr#ggrr", TestName = "A quick stroke leaves no gap and keeps to its region")]
    [TestCase("rrRrr#ggrrr", TestName = "So it does on a page of odd width")]
    public void Tools(string row)
    {
        using var child = new PixelChild();
        child.Open($"{row} {row}");
        // The second case is one square wider, and this adds the missing x or - to the expected
        // rows.
        var rest = row.Length - 10;
        child.Game.Drag(0.04f, At(0, 1), At(row.Length - 1, 1));
        Assert.That(PixelPictures.Tell(Grid).Split(' ')[0], Is.EqualTo("xxxxx#--xx" + new string('x', rest)));
        // At gives shares of the screen, so the step to the diagonal neighbor is turned into
        // pixels before width and height are compared.
        var square = (At(1, 1) - At(0, 0)) * new Vector2(640, 400);
        Assert.That(square.X, Is.EqualTo(square.Y).Within(0.1), "squares are square");

        Signal.Send(SignalType.SelectColoringTool, ToolType.PixelBucket);
        // The bucket fills the region g in both rows but not the r squares at 8 and 9, although
        // the finger ends there: a drag keeps to the region where it began.
        child.Game.Drag(0.2f, At(6, 0), At(9, 0));
        Signal.Send(SignalType.SelectColoringTool, ToolType.Eraser);
        child.Touch(1, 1);
        Assert.That(PixelPictures.Tell(Grid), Is.EqualTo($"x-xxx#xxxx{new string('x', rest)} -----#xx--{new string('-', rest)}"));
    }

    /// <summary>
    /// Starting on a line gives the stroke no region of its own, so it takes the first it meets, r,
    /// and then leaves out g.
    /// </summary>
    [Test]
    public void ALineThatBeginsOnInkColorsTheFirstRegionBehindIt()
    {
        using var child = new PixelChild();
        child.Open("##rr#gg# ########");
        child.Game.Drag(0.2f, At(0, 1), At(7, 1));
        Assert.That(PixelPictures.Tell(Grid), Is.EqualTo("##xx#--# ########"));
    }

    /// <summary>
    /// What counts is whether something was colored, not whether the screen was touched: 0.03 lies
    /// beside the page, 0.5 on it.
    /// </summary>
    [TestCase(0.03f, 0.03f, "Coloring_UseFinger", TestName = "Who has only touched the wall is shown how to color")]
    [TestCase(0.5f, 0.5f, "Coloring_TapToolBox", TestName = "Who has colored hears of the tool box")]
    [TestCase(0.03f, 0.5f, "Coloring_TapToolBox", TestName = "So does who has come onto the page from the wall")]
    public void Hints(float from, float to, string hint)
    {
        using var child = new PixelChild();
        child.Open("rrrr rrrr");
        child.Game.Drag(0.3f, new Vector2(from, 0.5f), new Vector2(to, 0.5f));
        child.Game.Advance(62);
        // Intersect drops repeats, so a hint may be heard more than once, but the other one must
        // not be heard at all.
        Assert.That(child.Game.Sounds.Intersect(["Coloring_UseFinger", "Coloring_TapToolBox"]), Is.EqualTo([hint]));
    }

    /// <summary>
    /// Neither the wall nor a line puts color on the page, so the first thing shown must still be
    /// coloring, and only the second the printer.
    /// </summary>
    [TestCase(false, TestName = "A beginner who has touched the wall is led to the page before the printer")]
    [TestCase(true, TestName = "So is one who has touched only lines")]
    public void FirstThePageThenThePrinter(bool isOnLine)
    {
        using var child = new PixelChild();
        child.Open("#rrr rrrr");
        Managers.TutorialManager.ShowsTutorials = true;
        if (isOnLine)
            child.Touch(0, 1);
        else
            child.Game.Tap(0.03f, 0.5f);
        child.Game.DoAsShown();
        Assert.That(Grid.HasColor);
        child.Game.DoAsShown();
        child.Game.Until(() => Table.Printer.Node.IsActive);
    }

    /// <summary>
    /// The wait is more than twice the 62 seconds after which Hints hears a hint. While the lesson
    /// is pointing at the printer, both idle hints have to keep quiet.
    /// </summary>
    [TestCase(false, TestName = "Who is asked to print is not shown how to color")]
    [TestCase(true, TestName = "Who is asked to print is not sent to the tool box")]
    public void OnlyTheLessonPoints(bool hasColored)
    {
        using var child = new PixelChild();
        child.Open("rrrr rrrr");
        if (hasColored)
            child.Touch(1, 1);
        AskToPrint();
        child.Game.Advance(130);
        Assert.That(child.Game.Sounds.Intersect(["Coloring_UseFinger", "Coloring_TapToolBox"]), Is.Empty);
        child.Game.DoAsShown();
        Assert.That(child.Game.Sounds, Does.Contain("Coloring_Pixel_Printer"));
    }

    [Test]
    public void AZoomedPageIsColouredWhereItIsTouched()
    {
        using var child = new PixelChild();
        child.Open("#rrrr# ###### #rrrr#");
        child.Game.Pinch(0.5f, 0.57f, 5);
        child.Game.Advance(1);
        // The zoom ends at 3. The page is then moved as well, so the touch lands right only if
        // both are taken into account.
        Assert.That(Table.Surface.GetZoomFactor(), Is.EqualTo(3).Within(0.01));
        Table.Surface.SetPanPosition(new(0, 120));
        child.Touch(3, 2);
        Assert.That(PixelPictures.Tell(Grid), Is.EqualTo("#--x-# ###### #----#"));
    }

    /// <summary>
    /// The first finger of a pinch comes down like a touch. With the bucket in hand a leak would
    /// flood the whole page, which is one region, and taking it back must not take the earlier
    /// square along.
    /// </summary>
    [Test]
    public void TheFirstOfTwoFingersLeavesNoPaintAndTheStrokeBeforeItStays()
    {
        using var child = new PixelChild();
        child.Open("rrrrrr rrrrrr");
        child.Touch(1, 1);
        Signal.Send(SignalType.SelectColoringTool, ToolType.PixelBucket);
        child.Game.Pinch(0.5f, 0.57f, 1.2f);
        Assert.That(PixelPictures.Tell(Grid), Is.EqualTo("-x---- ------"));
    }

    [Test]
    public void EachVisitFromTheLibraryMakesANewPieceAndComesBackToItsPage()
    {
        using var child = new PixelChild();
        var inWorld = Managers.SaveManager.WorldSave.PixelArtSaves;
        // Fourteen figures already stand in the world, so of the two new ones the second goes
        // beyond fifteen.
        inWorld.AddRange(Enumerable.Range(0, 14).Select(number => $"pix_{number}"));
        child.Game.Advance(2.5f);
        child.Game.Tap(0.2f, 0.5f);
        child.Game.Advance(1);
        Assert.That(Launch.IsShowing("PixelBrowser"), "a page at the side only comes near");

        for (var visit = 0; visit < 3; visit++)
        {
            child.OpenMiddlePage();
            Assert.That((Table.CreativeId, Grid.HasColor), Is.EqualTo(("Pixel_Fox", false)));
            // The first visit only looks, and must leave neither a piece nor a figure.
            if (visit > 0)
                child.Touch(20, 12);
            child.GoBack("PixelBrowser");
        }

        Assert.That(Pieces, Has.Count.EqualTo(2), "one was only looked at");
        // 14 + 2 would be 16; the oldest, pix_0, has made room, so the list begins with pix_1.
        Assert.That((inWorld.Count, inWorld[0]), Is.EqualTo((15, "pix_1")));
        Assert.That(inWorld.TakeLast(2), Is.EquivalentTo(Pieces.Select(piece => piece.PageId)));
    }

    [Test]
    public void ThePrinterThatTheHandShowsPrintsAtTheFirstTapAlsoBesideTheOpenToolBox()
    {
        using var child = new PixelChild();
        child.OpenMiddlePage();
        Managers.DialogManager.GetDialog<ColoringHud_Ctrl>("ColoringHud")!.OpenToolBox();
        child.Game.Advance(2);
        AskToPrint();
        child.Game.DoAsShown();
        Assert.That((Launch.IsShowing("ColoringToolsDialog"), child.Game.Sounds.Contains("Coloring_Pixel_Printer")),
            Is.EqualTo((false, true)));
    }

    /// <summary>
    /// Starts in the gallery so that the page sets can be emptied before the library is first built
    /// from them.
    /// </summary>
    [Test]
    public void ALibraryWithoutPagesStaysEmpty()
    {
        using var child = new PixelChild("PixelGallery");
        Managers.DataHub.GetData<PixelPagesData>()!.PageSets.ForEach(set => set.Pages.Clear());
        child.Go("PixelBrowser");
        child.Game.Tap(0.5f, 0.5f);
        child.Game.Drag(0.2f, new(0.3f, 0.5f), new(0.7f, 0.5f));
        Assert.That(HeadlessGame.Find("Thumb"), Is.Null);
    }

    /// <summary>
    /// Both visits save the piece and write its id under the key that was asked for. Only the
    /// longer one sends the two signals, the general one before the one that names the page.
    /// </summary>
    [TestCase(5, "", TestName = "A short visit is kept and told to who asks, but earns nothing")]
    [TestCase(20, "PixelColoring, PixelColoring Pixel_Cat", TestName = "A longer one counts as played")]
    public void Leaving(float seconds, string told)
    {
        using var child = new PixelChild();
        var heard = new List<string>();
        Signal.AddListener(SignalType.ActivityComplete, name => heard.Add(name));
        Signal.AddListener(SignalType.SpecificActivityComplete, (name, page) => heard.Add($"{name} {page}"));
        child.OpenMiddlePage();
        Table.LocationStateInfo.Set(DestinationKey.MiscSaveTo, "Locker");
        child.Touch(10, 15);
        child.Game.Advance(seconds);
        child.GoBack("PixelBrowser");
        Assert.That(string.Join(", ", heard), Is.EqualTo(told));
        Assert.That(SaveUtil.Misc.DataSet.GetValue("Locker"), Is.EqualTo(Pieces.Single().PageId));
    }

    /// <summary>
    /// No square is colored, so what is paid can only come from the time spent at the printer.
    /// </summary>
    [Test]
    public void TimeAtThePrinterEarnsDustToo()
    {
        using var child = new PixelChild();
        FirstDay.Skip();
        (SaveUtil.Rewards.TotalRewards, SaveUtil.Rewards.LastRewardTime) = (3, Managers.TimeManager.UtcNow.Ticks);
        var paid = 0f;
        Signal.AddListener(SignalType.CreativityAwarded, dust => paid += dust);
        child.Open("rr");
        child.Game.Tap("PrintButton");
        child.Game.Advance(58);
        child.Go("PixelBrowser");
        Assert.That(paid, Is.EqualTo(7));
    }

    [Test]
    public void APieceIsOnTheDiskWhileTheChildRests()
    {
        using var child = new PixelChild();
        child.Open("rr");
        child.Touch(0, 0);
        child.Game.Advance(2);
        // Saving runs on in the background, so the files are looked at only after the pending
        // writes are done.
        SafeFile.WaitForAll();
        var id = Table.Surface.PieceId;
        Assert.That(ColoringSerialization.FindColoringSaveFile(id), Is.Not.Null);
        Assert.That(Texture.Decode(File.ReadAllBytes(ColoringSerialization.GetThumbnailPath(id)))!.GetPixels(),
            Is.EqualTo(Grid.Image.GetPixels()));
        Assert.That(Managers.SaveManager.WorldSave.PixelArtSaves, Is.EqualTo([id]));
        child.GoBack("PixelBrowser");
        // Leaving saves once more and must not enter the same id a second time.
        Assert.That(Managers.SaveManager.WorldSave.PixelArtSaves, Is.EqualTo([id]));
    }

    [TestCase(false, TestName = "A page that was rubbed out again becomes no figure")]
    [TestCase(true, TestName = "One that was seen to be printed stays one")]
    public void RubbingOut(bool wasPrinted)
    {
        using var child = new PixelChild();
        var inWorld = Managers.SaveManager.WorldSave.PixelArtSaves;
        inWorld.AddRange(Enumerable.Range(0, 15).Select(number => $"pix_{number}"));
        // A copy, because inWorld is the live list and changes below.
        string[] before = [.. inWorld];
        child.OpenMiddlePage();
        child.Touch(10, 15);
        child.Game.Advance(2);
        Assert.That(inWorld.Last(), Is.EqualTo(Table.Surface.PieceId));
        // Stands for the piece having been seen in print. From then on, rubbing it out must not
        // remove it.
        if (wasPrinted)
            Table.Surface.KeepPiece();
        Signal.Send(SignalType.SelectColoringTool, ToolType.Eraser);
        child.Touch(10, 15);
        child.GoBack("PixelBrowser");
        Managers.ArtOrganizer.Refresh();
        Assert.That(Pieces.Any(), Is.EqualTo(wasPrinted));
        // The list was full, so the new piece had pushed an old one out. Without a print, that one
        // has to return to its former place.
        Assert.That(inWorld.SequenceEqual(before), Is.EqualTo(!wasPrinted));
    }

    /// <summary>
    /// Follows the order of the blocks, then the turning of the finished figure, then the way back
    /// to the table.
    /// </summary>
    [Test]
    public void ThePrinterBuildsToAndFroAndItsFigureTurnsOnARubberBand()
    {
        using var child = new PixelChild();
        var game = child.Game;
        child.Open("rr. ... .r# #.r");
        var printer = Table.Printer;
        game.Tap("PrintButton");
        // Fetched before they are printed, hence also the inactive ones. The page has six squares
        // that are not empty.
        var blocks = printer.ObjectPosition.FindAll<PixelObject>(evenInactive: true).Take(6).ToArray();
        Table.DeactivatePixelPrinter();
        game.Until(() => printer.PrintingFinished);
        // The blocks are centered, so in a page three wide -1.5, -0.5 and 0.5 become 0, 1 and 2.
        // Replace removes the sign that a rounded -0 would keep.
        var places = blocks.Select(block => block.Node.LocalPosition / printer.PixelSize)
            .Select(at => $"{at.X + 1.5f:0}{at.Y:0}".Replace("-", ""));
        // Each pair is column and row from the bottom. Row 0 runs to the right (00 20), row 1 to
        // the left (21 11), row 2 is empty but still counts, so row 3 runs to the left again (13
        // 03).
        Assert.That(string.Join(' ', places), Is.EqualTo("00 20 21 11 13 03"));
        Assert.That((printer.ShadowImage.Texture!.GetPixel(7, 6).A, printer.ShadowImage.Texture.GetPixel(5, 6).A),
            Is.EqualTo((1f, 0f)));

        game.Drag(0.3f, new(0.1f, 0.5f), new(0.95f, 0.5f));
        Assert.That(printer.ObjectPosition.WorldAngles.Y, Is.InRange(280, 305));
        game.Advance(20);
        // The figure has swung back to the angle at which it rests, whatever the drag did.
        Assert.That(printer.ObjectPosition.WorldAngles.Y, Is.EqualTo(320).Within(0.5));

        // Escape closes only the printer; the touch after it proves that the table takes color
        // again.
        game.Press("Escape");
        game.Advance(0.5f);
        child.Touch(0, 3);
        Assert.That(PixelPictures.Tell(Grid), Does.StartWith("x-."));
        Assert.That(Managers.DialogManager.GetDialog("ColoringHud")!.Node.IsActive);
    }

    [Test]
    public void TheLargestPieceHurriesAndIsDrawnInOnePart()
    {
        using var child = new PixelChild();
        child.Open(string.Join(' ', Enumerable.Repeat(new string('r', 40), 30)));
        var printer = Table.Printer;
        child.Game.Tap("PrintButton");
        child.Game.Advance(5);
        child.Game.Tap("Hurry");
        child.Game.Advance(4);
        Assert.That(printer.PrintingFinished);
        var drawn = printer.ObjectPosition.FindAll<Model>().FindAll(model => model.Enabled);
        // One enabled model with 8 corners for each of 40 * 30 squares, 9600 in all, shows that
        // the blocks were merged and not drawn one by one.
        Assert.That((drawn.Count, drawn.Sum(model => model.Mesh!.Positions.Length)), Is.EqualTo((1, 40 * 30 * 8)));
    }

    /// <summary>
    /// Nothing was colored, so it is the print that makes the piece worth keeping. The building
    /// sound must not go on in the library either.
    /// </summary>
    [Test]
    public void LeavingInTheMiddleOfAPrintKeepsThePieceAndTheWayOut()
    {
        using var child = new PixelChild();
        child.OpenMiddlePage();
        child.Game.Tap("PrintButton");
        child.Game.Advance(1);
        child.Go("PixelBrowser");
        Assert.That(Pieces, Has.Count.EqualTo(1));
        Assert.That(Managers.DialogManager.GetDialog("NavigationDialog")!.Node.IsActive);
        Assert.That(Managers.SoundManager.FindPlaying("Coloring_Pixel_Build"), Is.Null);
    }

    /// <summary>
    /// Adds a lesson of one step that points at the printer, and shows it. The lesson has to be in
    /// the data before ShowTutorial looks for its id, and the game must be running.
    /// </summary>
    private static void AskToPrint()
    {
        Managers.DataHub.GetData<TutorialData>()!.Tutorials.Add(new()
        {
            Id = "Print", Enabled = true,
            Steps = [new() { ActionType = "TapMarker", StringData = "PixelPrint", FloatData = 110, DontBlockInput = true }],
        });
        Managers.TutorialManager.ShowsTutorials = true;
        Managers.TutorialManager.ShowTutorial("Print");
    }
}
