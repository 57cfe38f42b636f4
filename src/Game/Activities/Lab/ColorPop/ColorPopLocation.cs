/*
 * Runs the rounds: launches balls, brings the containers in and out, and ends a round with the
 * cutscene. Enter opens the dialog, and its callback OnDialogLoaded calls StartGame, which clears
 * the counts, applies the round's settings and runs PlayGame, the loop that launches balls while
 * IsPlaying holds. A pop that fills a container runs FinishContainer, which marks an objective and
 * may bring the container back in a new colour. The containers come from _dialog, so PlayGame ends
 * at once without it.
 */
namespace Pelmora.Activities.Lab.ColorPop;

public enum ColorPopOnboardingStep
{
    Swipe,
}

/// <summary>Balls of paint fly up, and the child pops those that a container wants. This file holds the rounds.</summary>
public sealed partial class ColorPopLocation : LabGameLocation
{
    private const float HintSeconds = 2.5f;

    /// <summary>With this many objectives left, containers that are done stay away.</summary>
    private const int LastContainers = 2;

    private ColorPop_Ctrl? _dialog;
    private FrameTask? _playGame;
    private Color[] _colorObjectives = [];
    /// <summary>
    /// CheckContainer raises it the moment a glass is full, before the filling has been shown. The
    /// value before that becomes the objective's index, so the first glass gets 0.
    /// </summary>
    private int _completedObjCount;
    private int _roundBallCount;

    /// <summary>Seconds from the containers' entry until the first ball.</summary>
    public float StartDelay { get; set; } = 1.5f;

    /// <summary>What a ball adds to its container.</summary>
    public float ColorFillAmount { get; set; } = 0.25f;
    public IReadOnlyList<ColorPopRound> RoundSettings { get; set; } = [];

    /// <summary>The balls stand still, and no more come.</summary>
    public bool IsPaused { get; private set; }

    /// <summary>
    /// Where GetRound gives null, a default round stands in: the left container alone, with 25
    /// percent for both chances.
    /// </summary>
    private ColorPopRound Round => GetRound(RoundSettings) ?? new();

    public void PauseGame() => IsPaused = true;
    public void UnpauseGame() => IsPaused = false;

    public override void Terminate()
    {
        Unload();
        base.Terminate();
    }

    protected override IEnumerator<Step> InitializeAsync()
    {
        yield return Step.NextFrame;
        Listen(Managers.InputManager.Taps, OnTap);
        // Both get the same taps, but InputUseFullTap decides which of them pops: OnTap when it is
        // set, OnDown when it is not.
        Listen(Managers.InputManager.Taps, OnDown);
        Listen(Managers.InputManager.Swipes, this);
        LoadPalette(colors => colors.ColorPopColors);
        yield return Step.Through(LoadContent());
    }

    protected override void Enter()
    {
        ShowGameDialog<ColorPop_Ctrl>("ColorPopDialog", OnDialogLoaded);
        Entered();
    }

    protected override void StartGame()
    {
        _completedObjCount = 0;
        _ballSpawnLayer = FirstBallLayer;
        _colorObjectives = new Color[ObjectiveCount];
        _dialog?.ResetObjectives();
        SetupRound();
        // A loop that still runs is kept, as a second one would launch balls beside it.
        if (_playGame is not { Running: true })
            _playGame = Run(PlayGame());
        StartFirstHint(ColorPopOnboardingStep.Swipe, HintSeconds, ShowOnboardingStep);
    }

    /// <summary>The child has popped all balls of the round, and its last glass still fills.</summary>
    protected override void SumUp()
    {
        // The count is complete with the pop that fills the last glass, while the cutscene waits
        // for CompleteObjective. The reward is booked here for the time in between.
        if (!IsCutscene && _completedObjCount >= ObjectiveCount)
            OweDust(RewardSize);
    }

    protected override void StopGame()
    {
        IsPlaying = false;
        _playGame?.Stop();
    }

    private void Unload()
    {
        StopSucking();
        DestroyAllBalls();
        DestroyAllFeedback();
        DestroyAllFX();
    }

    private void OnDialogLoaded(ColorPop_Ctrl dialog)
    {
        _dialog ??= dialog;
        StartGame();
    }

    private void SetupRound()
    {
        var round = Round;
        _dialog?.LeftContainer.Node.IsSwitchedOn = true;
        // StartContainer and CheckContainer pass over a container that is not active, so this has
        // to be set before PlayGame runs.
        _dialog?.RightContainer.Node.IsSwitchedOn = round.BothContainers;
        BallColorFromContainerChance = round.BallColorFromContainerChance;
        BallSpawnMultipleChance = round.BallSpawnMultipleChance;
        BallSpawnMultipleAmount = round.BallSpawnMultipleAmount;
        BallSpawnMultipleDelayTime = round.BallSpawnMultipleDelayTime;
        BallSpawnInterval = round.BallSpawnInterval;
    }

    private IEnumerator<Step> PlayGame()
    {
        if (_dialog is not { } dialog)
            yield break;
        StartContainer(dialog.LeftContainer);
        StartContainer(dialog.RightContainer);
        yield return Step.Seconds(dialog.LeftContainer.AnimateTime + StartDelay);
        IsPlaying = true;
        while (IsPlaying)
        {
            SpawnBall();
            Managers.SoundManager.PlaySound("ColorPop_Launch");
            var isVeryFirst = CurrentRound == 0 && _roundBallCount == 1;
            if (!isVeryFirst && MathUtils.RandomChance(BallSpawnMultipleChance))
            {
                // These come on top of the ball just launched: a draw of 3.4 gives 3 more, four in
                // all.
                var more = (int)MathF.Round(Chance.Range(BallSpawnMultipleAmount.X, BallSpawnMultipleAmount.Y));
                for (var i = 0; i < more; i++)
                {
                    SpawnBall();
                    yield return Step.Seconds(Chance.Range(BallSpawnMultipleDelayTime.X, BallSpawnMultipleDelayTime.Y));
                }
            }

            yield return Step.Seconds(Chance.Range(BallSpawnInterval.X, BallSpawnInterval.Y));
            while (IsPaused && IsPlaying)
                yield return Step.NextFrame;
        }
    }

    /// <summary>Lets a container ask for a colour that neither of the two has had last.</summary>
    private void StartContainer(ColorPopContainer container)
    {
        if (_dialog is not { } dialog || !container.Node.IsActive)
            return;
        var other = container == dialog.LeftContainer ? dialog.RightContainer : dialog.LeftContainer;
        var place = Palette.Draw(Chance, place =>
            Palette.Colors[place].IsSame(other.CurrentColor)
            || Palette.Colors[place].IsSame(container.CurrentColor));
        container.SetColor(Palette.Colors[place]);
        container.SetEmpty(animate: false);
        container.Animate(isIn: true, delay: 0);
        // While PlayGame brings the pair in, it has not yet set IsPlaying, so no ball comes here.
        // A container that returns in mid-round gets a ball of its colour at once.
        if (IsPlaying)
            SpawnBall(container.CurrentColor);
    }

    private IEnumerator<Step> FinishContainer(ColorPopContainer container, int objective, Color color)
    {
        // The other one has to finish the round.
        var isLast = objective >= ObjectiveCount - LastContainers && Round.BothContainers;
        var filling = container.AnimateDelayTime + container.AnimateFillTime;
        container.Animate(isIn: false, filling);
        yield return Step.Seconds(filling);
        Managers.SoundManager.PlaySound("ColorPop_Vial_Fill_Complete");
        CompleteObjective(objective, color);
        yield return Step.Until(() => !container.IsAnimating);
        container.Reset();
        // The next round brings it back after the show.
        if (!isLast && !IsCutscene)
            StartContainer(container);
        // Only the first glass of round 0 gets the sound. If another has been filled meanwhile,
        // the count is already 2 and it is left out.
        if (CurrentRound > 0 || _completedObjCount != 1)
            yield break;
        yield return Step.Seconds(container.AnimateTime);
        Managers.SoundManager.PlaySound("ColorPop_ColorChanged");
    }

    private void CompleteObjective(int index, Color color)
    {
        // CheckContainer hands out indexes without a limit, so a glass filled after the last
        // objective comes here with one past the end and is ignored.
        if (index >= _colorObjectives.Length)
            return;
        _dialog?.CompleteObjective(index);
        _colorObjectives[index] = color;
        if (index >= ObjectiveCount - 1)
            PlayCutscene();
    }
}
