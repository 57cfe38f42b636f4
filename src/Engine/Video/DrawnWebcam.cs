using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;

namespace Pelmora.Engine.Video;

/// <summary>Shows the content's picture "WebcamPicture", so that photo play works without a camera.</summary>
public sealed class DrawnWebcam : IWebcam
{
    private long _playsSince = long.MinValue;

    public static WebcamInfo Place { get; } = new("Drawn picture", true);

    public WebcamInfo Info => Place;
    public Texture Texture { get; } = Assets.Current.FindOrPlaceholder<Texture>("WebcamPicture", nameof(DrawnWebcam))!;
    public bool HasNewFrame => IsPlaying && Running.App.Current.Clock.Frame > _playsSince;
    public bool IsPlaying { get; private set; }
    public float RotationDegrees => 0;
    public bool IsVerticallyMirrored => false;

    public void Play()
    {
        IsPlaying = true;
        _playsSince = Running.App.Current.Clock.Frame;
    }

    public void Stop() => IsPlaying = false;
    public void Dispose() => Stop();
}

/// <summary>A computer without a camera, or one that must always show the same.</summary>
public sealed class DrawnWebcams : IWebcams
{
    public IReadOnlyList<WebcamInfo> List() => [DrawnWebcam.Place];
    public IWebcam Open(WebcamInfo camera, int width, int height, int framesPerSecond) => new DrawnWebcam();
}
