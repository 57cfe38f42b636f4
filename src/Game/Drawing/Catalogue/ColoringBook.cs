namespace Pelmora.Drawing.Catalogue;

/// <summary>A book of the library, with the ids of its pages in their order.</summary>
public sealed class ColoringBook(ColoringBookData data, string cover)
{
    public string Id => data.Id;
    public string Name => data.Name;
    public ColoringType Type => data.Type;
    public IReadOnlySet<string> PageTags { get; } = data.PageTags.ToHashSet();
    public List<string> Pages { get; } = [];

    /// <summary>The name of its cover.</summary>
    public string AssetName => cover;

    /// <summary>None until the covers are loaded.</summary>
    public Picture? Cover { get; set; }
}
