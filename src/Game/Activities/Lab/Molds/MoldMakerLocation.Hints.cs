/*
 * Schedules a spoken hint with a hand gesture and plays it when its delay runs out.
 * ShowOnboardingStepIfDue asks Hints first, while ShowOnboardingStep skips that question; both end
 * in the one timer held in _hint, so a newer request replaces the one still waiting. ShowHint then
 * checks the state of the game before Play speaks and hands the gesture to the onboarding manager.
 */
namespace Pelmora.Activities.Lab.Molds;

/// <summary>What the hand shows to a child who waits.</summary>
public sealed partial class MoldMakerLocation
{
    private enum MoldMakerOnboardingStep
    {
        TapMix,
        DragDropModifier,
        Shake,
        TapFillMold,
        TapBreak,
    }

    /// <summary>What was only begun is shown again to a child who goes no further.</summary>
    private const float SecondsBeforeHintAgain = 10;

    private KivTween.Set? _hint;

    /// <summary>Only for a child who has never done it.</summary>
    private void ShowOnboardingStepIfDue(MoldMakerOnboardingStep step, float delay)
    {
        if (Hints.IsDue(step))
            ShowOnboardingStep(step, delay);
    }

    /// <summary>In place of the hint that was to come before.</summary>
    private void ShowOnboardingStep(MoldMakerOnboardingStep step, float delay)
    {
        _hint?.Kill();
        _hint = Keep(Tween.Wait(delay, () => ShowHint(step)));
    }

    private void ShowHint(MoldMakerOnboardingStep step)
    {
        // The conditions are tested when the delay is over, not when the hint was asked for, so
        // one that comes due after its step has ended shows nothing.
        switch (step)
        {
            case MoldMakerOnboardingStep.TapMix when CurrentStep == MoldMakerGameStep.MIX && Tank.IsEmpty:
                Play("MoldMaker_TapNozzles", OnboardingGesture.TAP, [RedHose.ChamberFill.Node.Position], 0.5f, 0.25f);
                break;
            // ElementAtOrDefault gives null for an index outside the list, so with no jars loaded
            // this case does not match. The jar remembered here lets PourModifier mark the hint as
            // done.
            case MoldMakerOnboardingStep.DragDropModifier
                when CurrentStep == MoldMakerGameStep.MODIFY && _modifiers.ElementAtOrDefault(ModifiersBelt.CurrentIndex) is { } modifier:
                _onboardingDragTarget = modifier;
                // The drag begins at the belt's X and Z, but at the height of the jar's icon.
                var belt = ModifiersBelt.Node.Position;
                Play("MoldMaker_Step2_AddEffect", OnboardingGesture.DRAG,
                    [belt with { Y = modifier.IconBase.Node.Position.Y }, Tank.ModifiersPos.Position], 0.75f, 0.5f);
                break;
            case MoldMakerOnboardingStep.Shake when CurrentStep == MoldMakerGameStep.SHAKE && !Tank.IsDragging && !_shakeEnded:
                Play("MoldMaker_Step3_Shake", OnboardingGesture.SHAKE, [Tank.Node.Position], 0.75f, 0.5f);
                break;
            case MoldMakerOnboardingStep.TapFillMold when CurrentStep == MoldMakerGameStep.MOLD && !_tappedToFillMold:
                Play("MoldMaker_Step4_TapToFill", OnboardingGesture.TAP, [MoldsNosselButtonUP.Position], 1, 0.5f);
                break;
            case MoldMakerOnboardingStep.TapBreak when CurrentStep == MoldMakerGameStep.BREAK && TargetMold.Exists():
                Play("MoldMaker_Step5_TapToBreak", OnboardingGesture.TAP, [TargetMold.Node.Position], 0.5f, 0.25f);
                break;
        }
    }

    private void Play(SoundId sound, OnboardingGesture gesture, IReadOnlyList<Vector3> positions, float time, float delay)
    {
        Say(sound);
        Managers.OnboardingManager.Play(EnvCamera, new OnboardingGesturePrompt(gesture, positions, time, delay), StandardCanvas);
    }
}
