namespace Pelmora.Presentation.Motion;

/// <summary>Rolls a ball the way it moves.</summary>
public sealed class VelocityBasedRotation : Component
{
    /// <summary>Degrees for each unit that it moves, times the frames of a second.</summary>
    public float TurnSpeedRatio { get; set; }

    /// <summary>Where it was a frame ago. At first it is as if it had rolled in from here.</summary>
    public Vector3 PreviousPosition { get; set; }

    protected override void Update()
    {
        var way = Node.Position - PreviousPosition;
        PreviousPosition = Node.Position;
        var turn = (way.X < 0 ? 1 : -1) * way.Length() * Clock.DeltaSeconds * TurnSpeedRatio;
        Node.LocalRotation *= Angles.Turn(0, 0, turn);
    }
}
