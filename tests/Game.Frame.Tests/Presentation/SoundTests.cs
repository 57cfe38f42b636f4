/*
 * Plays sounds made up for the tests through the SoundManager and checks which clips are heard,
 * when their callbacks come and when a source is free again. Begin writes the list of bundles and
 * puts in the audio items before it adds the managers, then loads the bundle "toys"; "night" and
 * "twins" are loaded only by the tests that need them. PlaySound returns an id by which a sound
 * can be stopped or its source found, or an empty one if it was refused. Sounds end and follow one
 * another only while a test advances the game.
 */
using System.Text;
using Pelmora.Engine.Content;

namespace Pelmora.Tests.Presentation;

public sealed class SoundTests
{
    /// <summary>
    /// The length of the clip Beep, by which the tests work out how far to advance.
    /// </summary>
    private const float BeepSeconds = 0.5f;

    private HeadlessGame _game = null!;
    private SoundManager _sounds = null!;

    /// <summary>
    /// These are the names of clips, not of sounds: playing Row for the first time adds "Beep".
    /// </summary>
    private string Heard => string.Join(' ', _game.Sounds);

    [SetUp]
    public void Begin()
    {
        _game = new();
        // The three bundles show three ways of naming: "toys" lists its items directly, "night"
        // gives the name Plain to another asset, and "twins" has two names for the same one.
        _game.Write("AudioData.json", """
            {"Bundles":[
              {"Id":"toys","Items":["Plain","Row","Loop","Growl","Stroke","Music_Drum"]},
              {"Id":"night","ItemInfo":[{"Id":"Plain","AssetName":"Plain_Night"}]},
              {"Id":"twins","ItemInfo":[{"Id":"Left","AssetName":"Loop"},{"Id":"Right","AssetName":"Loop"}]}
            ]}
            """);
        Put("Plain", "'Clips':['Beep']");
        Put("Plain_Night", "'Clips':['Beep-3']");
        // This clip type plays the next clip at each call and begins again after the last.
        Put("Row", "'Clips':['Beep','Beep-2','Beep-3'],'ClipType':2");
        Put("Loop", "'Clips':['Beep'],'Loop':true,'SpatialData':{'Enabled':true,'SpatialBlend':1}");
        // This clip type plays its first clip and then goes on in loops until it is stopped.
        Put("Growl", "'Clips':['Beep','Beep-2'],'ClipType':3");
        // Like Row, but a new call is ignored while the sound still plays.
        Put("Stroke", "'Clips':['Beep','Beep-2','Beep-3'],'ClipType':2,'Alone':true");
        Put("Music_Drum", "'Clips':['Beep-2'],'Loop':true");
        _game.Add<AssetBundleHelperManager>();
        _game.Add<DataHub>();
        _sounds = _game.Add<SoundManager>();
        Load("toys");
    }

    [TearDown]
    public void End() => _game.Dispose();

    [Test]
    public void TheLogTellsWhichBundlesComeAndGoAndNotAllThatTheyHold()
    {
        _sounds.UnloadAudioBundle("toys");
        Assert.That(_game.Logged.Where(line => line.Contains("Audio")), Is.EqualTo(new[]
        {
            "Loading Audio Asset Bundle: toys", "Unloading Audio Asset Bundle: toys",
        }));
    }

    [Test]
    public void ClipsTakeTurns()
    {
        for (var i = 0; i < 4; i++)
        {
            _sounds.PlaySound("Row");
            _game.Advance(0.1f);
        }

        Assert.That(Heard, Is.EqualTo("Beep Beep-2 Beep-3 Beep"));
    }

    [Test]
    public void WhatABrushAsksForInEveryFrameIsHeardOneAfterAnother()
    {
        for (var i = 0; i < 80; i++)
        {
            _sounds.PlaySound("Stroke");
            _game.Step();
        }

        Assert.That(Heard, Is.EqualTo("Beep Beep-2 Beep-3"));
    }

    [Test]
    public void AFullHouseTurnsSoundsAwayUntilOneEnds()
    {
        // Thirty-five loops take up all the sources, and since they do not end by themselves, two
        // seconds of waiting free none. Stopping one makes room for one Plain, and its end makes
        // room for the next.
        var ids = Enumerable.Range(0, 35).Select(_ => _sounds.PlaySound("Loop")).ToArray();
        Assert.That(_sounds.PlaySound("Plain"), Is.Empty);
        _game.Advance(2);
        _sounds.StopSound(ids[7]);
        Assert.That(_sounds.PlaySound("Plain"), Is.Not.Empty);
        _game.Advance(BeepSeconds + 0.1f);
        Assert.That(_sounds.PlaySound("Plain"), Is.Not.Empty);
    }

    [Test]
    public void AnImportantSoundKeepsOthersFromBeginning()
    {
        var log = new List<string>();
        var greeting = _sounds.PlaySound("Growl", () => log.Add("growl ended"), priority: true);
        // It counts once, however often it goes round.
        _game.Advance(3 * BeepSeconds);
        // A sound turned away by an important one still gets an id, and its callback runs, so
        // whoever waits for its end does not wait for ever. This differs from a full house, where
        // the id is empty.
        Assert.That(_sounds.PlaySound("Plain", () => log.Add("turned away")), Is.Not.Empty);
        _sounds.StopSound(greeting);
        // With the greeting stopped nothing important is left, although it had gone round several
        // times. A count raised at every round would still keep Row out.
        _sounds.PlaySound("Row");
        _game.Advance(0.1f);

        Assert.That(log, Is.EqualTo(new[] { "turned away", "growl ended" }));
        Assert.That(_game.Sounds.First(), Is.EqualTo("Beep"));
        Assert.That(_sounds.GetAudioInstances("Row"), Has.Count.EqualTo(1));
    }

    [TestCase("Plain", false, false, TestName = "A sound ends by itself")]
    [TestCase("Loop", false, true, TestName = "A loop goes on")]
    [TestCase("Growl", false, true, TestName = "A first clip is followed by loops")]
    [TestCase("Loop", true, false, TestName = "A loop ends when its bundle has gone")]
    public void AfterTheFirstPass(string sound, bool unload, bool goesOn)
    {
        var hasEnded = false;
        var id = _sounds.PlaySound(sound, () => hasEnded = true);
        // Fetched while the sound plays, so that the source can still be asked after the sound has
        // ended.
        var source = _sounds.GetSource(id)!;
        _game.Advance(0.1f);
        if (unload)
            _sounds.UnloadAudioBundle("toys");
        _game.Advance(2);

        Assert.That((hasEnded, source.IsPlaying), Is.EqualTo((!goesOn, goesOn)));
        // Stopping must work for a sound that goes on and do no harm to one that has already
        // ended; both finish with the callback called and the source silent.
        _sounds.StopSound(id);
        Assert.That((hasEnded, source.IsPlaying), Is.EqualTo((true, false)));
    }

    [Test]
    public void AMutedSourceIsHeardAgainInItsNextUse()
    {
        // Takes up all the sources, so that the drum can only get the one given back by the first
        // loop. That one was muted and must not stay so.
        var ids = Enumerable.Range(0, 35).Select(_ => _sounds.PlaySound("Loop")).ToArray();
        _sounds.MuteAllSpatialSFX(true);
        _sounds.StopSound(ids[0]);
        _sounds.PlaySound("Music_Drum");
        _game.Advance(0.1f);

        Assert.That(Heard, Does.EndWith("Beep-2"));
    }

    [Test]
    public void WhatBeginsInAMutedWorldIsHeardOnceThatIsOver()
    {
        _sounds.MuteAllSpatialSFX(true);
        // The loop begins unheard and must be neither refused nor lost: it is heard once the mute
        // is lifted.
        _sounds.PlaySound("Loop");
        _game.Advance(0.1f);
        Assert.That(Heard, Is.Empty);

        _sounds.MuteAllSpatialSFX(false);
        _game.Advance(0.1f);
        Assert.That(Heard, Is.EqualTo("Beep"));
    }

    [Test]
    public void SwitchedOffSoundsTakeTheirTimeInSilence()
    {
        _game.Add<MusicManager>();
        // A callback that does not come leaves this below the start time, and the check of the
        // duration fails.
        var ended = -1.0;
        _sounds.SFXOn = false;
        // Though silent, the sound must report its end after its usual half second, since others
        // may be waiting for it. The music is not touched by the switch for effects.
        _sounds.PlaySound("Plain", () => ended = _game.App.Clock.Seconds);
        _sounds.PlaySound("Music_Drum", isMusic: true);
        var start = _game.App.Clock.Seconds;
        _game.Advance(1);

        Assert.That(Heard, Is.EqualTo("Beep-2"));
        Assert.That(ended - start, Is.EqualTo(BeepSeconds).Within(0.05));
    }

    [Test]
    public void MusicOutlivesTheEffects()
    {
        // The drum is started without being marked as music and is spared all the same. Growl
        // stays because it is named as an exception.
        _sounds.PlaySound("Music_Drum");
        _sounds.PlaySound("Loop");
        _sounds.PlaySound("Growl");
        _sounds.StopAllSoundEffects(["Growl"]);

        Assert.That(_sounds.GetSources("Music_Drum").Count + _sounds.GetSources("Growl").Count, Is.EqualTo(2));
        Assert.That(_sounds.GetSources("Loop"), Is.Empty);
    }

    [Test]
    public void ASequenceGoesOnUntilItIsStopped()
    {
        var hasEnded = false;
        _sounds.PlaySoundSequence(["Plain", "Row"], () => hasEnded = true);
        // Both sequences begin together with Beep and Beep-2. The second is stopped at 0.1, so
        // neither its Plain nor its callback may follow. Row begins at 0.5 and ends at 1, which is
        // why the first is unfinished at 0.7 and finished at 1.3.
        var stopped = _sounds.PlaySoundSequence(["Music_Drum", "Plain"], Assert.Fail);
        _game.Advance(0.1f);
        _sounds.StopSoundSequence(stopped);
        _game.Advance(0.6f);
        Assert.That((Heard, hasEnded), Is.EqualTo(("Beep Beep-2 Beep", false)));
        _game.Advance(0.6f);
        Assert.That(hasEnded, Is.True);
    }

    [Test]
    public void ASeasonLendsItsSoundsOtherNames()
    {
        // Loaded after "toys", this bundle takes over the name Plain, which now leads to the asset
        // Plain_Night and its clip Beep-3.
        Load("night");
        _sounds.PlaySound("Plain");
        _game.Advance(0.1f);
        Assert.That(Heard, Is.EqualTo("Beep-3"));
    }

    [Test]
    public void WhatCannotBePlayedIsTold()
    {
        _sounds.UnloadAudioBundle("toys");
        // Plain is known but no longer loaded, Plane is in no bundle, and the last has no name.
        // The joined text is empty only if all three ids are.
        Assert.That(_sounds.PlaySound("Plain") + _sounds.PlaySound("Plane") + _sounds.PlaySound(""), Is.Empty);
        Assert.That(_game.Logged, Does.Contain("Could not Play Sound: Plain it has not been loaded."));
        _game.ExpectError("No Sound: Plane");
    }

    /// <summary>
    /// Single quotes keep the calls readable and become double ones here, inside added braces:
    /// 'Clips':['Beep'] turns into {"Clips":["Beep"]}.
    /// </summary>
    private void Put(string name, string json) => _game.App.Get<Assets>().Put(
        new(AudioItem.Kind, name, $"{name}.sound", Encoding.UTF8.GetBytes($"{{{json.Replace('\'', '"')}}}")));

    [Test]
    public void OneAssetUnderTwoNamesIsTwoSounds()
    {
        Load("twins");
        _sounds.PlaySound("Left");
        _sounds.PlaySound("Right");
        // Stopping goes by the name a sound was played under. If it went by the asset, Left would
        // end too.
        _sounds.StopSounds("Right");

        Assert.That((_sounds.GetAudioInstances("Left").Count, _sounds.GetAudioInstances("Right").Count), Is.EqualTo((1, 0)));
    }

    /// <summary>
    /// Runs the loading as a coroutine and advances the game until it is done, so the sounds can be
    /// played right after the call.
    /// </summary>
    private void Load(string bundle)
    {
        var loading = _sounds.Run(_sounds.LoadAudioBundle(bundle));
        _game.Until(() => !loading.Running);
    }
}
