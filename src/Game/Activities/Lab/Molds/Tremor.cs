namespace Pelmora.Activities.Lab.Molds;

/// <summary>Short moves that end where they began: wild at first, then two that calm down.</summary>
public sealed class Tremor(bool alongX, bool alongY)
{
    private static Chance Chance => App.Current.Get<Chance>();

    /// <summary>Offsets up to 1, and how long each takes, as a share of a step.</summary>
    public IEnumerable<(Vector2 Offset, float Share)> Steps(int count)
    {
        var (there, back) = (Draw(0.5f, 1), Draw(-1, -0.5f));
        if (count <= 2)
        {
            var share = count == 2 ? 1 : 0.5f;
            return [(there / 2, share), (Vector2.Zero, share)];
        }

        if (count == 3)
            return [(there, 1), (back / 2, 1), (Vector2.Zero, 1)];
        var wild = Enumerable.Range(0, count - 3).Select(i => (Wild(i), 1f));
        return [.. wild, .. count % 2 == 1
            ? new[] { (there / 2, 1f), (back / 2, 1f) }
            : [(back / 2, 1f), (there / 2, 1f)], (Vector2.Zero, 1f)];
    }

    private Vector2 Wild(int step)
    {
        var side = Chance.Value < 0.5f ? -1 : 1;
        return step % 2 == 0 ? Draw(side * 0.5f, 1) : Draw(-side * 0.5f, -1);
    }

    private Vector2 Draw(float from, float to) =>
        new(alongX ? Chance.Range(Math.Min(from, to), Math.Max(from, to)) : 0,
            alongY ? Chance.Range(Math.Min(from, to), Math.Max(from, to)) : 0);
}
