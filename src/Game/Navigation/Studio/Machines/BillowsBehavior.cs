/*
 * Squeezes the billows to three quarters of their height and lets them rise again, while the rings
 * go down and up with them. Breathe builds one tween set for a breath of 3 seconds and is also its
 * end callback, so the motion repeats from OnStart on.
 */
namespace Pelmora.Navigation.Studio.Machines;

/// <summary>Bellows that breathe in and out.</summary>
public sealed class BillowsBehavior : Component
{
    private const float StrokeSeconds = 1.5f;
    private const float RingWay = 0.2f;

    public required IReadOnlyList<Node> Billows { get; set; }

    /// <summary>They ride on top.</summary>
    public IReadOnlyList<Node> Rings { get; set; } = [];

    protected override void OnStart() => Breathe();

    private void Breathe()
    {
        var set = Tween.CreateSet("billows", Breathe);
        foreach (var billow in Billows)
        {
            // A track for each node lets them all move at once instead of in turn.
            var track = set.AddTrack(set.TrackCount);
            track.AddScaleTo(billow, new Vector3(1, 0.75f, 1), StrokeSeconds, EaseType.EaseInOutQuad);
            track.AddScaleTo(billow, 1, StrokeSeconds, EaseType.EaseInOutQuad);
        }

        foreach (var ring in Rings)
        {
            var track = set.AddTrack(set.TrackCount);
            track.AddLocalMoveBy(ring, new(0, -RingWay, 0), StrokeSeconds, EaseType.EaseInOutQuad);
            track.AddLocalMoveBy(ring, new(0, RingWay, 0), StrokeSeconds, EaseType.EaseInOutQuad);
        }

        set.Play();
    }
}
