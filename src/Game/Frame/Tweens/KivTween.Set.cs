namespace Pelmora.Frame.Tweens;

public static partial class KivTween
{
    /// <summary>Tracks that play side by side. It ends when all are complete, and may be played again after that.</summary>
    public sealed class Set : IOwned
    {
        private readonly List<Track> _tracks = [];
        private readonly List<Action> _startActions = [];
        private readonly List<Action> _endActions = [];
        private Ownership? _ownership;
        private float _timeScale = 1;
        private float _delay;
        private double _delayed;

        internal Set(string tag) => Tag = tag;

        public string Tag { get; }
        public bool Active { get; private set; }

        /// <summary>Plays it and ends it, if it is not left to itself.</summary>
        internal Component? Owner { get; private set; }

        /// <summary>In the order in which they were added, which is also the order in which they are stepped.</summary>
        public IReadOnlyList<Track> Tracks => _tracks;
        public int TrackCount => _tracks.Count;

        /// <summary>One pass of the longest track, in seconds.</summary>
        public float Length => _tracks.Count == 0 ? 0 : _tracks.Max(track => track.Length);

        public Track AddTrack(int index) => Track(index)!;

        /// <summary>The track of that number, made when there is none yet and that is wanted.</summary>
        public Track? Track(int index, bool createIfNotFound = true)
        {
            foreach (var track in _tracks)
            {
                if (track.Index == index)
                    return track;
            }

            if (!createIfNotFound)
                return null;
            var added = new Track(this, index);
            _tracks.Add(added);
            return added;
        }

        public void SetTimeScale(float scale) => _timeScale = scale;

        /// <summary>Adds an action for when the set has ended; it is forgotten once it has run.</summary>
        public void SetEndAction(Action? end)
        {
            if (end != null)
                _endActions.Add(end);
        }

        public void SetStartAction(Action? start)
        {
            if (start != null)
                _startActions.Add(start);
        }

        /// <summary>Holds the tracks back after the start. First values are taken, and first clips begun, before that.</summary>
        public void SetDelay(float delay)
        {
            if (delay != 0 && Active)
            {
                Log.Warning("You canot set a delay once the TweenSet has started playing");
                delay = 0;
            }

            (_delay, _delayed) = (delay, 0);
        }

        public void Play(float timeScale)
        {
            SetTimeScale(timeScale);
            Play();
        }

        /// <summary>Plays all tracks from their first clip, also after a pause.</summary>
        public void Play()
        {
            if (Active)
            {
                Log.Warning("This Tween Comp is already Active and cannot be played again.");
                return;
            }

            if (_tracks.Count == 0)
            {
                Log.Warning("You cannot play this Comp because it does not contain any tracks.");
                return;
            }

            RunAll(_startActions);
            Driver.Add(this);
            Active = true;
            for (var i = 0; i < _tracks.Count; i++)
                _tracks[i].Start();
            if (Active)
                _ownership?.Hold(this);
        }

        public void Pause() => Active = false;

        /// <summary>Ends the set where it is, without any end action.</summary>
        public void Kill()
        {
            _endActions.Clear();
            Stop();
        }

        /// <summary>Ends the set where it is and runs its own end actions, but not those of its tracks and clips.</summary>
        public void ForceEnd()
        {
            Stop();
            RunAll(_endActions);
        }

        /// <summary>Shows the playing set at this height above the lower edge of the screen.</summary>
        public void Visualize(float height) => KivTweenVisualizer.Display(this, height);

        void IOwned.End() => Kill();

        internal Set EndWith(Component owner)
        {
            (Owner, _ownership) = (owner, owner.Ownership);
            if (Active)
                _ownership.Hold(this);
            return this;
        }

        internal void Update(float seconds)
        {
            if (!Active)
                return;

            seconds *= _timeScale;
            if (_delay != 0)
            {
                _delayed += seconds;
                if (_delayed < _delay)
                    return;
                _delay = 0;
            }

            // A track that is added by one of these joins in from the next step.
            var count = _tracks.Count;
            var hasOneArrived = false;
            for (var i = 0; i < count; i++)
            {
                if (_tracks[i].Complete)
                    continue;
                _tracks[i].Update(seconds);
                hasOneArrived |= _tracks[i] is { Complete: true, IsKilled: false };
            }

            if (!Active || !_tracks.TrueForAll(static track => track.Complete))
                return;
            // Its last track was killed, so the set has not come to its end either.
            if (!hasOneArrived && _tracks.Exists(static track => track.IsKilled))
                _endActions.Clear();
            Active = false;
            Leave();
            RunAll(_endActions);
        }

        private void Stop()
        {
            Active = false;
            for (var i = 0; i < _tracks.Count; i++)
                _tracks[i].Kill();
            Leave();
        }

        private void Leave()
        {
            Driver.Remove(this);
            _ownership?.Release(this);
        }

        private static void RunAll(List<Action> actions)
        {
            // Each is taken out first: it may add others, or end this very set again.
            while (actions.Count > 0)
            {
                var action = actions[0];
                actions.RemoveAt(0);
                action();
            }
        }
    }
}
