namespace Pelmora.World.Trains;

/// <summary>
/// The looks of a locomotive or a car: its wheels roll as far as it has come, and it differs from its neighbours.
/// </summary>
public sealed class RollingStock : Component
{
    public required SplineFollower Positioner { get; set; }

    /// <summary>The wheels are modelled with a radius of 1, so that the scale of each node is theirs.</summary>
    public IReadOnlyList<Node> Axles { get; set; } = [];

    /// <summary>Its place among its siblings tells which of them is shown.</summary>
    public IReadOnlyList<Node> Bodies { get; set; } = [];

    protected override void OnStart()
    {
        for (var i = 0; i < Bodies.Count; i++)
            Bodies[i].IsSwitchedOn = i == Node.SiblingIndex % Bodies.Count;
    }

    protected override void LateUpdate()
    {
        for (var i = 0; i < Axles.Count; i++)
            Axles[i].LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, Positioner.Distance / Axles[i].LocalScale.Y);
    }
}
