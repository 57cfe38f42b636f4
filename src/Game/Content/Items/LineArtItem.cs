namespace Pelmora.Content.Items;

/// <summary>The lines of a page in one book.</summary>
public sealed class LineArtItem : BaseData
{
    public LineArtItem(string bookId, string pageId) => Id = $"{bookId}_{pageId}";

    public Picture? Asset { get; set; }
    public string Name { get; set; } = "";
}
