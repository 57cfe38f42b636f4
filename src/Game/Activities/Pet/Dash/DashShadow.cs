namespace Pelmora.Activities.Pet.Dash;

/// <summary>Lies on whatever is below the runner, and so tells where it will land.</summary>
public sealed class DashShadow : Component
{
    private const float Reach = 20;

    public required DashPlayer Player { get; set; }

    protected override void LateUpdate()
    {
        if (PhysicsWorld.Current.Ray(Player.CalculateCenter(), -Vector3.UnitY, Reach, Player.GroundMask) is not { } ground)
            return;
        Node.Position = Node.Position with { Y = ground.Point.Y };
        Node.LocalScale = new(1 - ground.Distance / Reach);
    }
}
