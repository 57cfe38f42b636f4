namespace Pelmora.Activities.Arcade.IceCream;

/// <summary>What the child moves. It catches the first scoop of a round, and carries all others.</summary>
public sealed class IceCreamCone : Component
{
    public required Collider ColliderRef { get; set; }
}
