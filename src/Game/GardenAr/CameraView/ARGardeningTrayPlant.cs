using Pelmora.Engine.Interface.Pointers;
using Pelmora.GardenAr.Garden;

namespace Pelmora.GardenAr.CameraView;

/// <summary>
/// One plant of the tray, which comes along with a finger. Only in a row that is too long for its window, a finger that goes
/// sideways moves the row, until it leaves it.
/// </summary>
public sealed class ARGardeningTrayPlant : Component
{
    private GardeningPlantData? _plantData;
    private ScrollView? _movedRow;

    public required PointerEvents EventTrigger { get; set; }
    public required Node PlantParent { get; set; }

    public Action<GardeningPlantData>? OnBeginDragCallback { get; set; }
    public Action<GardeningPlantData>? OnClickCallback { get; set; }

    public void OnStartDrag() => Tell(OnBeginDragCallback);
    public void OnClick() => Tell(OnClickCallback);

    public void SetPlant(GardeningPlantData data)
    {
        _plantData = data;
        Managers.PlantBuilder.CreatePlant(
            data, PlantParent, includeDirt: true, isColliderActive: false, isInPot: true);
        Node.SetLayerOfAll(Node.Layer);
    }

    protected override void OnStart()
    {
        Listen(EventTrigger.BeginDrag, BeginDrag);
        Listen(EventTrigger.Drag, Drag);
        Listen(EventTrigger.EndDrag, LetRowGo);
        Listen(EventTrigger.Click, OnClick);
    }

    private void BeginDrag(PointerEvent pointer)
    {
        var way = Vector2.Abs(pointer.Position - pointer.PressPosition);
        _movedRow = way.X > way.Y && Node.FindInParents<ScrollView>() is { IsHorizontal: true } row ? row : null;
        if (_movedRow == null)
            TakeOut(pointer);
        else
            _movedRow.OnBeginDrag(pointer);
    }

    private void Drag(PointerEvent pointer)
    {
        if (_movedRow is not { } row)
            return;
        row.OnDrag(pointer);
        pointer.MayClick &= !PointerRouter.HasSlipped(pointer);
        if (Node.FindInParents<Canvas>()?.PointOn(row.Node, pointer.Position) is not { } point
            || point.Y < row.Node.UseBox().Rect.Max.Y)
            return;
        LetRowGo(pointer);
        TakeOut(pointer);
    }

    private void TakeOut(PointerEvent pointer)
    {
        // Let go over the tray, it would be a tap as well, and bring a second plant.
        pointer.MayClick = false;
        OnStartDrag();
    }

    private void LetRowGo(PointerEvent pointer)
    {
        _movedRow?.OnEndDrag(pointer);
        _movedRow = null;
    }

    private void Tell(Action<GardeningPlantData>? listener)
    {
        if (_plantData != null)
            listener?.Invoke(_plantData);
    }
}
