using Pelmora.GardenAr.Tracking;

namespace Pelmora.GardenAr.CameraView;

/// <summary>
/// Turns the camera as a child turns its head: by a finger that begins where nothing else can be touched, or by the arrow keys.
/// It also follows what was put down at the edge of the picture, until it stands well inside.
/// </summary>
public sealed class RoomView : Component
{
    private const float KeyDegreesPerSecond = 70;
    private const float KeptPerSecond = 0.02f;

    /// <summary>In degrees a second. A slower one is no longer seen, and would go on for half a minute.</summary>
    private const float LeastSpeed = 0.2f;

    /// <summary>The row of buttons at the bottom, in shares of the screen's height.</summary>
    private const float RoomForButtons = 0.21f;

    /// <summary>What was put down shall stand within it, so that there is also room for its bin.</summary>
    private const float MiddleOfWidth = 2 / 3f;

    /// <summary>In heights of the screen. What stands farther out is stretched and leans.</summary>
    private const float WidestView = 1.6f;
    private const float HighestFoot = 0.8f;

    /// <summary>A child that turns its head sees more than the floor before its feet.</summary>
    private const float LowestPitchByHand = 28;
    private const float SecondsOnBareFloor = 3;

    private Vector2 _speed;
    private bool _isTurning;
    private float? _pitchToReach;
    private float? _pitchBefore;
    private IResizable? _followed;
    private float _restPitch;
    private float _untouchedSeconds;

    public required Camera Camera { get; set; }
    public required ARInputController InputController { get; set; }
    public required ARWorldMapController WorldMapController { get; set; }
    public required ARGardeningController Garden { get; set; }
    public required ARPetController Pets { get; set; }

    /// <summary>The child has turned it, by so many degrees to either side.</summary>
    public Listeners<Action<float>> OnTurnedCallback { get; } = new();

    /// <summary>For a finger that goes as far as the screen is high.</summary>
    public float DegreesPerHeight { get; set; } = 62;

    /// <summary>How far it looks up and down, in degrees.</summary>
    public Vector2 PitchRange { get; set; } = new(-22, 48);

    /// <summary>
    /// Raises or lowers the view, if need be, to where something can stand in the middle of it, until the child looks elsewhere.
    /// </summary>
    public void LookToGround()
    {
        var start = Angles.Difference(0, Camera.Node.LocalAngles.X);
        for (var change = 0; change <= PitchRange.Y - PitchRange.X; change++)
        {
            if (!IsOnGround(start + change) && !IsOnGround(start - change))
                continue;
            if (change > 0)
                (_pitchToReach, _pitchBefore, _speed) =
                    (IsOnGround(start + change) ? start + change : start - change, _pitchBefore ?? start, default);
            return;
        }
    }

    /// <summary>Nobody wants to look at the bare floor for long, or to take a picture of it.</summary>
    public void LookUpFromFloor()
    {
        if (_pitchBefore != null || Angles.Difference(_restPitch, Camera.Node.LocalAngles.X) < 1)
            return;
        var things = Garden.Plants.Keys.Concat<IResizable>(Pets.Pets.Where(pet => pet.Exists() && pet.IsVisible)).ToArray();
        if (things.Any(thing => PlaceInView(thing) is { X: > 0 and < 1, Y: > 0 and < 0.5f, Z: > 0 }))
            return;
        _pitchToReach = _restPitch;
        _followed = things.Where(thing => PlaceInView(thing) is { X: > -0.3f and < 1.3f, Z: > 0 })
            .MinBy(thing => MathF.Abs(PlaceInView(thing).X - 0.5f));
    }

    /// <summary>Turns to the right and down.</summary>
    public void Turn(Vector2 degrees)
    {
        var angles = Camera.Node.LocalAngles;
        var pitch = Math.Clamp(Angles.Difference(0, angles.X) + degrees.Y, PitchRange.X, PitchRange.Y);
        Camera.Node.LocalAngles = new(pitch, angles.Y + degrees.X, 0);
    }

    protected override void OnStart()
    {
        _restPitch = Angles.Difference(0, Camera.Node.LocalAngles.X);
        Listen(Garden.OnPlacedCallback, thing => _followed = thing);
        Listen(Pets.OnPlacedCallback, thing => _followed = thing);
    }

    protected override void Update()
    {
        var input = InputState.Current;
        if (InputController.IsInputStart)
        {
            _followed = null;
            _isTurning = !InputController.IsOverUI
                && !(InputController.GetTouchHit(out RayHit hit) && hit.Collider.Find<ARObject>() != null);
            if (_isTurning)
                (_pitchToReach, _pitchBefore) = (_pitchBefore, null);
        }

        var turn = _speed * Clock.DeltaSeconds;
        if (InputController.IsSingleInput && _isTurning)
        {
            var movement = input.Leading!.Value.Movement;
            turn = new Vector2(-movement.X, movement.Y) * (DegreesPerHeight / Screen.Height);
            _speed = Clock.DeltaSeconds > 0 ? Vector2.Lerp(_speed, turn / Clock.DeltaSeconds, 0.4f) : _speed;
        }
        else
        {
            _speed = _speed.Length() < LeastSpeed ? default : _speed * MathF.Pow(KeptPerSecond, Clock.DeltaSeconds);
        }

        turn += new Vector2(Key(input, "Right") - Key(input, "Left"), Key(input, "Down") - Key(input, "Up"))
            * (KeyDegreesPerSecond * Clock.DeltaSeconds);
        turn.Y = MathF.Min(turn.Y, MathF.Max(0, LowestPitchByHand - Angles.Difference(0, Camera.Node.LocalAngles.X)));
        if (turn.X != 0)
            OnTurnedCallback.Tell(MathF.Abs(turn.X));
        _untouchedSeconds = OnboardingManager.IsChildBusy || turn != default ? 0 : _untouchedSeconds + Clock.DeltaSeconds;
        if (_untouchedSeconds > SecondsOnBareFloor)
        {
            _untouchedSeconds = 0;
            LookUpFromFloor();
        }

        var share = 1 - MathF.Pow(KeptPerSecond, Clock.DeltaSeconds * 2);
        if (_followed is { } thing)
        {
            var missing = thing.Node.IsDestroyed ? default : DegreesToWholeView(thing);
            if (_pitchToReach != null)
                missing.Y = 0;
            else if (missing.LengthSquared() < 0.1f)
                _followed = null;
            turn += missing * share;
        }

        if (_pitchToReach is { } pitch)
        {
            var missing = Angles.Difference(Camera.Node.LocalAngles.X, pitch);
            turn.Y = missing * share;
            // The last half degree is made up for at once, since the middle of the view may still lie on a wall.
            if (MathF.Abs(missing) < 0.5f)
                (turn.Y, _pitchToReach) = (missing, null);
        }

        if (turn.LengthSquared() > 1e-8f)
            Turn(turn);
    }

    private static int Key(InputState input, string key) => input.IsDown(key) ? 1 : 0;

    /// <summary>How far the view has to turn until a thing stands well inside it, and above the buttons.</summary>
    private Vector2 DegreesToWholeView(IResizable thing)
    {
        var halfHeight = MathF.Tan(float.DegreesToRadians(Camera.FieldOfView / 2));
        var halfWidth = halfHeight * App.Current.Get<Screen>().Width / Screen.Height;
        var foot = PlaceInView(thing);
        var reach = thing.Breadth / 2 / MathF.Max(foot.Z, Camera.Near);
        var aside = MathF.Max(0, MiddleOfWidth * MathF.Min(halfWidth, WidestView * halfHeight) - reach) / (2 * halfWidth);
        // Its ring lies flat, so it reaches less far down than to the sides.
        var below = MathF.Min(0.45f, RoomForButtons + reach / (3 * halfHeight));
        var free = Vector2.Clamp(foot.AsVector2(), new(0.5f - aside, below), new(0.5f + aside, HighestFoot));
        return new(
            Angle(foot.X, halfWidth) - Angle(free.X, halfWidth), Angle(free.Y, halfHeight) - Angle(foot.Y, halfHeight));

        static float Angle(float share, float halfView) => float.RadiansToDegrees(MathF.Atan((share * 2 - 1) * halfView));
    }

    private Vector3 PlaceInView(IResizable thing) => Camera.WorldToViewport(thing.Node.Position);

    private bool IsOnGround(float pitch)
    {
        var ahead = Vector3.Transform(Vector3.UnitZ, Angles.Turn(pitch, Camera.Node.LocalAngles.Y, 0));
        return pitch >= PitchRange.X && pitch <= PitchRange.Y
            && InputController.GetHit((Camera.Node.Position, ahead), out ARRaycastHit hit)
            && WorldMapController.GetGround(hit) != null;
    }
}
