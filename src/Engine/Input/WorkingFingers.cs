/*
 * Picks from the touches of a step one finger to lead and, separately, two that work together.
 * Follow runs once a step on the updated touches. Both choices build on the step before, through
 * Leading and _pair.
 */
using System.Numerics;

namespace Pelmora.Engine.Input;

/// <summary>Tells the fingers that do something from those that only rest on the screen.</summary>
internal sealed class WorkingFingers
{
    /// <summary>Two fingers that pinch come down one soon after the other.</summary>
    private const double SecondsToBeAlone = 1;

    private (int First, int Second)? _pair;

    public Touch? Leading { get; private set; }
    public (Vector2 First, Vector2 Second)? Pair { get; private set; }

    public void Follow(List<Touch> touches)
    {
        Leading = FindLeading(touches);
        Pair = FindPair(touches);
    }

    private Touch? FindLeading(List<Touch> touches)
    {
        Touch? last = null;
        Touch? next = null;
        foreach (var touch in touches)
        {
            // A finger number can come back with a new touch; one that has just begun is no longer
            // the old leader.
            if (touch.Finger == Leading?.Finger && touch.Phase != TouchPhase.Began)
                last = touch;
            else if (next == null && touch is { IsDown: true, Rests: false })
                next = touch with { Phase = TouchPhase.Began, Movement = default };
        }

        // A resting leader yields only to a finger that works; without one it keeps the lead.
        return last is { Rests: false } ? last : next ?? last;
    }

    private (Vector2 First, Vector2 Second)? FindPair(List<Touch> touches)
    {
        var last = _pair;
        Touch? first = null;
        foreach (var touch in touches)
        {
            // Once paired, both may lie still for any time; before that, a finger still for 1
            // second is passed over.
            var belongs = last is { } pair
                ? touch.Finger == pair.First || touch.Finger == pair.Second
                : touch.StillSeconds < SecondsToBeAlone;
            if (!touch.IsDown || !belongs)
                continue;
            if (first is { } other)
            {
                _pair = (other.Finger, touch.Finger);
                return (other.Position, touch.Position);
            }

            first = touch;
        }

        // When one of the two lifts, this step has no pair; the next may choose anew.
        _pair = null;
        return null;
    }
}
