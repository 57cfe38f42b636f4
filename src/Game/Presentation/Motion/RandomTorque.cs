namespace Pelmora.Presentation.Motion;

/// <summary>Sets a body spinning, each time about another axis.</summary>
public sealed class RandomTorque : Component
{
    public float TorqueStrength { get; set; } = 0.25f;

    /// <summary>None is the first on the node or below it.</summary>
    public RigidBody? Rigidbody { get; set; }

    protected override void OnStart() =>
        (Rigidbody ?? Node.FindInChildren<RigidBody>())?.AddTorqueImpulse(RandomDirection() * TorqueStrength);

    private static Vector3 RandomDirection()
    {
        var chance = Chance;
        // As many directions point up as down when height and turn are drawn evenly.
        var height = chance.Range(-1f, 1);
        var (sine, cosine) = MathF.SinCos(chance.Range(0, MathF.Tau));
        var width = MathF.Sqrt(1 - height * height);
        return new(cosine * width, height, sine * width);
    }
}
