using System.Numerics;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Interface;
using Pelmora.Engine.Interface.Controls;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.FirstHour;

/// <summary>Knows nothing of the game. It does what the hand does, taps the egg when the voice says so, and else tries a green button.</summary>
internal sealed class LedChild : IDisposable
{
    private const float Patience = 7;

    private float _idleSeconds;

    public LedChild(string dataFolder = "", int width = 640)
    {
        Game = new(width, 400, dataFolder) { ShowsTutorials = true };
        Game.Start();
        Game.Until(() => HeadlessGame.Find("Play") is { IsActive: true } && Launch.IsIdle);
    }

    public HeadlessGame Game { get; }

    /// <summary>In shares of the screen; none while it is not seen.</summary>
    public static Vector2? Hand =>
        Managers.DialogManager.GetDialog("OnboardingGesturePlayer") is OnboardingGesturePlayer_Ctrl { IsPlaying: true, CanvasGrp.Alpha: 1, CanvasRef: { } canvas } hand
        && hand.Node.LocalPosition.AsVector2() / canvas.Size + new Vector2(0.5f) is { X: > 0 and < 1, Y: > 0 and < 1 } place
            ? place
            : null;

    /// <param name="meanwhile">before each look at the screen</param>
    public void PlayUntil(Func<bool> isSo, Action? meanwhile = null)
    {
        for (var looks = 0; !isSo(); looks++)
        {
            Assert.That(looks, Is.LessThan(1500), $"stuck in {Managers.LocationManager.CurrentLocationName}, {Managers.TutorialManager.CurrentRunningTutorial}");
            meanwhile?.Invoke();
            Look();
        }
    }

    public void Dispose() => Game.Dispose();

    private static Node? GreenButton() => SceneTree.Current.FindAll<Button>().LastOrDefault(button =>
        button.IsUsable && Fingers.IsOnScreen(button.Node) && button.Find<Image>()?.Picture == Assets.Current.Find<Picture>("PebbleLeaf"))?.Node;

    private void Look()
    {
        Game.Advance(0.25f);
        _idleSeconds += 0.25f;
        if (Hand is { } from)
        {
            Game.Advance(0.5f);
            if (Hand is { } to && to != from)
                Game.Drag(0.4f, from, from + Vector2.Normalize(to - from) * 0.1f);
            else
                Game.Tap(from.X, from.Y);
            _idleSeconds = 0;
        }
        else if (Launch.IsShowing("TitleSplash") && Launch.IsIdle && HeadlessGame.Find("Play") is { IsActive: true } play)
        {
            Game.Tap(play);
        }
        else if (_idleSeconds > Patience && !Managers.TutorialManager.TutorialRunning && GreenButton() is { } button)
        {
            Game.Tap(button);
            _idleSeconds = 0;
        }
        else if (Launch.IsShowing("Hatchery") && Game.Sounds.LastOrDefault(sound => sound.StartsWith("PetHatch_", StringComparison.Ordinal)) is { } line
            && line.Contains("Tap", StringComparison.Ordinal))
        {
            Game.Tap(0.5f, 0.55f);
        }
    }
}
