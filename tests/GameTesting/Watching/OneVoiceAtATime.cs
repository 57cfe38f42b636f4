using Pelmora.Engine.Audio;

namespace Pelmora.Testing.Watching;

/// <summary>Of two lines that are spoken at once a child understands neither.</summary>
public sealed class OneVoiceAtATime : Rule
{
    private const int UnnoticedSteps = 30;

    private List<SoundSource>? _sources;
    private int _stepsTogether;

    public override int StepsBetweenLooks => 1;

    public override string? FindBreach()
    {
        // They come with the manager, and no more after that.
        if (_sources is not { Count: > 0 })
            _sources = Managers.GetManager<SoundManager>()?.Node.FindAll<SoundSource>() ?? [];
        Sound? first = null;
        Sound? second = null;
        for (var i = 0; i < _sources.Count; i++)
        {
            // What has a place in the world is chatter.
            if (_sources[i] is { IsPlaying: true, IsMuted: false, Volume: > 0, SpatialBlend: 0, Sound: { IsSpeech: true } line })
                (first, second) = (line, first);
        }

        _stepsTogether = second != null ? _stepsTogether + 1 : 0;
        return _stepsTogether == UnnoticedSteps + 1 ? $"{first!.Name} + {second!.Name}" : null;
    }
}
