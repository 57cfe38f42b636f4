/*
 * Plays the dance-off by touching the pads on the floor. AwaitTurn waits until the lights have
 * shown a sequence of the round's length and the pads are lit; only then does TapPad follow.
 */
using Pelmora.Activities.Pet.DanceClub;

namespace Pelmora.Testing;

/// <summary>A child who dances after the crayon, by the lights on the floor.</summary>
public static class DanceOffs
{
    public static DanceOffSequence DanceOff => Managers.LocationManager.GetCurrentLocation<DanceLocation>()!.DanceOffSequence;

    extension(HeadlessGame game)
    {
        public void AwaitTurn(int round)
        {
            game.Until(() => DanceOff.CurrentSequence.Count == round && DanceOff.InitialLights.Record.IsActive);
            game.Until(() => DanceOff.ButtonLights.Record.IsActive);
            game.Advance(0.6f);
        }

        public void TapPad(DanceOffSequence.Direction pad) => game.Tap(DanceOff.ButtonLights.Pads[(int)pad].Node);

        public void LoseDanceOff(int round)
        {
            game.AwaitTurn(round);
            // The XOR turns the first pad of the sequence into a different one, so the very first
            // tap is wrong.
            game.TapPad(DanceOff.CurrentSequence[0] ^ DanceOffSequence.Direction.TopRight);
            game.Until(() => DanceOff.PlayAgainButton.IsActive);
            game.Advance(0.5f);
        }
    }
}
