/*
 * Cares for the pet with one finger at the snack bar and in the bath. Carry turns places on the
 * stage into places on the screen, and almost every other gesture goes through it. For a meal,
 * MakeTreat orders a treat, puts it on the plate and flavors it, and Feed then brings it to the
 * mouth. Scrub, Rinse and Dry are separate strokes for the bath.
 */
using System.Numerics;
using Pelmora.Activities.Pet;
using Pelmora.Activities.Pet.Feed;
using Pelmora.Activities.Pet.Wash;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Scenes;

namespace Pelmora.Testing;

/// <summary>A child who feeds and washes its pet.</summary>
public static class PetCare
{
    private static PetFeedLocation SnackBar => Managers.LocationManager.GetCurrentLocation<PetFeedLocation>()!;
    private static PetWashLocation Bath => Managers.LocationManager.GetCurrentLocation<PetWashLocation>()!;

    extension(HeadlessGame game)
    {
        /// <summary>Goes over places of the stage, and lets go at the last.</summary>
        public void Carry(float seconds, params Vector3[] way) =>
            game.Drag(seconds, [.. way.Select(place => Camera.Main!.WorldToViewport(place).AsVector2())]);

        public PetTreat OrderTreat(string treatId)
        {
            game.Tap(SnackBar.GetTreatButton(treatId)!.Node);
            game.Advance(3);
            // The treat just ordered is taken to be the last one under the spawn.
            return SnackBar.TreatSpawn.FindAll<PetTreat>()[^1];
        }

        public PetTreat PutOnPlate(PetTreat treat)
        {
            game.Carry(3, treat.Node.Position, SnackBar.FlavorStationPedestal.Position);
            game.Advance(1);
            return treat;
        }

        public PetTreat MakeTreat(TreatRequest recipe)
        {
            var treat = game.PutOnPlate(game.OrderTreat(recipe.TreatId));
            if (recipe.FlavorId.Length == 0)
                return treat;
            // Leafs through the flavors for at most ten taps, and taps not once if the right one
            // is already up.
            for (var i = 0; i < 10 && SnackBar.Flavor.CurrentFlavor.Item!.Id != recipe.FlavorId; i++)
            {
                game.Tap("NextFlavor");
                game.Advance(0.4f);
            }

            game.Tap("Spray");
            return treat;
        }

        /// <summary>Ends when the pet has swallowed.</summary>
        public void Feed(PetTreat treat)
        {
            game.Carry(1, treat.Node.Position, SnackBar.ChompTrigger.Node.Position);
            // Swallowing destroys the treat; if it is still there after 4 seconds, Until throws.
            game.Until(() => !treat.Exists(), 4);
        }

        /// <param name="seconds">the default is enough for the whole pet</param>
        public void Scrub(string soap, float seconds = 3.5f)
        {
            // Sweeps from side to side at three heights, from top to bottom. The seconds are for
            // the whole way, so a shorter time means a faster hand.
            game.Carry(seconds, HeadlessGame.Find(soap)!.Position, new(-1, 4, 0), new(1.4f, 4, 0), new(-1, 2, 0), new(1.4f, 2, 0),
                new(-1, 1, 0), new(1, 0.7f, 0));
            game.Advance(0.6f);
        }

        public void Rinse(float seconds = 4) => game.Carry(seconds, Bath.Spout.Node.Position, new(2, 6, 0), new(-1, 6, 0));

        /// <summary>Pulls the lever of the fan, and lets it go.</summary>
        public void Dry()
        {
            var lever = Bath.FanLever.Node.Position;
            // The finger lets go at the end of the drag, 4 units above the start.
            game.Carry(3.5f, lever, lever + new Vector3(0, 4, 0));
        }
    }
}
