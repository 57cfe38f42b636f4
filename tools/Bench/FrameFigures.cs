using System.Diagnostics;
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Bench;

/// <summary>What every screen rests on: motion, and the way from one screen to another.</summary>
internal static class FrameFigures
{
    public static void MeasureTweens(Report report)
    {
        using var app = new HeadlessApp();
        var idle = Report.MillisecondsOf(() => app.Step());
        for (var i = 0; i < 300; i++)
        {
            var set = KivTween.CreateSet("float");
            set.AddTrack(0).Loop().AddMoveTo(new Node(), new Vector3(i, 0, 0), 0.3f, EaseType.EaseInOutSine);
            set.AddTrack(1).Loop().AddScaleTo(new Node(), 2, 0.4f, EaseType.EaseOutBack);
            set.Play();
        }

        // Fast code is compiled once the slow one has proved busy.
        app.Step(600);
        report.Add("300 running tween sets, a frame",
            Report.MillisecondsOf(() => app.Step(), repeats: 600) - idle, "milliseconds");
    }

    public static void MeasureLocations(Report report)
    {
        using var game = new HeadlessGame();
        game.Start("ErrorRecovery");
        var hasArrived = false;
        Signal.AddListener(SignalType.LocationEnterFinishing, (_, _) => hasArrived = true);
        // The second time shows what a child meets all day; the first one also compiles code.
        foreach (var (location, title) in new[] { ("UserSetup", "first time"), ("ErrorRecovery", "back"),
            ("UserSetup", "second time") })
        {
            game.Until(() => Launch.IsIdle);
            hasArrived = false;
            Managers.LocationManager.GoTo(location);
            // The curtain opens while the location comes to life.
            var untilAlive = SecondsUntil(game, () => hasArrived);
            report.Add($"to a small location, {title}, until it comes to life", untilAlive, "s");
            report.Add($"to a small location, {title}, until the curtain is gone",
                untilAlive + SecondsUntil(game, () => Managers.LocationManager.IsReady), "s");
        }
    }

    /// <summary>Plays as a screen of 60 Hz would, where a slow frame takes longer.</summary>
    private static double SecondsUntil(HeadlessGame game, Func<bool> isSo)
    {
        var seconds = 0.0;
        while (!isSo())
        {
            var start = Stopwatch.GetTimestamp();
            game.Step();
            Renderer.Current.DrawWindow();
            Renderer.Current.Device!.Finish();
            seconds += Math.Max(Clock.StepLength, Stopwatch.GetElapsedTime(start).TotalSeconds);
        }

        return seconds;
    }
}
