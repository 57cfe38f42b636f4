using Pelmora.Engine.Animation;

namespace Pelmora.Activities.Pet.Dash;

/// <summary>Throws the runner high into the air.</summary>
public sealed class Springboard : Component
{
    /// <summary>Is held still until the runner comes.</summary>
    public required Skeleton Animation { get; set; }

    public float Velocity { get; set; } = 40;

    public void Activate() => Animation.TimeScale = 1;

    protected override void OnStart() => Animation.TimeScale = 0;
}
