namespace Pelmora.World.Meadow;

/// <summary>Something on a stalk: it sways in the wind, and swings when somebody pushes it.</summary>
public sealed class Swaying : Component
{
    private const float Stiffness = 90;
    private const float Damping = 3.5f;

    private float _degrees;
    private float _speed;

    /// <summary>How far the wind bends it, in degrees.</summary>
    public float Wind { get; set; } = 4;

    /// <summary>How far a push bends it.</summary>
    public float Swing { get; set; } = 28;

    public void Push() => _speed = Swing * MathF.Sqrt(Stiffness) * (_speed > 0 ? -1 : 1);

    protected override void Update()
    {
        var clock = Clock;
        _speed -= (_degrees * Stiffness + _speed * Damping) * clock.DeltaSeconds;
        _degrees += _speed * clock.DeltaSeconds;
        // Gusts wander over the meadow.
        var wind = Wind * MathF.Sin((float)clock.Seconds * 1.3f - Node.Position.X * 0.8f) * (0.7f + 0.3f * MathF.Sin((float)clock.Seconds * 0.37f));
        Node.LocalAngles = Node.LocalAngles with { Z = _degrees + wind };
    }
}
