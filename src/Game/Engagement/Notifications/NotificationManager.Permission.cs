/*
 * Decides when the player may be asked to allow notifications, asks, and keeps the answer. An
 * arrival at a map runs OfferNotifications, which checks the criteria and the cached permission
 * and then calls RequestPermission. The answer comes back through OnPermissionAnswered, which
 * updates the cache and, after a yes, schedules the first reminders. The time of the last request
 * lies in the device save, so the wait between two requests outlasts a restart.
 */
using Pelmora.Engine.Notifications;

namespace Pelmora.Engagement.Notifications;

// When to ask whether notifications are welcome.
public sealed partial class NotificationManager
{
    private static readonly TimeSpan CadenceToAskLocalNotificationPermission = TimeSpan.FromDays(14);

    /// <summary>
    /// Holds is true when nothing speaks against asking. Both halves are functions, so the managers
    /// are consulted at each check and not while this object is built, and a reason is worded only
    /// when it is needed.
    /// </summary>
    private readonly (Func<bool> Holds, Func<string> Reason)[] _permissionPromptCriteria =
    [
        (() => Managers.SaveManager.DeviceSave.SessionCount > 2, () => "not enough sessions"),
        (() => !Managers.NewsManager.IsShowingNews, () => "showing news"),
        (() => TutorialManager.ForcedTutorialComplete, () => "ftue tutorial not complete"),
        (() => !Managers.AccountManager.IsEducationAccount, () => "education account"),
        (() => Waiting.IsOver(LastRequest, CadenceToAskLocalNotificationPermission, Managers.TimeManager.UtcNow),
            () => TooSoon(DurationUntilNextNotificationPermissionRequest)),
    ];

    /// <summary>
    /// The clamp keeps a damaged save within the ticks of a DateTime, so that the subtraction from
    /// the current ticks cannot overflow. A stored 0 counts as a request in the year 1, long past
    /// the wait.
    /// </summary>
    private static long LastRequest =>
        Math.Clamp(Managers.SaveManager.DeviceSave.LastRequestToEnableLocalNotificationPermissionsTimestamp,
            0, DateTime.MaxValue.Ticks);

    /// <summary>
    /// Only as fresh as the last callback or answer; nothing here follows a change in the system's
    /// settings by itself.
    /// </summary>
    private PermissionState _localNotificationPermission;

    public static TimeSpan DurationSinceLastNotificationPermissionRequest => new(Managers.TimeManager.UtcNow.Ticks - LastRequest);

    /// <summary>
    /// Zero or negative once the wait is over: 4 days are left 10 days after a request, and -6 days
    /// after 20. A clock that was set back can make it longer than 14 days.
    /// </summary>
    public static TimeSpan DurationUntilNextNotificationPermissionRequest =>
        CadenceToAskLocalNotificationPermission - DurationSinceLastNotificationPermissionRequest;

    public bool LocalNotificationPermissionGranted =>
        _localNotificationPermission is PermissionState.GRANTED or PermissionState.PROVISIONAL or PermissionState.EPHEMERAL;

    public static void RecordRequestedNotificationsTimestamp()
    {
        Managers.SaveManager.DeviceSave.LastRequestToEnableLocalNotificationPermissionsTimestamp =
            Managers.TimeManager.UtcNow.Ticks;
        Managers.SaveManager.SaveDeviceData();
    }

    /// <param name="reasons">all that speaks against it</param>
    public bool EligibleToShowPermissionPrompt(out string reasons)
    {
        // All criteria are checked, without stopping at the first that fails. With two sessions
        // and the news open, the text begins "not enough sessions, showing news".
        reasons = string.Join(", ",
            _permissionPromptCriteria.Where(criterion => !criterion.Holds()).Select(criterion => criterion.Reason()));
        return reasons.Length == 0;
    }

    /// <summary>Asks, or after a refusal offers the way to the system's settings.</summary>
    public void RequestPermission()
    {
        // Checked here too, since a caller can come without going through
        // EligibleToShowPermissionPrompt.
        if (Managers.AccountManager.IsEducationAccount)
            return;
        Managers.SaveManager.DeviceSave.HasSeenNotificationPermission = true;
        Managers.SaveManager.SaveDeviceData();
        var permissions = Managers.PermissionsManager;
        permissions.CheckForLocalNotificationPermission(state =>
        {
            // After a refusal only the settings can change the state, so no question is asked.
            // States other than these two need nothing and leave the timestamp alone.
            if (state == PermissionState.DENIED)
            {
                RecordRequestedNotificationsTimestamp();
                permissions.RequestUserChangeNotificationSettings();
            }
            else if (state == PermissionState.NOT_ASKED)
            {
                // Recorded before the question appears, so that one left unanswered also starts
                // the 14 days.
                RecordRequestedNotificationsTimestamp();
                permissions.RequestPermission(
                    PermissionType.LOCALNOTIFICATION, true, Managers.LocalizationManager.GetText("notifications-display"),
                    "", OnPermissionAnswered);
            }
        });
    }

    public void CacheLocalNotificationPermissions() =>
        Managers.PermissionsManager.CheckForLocalNotificationPermission(state => _localNotificationPermission = state);

    /// <summary>
    /// Days, Hours and Minutes are the parts of one span, not totals: 76 hours and 5 minutes read
    /// as 3 days, 4 hours, 5 minutes.
    /// </summary>
    private static string TooSoon(TimeSpan left) =>
        $"can't ask again until {left.Days} days, {left.Hours} hours, {left.Minutes} minutes from now";

    /// <summary>
    /// Grown-ups have time: they are asked on an arrival where nothing is there for the child. Nobody is asked for what this
    /// computer could not show anyway.
    /// </summary>
    private IEnumerator<Step> OfferNotifications()
    {
        // By then all that comes up on this arrival has said so.
        yield return Step.NextFrame;
        if (!Attention.IsFree || !EligibleToShowPermissionPrompt(out _) || LocalNotificationPermissionGranted
            || !NotificationCenter.Current.Display.IsAvailable)
            yield break;
        // The question would lie over the curtain.
        yield return Step.Until(() => Managers.LocationManager.IsReady);
        // Checked again, as something may have claimed the attention while the location was
        // getting ready.
        if (Attention.IsFree)
            RequestPermission();
    }

    private void OnPermissionAnswered(PermissionType type, PermissionState state)
    {
        if (type == PermissionType.LOCALNOTIFICATION)
        {
            // Must come before the test below, which reads this field.
            _localNotificationPermission = state;
            if (LocalNotificationPermissionGranted)
            {
                SchedulePostPermissionGrantedNotifications();
                HandleNotificationSchedule();
            }
        }
    }

    /// <summary>
    /// The signal only prompts a fresh look at the state, whatever type it names. Reminders are
    /// scheduled in OnPermissionAnswered, not here.
    /// </summary>
    private void OnPermissionGranted(PermissionType type) => CacheLocalNotificationPermissions();
    private void OnPermissionDenied(PermissionType type) => CacheLocalNotificationPermissions();
}
