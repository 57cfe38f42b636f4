/*
 * Refills its node with the found pairs in a centred grid. Show drops what an earlier call left
 * and starts LayOut, which tries each possible number of rows, keeps the one with the largest
 * scale, and spawns the pairs one after another.
 */
namespace Pelmora.Activities.Learning.Matching;

/// <summary>Lays out again all pairs that were found in a game, as large as there is room for.</summary>
public sealed class MatchingFoundPairs : Component
{
    private const float SecondsBetweenPairs = 0.1f;

    public required Template PairPrefab { get; set; }

    /// <summary>What a pair takes at its own size.</summary>
    public required Vector2 PairSize { get; set; }
    public required Vector2 Room { get; set; }

    public void Show(IReadOnlyList<(Picture First, Picture Second)> pairs)
    {
        StopTasks();
        // Destroying children changes the collection, so the loop goes over a copy.
        foreach (var old in Node.Children.ToArray())
            old.Destroy();
        Run(LayOut([.. pairs]));
    }

    private IEnumerator<Step> LayOut((Picture First, Picture Second)[] pairs)
    {
        // MaxBy keeps the first of equals, here the fewest rows, so no row stays empty. It needs
        // at least one pair.
        var rows = Enumerable.Range(1, pairs.Length).MaxBy(rows => GetScale(pairs.Length, rows));
        var (scale, row) = (GetScale(pairs.Length, rows), 0);
        foreach (var chunk in pairs.Chunk(GetColumns(pairs.Length, rows)))
        {
            for (var column = 0; column < chunk.Length; column++)
            {
                var pair = PairPrefab.Spawn<MatchingFoundPair>(Node);
                (pair.First.Picture, pair.Second.Picture) = chunk[column];
                // Centres each row by its own length: three pairs stand at -1, 0 and 1, a lone
                // last one at 0.
                var cell = new Vector2(column - (chunk.Length - 1) / 2f, (rows - 1) / 2f - row);
                (pair.Node.LocalPosition, pair.Node.LocalScale) = (new(cell * PairSize * scale, 0), new(scale));
                yield return Step.Seconds(SecondsBetweenPairs);
            }

            row++;
        }
    }

    private float GetScale(int pairs, int rows)
    {
        var share = Room / PairSize / new Vector2(GetColumns(pairs, rows), rows);
        return Math.Min(share.X, share.Y);
    }

    /// <summary>
    /// Rounds up: 7 pairs in 3 rows need (7 + 3 - 1) / 3 = 3 columns.
    /// </summary>
    private static int GetColumns(int pairs, int rows) => (pairs + rows - 1) / rows;
}

/// <summary>Two cards that belong together, face up.</summary>
public sealed class MatchingFoundPair : Component
{
    public required Sprite First { get; set; }
    public required Sprite Second { get; set; }
}
