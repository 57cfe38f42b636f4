/*
 * Gives a space rock its looks, mass and spin at random when it starts, and puts a shatter effect
 * in its place when it is touched. OnStart has ChooseLooks draw the colour, mesh and scale, then
 * works out the mass from that scale. Touch reads the same colour index and scale again, so that
 * the pieces match the rock they replace.
 */
namespace Pelmora.WorldProps.Space;

/// <summary>A tumbling rock of any shape, size and colour, which bursts at the first touch.</summary>
public sealed class AsteroidDestructible : Touchable
{
    private const float SecondsUntilQuestIsDone = 3;

    /// <summary>
    /// Indexes AsteroidColors and DustColors alike, so the two lists have to keep the same order.
    /// </summary>
    private int _chosenColorIndex;
    private float _scale = 1;

    /// <summary>Stands in for it until it has chosen its looks.</summary>
    public Node? ReferenceToDelete { get; set; }
    public required IReadOnlyList<Mesh> Meshes { get; set; }

    /// <summary>Its one particle is the rock.</summary>
    public required Particles AsteroidParticleSystem { get; set; }
    public required IReadOnlyList<Color> AsteroidColors { get; set; }

    /// <summary>One for each of the <see cref="AsteroidColors"/>.</summary>
    [OneForEach(nameof(AsteroidColors))] public required IReadOnlyList<Color> DustColors { get; set; }

    /// <summary>Its root has an <see cref="AsteroidShatterEffect"/>.</summary>
    public required Template ShatterEffectPrefab { get; set; }
    public float ScaleMin { get; set; } = 0.3f;
    public float ScaleMax { get; set; } = 1.5f;
    public float TorqueStrengthMin { get; set; } = 2.5f;
    public float TorqueStrengthMax { get; set; } = 2.5f;
    public float ForceStrengthMin { get; set; } = 2.5f;
    public float ForceStrengthMax { get; set; } = 2.5f;

    /// <summary>Its mass at a scale of 1.</summary>
    public float NormalizedMass { get; set; } = 10;
    public required RigidBody Rigidbody { get; set; }

    /// <summary>It sets off along its forward axis.</summary>
    public bool DriftOnStart { get; set; }
    public float InitialSpeed { get; set; }
    public bool DragOn { get; set; } = true;
    public bool ConstrainZOn { get; set; } = true;

    public float RandomTorque() => Chance.Range(TorqueStrengthMin, TorqueStrengthMax);
    public float RandomForce() => Chance.Range(ForceStrengthMin, ForceStrengthMax);

    public override void Touch(Vector2 position, Vector3 hitPoint)
    {
        base.Touch(position, hitPoint);
        WorldEnvironment.S_World_Environment?.WorldPetDirector.AttractPet(Node, "Asteroid");
        this.PlayHere("Space_Asteroid_Break");
        // The effect hangs on the rock's parent, since a child of the rock would go with it in the
        // Destroy below.
        var effect = ShatterEffectPrefab.Spawn<AsteroidShatterEffect>(Node.Parent, Node.LocalPosition);
        effect.SetColor(AsteroidColors[_chosenColorIndex]);
        effect.SetDustColor(DustColors[_chosenColorIndex]);
        (effect.Node.Rotation, effect.Node.LocalScale) = (Node.Rotation, new(_scale));
        effect.Node.Get<Particles>().Play();
        Signal.Send(SignalType.WorldInteraction, "Asteroid", SecondsUntilQuestIsDone);
        Node.Destroy();
    }

    protected override void OnStart()
    {
        base.OnStart();
        ReferenceToDelete?.Destroy();
        // Read before ChooseLooks turns the node at random; afterwards Forward would point
        // anywhere instead of where the scene aimed it.
        var driftDirection = Node.Forward;
        ChooseLooks();
        // Grows in step with the scale, not the volume: with a NormalizedMass of 10, a scale of
        // 0.3 weighs 3 and one of 1.5 weighs 15.
        Rigidbody.Mass = _scale * NormalizedMass;
        // With both torque limits at 2.5 the strength is fixed, and chance decides the axis alone.
        Rigidbody.AngularVelocity += RandomTorque() * SpaceFloater.RandomUnitVector();
        if (!DragOn)
            Rigidbody.Drag = 0;
        if (!ConstrainZOn)
            Rigidbody.Frozen = Axes.None;
        if (DriftOnStart)
            Rigidbody.Velocity = InitialSpeed * driftDirection;
    }

    private void ChooseLooks()
    {
        // The upper end is left out, so with 4 colours this gives 0 to 3.
        _chosenColorIndex = Chance.Range(0, AsteroidColors.Count);
        AsteroidParticleSystem.Mesh = Chance.Pick(Meshes);
        AsteroidParticleSystem.Extinguish();
        AsteroidParticleSystem.StartIn(AsteroidColors[_chosenColorIndex]);
        AsteroidParticleSystem.Play();
        _scale = Chance.Range(ScaleMin, ScaleMax);
        (Node.LocalScale, Node.LocalAngles) =
            (new(_scale), new(Chance.Range(0f, 360f), Chance.Range(0f, 360f), Chance.Range(0f, 360f)));
    }
}
