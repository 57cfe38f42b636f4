using Pelmora.Engine.Drawing;
using Pelmora.Engine.Running;
using static SDL.SDL3;

namespace Pelmora.Engine.Platform;

/// <summary>Plays the game in a window until it is closed: steps by the real time, one picture for each real frame.</summary>
public sealed class FrameLoop(Window window, OnlyGame only)
{
    private const int MostFailures = 100;

    private readonly StepPacer _pacer = new();
    private int _failures;

    public void Run()
    {
        var app = App.Current;
        var life = Lifecycle.Current;
        var rate = FrameRate.Current;
        var last = SDL_GetTicksNS();
        var drawn = last;
        while (!life.HasEnded)
        {
            var now = SDL_GetTicksNS();
            var isResting = life.IsPaused && !life.IsClosing;
            var steps = isResting ? 0 : _pacer.StepsFor((now - last) / 1e9);
            last = now;

            window.ReadEvents(app.Clock.UnscaledSeconds + steps * Clock.StepLength);
            if (only.WasCalled(out var link))
            {
                window.BringToFront();
                if (link.Length > 0)
                    life.OpenLink(link);
            }

            if (steps == 0)
            {
                SDL_DelayPrecise((ulong)((isResting ? 0.05 : _pacer.SecondsToNext) * 1e9));
                continue;
            }

            for (; steps > 0; steps--)
                Try(app.Step);
            Try(Renderer.Current.DrawWindow);
            rate.Add((now - drawn) / 1e9);
            drawn = now;
        }
    }

    /// <summary>One broken thing must not end the play, but a game that does nothing but fail has to.</summary>
    private void Try(Action action)
    {
        try
        {
            action();
            _failures = 0;
        }
        catch (Exception exception) when (_failures < MostFailures)
        {
            _failures++;
            Log.Error(exception.ToString());
        }
    }
}
