namespace Pelmora.Activities.Pet.DressUp;

/// <summary>One thing to wear in the row. It tells the room what the child does with it, and shows whether the pet has it on.</summary>
public sealed class CostumeModule : InfiniteScrollModule
{
    private const float ShadowFadeHeight = 100;

    private Vector2 _originalShadowPos;
    private Color _originalShadowColor;

    public required Image Fill { get; set; }

    /// <summary>The mark of what is worn.</summary>
    public required Image Selected { get; set; }

    /// <summary>Stays in the row while the thing is lifted.</summary>
    public required Image Shadow { get; set; }

    public required NewContentBadge Badge { get; set; }
    public AccessoryUIItem? Data { get; private set; }
    public AccessoryType Type => Data?.Type ?? AccessoryType.NONE;

    private static PetDressUpLocation? Room => Managers.LocationManager.GetCurrentLocation<PetDressUpLocation>();

    public override void SetData(BaseInventoryData data)
    {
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
        if (Room?.IsWearingAccessory(Id, Type) == true)
            Wear(animate: false);
        else
            Remove(animate: false);
        Badge.Initialize(InvType.AccessoryUI, Id, pop: false);
    }

    public void Wear(bool animate)
    {
        Show(isWorn: true, animate);
        Badge.Hide(bounce: false);
        Managers.UnlocksManager.UseUnlockable(InvType.AccessoryUI, Id);
    }

    public void Remove(bool animate)
    {
        (Shadow.Color, Shadow.Node.UseBox().Place) = (_originalShadowColor, _originalShadowPos);
        Show(isWorn: false, animate);
        IsSelected = false;
    }

    public override void Reset() { }

    public override void Select()
    {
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

    public override void OnDrag(Vector2 position, Vector2 movement) => UpdateShadow();

    public override void ReleaseDragOut(Vector2 position) => Signal.Send(SignalType.CostumeDrop, position, this);

    public override void ReturnToDrawer()
    {
        // A shadow would show through the pale picture of what is worn.
        if (IsSelected || Selected.Node.IsSwitchedOn)
            return;
        Shadow.Node.IsSwitchedOn = true;
        Tween.StepFunction(_ => UpdateShadow(), 0.15f, EaseType.Linear, UpdateShadow);
    }

    protected override void Initialize() => (_originalShadowPos, _originalShadowColor) = (Shadow.Node.UseBox().Place, Shadow.Color);

    private void Show(bool isWorn, bool animate)
    {
        Fill.Color = Color.White.WithAlpha(isWorn ? 0.5f : 1);
        (Selected.Node.IsSwitchedOn, Shadow.Node.IsSwitchedOn) = (isWorn, !isWorn);
        if (animate)
            DefaultSelectAnim();
    }

    private void UpdateShadow()
    {
        var lift = Node.UseBox().Place;
        Shadow.Node.UseBox().Place = _originalShadowPos - lift;
        Shadow.Color = _originalShadowColor.WithAlpha(_originalShadowColor.A * (1 - MathF.Min(MathF.Abs(lift.Y) / ShadowFadeHeight, 1)));
    }
}
