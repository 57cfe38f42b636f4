namespace Pelmora.Pets;

/// <summary>Keeps the child's pets.</summary>
public sealed class PetBuilder : ManagerBase
{
    public List<PetDefinition> PetsList { get; } = [];

    /// <summary>True when one of the pets hatched here and did not come with the game.</summary>
    public bool HasNonCompanionPet => PetsList.Exists(pet => !IsCompanionPet(pet.Id));

    public bool IsCompanionPet(string id) => id.Contains("Companion", StringComparison.Ordinal);

    public void BuildDefaultPets() { }
}

public sealed class PetDefinition : BaseData;
