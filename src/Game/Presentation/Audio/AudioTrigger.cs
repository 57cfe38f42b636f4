using Pelmora.Engine.Animation;

namespace Pelmora.Presentation.Audio;

/// <summary>Plays a sound for as long as an animation is in a state.</summary>
public sealed class AudioTrigger : StateBehaviour
{
    private string _soundInstance = "";
    private int _refCount;

    public SoundId Sound { get; set; }

    protected override void OnStateEnter(Animator animator, StateInfo state, int layer)
    {
        // Several layers may be in the state at once.
        if (_refCount++ == 0)
            AudioTriggerTiming.PlayAgain(Sound, animator, ref _soundInstance);
    }

    protected override void OnStateExit(Animator animator, StateInfo state, int layer)
    {
        if (_refCount-- == 1)
            Managers.SoundManager.StopSound(_soundInstance);
    }
}
