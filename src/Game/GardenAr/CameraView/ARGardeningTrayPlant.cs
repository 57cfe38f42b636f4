using Pelmora.Engine.Interface.Pointers;
using Pelmora.GardenAr.Garden;

namespace Pelmora.GardenAr.CameraView;

/// <summary>One plant of the tray. Drawn upwards it comes along with the finger; sideways it moves the row.</summary>
public sealed class ARGardeningTrayPlant : Component
{
    private GardeningPlantData? _plantData;
    private GardeningPlant? _plant;

    public required PointerEvents EventTrigger { get; set; }
    public required Node PlantParent { get; set; }

    /// <summary>The row that it stands in.</summary>
    public ScrollView? ScrollRect { get; set; }
    public Action<GardeningPlantData>? OnBeginDragCallback { get; set; }
    public Action<GardeningPlantData>? OnClickCallback { get; set; }

    public void OnStartDrag() => Tell(OnBeginDragCallback);
    public void OnClick() => Tell(OnClickCallback);

    public void SetPlant(GardeningPlantData data)
    {
        _plantData = data;
        _plant = Managers.PlantBuilder.CreatePlant(
            data, PlantParent, includeDirt: true, isColliderActive: false, isInPot: true);
        Node.SetLayerOfAll(Node.Layer);
    }

    /// <summary>Lets its plant stand somewhere else for a while; without a place, it comes back into the row.</summary>
    public void PutPlantOn(Node? place)
    {
        if (!_plant.Exists())
            return;
        place ??= PlantParent;
        _plant.Node.SetParent(place, keepWorldPlace: false);
        _plant.SetLayer(place.Layer);
    }

    protected override void OnStart()
    {
        Listen(EventTrigger.BeginDrag, BeginDrag);
        Listen(EventTrigger.Click, OnClick);
    }

    private void BeginDrag(PointerEvent pointer)
    {
        var way = Vector2.Abs(pointer.Position - pointer.PressPosition);
        if (way.X > way.Y && ScrollRect is { } row)
        {
            pointer.DragTarget = row.Node;
            row.OnBeginDrag(pointer);
        }
        else
        {
            OnStartDrag();
        }
    }

    private void Tell(Action<GardeningPlantData>? listener)
    {
        if (_plantData != null)
            listener?.Invoke(_plantData);
    }
}
