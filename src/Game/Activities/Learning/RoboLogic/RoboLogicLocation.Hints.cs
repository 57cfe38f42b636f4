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

    /// <summary>What each field of the first board wants.</summary>
    private List<(RoboLogicInputSlot Slot, RoboLogicInputType Type)> _wanted = [];

    /// <summary>The child only waits, and may not know how to go on.</summary>
    public void Remind()
    {
        if (IsPlaying)
            Say(Grid.FindAll<RoboLogicInputSlot>().Exists(slot => slot.Tile == null) ? "RoboLogic_Instruction" : "RoboLogic_UseLaunch");
    }

    private void ShowOnboardingStep(RoboLogicOnboardingStep step, float delay) =>
        Hints.Start(step, delay, step == RoboLogicOnboardingStep.Tap ? ShowTapHint : ShowDragHint);

    private void ShowTapHint()
    {
        Say("RoboLogic_UseLaunch");
        Managers.OnboardingManager.Play(EnvCamera,
            new OnboardingGesturePrompt(OnboardingGesture.TAP, [CannonButtonUp.Node.Position], 1, 0.5f));
    }

    private void ShowDragHint()
    {
        if (FindWrongField() is not var (slot, type) || GetDrawerTile(type) is not { } tile)
            return;
        Say("RoboLogic_Instruction");
        Managers.OnboardingManager.Play(EnvCamera,
            new OnboardingGesturePrompt(OnboardingGesture.DRAG, [tile.Node.Position, slot.Node.Position], 1, 0.5f));
    }

    /// <summary>The child may also have spoilt one that was right.</summary>
    private (RoboLogicInputSlot Slot, RoboLogicInputType Type)? FindWrongField()
    {
        var place = _wanted.FindIndex(field => field.Slot.Tile?.InputType != field.Type);
        return place < 0 ? null : _wanted[place];
    }

    private void EndDragHint()
    {
        Managers.OnboardingManager.Stop();
        if (_wanted.Count == 0 || FindWrongField() != null)
            return;
        Hints.Complete(RoboLogicOnboardingStep.DragDrop);
        _wanted.Clear();
        ShowOnboardingStep(RoboLogicOnboardingStep.Tap, delay: 0);
    }
}
