namespace Pelmora.Drawing.Painting;

/// <summary>
/// The paint of a drawing canvas. A finger's way becomes a row of dabs, each stroke stays in the region where it began, and
/// all strokes are remembered, so that the picture can be drawn again.
/// </summary>
public sealed partial class ColoringSurface : BaseSurface, IStrokeHandler, IColoringSurface
{
    /// <summary>A window that is being pulled larger must not soften the picture at every step.</summary>
    private const float WorthwhileGrowth = 1.1f;
    private const int CaptureWidth = 1600;
    private const int CaptureHeight = 1200;

    private readonly StrokeBuilder _strokeBuilder = new();
    private readonly DabBatch _dabs = new();
    private readonly DabPainter _painter;
    private PaintLayers _layers = null!;
    private Material? _usualMaterial;

    public ColoringSurface() => _painter = PaintDab;

    public required ColoringInputHandler ColoringInputHandler { get; set; }

    /// <summary>The id of the brush that the child begins with.</summary>
    [NamesEntry<BrushesData>(nameof(BrushesData.Brushes))] public string DefaultBrush { get; set; } = "";
    public Color ClearColor { get; set; } = Color.Clear;
    public float PatternScaleAdjustment { get; set; } = 1;
    public TextureImage? ColoringSurfaceImage { get; set; }

    /// <summary>Shows the paint while a child has zoomed in on it: finer, and slower.</summary>
    public Material? CloseUpMaterial { get; set; }

    /// <summary>Splashes where a bucket was emptied.</summary>
    public Template? PaintFillEffect { get; set; }
    public GlitterMask? GlitterMask { get; set; }

    /// <summary>What the child holds.</summary>
    public BrushContext CurrentBrushContext { get; } = new();

    /// <summary>All that is painted, with the stroke under way. A finer one takes its place when the window grows.</summary>
    public Texture PaintTexture => _layers.Picture;

    /// <summary>What the child holds rubs out flowers and stars too, and not only paint.</summary>
    public bool IsEraser { get; set; }

    public bool StrokeStarted => _strokeBuilder.StrokeActive;

    public override void Initialize(SurfaceManager manager)
    {
        base.Initialize(manager);
        CurrentBrushContext.PatternScaleAdjustment = _redrawingBrush.PatternScaleAdjustment = PatternScaleAdjustment;
        HandleBrushChange(DefaultBrush);
        Listen(SignalType.SelectBrush, HandleBrushChange);
        Listen(SignalType.SelectColor, HandleColorChange);
        Listen(SignalType.SelectStampColor, HandleColorChange);
        Listen(SignalType.SelectStamp, HandleSetStamp);
        Listen(SignalType.SelectColoringToolScale, HandleColoringToolScaleChange);
        Listen(SignalType.ColoringLinesLoaded, CaptureOutlines);
    }

    public override void SurfaceSetup()
    {
        base.SurfaceSetup();
        (ColoringInputHandler.StrokeHandler, ColoringInputHandler.Surface) = (this, Manager);
        SurfaceInputHandler = ColoringInputHandler;

        MakeLayers().Clear(ClearColor);
        Material.SetGlobal("_SurfaceMask", PaperGrain.Current.Texture);
        Material.SetGlobal("_SurfaceSizeParams", new Vector4(Manager.Size, 1 / Manager.Size.X, 1 / Manager.Size.Y));
        CaptureOutlines();
    }

    public override void Terminate()
    {
        (_regions, _fill) = (null, null);
        _snapshots.ClearAll();
        base.Terminate();
    }

    public override void Activate() => ColoringInputHandler.EnableColoringInput(true);
    public override void Deactivate() => ColoringInputHandler.EnableColoringInput(false);

    /// <summary>The pixels of the picture: as many as the screen shows of a canvas of this shape.</summary>
    public (int Width, int Height) CalculateRenderTextureSize(bool highRes = false)
    {
        var screen = App.Current.Get<Screen>();
        var aspect = Manager.GetBaseAspectRatio();
        var (width, height) = screen.Aspect < aspect
            ? (screen.PixelWidth, (int)(screen.PixelWidth / aspect))
            : ((int)(screen.PixelHeight * aspect), screen.PixelHeight);
        return highRes ? (width * 2, height * 2) : (width, height);
    }

    /// <summary>No stroke begins where something solid lies on the page or behind it.</summary>
    public bool IsPointValid(Vector2 point) =>
        PhysicsWorld.Current.Ray(Manager.Node.ToWorld(new(point, 0)) - Vector3.UnitZ, Vector3.UnitZ) == null;

    /// <summary>Takes more pixels when the window has become larger. What is painted already keeps those that it has.</summary>
    internal void FitScreen()
    {
        var picture = _layers.Picture;
        if (!StrokeStarted && CalculateRenderTextureSize().Width > picture.Width * WorthwhileGrowth)
            MakeLayers().Show(picture);
    }

    internal void ShowCloseUp(bool isClose)
    {
        if (ColoringSurfaceImage is not { } image || CloseUpMaterial == null || isClose == (image.Material == CloseUpMaterial))
            return;
        if (isClose)
            _usualMaterial = image.Material;
        image.Material = isClose ? CloseUpMaterial : _usualMaterial;
    }

    public void StartStroke(Vector2 point)
    {
        // What is drawn while strokes are still being redrawn would get in between them.
        if (_redrawing)
            return;
        FinishStroke();
        Signal.Send(SignalType.ColoringStrokeBegan);
        Start(CurrentBrushContext, point);
    }

    public void AddToStroke(Vector2 point) => _strokeBuilder.AddToStroke(point);

    public void EndingStroke(Vector2 point)
    {
        if (!StrokeStarted)
            return;
        PaintAvailable(CurrentBrushContext);
        End(CurrentBrushContext, point);
    }

    public void CancelStroke()
    {
        if (!StrokeStarted)
            return;
        _strokeBuilder.FinalizeStroke();
        _layers.Drop();
        Manager.Effects?.TakeRubbedOut()?.Undo();
    }

    public void FinalizeStroke()
    {
        Signal.Send(SignalType.ColoringStrokeEnded);
        if (Complete(CurrentBrushContext, isRedrawn: false))
            SaveStroke();
    }

    /// <summary>Ends a stroke that is under way right here, with all that was drawn of it.</summary>
    public void FinishStroke()
    {
        if (!StrokeStarted || _redrawing)
            return;
        if (!CurrentBrushContext.StrokeEnding)
            EndingStroke(_strokeBuilder.LastPoint);
        PaintAvailable(CurrentBrushContext);
        FinalizeStroke();
    }

    public void Clear()
    {
        CancelStroke();
        _layers.Clear(ClearColor);
    }

    /// <summary>Lays a picture, such as a photo, over everything that was painted.</summary>
    public void DrawFullscreenTextureToSurface(Texture picture) => _layers.Show(picture);

    /// <summary>The page as it is, with everything that lies on it.</summary>
    public Texture GetCaptureImage() => ImageCapturer.CaptureImage(Manager.CaptureCamera!, CaptureWidth, CaptureHeight);

    protected override void Update()
    {
        if (!StrokeStarted || _redrawing)
            return;
        if (_strokeBuilder.StrokeNeedsFinalizing)
        {
            FinalizeStroke();
            return;
        }

        if (PaintAvailable(CurrentBrushContext) && !CurrentBrushContext.Brush.SoundId.IsNone)
            Managers.SoundManager.PlaySound(CurrentBrushContext.Brush.SoundId);
        if (!_strokeBuilder.StrokeNeedsFinalizing)
            PaintTail(CurrentBrushContext);
        _layers.Lay(CurrentBrushContext.StrokeMaterialInstance);
    }

    private PaintLayers MakeLayers()
    {
        var (width, height) = CalculateRenderTextureSize();
        _layers = new(width, height, Manager.Size);
        ColoringSurfaceImage?.Texture = _layers.Picture;
        return _layers;
    }

    private void Start(BrushContext brush, Vector2 point)
    {
        _strokeBuilder.StartStroke(point);
        brush.StartStroke(point);
        _layers.Start(point, brush.DabSize);
        ConfineTo(point, brush);
    }

    private void End(BrushContext brush, Vector2 point)
    {
        _strokeBuilder.EndingStroke(point);
        brush.EndStroke(point);
    }

    /// <summary>Paints what has become certain of the stroke, and tells whether that leaves a mark.</summary>
    private bool PaintAvailable(BrushContext brush)
    {
        _dabs.Clear();
        _leavesMark = false;
        LayAvailable(brush);
        for (var i = 0; IsEraser && i < brush.StrokeSegmentPoints.Count; i++)
            Manager.Effects?.RubOut(brush.StrokeSegmentPoints[i], brush.DabSize);
        Paint(brush);
        return _leavesMark;
    }

    private void LayAvailable(BrushContext brush)
    {
        brush.StrokeSegmentPoints.Clear();
        _strokeBuilder.GetAvailableStrokePoints(brush.StrokeSegmentPoints);
        ColoringUtils.CalculateDabs(brush.StrokeSegmentPoints, brush, _painter);
    }

    private void Paint(BrushContext brush)
    {
        if (brush.BrushMaterialInstance != null)
            _layers.Add(_dabs, brush.BrushMaterialInstance);
    }

    /// <summary>
    /// The last piece of a curve waits for the next point; until then the child sees where it will probably go.
    /// </summary>
    private void PaintTail(BrushContext brush)
    {
        if (brush.BrushMaterialInstance == null)
            return;
        brush.StrokeSegmentPoints.Clear();
        _strokeBuilder.GetProbableStrokePoints(brush.StrokeSegmentPoints);
        _dabs.Clear();
        brush.Mark();
        ColoringUtils.CalculateDabs(brush.StrokeSegmentPoints, brush, _painter);
        brush.GoBackToMark();
        _layers.AddTail(_dabs, brush.BrushMaterialInstance);
    }

    private void PaintDab(float scale, Vector2 position, float rotation, BrushContext brush)
    {
        if (IsBucket(brush))
            return;
        _dabs.Add(brush.Brush.BrushMesh, position, rotation, brush.DabSize * scale, brush.NextChance());
        _leavesMark |= _strokeRegion is not { } region || _regions?.Touches(region, position, brush.DabSize * scale) == true;
    }

    /// <summary>Makes the stroke a part of the picture; false when there is nothing that it could have painted.</summary>
    private bool Complete(BrushContext brush, bool isRedrawn)
    {
        _strokeBuilder.FinalizeStroke();
        if (IsBucket(brush) && _fill != null && !Fill(brush, _strokeBuilder.LastPoint, isRedrawn))
        {
            _layers.Drop();
            return false;
        }

        _layers.Lay(brush.StrokeMaterialInstance);
        if (brush.Brush.GlitterMask)
            GlitterMask?.AddGlitter(_layers.Stroke, _layers.Touched);
        else if (brush.StrokeMaterialInstance == null)
            GlitterMask?.UpdateTransparency(_layers.Picture, _layers.Touched);
        else
            GlitterMask?.RemoveGlitter(_layers.Stroke, _layers.Touched);
        _layers.Keep();
        return true;
    }
}
