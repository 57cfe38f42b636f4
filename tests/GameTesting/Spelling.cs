/*
 * Plays the letters location through a HeadlessGame as a child would. PlaceTile fills the slot
 * that is asked for, Spell does so for each letter or digit of the word and waits until drawing
 * begins, and Spray then traces one character after another until none is left. They read the
 * location anew at each use, so a LettersLocation must be the current one. Spell comes before
 * Spray, which returns an empty string if there is no letter to draw yet.
 */
using System.Numerics;
using Pelmora.Activities.Learning.Letters;
using Pelmora.Engine.Drawing;

namespace Pelmora.Testing;

/// <summary>A child who spells words with tiles, and sprays them on the wall.</summary>
public static class Spelling
{
    private static LettersLocation Place => Managers.LocationManager.GetCurrentLocation<LettersLocation>()!;

    extension(HeadlessGame game)
    {
        public void PlaceTile(bool byTapping = true)
        {
            game.Until(() => Place.AskedSlot != null);
            var tile = Place.GetCurrentLetterAnswer()!.Node;
            if (byTapping)
                game.Tap(tile);
            else
                game.Drag(1, OnScreen(tile.Position), OnScreen(Place.AskedSlot!.Node.Position));
            // A tile that was taken leaves no slot asked for. The next slot may come later, which
            // the wait at the start of the next call allows for.
            if (Place.AskedSlot != null)
                throw new PlayException($"the tile {tile.Name} was not taken");
        }

        /// <summary>Up to the moment at which the first character can be sprayed.</summary>
        public void Spell(bool byTapping = true)
        {
            foreach (var _ in Place.CurrentWord.Where(char.IsLetterOrDigit))
                game.PlaceTile(byTapping);
            game.Until(() => Place.CurrentDrawLetter is { IsDrawing: true });
            game.Advance(1);
        }

        public void SprayCharacter()
        {
            // Every third point, from the first on, is enough for the drag: of seven points it
            // uses 0, 3 and 6.
            foreach (var stroke in Place.CurrentDrawLetter!.StepPaths)
                game.Drag(1, [.. stroke.PathPoints.Where((_, index) => index % 3 == 0)
                    .Select(point => OnScreen(stroke.Node.ToWorld(point)))]);
        }

        /// <summary>Gives the characters that were sprayed.</summary>
        public string Spray()
        {
            var sprayed = "";
            // The letter is held for the whole round, so the check after the taps asks about the
            // character just sprayed, not the one that follows it.
            while (Place.CurrentDrawLetter is { } letter)
            {
                game.Until(() => letter.IsDrawing);
                game.Step();
                game.SprayCharacter();
                game.Advance(0.5f);
                // The second tap must not skip a letter.
                game.Tap("NextLetter");
                game.Tap("NextLetter");
                if (letter.IsDrawing)
                    throw new PlayException($"{letter.Letter} does not end");
                sprayed += letter.Letter;
            }

            return sprayed;
        }
    }

    private static Vector2 OnScreen(Vector3 place) => Camera.Main!.WorldToViewport(place).AsVector2();
}
