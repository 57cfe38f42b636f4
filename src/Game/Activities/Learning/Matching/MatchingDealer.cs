namespace Pelmora.Activities.Learning.Matching;

/// <summary>Chooses the cards of a game from a deck, and their places.</summary>
public sealed class MatchingDealer(IReadOnlyList<MatchingCardSpriteEntry> deck, Chance chance)
{
    private readonly MatchingCardSpriteEntry[] _pictures = [.. deck.Where(front => !front.IsBomb)];
    private readonly MatchingCardSpriteEntry[] _bombs = [.. deck.Where(front => front.IsBomb)];

    public static bool IsPair(string id, IReadOnlyList<string> attributes, string otherId,
        IReadOnlyList<string> otherAttributes) =>
        id == otherId || attributes.Intersect(otherAttributes).Any();

    /// <summary>False when <see cref="Deal"/> would have to make do.</summary>
    public bool Suffices(MatchingGameLevel level)
    {
        var count = level.CardCount - level.NumberOfBombs;
        return (level.NumberOfBombs == 0 || _bombs.Length > 0)
            && FilterSprites(_pictures, level.MatchingType, count).Count >= count;
    }

    /// <summary>The pairs first and then the bombs. Equal pictures stand in for whatever the deck lacks.</summary>
    /// <exception cref="InvalidDataException">The grid is odd, or the deck has no pair at all.</exception>
    public List<(MatchingCardSpriteEntry Front, (int Column, int Row) Cell)> Deal(MatchingGameLevel level)
    {
        if (level.CardCount % 2 != 0)
            throw new InvalidDataException($"Invalid grid size, must be even number, current size is {level.CardCount}");

        var bombs = _bombs.Length > 0 ? level.NumberOfBombs : 0;
        var count = level.CardCount - bombs;
        var fronts = FilterSprites(_pictures, level.MatchingType, count);
        if (fronts.Count < count)
            fronts = FilterSprites(_pictures, MatchingType.Exact, count);
        if (fronts.Count < count)
            throw new InvalidDataException("The deck has no card with an attribute, so no pair can be dealt.");

        List<(int, int)> cells = [.. Enumerable.Range(0, level.CardCount).Select(cell => Math.DivRem(cell, level.Rows))];
        chance.Shuffle(cells);
        return [.. fronts.Take(count).Concat(InTurns(_bombs).Take(bombs)).Zip(cells)];
    }

    /// <summary>Partners stand side by side, so an odd count gets one more; a deck that runs out gives fewer.</summary>
    public List<MatchingCardSpriteEntry> FilterSprites(
        IReadOnlyList<MatchingCardSpriteEntry> fronts, MatchingType type, int count)
    {
        var pairs = type switch
        {
            MatchingType.Exact => EqualPairs(fronts),
            MatchingType.Content => RelatedPairs([.. fronts]),
            _ => [],
        };
        return [.. pairs.Take((count + 1) / 2).SelectMany(pair => pair)];
    }

    /// <summary>One picture stands for each attribute, or a dog would be dealt beside its bone and match that too.</summary>
    private IEnumerable<MatchingCardSpriteEntry[]> EqualPairs(IReadOnlyList<MatchingCardSpriteEntry> fronts)
    {
        var byAttribute = new Dictionary<string, MatchingCardSpriteEntry>();
        foreach (var front in InTurns(fronts).Take(fronts.Count))
        {
            foreach (var attribute in front.Attributes)
                byAttribute.TryAdd(attribute, front);
        }

        return InTurns([.. byAttribute.Values]).Select(front => new[] { front, front });
    }

    private IEnumerable<MatchingCardSpriteEntry[]> RelatedPairs(List<MatchingCardSpriteEntry> left)
    {
        while (left.Count > 0)
        {
            var front = chance.Pick(left);
            left.Remove(front);
            if (left.Find(other => other.Id != front.Id && other.Attributes.Any(front.Attributes.Contains)) is not { } partner)
                continue;
            left.Remove(partner);
            yield return [front, partner];
        }
    }

    /// <summary>Without end and by chance, but none comes again before all have come.</summary>
    private IEnumerable<MatchingCardSpriteEntry> InTurns(IReadOnlyList<MatchingCardSpriteEntry> fronts)
    {
        var pool = fronts.ToList();
        while (pool.Count > 0)
        {
            chance.Shuffle(pool);
            foreach (var front in pool)
                yield return front;
        }
    }
}
