/*
 * Finds the onboarding hand while it plays and can be seen, and carries out what it shows. Obey
 * turns the positions of each prompt into parts of the screen, Do performs the gesture there, and
 * after a pause Obey judges by the hand and the sounds whether the game responded.
 */
using System.Numerics;

namespace Pelmora.Testing.Watching;

/// <summary>The hand that shows what to do, and a child who does it.</summary>
public static class Hands
{
    private const float SecondsToAnswer = 2;

    public static OnboardingGesturePlayer_Ctrl? Shown =>
        Managers.GetManager<DialogManager>()?.GetDialog("OnboardingGesturePlayer") is
            OnboardingGesturePlayer_Ctrl { IsPlaying: true, CanvasGrp.Alpha: > 0 } hand ? hand : null;

    extension(OnboardingGesturePlayer_Ctrl hand)
    {
        /// <summary>
        /// Does what it shows, to the letter. Gives whether anything came of it: a sound, or another hand or none.
        /// </summary>
        public bool Obey(HeadlessGame game, bool clumsily = false)
        {
            // Both are noted before the first gesture, since the result depends on what has
            // changed since then.
            var (prompts, heard) = (hand.Prompts, game.Sounds.Count());
            game.Diary.Write($"does what the hand shows: {string.Join(", ", prompts.Select(prompt => prompt.Gesture))}");
            foreach (var prompt in prompts)
            {
                // Prompts count from the middle of the canvas, gestures from its corner in parts
                // of its size: on a canvas 800 wide, x = 200 becomes 0.25 + 0.5 = 0.75.
                var places = prompt.Positions.Select(place => place.AsVector2() / hand.CanvasRef!.Size + new Vector2(0.5f));
                Do(game, prompt.Gesture, prompt.Time, [.. places], clumsily);
            }

            game.Advance(SecondsToAnswer);
            // Music is left out, so a new track alone does not pass for an answer.
            return Shown?.Prompts != prompts
                || game.Sounds.Skip(heard).Any(sound => !sound.StartsWith("Music", StringComparison.Ordinal));
        }
    }

    private static void Do(HeadlessGame game, OnboardingGesture gesture, float seconds, Vector2[] places, bool clumsily)
    {
        switch (gesture)
        {
            case OnboardingGesture.DRAG:
                game.Drag(seconds, places);
                break;
            case OnboardingGesture.PINCH:
                // Uses the first place only, so a pinch needs at least one.
                game.Pinch(places[0].X, places[0].Y, 2);
                break;
            case OnboardingGesture.SHAKE:
                // Nine points swing 0.06 to either side of the place, beginning and ending on the
                // positive side.
                foreach (var place in places)
                    game.Drag(1.25f,
                        [.. Enumerable.Range(0, 9).Select(turn => place + new Vector2(turn % 2 == 0 ? 0.06f : -0.06f, 0))]);
                break;
            default:
                foreach (var place in places)
                {
                    if (clumsily)
                        game.TapClumsily(place.X, place.Y);
                    else
                        game.Tap(place.X, place.Y);
                    game.Advance(0.4f);
                }

                break;
        }
    }
}
