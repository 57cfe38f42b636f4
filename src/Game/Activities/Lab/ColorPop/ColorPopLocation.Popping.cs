using Pelmora.Engine.Animation;
using Pelmora.Engine.Interface.Pointers;

namespace Pelmora.Activities.Lab.ColorPop;

// Popping balls, and what the collector makes of their paint.
public sealed partial class ColorPopLocation : ISwipeListener
{
    private const float TrailZ = -3;

    /// <summary>From the camera to where the balls are.</summary>
    private const float FieldDepth = 10;
    private const float SecondsBetweenPumps = 0.2f;

    /// <summary>How far above the collector a ball is that the hint points at.</summary>
    private const float ReachForHint = 2.5f;

    private readonly RayHit[] _swipeHits = new RayHit[5];
    private FrameTask? _stopSucking;
    private ColorPopBall? _onboardingSwipeTarget;
    private bool _hasPopped;

    /// <summary>Only a tap pops a ball, when the finger has left. Otherwise a touch does so at once.</summary>
    public bool InputUseFullTap { get; set; }

    /// <summary>A finger that stays down pops all that comes under it.</summary>
    public bool InputAllowPressDrag { get; set; }

    /// <summary>How long the collector goes on after the last ball.</summary>
    public float CollectorSuckTime { get; set; } = 1.25f;
    public float MaxSwipeTime { get; set; } = 0.5f;

    /// <summary>A swipe that is as long as this is seen as a slash.</summary>
    public float MinSwipeDistance { get; set; } = 2;
    public required Node SlashTrailFX { get; set; }
    public required Node Collector { get; set; }
    public required Animator CollectorAnimator { get; set; }
    public required Node CollectorSuckFXPos { get; set; }

    /// <summary>Balls are out of reach below it.</summary>
    public required Node CollectorLayerSortPos { get; set; }
    public required Drawable CollectorRenderFront { get; set; }
    public required Drawable CollectorRenderBack { get; set; }
    public required IReadOnlyList<Animator> PumpAnimators { get; set; }

    private bool CanPop => IsPlaying && AllowsTouch;

    void ISwipeListener.OnSwipe(Vector2 start, Vector2 end, float seconds)
    {
        if (!CanPop || seconds >= MaxSwipeTime)
            return;
        var (from, to) = (EnvCamera.ScreenToWorld(new(start, FieldDepth)), EnvCamera.ScreenToWorld(new(end, FieldDepth)));
        var length = Vector3.Distance(from, to);
        if (length <= 0)
            return;
        var count = PhysicsWorld.Current.RayAll(from, (to - from) / length, _swipeHits, length);
        for (var i = 0; i < count; i++)
        {
            if (_swipeHits[i].Collider.Find<ColorPopBall>() is { } ball)
                OnTapBall(ball);
        }

        if (length < MinSwipeDistance)
            return;
        SpawnSlashFX(from, to);
        Managers.SoundManager.PlaySound("ColorPop_Slash");
    }

    protected override void Update()
    {
        if (CanPop && !InputUseFullTap)
            FollowTouch();
    }

    private void OnTap(Vector2 position)
    {
        if (InputUseFullTap)
            PopAt(position);
    }

    private void OnDown(Vector2 position)
    {
        if (!InputUseFullTap && !(_hasPopped && position == InputState.Current.Leading?.Position))
            PopAt(position);
        foreach (var glass in Containers())
            glass.AnswerTap(position);
    }

    /// <summary>Pops at the very moment of a touch; a button of the screen keeps its touches for itself.</summary>
    private void FollowTouch()
    {
        if (InputState.Current.Leading is not { } touch || PointerRouter.Current.IsOverInterface(touch.Finger)
            || touch.Phase != TouchPhase.Began && !(InputAllowPressDrag && touch.Phase is (TouchPhase.Moved or TouchPhase.Still)))
        {
            ToggleSlashTrail(false);
            return;
        }

        // A finger that neither moves nor stays only taps, and pops no ball behind the first.
        _hasPopped &= touch is { Phase: not TouchPhase.Began, StillSeconds: > 0, Rests: false };
        if (!_hasPopped)
            PopAt(touch.Position);
        MoveSlashTrail(touch.Position);
        ToggleSlashTrail(true);
    }

    private void PopAt(Vector2 position)
    {
        if (CanPop && CheckRay<ColorPopBall>(position) is { } ball)
            OnTapBall(ball);
    }

    private void MoveSlashTrail(Vector2 position) =>
        SlashTrailFX.Position = EnvCamera.ScreenToWorld(new(position, TrailZ - EnvCamera.Node.Position.Z));

    private void ToggleSlashTrail(bool isShown) => SlashTrailFX.IsSwitchedOn = isShown;

    private void OnTapBall(ColorPopBall ball)
    {
        var (position, color) = (ball.Node.Position, ball.CurrentColor);
        if (position.Y < CollectorLayerSortPos.Position.Y || _dialog is not { } dialog)
            return;
        var isWanted =
            CheckContainer(position, dialog.LeftContainer, color) | CheckContainer(position, dialog.RightContainer, color);
        SpawnFeedback(position, isWanted);
        SpawnSplatFX(color, position, small: !isWanted);
        if (isWanted)
            Managers.SoundManager.PlaySound("ColorPop_Burst");
        else
            Managers.SoundManager.PlaySound("ColorPop_Burst_Incorrect");
        if (Managers.OnboardingManager.IsPlaying || IsPaused)
        {
            Hints.Complete(ColorPopOnboardingStep.Swipe);
            (IsPaused, AllowsTouch, _onboardingSwipeTarget) = (false, true, null);
        }

        ball.Despawn();
        _hasPopped = true;
        if (!IsDevelopment || !EditorQuickCutscene || !IsPlaying)
            return;
        for (var i = 0; i < _colorObjectives.Length; i++)
            _colorObjectives[i] = GetRandomColor();
        PlayCutscene();
    }

    private bool CheckContainer(Vector3 position, ColorPopContainer container, Color color)
    {
        if (!container.Node.IsActive || container.IsAway || !ColorUtils.CompareColors(container.CurrentColor, color))
            return false;
        StopSucking();
        _stopSucking = Run(DelayStopSucking());
        CollectorAnimator.SetBool("Sucking", true);
        SpawnSuckFX(color, position);
        Managers.SoundManager.PlaySound("ColorPop_Suction");
        container.SetFill(ColorFillAmount, animate: true);
        Run(AnimatePumps());
        if (container is { CurrentFill: >= 1, IsAnimating: false })
            Run(FinishContainer(container, _completedObjCount++, color));
        return true;
    }

    private IEnumerator<Step> AnimatePumps()
    {
        foreach (var pump in PumpAnimators)
        {
            pump.SetTrigger("Play");
            yield return Step.Seconds(SecondsBetweenPumps);
        }
    }

    private IEnumerator<Step> DelayStopSucking()
    {
        yield return Step.Seconds(CollectorSuckTime);
        CollectorAnimator.SetBool("Sucking", false);
    }

    private void StopSucking() => _stopSucking?.Stop();

    private void ShowOnboardingStep() => Run(HoldBall());

    /// <summary>Holds everything in the air, and shows how a ball is popped.</summary>
    private IEnumerator<Step> HoldBall()
    {
        // A ball that has only just been launched would be held where no finger can pop it.
        yield return Step.Until(() => FindBallInReach() != null || !IsPlaying);
        _onboardingSwipeTarget = FindBallInReach();
        if (_onboardingSwipeTarget is not { } target)
        {
            AllowsTouch = true;
            yield break;
        }

        PauseGame();
        Managers.SoundManager.PlaySound("ColorPop_TapOrSwipe");
        var (place, reach) = (target.Node.Position, new Vector3(2.5f, 1, 0));
        Managers.OnboardingManager.Play(EnvCamera, [new(OnboardingGesture.DRAG, [place - reach, place + reach], 0.5f, 0.5f)]);
        yield return Step.Seconds(0.2f);
        AllowsTouch = true;
    }

    private ColorPopBall? FindBallInReach() => _ballsSpawnPool.GetAllActive(BallPrefab).Select(node => node.Get<ColorPopBall>())
        .FirstOrDefault(ball => ball.Node.Position.Y > CollectorLayerSortPos.Position.Y + ReachForHint);
}
