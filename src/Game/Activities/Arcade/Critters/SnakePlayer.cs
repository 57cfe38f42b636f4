/*
 * Moves the caterpillar and its tail. In each physics step the head's position goes into _trail,
 * the sections get their targets at set distances back along it, and the body gets its velocity
 * from Angle. A bite comes in through the trigger methods and ends in AddSection, which puts the
 * critter at the front of _sections and lengthens the trail to match. Nothing crawls before
 * Started or after Done.
 */
namespace Pelmora.Activities.Arcade.Critters;

/// <summary>
/// The caterpillar. It crawls where it is steered, eats the critters of its colour, and pulls them along the way it has come.
/// </summary>
public sealed partial class SnakePlayer : WingedBug, ITriggerEnter, ITriggerStay
{
    /// <summary>The layer of the sections, which the head goes through.</summary>
    private const int IgnorePlayer = 27;

    private readonly List<SnakePowerUp> _sections = [];
    private readonly DampenedFloat _dampenedSpeed = new(smoothTime: 0.5f);
    private readonly TrailSpline _trail = new(0, 0);
    /// <summary>
    /// How far behind the head the newest section belongs. It is 0 at a bite and grows to
    /// FirstSectionSpace, 1.125 with the default distance.
    /// </summary>
    private float _firstSectionDistance;
    private Vector3 _lastPosition;

    public float Speed { get; set; } = 3;
    public float SectionDistance { get; set; } = 0.75f;

    /// <summary>The part that turns.</summary>
    public required Node Head { get; set; }

    /// <summary>Where it heads, in degrees.</summary>
    public float Angle { get; set; }
    public bool Started { get; set; }
    public bool Done { get; set; }
    public float SpeedMultiplier { get; set; } = 1;
    public float FirstSectionSpace => SectionDistance * 0.5f + 0.75f;

    /// <summary>The sections, newest first.</summary>
    public IReadOnlyList<SnakePowerUp> PowerUps => _sections;
    public int SectionCount => _sections.Count;

    private FlatBody Body => field ??= Node.Get<FlatBody>();

    public void OnTriggerEnter(Collider other)
    {
        // _colorId is the colour still worn, so after a switch the old one counts until ExtraGlow
        // has carried the change out.
        if (other.Find<SnakePowerUp>() is { Collected: false } critter && critter.ColorId == _colorId)
            AddSection(critter);
    }

    /// <summary>Its colour may change while it lies on a critter.</summary>
    public void OnTriggerStay(Collider other) => OnTriggerEnter(other);

    public void AddSection(SnakePowerUp critter)
    {
        Managers.SoundManager.PlaySound("ColorBug_Collect");
        // The collider turns solid below, and this layer is the one that BumpsInto leaves out, so
        // the head is not blocked by its own tail.
        critter.Node.Layer = IgnorePlayer;
        critter.Find<Collider>()?.IsTrigger = false;
        // Runs the critter's callback before it is in _sections. A new colour set in there is
        // already known when ExtraGlow starts below.
        critter.Collect();
        _sections.Insert(0, critter);
        FitTrail();
        _firstSectionDistance = 0;
        UpdateSections();
        Run(ExtraGlow());
    }

    /// <summary>Takes the oldest away.</summary>
    public void RemoveSection()
    {
        if (_sections is not [.., var oldest])
            return;
        _sections.Remove(oldest);
        oldest.Node.Destroy();
        FitTrail();
    }

    public void UpdateSections()
    {
        var distance = _firstSectionDistance;
        foreach (var section in _sections)
        {
            section.SetTarget(_trail.GetTrailingPoint(distance).AsVector2(), _trail.GetTrailingAngle(distance));
            distance += SectionDistance;
        }
    }

    public void Cleanup()
    {
        _sections.ForEach(section => section.Node.Destroy());
        _sections.Clear();
    }

    public void ComeToStop() => _dampenedSpeed.TargetValue = 0;

    public void FlyAway()
    {
        Run(FlyAwaySequence());
        _sections.ForEach(section => section.FlyAway());
    }

    public IEnumerator<Step> FlyAwaySequence()
    {
        // No wall holds it back in the air.
        Body.Motion = FlatMotion.Kinematic;
        yield return Step.Through(UnfoldWings());
        yield return Step.Seconds(0.75f);
        yield return Fly(Angle, acceleration: 6);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Body.BumpsInto = ~(1 << IgnorePlayer);
        // Slightly less than one step at full speed, so that such a step adds a point, while slow
        // ones move the newest along. With steps of 0.02 s and speed 3 it crawls 0.06, and the
        // threshold is 0.054.
        _trail.PointThreshold = (float)Clock.StepLength * Speed * 0.9f;
        _dampenedSpeed.CurrentValue = _dampenedSpeed.TargetValue = Speed;
        _firstSectionDistance = FirstSectionSpace;
        Animation.TimeScale = 0;
        (Back.Color, BackTransition.Enabled) = (LowColor, false);
    }

    protected override void PhysicsUpdate()
    {
        if (Done || !Started)
        {
            (Animation.TimeScale, Body.Velocity) = (0, Vector2.Zero);
            return;
        }

        var position = Node.Position;
        // Grows by half the way crawled, so after a bite the tail's targets still advance, at half
        // the head's speed, while room is made. From 0 to 1.125 takes 2.25 units.
        _firstSectionDistance =
            MathF.Min(FirstSectionSpace, _firstSectionDistance + Vector3.Distance(position, _lastPosition) / 2);
        _trail.HandleCurrentPosition(position);
        UpdateSections();
        (_lastPosition, Animation.TimeScale) = (position, 1);
        Body.Velocity = _dampenedSpeed.Update() * Heading.Direction(Angle);
        Head.LocalAngles = new(0, 0, Angle);
        Glow();
    }

    /// <summary>
    /// Keeps the trail longer than the last section needs: three sections reach back 1.125 + 2 *
    /// 0.75 = 2.625, and 3 is kept.
    /// </summary>
    private void FitTrail() => _trail.MinimumSize = SectionDistance * (SectionCount + 1);
}
