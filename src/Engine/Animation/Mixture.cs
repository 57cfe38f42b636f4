using System.Runtime.InteropServices;

namespace Pelmora.Engine.Animation;

/// <summary>The numbers of a rig as several clips want them, each clip with its weight.</summary>
internal sealed class Mixture(Rig rig)
{
    private readonly float[] _sums = new float[rig.Count];

    /// <summary>How much of each number the clips have decided.</summary>
    private readonly float[] _covers = new float[rig.Count];
    private readonly List<float> _clipValues = [];

    public void Clear()
    {
        Array.Clear(_sums);
        Array.Clear(_covers);
    }

    /// <param name="time">in seconds of the clip, within its length</param>
    public void Add(Clip clip, float time, float weight)
    {
        if (weight <= 0)
            return;
        var map = rig.MapOf(clip);
        CollectionsMarshal.SetCount(_clipValues, map.Length);
        var values = CollectionsMarshal.AsSpan(_clipValues);
        for (var i = 0; i < map.Length; i++)
            values[i] = map[i] < 0 ? 0 : rig.RestOf(map[i]);
        foreach (var track in clip.Tracks)
        {
            var value = track.At(time, clip.Length, clip.Loops);
            values[track.Channel] = track.IsAdded ? values[track.Channel] + value : value;
        }

        for (var i = 0; i < map.Length; i++)
        {
            if (map[i] >= 0)
                Add(map[i], values[i] * weight, weight);
        }
    }

    /// <summary>What another mixture holds, with a weight.</summary>
    public void Add(Mixture other, float weight)
    {
        for (var i = 0; i < _sums.Length && weight > 0; i++)
            Add(i, other._sums[i] * weight, other._covers[i] * weight);
    }

    /// <summary>Lays this over the numbers below; what no clip decides stays as it is.</summary>
    /// <param name="isAdded">adds only the difference to how things are at rest</param>
    public void LayOver(Span<float> numbers, float weight, bool isAdded)
    {
        for (var i = 0; i < _sums.Length; i++)
        {
            if (isAdded)
                numbers[i] += (_sums[i] - rig.RestOf(i) * _covers[i]) * weight;
            else
                numbers[i] = numbers[i] * (1 - _covers[i] * weight) + _sums[i] * weight;
        }
    }

    private void Add(int channel, float value, float cover)
    {
        if (!rig.IsStep(channel))
        {
            _sums[channel] += value;
            _covers[channel] += cover;
        }
        else if (cover >= 0.5f)
        {
            (_sums[channel], _covers[channel]) = (value / cover, 1);
        }
    }
}
