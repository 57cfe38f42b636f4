namespace Pelmora.Activities.Pet;

/// <summary>Something that a pet can eat.</summary>
public sealed class PetTreat : Component
{
    /// <summary>The id of its kind.</summary>
    public string TypeId { get; set; } = "";
}
