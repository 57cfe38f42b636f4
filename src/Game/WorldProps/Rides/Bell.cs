namespace Pelmora.WorldProps.Rides;

/// <summary>A hanging bell, which rings once taps have made it swing wide enough.</summary>
public sealed class Bell : Component
{
    private const float RingingShare = 0.75f;

    /// <summary>The clapper comes this much of a phase after the bell.</summary>
    private const float GongLag = 0.1f;

    private readonly Pendulum _pendulum = new(0);
    private readonly Momentum _share = new();

    public required Node RotationTransform { get; set; }
    public required Node BellGongTransform { get; set; }

    /// <summary>About which axes both swing, and how much.</summary>
    public Vector3 RotationDirection { get; set; } = Vector3.UnitZ;

    /// <summary>Swings from one side to the other in a second.</summary>
    public float SwingRate { get; set; } = 0.5f;

    /// <summary>This and a push are shares of the widest swing.</summary>
    public float SwingIdlePercent { get; set; } = 0.1f;
    public float SwingPushIncrement { get; set; } = 0.4f;
    public float MaxSwingAngle { get; set; } = 45;
    public float GongMaxSwingAngle { get; set; } = 40;

    public void OnTap() => _share.Push(SwingPushIncrement, most: 1);

    protected override void Update()
    {
        _pendulum.Advance(Clock.DeltaSeconds * SwingRate);
        if (_share.Current > RingingShare && (_pendulum.HasPassed(1 + GongLag) || _pendulum.HasWrapped))
            this.PlayHere("Neighborhood_Bell_Ring");
        _share.Relax(SwingIdlePercent, Clock.DeltaSeconds, Momentum.SlowEbb);
        var reach = RotationDirection * _share.Current;
        RotationTransform.LocalAngles = reach * _pendulum.Between(-MaxSwingAngle, MaxSwingAngle);
        BellGongTransform.LocalAngles = reach * _pendulum.Between(-GongMaxSwingAngle, GongMaxSwingAngle, GongLag);
    }
}
