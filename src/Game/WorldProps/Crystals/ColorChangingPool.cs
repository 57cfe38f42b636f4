namespace Pelmora.WorldProps.Crystals;

/// <summary>
/// Swallows a crystal that falls into it, and its pool takes the crystal's colour. It holds nothing, so it is never full.
/// </summary>
public sealed class ColorChangingPool : Constrainer
{
    private const float SinkSeconds = 0.5f;

    private readonly List<IConstrainable> _constrainedObjects = [];

    public required CrystalCavePool Pool { get; set; }
    public override Node SourceTransform => Node;

    public override bool CanConstrain(IConstrainable? constrainable) =>
        this.Accepts(constrainable) && !_constrainedObjects.Contains(constrainable);

    public override bool TryConstrainObject(IConstrainable constrainable)
    {
        if (!CanConstrain(constrainable))
            return false;
        OnConstrainObject(constrainable);
        _constrainedObjects.Add(constrainable);
        return true;
    }

    public override void ReleaseConstraint(IConstrainable constrainable) => _constrainedObjects.Remove(constrainable);

    protected override void OnConstrainObject(IConstrainable constrainable)
    {
        base.OnConstrainObject(constrainable);
        constrainable.ShowShadow(false);
        if (constrainable.SceneObject.FindInChildren<ColorCrystalShard>(evenInactive: true) is not { } shard
            || constrainable.Draggable is not { } draggable)
            return;

        // It sinks where it met the water, and cannot be fished out.
        draggable.DropAnimation?.Kill();
        draggable.DisableColliders();
        shard.Run(shard.AnimateSplash());
        Pool.NewCrystalColor(shard.ColorIndex);

        // The crystal's own wait: it must go even if the cave goes first.
        draggable.Tween.Wait(SinkSeconds, () =>
        {
            ReleaseConstraint(constrainable);
            draggable.RemoveFromScene();
        });
    }
}
