/*
 * Answers the first hit on its left side with an effect, an optional animation, a push on the body
 * below it and a random sound.
 */
using Pelmora.Engine.Animation;
using Pelmora.Engine.Audio;

namespace Pelmora.Activities.Pet.Dash;

/// <summary>A piece of street furniture that the runner sends flying, once.</summary>
public sealed class DashDestructable : DashInteractable
{
    private bool _hasBeenHit;

    public float Force { get; set; } = 1500;
    public float Torque { get; set; } = 200;

    /// <summary>Fired on all animators below it; empty for none.</summary>
    [NamesParameter] public string AnimationTrigger { get; set; } = "";

    public required Node DestroyEffect { get; set; }
    public IReadOnlyList<Sound> SoundOptions { get; set; } = [];

    public override void Collide(Vector3 normal)
    {
        // A touch from another side returns before the flag is set, so it does not use up the one
        // hit.
        if (!IsFromTheLeft(normal) || _hasBeenHit)
            return;
        _hasBeenHit = true;
        DestroyEffect.IsSwitchedOn = true;
        if (AnimationTrigger.Length > 0)
            Node.FindAll<Animator>().ForEach(animator => animator.SetTrigger(AnimationTrigger));
        if (Node.FindInChildren<RigidBody>() is { } body)
        {
            body.AddTorque(new(0, Torque, 0));
            // With Force 1500 and both random values at 0.5 the push is (0.525, 0.25, -0.525) *
            // 1500 = (787.5, 375, -787.5).
            body.AddImpulse(new Vector3(0.5f + 0.05f * Chance.Value, 0.25f, -0.5f - 0.05f * Chance.Value) * Force);
        }

        PlayOneOf(SoundOptions);
    }
}
