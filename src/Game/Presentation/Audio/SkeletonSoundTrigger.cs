using Pelmora.Engine.Animation;
using Pelmora.Engine.Audio;

namespace Pelmora.Presentation.Audio;

/// <summary>Plays sounds when the movements of a flat figure come to events that they name.</summary>
public sealed class SkeletonSoundTrigger : Component
{
    public Skeleton? Animation { get; set; }
    public IReadOnlyList<SkeletonSoundTriggerSetting> EventTriggers { get; set; } = [];

    protected override void OnStart()
    {
        if (Animation != null)
            Listen(Animation.Happened, Play);
    }

    private void Play(string happened)
    {
        foreach (var trigger in EventTriggers)
        {
            if (trigger.Event != happened)
                continue;
            if (trigger.SoundFX is { } clip)
                Managers.SoundManager.PlaySoundClip(clip, trigger.Volume);
            Managers.SoundManager.PlaySound(trigger.SoundId);
            trigger.OnTriggered.Invoke();
        }
    }
}

/// <summary>What is heard, or done, at an event of a movement.</summary>
public sealed class SkeletonSoundTriggerSetting
{
    public string Event { get; set; } = "";
    public Sound? SoundFX { get; set; }
    public SoundId SoundId { get; set; }

    /// <summary>Of the clip; a sound of the game has its own.</summary>
    public float Volume { get; set; } = 1;
    public BoundEvent OnTriggered { get; } = new();
}
