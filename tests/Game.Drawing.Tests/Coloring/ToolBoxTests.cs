/*
 * Plays a coloring page through a simulated child in a headless game and checks what the tool box
 * does to the page, the brush, the hints and the stickers. Begin brings a PaintingChild to an open
 * page before a test case runs, and End disposes it. A typical test opens the box with Press,
 * changes the tool with Take, picks a tile out of InSight and then reads Brush, Hud, the copied
 * paint or the sounds heard so far. Time passes only when the game is stepped or advanced, so the
 * waits belong to what is tested. Press and Take contain a wait of 2, which counts towards every
 * limit in the tests that use them.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Input;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Coloring;

/// <summary>What a child finds in the tool box, and what comes of choosing it.</summary>
public sealed class ToolBoxTests
{
    private PaintingChild _child = null!;

    /// <summary>
    /// These three are looked up at each use and not kept, so a test reads the dialog and the brush
    /// as they are at that moment.
    /// </summary>
    private ColoringHud_Ctrl Hud => _child.Find<ColoringHud_Ctrl>("ColoringHud");
    private ColoringTools_Ctrl Box => _child.Find<ColoringTools_Ctrl>("ColoringToolsDialog");
    private BrushContext Brush => _child.Table.Surface.Coloring.CurrentBrushContext;

    [SetUp]
    public void Begin()
    {
        // The order matters: the page can be opened only from the browser dialog, so that has to
        // be reached first.
        _child = new("BookBrowser");
        _child.Reach("BookBrowserDialog");
        _child.OpenPage();
    }

    [TearDown]
    public void End() => _child.Dispose();

    [TestCase(3, TestName = "A page that is being made small is whole again after a look into the box")]
    [TestCase(30, TestName = "So is one that is still on its way back")]
    public void TheBoxOpensInTheMiddleOfAZoom(int stepsLater)
    {
        var canvas = _child.Table.Surface;
        // The pointer is put at 15 percent of the width and 90 percent of the height before the
        // wheel turns, well away from the middle of the screen.
        InputState.Current.FeedPointer(App.Current.Get<Screen>().Size * new Vector2(0.15f, 0.9f));
        InputState.Current.FeedWheel(new(0, -8));
        _child.Game.Step(16 + stepsLater);
        // This proves that the page really was small when the box opened. Without it the last
        // check would also pass for a page that had never left zoom 1 and pan 0.
        Assert.That(canvas.GetZoomFactor(), Is.LessThan(0.9f));
        Press("ToolBox/Show/Open");
        Press("Close");
        Assert.That((canvas.GetZoomFactor(), canvas.GetPanPosition().Length()), Is.EqualTo((1f, 0f)).Within(0.01f));
    }

    [Test]
    public void WhileTheBoxIsOpenThePageStaysAsItIs()
    {
        var canvas = _child.Table.Surface;
        canvas.SetZoomFactor(2);
        canvas.SetPanPosition(new(100, 50));
        Press("ToolBox/Show/Open");
        // The two points go from 100 apart to 200 apart, which would enlarge the page if the pinch
        // were heeded. The zoom has to stay 2 and the pan 100 across.
        canvas.OnPinchStart(new(300, 300), new(400, 300));
        canvas.OnPinchUpdate(new(300, 300), new(500, 300));
        canvas.OnPinchEnd(new(300, 300), new(500, 300));
        Assert.That((canvas.GetZoomFactor(), canvas.GetPanPosition().X), Is.EqualTo((2f, 100f)).Within(0.01f));
    }

    [TestCase(0, false, TestName = "A tap beside the box only closes it")]
    [TestCase(20, true, TestName = "Who paints beside the box closes it, and loses nothing of the line")]
    public void ATouchBesideTheBox(int steps, bool paints)
    {
        var (canvas, before) = (_child.Table.Surface, _child.CopyPaint());
        Press("ToolBox/Show/Open");
        // A quarter of the screen's height away from the middle of the page is still on the page
        // but beside the box.
        var place = Fingers.PlaceOf(canvas.Node) + new Vector2(0, Screen.Height / 4f);
        // Taken before the loop moves the place, because the pixel checked at the end is the one
        // where the line began. That part would be missing if the touch only closed the box and
        // painting started later.
        var start = canvas.ConvertScreenPointToSurfacePoint(place);
        _child.Game.Touch(TouchPhase.Began, place);
        // With 20 steps the finger moves from 0 to 190 across and is lifted at 200. With 0 steps
        // it is lifted where it came down, which makes a tap.
        for (var step = 0; step < steps; step++, place.X += 10)
            _child.Game.Touch(TouchPhase.Moved, place);
        _child.Game.Touch(TouchPhase.Ended, place);
        _child.Game.Advance(2);
        Assert.That(Box.IsExited);
        // Surface points are measured from the middle of the page, so dividing by the size and
        // adding a half gives a share from 0 to 1. The point (0, 0) becomes (0.5, 0.5) and so the
        // middle pixel of the texture.
        var (paint, at) = (_child.CopyPaint(), (start / canvas.Size + new Vector2(0.5f))
            * new Vector2(canvas.Coloring.PaintTexture.Width, canvas.Coloring.PaintTexture.Height));
        // Rows lie one after another with four bytes to a pixel. In a texture 100 wide, the pixel
        // at column 5 of row 2 starts at (2 * 100 + 5) * 4 = 820, and its alpha is the byte 3
        // further on.
        var pixel = ((int)at.Y * canvas.Coloring.PaintTexture.Width + (int)at.X) * 4;
        Assert.That((paint.SequenceEqual(before), paint[pixel + 3] > 0), Is.EqualTo((!paints, paints)));
    }

    [Test]
    public void AFingerThatRestsOnThePageDrawsNoLineWhenTheBoxOpens()
    {
        var canvas = _child.Table.Surface;
        _child.Game.RestThumb(0.5f, 0.8f);
        Press("ToolBox/Show/Open");
        // The resting finger is lifted where it lay, while the box is still open, so whatever it
        // leaves on the page has to stay a dot.
        _child.Game.Touch(TouchPhase.Ended, 0.5f, 0.8f, finger: 9, steps: 3);
        Press("Close");
        Assert.That(canvas.UndoManager.UndoAvailable, "it has left a dot");
        var paint = _child.CopyPaint();
        // Counts the pixels whose alpha is above zero and allows fewer than one in a hundred. The
        // check before it makes sure that something was left at all, so an untouched page does not
        // pass.
        Assert.That(Enumerable.Range(0, paint.Length / 4).Count(pixel => paint[pixel * 4 + 3] > 0),
            Is.LessThan(paint.Length / 4 / 100));
    }

    /// <summary>
    /// One case holds the hint back with the open box, the other with the sticker tool. The second
    /// half of the test then takes that hindrance away.
    /// </summary>
    [TestCase("ToolBox/Show/Open", "Close", TestName = "Nobody is told to draw while the box is open")]
    [TestCase("", "", TestName = "Nor while a finger would only move stickers")]
    public void TheHintToDrawWaitsUntilALineCanBeDrawn(string open, string close)
    {
        if (open.Length > 0)
            Press(open);
        else
            Take(ToolType.Sticker);
        // This wait is longer than the 15 that is enough once a line can be drawn, so the silence
        // is due to the box or the tool and not to a short wait.
        _child.Game.Advance(25);
        Assert.That(_child.Game.Sounds, Does.Not.Contain("Coloring_UseFinger"));
        if (close.Length > 0)
            Press(close);
        else
            Take(ToolType.Crayon);
        _child.Game.Advance(15);
        Assert.That(_child.Game.Sounds, Does.Contain("Coloring_UseFinger"));
    }

    [TestCase(0.03f, "Coloring_UseFinger", TestName = "Who has only touched the table is shown how to draw")]
    [TestCase(0.5f, "Coloring_TapToolBox", TestName = "Who has come onto the page from the table hears of the tool box")]
    public void HintsAfterATouchOfTheTable(float to, string hint)
    {
        // The drag starts on the table at 0.03. A goal of 0.03 keeps the finger there, while 0.5
        // brings it onto the page.
        _child.Game.Drag(0.3f, new Vector2(0.03f, 0.5f), new Vector2(to, 0.5f));
        _child.Game.Advance(62);
        // Intersect drops other sounds and repeats. What is left has to be the one expected hint,
        // so the test also fails when both were heard.
        Assert.That(_child.Game.Sounds.Intersect(["Coloring_UseFinger", "Coloring_TapToolBox"]), Is.EqualTo([hint]));
    }

    [Test]
    public void NobodyIsToldToDrawWithTheEraser()
    {
        Signal.Send(SignalType.SelectColoringTool, ToolType.Eraser);
        _child.Game.Advance(15);
        Assert.That(_child.Game.Sounds, Does.Not.Contain("Coloring_UseFinger"));
    }

    [TestCase(true, TestName = "A beginner is sent away when it has used what it took out of the box")]
    [TestCase(false, TestName = "Or a while later, when it uses nothing")]
    public void ABeginnerIsNotSentAwayFromAnEmptyPageOrWhileTheBoxIsOpen(bool drawsOn)
    {
        Managers.TutorialManager.ShowsTutorials = true;
        _child.Draw();
        // Undoing the only line makes the page empty again, and an empty page must not bring the
        // way out, even after 25.
        _child.Game.Tap(Hud.ActiveUndoBtn);
        _child.Game.Advance(25);
        Assert.That(_child.Game.Sounds, Does.Not.Contain("Coloring_WayOut"));
        _child.Draw();
        Press("ToolBox/Show/Open");
        _child.Game.Advance(25);
        Assert.That(_child.Game.Sounds, Does.Not.Contain("Coloring_WayOut"));
        Press("Close");
        _child.Game.Advance(8);
        Assert.That(_child.Game.Sounds, Does.Not.Contain("Coloring_WayOut"), "it means to go on");
        if (drawsOn)
            _child.Draw();
        // When nothing more is drawn, the hint has to come between 10 and 18 after the tap on
        // Close: 2 pass in Press and 8 in the wait above, then 8 more here.
        _child.Game.Advance(8);
        Assert.That(_child.Game.Sounds, Does.Contain("Coloring_WayOut"));
    }

    [Test]
    public void ABeginnerWhoSitsBeforeTheOpenBoxIsShownHowToGoOn()
    {
        Managers.TutorialManager.ShowsTutorials = true;
        Press("ToolBox/Show/Open");
        _child.Game.DoAsShown();
        Assert.That(Box.IsExited);
    }

    [Test]
    public void WhatPointsAtTheBoxStaysInViewWhileItIsOpen()
    {
        Press("ToolBox/Show/Open");
        _child.Game.Advance(1);
        // Single demands exactly one marker for the tool box. Places on the screen start at 0, so
        // a Y that is not positive would put the marker beyond the edge.
        Assert.That(Fingers.PlaceOf(TutorialManager.GetTutorialMarkers("ToolBox").Single().Node).Y, Is.Positive);
    }

    [Test]
    public void TheEscapeKeyOnlyClosesTheBox()
    {
        Press("ToolBox/Show/Open");
        _child.Game.Press("Escape");
        _child.Game.Advance(2);
        // The second value shows that the key did not lead away from the page as well.
        Assert.That((Box.IsExited, Launch.IsShowing("Coloring")), Is.EqualTo((true, true)));
    }

    [TestCase(960, 600)]
    [TestCase(1280, 360, TestName = "On a very wide screen the tools are as large as usual")]
    public void SizeOfTheTools(int width, int height)
    {
        // The screen gets its size before the box is opened, so the box is laid out for that size.
        // Both sizes have to give the same scale of 0.82.
        App.Current.Get<Screen>().Resize(width, height);
        _child.Game.Advance(1);
        Press("ToolBox/Show/Open");
        Assert.That(Box.ToolsScroll.Node.LocalScale.Y, Is.EqualTo(0.82f).Within(0.01f));
        var tile = InSight<Tool_Module>()[0].Node.WorldMatrix;
        // M11 and M22 hold the scale across and the scale upwards, so a quotient of 1 means that
        // the tile has kept its proportions.
        Assert.That(tile.M11 / tile.M22, Is.EqualTo(1).Within(0.01f), "and not stretched");
    }

    [TestCase(480, 360)]
    [TestCase(840, 360)]
    public void TheBoxOpensOnARainbow(int width, int height)
    {
        App.Current.Get<Screen>().Resize(width, height);
        _child.Game.Step(2);
        Press("ToolBox/Show/Open");
        var rainbow = InSight<Swatch_Module>().Select(tile => tile.Data).ToArray();
        // Distinct keeps the first of equal names in their order. Several shades of red side by
        // side count as one Color_Red, and the test fixes the order in which the names first
        // appear.
        Assert.That(rainbow.Select(color => color.Audio).Distinct(),
            Is.EqualTo("Red Orange Yellow Green Blue Purple Pink Brown Black White".Split(' ').Select(name => "Color_" + name)));
        // Neighbouring swatches have to keep this distance on the narrow screen as well as on the
        // wide one.
        Assert.That(Fingers.PlaceOf(InSight<Swatch_Module>()[1].Node).X - Fingers.PlaceOf(InSight<Swatch_Module>()[0].Node).X,
            Is.AtLeast(148));

        Press(InSight<Swatch_Module>()[0].Node);
        Assert.That(Brush.Color, Is.EqualTo(rainbow[0].ToColor()));
        Press("ToolBox/Show/Open");
        var row = InSight<Swatch_Module>().Select(tile => tile.Id).ToArray();
        // The index is the length halved and rounded down: in a row of 5 it is 2, the third tile.
        Assert.That(row[row.Length / 2], Is.EqualTo(rainbow[0].Id), "the colour in hand is in the middle");
        Press("Pager/Next");
        // Except leaves the ids that were not in the old row, without repeats. As many as the row
        // was long means that the next page is full and shares no swatch with the one before.
        Assert.That(InSight<Swatch_Module>().Select(tile => tile.Id).Except(row).Count(), Is.EqualTo(row.Length));
    }

    [Test]
    public void AStampPrintsInItsOwnColourAfterAPattern()
    {
        Press("ToolBox/Show/Open");
        Take(ToolType.Pattern);
        Press(InSight<Pattern_Module>()[0].Node);
        Press("ToolBox/Show/Open");
        Take(ToolType.Stamp);
        // No stamp has been tapped here. Taking the tool alone has to replace the colour that was
        // left by the pattern.
        Assert.That(Brush.Color, Is.EqualTo(InSight<StampModule>()[0].Fill.Color));
    }

    [Test]
    public void OfTwoQuickTapsTheToolShowsAndPaintsTheSecond()
    {
        Press("ToolBox/Show/Open");
        Take(ToolType.Pattern);
        TapTwo<Pattern_Module>();
        var hud = Managers.DialogManager.GetDialog<ColoringHud_Ctrl>("ColoringHud")!;
        // The check is that the tool shown by the hud and the brush agree after both taps. If only
        // one of them followed the second tap, they would differ.
        Assert.That(Brush.PlaceholderStrokeData.PatternId, Is.EqualTo(hud.SelectedPattern));
        Press("ToolBox/Show/Open");
        Take(ToolType.Stamp);
        TapTwo<StampModule>();
        Press("ToolBox/Show/Open");
        Assert.That(Brush.PlaceholderStrokeData.StampId, Is.EqualTo(hud.SelectedStamp), "a look into the box changes nothing");

        void TapTwo<T>() where T : Component
        {
            // The tiles are gathered before the first tap, and there is no Advance between the
            // taps, so the second tap comes before the wait in which the first could play out.
            var tiles = InSight<T>();
            _child.Game.Tap(tiles[0].Node);
            _child.Game.Tap(tiles[3].Node);
            _child.Game.Advance(2);
        }
    }

    [TestCase(ToolType.Wand, 0.5f, "Coloring_Paint_Wand")]
    [TestCase(ToolType.Crayon, 0.12f, "Coloring_TouchTable")]
    public void ATouchWithoutPaintIsHeard(ToolType tool, float x, string sound)
    {
        Take(tool);
        // Both ends have the same x, so the stroke goes straight up or down and stays on the page
        // at 0.5 or on the table at 0.12.
        _child.Game.Drag(0.3f, new Vector2(x, 0.4f), new Vector2(x, 0.6f));
        Assert.That(_child.Game.Sounds, Has.Some.StartsWith(sound));
    }

    [Test]
    public void WhoTouchesThePageForTheNextStickerIsShownTheBox()
    {
        Take(ToolType.Sticker);
        _child.Table.Surface.Stickers!.HandleSelectSticker(
            Managers.Inventory.GetItem<StickerItem>(InvType.Sticker, "Fox")!, default);
        // This tap only lets go of the fox that was just chosen. Neither it nor the pinch after it
        // may count as reaching for the next sticker; the second tap does.
        _child.Game.Tap(0.3f, 0.4f);
        _child.Game.Advance(1);
        _child.Game.Pinch(0.3f, 0.4f, 1.5f);
        _child.Game.Advance(1);
        Assert.That(_child.Game.Sounds, Does.Not.Contain("Coloring_PickSticker"), "the first touch has let go of the fox");
        _child.Game.Tap(0.3f, 0.4f);
        _child.Game.Advance(1);
        Assert.That(_child.Game.Sounds, Does.Contain("Coloring_PickSticker"));
        Assert.That(Managers.OnboardingManager.IsPlaying);
    }

    [Test]
    public void AFlyingStickerKeepsItsShape()
    {
        Press("ToolBox/Show/Open");
        Take(ToolType.Sticker);
        var tile = InSight<StickerModule>()[0];
        // The picture on the tile is the node that flies, so its size is taken before the tap and
        // compared with the same node 0.2 later.
        var size = tile.Fill.Node.UseBox().Size;
        _child.Game.Tap(tile.Node);
        _child.Game.Advance(0.2f);
        Assert.That(Vector2.Distance(tile.Fill.Node.UseBox().Size, size), Is.LessThan(1));
    }

    [Test]
    public void OnlyTheStickerToolShowsTheChosenSticker()
    {
        // The second visit begins with a sticker already chosen, which the first visit cannot
        // cover.
        for (var visit = 0; visit < 2; visit++)
        {
            Press("ToolBox/Show/Open");
            Take(ToolType.Sticker);
            var tile = InSight<StickerModule>()[0];
            var sticker = tile.Data!.StickerIcon;
            _child.Game.Tap(tile.Node);
            var wearers = Box.Node.FindAll<Tool_Module>().Where(tool => tool.ToolTint?.Picture == sticker);
            // Checked right after the tap, before any Advance. The rule is that no tool of another
            // type may wear the picture; Is.All also holds when no tool wears it.
            Assert.That(wearers.Select(tool => tool.Type), Is.All.EqualTo(ToolType.Sticker));
            _child.Game.Advance(2);
        }
    }

    [TestCase(1, TestName = "A sticker flies to its place beside another one")]
    [TestCase(10, TestName = "A sticker flies to its place in a row below others")]
    public void AStickerFliesToWhereItWillLie(int others)
    {
        var stickers = _child.Table.Surface.Stickers!;
        for (var i = 0; i < others; i++)
            stickers.HandleSelectSticker(Managers.Inventory.GetItem<StickerItem>(InvType.Sticker, "Fox")!, default);
        Press("ToolBox/Show/Open");
        Take(ToolType.Sticker);
        var tile = InSight<StickerModule>()[0];
        var flyer = tile.Fill.Node;
        _child.Game.Tap(tile.Node);
        var end = Vector2.Zero;
        // The condition is asked again and again while the game runs. It notes the flyer's place
        // as long as the node exists, so that end keeps the last place seen before the new sticker
        // lies on the page.
        _child.Game.Until(() =>
        {
            if (flyer.Exists())
                end = Fingers.PlaceOf(flyer);
            return stickers.StickersContainer.Children.Count > others;
        });
        var places = stickers.StickersContainer.FindAll<Sticker>().Select(sticker => Fingers.PlaceOf(sticker.Node)).ToArray();
        // Shows that the stickers are spread out. If they all lay on one spot, the comparison with
        // the last place would prove little.
        Assert.That(Vector2.Distance(places[0], places[^1]), Is.GreaterThan(100));
        Assert.That(end.X, Is.EqualTo(places[^1].X).Within(5));
        Assert.That(end.Y, Is.EqualTo(places[^1].Y).Within(5));
    }

    [TestCase(false, TestName = "A sticker that flies arrives, though another finger taps beside the box")]
    [TestCase(true, TestName = "A sticker that is carried arrives, though another finger taps beside the box")]
    public void AStickerAndAnotherFinger(bool isCarried)
    {
        Press("ToolBox/Show/Open");
        Take(ToolType.Sticker);
        // Counted before the sticker leaves its tile. The same count at the end means that neither
        // the flight nor the carrying has left a node behind in the box.
        var parts = Box.Node.Children.Count;
        var (tile, page) = (Fingers.PlaceOf(InSight<StickerModule>()[0].Node), Fingers.PlaceOf(_child.Table.Surface.Node));
        _child.Game.Touch(TouchPhase.Began, tile);
        // The condition contains isCarried, so the loop does not run at all for a sticker that
        // flies. Otherwise the finger goes towards the page in steps of a tenth of the way.
        for (var way = 0f; isCarried && way <= 1; way += 0.1f)
            _child.Game.Touch(TouchPhase.Moved, Vector2.Lerp(tile, page, way));
        if (!isCarried)
            _child.Game.Touch(TouchPhase.Ended, tile);

        // The second finger taps while the sticker is still under way; a carried one is let go
        // only after the next wait.
        _child.Game.Touch(TouchPhase.Began, page + new Vector2(200, 100), finger: 1);
        _child.Game.Touch(TouchPhase.Ended, page + new Vector2(200, 100), finger: 1);
        _child.Game.Advance(0.6f);
        if (isCarried)
            _child.Game.Touch(TouchPhase.Ended, page);
        _child.Game.Advance(1);
        Assert.That((Box.IsExited, _child.Table.Surface.Stickers!.HasStickers, Box.Node.Children.Count),
            Is.EqualTo((true, true, parts)));
    }

    [Test]
    public void TheMarkedSizeIsTheOneThatPaints()
    {
        Press("Large");
        Press("ToolBox/Show/Open");
        Press(InSight<Swatch_Module>()[0].Node);
        Assert.That((Hud.LargeSize.IsActive, Brush.BrushSizeModifier), Is.EqualTo((true, 2.5f)), "another colour");
        // The chosen size outlasts a change of colour, but taking another brush sets it back to
        // medium: the modifier goes from 2.5 to 1, and the mark in the hud has to follow.
        Take(ToolType.Marker);
        Assert.That((Hud.MediumSize.IsActive, Brush.BrushSizeModifier), Is.EqualTo((true, 1f)), "another brush");
    }

    [Test]
    public void WhatWasUsedIsTold()
    {
        // In play only a share of them is sent.
        Managers.DataHub.GetData<AnalyticsData>()!.AnalyticsThrottle.Clear();
        var told = new List<string>();
        // Other events add an empty list, so their parameters are not touched and may be null.
        EngineAnalytics.Current.Received += (name, parameters) =>
            told.AddRange(name is "PATTERN_USED" or "STAMP_USED" or "STICKER_USED" ? [$"{name} {parameters!["name"]}"] : []);
        var inventory = Managers.Inventory;
        // Both are read before the first Choose, because the selection in the hud can change with
        // it.
        var firstStamp = inventory.GetItem<StampItem>(InvType.Stamp, Hud.SelectedStamp)!;
        var firstSticker = inventory.GetItem<StickerItem>(InvType.Sticker, Hud.SelectedSticker)!;

        var pattern = Choose<PatternItem>(ToolType.Pattern);
        var stamp = Choose<StampItem>(ToolType.Stamp);
        var sticker = Choose<StickerItem>(ToolType.Sticker);
        _child.GoBack("BookBrowserDialog");
        // A choice is told twice, first with what was already in hand for the tool and then with
        // the tile that was tapped. For the pattern both are the same item, so its name stands
        // there twice.
        Assert.That(told, Is.EqualTo(new[]
        {
            $"PATTERN_USED {pattern.Name}", $"PATTERN_USED {pattern.Name}", $"STAMP_USED {firstStamp.Name}",
            $"STAMP_USED {stamp.Name}",
            $"STICKER_USED {firstSticker.Name}", $"STICKER_USED {sticker.Name}",
        }));

        T Choose<T>(ToolType tool) where T : BaseInventoryData
        {
            Press("ToolBox/Show/Open");
            Take(tool);
            var tile = InSight<ChoiceTile<T>>()[0];
            // The item is read before the tap, while the tile is certain to show it.
            var item = tile.Data!;
            Press(tile.Node);
            return item;
        }
    }

    [TestCase("Refresh Refresh Refresh", false, TestName = "Taps on the clean page lose nothing")]
    [TestCase("Refresh Keep", false, TestName = "The heart keeps the picture")]
    [TestCase("Refresh Bin", true, TestName = "The bin gives a clean page")]
    public void StartingAgain(string buttons, bool isClean)
    {
        var blank = _child.CopyPaint();
        _child.Draw();
        // Divided by the screen's size, the place becomes a share from 0 to 1, as Tap takes it. It
        // is worked out once, so later taps fall on the same spot whatever lies there by then.
        var refresh = Fingers.PlaceOf(Hud.RefreshBtn) / App.Current.Get<Screen>().Size;
        foreach (var button in buttons.Split(' '))
        {
            if (button == "Refresh")
                _child.Game.Tap(refresh.X, refresh.Y);
            else
                _child.Game.Tap(button);
            _child.Game.Advance(1);
        }

        Assert.That((DrawingTable.AreAlike(_child.CopyPaint(), blank), Hud.ActiveUndoBtn.IsActive),
            Is.EqualTo((isClean, !isClean)));
    }

    [Test]
    public void APageOnWhichAllWasUndoneOffersNoCleanOne()
    {
        _child.Draw();
        Assert.That(Hud.RefreshBtn.IsActive);
        // No Advance follows, so the button has to change within the call itself, and again with
        // the redo.
        Hud.HandleUndo();
        Assert.That(Hud.RefreshBtn.IsActive, Is.False);
        Hud.HandleRedo();
        Assert.That(Hud.RefreshBtn.IsActive);
    }

    [Test]
    public void TheQuestionAboutACleanPageIsAskedUntilItIsAnswered()
    {
        _child.Draw();
        _child.Game.Tap(Hud.RefreshBtn);
        // The wait ends when the question has been heard for the third time, with 75 as the limit
        // passed to Until.
        _child.Game.Until(() => _child.Game.Sounds.Count(sound => sound == "Coloring_StartAgain") == 3, 75);
    }

    [Test]
    public void TheBrushControlsKeepOutOfTheWayUntilTheyAreUsed()
    {
        var controls = _child.Find<ColoringControls_Ctrl>("ColoringControls");
        _child.Game.Press("F2");
        // The key alone must change nothing: the panel stays hidden and the brush keeps the hud's
        // colour and its size of 44.
        Assert.That((controls.Panel.IsActive, Brush.Color, Brush.Brush.Size), Is.EqualTo((false, Hud.SelectedColor, 44f)));
        HiddenTools.AreOpen = true;
        _child.Game.Press("F2");
        Assert.That(controls.Panel.IsActive, Is.True);

        controls.BrushDropdown.Chosen = 1;
        controls.ColorDropdown.Chosen = 2;
        Assert.That((Brush.Brush.Id, Brush.Color, controls.SizeText.Content),
            Is.EqualTo(("2", controls.BrushColors[2], "Size: 15")));
        controls.SizeSlider.Value = 90;
        // Neither index names a brush, and both have to be ignored. Choosing a brush set its size
        // to 15 before, so the 90 from the slider also shows that no brush was chosen anew.
        controls.OnBrushDropdownChanged(-1);
        controls.OnBrushDropdownChanged(99);
        Assert.That((Brush.Brush.Id, Brush.Brush.Size), Is.EqualTo(("2", 90f)));
    }

    /// <summary>From left to right.</summary>
    private T[] InSight<T>() where T : Component =>
        [.. Box.Node.FindAll<T>().Where(tile => tile.Node.Parent!.LocalScale.Y > 0.9f).OrderBy(tile => tile.Node.Position.X)];

    /// <summary>
    /// Sends the signal instead of tapping a tool, so it works with the box open or closed. The
    /// wait lets the new tool's tiles come into sight before InSight looks for them.
    /// </summary>
    private void Take(ToolType tool)
    {
        Signal.Send(SignalType.SelectColoringTool, tool);
        _child.Game.Advance(2);
    }

    private void Press(string button) => Press(HeadlessGame.Find(button)!);

    /// <summary>
    /// The wait after the tap gives the box time to open or close, so the next line of a test finds
    /// it at rest.
    /// </summary>
    private void Press(Node node)
    {
        _child.Game.Tap(node);
        _child.Game.Advance(2);
    }
}
