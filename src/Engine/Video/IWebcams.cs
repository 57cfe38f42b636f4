using Pelmora.Engine.Drawing;

namespace Pelmora.Engine.Video;

/// <summary>The computer's cameras, or something that stands for them.</summary>
public interface IWebcams
{
    /// <summary>Never empty: where there is no camera, a drawn picture takes its place.</summary>
    IReadOnlyList<WebcamInfo> List();

    /// <summary>
    /// The camera delivers the nearest that it can to the wanted size, and begins with <see cref="IWebcam.Play"/>.
    /// </summary>
    IWebcam Open(WebcamInfo camera, int width, int height, int framesPerSecond);
}

public sealed record WebcamInfo(string Name, bool FacesUser);

/// <summary>The live picture of a camera.</summary>
public interface IWebcam : IDisposable
{
    WebcamInfo Info { get; }

    /// <summary>Another one when the camera changes its size, so it is asked for again with each new picture.</summary>
    Texture Texture { get; }

    /// <summary>A new picture came in this step.</summary>
    bool HasNewFrame { get; }

    /// <summary>False also when the camera turns out to be busy, forbidden or gone.</summary>
    bool IsPlaying { get; }

    /// <summary>How far the picture has to be turned clockwise to stand upright.</summary>
    float RotationDegrees { get; }
    bool IsVerticallyMirrored { get; }

    void Play();
    void Stop();
}
