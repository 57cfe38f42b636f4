/*
 * Runs one card through timed routines, while the location decides what a tap means. Initialize
 * must come first: before it a tap reaches no location and TurnOver returns null. Turning,
 * wobbling and vanishing each run as a task of their own, and Active and IsFaceUp tell the
 * location what the card allows meanwhile.
 */
using Pelmora.Engine.Animation;

namespace Pelmora.Activities.Learning.Matching;

/// <summary>
/// A card on the blanket. It turns, wobbles and goes with a puff; a hidden stink bomb gives itself away now and then.
/// </summary>
public sealed class MatchingGameCard : Touchable
{
    private const float ShakeIntensity = 8;
    private const float WidestWobbleDegrees = 10;

    private MatchingLocation? _location;
    private FrameTask? _turnCoroutine;
    private FrameTask? _shakeCoroutine;

    public required Sprite Back { get; set; }
    public required Sprite Front { get; set; }
    public required Template MatchEffect { get; set; }
    public required Template StinkExplosionEffect { get; set; }
    public required Template StinkHintEffect { get; set; }
    public required PopIn PopIn { get; set; }
    public required Animator Animator { get; set; }
    public required Shake Shaker { get; set; }

    /// <summary>Eases its turning askew and straight again. Turning over is the animator's work.</summary>
    public Curve TurnCurve { get; set; } = Curve.Linear;

    /// <summary>That of its front.</summary>
    public new string Id { get; private set; } = "";
    public IReadOnlyList<string> Attributes { get; private set; } = [];
    public (int Column, int Row) Index { get; set; }

    /// <summary>It takes taps.</summary>
    public bool Active { get; set; }

    /// <summary>From the moment that it begins to turn up to the moment that it begins to turn back.</summary>
    public bool IsFaceUp { get; private set; }
    public bool IsBomb => Id == MatchingCardSpriteEntry.BombId;

    public void Initialize(MatchingLocation location, string id, Picture front, Picture back, IReadOnlyList<string> attributes)
    {
        (_location, Id, Attributes) = (location, id, attributes);
        (Back.Picture, Front.Picture) = (back, front);
        // A bomb starts hinting as soon as it is dealt, and goes on until the card is gone.
        if (IsBomb)
            Run(HintAtBomb());
    }

    public override void Touch(Vector2 position, Vector3 hitPoint)
    {
        if (!Active)
            return;
        _location?.OnTapCard(this);
        base.Touch(position, hitPoint);
    }

    /// <summary>None while it is turning already.</summary>
    public FrameTask? TurnOver(bool reveal) =>
        _location == null || _turnCoroutine is { Running: true } ? null : _turnCoroutine = Run(Turn(reveal));

    /// <param name="strength">from 0 to 1</param>
    public void ShakeCard(float strength)
    {
        // One wobble at a time: a new one replaces the one that still runs.
        _shakeCoroutine?.Stop();
        _shakeCoroutine = Run(Wobble(strength));
    }

    public IEnumerator<Step> RotateCard(float degrees, float seconds)
    {
        // This is no iterator, so the starting rotation is taken at the call and not at the first
        // step.
        var (from, to) = (Node.Rotation, Quaternion.CreateFromAxisAngle(Vector3.UnitZ, float.DegreesToRadians(degrees)));
        return Gradually.Over(seconds, share => Node.Rotation = Quaternion.Lerp(from, to, TurnCurve.At(share)));
    }

    public FrameTask RemoveCard()
    {
        // Set at once, so that no tap counts during the 0.4 seconds that vanishing takes.
        Active = false;
        return Run(Vanish());
    }

    private IEnumerator<Step> Turn(bool reveal)
    {
        // Changes before the half second of turning has passed, so others see the new side at
        // once.
        IsFaceUp = reveal;
        Managers.SoundManager.PlaySound(reveal ? "ColorMatch_card_flipping" : "ColorMatch_card_flip_back");
        Animator.SetTrigger("Turn");
        // Straightens a card that a wobble left askew. It runs beside the turn and needs half of
        // its time.
        if (reveal)
            Run(RotateCard(0, 0.25f));
        yield return Step.Seconds(0.5f);
        // Only turning back makes the card take taps again; revealing leaves Active as it was.
        if (!reveal)
            Active = true;
    }

    private IEnumerator<Step> HintAtBomb()
    {
        while (true)
        {
            // With the 5 seconds that a whiff stays, hints begin 9 to 35 seconds apart and do not
            // overlap.
            yield return Step.Seconds(Chance.Range(4, 30));
            var whiff = SpawnBefore(StinkHintEffect, Node, distance: 70);
            yield return Step.Seconds(5);
            whiff.Destroy();
        }
    }

    private IEnumerator<Step> Wobble(float strength)
    {
        Shaker.ShakeIntensity = strength * ShakeIntensity;
        Shaker.Play();
        PopIn.Pop();
        yield return Step.NextFrame;
        Animator.SetTrigger("Wobble");
        // A strength of 0.5 turns it by at most 5 degrees to either side, and it stays so until it
        // is revealed.
        yield return Step.Through(RotateCard(Chance.Range(-1f, 1f) * WidestWobbleDegrees * strength, 0.5f));
    }

    private IEnumerator<Step> Vanish()
    {
        yield return Step.Seconds(0.25f);
        // Hangs under the parent, since the card itself is destroyed 0.15 seconds later.
        SpawnBefore(IsBomb ? StinkExplosionEffect : MatchEffect, Node.Parent, distance: 5).Find<SimpleEffect>()?.Setup();
        PopIn.Pop();
        yield return Step.Seconds(0.15f);
        Node.Destroy();
    }

    private Node SpawnBefore(Template effect, Node? parent, float distance)
    {
        var node = effect.Spawn(parent);
        (node.Position, node.Rotation) = (Node.Position - Vector3.UnitZ * distance, Node.Rotation);
        return node;
    }
}
