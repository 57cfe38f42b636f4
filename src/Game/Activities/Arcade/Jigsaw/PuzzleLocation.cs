/*
 * Runs the rounds of the jigsaw as a loop. PlayGame takes the settings of the present round and
 * starts SpawnPuzzle, which clears the table, picks a cut, gives it a picture and lays out its
 * pieces. Each call of OnCorrectPiece raises a count, and the last piece starts OnCompletePuzzle,
 * which celebrates, pays the reward and calls NextRound, so the loop begins again. The shared
 * state is _currentPuzzle, _pieceCount and _rounds, with _turn holding the task that is now at
 * work.
 */
namespace Pelmora.Activities.Arcade.Jigsaw;

/// <summary>The jigsaw table: a picture falls into pieces, the child puts it together again, and the next one follows.</summary>
public sealed partial class PuzzleLocation : PieceGameLocation, IDragListener
{
    private const float SecondsToSeeFirstPicture = 1;
    private const float SecondsToAdmire = 2;
    private const float ShadingFadeSeconds = 1;
    private const float HopScale = 1.06f;

    private readonly Chance _chance = new();
    private PuzzleGroup? _currentPuzzle;
    /// <summary>
    /// Either SpawnPuzzle or OnCompletePuzzle. PlayGame stops it before it starts another, so that
    /// two tasks don't work on one table.
    /// </summary>
    private FrameTask? _turn;
    private int _pieceCount;
    private int _rounds;
    private bool _givenReward;

    /// <summary>A development build goes on to the next puzzle.</summary>
    public bool EditorNewPuzzle { get; set; }

    /// <summary>For each finished puzzle.</summary>
    public CreativityRewardSize RewardSize { get; set; } = CreativityRewardSize.Medium;

    /// <summary>One for each puzzle; the last goes on for ever.</summary>
    public IReadOnlyList<PuzzleRound> RoundSettings { get; set; } = [];

    // Those of the present round.
    public int MinPuzzleSize { get; set; } = 6;
    public int MaxPuzzleSize { get; set; } = 6;
    public bool ShowArtwork { get; set; }

    /// <summary>The cuts, each a <see cref="PuzzleGroup"/>.</summary>
    public IReadOnlyList<Template> PuzzlePrefabs { get; set; } = [];
    public float PuzzleGrpYOffset { get; set; } = 1.25f;
    public Template? SpawnPuzzleFX { get; set; }

    /// <summary>Celebrates a finished picture.</summary>
    public Template? SolvedFX { get; set; }
    public bool IsPlaying { get; private set; }

    public override IReadOnlyList<string> SoundBundles => ["audio/arcade"];

    public void PlayGame()
    {
        IsPlaying = true;
        SetupRound();
        _turn?.Stop();
        _turn = Run(SpawnPuzzle());
    }

    public void NextRound()
    {
        // Stops at the last index: with three settings it goes 0, 1, 2 and stays at 2. With one
        // setting or none it stays at 0, and each puzzle is then treated as the first.
        if (_rounds < RoundSettings.Count - 1)
            _rounds++;
        PlayGame();
    }

    public void OnCorrectPiece()
    {
        // The count rises only while a puzzle is out, and the test is for equality, so a puzzle of
        // 6 pieces is completed by the sixth call and not again by a seventh.
        if (_currentPuzzle is { } puzzle && ++_pieceCount == puzzle.Pieces.Count)
            _turn = Run(OnCompletePuzzle(puzzle));
    }

    public void GiveReward()
    {
        // Cleared before the payment is asked for, so that an answer that comes at once is not
        // wiped out. OnCompletePuzzle waits for this flag.
        _givenReward = false;
        PayDust(RewardSize, _ => _givenReward = true);
    }

    public void DelayGiveReward(float seconds) => Tween.Wait(seconds, GiveReward);

    public override void Terminate()
    {
        DespawnPuzzle();
        // Also ends the wait for the reward in OnCompletePuzzle.
        IsPlaying = false;
        Managers.MediaOrganizer.UnloadMedia(MediaType.PetPortrait);
        base.Terminate();
    }

    protected override void Initialize()
    {
        Managers.NotificationManager.ScheduleArcadeActivityReminderNotification();
        base.Initialize();
    }

    protected override IEnumerator<Step> InitializeAsync()
    {
        yield return Step.NextFrame;
        Listen(Managers.InputManager.Drags, this);
        Listen(Managers.InputManager.Taps, OnTap);
        yield return Step.Through(Load());
        yield return Step.Through(LoadContent());
    }

    protected override void Enter()
    {
        Entered();
        PlayGame();
    }

    protected override void Update()
    {
        if (!EditorNewPuzzle || !IsPlaying || !IsDevelopment)
            return;
        // Cleared at once, so that setting it skips one puzzle and not one in every frame.
        EditorNewPuzzle = false;
        NextRound();
    }

    private void SetupRound()
    {
        // With no settings at all the three properties keep the values they have.
        if (RoundSettings.ElementAtOrDefault(_rounds) is { } round)
            (MinPuzzleSize, MaxPuzzleSize, ShowArtwork) = (round.MinPuzzleSize, round.MaxPuzzleSize, round.ShowArtwork);
    }

    private IEnumerator<Step> SpawnPuzzle()
    {
        DespawnPuzzle();
        _pieceCount = 0;
        // Without pictures no cut is spawned, and without cuts there is no puzzle; either way the
        // table stays empty and the turn ends here.
        if (!HasPictures() || (_currentPuzzle = InstantiateCut()) is not { } puzzle)
            yield break;
        puzzle.Node.Position = new(0, PuzzleGrpYOffset, 0);
        puzzle.ToggleOutlines(true);
        // When there is no picture at hand, a coloring page is loaded instead, and the pieces must
        // wait for it because Setup runs in its callback.
        if (NextPicture() is { } picture)
            puzzle.Setup(picture, ShowArtwork);
        else
            yield return Step.Through(LoadColoringPage(page => puzzle.Setup(page, ShowArtwork)));

        if (_rounds == 0)
            yield return Step.Seconds(SecondsToSeeFirstPicture);
        var pieces = LayOut(puzzle);
        SpawnEffect(SpawnPuzzleFX, puzzle.Node.Position);
        if (_rounds == 0)
            ShowOnboardingStep(PuzzleOnboardingStep.DragDrop, pieces[0]);
    }

    /// <summary>Any cut whose size suits the round; when none does, the last that was tried.</summary>
    private PuzzleGroup? InstantiateCut()
    {
        // A cut has to be spawned before its pieces can be counted, so each misfit is destroyed
        // when the next is tried. For a range of 6 to 6 and cuts of 12, 6 and 9 in that order, the
        // 12 is destroyed, the 6 is kept and the 9 is not spawned. An empty list gives null.
        List<Template> cuts = [.. PuzzlePrefabs];
        _chance.Shuffle(cuts);
        PuzzleGroup? puzzle = null;
        foreach (var cut in cuts)
        {
            puzzle?.Node.Destroy();
            puzzle = cut.Spawn().Get<PuzzleGroup>();
            if (puzzle.Pieces.Count >= MinPuzzleSize && puzzle.Pieces.Count <= MaxPuzzleSize)
                break;
        }

        return puzzle;
    }

    private void DespawnPuzzle()
    {
        // Does nothing on an empty table, so SpawnPuzzle and Terminate can both call it at any
        // time.
        if (_currentPuzzle is not { } puzzle)
            return;
        (_currentPuzzle, _dragPiece, _onboardingDragTarget) = (null, null, null);
        foreach (var piece in puzzle.Pieces)
            piece.Node.Destroy();
        UnloadColoringPage();
        puzzle.Node.Destroy();
    }

    private IEnumerator<Step> OnCompletePuzzle(PuzzleGroup puzzle)
    {
        Signal.Send(SignalType.ActivityComplete, "PuzzleGame");
        foreach (var piece in puzzle.Pieces)
        {
            var set = Tween.CreateSet("animateShading");
            set.AddTrack(0).AddSpriteFadeTo(piece.Shading, 0, ShadingFadeSeconds, EaseType.Linear);
            set.Play();
        }

        var hop = Tween.CreateSet("hop");
        var track = hop.AddTrack(0);
        track.AddScaleTo(puzzle.Node, HopScale, 0.2f, EaseType.EaseOutQuad);
        track.AddScaleTo(puzzle.Node, 1, 0.4f, EaseType.EaseOutBack);
        hop.Play();
        SpawnEffect(SolvedFX, puzzle.Node.Position);
        Managers.SoundManager.PlaySound("Puzzles_Encourage");
        GiveReward();
        // Holds the next puzzle back until the payment has answered; the seconds to admire begin
        // only after that.
        while (!_givenReward && IsPlaying)
            yield return Step.NextFrame;
        yield return Step.Seconds(SecondsToAdmire);
        // This routine is itself the running turn. Were it not forgotten here, NextRound would
        // lead PlayGame to stop the very task that is calling it.
        _turn = null;
        NextRound();
    }
}
