namespace Pelmora.Engine.Audio;

/// <summary>
/// One sound being mixed. The game sets its volume and pitch at any time, the mixing thread reads them; whose turn it is to
/// change the rest is told by the state, so neither ever waits for the other.
/// </summary>
internal sealed class Voice
{
    public const int BlockFrames = 256;
    private const float FastestRate = 4;
    // As long as a game step, so that a fade set once a step runs without stairs.
    private const int FadeFrames = 800;
    private const int StopFrames = BlockFrames;
    // Between two samples the curve also needs the one before and the one after.
    private const int WindowFrames = 4;

    private readonly float[] _read = new float[(int)(BlockFrames * FastestRate + WindowFrames + 1) * 2];
    private readonly float[] _output = new float[BlockFrames];
    private Sound _sound = null!;
    private SoundReader? _reader;
    private Fade _left;
    private Fade _right;
    private double _position;
    private double _betweenFrames;
    private bool _isWindowFilled;
    private bool _hasBegun;
    private volatile bool _isWatched;
    private volatile bool _loops;
    private volatile State _state;
    private volatile float _leftAim;
    private volatile float _rightAim;
    private volatile float _rate;
    private volatile bool _isStopping;

    private enum State
    {
        Free,
        Playing,
        Done,
    }

    public bool IsFree => _state == State.Free;
    public bool IsPlaying => _state == State.Playing;
    public bool IsDone => _state == State.Done;

    /// <summary>Whether it goes back at the loop's end; it may change while it plays.</summary>
    public bool Loops
    {
        set
        {
            _loops = value;
            _reader?.Loops = value;
        }
    }

    /// <summary>The source that plays it; none once it has been told to stop.</summary>
    public SoundSource? Owner { get; set; }

    /// <summary>Its own part of the source's volume.</summary>
    public float Volume { get; private set; }
    public string Name => _sound.Name;

    /// <summary>The mixer's clock at the first sample, in frames.</summary>
    public long StartsAt { get; private set; }

    /// <summary>Counts how often the voice was used, which tells one use from the next.</summary>
    public int Use { get; private set; }

    /// <summary>Whether anything of it got past its volume.</summary>
    public bool WasHeard { get; private set; }
    public double Position => Volatile.Read(ref _position);

    /// <param name="isHeard">False when nobody listens, so nothing has to be decoded yet.</param>
    public void Start(SoundSource owner, Sound sound, long frame, bool loops, float volume, long startsAt, bool isHeard)
    {
        (Owner, _sound, Volume, StartsAt, WasHeard) = (owner, sound, volume, startsAt, false);
        Use++;
        (_position, _betweenFrames, _hasBegun, _isStopping, _isWatched, _loops) = (frame, 0, false, false, false, loops);
        _reader = null;
        if (isHeard)
            Open();
        _output.AsSpan().Clear();
        owner.Tune(this);
        (_left, _right) = (new(_leftAim), new(_rightAim));
        _state = State.Playing;
    }

    public void Tune(float left, float right, float rate) =>
        (_leftAim, _rightAim, _rate) = (left, right, Math.Clamp(rate, 0, FastestRate));

    /// <summary>Fades out within a blink, without a click.</summary>
    public void Stop()
    {
        Owner = null;
        _isStopping = true;
    }

    public void Free()
    {
        (Owner, _reader) = (null, null);
        _state = State.Free;
    }

    public void Prepare(int frames) => _reader?.Prepare(frames);

    /// <summary>
    /// The newest output of the left channel, oldest first. While nobody hears the game, there is some from the second call on.
    /// </summary>
    public void CopyOutput(Span<float> samples)
    {
        _isWatched = true;
        _output.AsSpan(BlockFrames - samples.Length).CopyTo(samples);
    }

    /// <summary>Adds the next part of the sound to a block of left and right samples that begins at the clock.</summary>
    /// <param name="isHeard">Otherwise only time goes by for it, which takes a hundredth of the work.</param>
    public void Mix(Span<float> block, long clock, bool isHeard)
    {
        isHeard |= _isWatched;
        if (!isHeard)
            _reader = null;
        else if (_reader == null)
            Open();
        var wait = StartsAt - clock;
        if (wait >= block.Length / 2)
        {
            if (_isStopping)
                _state = State.Done;
            return;
        }

        if (wait > 0)
            block = block[((int)wait * 2)..];
        else if (!_hasBegun)
            StartsAt = clock;
        var frames = block.Length / 2;
        var rate = _rate;
        var end = _betweenFrames + (double)rate * frames;
        if (isHeard && !Read((int)end))
        {
            if (_isStopping)
                _state = State.Done;
            return;
        }

        _hasBegun = true;
        _left.Aim(_isStopping ? 0 : _leftAim, _isStopping ? StopFrames : FadeFrames);
        _right.Aim(_isStopping ? 0 : _rightAim, _isStopping ? StopFrames : FadeFrames);
        WasHeard |= _left.Value + _right.Value > 1e-4f;
        if (isHeard)
            AddTo(block, rate, (int)end);
        else
            (_left, _right) = (_left.After(frames), _right.After(frames));
        _betweenFrames = end - (int)end;
        Advance((double)rate * frames);
    }

    private void AddTo(Span<float> block, float rate, int framesRead)
    {
        var frames = block.Length / 2;
        _output.AsSpan(frames).CopyTo(_output);
        for (var i = 0; i < frames; i++)
        {
            var at = _betweenFrames + (double)rate * i;
            var (frame, t) = ((int)at, (float)(at - (int)at));
            var left = Between(frame * 2, t) * _left.Next();
            block[i * 2] += left;
            block[i * 2 + 1] += Between(frame * 2 + 1, t) * _right.Next();
            _output[BlockFrames - frames + i] = left;
        }

        // What the next block's first samples lean on moves to the front.
        _read.AsSpan(framesRead * 2, WindowFrames * 2).CopyTo(_read);
    }

    private void Open()
    {
        var reader = _sound.Open((long)_position, _loops);
        reader.Prepare(Sound.FramesPerSecond / 10);
        (_isWindowFilled, _reader) = (false, reader);
    }

    private bool Read(int newFrames)
    {
        if (_isWindowFilled)
            return _reader!.TryRead(_read.AsSpan(WindowFrames * 2, newFrames * 2));
        _read[0] = _read[1] = 0;
        _isWindowFilled = _reader!.TryRead(_read.AsSpan(2, (WindowFrames - 1 + newFrames) * 2));
        return _isWindowFilled;
    }

    private void Advance(double frames)
    {
        var position = _position + frames;
        if (_loops)
        {
            while (position >= _sound.LoopEndFrame)
                position -= _sound.LoopEndFrame - _sound.LoopStartFrame;
        }

        Volatile.Write(ref _position, position);
        if (position >= _sound.FrameCount || _isStopping && _left.Value == 0 && _right.Value == 0)
            _state = State.Done;
    }

    /// <summary>A smooth curve through four neighbours; exactly the second of them at 0.</summary>
    private float Between(int at, float t)
    {
        var (before, from, to, after) = (_read[at], _read[at + 2], _read[at + 4], _read[at + 6]);
        var slope = (to - before) * 0.5f;
        var bend = before - 2.5f * from + 2 * to - 0.5f * after;
        var twist = (after - before) * 0.5f + 1.5f * (from - to);
        return ((twist * t + bend) * t + slope) * t + from;
    }

    /// <summary>A volume on its way to another.</summary>
    private struct Fade(float value)
    {
        private float _aim = value;
        private float _step;
        private int _framesLeft;

        public float Value { get; private set; } = value;

        public void Aim(float aim, int frames)
        {
            if (aim == _aim)
                return;
            (_aim, _framesLeft, _step) = (aim, frames, (aim - Value) / frames);
        }

        public float Next()
        {
            if (_framesLeft > 0)
                Value = --_framesLeft == 0 ? _aim : Value + _step;
            return Value;
        }

        /// <summary>The same volume, that many frames later.</summary>
        public readonly Fade After(int frames)
        {
            var later = this;
            later._framesLeft = Math.Max(_framesLeft - frames, 0);
            later.Value = later._framesLeft == 0 ? _aim : Value + _step * frames;
            return later;
        }
    }
}
