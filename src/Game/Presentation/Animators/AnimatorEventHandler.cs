using Pelmora.Engine.Animation;

namespace Pelmora.Presentation.Animators;

/// <summary>
/// Calls the <see cref="AnimationEventHandler"/> beside the animator when a state begins, ends, or has come to a part of its
/// loop. The events count from 1; 0 is none.
/// </summary>
public sealed class AnimatorEventHandler : StateBehaviour
{
    private int _previousLoop;
    private bool _firedPercEvent;

    public int OnEnterAnimEventIndex { get; set; }
    public int OnExitAnimEventIndex { get; set; }
    public int OnUpdateAnimEventIndex { get; set; }

    /// <summary>How much of a loop has passed when it comes, in hundredths. At 0 and 100 it never comes.</summary>
    public float OnUpdateAnimEventPerc { get; set; }

    protected override void OnStateEnter(Animator animator, StateInfo state, int layer)
    {
        (_previousLoop, _firedPercEvent) = (-1, false);
        TriggerEvent(animator, OnEnterAnimEventIndex);
    }

    protected override void OnStateUpdate(Animator animator, StateInfo state, int layer)
    {
        var loop = (int)state.NormalizedTime;
        if (loop > _previousLoop)
            (_previousLoop, _firedPercEvent) = (loop, false);
        if (_firedPercEvent || OnUpdateAnimEventPerc is <= 0 or >= 100
            || state.NormalizedTime % 1 < OnUpdateAnimEventPerc * 0.01f)
            return;
        _firedPercEvent = true;
        TriggerEvent(animator, OnUpdateAnimEventIndex);
    }

    protected override void OnStateExit(Animator animator, StateInfo state, int layer) =>
        TriggerEvent(animator, OnExitAnimEventIndex);

    private static void TriggerEvent(Animator animator, int index)
    {
        var handler = animator.Node.Find<AnimationEventHandler>();
        var happened = index switch
        {
            1 => handler?.OnEvent,
            2 => handler?.OnEvent2,
            3 => handler?.OnEvent3,
            4 => handler?.OnEvent4,
            _ => null,
        };
        happened?.Invoke();
    }
}
