using System.Diagnostics;

namespace Pelmora.Bench;

/// <summary>The way from nothing to the title screen, which waits some seconds by itself; only work is counted here.</summary>
internal static class StartFigures
{
    public static void Measure(Report report)
    {
        var start = Stopwatch.GetTimestamp();
        using var game = new HeadlessGame();
        game.Start();
        report.Add("start of the game, up to its first step", Stopwatch.GetElapsedTime(start).TotalMilliseconds, "ms");
        game.Until(() => Launch.IsShowing("TitleSplash"));
        report.Add("start of the game, up to its title", Stopwatch.GetElapsedTime(start).TotalMilliseconds, "ms");
        report.Add("memory at the title, without a window and without drawing", Environment.WorkingSet / 1e6, "MB");
    }
}
