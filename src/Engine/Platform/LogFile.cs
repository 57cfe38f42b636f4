using System.Globalization;
using Pelmora.Engine.Running;

namespace Pelmora.Engine.Platform;

/// <summary>
/// Writes the game's log to the console and to "game-log.txt"; the log of the last play stays as "game-log-before.txt".
/// </summary>
public sealed class LogFile : IDisposable
{
    private readonly StreamWriter? _file;
    private readonly Lock _writing = new();

    public LogFile(string folder)
    {
        try
        {
            Directory.CreateDirectory(folder);
            var path = Path.Combine(folder, "game-log.txt");
            if (File.Exists(path))
                File.Move(path, Path.Combine(folder, "game-log-before.txt"), true);
            // Without a buffer, a full disk leaves nothing over that would fail once more at the end.
            _file =
                new(new FileStream(path, FileMode.Create, FileAccess.Write, FileShare.Read, bufferSize: 0)) { AutoFlush = true };
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Console.Error.WriteLine($"The log is not written to {folder}: {exception.Message}");
        }

        Log.Logged += Write;
    }

    public void Dispose()
    {
        Log.Logged -= Write;
        lock (_writing)
            _file?.Dispose();
    }

    private void Write(LogLevel level, string line)
    {
        lock (_writing)
        {
            (level == LogLevel.Error ? Console.Error : Console.Out).WriteLine(line);
            try
            {
                _file?.WriteLine($"{DateTime.Now.ToString("HH:mm:ss.fff", CultureInfo.InvariantCulture)} {level,-7} {line}");
            }
            catch (IOException)
            {
                // The disk is full. There is no better place to say so than the console, which has the line already.
            }
        }
    }
}
