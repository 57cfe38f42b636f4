/*
 * Runs one layer of a state machine: the current state, an optional next one and the fade between
 * them. Advance moves the times on, ends or begins changes, tells the behaviours and makes the
 * clips' calls; LayOver then mixes the clips of both states into the numbers. Each change goes
 * through Start, which enters the new state, and Arrive, which leaves the old one, whether it
 * comes from a transition, Play or CrossFade. Times of states count in loops, not seconds, so 2.25
 * is a quarter into the third round.
 */
namespace Pelmora.Engine.Animation;

/// <summary>Where an animator is in one layer of its machine.</summary>
internal sealed class LayerRun
{
    private readonly Animator _animator;
    private readonly int _number;
    private readonly Mixture _mixture;

    /// <summary>How things stood when a change was overtaken by the next one.</summary>
    private readonly Mixture _frozen;
    private readonly Dictionary<State, StateBehaviour[]> _behaviours = [];
    private State _state;
    private State? _next;
    private float _time;
    private float _nextTime;
    /// <summary>
    /// The share of the change that has passed, from 0 to 1, before easing.
    /// </summary>
    private float _fade;
    private float _fadeSeconds;
    /// <summary>
    /// While set, _frozen stands in for the current state in the mixture.
    /// </summary>
    private bool _isFrozen;

    /// <summary>Clips have made their calls up to this moment.</summary>
    private float _calledUntil = -1e-6f;
    private float _nextCalledUntil;
    /// <summary>
    /// The first state is entered by the first Advance, not by the constructor, unless Play or
    /// CrossFade comes earlier.
    /// </summary>
    private bool _hasEntered;

    public LayerRun(Animator animator, Layer layer, int number, Rig rig)
    {
        (_animator, Layer, _number) = (animator, layer, number);
        (_mixture, _frozen) = (new(rig), new(rig));
        _state = layer.First;
        Weight = layer.Weight;
        foreach (var state in layer.States)
            _behaviours[state] = [.. state.Behaviours.Select(behaviour => behaviour.Make())];
    }

    public Layer Layer { get; }
    public float Weight { get; set; }

    public StateInfo Current => InfoOf(_state, _time);

    /// <summary>The state that a change leads to; without a change the current one.</summary>
    public StateInfo Next => _next == null ? Current : InfoOf(_next, _nextTime);
    public bool IsChanging => _next != null;

    /// <summary>Whether the change came from no state in particular, or was asked for by code.</summary>
    public bool IsFromAny { get; private set; }

    /// <summary>The clip of the current state that is to be seen most.</summary>
    public Clip? CurrentClip
    {
        get
        {
            // Starting below 0 lets even a clip with no share win if there is no better one; on a
            // tie the earlier clip stays. Null means that the state has no clips.
            var (best, most) = (default(Clip), -1f);
            for (var i = 0; i < _state.Clips.Length; i++)
            {
                if (ShareOf(_state, i) is var share && share > most)
                    (best, most) = (_state.Clips[i].Clip, share);
            }

            return best;
        }
    }

    /// <param name="time">none leaves a state alone that is on already</param>
    public void Play(State state, float? time)
    {
        // A state that is on already is only moved in time, without exit or enter. The last call
        // moment moves along, just short of the new time, so that a call exactly there is made.
        if (_hasEntered && _next == null && state == _state)
        {
            if (time is { } moment)
                (_time, _calledUntil) = (moment, moment - 1e-6f);
            return;
        }

        Start(state, time ?? 0, 0, true);
        Arrive();
    }

    public void CrossFade(State state, float seconds, float time)
    {
        Start(state, time, seconds, true);
        // A change without length must end here, since Advance divides by its seconds.
        if (seconds <= 0)
            Arrive();
    }

    public void Advance(float seconds)
    {
        if (!_hasEntered)
            Enter(_state, _time);
        _time += seconds * RateOf(_state);
        if (_next != null)
        {
            _nextTime += seconds * RateOf(_next);
            _fade += seconds / _fadeSeconds;
            if (_fade >= 1)
                Arrive();
        }

        // Asked after a possible arrival, so a change that has just ended can be followed by
        // another in the same step. Transitions do not interrupt a running change; only Play and
        // CrossFade do.
        if (_next == null)
            FindTransition();
        Tell(_state, _time, static (behaviour, animator, state, layer) => behaviour.OnStateUpdate(animator, state, layer));
        if (_next != null)
            Tell(_next, _nextTime, static (behaviour, animator, state, layer) => behaviour.OnStateUpdate(animator, state, layer));
        Tell(_state, _time, static (behaviour, animator, state, layer) => behaviour.OnStateMove(animator, state, layer));
        Call();
    }

    public void Correct() =>
        Tell(_state, _time, static (behaviour, animator, state, layer) => behaviour.OnStateIK(animator, state, layer));

    public void LayOver(Span<float> numbers)
    {
        Mix();
        _mixture.LayOver(numbers, Weight, Layer.IsAdded);
    }

    private void Mix()
    {
        _mixture.Clear();
        // A quarter of the way the eased fade is 0.25 * 0.25 * 2.5, about 0.16, so the old side
        // still weighs 0.84. The two weights add up to 1.
        var fade = _next == null ? 0 : Ease.Smooth.At(Math.Clamp(_fade, 0, 1));
        if (_isFrozen)
            _mixture.Add(_frozen, 1 - fade);
        else
            Add(_state, _time, 1 - fade);
        if (_next != null)
            Add(_next, _nextTime, fade);
    }

    private void Add(State state, float time, float weight)
    {
        for (var i = 0; i < state.Clips.Length; i++)
        {
            var clip = state.Clips[i].Clip;
            // Clips of different lengths are shown at the same share of their round, which keeps
            // mixed clips in step.
            var share = clip.Loops ? time - MathF.Floor(time) : Math.Clamp(time, 0, 1);
            _mixture.Add(clip, share * clip.Length, weight * ShareOf(state, i));
        }
    }

    /// <summary>Between two clips the parameter decides, beyond them the nearest plays alone.</summary>
    private float ShareOf(State state, int clip)
    {
        // Needs the clips in rising order of At. With clips at 0, 1 and 3 and a value of 2, the
        // shares are 0, (3 - 2) / 2 = 0.5 and (2 - 1) / 2 = 0.5. Without a parameter the first
        // clip plays alone.
        if (state.MixBy.Length == 0)
            return clip == 0 ? 1 : 0;
        var value = _animator.GetFloat(state.MixBy);
        var clips = state.Clips;
        if (value <= clips[clip].At)
            return clip == 0 ? 1 : Math.Clamp((value - clips[clip - 1].At) / (clips[clip].At - clips[clip - 1].At), 0, 1);
        return clip == clips.Length - 1
            ? 1
            : Math.Clamp((clips[clip + 1].At - value) / (clips[clip + 1].At - clips[clip].At), 0, 1);
    }

    /// <summary>Loops for each second.</summary>
    private float RateOf(State state)
    {
        // The length is weighted by the shares: half of a 1-second and half of a 2-second clip
        // make 1.5 seconds, or about 0.67 loops a second at speed 1. A state whose clips give no
        // length uses its own.
        var length = 0f;
        for (var i = 0; i < state.Clips.Length; i++)
            length += state.Clips[i].Clip.Length * ShareOf(state, i);
        var speed = state.Speed * (state.SpeedBy.Length > 0 ? _animator.GetFloat(state.SpeedBy) : 1);
        return speed / (length > 0 ? length : state.Length);
    }

    private void FindTransition()
    {
        // Transitions from any state go before the state's own, and the first that can be taken
        // wins, so their order is their priority.
        foreach (var transition in Layer.FromAny)
        {
            if (Take(transition, true))
                return;
        }

        foreach (var transition in _state.Transitions)
        {
            if (Take(transition, false))
                return;
        }
    }

    private bool Take(Transition transition, bool isFromAny)
    {
        if (_time < transition.After || !_animator.Meets(transition.Conditions)
            || Layer.Find(StateMachine.IdOf(transition.State)) is not { } state
            || isFromAny && state == _state && !transition.IntoItself)
            return false;
        // Triggers are used up only once nothing can refuse the transition; a refused one leaves
        // them for others.
        _animator.UseTriggers(transition.Conditions);
        Start(state, transition.From, transition.FadeSeconds, isFromAny);
        if (transition.FadeSeconds <= 0)
            Arrive();
        return true;
    }

    private void Start(State state, float time, float seconds, bool isFromAny)
    {
        if (_next != null)
        {
            // Overtaken: what can be seen now melts into the new state.
            Mix();
            // Cleared only after Mix, which may still have drawn on the old frozen picture.
            _frozen.Clear();
            _frozen.Add(_mixture, 1);
            // Makes the overtaken state the current one and clears _isFrozen, which is why the
            // flag is set afterwards.
            Leave();
            _isFrozen = true;
        }

        (_next, _nextTime, _nextCalledUntil) = (state, time, time - 1e-6f);
        (_fade, _fadeSeconds, IsFromAny) = (0, seconds, isFromAny);
        // Comes last, so that behaviours entering already see the new state as Next and may begin
        // another change themselves.
        Enter(state, time);
    }

    /// <summary>The change is over.</summary>
    private void Arrive()
    {
        // A behaviour that was told to enter may have played something else, which has arrived
        // already.
        if (_next == null)
            return;
        Leave();
        IsFromAny = false;
    }

    private void Leave()
    {
        // Remembered before the behaviours are told, to notice afterwards whether one of them
        // began another change, whose state must then not be overwritten.
        var (left, time, next) = (_state, _time, _next!);
        Tell(left, time, static (behaviour, animator, state, layer) => behaviour.OnStateExit(animator, state, layer));
        // A behaviour may have sent the animator elsewhere.
        if (_next != next)
            return;
        (_state, _time, _calledUntil, _next, _isFrozen) = (next, _nextTime, _nextCalledUntil, null, false);
    }

    private void Enter(State state, float time)
    {
        _hasEntered = true;
        Tell(state, time, static (behaviour, animator, info, layer) => behaviour.OnStateEnter(animator, info, layer));
    }

    private void Tell(State state, float time, Action<StateBehaviour, Animator, StateInfo, int> news)
    {
        foreach (var behaviour in _behaviours[state])
            news(behaviour, _animator, InfoOf(state, time), _number);
    }

    private void Call()
    {
        // Both ranges are noted and the marks moved on before any call is made, since a call may
        // start another state and set the marks anew.
        var (state, from) = (_state, _calledUntil);
        _calledUntil = _time;
        var (next, nextFrom) = (_next, _nextCalledUntil);
        _nextCalledUntil = _nextTime;
        if (CurrentClip is { } clip)
            _animator.Calls.Pass(clip, from, state == _state ? _time : from);
        // Only the first clip of the next state makes calls during a change, whatever the shares
        // are.
        if (next is { Clips.Length: > 0 })
            _animator.Calls.Pass(next.Clips[0].Clip, nextFrom, _nextTime);
    }

    private static StateInfo InfoOf(State state, float time) =>
        new(state.FullPathId, state.NameId, state.Name, time, state.Length, state.Loops);
}
