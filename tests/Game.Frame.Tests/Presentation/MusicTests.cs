/*
 * Plays music through a real MusicManager and SoundManager in a headless game and checks what is
 * heard, how loud it is and when it ends. Begin builds a fresh game for each test and loads the
 * music before the test starts, so a test can ask for a track at once. Time passes only when a
 * test advances the game, which lets it look into the middle of a fade. SourceOf and BaseOf then
 * give the playing source and the volume from the sound's data to compare it with.
 */
using Pelmora.Engine.Audio;

namespace Pelmora.Tests.Presentation;

public sealed class MusicTests
{
    private HeadlessGame _game = null!;
    private MusicManager _music = null!;
    private SoundManager _sounds = null!;

    [SetUp]
    public void Begin()
    {
        _game = new();
        _game.Add<AssetBundleHelperManager>();
        _game.Add<DataHub>();
        _game.Add<TimeManager>();
        _sounds = _game.Add<SoundManager>();
        _music = _game.Add<MusicManager>();
        LoadMusic();
    }

    [TearDown]
    public void End() => _game.Dispose();

    [Test]
    public void OneTrackFadesIntoTheNext()
    {
        _music.PlayMusic(MusicId.Music_Lab, 1);
        _game.Advance(2);
        var lab = SourceOf("Music_Lab")!;
        // Asking again for the track that already plays must not start its fade anew. The volume
        // is read without advancing the game, so a restart from zero would show here.
        _music.PlayMusic(MusicId.Music_Lab, 1);
        Assert.That(lab.Volume, Is.EqualTo(BaseOf("Music_Lab")));

        _music.PlayMusic(MusicId.Music_Arcade, 1);
        // Half of the one-second fade has passed, so the old track has sunk to half its base
        // volume and the new one has risen to half of its own.
        _game.Advance(0.5f);
        Assert.That(lab.Volume, Is.EqualTo(BaseOf("Music_Lab") / 2).Within(0.05f));
        Assert.That(SourceOf("Music_Arcade")!.Volume, Is.EqualTo(BaseOf("Music_Arcade") / 2).Within(0.05f));

        // A third one does not wait for the first to be gone.
        _music.PlayMusic(MusicId.Music_Coloring, 1);
        // Music_Lab was still fading out. The third track cuts it off at once, and Music_Arcade
        // becomes the one that fades.
        Assert.That(lab.IsPlaying, Is.False);
        _game.Advance(2);
        Assert.That(_sounds.GetSources("Music_Arcade"), Is.Empty);
        Assert.That(_game.Sounds, Is.EqualTo(new[] { "Music_Lab", "Music_Arcade", "Music_Coloring" }));
    }

    [Test]
    public void SilenceIsAskedForByName()
    {
        _music.PlayMusic(MusicId.Music_Lab);
        _game.Advance(1);
        _music.PlayMusic(MusicId.None, 0.5f);
        Assert.That(_music.CurrMusic, Is.EqualTo(MusicId.Unknown));
        _game.Advance(1);
        Assert.That(SourceOf("Music_Lab"), Is.Null);
    }

    [Test]
    public void WhoeverStoppedAllSoundsCanHaveTheSameTrackAgain()
    {
        _music.PlayMusic(MusicId.Music_Lab);
        // This stops the track without asking the music manager, which must not then take the
        // second request for a repeat and ignore it.
        _sounds.StopAllSounds();
        _music.PlayMusic(MusicId.Music_Lab);
        Assert.That(SourceOf("Music_Lab")?.IsPlaying, Is.True);
    }

    [Test]
    public void NothingPlaysOnWhenTheManagersLoadAgain()
    {
        _music.PlayMusic(MusicId.Music_Lab);
        _game.Advance(1);
        LoadMusic();
        _game.Advance(0.1f);
        Assert.That(SourceOf("Music_Lab"), Is.Null);
    }

    [Test]
    public void SwitchedOffMusicRunsOnInSilence()
    {
        // While music is off the track is not listed as heard, yet its fade runs on. Switched on
        // again after two seconds, it is therefore at full base volume at once.
        _music.ToggleMusic(false);
        _music.PlayMusic(MusicId.Music_Lab, 1);
        _game.Advance(2);
        Assert.That(_game.Sounds, Is.Empty);
        _music.ToggleMusic(true);
        _game.Advance(0.1f);
        Assert.That((_game.Sounds.Single(), SourceOf("Music_Lab")!.Volume), Is.EqualTo(("Music_Lab", BaseOf("Music_Lab"))));

        _music.SetMusicVolume(0.3f, 0.5f);
        _music.ToggleMusic(false);
        _game.Advance(1);
        _music.SetMusicVolume(0.7f, 0.5f);
        _game.Advance(1);
        Assert.That(SourceOf("Music_Lab")!.Volume, Is.Zero, "whatever an activity asks for");
    }

    [Test]
    public void MusicIsQuietUnderADialogAndThenAsLoudAsBefore()
    {
        // The dialog opens while the music still fades in.
        _music.PlayMusic(MusicId.Music_Lab, 0.75f);
        var before = 0f;
        // Each pair is the fraction asked for and the volume expected. A change takes half a
        // second, so after 0.25 the volume lies midway: from 0.2 to 1 that is 0.6.
        foreach (var (fraction, volume) in new[] { (0.2f, 0.2f), (5, 1), (0.3f, 0.3f), (0.7f, 0.7f) })
        {
            _music.SetMusicVolume(fraction, 0.5f);
            _game.Advance(0.25f);
            Assert.That(SourceOf("Music_Lab")!.Volume, Is.EqualTo((before + volume) / 2).Within(0.05f), "half way");
            _game.Advance(1);
            Assert.That(SourceOf("Music_Lab")!.Volume, Is.EqualTo(BaseOf("Music_Lab") * volume).Within(0.001f));
            before = volume;
        }
    }

    [TestCase(10, "Music_General_Halloween")]
    [TestCase(12, "Music_General_Holiday")]
    [TestCase(3, "Music_General")]
    public void TheTownHasItsSongsForTheMonth(int month, string heard)
    {
        _game.App.Clock.SetUtc(new DateTime(2026, month, 15, 12, 0, 0));
        // Begin has already loaded the music under another date. The bundle has to go and be
        // loaded again, now that the clock shows the month of the case.
        _sounds.UnloadAudioBundle("audio/musicbase");
        LoadMusic();
        _music.PlayMusic(MusicId.Music_General);
        _game.Advance(0.1f);
        Assert.That(_game.Sounds, Is.EqualTo(new[] { heard }));
    }

    private float BaseOf(SoundId sound) => _sounds.GetAudioItem(sound)!.Volume;
    /// <summary>
    /// Gives null when the sound has no source and throws when it has two, so a track started twice
    /// fails the test as well.
    /// </summary>
    private SoundSource? SourceOf(SoundId sound) => _sounds.GetSources(sound).SingleOrDefault();

    private void LoadMusic()
    {
        var loading = _music.Run(_music.RunAssetLoad());
        _game.Until(() => !loading.Running);
    }
}
