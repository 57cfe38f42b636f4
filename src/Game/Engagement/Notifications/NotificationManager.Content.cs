/*
 * Turns entries of the notification data into pending notifications, and finds, replaces or
 * cancels them by their information id. The reminder methods and the yearly schedule work out a
 * delivery time and pass it with an id to ScheduleNotificationInformation, which cancels the
 * earlier one, looks up the texts in the current language and goes through SendNotification into
 * _pending. The information id travels in the notification's payload, and by it later calls
 * recognise the notification. Initialize must have run first, or finding and sending throw.
 */
using System.Diagnostics.CodeAnalysis;

namespace Pelmora.Engagement.Notifications;

// What is sent, and when.
public sealed partial class NotificationManager
{
    private const int MorningHour = 9;

    // Asked for each time, since the title screen may have fetched newer ones.
    public NotificationScheduleData NotificationScheduleData => Managers.DataHub.GetData<NotificationScheduleData>() ?? new();
    public NotificationInformationData NotificationInformationData =>
        Managers.DataHub.GetData<NotificationInformationData>() ?? new();

    // Each visit to an activity of its kind puts a reminder off.
    public void ScheduleLearningActivityReminderNotification() => ScheduleMorning("LearningActivityReminder", 20);
    public void ScheduleArcadeActivityReminderNotification() => ScheduleMorning("ArcadeActivityReminder", 30);
    public void ScheduleArtActivityReminderNotification() => ScheduleMorning("ArtActivityReminder", 40);
    public void SchedulePetActivityReminderNotification() => ScheduleMorning("PetActivityReminder", 50);
    public void ScheduleHatcheryActivityReminderNotification() => ScheduleMorning("HatcheryActivityReminder", 60);
    public void ScheduleVideoActivityReminderNotification() => ScheduleMorning("VideoActivityReminder", 70);
    public void ScheduleCraftableActivityReminderNotification() => ScheduleMorning("CraftableActivityReminder", 80);

    /// <summary>
    /// OnPermissionAnswered calls this after a yes. Granted on 3 March, HeadStart is due on 4 March
    /// at 9:00 and ContinuePet on 7 March at 9:00. A second call moves both instead of adding to
    /// them.
    /// </summary>
    public void SchedulePostPermissionGrantedNotifications()
    {
        ScheduleMorning("HeadStart", 1);
        ScheduleMorning("ContinuePet", 4);
    }

    /// <summary>
    /// Sends an entry of the <see cref="NotificationInformationData"/>, in the place of an earlier one of that id.
    /// </summary>
    public void ScheduleNotificationInformation(string informationId, DateTime deliveryTime, string? channelId = null)
    {
        // Without this, _pending would hold two notifications of the same id, and both would be
        // handed over.
        CancelNotification(informationId);
        if (FindInformation(informationId) is not { } information)
        {
            Log.Error("Unable to find a notification information with identifier: " + informationId);
            return;
        }

        // The texts are fixed in the language of this moment, so a change of language has to
        // schedule the notification anew.
        var texts = Managers.LocalizationManager;
        SendNotification(texts.GetText(information.Title), texts.GetText(information.Body), deliveryTime, information.BadgeNumber,
            reschedule: true, channelId,
            informationId: informationId, destinationLocation: information.DestinationLocation,
            worldFocusPoint: information.WorldFocusPoint);
    }

    /// <summary>
    /// Takes finished texts, not keys to look up. Without an informationId the notification cannot
    /// be found or cancelled by such an id later. With reschedule false and a Mode that clears, it
    /// is cancelled for good when the game comes back to the front.
    /// </summary>
    public void SendNotification(
        string title, string body, DateTime deliveryTime, int? badgeNumber = null,
        bool reschedule = false, string? channelId = null,
        string? smallIcon = null, string? largeIcon = null, string? informationId = null, string? destinationLocation = null,
        string? worldFocusPoint = null)
    {
        var notification = CreateNotification();
        notification.Data = NotificationPayload.Write(informationId, destinationLocation, worldFocusPoint);
        (notification.Title, notification.Body, notification.DeliveryTime) = (title, body, deliveryTime);
        (notification.SmallIcon, notification.LargeIcon) = (smallIcon, largeIcon);
        notification.Group = string.IsNullOrEmpty(channelId) ? ChannelId : channelId;
        // A single pending notification with a number of its own stops ScheduleQueue from
        // numbering the badges of all, so null sets nothing.
        if (badgeNumber != null)
            notification.BadgeNumber = badgeNumber;
        // Reschedule belongs to the tracked PendingNotification, which exists only once this call
        // has returned it. The result is null for a null notification alone, hence the exclamation
        // mark.
        ScheduleNotificationInformation(notification)!.Reschedule = reschedule;
    }

    /// <summary>
    /// Removes the first match in _pending through the overload that takes the numeric id, and does
    /// nothing when none is pending.
    /// </summary>
    public void CancelNotification(string informationId)
    {
        if (TryGetPendingNotification(informationId, out var pending) && pending.Notification.Id is { } id)
            CancelNotification(id);
    }

    public bool TryGetPendingNotification(string informationId, [NotNullWhen(true)] out PendingNotification? pending)
    {
        // Read for its exception alone: before Initialize this throws, instead of answering that
        // nothing is pending.
        _ = ReadyPlatform;
        pending = null;
        if (FindInformation(informationId) is { } information)
            pending = _pending.Find(tracked => NotificationMatchesInformation(tracked.Notification, information));
        else
            Log.Error("Unable to find a notification information defined with id: " + informationId);
        return pending != null;
    }

    public void HandleNotifications() => HandleNotificationSchedule();

    /// <summary>
    /// Sends each entry of the <see cref="NotificationScheduleData"/> for the next time that its day comes round.
    /// </summary>
    public void HandleNotificationSchedule()
    {
        // This may run again on each arrival at a map, because scheduling an id replaces its
        // earlier notification.
        foreach (var entry in NotificationScheduleData.Schedule)
        {
            // An entry that is over loses its pending notification. One without a start date is
            // passed over, as is one whose next day lies after its end. Should EndDate give null,
            // next > null is false and the negation lets the entry through.
            if (entry.IsPastEndDate)
                CancelNotification(entry.Id);
            else if (entry.StartDate() is { } start && GetNextOccurrence(start) is var next && !(next > entry.EndDate()))
                ScheduleNotificationInformation(entry.Id, next);
        }
    }

    /// <summary>Its day and time in this year or the next. A leap day falls on 28 February in other years.</summary>
    public DateTime GetNextOccurrence(DateTime reference)
    {
        var now = Clock.LocalNow;
        // The year of the reference plays no part. For 24 December at 10:00, a call on 1 March
        // 2027 gives that day in 2027, and a call on 25 December 2027 gives it in 2028. A moment
        // equal to now still counts as to come.
        return In(now.Year) < now ? In(now.Year + 1) : In(now.Year);

        // The constructor of DateTime throws on a day that the month lacks, hence the Min.
        DateTime In(int year) => new(
            year, reference.Month, Math.Min(reference.Day, DateTime.DaysInMonth(year, reference.Month)), reference.Hour,
            reference.Minute, reference.Second);
    }

    /// <summary>Does nothing: the tools of grown-ups send no notifications.</summary>
    public void DEBUG_SendNotification(
        string title, string body, DateTime deliveryTime, int? badgeNumber = null,
        bool reschedule = false, string? channelId = null,
        string? smallIcon = null, string? largeIcon = null, string? informationId = null, string? destinationLocation = null,
        string? worldFocusPoint = null)
    {
    }

    /// <summary>
    /// Data that is missing or unreadable gives no payload and so no match; an id that is absent or
    /// empty matches nothing either.
    /// </summary>
    private static bool NotificationMatchesInformation(IGameNotification notification, NotificationInformation information) =>
        NotificationPayload.Read(notification.Data)?.GetValueOrDefault(NotificationPayload.InformationId) is { Length: > 0 } id
        && id == information.Id;

    /// <summary>
    /// Null, with an error in the log, when the payload cannot be read or there is no delivery
    /// time. A payload without an information id passes with "" as its id.
    /// </summary>
    private static (string InformationId, DateTime Time)? TryExtractRequiredDeliveryValues(IGameNotification notification)
    {
        var payload = NotificationPayload.Read(notification.Data);
        if (payload != null && notification.DeliveryTime is { } time)
            return (payload.GetValueOrDefault(NotificationPayload.InformationId) ?? "", time);
        var missing = string.IsNullOrEmpty(notification.Data) ? "a data field" : payload == null ? "a valid data field"
            : "a delivery time";
        Log.Error($"{LogName} Failed to reschedule pending notification because it doesn't have {missing}.");
        return null;
    }

    private NotificationInformation? FindInformation(string id) =>
        NotificationInformationData.Notifications.Find(information => information.Id == id);

    /// <summary>
    /// Counts from midnight of the local day, so the hour of the visit does not matter: on 3 March
    /// at 8:00 or at 20:00, 20 days lead to 23 March at 9:00.
    /// </summary>
    private void ScheduleMorning(string informationId, int daysAfterToday) =>
        ScheduleNotificationInformation(informationId, Clock.LocalNow.Date.AddHours(MorningHour).AddDays(daysAfterToday));

    private void OnLocaleChanged(object sender, LocaleChangedEventArgs news) => ReschedulePendingNotificationsForUpdatedLocale();

    private void ReschedulePendingNotificationsForUpdatedLocale()
    {
        // ToList makes a copy, because each round removes from _pending and adds to it, which
        // would break a loop over the list itself.
        foreach (var pending in Enumerable.Reverse(_pending).ToList())
        {
            // Null does not match this pattern, so a notification without the needed values stays
            // pending with its old texts.
            if (TryExtractRequiredDeliveryValues(pending.Notification) is var (informationId, time))
                ScheduleNotificationInformation(informationId, time);
        }
    }
}
