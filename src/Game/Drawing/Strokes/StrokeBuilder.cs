namespace Pelmora.Drawing.Strokes;

/// <summary>
/// Makes a smooth line of the places where a finger was seen. The line is handed out piece by piece while it grows, and
/// comes out the same however many points arrive at a time.
/// </summary>
public sealed class StrokeBuilder
{
    private const int CurveSteps = 8;

    private readonly List<Vector2> _segmentInputPoints = [];
    private readonly List<Vector2> _strokeInputPoints = [];
    private readonly List<Vector2> _probablePoints = [];
    private bool _startingStroke;
    private bool _endingStroke;

    public bool StrokeActive { get; private set; }

    /// <summary>The end is known, and everything up to it was handed out.</summary>
    public bool StrokeNeedsFinalizing => StrokeActive && _endingStroke && _segmentInputPoints.Count == 0;

    /// <summary>Where the finger was seen last.</summary>
    public Vector2 LastPoint => _strokeInputPoints[^1];

    /// <summary>All points of the stroke as they came in.</summary>
    public IReadOnlyList<Vector2> GetStrokeInputPoints() => _strokeInputPoints;

    public void StartStroke(Vector2 point)
    {
        (_startingStroke, _endingStroke, StrokeActive) = (true, false, true);
        _segmentInputPoints.Clear();
        _strokeInputPoints.Clear();
        // A curve needs a neighbour on each side, so both ends count twice.
        _segmentInputPoints.Add(point);
        _segmentInputPoints.Add(point);
        _strokeInputPoints.Add(point);
    }

    public void AddToStroke(Vector2 point)
    {
        if (!StrokeActive || _endingStroke)
            return;
        _segmentInputPoints.Add(point);
        _strokeInputPoints.Add(point);
    }

    public void EndingStroke(Vector2 point)
    {
        if (!StrokeActive || _endingStroke)
            return;
        _endingStroke = true;
        _segmentInputPoints.Add(point);
        _segmentInputPoints.Add(point);
        _strokeInputPoints.Add(point);
    }

    public void FinalizeStroke() => StrokeActive = false;

    /// <summary>Adds what has become certain of the line since the last call.</summary>
    public void GetAvailableStrokePoints(List<Vector2> line)
    {
        var points = _segmentInputPoints;
        if (points.Count < 4)
        {
            if (!_endingStroke)
                return;
            line.AddRange(points);
            points.Clear();
            return;
        }

        if (_startingStroke)
            line.Add(points[0]);
        _startingStroke = false;
        AddCurve(points, line);
        if (_endingStroke)
        {
            line.Add(points[^1]);
            points.Clear();
        }
        else
        {
            points.RemoveRange(0, points.Count - 3);
        }
    }

    /// <summary>Adds the way from there to the finger, as it would be if the finger were lifted now.</summary>
    public void GetProbableStrokePoints(List<Vector2> line)
    {
        _probablePoints.Clear();
        _probablePoints.AddRange(_segmentInputPoints);
        while (_probablePoints.Count < 4)
            _probablePoints.Add(_probablePoints[^1]);
        AddCurve(_probablePoints, line);
    }

    private static void AddCurve(List<Vector2> points, List<Vector2> line)
    {
        for (var i = 0; i + 3 < points.Count; i++)
        {
            var (x, y) = CatmullRomSpline.InitCentripetalCR(points[i], points[i + 1], points[i + 2], points[i + 3]);
            for (var step = 0; step <= CurveSteps; step++)
                line.Add(new(x.Eval(step / (float)CurveSteps), y.Eval(step / (float)CurveSteps)));
        }
    }
}
