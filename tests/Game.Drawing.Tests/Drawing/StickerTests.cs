/*
 * Drives the stickers of a drawing through strokes, pinches and signals, and checks their place,
 * size, turn, order, handles, undo and saving. Begin opens a drawing table and selects the sticker
 * tool, and Place then puts a sticker on the page as a tap would and leaves it in hand. Page
 * points have their origin in the middle with y upwards, and the page reaches to 800 at the sides
 * and 600 above and below. Describe turns all stickers into text, so that tests can compare the
 * whole page before and after a change.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Input;
using Pelmora.Engine.Interface.Controls;
using Pelmora.Engine.Running;

namespace Pelmora.Tests.Drawing;

public sealed class StickerTests
{
    private DrawingTable _table = null!;

    private StickerSurface Stickers => _table.Canvas.Stickers!;
    /// <summary>
    /// Searched anew at each use, in the order of the container, where the sticker in front comes
    /// last.
    /// </summary>
    private IEnumerable<Sticker> OnPage => Stickers.StickersContainer.FindAll<Sticker>();

    [SetUp]
    public void Begin()
    {
        _table = new();
        Signal.Send(SignalType.SelectColoringTool, ToolType.Sticker);
    }

    [TearDown]
    public void End() => _table.Dispose();

    [Test]
    public void APhotoLiesBehindTheStickersAndGoesWithThem()
    {
        var place = Place("Fox").Node.Box!.Place;
        Stickers.SetPageImage(Engine.Drawing.Texture.FromPixels(1, 1, [0, 0, 255, 255]));
        // This point lies far from the fox, so only the photo can colour it.
        Assert.That(SeenAt(new(-700, -500)), Is.EqualTo("0000FFFF"));
        Assert.That(SeenAt(place), Is.Not.EqualTo("0000FFFF"));
        _table.Canvas.DisableStickerSurface();
        Assert.That(SeenAt(new(-700, -500)), Is.Not.EqualTo("0000FFFF"));

        string SeenAt(Vector2 point)
        {
            // A frame has to pass before the capture shows the last change. Adding 800 and 600
            // turns a page point into a pixel counted from the corner.
            _table.Game.Step();
            return _table.Canvas.Coloring.GetCaptureImage().GetPixel((int)point.X + 800, (int)point.Y + 600).ToHex();
        }
    }

    [Test]
    public void AStickerIsMovedByItsMiddleAndTurnedByItsRing()
    {
        var sticker = Place("Fox");
        var place = sticker.Node.Box!.Place;
        // The sticker is gripped 20 and 10 beside its middle and keeps that distance, so it ends
        // at (-320, -10) and does not jump to the pointer.
        _table.Draw(place + new Vector2(20, 10), new Vector2(-300, 0));
        Assert.That(sticker.Node.Box.Place,
            Is.EqualTo(new Vector2(-320, -10)).Using<Vector2>((one, other) => Vector2.Distance(one, other) < 2));

        // A quarter turn at the same distance, and then twice as far out.
        var middle = sticker.Node.Box.Place;
        var height = sticker.Node.Box.Size.Y;
        // 260 is far enough out to grip the ring. The point (184, 184) is again about 260 from the
        // middle, so this stroke turns without sizing.
        _table.Draw(middle + new Vector2(260, 0), middle + new Vector2(184, 184), middle + new Vector2(0, 260));
        Assert.That(sticker.StickerRot.LocalAngles.Z, Is.EqualTo(90).Within(3));
        Assert.That(sticker.Node.Box.Size.Y, Is.EqualTo(height).Within(8));
        _table.Draw(middle + new Vector2(0, 260), middle + new Vector2(0, 400));
        Assert.That(sticker.Node.Box.Size.Y, Is.GreaterThan(height + 150));
        // However far the handle is pulled, 800 is the largest height.
        Assert.That(sticker.Node.Box.Size.Y, Is.LessThanOrEqualTo(800));
    }

    [Test]
    public void ASlowMouseTurnsASticker()
    {
        var sticker = Place("Fox");
        var place = _table.Canvas.MainCamera.WorldToScreen(sticker.Node.Position).AsVector2();
        // Each half degree moves the grip less than 2 pixels on a circle of radius 200. Such small
        // steps must add up and not be dropped one by one.
        for (var degrees = 0f; degrees <= 45; degrees += 0.5f)
        {
            var (sin, cos) = MathF.SinCos(float.DegreesToRadians(degrees));
            InputState.Current.FeedGrip(degrees == 0 ? TouchPhase.Began : TouchPhase.Moved,
                place + new Vector2(cos - 1, sin) * 200, turnsAndSpreads: true);
            _table.Game.Step();
        }

        Assert.That(sticker.StickerRot.LocalAngles.Z, Is.EqualTo(45).Within(3));
    }

    [Test]
    public void EveryTappedStickerComesToTheSamePlaceWhileItIsFree()
    {
        var fox = Place("Fox");
        var place = fox.Node.Box!.Place;
        _table.Draw(place, new Vector2(0, -300));
        Assert.That(Place("Whale").Node.Box!.Place, Is.EqualTo(place));
        // The first whale holds the place now, so the second has to move aside.
        Assert.That(Place("Whale").Node.Box!.Place, Is.Not.EqualTo(place));
        Signal.Send(SignalType.Undo);
        // Two undos take both whales away, which frees the place for the cat.
        Signal.Send(SignalType.Undo);
        Assert.That(Place("Cat").Node.Box!.Place, Is.EqualTo(place));
    }

    [TestCase(1, 15, 300, TestName = "Tapped stickers lie beside each other, and then in rows below")]
    [TestCase(1, 30, 150, TestName = "On a full page all of them still show")]
    [TestCase(3, 3, 75, TestName = "So they do on a page that is seen from close by")]
    public void NoTappedStickerHidesAnother(float zoom, int count, float distance)
    {
        _table.Canvas.SetZoomFactor(zoom);
        for (var i = 0; i < count; i++)
            Place("Fox");
        var places = OnPage.Select(sticker => sticker.Node.Box!.Place).ToArray();
        Assert.That(places, Has.Length.EqualTo(count));
        // Each pair is compared once.
        Assert.That(places.SelectMany((place, i) => places.Skip(i + 1).Select(other => Vector2.Distance(place, other))),
            Is.All.GreaterThan(distance - 1));
        // Camera size is half the height in sight, so this gives page units per pixel. At zoom 3
        // less than the page is in sight, and the smaller of the two counts.
        var unitsPerPixel = _table.Canvas.MainCamera.Size * 2 / Screen.Height;
        var inSight = Vector2.Min(_table.Canvas.Size, App.Current.Get<Screen>().Size * unitsPerPixel);
        // Half a sticker is taken off at each side, so that stickers lie wholly in sight and not
        // just their middles.
        var reach = (inSight - new Vector2(Stickers.StickerStartSize)) / 2;
        Assert.That(places.Select(place => place.X), Is.All.InRange(-reach.X, reach.X));
        Assert.That(places.Select(place => place.Y), Is.All.GreaterThanOrEqualTo(-reach.Y));
    }

    [Test]
    public void TappedStickersLeaveRoomForTheHandlesOfTheirNeighbours()
    {
        for (var i = 0; i < 15; i++)
            Place("Fox");
        // A handle inside the core of another sticker could not be gripped without taking that
        // sticker. The position is turned into the other's own space because IsPointInCore expects
        // it there.
        Assert.That(OnPage.SelectMany(sticker => sticker.Handles.Where(handle => OnPage.Any(other =>
            other != sticker && other.IsPointInCore(other.Node.ToLocal(handle.Position).AsVector2())))), Is.Empty);
    }

    [Test]
    public void TheBinOfAStickerThatLiesBelowAnotherIsSeen()
    {
        var fox = Place("Fox");
        var bin = fox.StickerControls.FindInChildren<Button>()!.Node.Position.AsVector2();
        // The whale is laid with its middle on the fox's bin, whose place was read while the fox
        // was in hand.
        _table.Draw(Place("Whale").Node.Box!.Place, bin);
        Stickers.DeselectSticker();
        Stickers.SelectSticker(fox);
        _table.Game.Step();
        // The sample is taken 30 to the left of the middle of the bin.
        var seen = _table.Canvas.Coloring.GetCaptureImage().GetPixel((int)bin.X + 800 - 30, (int)bin.Y + 600);
        Assert.That(seen.R, Is.GreaterThan(seen.B * 1.5f), $"{seen}");
    }

    [Test]
    public void AStickerThatIsDroppedBesideThePageIsNotWanted()
    {
        var fox = Managers.Inventory.GetItem<StickerItem>(InvType.Sticker, "Fox")!;
        (fox.DragOut, fox.DragOffset) = (true, default);
        // The point is 50 below the lower edge of the page. Nothing may be placed, and no empty
        // undo step may be left.
        Signal.Send(SignalType.SelectSticker, fox, OnScreen(new(0, -650)));
        _table.Game.Step();
        Assert.That((OnPage.Count(), _table.Canvas.UndoAvailable), Is.EqualTo((0, false)));
    }

    [TestCase(false, TestName = "A sticker that is dragged off the page comes back with undo")]
    [TestCase(true, TestName = "So does one that went into its bin")]
    public void ALostStickerComesBack(bool isThrownAway)
    {
        var sticker = Place("Fox");
        var place = sticker.Node.Box!.Place;
        if (isThrownAway)
            sticker.Node.FindInChildren<StickerController>()!.DeleteSticker();
        else
            _table.Draw(place, new Vector2(980, 500));
        Assert.That(OnPage, Is.Empty);

        Signal.Send(SignalType.Undo);
        // The loss and the placing are separate steps: the first undo brings the sticker back to
        // its old place, the second takes it off the page.
        Assert.That(OnPage.Single().Node.Box!.Place, Is.EqualTo(place));
        Signal.Send(SignalType.Undo);
        Assert.That(OnPage, Is.Empty);
        Signal.Send(SignalType.Redo);
        // Redo must bring back the same sticker by its guid, not a new one of the same kind.
        Assert.That(OnPage.Single().StickerGuid, Is.EqualTo(sticker.StickerGuid));
    }

    [Test]
    public void AStickerThatIsDraggedOffThePageIsSeenToGo()
    {
        var fox = Place("Fox").Node.Box!.Place;
        // Both look at the page point (780, 0), one as a share of the screen and the other as
        // pixel 1580, 600 of the capture.
        var (beside, before) = (OnScreen(new(780, 0)) / App.Current.Get<Screen>().Size, SeePage());
        // The middle ends 70 outside, while part of the sticker still covers the observed point.
        _table.Draw(fox, new Vector2(870, 0));
        Assert.That(OnPage, Is.Empty);
        Assert.That(_table.Game.ColorAt(beside.X, beside.Y), Is.Not.EqualTo(before));
        Assert.That(SeePage(), Is.EqualTo(before), "no picture of the page shows it any more");
        // Half a second is enough for it to vanish from the screen too.
        _table.Game.Advance(0.5f);
        Assert.That(_table.Game.ColorAt(beside.X, beside.Y), Is.EqualTo(before));

        string SeePage() => _table.Canvas.Coloring.GetCaptureImage().GetPixel(1580, 600).ToHex()[..6];
    }

    [TestCase("move", TestName = "A sticker that was moved later goes back")]
    [TestCase("size", TestName = "One that two fingers have sized is small again")]
    [TestCase("lose", TestName = "One that was dragged off the page lies where it was")]
    public void UndoTakesBackWhatWasDoneLast(string change)
    {
        var fox = Place("Fox");
        _table.Draw(fox.Node.Box!.Place, new Vector2(-400, 0));
        Place("Whale");
        _table.Draw(OnPage.Last().Node.Box!.Place, new Vector2(400, 0));
        // A touch on the empty page puts the whale down, so that the next stroke has to pick up
        // the fox, which is no longer the newest.
        LetGo();
        var before = Describe();
        if (change == "size")
        {
            _table.Draw(new Vector2(-400, 0));
            // The fox lies at -400, a quarter of the way across the page, and the fingers are set
            // there.
            _table.Game.Pinch(0.25f, 0.5f, 2);
        }
        else
        {
            _table.Draw(new Vector2(-400, 0), change == "move" ? new Vector2(-400, -300) : new Vector2(-400, 900));
        }

        // Letting go must add no undo step, since the single undo below has to reach the change
        // itself.
        LetGo();
        var after = Describe();
        Assert.That(after, Is.Not.EqualTo(before));
        Signal.Send(SignalType.Undo);
        _table.Game.Step();
        Assert.That(Describe(), Is.EqualTo(before));
        Signal.Send(SignalType.Redo);
        _table.Game.Step();
        Assert.That(Describe(), Is.EqualTo(after));

        void LetGo()
        {
            _table.Draw(new Vector2(0, -500));
        }
    }

    [Test]
    public void AStickerThatIsMovedAfterUndoAndRedoGoesBackBeforeWhatWasPainted()
    {
        Place("Fox");
        var before = Describe();
        _table.Use("3");
        _table.Draw(new Vector2(-600, -400));
        // This takes back the paint and then the fox, and redoes them in the order they came.
        foreach (var signal in new[] { SignalType.Undo, SignalType.Undo, SignalType.Redo, SignalType.Redo })
            Signal.Send(signal);
        _table.Game.Step();
        Signal.Send(SignalType.SelectColoringTool, ToolType.Sticker);
        // The fox is looked up again, because it left the page and came back in between.
        _table.Draw(OnPage.Single().Node.Box!.Place, new Vector2(300, 0));
        Signal.Send(SignalType.Undo);
        // The move must count as the newest step. If it were filed with the placing of the fox,
        // undo would take the paint away first.
        Assert.That((Describe(), _table.IsPaintedAt(-600, -400)), Is.EqualTo((before, true)));
    }

    [Test]
    public void AStickerBesideTheOneInHandIsTaken()
    {
        var fox = Place("Fox");
        _table.Draw(fox.Node.Box!.Place, Vector2.Zero);
        var whale = Place("Whale");
        _table.Draw(whale.Node.Box!.Place, new Vector2(360, 0));
        var size = whale.Node.Box.Size;
        // The whale is in hand and its ring reaches towards the fox. The unchanged size shows that
        // the touch was not taken for one of its handles.
        _table.Draw(Vector2.Zero, new Vector2(-300, -200));
        Assert.That(Vector2.Distance(fox.Node.Box.Place, new(-300, -200)), Is.LessThan(1));
        Assert.That(whale.Node.Box.Size, Is.EqualTo(size));
    }

    [Test]
    public void AStickerIsPulledBackByWhatHangsOverTheEdgeOfThePage()
    {
        var sticker = Place("Fox");
        _table.Draw(sticker.Node.Box!.Place, new Vector2(790, 100));
        // The touch starts 40 outside the page and 50 right of the middle, so a pull to 500 leaves
        // the middle at 450.
        _table.Draw(new Vector2(840, 100), new Vector2(500, 100));
        Assert.That(sticker.Node.Box.Place.X, Is.EqualTo(450).Within(2));
    }

    [Test]
    public void AStickerThatCameLargeDoesNotJumpWhenItIsTurned()
    {
        // This is above the 800 that sizing by hand allows. Turning must not press the sticker
        // down to that limit.
        Stickers.StickerStartSize = 1000;
        var sticker = Place("Fox");
        _table.Draw(sticker.Node.Box!.Place, Vector2.Zero);
        var (handle, height) = (sticker.Handles[2].Position.AsVector2(), sticker.Node.Box.Size.Y);
        // Swapping the coordinates and negating one is a quarter turn clockwise around the origin.
        // That is why the sticker was first moved to zero.
        _table.Draw(handle, new Vector2(handle.Y, -handle.X));
        Assert.That(sticker.StickerRot.LocalAngles.Z, Is.Not.Zero);
        Assert.That(sticker.Node.Box.Size.Y, Is.EqualTo(height).Within(10));
    }

    [Test]
    public void TheFrameAroundALargeStickerFitsItWhenItIsTurned()
    {
        Stickers.StickerStartSize = 1100;
        Signal.Send(SignalType.SelectSticker, Bar(4), Vector2.Zero);
        var sticker = OnPage.Single();
        _table.Draw(sticker.Node.Box!.Place, Vector2.Zero);
        var (frame, height) = (sticker.Frame.Node.Box!, sticker.Frame.Node.Box!.Size.Y);
        _table.Game.Twist(0.5f, 0.5f, 90);
        Assert.That(sticker.Frame.Enabled);
        // The frame stays upright while the bar turns, so after 90 degrees it is as wide as it was
        // high.
        Assert.That(frame.Size.X, Is.EqualTo(height).Within(5));
    }

    [Test]
    public void ASmallStickerCanStillBeMoved()
    {
        var sticker = Place("Fox");
        var middle = sticker.Node.Box!.Place;
        // Pulling the ring to the middle makes the sticker as small as it gets.
        _table.Draw(middle + new Vector2(260, 0), middle);
        // The grip is 25 off the middle both ways, which still has to count as moving and not as
        // sizing.
        _table.Draw(middle + new Vector2(25, 25), new Vector2(0, -100));
        Assert.That(OnPage.Single().Node.Box!.Place,
            Is.EqualTo(new Vector2(-25, -125)).Using<Vector2>((one, other) => Vector2.Distance(one, other) < 3));
    }

    [Test]
    public void AWideStickerStaysAsLongAsItsMiddleIsOnThePage()
    {
        Signal.Send(SignalType.SelectSticker, Bar(8), Vector2.Zero);
        // Only the middle decides: 580 is inside the edge at 600, though part of the bar hangs
        // over.
        _table.Draw(OnPage.Single().Node.Box!.Place, new Vector2(0, 580));
        Assert.That(OnPage.Single().Node.Box!.Place.Y, Is.EqualTo(580).Within(2));
    }

    [Test]
    public void StickersLieAgainAsTheyWereSaved()
    {
        var fox = Place("Fox");
        _table.Draw(fox.Node.Box!.Place, new Vector2(100, 100));
        // The ring is pulled from straight above to the upper right, which turns the fox by about
        // 45 degrees, so a saved angle is tested as well.
        _table.Draw(fox.Node.Box.Place + new Vector2(0, 250), fox.Node.Box.Place + new Vector2(180, 180));
        Place("Whale");
        Place("Cat");
        Stickers.BringStickerToFront(fox);
        // Back from the bin it lies below the others, though it was the last to come.
        Stickers.SelectSticker(OnPage.Single(sticker => sticker.StickerItem.Id == "Whale"));
        Stickers.HandleRemoveSticker();
        Signal.Send(SignalType.Undo);
        _table.Game.Step();
        // Stickers that have gone from the game stay in the drawing.
        Stickers.CreateStickerInPlace(new() { StickerItemId = "Lost", StickerGuid = "1" });
        var before = Describe();
        _table.Save();

        // The field is replaced, so End disposes of the table that came back.
        _table = _table.ComeBack();
        _table.Open();
        Assert.That(Describe(), Is.EqualTo(before));
        // A second round shows that a drawing which was only loaded saves the same again, the lost
        // sticker included.
        _table.Save();
        _table = _table.ComeBack();
        Assert.That(_table.Open());
        Assert.That(Describe(), Is.EqualTo(before));
    }

    [Test]
    public void ADrawingThatIsKeptMeanwhileShowsNoHandles()
    {
        Place("Fox");
        // The drawing is kept by itself during this time, without Save, while the fox still has
        // its handles around it.
        _table.Game.Advance(3);
        var meanwhile = ReadThumbnail();
        _table.Save();
        Assert.That(ReadThumbnail(), Is.EqualTo(meanwhile));

        static byte[] ReadThumbnail() => File.ReadAllBytes(ColoringSerialization.GetThumbnailPath("fd_test"));
    }

    [Test]
    public void TwoFingersSizeTheStickerInHandAndLeaveThePageAlone()
    {
        var sticker = Place("Fox");
        var height = sticker.Node.Box!.Size.Y;
        var zoom = _table.Canvas.GetZoomFactor();
        _table.Game.Pinch(0.5f, 0.75f, 2);
        Assert.That(sticker.Node.Box.Size.Y, Is.EqualTo(height * 2).Within(height * 0.1f));
        // The fingers are used up by the sticker, so the page does not zoom as well.
        Assert.That(_table.Canvas.GetZoomFactor(), Is.EqualTo(zoom));

        // It was not let go since it came, and still stays when it is small again.
        var sized = Describe();
        Signal.Send(SignalType.Undo);
        Assert.That(OnPage.Single().Node.Box!.Size.Y, Is.EqualTo(height).Within(1));
        Signal.Send(SignalType.Redo);
        Assert.That(Describe(), Is.EqualTo(sized));
    }

    [TestCase(0, 400, 2.5f, TestName = "The handles of a large sticker at the upper edge are all in reach")]
    [TestCase(-780, -450, 1, TestName = "So are those of one at the side, also beside the page")]
    [TestCase(0, 0, 10, TestName = "So are those of one that hides the whole page, and they make it small again")]
    public void HandlesStayInReach(float x, float y, float spread)
    {
        var sticker = Place("Fox");
        _table.Draw(sticker.Node.Box!.Place, new Vector2(x, y));
        // A large spread is made in pinches of at most 2.5: for 10 they are 2.5, 2.5 and 1.6. A
        // spread of 1 needs none.
        for (; spread > 1; spread /= 2.5f)
            _table.Game.Pinch(0.5f, 0.5f, MathF.Min(spread, 2.5f));
        var height = sticker.Node.Box.Size.Y;
        var handles = sticker.Handles.Select(handle => handle.Position.AsVector2()).ToArray();
        // Each handle must lie at least a hundredth of the screen away from its edges.
        Assert.That(handles.Select(place => OnScreen(place) / App.Current.Get<Screen>().Size),
            Has.All.Matches<Vector2>(place => place is { X: > 0.01f and < 0.99f, Y: > 0.01f and < 0.99f }));
        var corner = OnScreen(sticker.Frame.Node.ToWorld(new(sticker.Frame.Node.Box!.Rect.Max, 0)).AsVector2());
        Assert.That(corner.Y, Is.LessThan(Screen.Height + 1), "and the frame that holds them is seen");

        // The handle is pulled three tenths of the way to the middle. The sticker must get
        // smaller, and one that was above the limit must come down to about 800 at most.
        _table.Draw(handles[2], handles[2] * 0.7f + sticker.Node.Box.Place * 0.3f);
        Assert.That(sticker.Node.Box.Size.Y, Is.LessThan(MathF.Min(height, 801)));
    }

    [TestCase(-850, 100, TestName = "What is around a sticker that hangs over the side hides none of it")]
    [TestCase(790, -590, TestName = "So it is in a lower corner")]
    [TestCase(790, 540, TestName = "So it is in an upper corner")]
    public void HandlesSlideAroundTheSticker(float x, float y)
    {
        var sticker = Place("Fox");
        _table.Draw(sticker.Node.Box!.Place, new Vector2(x, y));
        // The last handle, the bin, is left out here because it lies on the first. In the
        // sticker's own space the length is the distance from its middle.
        var handles = sticker.Handles.Take(4).Select(handle => sticker.Node.ToLocal(handle.Position).AsVector2()).ToArray();
        // Half the diagonal is the circle through the corners, so a handle outside it covers no
        // part of the sticker.
        var radius = sticker.Node.Box.Size.Length() / 2;
        Assert.That(handles.Select(handle => handle.Length()), Is.All.InRange(radius, radius + 50));
        Assert.That(handles.SelectMany((handle, i) => handles.Skip(i + 1).Select(other => Vector2.Distance(handle, other))),
            Is.All.GreaterThan(sticker.Handles[0].Box!.Size.X));
        Assert.That(sticker.Handles[^1].Position, Is.EqualTo(sticker.Handles[0].Position).Using<Vector3>(AreNear),
            "the bin hides the first");
        // The remainder closes the ring from the fourth handle to the first. After sorting, the
        // widest gap, which lies off the page, is last, and the other three must be equal.
        var gaps = handles.Select((handle, i) => Vector2.Distance(handle, handles[(i + 1) % 4])).Order().ToArray();
        Assert.That(gaps[2], Is.EqualTo(gaps[0]).Within(5), "they share what is free of the ring");

        static bool AreNear(Vector3 one, Vector3 other) => Vector3.Distance(one, other) < 1;
    }

    [Test]
    public void HandlesAreNoLargerForWhoLooksFromNearby()
    {
        _table.Canvas.SetZoomFactor(3);
        var sticker = Place("Fox");
        _table.Game.Step();
        var handles = sticker.Handles.Select(handle => sticker.Node.ToLocal(handle.Position).AsVector2().Length());
        // If the handles kept their distance on the screen and not on the page, zoom 3 would draw
        // them in over the sticker.
        Assert.That(handles, Is.All.GreaterThan(sticker.Node.Box!.Size.Length() / 2), "they stand around it");
    }

    [Test]
    public void ATouchFarBesideALargeStickerPutsItDown()
    {
        var sticker = Place("Fox");
        // At 700 wide around the origin it reaches 350 to each side, so the touch at (-700, -500)
        // is well clear of it and its ring.
        Stickers.SetStickerTransform(sticker, default, default, new(700, 700));
        var before = Describe();
        _table.Draw(new Vector2(-700, -500), new Vector2(-650, -300));
        Assert.That((Stickers.SurfaceState, Describe()), Is.EqualTo((StickerSurface.State.Rest, before)));
    }

    [Test]
    public void FingersThatHeldAStickerTakeThePageWhenItIsGone()
    {
        Place("Fox");
        var canvas = _table.Canvas;
        var zoom = canvas.GetZoomFactor();
        // The fingers start 100 apart, and the undo then takes the sticker from under them.
        canvas.OnPinchStart(new(300, 300), new(400, 300));
        Signal.Send(SignalType.Undo);
        // The page takes over at the distance the fingers have now, so this update must not make
        // it jump. The next one doubles the distance to 200 and with it the zoom.
        canvas.OnPinchUpdate(new(300, 300), new(400, 300));
        Assert.That(canvas.GetZoomFactor(), Is.EqualTo(zoom));
        canvas.OnPinchUpdate(new(250, 300), new(450, 300));
        Assert.That(canvas.GetZoomFactor(), Is.EqualTo(zoom * 2).Within(0.01f));
    }

    [Test]
    public void AChangeOfAStickerCanBeTakenBack()
    {
        var fox = Place("Fox");
        Place("Whale");
        var before = Describe();
        // The state of the fox is recorded here, before it changes, and SetEndState records the
        // other end. Undo and Redo move between the two.
        var change = new UndoStickerTransform(Stickers, fox);
        Assert.That(change.Changed, Is.False);

        Stickers.SetStickerTransform(fox, new(-100, 50), new(0, 0, 30), new(400, 400));
        // The order on the page belongs to the change too, and Describe shows it by the order of
        // its lines.
        Stickers.BringStickerToFront(fox);
        change.SetEndState(fox);
        var after = Describe();
        Assert.That(change.Changed);
        change.Undo();
        Assert.That(Describe(), Is.EqualTo(before));
        change.Redo();
        Assert.That(Describe(), Is.EqualTo(after));
    }

    [Test]
    public void TheControlsLeadAStickerWithoutItsSurface()
    {
        var fox = Place("Fox");
        // Both have to be set before the controls can be asked for handles or led.
        var controls = fox.Node.FindInChildren<StickerController>()!;
        (controls.CurrentSticker, controls.ScaleRect) = (fox, fox.Node);
        Assert.That(controls.IsPointInHandle(new(10, 0)), Is.False);

        var height = fox.Node.Box!.Size.Y;
        // The hit at (260, 0) is also where the grip starts, from which the next call measures
        // turn and distance.
        Assert.That(controls.IsPointInHandle(new(260, 0)));
        controls.ManipulateController(OnScreen(fox.Node.Box.Place + new Vector2(0, 360)));
        Assert.That(fox.StickerRot.LocalAngles.Z, Is.EqualTo(90).Within(1));
        // The pointer went from 260 to 360 out, so half the diagonal grew by 100. The side of a
        // square is the square root of 2 times that, about 141 more.
        Assert.That(fox.Node.Box.Size.Y, Is.EqualTo(height + 100 * MathF.Sqrt(2)).Within(3));

        controls.EndControllerManipulation();
        controls.StartManipulation();
        // Turning adds to the 90 degrees reached before, giving 60. So small a zoom is stopped
        // when the shorter side is 70.
        controls.ManipulateController(zoom: 0.01f, rotation: -30);
        Assert.That(fox.StickerRot.LocalAngles.Z, Is.EqualTo(60).Within(1));
        Assert.That(MathF.Min(fox.Node.Box.Size.X, fox.Node.Box.Size.Y), Is.EqualTo(70).Within(1));
    }

    /// <param name="aspect">how much wider it is than high</param>
    private static StickerItem Bar(int aspect) => new(new() { Id = "Bar" })
    {
        // Four zero bytes for each pixel make a picture of one row that is wholly clear.
        Sticker = Engine.Drawing.Picture.Of(Engine.Drawing.Texture.FromPixels(aspect, 1, new byte[aspect * 4])),
    };

    private Vector2 OnScreen(Vector2 point)
    {
        // The point goes from the page to the world and then to the screen, so the result follows
        // zoom and camera.
        var place = _table.Canvas.MainCamera.WorldToScreen(_table.Canvas.Node.ToWorld(new(point, 0)));
        return new(place.X, place.Y);
    }

    private string Describe() =>
        string.Join('\n', OnPage.Select(sticker => Engine.Files.RecordJson.Write(Stickers.Describe(sticker))));

    private Sticker Place(string id)
    {
        // Vector2.Zero stands for a tap: the surface finds a free place itself. The new sticker is
        // the front one and therefore the last.
        Signal.Send(SignalType.SelectSticker, Managers.Inventory.GetItem<StickerItem>(InvType.Sticker, id)!, Vector2.Zero);
        _table.Game.Step();
        return OnPage.Last();
    }
}
