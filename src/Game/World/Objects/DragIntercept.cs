namespace Pelmora.World.Objects;

/// <summary>
/// A mouth, a spout, a cushion: what is let go of over it hops in and is not thrown. It has a node of its own, with a collider on
/// the layer "DragIntercept".
/// </summary>
public class DragIntercept : Component
{
    private EnvObject? _obj;

    public bool AcceptPets { get; set; }

    /// <summary>The largest toy that fits.</summary>
    public EnvObjSize AcceptsObjectsOfSize { get; set; }

    /// <summary>Where its load sits, and which way a pet looks there.</summary>
    public required Node TargetPlatform { get; set; }

    /// <summary>The toy that it is part of; none in the scenery.</summary>
    public EnvObject? Parent { get; set; }

    public bool CanAcceptIntercept { get; set; }
    public EnvObject? Load { get => _obj.Exists() ? _obj : null; protected set => _obj = value; }
    public bool IsFull => Load != null;

    /// <summary>Whether the latest load is or was a pet.</summary>
    public bool IsPet { get; private set; }
    public bool IsObjectIntercept => Parent != null;
    public Vector3 Pos => Node.Position;

    protected KivTween.Set? ObjectAnim { get; set; }

    public void ToggleCollider(bool active) => Node.IsSwitchedOn = active;

    public virtual void InterceptObject(EnvObject obj)
    {
        Log.Warning($"Interceptor: {Node.Name} recieved: {obj.Node.Name}", isRoutine: true);
        Take(obj);
        Parent?.MyInterceptedObject = obj;
        var player = Parent is { Engageable: true } ? (obj as PetDrag)?.Pet : null;
        InterceptAnimation(obj, () =>
        {
            if (player.Exists())
                Parent?.Engage(player, immediate: true);
        });
        CanAcceptIntercept = false;
    }

    /// <summary>Called for a pet that has walked in by itself.</summary>
    public virtual void NonDragInterceptObject(EnvObject obj)
    {
        Log.Warning($"Non-Drag Interceptor: {Node.Name} recieved: {obj.Node.Name}", isRoutine: true);
        Take(obj);
    }

    public virtual void ReleaseObject()
    {
        // A load that was destroyed has to be let go of too, or no other could follow it.
        if (_obj is not { } load)
            return;
        // It may be taken out again while it is still hopping in.
        ObjectAnim?.Kill();
        load.Setintercepted(null);
        if (load.Exists())
            load.ShadowManager?.FadeShadow(fadeIn: true, 0.2f);
        if (load is PetDrag { Pet: var pet } && Parent != null && pet.EngagedWithObject == Parent)
            Parent.Disengage(pet, immediate: true);
        Parent?.MyInterceptedObject = null;
        (Load, CanAcceptIntercept) = (null, true);
    }

    protected virtual void InterceptAnimation(EnvObject load, Action endAction)
    {
        var moving = load.MoveTarget;
        ObjectAnim = Tween.CreateSet("intercept", endAction);
        var hop = ObjectAnim.AddTrack(0);
        hop.AddMoveBy(moving, new(0, 0.35f, 0), 0.15f, EaseType.EaseOutQuint);
        hop.AddMoveTo(moving, TargetPlatform.Position, 0.2f, EaseType.EaseInQuint);
        // A shadow that hangs on its object would go into the ground with the hop.
        ObjectAnim.AddTrack(1).AddStepFunction(_ => load.SetShadowPosition(TargetPlatform.Position), 0.4f, EaseType.Linear);
        if (IsPet)
            ObjectAnim.AddTrack(2).AddRotateQuaternionTo(moving, TargetPlatform.Rotation, 0.35f, EaseType.EaseInQuint);
        ObjectAnim.AddTrack(3).AddStepFunction(_ => load.UpdateSpriteOrder(), 0.25f, EaseType.EaseInQuint);
        var squash = ObjectAnim.AddTrack(4);
        squash.AddSquash(load, 1.25f, 0.3f);
        squash.AddSquash(load, 0.8f, 0.1f);
        squash.AddSquash(load, 1, 0.1f);
        ObjectAnim.Play();
    }

    protected override void OnStart() => CanAcceptIntercept = true;

    // A pet outlives the district that it sits in.
    protected override void OnDestroyed()
    {
        if (Load is not PetDrag { Pet: var pet } handle)
            return;
        (pet.Node.IsSwitchedOn, pet.Node.LocalScale) = (true, handle.RestScale);
        handle.ShadowManager?.FadeShadow(fadeIn: true, 0.2f);
        pet.LetGo(handle);
    }

    private void Take(EnvObject obj)
    {
        (Load, IsPet) = (obj, obj.IsPet);
        obj.Setintercepted(this);
    }
}
