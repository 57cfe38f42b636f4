using Pelmora.Engine.Animation;
using Stage = Pelmora.Save.GardeningPlantData.GardeningPlantGrowthStage;

namespace Pelmora.GardenAr.Garden;

/// <summary>One pot, large: here a plant is planted, watered, turned and visited by butterflies.</summary>
public sealed partial class GardeningPlantFocus : Component
{
    // The bar of the growth meter, just planted and full-grown.
    private const float LeastMeter = 0.25f;
    private const float FullMeter = 1.3f;
    private const float SpoutAway = 700;
    private static readonly Vector2 ButtonAway = new(300, 0);

    private GardeningPlantData _currentPlantData = new();
    private GardeningPot? _currentPot;
    private GardeningButterfly? _currentButterfly;
    private KivTween.Set? _moving;
    private KivTween.Set? _bubble;
    private KivTween.Set? _answer;
    private bool _selectionInProgress;
    private bool _canShowGrowth;
    private Vector3 _originalMoonPosition;
    private Vector3 _originalSunPosition;
    private Vector3 _originalMeterPosition;

    public required GardeningPot FocusedPlant { get; set; }
    public required Node FillMeter { get; set; }
    public required Node FillMeterTransform { get; set; }
    public required Node GrowthMeterEffect { get; set; }
    public required Node Moon { get; set; }
    public required Node Sun { get; set; }

    /// <summary>The watering can that tells when watering begins and ends.</summary>
    public required GardeningWaterSpout Spout { get; set; }

    /// <summary>The watering can that is shown and hidden; usually the same one.</summary>
    public required GardeningWaterSpout WaterSpout { get; set; }
    public required Node SpoutParent { get; set; }
    public required Node BubbleTransform { get; set; }
    public required Node WaterRect { get; set; }
    public required Node FillIcon { get; set; }
    public required Node CheckmarkIcon { get; set; }

    /// <summary>The width of the full bar of water.</summary>
    public float FillMax { get; set; } = 277;
    public required Node RemoveButton { get; set; }
    public required Node GoToARButton { get; set; }
    public required Node RemoveConfirmationDialog { get; set; }

    /// <summary>Lets it come and go.</summary>
    public required ClipPlayer Question { get; set; }

    /// <summary>In the question, the plant that it is about.</summary>
    public required GardeningPot AskedPlant { get; set; }
    public required Particles Puff { get; set; }
    public required Template ButterflyPrefab { get; set; }
    public required Camera Camera { get; set; }

    /// <summary>Called when a planting begins, and told whether that is animated.</summary>
    public Action<bool>? OnNewPlantCallback { get; set; }

    public GardeningPlantData CurrentPlantData => _currentPlantData;

    public void Open()
    {
        _canWaterForSpeedUp = _hasButterflyLanded = _isButterflyTutorial = _isRotationTutorial = false;
        _waterPercent = 0;
        GoToARButton.IsSwitchedOn = WaterSpout.Node.IsSwitchedOn = false;
        WaterSpout.OnWateringCallback = UseWater;
        BubbleTransform.LocalScale = Vector3.One;
        Node.IsSwitchedOn = true;
    }

    public void Close()
    {
        SavePlant(_currentPlantData, isNew: false);
        Reset();
        Node.IsSwitchedOn = false;
        CancelTutorial();
    }

    public void Reset()
    {
        _canWaterForSpeedUp = _hasButterflyLanded = _isButterflyTutorial = _isRotationTutorial = false;
        _selectionInProgress = _canShowGrowth = false;
        _moving?.Kill();
        _bubble?.Kill();
        _answer?.Kill();
        (Moon.LocalPosition, Sun.LocalPosition, FillMeter.LocalPosition) =
            (_originalMoonPosition, _originalSunPosition, _originalMeterPosition);
        RemoveConfirmationDialog.IsSwitchedOn = WaterSpout.Node.IsSwitchedOn = FillMeter.IsSwitchedOn = false;
        RemoveButton.IsSwitchedOn = GoToARButton.IsSwitchedOn = BubbleTransform.IsSwitchedOn = false;
        CancelTutorial();
        if (_currentButterfly.Exists())
            _currentButterfly.Node.Destroy();
        _currentButterfly = null;
        SpoutParent.UseBox().Place = new(0, SpoutAway);
        FocusedPlant.Empty();
    }

    /// <summary>Names the pot of the shelf that the next plant belongs to; a bed in the world has none.</summary>
    public void SelectPot(GardeningPot? pot)
    {
        _currentPot = pot;
        FocusedPlant.Paint(pot?.Index ?? -1);
    }

    /// <summary>Shows a plant that is there already.</summary>
    public void SelectPlant(GardeningPlantData plantData)
    {
        _currentPlantData = plantData;
        FocusedPlant.SetRotateActive(true);
        FocusedPlant.SetPlant(plantData, doesGrow: false);
        RemoveButton.IsSwitchedOn = true;
        WaterSpout.Node.IsSwitchedOn = true;
        Spout.Reset();
        SpoutParent.UseBox().Place = new(0, SpoutAway);
        RemoveButton.UseBox().Place = ButtonAway;

        var isUncovered = FocusedPlant.RemoveCover();
        Begin(isUncovered ? "show" : "spout");
        _moving!.AddTrack(0).AddWait(isUncovered ? 2 : 1);
        _moving.AddTrack(0).AddUIMoveTo(SpoutParent, Vector2.Zero, 1, EaseType.EaseInOutCubic);
        // A plant that the child has only just uncovered cannot be thrown away at once.
        if (!isUncovered)
        {
            _moving.AddTrack(2).AddWait(1);
            _moving.AddTrack(2).AddUIMoveTo(RemoveButton, Vector2.Zero, 0.5f, EaseType.EaseInOutCubic);
        }

        _moving.Play();

        _isButterflyTutorial = true;
        if (plantData.Growth == Stage.Grown)
            Hints.After(isUncovered ? 5 : 2, AskForTap);
        if (plantData.Growth == Stage.Sprout)
            ShowSprout(plantData);
    }

    /// <summary>Begins to plant in the current pot, or in a bed.</summary>
    /// <param name="plantID">none for a new one</param>
    public void NewPlant(bool doAnimate, string? plantID = null)
    {
        BubbleTransform.LocalScale = Vector3.Zero;
        WaterRect.IsSwitchedOn = WaterSpout.Node.IsSwitchedOn = false;
        _selectionInProgress = true;
        // The pot that was shown before still holds this record: written into it, the plant of another pot would show there too.
        if (_currentPot is { Index: var pot } && pot != _currentPlantData.Index)
            _currentPlantData = new(_currentPlantData);
        var plant = _currentPlantData;
        (plant.Id, plant.Growth) = (string.IsNullOrEmpty(plantID) ? Guid.NewGuid().ToString() : plantID, Stage.None);
        if (_currentPot != null)
            plant.Index = _currentPot.Index;
        else
            plant.IsWorldPlant = true;
        (plant.IsMirrored, plant.IsUserCreated) = (Chance.Value > 0.5f, true);
        (plant.SizeModifier, plant.Rotation) = (Chance.Range(0.9f, 1), Chance.Range(0f, 360f));
        SaveNewPlant(plant);
        FocusedPlant.SetRotateActive(false);
        OnNewPlantCallback?.Invoke(doAnimate);
    }

    public void SaveNewPlant(GardeningPlantData plantData)
    {
        plantData.Growth = Stage.None;
        Store(plantData);
    }

    public void SavePlant(GardeningPlantData? plantData, bool isNew)
    {
        if (plantData == null || _selectionInProgress || plantData is { Index: < 0, IsWorldPlant: false })
            return;
        if (isNew)
            plantData.DatePlanted = Clock.UtcNow.Ticks;
        Store(plantData);
    }

    public void SelectSeed(GardeningSeedType seed) => _currentPlantData.PlantType = seed;

    public void SelectFlowers(IReadOnlyList<GardeningFertilizerType> fertilizers) => _currentPlantData.Flowers =
        [.. fertilizers.Select(type => new GardeningPlantData.GardeningFlowerData(
            type, Color.Clear, Color.Clear, Color.Clear, Chance.Range(0f, 360f), Chance.Range(0.9f, 1.1f)))];

    public void SelectFlowerColors(IReadOnlyList<Color> colors)
    {
        foreach (var flower in _currentPlantData.Flowers)
            (flower.PrimaryColor, flower.SecondaryColor, flower.TertiaryColor) = (colors[0], colors[1], colors[2]);
    }

    /// <summary>Ends the planting: the sprout comes out of the earth, while days and nights fly by.</summary>
    public void GrowSeedling()
    {
        var plant = _currentPlantData;
        plant.Growth = Stage.Sprout;
        _selectionInProgress = _canShowGrowth = false;
        WaterSpout.Node.IsSwitchedOn = true;
        SpoutParent.UseBox().Place = new(0, SpoutAway);
        RemoveButton.IsSwitchedOn = false;
        FillMeter.IsSwitchedOn = true;
        ShowMeter(0);
        FillMeter.LocalPosition = _originalMeterPosition + new Vector3(0, 250, 0);
        FocusedPlant.SetPlant(plant, doesGrow: true);
        this.PlayOwnSound("Gardening_Sprouting");

        var distance = Moon.LocalPosition.X;
        Begin("fill");
        var growing = _moving!.AddTrack(0);
        growing.AddLocalMoveTo(FillMeter, _originalMeterPosition, 0.5f, EaseType.EaseOutCubic);
        growing.AddStepFunction(value => Circle(value, distance), 5, EaseType.EaseInOutCubic, () =>
        {
            plant.DatePlanted = Clock.UtcNow.Ticks;
            _canShowGrowth = true;
            FocusedPlant.SetRotateActive(true);
        });
        _moving.AddTrack(1).AddWait(2, () => this.PlayOwnSound("Gardening_Plant_Grows"));
        if (plant.IsWorldPlant)
        {
            growing.AddWait(1);
            growing.AddUIMoveTo(SpoutParent, Vector2.Zero, 1, EaseType.EaseInOutCubic, () =>
            {
                _canWaterForSpeedUp = true;
                ShowBubble(null);
            });
            // A pot in the greenhouse can only be watered after the child has left it and come back.
            Hints.After(8, AskForWater);
        }

        _moving.Play();
        SavePlant(plant, isNew: true);
    }

    public void OnRemoveButtonClicked()
    {
        if (_answer is { Active: true })
            return;
        RemoveConfirmationDialog.IsSwitchedOn = true;
        AskedPlant.SetPlant(_currentPlantData, doesGrow: false);
        Managers.SoundManager.Ask(RemoveConfirmationDialog, "Gardening_Remove_Confirmation");
    }

    public void ConfirmRemove() => Answer(RemovePlant);
    public void CancelRemove() => Answer(() => RemoveConfirmationDialog.IsSwitchedOn = false);

    public void RemovePlant()
    {
        FocusedPlant.ShrinkPlant();
        Reset();
        Puff.Play();
        this.PlayOwnSound("Gardening_Clip");
        NewPlant(doAnimate: false, _currentPlantData.Id);
    }

    protected override void OnCreated()
    {
        (_originalMoonPosition, _originalSunPosition, _originalMeterPosition) =
            (Moon.LocalPosition, Sun.LocalPosition, FillMeter.LocalPosition);
        (FocusedPlant.OnClickCallback, FocusedPlant.OnRotateCallback) = (SpawnButterfly, OnPlantRotated);
        (Spout.OnStartWatering, Spout.OnStopWatering) = (StartWatering, StopWatering);
    }

    protected override void OnDestroyed()
    {
        _hints?.Cancel();
        Managers.SoundManager.EndQuestion(RemoveConfirmationDialog);
    }

    protected override void Update()
    {
        if (!_canShowGrowth || FocusedPlant.PlantData is not { Growth: Stage.Sprout } plant)
            return;
        var grown = plant.PrecentGrown;
        if (grown >= 1 && !RemoveConfirmationDialog.IsSwitchedOn)
        {
            ShowGrown(plant);
            return;
        }

        FillMeter.IsSwitchedOn = true;
        ShowMeter(MathF.Min(1, grown + _waterPercent * (plant.IsWorldPlant ? 1 - grown : 0.1f)) * (1 - LeastMeter) + LeastMeter);
    }

    private void Answer(Action answer)
    {
        // Small hands tap in bursts: no tap counts while the question comes or goes.
        if (Question.IsPlaying)
            return;
        Question.Play("go");
        _answer = Tween.Wait(0.3f, () =>
        {
            // Not before it has gone: the hand behind it would show over it.
            Managers.SoundManager.EndQuestion(RemoveConfirmationDialog);
            answer();
        });
    }

    private static void Store(GardeningPlantData plant)
    {
        Managers.SaveManager.SaveFile?.Plants.SavePlant(plant);
        Managers.SaveManager.StartSavePlayerRecordCoroutine(SaveRecordType.Plants, force: true);
    }

    private void Begin(string tag)
    {
        _moving?.Kill();
        _moving = Tween.CreateSet(tag);
    }

    private void ShowMeter(float share) =>
        FillMeterTransform.LocalScale = FillMeterTransform.LocalScale with { X = share * FullMeter };

    /// <summary>
    /// A plant that has grown before the child's eyes is uncovered like one that has grown while the child was away.
    /// </summary>
    private void ShowGrown(GardeningPlantData plant)
    {
        Reset();
        plant.Growth = Stage.GrownCovered;
        SelectPlant(plant);
        if (plant.IsWorldPlant)
            ShowButtons(atOnce: true);
    }

    private void ShowSprout(GardeningPlantData plant)
    {
        _canShowGrowth = true;
        _canWaterForSpeedUp = plant.CanWaterForSpeedUp;
        FillMeter.IsSwitchedOn = true;
        if (_canWaterForSpeedUp)
            ShowBubble(AskForWater);
    }

    /// <summary>Sun and moon take turns, twice.</summary>
    private void Circle(float value, float distance)
    {
        var angle = -4 * MathF.PI * value - MathF.PI / 2;
        Moon.LocalPosition = new(MathF.Sin(angle) * distance, MathF.Cos(angle) * distance, 0);
        Sun.LocalPosition = -Moon.LocalPosition;
        ShowMeter(Math.Clamp(value, 0, 1) * LeastMeter);
    }
}
