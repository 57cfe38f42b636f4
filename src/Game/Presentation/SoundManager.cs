using Pelmora.Engine.Audio;

namespace Pelmora.Presentation;

/// <summary>Plays sounds by their names.</summary>
public sealed class SoundManager : ManagerBase
{
    /// <summary>Gives a name for this playing of the sound, or an empty text when there is no such sound.</summary>
    public string PlaySound(SoundId sound, Action? end = null, Vector3 position = default, bool priority = false)
    {
        if (sound.IsNone || Assets.Current.Find<Sound>(sound.Name) is not { } found)
            return "";
        var source = new Node(sound.Name, Node) { Position = position }.Add<SoundSource>();
        source.Sound = found;
        source.Play();
        KivTween.Wait((float)found.Seconds, () =>
        {
            source.Node.Destroy();
            end?.Invoke();
        });
        return sound.Name;
    }

    public void StopAllSounds() => Node.DestroyChildren();
}
