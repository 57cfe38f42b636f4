namespace Pelmora.Activities.Pet.Feed;

/// <summary>What a child who has never been here is shown when it hesitates.</summary>
public sealed partial class PetFeedLocation
{
    public enum PetFeedOnboardingStep
    {
        TapForTreat,
        DragAndTapSpray,
        DragTreatToFeed,
    }

    private const float HintDelaySeconds = 10;

    /// <summary>One for each step.</summary>
    private static readonly SoundId[] HintLines = ["Feeding_FTUE_TapTreat", "Feeding_FTUE_Spray", "Feeding_FTUE_Feed"];

    /// <summary>Where a treat is put to be sprayed.</summary>
    public required Node FlavorStationPedestal { get; set; }

    private void StartOnboardingDelayPrompt(PetFeedOnboardingStep step) => Hints.Start(step, HintDelaySeconds, () => ShowOnboardingStep(step));

    private void ShowOnboardingStep(PetFeedOnboardingStep step)
    {
        Managers.SoundManager.PlaySound(HintLines[(int)step]);
        if (GesturesOf(step) is { Length: > 0 } gestures)
            Managers.OnboardingManager.Play(Cam, gestures);
    }

    private OnboardingGesturePrompt[] GesturesOf(PetFeedOnboardingStep step)
    {
        var treat = _treat != null ? null : _treats.Find(treat => treat.Node.IsActive && treat.TypeId == Request.TreatId)?.Node;
        return step switch
        {
            PetFeedOnboardingStep.TapForTreat when GetTreatButton(Request.TreatId) is { } button =>
                [new(OnboardingGesture.TAP, [button.Node.Position], 0.75f, 1.5f)],
            PetFeedOnboardingStep.DragAndTapSpray when treat != null =>
            [
                new(OnboardingGesture.DRAG, [treat.Position, FlavorStationPedestal.Position], 0.75f, 0.5f),
                new(OnboardingGesture.TAP, [Flavor.Node.Position], 0.5f, 0.5f),
            ],
            PetFeedOnboardingStep.DragTreatToFeed when treat != null && _pet?.Find<PetBase>()?.GetSocketTransform(PetSocket.CHEST) is { } chest =>
                [new(OnboardingGesture.DRAG, [treat.Position, chest.Position + Vector3.UnitY], 0.75f, 0.75f)],
            _ => [],
        };
    }
}
