/*
 * Holds whoever is put on it, loads them into the barrel, gives time to aim and fires them off to
 * the space constrainer. TryConstrainObject starts FireRoutine, which runs LoadCannon, the wait,
 * Shoot, SetAdrift and GetReady in turn. _fireCoroutine is that run, or a GetReady alone after
 * somebody left early, and while it goes on nothing else is accepted. Drag turns the barrel once
 * _loaded is set, and the launch is read from the two aim nodes at the last moment.
 */
using Pelmora.Engine.Animation;

namespace Pelmora.WorldProps.Space;

/// <summary>Loads whoever is put on it, lets the child aim for a moment, and shoots into open space.</summary>
public sealed class SpaceCannon : Touchable, IConstrainer, ITriggerStay
{
    private const float AimSeconds = 2;
    private const float LaunchStrength = 15;
    private const float SecondsUntilQuestIsDone = 3;
    private static readonly Vector3 InsideTheBarrel = new(-2, -0.4f, -0.2f);

    private readonly HiddenRenderers _constrainableRenderers = new();
    private Vector3 _loaderInitialPosition;
    private Quaternion _barrelInitialRotation;
    private IConstrainable? _constrainable;
    private FrameTask? _fireCoroutine;
    private SpaceFloatConstrainer? _spaceConstrainer;
    private bool _loaded;
    /// <summary>
    /// Off until OnStart has noted the rest positions, and again from the shot until a frame later.
    /// </summary>
    private bool _constrainingEnabled;

    public ConstrainType ConstrainType { get; set; }

    /// <summary>Part of the barrel, which points along its own -x.</summary>
    public required Node LoaderAttachPoint { get; set; }

    /// <summary>The shot goes from here to <see cref="AimForward"/>, and is the stronger the further apart they are.</summary>
    public required Node Aim { get; set; }
    public required Node AimForward { get; set; }
    public Curve AnimationCurve { get; set; } = Curve.EaseInOut;
    public required Node Barrel { get; set; }
    public Vector2 CannonRotationRange { get; set; }
    public required Collider BarrelDragCollider { get; set; }
    public required Collider BarrelBlockCollider { get; set; }
    public Vector3 BarrelTip { get; set; }
    public required Animator Animator { get; set; }

    public Node SourceTransform => LoaderAttachPoint;
    public bool ConstrainScale => false;

    /// <summary>
    /// The running check also covers the time after the shot, when _constrainable is already null
    /// but the barrel is not back yet.
    /// </summary>
    public bool CanConstrain(IConstrainable? constrainable) =>
        _constrainingEnabled && _fireCoroutine is not { Running: true } && _constrainable == null && this.Accepts(constrainable);

    public bool TryConstrainObject(IConstrainable constrainable)
    {
        if (!CanConstrain(constrainable))
            return false;
        OnConstrain(constrainable);
        return true;
    }

    /// <summary>Who leaves before the shot is not shot, and the cannon gets ready again.</summary>
    public void ReleaseConstraint(IConstrainable constrainable)
    {
        // Shoot clears _constrainable before it releases the shot, so that release ends here and
        // does not stop the routine that fires it.
        if (_constrainable != constrainable)
            return;
        _constrainable = null;
        _constrainableRenderers.Show();
        _fireCoroutine?.Stop();
        if (IsRunning)
            _fireCoroutine = Run(GetReady());
    }

    public void OnTriggerStay(Collider other)
    {
        // Called again and again while something is in the trigger, so a thing that came too early
        // is taken as soon as CanConstrain allows it.
        if (other.Carried() is { } constrainable)
            TryConstrainObject(constrainable);
    }

    public override void StartDrag(Vector2 position)
    {
        base.StartDrag(position);
        this.PlayOwnSound("Space_Cannon_Aiming");
    }

    public override void Drag(Vector2 position, Vector2 delta)
    {
        if (!_loaded)
            return;
        var angles = Barrel.LocalAngles;
        // Difference gives a signed angle, so that the limits can lie on both sides of 0: 350
        // counts as -10, and a delta.Y of 5 makes it -15. Clamped as 350 it would jump to the
        // upper limit.
        Barrel.LocalAngles =
            angles with { Z = Math.Clamp(Angles.Difference(0, angles.Z) - delta.Y,
                CannonRotationRange.X, CannonRotationRange.Y) };
        base.Drag(position, delta);
    }

    public override void EndDrag(Vector2 position)
    {
        base.EndDrag(position);
        Managers.SoundManager.StopSounds("Space_Cannon_Aiming");
    }

    protected override void OnStart()
    {
        (_loaderInitialPosition, _barrelInitialRotation) = (LoaderAttachPoint.LocalPosition, Barrel.LocalRotation);
        BarrelDragCollider.Enabled = BarrelBlockCollider.Enabled = false;
        _constrainingEnabled = true;
        _spaceConstrainer = SpaceFloatConstrainer.FindLoaded();
    }

    protected override void OnDisabled()
    {
        _constrainableRenderers.Show();
        _constrainable?.LeaveBehind();
    }

    private void OnConstrain(IConstrainable constrainable)
    {
        _constrainable = constrainable;
        constrainable.SetConstrained(this, Vector3.Zero, Vector3.Zero, constrainZRotation: false);
        _fireCoroutine = Run(FireRoutine(constrainable));
    }

    /// <summary>
    /// From being put on to the shot takes about 3.25 seconds: 0.25 here, 0.5 to load, 0.5 for the
    /// hatch and 2 to aim. The barrel can be turned in the last 2.5 of them, since _loaded is set
    /// before the hatch shuts.
    /// </summary>
    private IEnumerator<Step> FireRoutine(IConstrainable shot)
    {
        BarrelBlockCollider.Enabled = true;
        yield return Step.Seconds(0.25f);
        yield return Step.Through(LoadCannon(shot));
        _loaded = BarrelDragCollider.Enabled = true;
        yield return Step.Through(SetHatchOpen(false));
        // Still hidden, the shot moves to the tip with the attach point, so it shows again at the
        // muzzle and not inside.
        LoaderAttachPoint.LocalPosition = BarrelTip;
        yield return Step.Seconds(AimSeconds);

        // Taken once and used twice, so Shoot and SetAdrift agree even if the barrel is turned in
        // between; nodes 1 apart give a strength of 15, 2 apart 30.
        var launch = (AimForward.Position - Aim.Position) * LaunchStrength;
        Shoot(shot, launch);
        yield return Step.NextFrame;
        _constrainingEnabled = true;
        yield return Step.NextFrame;
        _constrainableRenderers.Show();
        SetAdrift(shot, launch);
        yield return Step.Seconds(0.5f);
        yield return Step.Through(GetReady());
    }

    private IEnumerator<Step> LoadCannon(IConstrainable shot)
    {
        yield return Step.Seconds(0.25f);
        shot.Pose(AnimNames.PET_PickedUp);
        this.PlayHere("Space_Cannon_Object_Enter");
        yield return Step.Through(Gradually.Over(0.25f, share =>
            LoaderAttachPoint.LocalPosition = Vector3.Lerp(_loaderInitialPosition, InsideTheBarrel,
                Math.Clamp(AnimationCurve.At(share), 0, 1))));
        // The curve need not end at 1, so the last place is set outright.
        LoaderAttachPoint.LocalPosition = InsideTheBarrel;
        _constrainableRenderers.Hide(shot.SceneObject);
    }

    private void Shoot(IConstrainable shot, Vector3 launch)
    {
        (shot.ConstrainVectorData, _constrainingEnabled, _constrainable) = (launch, false, null);
        _spaceConstrainer?.RemoveConstrainableFromField(shot);
        shot.ReleaseConstrained(reset: false, enableBehavior: false);
        shot.CurrentlyConstrainable = true;
        Managers.SoundManager.StopSounds("Space_Cannon_Aiming");
        Animator.SetTrigger("Fire");
        this.PlayHere("Space_Cannon_Fire");
        Signal.Send(SignalType.WorldInteraction, "SpaceCannon", SecondsUntilQuestIsDone);
    }

    /// <summary>A pet starts afresh, as if the child had let go of it at the muzzle.</summary>
    private void SetAdrift(IConstrainable shot, Vector3 launch)
    {
        // A pet that the child is already dragging skips the fresh start.
        if (shot.Draggable is PetDrag { IsDragging: false } pet)
        {
            pet.StartDrag(Vector2.Zero);
            pet.EndDrag(Vector2.Zero);
            pet.DisableColliders();
            pet.EnableColliders();

            // Open space may have taken it already, and used the launch up.
            shot.ConstrainVectorData = launch;
        }

        _spaceConstrainer?.TryConstrainObject(shot);
    }

    private IEnumerator<Step> GetReady()
    {
        // The child can no longer turn the barrel from here on, or a drag would fight with the
        // turn back.
        _loaded = BarrelDragCollider.Enabled = BarrelBlockCollider.Enabled = false;
        yield return Step.Through(ResetBarrelRotation());
        yield return Step.Through(SetHatchOpen(true));
        LoaderAttachPoint.LocalPosition = _loaderInitialPosition;
    }

    private IEnumerator<Step> ResetBarrelRotation()
    {
        var from = Barrel.LocalRotation;
        yield return Step.Through(Gradually.Over(0.5f,
            share => Barrel.LocalRotation = Quaternion.Lerp(from, _barrelInitialRotation, AnimationCurve.At(share))));
        Barrel.LocalRotation = _barrelInitialRotation;
    }

    private IEnumerator<Step> SetHatchOpen(bool open)
    {
        Animator.SetTrigger(open ? "OpenHatch" : "Ready");
        this.PlayHere(open ? "Space_Cannon_Hatch" : "Space_Cannon_Hatch_Shut");
        // Gives the hatch animation its time; nothing asks whether it has ended.
        yield return Step.Seconds(0.5f);
    }
}
