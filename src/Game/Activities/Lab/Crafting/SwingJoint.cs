namespace Pelmora.Activities.Lab.Crafting;

/// <summary>Hangs something on a rope from its own place, and lets it swing.</summary>
public sealed class SwingJoint : Component
{
    private const float StepSeconds = 0.01f;

    /// <summary>After a longer halt of the game, the rest is forgotten.</summary>
    private const float LongestDebtSeconds = 0.25f;

    private double _currentTime;
    private float _accumulator;
    private float _ropeLength = 2;
    private Vector3 _tensionDirection;
    private Vector3 _currentVelocity;
    private Vector3 _currentStatePosition;
    private Vector3 _previousStatePosition;

    public required Node SwingObject { get; set; }

    /// <summary>The heavier, the shorter it swings.</summary>
    public float Mass { get; set; } = 1;

    // It stays where it is along these axes of the world.
    public bool LockXAxis { get; set; }
    public bool LockZAxis { get; set; }

    /// <summary>Above 1 the rope gives way.</summary>
    public float DampenModifier { get; set; } = 1;

    /// <summary>It stands upright, and does not lean towards the rope.</summary>
    public bool LockSwingObjectRotation { get; set; }

    /// <summary>Off, it goes where others put the object.</summary>
    public bool IsActive { get; set; } = true;

    private Vector3 Pivot => Node.Position;

    /// <summary>Pushes the object from where it is now.</summary>
    public void SetVelocity(Vector3 velocity)
    {
        Reset();
        _currentVelocity = velocity;
    }

    public void AddForce(Vector3 force) => _currentVelocity += force;

    /// <summary>Takes over the place of the object, and measures the rope.</summary>
    public void Reset()
    {
        _currentStatePosition = _previousStatePosition = SwingObject.Position;
        _ropeLength = Vector3.Distance(Pivot, _currentStatePosition);
        _currentVelocity = Vector3.Zero;
    }

    public static Vector3 GetPointOnLine(Vector3 start, Vector3 end, float distance) => start + Unit(end - start) * distance;

    protected override void OnCreated()
    {
        _currentTime = Clock.Seconds;
        Reset();
    }

    protected override void Update()
    {
        var now = Clock.Seconds;
        _accumulator = MathF.Min(_accumulator + (float)(now - _currentTime), LongestDebtSeconds);
        _currentTime = now;
        for (; _accumulator >= StepSeconds; _accumulator -= StepSeconds)
            Advance();

        if (IsActive)
            SwingObject.Position = Vector3.Lerp(_previousStatePosition, _currentStatePosition, _accumulator / StepSeconds);
        else
            Reset();
        if (!LockSwingObjectRotation)
            SwingObject.Rotation =
                Quaternion.Normalize(Angles.Between(SwingObject.Up, Pivot - SwingObject.Position) * SwingObject.Rotation);
    }

    private void Advance()
    {
        _previousStatePosition = _currentStatePosition;
        _currentStatePosition = Next(_currentStatePosition);
        if (LockXAxis)
            _currentStatePosition.X = _previousStatePosition.X;
        if (LockZAxis)
            _currentStatePosition.Z = _previousStatePosition.Z;
    }

    private Vector3 Next(Vector3 place)
    {
        var gravity = PhysicsWorld.Current.Gravity;
        var (down, pull) = (Unit(gravity), Mass * gravity.Length());
        _currentVelocity += down * pull * StepSeconds;
        var distance = Vector3.Distance(Pivot, place + _currentVelocity * StepSeconds);
        if (distance > _ropeLength || MathF.Abs(_ropeLength - distance) < 1e-6f * MathF.Max(distance, _ropeLength))
        {
            _tensionDirection = Unit(Pivot - place);
            // The cosine of the angle between the rope and straight down.
            var lean = Math.Clamp(Vector3.Dot(-_tensionDirection, down), -1, 1);
            var tension = pull * lean + Mass * _currentVelocity.LengthSquared() / MathF.Max(_ropeLength, 1e-5f);
            _currentVelocity += _tensionDirection * tension * StepSeconds / DampenModifier;
        }

        var next = place + _currentVelocity * StepSeconds;
        return GetPointOnLine(Pivot, next, MathF.Min(Vector3.Distance(Pivot, next), _ropeLength));
    }

    private static Vector3 Unit(Vector3 way) => way.Length() > 1e-5f ? Vector3.Normalize(way) : Vector3.Zero;
}
