namespace Pelmora.Activities.Pet.Dash;

// A child's first run stops before the first high crayon, until it has jumped.
public sealed partial class DashGame
{
    private enum PetDashOnboardingStep
    {
        Tap,
    }

    private const string TapStep = nameof(PetDashOnboardingStep.Tap);

    private bool _checkForCrayons;
    private Vector3 _groundPos;
    private FrameTask? _hint;

    /// <summary>A development build gives the hint also to a child who has seen it.</summary>
    public bool EditorTestOnboarding { get; set; }

    public int CrayonsLayer { get; set; }

    /// <summary>How far ahead of the runner, and how high above the street, that crayon is looked for.</summary>
    public Vector2 OnboardingFirstJumpOffset { get; set; } = new(7, 6);

    public bool IsPaused { get; private set; }

    private bool IsHintDue =>
        EditorTestOnboarding && App.Current.Settings.IsDevelopment || Managers.OnboardingManager.CheckStep(TapStep);

    private void CheckForOnboarding()
    {
        _checkForCrayons = IsHintDue;
        if (!_checkForCrayons)
            StartTipSound(20);
    }

    private void LookForFirstCrayon()
    {
        var from = _groundPos with { X = Player.Node.Position.X } + Vector3.UnitY * OnboardingFirstJumpOffset.Y;
        var hit = PhysicsWorld.Current.Ray(from, Vector3.UnitX, OnboardingFirstJumpOffset.X, CrayonsLayer);
        if (hit?.Collider.Node.FindInParents<DashInteractable>() == null)
            return;
        _checkForCrayons = false;
        if (!IsHintDue)
            return;
        PauseGame();
        _hint = this.HintAfter(0.5f, ShowOnboardingStep);
    }

    private void ShowOnboardingStep()
    {
        Managers.SoundManager.PlaySound("PetDash_TapToJump");
        StartTipSound(10);
        Managers.OnboardingManager.Play(Camera,
            new OnboardingGesturePrompt(OnboardingGesture.TAP,
                [Player.Node.Position + new Vector3(2, 2, 0)], Time: 1, Delay: 0.5f));
    }

    /// <summary>Any press after the delay counts, so a hand that never comes cannot hold the run for ever.</summary>
    private bool TakeHintPress()
    {
        if (_hint is { Running: true } || !IsJumpPressed)
            return false;
        Managers.OnboardingManager.CompleteStep(TapStep, stopPlaying: true);
        UnpauseGame();
        _hasReleased = true;
        return true;
    }

    private void PauseGame() => (IsPaused, Player.AnimatorRef.Speed, RunEffect.IsSwitchedOn) = (true, 0, false);

    private void UnpauseGame() => (IsPaused, Player.AnimatorRef.Speed, RunEffect.IsSwitchedOn) = (false, 1, true);

    private void StartTipSound(float delaySeconds) => this.DelayPlaySound(delaySeconds, "PetDash_Tip");
}
