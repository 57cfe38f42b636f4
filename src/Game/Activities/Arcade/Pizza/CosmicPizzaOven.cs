/*
 * Simulates an oven that loses heat with time, gains it from AddHeat, and gathers baking time
 * while the heat lies in the ordered band. Setup must hand over the order before LightFire or
 * Update runs, since both read it. Update drives the rest: it cools, moves the gauge, and calls
 * Bake, which writes a finished level into the order's Current and offers the continue button.
 * Reset clears heat, times and display for a new round, but leaves the order as it is.
 */
namespace Pelmora.Activities.Arcade.Pizza;

/// <summary>The oven cools down all the time, and bakes only while its needle is kept in the band that was ordered.</summary>
public sealed class CosmicPizzaOven : Component
{
    private const float SecondsUntilReminder = 21;
    private const float HeatPerPump = 0.7f;
    private const float NeedleWay = 5;
    private const float NeedleDegrees = 20;

    /// <summary>From the hottest to the coldest, as their colours are listed.</summary>
    private static readonly BakeType[] Levels = [BakeType.Burnt, BakeType.Well, BakeType.Medium, BakeType.Rare];

    private static readonly Vector3 OpenDoor = new(0, 3, 0);

    /// <summary>
    /// Seconds in the band times CookRate, held against BakeTime. With the defaults a level needs 5
    /// / 1.6, about 3.1 seconds. Time gathered stays when the needle slips out, until Reset.
    /// </summary>
    private readonly Dictionary<BakeType, float> _bakeTimes = [];
    /// <summary>
    /// A fraction, not a percentage: AddHeat caps it at 1 and Update stops it at 0.
    /// </summary>
    private float _percent;
    private CosmicPizzaOrder _order = null!;
    private bool _hasPlayedOvenDing;
    private float _reminderTimer;
    private string _ovenLoopSoundId = "";

    /// <summary>
    /// The numbers matter: LightFire uses them as an index, and Bake compares levels by them. None
    /// must stay below the real levels, so that an unbaked pizza can take on each of them.
    /// </summary>
    public enum BakeType
    {
        None = -1,
        Rare,
        Medium,
        Well,
        Burnt,
    }

    public required CosmicPizzaContinueButton ContinueButton { get; set; }
    public required CosmicPizzaMonitor Monitor { get; set; }
    public required CosmicPizzaLocation Location { get; set; }
    public required Node NeedleRotation { get; set; }

    /// <summary>Lie along the gauge and glow where the heat is.</summary>
    public IReadOnlyList<Sprite> HeatImages { get; set; } = [];

    /// <summary>Mark the band that was ordered: rare, medium, well, burnt.</summary>
    [OneForEach(nameof(Levels))] public IReadOnlyList<Particles> HeatIndicatorEffects { get; set; } = [];
    public required Particles FireEffects { get; set; }
    public required Node Door { get; set; }

    /// <summary>Grows upwards, also when the pizza is done: its tube hides what is too much.</summary>
    public required Sprite Progress { get; set; }

    /// <summary>Of the progress: burnt, well, medium, rare.</summary>
    [OneForEach(nameof(Levels))] public IReadOnlyList<Color> CookColors { get; set; } = [];
    public required Node Bellow { get; set; }
    public float CookRate { get; set; } = 1.6f;

    /// <summary>What the heat loses in a second.</summary>
    public float DecayRate { get; set; } = 0.3f;
    public float BakeTime { get; set; } = 5;

    public Vector3 BellowPosition => Bellow.Position;

    /// <summary>0 is cold, 1 is full heat.</summary>
    public float Heat => _percent;

    public void Setup(CosmicPizzaOrder order)
    {
        _order = order;
        Node.IsSwitchedOn = false;
    }

    public void Reset()
    {
        (_percent, _reminderTimer, _hasPlayedOvenDing) = (0, 0, false);
        ShowHeat();
        FireEffects.Node.IsSwitchedOn = false;
        foreach (var effect in HeatIndicatorEffects)
            effect.Node.IsSwitchedOn = false;
        foreach (var level in Levels)
            _bakeTimes[level] = 0;
        // Only the height goes to zero; ShowProgress lets it grow again. The colour starts at the
        // last entry, the one for rare, so CookColors must not be empty.
        Progress.Node.LocalScale = new(1, 0, 1);
        Progress.Color = CookColors[^1];
    }

    /// <summary>Shuts the door, and lights the fire behind it.</summary>
    public void AnimateClosed(float transitionTime)
    {
        // The door is put at its open place first, so that the move has the same way to go
        // wherever the door was left.
        Door.LocalPosition = OpenDoor;
        var closing = Location.Tween.CreateSet("transition");
        closing.AddTrack(0).AddWait(transitionTime);
        closing.AddTrack(0).AddLocalMoveTo(Door, Vector3.Zero, transitionTime, EaseType.EaseOutQuad, LightFire);
        closing.Play();
    }

    /// <summary>
    /// A pump of amount 1 on a cold oven gives 0.7, which is in the band for well; a second one at
    /// once stops at 1.
    /// </summary>
    public void AddHeat(float amount) => _percent = Math.Min(_percent + HeatPerPump * amount, 1);
    public float GetBakeTime(BakeType level) => _bakeTimes.GetValueOrDefault(level);

    public void PlayOvenLoopSound()
    {
        // Only one id is remembered, so the old loop has to be stopped before its id is
        // overwritten.
        StopOvenLoopSound();
        _ovenLoopSoundId = this.PlayOwnSound("CosmicPizza_Oven_Loop");
    }

    public void StopOvenLoopSound() => Managers.SoundManager.StopSound(_ovenLoopSoundId);

    public void PlayOvenDingSound()
    {
        // Bake comes here in each frame once the level is done; the flag keeps it to one ding
        // until Reset.
        if (!_hasPlayedOvenDing)
            Managers.SoundManager.PlaySound("CosmicPizza_Oven_Ding");
        _hasPlayedOvenDing = true;
    }

    /// <summary>The fire burns, and the ordered band is marked.</summary>
    public void LightFire()
    {
        for (var i = 0; i < HeatIndicatorEffects.Count; i++)
        {
            // The effects run from rare to burnt, the other way round than Levels. Well is 2 and
            // switches on the third; None is -1 and switches on none.
            HeatIndicatorEffects[i].Node.IsSwitchedOn = i == (int)_order.Request.Baking;
            HeatIndicatorEffects[i].Play();
        }

        FireEffects.Node.IsSwitchedOn = true;
        FireEffects.Play();
        PlayOvenLoopSound();
    }

    protected override void OnDisabled() => StopOvenLoopSound();

    protected override void Update()
    {
        var wanted = _order.Request.Baking;
        // The idle count is only asked while the timer is active and less than half of the time,
        // 2.5 by default, is baked.
        if (Monitor.IsTimerActive && GetBakeTime(wanted) < BakeTime / 2
            && IdleCount.IsDue(ref _reminderTimer, SecondsUntilReminder))
            Location.PlaySound("CosmicPizza_FTUE_Temperature");

        _percent = Math.Max(_percent - Clock.DeltaSeconds * DecayRate, 0);
        ShowHeat();
        if (BandOf(_percent) == wanted && wanted != BakeType.None)
            Bake(wanted);
    }

    /// <summary>
    /// The limits belong to the colder band: exactly 0.8 is still well, and exactly 0.2 is none. At
    /// the default decay a band 0.2 wide is crossed in about 0.67 seconds without pumping.
    /// </summary>
    private static BakeType BandOf(float heat) => heat switch
    {
        > 0.8f => BakeType.Burnt,
        > 0.6f => BakeType.Well,
        > 0.4f => BakeType.Medium,
        > 0.2f => BakeType.Rare,
        _ => BakeType.None,
    };

    private void Bake(BakeType level)
    {
        // A pizza never goes back to a lighter level: once it is medium, the band for rare adds no
        // time.
        if (level == BakeType.Burnt || _order.Current.Baking <= level)
            _bakeTimes[level] = GetBakeTime(level) + Clock.DeltaSeconds * CookRate;
        if (GetBakeTime(level) >= BakeTime)
        {
            // The praise must be decided before Current.Baking is set below, or the levels would
            // already be equal and it would never sound.
            if (level != BakeType.Burnt && _order.Current.Baking != level)
                Location.PlaySound("CosmicPizza_Nice");
            _order.Current.Baking = level;
            PlayOvenDingSound();
            ContinueButton.Display(show: true, immediate: false);
        }

        ShowProgress();
    }

    private void ShowHeat()
    {
        var heat = Math.Clamp(_percent, 0, 1);
        NeedleRotation.LocalPosition = new(NeedleWay * heat, 0, 0);
        NeedleRotation.LocalAngles = new(0, 0, NeedleDegrees - 2 * NeedleDegrees * heat);
        // Each picture is brightest at its own share of the heat and gone half the scale away.
        // With four pictures and a heat of 0.5, their alphas are 0.5, 1, 0.5 and 0.
        for (var i = 0; i < HeatImages.Count; i++)
            HeatImages[i].SetAlpha(Math.Clamp(1 - 2 * MathF.Abs(heat - (i + 1f) / HeatImages.Count), 0, 1));
    }

    private void ShowProgress()
    {
        var shown = -1;
        // Picks the level with the longest time, the hotter one on a tie, but stops at the first
        // that is done. Well at 2 and medium at 3 shows medium; well at 5 and medium at 6 shows
        // well.
        for (var i = 0; i < Levels.Length && (shown < 0 || GetBakeTime(Levels[shown]) < BakeTime); i++)
        {
            if (GetBakeTime(Levels[i]) > (shown < 0 ? 0 : GetBakeTime(Levels[shown])))
                shown = i;
        }

        if (shown < 0)
            return;
        Progress.Node.LocalScale = new(1, GetBakeTime(Levels[shown]) / BakeTime, 1);
        Progress.Color = Color.Lerp(Progress.Color, CookColors[shown], KitchenView.Approach);
    }
}
