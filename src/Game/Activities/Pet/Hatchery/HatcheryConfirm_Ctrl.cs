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

    private FrameTask? _inviting;
    private bool _hasSpoken;

    public required Node Container { get; set; }
    public required ClipPlayer Invitation { get; set; }
    public SoundId InvitingVO { get; set; }

    public void SelectAdvance()
    {
        if (IsEntered)
            Managers.LocationManager.GetCurrentLocation<HatcheryLocation>()?.Advance();
    }

    protected override void OnInitialize()
    {
        Container.UseBox().Place += new Vector2(Hidden, 0);
        Listen(SignalType.SelectStampColor, HandleColor);
        Listen(SignalType.UndoItemAdded, Invite);
    }

    protected override void OnEnter() => SlideLeft(Container, Hidden, 0.5f, Entered);

    protected override void OnExit()
    {
        _inviting?.Stop();
        Managers.SoundManager.StopSounds(InvitingVO);
        SlideRight(Container, Hidden, 0.25f, Exited);
    }

    private void HandleColor(SwatchData color) => Invite();

    private void Invite()
    {
        if (!Invitation.IsPlaying)
            Invitation.Play();
        _inviting?.Stop();
        if (!_hasSpoken)
            _inviting = Run(SpeakWhenRested());
    }

    private IEnumerator<Step> SpeakWhenRested()
    {
        yield return Step.Seconds(SecondsOfRest);
        if (InputState.Current.Touches.Count > 0 || Managers.DialogManager.IsActiveUI("ColoringToolsDialog") == true)
            yield break;
        _hasSpoken = true;
        Managers.SoundManager.PlaySound(InvitingVO);
    }
}
