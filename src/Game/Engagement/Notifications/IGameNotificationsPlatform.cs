namespace Pelmora.Engagement.Notifications;

/// <summary>Whoever shows notifications when their time has come.</summary>
public interface IGameNotificationsPlatform
{
    event Action<IGameNotification>? NotificationReceived;

    IGameNotification CreateNotification();
    void ScheduleNotification(IGameNotification gameNotification);
    void CancelNotification(int notificationId);
    void DismissNotification(int notificationId);
    void CancelAllScheduledNotifications();
    void DismissAllDisplayedNotifications();

    /// <summary>The one that was tapped last.</summary>
    IGameNotification? GetLastNotification();
    void OnForeground();
    void OnBackground();
}
