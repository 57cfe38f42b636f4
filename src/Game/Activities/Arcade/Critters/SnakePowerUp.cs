/*
 * Moves a critter through its life: it grows in, strolls along a path, follows the caterpillar
 * once eaten, and at last flies off. The routines and SetTarget only set goals on _position and
 * _angle, and PhysicsUpdate moves the node towards them. _position is null while there is nothing
 * to move to, and Initialized holds movement and arrow back until the intro is over. Collected
 * marks the change from strolling to following, and the strolling code checks it before setting a
 * goal.
 */
namespace Pelmora.Activities.Arcade.Critters;

/// <summary>A critter. It strolls to and fro until it is eaten, and from then on it is a section of the caterpillar.</summary>
public sealed partial class SnakePowerUp : WingedBug
{
    private const float SmoothTime = 0.1f;

    private readonly DampenedAngle _angle = new(smoothTime: SmoothTime);
    private DampenedVector2? _position;
    private IReadOnlyList<Vector2> _path = [];
    private Action? _destroyCallback;

    /// <summary>Shown once it is eaten.</summary>
    public required Node ControlIndicator { get; set; }
    public int ColorId { get; private set; }
    public bool Collected { get; private set; }

    /// <summary>It has appeared, and may move and show its arrow.</summary>
    public bool Initialized { get; set; }

    public void SetColor(int colorId, Color color)
    {
        (ColorId, IndicatorColor.Color, IndicatorSign.Picture) = (colorId, color, Signs[colorId]);
        Wear(colorId);
    }

    public void SetDestroyCallback(Action callback) => _destroyCallback = callback;

    public void SetPath(IReadOnlyList<Vector2> points)
    {
        _path = points;
        // With fewer than two points there is no direction to face. The critter then stays where
        // it is, without a _position, until SetTarget makes one.
        if (points.Count < 2)
        {
            Log.Message("Path not long enough!");
            return;
        }

        _angle.CurrentValue = _angle.TargetValue = AngleBetween(0, 1);
        Node.LocalAngles = new(0, 0, _angle.CurrentValue);
        _position = new(points[0], SmoothTime, maxSpeed: 2);
        // Keeps an earlier MovementRoutine from setting goals beside the new one. It ends a
        // running IntroRoutine as well, so the path should be set before OnStart or once
        // Initialized is true.
        StopTasks();
        Run(MovementRoutine());
    }

    public float AngleBetween(int from, int to) => Heading.Of(_path[to] - _path[from]);

    /// <summary>Follows the caterpillar. It turns first, and hardly moves until it faces its goal.</summary>
    public void SetTarget(Vector2 point, float angle)
    {
        // One that had no room to stroll has never moved.
        _position ??= new(Node.LocalPosition.AsVector2(), SmoothTime);
        // Away from its place it faces the way it has to go; within 0.1 it takes the angle of the
        // trail.
        if (Vector2.Distance(point, _position.CurrentValue) > 0.1f)
            angle = Heading.Of(point - _position.CurrentValue);
        // Falls from 1 when it faces its goal to 0 at 20 degrees off: 5 degrees off gives 0.75,
        // and so a top speed of 3.75.
        var facing = Math.Clamp(1 - MathF.Abs(Angles.Difference(_angle.CurrentValue, angle)) / 20, 0, 1);
        (_position.MaxSpeed, _position.TargetValue) = (5 * facing + 0.0001f, point);
        (_angle.MaxSpeed, _angle.TargetValue) = (500, angle);
    }

    public void Collect()
    {
        (ControlIndicator.IsSwitchedOn, Collected, Animation.TimeScale) = (true, true, 1);
        // Collected is already true when the callback runs. Unlike Kill, this leaves the node
        // alive, as it becomes a section.
        _destroyCallback?.Invoke();
    }

    public void Kill()
    {
        _destroyCallback?.Invoke();
        Node.Destroy();
    }

    public void FlyAway() => Run(FlyAwaySequence());

    public IEnumerator<Step> FlyAwaySequence()
    {
        (_position, Animation.TimeScale) = (null, 0);
        // With _position gone, PhysicsUpdate no longer moves or turns the node, so this sequence
        // has it to itself. The random waits make the sections leave one by one rather than
        // together.
        yield return Step.Seconds(0.5f * Chance.Value);
        yield return Step.Through(UnfoldWings());
        _angle.TargetValue = Chance.Range(0f, 360);
        yield return During(0.75f, _ => Turn());
        yield return Step.Seconds(0.3f * Chance.Value);
        SetOrder(3);
        yield return Fly(_angle.CurrentValue, acceleration: 4 + 7 * Chance.Value);
    }

    public IEnumerator<Step> IntroRoutine()
    {
        const float Seconds = 0.4f;
        Node.LocalScale = Vector3.Zero;
        yield return Step.Seconds(1 + 0.5f * Chance.Value);
        // EaseOutBack shoots past full size before it settles, and the exact scale is set
        // afterwards.
        yield return During(Seconds, time => Node.LocalScale = new(Easing.Ease(EaseType.EaseOutBack, 0, 1, time / Seconds)));
        (Node.LocalScale, Initialized) = (Vector3.One, true);
    }

    public IEnumerator<Step> MovementRoutine()
    {
        yield return Step.Seconds(3 * Chance.Value);
        while (!Collected)
        {
            for (var i = 1; i < _path.Count; i++)
                yield return Step.Through(Stroll(i - 1, i));
            for (var i = _path.Count - 1; i >= 1; i--)
                yield return Step.Through(Stroll((i + 1) % _path.Count, i));
        }
    }

    protected override void OnStart()
    {
        if (!Initialized)
            Run(IntroRoutine());
    }

    protected override void PhysicsUpdate()
    {
        if (_position != null && Initialized)
        {
            Node.LocalPosition = new(_position.Update(), Node.LocalPosition.Z);
            Turn();
            // The legs go by whichever is faster, walking or turning: 1 unit a second gives 0.5, a
            // turn of 270 degrees a second gives 1.5, so 1.5 is used.
            Animation.TimeScale =
                MathF.Max(MathF.Min(_position.Velocity.Length() * 0.5f, 1), MathF.Min(MathF.Abs(_angle.Velocity) / 180, 2));
        }

        // Comes after the move, so the arrow is placed by the new position, and runs even without
        // one, as it also switches the arrow off.
        UpdateIndicator();
    }

    private void Turn() => Node.LocalAngles = new(0, 0, _angle.Update());

    private IEnumerator<Step> Stroll(int from, int to)
    {
        if (!Collected)
            _angle.TargetValue = AngleBetween(from, to);
        yield return Step.Seconds(0.25f);
        // Checked again because it may have been eaten during the wait, and its goal then belongs
        // to SetTarget.
        if (!Collected)
            _position?.TargetValue = _path[to];
        yield return Step.Seconds(3.5f + Chance.Value);
    }
}
