/*
 * Keeps what would be shown in a list, while the taps that a test queues wait apart from it until
 * TakeTap hands them out, oldest first.
 */
using Pelmora.Engine.Notifications;

namespace Pelmora.Testing;

/// <summary>A desktop that only keeps the notifications that it would show.</summary>
public sealed class RecordingNotifications : INotificationDisplay
{
    private readonly Queue<int> _taps = [];

    public bool IsAvailable { get; set; } = true;
    public List<SentNotification> Shown { get; } = [];

    public void Show(SentNotification notification, bool isSilent)
    {
        // A second notification with the same id replaces the first and moves to the end.
        Dismiss(notification.Id);
        Shown.Add(notification);
    }

    public void Dismiss(int id) => Shown.RemoveAll(notification => notification.Id == id);
    public void Tap(SentNotification notification) => _taps.Enqueue(notification.Id);
    public int? TakeTap() => _taps.TryDequeue(out var id) ? id : null;
}
