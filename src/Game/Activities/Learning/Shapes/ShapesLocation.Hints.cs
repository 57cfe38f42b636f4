/*
 * Plays a spoken line and a pointing gesture when the child is slow with its first tap or its
 * first drag. Each hint is begun with its target and ended by the child's own action; the
 * remembered target tells whether a hint had been set up, and only then is its step marked
 * complete.
 */
namespace Pelmora.Activities.Learning.Shapes;

/// <summary>What a child who has never been here is shown when it hesitates over its first toy.</summary>
public sealed partial class ShapesLocation
{
    public enum ShapesOnboardingStep
    {
        Tap,
        DragDrop,
    }

    private const float TapHintSeconds = 6;
    private const float DragHintSeconds = 5;

    private ShapesShape? _onboardingTapTarget;
    private ShapesShape? _onboardingDragTarget;
    /// <summary>
    /// Stays true through wrong taps, since only a right answer reaches EndTapHint.
    /// </summary>
    private bool _firstRequest = true;

    private void BeginTapHint(ShapesShape? correct)
    {
        if (!_firstShapeObj || !_firstRequest || correct == null)
            return;
        _onboardingTapTarget = correct;
        Hints.Start(ShapesOnboardingStep.Tap, TapHintSeconds, () =>
        {
            Say(["Shapes_TapThe", .. NameOf(correct.ShapeColor)]);
            Managers.OnboardingManager.Play(EnvCamera, new OnboardingGesturePrompt(OnboardingGesture.TAP, [correct.Node.Position], 0.75f, 0.5f));
        });
    }

    private void EndTapHint(ShapesShape tapped)
    {
        // The hint stops after any right answer, but the step counts as learned only if a hint was
        // set up for this token.
        Hints.Stop(ShapesOnboardingStep.Tap);
        if (tapped == _onboardingTapTarget)
            Hints.Complete(ShapesOnboardingStep.Tap);
        (_onboardingTapTarget, _firstRequest) = (null, false);
    }

    private void BeginDragHint()
    {
        // An empty row has no token to point at, so no hint starts.
        if (!_firstShapeObj || !Hints.IsDue(ShapesOnboardingStep.DragDrop) || _shapeCollection is not [var first, ..])
            return;
        _onboardingDragTarget = first;
        Hints.Start(ShapesOnboardingStep.DragDrop, DragHintSeconds, () =>
        {
            // Looked up only when the hint plays, as the toy may be gone by then.
            if (ShapeObject?.GetAnyShapePartPosition(first.ShapeColor.Shape) is not { } part)
                return;
            Say("Shapes_Step2_Instruction");
            Managers.OnboardingManager.Play(
                EnvCamera, new OnboardingGesturePrompt(OnboardingGesture.DRAG, [first.Node.Position, part.Position], 1.5f, 0.5f));
        });
    }

    private void EndDragHint()
    {
        if (_onboardingDragTarget != null)
            Hints.Complete(ShapesOnboardingStep.DragDrop);
        _onboardingDragTarget = null;
    }
}
