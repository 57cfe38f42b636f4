namespace Pelmora.Save.Pets;

/// <summary>The file that says where the pets live.</summary>
public sealed class PetHabitatAssignments : DataFile
{
    public List<PetHabitatAssignment> Assignments = [];
}

/// <summary>Says where a pet lives.</summary>
public sealed class PetHabitatAssignment
{
    public string PetId = "";
    public string HabitatId = "";
}
