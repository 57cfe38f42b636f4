/*
 * Animate switches the node on, scales it on one track from nothing through the bounces and back
 * to nothing, and switches it off when the set ends.
 */
namespace Pelmora.Activities.Arcade.Pizza;

/// <summary>Pops up, bounces beside what a spoken hint is about, and goes.</summary>
public sealed class CosmicPizzaArrow : Component
{
    /// <summary>
    /// Eight steps of 0.5 seconds, which with 0.2 to appear and 0.2 to go make 4.4.
    /// </summary>
    private static readonly float[] Bounces = [0.8f, 1.2f, 0.8f, 1.2f, 0.8f, 1, 0.8f, 1];

    public void Animate()
    {
        Node.IsSwitchedOn = true;
        Node.LocalScale = Vector3.Zero;
        var set = Tween.CreateSet("arrow_bounce", () => Node.IsSwitchedOn = false);
        var track = set.AddTrack(0);
        track.AddScaleTo(Node, 1, 0.2f, EaseType.EaseOutCubic);
        foreach (var scale in Bounces)
            track.AddScaleTo(Node, scale, 0.5f, EaseType.EaseInOutCubic);
        track.AddScaleTo(Node, 0, 0.2f, EaseType.EaseInOutCubic);
        set.Play();
    }
}
