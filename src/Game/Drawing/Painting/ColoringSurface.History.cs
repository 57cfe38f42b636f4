namespace Pelmora.Drawing.Painting;

// All strokes of the picture, and the way back and forth between them.
public sealed partial class ColoringSurface
{
    /// <summary>The brush that rubs out.</summary>
    [NamesEntry<BrushesData>(nameof(BrushesData.Brushes))] public const string EraserId = "13";

    private const int StrokesPerSnapshot = 3;

    /// <summary>Enough to open a full page in about a second, and few enough to keep the loading screen moving.</summary>
    private const float StrokesPerStep = 20;

    /// <summary>Takes as long as a stroke of its own.</summary>
    private const float PointsPerStroke = 80;

    private readonly BrushContext _redrawingBrush = new();
    private readonly Snapshots _snapshots = new();
    private List<StrokeData> _strokeDataList = [];
    private int _currStrokeIndex = -1;
    private bool _redrawing;

    public void RestoreToStroke(int strokeIndex, bool force = false)
    {
        CancelStroke();
        if (strokeIndex == _currStrokeIndex && !force)
            return;

        if (strokeIndex > _currStrokeIndex)
        {
            RedrawStrokes(_currStrokeIndex + 1, strokeIndex, recreateSnapshots: true);
        }
        else
        {
            var snapshot = _snapshots.GetNearestSnapshot(strokeIndex);
            GlitterMask?.Clear();
            _layers.Clear(ClearColor);
            if (snapshot != null)
            {
                _layers.Show(snapshot.Texture);
                GlitterMask?.SetMask(snapshot.GlitterMask);
            }

            RedrawStrokes(snapshot?.StrokeIndex + 1 ?? 0, strokeIndex, recreateSnapshots: snapshot == null);
        }

        _currStrokeIndex = strokeIndex;
    }

    /// <summary>Takes a new page.</summary>
    public void RefreshColoringPage()
    {
        Log.Message("Clearing Coloring Canvas.");
        Clear();
        GlitterMask?.Clear();
        _strokeDataList.Clear();
        _currStrokeIndex = -1;
        _snapshots.ClearAll();
    }

    /// <summary>
    /// Writes down the strokes that are to be seen, with the one under way. Whoever begins with the eraser leaves an empty sheet.
    /// </summary>
    public IEnumerator<Step> Serialize(ColoringSaveData artwork)
    {
        FinishStroke();
        artwork.Strokes = [.. _strokeDataList.Take(_currStrokeIndex + 1).SkipWhile(stroke => stroke.ToolId == EraserId)];
        yield return Step.NextFrame;
    }

    /// <summary>Draws all strokes of a saved drawing again, in their order, a handful in each step.</summary>
    public IEnumerator<Step> Deserialize(ColoringSaveData artwork)
    {
        _redrawing = true;
        _strokeDataList = artwork.Strokes;
        _currStrokeIndex = _strokeDataList.Count - 1;
        _snapshots.ClearAll();
        Clear();
        GlitterMask?.Clear();
        yield return Step.EndOfFrame;

        var drawn = 0f;
        foreach (var stroke in _strokeDataList)
        {
            RedrawStroke(stroke);
            drawn += 1 + stroke.StrokePoints.Count / PointsPerStroke;
            if (drawn < StrokesPerStep)
                continue;
            drawn = 0;
            yield return Step.EndOfFrame;
        }

        if (_currStrokeIndex >= 0)
            TakeSnapshot(_currStrokeIndex);
        _redrawing = false;
    }

    private void SaveStroke()
    {
        var undone = _currStrokeIndex + 1;
        _strokeDataList.RemoveRange(undone, _strokeDataList.Count - undone);
        _snapshots.ClearSnapshotsLaterThan(_currStrokeIndex);
        _strokeDataList.Add(CurrentBrushContext.PlaceholderStrokeData.WithPoints(_strokeBuilder.GetStrokeInputPoints()));
        _currStrokeIndex = undone;
        Signal.Send(SignalType.ColoringStrokeSaved);
        Manager.UndoManager.AddUndoItem(new UndoStroke(this, _currStrokeIndex, Manager.Effects?.TakeRubbedOut()));
        if (_currStrokeIndex % StrokesPerSnapshot == 0 || _snapshots.Count == 0)
            TakeSnapshot(_currStrokeIndex);
    }

    private void RedrawStrokes(int start, int end, bool recreateSnapshots)
    {
        for (var i = start; i <= end && i < _strokeDataList.Count; i++)
        {
            RedrawStroke(_strokeDataList[i]);
            if (recreateSnapshots && i % StrokesPerSnapshot == 0)
                TakeSnapshot(i);
        }
    }

    private void RedrawStroke(StrokeData stroke)
    {
        var points = stroke.StrokePoints;
        if (points.Count == 0)
            return;
        TakeUp(stroke);
        Start(_redrawingBrush, points[0]);
        for (var i = 1; i < points.Count - 1; i++)
            _strokeBuilder.AddToStroke(points[i]);
        _dabs.Clear();
        LayAvailable(_redrawingBrush);
        End(_redrawingBrush, points[^1]);
        LayAvailable(_redrawingBrush);
        Paint(_redrawingBrush);
        Complete(_redrawingBrush, isRedrawn: true);
    }

    /// <summary>Takes the tool of a stroke as it comes from the box, so that nothing of another stroke clings to it.</summary>
    private void TakeUp(StrokeData stroke)
    {
        // A brush that is gone leaves its strokes to the one before.
        if (FindBrush(stroke.ToolId) is { } brush)
            _redrawingBrush.SetTool(brush);
        _redrawingBrush.SetScale(stroke.ScaleModifier);
        _redrawingBrush.SetColor(stroke.StrokeColor);
        if (Manager.Tracing != null)
            _redrawingBrush.SetSize(stroke.StrokeSize);
        if (stroke.PatternId.Length > 0
            && Managers.Inventory.GetItem<PatternItem>(InvType.Pattern, stroke.PatternId) is { } pattern)
            SetPattern(_redrawingBrush, pattern);
        if (stroke.StampId.Length > 0 && Managers.Inventory.GetItem<StampItem>(InvType.Stamp, stroke.StampId) is { } stamp)
            _redrawingBrush.SetStamp(stamp);
    }

    private void TakeSnapshot(int strokeIndex) =>
        _snapshots.SaveSnapshot(_layers.Picture, GlitterMask?.GetSnapshot(), strokeIndex);
}
