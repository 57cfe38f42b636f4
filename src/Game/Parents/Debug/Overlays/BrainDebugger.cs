using System.Globalization;

namespace Pelmora.Parents.Debug.Overlays;

/// <summary>Puts into words what the pet beside it thinks. A brain works without one.</summary>
public sealed class BrainDebugger : Component, IBrainDebugger
{
    private CharacterBrain? _brain;

    /// <summary>
    /// Every pet decides all the time, so words are made only for whoever asks with <see cref="DecisionString"/>.
    /// </summary>
    public void LogChoice(ActionDecision chosen, IReadOnlyList<ActionDecision> candidates) { }

    public static string DecisionString(ActionDecision decision) => string.Create(
        CultureInfo.InvariantCulture,
        $"Decision: {decision.Action.GetType().Name}, Target: {decision.Target}, Score: {decision.Score}");

    public string GetTraitInfo(TraitType trait) =>
        _brain == null ? "<null>" : string.Create(CultureInfo.InvariantCulture, $"{trait} = {_brain.GetTraitValue(trait)}");

    protected override void OnStart() => _brain = Find<CharacterBrain>();
}
