namespace Pelmora.Activities.Lab.Crafting;

/// <summary>One part in the tray. It can be tapped or carried to the toy, as often as the child likes.</summary>
public sealed class CraftablePartModule : InfiniteScrollModule
{
    private const float ShadowFadeHeight = 100;
    private const int LargestIcon = 399;

    private CraftingLocation? _loc;
    private Vector2 _originalShadowPos;
    private Color _originalShadowColor;

    public required Image Fill { get; set; }

    /// <summary>The mark of what is worn.</summary>
    public required Image Selected { get; set; }

    /// <summary>Stays in the tray while the part is lifted.</summary>
    public required Image Shadow { get; set; }
    public NewContentBadge? Badge { get; set; }
    public CraftablePartUIItem? Data { get; private set; }

    public override void SetData(BaseInventoryData data)
    {
        _loc ??= Managers.LocationManager.GetCurrentLocation<CraftingLocation>();
        if (data is not CraftablePartUIItem part)
        {
            Log.Error("Error: Could not convert data to CraftablePartUIItem.");
            return;
        }

        Node.Name = part.Id;
        Fill.Picture = Shadow.Picture = part.Icon;
        if (part.Icon is { } icon)
        {
            var box = Fill.Node.UseBox();
            box.Size = icon.Texture.Height > LargestIcon ? new(box.Size.Y * icon.Texture.Width / icon.Texture.Height, box.Size.Y) : icon.Size;
        }

        base.SetData(data);
        Data = part;
        Wear(_loc?.IsUsingPart(part.Id) == true);
        Badge?.Initialize(InvType.CraftingUI, Id, pop: false);
    }

    public override void Select()
    {
        MarkSelected();
        Log.Warning($"Select Sticker: {Id} Id: {Id}", isRoutine: true);
        Signal.Send(SignalType.CraftablePartSelect, this);
    }

    public override void MarkSelected()
    {
        DefaultSelectAnim();
        IsSelected = false;
    }

    public override void Unselect() => IsSelected = false;

    public override void Reset() { }

    public override void OnDrag(Vector2 position, Vector2 movement) => UpdateShadow();

    public override void DragOut()
    {
        Log.Message($"Drag out Sticker: {Id}");
        Shadow.Node.IsSwitchedOn = false;
    }

    public override void ReleaseDragOut(Vector2 position) => Signal.Send(SignalType.CraftablePartDrop, position, this);

    public override void ReturnToDrawer()
    {
        if (IsSelected)
            return;
        Shadow.Node.IsSwitchedOn = true;
        Tween.StepFunction(_ => UpdateShadow(), 0.15f, EaseType.Linear, UpdateShadow);
    }

    public void UpdateShadow()
    {
        var lift = Node.UseBox().Place;
        Shadow.Node.UseBox().Place = _originalShadowPos - lift;
        Shadow.Color = _originalShadowColor.WithAlpha(_originalShadowColor.A * (1 - MathF.Min(MathF.Abs(lift.Y) / ShadowFadeHeight, 1)));
    }

    protected override void Initialize() => (_originalShadowPos, _originalShadowColor) = (Shadow.Node.UseBox().Place, Shadow.Color);

    private void Wear(bool isWorn)
    {
        Fill.Color = Color.White;
        (Shadow.Color, Shadow.Node.UseBox().Place) = (_originalShadowColor, _originalShadowPos);
        (Selected.Node.IsSwitchedOn, Shadow.Node.IsSwitchedOn) = (isWorn, !isWorn);
        IsSelected = false;
    }
}
