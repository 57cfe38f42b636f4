/*
 * Fills the scrolling tray with a set of paints and announces the one that is taken by signals,
 * which the workshop and the drawing tools hear. SetColorSet has to come before PickRandomColor,
 * which chooses from the loaded swatches.
 */
namespace Pelmora.Activities.Lab.Crafting;

/// <summary>The tray with the paints.</summary>
public sealed class CraftingPaintSelection_Ctrl : DialogController
{
    private const float Spacing = 300;

    private SwatchData[] _colorsData = [];
    private SwatchData? _selected;

    public required InfiniteScroll Scroll { get; set; }

    public void SetColorSet(ColorSelection_Ctrl.ColorSet set)
    {
        LoadData(set);
        Scroll.Clear();
        Scroll.HorzSpacing = Spacing;
        if (_selected == null)
            return;
        Scroll.SetItems(_colorsData, this, InvType.None, "CraftablePaint_Swatch", _selected);
        PickColor(_selected);
    }

    public void LoadData(ColorSelection_Ctrl.ColorSet set)
    {
        _colorsData = ColorSelection_Ctrl.GetSet(set);
        // The last swatch is taken at first; an empty set gives null, and the tray then stays
        // cleared.
        _selected = _colorsData.LastOrDefault();
    }

    /// <summary>Takes a paint, which the tools for drawing take as well.</summary>
    public void PickColor(SwatchData swatch)
    {
        Scroll.JumpToItem(swatch);
        Signal.Send(SignalType.SelectColor, swatch);
        Signal.Send(SignalType.CraftableColorSelect, swatch.ToColor());
    }

    /// <summary>Any but the one that is taken.</summary>
    public void PickRandomColor()
    {
        if (_colorsData.Length == 0)
            return;
        // Walks round from a random place: of five swatches, with start 4 already taken, the next
        // is (4 + 1) % 5 = 0. A lone swatch that is taken already changes nothing.
        var start = Chance.Range(0, _colorsData.Length);
        for (var i = 0; i < _colorsData.Length; i++)
        {
            var swatch = _colorsData[(start + i) % _colorsData.Length];
            if (swatch == _selected)
                continue;
            _selected = swatch;
            PickColor(swatch);
            return;
        }
    }
}
