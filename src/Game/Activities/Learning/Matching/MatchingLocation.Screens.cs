/*
 * Leads from the choice of a mode to the first deal. SelectModeRoutine dresses the deck, shows the
 * mode boxes and waits until SelectMode, called by a box, sets _level. It then either shows the
 * flip counter for a child alone or runs SelectAvatars, which waits until both score displays have
 * a picture. Last it calls SetupNewGame.
 */
namespace Pelmora.Activities.Learning.Matching;

// Before a game: who plays, and as which animal.
public sealed partial class MatchingLocation
{
    /// <summary>
    /// Null until a mode is chosen; the routine below waits for that, and the deck button is locked
    /// by it.
    /// </summary>
    private MatchingGameLevel? _level;
    private int _currentLevelIndex = -1;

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
    public required IReadOnlyList<MatchingGameScoreDisplay> ScoreDisplays { get; set; }
    public required Node Player1ScoreAnchor { get; set; }
    public required Node Player2ScoreAnchor { get; set; }

    /// <summary>
    /// For code that runs after a mode was chosen; before that it throws.
    /// </summary>
    private MatchingGameLevel Level => _level ?? throw new InvalidOperationException("No mode was chosen yet.");

    public void SelectMode(GameType mode)
    {
        // Versus and Practice use the same level objects, so the mode is stamped on them anew at
        // each choice.
        var levels = LevelsOf(mode);
        foreach (var level in levels)
            level.GameType = mode;
        (_level, _currentLevelIndex) = (levels[0], -1);
    }

    public void Player1AvatarSelection(MatchingGameAvatar avatar) => Pick(avatar, ScoreDisplays[0]);
    public void Player2AvatarSelection(MatchingGameAvatar avatar) => Pick(avatar, ScoreDisplays[1]);

    private static void Pick(MatchingGameAvatar avatar, MatchingGameScoreDisplay player)
    {
        // Deselects the other avatars under the same parent and leaves those elsewhere alone.
        avatar.Node.Parent?.FindAll<MatchingGameAvatar>(evenInactive: true).ForEach(other => other.SetSelected(other == avatar));
        // Also sets Initialized, which SelectAvatars waits for.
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
        // Comes first, so that the screen opens with its deck in place.
        UseDeck(DetermineThemeId());
        ShowScreen(GameState.ModeSelection);
        if (withTransition)
            yield return Step.Seconds(0.35f);
        if (_firstGame)
            Sounds.PlaySound("ColorMatch_FTUEGameMode");
        foreach (var button in ModeSelectorButtons)
        {
            button.AnimateTransition(animateIn: true);
            yield return Step.Seconds(0.1f);
        }

        // Holds here until SelectMode has run.
        yield return Step.Until(() => _level != null);
        Sounds.StopSounds("ColorMatch_FTUEGameMode");
        yield return Step.Seconds(1);

        var mode = Level.GameType;
        ShowScreen(GameState.AvatarSelection);
        SecondPlayerAvatarSelector.IsSwitchedOn = mode == GameType.Versus;
        CpuAvatarSelector.IsSwitchedOn = mode == GameType.Practice;
        // Outside Versus nobody picks the second animal. The computer's picture fills its display,
        // so in Practice the wait in SelectAvatars depends on the child alone.
        if (mode != GameType.Versus)
            ScoreDisplays[1].Initialize(AiSprite);
        if (mode == GameType.Classic)
            ShowFlipCounter();
        else
            yield return Step.Through(SelectAvatars(mode));
        AvatarSelector.IsSwitchedOn = false;
        SetupNewGame(mode);
    }

    private void ShowScreen(GameState screen)
    {
        GameState = screen;
        var isFirst = screen == GameState.ModeSelection;
        // Home and deck buttons go with the mode screen, the back button with the avatar screen.
        HomeButton.IsSwitchedOn = ModeSelector.IsSwitchedOn = DeckSelectorButton.IsSwitchedOn = isFirst;
        BackButton.IsSwitchedOn = AvatarSelector.IsSwitchedOn = !isFirst;
    }

    private void ShowFlipCounter()
    {
        // Takes the second player's place, as both players' displays are hidden in this mode.
        ShowAt(SinglePlayerScore, Player2ScoreAnchor);
        SinglePlayerScore.Initialize(null);
        foreach (var display in ScoreDisplays)
            display.Node.IsSwitchedOn = false;
    }

    private IEnumerator<Step> SelectAvatars(GameType mode)
    {
        Sounds.PlaySound(mode == GameType.Versus ? "ColorMatch_2PlayerAvatar" : "ColorMatch_Avatar");
        var avatars = Environment.FindAll<MatchingGameAvatar>(evenInactive: true);
        // All are hidden first, then come back one a frame. Each is switched on before Pop, which
        // does nothing on an inactive node.
        avatars.ForEach(avatar => avatar.Node.IsSwitchedOn = false);
        foreach (var avatar in avatars)
        {
            yield return Step.NextFrame;
            avatar.Node.IsSwitchedOn = true;
            avatar.Pop();
        }

        SinglePlayerScore.Node.IsSwitchedOn = false;
        // Either order of picking will do, and a child can still change animals until the play
        // button is pressed.
        yield return Step.Until(() => ScoreDisplays[0].Initialized && ScoreDisplays[1].Initialized);
        yield return Step.Through(WaitForPlayButton());
        StopAvatarLines();
        // The displays move to their places for the game only now that the choice is final.
        ShowAt(ScoreDisplays[0], Player1ScoreAnchor);
        ShowAt(ScoreDisplays[1], Player2ScoreAnchor);
    }
}
