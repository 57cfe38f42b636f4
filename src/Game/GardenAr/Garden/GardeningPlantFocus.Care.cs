/*
 * Turns water, taps and turning into growth and into the next hint. The spout's callbacks start
 * and stop the watering, and UseWater fills the bar frame by frame until FinishWatering rewards
 * it: a plant in a bed is grown at once, one in a pot only gains time. For a bed, the hints then
 * lead from tapping to turning to the camera view, each step armed by a flag that the one before
 * it sets. Those flags, the water level and the tweens are shared with the other half of the
 * class, whose Reset clears most of them.
 */
using Stage = Pelmora.Save.GardeningPlantData.GardeningPlantGrowthStage;

namespace Pelmora.GardenAr.Garden;

// What the child does with a plant that stands there: water, butterflies, and the hints that lead from one to the next.
public sealed partial class GardeningPlantFocus
{
    /// <summary>
    /// A full bar takes about 3.3 seconds of watering, since 1 / 0.3 is 3.33.
    /// </summary>
    private const float WaterPerSecond = 0.3f;
    private const long BedLeapTicks = 300 * TimeSpan.TicksPerSecond;
    private const long PotLeapTicks = 30 * TimeSpan.TicksPerSecond;

    private GardenHints? _hints;
    private bool _canWaterForSpeedUp;
    private bool _hasButterflyLanded;
    private bool _isButterflyTutorial;
    private bool _isRotationTutorial;
    private bool _isUseWaterTutorial;
    private bool _isNewPlant;
    /// <summary>
    /// Runs from 0 to 1. Update adds it to the growth shown on the meter: a bed plant 0.2 grown
    /// with half the water shows 0.2 + 0.5 * 0.8 = 0.6, a pot plant 0.2 + 0.5 * 0.1 = 0.25.
    /// </summary>
    private float _waterPercent;

    /// <summary>
    /// Made on first use, because a field initializer could not refer to this object.
    /// </summary>
    private GardenHints Hints => _hints ??= new(this, () => Camera);

    public void CancelTutorial()
    {
        // The demonstration turn is a tween of its own beside the hints, so it has to be stopped
        // by its tag.
        Tween.Kill("turn");
        Hints.Cancel();
    }

    public void StartWatering() => FocusedPlant.SetWatering(true);
    public void StopWatering() => FocusedPlant.SetWatering(false);

    /// <summary>Waters for one frame.</summary>
    public void UseWater()
    {
        // Stands before the checks below, so that pouring ends the hint even when the water has no
        // effect.
        if (_isUseWaterTutorial)
        {
            _isUseWaterTutorial = false;
            CancelTutorial();
        }

        if (FocusedPlant.PlantData.Growth != Stage.Sprout || !_canWaterForSpeedUp || _waterPercent >= 1)
            return;
        WaterRect.IsSwitchedOn = true;
        _waterPercent += Clock.DeltaSeconds * WaterPerSecond;
        var box = WaterRect.UseBox();
        // Half the water gives half of FillMax, 138.5 of 277; the cap holds back the overshoot of
        // the last frame.
        box.Size = box.Size with { X = MathF.Min(_waterPercent, 1) * FillMax };
        if (_waterPercent >= 1)
            FinishWatering(_currentPlantData);
    }

    /// <summary>The plant was tapped, which calls a butterfly.</summary>
    public void SpawnButterfly(GardeningFlower flower)
    {
        if (_isButterflyTutorial)
        {
            _isRotationTutorial = true;
            CancelTutorial();
            Hints.After(17, ShowTurning);
        }

        // One butterfly at a time, though the tap has already moved the hints on.
        if (_currentButterfly.Exists())
            return;
        _currentButterfly = ButterflyPrefab.Spawn<GardeningButterfly>(Node);
        _currentButterfly.OnLandedCallback = OnButterflyLand;
        _currentButterfly.LandOnFlower(flower);
    }

    public void OnButterflyLand()
    {
        // The first landing is always remarked on, later ones about one time in ten.
        if (!_hasButterflyLanded || Chance.Value > 0.9f)
            this.PlayOwnSound("Gardening_Look_A_Butterfly");
        _hasButterflyLanded = true;
    }

    public void OnPlantRotated()
    {
        if (!_isRotationTutorial)
            return;
        _isRotationTutorial = false;
        CancelTutorial();
        if (GoToARButton.IsActive)
            Hints.After(5, AskForCameraView);
    }

    private void FinishWatering(GardeningPlantData plant)
    {
        // Must be false before the water level returns to 0, or the next frame of pouring would
        // begin a second filling.
        _canWaterForSpeedUp = false;
        FillIcon.IsSwitchedOn = WaterRect.IsSwitchedOn = false;
        plant.DateWatered = Clock.UtcNow.Ticks;
        GrowthMeterEffect.IsSwitchedOn = true;
        GardenBubble.Tick(this, CheckmarkIcon);
        _bubble?.Kill();
        _bubble = Tween.CreateSet("BounceBubbleTween", () => GrowthMeterEffect.IsSwitchedOn = false);
        _bubble.AddTrack(2).AddWait(1);
        _bubble.AddTrack(2).AddScaleTo(BubbleTransform, 0, 0.35f, EaseType.EaseInOutCubic);
        _bubble.Play();
        if (plant.IsWorldPlant)
        {
            GrowAtOnce(plant);
        }
        else
        {
            // An earlier planting date makes the plant 30 seconds older.
            plant.DatePlanted -= PotLeapTicks;
            // The last thing that the child was told is that it is thirsty.
            this.PlayOwnSound("Gardening_Plant_Grows");
        }

        _waterPercent = 0;
        // Not as new, which would set the planting date to now and undo the leap.
        SavePlant(plant, isNew: false);
    }

    private void GrowAtOnce(GardeningPlantData plant)
    {
        // Set before the pot is given the plant, so that it is shown grown. Update also leaves the
        // meter alone once the plant is no sprout.
        plant.Growth = Stage.Grown;
        FocusedPlant.SetPlant(plant, doesGrow: false);
        plant.DatePlanted -= BedLeapTicks;
        FocusedPlant.PlayPoofParticles();
        FillMeter.IsSwitchedOn = false;
        ShowButtons(atOnce: false);
        _isNewPlant = _isButterflyTutorial = true;
        Hints.After(2, AskForTap);
    }

    /// <summary>Slides in what can be done with a grown plant in a bed.</summary>
    /// <param name="atOnce">both side by side, and not one after the other</param>
    public void ShowButtons(bool atOnce)
    {
        RemoveButton.IsSwitchedOn = true;
        GoToARButton.IsSwitchedOn = Managers.ARManager.IsARAvailable;
        (RemoveButton.UseBox().Place, GoToARButton.UseBox().Place) = (ButtonAway, ButtonAway + LowerPlace);
        var intro = Tween.CreateSet("intro");
        intro.AddTrack(0).AddWait(1);
        intro.AddTrack(0).AddUIMoveTo(RemoveButton, Vector2.Zero, 0.5f, EaseType.EaseInOutCubic);
        // Steps on one track follow each other; on a track of its own, the second button needs its
        // own wait to start level with the first.
        var second = intro.AddTrack(atOnce ? 1 : 0);
        if (atOnce)
            second.AddWait(1);
        second.AddUIMoveTo(GoToARButton, LowerPlace, 0.5f, EaseType.EaseInOutCubic);
        intro.Play();
    }

    /// <summary>Slides them out.</summary>
    public void HideButtons()
    {
        var outro = Tween.CreateSet("outro");
        outro.AddTrack(0).AddUIMoveTo(GoToARButton, ButtonAway + LowerPlace, 0.1f, EaseType.Linear);
        outro.AddTrack(0).AddUIMoveTo(RemoveButton, ButtonAway, 0.1f, EaseType.Linear);
        outro.Play();
    }

    private static Vector2 LowerPlace => new(0, -272);

    /// <summary>The bubble pops up beside the sprout.</summary>
    private void ShowBubble(Action? shown)
    {
        BubbleTransform.IsSwitchedOn = FillIcon.IsSwitchedOn = true;
        CheckmarkIcon.IsSwitchedOn = false;
        WaterRect.UseBox().Size = WaterRect.Box!.Size with { X = 0 };
        BubbleTransform.LocalScale = Vector3.Zero;
        _bubble?.Kill();
        _bubble = Tween.CreateSet("scale", shown);
        _bubble.AddTrack(1).AddWait(1);
        _bubble.AddTrack(1).AddScaleTo(BubbleTransform, 1.2f, 0.35f, EaseType.EaseInOutCubic);
        _bubble.AddTrack(1).AddScaleTo(BubbleTransform, 1, 0.15f, EaseType.EaseInOutCubic);
        _bubble.Play();
    }

    /// <summary>
    /// The speed rises from 0 to 50 a second at the middle and falls back, about 125 in all over 5
    /// seconds. Without the callback, this turn is not taken for the child's own, which would end
    /// the hint.
    /// </summary>
    private void TurnALittle(float value) =>
        FocusedPlant.Rotate((0.5f - MathF.Abs(value - 0.5f)) * Clock.DeltaSeconds * 100, doCallback: false);

    private void AskForTap()
    {
        this.PlayOwnSound("Gardening_Tap");
        Hints.Tap(new(0, -100, 0));
    }

    private void ShowTurning()
    {
        this.PlayOwnSound("Gardening_Turn");
        Hints.Drag(new(-250, -100, 0), new(250, -100, 0));
        Tween.StepFunction(TurnALittle, 5, EaseType.Linear, tag: "turn");
    }

    private void AskForWater()
    {
        _isUseWaterTutorial = true;
        this.PlayOwnSound("Gardening_Water_Prompt");
        Hints.Drag(new(-600, 300, 0), Vector3.Zero);
    }

    private void AskForCameraView()
    {
        this.PlayOwnSound(_isNewPlant ? "Gardening_AR_Prompt" : "AR_Want_To_Place_Your_Plant");
        Hints.Tap(GoToARButton.Position + new Vector3(-175, -100, 0), flipHand: true);
    }
}
