namespace Pelmora.Content.DataFiles;

/// <summary>The colouring books of the library.</summary>
public sealed class ColoringBooksData : DataFile
{
    public List<ColoringBookData> Books = [];
}

public sealed class ColoringBookData : BaseData
{
    public string Name = "";
    public ColoringType Type;
    [NamesAsset<Texture>] public string Cover = "";

    /// <summary>For computers that speak British English, when the cover has words.</summary>
    [NamesAsset<Texture>(MayBeEmpty = true)] public string AlternateCover = "";

    /// <summary>Others are not shown.</summary>
    public bool Active;

    /// <summary>The book holds all pages that have one of these.</summary>
    public List<string> PageTags = [];
    public List<string> GroupTags = [];
}
