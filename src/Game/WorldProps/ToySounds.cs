namespace Pelmora.WorldProps;

/// <summary>Toys are heard from where they stand, and so not at all from another screenful.</summary>
public static class ToySounds
{
    public static void PlayHere(this Component toy, SoundId sound)
    {
        if (!sound.IsNone)
            Managers.SoundManager.PlaySound(sound, position: toy.Node.Position);
    }
}
