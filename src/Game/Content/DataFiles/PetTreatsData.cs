namespace Pelmora.Content.DataFiles;

/// <summary>What pets eat, and how it can taste.</summary>
public sealed class PetTreatsData : DataFile
{
    public List<PetTreatData> Treats = [];
    public List<PetTreatFlavorData> Flavors = [];
}

public sealed class PetTreatData : BaseData
{
    public string Icon = "";

    /// <summary>Its template.</summary>
    public string TreatPrefab = "";
    public string Thumbnail = "";
}

/// <summary>A flavour with its pictures and its colours, as RRGGBB.</summary>
public sealed class PetTreatFlavorData : BaseData
{
    public string Icon = "";
    public string Icon2 = "";
    public string Background = "";
    public string Particle = "";
    public string BaseColor = "";
    public string AccentColor = "";
    public string ShadeColor = "";

    /// <summary>What the treat is covered with.</summary>
    public string TreatTexture = "";

    /// <summary>The template of what happens when it is eaten.</summary>
    public string EffectsPrefab = "";
}
