namespace Pelmora.Backend.Analytics;

/// <summary>The engine's own analytics. A desktop has none: it takes its calls and sends nothing.</summary>
public sealed class EngineAnalytics
{
    public static EngineAnalytics Current => App.Current.Get<EngineAnalytics>();

    /// <summary>For whoever wants to see the events on this computer.</summary>
    public event Action<string, IReadOnlyDictionary<string, object>?>? Received;

    public bool InitializeOnStartup { get; set; } = true;
    public bool Enabled { get; set; } = true;
    public bool PerformanceReportingEnabled { get; set; } = true;
    public bool LimitUserTracking { get; set; }
    public bool DeviceStatsEnabled { get; set; } = true;

    public void CustomEvent(string name, IReadOnlyDictionary<string, object>? parameters) => Received?.Invoke(name, parameters);
}

/// <summary>The players are children, so the engine may collect nothing by itself.</summary>
public static class AnalyticsDisabler
{
    public static void OnRuntimeMethodLoad()
    {
        var engine = EngineAnalytics.Current;
        engine.InitializeOnStartup = engine.Enabled = engine.PerformanceReportingEnabled = engine.DeviceStatsEnabled = false;
        engine.LimitUserTracking = true;
        Log.Message("DisableAnalytics::OnRuntimeMethodLoad() was called!");
    }
}
