using System.Diagnostics;
using Pelmora.Content;

namespace Pelmora.Bench;

/// <summary>All data files, read for the first time since the program began, as when the game starts.</summary>
internal static class DataFigures
{
    public static void Measure(Report report)
    {
        using var game = new HeadlessGame();
        game.Add<AssetBundleHelperManager>();
        var start = Stopwatch.GetTimestamp();
        game.Add<DataHub>();
        report.Add("reading all data files", Stopwatch.GetElapsedTime(start).TotalMilliseconds, "milliseconds");
    }
}
