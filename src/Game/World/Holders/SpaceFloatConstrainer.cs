/*
 * Holds one pet or toy at a time: TryConstrainObject notes it and gives it this node to follow,
 * Update turns the node while the place is taken, and ReleaseConstraint frees the place again.
 */
namespace Pelmora.World.Holders;

/// <summary>Open space: whoever is let go of here floats, and turns slowly.</summary>
public sealed class SpaceFloatConstrainer : Component, IConstrainer
{
    /// <summary>
    /// A full turn takes 30 seconds.
    /// </summary>
    private const float DegreesPerSecond = 12;

    private IConstrainable? _floating;

    public Node SourceTransform => Node;
    public ConstrainType ConstrainType => ConstrainType.Pet | ConstrainType.Object;
    public bool ConstrainScale => false;

    public bool TryConstrainObject(IConstrainable constrainable)
    {
        if (_floating != null || !constrainable.CurrentlyConstrainable || (constrainable.ConstrainType & ConstrainType) == 0)
            return false;
        _floating = constrainable;
        constrainable.SetConstrained(this, Vector3.Zero, Vector3.Zero, constrainZRotation: false);
        return true;
    }

    public void ReleaseConstraint(IConstrainable constrainable)
    {
        // A call for anything else leaves the place taken.
        if (_floating == constrainable)
            _floating = null;
    }

    protected override void Update()
    {
        if (_floating != null)
            Node.LocalAngles += new Vector3(0, 0, DegreesPerSecond * Clock.DeltaSeconds);
    }
}
