namespace Pelmora.WorldProps.Slides;

/// <summary>Keeps a thing just as it has come off a slide, and goes when the child takes that away.</summary>
public sealed class SlideEndConstrainer : Constrainer
{
    public static void Park(IConstrainable thing, Node slide)
    {
        var place = new Node(nameof(SlideEndConstrainer), slide) { Position = thing.SceneObject.Position,
            Rotation = Quaternion.Identity };

        // Pets go round another walker.
        place.Add(new FloorWalker { Speed = 0, Radius = 0.5f });
        place.Add<SlideEndConstrainer>().ConstrainObject(thing);
        if (!thing.CurrentlyConstrained)
            place.Destroy();
    }

    /// <summary>What has just left a holder is not free to be taken, and is taken here all the same.</summary>
    public override bool CanConstrain(IConstrainable? constrainable) =>
        constrainable != null && Constrainables[0] == null && (constrainable.ConstrainType & ConstrainType) != 0;

    public void ConstrainObject(IConstrainable constrainable)
    {
        RotationOffset = constrainable.SceneObject.WorldAngles;
        TryConstrainObject(constrainable);
    }

    public override void ReleaseConstraint(IConstrainable constrainable)
    {
        base.ReleaseConstraint(constrainable);
        constrainable.SceneObject.FindInChildren<FloorBlocker>()?.Enabled = false;
        Node.Destroy();
    }

    protected override void OnCreated()
    {
        ConstrainType =
            ConstrainType.Pet | ConstrainType.Object | ConstrainType.Logs | ConstrainType.Projectile | ConstrainType.PixelArt;
        AttachPoints = [Node];
        base.OnCreated();
    }
}
