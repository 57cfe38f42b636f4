/*
 * Clears the blanket, shows the result and leads on to the next level. EndGame stops the taps,
 * turns up and blows away the bombs that are left, and starts ShowResultsPanel. That fills either
 * the single or the shared panel, waits for the play button and calls SetupNewGame for the same
 * mode. Only a game alone keeps a best number of flips.
 */
using System.Globalization;
using Pelmora.Engine.Texts;

namespace Pelmora.Activities.Learning.Matching;

// A game ends: who has won, or how few flips it took.
public sealed partial class MatchingLocation
{
    /// <summary>No game is won with fewer, so a smaller stored number is no result.</summary>
    private const int FewestFlips = 2;

    public required Node ResultPanel { get; set; }
    public required Node SingleResultsPanel { get; set; }
    public required Node MultipleResultsPanel { get; set; }
    public required IReadOnlyList<MatchingGameScoreDisplay> ResultDisplays { get; set; }
    public required SpaceText GridResultText { get; set; }
    public required SpaceText ResultFlipsText { get; set; }
    public required SpaceText ResultHighFlipsText { get; set; }

    /// <summary>For a new best.</summary>
    public required Template ResultConfettiEffect { get; set; }

    private IEnumerator<Step> EndGame()
    {
        foreach (var card in Cards)
            card.Active = false;
        yield return Step.Seconds(1);

        // Asked before the loop, which takes the bombs away.
        var hadBombs = Cards.Any(card => card.IsBomb);
        // Cards lists the pairs first, so going backwards starts with the bombs. Reverse collects
        // the cards beforehand, so destroying them does not disturb the loop.
        foreach (var card in Cards.Reverse())
        {
            if (card.IsBomb)
            {
                yield return Turning(card, reveal: true);
                card.RemoveCard();
            }
            else
            {
                card.Node.Destroy();
            }
        }

        // The last bomb needs 0.4 seconds to vanish, and nothing above waits for it.
        if (hadBombs)
            yield return Step.Seconds(0.6f);
        Sounds.PlaySound("ColorMatch_KV_PelmoraTWK_ColorMatch_GameEnd");
        yield return Step.Seconds(0.35f);
        Run(ShowResultsPanel());
    }

    private IEnumerator<Step> ShowResultsPanel()
    {
        GameState = GameState.Results;
        Signal.Send(SignalType.ActivityComplete, "MatchingGame");
        var isAlone = Level.GameType == GameType.Classic;
        (ResultPanel.IsSwitchedOn, GamePlayPanel.IsSwitchedOn) = (true, false);
        (SingleResultsPanel.IsSwitchedOn, MultipleResultsPanel.IsSwitchedOn) = (isAlone, !isAlone);
        ResultFlipsText.Content = _numberOfFlips.ToString(CultureInfo.InvariantCulture);
        GridResultText.Content = Level.GridKey;
        if (isAlone)
            KeepBest();
        for (var player = 0; player < ResultDisplays.Count; player++)
        {
            // Initialize clears score and win mark, so it has to come before both.
            ResultDisplays[player].Initialize(ScoreDisplays[player].Sprite);
            ResultDisplays[player].SetScore(ScoreDisplays[player].ScoreText);
            // In a draw, such as 3 to 3, both players are marked as winners.
            ResultDisplays[player].SetWinIndicator(!isAlone && _playerScores[player] == _playerScores.Max());
        }

        // Drops the offset that centred the grid; SetupNewGame sets it again.
        CardContainer.Position = new(0, TableHeight, 0);
        yield return Step.Through(WaitForPlayButton());
        ResultPanel.IsSwitchedOn = false;
        SetupNewGame(Level.GameType);
    }

    private void KeepBest()
    {
        var bests = SaveUtil.Misc.DataSet;
        // With no usable stored number the present one stands in, so a first result is kept but
        // not celebrated. With 14 stored, 12 flips are a new best; with 12 stored, 14 flips leave
        // it at 12.
        var before = int.TryParse(bests.GetValue(Level.GridKey), CultureInfo.InvariantCulture, out var stored) && stored >= FewestFlips ? stored : _numberOfFlips;
        var isNewBest = _numberOfFlips < before;
        if (isNewBest)
            ResultConfettiEffect.Spawn(Node).Find<SimpleEffect>()?.Setup();
        Sounds.PlaySound(isNewBest ? "ColorMatch_BestScore" : "ColorMatch_AfterGame");
        ResultHighFlipsText.Content = Math.Min(before, _numberOfFlips).ToString(CultureInfo.InvariantCulture);
        // Levels of the same grid size share one best.
        bests.SetValue(Level.GridKey, ResultHighFlipsText.Content);
        Managers.SaveManager.Run(Managers.SaveManager.SavePlayerData(force: true));
    }
}
