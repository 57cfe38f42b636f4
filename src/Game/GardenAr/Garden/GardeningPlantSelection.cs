/*
 * Fills the pots of the shelf with the saved plants, sends butterflies over them and points out
 * what the child can do next. Open has to come first: it loads the colours that Update waits for,
 * makes three plants when the save holds none, and spreads the records over the pots before it
 * picks a hint, which depends on what they hold. From then on Update covers sprouts that have
 * finished growing and spawns butterflies by a timer. Close destroys the butterflies and cancels
 * the hint.
 */
using Stage = Pelmora.Save.GardeningPlantData.GardeningPlantGrowthStage;

namespace Pelmora.GardenAr.Garden;

/// <summary>The shelf with all the pots of the child.</summary>
public sealed class GardeningPlantSelection : Component
{
    private const float ButtonSeconds = 0.5f;
    /// <summary>
    /// Counted from the place where the button rests, which is zero.
    /// </summary>
    private static readonly Vector2 ButtonAway = new(300, 0);

    private readonly List<GardeningButterfly> _butterflies = [];
    private GardenHints? _hints;
    private KivTween.Set? _button;
    /// <summary>
    /// Null until the first Open, which is also how Update knows that it has to wait.
    /// </summary>
    private ColorsData? _colorData;
    /// <summary>
    /// In seconds. It starts at zero, so the first butterfly is due as soon as Update gets past its
    /// check of the colours.
    /// </summary>
    private float _spawnButterflyTimer;

    public required IReadOnlyList<GardeningPot> Pots { get; set; }
    public required Camera Camera { get; set; }
    public required Template ButterflyPrefab { get; set; }

    /// <summary>Butterflies that only pass by cross the screen around it; its scale is their size.</summary>
    public required Node Air { get; set; }
    public required Node GoToARButton { get; set; }
    public Action<GardeningPot>? OnPlantSelectedCallback { get; set; }

    /// <summary>
    /// A plant under its cover does not count here, because its stage is GrownCovered and not
    /// Grown.
    /// </summary>
    public bool HasGrownPlant => Pots.Any(pot => pot.HasGrownPlant);
    public GardeningPot? GetCoveredPlant => Pots.FirstOrDefault(pot => pot.PlantData.Growth == Stage.GrownCovered);

    /// <summary>The child has not planted anything yet.</summary>
    public bool IsFirstTimeUser => !Pots.Any(pot => pot is { HasPlant: true, IsUserCreated: true });

    private GardenHints Hints => _hints ??= new(this, () => Camera);

    public void Open()
    {
        _colorData ??= Managers.DataHub.GetData<ColorsData>();
        var plants = Managers.SaveManager.SaveFile?.Plants.GetPlants() ?? [];
        // CreateRandomPlant saves each of the three, so with a save file at hand the next Open
        // finds them there and makes no more.
        if (plants.Count == 0)
        {
            plants =
            [
                CreateRandomPlant(isSprout: true, GardeningSeedType.Venus, 3),
                CreateRandomPlant(isSprout: false, GardeningSeedType.Cactus, 5),
                CreateRandomPlant(isSprout: false, GardeningSeedType.Monstera, 8),
            ];
        }

        Node.IsSwitchedOn = true;
        FillPots(plants);
        ShowButton();
        ChooseHint();
    }

    public void Close()
    {
        foreach (var butterfly in _butterflies)
        {
            if (butterfly.Exists())
                butterfly.Node.Destroy();
        }

        _butterflies.Clear();
        HideButton(ButtonSeconds);
        CancelTutorial();
        Node.IsSwitchedOn = false;
    }

    public void SelectPlant(int index)
    {
        if (OnPlantSelectedCallback is not { } callback)
            return;
        this.PlayOwnSound("Gardening_Pot_Select");
        // An index outside the shelf still makes the sound, but selects nothing.
        if (index >= 0 && index < Pots.Count)
            callback(Pots[index]);
    }

    /// <summary>Puts a plant into a pot that nobody has planted.</summary>
    public GardeningPlantData CreateRandomPlant(bool isSprout, GardeningSeedType seedType, int index)
    {
        var plant = new GardeningPlantData();
        plant.Randomize(isSprout, seedType, index);
        Managers.SaveManager.SaveFile?.Plants.SavePlant(plant);
        Managers.SaveManager.StartSavePlayerRecordCoroutine(SaveRecordType.Plants, force: true);
        return plant;
    }

    public Color GetRandomColor() => GardeningPlantData.GetRandomColor(_colorData);
    public void CancelTutorial() => Hints.Cancel();

    /// <summary>Slides the way to the camera view out at the right.</summary>
    public void HideButton(float seconds = 0.1f)
    {
        _button?.Kill();
        _button = Tween.CreateSet("button");
        _button.AddTrack(0).AddUIMoveTo(GoToARButton, ButtonAway, seconds, EaseType.EaseInOutCubic);
        _button.Play();
    }

    /// <summary>
    /// Asks the field and not the property, which would make new hints only to cancel them.
    /// </summary>
    protected override void OnDestroyed() => _hints?.Cancel();

    protected override void Update()
    {
        // Nobody sees a butterfly that comes before the shelf is filled.
        if (_colorData == null)
            return;
        CoverWhatHasGrown();
        _spawnButterflyTimer -= Clock.DeltaSeconds;
        if (_spawnButterflyTimer >= 0)
            return;
        var grown = Pots.Where(pot => pot.HasGrownPlant).ToArray();
        // Without a grown plant a butterfly can only fly by. With one it still lands only when the
        // draw is above 0.99; if the plant picked then has no flower to offer, none comes this
        // time.
        if (grown.Length > 0 && Chance.Value > 0.99f)
        {
            if (Chance.Pick(grown).GetRandomFlower() is { } flower)
                Spawn().LandOnFlower(flower);
        }
        else
        {
            Spawn().FlyBy(Air, GetRandomColor(), GetRandomColor(), GetRandomColor());
        }

        // Each grown plant shortens the wait by a second: with four of them it lasts 6 to 16
        // seconds instead of 10 to 20.
        _spawnButterflyTimer = Chance.Range(10f, 20f) - grown.Length;
    }

    /// <summary>It gets its cover as if the child had been away, and is pointed out.</summary>
    private void CoverWhatHasGrown()
    {
        for (var i = 0; i < Pots.Count; i++)
        {
            if (Pots[i].PlantData is not { Growth: Stage.Sprout, PrecentGrown: >= 1 } plant)
                continue;
            // The new stage no longer matches the test above, so each sprout is covered once and
            // not again in the next frame. It must be set before SetPlant, which chooses by it
            // between the cover and the plant.
            plant.Growth = Stage.GrownCovered;
            Pots[i].SetPlant(plant, doesGrow: false);
            ChooseHint();
        }
    }

    private GardeningButterfly Spawn()
    {
        var butterfly = ButterflyPrefab.Spawn<GardeningButterfly>(Node);
        _butterflies.Add(butterfly);
        return butterfly;
    }

    /// <summary>
    /// Every plant stands in its own pot. One whose pot is not there, or is taken by another since two devices were merged, moves
    /// into an empty one, so that none is out of reach.
    /// </summary>
    private void FillPots(List<GardeningPlantData> plants)
    {
        var taken = new HashSet<GardeningPot>();
        var homeless = new List<GardeningPlantData>();
        // False sorts before true, so real plants claim their pots before records of empty ones
        // do. Records with a negative index belong to no pot and are left out.
        foreach (var plant in plants.Where(plant => plant.Index >= 0).OrderBy(plant => plant.Growth == Stage.None))
        {
            // Add is false when the pot is already claimed. Of two plants with index 3 the first
            // gets the pot and the second becomes homeless; an empty record that comes too late is
            // simply dropped.
            if (Pots.FirstOrDefault(pot => pot.Index == plant.Index) is { } own && taken.Add(own))
                own.SetPlant(plant, doesGrow: false);
            else if (plant.Growth != Stage.None)
                homeless.Add(plant);
        }

        foreach (var plant in homeless)
        {
            if (Pots.FirstOrDefault(pot => !pot.HasPlant) is not { } free)
                return;
            // Has to come before SetPlant, which paints the pot by the index of the plant.
            plant.Index = free.Index;
            free.SetPlant(plant, doesGrow: false);
        }
    }

    private void ShowButton()
    {
        GoToARButton.IsSwitchedOn = Managers.ARManager.IsARAvailable;
        // Starts outside at every Open, waits a second and is in place after one and a half.
        // Without AR it stays switched off and nothing moves.
        GoToARButton.UseBox().Place = ButtonAway;
        _button?.Kill();
        if (!GoToARButton.IsSwitchedOn)
            return;
        _button = Tween.CreateSet("button");
        _button.AddTrack(0).AddWait(1);
        _button.AddTrack(0).AddUIMoveTo(GoToARButton, Vector2.Zero, ButtonSeconds, EaseType.EaseInOutCubic);
        _button.Play();
    }

    private void ChooseHint()
    {
        // The order is the rank: a covered plant goes before the way to AR, and that before an
        // empty pot. When none of them applies, no hint is set.
        if (GetCoveredPlant is { } covered)
            Hint(5, "Gardening_One_Of_Your_Plants", () => Hints.Tap(covered.Node.Position));
        else if (HasGrownPlant && Managers.ARManager.IsARAvailable)
            Hint(10, "AR_Want_To_Place_Your_Plant",
                () => Hints.Tap(GoToARButton.Position + new Vector3(-175, 0, 0), flipHand: true));
        else if (Pots.FirstOrDefault(pot => !pot.HasPlant) is { } empty)
            Hint(10, "Gardening_Tap_Pot", () => Hints.Tap(empty.Node.Position));
    }

    /// <summary>
    /// Words and hand come together once the time is up. The position is read only then, so the
    /// hand points to where the target is at that moment.
    /// </summary>
    private void Hint(float seconds, SoundId words, Action show) => Hints.After(seconds, () =>
    {
        this.PlayOwnSound(words);
        show();
    });
}
