/*
 * Fills one cell of the parts tray from a CraftablePartUIItem and turns touches into signals. A
 * tap sends CraftablePartSelect and a release after dragging sends CraftablePartDrop with the
 * position. Both signals carry the module itself, and CraftingLocation reads the part from its
 * Data, so SetData has to accept an item before a touch can have any effect.
 */
namespace Pelmora.Activities.Lab.Crafting;

/// <summary>One part in the tray. It can be tapped or carried to the toy, as often as the child likes.</summary>
public sealed class CraftablePartModule : LiftableModule
{
    private const int LargestIcon = 399;

    private CraftingLocation? _loc;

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
            // An icon taller than the limit keeps the height of the box and takes its width from
            // the texture's proportions: a 600 by 800 texture in a box 200 high becomes 150 wide.
            // Smaller icons get their own size.
            var box = Fill.Node.UseBox();
            box.Size = icon.Texture.Height > LargestIcon
                ? new(box.Size.Y * icon.Texture.Width / icon.Texture.Height, box.Size.Y)
                : icon.Size;
        }

        base.SetData(data);
        Data = part;
        // A missing workshop counts as "not worn", so the cell then shows its shadow and no mark.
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

    public override void DragOut()
    {
        Log.Message($"Drag out Sticker: {Id}");
        // The shadow stays off until Wear runs again with the next SetData.
        Shadow.Node.IsSwitchedOn = false;
    }

    public override void ReleaseDragOut(Vector2 position) => Signal.Send(SignalType.CraftablePartDrop, position, this);

    private void Wear(bool isWorn)
    {
        Fill.Color = Color.White;
        ResetShadow();
        (Selected.Node.IsSwitchedOn, Shadow.Node.IsSwitchedOn) = (isWorn, !isWorn);
        IsSelected = false;
    }
}
