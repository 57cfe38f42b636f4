using Pelmora.Engine.Interface.Layouts;

namespace Pelmora.Activities.Pet.Selfie;

/// <summary>
/// Shows what a camera of the computer sees, as in a mirror if it faces the child. Without one it shows a drawn backdrop.
/// </summary>
public sealed class SelfieFeed : Component
{
    private RandomizedSet<Texture>? _backdrops;

    public required DeviceCamera DeviceCam { get; set; }
    public required TextureImage VideoFeed { get; set; }
    public FitAspect? VideoAspectFitter { get; set; }

    /// <summary>Another for each photo.</summary>
    public required IReadOnlyList<Texture> Backdrops { get; set; }

    /// <summary>No camera is behind the picture, so no child is in it.</summary>
    public bool IsDrawn { get; private set; } = true;

    /// <summary>Which camera is wanted; there may be no such one.</summary>
    public bool FrontFacing { get; private set; } = true;

    /// <summary>There is one camera for each way.</summary>
    public bool CanFlip => DeviceCam.WebcamDevices.DistinctBy(camera => camera.FacesUser).Count() > 1;

    /// <summary>Ends when there is a picture: a drawn one, if the camera gives none.</summary>
    public IEnumerator<Step> Show(bool frontFacing)
    {
        // The last picture stays until the next one comes.
        DeviceCam.Close();
        (IsDrawn, FrontFacing) = (true, frontFacing);
        var screen = App.Current.Get<Screen>();
        DeviceCam.CurrentSettings =
            new() { PreferFrontCamera = frontFacing, Width = screen.PixelWidth, Height = screen.PixelHeight };
        yield return Step.After(DeviceCam.Start(() => IsDrawn = DeviceCam.IsDrawn || !DeviceCam.IsOpen));
        if (!IsDrawn)
            yield break;
        HideCamera();
        Present((_backdrops ??= new(Backdrops)).Next(), 0, Vector3.One);
    }

    public void HideCamera()
    {
        DeviceCam.Close();
        (IsDrawn, VideoFeed.Texture, VideoFeed.Node.IsSwitchedOn) = (true, null, false);
    }

    protected override void Update()
    {
        DeviceCam.UpdateCamera();
        if (!IsDrawn && DeviceCam is { IsOpen: true, CameraTexture: { } picture })
            Present(picture, DeviceCam.WebCamImageRotation,
                new(DeviceCam.WebCamFrontFacing ? -1 : 1, DeviceCam.WebCamVerticallyMirrored ? -1 : 1, 1));
    }

    private void Present(Texture picture, float degrees, Vector3 scale)
    {
        (VideoFeed.Texture, VideoFeed.Node.IsSwitchedOn) = (picture, true);
        VideoAspectFitter?.Aspect = (float)picture.Width / picture.Height;
        (VideoFeed.Node.LocalAngles, VideoFeed.Node.LocalScale) = (new(0, 0, degrees), scale);
    }
}
