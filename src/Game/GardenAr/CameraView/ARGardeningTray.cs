using Stage = Pelmora.Save.GardeningPlantData.GardeningPlantGrowthStage;

namespace Pelmora.GardenAr.CameraView;

/// <summary>Offers the grown plants of the child's garden, or a few others as long as there are none.</summary>
public sealed class ARGardeningTray : Component
{
    private static readonly GardeningSeedType[] Usual =
    [
        GardeningSeedType.Cactus, GardeningSeedType.Monstera, GardeningSeedType.Venus,
    ];

    /// <summary>For the rim, and for the button on its corner.</summary>
    private const float RoomBesidePlants = 420;

    private readonly List<ARGardeningTrayPlant> _plants = [];

    public required Template PlantObject { get; set; }

    /// <summary>The plants stand in it, in a row.</summary>
    public required Node Tray { get; set; }
    public required ScrollView ScrollRect { get; set; }

    /// <summary>Lies under the plants, and slides on its own.</summary>
    public required Node Ground { get; set; }

    /// <summary>Slides in and out.</summary>
    public Node RectTransform => Node;
    public IReadOnlyList<ARGardeningTrayPlant> Plants => _plants;

    public Action? OnForceClosed { get; set; }
    public Action<GardeningPlantData>? OnDragPlantCallback { get; set; }
    public Action<GardeningPlantData>? OnClickPlantCallback { get; set; }

    public void Open()
    {
        Node.IsSwitchedOn = true;
        FitRow();
    }

    public void Close() => Node.IsSwitchedOn = false;

    public void CreatePlant(GardeningPlantData data)
    {
        var plant = PlantObject.Spawn<ARGardeningTrayPlant>(Tray);
        plant.SetPlant(data);
        plant.OnBeginDragCallback = OnStartDragPlant;
        plant.OnClickCallback = OnClickPlant;
        _plants.Add(plant);
    }

    protected override void OnStart()
    {
        foreach (var plant in Managers.SaveManager.SaveFile?.Plants.GetPlants() ?? [])
        {
            if (plant.Growth == Stage.Grown)
                CreatePlant(plant);
        }

        foreach (var kind in _plants.Count > 0 ? [] : Usual)
        {
            var plant = new GardeningPlantData();
            plant.Randomize(isSprout: false, kind, index: 1);
            CreatePlant(plant);
        }

        FitRow();
        Listen(App.Current.Get<Screen>().Resized, FitRow);
    }

    /// <summary>A few plants have a small tray, many make a row to pull along.</summary>
    private void FitRow()
    {
        var plants = _plants.Sum(plant => plant.Node.UseBox().Size.X);
        var width = MathF.Min(App.Current.Get<Screen>().Width, plants + RoomBesidePlants);
        SetWidth(Node, width);
        SetWidth(Ground, width);
        var window = ScrollRect.Node.UseBox().Size.X;
        SetWidth(Tray, MathF.Max(window, plants));
        ScrollRect.IsHorizontal = plants > window;
    }

    private static void SetWidth(Node node, float width)
    {
        var box = node.UseBox();
        box.Size = box.Size with { X = width };
    }

    private void OnStartDragPlant(GardeningPlantData data)
    {
        OnForceClosed?.Invoke();
        OnDragPlantCallback?.Invoke(data);
    }

    private void OnClickPlant(GardeningPlantData data)
    {
        OnForceClosed?.Invoke();
        OnClickPlantCallback?.Invoke(data);
    }
}
