namespace Pelmora.Drawing.Pixels;

/// <summary>
/// Shows a page of squares and colours it: the crayon those that it passes, the bucket a whole patch, and any other tool rubs
/// out. It remembers no strokes, since the picture is all that is saved.
/// </summary>
public sealed class PixelColoringSurface : Component, IStrokeHandler, IColoringSurface
{
    /// <summary>How many squares the rectangle is laid out for, and where a page with a middle column lies.</summary>
    private static readonly Vector2 UsualSquares = new(40, 30);
    private const float OddPageX = 5.2f;

    private PixelSurfaceManager _manager = null!;
    private Color _currentColor = Color.White;
    private Color _currentRegion = Color.Clear;

    public required ColoringInputHandler ColoringInputHandler { get; set; }
    public Camera? BrushCamera { get; set; }
    public required TextureImage ColoringSurfaceImage { get; set; }
    public required Node ColoringSurfaceRect { get; set; }
    public GraphPaper? Paper { get; set; }
    public ToolType DefaultTool { get; set; } = ToolType.PixelCrayon;

    /// <summary>A square has another colour.</summary>
    public event Action? Changed;

    public ToolType CurrentTool { get; private set; }
    public ISurfaceInputHandler? SurfaceInputHandler { get; private set; }
    public PixelImageData? PixelData { get; private set; }
    public bool IsColoring { get; private set; }
    public bool IsDeserializing { get; private set; }
    public bool StrokeStarted => true;

    public void Initialize(PixelSurfaceManager manager)
    {
        (_manager, CurrentTool) = (manager, DefaultTool);
        Listen(SignalType.SelectColoringTool, HandleToolChange);
        Listen(SignalType.SelectColor, HandleColorChange);
    }

    public void SurfaceSetup()
    {
        (ColoringInputHandler.StrokeHandler, ColoringInputHandler.Surface) = (this, _manager);
        SurfaceInputHandler = ColoringInputHandler;
        if (BrushCamera != null)
            _manager.AlignCameraToSurface(BrushCamera);
    }

    public void Terminate() => StopListening();
    public void Activate() => ColoringInputHandler.EnableColoringInput(true);
    public void Deactivate() => ColoringInputHandler.EnableColoringInput(false);
    public void SetTool(ToolType tool) => CurrentTool = tool;
    public void SetBrushColor(Color color) => _currentColor = color;

    public void SetData(PixelImageData imageData)
    {
        PixelData = imageData;
        ColoringSurfaceImage.Texture = imageData.Image;
        ColoringSurfaceImage.Enabled = true;
        if (imageData.Width % 2 == 1)
        {
            var box = ColoringSurfaceRect.UseBox();
            box.Place = box.Place with { X = OddPageX };
            ColoringSurfaceRect.LocalScale *= new Vector3(new Vector2(imageData.Width, imageData.Height) / UsualSquares, 1);
        }

        Paper?.Fit(imageData, ColoringSurfaceRect);
    }

    public void StartStroke(Vector2 point)
    {
        // The first square that can be coloured sets it.
        _currentRegion = Color.Clear;
        PixelData?.BeginStroke();
        HandlePoint(point, isStart: true);
        IsColoring = true;
    }

    public void AddToStroke(Vector2 point)
    {
        if (IsColoring)
            HandlePoint(point, isStart: false);
    }

    public void EndingStroke(Vector2 point)
    {
        AddToStroke(point);
        // A finger beside the page has begun none, and the one before it stays.
        if (!IsColoring)
            PixelData?.BeginStroke();
        IsColoring = false;
    }

    public void CancelStroke()
    {
        PixelData?.TakeStrokeBack();
        Changed?.Invoke();
    }

    public IEnumerator<Step> Serialize(ColoringSaveData artwork)
    {
        yield return Step.NextFrame;
    }

    public IEnumerator<Step> Deserialize(ColoringSaveData artwork)
    {
        IsDeserializing = true;
        yield return Step.EndOfFrame;
        IsDeserializing = false;
    }

    // Squares know no brushes, and no stroke is remembered once the next begins.
    public void FinalizeStroke() { }
    public void RestoreToStroke(int strokeIndex, bool force = false) { }
    public void SetBrush(BrushItem brush) { }
    public void SetBrushSize(float size) { }
    public void SetBrushSpacing(float spacing) { }
    public void SetBrushTip(Texture tip) { }
    public void SetBrushTapering(float length, EaseType ease) { }
    public void HandleSetPattern(PatternItem pattern) { }
    public void HandleSetStamp(StampItem stamp) { }
    public void Clear() { }

    private void HandleToolChange(ToolType tool) => SetTool(tool);
    private void HandleColorChange(SwatchData swatch) => SetBrushColor(swatch.ToColor());

    private void HandlePoint(Vector2 point, bool isStart)
    {
        if (PixelData is not { } grid || CurrentTool == ToolType.PixelBucket && !isStart)
            return;
        var (x, y) = SquareAt(point, grid);
        if (grid.FindColorable(x, y) is not { } pixel
            || _currentRegion != Color.Clear && !pixel.Region.IsSame(_currentRegion))
            return;

        if (CurrentTool == ToolType.PixelBucket && pixel.LooksLike(_currentColor))
            return;
        if (_currentRegion == Color.Clear)
            Signal.Send(SignalType.ColoringStrokeBegan);
        _currentRegion = pixel.Region;
        if (CurrentTool == ToolType.PixelCrayon && pixel.BaseColor.IsSame(_currentColor))
            return;

        Managers.SoundManager.PlaySound("Coloring_Pixel_Paint");
        if (CurrentTool == ToolType.PixelBucket)
            grid.Fill(x, y, _currentColor);
        else if (CurrentTool == ToolType.PixelCrayon)
            grid.Paint(x, y, _currentColor);
        else
            grid.Erase(x, y);
        Changed?.Invoke();
    }

    /// <summary>The square that is seen at a point of the canvas; it may lie outside the page.</summary>
    private (int X, int Y) SquareAt(Vector2 point, PixelImageData grid)
    {
        var place = ColoringSurfaceRect.ToLocal(_manager.Node.ToWorld(new(point, 0)));
        var rect = ColoringSurfaceRect.UseBox().Rect;
        var square = (new Vector2(place.X, place.Y) - rect.Min) / rect.Size * new Vector2(grid.Width, grid.Height);
        return float.IsFinite(square.X + square.Y) ? ((int)MathF.Floor(square.X), (int)MathF.Floor(square.Y)) : (-1, -1);
    }
}
