namespace Pelmora.Drawing;

// Fingers on the canvas. Every layer hears of them, and the one that is active acts.
public abstract partial class ViewedSurface : IDownListener, IUpListener, IUpdateListener, IDragListener
{
    private double _pointerDownTime;
    private Vector2 _previousPosition;

    /// <summary>A second finger that comes later than this begins a stroke of its own.</summary>
    public float PinchStartTimeThreshold { get; set; } = 0.25f;

    protected ISurfaceInputHandler[] Handlers { get; private set; } = [];

    /// <summary>No finger reaches the canvas any more.</summary>
    public void DeactivateInputs()
    {
        var input = Managers.InputManager;
        StopListening(input.Downs, OnDown);
        StopListening(input.Ups, OnUp);
        StopListening(input.Updates, OnUpdate);
        StopListening(input.Pinches, this);
        StopListening(input.Drags, this);
    }

    public Vector2 ConvertScreenPointToSurfacePoint(Vector2 screen) => PointOn(Node, screen);

    /// <summary>A point of the screen in the space of a node that lies on the canvas.</summary>
    public Vector2 PointOn(Node node, Vector2 screen)
    {
        var point = node.ToLocal(MainCamera.ScreenToWorld(new(screen, 0)));
        return new(point.X, point.Y);
    }

    public bool IsPointInsideSurface(Vector2 point) =>
        Oval == Vector2.Zero ? Node.UseBox().Rect.Contains(point) : (point / Oval).Length() <= 0.5f;

    /// <summary>Ends a stroke as if the finger had been lifted.</summary>
    public void ForceUp() => OnUp(_previousPosition);

    public void OnDown(Vector2 position)
    {
        if (InputState.Current.Pair == null)
            Managers.InputManager.SetMultiTouchActive(PinchAllowed);
        _pointerDownTime = Clock.Seconds;
        _previousPosition = position;
        foreach (var handler in Handlers)
            handler.OnDown(position);
    }

    public void OnUpdate(Vector2 position)
    {
        if (Managers.InputManager is { MultiActive: true } input && Clock.Seconds - _pointerDownTime > PinchStartTimeThreshold)
            input.SetMultiTouchActive(false);
        _previousPosition = position;
        foreach (var handler in Handlers)
            handler.OnUpdate(position);
    }

    public void OnUp(Vector2 position)
    {
        _previousPosition = position;
        foreach (var handler in Handlers)
            handler.OnUp(position);
    }

    public void OnDragStart(Vector2 position)
    {
        foreach (var handler in Handlers)
            handler.OnDragStart(position);
    }

    public void OnDragUpdate(Vector2 position, Vector2 delta)
    {
        foreach (var handler in Handlers)
            handler.OnDragUpdate(position, delta);
    }

    public void OnDragEnd(Vector2 position)
    {
        foreach (var handler in Handlers)
            handler.OnDragEnd(position);
    }

    private void ActivateInputs(IEnumerable<ISurfaceInputHandler?> handlers)
    {
        Handlers = [.. handlers.OfType<ISurfaceInputHandler>()];
        var input = Managers.InputManager;
        Listen(input.Downs, OnDown);
        Listen(input.Ups, OnUp);
        Listen(input.Updates, OnUpdate);
        Listen(input.Drags, this);
        Listen(input.Pinches, this);
    }
}
