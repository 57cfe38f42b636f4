namespace Pelmora.Drawing.Tools;

/// <summary>
/// Lies over every drawing canvas: the tool in the child's hand, with which the tool box opens, its sizes, undo and redo. It
/// remembers what is chosen, and all other drawing dialogs ask it.
/// </summary>
public sealed partial class ColoringHud_Ctrl : DialogController
{
    /// <summary>The places of two colours in the colours file: what a screen begins with, and the pen for tracing.</summary>
    private const int StartColor = 71;
    private const int TracingColor = 4;
    private const float SlideWay = 300;

    /// <summary>Enough for a tool that breathes, too.</summary>
    private const float WayOutOfSight = 360;

    private static readonly float[] SizeFactors = [2.5f, 1, 0.4f];

    private readonly ToolUse _use = new();
    private Dictionary<ToolType, string> _defaultBrushes = [];
    private Tool_Module? _selectedModule;
    private bool _areSizesActive;
    private bool _isAway;
    private string _brush = "";

    /// <summary>Comes up from below, with the tool and the way to open the tool box.</summary>
    public required Node ToolBoxContainer { get; set; }
    public required Node ToolContainer { get; set; }

    /// <summary>What stands behind the tool.</summary>
    public required Node DefaultBox { get; set; }
    public Node? PixelBox { get; set; }

    public required Node Sizes { get; set; }

    // Marks on the size that is chosen.
    public required Node LargeSize { get; set; }
    public required Node MediumSize { get; set; }
    public required Node SmallSize { get; set; }

    /// <summary>Hold the buttons at the left and the right edge.</summary>
    public required Node LeftSide { get; set; }
    public required Node RightSide { get; set; }

    /// <summary>The tool box or a question fills the lower part of the screen.</summary>
    public bool NeedsRoom => RefreshQuestion.IsOpen || ToolBox is { IsOpen: true };

    /// <summary>A finger on the page would leave a line now.</summary>
    public bool LetsDraw => !NeedsRoom && SelectedTool is not (ToolType.Sticker or ToolType.Eraser);

    /// <summary>The child has looked for something to draw with, and not drawn since.</summary>
    public bool AwaitsStroke { get; private set; }

    public ToolType SelectedTool { get; private set; }
    public SwatchData? SelectedColorData { get; private set; }
    public Color SelectedColor { get; private set; }

    // Ids; empty while nothing is chosen.
    public string SelectedPattern { get; set; } = "0";
    public string SelectedEffect { get; set; } = "";
    public string SelectedStamp { get; set; } = "";
    public string SelectedSticker { get; set; } = "";

    /// <summary>Tools that the box leaves out, and those that it is limited to; empty for all.</summary>
    public IReadOnlyList<string> ToolExclusions { get; private set; } = [];
    public IReadOnlyList<string> Tools { get; private set; } = [];

    private static ISurfaceManager? Surface => Managers.Game.Surface;

    private static ColoringTools_Ctrl? ToolBox => Managers.DialogManager.GetDialog("ColoringToolsDialog") as ColoringTools_Ctrl;

    /// <summary>The brush that comes with each tool; empty for one that has none of its own.</summary>
    internal static Dictionary<ToolType, string> FindMainBrushes() =>
        (Managers.DataHub.GetData<ToolsData>()?.Tools ?? [])
            .Where(tool => tool.IsBrush || tool.MainBrushId.Length == 0)
            .DistinctBy(tool => tool.ToolType)
            .ToDictionary(tool => tool.ToolType, tool => tool.MainBrushId);

    public void SetTools(IReadOnlyList<string>? tools, bool showUndo) => (Tools, _showUndo) = (tools ?? [], showUndo);

    public void SetToolExclusions(IReadOnlyList<string>? tools, bool showUndo) =>
        (ToolExclusions, _showUndo) = (tools ?? [], showUndo);

    public void SetSizeActive(bool isActive)
    {
        _areSizesActive = isActive;
        Sizes.IsSwitchedOn = isActive;
    }

    public void OpenToolBox()
    {
        // On the way out the box has been put away already, and would open over the next screen.
        if (!IsActive)
            return;
        Managers.DialogManager.ShowAsync<ColoringTools_Ctrl>("ColoringToolsDialog", "Perspective", ToolsSetUp);
        Surface?.StickerSurface?.DeselectSticker();
        AwaitsStroke = true;
        Signal.Send(SignalType.ColoringToolsOpened);
    }

    /// <summary>For trying out where touches arrive.</summary>
    public void ClickTest(Vector2 position) => Log.Message($"Click at : {position}");

    /// <param name="size">0 is large, 1 is medium, 2 is small.</param>
    public void SetToolSize(int size)
    {
        MarkSize(size);
        if (size >= 0 && size < SizeFactors.Length)
            Signal.Send(SignalType.SelectColoringToolScale, SizeFactors[size]);
    }

    protected override void OnInitialize()
    {
        ToolBoxContainer.Box?.Place -= new Vector2(0, SlideWay);
        SelectedPattern = "0";
        _defaultBrushes = FindMainBrushes();
        Listen(SignalType.SelectColoringTool, HandleToolSelect);
        Listen(SignalType.SelectBrush, HandleBrushSelect);
        Listen(SignalType.SelectColor, HandleColorSelect);
        Listen(SignalType.SelectStampColor, HandleColorSelect);
        Listen(SignalType.ColoringStrokeBegan, () => AwaitsStroke = false);
        Listen(SignalType.UndoItemAdded, HandleUndoItemAdded);
        Listen(SignalType.SelectPattern, HandlePatternSelect);
        Listen(SignalType.SelectEffect, HandleEffectSelect);
        Listen(SignalType.SelectStamp, HandleStampSelect);
        Listen(SignalType.SelectSticker, HandleStickerSelect);
        RedoBtn.IsSwitchedOn = false;
        UndoBtn.IsSwitchedOn = false;
    }

    protected override void OnEnter()
    {
        var hub = Managers.DataHub;
        SelectedStamp = FindFirst<StampItem>(InvType.Stamp, hub.GetData<StampsData>()?.Default) ?? SelectedStamp;
        SelectedSticker = FindFirst<StickerItem>(InvType.Sticker, hub.GetData<StickersData>()?.Default) ?? SelectedSticker;
        SelectedEffect = FindFirst<EffectItem>(InvType.Effect, hub.GetData<EffectsData>()?.Default) ?? SelectedEffect;

        var table = Managers.LocationManager.GetCurrentLocation<IDrawingTable>();
        LetRefresh(table is { PageType: not ColoringType.Tracing }, table is { IsContinued: true });
        if (table is { PageType: ColoringType.Tracing })
        {
            BeginTracing(table);
        }
        else
        {
            TracingAdvance.IsSwitchedOn = false;
            Signal.Send(SignalType.SelectColoringTool, ToolType.Crayon);
            SendColor(StartColor);
        }

        SlideUp(ToolBoxContainer, SlideWay, 0.25f, Entered);
    }

    protected override void OnExit()
    {
        LogChoices();
        _completePrompt?.Stop();
        SlideDown(ToolBoxContainer, SlideWay, 0.25f, Exited);
    }

    /// <summary>
    /// The open tool box takes the place of the tool in hand, and of the buttons that cannot be reached meanwhile.
    /// </summary>
    protected override void Update()
    {
        if (NeedsRoom == _isAway)
            return;
        _isAway = !_isAway;
        var (way, delay) = _isAway ? (WayOutOfSight, 0) : (-WayOutOfSight, 0.35f);
        Tween.UIMoveBy(ToolBoxContainer, new(0, -way), 0.25f, EaseType.EaseOutQuad, delay: delay);
        Tween.UIMoveBy(LeftSide, new(-way, 0), 0.25f, EaseType.EaseOutQuad, delay: delay);
        Tween.UIMoveBy(RightSide, new(way, 0), 0.25f, EaseType.EaseOutQuad, delay: delay);
    }

    protected override void OnPaused(bool isPaused)
    {
        Log.Message($"~~~> App Pause: {isPaused}");
        if (isPaused)
            LogChoices();
        else
            _use.BeginAll();
    }

    /// <summary>What is featured now, or else what the data begins with.</summary>
    private static string? FindFirst<T>(InvType type, string? defaultId) where T : BaseInventoryData =>
        (Managers.UnlocksManager.GetFeatureItem<T>(type) ?? Managers.Inventory.GetItem<T>(type, defaultId ?? ""))?.Id;

    private static void SendColor(int place)
    {
        if (Managers.DataHub.GetData<ColorsData>()?.Colors is { } colors && place < colors.Count)
            Signal.Send(SignalType.SelectColor, colors[place]);
    }

    private void ToolsSetUp(ColoringTools_Ctrl box)
    {
        box.SelectedColor = SelectedColor;
        box.SetToolExclusions(ToolExclusions);
        box.SetTools(Tools);
    }

    private void HandleToolSelect(ToolType tool)
    {
        if (tool == ToolType.None)
            return;
        Sizes.IsSwitchedOn = _areSizesActive && tool is ToolType.Crayon or ToolType.Pencil or ToolType.Marker or ToolType.Brush
            or ToolType.Pattern or ToolType.Eraser or ToolType.Pen or ToolType.GlowMarker or ToolType.GlobetonesToolSet
            or ToolType.HeartonesToolSet;

        if (_selectedModule is { } before)
        {
            if (tool != SelectedTool)
                LogTool();
            DestroyModule(before);
            _selectedModule = null;
        }

        SelectedTool = tool;
        if (!_isTracing)
            ShowTool(tool);
        if (_defaultBrushes.GetValueOrDefault(tool) is { Length: > 0 } brush)
            Signal.Send(SignalType.SelectBrush, brush);
        LoadTool(tool);
    }

    /// <summary>The canvas keeps its size for as long as it keeps its brush, whatever else is chosen.</summary>
    private void HandleBrushSelect(string brush)
    {
        if (brush != _brush)
            MarkSize(1);
        _brush = brush;
    }

    /// <summary>
    /// A tool prints what it shows, even when a quick child has closed the box before the drawer could tell the canvas.
    /// </summary>
    private void LoadTool(ToolType tool)
    {
        var inventory = Managers.Inventory;
        switch (tool)
        {
            case ToolType.Stamp when inventory.GetItem<StampItem>(InvType.Stamp, SelectedStamp) is { } stamp:
                Surface?.ColoringSurface?.HandleSetStamp(stamp);
                break;
            case ToolType.Pattern or ToolType.PatternFillBucket when inventory.GetItem<PatternItem>(InvType.Pattern,
                SelectedPattern) is { } pattern:
                Surface?.ColoringSurface?.HandleSetPattern(pattern);
                break;
            case ToolType.Wand when inventory.GetItem<EffectItem>(InvType.Effect, SelectedEffect) is { } effect:
                Surface?.EffectSurface?.HandleEffectChange(effect);
                break;
        }
    }

    private void ShowTool(ToolType tool)
    {
        _selectedModule = AddModule<Tool_Module>($"Tool_{tool}", ToolContainer);
        _selectedModule?.SetUp(tool);
        PixelBox?.IsSwitchedOn = tool == ToolType.PixelCrayon;
        DefaultBox.IsSwitchedOn = tool != ToolType.PixelCrayon;
        _selectedModule?.SetColor(SelectedColor);
        _selectedModule?.Unselect();
        _use.BeginTool();
    }

    private void HandleColorSelect(SwatchData color)
    {
        if (_selectedModule == null)
            return;
        if (SelectedColorData == null || SelectedColorData.Color != color.Color)
        {
            if (SelectedColorData != null)
                _use.LogColor(SelectedColorData.Name);
            _use.BeginColor();
        }

        SelectedColorData = color;
        SelectedColor = color.ToColor();
        _selectedModule.SetColor(SelectedColor);
    }

    private void HandlePatternSelect(string id)
    {
        SelectedPattern = id;
        if (id.Length == 0)
        {
            _use.BeginSubTool();
        }
        else if (Managers.Inventory.GetItem<PatternItem>(InvType.Pattern, id) is { } pattern)
        {
            _use.LogSubTool(AnalyticsStrings.PATTERN_USED, pattern.Name);
            _use.BeginSubTool();
            _selectedModule?.SetPattern(pattern);
        }

        _selectedModule?.SetColor(SelectedColor);
    }

    private void HandleEffectSelect(EffectItem effect)
    {
        SelectedEffect = effect.Id;
        _selectedModule?.SetEffect(effect);
    }

    private void HandleStampSelect(StampItem stamp)
    {
        if (SelectedStamp != stamp.Id)
            ChangeSubTool(ToolType.Stamp);
        SelectedStamp = stamp.Id;
    }

    private void HandleStickerSelect(StickerItem sticker, Vector2 screen)
    {
        if (SelectedSticker != sticker.Id)
            ChangeSubTool(ToolType.Sticker);
        SelectedSticker = sticker.Id;
    }

    private void ChangeSubTool(ToolType tool)
    {
        LogSubTool(tool);
        _use.BeginSubTool();
    }

    private void MarkSize(int size)
    {
        LargeSize.IsSwitchedOn = size == 0;
        MediumSize.IsSwitchedOn = size == 1;
        SmallSize.IsSwitchedOn = size == 2;
    }

    private void LogChoices()
    {
        LogTool();
        if (SelectedColorData != null)
            _use.LogColor(SelectedColorData.Name);
    }

    private void LogTool()
    {
        LogSubTool(SelectedTool);
        _use.LogTool(SelectedTool);
    }

    private void LogSubTool(ToolType tool)
    {
        var inventory = Managers.Inventory;
        switch (tool)
        {
            case ToolType.Sticker when inventory.GetItem<StickerItem>(InvType.Sticker, SelectedSticker) is { } sticker:
                _use.LogSubTool(AnalyticsStrings.STICKER_USED, sticker.Name);
                break;
            case ToolType.Stamp when inventory.GetItem<StampItem>(InvType.Stamp, SelectedStamp) is { } stamp:
                _use.LogSubTool(AnalyticsStrings.STAMP_USED, stamp.Name);
                break;
            case ToolType.Pattern or ToolType.PatternFillBucket or ToolType.PizzaSauce
                when inventory.GetItem<PatternItem>(InvType.Pattern, SelectedPattern) is { } pattern:
                _use.LogSubTool(AnalyticsStrings.PATTERN_USED, pattern.Name);
                break;
        }
    }
}
