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

    /// <summary>The lines that say that something is wrong: errors, and warnings that are not routine.</summary>
    public static event Action<LogLevel, string>? Complained;

    public static void Message(string line) => Logged?.Invoke(LogLevel.Message, line);
    public static void Error(string line) => Complain(LogLevel.Error, line);

    /// <param name="isRoutine">it is written when all goes well, and so is no complaint</param>
    public static void Warning(string line, bool isRoutine = false)
    {
        if (isRoutine)
            Logged?.Invoke(LogLevel.Warning, line);
        else
            Complain(LogLevel.Warning, line);
    }

    private static void Complain(LogLevel level, string line)
    {
        Logged?.Invoke(level, line);
        Complained?.Invoke(level, line);
    }
}
