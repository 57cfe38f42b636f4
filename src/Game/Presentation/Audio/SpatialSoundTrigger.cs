using Pelmora.Engine.Audio;

namespace Pelmora.Presentation.Audio;

/// <summary>Starts the source on its node, unless sounds are switched off.</summary>
public sealed class SpatialSoundTrigger : Component
{
    protected override void OnStart()
    {
        if (Find<SoundSource>() is not { } source)
            return;
        if (ManagerDirector.Inst != null && Managers.SoundManager.SFXOn)
            source.Play();
        else
            source.Stop();
    }
}
