namespace Pelmora.Coloring;

/// <summary>
/// Every visit to the drawing table: colouring a page, drawing freely, both with glowing paint, and tracing. Whoever comes here
/// says which it is, with the operations below, between the location's initialisation and its entry.
/// </summary>
public sealed partial class ColoringLocation : TableLocation, ISurfaceManagerReference, IDrawingTable, IColoringActivity
{
    /// <summary>Free drawings have no regions that these could fill.</summary>
    private static readonly string[] RegionTools = ["18", "19", "20"];

    private ColoringPage? _page;
    private string _coloringPageId = "";
    private string _coloringPageSaveId = "";

    public required SurfaceManager Surface { get; set; }

    /// <summary>The picture on the paper; others may ask for plain paper in a colour instead.</summary>
    public required Graphic PageBackground { get; set; }

    // Not part of the picture that a child has traced.
    public required Node PaperImageObject { get; set; }
    public Node? GlowEffect { get; set; }

    /// <summary>Where colourings and finished tracings lead back to.</summary>
    [NamesLocation] public string BackLocation { get; set; } = "BookBrowser";

    /// <summary>Ids of tools that are left out of the box.</summary>
    [NamesEntry<ToolsData>(nameof(ToolsData.Tools))] public IReadOnlyList<string> BrushExclusions { get; set; } = [];
    public NavigationButtonType TracingNavigationOverride { get; set; }

    public bool IsContinued { get; private set; }
    public bool IsSpareSheet { get; set; }

    /// <summary>Back leads to the world.</summary>
    public bool FromWorld { get; set; }

    public override string CreativeId => _page?.Id ?? "FreeDraw";

    public override string Parent => (FromWorld, PageType) switch
    {
        (true, _) => "World",
        (_, ColoringType.Coloring or ColoringType.GlowColoring or ColoringType.FreeDrawGlow) => BackLocation,
        (_, ColoringType.Tracing) => "TracingBrowser",
        (_, ColoringType.FreeDraw) => "FreeDrawBrowser",
        _ => "ColoringMap",
    };

    /// <summary>All but a tracing is kept as it is.</summary>
    protected override bool WouldLoseWork => IsTracing && !IsTraced && Surface.HasWork;

    protected override bool HasPicture => IsContinued || Surface.HasWork;

    protected override Rect Work
    {
        get
        {
            var screen = new Vector2(App.Current.Get<Screen>().Width, Screen.Height);
            return Surface.Window is { } paper
                ? Rect.Around(paper.Center / screen + new Vector2(0.5f), paper.Size / screen)
                : base.Work;
        }
    }

    ISurfaceManager? ISurfaceManagerReference.SurfaceManager => Surface;

    /// <summary>The page to colour.</summary>
    public void SetColoringLines(ColoringPage page, ColoringType type)
    {
        (_page, PageType) = (page, type);
        Surface.SetColoringLines(page);
    }

    public void SetPageType(ColoringType type) => PageType = type;

    /// <summary>The name under which the drawing is kept.</summary>
    /// <param name="needsLoad">there is one of this name already, to go on with</param>
    public void SetColoringSavePageId(string id, bool needsLoad)
    {
        (_coloringPageSaveId, IsContinued) = (id, needsLoad);
        Surface.SetColoringSavePageId(id, needsLoad);
    }

    /// <summary>What is said to have been played, when the visit ends.</summary>
    public void SetColoringPageId(string id) => _coloringPageId = id;

    protected override void Enter()
    {
        LayTable();
        // A tracing is kept only when it is finished, and then as a page.
        Surface.SavesByItself = PageType != ColoringType.Tracing;
        Surface.Initialize();
        Listen(SignalType.ColoringStrokeBegan, KeepSheet);
        Listen(SignalType.UndoItemAdded, KeepSheet);
        ReadTools();
        Surface.Deserialize(_ => ShowHud());
        ReadBackground();
        StartOnboardingDelayPrompt(10, ColoringOnboardingStep.Draw);
    }

    protected override void Update()
    {
        var isBegunAnew = Hud is { ActiveUndoBtn.IsActive: false };
        for (var i = 0; i < BeginnerHands.Count; i++)
        {
            // The one that points somewhere else leads away from the page.
            var hand = BeginnerHands[i];
            hand.Waits = isBegunAnew && hand.Marker.Length > 0;
        }
    }

    protected override void Exit(bool back)
    {
        Surface.DeactivateInputs();
        if (IsTracing)
            RemoveHud(() => Exited());
        else
            FinishDrawing();
        PutToolsAway();
    }

    protected override void SumUp()
    {
        if (IsTracing)
        {
            SumUpTracing();
            return;
        }

        KeepIdForOthers(_coloringPageSaveId);
        SumUpPicture(PageType is ColoringType.FreeDraw or ColoringType.GlowColoring or ColoringType.FreeDrawGlow
            ? PageType.ToString()
            : "Coloring", _coloringPageId);
    }

    public override void Terminate()
    {
        Surface.CleanUp();
        _easel?.CleanUp();
        base.Terminate();
    }

    protected override void ColoringHudSetup(ColoringHud_Ctrl hud)
    {
        if (PageType is ColoringType.FreeDraw or ColoringType.FreeDrawGlow)
            BrushExclusions = [.. BrushExclusions, .. RegionTools];
        if (PageType is ColoringType.FreeDraw or ColoringType.Coloring or ColoringType.GlowColoring or ColoringType.FreeDrawGlow)
            hud.SetSizeActive(true);
        hud.SetToolExclusions(BrushExclusions, true);
        base.ColoringHudSetup(hud);
    }

    protected override bool IsBeginning(Vector2 position) => Hud?.SelectedTool switch
    {
        ToolType.Sticker => Surface.Stickers is { } stickers && stickers.Answers(position),
        ToolType.Wand => Surface.IsPointInsideSurface(Surface.ConvertScreenPointToSurfacePoint(position)),
        _ => false,
    };

    private void FinishDrawing()
    {
        if (Surface.Stickers is { HasStickers: true } stickers)
        {
            Log.Message("Draw active sticker.");
            stickers.DeselectSticker();
            stickers.DrawSticker();
        }

        if (_page is { } page && PageType is ColoringType.Coloring or ColoringType.GlowColoring)
            PointLibraryTo(page.Id, Managers.ArtOrganizer.GetBookId(page.Id));
        Run(Leave(WriteDrawing));
    }

    private void KeepSheet() => IsSpareSheet = false;

    private void WriteDrawing(Action done)
    {
        var asPng = LocationStateInfo.Take(DestinationKey.SaveToPng);
        var lines = LocationStateInfo.Take(DestinationKey.ClearBackgroundForSerialization) ? Surface.Lines?.Node : null;
        if (IsSpareSheet && Surface.Effects is not { StrokeStarted: true })
        {
            done();
            return;
        }

        KeepSheet();
        lines?.IsSwitchedOn = false;
        Surface.Serialize(_ =>
        {
            lines?.IsSwitchedOn = true;
            done();
        }, asPng);
    }
}
