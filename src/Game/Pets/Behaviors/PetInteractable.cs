namespace Pelmora.Pets.Behaviors;

/// <summary>The base of what pets play with.</summary>
public abstract class PetInteractable : Component
{
    public virtual void Activate() { }
}
