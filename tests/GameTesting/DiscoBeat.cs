using Pelmora.Engine.Animation;
using Pelmora.Engine.Audio;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Testing;

/// <summary>Starts the music at an exact moment and keeps all skeletons of the scene in its time.</summary>
public sealed class DiscoBeat : Component
{
    /// <summary>Of the music; the dance is written for half a second.</summary>
    public float BeatSeconds { get; set; } = 0.5f;

    protected override void OnStart() => Node.Get<SoundSource>().PlayAt(App.Current.Get<Mixer>().Seconds + BeatSeconds);

    protected override void Update()
    {
        var beats = (float)(Node.Get<SoundSource>().Seconds / BeatSeconds);
        foreach (var skeleton in SceneTree.Current.FindAll<Skeleton>())
        {
            if (skeleton.Current() is { } entry)
                entry.TrackTime = beats / 2;
        }
    }
}
