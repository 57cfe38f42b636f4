/*
 * Each frame moves the pendulum on, works out a tilt from it and the number of riders, and eases
 * the plank towards that tilt. Seats report who comes and goes, which at most turns the pendulum
 * round, while the riders are counted afresh from the seats. Taps fill a separate push that fades
 * by itself and widens the swing through the angle's target.
 */
namespace Pelmora.WorldProps.Rides;

/// <summary>A plank that hangs down under one rider, rocks with two, and harder when it is tapped.</summary>
public sealed class SeeSawController : Component
{
    private readonly Momentum _angle = new();
    private Pendulum _pendulum = new(0);
    private float _pushModifiedMaxAngle;

    /// <summary>The first is the one that goes down when the angle grows.</summary>
    public required IReadOnlyList<SeeSawSeat> Seats { get; set; }
    public required Node MovingObject { get; set; }

    /// <summary>About which axes it rocks, and how much.</summary>
    public Vector3 Direction { get; set; } = Vector3.UnitZ;
    public float MaxSwingAngle { get; set; } = 20;
    public float EmptySwingAngle { get; set; } = 2;
    public float FilledSwingAngle { get; set; } = 10;
    public float PushAngleIncrement { get; set; } = 30;

    public int ConstrainedCount => (Seats[0].HasObject ? 1 : 0) + (Seats[1].HasObject ? 1 : 0);

    /// <summary>
    /// The cap can bite at the first tap: with the defaults 0 + 30 is cut to 20.
    /// </summary>
    public void OnTap() => _pushModifiedMaxAngle = MathF.Min(_pushModifiedMaxAngle + PushAngleIncrement, MaxSwingAngle);

    /// <summary>That end goes down.</summary>
    public void OnAddObject(SeeSawSeat seat) => Head(isRising: seat == Seats[0]);

    /// <summary>That end goes up.</summary>
    public void OnRemoveObject(SeeSawSeat seat) => Head(isRising: seat != Seats[0]);

    protected override void OnCreated() => _pendulum = new(Chance.Value * 2);

    protected override void Update()
    {
        var (seconds, riders) = (Clock.DeltaSeconds, ConstrainedCount);
        _pendulum.Advance(seconds * Chance.Range(0.99f, 1.01f));
        // Phase 1 and the wrap at 2 are the two ends of the swing, so a squeak can only come
        // there.
        if (riders > 0 && (_pendulum.HasPassed(1) || _pendulum.HasWrapped) && Chance.Value > 0.8f)
            this.PlayHere(_pendulum.HasWrapped ? "Neighborhood_Squeak1" : "Neighborhood_Squeak2");

        var (degrees, rate) = riders == 1 ? (HangDown(seconds), 3) : (Rock(seconds, isFilled: riders == 2), 5);
        MovingObject.LocalRotation =
            Quaternion.Lerp(MovingObject.LocalRotation, Angles.Turn(Direction * degrees), MathF.Min(seconds * rate, 1));
        _pushModifiedMaxAngle = Momentum.Follow(_pushModifiedMaxAngle, 0, seconds);
    }

    private void Head(bool isRising)
    {
        // Below phase 1 the angle grows, above it shrinks. Turning round keeps the height, as 1.3
        // becomes 0.7, so the plank does not jump.
        if (isRising ? _pendulum.Phase > 1 : _pendulum.Phase < 1)
            _pendulum.Reverse();
    }

    private float HangDown(float seconds)
    {
        _angle.Target = Momentum.Follow(_angle.Target, _pushModifiedMaxAngle, seconds);
        // The rider's end nears the full angle whatever the taps do. With it at 20 and no push
        // left, the other limit is 0 - 20 / 4 = -5, so the first seat swings between 5 and 20 and
        // stays low.
        var lowest = _angle.Current = Momentum.Follow(_angle.Current, MaxSwingAngle, 4 * seconds);
        var highest = _angle.Target - lowest / 4;
        return Seats[1].HasObject ? _pendulum.Between(-lowest, highest) : _pendulum.Between(-highest, lowest);
    }

    private float Rock(float seconds, bool isFilled)
    {
        // The push lifts the target before Relax draws it back to rest.
        _angle.Target = Momentum.Follow(_angle.Target, MathF.Min(_angle.Target + _pushModifiedMaxAngle, MaxSwingAngle),
            Momentum.SlowEbb * seconds);
        if (isFilled)
            _angle.Relax(FilledSwingAngle, seconds, Momentum.SlowEbb, rise: 3);
        else
            _angle.Relax(EmptySwingAngle, seconds);
        return _pendulum.Between(-_angle.Current, _angle.Current);
    }
}
