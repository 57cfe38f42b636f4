namespace Pelmora.Pets.Behaviors;

/// <summary>Makes a pet of the world curious about its node when the child plays with it.</summary>
public sealed class PetAttractor : Component, IPetAttractor
{
    public string AttractorName { get; set; } = "";

    public void Attract() => WorldEnvironment.S_World_Environment?.WorldPetDirector.AttractPet(Node, AttractorName);
}
