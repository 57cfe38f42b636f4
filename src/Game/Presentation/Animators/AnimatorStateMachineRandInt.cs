/*
 * Rolls a random whole number into an animator parameter at one chosen moment of a state: each
 * callback hands its own moment to RollAt, and only the one equal to Trigger goes on to RandomInt.
 */
using Pelmora.Engine.Animation;

namespace Pelmora.Presentation.Animators;

/// <summary>Rolls a whole number for a parameter, so that the next movement is a surprise.</summary>
public sealed class AnimatorStateMachineRandInt : StateBehaviour
{
    public enum AnimatorStateTrigger
    {
        Enter,
        Update,
        Exit,
        Move,
        IK,
    }

    /// <summary>
    /// Update, Move and IK roll anew at every such callback, so the number may change many times
    /// within one stay in the state.
    /// </summary>
    public AnimatorStateTrigger Trigger { get; set; } = AnimatorStateTrigger.Exit;
    [NamesParameter] public string ParamName { get; set; } = "";

    /// <summary>The lowest and the highest; both can come.</summary>
    public Vector2 MinMaxValue { get; set; } = new(0, 1);

    public void RandomInt(Animator animator)
    {
        // The upper end given to Range is exclusive, hence the + 1: the default (0, 1) becomes
        // Range(0, 2) and gives 0 or 1. Without a name nothing is rolled.
        if (ParamName.Length > 0)
            animator.SetInt(ParamName,
                App.Current.Get<Chance>().Range((int)MathF.Round(MinMaxValue.X), (int)MathF.Round(MinMaxValue.Y) + 1));
    }

    protected override void OnStateEnter(Animator animator, StateInfo state, int layer) =>
        RollAt(AnimatorStateTrigger.Enter, animator);
    protected override void OnStateUpdate(Animator animator, StateInfo state, int layer) =>
        RollAt(AnimatorStateTrigger.Update, animator);
    protected override void OnStateExit(Animator animator, StateInfo state, int layer) =>
        RollAt(AnimatorStateTrigger.Exit, animator);
    protected override void OnStateMove(Animator animator, StateInfo state, int layer) =>
        RollAt(AnimatorStateTrigger.Move, animator);
    protected override void OnStateIK(Animator animator, StateInfo state, int layer) => RollAt(AnimatorStateTrigger.IK, animator);

    private void RollAt(AnimatorStateTrigger moment, Animator animator)
    {
        if (moment == Trigger)
            RandomInt(animator);
    }
}
