/*
 * Takes the player to a named location on a tap, after a spoken invitation; Remind only draws
 * attention to it, with a sound and some hops.
 */
namespace Pelmora.World.Meadow;

/// <summary>Leads to another location when it is tapped.</summary>
public sealed class Entrance : Touchable
{
    [NamesLocation] public required string Location { get; set; }

    /// <summary>Says where it leads.</summary>
    public SoundId Invitation { get; set; }

    /// <summary>Says what to touch.</summary>
    public SoundId Reminder { get; set; }

    /// <summary>Asks to be touched.</summary>
    public void Remind()
    {
        Managers.SoundManager.PlaySound(Reminder);
        var hops = Tween.CreateSet("Remind");
        var track = hops.AddTrack(0);
        // Up and down take a quarter of a second each, and the end at scale 1 lets the next hop
        // join on without a jump.
        track.AddScaleTo(BounceObj, 1.08f, 0.25f, EaseType.EaseOutQuad);
        track.AddScaleTo(BounceObj, 1, 0.25f, EaseType.EaseInQuad);
        track.Loop(5);
        hops.Play();
    }

    public override void Activate(Vector2 position, Vector3 hitPoint, ActivateType type)
    {
        base.Activate(position, hitPoint, type);
        // Until the manager is ready, a tap neither speaks nor travels.
        if (Managers.LocationManager is not { IsReady: true } locations)
            return;
        Managers.SoundManager.PlaySound(Invitation);
        locations.GoTo(Location);
    }
}
