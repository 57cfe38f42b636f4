/*
 * Opens a film in the background and shows it on the engine's updates. Play starts the opening if
 * need be and leaves a wish to play; Update takes over the finished task, follows the time of the
 * sound, or the clock when none plays, and unpacks the picture for that time into the texture.
 * Setting the time marks a seek, whose picture comes with a later update, even while paused.
 * Stopping, disabling, failing and preparing anew all go through Close, which drops both film and
 * wish.
 */
using Pelmora.Engine.Audio;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Interface;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Video;

/// <summary>Plays a film into a texture, with its sound.</summary>
public sealed class VideoPlayer : Component
{
    private Task<VideoFile>? _opening;
    private CancellationTokenSource _closing = new();
    private VideoFile? _film;
    private VideoFrames? _frames;
    private SoundSource? _ownSource;
    private double _seconds;
    /// <summary>
    /// Frame number as FirstSame gave it; -1 when the texture holds no picture of this film yet,
    /// which forces the next Show to unpack.
    /// </summary>
    private int _shownFrame = -1;
    /// <summary>
    /// May be set while the film is still opening; Open then starts the sound.
    /// </summary>
    private bool _wantsToPlay;
    private bool _isSeeking;

    /// <summary>The file name of a packaged film, a file, or a web address.</summary>
    public string Address { get; set; } = "";
    public bool AutoPlay { get; set; }
    public bool Loops { get; set; }

    /// <summary>Shows the film, if one is named here.</summary>
    public TextureImage? Image { get; set; }

    /// <summary>The sound comes from here; without one, from the player's own node.</summary>
    public SoundSource? SoundSource { get; set; }

    public BoundEvent Prepared { get; } = new();
    public BoundEvent SeekCompleted { get; } = new();

    /// <summary>Reached the end; with <see cref="Loops"/>, each time.</summary>
    public BoundEvent Ended { get; } = new();
    public BoundEvent<string> Failed { get; } = new();

    /// <summary>There from <see cref="Prepared"/> on; keeps the last picture.</summary>
    public Texture? Texture { get; private set; }
    public bool IsPrepared => _film != null;
    public bool IsPlaying => _film != null && _wantsToPlay;

    /// <summary>How long the film is.</summary>
    public double Length => _film?.Seconds ?? 0;
    public int FrameCount => _film?.FrameCount ?? 0;
    public double FramesPerSecond => _film?.FramesPerSecond ?? 0;

    /// <summary>
    /// Without a film a new time is dropped, not kept for later.
    /// </summary>
    public double Seconds
    {
        get => _seconds;
        set
        {
            if (_film == null)
                return;
            _seconds = Math.Clamp(value, 0, _film.Seconds);
            _isSeeking = true;
            if (Source is { } source)
                source.Seconds = _seconds;
        }
    }

    /// <summary>
    /// At 25 frames per second, frame 10 seeks to 10.5 / 25 = 0.42 s, which FrameAt turns back into
    /// 10.
    /// </summary>
    public int Frame
    {
        get => FrameAt(_seconds);
        // The middle of a picture is surely within it.
        set => Seconds = _film == null ? 0 : (value + 0.5) / _film.FramesPerSecond;
    }

    private SoundSource? Source => SoundSource.Exists() ? SoundSource : _ownSource;

    /// <summary>
    /// Opens the film, which takes a while when it comes from far; <see cref="Prepared"/> or <see cref="Failed"/> follows.
    /// </summary>
    public void Prepare()
    {
        Close();
        _closing = new();
        _opening = VideoAddress.Open(Address, _closing.Token);
    }

    /// <summary>Plays on from where it is; prepares first if need be.</summary>
    public void Play()
    {
        if (_film == null && _opening == null)
            Prepare();
        // Has to follow Prepare, whose Close clears the wish.
        _wantsToPlay = true;
        if (_film == null)
            return;
        // At the end, playing starts over from the first picture.
        if (_seconds >= _film.Seconds)
            Seconds = 0;
        Source?.Play();
    }

    public void Pause()
    {
        _wantsToPlay = false;
        Source?.Pause();
    }

    public void Rewind() => Seconds = 0;

    /// <summary>Ends and lets go of the film; it has to be prepared again.</summary>
    public void Stop() => Close();

    protected internal override void OnEnabled()
    {
        if (AutoPlay)
            Play();
    }

    protected internal override void Update()
    {
        if (_opening is { IsCompleted: true })
            Open(_opening);
        if (_film == null || !_wantsToPlay && !_isSeeking)
            return;

        if (_wantsToPlay)
            Lifecycle.Current.TellOfUse();
        // Sound leads, so that pictures keep step with it. During a seek the time stands still
        // until the sought picture is shown.
        if (_wantsToPlay && !_isSeeking)
            _seconds = Source is { IsPlaying: true } source ? source.Seconds : _seconds + App.Current.Clock.DeltaSeconds;
        // After a failure Show has already closed the film, so nothing below may touch it.
        if (!Show(FrameAt(_seconds)))
            return;

        if (_isSeeking)
        {
            _isSeeking = false;
            SeekCompleted.Invoke();
        }
        else if (_seconds >= _film.Seconds)
        {
            ReachEnd();
        }
    }

    protected internal override void OnDisabled() => Close();

    /// <summary>
    /// The small addition makes up for rounding: 0.29 s at 100 frames per second gives
    /// 28.999999999999996, which would be cut to 28. The clamp keeps the very end on the last
    /// frame.
    /// </summary>
    private int FrameAt(double seconds) =>
        _film == null ? 0 : Math.Clamp((int)(seconds * _film.FramesPerSecond + 1e-6), 0, _film.FrameCount - 1);

    private void Open(Task<VideoFile> opened)
    {
        _opening = null;
        try
        {
            // The task is complete, so this does not wait; it rethrows the task's own exception,
            // unwrapped, for the filter below.
            _film = opened.GetAwaiter().GetResult();
            _frames = new(_film);
            if (_film.Sound.Length > 0)
            {
                if (!SoundSource.Exists())
                    _ownSource ??= Find<SoundSource>() ?? Node.Add<SoundSource>();
                Source!.Sound = Sound.Read(new(Sound.Kind, Path.GetFileNameWithoutExtension(Address), Address, _film.Sound));
            }
        }
        catch (Exception exception) when (exception is InvalidDataException or IOException or UnauthorizedAccessException
            or OperationCanceledException)
        {
            Fail(exception.Message);
            return;
        }

        // A texture of the right size is used again, also for the next film.
        if (Texture?.Width != _film.Width || Texture.Height != _film.Height)
        {
            Texture = Texture.Create(_film.Width, _film.Height);
            Texture.HasSmallCopies = false;
        }

        if (Image.Exists())
            Image.Texture = Texture;
        _seconds = 0;
        // The first picture is in the texture before anyone hears of Prepared.
        if (!Show(0))
            return;
        Prepared.Invoke();
        if (_wantsToPlay)
            Source?.Play();
    }

    private bool Show(int frame)
    {
        frame = _film!.FirstSame(frame);
        if (frame == _shownFrame)
            return true;
        try
        {
            Texture!.SetPixels(_frames!.Unpack(frame));
            _shownFrame = frame;
            return true;
        }
        catch (Exception exception) when (exception is InvalidDataException or IOException)
        {
            Fail(exception.Message);
            return false;
        }
    }

    /// <summary>
    /// Clearing the seek keeps a loop from raising SeekCompleted. Ended comes last, so what a
    /// listener does, such as calling Play, is not overwritten here.
    /// </summary>
    private void ReachEnd()
    {
        _wantsToPlay = Loops;
        if (Loops)
        {
            Source?.Stop();
            Seconds = 0;
            _isSeeking = false;
            Source?.Play();
        }

        Ended.Invoke();
    }

    private void Fail(string message)
    {
        Log.Warning($"{this} cannot play '{Address}': {message}");
        // Closing before the event lets a listener prepare another film at once.
        Close();
        Failed.Invoke(message);
    }

    private void Close()
    {
        _closing.Cancel();
        // An opening that succeeds despite the cancelling has no taker any more, so its film is
        // disposed of on arrival.
        _opening?.ContinueWith(static opened => opened.Result.Dispose(), TaskContinuationOptions.OnlyOnRanToCompletion);
        _opening = null;
        _frames?.Dispose();
        _frames = null;
        _film?.Dispose();
        _film = null;
        _wantsToPlay = false;
        _isSeeking = false;
        _seconds = 0;
        _shownFrame = -1;
        Source?.Stop();
    }
}
