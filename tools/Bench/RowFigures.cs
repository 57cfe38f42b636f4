using System.Diagnostics;
using System.Numerics;
using Pelmora.Engine.Drawing;

namespace Pelmora.Bench;

/// <summary>Two rows of 500 stickers each, while both are in full flight.</summary>
internal static class RowFigures
{
    public static void Measure(Report report)
    {
        using var game = new HeadlessGame();
        game.Start("Shelf");
        game.Advance(2);
        game.Drag(0.15f, new(0.1f, 0.83f), new Vector2(0.9f, 0.83f));
        game.Drag(0.15f, new(0.1f, 0.09f), new Vector2(0.9f, 0.09f));

        // Slots change ends in some of the steps only, and those must not be felt.
        report.Add("two rows of 500, the slowest of 60 steps",
            Enumerable.Range(0, 60).Max(_ => Time(() => game.Step())), "milliseconds");
        report.Add("two rows of 500, a step and its picture", Report.MillisecondsOf(() =>
        {
            game.Step();
            Renderer.Current.DrawWindow();
            Renderer.Current.Device!.Finish();
        }), "milliseconds");
    }

    private static double Time(Action action)
    {
        var start = Stopwatch.GetTimestamp();
        action();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }
}
