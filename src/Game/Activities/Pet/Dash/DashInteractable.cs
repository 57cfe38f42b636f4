using Pelmora.Engine.Audio;

namespace Pelmora.Activities.Pet.Dash;

/// <summary>Something in the street that the runner can touch.</summary>
public abstract class DashInteractable : Component
{
    /// <summary>The runner has run into it.</summary>
    /// <param name="normal">stands on the side that was hit</param>
    public virtual void Collide(Vector3 normal) { }

    /// <summary>The runner is inside it. True when that has collected it.</summary>
    public virtual bool Collect() => false;

    protected static bool IsFromTheLeft(Vector3 normal) => normal.X < -0.9f;

    protected static void PlayOneOf(IReadOnlyList<Sound> clips)
    {
        if (clips.Count > 0)
            Managers.SoundManager.PlaySoundClip(Chance.Pick(clips));
    }
}
