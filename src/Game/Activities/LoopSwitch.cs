namespace Pelmora.Activities;

/// <summary>A sound that goes round while something is done, and ends with its owner at the latest.</summary>
public sealed class LoopSwitch(Component owner, SoundId sound)
{
    /// <summary>That of the playing; none while it is off.</summary>
    public string? Id { get; private set; }

    /// <summary>May be called in every frame.</summary>
    public void Toggle(bool isOn)
    {
        if (isOn)
        {
            Id ??= owner.PlayOwnSound(sound);
        }
        else if (Id != null)
        {
            Id = null;
            Managers.SoundManager.StopSounds(sound);
        }
    }
}
