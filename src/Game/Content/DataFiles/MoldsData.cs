namespace Pelmora.Content.DataFiles;

/// <summary>The moulds of the lab, and what can be mixed in.</summary>
public sealed class MoldsData : DataFile
{
    /// <summary>The one that the lab begins with.</summary>
    [NamesEntry(nameof(Molds))] public string DefaultMold = "";
    [NamesEntry(nameof(MoldModifiers))] public string DefaultMoldModifier = "";
    [Lists(InvType.Mold)] public List<MoldData> Molds = [];
    [Lists(InvType.MoldModifier)] public List<MoldModifierData> MoldModifiers = [];
}

/// <summary>Id and name are the same, since unlocks ask for one and release dates for the other.</summary>
public sealed class MoldData : BaseInventoryData
{
    public string Name = "";
    [NamesAsset<Picture>] public string Icon = "";
    [NamesAsset<Picture>] public string Shape = "";
    [NamesAsset<Picture>] public string ShapeBlur = "";
    [NamesAsset<Picture>] public string Shading = "";
}

/// <inheritdoc cref="MoldData"/>
public sealed class MoldModifierData : BaseData
{
    public string Name = "";
    [NamesAsset<Picture>] public string Icon = "";

    /// <summary>The templates of what falls into the tank, and of what that does in the tank and in the mould.</summary>
    [NamesAsset<Template>] public string Item = "";
    [NamesAsset<Template>] public string TankFX = "";
    [NamesAsset<Template>] public string FX = "";
}
