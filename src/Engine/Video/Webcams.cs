using Pelmora.Engine.Running;

namespace Pelmora.Engine.Video;

/// <summary>The cameras of this game; a test may put its own here.</summary>
public sealed class Webcams
{
    private IWebcams _webcams = new DesktopWebcams();

    public static IWebcams Current
    {
        get => App.Current.Get<Webcams>()._webcams;
        set => App.Current.Get<Webcams>()._webcams = value;
    }
}
