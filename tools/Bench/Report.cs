using System.Diagnostics;
using System.Globalization;

namespace Pelmora.Bench;

/// <summary>Prints what was measured, one figure to a line.</summary>
public sealed class Report
{
    public void Add(string figure, double value, string unit) =>
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{figure,-64} {value,8:0.00} {unit}"));

    /// <summary>What a quarter of many times stays below: whatever else the computer does only makes things slower.</summary>
    /// <param name="after">Done after each time, but not measured.</param>
    public static double MillisecondsOf(Action action, Action? after = null, int repeats = 60)
    {
        for (var i = 0; i < 10; i++)
            action();
        after?.Invoke();
        var times = new double[repeats];
        for (var i = 0; i < repeats; i++)
        {
            var start = Stopwatch.GetTimestamp();
            action();
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            after?.Invoke();
        }

        Array.Sort(times);
        return times[repeats / 4];
    }

    /// <summary>What all threads together work for it, which hardly depends on what else the computer does.</summary>
    public static double ProcessorMillisecondsOf(Action action, int repeats = 60)
    {
        var before = Environment.CpuUsage.TotalTime;
        for (var i = 0; i < repeats; i++)
            action();
        return (Environment.CpuUsage.TotalTime - before).TotalMilliseconds / repeats;
    }

    /// <summary>What an action leaves to the garbage collector when it has run for a while.</summary>
    public static double BytesOf(Action action)
    {
        const int repeats = 20;
        action();
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < repeats; i++)
            action();
        return (double)(GC.GetAllocatedBytesForCurrentThread() - before) / repeats;
    }
}
