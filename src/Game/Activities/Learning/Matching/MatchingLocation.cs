namespace Pelmora.Activities.Learning.Matching;

public enum GameState
{
    None,
    ModeSelection,
    AvatarSelection,
    Game,
    Results,
}

/// <summary>The memory card game on its picnic blanket. Its other files hold the screens, the decks, the deal, the turns and the results.</summary>
public sealed partial class MatchingLocation : LearningLocation
{
    private const float TapReach = 1000;

    private int _antiAliasingSettings;
    private bool _playButtonPressed;
    private bool _firstGame;
    private FrameTask? _fadeCoroutine;

    /// <summary>Shows all but the blanket and the cards, and keeps its size whatever the grid.</summary>
    public required Camera UiCamera { get; set; }
    public required Node BackButton { get; set; }
    public required Node HomeButton { get; set; }
    public required Node PlayButton { get; set; }
    public required Node GamePlayPanel { get; set; }

    /// <summary>Eases the fades.</summary>
    public Curve Curve { get; set; } = Curve.EaseInOut;

    public override IReadOnlyList<string> SoundBundles => ["audio/matching"];

    public GameState GameState { get; private set; }
    public Camera TargetCamera => GameState == GameState.Game ? TableCamera : UiCamera;

    private Camera TableCamera => SceneCamera ?? throw new InvalidOperationException($"{this} has no scene camera.");
    private static SoundManager Sounds => Managers.SoundManager;

    public static void Bounce(Node node) => node.Add<PopIn>();

    public void OnTap(Vector2 position)
    {
        if (TargetCamera.CheckTouch(position, Layers.All, TapReach) is { } hit)
            hit.Collider.Node.FindInParents<Touchable>()?.Touch(position, hit.Point);
    }

    public void OnPlayButtonPressed()
    {
        Sounds.PlaySound("General_Button_Press");
        _playButtonPressed = true;
    }

    public void OnBackButtonPressed()
    {
        if (IsLeaving)
            return;
        Reset();
        StopAvatarLines();
        if (GameState == GameState.ModeSelection)
        {
            LeaveBack();
        }
        else if (GameState != GameState.None)
        {
            FadeBackground(fadeIn: false);
            Run(SelectModeRoutine(withTransition: false));
        }
    }

    /// <summary>Stops all that goes on, and clears the blanket.</summary>
    public void Reset()
    {
        StopTasks();
        ClearBoard();
    }

    protected override IEnumerator<Step> InitializeAsync()
    {
        yield return Step.Through(LoadContent());
        var renderer = Renderer.Current;
        _antiAliasingSettings = renderer.Samples;
        // Where the processor draws, four samples would cost most of the frame.
        if (renderer.Quality == PictureQuality.Full)
            renderer.Samples = 4;
        _firstGame = true;
        Listen(Managers.InputManager.Taps, OnTap);
        CheckDecks();
        ClearBoard();
        Run(SelectModeRoutine(withTransition: true));
    }

    protected override void Exit(bool back)
    {
        // Nothing may go on that would ask for the sounds.
        StopListening();
        StopTasks();
        Sounds.UnloadAudioBundle(SoundBundles[0]);
        Renderer.Current.Samples = _antiAliasingSettings;
        Exited();
    }

    private void ClearBoard()
    {
        Blocker.SetAlpha(0);
        HidePlayButton();
        GamePlayPanel.IsSwitchedOn = ResultPanel.IsSwitchedOn = false;
        (_level, _numberOfFlips) = (null, 0);
        foreach (var display in ScoreDisplays.Append(SinglePlayerScore))
            display.Reset();
        foreach (var card in Cards.Reverse())
            card.Node.Destroy();
    }

    private IEnumerator<Step> WaitForPlayButton()
    {
        PlayButton.IsSwitchedOn = true;
        yield return Step.Until(() => _playButtonPressed);
        HidePlayButton();
    }

    private void HidePlayButton() => PlayButton.IsSwitchedOn = _playButtonPressed = false;

    private void FadeBackground(bool fadeIn)
    {
        _fadeCoroutine?.Stop();
        _fadeCoroutine = Run(Fade(BackgroundWithPattern, fadeIn ? 1 : 0, 0.45f));
    }

    private IEnumerator<Step> Fade(Sprite sprite, float to, float seconds)
    {
        var from = sprite.Color.A;
        yield return Step.Through(Gradually.Over(seconds, share => sprite.SetAlpha(float.Lerp(from, to, Math.Clamp(Curve.At(share), 0, 1)))));
        sprite.SetAlpha(to);
    }
}
