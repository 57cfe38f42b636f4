/*
 * Turns the pet's head towards a treat and back by fading the look controller's effect between 0
 * and 1. TriggerInterest sets the target and fades in; TriggerInterestExit starts a delayed fade
 * out that ends in StopLooking. Both go through TurnHead, which kills the turn before it.
 */
namespace Pelmora.Activities.Pet.Feed;

/// <summary>The pet keeps its eyes on a treat that comes near.</summary>
public sealed partial class PetFeedLocation
{
    private HeadLookController? _headLook;
    private PetTreat? _petTreatTarget;

    /// <summary>The turn of the head, towards a treat or away from it.</summary>
    private KivTween.Set? _lookAnim;

    public void TriggerInterest(PetTreat treat)
    {
        if (IsBiting)
            return;
        TriggerPetAnimation(AnimNames.PET_Anticipation);
        _petTreatTarget = treat;
        SetLookTarget(treat.Node);
    }

    public void TriggerInterestExit(PetTreat treat)
    {
        // If treat B came near after treat A, A going away must not turn the head from B.
        if (treat != _petTreatTarget)
            return;
        ClearLookTarget(4);
        _petTreatTarget = null;
    }

    private void SetLookTarget(Node target)
    {
        _headLook?.TargetTransform = target;
        _headLook?.Enabled = true;
        TurnHead(1, waitSeconds: 0, null);
    }

    private void ClearLookTarget(float waitSeconds) => TurnHead(0, waitSeconds, StopLooking);

    private void StopLooking()
    {
        if (_headLook is { } look)
            (look.TargetTransform, look.Effect, look.Enabled) = (null, 0, false);
    }

    private void TurnHead(float effect, float waitSeconds, Action? then)
    {
        if (_headLook is not { Effect: var from } look)
            return;
        // The new turn starts from the present effect, so one cut short at 0.4 goes from 0.4 to 0
        // without a jump.
        _lookAnim?.Kill();
        _lookAnim = Tween.StepFunction(
            share => look.Effect = float.Lerp(from, effect, share), 0.5f, EaseType.EaseOutCubic, then, waitSeconds, "lookEnableAnim");
    }
}
