/*
 * Spawns a jar for each unlocked modifier that has a usable prefab, and lets the child scroll the
 * belt or carry a jar to the tank. What lies under the finger at the start of a drag decides which
 * of the two the whole drag does. A drop on the tank stores the jar's id in the cast data; a drop
 * elsewhere gives the jar back. Stop leaves the jars in place, while Unload destroys them and
 * releases their inventory type.
 */
using MoldMakerOnboardingStep = Pelmora.Activities.Lab.Molds.MoldMakerLocation.MoldMakerOnboardingStep;

namespace Pelmora.Activities.Lab.Molds;

/// <summary>Jars come by on a belt, and the child may drop one of them into the tank.</summary>
public sealed class ModifyStep(MoldMakerLocation works) : MoldMakerStep(works)
{
    private readonly List<MoldMakerModifier> _modifiers = [];
    /// <summary>
    /// The jar being carried; null during a drag means that the belt is being pulled.
    /// </summary>
    private MoldMakerModifier? _targetModifier;
    /// <summary>
    /// Set when the drag hint is shown, and cleared by the next pour, which completes the hint.
    /// </summary>
    private MoldMakerModifier? _onboardingDragTarget;

    private MoldMakerBelt Belt => Works.ModifiersBelt;

    public override void Start()
    {
        Works.ToggleButtons(restart: true, done: true);
        Works.Dialog?.DoneButton.IsInteractable = false;
        Works.ModifyGrp.IsSwitchedOn = true;
        Works.Tank.ColliderRef.Enabled = false;
        Works.DestroyAllEffects();
        Works.Run(LoadModifers());
    }

    public override void Stop()
    {
        // The step can end while a jar is still held, so it is let go as after a missed drop.
        if (_targetModifier != null)
            ReturnModifier(_targetModifier);
        Works.ModifyAnimator.SetTrigger("Hide");
        Works.Dialog?.DoneButton.IsInteractable = true;
        Managers.SoundManager.PlaySound("MoldMaker_Modifiers_Exit");
    }

    public override void OnTap(Vector2 position)
    {
        Belt.OnTap(position);
        Works.TapTank(position);
    }

    public override void OnDragStart(Vector2 position)
    {
        _targetModifier = Works.EnvCamera.CheckRay<MoldMakerModifier>(position);
        // During a drag, the tank can be hit just while a jar is carried.
        Works.Tank.ColliderRef.Enabled = _targetModifier != null;
        if (_targetModifier == null)
        {
            Belt.OnDragStart(position);
            return;
        }

        _targetModifier.OnDrag();
        Managers.InputManager.Hold();
        Managers.SoundManager.PlaySound("General_ObjectPickUp");
        // A hint still playing would get in the way of the child's own drag.
        Managers.OnboardingManager.Stop();
    }

    public override void OnDragUpdate(Vector2 position, Vector2 delta)
    {
        Works.Tank.ColliderRef.Enabled = _targetModifier != null;
        if (_targetModifier != null)
            Works.EnvCamera.Carry(_targetModifier.Node, position, delta, Works.ModifierDragZ);
        else
            Belt.OnDragUpdate(position, delta);
    }

    public override void OnDragEnd(Vector2 position)
    {
        if (_targetModifier == null)
            Belt.OnDragEnd();
        else if (Works.FindTank(position) != null)
            PourModifier(_targetModifier);
        else
            ReturnModifier(_targetModifier);
        _targetModifier = null;
        // This has to follow FindTank above, which looks for the tank at the place of the drop.
        Works.Tank.ColliderRef.Enabled = false;
    }

    public override void LateUpdate()
    {
        if (Belt.Exists())
            Belt.OnLateUpdate();
    }

    public override void Unload()
    {
        foreach (var modifier in _modifiers.Where(modifier => modifier.Exists()))
        {
            // The belt lets go of the node before it is destroyed, so that it does not keep a dead
            // item. On teardown the belt itself may already be gone.
            if (Belt.Exists())
                Belt.RemoveItem(modifier.Node);
            modifier.Node.Destroy();
        }

        _modifiers.Clear();
        Managers.Inventory.UnloadType(InvType.MoldModifier);
        Works.DestroyAllEffects();
    }

    public void TakeOutModifier()
    {
        // The test needs the old id, so it comes before the id is cleared below; without a
        // modifier there is no puff.
        if (Works.MoldCastData!.ModifierId.Length > 0)
            Works.SpawnEffect(Works.ModifierPoofFX, Works.Tank.ModifiersPos.Position);
        Works.Tank.ClearModifier(fadeOut: false);
        Works.Tank.SpawnTankRippleFX(Works.Tank.CurrentColor);
        Works.MoldCastData.ModifierId = "";
    }

    public override void ShowHint()
    {
        // With a modifier already in the tank, the hint points to the way on instead of to another
        // jar.
        if (Works.MoldCastData!.ModifierId.Length > 0)
        {
            Works.Dialog?.PointAtDone();
            return;
        }

        // The belt's index is used for this list too, so both must be filled in the same order. An
        // index outside the list shows no hint.
        if (_modifiers.ElementAtOrDefault(Belt.CurrentIndex) is not { } modifier)
            return;
        _onboardingDragTarget = modifier;
        // The gesture starts at the belt's own X and Z, with just the height taken from the jar's
        // icon.
        var jar = Belt.Node.Position with { Y = modifier.IconBase.Node.Position.Y };
        Play("MoldMaker_Step2_AddEffect", OnboardingGesture.DRAG, [jar, Works.Tank.ModifiersPos.Position], 0.75f, 0.5f);
    }

    private IEnumerator<Step> LoadModifers()
    {
        if (_modifiers.Count > 0)
            yield break;
        Unload();
        yield return Step.After(Works.Run(Managers.Inventory.LoadType(InvType.MoldModifier)));
        foreach (var item in Managers.Inventory.GetUnlockedItemList<MoldModifierItem>(InvType.MoldModifier))
        {
            // Items without a prefab, or whose prefab has no modifier, are left out of both belt
            // and list, which keeps their indexes alike.
            if (item.ItemPrefab?.Spawn() is not { } node)
                continue;
            if (node.Find<MoldMakerModifier>() is not { } modifier)
            {
                node.Destroy();
                continue;
            }

            Belt.AddItem(node);
            (modifier.Id, modifier.ModifierItem) = (item.Id, item);
            modifier.SetColor(Works.Tank.CurrentColor);
            modifier.Setup();
            _modifiers.Add(modifier);
            // No jar has a mark of its own, so what leads here is done with it once they have come by.
            Managers.UnlocksManager.UseUnlockable(InvType.MoldModifier, item.Id);
            // One jar per frame spreads the cost of spawning.
            yield return Step.NextFrame;
        }

        // When the default is not among the jars, the index handed over is -1.
        Belt.ArriveAt(_modifiers.FindLastIndex(modifier => modifier.Id == Managers.AssetManager.MoldsData?.DefaultMoldModifier));
        Belt.AnimateIn();
        Works.DelaySFX("MoldMaker_Modifiers_Enter", Belt.BeltAnimateInDelayTime);
        // Delay and travel time are added, so with a delay of 1 and a travel of 2 seconds the hint
        // waits 3, until the belt has come in.
        ShowOnboardingStepIfDue(MoldMakerOnboardingStep.DragDropModifier, Belt.BeltAnimateInDelayTime + Belt.BeltAnimateInTime);
        Works.Dialog?.DoneButton.IsInteractable = true;
    }

    private void PourModifier(MoldMakerModifier modifier)
    {
        Works.Tank.OnDropModifier(modifier);
        Works.SpawnEffect(Works.ModifierPoofFX, Works.Tank.ModifiersPos.Position);
        Managers.SoundManager.PlaySound("MoldMaker_Modifiers_DropBurst");
        Works.MoldCastData!.ModifierId = modifier.Id;
        Managers.UnlocksManager.UseUnlockable(InvType.MoldModifier, modifier.Id);
        // Any jar that is poured completes the hint, not just the one it pointed at, but the hint
        // must have been shown first.
        if (_onboardingDragTarget == null)
            return;
        Works.Hints.Complete(MoldMakerOnboardingStep.DragDropModifier);
        _onboardingDragTarget = null;
    }

    private void ReturnModifier(MoldMakerModifier modifier)
    {
        // Cleared here as well because Stop calls this outside a drag's end.
        _targetModifier = null;
        modifier.OnDropped();
        ShowOnboardingStepIfDue(MoldMakerOnboardingStep.DragDropModifier, SecondsBeforeHintAgain);
    }
}
