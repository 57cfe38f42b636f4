namespace Pelmora.Engagement.Notifications;

/// <summary>One notification, as the manager sees it.</summary>
public interface IGameNotification
{
    /// <summary>Given when it is queued or handed over.</summary>
    int? Id { get; set; }
    string? Title { get; set; }
    string? Body { get; set; }
    string? Subtitle { get; set; }

    /// <summary>Comes back with a tap; see <see cref="NotificationPayload"/>.</summary>
    string? Data { get; set; }

    /// <summary>The id of its channel.</summary>
    string? Group { get; set; }
    int? BadgeNumber { get; set; }
    bool ShouldAutoCancel { get; set; }

    /// <summary>In local time.</summary>
    DateTime? DeliveryTime { get; set; }

    /// <summary>It has been handed to the platform.</summary>
    bool Scheduled { get; }
    string? SmallIcon { get; set; }
    string? LargeIcon { get; set; }
}

/// <summary>A notification that the manager keeps track of.</summary>
public sealed class PendingNotification(IGameNotification notification)
{
    /// <summary>It is stored when the game goes to the background, and queued again when it comes back.</summary>
    public bool Reschedule { get; set; }
    public IGameNotification Notification { get; } = notification ?? throw new ArgumentNullException(nameof(notification));
}
