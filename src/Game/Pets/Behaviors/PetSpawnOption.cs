namespace Pelmora.Pets.Behaviors;

/// <summary>An interesting place, such as a swing, where a pet can already be when the child comes.</summary>
public sealed class PetSpawnOption : Component
{
    /// <summary>False when there is no room.</summary>
    public bool TrySpawnPet(IConstrainable pet) => Find<IConstrainer>()?.TryConstrainObject(pet) ?? false;
}
