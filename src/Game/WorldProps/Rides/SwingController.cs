namespace Pelmora.WorldProps.Rides;

/// <summary>A swing that goes higher with each tap, until its rider flies off.</summary>
public sealed class SwingController : Constrainer
{
    private const float HighestDegrees = 89;
    private const float FallOffDegrees = 75;
    private const float HastySeconds = 0.6f;

    private static readonly Vector3 UsualFallOff = new(-0.2f, 0.5f, 0.3f);

    private readonly Momentum _angle = new();
    private Pendulum _pendulum = new(0);
    private IConstrainable? _constrainable;
    private double _lastTap;

    public required Node SwingObject { get; set; }

    /// <summary>About which axes it swings, and how much.</summary>
    public Vector3 SwingDirection { get; set; } = Vector3.UnitX;

    /// <summary>
    /// Riders fly off at the end where the swing began, by <see cref="FallOffDirection"/>; otherwise at the other.
    /// </summary>
    public bool FallOffFront { get; set; }
    public Vector3 FallOffDirection { get; set; } = UsualFallOff;
    public IReadOnlyList<SoundId> Sounds { get; set; } = ["Neighborhood_Squeak1", "Neighborhood_Squeak2"];
    public float EmptySwingAngle { get; set; } = 2;
    public float SwingIdleAngle { get; set; } = 30;
    public float SwingPushAngleIncrement { get; set; } = 30;

    /// <summary>A push against its way only turns it round. Hands that hammer on it would hold it still by that.</summary>
    public void OnTap()
    {
        var isHasty = Clock.Seconds - _lastTap < HastySeconds;
        _lastTap = Clock.Seconds;
        if (_pendulum.Phase > 1 && !isHasty)
            _pendulum.Reverse();
        else
            _angle.Push(SwingPushAngleIncrement, HighestDegrees);
    }

    public override void ReleaseConstraint(IConstrainable constrainable)
    {
        base.ReleaseConstraint(constrainable);
        _constrainable = null;
        constrainable.ShowShadow(true);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _pendulum = new(Chance.Value * 2);
    }

    protected override void OnConstrainObject(IConstrainable constrainable)
    {
        base.OnConstrainObject(constrainable);
        _constrainable = constrainable;
        constrainable.ShowShadow(false);
        constrainable.Pose("Sit");
    }

    protected override void Update()
    {
        var seconds = Clock.DeltaSeconds;
        _pendulum.Advance(seconds * Chance.Range(0.99f, 1.01f));
        if (_pendulum.HasPassed(FallOffFront ? 1.85f : 0.85f) && _angle.Current > FallOffDegrees)
            _constrainable?.Throw(FallOffFront ? FallOffDirection : UsualFallOff);

        if (_constrainable == null)
        {
            _angle.Relax(EmptySwingAngle, seconds);
        }
        else
        {
            if ((_pendulum.HasPassed(1) || _pendulum.HasWrapped) && Chance.Value > 0.8f && Sounds.Count > 0)
                this.PlayHere(Chance.Pick(Sounds));
            _angle.Relax(SwingIdleAngle, seconds, Momentum.SlowEbb);
        }

        SwingObject.LocalAngles = SwingDirection * _pendulum.Between(-_angle.Current, _angle.Current);
    }
}
