/*
 * Plays the places that show things: galleries, photo books, cinemas, the sticker book and the
 * beach. Some tests first make a piece and then enter again to find it on show, so the order of
 * the two visits matters. The outcome is read from the winnings, from nodes in view, or from the
 * managers that keep the books and habitats.
 */
using Pelmora.Creations.Gallery;
using Pelmora.Creations.Pixels;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Journeys;

/// <summary>Places that show what there is, and what a child can do there.</summary>
public sealed class ShowJourneys : Journey
{
    [Test]
    public void TheEmptyFrameOfTheMuseumIsFilled()
    {
        GoByMenu(PetActivityType.Gallery);
        Play.Tap(Place<GalleryLocation>().NewArtFrame.Node);
        Play.DrawFreely();
        Play.ComeHome();
        GoBySign(PetActivityType.Gallery);
        Assert.That(SceneTree.Current.FindAll<GalleryArt>().Count(art => Fingers.IsOnScreen(art.Node)), Is.EqualTo(1));
        Assert.That(ComeHome().Things, Has.Some.StartsWith("FreeDraw"));
    }

    [Test]
    public void AFigureIsColouredOnFromItsStand()
    {
        GoBySign(PetActivityType.Pixel);
        Play.ColorPixels();
        Play.ComeHome();
        GoByMenu(PetActivityType.PixelGallery);
        // For a level turn, a forward Z above 0.7 means that the turntable is within about 45
        // degrees of the Z axis. One stand must hold a piece.
        Assert.That((Place<PixelGalleryLocation>().StandsWithPiece, HeadlessGame.Find("Turntable")!.Forward.Z > 0.7f),
            Is.EqualTo((1, true)), "it faces the child");
        Play.Tap("Edit");
        Play.Reach("PixelColoring");
        Play.Tap(0.45f, 0.5f);
        // The figure was coloured twice, first when it was made and again through Edit, yet it may
        // appear only once among the winnings.
        Assert.That(ComeHome().Things.Count(thing => thing.StartsWith("Pixel")), Is.EqualTo(1));
    }

    [Test]
    public void AnOwnPhotoIsAPageOfTheBooks()
    {
        GoBySign(PetActivityType.ColorCamera);
        Play.Advance(4);
        Play.Tap("Capture");
        Play.Advance(3);
        Play.Tap("Save");
        Play.Reach("BookBrowser");
        Assert.That(ComeHome().Dust, Is.EqualTo(8));
        Assert.That(Managers.ArtOrganizer.GetBook("1")!.Pages[0], Does.StartWith("ucp_"));
    }

    [TestCase(PetActivityType.ColorLabVideos)]
    [TestCase(PetActivityType.VideoPlayer)]
    [TestCase(PetActivityType.DrawVideos)]
    public void AFilmIsSeenToItsEnd(PetActivityType cinema)
    {
        GoBySign(cinema);
        Play.Advance(2);
        Play.Tap(0.5f, 0.45f);
        var theatre = (Videos_Ctrl)Managers.DialogManager.GetDialog("VideosDialog")!;
        var player = Place<VideosLocation>().VidPlayer;
        // The address is noted only once the film runs, because the end is recognised by another
        // address playing.
        Play.Until(() => player.IsPlaying);
        var first = player.Address;
        Play.Advance(1);
        // Jumping to 99 percent leaves only the last stretch to play; the next film must then
        // start within five seconds.
        theatre.SeekVideo(0.99f);
        Play.Until(() => player.IsPlaying && player.Address != first, seconds: 5);
        ComeHome();
    }

    [Test]
    public void AStickerIsStuckIntoTheBook()
    {
        // The sticker is earned before the book is opened, and an empty AwardedStickers list then
        // shows that it is no longer waiting.
        SaveUtil.Quests.EarnSticker("FTUE");
        GoByMenu(PetActivityType.Quest);
        Play.Until(() => SaveUtil.Quests.AwardedStickers.Count == 0);
        Assert.That(ComeHome().Things, Does.Contain("sticker FTUE"));
    }

    [Test]
    public void APetMovesToTheBeach()
    {
        GoBySign(PetActivityType.Travel);
        Play.Advance(2);
        Play.Tap(0.3f, 0.4f);
        Play.Reach("HabitatBeach");
        Play.Advance(2);
        Play.Tap(HeadlessGame.Find("WayHome")!.FindNode("Home")!);
        ComeHome();
        // The move is checked in the stored assignment, after the return, so it must outlast the
        // visit to the beach.
        Assert.That(Managers.PetBuilder.FindHabitatAssignment(Pet)!.HabitatId, Is.EqualTo("HabitatBeach"));
    }
}
