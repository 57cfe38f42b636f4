namespace Pelmora.Save.Pets;

/// <summary>The file of all pets; the newest is the last.</summary>
public sealed class UserPets : DataFile
{
    public List<PetDefinition> Pets = [];
}
