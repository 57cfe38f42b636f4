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

    public RoomView() => _hint = new(this, "tutorial");

    public required Camera Camera { get; set; }
    public required ARInputController InputController { get; set; }

    /// <summary>For a finger that goes as far as the screen is high.</summary>
    public float DegreesPerHeight { get; set; } = 62;

    /// <summary>How far it looks up and down, in degrees.</summary>
    public Vector2 PitchRange { get; set; } = new(-22, 48);

    /// <summary>After so many seconds a child who has never looked around is shown how.</summary>
    public float HintDelay { get; set; } = 3;

    protected override void OnStart() => _hint.Wait(HintDelay, ShowHint);

    protected override void Update()
    {
        var input = InputState.Current;
        if (InputController.IsInputStart)
            _isTurning = !InputController.IsOverUI && !(InputController.GetTouchHit(out RayHit hit) && hit.Collider.Find<ARObject>() != null);
        var turn = _speed * Clock.DeltaSeconds;
        if (InputController.TouchCount == 1 && _isTurning)
        {
            var movement = input.Touches[0].Movement;
            turn = new Vector2(-movement.X, movement.Y) * (DegreesPerHeight / Screen.Height);
            _speed = Clock.DeltaSeconds > 0 ? Vector2.Lerp(_speed, turn / Clock.DeltaSeconds, 0.4f) : _speed;
        }
        else
        {
            _speed *= MathF.Pow(KeptPerSecond, Clock.DeltaSeconds);
        }

        turn += new Vector2(Key(input, "Right") - Key(input, "Left"), Key(input, "Down") - Key(input, "Up")) * (KeyDegreesPerSecond * Clock.DeltaSeconds);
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

    private void ShowHint()
    {
        if (!Managers.OnboardingManager.CheckStep(LookAround))
            return;
        this.PlayOwnSound("AR_Look_Around");
        Managers.OnboardingManager.Play(Camera, new OnboardingGesturePrompt(
            OnboardingGesture.DRAG, [Camera.ViewportToWorld(new(0.65f, 0.4f, 2)), Camera.ViewportToWorld(new(0.35f, 0.4f, 2))], 1.2f, 0.5f));
    }
}
