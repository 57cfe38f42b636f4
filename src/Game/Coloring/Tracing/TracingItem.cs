namespace Pelmora.Coloring.Tracing;

/// <summary>A picture to draw after, in the list of the library.</summary>
public sealed class TracingItem : BaseInventoryData
{
    public TracingItem(TracingPageData data) => (Id, Group, Data) = (data.Id, $"{data.Difficulty}", data);

    public TracingPageData Data { get; }
    public Template? Tracing { get; set; }
    public string Theme => Data.Theme;
    public Picture? Thumbnail { get; set; }
}
