using System.Diagnostics;
using Pelmora.Engine.Audio;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Files;
using Pelmora.Engine.Notifications;
using Pelmora.Engine.Running;
using static SDL.SDL3;

namespace Pelmora.Engine.Platform;

/// <summary>Plays the game in a window until it is closed: steps by the real time, one picture for each real frame.</summary>
/// <param name="startedAt">the stopwatch's time when the program began</param>
public sealed class FrameLoop(Window window, OnlyGame only, long startedAt)
{
    private const int MostFailures = 100;
    private const uint RestMilliseconds = 50;

    private readonly StepPacer _pacer = new();
    private int _failuresInARow;
    private double _newsUntil;
    private ulong _last;
    private ulong _drawn;

    private static bool IsResting => Lifecycle.Current is { IsPaused: true, IsClosing: false };

    /// <summary>False when the game did nothing but fail in the end.</summary>
    public bool Run()
    {
        var life = Lifecycle.Current;
        NotificationCenter.Current.Tapped.Add(window.BringToFront);
        using var held = new HeldWindow(PlayOn);
        using var session = new EndingSession(window, () => Try(static loop => loop.CloseNow()));
        _last = _drawn = SDL_GetTicksNS();
        var wasResting = false;
        var hasCaughtUp = false;
        while (!life.HasEnded && _failuresInARow < MostFailures)
        {
            if (IsResting != wasResting)
                App.Current.Get<SoundDevice>().Pause(IsResting);
            wasResting = IsResting;
            if (App.Current.Clock.KeepsUp && !hasCaughtUp)
            {
                // The child has been waiting since the program started, and not only since there is a clock.
                _pacer.CatchUp(Stopwatch.GetElapsedTime(startedAt).TotalSeconds - App.Current.Clock.UnscaledSeconds);
                hasCaughtUp = true;
            }

            var steps = CountSteps();
            _newsUntil = App.Current.Clock.UnscaledSeconds + steps * Clock.StepLength;
            Try(static loop => loop.HearNews());
            if (steps > 0)
                Play(steps);
            // The precise wait keeps the processor busy, which is a waste while nobody sees the game.
            else if (wasResting)
                SDL_Delay(RestMilliseconds);
            else
                SDL_DelayPrecise((ulong)(_pacer.SecondsToNext * 1e9));
        }

        return _failuresInARow < MostFailures;
    }

    /// <summary>How many steps are due since the last time.</summary>
    private int CountSteps()
    {
        var now = SDL_GetTicksNS();
        var steps = IsResting ? 0 : _pacer.StepsFor((now - _last) / 1e9, App.Current.Clock.KeepsUp);
        _last = now;
        return steps;
    }

    /// <summary>Goes on with the game while the system keeps a call waiting.</summary>
    private void PlayOn()
    {
        window.Measure();
        if (CountSteps() is > 0 and var steps)
            Play(steps);
    }

    private void CloseNow()
    {
        Lifecycle.Current.Close();
        while (!Lifecycle.Current.HasEnded && _failuresInARow < MostFailures)
        {
            PlayOn();
            SDL_Delay(1);
        }

        SafeFile.WaitForAll();
    }

    /// <summary>From the window, and from those who have started the game again.</summary>
    private void HearNews()
    {
        window.ReadEvents(_newsUntil);
        if (Lifecycle.Current.IsPaused)
            NotificationCenter.Current.Update();
        if (!only.WasCalled(out var link))
            return;
        window.BringToFront();
        if (link.Length > 0)
            Lifecycle.Current.OpenLink(link);
    }

    private void Play(int steps)
    {
        var isSeen = !Lifecycle.Current.IsClosing;
        // What is still being saved needs steps but no window.
        if (!isSeen)
        {
            window.Hide();
            only.StopAnswering();
        }

        var isWell = true;
        for (; steps > 0; steps--)
            isWell &= Try(static _ => App.Current.Step());
        if (isSeen)
            isWell &= Try(static _ => Renderer.Current.DrawWindow());
        _failuresInARow = isWell ? 0 : _failuresInARow + 1;
        FrameRate.Current.Add((_last - _drawn) / 1e9);
        _drawn = _last;
    }

    /// <summary>One broken thing must not end the play.</summary>
    private bool Try(Action<FrameLoop> part)
    {
        try
        {
            part(this);
            return true;
        }
        catch (Exception exception)
        {
            Log.Error(exception.ToString());
            return false;
        }
    }
}
