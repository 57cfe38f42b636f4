/*
 * Follows a child who goes on without a photo and fills an empty page with pictures from the
 * drawer. Begin brings the game to that empty page, and the tests start from there. They watch the
 * hand that hints at the next step, pictures carried by one finger while another touches, and what
 * is written when the page is left. Positions given to Tap, Touch and Drag are fractions of the
 * screen.
 */
using System.Numerics;
using Pelmora.Creations.PhotoPages;
using Pelmora.Engine.Input;
using Pelmora.Engine.Drawing;
using Pelmora.Testing.Watching;

namespace Pelmora.Tests.Creations.PhotoPages;

/// <summary>A page without a photo, for pictures alone.</summary>
public sealed class EmptyPageTests
{
    private HeadlessGame _game = null!;

    private static CreateAPageLocation Place => Managers.LocationManager.GetCurrentLocation<CreateAPageLocation>()!;

    [SetUp]
    public void Begin()
    {
        _game = new(640, 400);
        _game.Start("CreateAPage");
        _game.Until(() => Launch.IsShowing("CreateAPage") && Launch.IsIdle);
        // What belongs to the first day is skipped before the four seconds pass and NoPhoto is
        // tapped, so each test begins with the page and not with the camera.
        FirstDay.Skip();
        _game.Advance(4);
        _game.Tap("NoPhoto");
    }

    [TearDown]
    public void End() => _game.Dispose();

    [TestCase(1920, 1080)]
    [TestCase(1024, 768)]
    public void TheHandPointsAtItsButtonAgainWhenTheWindowHasChanged(int width, int height)
    {
        _game.Until(() => Hands.Shown != null);
        // The hand was placed for the old window. After the new size it has to appear again, and
        // following it must still open the drawer, which fails if it points at the old place.
        _game.App.Get<Screen>().Resize(width, height);
        _game.Step(2);
        _game.Until(() => Hands.Shown != null);
        _game.DoAsShown();
        _game.Until(() => Launch.IsShowing("LineArtDialog"), 2);
    }

    [Test]
    public void APictureThatIsCarriedIsNotLostToAnotherFinger()
    {
        _game.Advance(1);
        _game.Tap("Pictures");
        _game.Advance(1.5f);
        _game.Touch(TouchPhase.Began, 0.5f, 0.15f);
        for (var y = 0.15f; y < 0.6f; y += 0.05f)
            _game.Touch(TouchPhase.Moved, 0.5f, y);
        // While the first finger holds the picture, a second taps on the free page and then on
        // Save. The button's place is in pixels, so it is divided by the screen's size to give
        // fractions.
        foreach (var place in new[] { new Vector2(0.7f, 0.7f),
            Fingers.PlaceOf(HeadlessGame.Find("Save")!) / _game.App.Get<Screen>().Size })
        {
            _game.Touch(TouchPhase.Began, place.X, place.Y, finger: 1);
            _game.Touch(TouchPhase.Ended, place.X, place.Y, finger: 1);
            _game.Advance(0.5f);
        }

        _game.Touch(TouchPhase.Ended, 0.5f, 0.6f);
        Assert.That(Place.SurfaceMgr.Stickers!.HasStickers);
    }

    [Test]
    public void ThePictureThatWasTappedLastCanBePulledOutAsWell()
    {
        _game.Advance(1);
        AddPicture();
        _game.Tap("Pictures");
        _game.Advance(1.5f);
        _game.Drag(0.5f, new(0.5f, 0.15f), new(0.5f, 0.25f), new(0.4f, 0.6f));
        _game.Advance(0.5f);
        var placed = Place.SurfaceMgr.Stickers!.StickersContainer.FindAll<Sticker>().ToArray();
        // Comparing with the first item twice asks for two things at once: exactly two stickers,
        // and both of the same picture.
        Assert.That(placed.Select(sticker => sticker.StickerItem), Is.EqualTo([placed[0].StickerItem, placed[0].StickerItem]));
    }

    [Test]
    public void WhoeverHesitatesAtAnEmptyPageIsShownThePictures()
    {
        _game.Advance(14);
        _game.DoAsShown();
        _game.Advance(1);
        Assert.That(Launch.IsShowing("LineArtDialog"));
    }

    [Test]
    public void NoHandPointsAtAButtonUnderTheDrawer()
    {
        // The drawer is opened only once the hint is playing, since the case is a hand that is
        // already out. It must turn invisible while the drawer covers its button, and the hint
        // must be over after a picture was chosen.
        _game.Until(() => Managers.OnboardingManager.IsPlaying);
        Managers.DialogManager.GetActiveDialog<CreateAPageHUD_Ctrl>("CreateAPageHud")!.SelectLineArt();
        _game.Advance(2);
        var hand = Managers.DialogManager.GetActiveDialog<OnboardingGesturePlayer_Ctrl>("OnboardingGesturePlayer")!;
        Assert.That(hand.CanvasGrp.Alpha, Is.Zero);
        _game.Tap(0.5f, 0.15f);
        _game.Advance(3);
        Assert.That(Managers.OnboardingManager.IsPlaying, Is.False, "nor does it come back when a picture has been chosen");
    }

    [Test]
    public void APageShowsWherePicturesCouldGoWheneverItIsEmpty()
    {
        _game.Advance(2);
        Assert.That(Place.Places.IsActive);
        AddPicture();
        Assert.That(Place.Places.IsActive, Is.False);
        // Removing the only picture makes the page empty again, so the marks must return and not
        // just show at the beginning.
        Signal.Send(SignalType.RemoveActiveSticker);
        _game.Advance(0.5f);
        Assert.That(Place.Places.IsActive);
    }

    [Test]
    public void NothingOfTheEaselIsOnThePageThatIsKept()
    {
        _game.Advance(1);
        AddPicture();
        Managers.LocationManager.GoBack();
        _game.Advance(1);
        var pictures = Directory.GetFiles(Path.Combine(_game.DataFolder, "UserCreatedPages"), "*.jpg")
            .Select(file => Texture.Decode(File.ReadAllBytes(file))!).ToArray();
        Assert.That(pictures, Has.Length.EqualTo(2), "the page and its thumbnail");
        foreach (var picture in pictures)
        {
            // Looks along one row close to the top and one close to the bottom, in the page and
            // its thumbnail. Paper is white, so blue below 0.9 means that something else got into
            // the picture; the margin leaves room for the small losses of JPEG.
            Assert.That(Enumerable.Range(0, picture.Width).Where(x => new[] { 1, picture.Height - 2 }
                .Any(y => picture.GetPixel(x, y).B < 0.9f)), Is.Empty, $"along the edges, {picture.Width} wide");
        }
    }

    /// <summary>
    /// Opens the drawer, waits until it has come, and taps the picture at its middle.
    /// </summary>
    private void AddPicture()
    {
        _game.Tap("Pictures");
        _game.Advance(1.5f);
        _game.Tap(0.5f, 0.15f);
        _game.Advance(1);
    }
}
