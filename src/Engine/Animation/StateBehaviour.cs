using Pelmora.Engine.Running;

namespace Pelmora.Engine.Animation;

/// <summary>
/// Something that a state does besides moving. Its public properties are settings of the state machine; each animator has
/// its own.
/// </summary>
public abstract class StateBehaviour
{
    /// <summary>The change into the state begins.</summary>
    protected internal virtual void OnStateEnter(Animator animator, StateInfo state, int layer) { }
    protected internal virtual void OnStateUpdate(Animator animator, StateInfo state, int layer) { }

    /// <summary>The state is left for good; the next one is already known.</summary>
    protected internal virtual void OnStateExit(Animator animator, StateInfo state, int layer) { }

    /// <summary>Each frame before the pose is taken.</summary>
    protected internal virtual void OnStateMove(Animator animator, StateInfo state, int layer) { }

    /// <summary>Each frame after the pose is taken, to correct it.</summary>
    protected internal virtual void OnStateIK(Animator animator, StateInfo state, int layer) { }
}

/// <summary>Where an animator is in one of its states.</summary>
/// <param name="NormalizedTime">loops completed, plus the share of the current one</param>
/// <param name="Length">of a loop, in seconds</param>
public readonly record struct StateInfo(int FullPathId, int NameId, string Name, float NormalizedTime, float Length, bool Loops)
{
    /// <summary>Whether this is the state of a name, or of a path.</summary>
    public bool Is(string name)
    {
        var id = StateMachine.IdOf(name);
        return id == NameId || id == FullPathId || name == Name;
    }
}

/// <summary>The state behaviours that content may name.</summary>
public sealed class StateBehaviourTypes
{
    private readonly Dictionary<string, Type> _types = [];

    public StateBehaviourTypes()
    {
        foreach (var type in App.Current.Settings.Assemblies.Prepend(typeof(App).Assembly).Distinct()
            .SelectMany(assembly => assembly.GetTypes()))
        {
            if (type.IsSubclassOf(typeof(StateBehaviour)) && !type.IsAbstract)
                _types.TryAdd(type.Name, type);
        }
    }

    public Type? Find(string name) => _types.GetValueOrDefault(name);
}
