/*
 * Lets a letter be sprayed as a large card: it shows the strokes as a moving guide, measures how
 * much is covered and finally drops the card. Setup comes first, as it builds the grid over the
 * hit area and starts the strokes, which follow one another in a loop. MarkAreaComplete fills the
 * grid until the wanted share is reached, then stops the guide and raises OnComplete. RevealLetter
 * makes the card fall.
 */
namespace Pelmora.Activities.Learning.Letters;

public delegate void LettersObjectCompleteDelegate(LettersObject letter);

// As a large letter: its guide, how much of it is covered, and the fall of its card.
public sealed partial class LettersObject
{
    private const float FadedAlpha = 0.5f;
    private const float FallSeconds = 1.5f;

    private FillGrid? _grid;
    private bool _animating;
    private int _currentAnimatePath;
    private KivTween.Set? _animateFadeCard;
    private KivTween.Set? _animateRevealCard;

    public float FillCompletionPercent { get; set; } = 0.8f;
    public bool IsDrawing { get; set; }
    public bool IsFillComplete { get; private set; }
    public LettersDrawLayers? DrawLayers { get; set; }

    /// <summary>Of its shape in the world, when it was last measured.</summary>
    public float Width { get; private set; }

    public event LettersObjectCompleteDelegate? OnComplete;

    /// <summary>Gets ready to be sprayed where it stands now.</summary>
    public void Setup(Texture paint, BezierPathDisplayStyle style)
    {
        IsDrawing = IsFillComplete = false;
        HitArea.Enabled = true;
        Card.Picture = LetterCard;
        DrawLayers?.SetDrawTexure(LetterImage, paint);
        CalulateHitAreas();
        foreach (var path in StepPaths)
        {
            path.Style = style;
            // Removed before it is added, so that a second Setup does not subscribe twice. Each
            // finished stroke would then start two others.
            path.OnComplete -= OnAnimatePathComplete;
            path.OnComplete += OnAnimatePathComplete;
        }

        AnimatePaths();
    }

    /// <summary>A finger is at this place of the world, whether it paints there or not.</summary>
    public void MarkAreaComplete(Vector2 point)
    {
        // There is no grid before Setup. Once the letter is complete further marks are ignored, so
        // OnComplete is raised only once for each Setup.
        if (IsFillComplete || _grid == null)
            return;
        _grid.Mark(point);
        if (!_grid.CheckForCompletion(FillCompletionPercent))
            return;
        IsFillComplete = true;
        Log.Message("Fill complete");
        StopAnimatePaths();
        HitArea.Enabled = false;
        OnComplete?.Invoke(this);
    }

    public void SetTexture(Texture paint) => DrawLayers?.SetTexture(paint);

    public void Fade(bool fadeIn, bool atOnce = false)
    {
        // An earlier fade must end first, or both would pull at the transparency of the card.
        _animateFadeCard?.Kill();
        var alpha = fadeIn ? 1 : FadedAlpha;
        if (atOnce)
        {
            Card.SetAlpha(alpha);
            return;
        }

        _animateFadeCard = Tween.CreateSet("AnimateFade");
        _animateFadeCard.AddTrack(0).AddSpriteFadeTo(Card, alpha, 0.35f, EaseType.Linear);
        _animateFadeCard.Play();
    }

    /// <summary>The card falls off the wall and leaves the sprayed letter.</summary>
    public void RevealLetter()
    {
        _animateRevealCard?.Kill();
        DrawLayers?.GiveOutsideTo(Card, LetterCard);
        var card = Card.Node;
        // Freed from the letter, the card can fall while the letter stays. Its local position is
        // read only after this, so the fall starts from the right place.
        card.SetParent(null);
        var degrees = Chance.Range(20, 60) * (MathUtils.RandomChance(50) ? -1 : 1);
        var fall = _animateRevealCard = Tween.CreateSet("AnimateRevealCard", () => card.IsSwitchedOn = false);
        fall.AddTrack(0).AddLocalMoveTo(card, card.LocalPosition - new Vector3(0, 1000, 0), FallSeconds, EaseType.EaseInQuad);
        fall.AddTrack(1).AddRotateTo(card, new(0, 0, degrees), FallSeconds, EaseType.EaseInQuad);
        // The share runs from 0 to 1, so the edge fades from 1 to 0.4; halfway it is at 0.7.
        fall.AddTrack(2).AddStepFunction(share => DrawLayers?.FadeEdge(1 - 0.6f * share), 1, EaseType.EaseInQuad);
        fall.Play();
    }

    private void CalulateHitAreas()
    {
        var bounds = HitArea.Bounds;
        // Room for one is enough, since the grid only asks whether a part touches a collider at
        // all.
        var found = new Collider[1];
        Width = bounds.Size.X;
        _grid = new(new(bounds.Min.X, bounds.Min.Y, Width, bounds.Size.Y),
            part => FlatWorld.Current.OverlapBox(part.Center, part.Size, found) > 0);
    }

    private void AnimatePaths()
    {
        if (_animating)
            return;
        TogglePaths(true);
        (_animating, _currentAnimatePath) = (true, -1);
        AnimateNextPath();
    }

    private void AnimateNextPath()
    {
        // A cleared flag ends the loop. The count is checked because the remainder below would
        // divide by zero; starting from -1, three strokes run 0, 1, 2, 0.
        if (!_animating || StepPaths.Count == 0)
            return;
        _currentAnimatePath = (_currentAnimatePath + 1) % StepPaths.Count;
        StepPaths[_currentAnimatePath].AnimatePath();
    }

    private void OnAnimatePathComplete(BezierPathDisplay path) => AnimateNextPath();

    private void StopAnimatePaths()
    {
        // Cleared before the paths are stopped, so that a path reporting its end now cannot start
        // the next one.
        _animating = false;
        foreach (var path in StepPaths)
            path.StopAnimatePath();
    }

    private void TogglePaths(bool isShown)
    {
        foreach (var path in StepPaths)
            path.Node.IsSwitchedOn = isShown;
    }
}
