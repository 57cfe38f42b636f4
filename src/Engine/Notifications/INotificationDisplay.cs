namespace Pelmora.Engine.Notifications;

/// <summary>The system's own service that puts notifications on the screen. No call waits for it.</summary>
public interface INotificationDisplay
{
    bool IsAvailable { get; }

    /// <summary>Takes the place of one with the same id.</summary>
    void Show(SentNotification notification, bool isSilent);

    void Dismiss(int id);

    /// <summary>The id of one that was tapped since the last call, if any.</summary>
    int? TakeTap();
}
