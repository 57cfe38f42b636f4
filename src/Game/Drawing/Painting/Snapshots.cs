namespace Pelmora.Drawing.Painting;

/// <summary>The picture as it was after one of its strokes.</summary>
public sealed record Snapshot(int StrokeIndex, Texture Texture, Texture? GlitterMask);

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
        PurgeOldest();
    }

    /// <summary>The last state that is not after this stroke.</summary>
    public Snapshot? GetNearestSnapshot(int strokeIndex) =>
        _snapshots.Where(snapshot => snapshot.StrokeIndex <= strokeIndex).MaxBy(snapshot => snapshot.StrokeIndex);

    public void ClearSnapshotsLaterThan(int strokeIndex) => _snapshots.RemoveAll(snapshot => snapshot.StrokeIndex > strokeIndex);
    public void ClearSnapshotsForIndex(int strokeIndex) => _snapshots.RemoveAll(snapshot => snapshot.StrokeIndex == strokeIndex);
    public void ClearAll() => _snapshots.Clear();

    /// <summary>The place after the last stored state that is before this stroke.</summary>
    public int CalcInsertionIndex(int strokeIndex) => _snapshots.FindLastIndex(snapshot => snapshot.StrokeIndex < strokeIndex) + 1;

    private void PurgeOldest() => _snapshots.RemoveRange(0, Math.Max(_snapshots.Count - MaxSnapshots, 0));
}
