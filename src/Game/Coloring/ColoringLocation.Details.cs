namespace Pelmora.Coloring;

// What the location before can ask for beyond the page. Each wish holds for one visit.
public sealed partial class ColoringLocation
{
    private void ReadTools()
    {
        if (TakeDestination("Tools") is { Length: > 0 } tools)
            Tools = tools.Split(',');
        if (Enum.TryParse<ToolType>(TakeDestination("DefaultTool"), out var tool))
            DefaultTool = tool;
    }

    /// <summary>Plain paper in a colour.</summary>
    private void ReadBackground()
    {
        var color = "";
        if (!LocationStateInfo.GetString(SaveFile.Destination, "BackgroundColor", ref color))
            return;

        // It comes as a yes or as any text, and only reading it as text leaves both as they are.
        if (TakeDestination("ClearBackground") is not ("" or SaveField.Unwritten))
            (PageBackground as Image)?.Picture = null;
        if (Color.TryParse(TakeDestination("BackgroundColor"), out var paper))
            PageBackground.Color = paper;
    }
}
