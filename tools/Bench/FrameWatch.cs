using System.Diagnostics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Running;

namespace Pelmora.Bench;

/// <summary>
/// Draws the window now and then while a game is played, and tells of the slowest stretch. BENCH_ONLY keeps the plays whose
/// name holds its text, and BENCH_PICTURES names a folder for the last picture of each.
/// </summary>
internal sealed class FrameWatch
{
    private const int StepsForAPicture = 4;

    /// <summary>Of so many pictures in a row the middle one counts, so that another program's burst of work does not.</summary>
    private const int Stretch = 7;

    private readonly List<Sample> _samples = [];
    private readonly List<double> _steps = [];
    private bool _isWatching;
    private long _stepBegan;

    public FrameWatch() => App.Current.During(Stage.Destruction, AfterStep);

    public static bool IsWanted(string name) =>
        name.Contains(Environment.GetEnvironmentVariable("BENCH_ONLY") ?? "", StringComparison.Ordinal);

    public void Measure(Report report, string name, Action play)
    {
        _samples.Clear();
        _steps.Clear();
        // The first picture of anything compiles shaders.
        Draw();
        (_isWatching, _stepBegan) = (true, Stopwatch.GetTimestamp());
        play();
        _isWatching = false;

        var slowest = Enumerable.Range(0, _samples.Count - Stretch + 1)
            .Select(first => _samples.GetRange(first, Stretch).OrderBy(sample => sample.Milliseconds).ElementAt(Stretch / 2))
            .MaxBy(sample => sample.Milliseconds);
        var step = _steps.Order().ElementAt(_steps.Count / 2);
        // The sixty steps of a second come first, and pictures fill the rest.
        report.Add(name, (1000 - 60 * step) / slowest.Milliseconds, FormattableString.Invariant(
            $"a second {_samples.Max(sample => sample.Triangles),7} triangles {_samples.Max(sample => sample.Draws),4} draws {slowest.ProcessorMilliseconds,4:0} ms of all threads {step,5:0.00} ms a step"));
        if (Environment.GetEnvironmentVariable("BENCH_PICTURES") is { Length: > 0 } folder)
            File.WriteAllBytes(Path.Combine(folder, name + ".png"), Renderer.Current.ReadWindow().EncodePng());
    }

    private static Sample Draw()
    {
        var device = Renderer.Current.Device!;
        var (start, busy, before) = (Stopwatch.GetTimestamp(), Environment.CpuUsage.TotalTime, device.Drawn);
        Renderer.Current.DrawWindow();
        device.Finish();
        return new(
            Stopwatch.GetElapsedTime(start).TotalMilliseconds, (Environment.CpuUsage.TotalTime - busy).TotalMilliseconds,
            device.Drawn.Triangles - before.Triangles, device.Drawn.Draws - before.Draws);
    }

    private void AfterStep()
    {
        if (!_isWatching)
            return;
        _steps.Add(Stopwatch.GetElapsedTime(_stepBegan).TotalMilliseconds);
        if (_steps.Count % StepsForAPicture == 0)
            _samples.Add(Draw());
        _stepBegan = Stopwatch.GetTimestamp();
    }

    private readonly record struct Sample(double Milliseconds, double ProcessorMilliseconds, long Triangles, long Draws);
}
