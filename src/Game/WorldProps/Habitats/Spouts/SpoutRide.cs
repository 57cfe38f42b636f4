/*
 * Builds the tweens that carry one rider at a time between a spout's foot, its top and a landing
 * place. Each public move goes through Begin, which stops the set before it, restores that rider's
 * scale and keeps the new set and rider in the two fields. Lift leads into OnIdleTween, which
 * starts itself again after each bob until the jet is off or the rider no longer exists.
 */
namespace Pelmora.WorldProps.Habitats.Spouts;

/// <summary>How a jet of water or air moves what it carries. Each move takes over from the one before.</summary>
public sealed class SpoutRide(Component spout)
{
    private const EaseType Soft = EaseType.EaseInOutQuad;

    private KivTween.Set? _objTween;
    private EnvObject? _moved;

    public void HopOn(EnvObject rider, Node foot, Action then)
    {
        var hop = Begin(rider, "anim", then);
        var squash = hop.AddTrack(0);
        squash.AddSquash(rider, 0.75f, 0.2f);
        squash.AddSquash(rider, 1.25f, 0.2f);
        squash.AddSquash(rider, 1, 0.5f);
        AddHop(hop, rider, foot.Position, 0.2f, Soft);
        hop.AddTrack(3).AddRotateQuaternionTo(rider.MoveTarget, foot.Rotation, 0.8f, Soft);
        hop.Play();
    }

    /// <summary>Up to the top, where it bobs for as long as the jet runs.</summary>
    public void Lift(EnvObject rider, Node top, Func<bool> isOn)
    {
        var lift = Begin(rider, "turnOn", () => OnIdleTween(rider, isOn));
        lift.AddTrack(0).AddMoveTo(rider.MoveTarget, top.Position, 0.25f, EaseType.Linear);
        // The offsets add up to nothing, 1 - 1.2 + 0.3 - 0.1 = 0, so the rider overshoots and dips
        // but ends at the top after 1 second, when the bobbing begins.
        foreach (var (height, seconds) in ((float, float)[])[(1, 0.25f), (-1.2f, 0.35f), (0.3f, 0.25f), (-0.1f, 0.15f)])
            lift.AddTrack(1).AddMoveToModifier(rider.MoveTarget, new(0, height, 0), seconds, Soft);
        lift.Play();
    }

    public void Drop(EnvObject rider, Node foot, Action? then)
    {
        var drop = Begin(rider, "drop", then);
        drop.AddTrack(0).AddMoveTo(rider.MoveTarget, foot.Position, 0.25f, EaseType.EaseInQuad);
        drop.AddTrack(1).AddSquash(rider, 1.2f, 0.2f);
        drop.AddTrack(1).AddSquash(rider, 1, 0.1f);
        drop.Play();
    }

    public void HopOff(EnvObject rider, Vector3 target, string tag, Action? then)
    {
        Log.Message("Hop Off");
        var hop = Begin(rider, tag, then);
        AddHop(hop, rider, target, 0.15f, EaseType.EaseOutQuad);
        hop.Play();
    }

    /// <summary>Lets the rider be where it is, without the squash of that moment.</summary>
    public void Stop()
    {
        _objTween?.Kill();
        // A set killed halfway through a squash leaves its rider out of shape, so the scale is put
        // back here, unless the rider has been destroyed meanwhile.
        if (_moved.Exists())
            _moved.MoveTarget.LocalScale = _moved.RestScale;
        _moved = null;
    }

    private static void AddHop(KivTween.Set set, EnvObject rider, Vector3 target, float delaySeconds, EaseType up)
    {
        set.AddTrack(1).AddWait(delaySeconds);
        set.AddTrack(1).AddMoveTo(rider.MoveTarget, target, 0.6f, Soft);
        set.AddTrack(2).AddWait(0.2f);
        set.AddTrack(2).AddArc(rider.MoveTarget, 1.5f, 0.6f, up, EaseType.EaseInQuad);
    }

    private void OnIdleTween(EnvObject rider, Func<bool> isOn)
    {
        if (!isOn() || !rider.Exists())
            return;

        var chance = App.Current.Get<Chance>();
        var (height, seconds) = (chance.Range(0.1f, 0.3f), chance.Range(0.2f, 0.4f));
        var bob = Begin(rider, "idle", () => OnIdleTween(rider, isOn));
        // The arc goes up and down again, hence the doubling: a draw of 0.3 gives a bob of 0.6
        // seconds.
        bob.AddTrack(0).AddArc(rider.MoveTarget, height, 2 * seconds, Soft, Soft);
        bob.Play();
    }

    private KivTween.Set Begin(EnvObject rider, string tag, Action? then)
    {
        // This must come before the new rider is stored, because Stop reads _moved to restore the
        // one before and then clears it.
        Stop();
        _moved = rider;
        return _objTween = spout.Tween.CreateSet(tag, then);
    }
}
