using Pelmora.Engine.Audio;
using Pelmora.Engine.Files;

namespace Pelmora.Presentation.Audio;

/// <summary>How a sound picks its clip.</summary>
public enum ClipSelectionType
{
    PlayFirst,
    PlayRandom,
    PlayInSequence,

    /// <summary>The first clip once, then any of them over and over.</summary>
    FirstThenLoop,
}

/// <summary>A sound as the game knows it: its clips, and how they are played.</summary>
public sealed class AudioItem : IAsset<AudioItem>
{
    private readonly Stored _stored;
    private Sound[]? _clips;

    private AudioItem(string name, Stored stored) => (Name, _stored) = (name, stored);

    public static string Kind => "audio item";

    /// <summary>The asset's name. The game may call the sound by another, see <see cref="SoundId"/>.</summary>
    public string Name { get; }

    /// <summary>They are looked up when the first of them is to be heard.</summary>
    public IReadOnlyList<Sound> Clips => _clips ??=
        [.. _stored.Clips.Select(clip => Assets.Current.FindOrPlaceholder<Sound>(clip, $"audio item '{Name}'")).OfType<Sound>()];

    public float Volume => _stored.Volume;
    public ClipSelectionType ClipType => _stored.ClipType;
    public bool Loop => _stored.Loop;

    /// <summary>Asked for again while it still plays, it just goes on. For sounds that last as long as a movement does.</summary>
    public bool Alone => _stored.Alone;
    public SpatializeInfo SpatialData => _stored.SpatialData;

    /// <summary>The bundle that it was loaded with.</summary>
    public string Bundle { get; private init; } = "";
    public SoundId SoundId { get; private init; }

    /// <summary>How often it was asked for since it was loaded.</summary>
    public int PlayCount { get; internal set; }

    public static AudioItem Read(AssetFile file) => new(file.Name, RecordJson.Read<Stored>(file.Bytes));

    /// <summary>One asset may be loaded under several names, and each is a sound of its own.</summary>
    internal AudioItem LoadedAs(SoundId sound, string bundle) => new(Name, _stored) { SoundId = sound, Bundle = bundle };

    private sealed class Stored
    {
        public string[] Clips = [];
        public float Volume = 1;
        public ClipSelectionType ClipType = ClipSelectionType.PlayFirst;
        public bool Loop = false;
        public bool Alone = false;
        public SpatializeInfo SpatialData = new();
    }
}

/// <summary>How a sound is heard from its place in the world.</summary>
public sealed class SpatializeInfo
{
    public bool Enabled;

    /// <summary>0 is flat, 1 comes fully from its place.</summary>
    public float SpatialBlend;
    public float Doppler;
    public float MinDist;
    public float MaxDist = 500;
    public RollOff RolloffMode;
    public Vector3 Position;
}
