using System.Numerics;
using Pelmora.Creations.PhotoPages;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Input;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;
using Pelmora.Engine.Video;
using static Pelmora.Tests.Creations.PhotoPages.CameraViews;

namespace Pelmora.Tests.Creations.PhotoPages;

public sealed class CreateAPageTests
{
    private static readonly WebcamInfo Back = new("Back", false);
    private static readonly WebcamInfo Front = new("Front", true);

    private readonly List<string> _completed = [];
    private readonly List<float> _dust = [];
    private HeadlessGame _game = null!;

    private static CreateAPageLocation Place => Managers.LocationManager.GetCurrentLocation<CreateAPageLocation>()!;
    private static Texture Page => Place.PhotoMgr.FinalTexture!;
    private string PagesFolder => Path.Combine(_game.DataFolder, "UserCreatedPages");
    private string[] Pages => [.. Directory.GetFiles(PagesFolder, "ucp_*.jpg").Where(file => !file.Contains("_thumb"))];

    [SetUp]
    public void Begin()
    {
        _game = new(640, 400);
        _game.Permissions.Known[AndroidPermissions.Camera] = PermissionAnswer.Granted;
        _completed.Clear();
        _dust.Clear();
    }

    [TearDown]
    public void End() => _game.Dispose();

    [Test]
    public void APhotoBecomesAPageInTheBookOfOwnPages()
    {
        var cameras = new PluggedWebcams(BarAtTheLeft, [16, 640], Back, Front, Back with { Name = "Door" });
        Visit();
        _game.Advance(4);
        Assert.That(cameras.Playing, Is.EqualTo(["Front"]));
        _game.Tap("Capture");
        _game.Advance(3);
        Assert.That(cameras.Playing, Is.Empty, "nobody is filmed any longer");
        Assert.That((Page.Width, Page.Height), Is.EqualTo((1440, 1080)));
        // The bar takes a quarter of the frame; as in a mirror it is at the right.
        Assert.That((InkNear(1080), InkNear(360), InkNear(1300)), Is.EqualTo((true, false, false)), "only the edge is a line");

        _game.Tap("Pictures");
        _game.Advance(1.5f);
        _game.Press("Escape");
        _game.Advance(1);
        Assert.That((Launch.IsShowing("LineArtDialog"), Launch.IsShowing("CreateAPageHud")), Is.EqualTo((false, true)),
            "only the drawer closes");
        AddPicture();
        Assert.That(Place.SurfaceMgr.Stickers!.HasStickers);
        Assert.That(_game.Sounds, Has.Some.StartsWith("Coloring_Paint_Sticker"));
        _game.Tap("Save");
        _game.Tap("Save");
        _game.Until(() => Launch.IsShowing("BookBrowser") && Launch.IsIdle);
        var page = Path.GetFileNameWithoutExtension(Pages.Single());
        Assert.That(Managers.ArtOrganizer.GetBook("1")!.Pages[0], Is.EqualTo(page));
        Assert.That(Managers.UnlocksManager.IsNewContent(InvType.Page, page));
        Assert.That((string.Join(' ', _completed), _dust.Count), Is.EqualTo(("CreateAPage", 1)));
    }

    [TestCase(PermissionAnswer.Granted, TestName = "A camera that stays dark gives way to an empty page within five seconds")]
    [TestCase(PermissionAnswer.Denied, TestName = "So does one that is forbidden, once that was explained")]
    [TestCase(PermissionAnswer.ShouldAsk, TestName = "So does one that the family does not want")]
    public void NoCamera(PermissionAnswer known)
    {
        var cameras = new PluggedWebcams(BarAtTheLeft, [], Front);
        _game.Permissions.Known[AndroidPermissions.Camera] = known;
        Visit();
        _game.Advance(1.5f);
        if (known == PermissionAnswer.Denied)
            Managers.DialogManager.GetDialog<GenericMessage_Ctrl>("GenericMessageDialog")!.HandleClose();
        else if (known == PermissionAnswer.ShouldAsk)
            _game.Tap(0.405f, 0.255f);
        else
            Assert.That(cameras.Playing, Is.EqualTo(["Front"]));
        _game.Advance(5);
        if (known == PermissionAnswer.Granted)
            _game.ExpectWarning("gives no picture");
        Assert.That(cameras.Playing, Is.Empty);
        _game.Tap("Save");
        _game.Advance(1.5f);
        Assert.That((Pages.Length, Launch.IsShowing("LineArtDialog")), Is.EqualTo((0, true)), "an empty page wants a picture");
        _game.Tap(0.5f, 0.15f);
        _game.Advance(1);
        _game.Tap("Save");
        _game.Until(() => Launch.IsShowing("BookBrowser") && Launch.IsIdle);
        Assert.That(Pages, Has.Length.EqualTo(1));
    }

    [TestCase("", false, TestName = "The way back keeps a page that was begun")]
    [TestCase("", true, TestName = "So does closing the window")]
    [TestCase("Cut", false, TestName = "It keeps one whose photo is being cut")]
    [TestCase("NewPhoto", true, TestName = "And one that is to get another photo")]
    public void AnUnfinishedPage(string then, bool closes)
    {
        TakePhoto();
        if (then.Length > 0)
            _game.Tap(then);
        _game.Advance(3);
        if (closes)
            Lifecycle.Current.Close();
        else
            Managers.LocationManager.GoBack();
        _game.Advance(1);
        var page = Texture.Decode(File.ReadAllBytes(Pages.Single()))!;
        Assert.That(Enumerable.Range(0, page.Width).Count(x => page.GetPixel(x, page.Height / 2).R < 0.5f),
            Is.InRange(1, page.Width / 8), "it shows the line");
        Assert.That((_completed.Count, _dust.Count), Is.EqualTo((0, 0)));
    }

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
            _game.Tap("Continue");
            _game.Advance(3);
            BeginToRub();
        }

        RubOut(0.09f, 0.5f);
        if (then is "Continue" or "OtherPhoto")
        {
            _game.Tap(then);
            _game.Advance(0.5f);
        }

        if (then != "Rest")
            Managers.LocationManager.GoBack();
        _game.Advance(3);
        var page = Texture.Decode(File.ReadAllBytes(Pages.Single()))!;
        Assert.That(RowsWith(color => color.R < 0.5f), Is.InRange(page.Height / 4, page.Height * 3 / 4));
        Assert.That(RowsWith(color => color.R - color.G > 0.2f), Is.Zero, "no crumb or twinkle becomes a part of the page");

        int RowsWith(Predicate<Color> isMeant) => Enumerable.Range(0, page.Height)
            .Count(y => Enumerable.Range(0, page.Width).Any(x => isMeant(page.GetPixel(x, y))));
    }

    [Test]
    public void APageIsOnTheDiskWhileTheChildRests()
    {
        _ = new PluggedWebcams(BarAtTheLeft, [640], Front);
        Visit();
        _game.Advance(4);
        _game.Tap("NoPhoto");
        _game.Advance(4);
        Assert.That(Pages, Is.Empty);
        AddPicture();
        _game.Advance(3);
        Assert.That(Pages, Has.Length.EqualTo(1));
        Signal.Send(SignalType.Undo);
        Managers.LocationManager.GoBack();
        _game.Advance(1);
        Assert.That(Pages, Is.Empty, "nothing is left on it");
    }

    [Test]
    public void APageThatCannotBeWrittenIsNotCheeredAndCanBeSavedLater()
    {
        _ = new PluggedWebcams(BarAtTheLeft, [640], Front);
        Visit();
        _game.Advance(4);
        FillDisk();
        _game.Tap("NoPhoto");
        _game.Advance(1);
        AddPicture();
        _game.Tap("Save");
        _game.Advance(1);
        Assert.That((_completed.Count, _dust.Count), Is.EqualTo((0, 0)));
        Assert.That(_game.Sounds, Does.Contain("CreateAPage_NotSaved").And.Not.Contain("Coloring_Finished"));

        Managers.DialogManager.GetDialog<GenericMessage_Ctrl>("GenericMessageDialog")!.HandleClose();
        File.Delete(PagesFolder);
        _game.Tap("Save");
        _game.Until(() => Launch.IsShowing("BookBrowser") && Launch.IsIdle);
        // What was written on another thread complains when it likes.
        _game.TakeComplaints();
        Assert.That((Pages.Length, _completed.Count), Is.EqualTo((1, 1)));
    }

    [Test]
    public void APageThatIsLeftOnAFullDiskWaitsForRoom()
    {
        _ = new PluggedWebcams(BarAtTheLeft, [640], Front);
        Visit();
        _game.Advance(4);
        FillDisk();
        _game.Tap("Capture");
        _game.Advance(6);
        Managers.LocationManager.GoBack();
        _game.Advance(1);
        File.Delete(PagesFolder);
        _game.Advance(6);
        _game.TakeComplaints();
        Assert.That(Managers.ArtOrganizer.GetBook("1")!.Pages[0], Is.EqualTo(Path.GetFileNameWithoutExtension(Pages.Single())));
    }

    [Test]
    public void AChestThatAPageEarnsOpensAndItsPictureIsForTheNextPage()
    {
        _game.Write("RewardSchedule.json",
            """{ "RewardTypes": [8], "WorldRewardTypes": [8], "RewardActions": [{ "Type": 8, "Location": "CreateAPage" }] }""");
        _ = new PluggedWebcams(BarAtTheLeft, [640], Front);
        Visit();
        SaveUtil.Rewards.CreativityMeter = 99;
        Managers.RewardManager.Run(Managers.RewardManager.RefreshSaveData(refreshFill: true));
        _game.Advance(4);
        _game.Tap("NoPhoto");
        _game.Advance(1);
        AddPicture();
        var first = Place;
        _game.Tap("Save");
        for (var turns = 0; turns < 100 && HeadlessGame.Find("Try") is not { IsActive: true }; turns++)
        {
            if (HeadlessGame.Find("ChestButton") is { IsActive: true } chest)
                _game.Tap(chest);
            _game.Advance(0.25f);
        }

        _game.Advance(0.5f);
        _game.Tap("Try");
        _game.Until(() => Launch.IsShowing("CreateAPage") && Launch.IsIdle && Place != first);
        Assert.That(Pages, Has.Length.EqualTo(1));
    }

    [Test]
    public void WhatIsCutOutOfThePhotoCanBePutBackAfterItWasTakenAway()
    {
        TakePhoto();
        BeginToRub();
        _game.Tap("Continue");
        _game.Advance(2);
        Assert.That((Place.HasPhoto, Place.SurfaceMgr.Stickers!.HasStickers), Is.EqualTo((true, false)),
            "nothing was rubbed out");

        BeginToRub();
        RubAlong(0.02f);
        _game.Tap("Continue");
        _game.Until(() => !Place.SurfaceMgr.ColoringCanvas!.IsActive);
        Assert.That(Place.SurfaceMgr.Stickers!.HasStickers, "the picture is never out of sight");
        _game.Until(() => HeadlessGame.Find("UndoFace") is { IsActive: true });
        var heightOfUndo = HeadlessGame.Find("UndoFace")!.Position.Y;
        _game.Advance(2);
        var sticker = Place.SurfaceMgr.Stickers.StickersContainer.FindAll<Sticker>().Single();
        var cutOut = sticker.StickerItem.Sticker!;
        Assert.That(Place.HasPhoto, Is.False);
        Assert.That(sticker.StickerControls.IsActive, Is.False, "no bin lies on it");
        var (box, page) = (sticker.Node.Box!, Place.SurfaceMgr.Size);
        Assert.That(box.Size.X, Is.LessThan(page.X / 20), "of which only the line is left");
        Assert.That(box.Size.Y, Is.InRange(page.Y * 0.8f, page.Y * 0.97f));
        Assert.That(box.Place, Is.EqualTo(new Vector2(page.X / 4, page.Y / 2 - box.Size.Y / 2)).Using<Vector2>(
            (one, other) => Vector2.Distance(one, other) < 12), "where it was");
        Assert.That(cutOut.Texture.GetPixel(cutOut.Texture.Width / 2, cutOut.Texture.Height / 2).A, Is.Zero,
            "its paper hides no picture below");
        Assert.That(HeadlessGame.Find("UndoFace")!.Position.Y, Is.EqualTo(heightOfUndo).Within(0.1),
            "it does not slide over the way back");
        Assert.That(Place.SurfaceMgr.GetZoomFactor(), Is.EqualTo(0.8f).Within(0.01), "no tool hides the edge of the page");
        _game.Tap(OnPage(0.75f, 0.5f).X, OnPage(0.75f, 0.5f).Y);
        _game.Advance(0.2f);
        Assert.That(sticker.StickerControls.IsActive, "it is a sticker now");
        _game.Tap("UndoFace");
        _game.Advance(0.5f);
        Assert.That((Place.SurfaceMgr.Stickers.HasStickers, Place.HasPhoto), Is.EqualTo((false, true)),
            "the whole photo lies there again");
        _game.Tap("RedoFace");
        _game.Advance(0.5f);
        Assert.That((HeadlessGame.Find("RedoFace")!.IsActive, Place.HasPhoto), Is.EqualTo((false, false)),
            "nothing is left to redo");
        Assert.That(Place.SurfaceMgr.Stickers.StickersContainer.FindAll<Sticker>()
            .Single().StickerItem.Sticker, Is.SameAs(cutOut));
    }

    [TestCase("UndoFace", TestName = "What was rubbed out of an older photo is not redone on a new one")]
    [TestCase("Delete", TestName = "Nor does undo bring back what was left of the older one")]
    public void AnOlderPhoto(string then)
    {
        TakePhoto();
        BeginToRub();
        RubAlong(0.02f);
        _game.Tap("Continue");
        _game.Advance(3);
        if (then == "Delete")
            _game.Tap(OnPage(0.75f, 0.5f).X, OnPage(0.75f, 0.5f).Y);
        _game.Tap(then);
        _game.Advance(0.5f);
        _game.Tap("NewPhoto");
        _game.Advance(4);
        _game.Tap("Capture");
        _game.Advance(4);
        Assert.That((Place.SurfaceMgr.UndoAvailable, Place.SurfaceMgr.RedoAvailable, Place.SurfaceMgr.Stickers!.HasStickers),
            Is.EqualTo((false, false, false)));
    }

    [TestCase("", TestName = "Another photo takes the place of one that is hardly rubbed out")]
    [TestCase("Again", TestName = "Also while the rubber is in hand again")]
    public void AHardlyRubbedOutPhoto(string then)
    {
        TakePhoto(width => Photo((x, y) => x is > 20 and < 620 && y is > 15 and < 465 && (x - 320) * (y - 240) != 0 ? 210 : 40));
        BeginToRub();
        RubAlong(0.7f);
        _game.Tap("Continue");
        _game.Advance(3);
        if (then == "Again")
        {
            BeginToRub();
            RubAlong(0.3f);
        }

        _game.Tap(then == "Again" ? "OtherPhoto" : "NewPhoto");
        _game.Advance(4);
        Assert.That(Place.SurfaceMgr.Stickers!.HasStickers, "until there is another");
        _game.Tap("Capture");
        _game.Advance(4);
        Assert.That((Place.HasPhoto, Place.SurfaceMgr.Stickers!.HasStickers), Is.EqualTo((true, false)));
    }

    [Test]
    public void MoreCanBeRubbedOutOfWhatIsLeftOfAPhoto()
    {
        TakePhoto();
        AddPicture();
        BeginToRub();
        RubOut(0.09f, 0.27f);
        _game.Tap("Continue");
        _game.Advance(3);
        var stickers = Place.SurfaceMgr.Stickers!;
        var before = stickers.StickersContainer.Children[0].Find<Sticker>()!;
        stickers.SetStickerTransform(before, new(100, 50), new(0, 0, 90), before.Node.Box!.Size / 2);
        var top = before.Node.ToWorld(new(-before.Node.Box.Size.Y / 2, 0, 0));
        BeginToRub();
        RubOut(0.05f, 0.5f);
        _game.Tap("Continue");
        _game.Advance(3);
        var (after, page) = (stickers.StickersContainer.Children[0].Find<Sticker>()!, Place.SurfaceMgr.Size);
        Assert.That((stickers.StickersContainer.FindAll<Sticker>().Count(), after.StickerRot.LocalAngles.Z), Is.EqualTo((2, 90)));
        Assert.That(after.Node.Box!.Size.Y, Is.InRange(page.Y * 0.15f, page.Y * 0.25f), "it is as large as what is left");
        Assert.That(Vector3.Distance(after.Node.ToWorld(new(-after.Node.Box.Size.Y / 2, 0, 0)), top), Is.LessThan(4),
            "where the child has moved it");
        _game.Tap("UndoFace");
        Assert.That(stickers.StickersContainer.FindAll<Sticker>().First().StickerGuid, Is.EqualTo(before.StickerGuid));
        _game.Tap("UndoFace");
        Assert.That(Place.HasPhoto, "however often the child has rubbed");
    }

    [Test]
    public void TheRubberTakesWhatIsInHandOrWasCutLast()
    {
        TakePhoto();
        BeginToRub();
        RubAlong(0.02f);
        _game.Tap("Continue");
        _game.Advance(3);
        _game.Tap("NewPhoto");
        _game.Advance(4);
        _game.Tap("Capture");
        _game.Advance(4);
        Place.SurfaceMgr.Stickers!.SelectSticker(Place.SurfaceMgr.Stickers.StickersContainer.FindAll<Sticker>().Single());
        for (var time = 0; time < 2; time++)
        {
            BeginToRub();
            Assert.That(Place.SurfaceMgr.StickerCanvas!.IsActive, Is.False, "the other photo hides nothing");
            RubAlong(0.5f);
            _game.Tap("Continue");
            _game.Advance(3);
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
        var paper = _game.ColorAt(0.5f, 0.5f);
        RubOut(0, 1);
        Assert.That(_game.ColorAt(0.5f, 0.5f), Is.EqualTo(paper), "the rubber leaves no bands");
        _game.Tap("Continue");
        _game.Advance(2);
        Assert.That((Place.HasPhoto, Place.SurfaceMgr.Stickers!.HasStickers), Is.EqualTo((false, false)));
        _game.Tap("UndoFace");
        _game.Advance(0.5f);
        Assert.That(Place.HasPhoto);
    }

    [Test]
    public void WhatIsLeftOfAPhotoLiesBelowThePicturesOnIt()
    {
        TakePhoto();
        AddPicture();
        var pictures = Place.SurfaceMgr.Stickers!.StickersContainer;
        var first = pictures.FindAll<Sticker>().Single();
        BeginToRub();
        RubAlong(0.02f);
        _game.Tap("Continue");
        _game.Advance(2);
        Assert.That(pictures.FindAll<Sticker>().ToArray(), Has.Length.EqualTo(2).And.ItemAt(1).SameAs(first));
    }

    [Test]
    public void NothingIsLeftToRedoOnceSomethingWasRubbedOut()
    {
        TakePhoto();
        AddPicture();
        _game.Tap("UndoFace");
        BeginToRub();
        RubAlong(0.02f);
        _game.Tap("Continue");
        _game.Advance(3);
        Assert.That((HeadlessGame.Find("UndoFace")!.IsActive, HeadlessGame.Find("RedoFace")!.IsActive),
            Is.EqualTo((true, false)));
    }

    [Test]
    public void TheNextPageLiesInTheMiddleAgain()
    {
        TakePhoto();
        Place.SurfaceMgr.SetZoomFactor(2);
        Place.SurfaceMgr.SetPanPosition(new(300, 200));
        _game.Tap("NewPhoto");
        _game.Advance(4);
        _game.Tap("Capture");
        _game.Advance(4);
        Assert.That(Place.SurfaceMgr.GetPanPosition(), Is.EqualTo(Vector2.Zero));
    }

    [Test]
    public void TheDrawerMarksTheGroupThatItShows()
    {
        TakePhoto();
        _game.Tap("Pictures");
        _game.Advance(1.5f);
        var tabs = Managers.DialogManager.GetDialog<LineArt_Ctrl>("LineArtDialog")!.GroupsScroll
            .GetAllScrollModules<LineArtGroup_ScrollMod>();
        Assert.That(tabs.Count(tab => tab.CoverImage.Enabled), Is.EqualTo(1), "before anything was touched");
        foreach (var tab in tabs)
        {
            _game.Tap(tab.Node);
            _game.Advance(1.5f);
            Assert.That(tabs.Where(one => one.CoverImage.Enabled), Is.EqualTo([tab]));
        }
    }

    [TestCase("Capture", true, TestName = "Another photo takes the place of one that is half rubbed out")]
    [TestCase("NoPhoto", false, TestName = "Without another one, what the rubber has left lies there again")]
    public void AnotherPhotoInsteadOfCutting(string then, bool isNew)
    {
        TakePhoto();
        var first = Page;
        BeginToRub();
        RubOut(0.09f, 0.5f);
        _game.Tap("OtherPhoto");
        _game.Advance(4);
        _game.Tap(then);
        _game.Advance(3);
        Assert.That((Page != first, Place.HasPhoto, Place.SurfaceMgr.Stickers!.HasStickers),
            Is.EqualTo((isNew, isNew, !isNew)));
    }

    [TestCase("NoPhoto", TestName = "Going on without a photo closes the camera")]
    [TestCase("", TestName = "So does leaving")]
    public void LeavingTheCamera(string way)
    {
        var cameras = new PluggedWebcams(BarAtTheLeft, [640], Back, Front);
        Visit();
        _game.Advance(4);
        Assert.That(cameras.Playing, Is.EqualTo(["Front"]));
        _game.Tap("Switch");
        if (way.Length > 0)
            _game.Tap(way);
        else
            Managers.LocationManager.GoBack();
        _game.Advance(0.2f);
        Assert.That(cameras.Playing, Is.Empty);
        _game.Advance(0.6f);
        Assert.That(cameras.Playing, Is.Empty, "the other camera, which was asked for just before, stays off too");
    }

    [Test]
    public void TapsOnWhatSlidesAwayMeanNothing()
    {
        _ = new PluggedWebcams(BarAtTheLeft, [640], Back, Front);
        Visit();
        _game.Advance(4);
        _game.Tap("Capture");
        Place.SwitchCamera();
        _game.Advance(4);
        Assert.That(HeadlessGame.Find("Save"), Is.Not.Null, "the page comes all the same");

        _game.Tap("Pictures");
        _game.Advance(1.5f);
        _game.Tap(0.5f, 0.15f);
        _game.Tap(0.5f, 0.15f);
        _game.Advance(1);
        Assert.That(Place.SurfaceMgr.Stickers!.StickersContainer.FindAll<Sticker>().Count(), Is.EqualTo(1),
            "a double tap takes one picture");

        _game.Tap("NewPhoto");
        Place.HandleSave();
        _game.Advance(4);
        Assert.That(_completed, Is.Empty, "the page was on its way out");
        Assert.That(Place.PhotoMgr.IsLive);
    }

    [Test]
    public void TheOtherCameraAndTheSlider()
    {
        var cameras = new PluggedWebcams(BarAtTheLeft, [640], Back, Front);
        Visit();
        _game.Advance(4);
        _game.Tap("Switch");
        _game.Advance(3);
        Assert.That(cameras.Playing, Is.EqualTo(["Back"]));

        var (track, handle) = (HeadlessGame.Find("Track")!, HeadlessGame.Find("Handle")!);
        foreach (var (y, place, degrees) in new[] { (-175f, new Vector2(-32.5f, -175), 2.5f), (500, new(5, 350), 350) })
        {
            _game.Touch(TouchPhase.Began, OnScreen(track, y), steps: 2);
            _game.Touch(TouchPhase.Ended, OnScreen(track, y), steps: 2);
            Assert.That(Vector2.Distance(handle.Box!.Place, place), Is.LessThan(1), $"{handle.Box.Place}");
            Assert.That(handle.LocalAngles.Z, Is.EqualTo(degrees).Within(0.1));
        }
    }

    [Test]
    public void AChildWhoHesitatesIsShownTheSliderAndThenTheCamera()
    {
        _ = new PluggedWebcams(BarAtTheLeft, [640], Front);
        Visit();
        _game.Advance(14);
        Assert.That(_game.Sounds, Does.Contain("CreateAPage_SlideUpOrDown").And.Not.Contain("CreateAPage_SmileTapCamera"));
        _game.Tap("Track");
        _game.Advance(11);
        Assert.That(_game.Sounds, Does.Contain("CreateAPage_SmileTapCamera"));
    }

    [Test]
    public void AChildWhoWaitsWithTheRubberIsShownHowAndThenTheWayOn()
    {
        TakePhoto();
        BeginToRub();
        var shownRubber = HeadlessGame.Find("Rubber")!;
        _game.Until(() => shownRubber.Box!.Place.X < -300);
        Assert.That((Managers.OnboardingManager.IsPlaying, Place.SurfaceMgr.GetZoomFactor()), Is.EqualTo((true, 0.8f)));
        _game.Drag(0.3f, OnPage(0.05f, 0.1f), OnPage(0.95f, 0.1f));
        var rubber = Place.SurfaceMgr.MainCamera.WorldToScreen(HeadlessGame.Find("Rubber")!.Position);
        Assert.That(Vector2.Distance(rubber.AsVector2() / _game.App.Get<Screen>().Size, OnPage(0.95f, 0.1f)), Is.LessThan(0.01),
            "it lies where it was left");
        var wayOn = HeadlessGame.Find("Continue")!.Parent!;
        Assert.That(wayOn.LocalScale, Is.EqualTo(Vector3.One));
        _game.Advance(1.6f);
        Assert.That(wayOn.LocalScale.X, Is.GreaterThan(1.03), "it invites as soon as the child rests");
        _game.Advance(12);
        Assert.That(Managers.OnboardingManager.IsPlaying);
        Assert.That(_game.Sounds.Where(sound => sound is "CreateAPage_CutOut" or "CreateAPage_TapToSave"),
            Is.EqualTo(["CreateAPage_CutOut", "CreateAPage_CutOut", "CreateAPage_TapToSave"]));
    }

    [Test]
    public void NobodyHurriesAChildThatDecorates()
    {
        TakePhoto();
        _game.Drag(0.3f, OnPage(0.3f, 0.5f), OnPage(0.7f, 0.5f));
        AddPicture();
        _game.Advance(20);
        Assert.That(_game.Sounds, Does.Not.Contain("CreateAPage_TapToSave"));
    }

    [TestCase("", true, TestName = "A hand shows the button that keeps the page")]
    [TestCase("Pictures", false, TestName = "Nobody speaks of it while the row of pictures lies over it")]
    [TestCase("NewPhoto", false, TestName = "Nor while the child takes another photo")]
    public void ThePageIsReady(string then, bool isTold)
    {
        TakePhoto();
        if (then.Length > 0)
            _game.Tap(then);
        _game.Advance(66);
        Assert.That(_game.Sounds.Contains("CreateAPage_TapToSave"), Is.EqualTo(isTold));
        if (!isTold)
            return;
        _game.DoAsShown();
        Assert.That(_completed, Is.EqualTo(["CreateAPage"]));
    }

    [Test]
    public void WhoeverHasTakenAPhotoIsNotShownHow()
    {
        TakePhoto();
        _game.Tap("NewPhoto");
        _game.Advance(4);
        _game.Tap("Track");
        _game.Advance(12);
        Assert.That(_game.Sounds, Does.Not.Contain("CreateAPage_SmileTapCamera"));
    }

    private void TakePhoto(Func<int, Texture>? seen = null)
    {
        _ = new PluggedWebcams(seen ?? BarAtTheLeft, [640], Front);
        Visit();
        _game.Advance(4);
        _game.Tap("Capture");
        _game.Advance(4);
    }

    private void BeginToRub()
    {
        _game.Tap("Cut");
        _game.Advance(2);
    }

    /// <summary>Everything between two heights of the page, which are rubbed along as well.</summary>
    private void RubOut(float low, float high)
    {
        for (var y = low; y < high; y += 0.045f)
            RubAlong(y);
        RubAlong(high);
    }

    private void RubAlong(float y) => _game.Drag(0.3f, OnPage(0.05f, y), OnPage(0.95f, y));

    /// <summary>A place on the page, wherever it lies on the screen.</summary>
    private static Vector2 OnPage(float x, float y)
    {
        var surface = Place.SurfaceMgr;
        var place = surface.Node.ToWorld(new((x - 0.5f) * surface.Size.X, (y - 0.5f) * surface.Size.Y, 0));
        return surface.MainCamera.WorldToViewport(place).AsVector2();
    }

    private void AddPicture()
    {
        _game.Tap("Pictures");
        _game.Advance(1.5f);
        _game.Tap(0.5f, 0.15f);
        _game.Advance(1);
    }

    private void FillDisk()
    {
        if (Directory.Exists(PagesFolder))
            Directory.Delete(PagesFolder, recursive: true);
        File.WriteAllText(PagesFolder, "in the way");
    }

    private static Vector2 OnScreen(Node track, float y) =>
        track.FindInParents<Engine.Interface.Canvas>()!.ScreenPoint(track, new(0, y));

    private static bool InkNear(int x, int y = 500) => Enumerable.Range(x - 20, 40).Any(near => Page.GetPixel(near, y).R < 0.5f);

    private void Visit()
    {
        _game.Start("CreateAPage");
        _game.Until(() => Launch.IsShowing("CreateAPage") && Launch.IsIdle);
        FirstDay.Skip();
        FirstDay.TakePrizes();
        Signal.AddListener(SignalType.ActivityComplete, _completed.Add);
        Signal.AddListener(SignalType.CreativityAwarded, _dust.Add);
    }
}
