using Pelmora.Engine.Audio;

namespace Pelmora.Presentation.Audio;

/// <summary>The sources that all sounds share. The one that has been free the longest is taken next.</summary>
internal sealed class SourcePool
{
    private const int Size = 35;
    private const float MostlySpatial = 0.5f;

    private readonly List<SoundSource> _sources = new(Size);
    private readonly Queue<int> _free = new(Size);

    /// <summary>Nothing is heard of what has a place in the world, nor of what begins there meanwhile.</summary>
    public bool IsWorldMuted
    {
        get;
        set
        {
            field = value;
            _sources.ForEach(Mute);
        }
    }

    public SoundSource this[int index] => _sources[index];

    public void Fill(Node parent, Template? template)
    {
        while (_sources.Count < Size)
        {
            var node = template?.Spawn(parent) ?? new Node("Source", parent);
            _free.Enqueue(_sources.Count);
            _sources.Add(node.FindOrAdd<SoundSource>());
        }
    }

    /// <summary>Readies a free source for a clip; without one it gives -1.</summary>
    public int Take(Sound clip, float volume, bool loops, SpatializeInfo? place)
    {
        if (!_free.TryDequeue(out var index))
            return -1;

        var source = _sources[index];
        source.Stop();
        (source.Sound, source.Volume, source.Pitch, source.Loops) = (clip, volume, 1, loops);
        if (place is { Enabled: true })
        {
            source.Node.Position = place.Position;
            (source.SpatialBlend, source.RollOff, source.Doppler) = (place.SpatialBlend, place.RolloffMode, place.Doppler);
            (source.MinDistance, source.MaxDistance) = (place.MinDist, place.MaxDist);
        }
        else
        {
            source.Node.LocalPosition = Vector3.Zero;
            (source.SpatialBlend, source.RollOff, source.Doppler) = (0, RollOff.Custom, 1);
            (source.MinDistance, source.MaxDistance) = (0, 500);
        }

        Mute(source);
        return index;
    }

    public void GiveBack(int index) => _free.Enqueue(index);

    public int IndexOf(SoundSource source) => _sources.IndexOf(source);

    private void Mute(SoundSource source) => source.IsMuted = IsWorldMuted && source.SpatialBlend > MostlySpatial
        && source.Sound is { } clip && !SoundManager.IsMusic(clip.Name);
}
