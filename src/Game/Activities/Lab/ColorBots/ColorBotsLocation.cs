/*
 * Runs the visit and counts the robots served in a round. InitializeAsync wires the input and
 * calls Load, Enter opens the dialog, and once that has loaded StartGame sets up the round, raises
 * the platforms and sends out robots. A robot that takes its paint calls OnCompleteObjective, and
 * the one that gets true starts the cutscene, whose end calls StartGame again. IsPlaying and
 * IsCutscene decide throughout the class whether robots may spawn, buckets be dragged and servings
 * count.
 */
namespace Pelmora.Activities.Lab.ColorBots;

/// <summary>
/// Robots come out of their doors and want paint, each in a colour and pattern of its own. The last one of a round feeds the
/// crayon machine upstairs. This file holds the visit and its rounds.
/// </summary>
public sealed partial class ColorBotsLocation : LabGameLocation
{
    private const float FirstDelaySeconds = 1;
    private const float NextDelaySeconds = 0.2f;

    private ColorBots_Ctrl? _dialog;
    /// <summary>
    /// Index of the last robot served, -1 before the first. With an ObjectiveCount of 5 the fifth
    /// one brings it to 4, which is ObjectiveCount - 1 and ends the round.
    /// </summary>
    private int _objectiveCount = -1;
    private bool _completedObjs;
    private int _maxRobotsAtATime = 3;

    /// <summary>In the order of play; the last one goes on for ever.</summary>
    public IReadOnlyList<ColorBotsRound> RoundSettings { get; set; } = [];

    // Those of the present round, see there.
    public Vector2 RobotWaitTime { get; set; } = new(10, 12);
    public int MatchRobotRequestChance { get; set; } = 50;
    public float MatchRobotRequestMaxProgress { get; set; } = 0.4f;
    public int MatchBucketsChance { get; set; } = 100;
    public int BucketsWithPatternChance { get; set; } = 50;

    /// <summary>Holds all that is played with.</summary>
    public required Node FirstFloorGrp { get; set; }

    public float GetRandomRobotWaitTime() => Chance.Range(RobotWaitTime.X, RobotWaitTime.Y);

    /// <summary>A robot has been served. True when it was the last one of the round.</summary>
    public bool OnCompleteObjective()
    {
        // _completedObjs matters because IsPlaying stays true while the last robot flies off, and
        // another one served in that time must not count.
        if (!IsPlaying || IsCutscene || _completedObjs)
            return false;
        _dialog?.CompleteObjective(++_objectiveCount);
        var isQuick = IsDevelopment && EditorQuickCutscene;
        if (!isQuick && _objectiveCount < ObjectiveCount - 1)
            return false;
        _completedObjs = true;
        OweDust(RewardSize);
        if (!isQuick)
            Signal.Send(SignalType.ActivityComplete, "ColorBotsGame");
        return true;
    }

    public void PauseGame()
    {
        if (IsPlaying)
            EachTimer(timer => timer.PauseTimer());
    }

    public void UnpauseGame()
    {
        if (IsPlaying)
            EachTimer(timer => timer.UnpauseTimer());
    }

    public override void Terminate()
    {
        Unload();
        base.Terminate();
    }

    protected override IEnumerator<Step> InitializeAsync()
    {
        yield return Step.NextFrame;
        Listen(Managers.InputManager.Drags, this);
        Listen(Managers.InputManager.Taps, OnTap);
        Load();
        yield return Step.Through(LoadContent());
    }

    protected override void Enter()
    {
        ShowGameDialog<ColorBots_Ctrl>("ColorBotsDialog", OnDialogLoaded);
        Tween.Wait(1, () => Managers.SoundManager.PlaySound("ColorBots_Intro"));
        Entered();
    }

    protected override void StopGame() => IsPlaying = false;

    protected override void StartGame()
    {
        // Must be set first: SpawnRobot returns null without it, and MakeUnique would not keep the
        // buckets different.
        IsPlaying = true;
        _dialog?.ResetObjectives();
        (_objectiveCount, _completedObjs) = (-1, false);
        SetupRound();
        var delay = FirstDelaySeconds;
        // Platforms come before doors, so that FindOffer has buckets to choose from when the
        // robots get their patterns.
        foreach (var platform in Platforms)
        {
            platform.Reset();
            platform.Open(delay);
            delay += NextDelaySeconds;
        }

        // The index only sets the delay: 1, 1.2, 1.4 seconds and so on. SpawnRobot picks a free
        // door itself and sends nobody beyond _maxRobotsAtATime.
        for (var i = 0; i < Doors.Count; i++)
            SpawnRobot(FirstDelaySeconds + i * NextDelaySeconds);
        if (CurrentRound == 0)
            Hints.Start(ColorBotsOnboardingStep.DragDrop, SecondsBeforeHint, ShowDragHint);
    }

    private void OnDialogLoaded(ColorBots_Ctrl dialog)
    {
        _dialog ??= dialog;
        StartGame();
    }

    private void SetupRound()
    {
        var round = GetRound(RoundSettings) ?? new();
        _maxRobotsAtATime = round.ThreeRobotsAtATime ? 3 : round.TwoRobotsAtATime ? 2 : 1;
        ObjectiveCount = round.ObjectiveCount;
        _dialog?.LoadObjectives(ObjectiveCount);
        (RobotWaitTime, MatchBucketsChance, BucketsWithPatternChance) =
            (round.RobotWaitTime, round.MatchBucketsChance, round.BucketsWithPatternChance);
        (MatchRobotRequestChance, MatchRobotRequestMaxProgress) =
            (round.MatchRobotRequestChance, round.MatchRobotRequestMaxProgress);
    }

    private void Load()
    {
        LoadPalette(colors => colors.ColorBotsColors);
        // The null must stay last, as DrawColorPattern takes the index Patterns.Count - 1 for
        // plain paint. Each run of Load adds one more, so it may run only once.
        Patterns = [.. Patterns, null];
        (_buckets, _robots) = (new ColorBotsBucket?[Platforms.Count], new ColorBotsRobot?[Doors.Count]);
        for (var i = 0; i < Platforms.Count; i++)
        {
            Platforms[i].Index = i;
            Platforms[i].Setup(this);
        }

        for (var i = 0; i < Doors.Count; i++)
        {
            Doors[i].Index = i;
            Doors[i].Setup(this);
        }

        MoveToFloor(isFirstFloor: true, animate: false);
    }

    /// <summary>
    /// The flags go first, so that a robot that leaves meanwhile gets no successor from SpawnRobot.
    /// </summary>
    private void Unload()
    {
        (IsPlaying, IsCutscene) = (false, false);
        _playCutscene?.Stop();
        DestroyAllRobots();
        DestroyAllBuckets();
    }

    private void EachTimer(Action<ColorBotsTimer> action)
    {
        foreach (var door in Doors)
            action(door.Timer);
    }
}
