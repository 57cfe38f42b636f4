using Pelmora.Engine.Interface.Pointers;

namespace Pelmora.Creations.Prototypes.Brushes;

/// <summary>Makes a smooth line of a finger's way, piece by piece, and has it painted.</summary>
public sealed class PaintInputHandler : Component
{
    private readonly List<Vector2> _stroke = [];
    private readonly List<Vector2> _curve = [];
    private bool _pointerDown;
    private bool _startingStroke;
    private bool _endingStroke;

    /// <summary>Into how many straight pieces the way between two points is cut.</summary>
    public int CurveSteps { get; set; } = 8;
    public required PaintCanvas PaintCanvas { get; set; }

    protected override void Update()
    {
        var touches = InputState.Current.Touches;
        for (var i = 0; i < touches.Count; i++)
        {
            var touch = touches[i];
            var isEnd = touch.Phase is TouchPhase.Ended or TouchPhase.Cancelled;
            // A stroke also ends where a finger has slid onto the controls.
            if (PointerRouter.Current.IsOverInterface(touch.Finger) && !(isEnd && _pointerDown))
                continue;
            if (touch.Phase == TouchPhase.Began)
                Begin(touch.Position);
            else if (isEnd)
                End(touch.Position);
            else if (touch.Phase == TouchPhase.Moved && _pointerDown)
                _stroke.Add(touch.Position);
        }

        PaintStroke();
    }

    private void Begin(Vector2 point)
    {
        (_pointerDown, _startingStroke, _endingStroke) = (true, true, false);
        _stroke.Clear();
        // Doubled, since a curve only goes through the points between its first and its last.
        _stroke.AddRange([point, point]);
        PaintCanvas.CurrentBrushContext.StartStroke();
    }

    private void End(Vector2 point)
    {
        (_pointerDown, _endingStroke) = (false, true);
        _stroke.AddRange([point, point]);
        PaintCanvas.CurrentBrushContext.EndStroke(point);
    }

    private void PaintStroke()
    {
        if (_endingStroke && _stroke.Count is 2 or 3)
        {
            PaintCanvas.PaintStroke(_stroke);
            _stroke.Clear();
        }

        if (_stroke.Count < 4)
            return;

        _curve.Clear();
        if (_startingStroke)
            _curve.Add(_stroke[0]);
        _startingStroke = false;
        for (var i = 0; i + 3 < _stroke.Count; i++)
        {
            var (x, y) = CatmullRomSpline.InitCentripetalCR(_stroke[i], _stroke[i + 1], _stroke[i + 2], _stroke[i + 3]);
            for (var step = 0; step <= CurveSteps; step++)
                _curve.Add(new(x.Eval((float)step / CurveSteps), y.Eval((float)step / CurveSteps)));
        }

        if (_endingStroke)
            _curve.Add(_stroke[^1]);
        PaintCanvas.PaintStroke(_curve);
        _stroke.RemoveRange(0, _endingStroke ? _stroke.Count : _stroke.Count - 3);
    }
}
