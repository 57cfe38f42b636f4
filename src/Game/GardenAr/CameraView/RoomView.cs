using Pelmora.GardenAr.Tracking;

namespace Pelmora.GardenAr.CameraView;

/// <summary>
/// Turns the camera as a child turns its head: by a finger that begins where nothing else can be touched, or by the arrow keys.
/// </summary>
public sealed class RoomView : Component
{
    private const string LookAround = "LookAround";
    private const float KeyDegreesPerSecond = 70;
    private const float KeptPerSecond = 0.02f;
    private const float LearntDegrees = 30;

    private readonly TweenGroup _hint;
    private Vector2 _speed;
    private Vector2 _turned;
    private bool _isTurning;
    private bool _isLearning = true;
    private bool _isHintGiven;
    private bool _isHandShown;
    private float? _pitchToReach;
    private float? _pitchBefore;

    public RoomView() => _hint = new(this, "tutorial");

    public required Camera Camera { get; set; }
    public required ARInputController InputController { get; set; }
    public required ARWorldMapController WorldMapController { get; set; }
    public required ARGardeningController Garden { get; set; }

    /// <summary>For a finger that goes as far as the screen is high.</summary>
    public float DegreesPerHeight { get; set; } = 62;

    /// <summary>How far it looks up and down, in degrees.</summary>
    public Vector2 PitchRange { get; set; } = new(-22, 48);

    /// <summary>
    /// So many seconds after a plant was put down, a child who has never looked around is shown how. Before, the empty room asks
    /// for a plant, and for nothing else.
    /// </summary>
    public float HintDelay { get; set; } = 6;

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

    protected override void OnStart() => Listen(Garden.OnPlantPlacedCallback, () =>
    {
        _hint.Kill();
        // There is enough to do without it, so nobody is told twice.
        if (!_isHintGiven)
            _hint.Wait(HintDelay, ShowHint);
    });

    protected override void Update()
    {
        var input = InputState.Current;
        if (InputController.IsInputStart)
        {
            _isTurning = !InputController.IsOverUI
                && !(InputController.GetTouchHit(out RayHit hit) && hit.Collider.Find<ARObject>() != null);
            if (_isTurning)
                (_pitchToReach, _pitchBefore) = (_pitchBefore, null);
            else if (_isHandShown)
                HideHand();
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
            _speed *= MathF.Pow(KeptPerSecond, Clock.DeltaSeconds);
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

    private void Turn(Vector2 degrees)
    {
        var angles = Camera.Node.LocalAngles;
        var pitch = Math.Clamp(Angles.Difference(0, angles.X) + degrees.Y, PitchRange.X, PitchRange.Y);
        Camera.Node.LocalAngles = new(pitch, angles.Y + degrees.X, 0);
        _turned += Vector2.Abs(degrees);
        if (!_isLearning || _turned.X < LearntDegrees)
            return;
        _isLearning = false;
        _hint.Kill();
        Managers.OnboardingManager.CompleteStep(LookAround);
    }

    private bool IsOnGround(float pitch)
    {
        var ahead = Vector3.Transform(Vector3.UnitZ, Angles.Turn(pitch, Camera.Node.LocalAngles.Y, 0));
        return pitch >= PitchRange.X && pitch <= PitchRange.Y
            && InputController.GetHit((Camera.Node.Position, ahead), out ARRaycastHit hit)
            && WorldMapController.GetGround(hit) != null;
    }

    private void HideHand()
    {
        _isHandShown = false;
        Managers.OnboardingManager.Stop();
    }

    private void ShowHint()
    {
        if (!Managers.OnboardingManager.CheckStep(LookAround))
            return;
        _isHintGiven = _isHandShown = true;
        this.PlayOwnSound("AR_Look_Around");
        Managers.OnboardingManager.Play(Camera, new OnboardingGesturePrompt(
            OnboardingGesture.DRAG,
            [Camera.ViewportToWorld(new(0.86f, 0.8f, 2)), Camera.ViewportToWorld(new(0.64f, 0.8f, 2))], 1.2f, 0.5f));
    }
}
