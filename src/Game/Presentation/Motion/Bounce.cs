/*
 * Moves the node up by Strength and back down in a routine without end, which OnStart runs when
 * BounceOnStart is set and other code can run with a delay of its own.
 */
namespace Pelmora.Presentation.Motion;

/// <summary>Goes up and down for ever.</summary>
public sealed class Bounce : Component
{
    /// <summary>How high, in units of the world.</summary>
    public float Strength { get; set; }
    public bool BounceOnStart { get; set; }

    // Both go from 0 to 1 within a second.
    public Curve UpCurve { get; set; } = Curve.EaseInOut;
    public Curve DownCurve { get; set; } = Curve.EaseInOut;

    public IEnumerator<Step> BounceRoutine(float delay)
    {
        if (delay > 0)
            yield return Step.Seconds(delay);
        while (true)
        {
            yield return Step.Through(Move(Strength, UpCurve));
            yield return Step.Seconds(0.25f);
            yield return Step.Through(Move(-Strength, DownCurve));
        }
    }

    protected override void OnStart()
    {
        if (BounceOnStart)
            Run(BounceRoutine(0));
    }

    private IEnumerator<Step> Move(float height, Curve curve)
    {
        // Both ends are taken from where the node stands now, so a move made during a pause shifts
        // the whole bounce.
        var (from, to) = (Node.Position, Node.Position + new Vector3(0, height, 0));
        for (var seconds = 0f; seconds < 1; seconds += Clock.DeltaSeconds)
        {
            Node.Position = Vector3.Lerp(from, to, Math.Clamp(curve.At(seconds), 0, 1));
            yield return Step.NextFrame;
        }

        // The loop stops before the curve is read at 1, so this lands the node exactly and keeps
        // errors from adding up.
        Node.Position = to;
    }
}
