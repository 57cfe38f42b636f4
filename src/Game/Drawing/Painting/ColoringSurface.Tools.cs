namespace Pelmora.Drawing.Painting;

// What the child picks from the tool box.
public sealed partial class ColoringSurface
{
    private const string GraphicsDeviceType = "OpenGL";

    public void HandleBrushChange(string brushId)
    {
        if (brushId == CurrentBrushContext.Brush.Id)
            return;
        if (FindBrush(brushId) is { } brush)
            PutDown().SetTool(brush);
        else
            HandleColoringToolScaleChange(1);
    }

    public void HandleColorChange(SwatchData swatch)
    {
        if (Color.TryParse(swatch.Color, out var color))
            PutDown().SetColor(color);
    }

    public void HandleColoringToolScaleChange(float scale) => PutDown().SetScale(scale);

    public void HandleSetPattern(PatternItem pattern)
    {
        Log.Message($"Setting Pattern to: \n{pattern}");
        SetPattern(PutDown(), pattern);
    }

    public void HandleSetStamp(StampItem stamp)
    {
        Log.Message($"Coloring Surface - Setting Stamp to: {stamp.Name}");
        PutDown().SetStamp(stamp);
    }

    public void SetBrush(BrushItem brush) => PutDown().SetTool(brush);

    public void SetBrushSize(float size)
    {
        Log.Message($"[TEST] Setting Brush Size to: {size}");
        PutDown().SetSize(size);
    }

    public void SetBrushSpacing(float spacing) => PutDown().Brush.Spacing = spacing;

    public void SetBrushTip(Texture tip)
    {
        PutDown().Brush.Tip = tip;
        CurrentBrushContext.ApplyBrush();
    }

    /// <summary>A stroke that is under way goes on in the new colour, as that of a rainbow spray does.</summary>
    public void SetBrushColor(Color color) => CurrentBrushContext.SetColor(color);

    public void SetBrushTapering(float length, EaseType ease) =>
        (PutDown().Brush.TaperLength, CurrentBrushContext.Brush.TaperEaseType) = (length, ease);

    /// <summary>
    /// The tool for whoever changes it. A finger may be drawing with it right now; what it has drawn so far stays as it is.
    /// </summary>
    private BrushContext PutDown()
    {
        FinishStroke();
        return CurrentBrushContext;
    }

    private static void SetPattern(BrushContext hand, PatternItem pattern)
    {
        if (Managers.Inventory.GetItem<BrushItem>(InvType.Brush, hand.Brush.Id) is { } brush)
            hand.SetPattern(pattern, brush);
        else
            Log.Warning($"For the selected pattern: {pattern.Id}, no brush can be found with id: {pattern.BrushId}.");
    }

    /// <summary>The brush, or the one that stands in for it on this kind of machine.</summary>
    private static BrushItem? FindBrush(string id)
    {
        var replacement = Managers.DataHub.GetData<BrushesData>()?.ReplacementBrushes
            .Find(brush => brush.GraphicsDeviceType == GraphicsDeviceType && brush.BrushId == id);
        if (replacement is { ReplacementBrushId.Length: > 0 })
            id = replacement.ReplacementBrushId;
        var found = Managers.Inventory.GetItem<BrushItem>(InvType.Brush, id);
        if (found == null)
            Log.Warning($"The selected brush: {id} cannot be found.");
        return found;
    }
}
