using Pelmora.Engine.Audio;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Running;

namespace Pelmora.Testing;

/// <summary>Hears when two lines are spoken at once, of which a child understands neither.</summary>
public sealed class SpokenLines
{
    private const int UnnoticedSteps = 30;

    private static readonly HashSet<string> Recordings =
    [
        .. Directory.EnumerateFiles(Path.Combine(GameFolders.FindBuilt("content")!, "../../content/speech"), "*.opus", SearchOption.AllDirectories)
            .Select(file => Path.GetFileNameWithoutExtension(file)),
    ];

    private readonly List<SoundSource> _sources = Managers.SoundManager.Node.FindAll<SoundSource>();
    private readonly Dictionary<(string, string), int> _together = [];

    /// <summary>Listens from now on. The game must have come up.</summary>
    public SpokenLines() => App.Current.During(Stage.EndOfFrame, Listen);

    /// <summary>Such as "Hello + Goodbye".</summary>
    public IEnumerable<string> AtOnce => _together.Where(pair => pair.Value > UnnoticedSteps).Select(pair => $"{pair.Key.Item1} + {pair.Key.Item2}");

    private void Listen()
    {
        var first = "";
        foreach (var source in _sources)
        {
            // What has a place in the world is chatter.
            if (source is not { IsPlaying: true, IsMuted: false, Volume: > 0, SpatialBlend: 0, Sound: { } sound } || !Recordings.Contains(sound.Name))
                continue;
            if (first.Length == 0)
                first = sound.Name;
            else
                _together[(first, sound.Name)] = _together.GetValueOrDefault((first, sound.Name)) + 1;
        }
    }
}
