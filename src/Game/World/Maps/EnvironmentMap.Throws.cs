using Pelmora.Engine.Audio;

namespace Pelmora.World.Maps;

/// <summary>Pets come running when this falls into water.</summary>
public interface IColorCrystalShard;

// What is let go of flies on, and lands.
public partial class EnvironmentMap
{
    /// <summary>A pet that falls further than this glides down.</summary>
    private const float DropDistanceRequiredForPetToParachute = 20;

    public Sound? DropSFX { get; set; }

    /// <summary>For kinds of map that want it; piles make no sound of their own.</summary>
    public Sound? StackSFX { get; set; }

    /// <summary>Has to remove itself. Without one, water is like any other ground.</summary>
    public Template? SplashPrefab { get; set; }

    /// <summary>Lets a thing fall from where it is, with the <see cref="EnvObject.DragVelocity"/> that it has.</summary>
    public void ForceDropObject(EnvObject envObject) => Run(NaturalDropRoutine(envObject, isShadowPlaced: false));

    private static bool IsHeld(EnvObject obj) => obj.Node.FindInParents<IConstrainable>() is { CurrentlyConstrained: true };

    private static bool CheckForTarget(EnvObject obj)
    {
        Collider found = null!;
        var moving = obj.MoveTarget;
        if (Physics.OverlapBox(moving.Position, Vector3.Max(obj.ColliderExtents * 2, new(0.01f)), moving.Rotation, new(ref found), MapLayers.Targets) == 0
            || found.Find<Target>() is not { } target)
            return false;
        // It may have been let go of in the middle of a squash.
        moving.LocalScale = obj.RestScale;
        return target.AnimateObject(obj);
    }

    private static bool Parachutes(Vector3 way) =>
        WorldEnvironment.S_World_Environment is not { IsInSpace: true } && way.Length() > DropDistanceRequiredForPetToParachute && -way.Y > way.Length() / 2;

    private IEnumerator<Step> NaturalDropRoutine(EnvObject obj, bool isShadowPlaced)
    {
        obj.IsAboutToFall = true;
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
        if (!isShadowPlaced)
            obj.SetShadowPosition(FindGround(obj.MoveTarget.Position) ?? obj.MoveTarget.Position);
        obj.LeaveIntercept();
        if (!CheckForTarget(obj))
            NaturalDrop(obj);
    }

    private void NaturalDrop(EnvObject obj)
    {
        obj.DropAnimation?.Kill();
        CheckDisturbStack(obj, instant: false);
        var (moving, speed, pet) = (obj.MoveTarget, obj.DragVelocity, (obj as PetDrag)?.Pet);
        var shadow = obj.ShadowManager?.Target ?? ShadowComponent.GroundBelow(moving.Position);
        var hop = MathF.Max(4 * speed.Y, 0);
        var rise = MathF.Max(0.3f * speed.Y + 0.08f, 0);
        var fall = MathF.Max(0.03f * (hop + moving.Position.Y - shadow.Y), 0);
        var landing = FindLanding(obj, shadow + new Vector3(16 * speed.X, 0, 12 * speed.Z) * (rise + fall));
        obj.EnableColliders();
        if (pet != null && Parachutes(landing - moving.Position))
        {
            pet.AnimationController.GoToState(AnimNames.PET_CannonFly);
            fall *= 3.33f;
        }

        var hasLanded = false;
        var toss = obj.DropAnimation = obj.Tween.CreateSet("toss", () =>
        {
            obj.DropAnimation = null;
            // Who was snatched out of the air stays with the finger or the holder.
            if (hasLanded && !IsHeld(obj))
            {
                pet?.Agent?.Warp(landing);
                obj.SetShadowPosition(landing);
            }

            obj.EndDrop();
        });
        toss.AddTrack(0).AddMoveTo(moving, landing, rise + fall, EaseType.Linear);
        var bow = toss.AddTrack(1);
        bow.AddMoveToModifier(moving, new(0, hop, 0), rise, EaseType.EaseOutSine);
        bow.AddMoveToModifier(moving, new(0, -hop, 0), fall, EaseType.EaseInSine, () =>
        {
            hasLanded = true;
            Land(obj, landing);
        });
        toss.AddTrack(2).AddStepFunction(progress => obj.SetShadowPosition(Vector3.Lerp(shadow, landing, progress)), rise + fall, EaseType.Linear);
        var squash = toss.AddTrack(3);
        squash.AddSquash(obj, 1, rise);
        squash.AddSquash(obj, 1.25f, fall);
        squash.AddSquash(obj, 0.8f, 0.15f);
        squash.AddSquash(obj, 1.1f, 0.1f);
        squash.AddSquash(obj, 1, 0.05f);
        toss.Play();
    }

    private Vector3 FindLanding(EnvObject obj, Vector3 aim)
    {
        if (!obj.SnappedToStack)
            return VerifyDestination(obj, aim, drop: true);

        // Quick hands let go before it has got to the pile that was shown to them.
        obj.SnappedToStack = false;
        var landing = VerifyDestination(obj, obj.StackComponent?.Target is { IsDestroyed: false } pile ? pile.Obj.MoveTarget.Position : aim, drop: true);
        if (PileOf(obj.StackComponent) == null)
            obj.ShadowManager?.FadeShadow(fadeIn: true, 0.25f, resetSize: true);
        return landing;
    }

    private void Land(EnvObject obj, Vector3 landing)
    {
        Play(DropSFX, 0.35f);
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
        if (SplashPrefab == null || Physics.Ray(obj.MoveTarget.Position + Vector3.UnitY, -Vector3.UnitY, 4, MapLayers.Water) is not { } hit)
            return;
        if (obj.Node.FindInChildren<IColorCrystalShard>() != null)
            WorldEnvironment.S_World_Environment?.WorldPetDirector.AttractPet(obj.Node, "ColorCrystalSplash");
        if (obj is PetDrag { Pet: var pet } && hit.Collider.Find<WaterFloatConstrainer>() is { } water && water.CanConstrain())
        {
            var offset = Vector3.Transform(hit.Point - water.Node.Position, Angles.Turn(0, -water.Node.WorldAngles.Y, 0));
            pet.SetConstrained(water, offset with { Y = 0 }, new(0, water.ConstrainableRotationY, 0), constrainZRotation: false);
            water.OnConstrainObject(pet);
        }

        Signal.Send(SignalType.ObjectPlacedInWater, obj.Node, hit.Point);
        SplashPrefab.Spawn(Node, Node.ToLocal(hit.Point));
        Managers.SoundManager.PlaySound("Item_Dropped_Water");
    }
}
