/*
 * Carries one thing at a time for the map, from PickUpObject through MoveObject to DropObject.
 * Each move offers the thing to an intercept, then to a pile, and otherwise places it on the floor
 * or a wall. Letting go hands it to its intercept or runs NaturalDropRoutine, which gives way to a
 * holder or a Target before NaturalDrop throws it; ForceDropObject joins there without a hand. The
 * fields belong to the present carry, while the throw's speed and the tie to a pile are kept on
 * the thing itself, since the fall needs them after the carry has ended.
 */
using Pelmora.Engine.Audio;

namespace Pelmora.World.Maps;

/// <summary>Pets come running when this falls into water.</summary>
public interface IColorCrystalShard;

/// <summary>
/// What the child carries: it is lifted, follows the finger, is caught by what it comes by, and falls when it is let go of.
/// </summary>
public sealed class CarryingHand(EnvironmentMap map, RestingPlaces places, MapStacks stacks, MapCamera camera)
{
    /// <summary>How high a thing is lifted while it is carried.</summary>
    private const float DragFloatCeiling = 1;

    /// <summary>A pet that falls further than this glides down.</summary>
    private const float DropDistanceRequiredForPetToParachute = 20;

    /// <summary>
    /// Grows from 0 to DragFloatCeiling in the first quarter of a second of a carry.
    /// PositionDragObject adds it to the height, so the thing rises smoothly.
    /// </summary>
    private float _dragFloat;

    /// <summary>How far it hangs below the place that it is carried to, to be seen also when the finger is high up.</summary>
    private float _hangs;
    private KivTween.Set? _dragAnim;

    /// <summary>Takes what is carried to an intercept or a pile.</summary>
    private KivTween.Set? _snapAnim;
    private DragIntercept? _currentInterceptor;

    /// <summary>Whatever was carried until now falls.</summary>
    public void PickUpObject(Vector2 position, EnvObject obj)
    {
        map.ReleaseDragged(position);
        if (!obj.Initialized)
            obj.Initialize(map);
        // Before the drag begins: the end of a fall lets a pet walk again.
        obj.DropAnimation?.ForceEnd();
        obj.DropAnimation = null;
        obj.LeaveIntercept();

        (map.CurrentInteraction, map.CurrentObject, map.CurrentTouchable) = (InteractType.Drag, obj, null);
        // Without this, a thing that is let go of before it was moved would fly off with the speed
        // of its last throw.
        obj.DragVelocity = Vector3.Zero;
        obj.StartDrag(position);
        Managers.InputManager.Hold();
        // Letting go has to switch them on again: DropObject does it for an intercept,
        // NaturalDropRoutine for a holder, NaturalDrop for a fall, and a Target for what it takes.
        obj.DisableColliders();
        Play(map.PickUpSFX, 1);
        Lift(obj);
        obj.StackComponent?.SetTarget(null);
        stacks.CheckDisturbStack(obj, instant: false);
    }

    /// <summary>Hands what is carried to the intercept that it is over, or throws it.</summary>
    public void DropObject(Vector2 pos)
    {
        // Kept here because ForgetIntercept clears the field before the intercept is used.
        var (obj, intercept) = (map.CurrentObject, _currentInterceptor);
        KillDragAnimations();
        camera.ResetSlideSpeed();
        if (obj.Exists())
            obj.EndDrag(pos);
        map.SetTouchableInteraction(InteractType.None, null);
        ForgetIntercept();
        // Only the mark on the pile goes. SnappedToStack and the target stay, because FindLanding
        // still needs them to drop the thing on that pile.
        if (obj?.StackComponent?.Target is { IsDestroyed: false } pile && obj.SnappedToStack)
            pile.Obj.ShadowManager?.ToggleDropTarget(false);
        if (!obj.Exists())
            return;

        if (intercept.Exists() && !intercept.IsFull)
        {
            intercept.InterceptObject(obj);
            obj.EnableColliders();
            return;
        }

        // It was over an intercept that is full or gone by now. Snapping may have faded the shadow
        // out, so it comes back for the fall.
        if (intercept != null)
            obj.ShadowManager?.FadeShadow(fadeIn: true, 0.15f, resetSize: true);
        map.Run(NaturalDropRoutine(obj, isFromHand: true));
    }

    /// <summary>
    /// A snap that went on after the drop would pull the thing against its fall.
    /// </summary>
    public void KillDragAnimations()
    {
        _dragAnim?.Kill();
        _snapAnim?.Kill();
    }

    /// <summary>
    /// The first that applies wins: intercept, pile, floor, wall. At the edge of the view no new
    /// intercept is tried, but one that has the thing already is still asked, so that it can be
    /// left there. When the ray meets nothing, the thing stays where it is and only the camera may
    /// slide.
    /// </summary>
    public void MoveObject(EnvObject obj, Vector2 position, Vector2 delta)
    {
        obj.Drag(position, delta);
        // A mouse may go on beyond the window, where nothing can be seen.
        var ray = map.EnvCam.ScreenRay(Vector2.Clamp(position, Vector2.Zero, App.Current.Get<Screen>().Size));
        // While the camera takes a thing along to another part of the map, what it passes does not catch it.
        if ((_currentInterceptor != null || !camera.IsAtEdge(CarriedTo(obj))) && CheckDragIntercept(obj, ray)
            || CheckDragStack(obj, ray))
            return;

        if (places.CheckFloorHit(ray, includePlatforms: false) is { } floor)
        {
            var place = places.VerifyDestination(obj, floor, drop: false);
            PositionDragObject(obj, place, place);
        }
        else if (places.CheckWallHit(ray) is var (wall, below))
        {
            // The thing goes up the wall while its shadow stays on a checked place below.
            PositionDragObject(obj, wall, places.VerifyDestination(obj, below, drop: false));
        }

        camera.SlideForEdgeDrag(CarriedTo(obj));
    }

    /// <summary>Lets a thing fall from where it is, with the <see cref="EnvObject.DragVelocity"/> that it has.</summary>
    public void ForceDropObject(EnvObject envObject)
    {
        (envObject as PetDrag)?.Pet.Hold(envObject);
        // Not from the hand: the shadow is first put on the ground below, and the landing is not
        // sought within the view.
        map.Run(NaturalDropRoutine(envObject, isFromHand: false));
    }

    /// <summary>
    /// Looks upwards from the node, because the body by which a pet is carried is not itself what
    /// holders take; the Character above it is.
    /// </summary>
    public static bool IsHeld(EnvObject obj) => obj.Node.FindInParents<IConstrainable>() is { CurrentlyConstrained: true };

    private static void Play(Sound? clip, float volume)
    {
        if (clip != null)
            Managers.SoundManager.PlaySoundOld(clip, volume);
    }

    private void Lift(EnvObject obj)
    {
        _dragFloat = _hangs = 0;
        _dragAnim = obj.Tween.CreateSet("pickUp");
        // The squashes take 0.55 seconds together, so they go on after the lift on the other track
        // has ended.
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
    /// The node itself is lower by _hangs. Adding that again gives the place that the drag reckons
    /// with; otherwise the next step would start from the lowered spot.
    /// </summary>
    private Vector3 CarriedTo(EnvObject obj) => obj.MoveTarget.Position + Vector3.UnitY * _hangs;

    private void PositionDragObject(EnvObject obj, Vector3 place, Vector3 shadow)
    {
        var (from, wanted) = (CarriedTo(obj), place + Vector3.UnitY * _dragFloat);
        // The whole way still to go, not a speed per second. A quick finger leaves the thing far
        // behind, and NaturalDrop turns that gap into a stronger throw.
        obj.DragVelocity = wanted - from;
        // Goes 40 percent of the way on each move, and all of it once 0.1 or less is left. With a
        // still target, a gap of 1 shrinks to 0.6, 0.36, 0.22, 0.13 and 0.08, and the sixth move
        // closes it.
        var next = Vector3.Distance(from, wanted) > 0.1f ? Vector3.Lerp(from, wanted, 0.4f) : wanted;
        // Measured at the top of the thing, as the extents are half its size. The limit below
        // keeps it _dragFloat above its shadow: at height 3 over ground at 0, with a lift of 1, it
        // hangs by 2 at most.
        _hangs = camera.HeightAboveView(next + Vector3.UnitY * obj.ColliderExtents.Y * 2);
        // It would sink into the ground. While the game takes the camera up to the next district, that may be above the view.
        if (next.Y >= shadow.Y && !map.CameraMovementDisabled)
            _hangs = MathF.Min(_hangs, MathF.Max(next.Y - shadow.Y - _dragFloat, 0));
        obj.SetObjectPosition(next - Vector3.UnitY * _hangs);
        obj.SetShadowPosition(shadow);
    }

    /// <summary>
    /// For a pet only AcceptPets counts, and its size is not asked. Anything else must be no larger
    /// than the size that the intercept accepts.
    /// </summary>
    private DragIntercept? CheckForDragIntercept(EnvObject obj, (Vector3 Origin, Vector3 Direction) ray) =>
        PhysicsWorld.Current.Ray(ray, map.RayCastDistance, MapLayers.Intercepts)?.Collider.Find<DragIntercept>() is { } intercept
        && (obj.IsPet ? intercept.AcceptPets : intercept.AcceptsObjectsOfSize >= obj.Size)
            ? intercept
            : null;

    /// <summary>True while an intercept has it.</summary>
    private bool CheckDragIntercept(EnvObject obj, (Vector3 Origin, Vector3 Direction) ray)
    {
        if (CheckForDragIntercept(obj, ray) is { IsFull: false, CanAcceptIntercept: true } intercept)
        {
            // The one that it already belongs to does not catch it, and the move goes on to piles
            // and floor.
            if (intercept == obj.InterceptedBy)
            {
                ForgetIntercept();
                return false;
            }

            if (intercept == _currentInterceptor)
                camera.SlideForEdgeDrag(CarriedTo(obj));
            else
                SnapCurrentToIntercept(obj, intercept);
            return true;
        }

        // Also reached when the intercept under the finger has become full or no longer accepts,
        // so the thing comes loose from it.
        if (_currentInterceptor != null || obj.IsIntercepted)
        {
            ForgetIntercept();
            obj.ShadowManager?.FadeShadow(fadeIn: true, 0.15f, resetSize: true);
            obj.Setintercepted(null);
        }

        return false;
    }

    private void ForgetIntercept()
    {
        // _snapAnim serves piles too, so without an intercept it must be left running.
        if (_currentInterceptor == null)
            return;
        _snapAnim?.Kill();
        if (_currentInterceptor.Parent.Exists())
            _currentInterceptor.Parent.ShadowManager?.ToggleDropTarget(false);
        _currentInterceptor = null;
    }

    private void SnapCurrentToIntercept(EnvObject obj, DragIntercept intercept)
    {
        // Both are left before the new snap begins: each may stop _snapAnim and fade the shadow
        // in, which would undo what follows.
        ForgetIntercept();
        LeaveStackSnap(obj);
        (_currentInterceptor, _hangs) = (intercept, 0);
        var (place, angles) = (intercept.TargetPlatform.Position, intercept.TargetPlatform.WorldAngles);
        // With a parent, the parent's shadow shows the mark and the thing's own fades out. Without
        // one, the shadow takes on the angles of the platform.
        if (intercept.Parent is { } parent)
        {
            angles = ShadowComponent.RestingAngles;
            obj.ShadowManager?.FadeShadow(fadeIn: false, 0.25f, resetSize: false);
            parent.ShadowManager?.ToggleDropTarget(true);
        }

        _snapAnim = obj.Tween.CreateSet("snapToIntercept", obj.SetSpriteOrder);
        _snapAnim.AddTrack(0).AddMoveTo(obj.MoveTarget, place + Vector3.UnitY * _dragFloat, 0.25f, EaseType.EaseOutQuint);
        if (obj.ShadowManager is { Target: var from, Angle: var fromAngles } shadow)
        {
            _snapAnim.AddTrack(1).AddStepFunction(
                progress => shadow.SetShadow(
                    Vector3.Lerp(from, place, progress), Vector3.Lerp(fromAngles, angles, progress), shadow.FootPrint),
                0.3f, EaseType.EaseOutQuint);
        }

        _snapAnim.Play();
    }

    private static bool CheckForTarget(EnvObject obj)
    {
        Collider found = null!;
        var moving = obj.MoveTarget;
        // At least 0.01 along each axis, so that a flat thing still has a box to overlap with.
        var size = Vector3.Max(obj.ColliderExtents * 2, new(0.01f));
        // There is room for one collider, so a single target is asked even where several overlap.
        var count = PhysicsWorld.Current.OverlapBox(moving.Position, size, moving.Rotation, new(ref found), MapLayers.Targets);
        if (count == 0 || found.Find<Target>() is not { } target)
            return false;
        // It may have been let go of in the middle of a squash.
        moving.LocalScale = obj.RestScale;
        return target.AnimateObject(obj);
    }

    /// <summary>
    /// The way must be longer than 20 and lead down by more than half its length. 30 down and 10
    /// aside is 31.6 long and passes; 12 down and 24 aside is 26.8 long and does not, as 12 is less
    /// than 13.4.
    /// </summary>
    private static bool Parachutes(Vector3 way) =>
        WorldEnvironment.S_World_Environment is not { IsInSpace: true } && way.Length() > DropDistanceRequiredForPetToParachute
            && -way.Y > way.Length() / 2;

    private IEnumerator<Step> NaturalDropRoutine(EnvObject obj, bool isFromHand)
    {
        obj.IsAboutToFall = true;
        // In these frames a holder may take it or the finger may pick it up again. Both are
        // checked next, and then there is no fall.
        yield return Step.Frames(2);
        obj.IsAboutToFall = false;
        if (!obj.Exists() || obj.IsDragging)
            yield break;
        if (IsHeld(obj))
        {
            obj.EnableColliders();
            yield break;
        }

        // The throw is measured from the shadow, which a ride has left behind or taken up with it.
        if (!isFromHand)
            obj.SetShadowPosition(map.FindGround(obj.MoveTarget.Position) ?? obj.MoveTarget.Position);
        obj.LeaveIntercept();
        if (!CheckForTarget(obj))
            NaturalDrop(obj, isFromHand);
    }

    private void NaturalDrop(EnvObject obj, bool isFromHand)
    {
        obj.DropAnimation?.Kill();
        stacks.CheckDisturbStack(obj, instant: false);
        var (moving, speed, pet) = (obj.MoveTarget, obj.DragVelocity, (obj as PetDrag)?.Pet);
        var shadow = obj.ShadowManager?.Target ?? ShadowComponent.GroundBelow(moving.Position);
        // An upward speed gives a hop and a longer flight; a downward one gives neither. With
        // speed (0.5, 1, 0) at 10 above the shadow, hop is 4, rise 0.38 and fall 0.03 * 14 = 0.42
        // seconds, so the aim lies 16 * 0.5 * 0.8 = 6.4 to the side.
        var hop = MathF.Max(4 * speed.Y, 0);
        var rise = MathF.Max(0.3f * speed.Y + 0.08f, 0);
        var fall = MathF.Max(0.03f * (hop + moving.Position.Y - shadow.Y), 0);
        // The game may have sent the camera elsewhere meanwhile.
        var isSeen = isFromHand
            && map.EnvCam.WorldToViewport(moving.Position) is { X: > -0.5f and < 1.5f, Y: > -0.5f and < 1.5f };
        // The view is taken half its size wider on each side for isSeen, so a thing that hangs
        // just outside still lands where the child can see it.
        var landing = obj.Landing = FindLanding(obj, shadow + new Vector3(16 * speed.X, 0, 12 * speed.Z) * (rise + fall), isSeen);
        obj.EnableColliders();
        if (pet != null && Parachutes(landing - moving.Position))
        {
            pet.AnimationController.GoToState(AnimNames.PET_CannonFly);
            // Only now that the landing is fixed: a glide takes longer but must not carry the pet
            // further.
            fall *= 3.33f;
        }

        // Becomes true after rise + fall, while the set runs on for 0.3 seconds of squashes. If it
        // ends before the landing, the walker and the shadow must not jump to a place that was not
        // reached.
        var hasLanded = false;
        var toss = obj.DropAnimation = obj.Tween.CreateSet("toss", () =>
        {
            obj.DropAnimation = null;
            // A pet that was snatched out of the air stays with the finger or the holder.
            if (hasLanded && !IsHeld(obj))
            {
                pet?.Agent?.Warp(landing);
                obj.SetShadowPosition(landing);
            }

            obj.EndDrop();
        });
        toss.AddTrack(0).AddMoveTo(moving, landing, rise + fall, EaseType.Linear);
        // Added to the straight line of track 0. It goes up by hop and down by the same, so the
        // path is an arc that still ends exactly at the landing.
        var bow = toss.AddTrack(1);
        bow.AddMoveToModifier(moving, new(0, hop, 0), rise, EaseType.EaseOutSine);
        bow.AddMoveToModifier(moving, new(0, -hop, 0), fall, EaseType.EaseInSine, () =>
        {
            hasLanded = true;
            Land(obj, landing);
        });
        toss.AddTrack(2).AddStepFunction(
            progress => obj.SetShadowPosition(Vector3.Lerp(shadow, landing, progress)), rise + fall, EaseType.Linear);
        var squash = toss.AddTrack(3);
        // Keeps time with the bow: unchanged while rising, stretched while falling, and flattened
        // on landing.
        squash.AddSquash(obj, 1, rise);
        squash.AddSquash(obj, 1.25f, fall);
        squash.AddSquash(obj, 0.8f, 0.15f);
        squash.AddSquash(obj, 1.1f, 0.1f);
        squash.AddSquash(obj, 1, 0.05f);
        toss.Play();
    }

    private Vector3 FindLanding(EnvObject obj, Vector3 aim, bool isSeen)
    {
        if (!obj.SnappedToStack)
            return isSeen ? places.FindLandingInView(obj, aim) : places.VerifyDestination(obj, aim, drop: true);

        // Quick hands let go before it has got to the pile that was shown to them.
        obj.SnappedToStack = false;
        // The target is the lowest piece of the pile. When that is gone, the thing falls where it
        // was aimed.
        var landing = places.VerifyDestination(
            obj, obj.StackComponent?.Target is { IsDestroyed: false } pile ? pile.Obj.MoveTarget.Position : aim, drop: true);
        // The snap had faded the shadow out; it stays so only for a piece that is now in a pile.
        if (stacks.PileOf(obj.StackComponent) == null)
            obj.ShadowManager?.FadeShadow(fadeIn: true, 0.25f, resetSize: true);
        return landing;
    }

    private void Land(EnvObject obj, Vector3 landing)
    {
        Play(map.DropSFX, 0.35f);
        // Whatever a holder caught in the air keeps its place and makes no splash, but the signal
        // below is still sent for it.
        if (!IsHeld(obj))
        {
            obj.MoveTarget.Position = landing;
            CheckSplash(obj);
        }

        if (obj is PetDrag { Pet: var pet })
        {
            pet.AdjustOrientationToSurface();
            obj.ShadowManager?.Node.LocalRotation = Quaternion.Identity;
        }

        obj.SetSpriteOrder();
        Signal.Send(SignalType.EnvObjectDrop, obj);
    }

    private void CheckSplash(EnvObject obj)
    {
        if (map.SplashPrefab == null)
            return;
        // No further: it may stand on a jetty.
        var above = obj.MoveTarget.Position + Vector3.UnitY;
        // Starts 1 above the thing, so it finds water down to 0.1 below it.
        if (PhysicsWorld.Current.Ray(above, -Vector3.UnitY, 1.1f, MapLayers.Water) is not { } hit)
            return;
        if (obj.Node.FindInChildren<IColorCrystalShard>() != null)
            WorldEnvironment.S_World_Environment?.WorldPetDirector.AttractPet(obj.Node, "ColorCrystalSplash");
        if (obj is PetDrag { Pet: var pet } && hit.Collider.Find<WaterFloatConstrainer>() is { } water && water.CanConstrain())
        {
            // Turned back by the water's own turn, which gives the offset in the water's axes; a
            // height of 0 lays the pet level with its node.
            var offset = Vector3.Transform(hit.Point - water.Node.Position, Angles.Turn(0, -water.Node.WorldAngles.Y, 0));
            pet.SetConstrained(water, offset with { Y = 0 }, new(0, water.ConstrainableRotationY, 0), constrainZRotation: false);
            // Needed as well, since SetConstrained does not tell the water whom it carries, and
            // CanConstrain would go on to admit a second pet.
            water.OnConstrainObject(pet);
        }

        Signal.Send(SignalType.ObjectPlacedInWater, obj.Node, hit.Point);
        map.SplashPrefab.Spawn(map.Node, map.Node.ToLocal(hit.Point));
        Managers.SoundManager.PlaySound("Item_Dropped_Water");
    }

    /// <summary>True while it waits above a pile.</summary>
    private bool CheckDragStack(EnvObject obj, (Vector3 Origin, Vector3 Direction) ray)
    {
        if (obj.StackComponent is not { } piece || stacks.CheckStack(piece, ray, map.RayCastDistance) is not { } found)
        {
            LeaveStackSnap(obj);
            return false;
        }

        // While it is snapped, the target does not change; a move that meets no pile has to come
        // first. A piece that is in no pile yet counts as a pile of one.
        if (!obj.SnappedToStack)
            SnapCurrentToStack(piece, stacks.PileOf(found) ?? [found]);
        return true;
    }

    private void SnapCurrentToStack(HabitatStackable piece, List<HabitatStackable> pile)
    {
        var obj = piece.Obj;
        (obj.SnappedToStack, _hangs) = (true, 0);
        piece.SetTarget(pile[0]);
        pile[0].Obj.ShadowManager?.ToggleDropTarget(true);
        obj.ShadowManager?.FadeShadow(fadeIn: false, 0.15f, resetSize: false);
        // Let go of here, it must drop on the pile and not be thrown past it.
        obj.DragVelocity = Vector3.Zero;

        // The mark is on the lowest piece, but the thing waits 1 above the last one.
        var above = pile.Count > 1 ? pile[^1].Node.Position : pile[0].Obj.MoveTarget.Position;
        _snapAnim = obj.Tween.CreateSet("snapToStack", obj.UpdateSpriteOrder);
        _snapAnim.AddTrack(0).AddMoveTo(obj.MoveTarget, above + Vector3.UnitY, 0.25f, EaseType.EaseOutQuint);
        _snapAnim.AddTrack(1).AddStepFunction(_ => obj.ShadowManager?.UpdateShadow(loose: false), 0.25f, EaseType.EaseOutQuint);
        _snapAnim.Play();
    }

    private void LeaveStackSnap(EnvObject obj)
    {
        // Runs on every move that finds no pile, so without this the fade would start afresh each
        // time.
        if (!obj.SnappedToStack || obj.StackComponent is not { } piece)
            return;
        _snapAnim?.Kill();
        if (piece.Target.Exists())
            piece.Target.Obj.ShadowManager?.ToggleDropTarget(false);
        piece.SetTarget(null);
        obj.SnappedToStack = false;
        obj.ShadowManager?.FadeShadow(fadeIn: true, 0.25f, resetSize: true);
    }
}
