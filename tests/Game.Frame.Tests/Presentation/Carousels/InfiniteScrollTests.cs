/*
 * Drives an InfiniteScroll row through RowGame with swipes, single touches, the wheel, jumps and
 * window changes. Unless LeftToRight is set, items stand from right to left, 100 apart with 0 in
 * the middle, so 19 is to the right of 20. Heard joins what the row reported, such as touch,
 * focus, select, out, drop and home. Put sends one phase of a touch, Swipe a whole gesture made of
 * moves, and Advance lets the row come to rest before places are checked.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Input;
using Pelmora.Engine.Running;

namespace Pelmora.Tests.Presentation.Carousels;

public sealed class InfiniteScrollTests
{
    /// <summary>
    /// Far more items than any row here has views, so views have to be used again while scrolling.
    /// </summary>
    private const int Many = 500;

    /// <summary>
    /// With ten items in seven places, 1 stands in the middle and 9 and 8 follow 0 on the right.
    /// Seven items just fit, so the row stays at its start, the selection is not centred, and
    /// scrolling is switched off.
    /// </summary>
    [TestCase(10, 1, false, "4 3 2 1 0 9 8", TestName = "What is selected stands in the middle, and the list goes round")]
    [TestCase(8, 3, true, "0 1 2 3 4 5 6", TestName = "Another way to read")]
    [TestCase(7, 1, true, "0 1 2 3 4 5 6", TestName = "What fits is not moved")]
    public void Filled(int count, int selected, bool leftToRight, string shown)
    {
        using var game = new RowGame<InfiniteScroll>(7, row => row.LeftToRight = leftToRight);
        game.Fill(count, selected);

        Assert.That(game.Shown(), Is.EqualTo(shown));
        Assert.That(game.Row.ScrollingIsEnabled, Is.EqualTo(count != 7));
    }

    /// <summary>
    /// Without scrolling the selected 4 could never be brought into view by hand. The row ignores
    /// it and starts at 0.
    /// </summary>
    [Test]
    public void ARowThatStandsStillShowsTheFirstItems()
    {
        using var game = new RowGame<InfiniteScroll>(3, row => (row.LeftToRight, row.ScrollingIsEnabled) = (true, false));
        game.Fill(6, 4);

        Assert.That(game.Shown(), Is.EqualTo("0 1 2"));
    }

    /// <summary>
    /// No item is selected here. The middle of five places is then item 2, and it must be reported
    /// without any time passing.
    /// </summary>
    [TestCase(false, TestName = "Whoever stands in the middle hears of it at once")]
    [TestCase(true, TestName = "Also in a row that otherwise tells it only at rest")]
    public void TheMiddleIsInFocusFromTheStart(bool onlyAtRest)
    {
        using var game = new RowGame<InfiniteScroll>(
            5, row => (row.FocusCentered, row.OnlyFocusUponSettling) = (true, onlyAtRest));
        game.Row.SetItems(RowGame<InfiniteScroll>.Items(10), game.Dialog, InvType.Sticker, "Item");
        Assert.That(game.Heard, Is.EqualTo("focus 2"));
    }

    /// <summary>
    /// FillToFit calls its action at once and again after a change of size. A hidden row has to
    /// remember the change, so the second fill comes only after it is switched on.
    /// </summary>
    [Test]
    public void ARowThatWasAwayWhenTheWindowChangedIsFittedOnceItIsShown()
    {
        using var game = new RowGame<InfiniteScroll>(5);
        var fills = 0;
        game.Row.FillToFit(() => game.Fill(10, ++fills));
        game.Row.Node.IsSwitchedOn = false;
        App.Current.Get<Screen>().Resize(900, 800);
        game.Advance(2);
        Assert.That(fills, Is.EqualTo(1));
        game.Row.Node.IsSwitchedOn = true;
        game.Advance(2);
        Assert.That(fills, Is.EqualTo(2));
    }

    /// <summary>
    /// Groups of one item put a divider beside every item, which makes a wrong stop likely. The new
    /// size arrives just after a push, so the row is refilled while it is running.
    /// </summary>
    [Test]
    public void ARowThatRanWhileTheWindowChangedDoesNotRestOnADivider()
    {
        using var game = new RowGame<InfiniteScroll>(5);
        BaseInventoryData[][] groups = [.. RowGame<InfiniteScroll>.Items(12).Select(item => new[] { item })];
        game.Row.FillToFit(() => game.Row.SetGroupedItems(groups, game.Dialog, InvType.Sticker, "Item", "Item", groups[5][0]));
        foreach (var width in new[] { 900, 910, 920, 930 })
        {
            game.Swipe(0, 0, new(60, 0), new(60, 0));
            App.Current.Get<Screen>().Resize(width, 800);
            game.Advance(0.3f);
            Assert.That(game.Row.CenterItemId, Does.Not.StartWith("Divider"));
            // Moves the next push to another moment after the resize.
            game.Advance(0.03f);
        }
    }

    /// <summary>
    /// Pushes of several strengths end at different points between items and dividers. The wheel is
    /// tried as well, because it moves by one entry, and that entry may be a divider.
    /// </summary>
    [Test]
    public void HoweverARowIsMovedItDoesNotRestOnADivider()
    {
        using var game = new RowGame<InfiniteScroll>(5, row => row.SettleOnCenterOfItem = true);
        var groups = RowGame<InfiniteScroll>.Items(40).Chunk(2).ToArray();
        game.Row.SetGroupedItems(groups, game.Dialog, InvType.Sticker, "Item", "Item", groups[5][0]);
        foreach (var speed in new[] { 40, 50, 60, 70, -45, -55, -65 })
        {
            game.Swipe(0, 0, new(speed, 0), new(speed, 0));
            game.Advance(5);
            Assert.That(game.Row.Middle!.Module!.Id, Does.Not.StartWith("Divider"), $"after a push of {speed}");
        }

        for (var turn = 0; turn < 3; turn++)
        {
            game.Row.GlideBy(1);
            game.Advance(1);
            Assert.That(game.Row.Middle!.Module!.Id, Does.Not.StartWith("Divider"), "after the wheel has turned");
        }
    }

    /// <summary>
    /// The finger moves straight up, so the row has no way to go. Focus and selection normally come
    /// when the row settles, and they must come here too.
    /// </summary>
    [Test]
    public void AFlingThatGoesNowhereStillSelects()
    {
        using var game = new RowGame<InfiniteScroll>(9,
            row => row.SelectCentered = row.OnlyFocusUponSettling = row.AlwaysSlideItemsUponRelease = true);
        game.Fill(Many, 20);
        game.Swipe(0, 0, new Vector2(0, 60));
        game.Advance(2);

        Assert.That(game.Heard, Does.EndWith("focus 20, select 20"));
    }

    /// <summary>
    /// The row is still sliding in when a tap at 100 stops it after 0.9 s. It must not stay between
    /// two places: with 19 at 100, item 20 is exactly in the middle.
    /// </summary>
    [Test]
    public void ARowThatATapCatchesOnItsWayInGoesToTheNearestItem()
    {
        using var game = new RowGame<InfiniteScroll>(9, row => row.AlwaysSlideItemsUponRelease = true);
        game.Fill(Many, 20);
        game.Row.SettleOnStartItem(-600, 1.5f);
        game.Advance(0.9f);
        game.Swipe(100, 0);
        game.Advance(2);
        Assert.That(game.PlaceOf("19"), Is.EqualTo(100).Within(0.1));
    }

    /// <summary>
    /// Rest is a multiple of 100, the width of an item. Equal pushes do not go equally far: 65 and
    /// 5 to the right end one item on, the same to the left two. A swipe reports the touch but
    /// selects nothing.
    /// </summary>
    [TestCase(65, 5, 100, TestName = "A push to the right goes on to a whole item")]
    [TestCase(-65, -5, -200, TestName = "A push to the left passes one")]
    [TestCase(-90, -10, -300, TestName = "A stronger push goes further")]
    public void Flung(float first, float last, float rest)
    {
        using var game = new RowGame<InfiniteScroll>(9);
        game.Fill(Many, 20);
        game.Swipe(0, 0, new(first, 0), new(last, 0));
        game.Advance(5);

        Assert.That(game.PlaceOf("20"), Is.EqualTo(rest).Within(0.1));
        Assert.That(game.Heard, Is.EqualTo("touch 20"));
    }

    [Test]
    public void TheWheelMovesItByOneItem()
    {
        using var game = new RowGame<InfiniteScroll>(9);
        game.Fill(Many, 20);
        // The wheel acts on what lies under the pointer, so the pointer is first put over the row.
        InputState.Current.FeedPointer(App.Current.Get<Screen>().Size / 2);
        InputState.Current.FeedWheel(new(0, -1));
        game.Advance(1);
        Assert.That(game.PlaceOf("20"), Is.EqualTo(-100).Within(0.1));
    }

    /// <summary>
    /// The pushes carry the row back and forth, also over the ends of the list. Nine views must
    /// remain nine, with their items in unbroken order.
    /// </summary>
    [Test]
    public void ALongListKeepsItsOrderWithFewViews()
    {
        using var game = new RowGame<InfiniteScroll>(9);
        game.Fill(Many, 3);
        foreach (var speed in new[] { 60, 35, -80, -10, -70, 50 })
        {
            game.Swipe(0, 0, [.. Enumerable.Repeat(new Vector2(speed, 0), 6)]);
            game.Advance(2.5f);
            var shown = game.Shown().Split(' ').Select(int.Parse).ToArray();
            // Many is added because the remainder of a negative number is negative in C#: from 3,
            // five places on, gives -2 + 500 = 498.
            Assert.That(shown, Is.EqualTo(Enumerable.Range(0, 9).Select(i => (shown[0] - i + Many) % Many)));
            Assert.That(game.Row.Container!.SelfAndDescendants().Count(node => node.Find<RowItem>() != null), Is.EqualTo(9));
        }
    }

    /// <summary>
    /// A jump from 20 to 240 is cut off after 0.2 s, while the row may hold items from both ends of
    /// the way. However it is stopped, the nine items left must follow one another without a break.
    /// </summary>
    [TestCase("caught", TestName = "What a finger catches of a far jump stands in order")]
    [TestCase("another", TestName = "So does what comes of two jumps")]
    [TestCase("wheel", TestName = "So does what the wheel has stopped")]
    [TestCase("pulled", TestName = "So does a row that jumps under a finger")]
    public void CutShort(string how)
    {
        using var game = new RowGame<InfiniteScroll>(9);
        game.Fill(Many, 20);
        // The finger has to be down before the jump starts, so that the row jumps while it is
        // held.
        if (how == "pulled")
            game.Put(TouchPhase.Began, 100, 0);
        game.Row.JumpToItem(new() { Id = "240" });
        game.Advance(0.2f);
        switch (how)
        {
            case "caught":
                game.Swipe(100, 0, new Vector2(30, 0));
                break;
            case "another":
                game.Row.JumpToItem(new() { Id = "238" });
                break;
            case "wheel":
                game.Row.GlideBy(1);
                break;
            case "pulled":
                game.Put(TouchPhase.Moved, 200, 0);
                game.Put(TouchPhase.Moved, 201, 0);
                game.Put(TouchPhase.Ended, 201, 0);
                break;
        }

        game.Advance(3);
        var shown = game.Shown().Split(' ').Select(int.Parse).ToArray();
        // Needs no wrapping, unlike the test of the long list, since the jump stays well inside
        // the 500 items.
        Assert.That(shown, Is.EqualTo(Enumerable.Range(0, 9).Select(i => shown[0] - i)));
    }

    /// <summary>
    /// The finger comes down straight after the throw, with no time passed between. Nine places
    /// reach from -400 to 400, and the outer items may be off by up to one width.
    /// </summary>
    [Test]
    public void ARowThatIsCaughtAfterAHardThrowIsFull()
    {
        using var game = new RowGame<InfiniteScroll>(9);
        game.Fill(Many, 20);
        game.Swipe(300, 0, new(-300, 0), new(-350, 0));
        game.Put(TouchPhase.Began, 0, 0);
        var places = game.Shown(withPlaces: true).Split(' ').Select(item => int.Parse(item.Split(':')[1])).ToArray();
        Assert.That((places[0], places[^1]), Is.EqualTo((-400, 400)).Using<int>((a, b) => Math.Abs(a - b) <= 100));
    }

    /// <summary>
    /// Item 20 covers -50 to 50, so a touch at 30 is on it. A slip of 38 still counts as a tap and
    /// one of 42 as a drag, so the limit lies between them.
    /// </summary>
    [TestCase(30, 38, "touch 20, select 20", TestName = "A finger that slips a little still taps")]
    [TestCase(100, 42, "touch 19", TestName = "One that slips further does not")]
    public void Tapped(float x, float slip, string heard)
    {
        using var game = new RowGame<InfiniteScroll>(9, row => row.CenterWhenSelected = true);
        game.Fill(Many, 20);
        game.Swipe(x, 0, new Vector2(slip, 0));
        game.Advance(1);

        Assert.That(game.Heard, Is.EqualTo(heard));
        if (heard.Contains("select"))
            Assert.That(game.PlaceOf("20"), Is.EqualTo(0).Within(0.1));
    }

    /// <summary>
    /// Three moves add up to the full way upwards and a third of it sideways. Where items can be
    /// pulled out, a pull of 45 lifts the item a little, so it goes home before it is selected.
    /// Where they cannot, even 90 is a tap.
    /// </summary>
    [TestCase(45, false, "touch 20, select 20", TestName = "A finger that slips upwards still taps")]
    [TestCase(45, true, "touch 20, home 20, select 20", TestName = "It does so too where items can be pulled out")]
    [TestCase(90, false, "touch 20, select 20", TestName = "Who pulls at what cannot be pulled out chooses it")]
    public void PulledUpwards(float way, bool canBePulledOut, string heard)
    {
        using var game =
            new RowGame<InfiniteScroll>(9, row => (row.DragableItems, row.DragOutDirection) = (canBePulledOut, DirectionType.Up));
        game.Fill(Many, 20);
        game.Swipe(0, -20, [.. Enumerable.Repeat(new Vector2(way / 9, way / 3), 3)]);
        game.Advance(1);
        Assert.That((game.Heard, MathF.Round(game.PlaceOf("20"))), Is.EqualTo((heard, 0f)));
    }

    /// <summary>
    /// The first tap sends 19 to the middle, which brings 18 to where the finger was. The second
    /// tap, half a second later, must not pick it.
    /// </summary>
    [Test]
    public void ASecondTapDoesNotChooseWhatHasComeUnderTheFinger()
    {
        using var game = new RowGame<InfiniteScroll>(9, row => row.CenterWhenSelected = true);
        game.Fill(Many, 20);
        game.Swipe(100, 0);
        game.Advance(0.5f);
        game.Swipe(100, 0);
        game.Advance(1);
        Assert.That(game.Heard, Is.EqualTo("touch 19, select 19"));
    }

    /// <summary>
    /// The finger ends where it began, so its distance from the start would look like a tap. What
    /// counts is that the row was moved meanwhile, even if another finger did it.
    /// </summary>
    [TestCase(0, TestName = "Who pulls the row to and fro chooses nothing")]
    [TestCase(1, TestName = "A finger that rests while another one pulls the row chooses nothing")]
    public void Pulled(int finger)
    {
        using var game = new RowGame<InfiniteScroll>(9);
        game.Fill(Many, 20);
        game.Put(TouchPhase.Began, 0, 0);
        if (finger == 1)
            game.Put(TouchPhase.Began, 0, 0, finger);
        foreach (var x in new[] { 50, 100, 50, 0 })
            game.Put(TouchPhase.Moved, x, 0, finger);
        game.Put(TouchPhase.Ended, 0, 0);
        game.Advance(1);
        Assert.That(game.Heard, Does.Not.Contain("select"));
    }

    /// <summary>
    /// Three moves of 30 straight up free the item before the last one goes sideways. Released, it
    /// reports the drop and returns to its old parent, while the row itself must not have followed
    /// the finger.
    /// </summary>
    [Test]
    public void AnItemIsPulledOutAndGoesHome()
    {
        using var game =
            new RowGame<InfiniteScroll>(9, row => (row.DragableItems, row.DragOutDirection) = (true, DirectionType.Up));
        game.Fill(Many, 20);
        var home = game.Row.FindActiveModuleWithId("19")!.Node.Parent;
        game.Swipe(100, 0, [.. Enumerable.Repeat(new Vector2(0, 30), 3), new(40, 60)]);
        game.Advance(2);

        Assert.That(game.Heard, Is.EqualTo("touch 19, out 19, drop 19, home 19"));
        Assert.That(game.Row.FindActiveModuleWithId("19")!.Node.Parent, Is.EqualTo(home));
        Assert.That(game.Shown(withPlaces: true), Does.Contain("20:0 19:100"), "the row has stayed");
    }

    /// <summary>
    /// The second touch begins at once, with the item perhaps not yet back. Its height at that
    /// moment must not become its new resting place.
    /// </summary>
    [TestCase(false, TestName = "An item that is pulled up twice stands in its place again")]
    [TestCase(true, TestName = "So does one whose row was hidden under the finger")]
    public void PulledUpALittle(bool isHidden)
    {
        using var game =
            new RowGame<InfiniteScroll>(9, row => (row.DragableItems, row.DragOutDirection) = (true, DirectionType.Up));
        game.Fill(Many, 20);
        game.Swipe(0, -40, new Vector2(0, 60));
        game.Put(TouchPhase.Began, 0, -20);
        game.Put(TouchPhase.Moved, 0, 20);
        game.Row.Node.IsSwitchedOn = !isHidden;
        game.Put(TouchPhase.Moved, 0, 80);
        game.Row.Node.IsSwitchedOn = true;
        game.Put(TouchPhase.Ended, 0, 80);
        game.Advance(1);
        Assert.That(game.Row.FindActiveModuleWithId("20")!.Node.Box!.Place.Y, Is.Zero.Within(0.01));
    }

    /// <summary>
    /// Whatever comes between, the item must end under its old parent at place zero without being
    /// selected. Afterwards it must be possible to pull it out again with the full run of reports.
    /// </summary>
    [TestCase("lifted", TestName = "An item goes home when it was lifted again on its way")]
    [TestCase("tapped", TestName = "An item goes home when another finger taps its place")]
    [TestCase("hidden", TestName = "An item goes home when its row was hidden meanwhile")]
    public void AnItemGoesHome(string meanwhile)
    {
        using var game =
            new RowGame<InfiniteScroll>(9, row => (row.DragableItems, row.DragOutDirection) = (true, DirectionType.Up));
        game.Fill(Many, 20);
        var item = (RowItem)game.Row.FindActiveModuleWithId("19")!;
        // Makes the way home take time, so that there is something to interrupt.
        item.InstantReturnOnRelease = false;
        var home = item.Node.Parent!;
        // As in most rows, what stands there grows from below.
        home.UseBox().Pivot = new(0.5f, 0);
        PullOut();
        switch (meanwhile)
        {
            case "lifted":
                game.Put(TouchPhase.Ended, 140, 150);
                // Touches the empty place while the item is still on its way back, then pulls
                // upwards again in small moves.
                game.Put(TouchPhase.Began, 100, 0);
                for (var y = 0; y <= 70; y += 10)
                    game.Put(TouchPhase.Moved, 100, y);
                game.Put(TouchPhase.Ended, 100, 70);
                break;
            case "tapped":
                // A second finger taps where the item came from while the first still holds it
                // outside.
                game.Put(TouchPhase.Began, 100, 0, finger: 1);
                game.Put(TouchPhase.Ended, 100, 0, finger: 1);
                break;
            case "hidden":
                game.Row.Node.IsSwitchedOn = false;
                game.Advance(0.1f);
                game.Row.Node.IsSwitchedOn = true;
                break;
        }

        // Lets go in the cases where the item is still held. In the "lifted" case the finger is
        // already up, and one more end must do no harm.
        game.Put(TouchPhase.Ended, 140, 150);
        game.Advance(2);
        Assert.That(game.Heard, Does.Not.Contain("select"));
        Assert.That((item.Node.Parent, Round(item.Node.Box!.Place)), Is.EqualTo((home, Vector2.Zero)));

        game.Dialog.Heard.Clear();
        PullOut();
        game.Put(TouchPhase.Ended, 140, 150);
        Assert.That(game.Heard, Does.StartWith("touch 19, out 19, drop 19, home 19"));

        void PullOut()
        {
            // Goes straight up first, so that the movement counts as pulling out and not as
            // scrolling, and only then to the side.
            game.Put(TouchPhase.Began, 100, 0);
            for (var y = 30; y <= 90; y += 30)
                game.Put(TouchPhase.Moved, 100, y);
            game.Put(TouchPhase.Moved, 140, 150);
        }

        static Vector2 Round(Vector2 place) => new(MathF.Round(place.X), MathF.Round(place.Y));
    }

    /// <summary>
    /// In a list of 30, going from 2 to 28 is four items back over the end instead of 26 forward.
    /// On a long way items are left out, so the check at the end makes sure that the row is in
    /// order again.
    /// </summary>
    [TestCase(7, 11, TestName = "A long way is shortened")]
    [TestCase(13, 15, TestName = "A wide row shows nothing of what is left out")]
    [TestCase(9, 28, TestName = "The shorter way leads over the end of the list")]
    public void Jumped(int width, int target)
    {
        using var game = new RowGame<InfiniteScroll>(width);
        game.Fill(30, 2);
        var arrived = 0;
        game.Row.JumpToItem(RowGame<InfiniteScroll>.Items(30)[target], end: () => arrived++);
        game.Advance(1.1f);

        // The end action must have run exactly once, and within 1.1 s, whatever the distance.
        Assert.That((arrived, MathF.Round(game.PlaceOf($"{target}"), 1)), Is.EqualTo((1, 0f)));
        var shown = game.Shown().Split(' ').Select(int.Parse).ToArray();
        Assert.That(shown, Is.EqualTo(Enumerable.Range(0, width).Select(i => (shown[0] - i + 30) % 30)));
    }
}
