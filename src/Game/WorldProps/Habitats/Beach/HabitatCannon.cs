/*
 * Runs a cannon through loading, aiming, lighting and firing. LightFuse closes the load intercept
 * and burns the fuse for 2 seconds; then Fire plays the shot and sets three waits: Bang after 0.15
 * seconds, Reload after 1, and the end of blast and confetti after 2.4. Bang sends the load off
 * through Shoot, or throws confetti when there is none. Aiming stands apart from this: StartRotate
 * must come before ContinueRotate, which works from the angles stored there, and Shoot reads the
 * aim only at the bang.
 */
namespace Pelmora.WorldProps.Habitats.Beach;

/// <summary>
/// A cannon that is loaded by dropping something in, aimed by dragging its barrel, and fired by a touch on its fuse.
/// </summary>
public sealed class HabitatCannon : EnvObject, IHabitatCannon
{
    private const string TweenTag = "CannonTween";

    /// <summary>
    /// False from the lighting of the fuse until Reload, so that a second touch cannot start a
    /// second shot.
    /// </summary>
    private bool _ready;
    private float _originalRot;
    private float _originalAngle;
    private Vector2 _cannonScreenPos;
    private string _aimingSound = "";

    /// <summary>Its turn about z is the aim: 0 is straight up, 90 level to the left.</summary>
    public required Node Pivot { get; set; }
    public required Node Confetti { get; set; }
    public required Node Blast { get; set; }
    public required Node FuseFire { get; set; }
    public SkeletonUtil? Cannon { get; set; }
    public required InterceptCannon CannonLoadIntercept { get; set; }
    public float ReactRange { get; set; } = 10;

    // Rounding may make an upright barrel read as 360.
    private float Aim => Angles.Difference(0, Pivot.LocalAngles.Z);

    public void TiltUp() => TiltTo(Vector3.Zero);

    public void TiltTo(Vector3 angles)
    {
        var (from, to) = (Aim, Angles.Difference(0, angles.Z));
        Tween.StepFunction(share => Pivot.LocalAngles = angles with { Z = float.Lerp(from, to, share) }, 0.25f,
            EaseType.EaseInOutQuad, tag: TweenTag);
    }

    public void LightFuse()
    {
        if (!_ready)
            return;

        (_ready, CannonLoadIntercept.CanAcceptIntercept) = (false, false);
        Log.Message("Fuse Is lit.");
        this.PlayOwnSound("CannonLit");
        FuseFire.IsSwitchedOn = true;
        Tween.LocalMoveBy(FuseFire, new(0, -0.4f, 0), 2, EaseType.Linear, Fire, tag: TweenTag);
    }

    public void StartRotate(Vector2 position)
    {
        if (!Initialized)
            return;

        var seen = Map.EnvCam.WorldToScreen(Pivot.Position);
        (_cannonScreenPos, _originalRot) = (new(seen.X, seen.Y), Aim);
        _originalAngle = position.X > _cannonScreenPos.X ? 180 : AngleOf(position);
        Log.Message($"Angle: {_originalAngle} - Rot: {_originalRot}");
    }

    public void ContinueRotate((Vector2 Position, Vector2 Delta) drag)
    {
        var angle = AngleOf(drag.Position) * (drag.Position.X > _cannonScreenPos.X ? -1 : 1);
        // Seized from above at 180 with the barrel upright, a finger level on the left reads 90
        // and gives 0 + 180 - 90 = 90. Level on the right it reads -90 and gives 270, which the
        // next line turns into 0: beyond 225 the barrel stands upright, from 90 to 225 it lies
        // level.
        var aim = (_originalRot + _originalAngle - angle) % 360;
        Pivot.LocalAngles = new(0, 0, aim is > 225 or < 0 ? 0 : MathF.Min(aim, 90));
        // Runs at each move of the finger, so a new sound starts only when the last one has no
        // source any more.
        if (Managers.SoundManager.GetSource(_aimingSound) == null)
            _aimingSound = this.PlayOwnSound("CannonMove");
    }

    /// <summary>The barrel stays where it is let go of.</summary>
    public void EndRotate() { }

    protected override void OnStart()
    {
        base.OnStart();
        _ready = true;
    }

    /// <summary>From 0 for a finger below the cannon to 180 for one above it.</summary>
    private float AngleOf(Vector2 finger) =>
        _cannonScreenPos - finger is var way && way != Vector2.Zero
            ? float.RadiansToDegrees(MathF.Atan2(MathF.Abs(way.X), way.Y))
            : 0;

    private void Fire()
    {
        Cannon?.PlayAnimation("animation", loop: false, Cannon.Reset);
        this.PlayOwnSound("CannonFire");
        Tween.Wait(0.15f, Bang, TweenTag);
        Tween.Wait(1, Reload, TweenTag);
        // A fuse lit again right after Reload fires 3 seconds after this shot at the earliest, so
        // this wait cannot put out the next blast.
        Tween.Wait(2.4f, () => Confetti.IsSwitchedOn = Blast.IsSwitchedOn = false, TweenTag);
    }

    private void Bang()
    {
        Blast.IsSwitchedOn = true;
        if (CannonLoadIntercept.CannonLoad is { } load && Initialized)
            Shoot(load, Map);
        else
            Confetti.IsSwitchedOn = true;
        Signal.Send(SignalType.TriggerReaction, new ReactInfo { Source = Node, FaceSource = true, Range = ReactRange });
    }

    private void Reload() =>
        (_ready, FuseFire.IsSwitchedOn, FuseFire.LocalPosition, CannonLoadIntercept.CanAcceptIntercept) =
        (true, false, Vector3.Zero, true);

    private void Shoot(EnvObject load, EnvironmentMap map)
    {
        var (moving, aim) = (load.MoveTarget, Aim);
        (moving.IsSwitchedOn, moving.LocalScale, moving.Position) =
            (true, load.RestScale, CannonLoadIntercept.Pos - Vector3.UnitY * 0.5f);
        (load as PetDrag)?.Pet.AnimationController.GoToState(AnimNames.PET_CannonFly);

        // Aim 0 gives a reach of 0, aim 60 the most, 9, and a level 90 only 6.75.
        var reach = (3600 - (60 - aim) * (60 - aim)) * 0.0025f;
        var target = map.VerifyDestination(load, Node.Position - Vector3.UnitX * reach, drop: true);
        // The flatter the aim, the lower and shorter the flight: 4.86 high in 0.736 seconds at 0,
        // no arc and 0.25 seconds at 90. Started 0.15 seconds after Fire, it is over before Reload
        // opens the intercept at 1 second.
        var height = (81 - 0.01f * aim * aim) * 0.06f;
        var seconds = 0.1f * height + 0.25f;

        // As its fall, so that a finger which catches it ends the flight.
        var flight = load.DropAnimation = load.Tween.CreateSet(TweenTag, () =>
        {
            load.DropAnimation = null;
            moving.IsSwitchedOn = true;
            load.LeaveIntercept();
            load.Settle();
        });
        flight.AddTrack(0).AddMoveTo(moving, target, seconds, EaseType.Linear);
        flight.AddTrack(1).AddArc(moving, height, seconds, EaseType.EaseOutQuad, EaseType.EaseInQuad);
        flight.AddTrack(2).AddStepFunction(_ => load.Settle(), 0.5f, EaseType.Linear);
        flight.Play();
        load.ShadowManager?.FadeShadow(fadeIn: true, 0.25f);
    }
}
