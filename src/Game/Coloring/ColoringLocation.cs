using Pelmora.Activities;

namespace Pelmora.Coloring;

/// <summary>
/// Every visit to the drawing table: colouring a page, drawing freely, both with glowing paint, and tracing. Whoever comes here says which
/// it is, with the operations below, between the location's initialisation and its entry.
/// </summary>
public sealed partial class ColoringLocation : ActivityLocation, ISurfaceManagerReference, IDrawingTable, IColoringActivity
{
    [NamesDialog] private const string HudDialog = "ColoringHud";
    [NamesDialog] private const string ControlsDialog = "ColoringControls";

    /// <summary>Free drawings have no regions that these could fill.</summary>
    private static readonly string[] RegionTools = ["18", "19", "20"];

    private ColoringPage? _page;
    private string _coloringPageId = "";
    private string _coloringPageSaveId = "";
    private float _coloringTime;
    private bool _pressed;

    public required SurfaceManager Surface { get; set; }
    public GradientEffect? BackgroundGrad { get; set; }

    /// <summary>Each visit has one of them behind the page.</summary>
    public IReadOnlyList<TableGradient> Gradients { get; set; } = [];

    /// <summary>Room around the page for tools: left, bottom, right, top, in reference pixels of the screen.</summary>
    public Vector4 PageMargins { get; set; }

    /// <summary>The picture on the paper; others may ask for plain paper in a colour instead.</summary>
    public required Graphic PageBackground { get; set; }

    // Not part of the picture that a child has traced.
    public required Node PaperImageObject { get; set; }
    public Node? GlowEffect { get; set; }

    /// <summary>Where colourings and finished tracings lead back to.</summary>
    [NamesLocation] public string BackLocation { get; set; } = "BookBrowser";

    // Ids of tools: left out of the box, and the only ones in it; none means all.
    [NamesEntry<ToolsData>(nameof(ToolsData.Tools))] public IReadOnlyList<string> BrushExclusions { get; set; } = [];
    [NamesEntry<ToolsData>(nameof(ToolsData.Tools))] public IReadOnlyList<string> Tools { get; set; } = [];
    public ToolType DefaultTool { get; set; } = ToolType.Crayon;
    public NavigationButtonType TracingNavigationOverride { get; set; }

    /// <summary>Seconds that a visit must last longer than to earn anything, and for all that it can earn.</summary>
    public Vector2 RewardTimeLimits { get; set; } = new(15, 120);

    public ColoringType PageType { get; private set; }
    public bool IsContinued { get; private set; }
    public bool IsSpareSheet { get; set; }

    /// <summary>Back leads to the world.</summary>
    public bool FromWorld { get; set; }

    public override string CreativeId => _page?.Id ?? "FreeDraw";

    public override IReadOnlyList<string> SoundBundles => [DrawingContent.Sounds];
    protected override IReadOnlyList<InvType> ItemKinds => DrawingContent.Kinds;

    public override string Parent => (FromWorld && Managers.BackendManager.IsWorldEnabled, PageType) switch
    {
        (true, _) => "World",
        (_, ColoringType.Coloring or ColoringType.GlowColoring or ColoringType.FreeDrawGlow) => BackLocation,
        (_, ColoringType.Tracing) => "TracingBrowser",
        (_, ColoringType.FreeDraw) => "FreeDrawBrowser",
        _ => "ColoringMap",
    };

    ISurfaceManager? ISurfaceManagerReference.SurfaceManager => Surface;

    private bool IsTracing => PageType == ColoringType.Tracing;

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
        if (Gradients.Count > 0)
            BackgroundGrad?.EffectGradient = App.Current.Get<Chance>().Pick(Gradients).Colors;
        FitPage();
        // The canvas follows the window too, and takes over what this one has set before it.
        Listen(App.Current.Get<Screen>().Resized, FitPage);
        // A tracing is kept only when it is finished, and then as a page.
        Surface.SavesByItself = PageType != ColoringType.Tracing;
        Surface.Initialize();
        Listen(SignalType.ColoringStrokeBegan, KeepSheet);
        Listen(SignalType.UndoItemAdded, KeepSheet);
        ReadTools();
        Managers.DialogManager.Remove("ColoringToolsDialog");
        Surface.Deserialize(_ => ShowHud());
        ReadBackground();

        (_coloringToolsOpened, _checkingForOpenTools, _pressed) = (false, false, false);
        StartOnboardingDelayPrompt(10, ColoringOnboardingStep.Draw);
    }

    protected override void Exit(bool back)
    {
        Surface.DeactivateInputs();
        if (IsTracing)
            RemoveHud(() => Exited());
        else
            Run(Leave());

        Managers.DialogManager.Remove(ControlsDialog);
        Managers.DialogManager.Remove("ColoringToolsDialog");
    }

    public override void Terminate()
    {
        Surface.CleanUp();
        _easel?.CleanUp();
        base.Terminate();
    }

    protected override void Update() => _coloringTime += App.Current.Clock.DeltaSeconds;

    /// <summary>Shows the page as large as the tools around it allow, in every shape of window.</summary>
    private void FitPage()
    {
        if (PageMargins == default)
            return;
        var screen = App.Current.Get<Screen>().Size;
        var room = screen - new Vector2(PageMargins.X + PageMargins.Z, PageMargins.Y + PageMargins.W);
        var scale = Math.Min(room.X / Surface.SurfaceBaseWidth, room.Y / Surface.SurfaceBaseHeight);
        Surface.MainCamera.Size = screen.Y / 2 / scale;
    }

    protected override IEnumerator<Step> InitializeAsync()
    {
        var start = App.Current.Clock.Seconds;
        Log.Message($"==>* ColoringLocation: START  {start}");
        yield return Step.Through(LoadContent());
        Listen(Managers.InputManager.Downs, OnDown);
        Listen(SignalType.ColoringToolsOpened, HandleToolsOpened);
        Managers.DialogManager.Remove("PillarBoxDialog");
        var now = App.Current.Clock.Seconds;
        Log.Message($"==>* ColoringLocation: END  Time: {now}  Delta: {now - start}");
    }

    private void ShowHud()
    {
        ShowDialog(ControlsDialog);
        ShowDialog<ColoringHud_Ctrl>(HudDialog, ColoringHudSetup, success =>
        {
            Entered(success);
            Signal.Send(SignalType.SelectColoringTool, DefaultTool);
        });
    }

    private void ColoringHudSetup(ColoringHud_Ctrl hud)
    {
        if (PageType is ColoringType.FreeDraw or ColoringType.FreeDrawGlow)
            BrushExclusions = [.. BrushExclusions, .. RegionTools];
        if (PageType is ColoringType.FreeDraw or ColoringType.Coloring or ColoringType.GlowColoring or ColoringType.FreeDrawGlow)
            hud.SetSizeActive(true);
        hud.SetToolExclusions(BrushExclusions, true);
        hud.SetTools(Tools, true);
        Signal.Send(SignalType.SelectColoringTool, DefaultTool);
    }

    /// <summary>Writes the drawing while the tools go and the reward is counted, and ends when all three are done.</summary>
    private IEnumerator<Step> Leave()
    {
        var (uiDone, serializeDone, rewardsDone) = (false, false, false);
        if (Surface.Stickers is { HasStickers: true } stickers)
        {
            Log.Message("Draw active sticker.");
            stickers.DeselectSticker();
            stickers.DrawSticker();
        }

        KeepIdForOthers();
        WriteDrawing(() => serializeDone = true);
        if (_page is { } page && PageType is ColoringType.Coloring or ColoringType.GlowColoring)
            PointLibraryTo(page.Id, Managers.ArtOrganizer.GetBookId(page.Id) ?? "");
        GiveReward(() => rewardsDone = true);
        RemoveHud(() => uiDone = true);
        if (_pressed)
            Managers.SoundManager.PlaySound("Coloring_Finished");
        yield return Step.Until(() => uiDone && serializeDone && rewardsDone);
        Exited();
    }

    private void KeepSheet() => IsSpareSheet = false;

    private void WriteDrawing(Action done)
    {
        var asPng = TakeDestination("SaveToPNG").Length > 0;
        var lines = TakeDestination("ClearBackgroundForSerialization").Length > 0 ? Surface.Lines?.Node : null;
        if (IsSpareSheet && Surface.Effects is not { StrokeStarted: true })
        {
            done();
            return;
        }

        lines?.IsSwitchedOn = false;
        Surface.Serialize(_ =>
        {
            lines?.IsSwitchedOn = true;
            done();
        }, asPng);
    }

    private void GiveReward(Action done)
    {
        if (_coloringTime <= RewardTimeLimits.X)
        {
            done();
            return;
        }

        var name = PageType is ColoringType.FreeDraw or ColoringType.GlowColoring or ColoringType.FreeDrawGlow ? PageType.ToString() : "Coloring";
        Signal.Send(SignalType.ActivityComplete, name);
        Signal.Send(SignalType.SpecificActivityComplete, name, _coloringPageId);
        var share = Math.Clamp(_coloringTime / RewardTimeLimits.Y, 0, 1);
        PayDust((int)(Managers.RewardManager.GetAmountForSize(CreativityRewardSize.Medium) * share), _ => done());
    }

    private static void RemoveHud(Action done) => Managers.DialogManager.Remove(HudDialog, _ => done());

    private static void PointLibraryTo(string page, string book)
    {
        Managers.LocationManager.SetDestinationData("SelectedPage", page);
        Managers.LocationManager.SetDestinationData("SelectedBook", book);
    }
}

/// <summary>What can lie behind the page.</summary>
public sealed class TableGradient
{
    public Gradient Colors { get; set; } = Gradient.White;
}
