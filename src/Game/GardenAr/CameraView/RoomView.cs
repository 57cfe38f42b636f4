using Pelmora.GardenAr.Tracking;

namespace Pelmora.GardenAr.CameraView;

public enum CameraViewOnboardingStep
{
    LookAround,
}

/// <summary>
/// Turns the camera as a child turns its head: by a finger that begins where nothing else can be touched, or by the arrow keys.
/// </summary>
public sealed class RoomView : Component
{
    private const float KeyDegreesPerSecond = 70;
    private const float KeptPerSecond = 0.02f;

    /// <summary>In degrees a second. A slower one is no longer seen, and would go on for half a minute.</summary>
    private const float LeastSpeed = 0.2f;
    private const float LearntDegrees = 15;

    private Vector2 _speed;
    private bool _isTurning;
    private float? _pitchToReach;
    private float _turnedDegrees;

    public required ARActivityLocation Activity { get; set; }
    public required Camera Camera { get; set; }
    public required ARInputController InputController { get; set; }
    public required ARWorldMapController WorldMapController { get; set; }

    /// <summary>For a finger that goes as far as the screen is high.</summary>
    public float DegreesPerHeight { get; set; } = 62;

    /// <summary>How far it looks up and down, in degrees.</summary>
    public Vector2 PitchRange { get; set; } = new(-22, 48);

    /// <summary>
    /// The seconds after which a child who has never looked around is shown how: its pets wait behind its back.
    /// </summary>
    public float HintDelaySeconds { get; set; } = 40;

    /// <summary>Raises or lowers the view, if need be, to where something can stand in the middle of it.</summary>
    public void LookToGround()
    {
        var start = Angles.Difference(0, Camera.Node.LocalAngles.X);
        for (var change = 0; change <= PitchRange.Y - PitchRange.X; change++)
        {
            if (!IsOnGround(start + change) && !IsOnGround(start - change))
                continue;
            if (change > 0)
                (_pitchToReach, _speed) = (IsOnGround(start + change) ? start + change : start - change, default);
            return;
        }
    }

    protected override void OnStart() =>
        Activity.Hints.Start(CameraViewOnboardingStep.LookAround, HintDelaySeconds, ShowHowToTurn);

    protected override void Update()
    {
        var input = InputState.Current;
        if (InputController.IsInputStart)
        {
            _isTurning = !InputController.IsOverUI
                && !(InputController.GetTouchHit(out RayHit hit) && hit.Collider.Find<ARObject>() != null);
            if (_isTurning)
                _pitchToReach = null;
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
        if (_pitchToReach is { } pitch)
        {
            var missing = Angles.Difference(Camera.Node.LocalAngles.X, pitch);
            turn.Y = missing * (1 - MathF.Pow(KeptPerSecond, Clock.DeltaSeconds * 2));
            // The last half degree is made up for at once, since the middle of the view may still lie on a wall.
            if (MathF.Abs(missing) < 0.5f)
                (turn.Y, _pitchToReach) = (missing, null);
        }

        if (turn.LengthSquared() > 1e-8f)
            Turn(turn);
    }

    private static int Key(InputState input, string key) => input.IsDown(key) ? 1 : 0;

    /// <summary>Turns to the right and down.</summary>
    private void Turn(Vector2 degrees)
    {
        var angles = Camera.Node.LocalAngles;
        var pitch = Math.Clamp(Angles.Difference(0, angles.X) + degrees.Y, PitchRange.X, PitchRange.Y);
        Camera.Node.LocalAngles = new(pitch, angles.Y + degrees.X, 0);
        var before = _turnedDegrees;
        _turnedDegrees += MathF.Abs(degrees.X);
        if (before < LearntDegrees && _turnedDegrees >= LearntDegrees)
            Activity.Hints.Complete(CameraViewOnboardingStep.LookAround);
    }

    private bool IsOnGround(float pitch)
    {
        var ahead = Vector3.Transform(Vector3.UnitZ, Angles.Turn(pitch, Camera.Node.LocalAngles.Y, 0));
        return pitch >= PitchRange.X && pitch <= PitchRange.Y
            && InputController.GetHit((Camera.Node.Position, ahead), out ARRaycastHit hit)
            && WorldMapController.GetGround(hit) != null;
    }

    /// <summary>Over the free floor beside the buttons: on a thing, the hand would seem to ask for that.</summary>
    private void ShowHowToTurn()
    {
        Vector3 start = Camera.ViewportToWorld(new(0.34f, 0.24f, 2)), end = Camera.ViewportToWorld(new(0.12f, 0.24f, 2));
        // The tray may be open there, or a photo shown.
        if (ARInputController.IsInterface(Camera.WorldToScreen(start).AsVector2()))
            return;
        this.PlayOwnSound("AR_Look_Around");
        Managers.OnboardingManager.Play(
            Camera, new OnboardingGesturePrompt(OnboardingGesture.DRAG, [start, end], Time: 1.2f, Delay: 0.5f));
    }
}
