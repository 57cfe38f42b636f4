/*
 * Runs the hints as a chain, in which finishing one step starts the wait for the next.
 * StartOnboardingDelayPrompt sets the timer, ShowOnboardingStep gives the hint when it runs out,
 * and FinishOnboardingStep stops the timer and moves on. _playedSteps holds the steps finished so
 * far, and both ends of the chain consult it.
 */
namespace Pelmora.Activities.Pet.Dance;

// Tells a child who hesitates to pick an instrument, then shows how to drag one onto the stage, and off it.
public sealed partial class PetDanceLocation
{
    private const float PromptDelaySeconds = 10;

    private readonly HashSet<PetDanceOnboardingStep> _playedSteps = [];

    /// <summary>
    /// The order of the members is the order of the hints, since the next step is found by adding
    /// 1: PickInstrument + 1 is DragInstrument.
    /// </summary>
    private enum PetDanceOnboardingStep
    {
        /// <summary>Is never stored, so it is said in every visit.</summary>
        PickInstrument,
        DragInstrument,
        RemoveInstrument,
    }

    /// <summary>The child only listens. One that knows the stage may do so for long.</summary>
    public void Remind()
    {
        if (!Managers.OnboardingManager.KnowsLocation)
            this.PlayOwnSound(InstrumentActiveCount() < Speakers.Count ? "PetDance_Add" : "PetDance_Remove");
    }

    private void StartOnboardingDelayPrompt(PetDanceOnboardingStep step)
    {
        // RemoveInstrument may be finished before its turn, by a child who drags an instrument off
        // early; its hint is then skipped.
        if (!_playedSteps.Contains(step))
            Hints.Start(step, PromptDelaySeconds, () => ShowOnboardingStep(step), isOptional: true);
    }

    private void ShowOnboardingStep(PetDanceOnboardingStep step)
    {
        switch (step)
        {
            case PetDanceOnboardingStep.PickInstrument:
                this.PlayOwnSound("PetDance_Instruction");
                // Hearing the instruction is enough, so this step ends here; the other two end
                // when the child acts.
                FinishOnboardingStep(step);
                break;
            case PetDanceOnboardingStep.DragInstrument:
                this.PlayOwnSound("PetDance_Add");
                var speaker = Speakers[1].Node.Position;
                ShowDrag(Cam.ViewportToWorld(new(0.5f, 0.15f, Cam.WorldToViewport(speaker).Z)), speaker + new Vector3(0, 4, 0));
                break;
            case PetDanceOnboardingStep.RemoveInstrument:
                this.PlayOwnSound("PetDance_Remove");
                // With nothing on the stage, the voice plays without a gesture.
                if (Speakers.FirstOrDefault(playing => playing.InstrumentInstance != null)?.InstrumentInstance?.Node.Position
                    is { } place)
                    ShowDrag(place, place - new Vector3(0, 3, 0));
                break;
        }
    }

    private void ShowDrag(Vector3 from, Vector3 to) =>
        Managers.OnboardingManager.Play(Cam,
            new OnboardingGesturePrompt(OnboardingGesture.DRAG, [from, to], Time: 0.75f, Delay: 0.5f));

    private void FinishOnboardingStep(PetDanceOnboardingStep step)
    {
        Hints.Stop(step);
        // Add gives false for a step that was finished before, so a repeat does not start the next
        // wait again.
        if (!_playedSteps.Add(step))
            return;
        if (step != PetDanceOnboardingStep.PickInstrument)
            Hints.Complete(step);
        if (step != PetDanceOnboardingStep.RemoveInstrument)
            StartOnboardingDelayPrompt(step + 1);
    }
}
