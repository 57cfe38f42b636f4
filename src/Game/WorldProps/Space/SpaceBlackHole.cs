namespace Pelmora.WorldProps.Space;

/// <summary>
/// Pulls in the bodies in its trigger, shrinks them and sends them out of its exit. The exit is another one, which pushes.
/// </summary>
public sealed class SpaceBlackHole : Component, ITriggerEnter, ITriggerExit
{
    private const float GravitationalConstant = 6.672e-11f;
    private const float SwallowedWithin = 1.5f;
    private const float FullSizeFrom = 5;
    private const float HeardLeavingWithin = 3;

    /// <summary>Too small to be seen; a body of no size at all would be lost to the triggers.</summary>
    private const float SmallestScale = 0.01f;

    private readonly List<RigidBody> _rigidbodies = [];

    public float Mass { get; set; }
    public float ExitSpeed { get; set; }
    public bool IsExit { get; set; }

    /// <summary>Where what it swallows comes out.</summary>
    public Node ExitTransform { get => field ?? Node; set; }

    /// <summary>As the child sees it: depth does not count.</summary>
    public float DistanceFromBlackHole(Vector3 position) => ((position - Node.Position) with { Z = 0 }).Length();

    /// <summary>The impulse of one step. It is the same for all bodies, so heavy ones come slowly.</summary>
    public Vector3 CalculateAcceleration(RigidBody body)
    {
        var way = Node.Position - body.Node.Position;
        return way.Direction == Vector3.Zero
            ? Vector3.Zero
            : way.Direction * (Mass * GravitationalConstant / way.LengthSquared() * Clock.DeltaSeconds);
    }

    public void OnTriggerEnter(Collider other)
    {
        if (other.Node.FindInParents<RigidBody>() is not { } body || _rigidbodies.Contains(body))
            return;
        _rigidbodies.Add(body);
        if (IsExit && DistanceFromBlackHole(body.Node.Position) < HeardLeavingWithin)
            Run(PlaySoundWithDelay("Space_Black_Hole_Out", 0.5f));
    }

    public void OnTriggerExit(Collider other)
    {
        if (other.Node.FindInParents<RigidBody>() is { } body)
            _rigidbodies.Remove(body);
    }

    protected override void PhysicsUpdate()
    {
        _rigidbodies.RemoveAll(static body => !body.Exists());
        foreach (var body in _rigidbodies)
        {
            // Measured before it is sent away, or it would show at the exit in its full size for a frame.
            var distance = DistanceFromBlackHole(body.Node.Position);
            if (distance < SwallowedWithin && !IsExit)
                Swallow(body);
            else
                Pull(body);
            body.Node.LocalScale =
                new(Math.Clamp((distance - SwallowedWithin) / (FullSizeFrom - SwallowedWithin), SmallestScale, 1));
        }
    }

    private void Swallow(RigidBody body)
    {
        this.PlayHere("Space_Black_Hole_In");
        var velocity = body.Velocity.Direction * ExitSpeed;
        body.Velocity = velocity.Length() < 1 ? Vector3.UnitX * ExitSpeed : velocity;
        body.Node.Position = ExitTransform.Position;
    }

    private void Pull(RigidBody body)
    {
        body.AddImpulse(CalculateAcceleration(body) * (IsExit ? -1 : 1));
        if (IsExit && body.Velocity.Length() > ExitSpeed)
            body.Velocity = body.Velocity.Direction * ExitSpeed;
    }

    private IEnumerator<Step> PlaySoundWithDelay(SoundId sound, float delaySeconds)
    {
        yield return Step.Seconds(delaySeconds);
        this.PlayHere(sound);
    }
}
