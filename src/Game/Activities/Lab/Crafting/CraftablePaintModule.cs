namespace Pelmora.Activities.Lab.Crafting;

/// <summary>One paint in the tray. Tapping takes it; carried to the toy, it paints at once.</summary>
public sealed class CraftablePaintModule : InfiniteScrollModule
{
    private Color _color = Color.White;

    /// <summary>All that has the colour.</summary>
    public required IReadOnlyList<Graphic> Fill { get; set; }

    /// <summary>The mark of the paint that is taken.</summary>
    public Image? Selected { get; set; }
    public SwatchData? Data { get; private set; }

    public override void SetData(BaseInventoryData data)
    {
        if (data is not SwatchData swatch)
        {
            Log.Error("Error: Could not convert data to CraftablePartUIItem.");
            return;
        }

        Node.Name = swatch.Id;
        _color = Color.TryParse(swatch.Color, out var color) ? color : Color.White;
        foreach (var graphic in Fill)
            graphic.Color = _color;
        base.SetData(data);
        Data = swatch;
        // The tray makes its paints anew whenever they come into sight.
        if (Managers.LocationManager.GetCurrentLocation<CraftingLocation>() is { } workshop)
            Mark(workshop.SelectedColor);
    }

    public override void Select()
    {
        DefaultSelectAnim();
        IsSelected = false;
        Signal.Send(SignalType.CraftableColorSelect, _color);
    }

    public override void MarkSelected() => DefaultSelectAnim();
    public override void Unselect() => IsSelected = false;
    public override void Reset() { }
    public override void DragOut() { }

    public override void ReleaseDragOut(Vector2 position) => Signal.Send(SignalType.CraftableColorDrop, _color, position);

    protected override void Initialize()
    {
        Selected?.Node.IsSwitchedOn = false;
        Listen(SignalType.CraftableColorSelect, Mark);
    }

    private void Mark(Color chosen) => Selected?.Node.IsSwitchedOn = chosen.IsSame(_color);
}
