namespace Pelmora.World.Characters.Brains;

/// <summary>Something that a pet could do next, and how much it would like to.</summary>
public readonly record struct ActionDecision(
    CharacterAction Action, ActionTarget? Target, float Score) : IComparable<ActionDecision>
{
    public int CompareTo(ActionDecision other) => Score.CompareTo(other.Score);
}

/// <summary>Is told what a brain has chosen.</summary>
public interface IBrainDebugger
{
    /// <param name="candidates">from the worst to the best; they hold only until the next choice</param>
    void LogChoice(ActionDecision chosen, IReadOnlyList<ActionDecision> candidates);
}
