using Pelmora.Engine.Content;

namespace Pelmora.Engine.Animation;

/// <summary>A state of an animator, in any of its layers.</summary>
/// <param name="of">the setting that leads to the animator; without one, that on or below the component's own node</param>
public sealed class NamesStateAttribute(string of = "") : NamesAttribute
{
    public override string? FaultOf(string name, NameUse use) =>
        use.Find<Animator>(of)?.Machine is { } machine && machine.Layers.All(layer => layer.Find(StateMachine.IdOf(name)) == null)
            ? $"{machine.Name} has no state '{name}'"
            : null;
}

/// <summary>A parameter of an animator; in a state behaviour, one of its own machine.</summary>
/// <param name="of"><inheritdoc cref="NamesStateAttribute" path="/param"/></param>
public sealed class NamesParameterAttribute(string of = "") : NamesAttribute
{
    public override string? FaultOf(string name, NameUse use) =>
        (use.Find<StateMachine>(of) ?? use.Find<Animator>(of)?.Machine) is { } machine
        && machine.Parameters.All(parameter => parameter.Name != name)
            ? $"{machine.Name} has no parameter '{name}'"
            : null;
}

/// <summary>A movement of a clip player or a flat skeleton.</summary>
/// <param name="of">the setting that leads to it; without one, that on or below the component's own node</param>
public sealed class NamesClipAttribute(string of = "") : NamesAttribute
{
    public override string? FaultOf(string name, NameUse use) =>
        use.Find<IPlaysClips>(of)?.Repertoire is var (source, clips) && clips.All(clip => clip.Name != name)
            ? $"{source} has no clip '{name}'"
            : null;
}

/// <summary>A component that plays clips by their names.</summary>
internal interface IPlaysClips
{
    /// <summary>None until it has been given clips.</summary>
    (string Name, IReadOnlyList<Clip> Clips)? Repertoire { get; }
}
