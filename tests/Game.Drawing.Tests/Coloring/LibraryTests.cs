/*
 * Checks the libraries from which a child picks a page or a drawing: which page lies in front,
 * what opening, leaving and throwing away do to the saves, and how the lists scroll and fit the
 * window. Each test owns a PaintingChild, reaches a browser dialog, acts by taps and drags, and
 * reads the dialog, the art organizer or the files. Tests that need things in place beforehand
 * start in "ErrorRecovery", prepare files, unlocks or destination data there, and only then go to
 * the library. Refresh has to follow files written by hand, so that the organizer knows them.
 */
using Pelmora.Coloring.Library;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Files;
using Pelmora.Engine.Interface;

namespace Pelmora.Tests.Coloring;

public sealed class LibraryTests
{
    [Test]
    public void APageIsFoundAgainAsItWasLeft()
    {
        using var child = new PaintingChild("BookBrowser");
        child.Reach("BookBrowserDialog");
        child.OpenPage();
        var blank = child.CopyPaint();
        child.Draw();
        var drawn = child.CopyPaint();
        Assert.That(DrawingTable.AreAlike(blank, drawn), Is.False);

        child.GoBack("BookBrowserDialog");
        // Leaving has to bring the same page back to the front, now marked as saved.
        Assert.That((child.PageInFront, child.Library.FocusedPage!.ColorPage.HasSave), Is.EqualTo(("WhaleIsland", true)));
        // A page with a save shows a preview first, so the choice "GoOn" is needed to reach the
        // paint.
        child.OpenPage("GoOn");
        Assert.That(DrawingTable.AreAlike(child.CopyPaint(), drawn));

        child.GoBack("BookBrowserDialog");
        // Tapped directly, without OpenPage, because the way leads from the preview through a
        // second question and not straight to the HUD.
        child.Game.Tap(0.45f, 0.25f);
        child.Press("Anew", "Question/Bin");
        child.Reach("ColoringHud");
        Assert.That(DrawingTable.AreAlike(child.CopyPaint(), blank));
    }

    [Test]
    public void APageThatWasOnlyLookedAtOpensAtOnceAndHangsNowhere()
    {
        using var child = new PaintingChild("BookBrowser");
        child.Reach("BookBrowserDialog");
        child.OpenPage();
        child.GoBack("BookBrowserDialog");
        // The visit leaves one entry in the organizer but nothing to show, since no stroke was
        // made.
        Assert.That((Managers.ArtOrganizer.GetArtWorkInfo().Count, Managers.ArtOrganizer.GetWorksToShow().Count),
            Is.EqualTo((1, 0)));
        // Opened without a choice: if the earlier look counted as a save, the preview would come
        // up and the wait for the HUD would not end well. After a stroke the same page counts as a
        // work to show.
        child.OpenPage();
        child.Draw();
        child.GoBack("BookBrowserDialog");
        Assert.That(Managers.ArtOrganizer.GetWorksToShow(), Has.Count.EqualTo(1));
    }

    [Test]
    public void TheCrayonOnAPageOpensItUpToItsEdge()
    {
        using var child = new PaintingChild("BookBrowser");
        child.Reach("BookBrowserDialog");
        child.Game.Advance(2);
        var sign = child.Library.FocusedPage!.FocusMarks[^1];
        // A point 70 units to the side of the mark's origin, so the tap tests the outer part of
        // the mark and not its middle.
        var edge = sign.FindInParents<Canvas>()!.ScreenPoint(sign, new(70, 0));

        // Turns canvas units into the fractions that Tap takes. The canvas is 1536 high, and a
        // window of 640 by 400 is 1.6 times as wide as high, which makes it 2457.6 wide.
        child.Game.Tap(edge.X / (1536 * 1.6f), edge.Y / 1536);
        child.Reach("ColoringHud");

        Assert.That(child.Table.CreativeId, Is.EqualTo("WhaleIsland"));
    }

    /// <summary>
    /// The first text lists the buttons in the order they are pressed, parted by spaces, and the
    /// flag says whether the save must survive. "Saved/Bin Keep" opens the question and then
    /// declines it.
    /// </summary>
    [TestCase("Saved/Bin Keep", true, TestName = "The bin on a coloured page asks first")]
    [TestCase("Anew Keep", true, TestName = "So does the blank page beside it")]
    [TestCase("Saved/Bin Question/Bin", false, TestName = "The second bin makes the page blank")]
    public void ThrowingAColoringAway(string buttons, bool isKept)
    {
        using var child = new PaintingChild("BookBrowser");
        child.Reach("BookBrowserDialog");
        child.OpenPage();
        child.Draw();
        child.GoBack("BookBrowserDialog");
        child.Game.Tap(0.45f, 0.25f);
        child.Press(buttons.Split(' '));
        child.Game.Advance(1);
        Assert.That((child.PageInFront, child.Library.FocusedPage!.ColorPage.HasSave), Is.EqualTo(("WhaleIsland", isKept)));

        // The way out closes what is open first.
        if (isKept)
            child.Press("Top/Home");
        // After "Keep" the preview is still open, so the first press closes it and this one
        // leaves. After the page was thrown away this is the only press.
        child.Press("Top/Home");
        child.Reach("World");
    }

    [Test]
    public void TheBinOfAColoredPageIsInReachInANarrowWindow()
    {
        using var child = new PaintingChild("BookBrowser");
        child.Reach("BookBrowserDialog");
        child.OpenPage();
        child.Draw();
        child.GoBack("BookBrowserDialog");
        // Resized before the preview opens, so the preview has to lay itself out for a window that
        // is higher than wide. The confirm dialog appears only if the bin could be tapped there.
        child.Game.App.Get<Screen>().Resize(480, 515);
        child.Game.Tap(0.45f, 0.25f);
        child.Press("Saved/Bin");
        child.Reach("DeletePageConfirmDialog");
    }

    /// <summary>
    /// The texts are the page of the last visit, the page asked for, and the page expected in
    /// front; an empty text stands for no wish. The page asked for wins over the last one, and an
    /// id without a page falls back to the first page.
    /// </summary>
    [TestCase("", "", "WhaleIsland", TestName = "The library opens at its first page")]
    [TestCase("LongNeck", "", "LongNeck", TestName = "It opens where the child was last")]
    [TestCase("LongNeck", "OwlNight", "OwlNight", TestName = "An activity may ask for another page")]
    [TestCase("Gone", "", "WhaleIsland", TestName = "A page that is no longer there does not matter")]
    public void TheLibraryFindsItsPage(string last, string asked, string opened)
    {
        using var child = new PaintingChild("BookBrowser", ("SelectedPage", last), ("SelectedPageOverride", asked));
        child.Reach("BookBrowserDialog");
        Assert.That(child.PageInFront, Is.EqualTo(opened));
    }

    [TestCase("BookBrowser", "BookBrowserDialog", InvType.Page, "StarQuilt", TestName = "A page that was won lies in the middle")]
    [TestCase("GlowBrowser", "GlowBrowserDialog", InvType.GlowArt, "StarDragon", TestName = "So does one that glows")]
    [TestCase("PixelBrowser", "PixelBrowserDialog", InvType.PixelArt, "Pixel_Penguin", TestName = "And one made of squares")]
    [TestCase("PixelBrowser", "PixelBrowserDialog", InvType.PixelArt, "Pixel_Penguin", "Pixel_Cat",
        TestName = "The one that the child was led to comes before it")]
    public void WhatWasWonIsShownFirst(string location, string dialog, InvType type, string won, string asked = "")
    {
        // Starts outside the library, because the unlock and the wish must be in place before the
        // dialog chooses its middle page.
        using var child = new PaintingChild("ErrorRecovery");
        child.Game.Until(() => Launch.IsIdle);
        Managers.UnlocksManager.UnlockItem(won, type, UnlockType.Chest, save: false);
        Managers.LocationManager.SetDestinationData(DestinationKey.SelectedPageOverride, asked);
        Managers.LocationManager.GoTo(location);
        child.Reach(dialog);
        child.Game.Advance(2);
        // The id in the middle ends with an underscore and the page id, so "StarQuilt" is looked
        // for as "_StarQuilt". Where a page was asked for, that one is expected instead of the one
        // that was won.
        Assert.That(child.Find<DialogController>(dialog).Node.FindAll<InfiniteGroupScroll>()[0].CenterItemId,
            Does.EndWith("_" + (asked.Length > 0 ? asked : won)));
    }

    [Test]
    public void TheShelfAndThePagesFollowEachOther()
    {
        using var child = new PaintingChild("BookBrowser");
        child.Reach("BookBrowserDialog");
        var (shelf, pages) = (child.Library.BooksScroll!, child.Library.PagesScroll);
        // The first direction: the pages move and the shelf has to follow. Selecting a book below
        // checks the other one.
        pages.JumpToFirstInGroup("Space");
        child.Game.Advance(3);
        Assert.That((shelf.CenterItemId, child.Library.FocusedPage!.BookId), Is.EqualTo(("Space", "Space")));

        shelf.SelectModule(shelf.GetAllScrollModules<ColoringBook_ScrollMod>().First(view => view.Id != "Space"), allowSlide: true);
        child.Game.Advance(3);
        Assert.That(shelf.CenterItemId, Is.Not.EqualTo("Space"));
        Assert.That(child.Library.FocusedPage!.BookId, Is.EqualTo(shelf.CenterItemId));

        var before = shelf.CenterItemId;
        // Drags on until the book in front changes, so the test does not depend on how many pages
        // a book has.
        while (child.Library.FocusedPage!.BookId == before)
            child.Game.Drag(0.2f, new(0.8f, 0.25f), new(0.2f, 0.25f));
        // Shorter than the waits above on purpose. The pages must still be moving when the shelf
        // already shows the new book; a longer wait would let them rest and fail the check.
        child.Game.Advance(0.9f);
        Assert.That((pages.IsResting, shelf.CenterItemId), Is.EqualTo((false, child.Library.FocusedPage.BookId)));
    }

    [Test]
    public void ABookOfOwnPagesGoesWithItsLastPage()
    {
        using var child = new PaintingChild("ErrorRecovery");
        child.Game.Until(() => Launch.IsIdle);
        // Two pages of the child's own are written as files, enough to see the book once with a
        // page left and once with none.
        foreach (var page in new[] { "cyop_1", "cyop_2" })
            ImageCapturer.WriteJPG(Texture.Create(64, 48),
                ColoringSerialization.GetUserCreatedPagePath(page, ColoringType.CYOP), 90);
        Managers.ArtOrganizer.Refresh();
        Managers.LocationManager.SetDestinationData(DestinationKey.SelectedPage, "cyop_1");
        Managers.LocationManager.SetDestinationData(DestinationKey.SelectedBook, "1");
        Managers.LocationManager.GoTo("BookBrowser");
        child.Reach("BookBrowserDialog");
        child.Game.Advance(2);
        // Counts the pages left after each round: the first bin leaves 1 and the book stays on the
        // shelf, the second leaves 0 and the book has to be gone.
        foreach (var pagesLeft in new[] { 1, 0 })
        {
            // Holds in the second round too, so after the first deletion the other page of the
            // same book must have come to the front.
            Assert.That(child.Library.FocusedPage!.BookId, Is.EqualTo("1"));
            child.Game.Tap(child.Library.FocusedPage.DeleteBtn);
            child.Reach("DeletePageConfirmDialog");
            child.Game.Tap("Question/Bin");
            child.Game.Advance(3);
            Assert.That(child.Library.FocusedPage!.FocusMarks.All(mark => mark.IsActive),
                "the next page shows that it can be opened");
            Assert.That(child.Library.BooksScroll!.GetDataItemById("1") != null, Is.EqualTo(pagesLeft > 0));
        }
    }

    [TestCase("BookBrowser", "Coloring_OnLoad")]
    [TestCase("FreeDrawBrowser", "FreeDraw_OnLoad")]
    [TestCase("GlowBrowser", "Glow_OnLoad")]
    [TestCase("TracingBrowser", "Tracing_OnLoad")]
    [TestCase("PixelBrowser", "Pixel_OnLoad")]
    public void WhoeverOnlyLooksIsAskedAgain(string library, string line)
    {
        using var child = new PaintingChild(library);
        // Nothing is touched, so the line must come again by itself until it has been heard three
        // times.
        child.Game.Until(() => child.Game.Sounds.Count(sound => sound == line) == 3, 70);
    }

    [TestCase("FreeDrawBrowser", "FreeDrawOptionsDialog",
        TestName = "A drawing hangs on the cord until the child throws it away")]
    [TestCase("GlowBrowser", "FreeDrawGlowOptionsDialog", TestName = "A drawing in the dark does so too")]
    public void DrawingsHangOnTheCord(string location, string list)
    {
        using var child = new PaintingChild(location);
        child.Reach(list);
        child.Game.Tap(Drawings()[0].Container);
        child.Reach("ColoringHud");
        child.GoBack(list);
        // One is the sheet just opened, the other the new one at index 0.
        Assert.That(Drawings(), Has.Length.EqualTo(2), "the sheet waits there, even with nothing on it");
        // Both rounds open the new sheet at index 0 and rub on it. Rubbing on nothing leaves it
        // empty, and empty sheets must not pile up, so the count stays at 2.
        for (var i = 0; i < 2; i++)
        {
            child.Game.Tap(Drawings()[0].Container);
            child.Reach("ColoringHud");
            Signal.Send(SignalType.SelectColoringTool, ToolType.Eraser);
            Signal.Send(SignalType.SelectBrush, ColoringSurface.EraserId);
            child.Draw();
            child.GoBack(list);
            Assert.That(Drawings(), Has.Length.EqualTo(2), "nobody needs two of them, nor one that was only rubbed on");
        }

        // The sheet beside the new one. Once drawn on, it must keep its place at index 1 and its
        // paint.
        child.Game.Tap(Drawings()[1].Container);
        child.Reach("ColoringHud");
        child.Draw();
        var drawn = child.CopyPaint();

        child.GoBack(list);
        Assert.That(Drawings(), Has.Length.EqualTo(2));
        child.Game.Tap(Drawings()[1].Container);
        child.Reach("ColoringHud");
        Assert.That(DrawingTable.AreAlike(child.CopyPaint(), drawn));

        child.GoBack(list);
        // Listed before the deletion, because afterwards there would be no names left to look for.
        // The check that the list was not empty matters: with no files at all, "none exists any
        // more" would be true without proof.
        var files = Directory.GetFiles(child.Game.DataFolder, "fd*", SearchOption.AllDirectories);
        child.Game.Tap(Drawings()[1].DeleteButton);
        child.Reach("DeletePageConfirmDialog");
        child.Game.Tap("Question/Bin");
        child.Game.Advance(2);
        Assert.That((Drawings().Length, files.Length > 0, files.Any(File.Exists)), Is.EqualTo((1, true, false)));

        // Searches the dialog on every call, since tiles change with each visit and deletion.
        DrawingPage_Module[] Drawings() => [.. child.Find<DrawingList_Ctrl>(list).Node.FindAll<DrawingPage_Module>()];
    }

    [Test]
    public void OfThousandsOfDrawingsOnlyThoseInViewAreLoaded()
    {
        using var child = new PaintingChild("ErrorRecovery");
        child.Game.Until(() => Launch.IsIdle);
        // Each drawing gets a thumbnail and a save file under the same id. Forty are far more than
        // the four tiles expected in view.
        for (var i = 0; i < 40; i++)
        {
            ImageCapturer.WriteJPG(Texture.Create(64, 48), ColoringSerialization.GetThumbnailPath($"fd_{i}"), 90);
            ColoringSerialization.WriteJsonToDisk("{}", ColoringSerialization.GetColoringSavePath($"fd_{i}"));
        }

        Managers.ArtOrganizer.Refresh();
        Managers.LocationManager.GoTo("FreeDrawBrowser");
        child.Reach("FreeDrawOptionsDialog");
        var list = child.Find<DrawingList_Ctrl>("FreeDrawOptionsDialog");
        var first = Shown();

        // Goes to the far end of the row. Four pictures must be there as before, and none of them
        // from the start, so tiles in view are given new pictures instead of more being loaded.
        list.Scroll.Position = new(1, 0);
        child.Game.Advance(1);
        Assert.That((first.Length, Shown().Length), Is.EqualTo((4, 4)));
        Assert.That(Shown().Intersect(first), Is.Empty);

        var last = Last();
        // Remembered before the deletion. A different tile must then be the last one and sit
        // within 1 unit of this place, which leaves no gap at the end.
        var end = last.Node.Position.X;
        child.Game.Tap(last.DeleteButton);
        child.Reach("DeletePageConfirmDialog");
        child.Game.Tap("Question/Bin");
        child.Game.Advance(3);
        Assert.That(Last(), Is.Not.EqualTo(last));
        Assert.That(Last().Node.Position.X, Is.EqualTo(end).Within(1), "the cord ends with the last drawing");

        // The active tile farthest to the right; inactive ones are left out because they show no
        // drawing.
        DrawingPage_Module Last() =>
            list.Node.FindAll<DrawingPage_Module>().Where(tile => tile.Node.IsActive).MaxBy(tile => tile.Node.Position.X)!;
        Picture?[] Shown() => [.. list.Node.FindAll<DrawingPage_Module>().Select(tile => tile.Thumb.Picture)];
    }

    [Test]
    public void AFewDrawingsHangInTheMiddleOfEveryWindow()
    {
        using var child = new PaintingChild("FreeDrawBrowser");
        child.Reach("FreeDrawOptionsDialog");
        var sheet = child.Find<DrawingList_Ctrl>("FreeDrawOptionsDialog").Node.FindAll<DrawingPage_Module>()[0].Node;

        Pelmora.Engine.Running.App.Current.Get<Pelmora.Engine.Drawing.Screen>().Resize(1000, 400);
        child.Game.Step(3);

        // Measures the centre of the sheet's box, as its origin need not be its middle. At 1000 by
        // 400 the canvas is 2.5 times 1536, or 3840 wide, so the centre has to be at 1920.
        var middle = sheet.FindInParents<Canvas>()!.ScreenPoint(sheet, sheet.UseBox().Rect.Center);
        Assert.That(middle.X, Is.EqualTo(1536 * 2.5f / 2).Within(1));
    }

    [Test]
    public void AColoredPageCanHangOnACanvasInTheWorld()
    {
        const string list = "WorldCanvasDrawOptionsDialog";
        using var child = new PaintingChild("BookBrowser");
        child.Reach("BookBrowserDialog");
        child.OpenPage();
        child.Draw();
        var drawn = child.CopyPaint();
        child.GoBack("BookBrowserDialog");
        // Pulls the row to the left to bring another page to the front. It is opened without a
        // stroke and must not appear among the drawings later.
        child.Game.Drag(0.3f, new(0.78f, 0.22f), new(0.46f, 0.22f));
        child.Game.Advance(2);
        child.OpenPage();
        Assert.That(child.Table.CreativeId, Is.Not.EqualTo("WhaleIsland"), "the next page is only looked at");
        child.GoBack("BookBrowserDialog");
        var earlier = ColoringSerialization.GetColoringSavePath("fd_earlier");
        ImageCapturer.WriteJPG(Texture.Create(64, 48), ColoringSerialization.GetThumbnailPath("fd_earlier"), 90);
        ColoringSerialization.WriteJsonToDisk("""{"Strokes":[{"ToolId":"3"}]}""", earlier);
        // The write may still be under way. It has to be finished before the date is changed, or
        // it could put the present time back.
        SafeFile.WaitForAll();
        // One day older than the coloured page, so that "WhaleIsland" is the latest and hangs at
        // index 1.
        File.SetLastWriteTimeUtc(earlier, DateTime.UtcNow.AddDays(-1));
        Managers.ArtOrganizer.Refresh();
        Managers.LocationManager.GoTo("FreeDrawBrowser", _ =>
        {
            var drawings = Managers.LocationManager.GetCurrentLocation<FreeDrawLocation>()!;
            (drawings.CanvasId, drawings.FromWorld) = ("Billboard", true);
        });
        child.Reach(list);
        // The latest hangs beside the empty sheet.
        child.Game.Tap(child.Find<DrawingList_Ctrl>(list).Node.FindAll<DrawingPage_Module>()[1].Container);
        child.Reach("ColoringHud");
        // Choosing the page both opens it and records it as the art of "Billboard".
        Assert.That((child.Table.CreativeId, SaveUtil.WorldArt.GetArt("Billboard")), Is.EqualTo(("WhaleIsland", "WhaleIsland")));
        Assert.That(DrawingTable.AreAlike(child.CopyPaint(), drawn));
    }
}
