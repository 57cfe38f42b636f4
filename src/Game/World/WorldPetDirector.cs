using System.Diagnostics.CodeAnalysis;

namespace Pelmora.World;

/// <summary>Brings the pets of the world together, and to whatever the child has just played with.</summary>
public sealed class WorldPetDirector : Component
{
    public float DistanceBetweenPetsRequiredForGreetings => 15;

    public bool TryGetClosestPet(Character source, float minimumDistance, [NotNullWhen(true)] out Character? closest) => (closest = null) != null;
    public void TryInitiatePetGreeting(Character pet, Character friend) { }
    public bool PetIsControlledByWorldPetDirector(string petId) => false;
    public void AttractPet(Node attractor, string name) { }
}
