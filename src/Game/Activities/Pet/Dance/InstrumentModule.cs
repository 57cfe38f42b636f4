/*
 * Mirrors in the tray whether an instrument stands on the stage, and turns taps and drags into
 * requests to that stage. Select asks the location to add or remove the instrument, and
 * ReleaseDragOut offers it to the speaker under the finger. The selected state follows only with
 * the answer: the stage calls PetDance_Ctrl.ShowOnStage, which calls Attach or Remove, and both
 * end in Show. SetData has to come first, since without Data these requests are not made.
 */
namespace Pelmora.Activities.Pet.Dance;

/// <summary>An instrument in the tray. It counts as selected while it is on the stage.</summary>
public sealed class InstrumentModule : LiftableModule
{
    private const float OnStageAlpha = 0.5f;

    public InstrumentItem? Data { get; private set; }
    public required NewContentBadge Badge { get; set; }

    private static PetDanceLocation? Location => Managers.LocationManager.GetCurrentLocation<PetDanceLocation>();

    public override void SetData(BaseInventoryData data)
    {
        Data = data as InstrumentItem;
        if (Data == null)
        {
            Log.Error($"'{data.Id}' is no instrument, so its place in the tray stays empty");
            return;
        }

        base.SetData(data);
        Node.Name = data.Id;
        Fill.Picture = Shadow.Picture = Data.Icon;
        Show(Location?.InstrumentIsActive(data.Id) == true, animate: false);
        InstantReturnOnRelease = false;
        Badge.Initialize(InvType.Instrument, data.Id, pop: false);
    }

    public void Attach(bool animate) => Show(isOnStage: true, animate);
    public void Remove(bool animate) => Show(isOnStage: false, animate);

    public override void Select()
    {
        if (IsTappedTwice())
            return;
        var isOnStage = IsSelected;
        DefaultSelectAnim();
        // The animation has no say in the selection, so the state from before the tap is put back.
        // If the stage then adds nothing, as for an item without a prefab, the module stays as it
        // was.
        IsSelected = isOnStage;
        Use();
        if (Data == null)
            return;
        if (isOnStage)
            Location?.AutoRemoveInstrument(Data);
        else
            Location?.AutoAssignInstrument(Data);
    }

    // Only the stage says what is selected.
    public override void Unselect() { }
    public override void MarkSelected() { }

    public override void DragOut()
    {
        Shadow.Node.IsSwitchedOn = false;
        InstantReturnOnRelease = false;
        Use();
    }

    public override void ReleaseDragOut(Vector2 position)
    {
        // Stays false when no speaker was hit, as DragOut has cleared the result of the drag
        // before.
        if (Data != null && Location?.HandleDropInstrument(Data, position) == true)
            InstantReturnOnRelease = true;
    }

    private void Show(bool isOnStage, bool animate)
    {
        Fill.Color = Color.White.WithAlpha(isOnStage ? OnStageAlpha : 1);
        Selected.Node.IsSwitchedOn = isOnStage;
        Shadow.Node.IsSwitchedOn = !isOnStage;
        ResetShadow();
        if (animate)
            DefaultSelectAnim();
        // Set after the animation, so that this value is the one that stays.
        IsSelected = isOnStage;
    }

    private void Use()
    {
        Managers.UnlocksManager.UseUnlockable(InvType.Instrument, Id);
        Badge.Hide(bounce: true);
    }
}
