/*
 * Turns finger presses into the caterpillar's heading, and shows a tap hint while the onboarding
 * waits for a first press. OnDown and OnUp, hooked up by ListenToFingers, keep the state of the
 * press, and Update acts on it once a frame. Press stores the goal in _lastTarget, and TurnTo then
 * swings the heading towards it, a limited step at a time. Nothing here steers while _started is
 * false. ShowOnboardingStep does nothing until CheckForOnboarding has handed over the hints.
 */
namespace Pelmora.Activities.Arcade.Critters;

/// <summary>How touches steer the caterpillar, and how a child who does not touch is shown that they do.</summary>
public sealed partial class SnakeEnvironment
{
    public enum ColorBugsOnboardingStep
    {
        Tap,
    }

    private const float LongestTapSeconds = 0.5f;
    private const float HintSeconds = 6.5f;

    private float _currentAngle;
    private Vector2? _lastTarget;
    private Vector2 _finger;
    private bool _pressing;
    private float _timeDown;
    private bool _onboardingWaitForTap;
    private Hints? _hints;

    public required Template TapPrefab { get; set; }

    /// <summary>
    /// The caterpillar heads for the place last touched. Otherwise it goes the way from the screen's middle to the finger.
    /// </summary>
    public bool UseLastTarget { get; set; } = true;

    /// <summary>In degrees a second.</summary>
    public float TurnSpeed { get; set; } = 180;

    /// <summary>
    /// The finger is kept in screen coordinates and converted at each read, so a finger held still
    /// gives a new place in the world as the camera moves.
    /// </summary>
    private Vector2 UnderFinger => Camera.Camera.ScreenToWorld(new(_finger, 0)).AsVector2();

    public void CheckForOnboarding(Hints hints)
    {
        _hints = hints;
        _onboardingWaitForTap = hints.IsDue(ColorBugsOnboardingStep.Tap);
        ShowOnboardingStep(ColorBugsOnboardingStep.Tap, HintSeconds);
    }

    public void ShowOnboardingStep(ColorBugsOnboardingStep step, float delay) => _hints?.Start(step, delay, ShowTapHint);

    protected override void Update()
    {
        if (!_started || _player is not { } player)
            return;
        if (_pressing)
        {
            Managers.InputManager.HoldPointer();
            _timeDown += Clock.DeltaSeconds;
            Press();
            if (!UseLastTarget)
                TurnTo(player, Heading.Of(UnderFinger - Camera.Node.Position.AsVector2()));
        }

        // Once the heading fits, the target is dropped and it crawls straight on, past the place
        // too, until the next press.
        if (_lastTarget is { } target && TurnTo(player, Heading.Of(target - player.Node.Position.AsVector2())))
            _lastTarget = null;
    }

    private void ListenToFingers()
    {
        Listen(Managers.InputManager.Downs, OnDown);
        Listen(Managers.InputManager.Updates, position => _finger = position);
        Listen(Managers.InputManager.Ups, OnUp);
    }

    private void OnDown(Vector2 position)
    {
        (_finger, _pressing, _timeDown) = (position, true, 0);
        // The finger may be gone again before the next frame.
        if (_started)
            Press();
    }

    private void OnUp(Vector2 position)
    {
        // Must be read before the next line resets both fields.
        var isTap = _started && _pressing && _timeDown < LongestTapSeconds;
        (_finger, _pressing, _timeDown) = (position, false, 0);
        if (!isTap)
            return;
        Instantiate<Component>(TapPrefab, Node.Parent, "Tap", new(UnderFinger, 0), Vector3.One);
        Managers.SoundManager.PlaySound("ColorBug_Tap");
    }

    private void Press()
    {
        _player?.Started = true;
        Camera.SmoothTime = 0.02f;
        if (UseLastTarget)
            _lastTarget = UnderFinger;
        // Complete is called only while the hint plays. An earlier press just ends the wait, and
        // ShowTapHint then shows nothing.
        if (_onboardingWaitForTap && Managers.OnboardingManager.IsPlaying)
            _hints?.Complete(ColorBugsOnboardingStep.Tap);
        _onboardingWaitForTap = false;
    }

    /// <returns>whether it heads that way now</returns>
    private bool TurnTo(SnakePlayer player, float targetAngle)
    {
        // At 180 degrees a second and a frame of 1/60 s this is 3 degrees, so a quarter turn takes
        // 30 frames.
        var most = TurnSpeed * Clock.DeltaSeconds;
        player.Angle = _currentAngle += Math.Clamp(Angles.Difference(_currentAngle, targetAngle), -most, most);
        return MathF.Abs(Angles.Difference(_currentAngle, targetAngle)) < 0.001f;
    }

    private void ShowTapHint()
    {
        // The hint comes after a delay, so the state is checked here and not when it is scheduled:
        // no press since, and nothing eaten yet.
        if (!_onboardingWaitForTap || _player is not { SectionCount: 0, Node: var head })
            return;
        Managers.SoundManager.PlaySound("ColorBugs_TapArrows");
        var way = Critters.FirstOrDefault(critter => critter.ShowIndicator) is { } wanted
            ? new Vector3(Heading.Direction(Heading.Of((wanted.Node.Position - head.Position).AsVector2())), 0)
            : head.Right;
        Managers.OnboardingManager.Play(Camera.Camera,
        [
            new(OnboardingGesture.TAP, [head.Position + 2 * way], 0.5f, 0.5f),
            new(OnboardingGesture.TAP, [head.Position + 4 * way], 0.5f),
        ]);
    }
}
