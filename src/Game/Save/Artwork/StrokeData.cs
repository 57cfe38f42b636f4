namespace Pelmora.Save.Artwork;

/// <summary>A stroke as drawings keep it: the points where the finger was, and the tool that it held.</summary>
public sealed class StrokeData
{
    /// <summary>The id of a brush.</summary>
    public string ToolId = "";
    public Color StrokeColor;
    public float StrokeSize;
    public string PatternId = "";
    public string StampId = "";
    public List<Vector2> StrokePoints = [];
    public float ScaleModifier = 1;

    /// <summary>The same tool, for another line.</summary>
    public StrokeData WithPoints(IEnumerable<Vector2> points)
    {
        var stroke = (StrokeData)MemberwiseClone();
        stroke.StrokePoints = [.. points];
        return stroke;
    }

    public void SetTool(string toolId) => (ToolId, PatternId, StampId) = (toolId, "", "");
}
