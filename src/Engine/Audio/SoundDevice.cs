using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Pelmora.Engine.Running;
using SDL;
using static SDL.SDL3;

namespace Pelmora.Engine.Audio;

/// <summary>Plays the mixer through the computer's loudspeakers. A game that never opens it runs on in silence.</summary>
public sealed unsafe class SoundDevice : IDisposable
{
    private const int BlockFrames = 512;
    private const int PrepareMilliseconds = 15;
    private const int RestMilliseconds = 200;
    private const int BytesAhead = Sound.FramesPerSecond / 4 * 2 * sizeof(float);

    private readonly Mixer _mixer = Mixer.Current;
    private readonly float[] _block = new float[BlockFrames * 2];
    private readonly Lock _aheadLock = new();
    private SDL_AudioStream* _stream;
    private PulseOutput? _server;
    private GCHandle _self;
    private Thread? _preparing;
    private volatile bool _isOpen;
    private volatile bool _isPaused;
    private bool _hasFailed;

    /// <summary>
    /// Keeps a quarter of a second of sound ready, and new sounds wait as long. The garbage collector stops all our threads, the
    /// one that mixes too; with this on, the loudspeakers play through that.
    /// </summary>
    public bool MixesAhead
    {
        get;
        set
        {
            if (field == value || !_isOpen)
                return;
            if (_server != null)
            {
                field = _server.MixesAhead = value;
                return;
            }

            lock (_aheadLock)
            {
                field = value;
                SDL_LockAudioStream(_stream);
                // The device calls even when it has enough, and would wait for the collector there.
                SDL_SetAudioStreamGetCallback(_stream, value ? null : &Fill, GCHandle.ToIntPtr(_self));
                MixAhead();
                SDL_UnlockAudioStream(_stream);
            }
        }
    }

    /// <summary>False, with a line in the log, when there is nothing to play on. It can be called again when there is.</summary>
    public bool Open()
    {
        if (_isOpen)
            return true;

        // A driver that was asked for by name is one of SDL's.
        var server = string.IsNullOrEmpty(SDL_GetHint(SDL_HINT_AUDIO_DRIVER)) && PulseOutput.IsInstalled
            ? new PulseOutput(Mix)
            : null;
        var hasServer = server?.Connect() == true;
        if (!hasServer && !OpenStream())
        {
            Log.Warning($"No sound device, playing silently: {SDL_GetError()}");
            // The server may still come.
            if (server == null)
                return false;
            hasServer = true;
        }

        _isOpen = true;
        _mixer.HasDevice = true;
        _preparing = new Thread(Prepare) { IsBackground = true, Name = "Sound decoding", Priority = ThreadPriority.AboveNormal };
        _preparing.Start();
        _server = hasServer ? server : null;
        Pause(_isPaused);
        _server?.Begin();
        return true;
    }

    /// <summary>Falls silent while the game is paused, and goes on at the same sample.</summary>
    public void Pause(bool isPaused)
    {
        _isPaused = isPaused;
        if (!_isOpen)
            return;
        if (_server != null)
            _server.Pause(isPaused);
        else if (isPaused)
            SDL_PauseAudioStreamDevice(_stream);
        else
            SDL_ResumeAudioStreamDevice(_stream);
    }

    public void Dispose()
    {
        if (!_isOpen)
            return;
        _isOpen = false;
        _preparing?.Join();
        _server?.Dispose();
        _server = null;
        // Waits for a call that is under way.
        SDL_DestroyAudioStream(_stream);
        _stream = null;
        if (_self.IsAllocated)
            _self.Free();
        _mixer.HasDevice = false;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Fill(IntPtr self, SDL_AudioStream* stream, int bytesWanted, int bytesInAll) =>
        ((SoundDevice)GCHandle.FromIntPtr(self).Target!).Fill(stream, bytesWanted);

    private bool OpenStream()
    {
        SDL_AudioSpec spec = new() { format = SDL_AUDIO_F32, channels = 2, freq = Sound.FramesPerSecond };
        _self = GCHandle.Alloc(this);
        if (SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
            _stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &spec, &Fill, GCHandle.ToIntPtr(_self));
        if (_stream == null)
            _self.Free();
        return _stream != null;
    }

    private void Mix(Span<float> samples)
    {
        try
        {
            _mixer.Mix(samples);
        }
        catch (Exception exception)
        {
            Report(exception);
            samples.Clear();
        }
    }

    private void Fill(SDL_AudioStream* stream, int bytesWanted)
    {
        for (var samplesWanted = bytesWanted / sizeof(float); samplesWanted > 0; samplesWanted -= _block.Length)
        {
            Mix(_block);
            fixed (float* block = _block)
                SDL_PutAudioStreamData(stream, (IntPtr)block, _block.Length * sizeof(float));
        }
    }

    private void MixAhead()
    {
        lock (_aheadLock)
        {
            if (MixesAhead && _stream != null)
                Fill(_stream, BytesAhead - SDL_GetAudioStreamQueued(_stream));
        }
    }

    private void Prepare()
    {
        while (_isOpen)
        {
            try
            {
                _mixer.Prepare();
                MixAhead();
            }
            catch (Exception exception)
            {
                Report(exception);
            }

            Thread.Sleep(_isPaused ? RestMilliseconds : PrepareMilliseconds);
        }
    }

    /// <summary>
    /// Logs the first failure. On these threads nothing above could catch it, and silence is better than the end of the game.
    /// </summary>
    private void Report(Exception exception)
    {
        if (!_hasFailed)
            Log.Error($"The mixer failed: {exception}");
        _hasFailed = true;
    }
}
