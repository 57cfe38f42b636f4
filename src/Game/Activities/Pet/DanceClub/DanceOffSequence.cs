using Pelmora.Engine.Animation;
using Pelmora.Engine.Texts;

namespace Pelmora.Activities.Pet.DanceClub;

/// <summary>
/// The dance-off: the lead shows a row of moves, the child repeats it on four pads, and each round adds one more.
/// </summary>
public sealed partial class DanceOffSequence : Component
{
    private const float PadSeconds = 0.5f;
    private const int GuidedRounds = 3;

    private readonly List<Direction> _currentSequence = [];
    private int _movesRepeated;
    private int _roundsWon;
    private bool _canInput;
    private int _tutorialStep;
    private FrameTask? _hint;

    /// <summary>The games that were lost since a round was last won.</summary>
    private int _wrongAnswerCount;

    public enum Direction
    {
        TopLeft,
        TopRight,
        BottomLeft,
        BottomRight,
    }

    /// <summary>Sees the pads, for the hand of the hints.</summary>
    public required Camera UiCamera { get; set; }

    /// <summary>The pads on which the lead's moves light up.</summary>
    public required DanceOffLights InitialLights { get; set; }

    /// <summary>The pads that the child taps.</summary>
    public required DanceOffLights ButtonLights { get; set; }

    /// <summary>Where the child taps them, in its turn.</summary>
    public required Node Touch { get; set; }
    public required Node Count { get; set; }
    public required Node CountTextHolder { get; set; }
    public required Text CountText { get; set; }

    /// <summary>The moves of this round.</summary>
    public IReadOnlyList<Direction> CurrentSequence => _currentSequence;

    /// <summary>Begins behind the loading screen, and opens it.</summary>
    public void SetActive(string petId)
    {
        Node.IsSwitchedOn = Count.IsSwitchedOn = true;
        Setup(petId);
        (_autoLook, Node.LocalPosition) = (true, Vector3.Zero);
        Intro();
        Managers.DialogManager.Hide("LoadingScreen");
    }

    public void SetInactive()
    {
        KeepBest();
        Managers.OnboardingManager.Stop();
        Tween.KillAll();
        InitialLights.PutAway();
        ButtonLights.PutAway();
        ScoreMeter.Close();
        _canInput = false;
        ScoreMeter.Node.IsSwitchedOn = Count.IsSwitchedOn = PlayAgainButton.IsSwitchedOn = Node.IsSwitchedOn = false;
    }

    /// <summary>Rounds that were won count, also when the child goes before the meter has shown them.</summary>
    /// <returns>Whether that is a new record.</returns>
    public bool KeepBest()
    {
        if (_roundsWon <= SaveUtil.Games.GetSimonHighScore())
            return false;
        SaveUtil.Games.SetSimonHighScore(_roundsWon);
        Managers.SaveManager.StartSavePlayerRecordCoroutine(SaveRecordType.Games, force: true);
        return true;
    }

    public void TapTopLeft() => Tap(Direction.TopLeft);
    public void TapTopRight() => Tap(Direction.TopRight);
    public void TapBottomLeft() => Tap(Direction.BottomLeft);
    public void TapBottomRight() => Tap(Direction.BottomRight);

    private static Direction GetRandomDirection() =>
        Chance.Value > 0.75f ? Direction.TopRight
        : Chance.Value > 0.66f ? Direction.TopLeft
        : Chance.Value > 0.5f ? Direction.BottomLeft
        : Direction.BottomRight;

    /// <summary>Each move has two forms.</summary>
    private static void ShowMove(Animator? dancer, Direction direction)
    {
        dancer?.SetFloat("AnimState", MathF.Round(Chance.Value));
        dancer?.SetTrigger(direction.ToString());
    }

    private void RestartSequence()
    {
        PlayAgainButton.IsSwitchedOn = false;
        _currentSequence.Clear();
        _roundsWon = 0;
        ShowCount(0);
        ClubMusic.TurnDown();
        StartSequence();
    }

    private void StartSequence()
    {
        (_canInput, Touch.IsSwitchedOn, _movesRepeated) = (false, false, 0);
        InitialLights.SpinIn();
        _currentSequence.Add(GetRandomDirection());
        Pet?.SetTrigger("Watch");
        FollowingAnimator.SetTrigger("Dance");
        HighlightLights(end: BeginInput);
    }

    /// <summary>The lead shows the whole row, as soon as its pads are there.</summary>
    private void HighlightLights(Action end)
    {
        var show = Tween.CreateSet("highlight", end);
        show.SetDelay(PadSeconds);
        var track = show.AddTrack(0);
        foreach (var direction in _currentSequence)
        {
            track.AddWait(0, () => ShowMove(FollowingAnimator, direction));
            InitialLights.AddHighlight(track, direction);
        }

        track.AddWait(0.25f, () => FollowingAnimator.SetTrigger("Watch"));
        show.Play();
    }

    private void BeginInput()
    {
        _canInput = Touch.IsSwitchedOn = true;
        Pet?.SetTrigger("Dance");
        InitialLights.SpinOut();
        ButtonLights.SpinIn(PadSeconds);
        ClickSequenceTutorial();
    }

    private void Tap(Direction direction)
    {
        if (_canInput && TapButton(direction))
            ShowMove(Pet, direction);
    }

    /// <returns>Whether it was the right one.</returns>
    private bool TapButton(Direction direction)
    {
        _hint?.Stop();
        Managers.OnboardingManager.Stop();
        var isRight = direction == _currentSequence[_movesRepeated++];
        if (!isRight)
            WrongInput();
        else if (_movesRepeated == _currentSequence.Count)
            Correct();
        ButtonLights.PressLight(direction);
        ButtonLights.PlayParticles(direction, isRight);
        return isRight;
    }

    private void Correct()
    {
        (_wrongAnswerCount, _canInput, _roundsWon) = (0, false, _currentSequence.Count);
        ShowCount(_roundsWon);
        if (_roundsWon == SaveUtil.Games.GetSimonHighScore() + 1)
            Pet?.SetTrigger("Celebrate");

        var set = Tween.CreateSet("correct");
        var track = set.AddTrack(0);
        track.AddScaleTo(CountTextHolder, 1.2f, 0.2f, EaseType.EaseInCubic);
        track.AddScaleTo(CountTextHolder, 1, 0.2f, EaseType.EaseOutCubic);
        track.AddWait(0.6f, ButtonLights.SpinOut);
        track.AddWait(PadSeconds, StartSequence);
        set.Play();
    }

    /// <summary>A star without a number says nothing, so the counter comes with the first round that is won.</summary>
    private void ShowCount(int rounds)
    {
        CountTextHolder.IsSwitchedOn = rounds > 0;
        CountText.Content = rounds > 0 ? $"{rounds}" : "";
    }

    private void WrongInput()
    {
        _canInput = false;
        if (++_wrongAnswerCount % 4 == 3)
            this.PlayOwnSound("DanceOff_VO_CopyMoves");
        else if (Chance.Value > 0.95f)
            this.PlayOwnSound("DanceOff_VO_WipeOut");
        this.PlayOwnSound("DanceOff_WipeOut");
        Pet?.SetTrigger("Fumble");
        Tween.Wait(1, () =>
        {
            ShowScore();
            ButtonLights.SpinOut();
        }, "wrong");
    }

    /// <summary>The first rounds of a visit are explained at once; later ones only to a child who hesitates.</summary>
    private void ClickSequenceTutorial()
    {
        var isGuided = _tutorialStep < GuidedRounds;
        if (_tutorialStep == 0)
            this.PlayOwnSound("DanceOff_VO_CopyMoves");
        else if (isGuided)
            this.PlayOwnSound("DanceOff_VO_Can_You_Copy");
        _tutorialStep++;
        _hint = this.HintAfter(isGuided ? 1.01f : 3.5f, () =>
        {
            if (!isGuided)
                this.PlayOwnSound("DanceOff_VO_Tap_The_Colors");
            var pad = ButtonLights.GetLight(_currentSequence[0]).Position;
            Managers.OnboardingManager.Play(UiCamera,
                new OnboardingGesturePrompt(OnboardingGesture.TAP, [pad], Time: 0.75f, Delay: 0.5f, FlipHand: true));
        });
    }
}
