/*
 * Sets up a level from its mode and deals it. SetupNewGame picks the level, begins the scores, has
 * MakeCards fill the card list, centres the container and starts AnimateCardsIn. That routine
 * sends the cards off one by one, and each starts to take taps after its own flight. It is called
 * after the avatars are chosen and again after each result, so every call moves one level on.
 */
namespace Pelmora.Activities.Learning.Matching;

// A game begins: the cards are made and fly to their places.
public sealed partial class MatchingLocation
{
    private const float TableHeight = -100;

    private readonly List<MatchingGameCard> _cards = [];

    public required Node CardContainer { get; set; }

    /// <summary>From column to column and from row to row.</summary>
    public required Vector2 GridSpacing { get; set; }

    /// <summary>Those that are still on the blanket, the pairs first.</summary>
    public IEnumerable<MatchingGameCard> Cards => _cards.Where(card => card.Exists());

    /// <summary>
    /// A 4x4 grid still gets 460, a 5x4 grid 600.
    /// </summary>
    public static float GetCameraSize(Vector2 gridSize) => Math.Max(gridSize.X, gridSize.Y) > 4 ? 600 : 460;

    /// <summary>
    /// Relative to the container, whose origin is the centre of cell (0, 0).
    /// </summary>
    public Vector2 GetScreenPositionFromIndex((int Column, int Row) cell) => new Vector2(cell.Column, cell.Row) * GridSpacing;

    /// <summary>Plays the next level of the mode; the last one repeats.</summary>
    public void SetupNewGame(GameType mode)
    {
        GameState = GameState.Game;
        GamePlayPanel.IsSwitchedOn = true;
        var levels = LevelsOf(mode);
        // SelectMode has already put the first level here, so the first game of a mode announces
        // no change of rule.
        var ruleBefore = _level?.MatchingType;
        // Starts at -1, so three levels are played as 0, 1, 2, 2 and so on.
        _currentLevelIndex = Math.Min(_currentLevelIndex + 1, levels.Count - 1);
        _level = levels[_currentLevelIndex];
        BeginScores(mode);
        if (!MakeCards())
            return;

        var middle = new Vector2(0, TableHeight + (Level.Rows == 3 ? 35 : 20));
        // Moves the origin back by half the grid: four columns 100 apart begin 150 left of the
        // middle.
        CardContainer.Position = new(middle - GridSpacing * (Level.GridSize - Vector2.One) / 2, 0);
        TableCamera.Size = GetCameraSize(Level.GridSize);
        FadeBackground(fadeIn: true);
        Run(AnimateCardsIn());

        // Nothing on the cards tells that another kind of pair is wanted now.
        if (Level.MatchingType != ruleBefore)
            Sounds.PlaySound(Level.MatchingType == MatchingType.Content ? "ColorMatch_BelongTogether" : "ColorMatch_LookTheSame");
    }

    private bool MakeCards()
    {
        _cards.Clear();
        try
        {
            foreach (var (front, cell) in new MatchingDealer(Deck.CardFronts, Chance).Deal(Level))
            {
                var card = Deck.CardPrefab.Spawn<MatchingGameCard>(CardContainer);
                card.Initialize(this, front.Id, front.Sprite, Deck.CardBack, front.Attributes);
                card.Index = cell;
                _cards.Add(card);
            }

            return true;
        }
        catch (InvalidDataException exception)
        {
            // A deal that fails is logged, and SetupNewGame returns before any card flies.
            Log.Error(exception.Message);
            return false;
        }
    }

    private IEnumerator<Step> AnimateCardsIn()
    {
        Sounds.PlaySound("ColorMatch_KV_PelmoraTWK_ColorMatch_GameStart");
        Sounds.PlaySound("ColorMatch_cards_dealt");
        foreach (var card in _cards)
            card.Node.Position = new(0, -App.Current.Get<Screen>().Size.Y - GridSpacing.Y, card.Node.Position.Z);
        // Highest row first, from left to right. At 0.05 seconds a card, twelve cards are under
        // way after 0.6 seconds.
        foreach (var card in _cards.OrderByDescending(card => card.Index.Row).ThenBy(card => card.Index.Column))
        {
            Run(AnimateCardToPosition(card, new(GetScreenPositionFromIndex(card.Index), card.Node.Position.Z)));
            yield return Step.Seconds(0.05f);
        }

        ScoreDisplays[0].SetTurnIndicator(true);
        if (!_firstGame)
            yield break;
        // Versus leaves _firstGame set here; the other modes clear it.
        if (Level.GameType == GameType.Versus)
        {
            Sounds.PlaySound("ColorMatch_GoFirst");
            yield return Step.Seconds(2);
        }
        else
        {
            _firstGame = false;
        }

        Sounds.PlaySound("ColorMatch_FirstGame");
    }

    private static IEnumerator<Step> AnimateCardToPosition(MatchingGameCard card, Vector3 target)
    {
        var from = card.Node.LocalPosition;
        yield return Step.Through(Gradually.Over(0.5f, share => card.Node.LocalPosition = Vector3.Lerp(from, target, share)));
        yield return Step.Seconds(1);
        // The card may have been destroyed during the second and a half since it set off.
        if (card.Exists())
            card.Active = true;
    }
}
