using Pelmora.Engine.Platform;

namespace Pelmora.Drawing;

/// <summary>
/// A drawing canvas: paint, stickers, line art and wand effects lie on it over one another, and the chosen tool settles which
/// of them a finger means. The screen that hosts it calls <see cref="Initialize"/> when its scene is there and
/// <see cref="CleanUp"/> when it leaves.
/// </summary>
public sealed partial class SurfaceManager : Component, ISurfaceManager
{
    private bool _ready;

    public required ColoringSurface Coloring { get; set; }
    public StickerSurface? Stickers { get; set; }
    public ColoringPageLinesSurface? Lines { get; set; }
    public EffectSurface? Effects { get; set; }

    /// <summary>Show the layers of paint and stickers.</summary>
    public Node? ColoringCanvas { get; set; }
    public Node? StickerCanvas { get; set; }

    /// <summary>The size of the page, in its own units.</summary>
    public float SurfaceBaseWidth { get; set; } = 800;
    public float SurfaceBaseHeight { get; set; } = 600;

    public UndoManager UndoManager { get; } = new();
    public bool UndoAvailable => UndoManager.UndoAvailable;
    public bool RedoAvailable => UndoManager.RedoAvailable;

    /// <summary>The picture that the child draws after, step by step.</summary>
    public TracingPage? Tracing { get; private set; }
    public int TracingPenSize => Tracing?.CurrentPenSize ?? 0;

    public Vector2 Size => new(SurfaceBaseWidth, SurfaceBaseHeight);

    Camera? ISurfaceManager.CameraCapture => CaptureCamera;
    IColoringSurface? ISurfaceManager.ColoringSurface => Coloring;
    StickerSurface? ISurfaceManager.StickerSurface => Stickers;
    ColoringPageLinesSurface? ISurfaceManager.LineSurface => Lines;
    EffectSurface? ISurfaceManager.EffectSurface => Effects;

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

        ActivateInputs();
        Listen(Lifecycle.Current.Closing, SaveBeforeTheEnd);
        Listen(App.Current.Get<Screen>().Resized, FitScreen);
        Listen(SignalType.SelectColoringTool, HandleToolChanged);
        Listen(SignalType.RefreshColoringPage, HandleRefreshColoringPage);
        Listen(SignalType.Undo, HandleUndo);
        Listen(SignalType.Redo, HandleRedo);
        Listen(SignalType.PlacedSticker, HandlePlacedSticker);
        Listen(SignalType.TransformStickerEnd, HandleTransformStickerEnd);
        Listen(SignalType.DrawSticker, HandleFinalizeSticker);
        Listen(SignalType.RemovedSticker, NoteChange);
        Listen(SignalType.UndoItemAdded, NoteChange);
        _ready = true;
    }

    public void CleanUp()
    {
        _ready = false;
        Managers.InputManager.SetMultiTouchActive(false);
        StopListening();
        foreach (var surface in Surfaces)
            surface.Terminate();
        Managers.Game.RemoveSurfaceManager();
    }

    public float GetBaseAspectRatio() => SurfaceBaseHeight > 0 ? SurfaceBaseWidth / SurfaceBaseHeight : 1;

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
        // An empty page takes the place of a saved one only when the child draws on it, or its screen saves it.
        _hasNews = false;
        UndoManager.Clear();
        Coloring.RefreshColoringPage();
        Stickers?.RefreshColoringPage();
        Effects?.RefreshColoringPage();
    }

    protected override void Update()
    {
        if (!_ready)
            return;
        // The next finger may be the first of two again.
        if (Managers.InputManager is { MultiActive: false, Pointers.Count: 0 } input)
            input.SetMultiTouchActive(true);
        KeepDrawing();
    }

    private void HandleToolChanged(ToolType tool)
    {
        BaseSurface? chosen = tool switch { ToolType.Wand => Effects, ToolType.Sticker => Stickers, _ => Coloring };
        // Whoever loses the fingers ends what it was doing, before the next one gets them.
        foreach (var surface in Surfaces.Where(surface => surface != chosen))
            surface.Deactivate();
        chosen?.Activate();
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
        Coloring.FitScreen();
    }

    /// <summary>Another finger may still be drawing; what it has drawn counts as a stroke of its own.</summary>
    private void FinishStrokes()
    {
        Coloring.FinishStroke();
        Effects?.FinishStroke();
    }
}
