namespace Pelmora.WorldProps.Machines;

/// <summary>A circus cannon: whoever is dropped in flies out when the fuse has burnt down. A drag tilts it.</summary>
public sealed class WorldCannon : Touchable, IConstrainer, ITriggerStay
{
    private const float SquashSeconds = 0.08f;
    private const float EffectSeconds = 10;

    private readonly HiddenRenderers _constrainableRenderers = new();
    private IConstrainable? _constrainedObject;
    private FrameTask? _fireCoroutine;

    /// <summary>Both between 0 and 360.</summary>
    public Vector2 CannonRotationRange { get; set; }
    public float FireForce { get; set; }

    /// <summary>It points along its own x.</summary>
    public required Node Barrel { get; set; }

    /// <summary>What the load flies on; it rests at the origin of its parent.</summary>
    public required RigidBody ProjectileContrainer { get; set; }
    public required Canvas FuseCanvas { get; set; }

    /// <summary>In seconds.</summary>
    public float FuseLength { get; set; }

    /// <summary>Made on the barrel when the fuse is lit.</summary>
    public required Template FireEffect { get; set; }
    public ConstrainType ConstrainType { get; set; }
    public SoundId LoadSound { get; set; }
    public SoundId FireSound { get; set; }

    public Node SourceTransform => ProjectileContrainer.Node;
    public bool ConstrainScale => false;

    /// <summary>A shot whose load was taken out has to be over, or the next one would miss it and stay inside.</summary>
    public bool CanConstrain(IConstrainable? constrainable) =>
        _constrainedObject == null && _fireCoroutine is not { Running: true } && this.Accepts(constrainable);

    public bool TryConstrainObject(IConstrainable constrainable)
    {
        if (!CanConstrain(constrainable))
            return false;
        constrainable.SetConstrained(this, Vector3.Zero, new(0, 90, 0), constrainZRotation: false);
        OnConstrainObject(constrainable);
        return true;
    }

    public void ReleaseConstraint(IConstrainable constrainable)
    {
        if (_constrainedObject != constrainable)
            return;
        _constrainedObject = null;
        _constrainableRenderers.Show();
    }

    public void OnTriggerStay(Collider other)
    {
        if (other.Carried() is { } constrainable)
            TryConstrainObject(constrainable);
    }

    public void FireCannon()
    {
        if (_fireCoroutine is not { Running: true })
            _fireCoroutine = Run(FireRoutine());
    }

    public override void Drag(Vector2 position, Vector2 delta)
    {
        // One that is past a limit goes no further that way, and does not jump back either.
        var degrees = Barrel.LocalAngles.Z;
        var step =
            Math.Clamp(delta.Y, MathF.Min(CannonRotationRange.X - degrees, 0), MathF.Max(CannonRotationRange.Y - degrees, 0));
        Barrel.LocalRotation *= Angles.Turn(0, 0, step);
        base.Drag(position, delta);
    }

    protected override void OnStart() => FuseCanvas.Camera = WorldEnvironment.S_Env_Camera;

    protected override void OnDisabled() => _constrainedObject?.LeaveBehind();

    private void OnConstrainObject(IConstrainable constrainable)
    {
        _constrainedObject = constrainable;
        _constrainableRenderers.Hide(constrainable.SceneObject);
        Squash(0.9f, 1.1f, 1);
        this.PlayHere(LoadSound);
        FireCannon();
    }

    private void Squash(params ReadOnlySpan<float> factors)
    {
        var set = Tween.CreateSet("scale");
        var track = set.AddTrack(0);
        foreach (var factor in factors)
            track.AddScaleTo(Barrel, new Vector3(Barrel.LocalScale.X * factor), SquashSeconds, EaseType.EaseOutQuad);
        set.Play();
    }

    private IEnumerator<Step> FireRoutine()
    {
        WorldEnvironment.S_World_Environment?.WorldPetDirector.AttractPet(Node, "cannon");
        var effect = FireEffect.Spawn(Barrel);
        _constrainedObject?.Pose(AnimNames.PET_CannonFly);
        this.PlayOwnSound(FireSound);
        yield return Step.Seconds(FuseLength);

        Squash(1.1f, 1);
        var (container, home) = (ProjectileContrainer, SourceTransform.Parent);
        container.Node.SetParent(null);
        container.AddForce(container.Node.Right * FireForce);
        container.GravityScale = 1;
        yield return Step.Seconds(0.1f);
        _constrainableRenderers.Show();
        Run(LevelProjectileRoutine());
        yield return Step.Seconds(0.4f);
        _constrainedObject?.Pose(AnimNames.GENERIC_Moving);
        yield return Step.Seconds(0.5f);

        // It is still in the air, where it would stay if it were only let go of. It wakes when it has landed.
        _constrainedObject?.Throw(container.Velocity with { Y = 0 } / 16);
        (container.GravityScale, container.Velocity, container.AngularVelocity) = (0, Vector3.Zero, Vector3.Zero);
        container.Node.SetParent(home);
        (container.Node.LocalPosition, container.Node.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
        effect.Add(new SelfDestructUtil { Durration = EffectSeconds });
    }

    private IEnumerator<Step> LevelProjectileRoutine()
    {
        var from = SourceTransform.LocalRotation;
        return Gradually.Over(0.4f, share => SourceTransform.LocalRotation = Quaternion.Lerp(from, Quaternion.Identity, share));
    }
}
