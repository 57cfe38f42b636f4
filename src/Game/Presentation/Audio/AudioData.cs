namespace Pelmora.Presentation.Audio;

/// <summary>Lists which sounds are loaded together.</summary>
public sealed class AudioData : DataFile
{
    public List<AudioItemData> Bundles = [];

    private HashSet<string>? _names;

    /// <summary>Whether there is a sound of this name in any bundle, loaded or not.</summary>
    public bool Has(SoundId sound) =>
        (_names ??= [.. Bundles.SelectMany(bundle => bundle.Names)]).Contains(sound.Name);
}

/// <summary>The sounds of one bundle.</summary>
public sealed class AudioItemData : BaseData
{
    /// <summary>Sounds that are called as their assets.</summary>
    public List<string> Items = [];
    public List<AudioInformationData> ItemInfo = [];

    /// <summary>What the game calls its sounds.</summary>
    public IEnumerable<string> Names => Items.Concat(ItemInfo.Select(info => info.Id));
}

/// <summary>A sound that takes another one's name, as a song does in its season.</summary>
public sealed class AudioInformationData : BaseData
{
    public string AssetName = "";
}
