/*
 * Throws up sand when a pet lands and again at each OnEvent3 of its animation. OnConstrainObject
 * subscribes a listener for the pet, and ReleaseConstraint takes it off again, with _diggers
 * remembering the pair in between.
 */
namespace Pelmora.WorldProps.Seats;

/// <summary>A seat in the sand, which flies whenever a pet digs in.</summary>
public sealed class SandboxSeat : Seat
{
    private const float LandingScale = 1.2f;

    /// <summary>
    /// Keeps the very delegate that was added, because a lambda written anew at release would not
    /// equal it and the listener would stay on.
    /// </summary>
    private readonly Dictionary<IConstrainable, (AnimationEventHandler Relay, Action Listener)> _diggers = [];

    /// <summary>Has to remove itself.</summary>
    public required Template EffectPrefab { get; set; }

    public override void ReleaseConstraint(IConstrainable constrainable)
    {
        // A pet without an AnimationEventHandler has no entry, and is simply released.
        if (_diggers.Remove(constrainable, out var digger))
            digger.Relay.OnEvent3.Remove(digger.Listener);
        base.ReleaseConstraint(constrainable);
    }

    protected override void OnConstrainObject(IConstrainable constrainable)
    {
        if (constrainable.SceneObject.FindInChildren<AnimationEventHandler>() is { } relay)
        {
            _diggers[constrainable] = (relay, () => OnDig(constrainable));
            relay.OnEvent3.Add(_diggers[constrainable].Listener);
        }

        base.OnConstrainObject(constrainable);
        ThrowUpSand(constrainable).LocalScale *= LandingScale;
    }

    private void OnDig(IConstrainable constrainable)
    {
        this.PlayHere("Neighborhood_Sandbox");
        ThrowUpSand(constrainable);
    }

    private Node ThrowUpSand(IConstrainable constrainable) => EffectPrefab.Spawn(constrainable.SceneObject, Vector3.Zero);
}
