namespace Pelmora.Activities.Learning;

/// <summary>The base of the learning games: their reminder, their room and their sounds.</summary>
public abstract class LearningLocation : PieceGameLocation
{
    public override IReadOnlyList<string> SoundBundles => ["audio/learning"];

    /// <summary>An override ends with this one.</summary>
    protected override void Initialize()
    {
        Managers.NotificationManager.ScheduleLearningActivityReminderNotification();
        base.Initialize();
    }
}
