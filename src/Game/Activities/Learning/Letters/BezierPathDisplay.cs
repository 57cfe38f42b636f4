/*
 * Draws a chain of cubic curves as one line with optional caps, either whole or growing from its
 * first point. At rest, Update rebuilds the path each time, so the stroke follows its control
 * nodes; while it grows, Update leaves the path as AnimatePath built it. Update then calls Grow
 * until the time of growing and holding is over, and after that Rewind for a loop, or else
 * StopAnimatePath, which raises OnComplete. Line and caps are made on first use, and ShowLine
 * switches them together.
 */
namespace Pelmora.Activities.Learning.Letters;

public delegate void PathAnimateCompleteDelegate(BezierPathDisplay display);

/// <summary>One stroke of a letter's guide: a line that grows as if a pen drew it, stays for a moment, and vanishes.</summary>
public sealed class BezierPathDisplay : Component
{
    private const int ControlPoints = 4;
    /// <summary>
    /// A growing line stays hidden until it has more points than this, and a path with no more than
    /// these appears whole.
    /// </summary>
    private const int MinAnimatePoints = 3;

    private readonly BezierPath _path = new();
    private readonly List<Vector3> _controlPoints = [];
    private readonly List<Vector3> _animatePoints = [];
    private Line? _line;
    private Sprite? _startCap;
    private Sprite? _endCap;
    private bool _animating;
    private float _animateTime = 1;
    private double _animateStartTime;
    private double _animateLastPointTime;
    private int _animatePointsCount = MinAnimatePoints;

    /// <summary>It is seen while it does not grow.</summary>
    public bool ShowOnStart { get; set; }

    /// <summary>Points for each curve.</summary>
    public int PathSegments { get; set; } = 10;

    /// <summary>From 0, which takes twice the time of the style, to 2, which takes none.</summary>
    public float AnimateTimeScale { get; set; } = 1;
    public BezierPathDisplayStyle Style { get; set; } = new();
    public IReadOnlyList<BezierPathGroup> PathGrps { get; set; } = [];

    public event PathAnimateCompleteDelegate? OnComplete;

    /// <summary>In the space of its node.</summary>
    public IReadOnlyList<Vector3> PathPoints => _path.PathPoints;

    public void AnimatePath()
    {
        if (_animating)
            return;
        UpdatePath();
        _animating = true;
        // The factor is 2 minus the scale, and the result is held to 2 seconds: a style time of
        // 1.5 gives 0.75 at scale 1.5, and 2 instead of 3 at scale 0.
        _animateTime = Math.Clamp(Style.AnimateTime * (2 - AnimateTimeScale), 0, 2);
        _animatePoints.Clear();
        ClearLine();
        Rewind();
    }

    /// <summary>Tells of its end even when it has not begun.</summary>
    public void StopAnimatePath()
    {
        _animating = false;
        ShowLine(ShowOnStart);
        // Empties the line for now; if it is shown, the next Update fills it with the whole path
        // again.
        ClearLine();
        // Comes last, when _animating is already false, so that a handler can start the animation
        // again.
        OnComplete?.Invoke(this);
    }

    public void UpdatePath()
    {
        if (PathGrps.Count == 0)
            return;
        _path.DeletePath();
        for (var i = 0; i < PathGrps.Count; i++)
            AddCurve(PathGrps[i].Points);
        UpdateLine(PathPoints, Style.LineWidth, Style.LineColor);
    }

    public void ShowLine(bool isShown)
    {
        _line?.Enabled = isShown;
        _startCap?.Enabled = isShown;
        _endCap?.Enabled = isShown;
    }

    public void ClearLine() => _line?.Points = [];

    protected override void OnStart()
    {
        // AnimatePath may have been called before the start, and its run must not be disturbed.
        if (_animating)
            return;
        UpdatePath();
        if (Style.AnimateOnStart)
            AnimatePath();
        else
            ShowLine(ShowOnStart);
    }

    protected override void Update()
    {
        if (!_animating)
            UpdatePath();
        else if (Clock.Seconds - _animateStartTime <= _animateTime + Style.AnimateHoldTime)
            Grow();
        else if (Style.AnimateLoop)
            Rewind();
        else
            StopAnimatePath();
    }

    private void AddCurve(IReadOnlyList<Node> points)
    {
        _controlPoints.Clear();
        for (var i = 0; i < points.Count; i++)
        {
            if (points[i].Exists())
                _controlPoints.Add(points[i].LocalPosition);
        }

        // Nodes that are gone were left out above, so a group of four that has lost one is
        // skipped, as is one of five, while the other groups are still drawn.
        if (_controlPoints.Count != ControlPoints)
        {
            Log.Message($"Not enough points for path! Need {ControlPoints} points!");
            return;
        }

        _path.PointCount = PathSegments;
        _path.CreateCurve(_controlPoints);
    }

    private void Rewind()
    {
        _animateStartTime = _animateLastPointTime = Clock.Seconds;
        _animatePointsCount = MinAnimatePoints;
        ShowLine(false);
    }

    private void Grow()
    {
        var (points, count) = (PathPoints, _animatePointsCount);
        // The hold shows the whole stroke, and so does a growth that has no time or too few points.
        if (count >= points.Count || _animateTime <= 0)
        {
            // Shown before it is updated, because UpdateLine writes points only to an enabled
            // line.
            ShowLine(true);
            UpdateLine(points, Style.LineWidth, Style.LineColor);
            return;
        }

        // Another point has been reached: copy the path up to it and time its piece from now.
        if (count != _animatePoints.Count)
        {
            _animatePoints.Clear();
            for (var i = 0; i < count; i++)
                _animatePoints.Add(points[i]);
            _animateLastPointTime = Clock.Seconds;
        }

        if (count > MinAnimatePoints)
            ShowLine(true);
        var way = (float)(Clock.Seconds - _animateLastPointTime) / (_animateTime / points.Count);
        // Only the tip moves, from the last point but one to the last, over the time of one piece.
        // The lower bound keeps it off the very start of that piece.
        _animatePoints[^1] = Vector3.Lerp(points[count - 2], points[count - 1], Math.Clamp(way, 0.01f, 1));
        UpdateLine(_animatePoints, Style.LineWidth, Style.LineColor);
        var share = (float)(Clock.Seconds - _animateStartTime) / _animateTime;
        // With 10 points in 1 second, 0.52 seconds give 5 points and 0.96 give all 10. Clamp would
        // throw with fewer than 3 points, but the return above has dealt with those.
        _animatePointsCount = Math.Clamp((int)MathF.Round(share * points.Count), MinAnimatePoints, points.Count);
    }

    private void UpdateLine(IReadOnlyList<Vector3> points, float width, Color color)
    {
        // Material, picture, tiling and order are taken from the style only here, when the line is
        // made; width and colour follow it on later calls.
        _line ??= new Node("PathLine", Node).Add(new Line
        {
            Materials = Style.LineMaterial is { } material ? [material] : [],
            Picture = Style.LineMaterial?.GetTexture("_MainTex") is { } texture ? Picture.Of(texture) : null,
            IsTiled = Style.LineTextureMode == LineTextureMode.Tile,
            Order = Style.LineSortingOrder,
            HasRoundEnds = Style.LineCapVertices > 0,
            IsFlat = true,
        });
        if (_line.Enabled)
            (_line.Points, _line.Width, _line.Color) = (points, width, color);
        UpdateEndPoints(points);
    }

    private void UpdateEndPoints(IReadOnlyList<Vector3> points)
    {
        if (points.Count < 2)
            return;
        // Each cap gets its neighbour as the point before, so both face outward, away from the
        // stroke.
        if (Style.StartCap != null)
            UpdateEndPoint(_startCap ??= MakeCap("PathStartCap", Style.StartCap), points[0], points[1]);
        if (Style.EndCap != null)
            UpdateEndPoint(_endCap ??= MakeCap("PathEndCap", Style.EndCap), points[^1], points[^2]);
    }

    private Sprite MakeCap(string name, Texture texture) =>
        new Node(name, Node).Add(new Sprite { Picture = Picture.Of(texture) });

    private void UpdateEndPoint(Sprite cap, Vector3 end, Vector3 before)
    {
        if (!cap.Enabled)
            return;
        (cap.Node.LocalPosition, cap.Node.LocalScale, cap.Order) = (end, new(Style.CapScale), Style.CapSortingOrder);
        // Every curve has its first point twice, and between those two there is no direction.
        if (Vector3.DistanceSquared(end, before) < 0.0001f)
            return;
        var rotation = GetEndPointRotation(end, before);
        var isUnderWay = _animating && _animatePointsCount > MinAnimatePoints + 1
            && _animatePointsCount < _animatePoints.Count - 1;
        cap.Node.LocalRotation = isUnderWay
            ? Quaternion.Slerp(cap.Node.LocalRotation, rotation, Clock.DeltaSeconds * Style.AnimateEndCapRotationEase)
            : rotation;
    }

    /// <summary>
    /// The angle about z of the way from the neighbour to the end: to the right is 0 degrees and
    /// straight up is 90, and the style's offset is added.
    /// </summary>
    private Quaternion GetEndPointRotation(Vector3 end, Vector3 before) =>
        Angles.Turn(0, 0, float.RadiansToDegrees(MathF.Atan2(end.Y - before.Y, end.X - before.X)) + Style.CapRotationOffset);
}
