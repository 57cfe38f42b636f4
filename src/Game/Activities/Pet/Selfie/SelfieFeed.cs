using Pelmora.Engine.Interface.Layouts;
using Pelmora.Engine.Video;

namespace Pelmora.Activities.Pet.Selfie;

/// <summary>Shows what a camera of the computer sees, as in a mirror if it faces the child. Without one it shows a drawn backdrop.</summary>
public sealed class SelfieFeed : Component
{
    /// <summary>A camera that is still waking gives a tiny picture.</summary>
    private const int SmallestWidth = 100;

    private const float LongestWaitSeconds = 5;
    private const int FramesPerSecond = 30;

    private IWebcam? _camFeed;
    private RandomizedSet<Texture>? _backdrops;

    public required TextureImage VideoFeed { get; set; }
    public required FitAspect VideoAspectFitter { get; set; }

    /// <summary>Another for each photo.</summary>
    public required IReadOnlyList<Texture> Backdrops { get; set; }

    /// <summary>No camera is behind the picture, so no child is in it.</summary>
    public bool IsDrawn => _camFeed == null;

    /// <summary>Which camera is wanted; there may be no such one.</summary>
    public bool FrontFacing { get; private set; } = true;

    /// <summary>There is one camera for each way.</summary>
    public bool CanFlip { get; private set; }

    /// <summary>Ends when there is a picture: a drawn one, if the camera gives none.</summary>
    public IEnumerator<Step> Show(bool frontFacing)
    {
        var feed = _camFeed != null && frontFacing == FrontFacing ? _camFeed : Open(frontFacing);
        if (feed is DrawnWebcam)
        {
            ShowBackdrop();
            yield break;
        }

        Play(feed);
        for (var waited = 0f; feed.Texture.Width < SmallestWidth && waited < LongestWaitSeconds; waited += Clock.DeltaSeconds)
            yield return Step.EndOfFrame;
        if (feed.Texture.Width >= SmallestWidth)
            yield break;
        Log.Warning($"The camera '{feed.Info.Name}' gives no picture; a drawn one is shown.");
        ShowBackdrop();
    }

    public void HideCamera()
    {
        _camFeed?.Dispose();
        _camFeed = null;
        (VideoFeed.Texture, VideoFeed.Node.IsSwitchedOn) = (null, false);
    }

    protected override void Update()
    {
        if (_camFeed is not { IsPlaying: true } feed)
            return;
        Present(feed.Texture, -feed.RotationDegrees, new(feed.Info.FacesUser ? -1 : 1, feed.IsVerticallyMirrored ? -1 : 1, 1));
    }

    protected override void OnDestroyed() => _camFeed?.Dispose();

    private IWebcam Open(bool frontFacing)
    {
        HideCamera();
        FrontFacing = frontFacing;
        var (cameras, screen) = (Webcams.Current.List(), App.Current.Get<Screen>());
        CanFlip = cameras.DistinctBy(camera => camera.FacesUser).Count() > 1;
        var chosen = cameras.FirstOrDefault(camera => camera.FacesUser == frontFacing) ?? cameras[0];
        return Webcams.Current.Open(chosen, screen.PixelWidth, screen.PixelHeight, FramesPerSecond);
    }

    private void Play(IWebcam feed)
    {
        _camFeed = feed;
        feed.Play();
    }

    private void ShowBackdrop()
    {
        HideCamera();
        Present((_backdrops ??= new(Backdrops)).Next(), 0, Vector3.One);
    }

    private void Present(Texture picture, float degrees, Vector3 scale)
    {
        (VideoFeed.Texture, VideoFeed.Node.IsSwitchedOn) = (picture, true);
        VideoAspectFitter.Aspect = (float)picture.Width / picture.Height;
        (VideoFeed.Node.LocalAngles, VideoFeed.Node.LocalScale) = (new(0, 0, degrees), scale);
    }
}
