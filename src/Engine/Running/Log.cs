namespace Pelmora.Engine.Running;

public enum LogLevel
{
    Message,
    Warning,
    Error,
}

/// <summary>The game's log. Lines may come from any thread; listeners are called on the thread that logs.</summary>
public static class Log
{
    /// <summary>Stays across games, so whoever listens takes itself off again.</summary>
    public static event Action<LogLevel, string>? Logged;

    public static void Message(string line) => Logged?.Invoke(LogLevel.Message, line);
    public static void Warning(string line) => Logged?.Invoke(LogLevel.Warning, line);
    public static void Error(string line) => Logged?.Invoke(LogLevel.Error, line);
}
