/*
 * Decides whether queued news may come up by themselves. NewsAlertHandler puts these rules in one
 * list and asks them before it takes from its queue; a single one that fails holds the news back,
 * and its text goes into the log. The last three share one NewsAlertLimits, so a count or setting
 * changed there holds from the next question on. Forced news pass these rules by.
 */
namespace Pelmora.Engagement.News;

/// <summary>A reason for which news may have to wait.</summary>
public interface INewsAlertHandlerCriteria
{
    bool IsEligible { get; }
    string FailureDebugString { get; }
}

internal sealed class QuestManagerDialogNotOpenCriteria : INewsAlertHandlerCriteria
{
    /// <summary>
    /// The pattern also fails when there is no QuestManager, and news wait then too.
    /// </summary>
    public bool IsEligible => Managers.QuestManager is { WaitingToOpenDialog: false, HasDialogOpen: false };
    public string FailureDebugString => "a QuestManager dialog is opening or opened";
}

internal sealed class EnoughTotalRewardsCriteria : INewsAlertHandlerCriteria
{
    public bool IsEligible => SaveUtil.Rewards.TotalLockedAndUnlockedRewards != 0;
    public string FailureDebugString => "TotalLockedAndUnlockedRewards == 0";
}

internal sealed class NotFirstSessionCriteria : INewsAlertHandlerCriteria
{
    public bool IsEligible => !Managers.Game.IsFirstSession;
    public string FailureDebugString => "this is the player's first session";
}

internal sealed class NotEducationAccountCriteria : INewsAlertHandlerCriteria
{
    public bool IsEligible => !Managers.AccountManager.IsEducationAccount;
    public string FailureDebugString => "this is an education account";
}

internal sealed class FTUETutorialCompleteCriteria : INewsAlertHandlerCriteria
{
    public bool IsEligible => TutorialManager.ForcedTutorialComplete;
    public string FailureDebugString => "the FTUE tutorial isn't complete";
}

internal sealed class QuestManagerNotPreventingNewsCriteria : INewsAlertHandlerCriteria
{
    public bool IsEligible => !Managers.QuestManager.DoPreventNews;
    public string FailureDebugString => "QuestManager is preventing news";
}

internal sealed class NotificationManagerNotSuppressingNewsCriteria : INewsAlertHandlerCriteria
{
    public bool IsEligible => !Managers.NotificationManager.SuppressNewsDueToNotification;
    public string FailureDebugString => "NotificationManager is suppressing news";
}

internal sealed class EnoughTimePassedCriteria(NewsAlertLimits limits) : INewsAlertHandlerCriteria
{
    private static DateTime Now => Managers.TimeManager.LocalNow;

    /// <summary>
    /// Both times are local, as LastAlert is stored. With the 300 seconds set at first, an alert at
    /// 10:00:00 holds the next one back until 10:05:00.
    /// </summary>
    public bool IsEligible => Waiting.IsOver(limits.LastAlert.Ticks, TimeSpan.FromSeconds(limits.TimeBetweenAlerts), Now);
    public string FailureDebugString => "not enough time has passed. Time since last alert: "
        + $"{(Now - limits.LastAlert).TotalSeconds} seconds (must be at least {limits.TimeBetweenAlerts} seconds)";
}

internal sealed class NotTooManyAlertsThisSessionCriteria(NewsAlertLimits limits) : INewsAlertHandlerCriteria
{
    /// <summary>
    /// With a limit of 1, one alert gives 1 &lt; 1, and the rest wait. In a first session Load sets
    /// the count to the limit, which closes this too.
    /// </summary>
    public bool IsEligible => limits.ShownThisSession < limits.AlertsPerSession;
    public string FailureDebugString =>
        $"we've shown too many news this session: {limits.ShownThisSession} (limit is {limits.AlertsPerSession})";
}

internal sealed class NotTooManyAlertsTodayCriteria(NewsAlertLimits limits) : INewsAlertHandlerCriteria
{
    /// <summary>
    /// ShownToday belongs to the day of the last alert and is set back only after all rules have
    /// passed. One shown yesterday with a limit of 1 still counts as 1 here, so the date has to be
    /// asked first.
    /// </summary>
    public bool IsEligible => !limits.IsLastAlertFromToday || limits.ShownToday < limits.AlertsPerDay;
    public string FailureDebugString => $"we've shown too many news today: {limits.ShownToday} (limit is {limits.AlertsPerDay})";
}
