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
        _plant = BuildOn(PlantParent);
        Node.SetLayerOfAll(Node.Layer);
    }

    /// <summary>Another one that looks like it, for whoever shows what can be done with it.</summary>
    public GardeningPlant? BuildOn(Node parent)
    {
        if (_plantData == null)
            return null;
        var plant = Managers.PlantBuilder.CreatePlant(
            _plantData, parent, includeDirt: true, isColliderActive: false, isInPot: true);
        plant.SetLayer(parent.Layer);
        return plant;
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
