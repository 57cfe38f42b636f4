using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Pelmora.Engine.Audio;

/// <summary>
/// Plays through the sound server that most Linux desktops have. SDL could too, but crashes while the server has no output, and
/// stays silent once the server was started again.
/// </summary>
/// <param name="mix">fills a span with the next left and right samples</param>
internal sealed unsafe partial class PulseOutput(Action<Span<float>> mix) : IDisposable
{
    private const string Library = "libpulse-simple.so.0";
    private const int ToPlay = 1;
    private const int Float32 = 5;
    private const int NoOutput = 5;
    private const int BytesPerSecond = Sound.FramesPerSecond * 2 * sizeof(float);
    private const int FramesAtOnce = 480;
    private const int FramesAhead = Sound.FramesPerSecond / 4;
    private const int LongestWaitMilliseconds = 50;
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(2);

    private readonly float[] _samples = new float[FramesAhead * 2];
    private readonly ManualResetEventSlim _goesOn = new(true);
    private readonly AutoResetEvent _isAhead = new(false);
    private Thread? _playing;
    private nint _server;
    private volatile bool _isClosed;
    private volatile bool _mixesAhead;

    public static bool IsInstalled => OperatingSystem.IsLinux() && NativeLibrary.TryLoad(Library, out _);

    /// <summary>
    /// Hands a quarter of a second over at once, which then plays while all our threads stand still. It waits until that has
    /// begun.
    /// </summary>
    public bool MixesAhead
    {
        get => _mixesAhead;
        set
        {
            _isAhead.Reset();
            _mixesAhead = value;
            if (value && _goesOn.IsSet)
                _isAhead.WaitOne(LongestWaitMilliseconds);
        }
    }

    /// <summary>False when no server wants to play. One without an output is as good as any: it may get one.</summary>
    public bool Connect()
    {
        var format = new Format { Kind = Float32, Rate = Sound.FramesPerSecond, Channels = 2 };
        // Small enough that a tap is heard at once. What is -1 is left to the server.
        var room = stackalloc int[] { -1, BytesPerSecond / 25, -1, -1, -1 };
        int error;
        _server = Open(null, "Pelmora", ToPlay, null, "Pelmora", &format, null, room, &error);
        return _server != 0 || error == NoOutput;
    }

    /// <summary>Plays from now on, as soon as there are a server and an output, whenever that may be.</summary>
    public void Begin()
    {
        _playing = new(Play) { IsBackground = true, Name = "Sound", Priority = ThreadPriority.Highest };
        _playing.Start();
    }

    public void Pause(bool isPaused)
    {
        if (isPaused)
            _goesOn.Reset();
        else
            _goesOn.Set();
    }

    public void Dispose()
    {
        _isClosed = true;
        _goesOn.Set();
        // A server that hangs must not keep the game from closing.
        if (_playing?.Join(Patience) == false)
            return;
        Disconnect();
        _goesOn.Dispose();
        _isAhead.Dispose();
    }

    private void Play()
    {
        var lookedAt = Stopwatch.GetTimestamp();
        while (!_isClosed)
        {
            _goesOn.Wait();
            var samples = _samples.AsSpan(0, (_mixesAhead && _server != 0 ? FramesAhead : FramesAtOnce) * 2);
            mix(samples);
            _isAhead.Set();
            if (_server != 0 && Write(samples))
                continue;

            // Unheard sounds take their time all the same: a song ends when it should.
            Thread.Sleep(FramesAtOnce * 1000 / Sound.FramesPerSecond);
            if (Stopwatch.GetElapsedTime(lookedAt) < Patience)
                continue;
            Connect();
            lookedAt = Stopwatch.GetTimestamp();
        }
    }

    /// <summary>Comes back when the server has taken all of it; false when the server or its output has gone.</summary>
    private bool Write(ReadOnlySpan<float> samples)
    {
        int error;
        fixed (float* first = samples)
        {
            if (Write(_server, first, samples.Length * sizeof(float), &error) >= 0)
                return true;
        }

        Disconnect();
        return false;
    }

    private void Disconnect()
    {
        if (_server != 0)
            Close(_server);
        _server = 0;
    }

    [LibraryImport(Library, EntryPoint = "pa_simple_new", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint Open(
        string? server, string program, int direction, string? device, string stream, Format* format,
        void* channels, int* room, int* error);

    [LibraryImport(Library, EntryPoint = "pa_simple_write")]
    private static partial int Write(nint server, void* samples, nint bytes, int* error);

    [LibraryImport(Library, EntryPoint = "pa_simple_free")]
    private static partial void Close(nint server);

    private struct Format
    {
        public int Kind;
        public int Rate;
        public byte Channels;
    }
}
