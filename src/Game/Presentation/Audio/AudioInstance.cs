namespace Pelmora.Presentation.Audio;

/// <summary>One playing of a sound.</summary>
public sealed class AudioInstance(SoundId sound, string id, int sourceIndex, Action? end, bool priority, bool isMusic) : IOwned
{
    /// <summary>None for a clip that is played without an item.</summary>
    public SoundId SoundType => sound;
    public string InstanceId => id;
    public int SourceIndex => sourceIndex;

    /// <summary>How often the clip has come to its end.</summary>
    public int PlayCount { get; internal set; }
    public Action? EndAction => end;

    /// <summary>While it plays, no sound without priority begins.</summary>
    public bool Priority => priority;

    internal bool IsMusic => isMusic;

    /// <summary>It cannot be heard, and takes as long as if it could.</summary>
    internal bool IsSilent { get; set; }
    internal bool HasBegun { get; set; }
    internal bool HasEnded { get; set; }
    internal Ownership? Ownership { get; set; }

    void IOwned.End() => Managers.SoundManager.StopSound(id);
}
