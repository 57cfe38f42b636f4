namespace Pelmora.Coloring.Tracing;

/// <summary>
/// Shows where the lines of a step begin, and lets a pen draw them first. Both keep their size however near the page is.
/// </summary>
public sealed class TracingCues : Component
{
    private const float WaitingSize = 0.55f;
    private const float DotRoom = 110;
    private const float PenEase = 0.2f;

    private readonly List<(SplineController Line, Node Dot)> _starts = [];
    private TracingStep? _step;
    private SplineController? _traced;
    private SurfaceManager? _canvas;

    public required Template StartDot { get; set; }

    /// <summary>Its tip is at its place.</summary>
    public required CanvasGroup Pen { get; set; }
    public required PenTrail Trail { get; set; }

    public int LinesLeft => _starts.Count;

    public void Show(TracingStep step, SurfaceManager canvas)
    {
        Clear();
        (_step, _canvas) = (step.IsFinish ? null : step, canvas);
        foreach (var line in _step?.Splines ?? [])
            _starts.Add((line, StartDot.Spawn(Node)));
    }

    /// <summary>A line was drawn from this place of the screen.</summary>
    public void TakeNearest(Vector2 screen)
    {
        if (_starts.Count == 0)
            return;
        var nearest = _starts.MinBy(start => Vector2.Distance(OnScreen(start.Line.Start), screen));
        _starts.Remove(nearest);
        nearest.Dot.Destroy();
    }

    public void Clear()
    {
        _starts.ForEach(start => start.Dot.Destroy());
        _starts.Clear();
    }

    protected override void LateUpdate()
    {
        for (var i = 0; i < _starts.Count; i++)
        {
            var (line, dot) = _starts[i];
            dot.IsSwitchedOn = line.Renderer.To > line.Renderer.From && (i == 0 || IsClearOfFirst(line));
            dot.UseBox().Place = OnScreen(line.Start);
            dot.LocalScale = new(i == 0 && !Trail.IsDrawing ? 1 : WaitingSize);
        }

        MovePen(_step?.Traced);
    }

    private bool IsClearOfFirst(SplineController line) =>
        Vector2.Distance(OnScreen(line.Start), OnScreen(_starts[0].Line.Start)) > DotRoom;

    private void MovePen(SplineController? traced)
    {
        if (traced != null && traced != _traced && !Trail.IsDrawing)
            Managers.SoundManager.PlaySound("Tracing_Guide");
        _traced = traced;
        // The child's own pen comes first.
        Pen.Alpha = float.Lerp(Pen.Alpha, traced == null || Trail.IsDrawing ? 0 : 1, PenEase);
        if (traced == null)
            return;
        var tip = traced.Tracer.Node.Position;
        Pen.Node.UseBox().Place = OnScreen(tip);
        // On a page that is seen from near, the line runs on beside the board.
        if (_canvas?.Shows(tip) == false)
            Pen.Alpha = 0;
    }

    private Vector2 OnScreen(Vector3 world) =>
        _canvas?.MainCamera.WorldToScreen(world) is { } screen ? new(screen.X, screen.Y) : default;
}
