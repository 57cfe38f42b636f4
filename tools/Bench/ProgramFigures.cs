using System.Diagnostics;

namespace Pelmora.Bench;

/// <summary>
/// Starts the real program and waits for the child's first moments in it: something to look at, the title, a button to play.
/// BENCH_PROGRAM names another program than the one built last.
/// </summary>
internal static class ProgramFigures
{
    private static readonly (string LogLine, string Figure)[] Moments =
        [("Pelmora ", "first picture"), ("At TitleSplash", "title"), ("Ready to play.", "play button")];

    public static void Measure(Report report)
    {
        foreach (var program in Programs())
        {
            // The first start after a build also fills the system's own caches.
            Start(program, null);
            Start(program, (moment, seconds, busySeconds) =>
            {
                report.Add($"start of {program.Name}, {moment}", seconds, "s");
                report.Add($"start of {program.Name}, {moment}, main thread at work", busySeconds, "s");
            });
        }
    }

    private static IEnumerable<(string Name, string Path)> Programs()
    {
        if (Environment.GetEnvironmentVariable("BENCH_PROGRAM") is { Length: > 0 } path)
            return [(Path.GetFileName(path), path)];
        var folder = AppContext.BaseDirectory;
        while (!Directory.Exists(Path.Combine(folder, "src/Desktop")))
            folder = Path.GetDirectoryName(folder) ?? throw new DirectoryNotFoundException("The benchmarks run among the game's sources.");
        return new[] { "Release", "Debug" }
            .Select(build => (build, Path.Combine(folder, $"src/Desktop/bin/{build}/net10.0/pelmora" + (OperatingSystem.IsWindows() ? ".exe" : ""))))
            .Where(build => File.Exists(build.Item2));
    }

    private static void Start((string Name, string Path) program, Action<string, double, double>? tell)
    {
        var data = Directory.CreateTempSubdirectory("pelmora-bench").FullName;
        using var game = new Process
        {
            StartInfo = new(program.Path, ["--data", data, "--size", "1280x800"]) { RedirectStandardOutput = true },
        };
        game.StartInfo.Environment.TryAdd("SDL_VIDEODRIVER", "offscreen");
        game.StartInfo.Environment.TryAdd("SDL_AUDIODRIVER", "dummy");
        var start = Stopwatch.GetTimestamp();
        game.Start();
        using var limit = new Timer(_ => game.Kill(), null, TimeSpan.FromSeconds(60), Timeout.InfiniteTimeSpan);
        var next = 0;
        while (next < Moments.Length && game.StandardOutput.ReadLine() is { } line)
        {
            if (!line.Contains(Moments[next].LogLine, StringComparison.Ordinal))
                continue;
            tell?.Invoke(Moments[next].Figure, Stopwatch.GetElapsedTime(start).TotalSeconds, BusySeconds(game));
            next++;
        }

        game.Kill();
        game.WaitForExit();
        Directory.Delete(data, true);
        if (next < Moments.Length)
            throw new InvalidOperationException($"{program.Path} ended before '{Moments[next].LogLine}'.");
    }

    /// <summary>The time that counts when other programs keep the computer busy. Linux tells it for each thread.</summary>
    private static double BusySeconds(Process game)
    {
        var path = $"/proc/{game.Id}/task/{game.Id}/schedstat";
        return File.Exists(path) ? double.Parse(File.ReadAllText(path).Split(' ')[0]) / 1e9 : game.TotalProcessorTime.TotalSeconds;
    }
}
