/*
 * Answers a child's hesitation at the feeding place with a spoken line and a hand that shows the
 * gestures. StartOnboardingDelayPrompt leaves ShowNextStep with the hints of the bar, to run after
 * ten seconds. That callback takes the step afresh from the treats in play and the current
 * request, not from the step the timer was started for. The same step then picks both the line and
 * the gestures.
 */
using PetFeedOnboardingStep = Pelmora.Activities.Pet.Feed.PetFeedLocation.PetFeedOnboardingStep;

namespace Pelmora.Activities.Pet.Feed;

/// <summary>What a child who has never been here is shown when it hesitates.</summary>
public sealed class FeedHints(PetFeedLocation bar, FeedRounds rounds, TreatTossing tossing, FeedingPet guest)
{
    private const float HintDelaySeconds = 10;

    /// <summary>One for each step.</summary>
    public static readonly SoundId[] HintLines = ["Feeding_FTUE_TapTreat", "Feeding_FTUE_Spray", "Feeding_FTUE_Feed"];

    public void StartOnboardingDelayPrompt(PetFeedOnboardingStep step) => bar.Hints.Start(step, HintDelaySeconds, ShowNextStep);

    /// <summary>With another flavour in the window, the hand that is shown has other taps to show.</summary>
    public void OnFlavorChanged()
    {
        if (Managers.OnboardingManager.IsPlaying)
            PlayHand();
    }

    private void ShowNextStep()
    {
        if (guest.IsBiting)
            return;
        // The number of the step is the index, so HintLines must keep the order of the enum.
        Managers.SoundManager.PlaySound(HintLines[(int)NextStep().Step]);
        PlayHand();
    }

    private void PlayHand()
    {
        var (step, treat) = NextStep();
        if (GesturesOf(step, treat) is { Count: > 0 } gestures)
            Managers.OnboardingManager.Play(bar.Cam, gestures);
    }

    /// <summary>What the wish needs now. The child may have fed the treat as it came, or sprayed the wrong flavour.</summary>
    private (PetFeedOnboardingStep Step, PetTreat? Treat) NextStep()
    {
        // True sorts above false, so a treat with the right flavour wins over one without it; with
        // no treat of the wanted kind this gives null.
        var wanted = tossing.Treats.Where(treat => treat.Node.IsActive && treat.TypeId == rounds.Request.TreatId)
            .MaxBy(treat => treat.FlavorId == rounds.Request.FlavorId);
        var step = wanted == null ? PetFeedOnboardingStep.TapForTreat
            : wanted.FlavorId == rounds.Request.FlavorId ? PetFeedOnboardingStep.DragTreatToFeed
            : PetFeedOnboardingStep.DragAndTapSpray;
        return (step, wanted);
    }

    /// <summary>
    /// The treat is null only for TapForTreat, so the other two cases may rely on it. A missing
    /// button, pet or socket gives an empty list, and then no hand plays.
    /// </summary>
    private List<OnboardingGesturePrompt> GesturesOf(PetFeedOnboardingStep step, PetTreat? treat) => step switch
    {
        PetFeedOnboardingStep.TapForTreat when rounds.GetTreatButton(
            rounds.Request.TreatId) is { } button => [Tap(button.Node, 1.5f)],
        PetFeedOnboardingStep.DragAndTapSpray => ShowFlavoring(treat!),
        PetFeedOnboardingStep.DragTreatToFeed when bar.Pet?.Find<PetBase>()?.GetSocketTransform(PetSocket.CHEST) is { } chest =>
            [new(OnboardingGesture.DRAG, [treat!.Node.Position, chest.Position + Vector3.UnitY], 0.75f, 0.75f)],
        _ => [],
    };

    private List<OnboardingGesturePrompt> ShowFlavoring(PetTreat treat)
    {
        List<OnboardingGesturePrompt> gestures = [];
        if (!bar.FlavorTargetArea.ContainsTreat(treat))
            gestures.Add(new(OnboardingGesture.DRAG, [treat.Node.Position, bar.FlavorStationPedestal.Position], 0.75f, 0.5f));
        var taps = bar.Flavor.TapsTo(rounds.Request.FlavorId);
        // The sign picks the arrow and the size the number of taps: -2 gives two on
        // PrevFlavorButton, 0 gives none.
        gestures.AddRange(Enumerable.Repeat(Tap(taps > 0 ? bar.NextFlavorButton : bar.PrevFlavorButton, 0.1f), Math.Abs(taps)));
        gestures.Add(Tap(bar.Flavor.Node, 0.5f));
        return gestures;
    }

    private static OnboardingGesturePrompt Tap(Node target, float delay) =>
        new(OnboardingGesture.TAP, [target.Position], 0.75f, delay);
}
