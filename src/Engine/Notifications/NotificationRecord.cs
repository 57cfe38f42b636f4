namespace Pelmora.Engine.Notifications;

/// <summary>What a notification says, and when.</summary>
public record struct NotificationRecord
{
    public string? Title { get; set; }
    public string? Text { get; set; }
    public string? SmallIcon { get; set; }
    public string? LargeIcon { get; set; }

    /// <summary>In local time.</summary>
    public DateTime FireTime { get; set; }

    /// <summary>For the program's icon; -1 is none.</summary>
    public int Number { get; set; }

    /// <summary>It goes away when it is tapped.</summary>
    public bool ShouldAutoCancel { get; set; }

    /// <summary>Comes back unchanged with a tap.</summary>
    public string? IntentData { get; set; }
}

/// <summary>A notification that was handed over, with the id and the channel that it has there.</summary>
public sealed record SentNotification(int Id, string? Channel, NotificationRecord Record);

/// <summary>How all notifications of one kind make themselves felt. A desktop heeds only the importance.</summary>
/// <param name="Importance">0 is never shown, 2 is silent, 3 and 4 are the usual</param>
public sealed record NotificationChannel(string Id, string Name, string Description, int Importance)
{
    public bool CanBypassDoNotDisturb { get; init; }
    public bool CanShowBadge { get; init; }
    public bool HasLights { get; init; }
    public bool Vibrates { get; init; }
    public IReadOnlyList<long>? VibrationPattern { get; init; }
    public int LockScreenVisibility { get; init; }
}
