/*
 * Drives a headless game the way a child would who only copies the tutorial's hand. The
 * constructor returns once the Play button is active and launching is idle. After that PlayUntil
 * repeats Look until its condition holds, and each Look advances the game, reads Hand and taps or
 * drags at that place, so a caller names only the goal.
 */
using System.Numerics;
using Pelmora.Engine.Running;

namespace Pelmora.Tests.FirstHour;

/// <summary>Knows nothing of the game. It does what the hand does, and nothing else.</summary>
internal sealed class LedChild : IDisposable
{
    public LedChild(string dataFolder = "", int width = 640)
    {
        Game = new(width, 400, dataFolder) { ShowsTutorials = true };
        Game.Start();
        Game.Until(() => HeadlessGame.Find("Play") is { IsActive: true } && Launch.IsIdle);
    }

    public HeadlessGame Game { get; }

    /// <summary>In shares of the screen; none while it is not seen.</summary>
    public static Vector2? Hand =>
        Managers.DialogManager.GetDialog("OnboardingGesturePlayer")
            is OnboardingGesturePlayer_Ctrl { IsPlaying: true, CanvasGrp.Alpha: 1, CanvasRef: { } canvas } hand
        && hand.Node.LocalPosition.AsVector2() / canvas.Size + new Vector2(0.5f) is { X: > 0 and < 1, Y: > 0 and < 1 } place
            ? place
            : null;

    public bool HasHeard(string line) => Game.Sounds.Any(take => take.StartsWith(line, StringComparison.Ordinal));
    public static void EveryFrame(Action look) => App.Current.During(Stage.Input, look);

    /// <param name="meanwhile">before each look at the screen</param>
    public void PlayUntil(Func<bool> isSo, Action? meanwhile = null)
    {
        for (var looks = 0; !isSo(); looks++)
        {
            Assert.That(looks, Is.LessThan(1500),
                $"stuck in {Managers.LocationManager.CurrentLocationName}, {Managers.TutorialManager.CurrentRunningTutorial}");
            meanwhile?.Invoke();
            Look();
        }
    }

    public void Dispose() => Game.Dispose();

    private void Look()
    {
        Game.Advance(0.25f);
        if (Hand is not { } from)
            return;
        // Two looks half a second apart tell a drag from a tap. A hand that went from (0.5, 0.5)
        // to (0.5, 0.7) gives a drag to (0.5, 0.6), since only the direction is kept; one that
        // stood still or has gone gives a tap at the first place.
        Game.Advance(0.5f);
        if (Hand is { } to && to != from)
            Game.Drag(0.4f, from, from + Vector2.Normalize(to - from) * 0.1f);
        else
            Game.Tap(from.X, from.Y);
    }
}
