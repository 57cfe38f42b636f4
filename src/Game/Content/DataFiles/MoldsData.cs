namespace Pelmora.Content.DataFiles;

/// <summary>The moulds of the lab, and what can be mixed in.</summary>
public sealed class MoldsData : DataFile
{
    /// <summary>The one that the lab begins with.</summary>
    public string DefaultMold = "";
    public string DefaultMoldModifier = "";
    public List<MoldData> Molds = [];
    public List<MoldModifierData> MoldModifiers = [];
}

/// <summary>Id and name are the same, since unlocks ask for one and release dates for the other.</summary>
public sealed class MoldData : BaseInventoryData
{
    public string Name = "";
    public string Icon = "";
    public string Shape = "";
    public string ShapeBlur = "";
    public string Shading = "";
}

/// <inheritdoc cref="MoldData"/>
public sealed class MoldModifierData : BaseData
{
    public string Name = "";
    public string Icon = "";

    /// <summary>The templates of what falls into the tank, and of what that does in the tank and in the mould.</summary>
    public string Item = "";
    public string TankFX = "";
    public string FX = "";
}
