using Pelmora.Engine.Texts;

namespace Pelmora.Drawing.Tools;

/// <summary>
/// For those who make brushes: tries them on the canvas, past the tool box. It comes with every drawing screen, folded away, and
/// a key unfolds it while the hidden tools are open.
/// </summary>
public sealed class ColoringControls_Ctrl : DialogController
{
    private const float SlideWay = 2000;

    private IColoringSurface? _coloringSurface;
    private List<BrushItem?> _brushItems = [];

    public required Node Panel { get; set; }
    public string Key { get; set; } = "F2";

    public required Text SizeText { get; set; }
    public required Text SpacingText { get; set; }
    public required Slider SizeSlider { get; set; }
    public required Slider SpacingSlider { get; set; }
    public required DropDown BrushDropdown { get; set; }
    public required DropDown ColorDropdown { get; set; }

    /// <summary>What the options of the colour list stand for.</summary>
    public IReadOnlyList<Color> BrushColors { get; set; } = [];

    public void OnBrushSizeChanged(float size)
    {
        if (_coloringSurface == null)
            return;
        _coloringSurface.SetBrushSize(size);
        SizeText.Content = $"Size: {size}";
    }

    public void OnBrushSpacingChanged(float spacing)
    {
        if (_coloringSurface == null)
            return;
        _coloringSurface.SetBrushSpacing(spacing);
        SpacingText.Content = $"Spacing: {spacing}";
    }

    public void OnBrushDropdownChanged(int index)
    {
        if (_coloringSurface == null || _brushItems.ElementAtOrDefault(index) is not { } brush)
            return;
        _coloringSurface.SetBrush(brush);
        (SizeSlider.Value, SpacingSlider.Value) = (brush.Size, brush.Spacing);
    }

    public void OnColorDropdownChanged(int index)
    {
        if (index >= 0 && index < BrushColors.Count)
            _coloringSurface?.SetBrushColor(BrushColors[index]);
    }

    public void OnClearButtonClicked()
    {
        if (_coloringSurface != null)
            Signal.Send(SignalType.RefreshColoringPage);
    }

    protected override void OnInitialize()
    {
        _coloringSurface = Managers.Game.Surface?.ColoringSurface;
        var brushes = Managers.DataHub.GetData<BrushesData>()?.Brushes ?? [];
        _brushItems = [.. brushes.Select(brush => Managers.Inventory.GetItem<BrushItem>(InvType.Brush, brush.Id))];
        BrushDropdown.Options = [.. brushes.Select(brush => brush.Name)];

        // Dialogs load side by side, and a late panel must not take away what a child already holds.
        if (Managers.DialogManager.GetDialog("ColoringHud") is not { IsActive: true })
        {
            OnBrushSizeChanged(SizeSlider.Value);
            OnBrushSpacingChanged(SpacingSlider.Value);
            OnBrushDropdownChanged(BrushDropdown.Chosen);
            OnColorDropdownChanged(ColorDropdown.Chosen);
        }

        MoveBy(Node, new(0, -SlideWay));
    }

    protected override void OnEnter() => SlideUp(Node, SlideWay, 0.5f, Entered);
    protected override void OnExit() => SlideDown(Node, SlideWay, 0.5f, Exited);

    protected override void Update()
    {
        if (HiddenTools.AreOpen && InputState.Current.WasPressed(Key))
            Panel.IsSwitchedOn = !Panel.IsSwitchedOn;
    }
}
