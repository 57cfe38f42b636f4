using System.Diagnostics;
using System.Numerics;
using System.Text.Json;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Input;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Bench;

/// <summary>What the way to a location and the stay there have cost. Memory is in MB, and "own" is what no file backs.</summary>
internal sealed record Visit(string Place)
{
    public double Memory { get; set; }
    public double OwnMemory { get; set; }
    public double PeakMemory { get; set; }
    public double SecondsToLife { get; set; }
    public double LongestCollectionMilliseconds { get; set; }
    public double PicturesPerSecond { get; set; }
    public double MainThreadMilliseconds { get; set; }
    public double ProcessorMilliseconds { get; set; }
    public bool HasSmoothEdges { get; set; }
    public FlightLog? Flights { get; set; }
}

/// <summary>Runs inside the real program: visits locations, taps and scribbles in each, and logs what that takes.</summary>
internal sealed class Tour : Component
{
    public const string LocationsVariable = "BENCH_TOUR";

    /// <summary>When it is set, the child has as many pets as the world takes, and only watches for so many seconds.</summary>
    public const string WatchingVariable = "BENCH_WATCH";

    /// <summary>So many flights between the districts follow the watching.</summary>
    public const string FlightsVariable = "BENCH_FLIGHTS";
    public const string Mark = "Tour: ";

    private const int TouchesInAVisit = 24;

    private readonly Process _program = Process.GetCurrentProcess();
    private Visit _visit = new("title");
    private TimeSpan _paused = GC.GetTotalPauseDuration();
    private long _leftAt;

    public static void Await() => Log.Logged += Hear;

    protected override void OnStart()
    {
        Listen(SignalType.LocationEnterFinishing, (_, _) =>
        {
            // A tap may lead further.
            if (_visit.SecondsToLife == 0)
                _visit.SecondsToLife = Stopwatch.GetElapsedTime(_leftAt).TotalSeconds;
        });
        Run(Travel(Environment.GetEnvironmentVariable(LocationsVariable)!.Split(' ')));
    }

    protected override void Update()
    {
        var before = _paused;
        _paused = GC.GetTotalPauseDuration();
        _visit.LongestCollectionMilliseconds =
            Math.Max(_visit.LongestCollectionMilliseconds, (_paused - before).TotalMilliseconds);
    }

    private static void Hear(LogLevel level, string line)
    {
        if (line != ProgramFigures.ReadyLine)
            return;
        Log.Logged -= Hear;
        var node = new Node("Tour");
        node.MoveTo(SceneTree.Current.Permanent);
        node.Add<Tour>();
    }

    private IEnumerator<Step> Travel(string[] locations)
    {
        var chance = new Chance();
        chance.Seed(1);
        Tell();
        // They would hold the camera, and wait for a touch.
        Managers.TutorialManager.ShowsTutorials = false;
        var isWatching = int.TryParse(Environment.GetEnvironmentVariable(WatchingVariable), out var seconds);
        if (isWatching)
            WorldFigures.AddPets();
        // Until it has been greeted and has found the button, a child stays at the title.
        yield return Step.Seconds(1.5f);
        foreach (var location in locations)
        {
            // Where the child still arrives, the way on would begin with waiting for that. Some places lead on by themselves.
            yield return Step.Within(3, () => Managers.LocationManager.CurrentLocation is not { IsActive: false });
            (_visit, _leftAt) = (new(location), Stopwatch.GetTimestamp());
            Managers.LocationManager.GoTo(location);
            yield return Step.Until(() => Managers.LocationManager.IsReady);
            // Code is compiled a second time, and better, when it has run for a while.
            if (seconds > 0)
                yield return Step.Seconds(4);
            yield return Step.Through(Measure(isWatching ? Step.Seconds(Math.Max(seconds, 0.5f)) : Step.Through(Play(chance))));
            if (int.TryParse(Environment.GetEnvironmentVariable(FlightsVariable), out var flights))
                yield return Step.Through((_visit.Flights = new()).Fly(flights));
            Tell();
        }

        Lifecycle.Current.Close();
    }

    private IEnumerator<Step> Measure(Step stay)
    {
        var (start, drawn) = (Stopwatch.GetTimestamp(), Renderer.Current.WindowsDrawn);
        var (main, all) = (ProgramFigures.BusySeconds(_program), Environment.CpuUsage.TotalTime);
        yield return stay;
        var pictures = Renderer.Current.WindowsDrawn - drawn;
        _visit.PicturesPerSecond = pictures / Stopwatch.GetElapsedTime(start).TotalSeconds;
        _visit.MainThreadMilliseconds = (ProgramFigures.BusySeconds(_program) - main) * 1000 / pictures;
        _visit.ProcessorMilliseconds = (Environment.CpuUsage.TotalTime - all).TotalMilliseconds / pictures;
        _visit.HasSmoothEdges = Renderer.Current is { Samples: > 0 } or { FiltersEdges: true };
    }

    private static IEnumerator<Step> Play(Chance chance)
    {
        for (var i = 0; i < TouchesInAVisit; i++)
            yield return Step.Through(Touch(chance, isTap: i % 2 == 0));
    }

    private static IEnumerator<Step> Touch(Chance chance, bool isTap)
    {
        // The ways out lie along the upper edge.
        Vector2 Place() => new Vector2(chance.Range(0.05f, 0.95f), chance.Range(0.05f, 0.8f)) * App.Current.Get<Screen>().Size;
        var from = Place();
        var (to, steps) = isTap ? (from, 4) : (Place(), 20);
        for (var step = 0; step <= steps; step++)
        {
            var phase = step == 0 ? TouchPhase.Began : step == steps ? TouchPhase.Ended : TouchPhase.Moved;
            InputState.Current.Feed(0, phase, Vector2.Lerp(from, to, (float)step / steps));
            yield return Step.NextFrame;
        }

        yield return Step.Seconds(0.2f);
    }

    private void Tell()
    {
        _program.Refresh();
        (_visit.Memory, _visit.PeakMemory) = (_program.WorkingSet64 / 1e6, _program.PeakWorkingSet64 / 1e6);
        _visit.OwnMemory = _visit.Memory - LibraryBytes() / 1e6;
        Log.Message(Mark + JsonSerializer.Serialize(_visit));
    }

    /// <summary>Linux counts the code of libraries among a program's memory, though all programs share it.</summary>
    private static double LibraryBytes() => OperatingSystem.IsLinux()
        ? double.Parse(File.ReadLines("/proc/self/status")
            .First(line => line.StartsWith("RssFile:", StringComparison.Ordinal))["RssFile:".Length..^"kB".Length]) * 1024
        : 0;
}
