/*
 * Runs a photo from the shutter to the choice of saving or going on. TakePicture closes the
 * shutter and, after a short wait, CapturePicture takes the image, stores it in the app and shows
 * it while OfferChoices points at the buttons. SavePicture only adds a copy to the device's
 * library, by way of the permission check. Close ends the round and must be reached before another
 * photo can be taken.
 */
using Pelmora.Engine.Animation;

namespace Pelmora.GardenAr.CameraView;

/// <summary>
/// Takes a photo of the room with all that stands in it, shows it, keeps it, and saves a copy for the family if wished.
/// </summary>
public sealed class ARPhotoController : Component
{
    [NamesState] private const string Opened = "CameraShutter_Opened";
    [NamesText] private const string SaveTitle = "camera-save-photo";
    [NamesText] private const string SaveQuestion = "photo-lib-permission";
    [NamesText] private const string NotSaved = "photo-not-saved";
    private const int PhotoHeight = 720;
    /// <summary>
    /// With the height of 720 this allows at most a 4:3 picture.
    /// </summary>
    private const int WidestPhoto = 960;

    private FrameTask? _offer;
    private Texture? _photoTexture;
    /// <summary>
    /// Stays true from the press until Close, also while the finished photo is on show.
    /// </summary>
    private bool _isTakingPicture;

    /// <summary>Sees what will be in the photo.</summary>
    public required Camera CaptureCamera { get; set; }

    /// <summary>Shows the photo with its buttons.</summary>
    public required Canvas Interface { get; set; }

    /// <summary>Its triggers are "Close" and "Open".</summary>
    public required Animator ShutterAnimator { get; set; }
    public required Image PhotoImage { get; set; }
    public required Node PhotoObject { get; set; }
    public required Button SaveButton { get; set; }
    public required Button ContinueButton { get; set; }
    public required ARInputController InputController { get; set; }

    public Camera? UiCamera => Interface.ShownBy;

    public void TakePicture()
    {
        if (_isTakingPicture)
            return;
        CancelTutorial();
        Node.IsSwitchedOn = true;
        Managers.LocationManager.CurrentLocation?.HidesWayBack = true;
        _isTakingPicture = true;
        PhotoObject.IsSwitchedOn = false;
        // An "Open" still waiting from an earlier photo would open the shutter again too soon.
        ShutterAnimator.ResetTrigger("Open");
        ShutterAnimator.Play(Opened);
        ShutterAnimator.SetTrigger("Close");
        this.PlayOwnSound("PetSelfie_Click");
        // Gives the shutter time to close over the view before the photo replaces it.
        Tween.Wait(0.6f, () =>
        {
            CapturePicture();
            ShutterAnimator.SetTrigger("Open");
        });
    }

    public void CapturePicture()
    {
        // What shows that a thing is chosen does not belong into the photo.
        InputController.SelectNothing();
        var screen = App.Current.Get<Screen>();
        // Keeps the shape of the screen: 1920 x 1080 gives a width of 1280, which is cut to 960,
        // while 2048 x 1536 gives just 960 and stays whole.
        var width = screen.PixelWidth * PhotoHeight / screen.PixelHeight;
        var photo = ImageCapturer.CaptureImage(CaptureCamera, width, PhotoHeight, TextureFormat.RGB24);
        _photoTexture = width > WidestPhoto ? CutMiddle(photo) : photo;
        PhotoImage.Picture = Picture.Of(_photoTexture);
        PhotoObject.IsSwitchedOn = true;
        Managers.MediaOrganizer.SaveMedia(MediaType.ARCapture, _photoTexture, keepsTransparency: false, 90);
        CancelTutorial();
        // Kept so that CancelTutorial can stop the hints as soon as a choice is made.
        _offer = Run(OfferChoices());
    }

    public void SavePicture()
    {
        CancelTutorial();
        if (_photoTexture == null)
        {
            Close();
            return;
        }

        switch (Managers.PermissionsManager.CheckForPermission(PermissionType.PHOTOLIB))
        {
            // The photo stays open during the question, and OnAnswer goes on from there.
            case PermissionState.NOT_ASKED:
                var texts = Managers.LocalizationManager;
                Managers.PermissionsManager.RequestPermission(PermissionType.PHOTOLIB, askFirst: true, texts.GetText(SaveTitle),
                    texts.GetText(SaveQuestion), OnAnswer);
                break;
            case PermissionState.GRANTED:
                YesPhotoPermissions();
                break;
            case PermissionState.DENIED:
                NoPhotoPermissions();
                break;
        }
    }

    public void YesPhotoPermissions()
    {
        if (_photoTexture != null)
        {
            // A failed save returns before Close, so the photo stays on show and can be saved
            // again.
            if (!ArtOrganizer.SaveToDevicePhotoLib(_photoTexture))
            {
                GenericMessage_Ctrl.Show("Sorry!", Managers.LocalizationManager.GetText(NotSaved));
                return;
            }

            this.PlayOwnSound("General_ObjectiveComplete");
        }

        Close();
    }

    public void NoPhotoPermissions() => GenericMessage_Ctrl.Show("Save Photo",
        "To save a photo, we need permission to access your Photo Library. Parents can change this permission in the device's settings.",
        Close);

    public void Close()
    {
        // The message about permission holds this method as its callback and may outlive the
        // component.
        if (IsDestroyed)
            return;
        CancelTutorial();
        Managers.LocationManager.CurrentLocation?.HidesWayBack = false;
        _isTakingPicture = false;
        PhotoObject.IsSwitchedOn = false;
        Node.IsSwitchedOn = false;
    }

    /// <summary>
    /// Stops both the waiting hints and the one on show, since stopping the task alone would leave
    /// its gesture on the screen.
    /// </summary>
    public void CancelTutorial()
    {
        _offer?.Stop();
        Managers.OnboardingManager.Stop();
    }

    protected override void OnDestroyed() => CancelTutorial();

    /// <summary>
    /// Takes the same amount from both sides: at a width of 1280, left is 160 and columns 160 to
    /// 1119 remain. The photo must be wider than WidestPhoto, or left would be negative, and each
    /// pixel counts as four bytes.
    /// </summary>
    private static Texture CutMiddle(Texture photo)
    {
        var (pixels, rows) = (photo.GetPixels(), new byte[WidestPhoto * PhotoHeight * 4]);
        var left = (photo.Width - WidestPhoto) / 2;
        for (var y = 0; y < PhotoHeight; y++)
            Array.Copy(pixels, (y * photo.Width + left) * 4, rows, y * WidestPhoto * 4, WidestPhoto * 4);
        return Texture.FromPixels(WidestPhoto, PhotoHeight, rows);
    }

    private void OnAnswer(PermissionType type, PermissionState answer)
    {
        // The answer can come after the photo was closed or the component destroyed, and then
        // nothing is saved. Any answer but a grant leaves the photo open.
        if (type == PermissionType.PHOTOLIB && answer == PermissionState.GRANTED && _isTakingPicture && !IsDestroyed)
            YesPhotoPermissions();
    }

    /// <summary>
    /// Points at the continue button after 2 seconds and at the save button after 6, and ends at 9
    /// unless CancelTutorial stops it earlier.
    /// </summary>
    private IEnumerator<Step> OfferChoices()
    {
        yield return Step.Seconds(2);
        PointAt(ContinueButton);
        this.PlayOwnSound("PetSelfie_SaveStep1");
        yield return Step.Seconds(4);
        PointAt(SaveButton);
        yield return Step.Seconds(3);
        Managers.OnboardingManager.Stop();
    }

    private void PointAt(Button button) => Managers.OnboardingManager.Play(
        UiCamera, new OnboardingGesturePrompt(OnboardingGesture.TAP, [button.Node.Position], 0.75f, 0.5f, FlipHand: true));
}
