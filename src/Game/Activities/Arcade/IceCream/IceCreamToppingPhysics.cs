/*
 * Adds a tilt to the fall and a short physical settling to the landing. Setup picks the tilt and
 * keeps the body kinematic, and OnFalling turns toward it while the base class moves the node.
 * OnLanded makes the body dynamic and starts a tween set that fades its gravity and turns it
 * upright, with Rest bringing it to a stop.
 */
namespace Pelmora.Activities.Arcade.IceCream;

/// <summary>A fruit or a biscuit: it tumbles down, sinks into the scoop where it meets it, and rights itself.</summary>
public sealed class IceCreamToppingPhysics : IceCreamTopping
{
    private KivTween.Set? _settling;
    private Quaternion _fallRotation;

    /// <summary>In degrees, to either side.</summary>
    public float RandomFallRotation { get; set; } = 30;

    /// <summary>The part of it that is inside the scoop is hidden.</summary>
    public bool UseScoopMask { get; set; }
    public required Sprite Sprite { get; set; }
    public required FlatBody Body { get; set; }

    public override void Setup(IceCreamLocation location, SpawnPool pool)
    {
        base.Setup(location, pool);
        (Body.Motion, Sprite.Masking, Node.Rotation) = (FlatMotion.Kinematic, SpriteMasking.None, Quaternion.Identity);
        _fallRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ,
            float.DegreesToRadians(Chance.Range(-RandomFallRotation, RandomFallRotation)));
    }

    public override void OnFalling()
    {
        base.OnFalling();
        // Closes a share of the angle that is left, so the turn starts fast and slows down.
        Node.Rotation = Quaternion.Slerp(Node.Rotation, _fallRotation, Clock.DeltaSeconds);
    }

    public override void OnLanded(IceCreamScoop scoop, bool animate)
    {
        // Passing false keeps the topping where it hit, without the snap to the middle.
        base.OnLanded(scoop, animate: false);
        if (UseScoopMask)
            (scoop.Mask.Enabled, scoop.Mask.BackOrder, scoop.Mask.FrontOrder, Sprite.Masking) =
                (true, Sprite.Order - 1, Sprite.Order + 1, SpriteMasking.Outside);
        _settling?.Kill();
        (Body.Motion, Body.IsAwake, Body.GravityScale) = (FlatMotion.Dynamic, true, 1);
        _settling = Tween.CreateSet("AnimatePhysics");
        // Gravity fades evenly: after 0.25 seconds the share is 0.5, and so is the scale.
        _settling.AddTrack(0).AddStepFunction(share => Body.GravityScale = 1 - share, 0.5f, EaseType.Linear, Rest);
        _settling.AddTrack(1).AddStepFunction(
            share => IceCreamLocation.AnimateRotation(Node, share, Node.LocalRotation, Quaternion.Identity), 1.5f,
            EaseType.Linear);
        _settling.Play();
    }

    public override void Despawn()
    {
        base.Despawn();
        // Otherwise the tween would go on turning a node that has been given back.
        _settling?.Kill();
    }

    private void Rest() =>
        (Body.Motion, Body.GravityScale, Body.Velocity, Body.IsAwake) = (FlatMotion.Kinematic, 0, Vector2.Zero, false);
}
