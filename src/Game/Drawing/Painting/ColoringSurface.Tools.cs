using Pelmora.Content.Items;

namespace Pelmora.Drawing.Painting;

// What the child picks from the tool box.
public sealed partial class ColoringSurface
{
    public void HandleBrushChange(string brushId)
    {
        if (brushId == CurrentBrushContext.Brush.Id)
            return;
        if (FindBrush(brushId) is { } brush)
            CurrentBrushContext.SetTool(brush);
        else
            HandleColoringToolScaleChange(1);
    }

    public void HandleColorChange(SwatchData swatch)
    {
        if (Color.TryParse(swatch.Color, out var color))
            SetBrushColor(color);
    }

    public void HandleColoringToolScaleChange(float scale) => CurrentBrushContext.SetScale(scale);

    public void HandleSetPattern(PatternItem pattern)
    {
        Log.Message($"Setting Pattern to: \n{pattern}");
        SetPattern(CurrentBrushContext, pattern);
    }

    public void HandleSetStamp(StampItem stamp)
    {
        Log.Message($"Coloring Surface - Setting Stamp to: {stamp.Name}");
        CurrentBrushContext.SetStamp(stamp);
    }

    public void SetBrush(BrushItem brush) => CurrentBrushContext.SetBrush(brush);

    public void SetBrushSize(float size)
    {
        Log.Message($"[TEST] Setting Brush Size to: {size}");
        CurrentBrushContext.SetSize(size);
    }

    public void SetBrushSpacing(float spacing) => CurrentBrushContext.Brush.Spacing = spacing;

    public void SetBrushTip(Texture tip)
    {
        CurrentBrushContext.Brush.Tip = tip;
        CurrentBrushContext.ApplyBrush();
    }

    public void SetBrushColor(Color color) => CurrentBrushContext.SetColor(color);

    public void SetBrushTapering(float length, EaseType ease) =>
        (CurrentBrushContext.Brush.TaperLength, CurrentBrushContext.Brush.TaperEaseType) = (length, ease);

    private static void SetPattern(BrushContext hand, PatternItem pattern)
    {
        if (Managers.Inventory?.GetItem<BrushItem>(InvType.Brush, hand.Brush.Id) is { } brush)
            hand.SetPattern(pattern, brush);
        else
            Log.Warning($"For the selected pattern: {pattern.Id}, no brush can be found with id: {pattern.BrushId}.");
    }

    private static BrushItem? FindBrush(string id)
    {
        var brush = Managers.Inventory?.GetItem<BrushItem>(InvType.Brush, id);
        if (brush == null)
            Log.Warning($"The selected brush: {id} cannot be found.");
        return brush;
    }
}
