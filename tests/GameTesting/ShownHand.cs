/*
 * Waits for the onboarding hand to play, gives it 1.5 seconds, and then repeats each of its
 * prompts as real drags and taps.
 */
using System.Numerics;
using Pelmora.Engine.Scenes;

namespace Pelmora.Testing;

/// <summary>A child who looks at the hand, and then does just what it has shown.</summary>
public static class ShownHand
{
    public static void DoAsShown(this HeadlessGame game)
    {
        game.Until(() => Managers.OnboardingManager.IsPlaying);
        game.Advance(1.5f);
        var hand = (OnboardingGesturePlayer_Ctrl)Managers.DialogManager.GetDialog("OnboardingGesturePlayer")!;
        foreach (var prompt in hand.Prompts)
        {
            // Canvas positions count from the centre, touches from a corner: on a canvas 1000
            // wide, x = 250 becomes 0.75.
            Vector2[] places = [.. prompt.Positions.Select(place => place.AsVector2() / hand.CanvasRef!.Size + new Vector2(0.5f))];
            if (prompt.Gesture == OnboardingGesture.DRAG)
                game.Drag(prompt.Time, places);
            else
                Array.ForEach(places, place => game.Tap(place.X, place.Y));
            game.Advance(0.5f);
        }
    }
}
