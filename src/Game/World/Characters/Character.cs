using Pelmora.Pets.Bodies;

namespace Pelmora.World.Characters;

/// <summary>A pet as it lives in a map.</summary>
public sealed class Character : Component
{
    /// <summary>That of the pet whose body it is; empty without one.</summary>
    public string Id => Find<PetBase>()?.PetDef?.Id ?? "";

    /// <summary>All that is seen of it.</summary>
    public Node? ModelObject { get; set; }
    public CharacterAnimatorController? AnimationController { get; set; }

    /// <summary>Whether it does as it likes.</summary>
    public bool IsBehaviorEnabled { get; private set; } = true;

    public void SetBehaviorEnabled(bool enabled) => IsBehaviorEnabled = enabled;
}
