namespace Pelmora.Drawing;

/// <summary>
/// A drawing canvas: paint, stickers, line art and wand effects lie on it over one another, and the chosen tool settles which
/// of them a finger means. The screen that hosts it calls <see cref="Initialize"/> when its scene is there and
/// <see cref="CleanUp"/> when it leaves.
/// </summary>
public sealed partial class SurfaceManager : ViewedSurface, ISurfaceManager
{
    /// <summary>From here on, the pixels of the paint would show.</summary>
    private const float CloseUpZoom = 1.6f;

    public required ColoringSurface Coloring { get; set; }
    public StickerSurface? Stickers { get; set; }
    public ColoringPageLinesSurface? Lines { get; set; }
    public EffectSurface? Effects { get; set; }

    /// <summary>Show the layers of paint and stickers.</summary>
    public Node? ColoringCanvas { get; set; }
    public Node? StickerCanvas { get; set; }

    public Camera? CaptureCamera { get; set; }

    /// <summary>Nothing can be drawn here, and the files of the drawings stay as they are, also when one is damaged.</summary>
    public bool OnlyShows { get; set; }

    /// <summary>The picture that the child draws after, step by step.</summary>
    public TracingPage? Tracing { get; private set; }
    public int TracingPenSize => Tracing?.CurrentPenSize ?? 0;

    Camera? ISurfaceManager.CameraCapture => CaptureCamera;
    IColoringSurface? ISurfaceManager.ColoringSurface => Coloring;
    StickerSurface? ISurfaceManager.StickerSurface => Stickers;
    ColoringPageLinesSurface? ISurfaceManager.LineSurface => Lines;
    EffectSurface? ISurfaceManager.EffectSurface => Effects;

    protected override bool IsPinchTaken => Stickers is { SurfaceState: not StickerSurface.State.Rest };

    /// <summary>A sticker in hand has both fingers to itself.</summary>
    protected override IEnumerable<ISurfaceInputHandler> PinchHandlers =>
        Handlers.Where(handler => handler == Stickers == IsPinchTaken);

    private IEnumerable<BaseSurface> Surfaces => new BaseSurface?[] { Coloring, Stickers, Lines, Effects }.OfType<BaseSurface>();

    public void Initialize()
    {
        foreach (var surface in Surfaces)
            surface.Initialize(this);
        Managers.Game.RegisterSurfaceManager(this);
        Node.UseBox().Size = Size;
        FrameCameras();
        Tracing?.Initialize();
        foreach (var surface in Surfaces)
            surface.SurfaceSetup();

        Open(Surfaces.Select(surface => surface.SurfaceInputHandler));
        Listen(App.Current.Get<Screen>().Resized, FitScreen);
        Listen(SignalType.SelectColoringTool, HandleToolChanged);
        Listen(SignalType.RefreshColoringPage, HandleRefreshColoringPage);
        Listen(SignalType.Undo, HandleUndo);
        Listen(SignalType.Redo, HandleRedo);
        Listen(SignalType.PlacedSticker, HandlePlacedSticker);
        Listen(SignalType.TransformStickerStart, HandleTransformStickerStart);
        Listen(SignalType.TransformStickerEnd, HandleTransformStickerEnd);
        Listen(SignalType.DrawSticker, HandleFinalizeSticker);
        Listen(SignalType.RemovedSticker, HandleRemovedSticker);
        Listen(SignalType.UndoItemAdded, NoteChange);
    }

    public void CleanUp()
    {
        Close();
        foreach (var surface in Surfaces)
            surface.Terminate();
        Managers.Game.RemoveSurfaceManager();
    }

    public bool IsPointValid(Vector2 point) => Coloring.IsPointValid(point);

    public FrameTask StartCanvasTask(IEnumerator<Step> task) => Run(task);

    /// <summary>Puts a picture to draw after onto the canvas, before it is initialised.</summary>
    public void SetTracingPage(Template page) => Tracing = page.Spawn<TracingPage>(Node, Vector3.Zero);

    public void EnableColoringSurface(bool exclusive)
    {
        if (exclusive)
        {
            DisableStickerSurface();
            DisableEffectSurface();
        }

        ColoringCanvas?.IsSwitchedOn = true;
        Coloring.Activate();
    }

    public void EnableStickerSurface(bool exclusive)
    {
        if (exclusive)
        {
            DisableColoringSurface();
            DisableEffectSurface();
        }

        StickerCanvas?.IsSwitchedOn = true;
        Stickers?.Activate();
    }

    public void EnableEffectSurface(bool exclusive)
    {
        if (exclusive)
        {
            DisableColoringSurface();
            DisableStickerSurface();
        }

        Effects?.Activate();
    }

    public void DisableColoringSurface()
    {
        Coloring.Deactivate();
        ColoringCanvas?.IsSwitchedOn = false;
    }

    public void DisableStickerSurface()
    {
        Stickers?.Deactivate();
        StickerCanvas?.IsSwitchedOn = false;
    }

    public void DisableEffectSurface() => Effects?.Deactivate();

    public void DisableSurfaces()
    {
        DisableStickerSurface();
        DisableColoringSurface();
        DisableEffectSurface();
    }

    /// <summary>Takes on fingers for all layers, or for none; what they show stays.</summary>
    public void EnableInputs()
    {
        Stickers?.Activate();
        Coloring.Activate();
        Effects?.Activate();
    }

    public void DisableInputs()
    {
        Stickers?.Deactivate();
        Coloring.Deactivate();
        Effects?.Deactivate();
    }

    public void ResetEffects() => Coloring.GlitterMask?.Clear();

    public void HandleRefreshColoringPage()
    {
        UndoManager.Clear();
        Coloring.RefreshColoringPage();
        Stickers?.RefreshColoringPage();
        Effects?.RefreshColoringPage();
        // An empty page takes the place of a saved one only when the child draws on it, or its screen saves it.
        ForgetChanges();
    }

    protected override void FrameCameras()
    {
        base.FrameCameras();
        if (CaptureCamera != null && Tracing == null)
            AlignCameraToSurface(CaptureCamera);
    }

    protected override void OnZoomed() => Coloring.ShowCloseUp(GetZoomFactor() > CloseUpZoom);

    private void HandleToolChanged(ToolType tool)
    {
        BaseSurface? chosen = tool switch { ToolType.Wand => Effects, ToolType.Sticker => Stickers, _ => Coloring };
        // Whoever loses the fingers ends what it was doing, before the next one gets them.
        foreach (var surface in Surfaces.Where(surface => surface != chosen))
            surface.Deactivate();
        chosen?.Activate();
        Coloring.IsEraser = tool == ToolType.Eraser;
    }

    private void HandleUndo()
    {
        Log.Message("Undo");
        NoteChange();
        FinishStrokes();
        UndoManager.Undo();
        Tracing?.HandleUndo();
    }

    private void HandleRedo()
    {
        Log.Message("Redo");
        NoteChange();
        FinishStrokes();
        UndoManager.Redo();
        Tracing?.HandleRedo();
    }

    private void FitScreen()
    {
        FinishStrokes();
        FrameCamerasAnew();
        Tracing?.ShowStep();
        Coloring.FitScreen();
    }

    /// <summary>Another finger may still be drawing; what it has drawn counts as a stroke of its own.</summary>
    private void FinishStrokes()
    {
        Coloring.FinishStroke();
        Effects?.FinishStroke();
    }
}
