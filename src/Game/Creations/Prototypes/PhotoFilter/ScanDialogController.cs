/*
 * Shows the camera's panel and passes its buttons on to ScanManager, which runs the device.
 * Activate starts the camera; ScanManager then calls Enter when the cameras are known and
 * UpdateCameraFeed when one has opened. A captured picture goes from ScanManager to DemoGame
 * without coming back here.
 */
using Pelmora.Creations.Images;

namespace Pelmora.Creations.Prototypes.PhotoFilter;

/// <summary>Shows what the camera sees, with a button to take it.</summary>
public sealed class ScanDialogController : Component
{
    private const float FeedHeight = 600;

    public required TextureImage CameraFeed { get; set; }
    public required Button CaptureButton { get; set; }

    public void Activate()
    {
        Node.IsSwitchedOn = true;
        // Hidden before the camera starts, as Enter decides later whether to show it.
        DisableCapture();
        ScanManager.Instance.Initialize();
    }

    /// <summary>Nobody is filmed once the panel is gone.</summary>
    public void Deactivate()
    {
        // Also called when the panel was never open; asking for Instance then could create a
        // scanner just to close it.
        if (Node.IsSwitchedOn)
            ScanManager.Instance.CameraExit();
        Node.IsSwitchedOn = false;
    }

    /// <summary>The cameras are known now.</summary>
    public void Enter() => CaptureButton.Node.IsSwitchedOn = CaptureButton.IsInteractable = ScanManager.Instance.HasCamera;

    public void DisableCapture() => CaptureButton.Node.IsSwitchedOn = false;
    /// <summary>
    /// Leaves the button in sight but without effect, where DisableCapture hides it.
    /// </summary>
    public void DeactivateCapture() => CaptureButton.IsInteractable = false;

    public void ImageCpture()
    {
        if (!ScanManager.Instance.HasCamera)
        {
            Log.Warning("Image Capture is disabled.");
            return;
        }

        Log.Message("Image Capture");
        ScanManager.Instance.CaptureImage();
    }

    public void UpdateCameraFeed(Texture picture)
    {
        var feed = CameraFeed.Node.UseBox();
        // The frame gets the screen's shape first: an aspect of 1.5 gives 900 by 600. The picture
        // is then fitted by its own aspect.
        feed.Size = new(MathF.Round(App.Current.Get<Screen>().Aspect * FeedHeight), FeedHeight);
        CameraFeed.Texture = picture;
        ImageUtil.SetRectTransformToAspect(feed, (float)picture.Width / picture.Height, fit: true);
    }

    public void SaveEditor() => Log.Message("Save Editor");

    public void Cancel()
    {
        Log.Message("Cancel");
        DemoGame.Inst.PhotoScene?.ChangeImage();
    }
}
