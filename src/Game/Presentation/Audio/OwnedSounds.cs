using Pelmora.Engine.Audio;

namespace Pelmora.Presentation.Audio;

/// <summary>
/// Loops and long sounds that stop with the <see cref="Component.Ownership"/> of whoever plays them. Each gives the id of its playing,
/// as <see cref="SoundManager"/> does.
/// </summary>
public static class OwnedSounds
{
    extension(Component owner)
    {
        public string PlayOwnSound(SoundId sound) =>
            Managers.SoundManager.EndWith(owner.Ownership, Managers.SoundManager.PlaySound(sound, position: owner.Node.Position));

        public string PlayOwnSound(Sound clip, bool loop = false) =>
            Managers.SoundManager.EndWith(owner.Ownership, Managers.SoundManager.PlaySoundClip(clip, loop: loop));
    }
}
