/*
 * Moves the child between a shelf of pots and a single plant, and passes a planting from step to
 * step. Enter wires the callbacks of the panels to methods here; each choice goes to PlantFocus
 * before the next panel opens, until FinishPlant lets the seedling grow. A stored bed id decides
 * whether the shelf takes part at all. Movements share one tween set and delayed steps share one
 * wait, so a new one replaces the one before, and leaving first brings a pending wait to its end.
 */
using Pelmora.Activities;
using Pelmora.Engine.Animation;
using Stage = Pelmora.Save.GardeningPlantData.GardeningPlantGrowthStage;

namespace Pelmora.GardenAr.Garden;

/// <summary>
/// The greenhouse. A child comes to its shelf of pots, or straight to the one plant of a bed in the world. Planting takes three
/// steps: a seed for the plant, fertiliser for the shapes of its flowers, water for their colours.
/// </summary>
public sealed class GardeningLocation : ActivityLocation
{
    /// <summary>
    /// Id of the bed that the child came from, set in Initialize. Empty means that the visit starts
    /// at the shelf.
    /// </summary>
    private string _plotData = "";
    private KivTween.Set? _zoom;
    private KivTween.Set? _wait;
    /// <summary>
    /// Where Room stood on entering. SelectPlant moves Room away, and ShowPlant puts it back here.
    /// </summary>
    private Vector3 _parentDefaultLocation;
    private bool _pressed;
    /// <summary>
    /// True from the tap on a pot until ShowPlant runs; meanwhile a second tap and the way to AR
    /// are ignored.
    /// </summary>
    private bool _isAnimating;

    /// <summary>Shelf and plant stand in it. It comes nearer to the chosen pot.</summary>
    public required Node Room { get; set; }
    public required GardeningPlantSelection PlantSelection { get; set; }
    public required GardeningPlantFocus PlantFocus { get; set; }
    public required GardeningSeedSelection SeedSelection { get; set; }
    public required GardeningFertilizerSelection FoodSelection { get; set; }
    public required GardeningWaterSelection WaterSelection { get; set; }

    /// <summary>Leads back to the shelf, in place of the usual way back.</summary>
    public required Node ContinueButton { get; set; }

    /// <summary>
    /// Lets the <see cref="ContinueButton"/> grow and shrink when a plant is planted and nothing else is left to do.
    /// </summary>
    public required ClipPlayer Invitation { get; set; }
    public required Image FadeImage { get; set; }

    /// <summary>Seconds of play from which there is dust, and for which there is all of it.</summary>
    public Vector2 RewardTimeLimits { get; set; } = new(15, 120);

    public bool FromWorld => _plotData.Length > 0;
    /// <summary>The child has not planted anything yet.</summary>
    public bool IsFirstTimeUser => PlantSelection.IsFirstTimeUser;
    public override IReadOnlyList<string> SoundBundles => ["audio/lab"];
    public override string CreativeId =>
        PlantFocus.CurrentPlantData is { Growth: not Stage.None } plant ? plant.PlantType.ToString() : "";
    protected override IReadOnlyList<InvType> ItemKinds => [InvType.Color];

    /// <summary>Seeds are soon chosen again, but bottles take a while to shake.</summary>
    protected override bool WouldLoseWork => WaterSelection.Node.IsSwitchedOn
        ? !WaterSelection.IsFull
        : FoodSelection is { HasPoured: true, Node.IsSwitchedOn: true };

    /// <summary>The child has tapped a pot.</summary>
    public void SelectPlant(GardeningPot pot)
    {
        if (_isAnimating || IsLeaving)
            return;
        _isAnimating = true;
        PlantSelection.CancelTutorial();
        PlantFocus.SelectPot(pot);
        Zoom("select", () => ShowPlant(pot));
        // Room goes to the negative of the pot's position and keeps its depth: a pot at (3, -2)
        // sends it to (-3, 2).
        _zoom!.AddTrack(0)
            .AddMoveTo(Room, new(-pot.Node.Position.X, -pot.Node.Position.Y, Room.Position.Z), 1, EaseType.EaseInCubic);
        _zoom.AddTrack(1).AddScaleTo(Room, 1.5f, 1, EaseType.EaseInCubic);
        // Half a second of waiting and half a second of fading end together with the one-second
        // zoom, so ShowPlant swaps shelf and plant behind the full fade image.
        _zoom.AddTrack(2).AddWait(0.5f);
        _zoom.AddTrack(2).AddUIFadeTo(FadeImage, 1, 0.5f, EaseType.EaseInCubic);
        // The pot's own scale is read before the bounce, so that the last tween can bring it back
        // exactly.
        var scale = pot.Node.LocalScale.X;
        _zoom.AddTrack(3).AddScaleTo(pot.Node, 0.9f * scale, 0.2f, EaseType.EaseInCubic);
        _zoom.AddTrack(3).AddScaleTo(pot.Node, 1.1f * scale, 0.2f, EaseType.EaseInOutCubic);
        _zoom.AddTrack(3).AddScaleTo(pot.Node, scale, 0.2f, EaseType.EaseInOutCubic);
        _zoom.Play();
    }

    public void DisplayPlant(bool doAnimate)
    {
        PlantSelection.Close();
        // Stopping alone could leave the button at a size in mid-pulse, so the clip is also
        // rewound.
        Invitation.Stop();
        Invitation.Time = 0;
        HidesWayBack = ContinueButton.IsSwitchedOn = true;
        if (!doAnimate)
            return;
        Zoom("show");
        // Room still has the scale of 1.5 from SelectPlant and settles to 1, while the fade image
        // stays for half a second and then clears.
        _zoom!.AddTrack(1).AddScaleTo(Room, 1, 1, EaseType.EaseOutCubic);
        _zoom.AddTrack(2).AddWait(0.5f);
        _zoom.AddTrack(2).AddUIFadeTo(FadeImage, 0, 0.5f, EaseType.EaseOutCubic);
        _zoom.Play();
    }

    public void NewPlant(bool doAnimate)
    {
        DisplayPlant(doAnimate);
        OpenChooseSeed();
    }

    public void OpenChooseSeed()
    {
        WaterSelection.Close(isInstant: true);
        FoodSelection.Close(isInstant: true);
        SeedSelection.Open();
    }

    public void SelectSeed(GardeningSeedType seed)
    {
        PlantFocus.SelectSeed(seed);
        OpenChooseFertilizer();
    }

    public void OpenChooseFertilizer()
    {
        SeedSelection.Close(isInstant: false);
        FoodSelection.Open();
    }

    /// <summary>
    /// Comes from FoodSelection when its bar first passes the full width, with three types. Amounts
    /// of 0.55 A, 0.35 B and 0.12 C give B, A, A: C is under the least share of 0.25, the rest is
    /// reversed, and the gap is filled with the most poured.
    /// </summary>
    public void SelectFertilizer(IReadOnlyList<GardeningFertilizerType> fertilizers)
    {
        PlantFocus.SelectFlowers(fertilizers);
        OpenChooseWater();
    }

    /// <summary>
    /// The half second leaves time to see the tick and the sparkles before the shelf lifts. Closing
    /// also ends the drag of a bottle that is still held.
    /// </summary>
    public void OpenChooseWater() => WaitAndThen(() =>
    {
        FoodSelection.Close(isInstant: false);
        WaterSelection.Open();
    });

    public void SelectWaterColor(IReadOnlyList<Color> waterColors)
    {
        // The colours are handed over before the wait, so they are already there if EndWait brings
        // FinishPlant forward.
        PlantFocus.SelectFlowerColors(waterColors);
        WaitAndThen(() =>
        {
            WaterSelection.Close(isInstant: false);
            FinishPlant();
        });
    }

    public void FinishPlant()
    {
        Signal.Send(SignalType.ActivityComplete, "Gardening");
        PlantFocus.Open();
        KeepIdForOthers(PlantFocus.CurrentPlantData.Id);
        PlantFocus.GrowSeedling();
        Invitation.Play();
    }

    public void GoToPlantSelection()
    {
        // A bed has no shelf to go back to, so the way leads out of the greenhouse.
        if (FromWorld)
        {
            LeaveBack();
            return;
        }

        if (PlantSelection.Node.IsSwitchedOn || IsLeaving)
            return;
        AskToLeave(wantsToLeave =>
        {
            if (wantsToLeave)
                ReturnToShelf();
        });
    }

    public void GoToAR()
    {
        if (_isAnimating)
            return;
        PlantSelection.CancelTutorial();
        LeaveTo("ARActivityScene");
    }

    protected override void Initialize()
    {
        // The selector's value wins; only when it is empty does the other key count. FromWorld
        // rests on the outcome, so this comes before Enter.
        var plot = LocationStateInfo.Take(DestinationKey.SelectorData);
        _plotData = plot.Length > 0 ? plot : LocationStateInfo.Get(DestinationKey.MiscSaveTo);
        base.Initialize();
    }

    protected override IEnumerator<Step> InitializeAsync()
    {
        var start = Clock.Seconds;
        yield return Step.Through(LoadContent());
        Listen(Managers.InputManager.Downs, OnDown);
        Managers.DialogManager.Remove("PillarBoxDialog");
        Log.Message($"{this}: loaded from {start:0.00} to {Clock.Seconds:0.00} s");
    }

    protected override void Enter()
    {
        WaterSelection.Initialize();
        // The steps are closed and the callbacks set before SetUpPlot or the shelf opens, as a new
        // plant needs NewPlant to be wired.
        CloseSteps();
        PlantSelection.OnPlantSelectedCallback = SelectPlant;
        PlantFocus.OnNewPlantCallback = NewPlant;
        SeedSelection.OnSelectSeedCallback = SelectSeed;
        FoodSelection.OnPouredFertilizerCallback = SelectFertilizer;
        WaterSelection.OnColorSelectedCallback = SelectWaterColor;
        _parentDefaultLocation = Room.Position;
        if (FromWorld)
        {
            SetUpPlot();
        }
        else
        {
            PlantFocus.Close();
            PlantSelection.Open();
        }

        Managers.DialogManager.Remove("ColorSelectionDialog");
        (_pressed, _isAnimating) = (false, false);
        Entered();
    }

    protected override void KeepUnfinished()
    {
        // A pending step has to run first, so that what it does to the plant is part of what is
        // saved.
        EndWait();
        if (PlantFocus.Node.IsSwitchedOn)
            PlantFocus.SavePlant(PlantFocus.CurrentPlantData, isNew: false);
    }

    protected override void Exit(bool back)
    {
        PlantFocus.CancelTutorial();
        Managers.DialogManager.Remove("ColorSelectionDialog");
        if (_pressed)
            this.PlayOwnSound("Coloring_Finished");
        if (FromWorld)
            PlantFocus.HideButtons();
        else
            PlantSelection.HideButton();
        Exited();
    }

    protected override void SumUp()
    {
        // The limit itself does not count: with the default, exactly 15 seconds earn nothing.
        if (SecondsHere > RewardTimeLimits.X)
            OweDustForTime(SecondsHere, RewardTimeLimits.Y);
    }

    private void OnDown(Vector2 position) => _pressed = true;

    private void SetUpPlot()
    {
        PlantSelection.Close();
        PlantFocus.Reset();
        PlantFocus.Open();
        // Without a save file, a matching plant or any growth, the match fails and the bed gets a
        // new plant.
        if (Managers.SaveManager.SaveFile?.Plants.GetPlants()
            .Find(plant => plant.Id == _plotData && plant.Growth != Stage.None) is { } stored)
        {
            var plant = new GardeningPlantData(stored);
            if (plant.Growth == Stage.GrownCovered)
            {
                // This comes before the check below, so a covered plant is noted in the world as a
                // grown one is. Younger plants are shown without a note.
                plant.Growth = Stage.Grown;
                PlantFocus.SavePlant(plant, isNew: false);
            }

            // The saved world notes which plant stands in each bed.
            if (plant.Growth == Stage.Grown)
                Managers.SaveManager.WorldSave.AddWorldStringEntry(_plotData, plant.Id);
            PlantFocus.SelectPlant(plant);
            PlantFocus.ShowButtons(atOnce: true);
        }
        else
        {
            PlantFocus.NewPlant(doAnimate: false, _plotData);
        }

        // Stays last: DisplayPlant, which NewPlant calls, turns both on, but a bed keeps the usual
        // way back.
        HidesWayBack = ContinueButton.IsSwitchedOn = false;
    }

    private void ShowPlant(GardeningPot pot)
    {
        _isAnimating = false;
        // Position jumps back at once, hidden by the fade; the scale is left for DisplayPlant to
        // animate.
        Room.Position = _parentDefaultLocation;
        PlantFocus.Open();
        if (pot.HasPlant)
        {
            PlantFocus.SelectPlant(pot.PlantData);
            DisplayPlant(doAnimate: true);
        }
        else
        {
            PlantFocus.NewPlant(doAnimate: true);
        }
    }

    private void ReturnToShelf()
    {
        // Must come before the rest. The pending step may open WaterSelection, or open PlantFocus
        // and start the invitation, and the lines below undo just that.
        EndWait();
        Invitation.Stop();
        Invitation.Time = 0;
        PlantFocus.Close();
        PlantSelection.Open();
        CloseSteps();
        HidesWayBack = ContinueButton.IsSwitchedOn = false;
        Room.LocalScale = new(1.2f);
        Zoom("return");
        // Zoom may have stopped a fade halfway, so the image is cleared by hand, or it would stay
        // over the shelf.
        FadeImage.Color = FadeImage.Color.WithAlpha(0);
        _zoom!.AddTrack(1).AddScaleTo(Room, 1, 1, EaseType.EaseOutCubic);
        _zoom.Play();
    }

    private void CloseSteps()
    {
        SeedSelection.Close(isInstant: true);
        FoodSelection.Close(isInstant: true);
        WaterSelection.Close(isInstant: true);
    }

    /// <summary>
    /// Only creates the set. The caller adds its tracks to _zoom and then plays it; the end action
    /// runs when the set is through.
    /// </summary>
    private void Zoom(string tag, Action? end = null)
    {
        _zoom?.Kill();
        _zoom = Tween.CreateSet(tag, end);
    }

    /// <summary>A child who leaves between the last drop of water and the sprout has planted all the same.</summary>
    private void EndWait()
    {
        // A wait that is already over is left alone, so its step does not run a second time.
        if (_wait is { Active: true })
            _wait.ForceEnd();
    }

    private void WaitAndThen(Action next)
    {
        _wait?.Kill();
        _wait = Tween.Wait(0.5f, next, "wait");
    }
}
