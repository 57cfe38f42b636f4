using Pelmora.GardenAr.Garden;
using Pelmora.GardenAr.Tracking;

namespace Pelmora.GardenAr.CameraView;

/// <summary>
/// Puts the child's plants into the room, where they can be moved, turned, made larger or smaller, and taken out again.
/// </summary>
public sealed class ARGardeningController : ARObjectController
{
    private const float StartScale = 2.5f;
    private const float PraiseChance = 0.05f;

    private readonly Dictionary<GardeningPlant, ARAnchor?> _plants = [];
    private readonly List<GardeningPlant> _adults = [];
    private GardeningPlant? _selectedPlant;
    private GardeningPlant? _draggingPlant;
    private GardeningPlant? _plantWithoutPlace;

    /// <summary>The surface over which a plant is being carried.</summary>
    private ARPlane? _ground;
    private bool _isTouching;
    private float _butterflySpawnTimer = 10;

    public required Template ButterflyPrefab { get; set; }
    public required ARGardeningTray GardeningTray { get; set; }

    /// <summary>All that stand in the room, each with the anchor that holds it there; with none while it is carried.</summary>
    public IReadOnlyDictionary<GardeningPlant, ARAnchor?> Plants => _plants;

    protected override IResizable? Selected => _selectedPlant;

    public GardeningPlant CreatePlant(GardeningPlantData data)
    {
        this.PlayOwnSound("Gardening_Plant_Drop_Room");
        // Pets too, or the remove button would take out what was chosen before together with the new plant.
        InputController.SelectNothing();
        var plant = Build(data, null);
        _plants[plant] = null;
        plant.Scale = StartScale;
        return plant;
    }

    /// <summary>Puts a plant where the child looks, or beside what stands there.</summary>
    public void ClickNewPlant(GardeningPlantData data)
    {
        if (!InputController.GetLookHit(out ARRaycastHit hit) || WorldMapController.GetGround(hit) is not { } ground)
            return;
        var plant = CreatePlant(data);
        plant.Node.Position = FindRoom(ground, hit.Position, plant);
        FaceChild(plant);
        PlacePlant(plant);
        SelectPlant(plant, isDragging: false);
    }

    /// <summary>
    /// A plant that comes out of the tray on a finger is not seen before there is ground for it, above the tray and the buttons.
    /// </summary>
    public void DragNewPlant(GardeningPlantData data)
    {
        var plant = CreatePlant(data);
        plant.Node.IsSwitchedOn = false;
        _plantWithoutPlace = plant;
        SelectPlant(plant, isDragging: true);
        MoveDraggedPlant();
    }

    public void PlacePlant(GardeningPlant plant)
    {
        plant.Jostle();
        plant.PlaySpawnEffect();
        if (Chance.Value > 1 - PraiseChance)
            this.PlayOwnSound("AR_That_Looks_Great");
        var previous = _plants.GetValueOrDefault(plant);
        var anchor = WorldMapController.AnchorManager.CreateAnchor(plant.Node.Position);
        plant.Node.SetParent(anchor.Node);
        if (previous.Exists())
            previous.Node.Destroy();
        _plants[plant] = anchor;
    }

    public void SelectPlant(GardeningPlant plant, bool isDragging)
    {
        ReleaseSelectedPlant();
        if (isDragging)
        {
            _draggingPlant = plant;
            Free(plant);
        }

        _selectedPlant = plant;
        plant.SetSelected(true);
    }

    public void ReleaseSelectedPlant()
    {
        if (_selectedPlant.Exists())
            _selectedPlant.SetSelected(false);
        _selectedPlant = null;
        ReleaseDraggedPlant();
    }

    public void ReleaseDraggedPlant()
    {
        var plant = _draggingPlant;
        _draggingPlant = null;
        if (!plant.Exists())
            return;
        if (plant == _plantWithoutPlace)
        {
            PutWhereChildLooks(plant);
            return;
        }

        if (_ground != null)
            plant.Node.Position = FindRoom(_ground, plant.Node.Position, plant);
        _ground = null;
        plant.SetSelected(plant == _selectedPlant);
        PlacePlant(plant);
    }

    public override void SelectObject(Node? thing)
    {
        ReleaseSelectedPlant();
        if (thing?.FindInParents<GardeningPlant>() is { } plant && _plants.ContainsKey(plant))
            SelectPlant(plant, isDragging: true);
    }

    public override void RemoveSelected()
    {
        if (_selectedPlant is not { } plant)
            return;
        (_selectedPlant, _draggingPlant) = (null, null);
        plant.SetColliderActive(false);
        plant.PlayDespawnEffect();
        Tween.Wait(1, () => TakeOut(plant), "remove");
    }

    /// <summary>Writes down what stands in the room, and where.</summary>
    public void SavePlants()
    {
        foreach (var (plant, anchor) in _plants)
        {
            if (anchor.Exists() && plant.Data is { } data)
            {
                SaveUtil.AR.SavePlant(
                    data, plant.Scale, plant.Node.LocalPosition, plant.Node.LocalAngles, anchor.TrackableId.SubId1,
                    anchor.TrackableId.SubId2);
            }
        }
    }

    public void SetupSavedPlants() => Run(BringBackPlants());

    protected override void OnStart()
    {
        base.OnStart();
        GardeningTray.OnClickPlantCallback = ClickNewPlant;
        GardeningTray.OnDragPlantCallback = DragNewPlant;
        Listen(WorldMapController.OnMapLoadedCallback, SetupSavedPlants);
        Listen(WorldMapController.OnMapSavedCallback, SavePlants);
    }

    protected override void Update()
    {
        if (InputController.IsInputEnd)
            ReleaseDraggedPlant();
        if (InputController.IsSingleInput)
            MoveDraggedPlant();
        InviteButterflies();
    }

    private static GardeningPlant Build(GardeningPlantData data, Node? parent)
    {
        var plant = Managers.PlantBuilder.CreatePlant(data, parent, includeDirt: true, isColliderActive: true, isInPot: false);
        plant.Collider.Node.FindOrAdd<ARObject>();
        return plant;
    }

    /// <summary>Turns to the child the side that it has looked at in the greenhouse.</summary>
    private void FaceChild(GardeningPlant plant)
    {
        var way = plant.Node.Position - InputController.Camera.Node.Position;
        plant.Node.Rotation = Angles.Turn(0, float.RadiansToDegrees(MathF.Atan2(way.X, way.Z)), 0);
    }

    private void MoveDraggedPlant()
    {
        _isTouching = InputController.GetTouchHit(out ARRaycastHit _);
        if (!_isTouching)
        {
            // A new plant is still on its way from the tray to the first surface.
            if (_draggingPlant != _plantWithoutPlace)
                ReleaseDraggedPlant();
            return;
        }

        var isNew = _draggingPlant == _plantWithoutPlace;
        var isOnItsWay = isNew
            ? ARInputController.TouchPosition.Y > GardeningTray.RectTransform.UseBox().Size.Y
            : InputController.IsMoving;
        if (!_draggingPlant.Exists() || !isOnItsWay || FindGround(out var place) is not { } ground)
            return;
        _ground = ground;
        _draggingPlant.Node.Position = ground.RestAt(place, _draggingPlant.Breadth);
        FaceChild(_draggingPlant);
        if (isNew)
            (_plantWithoutPlace, _draggingPlant.Node.IsSwitchedOn) = (null, true);
    }

    /// <summary>A plant that the finger let go too early to show a place for it stands where a tap would have put it.</summary>
    private void PutWhereChildLooks(GardeningPlant plant)
    {
        (_plantWithoutPlace, _selectedPlant) = (null, null);
        var count = _plants.Count;
        TakeOut(plant);
        ClickNewPlant(plant.Data!);
        if (_plants.Count < count)
            this.PlayOwnSound("Gardening_Removing_Plant_Room");
    }

    private void TakeOut(GardeningPlant plant)
    {
        if (_plants.Remove(plant, out var anchor) && anchor.Exists())
            anchor.Node.Destroy();
        if (plant.Exists())
            plant.Node.Destroy();
    }

    /// <summary>Takes a plant off the anchor that held it in its place.</summary>
    private void Free(GardeningPlant plant)
    {
        if (_plants.GetValueOrDefault(plant) is not { } anchor)
            return;
        plant.Node.SetParent(null);
        _plants[plant] = null;
        if (anchor.Exists())
            anchor.Node.Destroy();
    }

    private void InviteButterflies()
    {
        if (_plants.Count == 0)
            return;
        _adults.Clear();
        foreach (var plant in _plants.Keys)
        {
            if (plant.IsAdult)
                _adults.Add(plant);
        }

        if (_adults.Count == 0)
            return;
        _butterflySpawnTimer -= Clock.DeltaSeconds;
        if (_butterflySpawnTimer > 0 || Chance.Pick(_adults).GetFlowerForButterfly() is not { } flower)
            return;
        _butterflySpawnTimer = Chance.Range(10f, 25f);
        ButterflyPrefab.Spawn<GardeningButterfly>(Node).LandOnFlower(flower);
    }

    /// <summary>Waits for the anchors of the saved plants, since the room is recognised bit by bit.</summary>
    private IEnumerator<Step> BringBackPlants()
    {
        var waiting = SaveUtil.AR.Plants.ToList();
        for (var i = 0; waiting.Count > 0; i = i < waiting.Count ? i : 0)
        {
            var stored = waiting[i];
            if (WorldMapController.GetAnchor(stored.TrackableSubId1, stored.TrackableSubId2) is { } anchor)
            {
                var plant = Build(stored.PlantData.ConvertToGardeningPlantData(), anchor.Node);
                plant.Node.LocalPosition = Vector3.Zero;
                plant.Node.LocalAngles = stored.Rotation;
                plant.Node.LocalScale = new(stored.Scale);
                waiting.RemoveAt(i);
                _plants[plant] = anchor;
                i = 0;
            }
            else
            {
                i++;
            }

            yield return Step.NextFrame;
        }
    }
}
