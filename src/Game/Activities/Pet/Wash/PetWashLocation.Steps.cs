/*
 * Leads one pet through its wash as a small state machine: INTRO, soap, rinse, dry, CELEBRATE.
 * StartState records the state and begins it, with an animation or with the bubble of ShowRequest;
 * CompleteState accepts only the current state, hides the bubble and moves on.
 * UpdateRequestProgress merely fills the bubble, while the OnDid methods end a step. Welcome
 * starts this anew for each pet, and the celebration ends itself by a timer.
 */
namespace Pelmora.Activities.Pet.Wash;

public static class WashSignals
{
    /// <summary>
    /// Lets the signal be written as SignalType.PetWashReset; Reset sends it after clearing the old
    /// pet and before calling the next.
    /// </summary>
    extension(SignalType)
    {
        /// <summary>The next pet is about to come.</summary>
        public static SignalType PetWashReset => new();
    }
}

/// <summary>The steps of a wash, and the bubble in which the pet asks for each.</summary>
public sealed partial class PetWashLocation
{
    public enum WashState
    {
        /// <summary>
        /// The three needs must stay first and in this order, as ShowRequest uses their numbers 0
        /// to 2 as places in RequestIcons.
        /// </summary>
        NEED_SOAP,
        NEED_RINSE,
        NEED_DRY,
        CELEBRATE,
        INTRO,
    }

    private WashState _washState;
    private RequestBubble? _requestBubbleInstance;

    /// <summary>Without one, or without its three icons, the pet does not say what it asks for.</summary>
    public Template? RequestBubblePrefab { get; set; }

    /// <summary>Soap, water and wind.</summary>
    public List<Picture> RequestIcons { get; set; } = [];

    /// <summary>That of an icon, and that with which it fills up.</summary>
    public Color RequestColor { get; set; } = Color.Black;
    public Color RequestColor2 { get; set; } = Color.Black;
    public required Picture RequestIconMask { get; set; }
    public required Picture RequestIconComplete { get; set; }
    public required Node CelebrationEffect { get; set; }

    public WashState GetWashState() => _washState;

    public void OnDidSoap() => CompleteState(WashState.NEED_SOAP);
    public void OnDidRinse() => CompleteState(WashState.NEED_RINSE);
    public void OnDidDry() => CompleteState(WashState.NEED_DRY);

    /// <summary>A full bubble says that the tool may be let go; only that ends the step.</summary>
    public void UpdateRequestProgress(float fraction)
    {
        if (_requestBubbleInstance is not { } bubble)
            return;
        bubble.UpdateProgress(fraction);
        // The picture of the icon serves as the mark that the bubble is already full: the first
        // fraction of 1 swaps it, and further ones stop here, so the sound and the bounce come
        // once.
        if (fraction < 1 || bubble.IconRenderer.Picture == RequestIconComplete)
            return;
        bubble.SetIcon(RequestIconComplete, RequestColor2);
        bubble.SetIcon2(null, RequestColor2);
        bubble.SetIconMask(null, SpriteMasking.None, SpriteMasking.None, 1, Vector3.Zero);
        bubble.BounceIcon();
        Managers.SoundManager.PlaySound("General_ObjectiveComplete");
    }

    private void StartState(WashState state)
    {
        if (IsLeaving)
            return;
        _washState = state;
        if (state == WashState.INTRO)
            IntroAnim();
        else if (state == WashState.CELEBRATE)
            StartCelebrate();
        else
            ShowRequest(state);
    }

    /// <summary>Does nothing in any other state.</summary>
    private void CompleteState(WashState state)
    {
        // OnDidRinse during NEED_SOAP does nothing, and neither does a second OnDidSoap, as the
        // state is NEED_RINSE by then.
        if (IsLeaving || state != _washState)
            return;
        // Has to come before the next StartState, which puts a new bubble into the same field;
        // later it would hide that one.
        HideRequest();
        switch (state)
        {
            case WashState.INTRO:
                StartState(WashState.NEED_SOAP);
                break;
            case WashState.NEED_SOAP:
                CompleteSoap();
                break;
            case WashState.NEED_RINSE:
                CompleteRinse();
                break;
            case WashState.NEED_DRY:
                FinishOnboardingStep(PetWashOnboardingStep.SlideFan);
                StartState(WashState.CELEBRATE);
                break;
            default:
                CompleteCelebrate();
                break;
        }
    }

    private void CompleteSoap()
    {
        TriggerPetAnimation(AnimNames.PET_React);
        FinishOnboardingStep(PetWashOnboardingStep.DragSoap);
        StartState(WashState.NEED_RINSE);
    }

    private void CompleteRinse()
    {
        TriggerPetAnimation(AnimNames.PET_GroomShake);
        // There are no effects if the pet has no hat socket or no prefab is set.
        PetEffects?.ShakeOff();
        FinishOnboardingStep(PetWashOnboardingStep.DragWater);
        StartState(WashState.NEED_DRY);
    }

    private void CompleteCelebrate()
    {
        CelebrationEffect.IsSwitchedOn = false;
        OutroAnim();
    }

    private void ShowRequest(WashState state)
    {
        // The state is already set, so without a bubble the step can still be completed as usual.
        if (RequestIcons.Count < 3 || _petBase == null || RequestBubblePrefab == null)
            return;
        var icon = RequestIcons[(int)state];
        var bubble = _requestBubbleInstance = RequestBubblePrefab.Spawn<RequestBubble>(_petBase.Node);
        (bubble.Offset, bubble.SmoothFactor) = (new(0.65f, 0.5f, -0.75f), 0.8f);
        bubble.Init(_petBase.GetSocketTransform(PetSocket.HAT), 0.9f);
        bubble.SetIcon(icon, RequestColor);
        // The same icon lies there twice, and the mask lets the second colour show only inside it,
        // so that progress can fill the icon up.
        bubble.SetIcon2(icon, RequestColor2);
        bubble.SetIconMask(RequestIconMask, SpriteMasking.None, SpriteMasking.Inside, 1, new(0, -0.4f, 0));
        bubble.UpdateProgress(0);
        bubble.ShowBubble(1);
    }

    private void HideRequest()
    {
        _requestBubbleInstance?.HideBubble();
        // Progress that still comes in finds no bubble and is dropped.
        _requestBubbleInstance = null;
    }

    private void StartCelebrate()
    {
        Managers.SoundManager.PlaySound("PetWash_AllCleanSpin");
        TriggerPetAnimation(AnimNames.PET_GroomCelebrate);
        CelebrationEffect.IsSwitchedOn = true;
        OweDust(CreativityRewardSize.Small);
        var celebration = Tween.CreateSet("CelebrateWait");
        celebration.AddTrack(0).AddWait(3, () => PayOwedDust());
        // Goes through CompleteState, so a child who is leaving when the three seconds are over
        // gets no outro.
        celebration.AddTrack(0).AddWait(3, () => CompleteState(WashState.CELEBRATE));
        celebration.Play();
        this.DelayPlaySound(1, "PetWash_Outro");
    }
}
