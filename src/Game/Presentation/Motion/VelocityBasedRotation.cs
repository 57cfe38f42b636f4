namespace Pelmora.Presentation.Motion;

/// <summary>Rolls a ball the way it moves.</summary>
public sealed class VelocityBasedRotation : Component
{
    private Vector3 _previousPosition;

    /// <summary>Degrees for each unit that it moves, times the frames of a second.</summary>
    public float TurnSpeedRatio { get; set; }

    protected override void OnStart() => _previousPosition = Node.Position;

    protected override void Update()
    {
        var way = Node.Position - _previousPosition;
        _previousPosition = Node.Position;
        var turn = (way.X < 0 ? 1 : -1) * way.Length() * Clock.DeltaSeconds * TurnSpeedRatio;
        Node.LocalRotation *= Angles.Turn(0, 0, turn);
    }
}
