/*
 * Plays the turns of a card game as step routines. OnTapCard starts TapCardRoutine, which turns
 * the card and leads on to Collect, Miss or BombRoutine; a miss or a bomb ends in NextPlayersTurn,
 * while a pair leaves the turn where it is. In practice games NextPlayersTurn starts
 * AiTurnRoutine, which plays through the same TapCardRoutine. The second turned card and the two
 * running tasks decide in TakesTaps whether a tap counts. BeginScores has to come before the first
 * pair, as the scores start as an empty array.
 */
namespace Pelmora.Activities.Learning.Matching;

/// <summary>What a turned card leads to: a pair, a miss, a stink bomb, the other player's turn.</summary>
public sealed class CardTurns(MatchingLocation game)
{
    private const int Computer = 1;

    /// <summary>All cards that anybody has seen, in the order in which they were first turned.</summary>
    private readonly List<MatchingGameCard> _memory = [];

    /// <summary>What was not yet said about a stink bomb.</summary>
    private readonly List<SoundId> _stinkSounds = [];
    private readonly List<(Picture, Picture)> _foundPairs = [];
    private MatchingGameCard? _turnedOverCard;
    private MatchingGameCard? _secondTurnedOverCard;
    private FrameTask? _tapCardCoroutine;
    private FrameTask? _aiTurnCoroutine;
    private int _playerTurn;

    public int[] PlayerScores { get; private set; } = [];
    public int NumberOfFlips { get; private set; }

    /// <summary>The pictures of all that were collected, by whomever.</summary>
    public IReadOnlyList<(Picture First, Picture Second)> FoundPairs => _foundPairs;

    /// <summary>
    /// A first card lying open does not block, so the second can be tapped at once. Exists is asked
    /// rather than null, because a bomb turned up alone is not cleared from _secondTurnedOverCard.
    /// </summary>
    public bool TakesTaps =>
        _tapCardCoroutine is not { Running: true } && _aiTurnCoroutine is not { Running: true }
            && !_secondTurnedOverCard.Exists();

    private static Chance Chance => App.Current.Get<Chance>();

    /// <summary>
    /// A card shares its id with itself, so it is ruled out; the computer needs this, as the turned
    /// card is in _memory too.
    /// </summary>
    public static bool IsMatch(MatchingGameCard? one, MatchingGameCard? other) =>
        one.Exists() && other.Exists() && one != other
            && MatchingDealer.IsPair(one.Id, one.Attributes, other.Id, other.Attributes);

    public void OnTapCard(MatchingGameCard card)
    {
        if (TakesTaps)
            _tapCardCoroutine = game.Run(TapCardRoutine(card));
    }

    public static Step Turning(MatchingGameCard card, bool reveal) =>
        card.TurnOver(reveal) is { } turn ? Step.After(turn) : Step.NextFrame;

    public void BeginScores(GameType mode)
    {
        _memory.Clear();
        _foundPairs.Clear();
        (PlayerScores, _playerTurn, NumberOfFlips) = (new int[mode == GameType.Classic ? 1 : 2], 0, 0);
        game.SinglePlayerScore.Reset();
        foreach (var display in game.ScoreDisplays)
        {
            display.SetScore(0);
            display.SetTurnIndicator(false);
        }

        game.ScoreDisplays[1].Node.IsSwitchedOn = mode != GameType.Classic;
    }

    private IEnumerator<Step> TapCardRoutine(MatchingGameCard card)
    {
        // Takes the card out of the computer's choices and out of what it may use from _memory.
        card.Active = false;
        NumberOfFlips++;
        if (game.Level.GameType == GameType.Classic)
            game.SinglePlayerScore.SetScore(NumberOfFlips);
        // Second cards and bombs are waited for, so that they are seen before they vanish or turn
        // back.
        if (_turnedOverCard.Exists() || card.IsBomb)
        {
            _secondTurnedOverCard = card;
            yield return Turning(card, reveal: true);
        }
        else
        {
            card.TurnOver(reveal: true);
        }

        if (!_memory.Contains(card))
            _memory.Add(card);

        if (card.IsBomb)
            yield return Step.Through(BombRoutine(card));
        else if (!_turnedOverCard.Exists())
            _turnedOverCard = card;
        else
            yield return Step.Through(
                IsMatch(_turnedOverCard, card) ? Collect(_turnedOverCard, card) : Miss(_turnedOverCard, card));

        if (game.IsSolved)
            yield return Step.Through(game.EndGame());
    }

    private IEnumerator<Step> Collect(MatchingGameCard first, MatchingGameCard second)
    {
        Managers.SoundManager.PlaySound("ColorMatch_card_match_collected");
        if (first.Front.Picture is { } picture && second.Front.Picture is { } partner)
            _foundPairs.Add((picture, partner));
        // The child may not wait for the results.
        if (game.IsSolved)
            game.CountGame();
        // Both cards go together; only the second is waited for, and the fields are cleared after
        // that, so no tap counts in between.
        first.RemoveCard();
        game.ScoreDisplays[_playerTurn].SetScore(++PlayerScores[_playerTurn]);
        yield return Step.After(second.RemoveCard());
        _turnedOverCard = _secondTurnedOverCard = null;
    }

    private IEnumerator<Step> Miss(MatchingGameCard first, MatchingGameCard second)
    {
        yield return Step.Seconds(1.5f);
        first.TurnOver(reveal: false);
        yield return Turning(second, reveal: false);
        _turnedOverCard = _secondTurnedOverCard = null;
        NextPlayersTurn();
        // NextPlayersTurn has cleared both tasks, so a tap counts during this pause unless the
        // computer's turn has begun.
        yield return Step.Seconds(0.2f);
    }

    private IEnumerator<Step> BombRoutine(MatchingGameCard bomb)
    {
        if (_turnedOverCard.Exists())
        {
            _turnedOverCard.TurnOver(reveal: false);
            _turnedOverCard = _secondTurnedOverCard = null;
        }

        bomb.RemoveCard();
        Managers.SoundManager.PlaySound("ColorMatch_stink_bomb_trigger");
        Managers.SoundManager.PlaySound(NextStinkLine());
        yield return Step.Seconds(0.25f);

        var wave = game.Cards.Select(card => (Card: card, Distance: Vector3.Distance(card.Node.Position, bomb.Node.Position)))
            .OrderBy(one => one.Distance).ToList();
        // Nearer cards shake earlier and harder, one card a frame: with the farthest at 8, a card
        // at 2 gets 1 - 2 / 8 = 0.75 and the farthest gets 0. The comparison also avoids dividing
        // by zero when all distances are 0.
        foreach (var (card, distance) in wave)
        {
            if (bomb.Exists() && card.Exists() && card != bomb)
                card.ShakeCard(distance < wave[^1].Distance ? 1 - distance / wave[^1].Distance : 0);
            yield return Step.NextFrame;
        }

        NextPlayersTurn();
    }

    private SoundId NextStinkLine()
    {
        // Lines are drawn without being put back, so none repeats until all were heard; the last
        // before a refill may be the first after it.
        if (_stinkSounds.Count == 0)
        {
            _stinkSounds.AddRange(
                ["ColorMatch_StinkBomb1", "ColorMatch_StinkBomb2", "ColorMatch_StinkBomb3", "ColorMatch_WatchOut"]);
            if (game.Level.GameType == GameType.Versus)
                _stinkSounds.Add("ColorMatch_2PStinkBomb");
        }

        var line = Chance.Pick(_stinkSounds);
        _stinkSounds.Remove(line);
        return line;
    }

    /// <summary>
    /// Clearing the tasks comes first, since a new computer turn is stored in one of the same
    /// fields further down and would be lost otherwise.
    /// </summary>
    private void NextPlayersTurn()
    {
        // The next player need not wait for these to run out.
        _tapCardCoroutine = _aiTurnCoroutine = null;
        if (game.Level.GameType == GameType.Classic)
            return;
        _playerTurn = 1 - _playerTurn;
        for (var player = 0; player < game.ScoreDisplays.Count; player++)
            game.ScoreDisplays[player].SetTurnIndicator(player == _playerTurn);

        if (game.Level.GameType == GameType.Practice && _playerTurn == Computer)
        {
            _aiTurnCoroutine = game.Run(AiTurnRoutine());
        }
        else if (game.IsFirstGame)
        {
            Managers.SoundManager.PlaySound("ColorMatch_FriendsTurn");
            game.IsFirstGame = false;
        }
    }

    /// <summary>The computer forgets nothing, but uses what it knows only half of the time.</summary>
    private IEnumerator<Step> AiTurnRoutine()
    {
        yield return FadeBlocker(0.5f);
        yield return Step.Seconds(0.3f);
        // A pair leaves _playerTurn as it is, so the computer goes on; a miss or a bomb hands over
        // and ends the loop, as does running out of active cards.
        while (_playerTurn == Computer && game.Cards.Where(card => card.Active).ToList() is { Count: > 0 } choices)
        {
            var target = Chance.Pick(choices);
            if (_turnedOverCard.Exists())
            {
                yield return Step.Seconds(0.35f);
                if (_memory.Find(seen => IsMatch(seen, _turnedOverCard)) is { Active: true } known && Chance.Value > 0.5f)
                    target = known;
            }

            // Called directly, since OnTapCard turns taps away while this task runs.
            yield return Step.Through(TapCardRoutine(target));
        }

        yield return FadeBlocker(0);
    }

    private Step FadeBlocker(float alpha) => Step.Through(game.Fade(game.Blocker, alpha, 0.15f));
}
