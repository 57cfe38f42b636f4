namespace Pelmora.Backend;

/// <summary>The outputs that an event goes to.</summary>
[Flags]
public enum AnalyticsFlags
{
    NONE = 0,
    ENGINE = 1,
    FIREBASE = 2,
    KIV = 4,
    ALL = 255,
}

/// <summary>Tells the makers how the game is used, where that is wanted.</summary>
public sealed class AnalyticsManager : ManagerBase
{
    public void LogEvent(string name, Dictionary<string, object>? parameters = null, AnalyticsFlags flags = AnalyticsFlags.ALL) =>
        Log.Message($"[ANALYTICS] {name} {string.Join(' ', (parameters ?? []).Select(pair => $"{pair.Key}={pair.Value}"))}");

    /// <summary>Tells something about the player that goes with all later events.</summary>
    public void SetUserProperty(string name, string value) =>
        Log.Message($"[ANALYTICS] Set User Properties: PROPERTY: {name} VALUE: {value}");

    public void AddTimeParameters(Dictionary<string, object> parameters, float seconds) => parameters["time_spent"] = seconds;

    public void AddSessionParameters(Dictionary<string, object> parameters)
    {
        if (Managers.SaveManager.SaveFile?.Session is not { } session)
            return;
        parameters["session_id"] = session.SessionId;
        parameters["is_first_session"] = session.IsFirstSession;
    }
}
