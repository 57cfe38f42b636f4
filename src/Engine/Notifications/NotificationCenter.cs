using Pelmora.Engine.Platform;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Notifications;

/// <summary>
/// Holds notifications until their time, for as long as the program runs. One that falls due is shown if the game is not in front
/// and a grown-up has allowed it.
/// </summary>
public sealed class NotificationCenter : IDisposable
{
    /// <summary>One whose time passed while the computer slept is still shown until then.</summary>
    private static readonly TimeSpan LongestDelay = TimeSpan.FromDays(1);

    private readonly Dictionary<string, NotificationChannel> _channels = [];
    private readonly List<SentNotification> _scheduled = [];
    private readonly Dictionary<int, SentNotification> _displayed = [];
    private int _lastId;

    public NotificationCenter() => App.Current.During(Stage.Input, Update);

    /// <summary>One has fallen due, shown or not.</summary>
    public event Action<SentNotification>? Received;

    /// <summary>Told when a notification was tapped; <see cref="LastTapped"/> says which.</summary>
    public Listeners<Action> Tapped { get; } = new();

    public static NotificationCenter Current => App.Current.Get<NotificationCenter>();

    public INotificationDisplay Display { get; set; } = new SessionBusNotifications();
    public IReadOnlyList<SentNotification> Scheduled => _scheduled;
    public SentNotification? LastTapped { get; private set; }

    public void RegisterChannel(NotificationChannel channel) => _channels[channel.Id] = channel;

    /// <summary>Whether notifications are shown at all, or those of one channel.</summary>
    public bool IsEnabled(string? channel = null) =>
        Display.IsAvailable && SystemPermissions.Current.Check(AndroidPermissions.PostNotifications) == PermissionAnswer.Granted
        && ImportanceOf(channel) > 0;

    /// <summary>Gives its id. With an id of the caller's it replaces the one that has that id.</summary>
    public int Send(NotificationRecord record, string? channel, int? id = null)
    {
        while (id == null)
        {
            _lastId++;
            if (!_scheduled.Exists(other => other.Id == _lastId) && !_displayed.ContainsKey(_lastId))
                id = _lastId;
        }

        Cancel(id.Value);
        _scheduled.Add(new(id.Value, channel, record));
        return id.Value;
    }

    public void Cancel(int id) => _scheduled.RemoveAll(notification => notification.Id == id);
    public void CancelAll() => _scheduled.Clear();

    public void Dismiss(int id)
    {
        if (_displayed.Remove(id))
            Display.Dismiss(id);
    }

    public void DismissAll() => _displayed.Keys.ToList().ForEach(Dismiss);

    /// <summary>Runs in each step; the frame loop also calls it while the window is put away and there are none.</summary>
    public void Update()
    {
        while (TakeDue() is { } due)
        {
            if (Lifecycle.Current is { IsClosing: false, IsInFront: false } && IsEnabled(due.Channel)
                && App.Current.Clock.LocalNow - due.Record.FireTime < LongestDelay)
            {
                _displayed[due.Id] = due;
                Display.Show(due, isSilent: ImportanceOf(due.Channel) < 3);
            }

            Received?.Invoke(due);
        }

        if (Display.TakeTap() is not { } id || !_displayed.TryGetValue(id, out var tapped))
            return;
        LastTapped = tapped;
        if (tapped.Record.ShouldAutoCancel)
            Dismiss(id);
        Tapped.Tell();
    }

    public void Dispose() => (Display as IDisposable)?.Dispose();

    private int ImportanceOf(string? channel) => _channels.GetValueOrDefault(channel ?? "")?.Importance ?? 3;

    private SentNotification? TakeDue()
    {
        foreach (var notification in _scheduled)
        {
            if (notification.Record.FireTime > App.Current.Clock.LocalNow)
                continue;
            _scheduled.Remove(notification);
            return notification;
        }

        return null;
    }
}
