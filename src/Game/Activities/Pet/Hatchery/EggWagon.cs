namespace Pelmora.Activities.Pet.Hatchery;

/// <summary>
/// Rolls along under the egg with its wheels on the rails. Where the line ends it stays behind, and the egg leaps into the nest.
/// </summary>
public sealed class EggWagon : Component
{
    /// <summary>What the stations move.</summary>
    public required Node Platform { get; set; }

    /// <summary>Lies between the platform and the egg.</summary>
    public required Node Leap { get; set; }
    public required Node LineEnd { get; set; }
    public required Node Nest { get; set; }
    public IReadOnlyList<Node> Wheels { get; set; } = [];
    public float WheelRadius { get; set; } = 60;
    public float LeapHeight { get; set; } = 260;

    protected override void LateUpdate()
    {
        var (x, end) = (Platform.Position.X, LineEnd.Position.X);
        Node.XPositionSet(MathF.Min(x, end));
        for (var i = 0; i < Wheels.Count; i++)
            Wheels[i].LocalAngles = new(0, 0, -float.RadiansToDegrees(Node.Position.X / WheelRadius));
        var flown = Math.Clamp((x - end) / (Nest.Position.X - end), 0, 1);
        Leap.LocalPosition = new(0, 4 * LeapHeight * flown * (1 - flown), 0);
    }
}
