/*
 * Plays a child who rubs parts out of a photo and checks what then lies on the page, in the undo
 * history and on the disk. A test takes a photo, picks up the rubber with BeginToRub and draws
 * strokes with RubOut or RubAlong; tapping Continue then turns what is left into a sticker, and
 * HasPhoto becomes false. Undo trades that sticker for the whole photo again. Cutting and changing
 * screens take game time, so Play.Advance or Play.Until stands between a tap and the steps that
 * depend on it. Strokes are given in shares of the page, through OnPage.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Values;
using static Pelmora.Tests.Creations.PhotoPages.CameraViews;

namespace Pelmora.Tests.Creations.PhotoPages;

/// <summary>What becomes of a photo whose parts are rubbed out.</summary>
public sealed class PhotoRubberTests : PhotoPageVisit
{
    /// <summary>
    /// Rest does not leave the page, so only a save during play can have written the file. Continue
    /// and OtherPhoto leave half a second after the tap, before the three seconds that cutting gets
    /// elsewhere, and Again rubs at a piece that was already cut once.
    /// </summary>
    [TestCase("", TestName = "What was rubbed out of a photo stays away when the child leaves with the rubber in hand")]
    [TestCase("Again", TestName = "Also when it was cut out before")]
    [TestCase("Rest", TestName = "It is on the disk while the child looks at it")]
    [TestCase("Continue", TestName = "And what is left is kept when it leaves right after that")]
    [TestCase("OtherPhoto", TestName = "Or when it asks for another photo and then takes none")]
    public void AHalfRubbedOutPhoto(string then)
    {
        TakePhoto();
        BeginToRub();
        if (then == "Again")
        {
            RubAlong(0.02f);
            Play.Tap("Continue");
            Play.Advance(3);
            BeginToRub();
        }

        RubOut(0.09f, 0.5f);
        if (then is "Continue" or "OtherPhoto")
        {
            Play.Tap(then);
            Play.Advance(0.5f);
        }

        if (then != "Rest")
            Managers.LocationManager.GoBack();
        Play.Advance(3);
        // Single also fails when leaving has written a second page or none.
        var page = Texture.Decode(File.ReadAllBytes(Pages.Single()))!;
        // About half of the photo was rubbed away, so the rows with something dark must be neither
        // nearly all (the rubbing was lost) nor nearly none (the rest was lost).
        Assert.That(RowsWith(color => color.R < 0.5f), Is.InRange(page.Height / 4, page.Height * 3 / 4));
        Assert.That(RowsWith(color => color.R - color.G > 0.2f), Is.Zero, "no crumb or twinkle becomes a part of the page");

        // One matching pixel is enough for a row to count, so a single stray crumb anywhere on the
        // page breaks the check for zero.
        int RowsWith(Predicate<Color> isMeant) => Enumerable.Range(0, page.Height)
            .Count(y => Enumerable.Range(0, page.Width).Any(x => isMeant(page.GetPixel(x, y))));
    }

    /// <summary>
    /// Follows one cut through its whole life: no cut without a stroke, then the cut, its place and
    /// transparency, then undo and redo.
    /// </summary>
    [Test]
    public void WhatIsCutOutOfThePhotoCanBePutBackAfterItWasTakenAway()
    {
        TakePhoto();
        BeginToRub();
        Play.Tap("Continue");
        Play.Advance(2);
        Assert.That((Place.HasPhoto, Place.SurfaceMgr.Stickers!.HasStickers), Is.EqualTo((true, false)),
            "nothing was rubbed out");

        BeginToRub();
        RubAlong(0.02f);
        Play.Tap("Continue");
        // No time passes between the canvas going away and the next check, so a single frame
        // without photo and sticker would be noticed.
        Play.Until(() => !Place.SurfaceMgr.ColoringCanvas!.IsActive);
        Assert.That(Place.SurfaceMgr.Stickers!.HasStickers, "the picture is never out of sight");
        Play.Until(() => HeadlessGame.Find("UndoFace") is { IsActive: true });
        // The height is noted as soon as the button is active and compared two seconds later,
        // which shows whether it still moves after it has appeared.
        var heightOfUndo = HeadlessGame.Find("UndoFace")!.Position.Y;
        Play.Advance(2);
        var sticker = Place.SurfaceMgr.Stickers.StickersContainer.FindAll<Sticker>().Single();
        var cutOut = sticker.StickerItem.Sticker!;
        Assert.That(Place.HasPhoto, Is.False);
        Assert.That(sticker.StickerControls.IsActive, Is.False, "no bin lies on it");
        var (box, page) = (sticker.Node.Box!, Place.SurfaceMgr.Size);
        Assert.That(box.Size.X, Is.LessThan(page.X / 20), "of which only the line is left");
        Assert.That(box.Size.Y, Is.InRange(page.Y * 0.8f, page.Y * 0.97f));
        // Places count from the middle of the page. A quarter of the width to the right is share
        // 0.75, where the sticker is tapped further down, and a height of half the page less half
        // the box puts the upper edge of the piece on that of the page. Up to 12 units of distance
        // are allowed.
        Assert.That(box.Place, Is.EqualTo(new Vector2(page.X / 4, page.Y / 2 - box.Size.Y / 2)).Using<Vector2>(
            (one, other) => Vector2.Distance(one, other) < 12), "where it was");
        // Takes three samples down the middle column. The comparison ignores their order, so it
        // asks for one clear sample and two solid ones, without saying which end was rubbed.
        float[] opacities = [.. new[] { 0.02f, 0.5f, 0.98f }.Select(
            y => cutOut.Texture.GetPixel(cutOut.Texture.Width / 2, (int)(cutOut.Texture.Height * y)).A)];
        Assert.That(opacities, Is.EquivalentTo([0f, 1, 1]), "only what was rubbed out is seen through");
        Assert.That(HeadlessGame.Find("UndoFace")!.Position.Y, Is.EqualTo(heightOfUndo).Within(0.1),
            "it does not slide over the way back");
        Assert.That(Place.SurfaceMgr.GetZoomFactor(), Is.EqualTo(0.8f).Within(0.01), "no tool hides the edge of the page");
        Play.Tap(OnPage(0.75f, 0.5f).X, OnPage(0.75f, 0.5f).Y);
        Play.Advance(0.2f);
        Assert.That(sticker.StickerControls.IsActive, "it is a sticker now");
        Play.Tap("UndoFace");
        Play.Advance(0.5f);
        Assert.That((Place.SurfaceMgr.Stickers.HasStickers, Place.HasPhoto), Is.EqualTo((false, true)),
            "the whole photo lies there again");
        Play.Tap("RedoFace");
        Play.Advance(0.5f);
        Assert.That((HeadlessGame.Find("RedoFace")!.IsActive, Place.HasPhoto), Is.EqualTo((false, false)),
            "nothing is left to redo");
        // Redo must bring back the very same picture object, not an equal copy, which is why
        // cutOut was kept from before the undo.
        Assert.That(Place.SurfaceMgr.Stickers.StickersContainer.FindAll<Sticker>()
            .Single().StickerItem.Sticker, Is.SameAs(cutOut));
    }

    /// <summary>
    /// The two cases leave different histories behind: after UndoFace the cut waits to be redone,
    /// after Delete the removal waits to be undone. A new photo has to empty both, as either step
    /// would bring back a piece of a photo that is gone.
    /// </summary>
    [TestCase("UndoFace", TestName = "What was rubbed out of an older photo is not redone on a new one")]
    [TestCase("Delete", TestName = "Nor does undo bring back what was left of the older one")]
    public void AnOlderPhoto(string then)
    {
        TakePhoto();
        BeginToRub();
        RubAlong(0.02f);
        Play.Tap("Continue");
        Play.Advance(3);
        // Delete works on the selected sticker, so the piece is tapped first. It lies around share
        // 0.75 of the width.
        if (then == "Delete")
            Play.Tap(OnPage(0.75f, 0.5f).X, OnPage(0.75f, 0.5f).Y);
        Play.Tap(then);
        Play.Advance(0.5f);
        Play.Tap("NewPhoto");
        Play.Advance(4);
        Play.Tap("Capture");
        Play.Advance(4);
        Assert.That((Place.SurfaceMgr.UndoAvailable, Place.SurfaceMgr.RedoAvailable, Place.SurfaceMgr.Stickers!.HasStickers),
            Is.EqualTo((false, false, false)));
    }

    /// <summary>
    /// Little is gone from this photo, so the next one replaces it. Compare
    /// TheRubberTakesWhatIsInHandOrWasCutLast, where more than half was rubbed out and the piece
    /// stays beside the new photo.
    /// </summary>
    [TestCase("", TestName = "Another photo takes the place of one that is hardly rubbed out")]
    [TestCase("Again", TestName = "Also while the rubber is in hand again")]
    public void AHardlyRubbedOutPhoto(string then)
    {
        // Draws a frame and a cross in 40 on a ground of 210. The product is zero just on column
        // 320 or row 240: at (320, 100) it is 0 and gives 40, at (100, 100) it is -220 * -140 =
        // 30800 and gives 210.
        TakePhoto(width => Photo((x, y) => x is > 20 and < 620 && y is > 15 and < 465 && (x - 320) * (y - 240) != 0 ? 210 : 40));
        BeginToRub();
        RubAlong(0.7f);
        Play.Tap("Continue");
        Play.Advance(3);
        if (then == "Again")
        {
            BeginToRub();
            RubAlong(0.3f);
        }

        Play.Tap(then == "Again" ? "OtherPhoto" : "NewPhoto");
        Play.Advance(4);
        // Asking for a new photo must not remove the old piece yet, since the child may still come
        // back without one.
        Assert.That(Place.SurfaceMgr.Stickers!.HasStickers, "until there is another");
        Play.Tap("Capture");
        Play.Advance(4);
        Assert.That((Place.HasPhoto, Place.SurfaceMgr.Stickers!.HasStickers), Is.EqualTo((true, false)));
    }

    /// <summary>
    /// Cuts the same photo twice, with the piece moved, turned and made smaller in between. The
    /// second cut has to keep all three changes, and each cut has to be its own step of undo.
    /// </summary>
    [Test]
    public void MoreCanBeRubbedOutOfWhatIsLeftOfAPhoto()
    {
        TakePhoto();
        AddPicture();
        BeginToRub();
        RubOut(0.09f, 0.27f);
        Play.Tap("Continue");
        Play.Advance(3);
        var stickers = Place.SurfaceMgr.Stickers!;
        // The piece is the first child because it lies below the picture that was added before it.
        var before = stickers.StickersContainer.Children[0].Find<Sticker>()!;
        stickers.SetStickerTransform(before, new(100, 50), new(0, 0, 90), before.Node.Box!.Size / 2);
        // The turn sits on StickerRot and not on Node. After 90 degrees, up (0, 1) has become (-1,
        // 0), so in the axes of Node the top edge lies half a height to the left. Rubbing from
        // below must leave this edge where it is.
        var top = before.Node.ToWorld(new(-before.Node.Box.Size.Y / 2, 0, 0));
        BeginToRub();
        RubOut(0.05f, 0.5f);
        Play.Tap("Continue");
        Play.Advance(3);
        var (after, page) = (stickers.StickersContainer.Children[0].Find<Sticker>()!, Place.SurfaceMgr.Size);
        Assert.That((stickers.StickersContainer.FindAll<Sticker>().Count(), after.StickerRot.LocalAngles.Z), Is.EqualTo((2, 90)));
        // Above the last stroke at 0.5 no more than half of the page is left, and at half size
        // that makes 0.25 of its height at most.
        Assert.That(after.Node.Box!.Size.Y, Is.InRange(page.Y * 0.15f, page.Y * 0.25f), "it is as large as what is left");
        Assert.That(Vector3.Distance(after.Node.ToWorld(new(-after.Node.Box.Size.Y / 2, 0, 0)), top), Is.LessThan(4),
            "where the child has moved it");
        Play.Tap("UndoFace");
        // Compared by its id and not as an object, so undo is free to build the sticker anew.
        Assert.That(stickers.StickersContainer.FindAll<Sticker>().First().StickerGuid, Is.EqualTo(before.StickerGuid));
        Play.Tap("UndoFace");
        Assert.That(Place.HasPhoto, "however often the child has rubbed");
    }

    /// <summary>
    /// With a photo and an older piece on the page, the rubber must work on the piece. The first
    /// round has it selected; the second selects nothing and relies on the piece having been cut
    /// last.
    /// </summary>
    [Test]
    public void TheRubberTakesWhatIsInHandOrWasCutLast()
    {
        TakePhoto();
        BeginToRub();
        RubOut(0, 0.6f);
        Play.Tap("Continue");
        Play.Advance(3);
        Play.Tap("NewPhoto");
        Play.Advance(4);
        Play.Tap("Capture");
        Play.Advance(4);
        Place.SurfaceMgr.Stickers!.SelectSticker(Place.SurfaceMgr.Stickers.StickersContainer.FindAll<Sticker>().Single());
        for (var time = 0; time < 2; time++)
        {
            BeginToRub();
            Assert.That(Place.SurfaceMgr.StickerCanvas!.IsActive, Is.False, "the other photo hides nothing");
            RubAlong(0.98f);
            Play.Tap("Continue");
            Play.Advance(3);
            // Had the rubber taken the photo instead, HasPhoto would be false and a second sticker
            // would lie there.
            Assert.That((Place.HasPhoto, Place.SurfaceMgr.Stickers.StickersContainer.FindAll<Sticker>().Count()),
                Is.EqualTo((true, 1)));
        }
    }

    [Test]
    public void APhotoThatWasRubbedOutAltogetherCanBePutBack()
    {
        TakePhoto();
        BeginToRub();
        Assert.That(Place.Places.IsActive, Is.False);
        // Read before the first stroke, as the measure for afterwards. The comparison is exact, so
        // even a faint trace where strokes overlap would show.
        var paper = Play.ColorAt(0.5f, 0.5f);
        RubOut(0, 1);
        Assert.That(Play.ColorAt(0.5f, 0.5f), Is.EqualTo(paper), "the rubber leaves no bands");
        Play.Tap("Continue");
        Play.Advance(2);
        // Nothing is left to make a sticker of, so there must not be an empty one either.
        Assert.That((Place.HasPhoto, Place.SurfaceMgr.Stickers!.HasStickers), Is.EqualTo((false, false)));
        Play.Tap("UndoFace");
        Play.Advance(0.5f);
        Assert.That(Place.HasPhoto);
    }

    /// <summary>
    /// The list runs from the lowest sticker to the highest, so the piece has to be put in at the
    /// front, before a picture that was there earlier.
    /// </summary>
    [Test]
    public void WhatIsLeftOfAPhotoLiesBelowThePicturesOnIt()
    {
        TakePhoto();
        AddPicture();
        var pictures = Place.SurfaceMgr.Stickers!.StickersContainer;
        var first = pictures.FindAll<Sticker>().Single();
        BeginToRub();
        RubAlong(0.02f);
        Play.Tap("Continue");
        Play.Advance(2);
        Assert.That(pictures.FindAll<Sticker>().ToArray(), Has.Length.EqualTo(2).And.ItemAt(1).SameAs(first));
    }

    /// <summary>
    /// Undoing the picture leaves something to redo. Cutting begins a new branch of the history, so
    /// that redo has to go while undo stays.
    /// </summary>
    [Test]
    public void NothingIsLeftToRedoOnceSomethingWasRubbedOut()
    {
        TakePhoto();
        AddPicture();
        Play.Tap("UndoFace");
        BeginToRub();
        RubAlong(0.02f);
        Play.Tap("Continue");
        Play.Advance(3);
        Assert.That((HeadlessGame.Find("UndoFace")!.IsActive, HeadlessGame.Find("RedoFace")!.IsActive),
            Is.EqualTo((true, false)));
    }

    /// <summary>
    /// The photo is given up in the middle of rubbing, without Continue. With Capture the page
    /// itself is a new one; with NoPhoto the page stays and the half that is left becomes a
    /// sticker, as if it had been cut.
    /// </summary>
    [TestCase("Capture", true, TestName = "Another photo takes the place of one that is half rubbed out")]
    [TestCase("NoPhoto", false, TestName = "Without another one, what the rubber has left lies there again")]
    public void AnotherPhotoInsteadOfCutting(string then, bool isNew)
    {
        TakePhoto();
        var first = Page;
        BeginToRub();
        RubOut(0.09f, 0.5f);
        Play.Tap("OtherPhoto");
        Play.Advance(4);
        Play.Tap(then);
        Play.Advance(3);
        Assert.That((Page != first, Place.HasPhoto, Place.SurfaceMgr.Stickers!.HasStickers),
            Is.EqualTo((isNew, isNew, !isNew)));
    }

    [Test]
    public void AChildWhoWaitsWithTheRubberIsShownHowAndThenTheWayOn()
    {
        TakePhoto();
        BeginToRub();
        var shownRubber = HeadlessGame.Find("Rubber")!;
        // The rubber is moved by the demonstration alone here, as the child has not touched
        // anything yet.
        Play.Until(() => shownRubber.Box!.Place.X < -300);
        Assert.That((Managers.OnboardingManager.IsPlaying, Place.SurfaceMgr.GetZoomFactor()), Is.EqualTo((true, 0.8f)));
        Play.Drag(0.3f, OnPage(0.05f, 0.1f), OnPage(0.95f, 0.1f));
        // Dividing the pixels by the size of the screen gives shares, which is what OnPage
        // returns.
        var rubber = Place.SurfaceMgr.MainCamera.WorldToScreen(HeadlessGame.Find("Rubber")!.Position);
        Assert.That(Vector2.Distance(rubber.AsVector2() / Play.App.Get<Screen>().Size, OnPage(0.95f, 0.1f)), Is.LessThan(0.01),
            "it lies where it was left");
        var wayOn = HeadlessGame.Find("Continue")!.Parent!;
        // Exactly its normal size right after the stroke: the button must not pulse while the
        // child is still busy.
        Assert.That(wayOn.LocalScale, Is.EqualTo(Vector3.One));
        Play.Advance(1.6f);
        Assert.That(wayOn.LocalScale.X, Is.GreaterThan(1.03), "it invites as soon as the child rests");
        Play.Advance(12);
        Assert.That(Managers.OnboardingManager.IsPlaying);
        // Other sounds are filtered out, but order and number count: the way to cut is told twice
        // before the way on is told once.
        Assert.That(Play.Sounds.Where(sound => sound is "CreateAPage_CutOut" or "CreateAPage_TapToSave"),
            Is.EqualTo(["CreateAPage_CutOut", "CreateAPage_CutOut", "CreateAPage_TapToSave"]));
    }

    private void BeginToRub()
    {
        Play.Tap("Cut");
        Play.Advance(2);
    }

    /// <summary>Everything between two heights of the page, which are rubbed along as well.</summary>
    private void RubOut(float low, float high)
    {
        // The step must stay narrower than the rubber, or stripes remain. From 0.09 to 0.5 this
        // makes ten strokes, the last at 0.495, and the one after the loop makes sure that the
        // upper height itself is reached.
        for (var y = low; y < high; y += 0.045f)
            RubAlong(y);
        RubAlong(high);
    }

    private void RubAlong(float y) => Play.Drag(0.3f, OnPage(0.05f, y), OnPage(0.95f, y));
}
