/*
 * Shows one player's picture, score and turn, both during a game and among the results. Initialize
 * starts from a clean state and notes where the arrow rests; SetTurnIndicator then colours the
 * display and starts the bouncing. The running bounce is kept in a field so that RestArrow can end
 * it and put the arrow back.
 */
using Pelmora.Engine.Texts;

namespace Pelmora.Activities.Learning.Matching;

/// <summary>A player's animal and score, with an arrow that bounces when it is that player's turn.</summary>
public sealed class MatchingGameScoreDisplay : Component
{
    private const float BounceSeconds = 0.15f;

    private Vector3 _arrowStartPosition;
    private FrameTask? _arrowCoroutine;

    public required Sprite CharacterRenderer { get; set; }
    public required SpaceText ScoreLabel { get; set; }
    public required Node TurnIndicator { get; set; }
    public Node? WinIndicator { get; set; }
    public required Sprite Cards { get; set; }
    public Color TurnColor { get; set; } = Color.White;
    public Color InactiveColor { get; set; } = Color.White;
    public Node? Arrow { get; set; }
    public Vector3 ArrowBouncePosition { get; set; }
    public Curve ArrowCurve { get; set; } = Curve.EaseInOut;

    /// <summary>It was given its picture.</summary>
    public bool Initialized { get; private set; }
    public string ScoreText => ScoreLabel.Content;
    public Picture? Sprite => CharacterRenderer.Picture;

    public void Initialize(Picture? picture)
    {
        // Must come before the arrow's place is read: it brings a bouncing arrow home first.
        Reset();
        _arrowStartPosition = Arrow?.LocalPosition ?? default;
        (CharacterRenderer.Picture, Initialized) = (picture, true);
    }

    public void Reset()
    {
        (CharacterRenderer.Picture, Initialized) = (null, false);
        // Written as text, because the results copy the text of another display.
        SetScore(0);
        SetWinIndicator(false);
        SetTurnIndicator(false);
        RestArrow();
    }

    public void SetScore(int score) => SetScore(FormattableString.Invariant($"{score}"));
    public void SetScore(string score) => ScoreLabel.Content = score;
    public void SetWinIndicator(bool hasWon) => WinIndicator?.IsSwitchedOn = hasWon;

    public void SetTurnIndicator(bool isOn)
    {
        TurnIndicator.IsSwitchedOn = isOn;
        Cards.Color = ScoreLabel.Color = isOn ? TurnColor : InactiveColor;
        // Without an arrow, or while the display is hidden, the colours and the indicator are all
        // that changes.
        if (!isOn || Arrow == null || !Node.IsActive)
            return;
        // A second call during a bounce starts over from the resting place instead of running two
        // bounces at once.
        RestArrow();
        _arrowCoroutine = Run(BounceArrow(Arrow));
    }

    /// <summary>An arrow that was stopped halfway must not take that for its place.</summary>
    private void RestArrow()
    {
        // With no bounce begun there is nothing to undo, and before the first Initialize the
        // stored place is not yet known.
        if (_arrowCoroutine == null)
            return;
        _arrowCoroutine.Stop();
        _arrowCoroutine = null;
        Arrow?.LocalPosition = _arrowStartPosition;
    }

    private IEnumerator<Step> BounceArrow(Node arrow)
    {
        // Looked at once a round: two bounces of about 0.7 seconds each, then a pause of 7.
        while (arrow.IsActive)
        {
            for (var bounce = 0; bounce < 2; bounce++)
            {
                yield return Move(_arrowStartPosition, ArrowBouncePosition, BounceSeconds);
                yield return Step.Seconds(0.15f);
                yield return Move(ArrowBouncePosition, _arrowStartPosition, BounceSeconds * 1.25f);
                yield return Step.Seconds(0.2f);
            }

            yield return Step.Seconds(7);
        }

        Step Move(Vector3 from, Vector3 to, float seconds) =>
            Step.Through(Gradually.Over(seconds, share => arrow.LocalPosition = Vector3.Lerp(from, to, ArrowCurve.At(share))));
    }
}
