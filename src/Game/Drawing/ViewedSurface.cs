using Pelmora.Engine.Platform;

namespace Pelmora.Drawing;

/// <summary>
/// What all canvases share, whatever is drawn on them: the view that two fingers move, the way of fingers, and being saved.
/// </summary>
public abstract partial class ViewedSurface : Component
{
    private bool _ready;

    /// <summary>The size of the page, in its own units.</summary>
    public float SurfaceBaseWidth { get; set; } = 800;
    public float SurfaceBaseHeight { get; set; } = 600;

    /// <summary>What can be drawn on, in the middle of the page, where that is round. 0 is for the whole page.</summary>
    public Vector2 Oval { get; set; }

    /// <summary>It is initialised, and not yet cleaned up.</summary>
    public bool IsReady => _ready;

    public UndoManager UndoManager { get; } = new();
    public bool UndoAvailable => UndoManager.UndoAvailable;
    public bool RedoAvailable => UndoManager.RedoAvailable;

    /// <summary>There is something on the page that was not there at first, or a finger is just making it.</summary>
    public bool HasWork => UndoManager.IsAnyDone || IsAtWork;

    public Vector2 Size => new(SurfaceBaseWidth, SurfaceBaseHeight);

    public float GetBaseAspectRatio() => SurfaceBaseHeight > 0 ? SurfaceBaseWidth / SurfaceBaseHeight : 1;

    /// <summary>From now on the layers of the canvas hear of fingers.</summary>
    protected void Open(IEnumerable<ISurfaceInputHandler?> handlers)
    {
        ActivateInputs(handlers);
        Listen(Lifecycle.Current.Closing, SaveBeforeTheEnd);
        _ready = true;
    }

    protected void Close()
    {
        _ready = false;
        Managers.InputManager.SetMultiTouchActive(false);
        StopListening();
    }

    protected override void Update()
    {
        if (!_ready)
            return;
        // The next finger may be the first of two again.
        if (Managers.InputManager is { MultiActive: false, Pointers.Count: 0 } input)
            input.SetMultiTouchActive(PinchAllowed);
        KeepDrawing();
    }
}
