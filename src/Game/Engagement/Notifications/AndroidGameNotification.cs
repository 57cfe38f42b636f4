/*
 * Maps the properties of a game notification onto one record, which the platform fetches through
 * InternalNotification when it sends it. The channel, the id and the scheduled mark are kept
 * beside the record. An instance either starts empty, to be filled and sent, or wraps a record
 * that was delivered.
 */
using Pelmora.Engine.Notifications;

namespace Pelmora.Engagement.Notifications;

/// <summary>A notification that is kept in a record of the <see cref="NotificationCenter"/>.</summary>
public sealed class AndroidGameNotification : IGameNotification
{
    private const int NoBadge = -1;

    private NotificationRecord _record;

    public AndroidGameNotification() { }

    public AndroidGameNotification(NotificationRecord delivered, int id, string? channel) =>
        (_record, Id, DeliveredChannel) = (delivered, id, channel);

    public NotificationRecord InternalNotification => _record;
    public string? DeliveredChannel { get; private set; }
    public int? Id { get; set; }
    public string? Title { get => _record.Title; set => _record.Title = value; }
    public string? Body { get => _record.Text; set => _record.Text = value; }

    /// <summary>The record has no room for one.</summary>
    public string? Subtitle { get => ""; set { } }
    public string? Data { get => _record.IntentData; set => _record.IntentData = value; }
    public string? Group { get => DeliveredChannel; set => DeliveredChannel = value; }
    /// <summary>
    /// Null is stored as -1 and read back as null, while 0 stays a real badge number.
    /// </summary>
    public int? BadgeNumber { get => _record.Number == NoBadge ? null : _record.Number; set =>
        _record.Number = value ?? NoBadge; }
    public bool ShouldAutoCancel { get => _record.ShouldAutoCancel; set => _record.ShouldAutoCancel = value; }
    /// <summary>
    /// Null is refused although the interface allows it, so a caller can replace a time here but
    /// not clear it.
    /// </summary>
    public DateTime? DeliveryTime { get => _record.FireTime; set =>
        _record.FireTime = value ?? throw new ArgumentNullException(nameof(value)); }
    public bool Scheduled { get; private set; }
    public string? SmallIcon { get => _record.SmallIcon; set => _record.SmallIcon = value; }
    public string? LargeIcon { get => _record.LargeIcon; set => _record.LargeIcon = value; }

    /// <summary>
    /// Called by the platform once the center has taken the notification; one that wraps a
    /// delivered record keeps Scheduled false.
    /// </summary>
    internal void OnScheduled() => Scheduled = true;
}
