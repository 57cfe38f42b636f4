namespace Pelmora.WorldProps.Slides;

/// <summary>Rides on a crayon of a conveyor, and lets go of what stands on it at the end of the way.</summary>
public sealed class EscalatorStep : Constrainer
{
    public required CrayonSplineFollower SplineFollower { get; set; }

    public void ReleaseConstrainedObjects(bool reset)
    {
        foreach (var rider in Constrainables.ToArray())
        {
            if (rider is null or Component { IsDestroyed: true })
                continue;
            rider.ReleaseConstrained(reset, enableBehavior: true);

            // A slide may wait at the top.
            rider.CurrentlyConstrainable = true;
        }
    }

    protected override void OnEnabled() => Listen(SplineFollower.EndReached, SplineFollowerOnEndReached);

    private void SplineFollowerOnEndReached() => ReleaseConstrainedObjects(reset: false);
}
