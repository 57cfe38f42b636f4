namespace Pelmora.Pets;

/// <summary>Says where a pet lives.</summary>
public sealed class PetHabitatAssignment
{
    public string PetId = "";
    public string HabitatId = "";
}
