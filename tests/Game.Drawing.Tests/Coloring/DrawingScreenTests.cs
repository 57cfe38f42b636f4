/*
 * Plays whole visits to the colouring screen and checks the tools, the paper, the stickers, the
 * prizes and what is saved. Each test first puts a PaintingChild into _child, through Open or with
 * a start location of its own, and End disposes of it. Input goes in as taps, drags and signals;
 * results are read from the HUD, the location, the save data or the pixels. Paint is compared by
 * taking CopyPaint before and after a step and passing both to DrawingTable.AreAlike.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Files;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Running;

namespace Pelmora.Tests.Coloring;

/// <summary>The tools around the page, and what a visit leaves behind.</summary>
public sealed class DrawingScreenTests
{
    /// <summary>
    /// Must be set before Hud or Sheets is read, because both look things up through it.
    /// </summary>
    private PaintingChild _child = null!;

    /// <summary>
    /// Looked up again on every read, so it follows the dialog that is registered now and not one
    /// from an earlier visit.
    /// </summary>
    private ColoringHud_Ctrl Hud => _child.Find<ColoringHud_Ctrl>("ColoringHud");
    private List<DrawingPage_Module> Sheets =>
        _child.Find<DrawingList_Ctrl>("FreeDrawOptionsDialog").Node.FindAll<DrawingPage_Module>();

    [TearDown]
    public void End() => _child.Dispose();

    [Test]
    public void StrokesGoAndComeBack()
    {
        Open();
        var blank = _child.CopyPaint();
        _child.Draw();
        var drawn = _child.CopyPaint();

        Press("LiveUndo");
        Assert.That((DrawingTable.AreAlike(_child.CopyPaint(), blank), Hud.RedoBtn.IsActive), Is.EqualTo((true, true)));
        Press("LiveRedo");
        Assert.That((DrawingTable.AreAlike(_child.CopyPaint(), drawn), Hud.RedoBtn.IsActive), Is.EqualTo((true, false)));
        // Undo makes redo possible again, and the new stroke must then empty it. Without this undo
        // the button would be off already and the last check would prove nothing.
        Press("LiveUndo");
        _child.Draw();
        _child.Game.Advance(1);
        Assert.That(Hud.RedoBtn.IsActive, Is.False, "what was taken back has been replaced");
    }

    [Test]
    public void TheLogStaysQuietWhileTheToolsAreAway()
    {
        Open();
        Managers.DialogManager.Remove("ColoringHud");
        _child.Game.Advance(2);
        // The text is matched letter for letter, misspelling included. A wording that is never
        // logged gives a count of 0, and the test would pass without checking anything.
        Assert.That(_child.Game.Logged.Count(line => line.Contains("Cound not get the Dialog")), Is.LessThan(5));
    }

    [Test]
    public void OnAFullDiskThePictureWaitsForRoom()
    {
        Open();
        var kept = Path.Combine(_child.Game.DataFolder, "ColoringSaves", SafeFile.KeptFolder);
        // A plain file now has the name that SafeFile uses for a folder, and a file and a folder
        // cannot share one path. Saving fails as it would on a full disk, without filling one.
        File.WriteAllText(kept, "in the way");
        _child.Draw();
        var drawn = _child.CopyPaint();
        _child.GoBack("BookBrowserDialog");
        Assert.That(_child.Game.Sounds, Does.Contain("General_NoRoom"));
        _child.Find<GenericMessage_Ctrl>("GenericMessageDialog").HandleClose();
        _child.Game.Advance(1);
        // The paint has not reached the disk, so the game has to ask before it closes.
        Assert.That(Lifecycle.Current.AskFirst(), "whoever closes the game now loses the picture");
        _child.Game.Advance(2);
        _child.Game.Tap("Stay");
        _child.Game.Advance(1);
        // Nothing could be written, yet the page has to come back with the same paint.
        _child.OpenPage("GoOn");
        Assert.That(DrawingTable.AreAlike(_child.CopyPaint(), drawn), Is.True);

        _child.Game.TakeComplaints();
        // Deleting the blocking file makes room. The child does nothing more, so the waiting
        // picture must be written by itself while the game advances: AskFirst turns false and one
        // .gz lies directly in ColoringSaves.
        File.Delete(kept);
        _child.Game.Advance(6);
        Assert.That(Lifecycle.Current.AskFirst(), Is.False);
        Assert.That(Directory.GetFiles(Path.GetDirectoryName(kept)!, "*.gz"), Has.Length.EqualTo(1));
    }

    [Test]
    public void ThePaperTakesTheColourThatWasAskedForOnce()
    {
        _child = new("Coloring", ("BackgroundColor", "FF0000"), ("ClearBackground", "true"));
        _child.Reach("ColoringHud");
        // The middle of the page is red and the flag already reads false, so the wish to clear has
        // been used up by this visit.
        Assert.That((_child.Game.ColorAt(0.5f, 0.5f), _child.Table.LocationStateInfo.Get(DestinationKey.ClearBackground)),
            Is.EqualTo(("FF0000", false)));
    }

    [Test]
    public void ADrawingStaysOnItsColouredPaper()
    {
        const string list = "FreeDrawOptionsDialog";
        _child = new("FreeDrawBrowser");
        _child.Reach(list);
        // The wish is set once, before the loop. The first sheet opened uses it up, which is why
        // the second one comes out as usual.
        Managers.LocationManager.GetCurrentLocationStateSave().Set(DestinationKey.BackgroundColor, "FF0000");
        // One new sheet is red, and another one as usual. Whichever was opened last hangs first.
        foreach (var (sheet, isRed) in new[] { (0, true), (0, false), (2, true), (2, false) })
        {
            // Index 0 is the new sheet and index 1 the one opened last. After two visits the row
            // is new, usual, red, so index 2 is the red one; opening it gives new, red, usual, and
            // index 2 is then the usual one.
            _child.Game.Tap(Sheets[sheet].Container);
            _child.Reach("ColoringHud");
            Assert.That(_child.Game.ColorAt(0.5f, 0.5f) == "FF0000", Is.EqualTo(isRed), $"sheet {sheet}");
            _child.GoBack(list);
        }

        var sheets = Sheets.Count;
        Managers.LocationManager.GetCurrentLocationStateSave().Set(DestinationKey.BackgroundColor, "FF0000");
        _child.Game.Tap(Sheets[0].Container);
        _child.Reach("ColoringHud");
        _child.GoBack(list);
        Assert.That(Sheets, Has.Count.EqualTo(sheets), "the empty red sheet is taken again");
    }

    [Test]
    public void ADrawingThatIsChosenForSomethingKeepsItsPaper()
    {
        const string list = "FreeDrawOptionsDialog";
        _child = new("FreeDrawBrowser");
        _child.Reach(list);
        // The first pass draws on the new sheet with no colour asked for. That sheet then hangs at
        // index 1, where the second pass opens it with red asked for and must still find its own
        // paper.
        foreach (var (sheet, wish) in new[] { (0, ""), (1, "FF0000") })
        {
            Managers.LocationManager.GetCurrentLocationStateSave().Set(DestinationKey.BackgroundColor, wish);
            _child.Game.Tap(_child.Find<DrawingList_Ctrl>(list).Node.FindAll<DrawingPage_Module>()[sheet].Container);
            _child.Reach("ColoringHud");
            if (sheet == 0)
                _child.Draw();
            // Sampled at 0.85, away from the strokes of Draw, whose points lie between 0.3 and
            // 0.5, so that paper is read and not paint.
            Assert.That(_child.Game.ColorAt(0.5f, 0.85f), Is.Not.EqualTo("FF0000"));
            _child.GoBack(list);
        }
    }

    [Test]
    public void EveryToolInTheBoxPaints()
    {
        Open();
        var tools = OpenBox();
        Assert.That(tools, Has.Length.GreaterThan(10).And.Contains(ToolType.Sticker).And.Contains(ToolType.Wand));
        _child.Game.Tap("Close");
        _child.Game.Advance(1);
        // A sticker lies in its own container and not in the paint, and an eraser has nothing to
        // remove from a blank page, so neither would change the pixels compared here.
        foreach (var tool in tools.Except([ToolType.Sticker, ToolType.Wand, ToolType.Eraser]))
        {
            // Copied anew for each tool, so a tool is measured against the page it found.
            var before = _child.CopyPaint();
            Signal.Send(SignalType.SelectColoringTool, tool);
            _child.Draw();
            _child.Game.Advance(1);
            Assert.That(DrawingTable.AreAlike(_child.CopyPaint(), before), Is.False, $"{tool}");
            Signal.Send(SignalType.Undo);
        }
    }

    /// <summary>
    /// The last two numbers are the expected place as fractions of the screen. A tap leaves the
    /// choice to the game, which must pick (0.5, 0.75); a drag must end where it was let go.
    /// </summary>
    [TestCase(false, 0.5f, 0.75f, TestName = "A sticker finds a place, and keeps it")]
    [TestCase(true, 0.3f, 0.6f, TestName = "A sticker lies where the finger has let it go")]
    public void StickersLieOnThePage(bool isDragged, float x, float y)
    {
        Open();
        OpenBox();
        Signal.Send(SignalType.SelectColoringTool, ToolType.Sticker);
        _child.Game.Advance(1);
        var tiles = _child.Find<ColoringTools_Ctrl>("ColoringToolsDialog").Node.FindAll<StickerModule>();
        var tile = tiles.MinBy(tile => MathF.Abs(tile.Node.Position.X))!.Node;
        var (screen, goal) = (App.Current.Get<Screen>().Size, new Vector2(x, y));
        if (isDragged)
            _child.Game.Drag(0.5f, Fingers.PlaceOf(tile) / screen, goal);
        else
            _child.Game.Tap(tile);
        _child.Game.Advance(2);
        Assert.That(Launch.IsShowing("ColoringToolsDialog"), Is.False);
        Assert.That(Vector2.Distance(PlaceOfSticker(), goal), Is.LessThan(0.03f));

        _child.GoBack("BookBrowserDialog");
        _child.OpenPage("GoOn");
        Assert.That(Vector2.Distance(PlaceOfSticker(), goal), Is.LessThan(0.03f));

        // Goes through the page's camera and divides by the screen size, which makes the result
        // comparable with the goal. The surface is fetched on each call because the page is
        // reopened in between, and Single fails unless there is exactly one sticker.
        Vector2 PlaceOfSticker()
        {
            var canvas = _child.Table.Surface;
            var place =
                canvas.MainCamera.WorldToScreen(canvas.Stickers!.StickersContainer.FindAll<Sticker>().Single().Node.Position);
            return new Vector2(place.X, place.Y) / screen;
        }
    }

    [Test]
    public void AnActivityChoosesToolsAndLearnsWhatWasDrawn()
    {
        // "1,2" limits the box to two tools, "Marker" is in hand from the start, and "Gift" is the
        // key under which the page id is stored on leaving.
        _child = new("Coloring", ("Tools", "1,2"), ("DefaultTool", "Marker"), ("MiscSaveTo", "Gift"));
        _child.Reach("ColoringHud");
        _child.Table.SetPageType(ColoringType.FreeDraw);
        _child.Table.SetColoringSavePageId("fd_gift", false);
        Assert.That(Hud.SelectedTool, Is.EqualTo(ToolType.Marker));
        Assert.That(OpenBox(), Has.Length.EqualTo(2));
        _child.Game.Tap("Close");
        _child.Game.Advance(1);
        _child.Draw();
        _child.GoBack("FreeDrawOptionsDialog");
        Assert.That(SaveUtil.Misc.DataSet.GetValue("Gift"), Is.EqualTo("fd_gift"));
    }

    /// <summary>
    /// The numbers are the least time, the time for the full prize, and the expected gain. A short
    /// visit stays below 1000 and earns 0, but passes 1 and earns 15.
    /// </summary>
    [TestCase(1000, 2000, 0, TestName = "A look at a page earns nothing")]
    [TestCase(0, 1, 15, TestName = "A long time with a page earns the full prize")]
    public void TimeAtThePageEarnsCreativity(float least, float full, int dust)
    {
        Open();
        FirstDay.Skip();
        // The first prizes, and the first of each day, fill the meter whatever was earned.
        (SaveUtil.Rewards.TotalRewards, SaveUtil.Rewards.LastRewardTime) = (3, Managers.TimeManager.UtcNow.Ticks);
        // Set after the page is open, since the limits belong to its location, and before GoBack,
        // which brings the prize.
        _child.Table.RewardTimeLimits = new(least, full);
        var before = SaveUtil.Rewards.CreativityMeter;
        _child.GoBack("BookBrowserDialog");
        Assert.That(SaveUtil.Rewards.CreativityMeter - before, Is.EqualTo(dust));
    }

    [Test]
    public void TheWholePageStaysInSightWhenTheWindowChanges()
    {
        Open();
        App.Current.Get<Screen>().Resize(480, 400);
        _child.Game.Step(2);
        var canvas = _child.Table.Surface;
        // Half the page size from its node on both axes gives a corner. The larger of its two
        // screen fractions must stay below 1, so one check covers both directions.
        var corner = canvas.MainCamera.WorldToScreen(canvas.Node.ToWorld(new(canvas.Size / 2, 0)));
        var screen = App.Current.Get<Screen>().Size;
        Assert.That(Math.Max(corner.X / screen.X, corner.Y / screen.Y), Is.LessThan(1));
    }

    [Test]
    public void TheToolInHandLeavesTheLowerEdgeOfThePageFree()
    {
        Open();
        var (canvas, before) = (_child.Table.Surface, _child.CopyPaint());
        // The page reaches from -0.5 to 0.5 of its height, so -0.45 lies a twentieth of the height
        // above its lower edge.
        var place = canvas.MainCamera.WorldToScreen(canvas.Node.ToWorld(new(0, canvas.Size.Y * -0.45f, 0))).AsVector2();
        place /= App.Current.Get<Screen>().Size;
        _child.Game.Drag(0.3f, place, place + new Vector2(0.1f, 0));
        _child.Game.Step(5);
        Assert.That(DrawingTable.AreAlike(_child.CopyPaint(), before), Is.False);
    }

    /// <summary>
    /// Starts in the library and opens the page in the middle, which has no save yet and therefore
    /// needs no choice.
    /// </summary>
    private void Open()
    {
        _child = new("BookBrowser");
        _child.Reach("BookBrowserDialog");
        _child.OpenPage();
    }

    private void Press(string button)
    {
        _child.Game.Tap(button);
        _child.Game.Advance(1);
    }

    /// <summary>
    /// Opens the box and leaves it open, so the caller has to close it or pick something. The
    /// result holds the types of those inventory tools whose id has an entry in the row, in
    /// inventory order, whether or not their tile is in view.
    /// </summary>
    private ToolType[] OpenBox()
    {
        _child.Game.Tap("ToolBox/Show/Open");
        _child.Reach("ColoringToolsDialog");
        var row = _child.Find<ColoringTools_Ctrl>("ColoringToolsDialog").ToolsScroll;
        return [.. Managers.Inventory.GetItemList<ToolItem>(InvType.Tool)
            .Where(tool => row.GetDataItemById(tool.Id) != null).Select(tool => tool.Type)];
    }
}
