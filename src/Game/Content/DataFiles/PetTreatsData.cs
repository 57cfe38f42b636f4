namespace Pelmora.Content.DataFiles;

/// <summary>What pets eat, and how it can taste.</summary>
public sealed class PetTreatsData : DataFile
{
    public List<PetTreatData> Treats = [];
    public List<PetTreatFlavorData> Flavors = [];
}

public sealed class PetTreatData : BaseData
{
    [NamesAsset<Picture>] public string Icon = "";

    /// <summary>Its template.</summary>
    [NamesAsset<Template>] public string TreatPrefab = "";
    [NamesAsset<Picture>] public string Thumbnail = "";
}

/// <summary>A flavour with its pictures and its colours, as RRGGBB.</summary>
public sealed class PetTreatFlavorData : BaseData
{
    [NamesAsset<Picture>] public string Icon = "";
    [NamesAsset<Picture>] public string Icon2 = "";
    [NamesAsset<Picture>] public string Background = "";
    [NamesAsset<Picture>] public string Particle = "";
    [NamesColor] public string BaseColor = "";
    [NamesColor] public string AccentColor = "";
    [NamesColor] public string ShadeColor = "";

    /// <summary>What the treat is covered with.</summary>
    [NamesAsset<Texture>] public string TreatTexture = "";

    /// <summary>The template of what happens when it is eaten.</summary>
    [NamesAsset<Template>] public string EffectsPrefab = "";
}
