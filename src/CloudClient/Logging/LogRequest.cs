namespace Pelmora.CloudClient.Logging;

public enum LogSeverity { Info, Warning, Error }

/// <summary>One line for the log in the cloud.</summary>
public sealed class LogRequest()
{
    public LogRequest(LogSeverity logSeverity, string message) : this() => (LogSeverity, Message) = (logSeverity, message);

    public LogRequest(Exception exception) : this(LogSeverity.Error, exception.ToString())
    {
    }

    public LogSeverity LogSeverity { get; set; }
    public string? Message { get; set; }
    public Dictionary<string, string>? Parameters { get; set; }
}
