using Pelmora.Engine.Interface.Pointers;
using Stage = Pelmora.Save.GardeningPlantData.GardeningPlantGrowthStage;

namespace Pelmora.GardenAr.Garden;

/// <summary>A pot on a canvas. It shows a plant, or the cover that hides one which has grown while the child was away.</summary>
public sealed class GardeningPot : Component
{
    private const float SecondsToBePleased = 3;

    private GardeningPlant? _plant;
    private KivTween.Set? _poof;
    private KivTween.Set? _lifting;
    private double _wateringStartTime;
    private bool _isDragging;

    /// <summary>Its number on the shelf, by which plants find it.</summary>
    public int Index { get; set; } = -1;

    /// <summary>The plant grows below it.</summary>
    public required Node PlantParent { get; set; }

    /// <summary>Hears of drags and taps; a pot without one is only looked at.</summary>
    public PointerEvents? EventTrigger { get; set; }
    public required Node Cover { get; set; }

    /// <summary>The clay, which turns with the plant.</summary>
    public required Node Pot { get; set; }
    public Node? SproutTimer { get; set; }
    public Node? SproutTimerCircle { get; set; }

    /// <summary>Pollen.</summary>
    public Node? PoofParticles { get; set; }

    /// <summary>They lie on its earth until something grows there.</summary>
    public StrewnFlowers? Strewn { get; set; }

    /// <summary>A drag has turned the plant.</summary>
    public Action? OnRotateCallback { get; set; }

    /// <summary>The plant was tapped, and no butterfly sits on this flower yet.</summary>
    public Action<GardeningFlower>? OnClickCallback { get; set; }

    public GardeningPlantData PlantData { get; private set; } = new();
    public bool HasPlant => PlantData.Growth != Stage.None;
    public bool HasGrownPlant => PlantData.Growth == Stage.Grown;
    public bool IsUserCreated => PlantData.IsUserCreated;

    private bool CanBeTouched => !Cover.IsSwitchedOn && _plant.Exists();

    /// <summary>Gives it the colour that this pot of the shelf has, by which a child knows its plant.</summary>
    public void Paint(int index) => Pot.FindOrAdd<Look>().Name = Managers.PlantBuilder.LookOfPot(index);

    /// <param name="doesGrow">it comes out of the earth just now</param>
    public void SetPlant(GardeningPlantData plantData, bool doesGrow)
    {
        Empty();
        if (plantData.Growth == Stage.None)
            return;

        PlantData = plantData;
        Paint(plantData.Index);
        if (plantData.Growth == Stage.GrownCovered)
            Cover.IsSwitchedOn = true;
        else
            Build();
        if (plantData.Growth == Stage.Sprout)
            ShowTimer();
        Pot.LocalAngles = new(0, plantData.Rotation, 0);
        if (doesGrow)
            _plant?.PlayGrowAnimation();
    }

    /// <summary>Lifts the cover off a plant that has grown; false when there is none.</summary>
    public bool RemoveCover()
    {
        if (PlantData.Growth != Stage.GrownCovered)
            return false;
        PlantData.Growth = Stage.Grown;
        Build();
        _plant!.Spread();
        SavePlantData();

        var (place, scale) = (Cover.Position, Cover.LocalScale.X);
        _lifting = Tween.CreateSet("removeCover", () =>
        {
            Cover.IsSwitchedOn = false;
            (Cover.Position, Cover.LocalScale) = (place, new(scale));
        });
        _lifting.AddTrack(0).AddUIMoveTo(Cover, new(0, 0.2f), 1, EaseType.Linear);
        _lifting.AddTrack(1).AddScaleTo(Cover, scale * 1.5f, 1, EaseType.Linear);
        _lifting.AddTrack(2).AddWait(0.5f, () =>
        {
            _plant?.Reveal();
            this.PlayOwnSound("Gardening_Cover_Remove");
        });
        _lifting.AddTrack(3).AddWait(2, () =>
        {
            _plant?.LevelUp();
            this.PlayOwnSound("Gardening_Plant_Reveal");
        });
        _lifting.Play();
        return true;
    }

    /// <param name="amount">in degrees; the pot goes along</param>
    public void Rotate(float amount, bool doCallback)
    {
        if (!_plant.Exists())
            return;
        _plant.Rotation -= PlantData.IsMirrored ? -amount : amount;
        PlantData.Rotation = _plant.Rotation;
        Pot.LocalAngles -= new Vector3(0, amount, 0);
        if (doCallback)
            OnRotateCallback?.Invoke();
    }

    public void SetRotateActive(bool isActive)
    {
        EventTrigger?.Node.IsSwitchedOn = isActive;
        // A finger may have been turning the plant when it was taken away. The pot is not told that it lifts, and would ignore
        // the next tap.
        _isDragging = false;
    }

    /// <summary>Takes the plant out of sight, with all that tells of it; the record stays.</summary>
    public void Empty()
    {
        // A cover that is still on its way comes back to its place before it is needed again.
        if (_lifting is { Active: true })
            _lifting.ForceEnd();
        Cover.IsSwitchedOn = false;
        _poof?.Kill();
        PoofParticles?.IsSwitchedOn = false;
        Strewn?.Vanish();
        _plant?.Node.Destroy();
        _plant = null;
        Tween.Kill("spin");
        SproutTimer?.IsSwitchedOn = false;
    }

    /// <summary>The plant vanishes in a puff: the pot is rid of it at once, the eye a little later.</summary>
    public void ShrinkPlant()
    {
        if (_plant.Exists())
            Tween.ScaleTo(_plant.Node, 0, 0.2f, EaseType.EaseInQuad, _plant.Node.Destroy);
        _plant = null;
    }

    public void SetWatering(bool isWatering)
    {
        if (!_plant.Exists())
            return;
        if (isWatering)
        {
            _wateringStartTime = Clock.Seconds;
            _plant.Water();
        }
        else if (Clock.Seconds - _wateringStartTime > SecondsToBePleased)
        {
            _plant.LevelUp();
        }
        else
        {
            _plant.Idle();
        }
    }

    public void PlayPoofParticles()
    {
        if (PoofParticles == null || _poof is { Active: true } || _isDragging || !HasGrownPlant || !_plant.Exists())
            return;
        _plant.PlayLevelUpAnimation();
        PoofParticles.IsSwitchedOn = true;
        this.PlayOwnSound("Gardening_Pollen");
        _poof = Tween.Wait(12, () => PoofParticles.IsSwitchedOn = false, "poof");
    }

    public void SavePlantData()
    {
        if (Managers.SaveManager.SaveFile is not { } save)
            return;
        save.Plants.SavePlant(PlantData);
        Managers.SaveManager.StartSavePlayerRecordCoroutine(SaveRecordType.Plants, force: false);
    }

    public GardeningFlower? GetRandomFlower() => _plant.Exists() ? _plant.GetFlowerForButterfly() : null;

    public void OnDrag(PointerEvent eventData)
    {
        // Small fingers slip when they tap.
        _isDragging |= PointerRouter.HasSlipped(eventData);
        if (CanBeTouched)
            Rotate(eventData.Movement.X, doCallback: true);
    }

    public void OnRelease()
    {
        if (_isDragging && CanBeTouched)
        {
            SavePlantData();
        }
        else if (CanBeTouched && OnClickCallback is { } clicked)
        {
            _plant!.Jostle();
            PlayPoofParticles();
            if (_plant.GetFlowerForButterfly() is { } flower)
                clicked(flower);
        }

        _isDragging = false;
    }

    /// <summary>Empty on purpose: only what can be clicked is told when the finger lifts, which is where all is done.</summary>
    public void OnClick(PointerEvent eventData) { }

    protected override void OnCreated() => Paint(Index);

    protected override void OnStart()
    {
        if (EventTrigger == null)
            return;
        Listen(EventTrigger.Drag, OnDrag);
        Listen(EventTrigger.Click, OnClick);
        Listen(EventTrigger.Up, OnRelease);
    }

    private void Build()
    {
        _plant?.Node.Destroy();
        _plant =
            Managers.PlantBuilder.CreatePlant(PlantData, PlantParent, includeDirt: false, isColliderActive: false, isInPot: true);
    }

    private void ShowTimer()
    {
        if (SproutTimer == null)
            return;
        SproutTimer.IsSwitchedOn = true;
        if (SproutTimerCircle == null)
            return;
        SproutTimerCircle.LocalAngles = default;
        var spin = Tween.CreateSet("spin");
        spin.AddTrack(0).Loop().AddLocalRotateTo(SproutTimerCircle, new(0, 0, -360), 15, EaseType.Linear);
        spin.Play();
    }
}
