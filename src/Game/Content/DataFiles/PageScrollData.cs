namespace Pelmora.Content.DataFiles;

/// <summary>A page as it stands in the list of one book.</summary>
public sealed class PageScrollData : BaseInventoryData
{
    public PageScrollData(string bookId, string pageId, ColoringType type)
    {
        Id = $"{bookId}_{pageId}";
        Group = bookId;
        (BookId, PageId, Type) = (bookId, pageId, type);
    }

    public string PageId { get; }
    public string BookId { get; }
    public ColoringType Type { get; }

    /// <summary>It wears a badge.</summary>
    public bool New { get; set; }
}
