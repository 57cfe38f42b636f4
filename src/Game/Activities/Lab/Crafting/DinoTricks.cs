using Pelmora.Engine.Animation;

namespace Pelmora.Activities.Lab.Crafting;

/// <summary>What the dinosaur does now and then. Each kind of legs knows tricks of its own, which take turns.</summary>
internal sealed class DinoTricks
{
    public const int UmbrellaTail = 3;
    private const int ShortLegs = 2;
    private const int TailAnimator = 4;

    private readonly int[] _idleBreakCounters = new int[4];

    /// <summary>The trigger of the next trick; none when these legs know none.</summary>
    /// <param name="tricks">for each kind of legs</param>
    public string? Next(IReadOnlyList<string>[] tricks, int legs, int tail, IReadOnlyList<Animator> animators)
    {
        if (tricks.ElementAtOrDefault(legs) is not { Count: > 0 } triggers)
            return null;
        if (legs == ShortLegs)
            animators[TailAnimator].SetBool("UmbrellaTail", tail == UmbrellaTail);
        var turn = _idleBreakCounters[legs];
        _idleBreakCounters[legs] = (turn + 1) % triggers.Count;
        return triggers[turn];
    }
}
