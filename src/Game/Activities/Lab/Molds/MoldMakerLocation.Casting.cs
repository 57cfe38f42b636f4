/*
 * Takes the child from the tank down to the moulds, fills the chosen one and brings it to the
 * middle of the screen for breaking. GoToSecondFloor moves the camera and ends in
 * ArriveOnSecondFloor, which clears away the floor above and lets the belt roll in. PressNozzle
 * then starts FillMold, which passes through CenterMold to OnMoldCentered and on to the next step.
 * TargetMold marks the chosen mould from the press onward and blocks a second choice. StartMold
 * must have loaded the moulds before the camera arrives, for an empty list sends the child back.
 */
using Pelmora.Engine.Animation;

namespace Pelmora.Activities.Lab.Molds;

/// <summary>The second floor: a mould is chosen and filled, and floats up to be broken.</summary>
public sealed partial class MoldMakerLocation
{
    [NamesText] private const string NoMoldsText = "molds-missing";
    private const int CastOrderAboveBackground = 5;
    private const float FilledTilt = -10;

    private bool _tappedToFillMold;
    private MoldMakerMoldCastFX? _moldCastFX;
    private KivTween.Set? _animateMold;
    private KivTween.Set? _animateMoldCast;

    public float CameraMiddleFloorYPos { get; set; } = -18.5f;
    public float CameraSecondFloorYPos { get; set; } = -30;
    public float CameraAnimateTime { get; set; } = 3;
    public EaseType CameraAnimateEase { get; set; } = EaseType.EaseInOutQuad;

    /// <summary>How long the camera stays to see the colour run down.</summary>
    public float PipesShowTime { get; set; } = 3;
    public float MoldAnimateTime { get; set; } = 1.5f;
    public EaseType MoldAnimateEase { get; set; } = EaseType.EaseInOutQuad;

    public required Node FirstFloorGrp { get; set; }
    public required Node SecondFloorGrp { get; set; }
    public required MoldMakerPipes Pipes { get; set; }
    public required Node MoldGrp { get; set; }
    public required Animator MoldAnimator { get; set; }
    public required Template MoldCastFX { get; set; }
    public required Collider MoldsNosselCollider { get; set; }
    public required Node MoldsNosselButtonUP { get; set; }
    public required Node MoldsNosselButtonDN { get; set; }
    public required MoldMakerNosselFX MoldsNosselFX { get; set; }

    /// <summary>The one that is being filled and broken.</summary>
    public MoldMakerMold? TargetMold { get; private set; }

    /// <param name="animate">the child sees its colour run down through the pipes</param>
    private void GoToSecondFloor(bool animate)
    {
        SecondFloorGrp.IsSwitchedOn = true;
        Pipes.Node.IsSwitchedOn = true;
        // The colour must be taken over now, because the tank is destroyed on arrival.
        Pipes.SetColor(Tank.CurrentColor);
        MoldsNosselCollider.Enabled = false;
        var start = CameraRef.LocalPosition;
        // Without the ride the camera jumps, and the arrival follows within the same call.
        if (!animate)
        {
            CameraRef.LocalPosition = start with { Y = CameraSecondFloorYPos };
            ArriveOnSecondFloor();
            return;
        }

        // By default two rides of 3 seconds with 3 seconds between them, 9 in all. The pipes drain
        // when the first ride ends, and the arrival comes after the second.
        var set = Keep(Tween.CreateSet("AnimateFloors", ArriveOnSecondFloor));
        var way = set.AddTrack(0);
        way.AddLocalMoveTo(CameraRef, start with { Y = CameraMiddleFloorYPos }, CameraAnimateTime, CameraAnimateEase, Pipes.Drain);
        way.AddWait(PipesShowTime);
        way.AddLocalMoveTo(CameraRef, start with { Y = CameraSecondFloorYPos }, CameraAnimateTime, CameraAnimateEase);
        set.Play();
    }

    private void ArriveOnSecondFloor()
    {
        // There is no way back up after this: pipes, first floor and tank are gone, so nothing
        // that runs later may use them.
        Pipes.Node.Destroy();
        FirstFloorGrp.Destroy();
        Tank.Node.Destroy();
        ToggleButtons(restart: false, done: false);
        ToggleNavigation(true);
        // The nozzle's collider is still off here, so behind the message nothing can be filled.
        if (_molds.Count == 0)
        {
            GenericMessage_Ctrl.Show("Sorry!", Managers.LocalizationManager.GetText(NoMoldsText), LeaveBack);
            return;
        }

        MoldsBelt.AnimateIn();
        // Pressed earlier, the nozzle would choose a mould that the child has not seen.
        Keep(Tween.Wait(MoldsBelt.BeltAnimateInDelayTime + MoldsBelt.BeltAnimateInTime, () => MoldsNosselCollider.Enabled = true));
        DelaySFX("MoldMaker_Molds_Enter", MoldsBelt.BeltAnimateInDelayTime);
        Keep(Tween.Wait(MoldsBelt.BeltAnimateInDelayTime + 0.5f, () => Say("MoldMaker_Step4_PickMold")));
        ShowOnboardingStepIfDue(MoldMakerOnboardingStep.TapFillMold, 10);
    }

    private void StartMold()
    {
        ToggleButtons(restart: false, done: false);
        MoldGrp.IsSwitchedOn = true;
        Run(LoadMolds());
    }

    private void StopMold()
    {
        MoldGrp.Destroy();
        // There is an effect only once a mould has been filled, so leaving earlier finds none.
        if (_moldCastFX.Exists())
            _moldCastFX.Despawn();
        _animateMold?.Kill();
    }

    /// <summary>
    /// Starts the filling when the touch hits the nozzle and a mould lies at the belt's current
    /// index. An index outside the list gives null, and then the button just goes down.
    /// </summary>
    private void PressNozzle(Vector2 position)
    {
        if (EnvCamera.CheckTouch(position, Layers.All, 150)?.Collider != MoldsNosselCollider)
            return;
        ToggleNozzle(isPressed: true);
        Managers.InputManager.Hold();
        // With no mould below, nothing may come out, and nothing may be locked.
        if (TargetMold == null && _molds.ElementAtOrDefault(MoldsBelt.CurrentIndex) is { } mold)
            Run(FillMold(mold));
        // The hint is completed by the first press alone, whether or not a mould was below.
        if (_tappedToFillMold)
            return;
        _tappedToFillMold = true;
        Hints.Complete(MoldMakerOnboardingStep.TapFillMold);
    }

    private void ToggleNozzle(bool isPressed) => (MoldsNosselButtonDN.IsSwitchedOn, MoldsNosselButtonUP.IsSwitchedOn) = (isPressed, !isPressed);

    private IEnumerator<Step> FillMold(MoldMakerMold mold)
    {
        // Set before the first wait, so that a further press during the filling finds a target and
        // starts nothing.
        TargetMold = mold;
        ToggleNavigation(false);
        // With their colliders off, the moulds can't be tapped any more. The chosen one gets its
        // own back in OnMoldCentered.
        _molds.ForEach(other => other.ColliderRef.Enabled = false);
        MoldsBelt.Disable();
        Managers.UnlocksManager.UseUnlockable(InvType.Mold, mold.Id);
        mold.Badge.Hide(bounce: true);
        // The cast's data must exist by now, for its mould is entered here and its colour is read
        // below.
        MoldCastData!.MoldId = mold.Id;
        // Disable stops new touches but not a slide that is under way, so the filling waits until
        // the belt has come to rest.
        yield return Step.Until(() => !MoldsBelt.IsAnimating);

        Managers.SoundManager.PlaySound("MoldMaker_Molds_Fill");
        MoldsNosselFX.SetColor(MoldCastData.CastColor);
        MoldsNosselFX.Node.IsSwitchedOn = true;
        MoldsNosselFX.Setup();
        // The waits add up to 6 seconds: 1 until the colour shows in the mould, 3 until the button
        // comes up, and 2 more before the mould leaves.
        yield return Step.Seconds(1);

        _moldCastFX = MoldCastFX.Spawn<MoldMakerMoldCastFX>(mold.Node);
        _moldCastFX.SetColor(MoldCastData.CastColor);
        _moldCastFX.Setup();
        yield return Step.Seconds(3);

        ToggleNozzle(isPressed: false);
        yield return Step.Seconds(2);
        CenterMold(mold);
    }

    private void CenterMold(MoldMakerMold mold)
    {
        MoldAnimator.SetTrigger("Hide");
        Managers.SoundManager.PlaySound("MoldMaker_Molds_Exit");
        // The effect hung on the mould until now. Moved to the belt, it stays behind when the
        // mould travels.
        if (_moldCastFX.Exists())
            _moldCastFX.Node.SetParent(MoldsBelt.Node);
        // Freed from its parent, the mould no longer follows the belt, and it stays visible when
        // OnMoldCentered switches MoldGrp off.
        mold.Node.SetParent(null);
        mold.ToggleShadow(false);
        var set = Keep(Tween.CreateSet("CenterMold", () => OnMoldCentered(mold)));
        var center = EnvCamera.ViewportToWorld(new(0.5f, 0.5f, mold.Node.Position.Z));
        // Moving and turning sit on two tracks and run side by side, so both end after
        // MoldAnimateTime.
        set.AddTrack(0).AddMoveTo(mold.Node, center, MoldAnimateTime, MoldAnimateEase);
        set.AddTrack(1).AddRotateTo(mold.Node, new(0, 0, FilledTilt), MoldAnimateTime, MoldAnimateEase, minimizeRotation: true);
        set.Play();
        BreakGrp.IsSwitchedOn = true;
        BreakBG.SetColor(MoldCastData!.CastColor);
        BreakBG.Node.IsSwitchedOn = true;
        // Sorted 5 above the background, which is already shown while the mould is on its way and
        // would otherwise cover it.
        mold.SetSpriteOrder(BreakBG.BGSpriteOrder + CastOrderAboveBackground);
    }

    private void OnMoldCentered(MoldMakerMold mold)
    {
        // Not before it has arrived can the mould be hit, which TapMold needs to count a tap.
        mold.ColliderRef.Enabled = true;
        MoldGrp.IsSwitchedOn = false;
        FloatAnimateMold(mold.Node);
        BreakRingFX.Spawn(mold.Node);
        NextStep();
    }

    /// <summary>Bobs up and down until another one does.</summary>
    private void FloatAnimateMold(Node floating)
    {
        // Mould and cast share this one set, so the mould stops bobbing when the cast begins.
        _animateMoldCast?.Kill();
        // The present position becomes the middle of the movement, so the node must already be
        // where it is to float.
        var (rest, half) = (floating.LocalPosition, new Vector3(0, MoldCastAnimateYAmount / 2, 0));
        _animateMoldCast = Keep(Tween.CreateSet("AnimateMoldCast"));
        // With the default 1 and 1 it sinks 0.5 in a quarter of a second, rises 1 in half a second
        // and sinks back 0.5 in the last quarter. Ending where it began, the loop has no jump.
        var way = _animateMoldCast.AddTrack(0).Loop();
        way.AddLocalMoveTo(floating, rest - half, MoldCastAnimateTime * 0.25f, EaseType.EaseOutQuad);
        way.AddLocalMoveTo(floating, rest + half, MoldCastAnimateTime * 0.5f, EaseType.EaseInOutQuad);
        way.AddLocalMoveTo(floating, rest, MoldCastAnimateTime * 0.25f, EaseType.EaseInQuad);
        _animateMoldCast.Play();
    }
}
