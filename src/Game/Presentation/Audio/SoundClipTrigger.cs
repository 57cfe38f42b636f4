using Pelmora.Engine.Audio;

namespace Pelmora.Presentation.Audio;

/// <summary>Plays a clip when its node is switched on, or when it is asked to, and stops it when the node goes.</summary>
public sealed class SoundClipTrigger : Component
{
    private string _soundId = "";

    /// <summary>Without one nothing is heard.</summary>
    public Sound? SoundClip { get; set; }
    public bool AutoPlay { get; set; } = true;
    public bool Loop { get; set; }
    public float Volume { get; set; } = 1;

    public void PlaySound()
    {
        if (SoundClip == null)
            return;
        // Only the latest playing can be stopped, and an earlier loop would go on for ever.
        if (Loop)
            StopSound();
        _soundId = Managers.SoundManager.PlaySoundClip(SoundClip, Volume, Loop);
    }

    public void StopSound() => Managers.SoundManager.StopSound(_soundId);

    protected override void OnEnabled()
    {
        if (AutoPlay)
            PlaySound();
    }

    protected override void OnDestroyed() => StopSound();
}
