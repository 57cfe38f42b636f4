namespace Pelmora.Drawing.Photos;

/// <summary>Where photos of one kind are kept, and how many.</summary>
public sealed class MediaTypeSetting
{
    public MediaType Type { get; set; }

    /// <summary>Within the folder of all that the child made, with a slash at its end.</summary>
    public string Folder { get; set; } = "";
    public string DataFilename { get; set; } = "";

    /// <summary>The oldest is thrown away when there are more, which no child gets to.</summary>
    public int MaxSaved { get; set; } = 100_000;
}
