using Pelmora.Engine.Audio;

namespace Pelmora.Presentation.Audio;

/// <summary>
/// Loops and long sounds that stop with the <see cref="Component.Ownership"/> of whoever plays them. Each gives the id of its
/// playing, as <see cref="SoundManager"/> does.
/// </summary>
public static class OwnedSounds
{
    extension(Component owner)
    {
        public string PlayOwnSound(SoundId sound) =>
            Managers.SoundManager.EndWith(owner.Ownership, Managers.SoundManager.PlaySound(sound, position: owner.Node.Position));

        /// <summary>Says a line that is only polite: it is left out while something is being said.</summary>
        public void Greet(SoundId greeting)
        {
            if (!Managers.SoundManager.IsSpeaking)
                owner.PlayOwnSound(greeting);
        }

        public string PlayOwnSound(Sound clip, bool loop = false) =>
            Managers.SoundManager.EndWith(owner.Ownership, Managers.SoundManager.PlaySoundClip(clip, loop: loop));

        /// <param name="isPolite">a line like those of <see cref="Greet"/></param>
        public FrameTask DelayPlaySound(float seconds, SoundId sound, bool isPolite = false)
        {
            return owner.Run(Wait());

            IEnumerator<Step> Wait()
            {
                yield return Step.Seconds(seconds);
                if (isPolite)
                    owner.Greet(sound);
                else
                    Managers.SoundManager.PlaySound(sound);
            }
        }

        /// <summary>Says a line once the child's fingers have done nothing for this long.</summary>
        public FrameTask SayAfterRest(float seconds, SoundId line)
        {
            return owner.Run(Wait());

            IEnumerator<Step> Wait()
            {
                var start = App.Current.Clock.Seconds;
                yield return Step.Until(() => Rest.Current.Seconds(start) >= seconds);
                Managers.SoundManager.PlaySound(line);
            }
        }
    }
}
