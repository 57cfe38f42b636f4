/*
 * The game runs here as a process of its own, and its standard output is the only way back. Start
 * waits for known log lines and tells when they came; Travel also loads the Tour's assembly into
 * the game, which then goes through a list of locations and reports each visit as a marked line of
 * JSON. The Measure methods turn these times and visits into figures. Runs use a fresh temporary
 * data folder that is deleted once the process has ended, and Programs, Newest and Sources find
 * the executable.
 */
using System.Diagnostics;
using System.Text.Json;
using System.Xml.Linq;
using Pelmora.Startup;

namespace Pelmora.Bench;

/// <summary>
/// Starts the real program and waits for the child's first moments in it: something to look at, the title, a button to play.
/// BENCH_PROGRAM names another program than the one built last.
/// </summary>
internal static class ProgramFigures
{
    /// <summary>
    /// Looked for as a part of a log line, case included. If the game's wording changes, Start and
    /// MeasureRestart no longer see the play button.
    /// </summary>
    public const string ReadyLine = "Ready to play.";

    /// <summary>
    /// The order counts: Start looks for one entry at a time, so a line that comes before its turn
    /// is missed.
    /// </summary>
    private static readonly (string LogLine, string Figure)[] Moments =
        [("Pelmora ", "first picture"), ("At TitleSplash", "title"), (ReadyLine, "play button")];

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

    /// <summary>Twice through all screens.</summary>
    public static void MeasureMemory(Report report)
    {
        var visits = Travel([.. Locations(), .. Locations()]);
        report.Add("memory of the program at the title", visits[0].Memory, "MB");
        report.Add("memory of the program at the title, without the code of libraries", visits[0].OwnMemory, "MB");
        // MaxBy gives the first of equal visits, so when several share the highest peak, the
        // earliest place is named.
        var (last, peak) = (visits[^1], $"memory of the program, peak of {visits.Count - 1} visits");
        report.Add($"{peak}, in {visits.MaxBy(visit => visit.PeakMemory)!.Place}", last.PeakMemory, "MB");
        // What libraries take is the difference of the last visit's two values. With a peak of
        // 300, a memory of 250 and 150 of its own, 100 go to libraries and 200 remain.
        report.Add($"{peak}, without the code of libraries", last.PeakMemory - (last.Memory - last.OwnMemory), "MB");
    }

    /// <summary>
    /// Once through all screens, each for the first time. Half a second of each way is the curtain that closes.
    /// </summary>
    public static void MeasureChanges(Report report)
    {
        // From the title, children only come into the world.
        var visits = Travel(["World", .. Locations()], watchSeconds: 0)[1..];
        // The title was cut off by the range above, so index 0 is World here.
        report.Add("from the title to World, until it comes to life", visits[0].SecondsToLife, "s");
        foreach (var visit in visits[1..])
            report.Add($"to {visit.Place}, until it comes to life", visit.SecondsToLife, "s");
        report.Add("longest collection on these ways", visits.Max(visit => visit.LongestCollectionMilliseconds), "ms");
    }

    public static void MeasurePets(Report report)
    {
        // The title comes before World in the list, hence the last visit.
        var visit = Travel(["World"], watchSeconds: 10)[^1];
        report.Add($"the program's world with 18 pets, {(visit.HasSmoothEdges ? "smooth" : "hard")} edges",
            visit.PicturesPerSecond, "pictures a second");
        report.Add("the program's world with 18 pets, a frame, main thread at work", visit.MainThreadMilliseconds, "ms");
        report.Add("the program's world with 18 pets, a frame, all threads at work", visit.ProcessorMilliseconds, "ms");
    }

    public static void MeasureFlights(Report report)
    {
        const int Flights = 50;
        var log = Travel(["World"], watchSeconds: 1, Flights)[^1].Flights!;
        foreach (var (district, frames) in log.LongestFrames)
        {
            // Many a virtual machine halts for a tenth of a second now and then. Hence the middle flight, too.
            var longest = frames.Select(frame => frame.Milliseconds).Order().ToList();
            var figure = $"longest frame while {district} comes in";
            // The list is sorted upwards, so of 50 flights index 25 is the middle one and the last
            // is the worst.
            report.Add($"{figure}, middle of {longest.Count} flights", longest[longest.Count / 2], "ms");
            report.Add($"{figure}, worst flight", longest[^1], "ms");
            report.Add($"{figure}, main thread at work", frames.Max(frame => frame.BusyMilliseconds), "ms");
        }

        report.Add("memory after the first round of flights", log.MemoryAfterFirstRound, "MB");
        report.Add($"memory after {Flights} flights", log.MemoryAtTheEnd, "MB");
    }

    public static void MeasureRestart(Report report)
    {
        const int Tries = 10;
        var data = Directory.CreateTempSubdirectory("pelmora-bench").FullName;
        var (games, started) = (new List<Process>(), 0);
        // One round more than Tries: the first start follows no kill and is not counted.
        for (var i = 0; i <= Tries; i++)
        {
            // Nobody waits for the killed game to be gone, since the next start on the same data
            // folder right after the kill is what is tried here.
            games.LastOrDefault()?.Kill();
            var game = ProcessOf(Newest(), data);
            games.Add(game);
            game.Start();
            while (game.StandardOutput.ReadLine() is { } line)
            {
                if (!line.Contains(ReadyLine, StringComparison.Ordinal))
                    continue;
                // Adds 0 in round 0 and 1 afterwards. A game whose output ends before the ready
                // line adds nothing.
                started += Math.Min(i, 1);
                break;
            }
        }

        // All processes must have ended before their common data folder is deleted.
        foreach (var game in games)
        {
            game.Kill();
            game.WaitForExit();
            game.Dispose();
        }

        Directory.Delete(data, true);
        report.Add("starts right after a kill that came to the play button", started, $"of {Tries}");
    }

    /// <summary>The title is the first of the visits.</summary>
    private static List<Visit> Travel(string[] locations, int? watchSeconds = null, int? flights = null)
    {
        var (program, data) = (Newest(), Directory.CreateTempSubdirectory("pelmora-bench").FullName);
        using var game = ProcessOf(program, data);
        // The .NET runtime loads the assembly named here before the program's own Main runs, so
        // the tour gets in without a change to the program. Its settings travel as environment
        // variables, and a null becomes an empty text.
        game.StartInfo.Environment["DOTNET_STARTUP_HOOKS"] = typeof(Tour).Assembly.Location;
        game.StartInfo.Environment[Tour.LocationsVariable] = string.Join(' ', locations);
        game.StartInfo.Environment[Tour.WatchingVariable] = $"{watchSeconds}";
        game.StartInfo.Environment[Tour.FlightsVariable] = $"{flights}";
        game.Start();
        // Killing the game closes its output, so ReadLine gives null and the loop below ends
        // instead of waiting forever. The check at the end then reports the missing screens.
        using var limit =
            new Timer(_ => game.Kill(), null, TimeSpan.FromMinutes(flights == null ? 30 : 6), Timeout.InfiniteTimeSpan);
        var visits = new List<Visit>();
        while (game.StandardOutput.ReadLine() is { } line)
        {
            // A line counts when it holds the mark exactly once, and what follows the mark is the
            // JSON of a visit. Other log lines are passed over.
            if (line.Split(Tour.Mark) is [_, var told])
                visits.Add(JsonSerializer.Deserialize<Visit>(told)!);
        }

        game.WaitForExit();
        Directory.Delete(data, true);
        // The title comes on top of the locations asked for: one location needs two visits.
        return visits.Count > locations.Length
            ? visits
            : throw new InvalidOperationException($"{program} ended after {visits.Count} of {locations.Length + 1} screens.");
    }

    /// <summary>All that a child plays in.</summary>
    private static IEnumerable<string> Locations()
    {
        // Scenes are recognised by content, not by file name: one counts when its XML has an
        // element named like a LocationController type outside the title's namespace. Ordinal
        // order keeps the route the same everywhere.
        var types = typeof(Launch).Assembly.GetTypes()
            .Where(type => type.IsSubclassOf(typeof(LocationController))
                && type.Namespace != typeof(TitleSplashLocation).Namespace)
            .Select(type => type.Name)
            .ToHashSet();
        return Directory.EnumerateFiles(Path.Combine(Sources(), "content"), "*.xml", SearchOption.AllDirectories)
            .Where(path => XDocument.Load(path).Root is { Name.LocalName: "Scene" } scene
                && scene.Descendants().Any(part => types.Contains(part.Name.LocalName)))
            .Select(path => Path.GetFileNameWithoutExtension(path))
            .Order(StringComparer.Ordinal);
    }

    private static Process ProcessOf(string program, string data)
    {
        var game =
            new Process { StartInfo = new(program, ["--data", data, "--size", "1280x800"]) { RedirectStandardOutput = true } };
        // TryAdd leaves a value from the caller's environment as it is, so a run with a real
        // window or sound remains possible.
        game.StartInfo.Environment.TryAdd("SDL_VIDEODRIVER", "offscreen");
        game.StartInfo.Environment.TryAdd("SDL_AUDIODRIVER", "dummy");
        return game;
    }

    private static string Sources()
    {
        // Climbs from the folder of the binaries until src/Desktop lies below. GetDirectoryName
        // gives null above the root, which ends the search with the exception.
        var folder = AppContext.BaseDirectory;
        while (!Directory.Exists(Path.Combine(folder, "src/Desktop")))
            folder = Path.GetDirectoryName(folder)
                ?? throw new DirectoryNotFoundException("The benchmarks run among the game's sources.");
        return folder;
    }

    /// <summary>
    /// The dll beside the executable decides which build is newest. Without any build MaxBy gives
    /// null, hence the exception.
    /// </summary>
    private static string Newest() =>
        Programs().Select(program => program.Path).MaxBy(path => File.GetLastWriteTimeUtc(Path.ChangeExtension(path, "dll")))
        ?? throw new FileNotFoundException("Build src/Desktop first.");

    private static IEnumerable<(string Name, string Path)> Programs()
    {
        // An empty variable counts as none. A named program is taken without a look whether it
        // exists.
        if (Environment.GetEnvironmentVariable("BENCH_PROGRAM") is { Length: > 0 } path)
            return [(Path.GetFileName(path), path)];
        return new[] { "Release", "Debug" }
            .Select(
                build => (build, Path.Combine(Sources(),
                    $"src/Desktop/bin/{build}/net10.0/pelmora" + (OperatingSystem.IsWindows() ? ".exe" : ""))))
            .Where(build => File.Exists(build.Item2));
    }

    /// <summary>
    /// Without tell the run serves as a warm-up and reports nothing, but it still throws if a
    /// moment doesn't come.
    /// </summary>
    private static void Start((string Name, string Path) program, Action<string, double, double>? tell)
    {
        var data = Directory.CreateTempSubdirectory("pelmora-bench").FullName;
        using var game = ProcessOf(program.Path, data);
        var start = Stopwatch.GetTimestamp();
        game.Start();
        using var limit = new Timer(_ => game.Kill(), null, TimeSpan.FromSeconds(60), Timeout.InfiniteTimeSpan);
        var next = 0;
        // The count is checked before reading, so after the last moment no further line is
        // awaited. A game that ends or is killed by the timer gives null here.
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
    public static double BusySeconds(Process game)
    {
        // On Linux the main thread has the same id as its process, and the first number in
        // schedstat is its time on a processor in nanoseconds. Where the file is missing, the time
        // of all threads stands in, which can be higher.
        var path = $"/proc/{game.Id}/task/{game.Id}/schedstat";
        return File.Exists(path)
            ? double.Parse(File.ReadAllText(path).Split(' ')[0]) / 1e9
            : game.TotalProcessorTime.TotalSeconds;
    }
}
