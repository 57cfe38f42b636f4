/*
 * Plays whole visits to the page maker, from the camera through decorating to the saved page in
 * the book, and the ways in which they go wrong. A test plugs in its webcams, calls Visit or
 * TakePhoto from the base class, and then taps and lets game time pass with Play.Advance. Results
 * are read from the files in PagesFolder, the sounds played, and the signals gathered in Completed
 * and Dust. The waits matter, because dialogs, cameras and hints need game time before the next
 * step can find them.
 */
using System.Numerics;
using Pelmora.Creations.PhotoPages;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Input;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Video;
using static Pelmora.Tests.Creations.PhotoPages.CameraViews;

namespace Pelmora.Tests.Creations.PhotoPages;

public sealed class CreateAPageTests : PhotoPageVisit
{
    private static readonly WebcamInfo Back = new("Back", false);

    [Test]
    public void APhotoBecomesAPageInTheBookOfOwnPages()
    {
        var cameras = new PluggedWebcams(BarAtTheLeft, [16, 640], Back, Front, Back with { Name = "Door" });
        Visit();
        Play.Advance(4);
        Assert.That(cameras.Playing, Is.EqualTo(["Front"]));
        Play.Tap("Capture");
        Play.Advance(3);
        Assert.That(cameras.Playing, Is.Empty, "nobody is filmed any longer");
        // The size is fixed here because the columns given to InkNear below are counted on a page
        // 1440 wide. The bar's edge is expected at 3/4 of that, 1080; unmirrored it would be at
        // 360, and 1300 lies inside the bar.
        Assert.That((Page.Width, Page.Height), Is.EqualTo((1440, 1080)));
        // The bar takes a quarter of the frame; as in a mirror it is at the right.
        Assert.That((InkNear(1080), InkNear(360), InkNear(1300)), Is.EqualTo((true, false, false)), "only the edge is a line");

        Play.Tap("Pictures");
        Play.Advance(1.5f);
        Play.Press("Escape");
        Play.Advance(1);
        Assert.That((Launch.IsShowing("LineArtDialog"), Launch.IsShowing("CreateAPageHud")), Is.EqualTo((false, true)),
            "only the drawer closes");
        AddPicture();
        Assert.That(Place.SurfaceMgr.Stickers!.HasStickers);
        Assert.That(Play.Sounds, Has.Some.StartsWith("Coloring_Paint_Sticker"));
        // The second tap comes at once, and still there must be one file, one completed activity
        // and one award at the end.
        Play.Tap("Save");
        Play.Tap("Save");
        Play.Until(() => Launch.IsShowing("BookBrowser") && Launch.IsIdle);
        var page = Path.GetFileNameWithoutExtension(Pages.Single());
        // A new page goes to the front of the book, under its file name without the extension.
        Assert.That(Managers.ArtOrganizer.GetBook("1")!.Pages[0], Is.EqualTo(page));
        Assert.That(Managers.UnlocksManager.IsNewContent(InvType.Page, page));
        Assert.That((string.Join(' ', Completed), Dust.Count), Is.EqualTo(("CreateAPage", 1)));
    }

    [TestCase(PermissionAnswer.Granted, TestName = "A camera that stays dark gives way to an empty page within five seconds")]
    [TestCase(PermissionAnswer.Denied, TestName = "So does one that is forbidden, once that was explained")]
    [TestCase(PermissionAnswer.ShouldAsk, TestName = "So does one that the family does not want")]
    public void NoCamera(PermissionAnswer known)
    {
        // No widths are given, so in the Granted case the camera is playing and yet the warning
        // about a missing picture is expected. In the other two cases the explanation or the
        // request has to be dealt with first.
        var cameras = new PluggedWebcams(BarAtTheLeft, [], Front);
        Play.Permissions.Known[AndroidPermissions.Camera] = known;
        Visit();
        Play.Advance(1.5f);
        if (known == PermissionAnswer.Denied)
            Managers.DialogManager.GetDialog<GenericMessage_Ctrl>("GenericMessageDialog")!.HandleClose();
        else if (known == PermissionAnswer.ShouldAsk)
            Play.Tap(0.405f, 0.255f);
        else
            Assert.That(cameras.Playing, Is.EqualTo(["Front"]));
        Play.Advance(5);
        if (known == PermissionAnswer.Granted)
            Play.ExpectWarning("gives no picture");
        Assert.That(cameras.Playing, Is.Empty);
        // Saving an empty page opens the drawer and writes nothing. Only after a picture was
        // chosen does the second Save make a file.
        Play.Tap("Save");
        Play.Advance(1.5f);
        Assert.That((Pages.Length, Launch.IsShowing("LineArtDialog")), Is.EqualTo((0, true)), "an empty page wants a picture");
        Play.Tap(0.5f, 0.15f);
        Play.Advance(1);
        Play.Tap("Save");
        Play.Until(() => Launch.IsShowing("BookBrowser") && Launch.IsIdle);
        Assert.That(Pages, Has.Length.EqualTo(1));
    }

    [TestCase("", false, TestName = "The way back keeps a page that was begun")]
    [TestCase("", true, TestName = "So does closing the window")]
    [TestCase("Cut", false, TestName = "It keeps one whose photo is being cut")]
    [TestCase("NewPhoto", true, TestName = "And one that is to get another photo")]
    public void AnUnfinishedPage(string then, bool closes)
    {
        // The photo is already a page here, so what follows, another tap and then going back or
        // closing the window, must not lose it.
        TakePhoto();
        if (then.Length > 0)
            Play.Tap(then);
        Play.Advance(3);
        if (closes)
            Lifecycle.Current.Close();
        else
            Managers.LocationManager.GoBack();
        Play.Advance(1);
        var page = Texture.Decode(File.ReadAllBytes(Pages.Single()))!;
        // At least one dark pixel proves that the line was written. The upper limit of an eighth
        // rules out the dark bar itself, which would take a quarter of the row.
        Assert.That(Enumerable.Range(0, page.Width).Count(x => page.GetPixel(x, page.Height / 2).R < 0.5f),
            Is.InRange(1, page.Width / 8), "it shows the line");
        // Keeping an unfinished page is not the same as finishing it: there is no completion and
        // no award.
        Assert.That((Completed.Count, Dust.Count), Is.EqualTo((0, 0)));
    }

    [Test]
    public void APageIsOnTheDiskWhileTheChildRests()
    {
        _ = new PluggedWebcams(BarAtTheLeft, [640], Front);
        Visit();
        Play.Advance(4);
        Play.Tap("NoPhoto");
        Play.Advance(4);
        // An empty page is not written, however long it lies there. With a picture on it, three
        // seconds of rest are enough, without Save.
        Assert.That(Pages, Is.Empty);
        AddPicture();
        Play.Advance(3);
        Assert.That(Pages, Has.Length.EqualTo(1));
        // Undo takes away the only picture, so leaving must also remove the file that was written
        // before.
        Signal.Send(SignalType.Undo);
        Managers.LocationManager.GoBack();
        Play.Advance(1);
        Assert.That(Pages, Is.Empty, "nothing is left on it");
    }

    [Test]
    public void APageThatCannotBeWrittenIsNotCheeredAndCanBeSavedLater()
    {
        _ = new PluggedWebcams(BarAtTheLeft, [640], Front);
        Visit();
        Play.Advance(4);
        // The disk is filled after Visit has started the game and before there is anything to
        // write.
        FillDisk();
        Play.Tap("NoPhoto");
        Play.Advance(1);
        AddPicture();
        Play.Tap("Save");
        Play.Advance(1);
        Assert.That((Completed.Count, Dust.Count), Is.EqualTo((0, 0)));
        Assert.That(Play.Sounds, Does.Contain("CreateAPage_NotSaved").And.Not.Contain("Coloring_Finished"));

        // The child is told of the failure in a dialog. It is closed and the folder's place
        // cleared before the same page is saved again, and only this second Save may count as
        // completed.
        Managers.DialogManager.GetDialog<GenericMessage_Ctrl>("GenericMessageDialog")!.HandleClose();
        File.Delete(PagesFolder);
        Play.Tap("Save");
        Play.Until(() => Launch.IsShowing("BookBrowser") && Launch.IsIdle);
        // What was written on another thread complains when it likes.
        Play.TakeComplaints();
        Assert.That((Pages.Length, Completed.Count), Is.EqualTo((1, 1)));
    }

    [Test]
    public void APageThatIsLeftOnAFullDiskWaitsForRoom()
    {
        _ = new PluggedWebcams(BarAtTheLeft, [640], Front);
        Visit();
        Play.Advance(4);
        FillDisk();
        Play.Tap("Capture");
        Play.Advance(6);
        // The page is left while it cannot be written. It must outlive its location: once there is
        // room, the file and its entry in the book appear within six seconds.
        Managers.LocationManager.GoBack();
        Play.Advance(1);
        File.Delete(PagesFolder);
        Play.Advance(6);
        Play.TakeComplaints();
        Assert.That(Managers.ArtOrganizer.GetBook("1")!.Pages[0], Is.EqualTo(Path.GetFileNameWithoutExtension(Pages.Single())));
    }

    [Test]
    public void AChestThatAPageEarnsOpensAndItsPictureIsForTheNextPage()
    {
        // The schedule has to lie in the data folder before Visit starts the game.
        Play.Write("RewardSchedule.json",
            """{ "RewardTypes": [8], "WorldRewardTypes": [8], "RewardActions": [{ "Type": 8, "Location": "CreateAPage" }] }""");
        _ = new PluggedWebcams(BarAtTheLeft, [640], Front);
        Visit();
        SaveUtil.Rewards.CreativityMeter = 99;
        Managers.RewardManager.Run(Managers.RewardManager.RefreshSaveData(refreshFill: true));
        Play.Advance(4);
        Play.Tap("NoPhoto");
        Play.Advance(1);
        AddPicture();
        // Try leads to the same kind of location again, so the old one is remembered to tell them
        // apart. Without that, the wait below could end while the first page is still there.
        var first = Place;
        Play.Tap("Save");
        // How many taps the chest needs is left open: it is tapped whenever it is active, until
        // Try appears. The limit of 100 turns of 0.25 seconds ends the loop after 25 seconds of
        // game time.
        for (var turns = 0; turns < 100 && HeadlessGame.Find("Try") is not { IsActive: true }; turns++)
        {
            if (HeadlessGame.Find("ChestButton") is { IsActive: true } chest)
                Play.Tap(chest);
            Play.Advance(0.25f);
        }

        Play.Advance(0.5f);
        Play.Tap("Try");
        Play.Until(() => Launch.IsShowing("CreateAPage") && Launch.IsIdle && Place != first);
        Assert.That(Pages, Has.Length.EqualTo(1));
    }

    [Test]
    public void TheNextPageLiesInTheMiddleAgain()
    {
        TakePhoto();
        // The page is enlarged and moved away first, since a shift kept from it would put the next
        // page off the middle.
        Place.SurfaceMgr.SetZoomFactor(2);
        Place.SurfaceMgr.SetPanPosition(new(300, 200));
        Play.Tap("NewPhoto");
        Play.Advance(4);
        Play.Tap("Capture");
        Play.Advance(4);
        Assert.That(Place.SurfaceMgr.GetPanPosition(), Is.EqualTo(Vector2.Zero));
    }

    [Test]
    public void TheDrawerMarksTheGroupThatItShows()
    {
        TakePhoto();
        Play.Tap("Pictures");
        Play.Advance(1.5f);
        var tabs = Managers.DialogManager.GetDialog<LineArt_Ctrl>("LineArtDialog")!.GroupsScroll
            .GetAllScrollModules<LineArtGroup_ScrollMod>();
        // An enabled cover image is the mark. One tab must have it as soon as the drawer opens,
        // and after each tap it must have moved to the tapped tab alone.
        Assert.That(tabs.Count(tab => tab.CoverImage.Enabled), Is.EqualTo(1), "before anything was touched");
        foreach (var tab in tabs)
        {
            Play.Tap(tab.Node);
            Play.Advance(1.5f);
            Assert.That(tabs.Where(one => one.CoverImage.Enabled), Is.EqualTo([tab]));
        }
    }

    [TestCase("NoPhoto", TestName = "Going on without a photo closes the camera")]
    [TestCase("", TestName = "So does leaving")]
    public void LeavingTheCamera(string way)
    {
        var cameras = new PluggedWebcams(BarAtTheLeft, [640], Back, Front);
        Visit();
        Play.Advance(4);
        Assert.That(cameras.Playing, Is.EqualTo(["Front"]));
        // The switch is still under way when the camera is left. The first check finds the old
        // camera off, and the second, 0.6 seconds later, catches the other one if it starts late.
        Play.Tap("Switch");
        if (way.Length > 0)
            Play.Tap(way);
        else
            Managers.LocationManager.GoBack();
        Play.Advance(0.2f);
        Assert.That(cameras.Playing, Is.Empty);
        Play.Advance(0.6f);
        Assert.That(cameras.Playing, Is.Empty, "the other camera, which was asked for just before, stays off too");
    }

    [Test]
    public void TapsOnWhatSlidesAwayMeanNothing()
    {
        _ = new PluggedWebcams(BarAtTheLeft, [640], Back, Front);
        Visit();
        Play.Advance(4);
        Play.Tap("Capture");
        // Called directly, as a late tap on a button that is sliding away would do it. The capture
        // has begun and must win.
        Place.SwitchCamera();
        Play.Advance(4);
        Assert.That(HeadlessGame.Find("Save"), Is.Not.Null, "the page comes all the same");

        Play.Tap("Pictures");
        Play.Advance(1.5f);
        Play.Tap(0.5f, 0.15f);
        Play.Tap(0.5f, 0.15f);
        Play.Advance(1);
        Assert.That(Place.SurfaceMgr.Stickers!.StickersContainer.FindAll<Sticker>().Count(), Is.EqualTo(1),
            "a double tap takes one picture");

        Play.Tap("NewPhoto");
        // Again a call that comes too late: the page is making room for a new photo, so nothing
        // may be completed and the camera must be live.
        Place.HandleSave();
        Play.Advance(4);
        Assert.That(Completed, Is.Empty, "the page was on its way out");
        Assert.That(Place.PhotoMgr.IsLive);
    }

    [Test]
    public void TheOtherCameraAndTheSlider()
    {
        var cameras = new PluggedWebcams(BarAtTheLeft, [640], Back, Front);
        Visit();
        Play.Advance(4);
        Play.Tap("Switch");
        Play.Advance(3);
        Assert.That(cameras.Playing, Is.EqualTo(["Back"]));

        var (track, handle) = (HeadlessGame.Find("Track")!, HeadlessGame.Find("Handle")!);
        // The first touch lies on the track and the handle goes to its height. The second, at 500,
        // is beyond the end, so the handle stops at 350. Angles are read from 0 to 360, so 350
        // degrees is a tilt of -10.
        foreach (var (y, place, degrees) in new[] { (-175f, new Vector2(-32.5f, -175), 2.5f), (500, new(5, 350), 350) })
        {
            Play.Touch(TouchPhase.Began, OnScreen(track, y), steps: 2);
            Play.Touch(TouchPhase.Ended, OnScreen(track, y), steps: 2);
            Assert.That(Vector2.Distance(handle.Box!.Place, place), Is.LessThan(1), $"{handle.Box.Place}");
            Assert.That(handle.LocalAngles.Z, Is.EqualTo(degrees).Within(0.1));
        }
    }

    [Test]
    public void AChildWhoHesitatesIsShownTheSliderAndThenTheCamera()
    {
        _ = new PluggedWebcams(BarAtTheLeft, [640], Front);
        Visit();
        // The hints come in order. After 14 seconds only the slider has been spoken of; the one
        // for the camera follows once the track was touched, within 11 seconds more.
        Play.Advance(14);
        Assert.That(Play.Sounds, Does.Contain("CreateAPage_SlideUpOrDown").And.Not.Contain("CreateAPage_SmileTapCamera"));
        Play.Tap("Track");
        Play.Advance(11);
        Assert.That(Play.Sounds, Does.Contain("CreateAPage_SmileTapCamera"));
    }

    [Test]
    public void NobodyHurriesAChildThatDecorates()
    {
        TakePhoto();
        Play.Drag(0.3f, OnPage(0.3f, 0.5f), OnPage(0.7f, 0.5f));
        AddPicture();
        // A page that is being decorated stays without the hint to save for these 20 seconds;
        // ThePageIsReady has the case in which it is due.
        Play.Advance(20);
        Assert.That(Play.Sounds, Does.Not.Contain("CreateAPage_TapToSave"));
    }

    [TestCase("", true, TestName = "A hand shows the button that keeps the page")]
    [TestCase("Pictures", false, TestName = "Nobody speaks of it while the row of pictures lies over it")]
    [TestCase("NewPhoto", false, TestName = "Nor while the child takes another photo")]
    public void ThePageIsReady(string then, bool isTold)
    {
        TakePhoto();
        if (then.Length > 0)
            Play.Tap(then);
        // Long enough for the hint on a page that was left alone, so its absence in the other two
        // cases is not a matter of time.
        Play.Advance(66);
        Assert.That(Play.Sounds.Contains("CreateAPage_TapToSave"), Is.EqualTo(isTold));
        if (!isTold)
            return;
        // Follows the hand as a child would. That the activity is then complete proves that the
        // hand pointed at Save.
        Play.DoAsShown();
        Assert.That(Completed, Is.EqualTo(["CreateAPage"]));
    }

    [Test]
    public void WhoeverHasTakenAPhotoIsNotShownHow()
    {
        TakePhoto();
        Play.Tap("NewPhoto");
        Play.Advance(4);
        Play.Tap("Track");
        // The same wait after touching the track brings the hint in
        // AChildWhoHesitatesIsShownTheSliderAndThenTheCamera, where it takes 11 seconds. Here a
        // photo was taken before, so 12 pass without it.
        Play.Advance(12);
        Assert.That(Play.Sounds, Does.Not.Contain("CreateAPage_SmileTapCamera"));
    }

    /// <summary>
    /// Puts a file where the folder should be, so nothing can be written below that path. Pages
    /// already there are deleted. File.Delete on the same path makes room again, and Pages cannot
    /// be read until the folder is back.
    /// </summary>
    private void FillDisk()
    {
        if (Directory.Exists(PagesFolder))
            Directory.Delete(PagesFolder, recursive: true);
        File.WriteAllText(PagesFolder, "in the way");
    }

    /// <summary>
    /// Takes a height in the track's own units, on its middle line, and lets the canvas above it
    /// turn that into a point for Touch.
    /// </summary>
    private static Vector2 OnScreen(Node track, float y) =>
        track.FindInParents<Engine.Interface.Canvas>()!.ScreenPoint(track, new(0, y));

    /// <summary>
    /// Looks at 40 columns, from x - 20 to x + 19, in one row, so a line may lie a little beside
    /// the expected place. Dark means red below one half.
    /// </summary>
    private static bool InkNear(int x, int y = 500) => Enumerable.Range(x - 20, 40).Any(near => Page.GetPixel(near, y).R < 0.5f);
}
