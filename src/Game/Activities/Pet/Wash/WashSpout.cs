/*
 * Moves the shower head with the finger and rinses the pet on two counts: the seconds of water on
 * its interest area, and the soaped places that are left. The drag methods set a target that Glide
 * approaches from Update, also on the way home. The trigger methods loosen suds and switch the
 * rinsing on and off. While the pet asks for water, Rinse turns both counts into the progress
 * shown; DragEnd tests the raw values and completes the step.
 */
using Pelmora.Engine.Animation;

namespace Pelmora.Activities.Pet.Wash;

/// <summary>
/// The shower head, which rinses suds and mud away. It rests at the origin of its parent, and is dragged at that depth.
/// </summary>
public sealed class WashSpout : WashItem, ITriggerEnter, ITriggerExit
{
    private const float RequiredRinseTime = 2;
    private const float PositionSmoothing = 0.5f;

    /// <summary>The soaped areas of a pet that is full of suds.</summary>
    private const float RequiredClearCount = 19;

    private readonly LoopSwitch _sprayLoop;
    private Vector3 _targetPos;
    private float _cumulativeRinseTime;
    private float _smoothedProgress;
    private bool _dragStopping;
    private bool _rinsing;

    public WashSpout() => _sprayLoop = new(this, "PetWash_RinseSpray_Loop");

    public required Collider TouchCollider { get; set; }
    public required Particles Particles { get; set; }

    /// <summary>Its triggers "Start" and "Stop" lead to clips that call <see cref="ParticlePlay"/>.</summary>
    public Animator? SpoutAnimator { get; set; }

    /// <summary>The lowest place in the world that it is dragged to.</summary>
    public float MinY { get; set; } = -2;

    protected override PetWashLocation.WashState State => PetWashLocation.WashState.NEED_RINSE;

    private Vector3 Holder => Node.Parent!.Position;

    public override void DragStart()
    {
        base.DragStart();
        (_dragStopping, TouchCollider.Enabled, _targetPos) = (false, false, Node.Position);
        SpoutAnimator?.SetTrigger("Start");
        _sprayLoop.Toggle(true);
    }

    public override void DragUpdate(Vector2 position)
    {
        // Takes the depth of the parent as seen by the camera, so the head keeps that depth
        // wherever the finger goes.
        var place = Location.Cam.ScreenToWorld(new(position, Location.Cam.WorldToScreen(Holder).Z));
        _targetPos = place with { Y = MathF.Max(place.Y, MinY) };
    }

    public override void DragEnd()
    {
        base.DragEnd();
        (_dragStopping, TouchCollider.Enabled, _targetPos) = (true, true, Holder);
        SpoutAnimator?.SetTrigger("Stop");
        // Needs more than 2 s of water and no soaped place left. Without pet effects the
        // comparison with false fails, and the step stays open.
        if (_cumulativeRinseTime > RequiredRinseTime && Location.PetEffects?.SudsActive() == false)
            Location.OnDidRinse();
        _sprayLoop.Toggle(false);
    }

    public void ParticlePlay(bool isOn)
    {
        if (isOn)
            Particles.Play();
        else
            Particles.Stop();
    }

    public void OnTriggerEnter(Collider other)
    {
        if (!IsDragging)
            return;
        other.Find<WashPetEffects>()?.StopEmittingSuds();
        if (!IsInterestArea(other))
            return;
        _rinsing = true;
        Location.TriggerPetAnimation(AnimNames.PET_GroomRinse);
        // Leaving the area does not turn the drips off: the pet stays wet until the fan lever
        // deals with them.
        Location.PetEffects?.EnableDripEffects(true);
    }

    public void OnTriggerExit(Collider other)
    {
        if (!IsInterestArea(other))
            return;
        _rinsing = false;
        Location.EndPetAnimation(AnimNames.PET_GroomRinse);
    }

    protected override void OnReset() => (_cumulativeRinseTime, _smoothedProgress) = (0, 0);

    protected override void Update()
    {
        if (IsDragging || _dragStopping)
            Glide();
        if (IsAskedFor)
            Rinse();
    }

    private void Glide()
    {
        Node.Position = MathUtils.SmoothedVector(Node.Position, _targetPos, PositionSmoothing, Clock.DeltaSeconds);
        // Smoothing only comes ever closer, so the last 0.01 is jumped; this also ends the glide.
        if (_dragStopping && Vector3.Distance(Node.Position, _targetPos) < 0.01f)
            (Node.Position, _dragStopping) = (_targetPos, false);
    }

    /// <summary>The bubble shows what is less far: the mud that fades, or the suds that go.</summary>
    private void Rinse()
    {
        if (_rinsing)
            _cumulativeRinseTime += Clock.DeltaSeconds;
        // After 1 s of water rinsed is 0.5. With 5 soaped places left cleared is about 0.74, so
        // the bubble heads for 0.5.
        var rinsed = MathF.Min(_cumulativeRinseTime / RequiredRinseTime, 1);
        if (_rinsing)
            Location.SetSchmutzFade(rinsed);
        // The required count is a float, which keeps this division from being cut to whole
        // numbers. More than 19 places still give 0.
        var cleared = MathF.Max(1 - (Location.PetEffects?.SudsCount() ?? 0) / RequiredClearCount, 0);
        _smoothedProgress = MathUtils.SmoothedFloat(_smoothedProgress, MathF.Min(rinsed, cleared), 0.4f, Clock.DeltaSeconds);
        // Without this jump the smoothed value would linger just below a full bubble.
        if (_smoothedProgress > 0.999f)
            _smoothedProgress = 1;
        Location.UpdateRequestProgress(_smoothedProgress);
    }
}
