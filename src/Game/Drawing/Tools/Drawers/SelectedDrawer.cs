/*
 * Keeps one tool module in ToolContainer and swaps or recolours it while the container is out of
 * the way. SelectTool prepares the next module and SelectColor the next colour; both start Change,
 * which moves the container aside, calls ShowTool there and brings it back. The drawer itself
 * opens and closes without sliding.
 */
namespace Pelmora.Drawing.Tools.Drawers;

/// <summary>Shows the chosen tool alone. It goes aside to change, and comes back as another one or in another colour.</summary>
public sealed class SelectedDrawer : ColoringDrawer
{
    private static readonly Vector2 Aside = new(300, 0);
    private static readonly Vector2 ToolPlace = new(260, 0);

    private Tool_Module? _selectedTool;
    private Tool_Module? _nextTool;
    private KivTween.Set? _change;
    private KivTween.Set? _colorChange;
    private Color _currentColor = Color.White;

    public required Node ToolContainer { get; set; }

    /// <summary>The name of the picture of each tool.</summary>
    public Dictionary<ToolType, string> Tools { get; private set; } = [];

    protected override InfiniteScroll? MainScroll => null;

    public void SelectTool(ToolType tool)
    {
        var item = Array.Find(Managers.Inventory.GetItemList<ToolItem>(InvType.Tool), item => item.Type == tool);
        if (item == null || ToolBox.AddModule<Tool_Module>("Tool_Swatch", ToolContainer, ToolPlace) is not { } next)
        {
            Log.Warning($"There is no picture of the tool {tool}: {Tools.GetValueOrDefault(tool)}");
            return;
        }

        next.SetData(item);
        // It waits unseen until ShowTool. If another tool is chosen before that, the one still
        // waiting is destroyed, so at most one waits.
        next.Node.IsSwitchedOn = false;
        if (_nextTool != null)
            ToolBox.DestroyModule(_nextTool);
        _nextTool = next;
        Change(0.3f, 0.5f, EaseType.EaseOutQuad);
    }

    public void SelectColor(SwatchData color)
    {
        SetCurrentColor(color);
        _colorChange = Change(0.2f, 0.35f, EaseType.EaseOutBack);
    }

    /// <summary>The colour that the next tool will show.</summary>
    public void SetCurrentColor(SwatchData color) => _currentColor = color.ToColor();

    public void ToggleOpen()
    {
        if (_colorChange is not { Active: true })
            Log.Message("Toggle");
    }

    protected override void Activate() =>
        Tools = (Managers.DataHub.GetData<ToolsData>()?.Tools ?? []).DistinctBy(tool => tool.ToolType)
            .ToDictionary(tool => tool.ToolType, tool => tool.Asset);

    protected override void HandleOpen() => Opened();

    protected override void HandleClose()
    {
        _change?.Kill();
        Closed();
    }

    private KivTween.Set Change(float secondsAway, float secondsBack, EaseType back)
    {
        // A change cut off before ShowTool loses nothing: _nextTool still waits, and the new
        // change shows it. A colour chosen 0.1 seconds after a tool, whose way aside takes 0.3, so
        // brings both in one move. The targets are absolute, so the container still ends in its
        // place when it starts from halfway.
        _change?.Kill();
        _change = Tween.CreateSet("changeTool");
        var way = _change.AddTrack(0);
        way.AddUIMoveTo(ToolContainer, Aside, secondsAway, EaseType.EaseInQuad, ShowTool);
        way.AddUIMoveTo(ToolContainer, default, secondsBack, back);
        _change.Play();
        return _change;
    }

    private void ShowTool()
    {
        // Null when only the colour changes; then the present module stays and just takes the new
        // colour.
        if (_nextTool != null)
        {
            if (_selectedTool != null)
                ToolBox.DestroyModule(_selectedTool);
            (_selectedTool, _nextTool) = (_nextTool, null);
            _selectedTool.Node.IsSwitchedOn = true;
        }

        _selectedTool?.SetColor(_currentColor);
    }
}
