/*
 * Carries out a single tutorial step for ShowTutorial, which runs it for preload and visible steps
 * alike. RunTutorialStep starts the spoken line as its own task, lets BeginAction turn the action
 * type into something to wait for, then waits out the line. ShowHand reads _instruction to repeat
 * an unanswered line, and clears it when the hand goes. CleanUpStepState has to follow each step,
 * since it resets the pointer state and the line's task.
 */
using static Pelmora.Content.DataFiles.TutorialData;

namespace Pelmora.Guidance;

// One step: its line is spoken while its action is done, and it ends when both have.
public sealed partial class TutorialManager
{
    private FrameTask? _soundCoroutine;

    /// <summary>Its line asks for what the child has yet to do.</summary>
    private TutorialStep? _instruction;

    public IEnumerator<Step> RunTutorialStep(TutorialStep step)
    {
        if (step.DontBlockInput)
            BlockerImage.Node.IsSwitchedOn = false;
        if (step.SoundName.Length > 0)
        {
            _soundCoroutine?.Stop();
            _soundCoroutine = Run(PlaySound(step.SoundName, step.SoundLength, SpeakerOf(step)));
            // A step without a line leaves this as it was, so a hand shown after a spoken step can
            // still repeat that step's words.
            _instruction = step;
        }

        // Line and action run side by side: a wait of 1 second under a line of 4 takes about 4,
        // not 5.
        if (BeginAction(step) is { } end)
            yield return end;
        if (_soundCoroutine is { } line)
            yield return Step.After(line);
        // Another tutorial's End may have cleared TutorialRunning meanwhile; a plain true would
        // bring the blocker back after it.
        BlockerImage.Node.IsSwitchedOn = TutorialRunning;
    }

    /// <summary>Ends the line that is being said, and lets its speaker go: the child has gone on, and hears where to.</summary>
    public void FallSilent()
    {
        if (_soundCoroutine is not { Running: true } || LatestStep is not { } step)
            return;
        Managers.SoundManager.StopSounds(step.SoundName);
        (Managers.DialogManager.GetDialog("VoiceOverDialog") as VoiceOverDialog)?.AnimateOut();
    }

    public static IEnumerator<Step> PlaySound(SoundId sound, float seconds, TutorialCharacter character)
    {
        Managers.SoundManager.PlayVoiceOver(sound, character, seconds);
        // The time comes from the step's data, not from playback, so SoundLength has to match the
        // recording.
        yield return Step.Seconds(seconds);
    }

    private static TutorialCharacter SpeakerOf(TutorialStep step) =>
        step.TutorialCharacter == "Pink" ? TutorialCharacter.PINK : TutorialCharacter.BLUE;

    /// <returns>what the step has to wait for, if anything</returns>
    private Step? BeginAction(TutorialStep step) => step.ActionType switch
    {
        "Wait" => Step.Seconds(step.FloatData),
        "WaitForPointerUp" => Step.Until(() => _pointerUp),
        "WaitForLoadingScreen" =>
        Step.Until(() => Managers.DialogManager.GetDialog("LoadingScreen") is not LoadingScreen_Ctrl { Node.IsActive: true }),
        "WaitForScene" => Step.Until(() => step.StringData.Length == 0 || WorldEnvironment.SceneLoaded(step.StringData)),
        "WaitForUndoReady" =>
        Step.Until(() => Managers.LocationManager.CurrentLocation is not IDrawingTable { Surface.UndoAvailable: false }),
        "WaitForItemInCamera" => Managers.DialogManager.GetCanvasControl(step.SecondStringData)?.MyCamera is { } camera
            ? Step.Until(() => GetCenteredTutorialMarker(step.StringData) is { } marker && IsWellInView(marker.Node, camera))
            : null,
        "TapMarker" => Step.Through(TapMarker(step)),
        "ShowDragOnMarker" => Step.Through(ShowDragOnMarker(step, -Vector3.UnitX)),
        "ShowVerticalDragOnMarker" => Step.Through(ShowDragOnMarker(step, Vector3.UnitY)),
        _ => Step.Through(Stage(step)),
    };

    /// <summary>
    /// Takes whatever action type the switch does not name; the world's staging starts only once
    /// the first has ended.
    /// </summary>
    private static IEnumerator<Step> Stage(TutorialStep step)
    {
        yield return Step.Through(TutorialStaging.Do(step));
        yield return Step.Through(TutorialWorldStaging.Do(step));
    }
}
