namespace Pelmora.Navigation.Studio.Machines;

/// <summary>A cog that turns.</summary>
public sealed class CogBehavior : Component
{
    /// <summary>Turns in a minute, against the clock.</summary>
    public float RPM { get; set; }

    protected override void Update() => Node.LocalRotation *= Angles.Turn(0, 0, Clock.DeltaSeconds * RPM * 6);
}
