using System.Globalization;
using Pelmora.Engine.Notifications;
using Pelmora.Engine.Platform;

namespace Pelmora.Engagement.Notifications;

[Flags]
public enum OperatingMode
{
    NoQueue = 0,

    /// <summary>Notifications are handed over only when the game goes to the background.</summary>
    Queue = 1,

    /// <summary>All that was handed over is cancelled when the game comes back.</summary>
    ClearOnForegrounding = 2,
    QueueAndClear = Queue | ClearOnForegrounding,

    /// <summary>What was cancelled that way and is still to come is queued again.</summary>
    RescheduleAfterClearing = 4,
    QueueClearAndReschedule = QueueAndClear | RescheduleAfterClearing,
}

/// <summary>
/// Reminds of the game while it is not in front. Nothing interrupts a child at play: until then, notifications wait in a queue.
/// </summary>
public sealed partial class NotificationManager : ManagerBase
{
    public const string ChannelId = "game_channel0";
    public const string ReminderChannelId = "reminder_channel1";
    public const string NewsChannelId = "news_channel2";
    private const string DefaultFilename = "notifications.bin";
    private const string LogName = "[Notification.NotificationManager]";

    private static readonly TimeSpan MinimumNotificationTime = TimeSpan.FromSeconds(2);

    private readonly List<PendingNotification> _pending = [];
    private AndroidNotificationsPlatform? _platform;
    private bool _inForeground = true;
    private bool _isChangedInBackground;
    private DateTime _lastIdMoment;

    /// <summary>One that was handed over has fallen due while the game is in front.</summary>
    public event Action<PendingNotification>? LocalNotificationDelivered;

    /// <summary>The time of a queued one has passed while the game is in front; it is never shown.</summary>
    public event Action<PendingNotification>? LocalNotificationExpired;

    public OperatingMode Mode { get; set; } = OperatingMode.QueueClearAndReschedule;

    /// <summary>Numbers the badges by date when no notification has one.</summary>
    public bool AutoBadging { get; set; } = true;
    public IGameNotificationsPlatform? Platform => _platform;
    public IReadOnlyList<PendingNotification> PendingNotifications => _pending;

    /// <summary>A file in the data folder, unless another is set before <see cref="Initialize()"/>.</summary>
    public IPendingNotificationsSerializer? Serializer { get; set; }
    public bool Initialized => _platform != null;

    private AndroidNotificationsPlatform ReadyPlatform =>
        _platform ?? throw new InvalidOperationException("Must call Initialize() first.");
    private bool Queues => (Mode & OperatingMode.Queue) != 0;
    private bool Clears => (Mode & OperatingMode.ClearOnForegrounding) != 0;
    private bool Reschedules => (Mode & OperatingMode.RescheduleAfterClearing) != 0;

    public override IEnumerator<Step> RunInitialization() => InitializeAndReport(InitState.Initialized);
    public override IEnumerator<Step> RunSetup() => InitializeAndReport(InitState.Complete);

    public void Initialize()
    {
        Listen(LocalizationService.LocaleChanged, OnLocaleChanged);
        Initialize(
        [
            new(ChannelId, "Default Game Channel", "Generic notifications"),
            new(NewsChannelId, "News Channel", "News feed notifications"),
            new(ReminderChannelId, "Reminder Channel", "Reminder notifications"),
        ]);
    }

    /// <param name="channels">the first is that of notifications that name none</param>
    public void Initialize(IReadOnlyList<GameNotificationChannel> channels)
    {
        if (Initialized)
            return;
        Listen(SignalType.LocationEnterFinishing, OnLocationChange);
        _platform = new() { DefaultChannelId = channels.Count > 0 ? channels[0].Id : null };
        foreach (var channel in channels)
            channel.Register();
        _platform.NotificationReceived += OnNotificationReceived;
        Listen(NotificationCenter.Current.Tapped, OnTapped);
        Listen(SignalType.PermissionDenied, OnPermissionDenied);
        Listen(SignalType.PermissionAskDenied, OnPermissionDenied);
        Listen(SignalType.PermissionGranted, OnPermissionGranted);
        Listen(SignalType.PermissionAskGranted, OnPermissionGranted);
        CacheLocalNotificationPermissions();
        Serializer ??= new DefaultSerializer(Path.Combine(App.Current.Settings.DataFolder, DefaultFilename));
        OnForegrounding();
        // Another window may have come to the front while the game started.
        FollowWindow();
    }

    public IGameNotification CreateNotification() => ReadyPlatform.CreateNotification();

    /// <summary>Queues it or hands it over, and keeps track of it.</summary>
    public PendingNotification? ScheduleNotificationInformation(IGameNotification? notification)
    {
        var platform = ReadyPlatform;
        if (notification == null)
            return null;
        if (Queues && notification.DeliveryTime != null)
            notification.Id ??= NewId();
        else
            platform.ScheduleNotification(notification);
        _pending.Add(new(notification));
        _isChangedInBackground = !_inForeground;
        return _pending[^1];
    }

    public void CancelNotification(int notificationId)
    {
        ReadyPlatform.CancelNotification(notificationId);
        if (_pending.Find(pending => pending.Notification.Id == notificationId) is { } tracked)
            _pending.Remove(tracked);
        _isChangedInBackground = !_inForeground;
    }

    public void CancelAllNotifications()
    {
        ReadyPlatform.CancelAllScheduledNotifications();
        _pending.Clear();
        _isChangedInBackground = !_inForeground;
    }

    public void DismissNotification(int notificationId) => ReadyPlatform.DismissNotification(notificationId);
    public void DismissAllNotifications() => ReadyPlatform.DismissAllDisplayedNotifications();

    /// <summary>The one that was tapped last.</summary>
    public IGameNotification? GetLastNotification() => ReadyPlatform.GetLastNotification();

    protected override void OnFocused(bool hasFocus) => FollowWindow();
    protected override void OnPaused(bool isPaused) => FollowWindow();

    protected override void Update()
    {
        // The game plays on behind other windows, and may arrive somewhere that sends a reminder.
        if (_isChangedInBackground)
            HandOver();
        if (!_inForeground || !Queues)
            return;

        var now = Clock.LocalNow;
        for (var i = _pending.Count - 1; i >= 0; i = Math.Min(i, _pending.Count) - 1)
        {
            var pending = _pending[i];
            if (!(pending.Notification.DeliveryTime < now))
                continue;
            _pending.RemoveAt(i);
            LocalNotificationExpired?.Invoke(pending);
        }
    }

    protected override void OnDestroyed()
    {
        _platform?.NotificationReceived -= OnNotificationReceived;
        _platform?.Dispose();
        _inForeground = false;
    }

    private IEnumerator<Step> InitializeAndReport(InitState state)
    {
        Initialize();
        yield return Step.NextFrame;
        InitState = state;
    }

    private int NewId()
    {
        // Several are made in one step, and the clock need not move between them.
        var (now, next) = (Clock.LocalNow, _lastIdMoment.AddMicroseconds(1));
        _lastIdMoment = now > next ? now : next;
        var moment = _lastIdMoment.ToString("yyMMddHHmmssffffff", CultureInfo.InvariantCulture);
        return (int)(moment.Aggregate(2166136261, (hash, digit) => (hash ^ digit) * 16777619) & int.MaxValue);
    }

    private void FollowWindow()
    {
        if (_platform == null)
            return;
        if (_isChangedInBackground)
            HandOver();
        if (_inForeground == Lifecycle.Current.IsInFront)
            return;
        _inForeground = !_inForeground;
        if (_inForeground)
        {
            OnForegrounding();
        }
        else
        {
            _platform.OnBackground();
            HandOver();
        }
    }

    private void HandOver()
    {
        _isChangedInBackground = false;
        if (Queues)
            ScheduleQueue();
        try
        {
            Serializer!.Serialize(_pending.FindAll(pending => pending.Notification.Scheduled
                && (!Clears || Reschedules && pending is { Reschedule: true, Notification.DeliveryTime: not null })));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{DefaultFilename} could not be written, so the newest reminders are forgotten: {exception.Message}");
        }
    }

    private void ScheduleQueue()
    {
        var now = Clock.LocalNow;
        _pending.RemoveAll(pending => !pending.Notification.Scheduled
            && pending.Notification.DeliveryTime - now < MinimumNotificationTime);
        var numbersBadges = AutoBadging && _pending.TrueForAll(pending => pending.Notification.BadgeNumber == null);
        if (numbersBadges)
            _pending.Sort((one, other) => TimeOf(one).CompareTo(TimeOf(other)));

        var all = _pending.ConvertAll(pending => pending.Notification);
        var timed = numbersBadges ? all.FindAll(notification => notification.DeliveryTime != null) : [];
        foreach (var (index, notification) in timed.Where(notification => !notification.Scheduled).Index())
            notification.BadgeNumber = index + 1;
        foreach (var notification in all.Where(notification => !notification.Scheduled).Reverse())
            ReadyPlatform.ScheduleNotification(notification);
        // The platform has its copies; the next time they are counted anew.
        timed.ForEach(notification => notification.BadgeNumber = null);

        static DateTime TimeOf(PendingNotification pending) => pending.Notification.DeliveryTime ?? DateTime.MaxValue;
    }

    private void OnForegrounding()
    {
        TryHandleActionedNotification();
        _pending.Clear();
        ReadyPlatform.OnForeground();
        var stored = Serializer!.Deserialize(ReadyPlatform) ?? [];
        if (Clears)
            ReadyPlatform.CancelAllScheduledNotifications();
        foreach (var notification in stored.Where(notification => notification.DeliveryTime > Clock.LocalNow))
        {
            if (!Clears)
                _pending.Add(new(notification));
            else if (Reschedules)
                ScheduleNotificationInformation(notification)!.Reschedule = true;
        }
    }

    private void OnNotificationReceived(IGameNotification delivered)
    {
        if (!_inForeground || _pending.Find(pending => pending.Notification.Id == delivered.Id) is not { } tracked)
            return;
        LocalNotificationDelivered?.Invoke(tracked);
        _pending.Remove(tracked);
    }
}
