/*
 * Runs the game from board to board. PlayGame applies the round's settings, builds the grid and
 * opens play; OnBallHitTarget closes it, pays the reward and slides the board out to the right.
 * Once it is gone, OnAnimateBoardOut builds the next one and slides it in from the left. IsPlaying
 * guards this cycle: dragging, the cannon and the spoken hints do nothing while it is false.
 */
namespace Pelmora.Activities.Learning.RoboLogic;

/// <summary>
/// The peg board: the child lays arrows that lead a ball of paint from the cannon to the target, board after board.
/// </summary>
public sealed partial class RoboLogicLocation : LearningLocation, IDragListener
{
    /// <summary>How long the painted target is looked at.</summary>
    private const float SecondsToAdmire = 2;

    /// <summary>
    /// Index of the present round's setting, not a count of solved boards: it stops at the last
    /// setting.
    /// </summary>
    private int _rounds;
    private RoboLogicSplatHints _splatHints = new(requiresSpring: false);

    /// <summary>A development build goes on to the next board.</summary>
    public bool EditorRebuildGrid { get; set; }

    /// <summary>For each solved board.</summary>
    public CreativityRewardSize RewardSize { get; set; } = CreativityRewardSize.Medium;

    /// <summary>One for each board; the last goes on for ever.</summary>
    public IReadOnlyList<RoboLogicRound> RoundSettings { get; set; } = [];
    public required Camera EnvCamera { get; set; }

    /// <summary>Holds all that slides away with a solved puzzle.</summary>
    public required Node Board { get; set; }
    public required Node ScreenLeftEdge { get; set; }
    public required Node ScreenRightEdge { get; set; }
    public float BoardAnimateTime { get; set; } = 0.5f;
    public EaseType BoardAnimateOutEase { get; set; } = EaseType.EaseInQuad;
    public EaseType BoardAnimateInEase { get; set; } = EaseType.EaseOutQuad;
    public required Node TargetHitFXPos { get; set; }
    public Template? TargetHitFX { get; set; }

    /// <summary>Not from a hit until the next board.</summary>
    public bool IsPlaying { get; private set; }

    public void OnBallSplat(Vector3 place)
    {
        // False where there is no slot at all, as well as over a filled one.
        var isOnEmptySlot = SlotAt(EnvCamera.WorldToScreen(place).AsVector2()) is { Tile: null };
        if (IsPlaying && _splatHints.Next(isOnEmptySlot, _gridSlots.Count(slot => slot.Tile != null), _gridSlots.Count)
            is { IsNone: false } line)
            Say(line);
    }

    public void OnBallHitTarget()
    {
        if (!IsPlaying)
            return;
        // Set at once, so that a second ball that arrives can't pay again or start another slide.
        IsPlaying = false;
        SpawnEffect(TargetHitFX, TargetHitFXPos.Position);
        OweDust(RewardSize);
        // The reward is owed right away but paid after two seconds, the time for which the board
        // also waits before it slides.
        Tween.Wait(SecondsToAdmire, () => PayOwedDust());
        ClearMovingPieces();
        Say("RoboLogic_Encourage");
        AnimateBoard(ScreenRightEdge.Position, BoardAnimateOutEase, SecondsToAdmire, OnAnimateBoardOut);
    }

    public override void Terminate()
    {
        // Goes first, so that input or a late shot finds the game closed while the pools are
        // destroyed.
        IsPlaying = false;
        foreach (var pool in (SpawnPool[])[_slotsSpawnPool, _tilesSpawnPool, _ballsSpawnPool, _ballSplatFXSpawnPool])
            pool.DestroyAll();
        base.Terminate();
    }

    protected override IEnumerator<Step> InitializeAsync()
    {
        yield return Step.NextFrame;
        Listen(Managers.InputManager.Drags, this);
        Listen(Managers.InputManager.Downs, OnDown);
        Listen(Managers.InputManager.Ups, OnUp);
        Listen(Managers.InputManager.Taps, OnTap);
        // Must be read before the first board is built, since BuildGrid moves the group.
        _gridStartPos = GridGroup.LocalPosition;
        yield return Step.Through(LoadContent());
    }

    protected override void Enter()
    {
        Say("RoboLogic_Intro");
        Entered();
        PlayGame();
    }

    protected override void Exit(bool back)
    {
        // The next board would come while the child is still being paid for the last.
        KillAllAnimations();
        Exited();
    }

    protected override void SumUp() => Signal.Send(SignalType.ActivityComplete, "RoboLogicGame");

    protected override void Update()
    {
        // A request made while a solved board slides away stays set until play is open again.
        if (!EditorRebuildGrid || !IsPlaying || !IsDevelopment)
            return;
        EditorRebuildGrid = false;
        ClearMovingPieces();
        PlayNextRound();
    }

    private void PlayGame()
    {
        // Play opens before the new board has slid in, so the child can already drag and shoot.
        IsPlaying = _canFireCannon = true;
        // Without any settings, a round with its default values is played.
        var round = RoundSettings.ElementAtOrDefault(_rounds) ?? new();
        // BuildGrid reads the rows and the spring chance, so they have to be set before it; the
        // splat hints need its path and come after.
        SetupRound(round);
        var path = BuildGrid(round.FillAllButOneTile);
        _splatHints = new(path.RequiresSpring);
        if (_rounds == 0)
            ShowOnboardingStep(RoboLogicOnboardingStep.DragDrop, DragHintSeconds);
    }

    private void ClearMovingPieces()
    {
        // Through TakeDragTile, so that no reference stays to a tile that goes back to the pool.
        TakeDragTile()?.Despawn();
        _ballsSpawnPool.DespawnAll();
        Hints.StopAll();
    }

    /// <summary>
    /// At least one row, since a path needs a cell in each column.
    /// </summary>
    private void SetupRound(RoboLogicRound round) =>
        (GridRows, SpringTileSpawnChance) = (Math.Max(1, round.Rows), round.SpringTileSpawnChance);

    private void PlayNextRound()
    {
        // With three settings the rounds run 0, 1, 2, 2 and so on; with one or none it stays at 0,
        // which is treated as the first board.
        if (_rounds < RoundSettings.Count - 1)
            _rounds++;
        // The paint stays on the solved board while it slides out, and goes only here.
        _ballSplatFXSpawnPool.DespawnAll();
        PlayGame();
    }

    private void OnAnimateBoardOut()
    {
        PlayNextRound();
        // The jump from right to left happens while the board is off the screen, and the slide
        // then ends at the local origin.
        Board.Position = ScreenLeftEdge.Position;
        AnimateBoard(Vector3.Zero, BoardAnimateInEase, delay: 0);
    }

    private void AnimateBoard(Vector3 place, EaseType ease, float delay, Action? arrived = null)
    {
        // What is passed as arrived is handed to the whole set, wait and move together; the slide
        // in needs none.
        var set = Tween.CreateSet("AnimateBoard", arrived);
        var track = set.AddTrack(0);
        track.AddWait(delay, () => Managers.SoundManager.PlaySound("RoboLogic_NextLevel"));
        track.AddLocalMoveTo(Board, place, BoardAnimateTime, ease);
        set.Play();
    }
}
