using Pelmora.Engine.Animation;

namespace Pelmora.Activities.Pet.Hatchery;

/// <summary>
/// The button that sends the egg to the next station. It comes in from the right, and keeps still until the child has done
/// something to the egg and then rests.
/// </summary>
public sealed class HatcheryConfirm_Ctrl : DialogController
{
    private const float Hidden = 300;
    private const float SecondsOfRest = 4;

    private const float SecondsOfCalm = 1;
    private const float LongestDeafSeconds = 5;

    private FrameTask? _inviting;
    private float _calmSeconds;
    private float _seconds;
    private bool _hasSpoken;

    public required Node Container { get; set; }
    public required ClipPlayer Invitation { get; set; }

    /// <summary>Leads a beginner on, as soon as the child has done something to the egg.</summary>
    public required BeginnerHand Hand { get; set; }
    public SoundId InvitingVO { get; set; }

    /// <summary>
    /// Another such button has stood there just before. A child that taps until something happens still does so, and would send
    /// the egg on as it is, so this one hears nothing until the child has been told what to do here, and the finger has rested.
    /// </summary>
    public bool IsSecond { get; set; }

    public bool HearsTaps => IsEntered && (!IsSecond || _calmSeconds >= SecondsOfCalm || _seconds >= LongestDeafSeconds);

    public void SelectAdvance()
    {
        if (HearsTaps)
            Managers.LocationManager.GetCurrentLocation<HatcheryLocation>()?.Advance();
    }

    protected override void OnInitialize()
    {
        Container.UseBox().Place += new Vector2(Hidden, 0);
        Listen(SignalType.SelectStampColor, HandleColor);
        Listen(SignalType.UndoItemAdded, Invite);
    }

    protected override void OnEnter()
    {
        (_calmSeconds, _seconds) = (0, 0);
        SlideLeft(Container, Hidden, 0.5f, Entered);
    }

    protected override void OnExit()
    {
        _inviting?.Stop();
        Managers.SoundManager.StopSounds(InvitingVO);
        SlideRight(Container, Hidden, 0.25f, Exited);
    }

    protected override void Update()
    {
        _seconds += Clock.DeltaSeconds;
        if (_calmSeconds >= SecondsOfCalm)
            return;
        var isCalm = InputState.Current.Touches.Count == 0 && !Managers.SoundManager.IsSpeaking;
        _calmSeconds = isCalm ? _calmSeconds + Clock.DeltaSeconds : 0;
    }

    private void HandleColor(SwatchData color) => Invite();

    private void Invite()
    {
        _calmSeconds = SecondsOfCalm;
        Hand.Waits = false;
        if (!Invitation.IsPlaying)
            Invitation.Play();
        _inviting?.Stop();
        if (!_hasSpoken)
            _inviting = Run(SpeakWhenRested());
    }

    private IEnumerator<Step> SpeakWhenRested()
    {
        yield return Step.Seconds(SecondsOfRest);
        if (OnboardingManager.IsChildBusy || Managers.DialogManager.IsActiveUI("ColoringToolsDialog") == true)
            yield break;
        _hasSpoken = true;
        Managers.SoundManager.PlaySound(InvitingVO);
    }
}
