namespace Pelmora.Frame.Tweens;

public static partial class KivTween
{
    /// <summary>Plays its clips one after another, once or in a loop. Time that one clip leaves over goes to the next.</summary>
    public sealed partial class Track
    {
        private readonly Set _set;
        private readonly List<KivTweenClip> _clips = [];
        private Action? _endAction;
        private int _active;
        private int _loops;
        private int _playCount;
        private int _starts;

        internal Track(Set set, int index) => (_set, Index) = (set, index);

        public int Index { get; }

        /// <summary>The tag of its set.</summary>
        public string MySet => _set.Tag;
        public bool Complete { get; private set; }
        internal bool IsKilled { get; private set; }
        public IReadOnlyList<KivTweenClip> Clips => _clips;

        /// <summary>One pass, in seconds.</summary>
        public float Length { get; private set; }

        /// <summary>The time played in this pass.</summary>
        public float CurrentTime { get; private set; }

        /// <summary>Adds this many passes to the first one; without a number the track never ends by itself.</summary>
        public Track Loop(int count = -1)
        {
            _loops = count;
            return this;
        }

        public Track SetEndAction(Action? endAction)
        {
            _endAction = endAction;
            return this;
        }

        /// <summary>Plays the whole set. Here the number given to <see cref="Loop"/> counts all passes of this track.</summary>
        public void Play(float timeScale = 1)
        {
            _set.Play(timeScale);
            _playCount = 1;
        }

        public void Kill()
        {
            _endAction = null;
            IsKilled |= !Complete;
            Complete = true;
        }

        /// <summary>Counts the time of a clip towards its length, without playing it.</summary>
        public void Register(KivTweenClip clip) => Length += clip.Length;

        internal void Start()
        {
            _starts++;
            (_active, _playCount, CurrentTime, IsKilled) = (0, 0, 0, false);
            Complete = _clips.Count == 0;
            if (Complete)
                _endAction?.Invoke();
            else
                _clips[0].Start();
        }

        internal void Update(float seconds)
        {
            var secondsAtPassStart = float.NaN;
            while (!Complete)
            {
                CurrentTime += seconds;
                var start = _starts;
                // What a clip runs at its end may have killed this track or played it anew.
                if (!_clips[_active].Update(seconds, out var left) || Complete || start != _starts)
                    return;

                if (++_active == _clips.Count)
                {
                    if (_loops == 0 || _loops == _playCount)
                    {
                        Complete = true;
                        _endAction?.Invoke();
                        return;
                    }

                    (_active, CurrentTime) = (0, 0);
                    _playCount++;
                    // A pass that takes no time would go round for ever within this frame.
                    if (left == secondsAtPassStart)
                        left = float.NaN;
                    secondsAtPassStart = left;
                }

                _clips[_active].Start();
                if (float.IsNaN(left))
                    return;
                seconds = left;
            }
        }

        private T Append<T>(T clip) where T : KivTweenClip
        {
            _clips.Add(clip);
            clip.SetTag = MySet;
            Register(clip);
            return clip;
        }
    }
}
