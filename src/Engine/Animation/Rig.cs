using System.Numerics;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Animation;

/// <summary>Something that clips place, turn and stretch, compared with how it stands at rest.</summary>
internal interface IJoint
{
    /// <param name="turn">in degrees</param>
    void Pose(Vector3 offset, Vector3 turn, Vector3 scale);
}

/// <summary>A component with joints and settings of its own, which clips find by name before they look among the nodes.</summary>
internal interface IJointed
{
    IJoint? FindJoint(string name);
    RigSetting? FindSetting(string name, string property, IReadOnlyList<string> words);
}

/// <summary>A number besides the place of things: how it is set, and what it is at rest.</summary>
/// <param name="IsStep">Whether there is nothing between two of its values.</param>
internal sealed record RigSetting(Action<float> Set, float Rest, bool IsStep = false);

/// <summary>
/// Everything below a node that some clips can change, as one list of numbers. Names that are not there are left out.
/// </summary>
internal sealed class Rig
{
    private static readonly string[] JointProperties = ["x", "y", "z", "nod", "turn", "tilt", "wide", "tall", "deep"];

    private readonly Node _root;
    private readonly IJointed? _jointed;
    private readonly Dictionary<ClipChannel, int> _channels = [];
    private readonly Dictionary<Clip, int[]> _maps = [];
    private readonly Dictionary<string, int> _jointNumbers = [];
    private readonly List<(IJoint Joint, int[] Channels)> _joints = [];
    private readonly List<(RigSetting Setting, int Channel)> _settings = [];
    private readonly List<float> _rest = [];
    private readonly List<bool> _isStep = [];
    private float[] _last = [];

    public Rig(Node root, IEnumerable<Clip> clips)
    {
        _root = root;
        _jointed = root.Find<IJointed>();
        foreach (var clip in clips)
            _maps.TryAdd(clip, [.. clip.Channels.Select(channel => Find(channel, clip.Words))]);
        _last = [.. _rest];
    }

    public int Count => _rest.Count;
    public float RestOf(int channel) => _rest[channel];
    public bool IsStep(int channel) => _isStep[channel];

    /// <summary>For each channel of a clip its place among the numbers, or -1.</summary>
    public int[] MapOf(Clip clip) => _maps[clip];

    /// <param name="holdsAll">
    /// True sets all joints anew each time, for those who bend them further afterwards. False sets only those whose numbers have
    /// changed, as is always so with settings.
    /// </param>
    public void Apply(ReadOnlySpan<float> numbers, bool holdsAll = true)
    {
        for (var i = 0; i < _joints.Count; i++)
        {
            var (joint, at) = _joints[i];
            if (!HasChanged(at, numbers) && !holdsAll)
                continue;
            joint.Pose(
                new(numbers[at[0]], numbers[at[1]], numbers[at[2]]),
                new(numbers[at[3]], numbers[at[4]], numbers[at[5]]),
                new(numbers[at[6]], numbers[at[7]], numbers[at[8]]));
        }

        for (var i = 0; i < _settings.Count; i++)
        {
            var (setting, channel) = _settings[i];
            // Others may change the setting too, as long as the clips leave it alone.
            if (numbers[channel] == _last[channel])
                continue;
            _last[channel] = numbers[channel];
            setting.Set(numbers[channel]);
        }
    }

    /// <summary>Puts everything back as it was before the clips.</summary>
    public void Release() => Apply(_rest.ToArray());

    private bool HasChanged(int[] channels, ReadOnlySpan<float> numbers)
    {
        var hasChanged = false;
        foreach (var channel in channels)
        {
            hasChanged |= numbers[channel] != _last[channel];
            _last[channel] = numbers[channel];
        }

        return hasChanged;
    }

    private int Find(ClipChannel channel, IReadOnlyList<string> words)
    {
        if (_channels.TryGetValue(channel, out var known))
            return known;
        var property = Array.IndexOf(JointProperties, channel.Property);
        var number = property >= 0
            ? FindJoint(channel.Target) is >= 0 and var joint ? _joints[joint].Channels[property] : -1
            : FindSetting(channel, words);
        return _channels[channel] = number;
    }

    private int FindJoint(string name)
    {
        if (_jointNumbers.TryGetValue(name, out var known))
            return known;
        var joint = _jointed?.FindJoint(name) ?? (FindNode(name) is { } node ? new NodeJoint(node) : null);
        if (joint == null)
            return _jointNumbers[name] = -1;
        var channels = new int[JointProperties.Length];
        for (var i = 0; i < channels.Length; i++)
            channels[i] = Add(i < 6 ? 0 : 1, false);
        _joints.Add((joint, channels));
        return _jointNumbers[name] = _joints.Count - 1;
    }

    private int FindSetting(ClipChannel channel, IReadOnlyList<string> words)
    {
        var setting = _jointed?.FindSetting(channel.Target, channel.Property, words)
            ?? (FindNode(channel.Target) is { } node ? NodeSetting.Find(node, channel.Property) : null);
        if (setting == null)
            return -1;
        _settings.Add((setting, Add(setting.Rest, setting.IsStep)));
        return _settings[^1].Channel;
    }

    /// <summary>"." is the animated node itself.</summary>
    private Node? FindNode(string name) => name == "." ? _root : _root.FindNode(name);

    private int Add(float rest, bool isStep)
    {
        _rest.Add(rest);
        _isStep.Add(isStep);
        return _rest.Count - 1;
    }

    private sealed class NodeJoint(Node node) : IJoint
    {
        private readonly Vector3 _place = node.LocalPosition;
        private readonly Quaternion _turn = node.LocalRotation;
        private readonly Vector3 _scale = node.LocalScale;
        private readonly Vector2 _boxPlace = node.Box?.Place ?? default;

        public void Pose(Vector3 offset, Vector3 turn, Vector3 scale)
        {
            if (node.IsDestroyed)
                return;
            var place = _place + offset;
            node.Place(place, turn == Vector3.Zero ? _turn : _turn * Angles.Turn(turn), _scale * scale);
            // Anchors may have moved with the window since.
            if (node.Box != null)
                node.Box.Place = _boxPlace + new Vector2(offset.X, offset.Y);
        }
    }
}
