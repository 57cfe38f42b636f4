using Pelmora.Engine.Drawing;
using Pelmora.Engine.Video;

namespace Pelmora.Testing;

/// <summary>Cameras of a computer, plugged in as soon as it is made.</summary>
/// <param name="wakes">The size of each new frame, from the first to the last one, which goes on. None: it stays asleep.</param>
/// <param name="draw">gives a frame of a size</param>
public sealed class PluggedWebcams : IWebcams
{
    private readonly Func<int, Texture> _draw;
    private readonly int[] _wakes;
    private readonly WebcamInfo[] _cameras;

    public PluggedWebcams(Func<int, Texture> draw, int[] wakes, params WebcamInfo[] cameras)
    {
        (_draw, _wakes, _cameras) = (draw, wakes, cameras);
        Webcams.Current = this;
    }

    public List<IWebcam> Opened { get; } = [];
    public IEnumerable<string> Playing => Opened.Where(camera => camera.IsPlaying).Select(camera => camera.Info.Name);

    public IReadOnlyList<WebcamInfo> List() => _cameras;

    public IWebcam Open(WebcamInfo camera, int width, int height, int framesPerSecond)
    {
        Opened.Add(new PluggedWebcam(camera, _draw, _wakes));
        return Opened[^1];
    }

    private sealed class PluggedWebcam(WebcamInfo info, Func<int, Texture> draw, int[] wakes) : IWebcam
    {
        private int _frame = -1;

        public WebcamInfo Info => info;
        public Texture Texture { get; private set; } = draw(16);
        public bool IsPlaying { get; private set; }
        public float RotationDegrees => 0;
        public bool IsVerticallyMirrored => false;

        /// <summary>Asked once in each step.</summary>
        public bool HasNewFrame
        {
            get
            {
                if (!IsPlaying || wakes.Length == 0)
                    return false;
                _frame = Math.Min(_frame + 1, wakes.Length - 1);
                if (Texture.Width != wakes[_frame])
                    Texture = draw(wakes[_frame]);
                return true;
            }
        }

        public void Play() => IsPlaying = true;
        public void Stop() => IsPlaying = false;
        public void Dispose() => Stop();
    }
}
