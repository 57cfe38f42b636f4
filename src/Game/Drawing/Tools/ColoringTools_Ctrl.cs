using Pelmora.Engine.Interface.Pointers;

namespace Pelmora.Drawing.Tools;

/// <summary>
/// The tool box: a row of tools, and in front of them the drawer that belongs to the chosen one. What is chosen there goes out
/// as signals, which the canvas and the <see cref="ColoringHud_Ctrl"/> act on, and closes the box.
/// </summary>
public sealed class ColoringTools_Ctrl : DialogController
{
    private const float HiddenBox = 800;

    /// <summary>Of the window's width.</summary>
    private const float BoxShare = 0.97f;
    private const float WideAspect = 1.35f;
    private const float UsualWidth = 2380;

    /// <summary>In a wide window its tools and colours stand farther apart.</summary>
    private const float LargestWidth = 3000;
    private const float HiddenButton = 200;
    private const float ToolDistance = 340;

    private readonly HashSet<SoundId> _said = [];
    private string _invitation = "";
    private ToolItem? _selectedTool;
    private ColoringDrawer? _activeDrawer;
    private IReadOnlyList<string> _toolExcludes = [];
    private IReadOnlyList<string> _tools = [];
    private bool _hidden;
    private float _boxHeight;
    private (Vector3 Front, Vector3 Drawers) _narrowPlaces;

    public required Node Box { get; set; }
    public required Node BoxFront { get; set; }
    public required ToolBoxLid Lid { get; set; }

    /// <summary>Holds the open drawer.</summary>
    public required Node SwatchDrawers { get; set; }

    /// <summary>Fills the screen behind the box, so that no finger draws meanwhile.</summary>
    public required Node BackgroundButton { get; set; }
    public required InfiniteScroll ToolsScroll { get; set; }
    public required Node CloseButton { get; set; }

    /// <summary>The long side of the screen by its short one.</summary>
    public float Aspect { get; private set; }

    /// <summary>It is up or on its way there, and has not made way for a sticker.</summary>
    public bool IsOpen => IsActive && !_hidden;

    public Color SelectedColor { get; set; }
    public ToolType SelectedTool => _selectedTool?.Type ?? ToolType.None;

    /// <summary>What was chosen in a drawer since the tool was taken, so that it is marked when the drawer opens again.</summary>
    public string LastSelected { get; private set; } = "";

    private static ISurfaceManager? Surface => Managers.Game.Surface;

    public void SetToolExclusions(IReadOnlyList<string> tools) => _toolExcludes = tools;
    public void SetTools(IReadOnlyList<string> tools) => _tools = tools;
    public void SetSelected(string id) => LastSelected = id;

    public void SelectCloseBox()
    {
        // A second finger, or the ball of a hand, must not take away the sticker that the first one carries.
        if (!(_hidden && _activeDrawer is StickersDrawer))
            Managers.DialogManager.Hide(Name);
    }

    /// <summary>Whoever does not tap beside the box but paints there closes it too, and loses nothing of the stroke.</summary>
    public void PaintBeside(PointerEvent pointer)
    {
        if (!IsOpen)
            return;
        var start = pointer.PressPosition;
        Managers.DialogManager.Hide(Name);
        PointerRouter.Current.Release(pointer.Finger);
        PointerRouter.Current.Press(pointer.Finger);
        Managers.InputManager.FakeSingleInputStart(start, pointer.Finger);
    }

    /// <summary>Once in a visit, and not while somebody else is speaking.</summary>
    public void SayOnce(SoundId line)
    {
        if (IsOpen && !Managers.SoundManager.IsSpeaking && _said.Add(line))
            _invitation = Managers.SoundManager.PlaySound(line);
    }

    protected override void OnInitialize()
    {
        _narrowPlaces = (BoxFront.LocalPosition, SwatchDrawers.LocalPosition);
        FitToScreen();
        Lid.Close();
        Box.Box?.Place -= new Vector2(0, HiddenBox);
        LoadTools();
        Listen(SignalType.SelectColoringTool, HandleToolSelect);
        Listen(SignalType.SelectColor, HandleColorSelect);
        Listen(SignalType.SelectStampColor, HandleStampColorSelect);
        Listen(SignalType.SelectSticker, HandleStickerSelect);
        Listen(SignalType.DragSticker, SlideOut);
        Listen(SignalType.SelectStamp, HandleStampSelect);
        Listen(SignalType.SelectPattern, HandlePatternSelect);
        Listen(SignalType.SelectEffect, HandleEffectSelect);
    }

    protected override void OnEnter()
    {
        Surface?.DisablePinch();
        Run(RiseOnNextFrame());
    }

    protected override void OnExit()
    {
        Log.Message("Exit Coloring Tools");
        // Whoever has chosen a colour hears its name.
        Managers.SoundManager.StopSound(_invitation);
        Surface?.EnablePinch();
        BackgroundButton.IsSwitchedOn = false;
        _activeDrawer?.Close();
        _activeDrawer = null;

        // It has already gone, to make room for a sticker.
        if (_hidden)
        {
            _hidden = false;
            Exited();
            return;
        }

        var wayOut = MakeWayOut();
        wayOut.AddTrack(2).AddUIMoveBy(CloseButton, new(0, -HiddenButton), 0.25f, EaseType.EaseOutQuad);
        wayOut.SetEndAction(Exited);
        wayOut.Play();
        // Who has left while it was coming up hears it no more: the sounds of the place have gone.
        if (Managers.SoundManager.GetAudioItem("Coloring_BoxClose") != null)
            Managers.SoundManager.PlaySound("Coloring_BoxClose");
    }

    protected override void Update() => FitToScreen();

    private static ColorDrawer? DrawerOf(ToolType tool) => tool switch
    {
        ToolType.Sticker => ColorDrawer.Stickers,
        ToolType.Stamp => ColorDrawer.Stamps,
        ToolType.Pattern or ToolType.PatternFillBucket or ToolType.PizzaSauce => ColorDrawer.Patterns,
        ToolType.Wand => ColorDrawer.Effects,
        ToolType.Eraser => null,
        _ => ColorDrawer.Colors,
    };

    /// <summary>
    /// On a wide screen the box stands higher and its drawers come forward; a narrow one shrinks it, so that all of it is seen.
    /// </summary>
    private void FitToScreen()
    {
        var screen = App.Current.Get<Screen>().Size;
        Aspect = Math.Max(screen.X, screen.Y) / Math.Min(screen.X, screen.Y);
        var isWide = Aspect > WideAspect;
        var height = isWide ? -50 : -100;
        MoveBy(Box, new(0, height - _boxHeight));
        _boxHeight = height;
        (BoxFront.LocalPosition, SwatchDrawers.LocalPosition) = isWide ? (new(0, 0, -100), new(0, -30, -540)) : _narrowPlaces;
        var room = screen.X * BoxShare;
        Box.UseBox().Size = new(Math.Clamp(room, UsualWidth, LargestWidth), 0);
        Box.LocalScale = new(Math.Min(1, room / UsualWidth));
    }

    private IEnumerator<Step> RiseOnNextFrame()
    {
        yield return Step.NextFrame;
        Log.Message("Enter Coloring Tools");
        _hidden = false;
        BackgroundButton.IsSwitchedOn = true;
        Lid.Close();
        CloseButton.Box?.Place = new(0, -HiddenButton);

        var rise = Tween.CreateSet("AnimateIn", Entered);
        rise.AddTrack(0).AddUIMoveBy(Box, new(0, HiddenBox), 0.5f, EaseType.EaseOutQuart);
        rise.AddTrack(1).AddStepFunction(Lid.AnimateOpen, 0.75f, EaseType.EaseOutCubic);
        var button = rise.AddTrack(2);
        button.AddWait(0.4f);
        button.AddUIMoveBy(CloseButton, new(0, HiddenButton), 0.35f, EaseType.EaseOutQuad);
        rise.Play();

        if (DrawerOf(SelectedTool) is { } drawer)
            OpenDrawer(drawer);
        if (ToolsScroll.Initialized)
            ToolsScroll.ResetItems(_selectedTool);
        else
            LoadTools();
        ToolsScroll.SettleOnStartItem(-600, 1.5f);
        Managers.SoundManager.PlaySound("Coloring_BoxOpen");
    }

    /// <summary>The box sinks and the lid closes.</summary>
    private KivTween.Set MakeWayOut()
    {
        var set = Tween.CreateSet("AnimateOut");
        var box = set.AddTrack(0);
        box.AddUIMoveBy(Box, new(0, -HiddenBox), 0.4f, EaseType.EaseInQuart);
        box.AddWait(0.5f);
        set.AddTrack(1).AddStepFunction(Lid.AnimateClose, 0.5f, EaseType.EaseInOutCubic);
        return set;
    }

    private void LoadTools()
    {
        var tools = Array.FindAll(
            Managers.Inventory.GetItemList<ToolItem>(InvType.Tool),
            tool => !_toolExcludes.Contains(tool.Id) && (_tools.Count == 0 || _tools.Contains(tool.Id)));
        LoadDefaultTool(tools);
        (ToolsScroll.HorzSpacing, ToolsScroll.Width) = (ToolDistance, Math.Min(ToolsScroll.Width, tools.Length));
        ToolsScroll.SetItems(tools, this, InvType.Tool, "Tool_Swatch", _selectedTool);
        ToolsScroll.SetSelected(_selectedTool);
    }

    private void LoadDefaultTool(ToolItem[] tools)
    {
        if (Managers.DialogManager.GetDialog<ColoringHud_Ctrl>("ColoringHud") is { } hud)
            _selectedTool = Array.Find(tools, tool => tool.Type == hud.SelectedTool) ?? _selectedTool ?? tools.FirstOrDefault();
    }

    private void OpenDrawer(ColorDrawer kind)
    {
        if (_activeDrawer is { } open)
        {
            open.Close(() =>
            {
                _activeDrawer = null;
                OpenDrawer(kind);
            });
            return;
        }

        if (AddModule<ColoringDrawer>($"{kind}Drawer", SwatchDrawers) is not { } drawer)
        {
            Log.Warning($"The Drawer: {kind} does not exist.");
            return;
        }

        _activeDrawer = drawer;
        drawer.Open(LastSelected);
        Managers.SoundManager.PlaySound("Coloring_SwatchDrawer");
    }

    private void HandleToolSelect(ToolType tool)
    {
        if (tool == ToolType.None || tool == SelectedTool)
            return;
        (_activeDrawer as StickersDrawer)?.HandleToolSelect();
        Managers.SoundManager.PlaySound("Coloring_ChangeTool");
        LastSelected = "";
        if (Managers.DataHub.GetData<ToolsData>()?.Tools.Find(entry => entry.ToolType == tool) is not { } data)
            return;
        _selectedTool = Managers.Inventory.GetItem<ToolItem>(InvType.Tool, data.Id);
        if (!IsActive)
            return;
        if (DrawerOf(tool) is { } drawer)
            OpenDrawer(drawer);
        else
            SelectCloseBox();
    }

    private void HandleColorSelect(SwatchData color)
    {
        SelectedColor = color.ToColor();
        SelectCloseBox();
    }

    private void HandleStampColorSelect(SwatchData color)
    {
        SelectedColor = color.ToColor();
        // The tiles take on the new colour.
        ToolsScroll.ResetItems(_selectedTool);
    }

    private void HandleStickerSelect(StickerItem sticker, Vector2 screen)
    {
        (_activeDrawer as StickersDrawer)?.HandleStickerSelect(sticker);
        Managers.DialogManager.Hide(Name);
    }

    /// <summary>The child needs to see the page to put the sticker on.</summary>
    private void SlideOut(StickerItem sticker)
    {
        _hidden = true;
        MakeWayOut().Play();
        Managers.SoundManager.PlaySound("Coloring_BoxClose");
    }

    private void HandleStampSelect(StampItem stamp) => SelectCloseBox();
    private void HandlePatternSelect(string pattern) => SelectCloseBox();
    private void HandleEffectSelect(EffectItem effect) => SelectCloseBox();
}
