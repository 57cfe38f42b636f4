using Pelmora.Engine.Animation;

namespace Pelmora.Activities.Arcade.IceCream;

/// <summary>What the child moves. It catches the first scoop of a round, and carries all others.</summary>
public sealed class IceCreamCone : Component
{
    public required Collider ColliderRef { get; set; }

    /// <summary>It breathes until the first scoop lies on it.</summary>
    public required ClipPlayer Invitation { get; set; }
}
