namespace Pelmora.WorldProps.Slides;

/// <summary>Rides on a crayon of a conveyor, and lets go of what stands on it at the end of the way.</summary>
public sealed class EscalatorStep : Constrainer
{
    /// <summary>Further up it takes nobody, or it would snatch whoever has just got off the step before it.</summary>
    private const float LastShareToBoard = 0.75f;

    public required CrayonSplineFollower SplineFollower { get; set; }

    public override bool CanConstrain(IConstrainable? constrainable) =>
        SplineFollower.Share < LastShareToBoard && base.CanConstrain(constrainable);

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
