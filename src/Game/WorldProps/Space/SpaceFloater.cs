namespace Pelmora.WorldProps.Space;

/// <summary>The free body that carries one pet or thing through open space.</summary>
public sealed class SpaceFloater : Component
{
    private const int MostDraws = 100;

    /// <summary>A throw counts as at least this fast.</summary>
    public float DragMagnitudeMax { get; set; } = 2;
    public float VelocityMax { get; set; } = 7;
    public float ForceStrength { get; set; } = 50;
    public float TorqueStrength { get; set; } = 0.25f;
    public required RigidBody Rigidbody { get; set; }
    public IConstrainable? Constrainable { get; private set; }

    public static Vector3 RandomUnitVector()
    {
        for (var draw = 0; draw < MostDraws; draw++)
        {
            if (Chance.InsideBall().Direction is var direction && direction != Vector3.Zero)
                return direction;
        }

        return Vector3.One;
    }

    /// <summary>Sets off the way that it was shot, or else the way that it was thrown.</summary>
    public void SetConstrainable(IConstrainable? constrainable, Vector3 dragVelocity)
    {
        Constrainable = constrainable;
        if (constrainable == null)
            return;
        AddForce(constrainable.ConstrainVectorData
            ?? ForceStrength * MathF.Max(dragVelocity.Length(), DragMagnitudeMax) * dragVelocity.Direction with { Z = 0 });
        constrainable.ConstrainVectorData = null;
        constrainable.ShowShadow(false);
    }

    public void AddForce(Vector3 forceVector) => Rigidbody.AddImpulse(forceVector);

    /// <summary>Lets go of what it carries, for another holder to take, and is gone.</summary>
    public IConstrainable? HandOver()
    {
        var carried = Constrainable;
        carried?.ReleaseConstrained(reset: false, enableBehavior: false);
        carried?.CurrentlyConstrainable = true;
        return carried;
    }

    protected override void OnStart() => Rigidbody.AddTorqueImpulse(RandomUnitVector() * TorqueStrength);

    protected override void PhysicsUpdate()
    {
        if (Rigidbody.Velocity.Length() > VelocityMax)
            Rigidbody.Velocity = Rigidbody.Velocity.Direction * VelocityMax;
    }
}
