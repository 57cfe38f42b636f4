namespace Pelmora.WorldProps.Space;

/// <summary>Open space: whatever is let go of in its triggers gets a floater of its own, and drifts.</summary>
public sealed class SpaceFloatConstrainer : Constrainer, ISpaceFloatConstrainer
{
    private readonly List<SpaceFloater> _spaceFloaters = [];
    private readonly HashSet<IConstrainable> _constrainablesInFields = [];
    private bool _spaceReady;

    /// <summary>Its root has a <see cref="SpaceFloater"/>.</summary>
    public required Template FloaterPrefab { get; set; }
    public override bool ConstrainScale => true;

    /// <summary>That of the scene that was loaded last.</summary>
    public static SpaceFloatConstrainer? FindLoaded() =>
        SceneTree.Current.FindAll<SpaceFloatConstrainer>(evenInactive: true).LastOrDefault();

    /// <summary>It has air around it, and does not float.</summary>
    public void SetConstrainableInField(IConstrainable constrainable) => _constrainablesInFields.Add(constrainable);
    public void RemoveConstrainableFromField(IConstrainable constrainable) => _constrainablesInFields.Remove(constrainable);

    public override bool CanConstrain(IConstrainable? constrainable) =>
        _spaceReady && this.Accepts(constrainable) && FloaterOf(constrainable) == null
        && !_constrainablesInFields.Contains(constrainable);

    public override bool TryConstrainObject(IConstrainable constrainable)
    {
        if (!CanConstrain(constrainable))
            return false;
        var floater = FloaterPrefab.Spawn<SpaceFloater>(Node);
        (floater.Node.Position, floater.Node.Rotation) = (constrainable.SceneObject.Position, constrainable.SceneObject.Rotation);
        floater.SetConstrainable(constrainable, constrainable.Draggable?.DragVelocity ?? Vector3.Zero);
        _spaceFloaters.Add(floater);
        SourceTransform = floater.Node;
        constrainable.SetConstrained(this, PositionOffset, RotationOffset, constrainZRotation: true);
        OnConstrainObject(constrainable);
        return true;
    }

    public override void ReleaseConstraint(IConstrainable constrainable)
    {
        if (FloaterOf(constrainable) is not { } floater)
            return;
        _spaceFloaters.Remove(floater);
        floater.SetConstrainable(null, Vector3.Zero);
        floater.Node.Destroy();

        // It is still in open space, so no trigger will tell of it: it waits, in case nobody else wants it.
        if (IsRunning && constrainable.Draggable?.Collider is { IsRunning: true } collider)
            OnTriggerEnter(collider);
    }

    protected override void OnConstrainObject(IConstrainable constrainable)
    {
        base.OnConstrainObject(constrainable);
        constrainable.Pose(AnimNames.PET_PickedUp);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Listen(SceneTree.Current.Loaded, OnSceneLoaded);
    }

    protected override void OnDisabled()
    {
        foreach (var floating in _spaceFloaters.Select(floater => floater.Constrainable).OfType<IConstrainable>().ToArray())
            floating.LeaveBehind();

        _spaceFloaters.Clear();
        base.OnDisabled();
    }

    private SpaceFloater? FloaterOf(IConstrainable constrainable) =>
        _spaceFloaters.Find(floater => floater.Constrainable == constrainable);

    private void OnSceneLoaded(Scene scene)
    {
        if (scene.Name == District.Space.Scene)
            Run(WaitForSpaceRoutine());
    }

    /// <summary>By then the force field has told who is inside it.</summary>
    private IEnumerator<Step> WaitForSpaceRoutine()
    {
        yield return Step.NextFrame;
        _spaceReady = true;
    }
}
