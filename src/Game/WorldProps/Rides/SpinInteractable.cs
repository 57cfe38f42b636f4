namespace Pelmora.WorldProps.Rides;

/// <summary>A pinwheel or a top, which spins faster with each tap and whooshes when it gets really fast.</summary>
public sealed class SpinInteractable : Component
{
    private readonly Momentum _speed = new();
    private float _timeSinceLastAudio;

    public required Node RotationObject { get; set; }

    /// <summary>About which axes it turns, and how much.</summary>
    public Vector3 RotationDirection { get; set; } = Vector3.UnitZ;

    /// <summary>All speeds are in degrees a second.</summary>
    public float IdleSpeed { get; set; } = 30;
    public float TapSpeedIncrement { get; set; } = 30;
    public float SlowDownRate { get; set; } = Momentum.SlowEbb;
    public float SoundThresholdSpeed { get; set; } = 360;
    public SoundId SpeedThresholdSound { get; set; }

    /// <summary>The least seconds between two whooshes.</summary>
    public float AudioRepeatDelay { get; set; } = 1;

    public void OnTap() => _speed.Push(TapSpeedIncrement);

    protected override void Update()
    {
        var (seconds, before) = (Clock.DeltaSeconds, _speed.Current);
        _speed.Relax(IdleSpeed, seconds, SlowDownRate);
        _timeSinceLastAudio += seconds;
        if (_timeSinceLastAudio > AudioRepeatDelay && before < SoundThresholdSpeed && SoundThresholdSpeed <= _speed.Current)
        {
            this.PlayHere(SpeedThresholdSound);
            _timeSinceLastAudio = 0;
        }

        RotationObject.LocalAngles += RotationDirection * (_speed.Current * seconds);
    }
}
