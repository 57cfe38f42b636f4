using Pelmora.Engine.Animation;

namespace Pelmora.Presentation.Audio;

/// <summary>Plays a sound at one moment of a state's movement, in every loop.</summary>
public sealed class AudioTriggerTiming : StateBehaviour
{
    private string _soundInstance = "";
    private float _previousTime = -1;

    public SoundId Sound { get; set; }

    /// <summary>In seconds of the clip.</summary>
    public float Time { get; set; }

    protected override void OnStateUpdate(Animator animator, StateInfo state, int layer)
    {
        if (animator.CurrentClip() is not { } clip)
            return;
        var time = clip.Length * (state.NormalizedTime % 1);
        if (_previousTime < Time && Time <= time)
            PlayAgain(Sound, animator, ref _soundInstance);
        _previousTime = time;
    }

    /// <summary>Plays a sound where the animated thing stands, in place of the one that it has played before.</summary>
    internal static void PlayAgain(SoundId sound, Animator animator, ref string instance)
    {
        var sounds = Managers.SoundManager;
        sounds.StopSound(instance);
        instance = sounds.PlaySound(sound, position: animator.Node.Position);
    }
}
