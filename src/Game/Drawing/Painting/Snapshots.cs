namespace Pelmora.Drawing.Painting;

/// <summary>The picture as it was after one of its strokes.</summary>
public sealed record Snapshot(int StrokeIndex, RenderTarget Texture, Texture? GlitterMask);

/// <summary>A few earlier states of a picture, so that going back does not mean to draw all of it again.</summary>
public sealed class Snapshots
{
    private const int MaxSnapshots = 5;

    /// <summary>The latest stored comes last, whatever its stroke.</summary>
    private readonly List<Snapshot> _snapshots = [];

    public int Count => _snapshots.Count;

    public void SaveSnapshot(RenderTarget picture, Texture? glitter, int strokeIndex)
    {
        var copy = new RenderTarget(picture.Width, picture.Height, hasDepth: false);
        copy.Copy(picture, new(0, 0, 1, 1));
        ClearSnapshotsForIndex(strokeIndex);
        _snapshots.Add(new(strokeIndex, copy, glitter));
        if (_snapshots is [var oldest, ..] && Count > MaxSnapshots)
            Remove(snapshot => snapshot == oldest);
    }

    /// <summary>The last state that is not after this stroke.</summary>
    public Snapshot? GetNearestSnapshot(int strokeIndex) =>
        _snapshots.Where(snapshot => snapshot.StrokeIndex <= strokeIndex).MaxBy(snapshot => snapshot.StrokeIndex);

    public void ClearSnapshotsLaterThan(int strokeIndex) => Remove(snapshot => snapshot.StrokeIndex > strokeIndex);
    public void ClearSnapshotsForIndex(int strokeIndex) => Remove(snapshot => snapshot.StrokeIndex == strokeIndex);
    public void ClearAll() => Remove(_ => true);

    /// <summary>The place after the last stored state that is before this stroke.</summary>
    public int CalcInsertionIndex(int strokeIndex) =>
        _snapshots.FindLastIndex(snapshot => snapshot.StrokeIndex < strokeIndex) + 1;

    private void Remove(Predicate<Snapshot> goes)
    {
        _snapshots.FindAll(goes).ForEach(snapshot => snapshot.Texture.Release());
        _snapshots.RemoveAll(goes);
    }
}
