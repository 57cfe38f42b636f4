using Pelmora.Activities.Arcade.RainbowRush.Track;

namespace Pelmora.Activities.Arcade.RainbowRush.Sets;

/// <summary>A stretch of track that is always laid in the same way, with what is said and shown on it.</summary>
public abstract class RainbowRushSectionSet
{
    private const float MusicFadeSeconds = 0.25f;

    public RainbowRushSectionSetID ID { get; set; }

    /// <summary>Goes on after a section, or begins a new track. Gives the first section that it has made.</summary>
    public RainbowRushBaseSlideSection Build(
        RainbowRushBaseSlideSection? currentSection, Node parent, RainbowRushSlideDecorator decorator,
        RainbowRushSimpleColorName color, Camera camera)
    {
        var layer = new TrackLayer(currentSection, parent, decorator, color);
        Lay(layer);
        return layer.First!;
    }

    protected abstract void Lay(TrackLayer track);

    /// <summary>This has been told today.</summary>
    protected static void MarkDay(string key)
    {
        SaveUtil.Times.DataSet.SetTime(key, Managers.TimeManager.UtcNow.Ticks, -1);
        Managers.SaveManager.StartSavePlayerRecordCoroutine(SaveRecordType.Times, force: true);
    }

    protected static void Say(SoundId line)
    {
        Managers.MusicManager.SetMusicVolume(1.3f, MusicFadeSeconds);
        Managers.SoundManager.PlaySound(line);
    }

    protected static void EndHint()
    {
        Managers.MusicManager.SetMusicVolume(2, MusicFadeSeconds);
        Managers.OnboardingManager.Stop();
    }
}
