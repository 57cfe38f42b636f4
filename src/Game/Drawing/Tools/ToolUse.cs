/*
 * Keeps three start times from the app clock and reports the seconds since the matching one.
 * Logging restarts nothing, so log the old thing before calling Begin for the next.
 */
namespace Pelmora.Drawing.Tools;

/// <summary>Tells how long each tool, colour and picture was in the child's hand.</summary>
internal sealed class ToolUse
{
    private double _toolSince;
    private double _subToolSince;
    private double _colorSince;

    private static double Now => App.Current.Clock.Seconds;

    /// <summary>
    /// A new tool restarts its sub-tool too: begun at 10, with BeginSubTool at 14, logs at 20 give
    /// 10 and 6 seconds.
    /// </summary>
    public void BeginTool() => _toolSince = _subToolSince = Now;
    public void BeginSubTool() => _subToolSince = Now;
    public void BeginColor() => _colorSince = Now;
    public void BeginAll() => _toolSince = _subToolSince = _colorSince = Now;

    public void LogTool(ToolType tool) => LogUse(AnalyticsStrings.TOOL_USED, tool.ToString(), _toolSince);
    public void LogColor(string name) => LogUse(AnalyticsStrings.COLOR_USED, name, _colorSince);

    public void LogSubTool(string eventName, string name) => LogUse(eventName, name, _subToolSince);

    private static void LogUse(string eventName, string name, double since)
    {
        var analytics = Managers.AnalyticsManager;
        var parameters = new Dictionary<string, object> { [AnalyticsStrings.name] = name };
        // Narrowed only after subtracting, so a short use keeps its precision when the clock reads
        // high.
        analytics.AddTimeParameters(parameters, (float)(Now - since));
        analytics.AddSessionParameters(parameters);
        analytics.LogEvent(eventName, parameters);
    }
}
