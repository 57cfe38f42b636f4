namespace Pelmora.Coloring;

// What the location before can ask for beyond the page. Each wish holds for one visit.
public sealed partial class ColoringLocation
{
    private void ReadTools()
    {
        if (LocationStateInfo.Take(DestinationKey.Tools) is { Length: > 0 } tools)
            Tools = tools.Split(',');
        if (Enum.TryParse<ToolType>(LocationStateInfo.Take(DestinationKey.DefaultTool), out var tool))
            DefaultTool = tool;
    }

    /// <summary>Plain paper in a colour. What has been drawn before stays on the paper that it was drawn for.</summary>
    private void ReadBackground()
    {
        if (LocationStateInfo.Take(DestinationKey.ClearBackground))
            (PageBackground as Image)?.Picture = null;
        if (Color.TryParse(LocationStateInfo.Take(DestinationKey.BackgroundColor), out var paper)
            && (!IsContinued || ColoringSerialization.IsBlank(_coloringPageSaveId)))
            Surface.PaperColor = paper;
    }
}
