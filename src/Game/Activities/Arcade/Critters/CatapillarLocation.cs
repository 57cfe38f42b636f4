namespace Pelmora.Activities.Arcade.Critters;

/// <summary>
/// The giant leaf on which a caterpillar gathers bugs. It brings sounds and hints; <see cref="SnakeEnvironment"/> plays.
/// </summary>
public sealed class CatapillarLocation : ActivityLocation
{
    public required SnakeEnvironment SnakeGame { get; set; }

    /// <summary>The names of the colours lie with the sounds of drawing.</summary>
    public override IReadOnlyList<string> SoundBundles => ["audio/arcade", DrawingContent.Sounds];

    protected override void Initialize()
    {
        Managers.NotificationManager.ScheduleArcadeActivityReminderNotification();
        base.Initialize();
    }

    protected override void Enter()
    {
        this.DelayPlaySound(1, "ColorBugs_Intro");
        Entered();
        SnakeGame.CheckForOnboarding(Hints);
    }

    protected override void Exit(bool back)
    {
        // Behind the closing curtain nothing more is played, said or paid.
        StopTasks();
        SnakeGame.Stop();
        Exited();
    }
}
