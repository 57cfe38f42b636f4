using Pelmora.Engine.Files;

namespace Pelmora.Save.Artwork;

/// <summary>What a photo is of. Lists of photos hold the numbers.</summary>
public enum MediaType
{
    PetPortrait,
    PetSelfie,
    ARCapture,
}

/// <summary>The list of all photos in one folder.</summary>
public sealed class MediaData : DataFile
{
    public List<MediaDefinition> Media = [];
}

/// <summary>One photo of a list.</summary>
public sealed class MediaDefinition : BaseData
{
    public int MediaType;

    /// <summary>The name of its file in the folder.</summary>
    public string MediaFile = "";

    /// <summary>When it was last taken, in UTC ticks.</summary>
    [Ticks] public long Date;

    /// <summary>Whatever the taker wants to know later, such as the id of the pet.</summary>
    public string TypeData = "";
}
