/*
 * Turns calls on game notifications into calls on the current NotificationCenter, and wraps what
 * comes back, received or tapped, in new AndroidGameNotification objects. A notification is made
 * by CreateNotification, filled by the caller and passed to ScheduleNotification, which gives it
 * its id. The static class answers whether notifications are enabled, with the help of a flag that
 * is kept with the running app.
 */
using Pelmora.Engine.Notifications;

namespace Pelmora.Engagement.Notifications;

/// <summary>Hands the game's notifications to the <see cref="NotificationCenter"/>.</summary>
public sealed class AndroidNotificationsPlatform : IGameNotificationsPlatform, IDisposable
{
    private readonly NotificationCenter _center = NotificationCenter.Current;

    public AndroidNotificationsPlatform() => _center.Received += OnLocalNotificationReceived;

    public event Action<IGameNotification>? NotificationReceived;

    public string? DefaultChannelId { get; set; }

    /// <summary>
    /// The channel is taken at this moment, so a later change of DefaultChannelId does not reach
    /// notifications that are already made.
    /// </summary>
    public IGameNotification CreateNotification() => new AndroidGameNotification { Group = DefaultChannelId };

    public void ScheduleNotification(IGameNotification gameNotification)
    {
        ArgumentNullException.ThrowIfNull(gameNotification);
        if (gameNotification is not AndroidGameNotification notification)
            throw new InvalidOperationException(
                "Notification provided to ScheduleNotification isn't an AndroidGameNotification.");
        // The id may be null until now; the one that the center returns is what CancelNotification
        // and DismissNotification need. The mark comes after Send, so a Send that throws leaves
        // Scheduled as it was.
        notification.Id = _center.Send(notification.InternalNotification, notification.DeliveredChannel, notification.Id);
        notification.OnScheduled();
    }

    public void CancelNotification(int notificationId) => _center.Cancel(notificationId);
    public void DismissNotification(int notificationId) => _center.Dismiss(notificationId);
    public void CancelAllScheduledNotifications() => _center.CancelAll();
    public void DismissAllDisplayedNotifications() => _center.DismissAll();
    public IGameNotification? GetLastNotification() => _center.LastTapped is { } tapped ? Wrap(tapped) : null;
    public void OnForeground() { }
    public void OnBackground() { }
    /// <summary>
    /// Until this runs, the event of the center holds on to this object and goes on calling it.
    /// </summary>
    public void Dispose() => _center.Received -= OnLocalNotificationReceived;

    private static AndroidGameNotification Wrap(SentNotification sent) => new(sent.Record, sent.Id, sent.Channel);

    private void OnLocalNotificationReceived(SentNotification sent) => NotificationReceived?.Invoke(Wrap(sent));
}

/// <summary>Tells whether notifications would be shown.</summary>
public static class AndroidNotificationCenterExtensions
{
    /// <summary>
    /// The assignment is also the result, so this returns true whatever the center allows.
    /// </summary>
    public static bool Initialize() => App.Current.Get<Connection>().IsMade = true;

    /// <summary>Of the whole game, or of one channel. True until <see cref="Initialize"/> has run.</summary>
    public static bool AreNotificationsEnabled(string? channelId = null) =>
        !App.Current.Get<Connection>().IsMade || NotificationCenter.Current.IsEnabled(channelId);

    private sealed class Connection
    {
        public bool IsMade { get; set; }
    }
}
