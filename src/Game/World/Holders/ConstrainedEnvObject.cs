/*
 * Lets a toy be taken by a holder and come away from it again. SetConstrained notes the holder and
 * makes a ParentConstraint carry MoveTarget; ReleaseConstrained ends both and tells the holder to
 * free its place. StartDrag releases the toy and keeps holders off until EndDrag.
 */
namespace Pelmora.World.Holders;

/// <summary>A toy that holders can take.</summary>
public class ConstrainedEnvObject : EnvObject, IConstrainable
{
    private IConstrainer? _constrainer;
    /// <summary>
    /// Taken in OnStart, unless a holder was quicker; then no turn and a scale of 1 stay as what is
    /// put back.
    /// </summary>
    private Quaternion _initialRotation = Quaternion.Identity;
    private Vector3 _initialScale = Vector3.One;

    public virtual ConstrainType ConstrainType { get; set; }

    /// <summary>Knows where it goes back to when its holder disappears.</summary>
    public PersistentWorldPositionEnvObj? Persistence { get; set; }

    public virtual Node SceneObject => MoveTarget;
    public bool CurrentlyConstrainable { get; set; }
    public bool CurrentlyConstrained => _constrainer != null;
    public Vector3? ConstrainVectorData { get; set; }

    private ParentConstraint Constraint => field ??= MoveTarget.FindOrAdd<ParentConstraint>();

    public override void StartDrag(Vector2 position)
    {
        base.StartDrag(position);
        // The holder may have tilted it, and the constraint leaves the node as it is when it ends.
        MoveTarget.Rotation = _initialRotation;
        ReleaseConstrained(reset: false, enableBehavior: true);
        CurrentlyConstrainable = false;
        SwitchWalker(false);
    }

    public override void EndDrag(Vector2 position)
    {
        base.EndDrag(position);
        CurrentlyConstrainable = true;
        SwitchWalker(true);
    }

    public virtual void SetConstrained(IConstrainer holder, Vector3 positionOffset,
        Vector3 rotationOffset, bool constrainZRotation)
    {
        if (CurrentlyConstrained)
            return;
        (_constrainer, CurrentlyConstrainable) = (holder, false);
        Map?.CheckDisturbStack(this, instant: false);
        ShadowManager?.Initialize();
        ShadowManager?.Sprite.Color = Color.Clear;
        ShadowManager?.Node.IsSwitchedOn = false;
        // Before Follow, which may take the present scale as the size to keep.
        Unsquash();
        Constraint.Follow(holder.SourceTransform, positionOffset, rotationOffset, constrainZRotation, holder.ConstrainScale);
        SwitchWalker(false);
    }

    public virtual void ReleaseConstrained(bool reset, bool enableBehavior)
    {
        if (_constrainer is { } holder)
        {
            // Cleared before the holder is told, so that it already counts as free during that
            // call.
            _constrainer = null;
            holder.ReleaseConstraint(this);
            SwitchWalker(true);
        }

        // Asked before Release, which makes FollowsScale false.
        if (Constraint.FollowsScale)
            MoveTarget.LocalScale = _initialScale;
        Constraint.Release();
        ShadowManager?.UpdateOpacity();
        if (reset && Persistence is { HasPosition: true })
            SetObjectPosition(Persistence.LastUpdatedPosition);
        if (ShadowManager is not { } shadow)
            return;

        shadow.Node.IsSwitchedOn = shadow.Sprite.Node.IsSwitchedOn = false;
        Tween.Wait(0.25f, () =>
        {
            // Another holder may have caught it within the quarter of a second, and then the
            // shadow has to stay hidden.
            if (CurrentlyConstrained || !shadow.Exists())
                return;
            shadow.Sprite.Node.IsSwitchedOn = true;
            shadow.UpdateShadow(loose: true);
            shadow.Node.IsSwitchedOn = true;
        });
    }

    protected override void OnStart()
    {
        base.OnStart();
        // A holder may have taken it before its first frame.
        if (CurrentlyConstrained)
            return;
        (CurrentlyConstrainable, _initialRotation, _initialScale) = (!IsDragging, MoveTarget.Rotation, MoveTarget.LocalScale);
    }

    private void SwitchWalker(bool isOn) => Node.FindInChildren<FloorWalker>()?.Enabled = isOn;
}
