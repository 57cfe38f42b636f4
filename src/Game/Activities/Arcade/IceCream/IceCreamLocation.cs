/*
 * Loads the ice cream game and leads it from round to round. InitializeAsync wires the pointer,
 * reads the best height, shows the counter and calls StartGame, which resets everything and runs
 * PlayLoop. Catches raise StackCount until OnScoopBreakOff ends the round and lets the tower fall;
 * PlayCutscene then shows the results, and Reward leads back to StartGame. IsPlaying and
 * IsCutscene tell these phases apart, and both are false during the fall.
 */
namespace Pelmora.Activities.Arcade.IceCream;

public enum IceCreamOnboardingStep
{
    Drag,
}

/// <summary>
/// Scoops rain from the sky, and the child catches them on a cone until the tower topples. This file holds the visit and its
/// rounds.
/// </summary>
public sealed partial class IceCreamLocation : PieceGameLocation
{
    [NamesDialog] private const string CounterDialog = "IceCreamDialog";

    private IceCream_Ctrl? _dialog;
    private FrameTask? _playLoop;
    private KivTween.Set? _cameraMove;
    /// <summary>
    /// X and Z stay as they were after loading; only the height changes, in ClimbTo and
    /// GroundCamera. Putting the camera here therefore also undoes a move sideways.
    /// </summary>
    private Vector3 _cameraTarget;
    private Vector3 _coneStart;
    /// <summary>
    /// The best height before the current round. PlayCutscene raises it only after comparing, so it
    /// lags behind the saved score while the tower falls.
    /// </summary>
    private int _highScore;

    public IceCreamLocation() => Stack = new(this);

    public required Camera EnvCamera { get; set; }

    /// <summary>Holds all that is played with.</summary>
    public required Node GameGrp { get; set; }
    public required Node GameBG { get; set; }
    public required IceCreamCone Cone { get; set; }

    /// <summary>With its partner it bounds the cone and what falls. Both keep to the edges of the window.</summary>
    public required Node ScreenLeftEdge { get; set; }
    public required Node ScreenRightEdge { get; set; }

    public bool EditorJumpToCutscene { get; set; }
    public bool EditorUseTestHighScore { get; set; }
    public int EditorTestHighScore { get; set; }
    public bool EditorUseTestStartStackCount { get; set; }
    public int EditorTestStartStackCount { get; set; }

    public bool IsPlaying { get; private set; }
    public IceCreamStack Stack { get; }

    /// <summary>The scoops caught in this round, also those that are out of sight by now.</summary>
    public int StackCount { get; private set; }

    public override IReadOnlyList<string> SoundBundles => ["audio/arcade"];

    private Vector3 CameraPosition => EnvCamera.Node.Position;

    public static int GetHighScore() => SaveUtil.Games.GetIceCreamHighScore();
    public static void SetHighScore(int score) => SaveUtil.Games.SetIceCreamHighScore(score);
    public static void AnimateRotation(Node node, float t, Quaternion from, Quaternion to) =>
        node.LocalRotation = Quaternion.Slerp(from, to, t);

    public void CheckForHighScore()
    {
        // Leaves _highScore as it is, since PlayCutscene still needs the old value to tell whether
        // this tower is a record.
        if (StackCount > _highScore)
            SetHighScore(StackCount);
    }

    public override void Terminate()
    {
        DestroyScoopsAndToppings();
        DestroyBackgrounds();
        base.Terminate();
    }

    protected override void Initialize()
    {
        Managers.NotificationManager.ScheduleArcadeActivityReminderNotification();
        base.Initialize();
    }

    protected override IEnumerator<Step> InitializeAsync()
    {
        Listen(Managers.InputManager.Downs, OnDown);
        Listen(Managers.InputManager.Updates, OnUpdate);
        Listen(Managers.InputManager.Ups, OnUp);
        yield return Step.Through(LoadContent());
        (_cameraTarget, _coneStart) = (CameraPosition, Cone.Node.Position);
        _highScore = IsDevelopment && EditorUseTestHighScore ? EditorTestHighScore : GetHighScore();
        // Keeps the padding that was set, so that a window made narrow again gets it back. An
        // aspect of 2.2 gives 4.5, one of 1.78 the usual value.
        var (screen, usualPadding) = (App.Current.Get<Screen>(), SpawnScoopXPadding);
        FitScoops();
        Listen(screen.Resized, FitScoops);
        yield return Step.NextFrame;
        // The dialog must be there before StartGame, which writes the count into it.
        yield return Step.After(ShowGameDialog<IceCream_Ctrl>(CounterDialog, dialog => _dialog = dialog));
        StartGame();

        void FitScoops() => SpawnScoopXPadding = screen.Aspect > 2 ? 4.5f : usualPadding;
    }

    protected override void Enter()
    {
        Say("IceCream_Intro");
        Entered();
        if (!IsDevelopment || !EditorJumpToCutscene)
            return;
        // The jump skips OnScoopBreakOff, where dust is otherwise owed before the results pay it
        // out.
        OweDust(RewardSize);
        PlayCutscene();
    }

    /// <summary>A tower that still stands counts, too.</summary>
    protected override void KeepUnfinished()
    {
        CheckForHighScore();
        SaveGames();
    }

    protected override void Exit(bool back)
    {
        StopGame();
        StopTasks();
        Managers.DialogManager.Remove(CounterDialog);
        Exited();
    }

    protected override void SumUp() => Signal.Send(SignalType.ActivityComplete, "IceCreamGame");

    protected override void Update()
    {
        // Size is half the height in view, so times the aspect it is half the width; the markers
        // lie one unit further in. Size 10 and aspect 1.6 put them at -15 and 15, whatever the
        // camera's place sideways.
        var reach = EnvCamera.Size * App.Current.Get<Screen>().Aspect - 1;
        (ScreenLeftEdge.Position, ScreenRightEdge.Position) = (new(-reach, 0, 0), new(reach, 0, 0));
    }

    private static void SaveGames() => Managers.SaveManager.StartSavePlayerRecordCoroutine(SaveRecordType.Games, force: false);

    private void StartGame()
    {
        // Ends a loop that may still run, or two would drop scoops at once. IsPlaying must then be
        // true before PlayLoop starts, as the loop ends without it.
        StopGame();
        IsPlaying = true;
        DestroyScoopsAndToppings();
        ShowResults(false);
        (StackCount, _spawnCount) = (IsDevelopment && EditorUseTestStartStackCount ? EditorTestStartStackCount : 0, 0);
        _dialog?.StackNumText.Content = $"{StackCount}";
        // Needs the new StackCount, or the round would begin as hard as the last one ended.
        IncreaseDifficulty();
        (Cone.ColliderRef.Enabled, Cone.Node.LocalRotation, Cone.Node.Position) = (true, Quaternion.Identity, _coneStart);
        Cone.Invitation.Play();
        (_lastStackXOffset, _lastDragPosition) = (0, Vector3.Zero);
        // Comes before the best line and the backdrop, which are placed by the camera's height and
        // its target.
        GroundCamera();
        UpdateBestLine();
        StartBackgrounds();
        _playLoop = Run(PlayLoop());
    }

    private void StopGame()
    {
        // Ends the dropping only; what is already in the air stays until it is cleared elsewhere.
        // Calling it again, or before the first round, does no harm.
        IsPlaying = false;
        _playLoop?.Stop();
    }

    private void GroundCamera()
    {
        // A climb still under way would otherwise pull the camera off the ground again.
        _cameraMove?.Kill();
        _cameraTarget.Y = 0;
        EnvCamera.Node.Position = _cameraTarget;
    }

    private void MoveCamera(Vector3 to, float seconds, EaseType ease, string tag = "")
    {
        // Climbs take half a second and may overlap, so the old move is killed before a new one
        // starts from wherever the camera is.
        _cameraMove?.Kill();
        _cameraMove = Tween.CreateSet(tag);
        _cameraMove.AddTrack(0).AddMoveTo(EnvCamera.Node, to, seconds, ease);
        _cameraMove.Play();
    }
}
