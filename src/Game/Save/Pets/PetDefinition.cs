namespace Pelmora.Save.Pets;

/// <summary>
/// One pet of the child, as it is kept in the pet file. Whoever changes it saves it with <see cref="PetBuilder.SaveUserPets"/>.
/// </summary>
public sealed class PetDefinition : BaseData
{
    /// <summary>The item of its body; its parts are items too, in the order in which they are put on.</summary>
    public string BaseAsset = "";
    public List<string> Parts = [];

    /// <summary>As RRGGBB. It shows as long as the pet has no drawing.</summary>
    public string BaseColor = "";

    /// <summary>The file of its drawing in the folder of skins; empty for none.</summary>
    public string TexturePath = "";

    /// <summary>What it wears, in the order in which it was put on.</summary>
    public List<string> Accessories = [];
    public PetName PetName;

    public Color GetBaseColor() => Color.TryParse(BaseColor, out var color) ? color.WithAlpha(1) : Color.White;
}
