/*
 * Sets up the activity and passes signals between the track and those who keep the state of a run.
 * InitializeAsync prepares the pet, the background and the slide once, then Setup lays the track
 * and StartActivity puts the runner on it. The score screen calls the same two, in the same order,
 * for each further run. A run ends when the runner has come to rest and calls EndRun, which hands
 * the score over. Walls are not heard here, for the runner listens to them itself.
 */
using Pelmora.Activities.Arcade.RainbowRush.Contents;
using Pelmora.Activities.Arcade.RainbowRush.Meter;

namespace Pelmora.Activities.Arcade.RainbowRush;

/// <summary>
/// A pet slides down an endless half-pipe, gathers crayons of its colour and breaks walls of its colour. This joins the run:
/// what the pet meets comes as a signal, and goes on to the runner, the meter and the slide.
/// </summary>
public sealed class RainbowRushLocation : ActivityLocation
{
    /// <summary>
    /// The latest paint, kept here to judge crayons and to mix with spray.
    /// </summary>
    private RainbowRushSimpleColorName _currentColor;

    public required RainbowRushFillMeter FillMeter { get; set; }
    public required RainbowRushCharacter Character { get; set; }
    public required Camera Camera { get; set; }
    public required RainbowRushSlide Slide { get; set; }
    public required RainbowRushScoreScreen ScoreScreen { get; set; }
    public required RainbowRushDifficultyController DifficultyController { get; set; }
    public required RainbowRushCollectableBurst Burst { get; set; }
    public IReadOnlyList<Node> DefaultBackground { get; set; } = [];
    public IReadOnlyList<Node> SpaceBackground { get; set; } = [];
    public IReadOnlyList<Node> WinterBackground { get; set; } = [];

    public override IReadOnlyList<string> SoundBundles => ["audio/rainbowrush", "audio/coloring", "audio/arcade"];

    protected override IReadOnlyList<InvType> ItemKinds => [InvType.PetPart];

    /// <summary>Lays a new track.</summary>
    public void Setup()
    {
        // Has to come before StartActivity, since Character.Reset asks the slide for its first
        // place. The runner's Update does nothing while it has no slide, so on the first run it
        // waits for the track.
        DifficultyController.Reset();
        Slide.Reset();
        Character.Slide = Slide;
    }

    public void StartActivity()
    {
        Character.Node.IsSwitchedOn = true;
        Character.Reset();
    }

    public void OnCollectColor(RainbowRushCollectable crayon)
    {
        // Only a crayon of the current colour sends a burst to the meter, but the meter is told of
        // every one and judges for itself.
        if (crayon.Color == _currentColor)
            Burst.Burst(Camera.WorldToViewport(crayon.Node.Position), FillMeter.CenterPosition, crayon.Color.GetPaint());
        FillMeter.CollectColor(crayon.Color);
    }

    protected override void Initialize()
    {
        Managers.NotificationManager.ScheduleArcadeActivityReminderNotification();
        Character.OnEndRunCallback = EndRun;
        Listen(SignalType.RainbowRushObstacle, OnObstacle);
        Listen(SignalType.RainbowRushHole, OnHole);
        Listen(SignalType.RainbowRushAnimate, OnAnimate);
        Listen(SignalType.RainbowRushCollect, OnCollectColor);
        Listen(SignalType.RainbowRushSpeed, OnSpeed);
        Listen(SignalType.RainbowRushPaint, OnPaint);
        Listen(SignalType.RainbowRushSpray, OnSpray);
        base.Initialize();
    }

    protected override IEnumerator<Step> InitializeAsync()
    {
        yield return Step.Through(LoadContent());
        // Also settles which pet is the Rider, which the score screen shows later.
        Character.Initialize(PetId);
        var selector = LocationStateInfo.Get(DestinationKey.SelectorData);
        var theme = RainbowRushThemes.Choose(selector, Managers.TimeManager.LocalNow);
        Show(DefaultBackground, theme == RainbowRushTheme.Default);
        Show(SpaceBackground, theme == RainbowRushTheme.Space);
        Show(WinterBackground, theme == RainbowRushTheme.Winter);
        // Comes before Setup, which resets the slide at once.
        Slide.Initialize(DifficultyController, Character, Camera, theme);
        Setup();
    }

    protected override void Enter()
    {
        StartActivity();
        Entered();
    }

    /// <summary>
    /// The stored score changes only if this one is higher, so leaving early cannot lower it.
    /// </summary>
    protected override void KeepUnfinished() => RainbowRushScoreScreen.KeepIfBest(FillMeter.Score);

    protected override void Exit(bool back)
    {
        StopListening();
        // "score" is the tag of the score screen's climb, which may still be running when the
        // child leaves.
        Tween.Kill("delay_delete", "delete_delay", "score", "Ball", "arrow_bounce", "delay");
        Managers.SoundManager.StopAllSounds();
        Exited();
    }

    private static void Show(IReadOnlyList<Node> background, bool isShown)
    {
        foreach (var node in background)
            node.IsSwitchedOn = isShown;
    }

    private void OnObstacle(RainbowRushObstacle obstacle) => FillMeter.HitObstacle();
    private void OnAnimate(RainbowRushAnimationTrigger trigger) => Character.SetAnimationTrigger(trigger.AnimationTrigger);
    private void OnSpeed(RainbowRushSpeedAdjuster zone) => Character.AdjustSpeed(zone.Speed, zone.Delay);
    /// <summary>
    /// The mix goes through OnPaint like plain paint, so it becomes the current colour and the next
    /// spray mixes with the result.
    /// </summary>
    private void OnSpray(RainbowRushSprayZone zone) => OnPaint(RainbowRushSimpleColorMethods.Combine(_currentColor, zone.Color));

    private void OnHole(RainbowRushHole hole, bool entered)
    {
        // Leaving the hole is ignored: the fall ends by the runner's own timer, and
        // RecoverFromFall then steps past the hole.
        if (entered)
            Character.IsFalling = true;
    }

    private void OnPaint(RainbowRushSimpleColorName color)
    {
        _currentColor = color;
        // Meter, runner and slide each keep a colour of their own, so all three must be told
        // together.
        FillMeter.OnCollectPaint(color);
        Character.SetColor(color);
        Slide.SetColor(color);
    }

    private void EndRun()
    {
        // The runner keeps no flag against calling this again once its rest is over; StartActivity
        // switches its node on for the next run.
        ScoreScreen.Setup(FillMeter.Score);
        Character.Node.IsSwitchedOn = false;
        FillMeter.Node.IsSwitchedOn = false;
    }
}
