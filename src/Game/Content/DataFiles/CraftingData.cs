namespace Pelmora.Content.DataFiles;

/// <summary>What can be built and painted in the workshop.</summary>
public sealed class CraftingData : DataFile
{
    public List<CraftableData> Craftables = [];

    /// <summary>Knows it by any longer id too, such as that of one that a child has built.</summary>
    public CraftableData? GetCraftable(string id) =>
        Craftables.Find(craftable => id.Contains(craftable.Id, StringComparison.Ordinal));
}

public sealed class CraftableData : BaseInventoryData
{
    /// <summary>Its template.</summary>
    [NamesAsset<Template>] public string PrefabName = "";

    /// <summary>What the ids of drawings on it begin with.</summary>
    public string SaveId = "";

    /// <summary>Clouds, Ferns or Space.</summary>
    public string BackgroundName = "";

    /// <summary>Fingers turn the node above the model, and not the model.</summary>
    public bool ManualRotationTargetsParent = true;

    // In units of the canvas that it stands on.
    public Vector3 Offset;
    public Vector3 Scale = Vector3.One;
    public Vector3 Rotation;

    // While it is drawn on; this offset alone is in units of the world.
    public Vector3 DrawingOffset;
    public Vector3 DrawingScale = Vector3.One;
    public Vector3 DrawingRotation;

    // While it is sprayed.
    public Vector3 SprayOffset;
    public Vector3 SprayScale = Vector3.One;
    public Vector3 SprayRotation;

    /// <summary>The least and the most that it turns about each axis, in degrees.</summary>
    public Vector2 XRotationLimits = new(float.NegativeInfinity, float.PositiveInfinity);
    public Vector2 YRotationLimits = new(float.NegativeInfinity, float.PositiveInfinity);
    public Vector2 ZRotationLimits = new(float.NegativeInfinity, float.PositiveInfinity);

    public List<CraftableSection> Sections = [];
}

/// <summary>A place on a craftable, and what the tray offers for it. Its template has both under the same ids.</summary>
public sealed class CraftableSection : BaseInventoryData
{
    public List<CraftablePart> Parts = [];
}

public sealed class CraftablePart : BaseInventoryData
{
    /// <summary>The template that it is made from.</summary>
    [NamesAsset<Template>] public string CraftablePartPrefab = "";
    [NamesAsset<Picture>] public string Icon = "";
    public int Order;
}
