namespace Pelmora.Activities.Learning.RoboLogic;

/// <summary>Passes on the moment of the cannon's animation at which the ball leaves.</summary>
public sealed class RoboLogicCannon : Component
{
    public BoundEvent Fired { get; } = new();

    public void OnCannonFired() => Fired.Invoke();
}
