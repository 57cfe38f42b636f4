/*
 * Runs the second floor from loading the moulds to handing over the filled one. Start loads them
 * onto the belt, and ArriveOnSecondFloor, which needs that loading to be finished, brings the belt
 * in and later enables the nozzle. A press on the nozzle starts FillMold, which locks the belt,
 * plays the filling and goes on through CenterMold and OnMoldCentered to the next step. The belt's
 * index is used to look up _molds, so both must hold the moulds in the same order.
 * Works.TargetMold carries the choice onward and also marks that a filling has begun.
 */
using MoldMakerOnboardingStep = Pelmora.Activities.Lab.Molds.MoldMakerLocation.MoldMakerOnboardingStep;

namespace Pelmora.Activities.Lab.Molds;

/// <summary>On the second floor a mould is chosen and filled, and floats up to be broken.</summary>
public sealed class MoldStep(MoldMakerLocation works, MoldMotion motion) : MoldMakerStep(works)
{
    [NamesText] private const string NoMoldsText = "molds-missing";
    private const float FilledTilt = -10;

    private readonly List<MoldMakerMold> _molds = [];
    private bool _tappedToFillMold;
    private MoldMakerMoldCastFX? _moldCastFX;

    private MoldMakerBelt Belt => Works.MoldsBelt;

    public override void Start()
    {
        Works.ToggleButtons(restart: false, done: false);
        Works.MoldGrp.IsSwitchedOn = true;
        Works.Run(LoadMolds());
    }

    public override void Stop()
    {
        Works.MoldGrp.Destroy();
        if (_moldCastFX.Exists())
            _moldCastFX.Despawn();
    }

    /// <summary>The first floor is out of sight, for good.</summary>
    public void ArriveOnSecondFloor()
    {
        Works.Pipes.Node.Destroy();
        Works.FirstFloorGrp.Destroy();
        Works.Tank.Node.Destroy();
        Works.ToggleButtons(restart: false, done: false);
        Works.HidesWayBack = false;
        if (_molds.Count == 0)
        {
            GenericMessage_Ctrl.Show("Sorry!", Managers.LocalizationManager.GetText(NoMoldsText), Works.LeaveBack);
            return;
        }

        Belt.AnimateIn();
        // Pressed earlier, the nozzle would choose a mould that the child has not seen.
        Works.Tween.Wait(
            Belt.BeltAnimateInDelayTime + Belt.BeltAnimateInTime, () => Works.MoldsNosselCollider.Enabled = true);
        Works.DelaySFX("MoldMaker_Molds_Enter", Belt.BeltAnimateInDelayTime);
        Works.Tween.Wait(Belt.BeltAnimateInDelayTime + 0.5f, () => Works.Say("MoldMaker_Step4_PickMold"));
        ShowOnboardingStepIfDue(MoldMakerOnboardingStep.TapFillMold, 10);
    }

    public override void OnTap(Vector2 position) => Belt.OnTap(position);
    public override void OnDragStart(Vector2 position) => Belt.OnDragStart(position);
    public override void OnDragUpdate(Vector2 position, Vector2 delta) => Belt.OnDragUpdate(position, delta);
    public override void OnDragEnd(Vector2 position) => Belt.OnDragEnd();
    public override void LateUpdate() => Belt.OnLateUpdate();

    public override void OnDown(Vector2 position)
    {
        if (Works.EnvCamera.CheckTouch(position, Layers.All, 150)?.Collider != Works.MoldsNosselCollider)
            return;
        ToggleNozzle(isPressed: true);
        Managers.InputManager.Hold();
        // With no mould below, nothing may come out, and nothing may be locked.
        if (Works.TargetMold == null && _molds.ElementAtOrDefault(Belt.CurrentIndex) is { } mold)
            Works.Run(FillMold(mold));
        if (_tappedToFillMold)
            return;
        _tappedToFillMold = true;
        Works.Hints.Complete(MoldMakerOnboardingStep.TapFillMold);
    }

    /// <summary>
    /// Letting go only swaps the pictures of the button; a filling that has begun runs on.
    /// </summary>
    public override void OnUp() => ToggleNozzle(isPressed: false);

    public override void Unload()
    {
        foreach (var mold in _molds.Where(mold => mold.Exists()))
        {
            // The belt gives up the node before it is destroyed, so that it is not left holding a
            // dead one. A mould that was broken open is gone already and was filtered out above.
            if (Belt.Exists())
                Belt.RemoveItem(mold.Node);
            mold.Node.Destroy();
        }

        _molds.Clear();
        Managers.Inventory.UnloadType(InvType.Mold);
    }

    public override void ShowHint()
    {
        if (!_tappedToFillMold)
            Play("MoldMaker_Step4_TapToFill", OnboardingGesture.TAP, [Works.MoldsNosselButtonUP.Position], 1, 0.5f);
    }

    private IEnumerator<Step> LoadMolds()
    {
        if (_molds.Count > 0)
            yield break;
        Unload();
        yield return Step.After(Works.Run(Managers.Inventory.LoadType(InvType.Mold)));
        var usual = Managers.AssetManager.MoldsData?.DefaultMold ?? "";
        var items = Managers.Inventory.GetUnlockedItemList<MoldItem>(InvType.Mold);
        // What has been mixed must find its way out, even before the first mould is earned.
        if (items.Length == 0 && Managers.Inventory.GetItem<MoldItem>(InvType.Mold, usual) is { } only)
            items = [only];
        // Sorted by id under the rules of the current culture, so the belt does not depend on the
        // order of the inventory.
        foreach (var item in items.OrderBy(item => item.Id, StringComparer.CurrentCulture))
        {
            var mold = Works.MoldPrefab.Spawn<MoldMakerMold>();
            Belt.AddItem(mold.Node);
            (mold.Icon.Picture, mold.Id) = (item.Icon, item.Id);
            // The count before adding is the mould's own index in _molds: 0 for the first, 1 for
            // the second.
            mold.Setup(_molds.Count);
            mold.ColliderRef.Enabled = true;
            _molds.Add(mold);
        }

        // The index is -1 when the usual mould is not among them.
        Belt.ArriveAt(_molds.FindLastIndex(mold => mold.Id == usual));
        ToggleNozzle(isPressed: false);
    }

    private void ToggleNozzle(bool isPressed) =>
        (Works.MoldsNosselButtonDN.IsSwitchedOn, Works.MoldsNosselButtonUP.IsSwitchedOn) = (isPressed, !isPressed);

    private IEnumerator<Step> FillMold(MoldMakerMold mold)
    {
        // Set before the first wait, because OnDown starts a filling only while this is null.
        Works.TargetMold = mold;
        Works.HidesWayBack = true;
        // Nothing may change the choice from here on; OnMoldCentered enables the collider of the
        // chosen mould again.
        _molds.ForEach(other => other.ColliderRef.Enabled = false);
        Belt.Disable();
        Managers.UnlocksManager.UseUnlockable(InvType.Mold, mold.Id);
        mold.Badge.Hide(bounce: true);
        var color = Works.MoldCastData!.CastColor;
        Works.MoldCastData.MoldId = mold.Id;
        // A belt still moving would carry the mould away from under the nozzle, so nothing pours
        // until it rests.
        yield return Step.Until(() => !Belt.IsAnimating);

        Managers.SoundManager.PlaySound("MoldMaker_Molds_Fill");
        Works.MoldsNosselFX.SetColor(color);
        Works.MoldsNosselFX.Node.IsSwitchedOn = true;
        Works.MoldsNosselFX.Setup();
        yield return Step.Seconds(1);

        _moldCastFX = Works.MoldCastFX.Spawn<MoldMakerMoldCastFX>(mold.Node);
        _moldCastFX.SetColor(color);
        _moldCastFX.Setup();
        yield return Step.Seconds(3);

        // Comes 4 seconds after the pouring began, even if the finger is still down.
        ToggleNozzle(isPressed: false);
        yield return Step.Seconds(2);
        CenterMold(mold);
    }

    private void CenterMold(MoldMakerMold mold)
    {
        Works.MoldAnimator.SetTrigger("Hide");
        Managers.SoundManager.PlaySound("MoldMaker_Molds_Exit");
        // The effect was spawned on the mould; moved to the belt, it does not travel to the centre
        // with it.
        if (_moldCastFX.Exists())
            _moldCastFX.Node.SetParent(Belt.Node);
        // Freed from its parent, the mould no longer moves or hides with it.
        mold.Node.SetParent(null);
        mold.ToggleShadow(false);
        var set = Works.Tween.CreateSet("CenterMold", () => OnMoldCentered(mold));
        var center = Works.EnvCamera.ViewportToWorld(new(0.5f, 0.5f, mold.Node.Position.Z));
        // Two tracks with the same time and ease, so that moving and tilting run side by side and
        // end together.
        set.AddTrack(0).AddMoveTo(mold.Node, center, Works.MoldAnimateTime, Works.MoldAnimateEase);
        set.AddTrack(1).AddRotateTo(
            mold.Node, new(0, 0, FilledTilt), Works.MoldAnimateTime, Works.MoldAnimateEase, minimizeRotation: true);
        set.Play();
        Works.BreakGrp.IsSwitchedOn = true;
        Works.BreakBG.SetColor(Works.MoldCastData!.CastColor);
        Works.BreakBG.Node.IsSwitchedOn = true;
        mold.SetSpriteOrder(Works.CastOrder);
    }

    private void OnMoldCentered(MoldMakerMold mold)
    {
        mold.ColliderRef.Enabled = true;
        Works.MoldGrp.IsSwitchedOn = false;
        // Starts only now, since the float takes the present place as its middle and would
        // otherwise work against the move to the centre.
        motion.FloatAnimateMold(mold.Node);
        Works.BreakRingFX.Spawn(mold.Node);
        Works.NextStep();
    }
}
