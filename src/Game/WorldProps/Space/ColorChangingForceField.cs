using Pelmora.WorldProps.Crystals;

namespace Pelmora.WorldProps.Space;

/// <summary>Draws in a crystal that floats by and keeps it; the bubble takes its colour.</summary>
public sealed class ColorChangingForceField : Constrainer
{
    /// <summary>All that is left of the crystal, which is no longer a thing to carry.</summary>
    private Node? _crystal;

    public required FieldGenerator FieldGenerator { get; set; }
    public override Node SourceTransform => AttachPoints[0];

    /// <summary>It needs no free place: it makes room.</summary>
    public override bool CanConstrain(IConstrainable? constrainable) =>
        this.Accepts(constrainable) && Constrainables[0] != constrainable;

    public override void OnTriggerEnter(Collider other)
    {
        // What it would not take floats on undisturbed.
        if (other.Node.FindInParents<SpaceFloater>() is { Constrainable: { } carried } floater && this.Fits(carried))
            TryConstrainObject(floater.HandOver()!);
    }

    public override bool TryConstrainObject(IConstrainable constrainable)
    {
        if (!CanConstrain(constrainable))
            return false;
        MakeRoom();
        constrainable.SceneObject.Rotation = Quaternion.Identity;
        return base.TryConstrainObject(constrainable);
    }

    protected override void OnConstrainObject(IConstrainable constrainable)
    {
        base.OnConstrainObject(constrainable);
        foreach (var child in SourceTransform.Children.ToArray())
            child.Destroy();
        constrainable.ShowShadow(false);
        if (constrainable.SceneObject.FindInChildren<ColorCrystalShard>(evenInactive: true) is not { } shard
            || constrainable.Draggable is not { } draggable)
            return;
        FieldGenerator.ChangeColor(shard.ColorIndex);
        _crystal = draggable.Container;
        draggable.DisableColliders();
        draggable.Destroy();
    }

    protected override void OnDestroyed() => _crystal?.Destroy();

    /// <summary>A crystal is used up. Anything else is the child's to keep, and floats on.</summary>
    private void MakeRoom()
    {
        _crystal?.Destroy();
        if (Constrainables[0] is { Draggable: not null } held)
        {
            held.ReleaseConstrained(reset: false, enableBehavior: false);
            held.CurrentlyConstrainable = true;
            SpaceFloatConstrainer.FindLoaded()?.TryConstrainObject(held);
        }
    }
}
