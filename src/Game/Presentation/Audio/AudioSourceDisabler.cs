using Pelmora.Engine.Audio;

namespace Pelmora.Presentation.Audio;

/// <summary>Keeps a source of the scene silent when sounds are switched off on this computer.</summary>
public sealed class AudioSourceDisabler : Component
{
    /// <summary>The one on the same node when none is named.</summary>
    public SoundSource? AudioSource { get; set; }

    protected override void OnCreated() =>
        (AudioSource ?? Find<SoundSource>())?.Enabled = !Managers.SaveManager.DeviceSave.SoundDisabled;
}
