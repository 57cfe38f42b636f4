using System.Collections.Concurrent;
using System.Diagnostics;

namespace Pelmora.SaveTorture;

/// <summary>A <see cref="Victim"/> in a process of its own, and the whole lines that it has written.</summary>
internal sealed class Life : IDisposable
{
    // Permissions do not bind the administrator, unless this program takes that right away.
    private static readonly string[] Restrained =
        ["/usr/bin/setpriv", "--bounding-set=-dac_override,-dac_read_search", "--inh-caps=-all"];

    private static readonly TimeSpan Patience = TimeSpan.FromMinutes(1);
    private static readonly TimeSpan Turn = TimeSpan.FromSeconds(1);

    private readonly Process _process;
    private readonly Thread _listening;
    private readonly BlockingCollection<string> _coming = [];
    private readonly List<string> _lines = [];

    public Life(string folder)
    {
        string[] command =
            [Path.ChangeExtension(typeof(Life).Assembly.Location, OperatingSystem.IsWindows() ? "exe" : null), "live", folder];
        if (Environment.IsPrivilegedProcess && CanBeDenied)
            command = [.. Restrained, .. command];
        // It ends by itself when its input does, should the torture be broken off.
        var start =
            new ProcessStartInfo(command[0], command[1..]) { RedirectStandardOutput = true, RedirectStandardInput = true };
        _process = Process.Start(start)!;
        _listening = new(Listen);
        _listening.Start();
    }

    public static bool CanBeDenied { get; } = !OperatingSystem.IsWindows() && (!Environment.IsPrivilegedProcess || CanRestrain());

    /// <summary>Those that were waited for, and after the kill all of them.</summary>
    public IReadOnlyList<string> Lines => _lines;

    /// <summary>Waits for a new line with each of these beginnings; false when the game ends or they do not come.</summary>
    public bool WaitFor(IEnumerable<string> beginnings)
    {
        var (missing, waited) = (beginnings.ToList(), TimeSpan.Zero);
        while (missing.Count > 0 && waited < Patience && !_coming.IsCompleted)
        {
            var turn = Stopwatch.StartNew();
            if (_coming.TryTake(out var line, Turn))
            {
                _lines.Add(line);
                missing.RemoveAll(beginning => line.StartsWith(beginning, StringComparison.Ordinal));
            }

            // A computer that was asleep has kept the game from saving too.
            waited += turn.Elapsed < Turn ? turn.Elapsed : Turn;
        }

        return missing.Count == 0;
    }

    /// <summary>False when it had ended by itself.</summary>
    public bool Kill()
    {
        var wasAlive = !_process.HasExited;
        _process.Kill();
        _process.WaitForExit();
        _lines.AddRange(_coming.GetConsumingEnumerable());
        return wasAlive;
    }

    /// <summary>Asks it to end, as the computer does when it is shut down; false when it does not.</summary>
    public bool Close()
    {
        using var asking = Process.Start("kill", ["-TERM", $"{_process.Id}"]);
        return _process.WaitForExit(Patience) && _process.ExitCode == 0;
    }

    public void Dispose()
    {
        Kill();
        // It may still be busy with the end of what came.
        _listening.Join();
        _process.Dispose();
        _coming.Dispose();
    }

    private static bool CanRestrain()
    {
        if (!File.Exists(Restrained[0]))
            return false;
        using var trial = Process.Start(Restrained[0], [.. Restrained[1..], "true"]);
        trial.WaitForExit();
        return trial.ExitCode == 0;
    }

    private void Listen()
    {
        while (_process.StandardOutput.ReadLine() is { } line)
        {
            if (line.EndsWith(Victim.EndOfLine))
                _coming.Add(line[..^1]);
        }

        _coming.CompleteAdding();
    }
}
