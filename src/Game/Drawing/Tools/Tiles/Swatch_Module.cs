namespace Pelmora.Drawing.Tools.Tiles;

/// <summary>A colour in the shape of a tool. Taking it takes the tool as well.</summary>
public class Swatch_Module : InfiniteScrollModule
{
    /// <summary>The tool that it belongs to; none for a colour alone.</summary>
    public ToolType Tool { get; set; }
    public required Node Highlight { get; set; }

    /// <summary>What takes on the colour.</summary>
    public IReadOnlyList<Image> Fills { get; set; } = [];

    /// <summary>What lies over that and keeps its own colours, such as a label.</summary>
    public IReadOnlyList<Image> Overlays { get; set; } = [];

    /// <summary>Its own copy, which may take on the tool.</summary>
    public SwatchData Data { get; private set; } = new();

    public override void SetData(BaseInventoryData data)
    {
        if (data is not SwatchData swatch)
        {
            Log.Error("Error");
            return;
        }

        base.SetData(data);
        Node.Name = data.Id;
        Data = swatch.Copy();
        var color = swatch.ToColor();
        foreach (var fill in Fills)
            fill.Color = color;
    }

    public override void Select()
    {
        Mark();
        Signal.Send(SignalType.SelectColor, Data);
        if (Data.ToolType == ToolType.None)
            Data.ToolType = Tool;
        Managers.SoundManager.PlaySound(Data.Audio);
        if (Tool == ToolType.None || !ColoringHud_Ctrl.FindMainBrushes().TryGetValue(Tool, out var brush))
            return;
        Signal.Send(SignalType.SelectColoringTool, Data.ToolType);
        if (brush.Length > 0)
            Signal.Send(SignalType.SelectBrush, brush);
    }

    public override void Unselect()
    {
        if (IsSelected)
            Highlight.IsSwitchedOn = false;
        IsSelected = false;
    }

    public override void MarkSelected()
    {
        Mark();
        Highlight.Box?.Place = default;
    }

    protected override void Initialize() => Highlight.IsSwitchedOn = false;

    private void Mark()
    {
        DefaultSelectAnim();
        Highlight.IsSwitchedOn = true;
    }
}
