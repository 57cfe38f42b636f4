namespace Pelmora.World.Meadow;

/// <summary>A touchable thing with a voice of its own: all its sounds are higher or lower than those of others.</summary>
public class Tuned : Touchable
{
    /// <summary>2 is an octave higher.</summary>
    public float Pitch { get; set; } = 1;

    public override void PlayActivateSound() => Play(ActivateSound);

    protected void Play(SoundId sound)
    {
        if (Managers.SoundManager.GetSource(Managers.SoundManager.PlaySound(sound, position: Node.Position)) is { } source)
            source.Pitch = Pitch;
    }
}
