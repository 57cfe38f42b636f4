/*
 * Lets the child crack the egg by tapping, and draws attention to it when no taps come. EnterArea
 * changes the season and, four seconds later, ActivateHatch opens the station for taps. From then
 * on HandleTap passes taps to the egg and restarts the hint, while Update makes the egg hop.
 * _tapReady gates both, and ExitArea clears it and cancels what is still waiting.
 */
namespace Pelmora.Activities.Pet.Hatchery;

/// <summary>The child taps the egg open.</summary>
public sealed class HatchIncubateArea : HatchArea
{
    private const string ReadyTag = "ActivateHatch";

    // Both count from the last tap.
    private const float SecondsUntilHop = 2.5f;
    private const float SecondsUntilHelp = 4;

    private FrameTask? _tapHint;
    private bool _tapReady;
    private bool _pressed;
    private float _tapClock;

    public required SkeletonUtil Sky { get; set; }

    /// <summary>Darkens and brightens with the sky, by movements of the same names.</summary>
    public required SkeletonUtil Land { get; set; }

    /// <summary>Sees the place that the hint shows.</summary>
    public required Camera EnvCamera { get; set; }

    public override void Activate()
    {
        base.Activate();
        Play("idle");
        _pressed = false;
    }

    public override void EnterArea()
    {
        base.EnterArea();
        Play("season change");
        Location?.Egg.TogglePedestal(false);
        Tween.Wait(4, ActivateHatch, ReadyTag);
    }

    /// <summary>Nothing hops, speaks or points behind a child that leaves.</summary>
    public override void ExitArea(bool quitting)
    {
        base.ExitArea(quitting);
        Tween.Kill(ReadyTag);
        _tapReady = false;
        StopTapHint();
    }

    public override void HandleTap(Vector3 position)
    {
        // Taps during the change of season are dropped, not saved up.
        if (!_tapReady)
            return;
        _tapClock = 0;
        StopTapHint();
        Location?.Egg.TapToCrack(position);
        // Asked after the tap has reached the egg, so the tap that opens it leaves no further hint
        // behind.
        if (Location is { Egg.Hatched: false })
            _tapHint = this.HintAfter(SecondsUntilHelp, ShowTapHint);
        // The encouragement is spoken at the first tap only, until Activate clears the flag.
        if (_pressed)
            return;
        _pressed = true;
        Managers.SoundManager.PlayVoiceOver("PetHatch_KeepTapping", TutorialCharacter.PINK, 1);
    }

    protected override void Update()
    {
        if (!_tapReady || Location is not { Egg: { Hatched: false } egg })
            return;
        _tapClock += Clock.DeltaSeconds;
        if (_tapClock < SecondsUntilHop)
            return;
        // Starts the next wait, so an untouched egg hops every 2.5 seconds: after a tap at 0 it
        // hops at 2.5 and 5, with the hint between them at 4.
        _tapClock = 0;
        egg.Wiggle();
    }

    private void Play(string animation)
    {
        Sky.PlayAnimation(animation, loop: false);
        Land.PlayAnimation(animation, loop: false);
    }

    private void ActivateHatch()
    {
        (_tapReady, _tapClock) = (true, 0);
        var egg = Location?.Egg;
        // Carries the same tag as the wait before it, so one Kill in ExitArea stops either. Crack
        // and hint both come about 5 seconds after entry.
        Tween.Wait(1, () => egg?.FirstCrack(), ReadyTag);
        egg?.Wiggle();
        _tapHint = this.HintAfter(1, ShowTapHint);
    }

    private void StopTapHint()
    {
        // The hint may still be waiting or already be on the screen, so both are stopped.
        _tapHint?.Stop();
        Managers.OnboardingManager.Stop();
    }

    private void ShowTapHint()
    {
        Managers.SoundManager.PlayVoiceOver("PetHatch_TapEgg", TutorialCharacter.PINK, 2.1f);
        Managers.OnboardingManager.Play(EnvCamera,
            new OnboardingGesturePrompt(OnboardingGesture.TAP, [EnvCamera.ViewportToWorld(new(0.5f, 0.55f, 0))], 0.5f, 0.25f),
            "Standard");
    }
}
