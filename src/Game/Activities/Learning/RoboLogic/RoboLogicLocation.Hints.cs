namespace Pelmora.Activities.Learning.RoboLogic;

/// <summary>What a child who has never been here is shown on its first board.</summary>
public sealed partial class RoboLogicLocation
{
    public enum RoboLogicOnboardingStep
    {
        DragDrop,
        Tap,
    }

    private const float DragHintSeconds = 5;

    private RoboLogicInputTile? _onboardingDragTarget;
    private RoboLogicInputSlot? _onboardingEmptySlot;

    private void ShowOnboardingStep(RoboLogicOnboardingStep step, float delay) =>
        Hints.Start(step, delay, step == RoboLogicOnboardingStep.Tap ? ShowTapHint : ShowDragHint);

    private void ShowTapHint()
    {
        Say("RoboLogic_UseLaunch");
        Managers.OnboardingManager.Play(EnvCamera, new OnboardingGesturePrompt(OnboardingGesture.TAP, [CannonButtonUp.Node.Position], 1, 0.5f));
    }

    private void ShowDragHint()
    {
        if (_onboardingDragTarget is not { } tile || _onboardingEmptySlot is not { } slot)
            return;
        Say("RoboLogic_Instruction");
        Managers.OnboardingManager.Play(EnvCamera, new OnboardingGesturePrompt(OnboardingGesture.DRAG, [tile.Node.Position, slot.Node.Position], 1, 0.5f));
    }

    private void EndDragHint(RoboLogicInputTile tile, RoboLogicInputSlot slot)
    {
        Managers.OnboardingManager.Stop();
        if (slot != _onboardingEmptySlot || tile.InputType != _onboardingDragTarget?.InputType)
            return;
        Hints.Complete(RoboLogicOnboardingStep.DragDrop);
        (_onboardingEmptySlot, _onboardingDragTarget) = (null, null);
        ShowOnboardingStep(RoboLogicOnboardingStep.Tap, delay: 0);
    }
}
