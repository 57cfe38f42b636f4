namespace Pelmora.Progression.Quests;

/// <summary>Lets something hidden turn and bob, so that it can be seen from afar.</summary>
public sealed class QuestWorldCollectable : Component
{
    private float _time;

    public required Node Object { get; set; }

    /// <summary>They bob along, and do not turn.</summary>
    public required Node Particles { get; set; }

    /// <summary>Ups and downs a second.</summary>
    public float BounceSpeed { get; set; } = 1;
    public float BounceMagnitude { get; set; } = 0.3f;
    public float RotationSpeed { get; set; } = 360;

    /// <summary>Only its height counts.</summary>
    public Vector3 Offset { get; set; } = Vector3.UnitY;

    protected override void Update()
    {
        var seconds = Clock.DeltaSeconds;
        Object.LocalAngles += new Vector3(0, RotationSpeed * seconds, 0);
        _time = (_time + seconds * MathF.Tau * BounceSpeed) % MathF.Tau;
        var height = Offset.Y + MathF.Sin(_time) * BounceMagnitude;
        Object.LocalPosition = Object.LocalPosition with { Y = height };
        Particles.LocalPosition = Particles.LocalPosition with { Y = height };
    }
}
