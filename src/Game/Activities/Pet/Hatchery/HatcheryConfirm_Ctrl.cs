using Pelmora.Engine.Animation;

namespace Pelmora.Activities.Pet.Hatchery;

/// <summary>
/// The button that sends the egg to the next station. It comes in from the right, and keeps still until the child has done
/// something to the egg and then rests.
/// </summary>
public sealed class HatcheryConfirm_Ctrl : DialogController
{
    private const float SlideWay = 300;
    private const float SecondsOfRest = 4;

    private FrameTask? _inviting;
    private double _hearsTapsFrom;
    private bool _hasSpoken;

    public required Node Container { get; set; }
    public required ClipPlayer Invitation { get; set; }

    /// <summary>Leads a beginner on, as soon as the child has done something to the egg.</summary>
    public required BeginnerHand Hand { get; set; }
    public SoundId InvitingVO { get; set; }

    /// <summary>
    /// Another such button has stood there just before. A child that has tapped it twice would send the egg on as it is, so this
    /// one hears nothing for its first second.
    /// </summary>
    public bool IsSecond { get; set; }

    public bool HearsTaps => IsEntered && Clock.Seconds >= _hearsTapsFrom;

    public void SelectAdvance()
    {
        if (HearsTaps)
            Managers.LocationManager.GetCurrentLocation<HatcheryLocation>()?.Advance();
    }

    protected override void OnInitialize()
    {
        Container.UseBox().Place += new Vector2(SlideWay, 0);
        Listen(SignalType.SelectStampColor, HandleColor);
        Listen(SignalType.UndoItemAdded, Invite);
    }

    protected override void OnEnter() => SlideLeft(Container, SlideWay, 0.5f, Entered);

    protected override void Entered()
    {
        _hearsTapsFrom = Clock.Seconds + (IsSecond ? 1 : 0);
        base.Entered();
    }

    protected override void OnExit()
    {
        _inviting?.Stop();
        SlideRight(Container, SlideWay, 0.25f, Exited);
    }

    private void HandleColor(SwatchData color) => Invite();

    private void Invite()
    {
        _hearsTapsFrom = 0;
        Hand.Waits = false;
        if (!Invitation.IsPlaying)
            Invitation.Play();
        _inviting?.Stop();
        if (!_hasSpoken)
            _inviting = Run(SpeakWhenRested());
    }

    private IEnumerator<Step> SpeakWhenRested()
    {
        var start = Clock.Seconds;
        yield return Step.Until(() => Rest.Current.SilentSeconds(start) >= SecondsOfRest);
        if (Managers.DialogManager.GetActiveDialog<ColoringHud_Ctrl>("ColoringHud") is { AwaitsStroke: true })
            yield break;
        _hasSpoken = true;
        // Most children tap the button while it is spoken of. On the ride there is time to hear the end.
        Managers.LocationManager.CurrentLocation?.PlayOwnSound(InvitingVO);
    }
}
