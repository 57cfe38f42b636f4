/*
 * Copies the opened work into the photo library or deletes it, going by the id, type and texture
 * in the fields shared with the viewing code, so a work must have been opened first. SaveToDevice
 * settles the permission and then hands on to YesPhotoPermissions or NoPhotoPermissions. A photo
 * is saved from the texture it was shown with, a drawing from a fresh capture of the table. The
 * callback hears GRANTED only after the copy has been written.
 */
namespace Pelmora.Creations.Gallery;

// What becomes of the work that the child looks at.
public sealed partial class GalleryLocation
{
    [NamesText] private const string SaveTitle = "save-artwork";
    [NamesText] private const string SaveQuestion = "artwork-save-permission";

    /// <summary>
    /// These lie on the table as paint and must be captured before they can be saved; photos bring
    /// their texture with them.
    /// </summary>
    private bool IsDrawing =>
        _currentArtType is ArtType.ColoringArt or ArtType.FreeDrawArt or ArtType.FreeDrawGlowArt or ArtType.GlowArt;

    /// <summary>Puts a copy into the pictures folder of the computer.</summary>
    /// <param name="callback">hears of a copy that is safe, and of a refusal</param>
    public void SaveToDevice(Action<PermissionState> callback)
    {
        var permissions = Managers.PermissionsManager;
        switch (permissions.CheckForPermission(PermissionType.PHOTOLIB))
        {
            case PermissionState.NOT_ASKED:
                var (title, body) =
                    (Managers.LocalizationManager.GetText(SaveTitle), Managers.LocalizationManager.GetText(SaveQuestion));
                permissions.RequestPermission(PermissionType.PHOTOLIB, askFirst: true, title, body, (type, state) =>
                {
                    // The answer may come when the gallery has already been destroyed.
                    if ((type, state) == (PermissionType.PHOTOLIB, PermissionState.GRANTED) && !IsDestroyed)
                        YesPhotoPermissions(callback);
                });
                break;
            case PermissionState.GRANTED:
                YesPhotoPermissions(callback);
                break;
            case PermissionState.DENIED:
                NoPhotoPermissions(callback);
                break;
        }
    }

    public void DeleteCurrentArtwork()
    {
        switch (_currentArtType)
        {
            case ArtType.PetPhoto:
                Managers.MediaOrganizer.DeleteMedia(MediaType.PetPortrait, _currentArtID);
                break;
            case ArtType.PetSelfie:
                Managers.MediaOrganizer.DeleteMedia(MediaType.PetSelfie, _currentArtID);
                break;
            case ArtType.ARCapture:
                Managers.MediaOrganizer.DeleteMedia(MediaType.ARCapture, _currentArtID);
                break;
            // A drawing is removed by its id and coloring type together. Opening a photo does not
            // set that type, so it may still be that of an earlier drawing and is read in this
            // case only.
            default:
                Managers.ArtOrganizer.RemoveFromArtWorkSaveHistory(_currentArtID, _currentColoringType, removeFromDisk: true);
                break;
        }
    }

    public void CaptureSurfaceImageForSave()
    {
        // Without a camera the field keeps what it held; if that is null, the save ends with an
        // error.
        if (SurfaceMgr.CaptureCamera is { } camera)
            _currentArtwork =
                ImageCapturer.CaptureImage(camera, (int)SurfaceMgr.SurfaceBaseWidth, (int)SurfaceMgr.SurfaceBaseHeight);
    }

    private static void NoPhotoPermissions(Action<PermissionState> callback)
    {
        GenericMessage_Ctrl.Show("Save Artwork",
            "To save artwork, we need permission to access your Photo Library. Parents can change this permission in the device's settings.");
        callback(PermissionState.DENIED);
    }

    private void YesPhotoPermissions(Action<PermissionState> callback)
    {
        if (IsDrawing)
            CaptureSurfaceImageForSave();
        if (_currentArtwork == null)
        {
            Log.Error($"Could not save to device! {_currentArtType} image is undefined!");
            return;
        }

        // Returns without the callback, so the save button stays and the child can try again.
        if (!ArtOrganizer.SaveToDevicePhotoLib(_currentArtwork))
        {
            this.PlayOwnSound("Gallery_NotSaved");
            GenericMessage_Ctrl.Show("Sorry!", "The picture could not be put into the pictures folder of this computer.");
            return;
        }

        Managers.SoundManager.PlaySound("General_ObjectiveComplete");
        // A selfie is logged as PetSelfie_Gallery, other types by their bare name, such as
        // PetPhoto.
        var source = _currentArtType == ArtType.PetSelfie ? $"{_currentArtType}_Gallery" : $"{_currentArtType}";
        Managers.AnalyticsManager.LogEvent(AnalyticsStrings.SAVE_TO_DEVICE, new() { ["source"] = source }, AnalyticsFlags.ALL);
        callback(PermissionState.GRANTED);
    }
}
