/*
 * Offers the unlocked patterns in one scroll and keeps the coloring surface in step with the
 * chosen one. Activate looks up the first choice, HandleOpen sets it on the surface before the
 * drawer slides in, and HandlePatternSelect does the same for each later choice.
 */
namespace Pelmora.Drawing.Tools.Drawers;

/// <summary>The patterns that a roller or a bucket can bring onto the page.</summary>
public sealed class PatternsDrawer : ColoringDrawer
{
    private PatternItem? _selectedPattern;

    public required InfiniteScroll Scroll { get; set; }

    protected override InfiniteScroll? MainScroll => Scroll;

    protected override void Activate()
    {
        _selectedPattern = Find(SelectedId.Length > 0 ? SelectedId : Hud?.SelectedPattern ?? "");
        Scroll.SetItems(Managers.Inventory.GetUnlockedItemList<PatternItem>(InvType.Pattern), ToolBox, InvType.Pattern,
            "PatternSwatch", _selectedPattern);
        Scroll.SetSelected(_selectedPattern);
    }

    protected override void HandleOpen()
    {
        if (_selectedPattern != null)
            Surface?.ColoringSurface?.HandleSetPattern(_selectedPattern);
        Listen(SignalType.SelectPattern, HandlePatternSelect);
        base.HandleOpen();
    }

    private static PatternItem? Find(string id) => Managers.Inventory.GetItem<PatternItem>(InvType.Pattern, id);

    private void HandlePatternSelect(string id)
    {
        // The signal brings only an id. One that leads to no pattern leaves the old choice, the
        // surface and the tool box as they are.
        if (Find(id) is not { } pattern)
            return;
        _selectedPattern = pattern;
        Surface?.ColoringSurface?.HandleSetPattern(pattern);
        ToolBox.SetSelected(id);
    }
}
