namespace Pelmora.Frame.States;

public delegate void StateFunc();

/// <summary>
/// Named states with steps on entering and leaving. A change runs the old state's exit and the new state's enter at once;
/// setting the current state again is a change like any other.
/// </summary>
public abstract class StateMachine<TState>(string name, TState none) where TState : notnull
{
    private readonly Dictionary<TState, State> _states = [];
    private readonly TState _none = none;
    private State? _current;
    private bool _hasBegun;

    public string Name { get; } = name;

    /// <summary>The state left by the last change.</summary>
    public TState LastState { get; private set; } = none;
    public TState CurrentState => _current == null ? _none : _current.Name;

    public void CreateStates(IEnumerable<TState> names)
    {
        foreach (var name in names)
            CreateState(name);
    }

    /// <summary>None when the name is taken.</summary>
    public virtual State? CreateState(TState name)
    {
        var state = new State(name);
        if (_states.TryAdd(name, state))
            return state;
        Refuse(name);
        return null;
    }

    public State GetState(TState name) => _states[name];

    public void Begin(TState first)
    {
        _hasBegun = true;
        SetState(first);
    }

    public void SetState(TState target)
    {
        if (!_hasBegun)
            Log.Warning($"{Name}: You must call Begin() first.");
        if (!_states.TryGetValue(target, out var next))
        {
            Log.Warning($"You are attempting to set an invalid state: {target}");
            return;
        }

        _current?.OnExit?.Invoke();
        // The exit step may itself have changed the state.
        if (_current != null)
        {
            _current.ProcessLinkTo(target);
            LastState = _current.Name;
        }

        _current = next;
        next.OnEnter?.Invoke();
    }

    public bool Is(TState name) => _current != null && EqualityComparer<TState>.Default.Equals(_current.Name, name);

    private protected static void Refuse(TState name) => Log.Message($"Error creating State {name}: must have a unique name.");

    public sealed class State(TState name)
    {
        private readonly Dictionary<TState, StateFunc> _links = [];

        public TState Name { get; } = name;
        public StateFunc? OnEnter { get; set; }
        public StateFunc? OnExit { get; set; }

        /// <summary>Adds a step for the way from this state to another; each way has at most one.</summary>
        public void AddLinkTo(TState target, StateFunc? step)
        {
            if (step == null || !_links.TryAdd(target, step))
                Log.Message("Add StateLink Error");
        }

        public void ProcessLinkTo(TState target)
        {
            if (_links.TryGetValue(target, out var step))
                step();
        }
    }
}

/// <summary>A state machine over the values of an enumeration.</summary>
public sealed class EnumStates<T>(string name) : StateMachine<T>(name, default) where T : struct, Enum;

/// <summary>A state machine over texts.</summary>
public sealed class SimpleStates(string name) : StateMachine<string>(name, "")
{
    public override State? CreateState(string name)
    {
        if (name.Length > 0)
            return base.CreateState(name);
        Refuse(name);
        return null;
    }

    public bool Is(IReadOnlyList<string> names) => names.Any(Is);
}
