/*
 * Turns the node about the chosen local axes by speed times frame time, so at -180 a full turn
 * takes two seconds at any frame rate.
 */
namespace Pelmora.Presentation.Motion;

/// <summary>Turns its node for ever.</summary>
public sealed class IdleSpinner : Component
{
    /// <summary>In degrees per second.</summary>
    public float RotationSpeed { get; set; } = -180;
    public bool XAxis { get; set; }
    public bool YAxis { get; set; }
    public bool ZAxis { get; set; } = true;

    protected override void Update()
    {
        var turn = RotationSpeed * Clock.DeltaSeconds;
        Node.LocalRotation *= Angles.Turn(XAxis ? turn : 0, YAxis ? turn : 0, ZAxis ? turn : 0);
    }
}
