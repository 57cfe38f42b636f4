namespace Pelmora.Engagement.News;

/// <summary>How many news have been shown of late, and how many may be.</summary>
public sealed class NewsAlertLimits
{
    private string _lastSession = "";

    /// <summary>In local time; the year 1 when there was none.</summary>
    public DateTime LastAlert { get; private set; }
    public int ShownThisSession { get; private set; }

    /// <summary>On the day of the last one.</summary>
    public int ShownToday { get; private set; }

    /// <summary>In seconds.</summary>
    public float TimeBetweenAlerts { get; private set; } = 300;
    public int AlertsPerSession { get; private set; } = 1;
    public int AlertsPerDay { get; private set; } = 1;

    public bool IsLastAlertFromToday => LastAlert.Date == Managers.TimeManager.LocalNow.Date;

    private static DeviceSaveFile Device => Managers.SaveManager.DeviceSave;

    public void Load(AlertConfig? settings)
    {
        if (settings is { TimeBetweenAlerts: > 0 })
            TimeBetweenAlerts = settings.TimeBetweenAlerts;
        if (settings is { AlertsPerSession: > 1 })
            AlertsPerSession = settings.AlertsPerSession;
        if (settings is { AlertsPerDay: > 1 })
            AlertsPerDay = settings.AlertsPerDay;

        _lastSession = Managers.Game.SessionId;
        LastAlert = new(Device.LastAlert);
        ShownToday = Device.AlertsToday;
        // A child who plays for the first time finds enough that is new.
        ShownThisSession = Managers.Game.IsFirstSession ? AlertsPerSession : 0;
    }

    public void StartNewSession() => ShownThisSession = 0;

    public void StartNewDay()
    {
        if (!IsLastAlertFromToday)
            ShownToday = 0;
    }

    public void CountAlert()
    {
        var session = Managers.Game.SessionId;
        ShownThisSession = _lastSession.Length == 0 || _lastSession != session ? 1 : ShownThisSession + 1;
        _lastSession = session;
        ShownToday++;
        LastAlert = Managers.TimeManager.LocalNow;
        Remember();
    }

    public void Clear()
    {
        (ShownThisSession, ShownToday, LastAlert) = (0, 0, default);
        Remember();
    }

    private void Remember() => (Device.LastAlert, Device.AlertsToday) = (LastAlert.Ticks, ShownToday);
}
