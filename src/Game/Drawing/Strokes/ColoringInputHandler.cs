namespace Pelmora.Drawing.Strokes;

/// <summary>Leads a finger on the page to whoever draws with it.</summary>
public sealed class ColoringInputHandler : Component, ISurfaceInputHandler
{
    private Vector2 _prevStrokeInput;
    private bool _inputActive = true;

    /// <summary>In pixels of the screen; smaller moves add up until they count.</summary>
    public float StrokeMoveThreshold { get; set; } = 1;

    public IStrokeHandler? StrokeHandler { get; set; }
    public ISurfaceManager? Surface { get; set; }

    /// <summary>A stroke that is under way when input is switched off ends where it is.</summary>
    public void EnableColoringInput(bool isActive)
    {
        if (StrokeHandler is { StrokeStarted: true })
            OnUp(_prevStrokeInput);
        _inputActive = isActive;
    }

    public void OnDown(Vector2 position)
    {
        Log.Message("Coloring Input OnDown");
        if (!_inputActive || Surface == null)
            return;
        var point = Surface.ConvertScreenPointToSurfacePoint(position);
        if (!Surface.IsPointInsideSurface(point) || !Surface.IsPointValid(point))
            return;
        StrokeHandler?.StartStroke(point);
        _prevStrokeInput = position;
    }

    public void OnUpdate(Vector2 position)
    {
        if (!_inputActive || Surface == null || Vector2.Distance(_prevStrokeInput, position) < StrokeMoveThreshold)
            return;
        StrokeHandler?.AddToStroke(Surface.ConvertScreenPointToSurfacePoint(position));
        _prevStrokeInput = position;
    }

    public void OnUp(Vector2 position)
    {
        if (_inputActive && Surface != null)
            StrokeHandler?.EndingStroke(Surface.ConvertScreenPointToSurfacePoint(position));
    }

    public void OnPinchStart(Vector2 first, Vector2 second)
    {
        if (_inputActive && StrokeHandler is { StrokeStarted: true })
            StrokeHandler.CancelStroke();
    }

    public void OnPinchUpdate(Vector2 first, Vector2 second) { }
    public void OnPinchEnd(Vector2 first, Vector2 second) { }
    public void OnDragStart(Vector2 position) { }
    public void OnDragUpdate(Vector2 position, Vector2 delta) { }
    public void OnDragEnd(Vector2 position) { }
}
