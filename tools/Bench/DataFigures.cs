using System.Diagnostics;

namespace Pelmora.Bench;

/// <summary>All data files, read for the first time since the program began, as when the game starts.</summary>
internal static class DataFigures
{
    public static void Measure(Report report)
    {
        using var game = new HeadlessGame();
        report.Add("reading which bundle holds what", Time(() => game.Add<AssetBundleHelperManager>()), "milliseconds");
        report.Add("reading all data files", Time(() => game.Add<DataHub>()), "milliseconds");
    }

    private static double Time(Action action)
    {
        var start = Stopwatch.GetTimestamp();
        action();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }
}
