namespace Pelmora.Drawing.Tools;

/// <summary>A location that wants every colour picked in it at once, as the hatchery does for its egg.</summary>
public interface IBaseColorTaker
{
    void SetBaseColor(Color color);
}

/// <summary>A row of colours at the lower edge, for every activity in which a child picks one.</summary>
public sealed class ColorSelection_Ctrl : DialogController
{
    private const float SlideWay = 300;

    private SwatchData[] _colorsData = [];
    private int _mostColors;
    private SwatchData? _selected;

    /// <summary>The lists of the colours file.</summary>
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

    /// <summary>Comes up from below.</summary>
    public required Node Container { get; set; }
    public required InfiniteScroll ColorsScroll { get; set; }

    /// <summary>The child itself has chosen a colour.</summary>
    public BoundEvent Picked { get; } = new();

    public static SwatchData[] GetSet(ColorSet set)
    {
        var colors = Managers.DataHub.GetData<ColorsData>();
        return ColorsDrawer.Find(set switch
        {
            ColorSet.Stamp => colors?.StampColors,
            ColorSet.Egg => colors?.EggColors,
            ColorSet.ColorPop => colors?.ColorPopColors,
            ColorSet.CrayonSort => colors?.CrayonSortColors,
            ColorSet.ColorBots => colors?.ColorBotsColors,
            ColorSet.Shapes => colors?.ShapesColors,
            ColorSet.Letters => colors?.LettersColors,
            ColorSet.GlitterDots => colors?.GlitterDotColors,
            ColorSet.Glow => colors?.GlowColors,
            _ => colors?.BasicColors,
        });
    }

    /// <summary>Offers other colours.</summary>
    /// <param name="swatchName">the template of one colour</param>
    /// <param name="scrollSpacing">from one to the next</param>
    public void SetColorSet(ColorSet set, string swatchName, float scrollSpacing)
    {
        _colorsData = GetSet(set);
        _selected = _colorsData.LastOrDefault();
        ColorsScroll.Clear();
        ColorsScroll.HorzSpacing = scrollSpacing;
        FitTray();
        SelectRandomColor();
        ColorsScroll.SetItems(_colorsData, this, InvType.Egg, swatchName, _selected);
    }

    public void PickColor(SwatchData data)
    {
        var color = data.ToColor();
        if (ColorsScroll.ScrollingIsEnabled)
            ColorsScroll.JumpToItem(data);
        Managers.LocationManager.GetCurrentLocation<IBaseColorTaker>()?.SetBaseColor(color);
        // Some listen for the swatch, others for the colour.
        Signal.Send(SignalType.SelectColor, data);
        Signal.Send(SignalType.SelectPlainColor, color);
    }

    /// <summary>Picks another colour, as if the child had tapped it.</summary>
    public void PickRandomColor()
    {
        if (SelectRandomColor() && _selected != null)
            PickColor(_selected);
    }

    protected override void OnInitialize()
    {
        Container.Box?.Place -= new Vector2(0, SlideWay);
        _mostColors = ColorsScroll.Width;
        Listen(SignalType.SelectStampColor, PickColor);
        Listen(SignalType.SelectStampColor, _ => Picked.Invoke());
        SetColorSet(ColorSet.Basic, "EggColor_Swatch", 108);
    }

    protected override void OnEnter() => SlideUp(Container, SlideWay, 0.5f, Entered);
    protected override void OnExit() => SlideDown(Container, SlideWay, 0.25f, Exited);

    /// <summary>A few colours stand there once, on a tray of their length.</summary>
    private void FitTray()
    {
        var before = ColorsScroll.Width;
        ColorsScroll.Width = Math.Min(_mostColors, _colorsData.Length);
        var tray = Container.UseBox();
        tray.Size += new Vector2((ColorsScroll.Width - before) * ColorsScroll.HorzSpacing * ColorsScroll.Node.LocalScale.X, 0);
    }

    private bool SelectRandomColor()
    {
        var start = Chance.Range(0, _colorsData.Length);
        for (var i = 0; i < _colorsData.Length; i++)
        {
            var candidate = _colorsData[(start + i) % _colorsData.Length];
            if (candidate == _selected)
                continue;
            _selected = candidate;
            return true;
        }

        return false;
    }
}
