namespace Pelmora.Drawing.Tools.Tiles;

/// <summary>A colour alone: ink for the stamps, or paint for an egg.</summary>
public sealed class StampColorModule() : ChoiceTile<SwatchData>("SwatchData")
{
    /// <summary>Keeps white apart from what lies behind it.</summary>
    public Image? Outline { get; set; }

    public override void MarkSelected()
    {
        IsSelected = true;
        Highlight.IsSwitchedOn = true;
    }

    protected override void Show(SwatchData item)
    {
        var color = item.ToColor();
        Fill.Color = color;
        Outline?.Node.IsSwitchedOn = color == Color.White;
        if (color == Color.White)
            Highlight.Find<Image>()?.Color = new(0.75f, 0.75f, 0.75f);
        Highlight.IsSwitchedOn = false;
    }

    protected override void Choose(SwatchData item) => Signal.Send(SignalType.SelectStampColor, item);
}
