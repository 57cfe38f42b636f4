/*
 * Turns finger input into touches, taps, drags and camera moves. ToggleEnableInputs attaches the
 * handlers. OnDragStart then decides who owns the drag: a draggable touchable first, then a
 * movable object, and if it finds neither, OnDragUpdate moves the camera. A carried object goes
 * through PickUpObject, MoveObject on each update, and DropObject, which gives it to an intercept
 * or starts its fall. CurrentInteraction, CurrentObject and CurrentTouchable hold the state
 * between these calls and change together.
 */
using Pelmora.Engine.Audio;

namespace Pelmora.World.Maps;

/// <summary>What the finger on a map is doing.</summary>
public enum InteractType
{
    None,
    Tap,
    Touch,

    /// <summary>It carries an object.</summary>
    Drag,

    /// <summary>It drags a touchable, which makes of it what it likes.</summary>
    Custom,
}

// A finger touches things, carries them, or drags the place itself.
public partial class EnvironmentMap : IDownListener, IUpListener, IDragListener, ITapListener
{
    /// <summary>How high a thing is lifted while it is carried.</summary>
    private const float DragFloatCeiling = 1;
    private const float TouchReach = 1500;

    /// <summary>
    /// Reused by each search in FindSoughtAfter, so entries past the returned count are left over
    /// from earlier ones.
    /// </summary>
    private readonly RayHit[] _touched = new RayHit[8];
    private bool _inputsActive;
    /// <summary>
    /// Present lift, from 0 to DragFloatCeiling. Lift animates it, and it only shows once
    /// PositionDragObject or an intercept snap adds it to a position.
    /// </summary>
    private float _dragFloat;
    private KivTween.Set? _dragAnim;

    /// <summary>Takes what is carried to an intercept or a pile.</summary>
    private KivTween.Set? _snapAnim;

    public Sound? PickUpSFX { get; set; }

    /// <summary>
    /// PickUpObject pairs Drag with CurrentObject, and OnDragStart pairs Custom with
    /// CurrentTouchable; the other reference is null. Either thing may be destroyed in mid-drag,
    /// hence the Exists checks before use.
    /// </summary>
    protected InteractType CurrentInteraction { get; private set; }
    protected EnvObject? CurrentObject { get; private set; }
    protected Touchable? CurrentTouchable { get; private set; }

    /// <summary>What is in the finger when they are switched off is let go of.</summary>
    public void ToggleEnableInputs(bool enable)
    {
        // A repeated call with the same value must not attach the handlers twice.
        if (enable == _inputsActive)
            return;
        _inputsActive = enable;
        var input = Managers.InputManager;
        if (enable)
        {
            Listen(input.Downs, OnDown);
            Listen(input.Ups, OnUp);
            Listen(input.Taps, OnTap);
            Listen(input.Drags, this);
            return;
        }

        StopListening(input.Taps, OnTap);
        StopListening(input.Downs, OnDown);
        StopListening(input.Ups, OnUp);
        StopListening(input.Drags, this);
        // With the listeners gone, no up or drag end will arrive here, so the drag has to be
        // closed now, at the last pointer position.
        ReleaseDragged(InputState.Current.Pointer);
    }

    public void OnTap(Vector2 position)
    {
        // The pattern only matches when there is a value, so a tap on nothing does nothing.
        if ((FindSoughtAfter(position) ?? CheckRay<Touchable>(position, MapLayers.Touchables)) is var (touchable, point))
            touchable.Tap(position, point);
    }

    public virtual void OnDown(Vector2 position)
    {
        if (_cameraSlide != null)
        {
            _introCamTarget = null;
            _cameraSlide.ForceEnd();
        }

        if (CheckRay<Touchable>(position, MapLayers.Touchables) is var (touchable, point))
            touchable.Touch(position, point);
    }

    /// <summary>
    /// Works in either order with OnDragEnd: whichever comes first resets the state, so the second
    /// finds None and cannot drop the object again.
    /// </summary>
    public virtual void OnUp(Vector2 position)
    {
        // Something that was put into the finger without a drag gets no end of one.
        if (CurrentInteraction == InteractType.Drag)
            DropObject(position);
        SetTouchableInteraction(InteractType.None, null);
    }

    public virtual void OnDragStart(Vector2 position)
    {
        _buffer.Clear();
        UnFocusPet(hideActivities: true);
        // A touchable that does not allow dragging fails this pattern, and the object search still
        // gets its turn.
        if (CheckRay<Touchable>(position, MapLayers.Touchables) is ({ AllowDrag: true } touchable, _))
        {
            // Set before StartDrag, so that a change of state made during that call is not
            // overwritten.
            SetTouchableInteraction(InteractType.Custom, touchable);
            touchable.StartDrag(position);
            Managers.InputManager.Hold();
        }
        else if (CheckRay<EnvObject>(position, MapLayers.Objects) is ({ Movable: true } obj, _))
        {
            PickUpObject(position, obj);
        }
    }

    public virtual void OnDragUpdate(Vector2 position, Vector2 delta)
    {
        // If the dragged thing has been destroyed, neither it nor the camera moves until the drag
        // ends.
        if (CurrentInteraction is not (InteractType.Drag or InteractType.Custom))
            MoveCamera(delta);
        else if (CurrentObject.Exists())
            MoveObject(CurrentObject, position, delta);
        else if (CurrentTouchable.Exists())
            CurrentTouchable.Drag(position, delta);
    }

    public virtual void OnDragEnd(Vector2 position)
    {
        if (!ReleaseDragged(position))
            SettleCamera();
    }

    /// <summary>Lets go of the object or the touchable that is dragged. False when there is none.</summary>
    protected bool ReleaseDragged(Vector2 position)
    {
        switch (CurrentInteraction)
        {
            case InteractType.Drag:
                DropObject(position);
                return true;
            case InteractType.Custom:
                // A destroyed touchable gets no EndDrag, but the state is still cleared and true
                // returned, so OnDragEnd does not settle the camera.
                if (CurrentTouchable.Exists())
                    CurrentTouchable.EndDrag(position);
                SetTouchableInteraction(InteractType.None, null);
                return true;
            default:
                return false;
        }
    }

    /// <summary>
    /// Also clears CurrentObject without letting it fall, so a carried object has to go through
    /// DropObject first.
    /// </summary>
    protected void SetTouchableInteraction(InteractType type, Touchable? obj) => (CurrentInteraction, CurrentTouchable, CurrentObject) = (type, obj, null);

    /// <summary>Whatever was carried until now falls.</summary>
    protected void PickUpObject(Vector2 position, EnvObject obj)
    {
        // Has to come before the new state is set, or it would drop the very object being picked
        // up.
        ReleaseDragged(position);
        if (!obj.Initialized)
            obj.Initialize(this);
        // Before the drag begins: the end of a fall lets a pet walk again.
        obj.DropAnimation?.ForceEnd();
        obj.DropAnimation = null;
        obj.LeaveIntercept();

        (CurrentInteraction, CurrentObject, CurrentTouchable) = (InteractType.Drag, obj, null);
        // NaturalDrop throws with this value; without the reset, an object let go before it moved
        // would fly off with the speed of its previous drag.
        obj.DragVelocity = Vector3.Zero;
        obj.StartDrag(position);
        Managers.InputManager.Hold();
        obj.DisableColliders();
        Play(PickUpSFX, 1);
        Lift(obj);
        obj.StackComponent?.SetTarget(null);
        CheckDisturbStack(obj, instant: false);
    }

    /// <summary>Hands what is carried to the intercept that it is over, or throws it.</summary>
    protected void DropObject(Vector2 pos)
    {
        // Copied first, because the calls below set both fields to null.
        var (obj, intercept) = (CurrentObject, _currentInterceptor);
        KillDragAnimations();
        ResetSlideSpeed();
        if (obj.Exists())
            obj.EndDrag(pos);
        SetTouchableInteraction(InteractType.None, null);
        ForgetIntercept();
        // Runs before the Exists check, so the pile's drop mark goes out even if the carried
        // object has been destroyed.
        if (obj?.StackComponent?.Target is { IsDestroyed: false } pile && obj.SnappedToStack)
            pile.Obj.ShadowManager?.ToggleDropTarget(false);
        if (!obj.Exists())
            return;

        // Checked again, since the intercept may have filled up or vanished after the snap. The
        // object then falls like any other.
        if (intercept.Exists() && !intercept.IsFull)
        {
            intercept.InterceptObject(obj);
            obj.EnableColliders();
            return;
        }

        // Snapping to an intercept with a parent faded the shadow out, so it must return before
        // the fall.
        if (intercept != null)
            obj.ShadowManager?.FadeShadow(fadeIn: true, 0.15f, resetSize: true);
        Run(NaturalDropRoutine(obj, isShadowPlaced: true));
    }

    private static void Play(Sound? clip, float volume)
    {
        if (clip != null)
            Managers.SoundManager.PlaySoundOld(clip, volume);
    }

    /// <summary>Pets like to be where the child is, and so may stand before what it looks for.</summary>
    private (Touchable Thing, Vector3 Point)? FindSoughtAfter(Vector2 position)
    {
        // Looks through the hits and takes the first one sought after, in the order RayAll gives
        // them. OnTap falls back to CheckRay when there is none.
        var (eye, view) = EnvCam.ScreenRay(position);
        var count = Physics.RayAll(eye, view, _touched, TouchReach, MapLayers.Touchables);
        foreach (var hit in _touched.AsSpan(0, count))
        {
            if (hit.Collider.Node.FindInParents<Touchable>() is { IsSoughtAfter: true } thing)
                return (thing, hit.Point);
        }

        return null;
    }

    /// <summary>
    /// Judges a single hit: if that collider has no T among its parents, the result is null and
    /// nothing behind it is tried.
    /// </summary>
    private (T Thing, Vector3 Point)? CheckRay<T>(Vector2 position, int layers) where T : class =>
        Physics.Ray(EnvCam.ScreenRay(position), TouchReach, layers) is { } hit && hit.Collider.Node.FindInParents<T>() is { } thing
            ? (thing, hit.Point)
            : null;

    private void KillDragAnimations()
    {
        _dragAnim?.Kill();
        _snapAnim?.Kill();
    }

    /// <summary>
    /// The squash takes 0.55 seconds in all, while the rise is done after 0.25.
    /// </summary>
    private void Lift(EnvObject obj)
    {
        _dragFloat = 0;
        _dragAnim = obj.Tween.CreateSet("pickUp");
        var squash = _dragAnim.AddTrack(0);
        squash.AddSquash(obj, 0.75f, 0.15f);
        squash.AddSquash(obj, 1.15f, 0.2f);
        squash.AddSquash(obj, 0.95f, 0.1f);
        squash.AddSquash(obj, 1, 0.1f);
        _dragAnim.AddTrack(1).AddStepFunction(progress =>
        {
            _dragFloat = DragFloatCeiling * progress;
            obj.ShadowManager?.UpdateShadow(loose: true);
        }, 0.25f, EaseType.EaseOutQuad);
        _dragAnim.Play();
    }

    /// <summary>
    /// Intercepts come first, then piles, then floor, then wall. The edge test holds back only the
    /// intercept check, and not while one already has the object, so that leaving it is still
    /// noticed.
    /// </summary>
    private void MoveObject(EnvObject obj, Vector2 position, Vector2 delta)
    {
        obj.Drag(position, delta);
        var ray = EnvCam.ScreenRay(position);
        // On its way to another screenful, a thing is not caught by what it passes.
        if ((_currentInterceptor != null || !IsEdgeDrag(obj)) && CheckDragIntercept(obj, ray) || CheckDragStack(obj, ray))
            return;

        if (CheckFloorHit(ray, includePlatforms: false) is { } floor)
        {
            var place = VerifyDestination(obj, floor, drop: false);
            PositionDragObject(obj, place, place);
        }
        else if (CheckWallHit(ray) is var (wall, below))
        {
            // The object follows the wall while its shadow stays on the checked ground below.
            PositionDragObject(obj, wall, VerifyDestination(obj, below, drop: false));
        }

        SlideCameraForEdgeDrag(obj);
    }

    private void PositionDragObject(EnvObject obj, Vector3 place, Vector3 shadow)
    {
        var (from, wanted) = (obj.MoveTarget.Position, place + Vector3.UnitY * _dragFloat);
        // The whole gap, not the step taken. A gap of 1 gives speed 1 but moves the object 0.4; at
        // 0.1 or less it goes all the way. NaturalDrop scales this: 0.5 along x, let go 1 above
        // the shadow, aims 16 * 0.5 * (0.08 + 0.03) = 0.88 further on.
        obj.DragVelocity = wanted - from;
        obj.SetObjectPosition(Vector3.Distance(from, wanted) > 0.1f ? Vector3.Lerp(from, wanted, 0.4f) : wanted);
        obj.SetShadowPosition(shadow);
    }
}
