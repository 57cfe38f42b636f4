/*
 * Prompts a hesitating child with a spoken line and gestures drawn over the scene.
 * StartOnboardingDelayPrompt starts a delay, after which ShowNextStep compares the treats in play
 * with the current Request and picks the step. GesturesOf then turns that step into taps and drags
 * at the present positions of buttons, treats and pet.
 */
namespace Pelmora.Activities.Pet.Feed;

/// <summary>What a child who has never been here is shown when it hesitates.</summary>
public sealed partial class PetFeedLocation
{
    /// <summary>
    /// The values index HintLines, so both must keep the same order.
    /// </summary>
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
    public required Node NextFlavorButton { get; set; }
    public required Node PrevFlavorButton { get; set; }

    /// <summary>
    /// The step goes to Hints alone; ShowNextStep takes no argument and works out afresh what to
    /// show.
    /// </summary>
    private void StartOnboardingDelayPrompt(PetFeedOnboardingStep step) => Hints.Start(step, HintDelaySeconds, ShowNextStep);

    /// <summary>Shows what the wish needs now. The child may have fed the treat as it came, or sprayed the wrong flavour.</summary>
    private void ShowNextStep()
    {
        if (IsBiting)
            return;
        // True ranks above false, so a treat that already has the wanted flavour wins over one of
        // the right type without it. With no active treat of that type the result is null, which
        // leads to TapForTreat.
        var wanted = _treats.Where(treat => treat.Node.IsActive && treat.TypeId == Request.TreatId).MaxBy(treat => treat.FlavorId == Request.FlavorId);
        var step = wanted == null ? PetFeedOnboardingStep.TapForTreat
            : wanted.FlavorId == Request.FlavorId ? PetFeedOnboardingStep.DragTreatToFeed
            : PetFeedOnboardingStep.DragAndTapSpray;
        Managers.SoundManager.PlaySound(HintLines[(int)step]);
        if (GesturesOf(step, wanted) is { Count: > 0 } gestures)
            Managers.OnboardingManager.Play(Cam, gestures);
    }

    /// <summary>
    /// The treat is null just for TapForTreat, which is why the other arms may use it unchecked. A
    /// missing button or pet gives an empty list, and then the line is spoken without gestures.
    /// </summary>
    private List<OnboardingGesturePrompt> GesturesOf(PetFeedOnboardingStep step, PetTreat? treat) => step switch
    {
        PetFeedOnboardingStep.TapForTreat when GetTreatButton(Request.TreatId) is { } button => [Tap(button.Node, 1.5f)],
        PetFeedOnboardingStep.DragAndTapSpray => ShowFlavoring(treat!),
        PetFeedOnboardingStep.DragTreatToFeed when _pet?.Find<PetBase>()?.GetSocketTransform(PetSocket.CHEST) is { } chest =>
            [new(OnboardingGesture.DRAG, [treat!.Node.Position, chest.Position + Vector3.UnitY], 0.75f, 0.75f)],
        _ => [],
    };

    private List<OnboardingGesturePrompt> ShowFlavoring(PetTreat treat)
    {
        List<OnboardingGesturePrompt> gestures = [];
        if (!FlavorTargetArea.ContainsTreat(treat))
            gestures.Add(new(OnboardingGesture.DRAG, [treat.Node.Position, FlavorStationPedestal.Position], 0.75f, 0.5f));
        // The sign gives the direction and the size the number of taps: -2 shows two taps on
        // PrevFlavorButton, and 0 shows none, leaving just the tap on the machine itself.
        var taps = Flavor.TapsTo(Request.FlavorId);
        gestures.AddRange(Enumerable.Repeat(Tap(taps > 0 ? NextFlavorButton : PrevFlavorButton, 0.1f), Math.Abs(taps)));
        gestures.Add(Tap(Flavor.Node, 0.5f));
        return gestures;
    }

    private static OnboardingGesturePrompt Tap(Node target, float delay) => new(OnboardingGesture.TAP, [target.Position], 0.75f, delay);
}
