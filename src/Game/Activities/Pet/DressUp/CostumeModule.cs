/*
 * Fills a cell of the row with one accessory, registers it with the dress-up room and shows it
 * pale when worn. Taps, drags and drops do not dress the pet here: they go out as signals, and the
 * room answers by calling Wear or Remove on the cell. SetData may run again with another item, so
 * it first gives up the old registration.
 */
namespace Pelmora.Activities.Pet.DressUp;

/// <summary>
/// One thing to wear in the row. It tells the room what the child does with it, and shows whether the pet has it on.
/// </summary>
public sealed class CostumeModule : LiftableModule
{
    public required NewContentBadge Badge { get; set; }
    public AccessoryUIItem? Data { get; private set; }
    public AccessoryType Type => Data?.Type ?? AccessoryType.NONE;

    private static PetDressUpLocation? Room => Managers.LocationManager.GetCurrentLocation<PetDressUpLocation>();

    public override void SetData(BaseInventoryData data)
    {
        // Done while Data still holds the old item, or the room would go on reaching this cell
        // under an id that it no longer shows.
        if (Data != null)
            Room?.UnregisterAccessoryUI(Data);
        Data = data as AccessoryUIItem;
        if (Data == null)
        {
            Log.Error("Error: Could not convert data to PatternData.");
            return;
        }

        Node.Name = Data.Id;
        Fill.Picture = Shadow.Picture = Data.Icon;
        base.SetData(data);
        Room?.RegisterAccessoryUI(this);
        // The room knows what is worn, so a cell filled anew shows the right state at once.
        // Without a room it counts as not worn.
        if (Room?.IsWearingAccessory(Id, Type) == true)
            Wear(animate: false);
        else
            Remove(animate: false);
        Badge.Initialize(InvType.AccessoryUI, Id, pop: false);
    }

    /// <summary>
    /// Showing a thing as worn also hides its badge and reports it as used, even when nothing is
    /// animated.
    /// </summary>
    public void Wear(bool animate)
    {
        Show(isWorn: true, animate);
        Badge.Hide(bounce: false);
        Managers.UnlocksManager.UseUnlockable(InvType.AccessoryUI, Id);
    }

    public void Remove(bool animate)
    {
        ResetShadow();
        Show(isWorn: false, animate);
        IsSelected = false;
    }

    public override void Select()
    {
        // The room puts a thing on or takes it off at each signal, so a second one from a double
        // tap would undo the first.
        if (IsTappedTwice())
            return;
        MarkSelected();
        Log.Warning($"Select Sticker: {Id} Id: {Id}", isRoutine: true);
        Signal.Send(SignalType.CostumeSelect, this);
    }

    public override void Unselect() => IsSelected = false;

    public override void MarkSelected() => DefaultSelectAnim();

    public override void DragOut()
    {
        Log.Message($"Drag out Sticker: {Id}");
        Shadow.Node.IsSwitchedOn = false;
        Signal.Send(SignalType.CostumeDragStart, this);
    }

    public override void ReleaseDragOut(Vector2 position) => Signal.Send(SignalType.CostumeDrop, position, this);

    public override void ReturnToDrawer()
    {
        // A shadow would show through the pale picture of what is worn.
        if (!Selected.Node.IsSwitchedOn)
            base.ReturnToDrawer();
    }

    private void Show(bool isWorn, bool animate)
    {
        Fill.Color = Color.White.WithAlpha(isWorn ? 0.5f : 1);
        (Selected.Node.IsSwitchedOn, Shadow.Node.IsSwitchedOn) = (isWorn, !isWorn);
        if (animate)
            DefaultSelectAnim();
    }
}
