/*
 * Poses a rider and hides its shadow, shows the shadow again on release, and tells the see-saw
 * both times so that the plank heads the right way.
 */
namespace Pelmora.WorldProps.Rides;

/// <summary>One end of a see-saw.</summary>
public sealed class SeeSawSeat : Constrainer
{
    public required SeeSawController SeeSawController { get; set; }

    /// <summary>
    /// An empty list and a null first entry both count as free.
    /// </summary>
    public bool HasObject => Constrainables is [not null, ..];

    public override void ReleaseConstraint(IConstrainable constrainable)
    {
        base.ReleaseConstraint(constrainable);
        constrainable.ShowShadow(true);
        SeeSawController.OnRemoveObject(this);
    }

    protected override void OnConstrainObject(IConstrainable constrainable)
    {
        base.OnConstrainObject(constrainable);
        constrainable.ShowShadow(false);
        constrainable.Pose("Sit");
        SeeSawController.OnAddObject(this);
    }
}
