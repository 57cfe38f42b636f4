namespace Pelmora.Content.DataFiles;

/// <summary>A part that new pets may grow.</summary>
public sealed class PetPartData : BaseData
{
    public PetPartType Type;

    /// <summary>Its template.</summary>
    [NamesAsset<Template>(MayBeEmpty = true)] public string PrefabId = "";

    /// <summary>How often it is chosen, compared with the others of its type.</summary>
    public float Weight;
}

/// <summary>Where on the pet it grows. Data files hold the numbers.</summary>
public enum PetPartType
{
    NONE,
    BASE,
    HEAD,
    TOP_HEAD,
    SIDE_HEAD,
    BODY,
    TAIL,
}
