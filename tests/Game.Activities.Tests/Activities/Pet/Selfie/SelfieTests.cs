/*
 * Plays visits to the selfie booth with plugged cameras, from the permission question through the
 * photo to saving, leaving or being sent back. Allow grants the permissions first, and tests of
 * the question itself take them back. Plug must come before Visit where a camera is wanted;
 * without it the booth shows a backdrop. TakePhoto taps the shutter and waits until the picture is
 * there, after which the tests read Place.Photo, the saved files and the signals gathered by
 * Outing.
 */
using Pelmora.Activities.Pet.Selfie;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Video;

namespace Pelmora.Tests.Activities.Pet.Selfie;

public sealed class SelfieTests() : Outing<PetSelfieLocation>("PetSelfie")
{
    /// <summary>
    /// NUnit runs the base class's SetUp first, so Play already exists here.
    /// </summary>
    [SetUp]
    public void Allow() =>
        Play.Permissions.Known[AndroidPermissions.Camera] =
        Play.Permissions.Known[AndroidPermissions.WriteExternalStorage] = PermissionAnswer.Granted;

    [Test]
    public void AWholeVisit()
    {
        // The front camera is listed second, yet the first photo comes from it, as the mirrored
        // colours below show.
        var cameras = Plug(width: 160, new("Back", false), new("Front", true));
        Visit((DestinationKey.MiscSaveTo, "Photo"), (DestinationKey.BackOverride, "ArcadeMap"));
        Play.Advance(6);
        Assert.That(Play.Sounds, Does.Contain("PetSelfie_Step1").And.Not.Contain("PetSelfie_SaveStep1"));
        TakePhoto();
        var mirrored = Place.Photo.Picture!.Texture;
        // The camera sees red in its left half. At x = 900 of 960 red can only appear if the
        // picture was mirrored.
        Assert.That((mirrored.Width, mirrored.Height, mirrored.GetPixel(900, 650).ToHex()),
            Is.EqualTo((960, 720, "FF0000FF")), "red is at the right");
        // In a mirrored picture x = 215 falls in the blue half, so any other colour there means
        // that the pet covers it.
        Assert.That(mirrored.GetPixel(215, 250).ToHex(), Is.Not.EqualTo("0000FFFF"), "the pet stands before the picture");
        Assert.That(cameras.Opened.Where(camera => camera.IsPlaying), Is.Empty);

        Play.Tap("TakeAnother");
        Play.Advance(3);
        Play.Tap("FlipCamera");
        TakePhoto();
        // After the flip the same pixel is blue: the back camera's picture is not mirrored.
        Assert.That(Place.Photo.Picture!.Texture.GetPixel(900, 650).ToHex(), Is.EqualTo("0000FFFF"));
        // Distinct drops repeated lines, so two photos in the same pose would give 1 here.
        Assert.That(Play.Logged.Where(line => line.Contains("Playing pet animation")).Distinct().Count(), Is.EqualTo(2));

        // Save and Done are each tapped twice. The checks below still expect a single file in
        // Pictures, one completion and one award of 8, although two photos were taken.
        Play.Tap("SavePhoto");
        Play.Tap("SavePhoto");
        Play.Tap("Done");
        Play.Tap("Done");
        ArriveAt("ArcadeMap");
        Assert.That(FilesIn("Pictures"), Has.Length.EqualTo(1));
        // The file's name must equal the value stored under "Photo", the key that MiscSaveTo named
        // for this visit.
        Assert.That(FilesIn("Photos", "Selfies").Select(Path.GetFileNameWithoutExtension),
            Is.EqualTo([SaveUtil.Misc.DataSet.GetValue("Photo")]), "the first one made room for another");
        Assert.That((string.Join(' ', Completed), string.Join(' ', Dust)), Is.EqualTo(("PetSelfie", "8")));
    }

    [Test]
    public void ACameraThatGivesNoPictureAndAFolderThatTakesNone()
    {
        Plug(width: 16, new WebcamInfo("Asleep", true));
        // A plain file now sits at the path of the pictures folder, so no directory can be made
        // there and the export has to fail.
        File.WriteAllText(Play.Device.PicturesFolder, "in the way");
        Visit((DestinationKey.PetId, "Gone"));
        Play.Advance(7);
        Play.ExpectWarning("gives no picture");
        Assert.That(Place.Feed.Backdrops, Does.Contain(Place.Feed.VideoFeed.Texture));
        Assert.That(Pet.Node.Position.X, Is.Zero.Within(0.01), "with no child in the picture, the pet has the middle");
        TakePhoto();
        Play.Tap("SavePhoto");
        Play.ExpectWarning("is not saved");
        // A failed export shows no checkmark and leaves the button usable, so the child can try
        // again.
        Assert.That((Place.SaveCheckmark.Node.IsActive, Place.SaveButton.IsUsable), Is.EqualTo((false, true)));
        Assert.That(Play.Sounds, Does.Not.Contain("General_ObjectiveComplete"));

        // The lockers leave their wish here. Only the way back that they ask for uses it up.
        var wishes = Managers.LocationManager.GetCurrentLocationStateSave();
        wishes.Set(DestinationKey.BackOverride, "ArcadeMap");
        Play.Tap("Done");
        ArriveAt("ArcadeMap");
        // The photo is still kept in the game's own folder although the export failed, and the
        // wish reads as empty once it has been followed.
        Assert.That((FilesIn("Photos", "Selfies").Length, wishes.Get(DestinationKey.BackOverride)), Is.EqualTo((1, "")));
    }

    [Test]
    public void ABoothWithoutACurtainAlsoTakesAnotherPhoto()
    {
        Plug(width: 160, new WebcamInfo("Front", true));
        Visit();
        Play.Advance(6);
        // With no animator there is no curtain movement to wait for, and retaking must still clear
        // the picture and bring the capture controls back.
        Place.ShutterAnimator = null;
        TakePhoto();
        Play.Tap("TakeAnother");
        Play.Advance(3);
        Assert.That((Place.Photo.Picture, Place.CaptureGrp.Node.IsActive), Is.EqualTo(((Picture?)null, true)));
    }

    [Test]
    public void ThePictureStaysWhileAnotherCameraWakes()
    {
        Plug(width: 160, new("Back", false), new("Front", true));
        Visit();
        Play.Advance(6);
        // Called directly and followed by a single step, so the check falls in the short time
        // before the other camera delivers: the direction has changed already, while the feed must
        // stay visible.
        Place.FlipCamera();
        Play.Step();
        Assert.That((Place.Feed.FrontFacing, Place.Feed.VideoFeed.Node.IsActive), Is.EqualTo((false, true)));
    }

    [Test]
    public void WhoTapsOnAtTheShutterKeepsThePhotoBeforeItsEyes()
    {
        Visit();
        Play.Advance(6);
        // Tap takes fractions of the screen, hence the division. The place is worked out once, so
        // later taps land on the same spot whatever is shown there by then.
        var shutter = Fingers.PlaceOf(NodeOf("TakePhoto")) / Play.App.Get<Screen>().Size;
        for (var taps = 0; taps < 30; taps++)
        {
            Play.Tap(shutter.X, shutter.Y);
            Play.Advance(0.3f);
        }

        // Thirty taps, each followed by 0.3 seconds, span at least nine seconds. None of them may
        // throw the photo away or finish the visit.
        Assert.That((Place.Photo.Picture != null, Completed.Count), Is.EqualTo((true, 0)));
    }

    [Test]
    public void WhoWaitsIsShownTheCameraAndThenTheWayOn()
    {
        Plug(width: 160, new WebcamInfo("Front", true));
        Visit();
        // The first shown action leads to a photo, the second one to the end of the visit, so the
        // wait between them is needed before the next hint can be followed.
        Play.DoAsShown();
        Play.Until(() => Place.Photo.Picture != null);
        Play.DoAsShown();
        Assert.That(Managers.OnboardingManager.IsPlaying, Is.False, "the button is gone");
        ArriveAt(Home);
    }

    [TestCase(true, TestName = "The booth greets the child once it may use the camera")]
    [TestCase(false, TestName = "Without a camera nobody is asked about one, and the backdrop is there at once")]
    public void Welcome(bool hasCamera)
    {
        // Allow has granted everything by now. Clearing it makes the booth ask again.
        Play.Permissions.Known.Clear();
        if (hasCamera)
            Plug(width: 160, new WebcamInfo("Front", true));
        Visit();
        Play.Advance(1);
        Assert.That(Launch.IsShowing("ConfirmMessageDialog"), Is.EqualTo(hasCamera));
        if (hasCamera)
        {
            Play.Tap("Yes");
            Play.Advance(1);
        }

        // With a camera the backdrop is not drawn at this point; without one it is, and the intro
        // line plays in both cases.
        Assert.That((Managers.SoundManager.LineNow.Name, Place.Feed.IsDrawn), Is.EqualTo(("PetSelfie_Intro", !hasCamera)));
        Play.Advance(4);
        TakePhoto();
        Assert.That(Place.Photo.Picture, Is.Not.Null);
    }

    [TestCase(PermissionAnswer.Denied, TestName = "A camera that is forbidden is explained, and leads back")]
    [TestCase(PermissionAnswer.ShouldAsk, TestName = "Saying no to the camera leads back")]
    public void Refusal(PermissionAnswer known)
    {
        var cameras = Plug(width: 160, new WebcamInfo("Front", true));
        Play.Permissions.Known[AndroidPermissions.Camera] = known;
        Visit();
        Play.Advance(2);
        // The two answers meet different dialogs: a denied camera gets an explanation that is
        // closed, while an open question is answered through the handler for no.
        if (known == PermissionAnswer.Denied)
            Managers.DialogManager.GetDialog<GenericMessage_Ctrl>("GenericMessageDialog")!.HandleClose();
        else
            Managers.PermissionsManager.OnNoPermissionPopup();
        ArriveAt(Home);
        // Nothing may be opened before consent, so the count of opened cameras stays at zero.
        Assert.That((cameras.Opened.Count, Completed.Count), Is.EqualTo((0, 0)));
    }

    [Test]
    public void ClosingTheWindowKeepsThePhotoAndPaysNothing()
    {
        Plug(width: 160, new WebcamInfo("Front", true));
        Visit();
        Play.Advance(6);
        TakePhoto();
        // The app closes with the photo taken but neither saved nor done. The file must exist all
        // the same, without completion or dust.
        Lifecycle.Current.Close();
        Play.Step();
        Assert.That((FilesIn("Photos", "Selfies").Length, Completed.Count, Dust.Count), Is.EqualTo((1, 0, 0)));
    }

    [TestCase(2.8f, TestName = "Leaving just before the flash keeps and pays nothing")]
    [TestCase(5, TestName = "Leaving a photo behind keeps and pays nothing")]
    public void LeavingEarly(float seconds)
    {
        var cameras = Plug(width: 160, new WebcamInfo("Front", true));
        // An empty list makes this a visit without any pet as well.
        Managers.PetBuilder.PetsList.Clear();
        Visit();
        Play.Advance(2);
        Play.Tap("TakePhoto");
        Play.Advance(seconds);
        Leave();
        // Leaving must also stop the camera, or it would run on outside the booth.
        Assert.That((FilesIn("Photos", "Selfies").Length, Completed.Count, Dust.Count, cameras.Opened[0].IsPlaying),
            Is.EqualTo((0, 0, 0, false)));
    }

    /// <summary>They see red at their left and blue at their right.</summary>
    private static PluggedWebcams Plug(int width, params WebcamInfo[] cameras) => new(
        size => Texture.FromPixels(size, size,
            [.. Enumerable.Range(0, size * size)
                .SelectMany(i => i % size < size / 2 ? new byte[] { 255, 0, 0, 255 } : [0, 0, 255, 255])]),
        [width], cameras);

    private void TakePhoto()
    {
        // LeavingEarly places 2.8 seconds just before the flash, so 4.2 seconds reach past it with
        // time to spare.
        Play.Tap("TakePhoto");
        Play.Advance(4.2f);
    }
}
