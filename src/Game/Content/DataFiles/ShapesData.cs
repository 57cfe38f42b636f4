namespace Pelmora.Content.DataFiles;

/// <summary>The toys that shapes turn into.</summary>
public sealed class ShapesData : DataFile
{
    public List<ShapeObjectsData> ShapeObjects = [];
}

public sealed class ShapeObjectsData : BaseData
{
    public string Name = "";

    /// <summary>Its template.</summary>
    [NamesAsset<Template>] public string Object = "";
}
