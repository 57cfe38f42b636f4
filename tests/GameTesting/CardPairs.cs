/*
 * Plays the matching game by touch, knowing where every card lies. AwaitCards comes first, then
 * FindAllPairs turns pair after pair through TurnCards and TouchTable until the results show.
 */
using Pelmora.Activities.Learning.Matching;
using Pelmora.Engine.Scenes;

namespace Pelmora.Testing;

/// <summary>A child with a good memory for cards.</summary>
public static class CardPairs
{
    public static MatchingGameCard[] Pictures => [.. Place.Cards.Where(card => !card.IsBomb)];

    private static MatchingLocation Place => Managers.LocationManager.GetCurrentLocation<MatchingLocation>()!;

    extension(HeadlessGame game)
    {
        public void TouchTable(Node thing)
        {
            var place = Place.TargetCamera.WorldToViewport(thing.Position);
            game.Tap(place.X, place.Y);
            game.Advance(0.1f);
        }

        // Any is needed because All is true for an empty table.
        public void AwaitCards() => game.Until(() => Place.Cards.Any() && Place.Cards.All(card => card.Active));

        public void TurnCards(MatchingGameCard one, MatchingGameCard other, bool waits = true)
        {
            game.TouchTable(one.Node);
            game.TouchTable(other.Node);
            if (!one.IsFaceUp || !other.IsFaceUp)
                throw new PlayException("a card was not turned");
            game.Advance(1.2f);
            if (waits)
                game.Until(() => Place.TakesTaps);
        }

        public void FindAllPairs()
        {
            // Takes the first two pictures as a pair, so partners must lie next to each other in
            // Cards and found ones must leave it. The last pair does not wait for taps, as the
            // round ends with it.
            while (Pictures is [var one, var partner, ..])
                game.TurnCards(one, partner, waits: Pictures.Length > 2);
            game.Until(() => Place.GameState == GameState.Results);
            game.Advance(0.3f);
        }
    }
}
