namespace Pelmora.Activities.Lab.Crafting;

/// <summary>The tray with the paints.</summary>
public sealed class CraftingPaintSelection_Ctrl : DialogController
{
    public enum ColorSet
    {
        Basic,
        Stamp,
        Egg,
        ColorPop,
        CrayonSort,
        ColorBots,
        Shapes,
        Letters,
        GlitterDots,
        Glow,
    }

    private const float Spacing = 300;

    private SwatchData[] _colorsData = [];
    private SwatchData? _selected;

    public required InfiniteScroll Scroll { get; set; }

    public static IReadOnlyList<string> GetSet(ColorSet set)
    {
        var colors = Managers.DataHub.GetData<ColorsData>() ?? new();
        return set switch
        {
            ColorSet.Stamp => colors.StampColors,
            ColorSet.Egg => colors.EggColors,
            ColorSet.ColorPop => colors.ColorPopColors,
            ColorSet.CrayonSort => colors.CrayonSortColors,
            ColorSet.ColorBots => colors.ColorBotsColors,
            ColorSet.Shapes => colors.ShapesColors,
            ColorSet.Letters => colors.LettersColors,
            ColorSet.GlitterDots => colors.GlitterDotColors,
            ColorSet.Glow => colors.GlowColors,
            _ => colors.BasicColors,
        };
    }

    public void SetColorSet(ColorSet set)
    {
        LoadData(set);
        Scroll.Clear();
        Scroll.HorzSpacing = Spacing;
        if (_selected == null)
            return;
        Scroll.SetItems(_colorsData, this, InvType.None, "CraftablePaint_Swatch", _selected);
        PickColor(_selected);
    }

    public void LoadData(ColorSet set)
    {
        _colorsData = [.. GetSet(set).Select(id => Managers.Inventory.GetItem<SwatchData>(InvType.Color, id)).OfType<SwatchData>()];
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
