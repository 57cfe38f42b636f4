using Pelmora.Engine.Content;

namespace Pelmora.Engine.Animation;

public enum ParameterType
{
    Float,
    Int,
    Bool,

    /// <summary>Set until a transition has used it.</summary>
    Trigger,
}

/// <summary>A named value that transitions look at, with what it is at first.</summary>
public sealed record AnimatorParameter(string Name, ParameterType Type, float Value);

/// <summary>What one condition of a transition asks: "Speed above 0.5", "Dance is 2", "not Moving" or "Jump".</summary>
internal readonly record struct Condition(string Parameter, char Test, float Value);

/// <summary>A way into a state, taken as soon as all conditions hold.</summary>
/// <param name="After">loops of the present state that must have passed; less than 0 for none</param>
/// <param name="FadeSeconds">for the change from one movement to the other</param>
/// <param name="From">where in the new state it begins, 0 to 1</param>
/// <param name="IntoItself">Whether it may begin the state anew that it leads to.</param>
internal sealed record Transition(string State, Condition[] Conditions, float After, float FadeSeconds,
    float From, bool IntoItself);

/// <summary>A clip of a state, and the value of the state's parameter at which it plays alone.</summary>
internal readonly record struct StateClip(Clip Clip, float At);

/// <summary>A behaviour that a state brings along, each animator with one of its own.</summary>
internal sealed record StateBehaviourContent(Func<StateBehaviour> Make);

/// <summary>One of the things that somebody can be doing.</summary>
internal sealed class State
{
    public required string Name { get; init; }
    public required int NameId { get; init; }
    public required int FullPathId { get; init; }
    public required StateClip[] Clips { get; init; }
    public required Transition[] Transitions { get; init; }
    public required StateBehaviourContent[] Behaviours { get; init; }
    public float Speed { get; init; } = 1;

    /// <summary>The parameter that the speed is multiplied with; empty for none.</summary>
    public string SpeedBy { get; init; } = "";

    /// <summary>The parameter that mixes the clips; empty for none.</summary>
    public string MixBy { get; init; } = "";

    /// <summary>A state without clips still takes a second for each loop.</summary>
    public float Length => Clips.Length > 0 ? Clips[0].Clip.Length : 1;
    public bool Loops => Clips.Length > 0 && Clips[0].Clip.Loops;
}

/// <summary>States that exclude each other. Later layers lie over earlier ones.</summary>
internal sealed class Layer(string name, float weight, bool isAdded, State[] states, Transition[] fromAny)
{
    private readonly Dictionary<int, State> _states = [];

    public string Name => name;
    public float Weight => weight;
    public bool IsAdded => isAdded;
    public State First => states[0];
    public Transition[] FromAny => fromAny;
    public IReadOnlyList<State> States => states;

    /// <summary>By the id of its full path, of its path within the layer, or of its name alone.</summary>
    public State? Find(int id)
    {
        if (_states.Count == 0)
        {
            foreach (var state in states)
                _states.TryAdd(state.FullPathId, state);
            foreach (var state in states)
            {
                _states.TryAdd(StateMachine.IdOf(state.Name), state);
                _states.TryAdd(state.NameId, state);
            }
        }

        return _states.GetValueOrDefault(id);
    }
}

/// <summary>What somebody can be doing, and when one thing follows another.</summary>
public sealed class StateMachine : IAsset<StateMachine>
{
    internal StateMachine(string name, IReadOnlyList<AnimatorParameter> parameters, IReadOnlyList<Layer> layers,
        IReadOnlyList<Clip> clips) =>
        (Name, Parameters, Layers, Clips) = (name, parameters, layers, clips);

    public static string Kind => "machine";

    public string Name { get; }
    public IReadOnlyList<AnimatorParameter> Parameters { get; }

    /// <summary>All that its states can play.</summary>
    public IReadOnlyList<Clip> Clips { get; }
    internal IReadOnlyList<Layer> Layers { get; }

    /// <summary>One of each behaviour, as the file has written it.</summary>
    internal WrittenSettings Behaviours { get; } = new();

    public static StateMachine Read(AssetFile file) =>
        new StateMachineReader(file).Read(file.ReadXml());

    /// <summary>The number that stands for a state's name or path, the same in every machine.</summary>
    public static int IdOf(string path)
    {
        var id = 2166136261u;
        foreach (var letter in path)
            id = (id ^ letter) * 16777619;
        return (int)id;
    }
}
