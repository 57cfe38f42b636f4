/*
 * Takes a child through the matching game: mode, avatars, deal, results, next level.
 * InitializeAsync starts SelectModeRoutine, which waits until SelectMode has set _level, lets
 * avatars be picked unless one child plays alone, and calls SetupNewGame. Taps on cards go on to
 * CardTurns; CountGame has to run before EndGame, because the results show what KeepBest found.
 * ShowResultsPanel then waits for the play button and calls SetupNewGame for the next level. These
 * steps are tasks that wait on shared fields such as _level and _playButtonPressed, so Reset stops
 * the tasks before it clears the fields.
 */
using System.Globalization;
using Pelmora.Engine.Audio;
using Pelmora.Engine.Texts;

namespace Pelmora.Activities.Learning.Matching;

public enum GameState
{
    None,
    ModeSelection,
    AvatarSelection,
    Game,
    Results,
}

/// <summary>The memory card game on its picnic blanket. This class holds its screens, the deal and the results.</summary>
public sealed class MatchingLocation : LearningLocation
{
    private const float TapReach = 1000;
    /// <summary>
    /// Height of the blanket's middle. SetupNewGame adds 35 for three rows and 20 otherwise, so the
    /// cards centre on -65 or -80.
    /// </summary>
    private const float TableHeight = -100;

    /// <summary>Few cards are laid out larger than they are, at most by this.</summary>
    private const float LargestCards = 1.6f;
    [NamesDialog] private const string DeckDialog = "DeckSelectionDialog";
    [NamesDialog] private const string FilmDialog = "SingleVideoDialog";

    /// <summary>No game is won with fewer, so a smaller stored number is no result.</summary>
    private const int FewestFlips = 2;

    /// <summary>Width and height of the part of the blanket where cards may lie, for a camera of size 1.</summary>
    private static readonly Vector2 _blanketShare = new(2.3f, 1.62f);

    /// <summary>
    /// In the order of the deal. Destroyed cards stay listed until the next deal, so go through
    /// Cards, which leaves them out.
    /// </summary>
    private readonly List<MatchingGameCard> _cards = [];
    private readonly CardTurns _turns;
    private readonly CardDecks _decks;
    /// <summary>
    /// The renderer's sample count from before this location, which Exit puts back.
    /// </summary>
    private int _antiAliasingSettings;
    /// <summary>
    /// Set by a press and cleared by HidePlayButton, so that one press ends one wait.
    /// </summary>
    private bool _playButtonPressed;
    /// <summary>
    /// Set by KeepBest when the last pair is found, and read by ShowBest once the results appear.
    /// </summary>
    private bool _isNewBest;
    /// <summary>
    /// The latest background fade, kept so that the next one can stop it.
    /// </summary>
    private FrameTask? _fadeCoroutine;
    /// <summary>
    /// Null until a mode is chosen and again after ClearBoard. SelectModeRoutine waits for it to be
    /// set, and the deck can be changed only while it is null.
    /// </summary>
    private MatchingGameLevel? _level;
    /// <summary>
    /// One before the first level, because SetupNewGame counts up before it reads the list.
    /// </summary>
    private int _currentLevelIndex = -1;

    /// <summary>
    /// Both helpers get this object before its required properties are set, so their constructors
    /// can't rely on those.
    /// </summary>
    public MatchingLocation() => (_turns, _decks) = (new(this), new(this));

    /// <summary>Shows all but the blanket and the cards, and keeps its size whatever the grid.</summary>
    public required Camera UiCamera { get; set; }
    public required Node BackButton { get; set; }
    public required Node HomeButton { get; set; }
    public required Node PlayButton { get; set; }
    public required Node GamePlayPanel { get; set; }

    /// <summary>Eases the fades.</summary>
    public Curve Curve { get; set; } = Curve.EaseInOut;

    public required Node CardContainer { get; set; }

    /// <summary>From column to column and from row to row.</summary>
    public required Vector2 GridSpacing { get; set; }

    public required IReadOnlyList<MatchingGameThemeConfiguration> ThemeConfigurations { get; set; }
    public IReadOnlyList<ScheduledMatchingGameThemeConfiguration> ScheduledThemeConfigurations { get; set; } = [];
    public required Sprite BackgroundWithoutPattern { get; set; }

    /// <summary>Fades in for a game.</summary>
    public required Sprite BackgroundWithPattern { get; set; }

    /// <summary>Holds the surroundings of the deck.</summary>
    public required Node Ground { get; set; }
    public required Node DeckSelectorButton { get; set; }
    public required Image DeckSelectorImage { get; set; }

    public required Node ResultPanel { get; set; }
    public required Node SingleResultsPanel { get; set; }
    public required Node MultipleResultsPanel { get; set; }
    [OneForEach(nameof(ScoreDisplays))] public required IReadOnlyList<MatchingGameScoreDisplay> ResultDisplays { get; set; }

    /// <summary>What a child who played alone has found.</summary>
    public required MatchingFoundPairs FoundPairs { get; set; }
    public required SpaceText GridResultText { get; set; }
    public required SpaceText ResultFlipsText { get; set; }
    public required SpaceText ResultHighFlipsText { get; set; }

    /// <summary>For a new best.</summary>
    public required Template ResultConfettiEffect { get; set; }

    public required IReadOnlyList<MatchingGameLevel> ClassicLevels { get; set; }

    /// <summary>For two children, and for a child and the computer.</summary>
    public required IReadOnlyList<MatchingGameLevel> VersusLevels { get; set; }
    public required Node ModeSelector { get; set; }
    public required IReadOnlyList<MatchingGameModeSelector> ModeSelectorButtons { get; set; }
    public required Node AvatarSelector { get; set; }
    public required Node SecondPlayerAvatarSelector { get; set; }
    public required Node CpuAvatarSelector { get; set; }
    public required Picture AiSprite { get; set; }

    /// <summary>Holds all avatars.</summary>
    public required Node Environment { get; set; }

    /// <summary>Counts the flips of a child who plays alone.</summary>
    public required MatchingGameScoreDisplay SinglePlayerScore { get; set; }
    /// <summary>
    /// Index 0 is the first player, index 1 the second player or the computer. Both are read by
    /// index, so two are needed at least.
    /// </summary>
    public required IReadOnlyList<MatchingGameScoreDisplay> ScoreDisplays { get; set; }
    public required Node Player1ScoreAnchor { get; set; }
    public required Node Player2ScoreAnchor { get; set; }

    /// <summary>Dims the blanket while the computer plays.</summary>
    public required Sprite Blocker { get; set; }

    public bool IsFirstGame { get; internal set; }

    public override IReadOnlyList<string> SoundBundles => ["audio/matching"];

    public GameState GameState { get; private set; }
    public string SelectedDeck => _decks.SelectedDeck;
    public bool TakesTaps => _turns.TakesTaps;
    /// <summary>
    /// Cards are seen through the table camera, whose size changes with the grid. Taps must be
    /// tested with the camera that shows their target, so this changes along with GameState.
    /// </summary>
    public Camera TargetCamera => GameState == GameState.Game ? TableCamera : UiCamera;

    /// <summary>Those that are still on the blanket, the pairs first.</summary>
    public IEnumerable<MatchingGameCard> Cards => _cards.Where(card => card.Exists());

    /// <summary>
    /// All pairs are found. Cards that are still being dealt or turned back take no taps yet, but are as much to be found as the
    /// others.
    /// </summary>
    public bool IsSolved => !Cards.Any(card => card is { IsFaceUp: false, IsBomb: false });

    /// <summary>
    /// Throws before SelectMode and after ClearBoard, so use it only while a mode is chosen.
    /// </summary>
    public MatchingGameLevel Level => _level ?? throw new InvalidOperationException("No mode was chosen yet.");

    private static SoundManager Sounds => Managers.SoundManager;

    private Camera TableCamera => SceneCamera ?? throw new InvalidOperationException($"{this} has no scene camera.");

    public static void Bounce(Node node) => node.Add<PopIn>();

    /// <inheritdoc cref="CardDecks.DetermineThemeId"/>
    public string DetermineThemeId() => _decks.DetermineThemeId();
    public void OnTapCard(MatchingGameCard card) => _turns.OnTapCard(card);

    /// <summary>
    /// The collider may sit on a child of the thing to be touched, so the search goes up through
    /// the parents. A tap that meets no collider or no Touchable does nothing.
    /// </summary>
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
        // Reset leaves GameState as it is, so the screen that was left can still be told apart
        // below. It also has to come before the new tasks are run, or it would stop them too.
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

    public IEnumerator<Step> Fade(Sprite sprite, float to, float seconds)
    {
        // Starts from the present alpha, so a fade that takes over from a stopped one doesn't
        // jump.
        var from = sprite.Color.A;
        yield return Step.Through(
            Gradually.Over(seconds, share => sprite.SetAlpha(float.Lerp(from, to, Math.Clamp(Curve.At(share), 0, 1)))));
        // The curve need not end at 1, so the end value is set outright.
        sprite.SetAlpha(to);
    }

    /// <summary>
    /// A grid with more than four columns or rows needs the wider view: 4 by 3 gives 460, 5 by 4
    /// gives 600.
    /// </summary>
    public static float GetCameraSize(Vector2 gridSize) => Math.Max(gridSize.X, gridSize.Y) > 4 ? 600 : 460;
    /// <summary>
    /// Relative to CardContainer, with cell (0, 0) at its origin. With a spacing of 200 by 200,
    /// cell (2, 1) lies at (400, 200).
    /// </summary>
    public Vector2 GetScreenPositionFromIndex((int Column, int Row) cell) => new Vector2(cell.Column, cell.Row) * GridSpacing;

    /// <summary>Plays the next level of the mode; the last one repeats.</summary>
    public void SetupNewGame(GameType mode)
    {
        GameState = GameState.Game;
        GamePlayPanel.IsSwitchedOn = true;
        var levels = LevelsOf(mode);
        // SelectMode has already stored the first level, so the first game of a mode compares that
        // level with itself and the rule isn't announced. From the second game on this is the rule
        // of the game before.
        var ruleBefore = _level?.MatchingType;
        // With three levels the index goes 0, 1, 2 and then stays at 2.
        _currentLevelIndex = Math.Min(_currentLevelIndex + 1, levels.Count - 1);
        _level = levels[_currentLevelIndex];
        _turns.BeginScores(mode);
        if (!MakeCards())
            return;

        var middle = new Vector2(0, TableHeight + (Level.Rows == 3 ? 35 : 20));
        // Must be set before GetCardScale, which reads the camera's size to find the room on the
        // blanket.
        TableCamera.Size = GetCameraSize(Level.GridSize);
        var scale = GetCardScale();
        CardContainer.LocalScale = new(scale);
        // The origin is the centre of cell (0, 0), so the container moves back by half the way
        // from the first to the last card. Four columns at a spacing of 200 and scale 1 put it 300
        // to the left of the middle.
        CardContainer.Position = new(middle - GridSpacing * scale * (Level.GridSize - Vector2.One) / 2, 0);
        FadeBackground(fadeIn: true);
        Run(AnimateCardsIn());

        // Nothing on the cards tells that another kind of pair is wanted now.
        if (Level.MatchingType != ruleBefore)
            Sounds.PlaySound(Level.MatchingType == MatchingType.Content ? "ColorMatch_BelongTogether" : "ColorMatch_LookTheSame");
    }

    public void OnDeckSelectorPressed()
    {
        // Once a mode is chosen the deck stays as it is until ClearBoard, since the deal takes its
        // cards from it.
        if (_level != null || IsLeaving)
            return;
        Sounds.PlaySound("General_Button_Press");
        ShowDialog<DeckSelectionDialog>(DeckDialog, dialog => dialog.Initialize(ThemeConfigurations, this), canvas: "Dialog");
    }

    /// <summary>
    /// Without an intro film the deck dialog closes at once; otherwise ShowVideoRoutine closes it
    /// as soon as the film's dialog is there.
    /// </summary>
    public void OnSelectDeck(string themeId)
    {
        LocationStateInfo.Set(DestinationKey.ThemeId, themeId);
        _decks.UseDeck(themeId);
        if (_decks.Deck.IntroVideoFileName.Length == 0)
            Managers.DialogManager.Remove(DeckDialog);
        else
            Run(ShowVideoRoutine(_decks.Deck.IntroVideoFileName, _decks.Deck.IntroVideoAudioClip));
    }

    /// <summary>The last pair has been found.</summary>
    public void CountGame()
    {
        Signal.Send(SignalType.ActivityComplete, "MatchingGame");
        // A best is the fewest flips of one child alone, so the two-player modes keep none.
        if (Level.GameType == GameType.Classic)
            KeepBest();
    }

    public IEnumerator<Step> EndGame()
    {
        // No card may be tapped during the pause and the clearing that follow.
        foreach (var card in Cards)
            card.Active = false;
        yield return Step.Seconds(1);

        // Has to be asked before the loop, which takes the bombs away.
        var hadBombs = Cards.Any(card => card.IsBomb);
        // The pairs come first in the list, so in reverse the bombs are turned up and removed one
        // after another before the pairs vanish together.
        foreach (var card in Cards.Reverse())
        {
            if (card.IsBomb)
            {
                yield return CardTurns.Turning(card, reveal: true);
                card.RemoveCard();
            }
            else
            {
                card.Node.Destroy();
            }
        }

        if (hadBombs)
            yield return Step.Seconds(0.6f);
        Sounds.PlaySound("ColorMatch_KV_PelmoraTWK_ColorMatch_GameEnd");
        yield return Step.Seconds(0.35f);
        Run(ShowResultsPanel());
    }

    /// <summary>
    /// Versus and Practice share their levels, so the chosen mode is written into them here, and
    /// later steps read it from Level.GameType. The list must not be empty. Setting _level is what
    /// lets SelectModeRoutine go on, and the index of -1 makes the next game start with the first
    /// level.
    /// </summary>
    public void SelectMode(GameType mode)
    {
        var levels = LevelsOf(mode);
        foreach (var level in levels)
            level.GameType = mode;
        (_level, _currentLevelIndex) = (levels[0], -1);
    }

    public void Player1AvatarSelection(MatchingGameAvatar avatar) => Pick(avatar, ScoreDisplays[0]);
    public void Player2AvatarSelection(MatchingGameAvatar avatar) => Pick(avatar, ScoreDisplays[1]);

    protected override IEnumerator<Step> InitializeAsync()
    {
        yield return Step.Through(LoadContent());
        var renderer = Renderer.Current;
        // Read before the change below, or Exit would put back the raised count.
        _antiAliasingSettings = renderer.Samples;
        // Where the processor draws, four samples would cost most of the frame.
        if (renderer.Quality == PictureQuality.Full)
            renderer.Samples = 4;
        IsFirstGame = true;
        Listen(Managers.InputManager.Taps, OnTap);
        _decks.CheckDecks();
        // Clears _level and the play button before SelectModeRoutine begins to wait on them.
        ClearBoard();
        Run(SelectModeRoutine(withTransition: true));
    }

    protected override void Exit(bool back)
    {
        // Nothing may go on that would ask for the sounds.
        StopListening();
        // The tasks play sounds, so they must end before the bundle is unloaded.
        StopTasks();
        Sounds.UnloadAudioBundle(SoundBundles[0]);
        Renderer.Current.Samples = _antiAliasingSettings;
        Exited();
    }

    /// <summary>
    /// Returns the fields and panels to where they were before a mode was chosen. GameState and the
    /// background are left to the caller, and the level index to SelectMode.
    /// </summary>
    private void ClearBoard()
    {
        Blocker.SetAlpha(0);
        HidePlayButton();
        GamePlayPanel.IsSwitchedOn = ResultPanel.IsSwitchedOn = false;
        _level = null;
        foreach (var display in ScoreDisplays.Append(SinglePlayerScore))
            display.Reset();
        foreach (var card in Cards.Reverse())
            card.Node.Destroy();
    }

    /// <summary>
    /// Relies on the flag being false at the start, which HidePlayButton sees to after a wait and
    /// when the board is cleared.
    /// </summary>
    private IEnumerator<Step> WaitForPlayButton()
    {
        PlayButton.IsSwitchedOn = true;
        yield return Step.Until(() => _playButtonPressed);
        HidePlayButton();
    }

    /// <summary>
    /// Hides the button and forgets the press in one go; a press left over would end the next wait
    /// at once.
    /// </summary>
    private void HidePlayButton() => PlayButton.IsSwitchedOn = _playButtonPressed = false;

    /// <summary>
    /// The tighter of the two directions decides. For a camera of size 460 the room is 1058 by
    /// 745.2; a 4 by 3 grid with a spacing of 200 by 200 takes 800 by 600, which gives 1.32 and
    /// 1.24, so the scale is 1.24. A 2 by 2 grid would give 1.86 and is held at 1.6. The scale
    /// doesn't go below 1, even where the grid needs more room.
    /// </summary>
    private float GetCardScale()
    {
        var room = TableCamera.Size * _blanketShare / (Level.GridSize * GridSpacing);
        return Math.Clamp(Math.Min(room.X, room.Y), 1, LargestCards);
    }

    private void FadeBackground(bool fadeIn)
    {
        // Two fades at once would both write the alpha of the same sprite.
        _fadeCoroutine?.Stop();
        _fadeCoroutine = Run(Fade(BackgroundWithPattern, fadeIn ? 1 : 0, 0.45f));
    }

    /// <summary>
    /// Spawns a card for each front and cell that the dealer gives. A deal that fails with
    /// InvalidDataException is logged and answered with false, and SetupNewGame then goes no
    /// further.
    /// </summary>
    private bool MakeCards()
    {
        _cards.Clear();
        try
        {
            foreach (var (front, cell) in new MatchingDealer(_decks.Deck.CardFronts, Chance).Deal(Level))
            {
                var card = _decks.Deck.CardPrefab.Spawn<MatchingGameCard>(CardContainer);
                card.Initialize(this, front.Id, front.Sprite, _decks.Deck.CardBack, front.Attributes);
                card.Index = cell;
                _cards.Add(card);
            }

            return true;
        }
        catch (InvalidDataException exception)
        {
            Log.Error(exception.Message);
            return false;
        }
    }

    private IEnumerator<Step> AnimateCardsIn()
    {
        Sounds.PlaySound("ColorMatch_KV_PelmoraTWK_ColorMatch_GameStart");
        Sounds.PlaySound("ColorMatch_cards_dealt");
        // All start below the screen's edge before the first one moves, so none shows up early at
        // its spawning place.
        foreach (var card in _cards)
            card.Node.Position = new(0, -App.Current.Get<Screen>().Size.Y - GridSpacing.Y, card.Node.Position.Z);
        // Highest row first and by column within it. The cards start 0.05 seconds apart: of
        // twelve, the last sets off after 0.55 seconds.
        foreach (var card in _cards.OrderByDescending(card => card.Index.Row).ThenBy(card => card.Index.Column))
        {
            Run(AnimateCardToPosition(card, new(GetScreenPositionFromIndex(card.Index), card.Node.Position.Z)));
            yield return Step.Seconds(0.05f);
        }

        ScoreDisplays[0].SetTurnIndicator(true);
        if (!IsFirstGame)
            yield break;
        // A versus game first says who begins and leaves two seconds for it before the
        // explanation. The other modes explain at once and clear the flag, so that their next game
        // is dealt without it.
        if (Level.GameType == GameType.Versus)
        {
            Sounds.PlaySound("ColorMatch_GoFirst");
            yield return Step.Seconds(2);
        }
        else
        {
            IsFirstGame = false;
        }

        Sounds.PlaySound("ColorMatch_FirstGame");
    }

    /// <summary>
    /// Half a second of movement and one of rest pass before the card takes taps. It may have been
    /// destroyed meanwhile, hence the check.
    /// </summary>
    private static IEnumerator<Step> AnimateCardToPosition(MatchingGameCard card, Vector3 target)
    {
        var from = card.Node.LocalPosition;
        yield return Step.Through(Gradually.Over(0.5f, share => card.Node.LocalPosition = Vector3.Lerp(from, target, share)));
        yield return Step.Seconds(1);
        if (card.Exists())
            card.Active = true;
    }

    private IEnumerator<Step> ShowVideoRoutine(string fileName, Sound? sound)
    {
        SingleVideoDialog? film = null;
        ShowDialog<SingleVideoDialog>(FilmDialog, canvas: "Dialog", setUp: dialog =>
        {
            film = dialog;
            (dialog.ShowCloseButton, dialog.VideoURL) = (false, Path.Combine(App.Current.Settings.ContentFolder, "IP", fileName));
        });
        // The film variable is filled by the setUp callback, which need not have run yet. Waiting
        // for it keeps the deck dialog up until the film can take its place.
        yield return Step.Until(() => film != null);
        Managers.DialogManager.Remove(DeckDialog);
        if (sound != null)
            Sounds.PlaySoundClip(sound);
        // The film is over when its dialog has gone or says that it has exited.
        yield return Step.Until(() => !film.Exists() || film.IsExited);
        yield return Step.Seconds(0.5f);
    }

    private IEnumerator<Step> ShowResultsPanel()
    {
        // Also makes TargetCamera the UI camera, so that taps are tested against the results
        // screen.
        GameState = GameState.Results;
        var isAlone = Level.GameType == GameType.Classic;
        (ResultPanel.IsSwitchedOn, GamePlayPanel.IsSwitchedOn) = (true, false);
        (SingleResultsPanel.IsSwitchedOn, MultipleResultsPanel.IsSwitchedOn) = (isAlone, !isAlone);
        ResultFlipsText.Content = _turns.NumberOfFlips.ToString(CultureInfo.InvariantCulture);
        GridResultText.Content = Level.GridKey;
        if (isAlone)
        {
            FoundPairs.Show(_turns.FoundPairs);
            ShowBest();
        }
        else
        {
            // Two children hear the same praise whoever wins; a verdict is given only against the
            // computer.
            Sounds.PlaySound(Level.GameType == GameType.Versus ? "ColorMatch_WellPlayed" : GetVerdict());
        }

        for (var player = 0; player < ResultDisplays.Count; player++)
        {
            ResultDisplays[player].Initialize(ScoreDisplays[player].Sprite);
            ResultDisplays[player].SetScore(ScoreDisplays[player].ScoreText);
            // Equal top scores both get the mark: 4 to 4 marks both, 5 to 3 the first. A child
            // alone gets none.
            ResultDisplays[player].SetWinIndicator(!isAlone && _turns.PlayerScores[player] == _turns.PlayerScores.Max());
        }

        CardContainer.Position = new(0, TableHeight, 0);
        yield return Step.Through(WaitForPlayButton());
        ResultPanel.IsSwitchedOn = false;
        // The same mode goes on with its next level, without a new choice of avatars.
        SetupNewGame(Level.GameType);
    }

    /// <summary>
    /// Score 0 is the child's and score 1 the computer's, so 5 to 3 is a win and 4 to 4 the neutral
    /// line.
    /// </summary>
    private SoundId GetVerdict() => _turns.PlayerScores[0].CompareTo(_turns.PlayerScores[1]) switch
    {
        > 0 => "ColorMatch_YouWin",
        < 0 => "ColorMatch_RobotWins",
        _ => "ColorMatch_WellPlayed",
    };

    private void ShowBest()
    {
        if (_isNewBest)
            ResultConfettiEffect.Spawn(Node).Find<SimpleEffect>()?.Setup();
        Sounds.PlaySound(_isNewBest ? "ColorMatch_BestScore" : "ColorMatch_AfterGame");
        ResultHighFlipsText.Content = SaveUtil.Misc.DataSet.GetValue(Level.GridKey) ?? "";
    }

    /// <summary>
    /// Fewer flips are better. With 20 stored, a game of 16 is a new best and stores 16, while a
    /// game of 24 leaves 20. Where nothing usable is stored, this game's own number stands in for
    /// it, so a first result is saved but not celebrated. An equal number is no new best either.
    /// </summary>
    private void KeepBest()
    {
        var bests = SaveUtil.Misc.DataSet;
        var before = int.TryParse(bests.GetValue(Level.GridKey), CultureInfo.InvariantCulture, out var stored)
            && stored >= FewestFlips
            ? stored
            : _turns.NumberOfFlips;
        _isNewBest = _turns.NumberOfFlips < before;
        bests.SetValue(Level.GridKey, Math.Min(before, _turns.NumberOfFlips).ToString(CultureInfo.InvariantCulture));
        Managers.SaveManager.Run(Managers.SaveManager.SavePlayerData(force: true));
    }

    /// <summary>
    /// Avatars under the same parent form one choice, so picking one deselects the others, inactive
    /// ones included. Initializing the score display is what SelectAvatars waits for.
    /// </summary>
    private static void Pick(MatchingGameAvatar avatar, MatchingGameScoreDisplay player)
    {
        avatar.Node.Parent?.FindAll<MatchingGameAvatar>(evenInactive: true).ForEach(other => other.SetSelected(other == avatar));
        player.Initialize(avatar.AvatarSprite);
    }

    private static void StopAvatarLines()
    {
        Sounds.StopSounds("ColorMatch_Avatar");
        Sounds.StopSounds("ColorMatch_2PlayerAvatar");
    }

    private static void ShowAt(MatchingGameScoreDisplay display, Node anchor) =>
        (display.Node.IsSwitchedOn, display.Node.Position) = (true, anchor.Position);

    private IReadOnlyList<MatchingGameLevel> LevelsOf(GameType mode) => mode == GameType.Classic ? ClassicLevels : VersusLevels;

    private IEnumerator<Step> SelectModeRoutine(bool withTransition)
    {
        // Asks for the theme each time the modes are shown, so the deck is settled before a mode
        // can be chosen.
        _decks.UseDeck(DetermineThemeId());
        ShowScreen(GameState.ModeSelection);
        if (withTransition)
            yield return Step.Seconds(0.35f);
        if (IsFirstGame)
            Sounds.PlaySound("ColorMatch_FTUEGameMode");
        foreach (var button in ModeSelectorButtons)
        {
            button.AnimateTransition(animateIn: true);
            yield return Step.Seconds(0.1f);
        }

        // SelectMode ends this wait. Until then the deck button stays in use.
        yield return Step.Until(() => _level != null);
        Sounds.StopSounds("ColorMatch_FTUEGameMode");
        yield return Step.Seconds(1);

        var mode = Level.GameType;
        ShowScreen(GameState.AvatarSelection);
        SecondPlayerAvatarSelector.IsSwitchedOn = mode == GameType.Versus;
        CpuAvatarSelector.IsSwitchedOn = mode == GameType.Practice;
        // The computer's picture fills the second place, so in Practice the wait in SelectAvatars
        // is for the child's choice alone.
        if (mode != GameType.Versus)
            ScoreDisplays[1].Initialize(AiSprite);
        // A child alone picks no avatar. Nothing waits on this path, so the avatar screen is
        // switched off again in the same step.
        if (mode == GameType.Classic)
            ShowFlipCounter();
        else
            yield return Step.Through(SelectAvatars(mode));
        AvatarSelector.IsSwitchedOn = false;
        SetupNewGame(mode);
    }

    /// <summary>
    /// Serves the mode and avatar screens. The game and the results set GameState themselves, and
    /// the back button stays on through both.
    /// </summary>
    private void ShowScreen(GameState screen)
    {
        GameState = screen;
        var isFirst = screen == GameState.ModeSelection;
        HomeButton.IsSwitchedOn = ModeSelector.IsSwitchedOn = DeckSelectorButton.IsSwitchedOn = isFirst;
        BackButton.IsSwitchedOn = AvatarSelector.IsSwitchedOn = !isFirst;
    }

    /// <summary>
    /// The counter takes the second player's place, and the two-player displays are hidden.
    /// </summary>
    private void ShowFlipCounter()
    {
        ShowAt(SinglePlayerScore, Player2ScoreAnchor);
        SinglePlayerScore.Initialize(null);
        foreach (var display in ScoreDisplays)
            display.Node.IsSwitchedOn = false;
    }

    private IEnumerator<Step> SelectAvatars(GameType mode)
    {
        Sounds.PlaySound(mode == GameType.Versus ? "ColorMatch_2PlayerAvatar" : "ColorMatch_Avatar");
        // Includes avatars that are switched off, since all of them are to be hidden and then
        // brought up one per frame.
        var avatars = Environment.FindAll<MatchingGameAvatar>(evenInactive: true);
        avatars.ForEach(avatar => avatar.Node.IsSwitchedOn = false);
        foreach (var avatar in avatars)
        {
            yield return Step.NextFrame;
            avatar.Node.IsSwitchedOn = true;
            avatar.Pop();
        }

        SinglePlayerScore.Node.IsSwitchedOn = false;
        // Both places must be filled before the play button appears, so a game can't start with a
        // player missing.
        yield return Step.Until(() => ScoreDisplays[0].Initialized && ScoreDisplays[1].Initialized);
        yield return Step.Through(WaitForPlayButton());
        StopAvatarLines();
        ShowAt(ScoreDisplays[0], Player1ScoreAnchor);
        ShowAt(ScoreDisplays[1], Player2ScoreAnchor);
    }
}
