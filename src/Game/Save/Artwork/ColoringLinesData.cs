namespace Pelmora.Save.Artwork;

/// <summary>Which page a drawing was made on.</summary>
public sealed class ColoringLinesData
{
    /// <summary>The name of an asset, or the place of a picture that a child has made, within the game's folder.</summary>
    public string ColoringLinesAsset = "";
    public bool IsVector;
    public bool IsUserCreated;
    public string ColoringRegionsAsset = "";
    public bool RegionsIsVector;
    public ColoringType LinesType;
}
