namespace Pelmora.Drawing.Strokes;

/// <summary>Leads a finger on the page to whoever draws with it.</summary>
public sealed class ColoringInputHandler : Component, ISurfaceInputHandler
{
    private Vector2 _prevStrokeInput;
    private bool _inputActive = true;
    private Vector2? _lastPoint;

    /// <summary>
    /// Where on the screen a finger is that came down beside the page, or before it was there. Its line begins when it is on it.
    /// </summary>
    private Vector2? _beside;

    /// <summary>When the last finger went.</summary>
    private double _upTime;

    /// <summary>In pixels of the screen; smaller moves add up until they count.</summary>
    public float StrokeMoveThreshold { get; set; } = 1;

    /// <summary>
    /// In units of the page: a quick finger is filled in with points this far apart. 0 hands on only those that were seen.
    /// </summary>
    public float LongestStep { get; set; }

    public IStrokeHandler? StrokeHandler { get; set; }
    public ISurfaceManager? Surface { get; set; }

    /// <summary>A stroke that is under way when input is switched off ends where it is.</summary>
    public void EnableColoringInput(bool isActive)
    {
        if (StrokeHandler is { StrokeStarted: true })
            OnUp(_prevStrokeInput);
        _inputActive = isActive;
        // A finger that was there before the page draws as soon as it moves, but not with a tool that another has just tapped.
        var input = InputState.Current;
        _beside = input.Touches.All(touch => touch.IsDown) ? input.Find(Managers.InputManager.ActiveTouchId)?.Position : null;
    }

    public void OnDown(Vector2 position)
    {
        Log.Message("Coloring Input OnDown");
        _beside = null;
        if (!_inputActive || Surface == null)
            return;
        var point = Surface.ConvertScreenPointToSurfacePoint(position);
        if (Surface.IsPointInsideSurface(point))
            Begin(position, point);
        else
            _beside = position;
    }

    public void OnUpdate(Vector2 position)
    {
        if (!_inputActive || Surface == null)
            return;
        if (_beside is { } beside && Vector2.Distance(position, beside) > Managers.InputManager.DragDeltaThreshold)
            ComeIn(position, beside);
        if (Vector2.Distance(_prevStrokeInput, position) < StrokeMoveThreshold)
            return;
        StrokeHandler?.AddToStroke(FillWayTo(Surface.ConvertScreenPointToSurfacePoint(position)));
        _prevStrokeInput = position;
    }

    public void OnUp(Vector2 position)
    {
        if (_inputActive && Surface != null)
            StrokeHandler?.EndingStroke(FillWayTo(Surface.ConvertScreenPointToSurfacePoint(position)));
        (_lastPoint, _beside, _upTime) = (null, null, Clock.Seconds);
    }

    public void OnPinchStart(Vector2 first, Vector2 second)
    {
        (_lastPoint, _beside) = (null, null);
        // A pinch takes away the finger that draws. One that went before has left a whole line, of which the end is still being
        // painted.
        if (_inputActive && StrokeHandler is { StrokeStarted: true } && _upTime == Clock.Seconds)
            StrokeHandler.CancelStroke();
    }

    public void OnPinchUpdate(Vector2 first, Vector2 second) { }
    public void OnPinchEnd(Vector2 first, Vector2 second) { }
    public void OnDragStart(Vector2 position) { }
    public void OnDragUpdate(Vector2 position, Vector2 delta) { }
    public void OnDragEnd(Vector2 position) { }

    private void Begin(Vector2 position, Vector2 point)
    {
        if (!Surface!.IsPointValid(point))
            return;
        StrokeHandler?.StartStroke(point);
        (_prevStrokeInput, _lastPoint) = (position, point);
    }

    private void ComeIn(Vector2 position, Vector2 beside)
    {
        if (!IsOnPage(position))
        {
            _beside = position;
            return;
        }

        // A quick finger is far inside when it is seen there first.
        for (var halving = 0; halving < 10; halving++)
        {
            var middle = (beside + position) / 2;
            (beside, position) = IsOnPage(middle) ? (beside, middle) : (middle, position);
        }

        _beside = null;
        Begin(position, Surface!.ConvertScreenPointToSurfacePoint(position));

        bool IsOnPage(Vector2 screen) => Surface!.IsPointInsideSurface(Surface.ConvertScreenPointToSurfacePoint(screen));
    }

    /// <summary>Hands on what lies between the last point and this one, and gives this one back.</summary>
    private Vector2 FillWayTo(Vector2 point)
    {
        if (LongestStep <= 0 || _lastPoint is not { } last)
            return point;
        var steps = MathF.Ceiling(Vector2.Distance(last, point) / LongestStep);
        for (var step = 1; step < steps; step++)
            StrokeHandler?.AddToStroke(Vector2.Lerp(last, point, step / steps));
        _lastPoint = point;
        return point;
    }
}
