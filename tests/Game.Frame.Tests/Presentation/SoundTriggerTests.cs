/*
 * Checks the components that start sounds from within a scene: triggers on a node, on the states
 * of an animation and on the events of a skeleton. Begin prepares two sounds, Ding with the clip
 * Beep and Dong with Beep-2, but loads no bundle, so a test decides when Load makes them
 * available. Spawn builds a node from the given components, and the sounds follow as the game
 * advances.
 */
using System.Text;
using Pelmora.Engine.Animation;
using Pelmora.Engine.Content;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Presentation;

public sealed class SoundTriggerTests
{
    private HeadlessGame _game = null!;
    private SoundManager _sounds = null!;

    private string Heard => string.Join(' ', _game.Sounds);

    [SetUp]
    public void Begin()
    {
        _game = new();
        _game.Write("AudioData.json", """{"Bundles":[{"Id":"toys","Items":["Ding","Dong"]}]}""");
        Put("Ding", "Beep");
        Put("Dong", "Beep-2");
        // It is there, but starts nothing.
        new Node("Director").Add<ManagerDirector>().Enabled = false;
        _game.Add<AssetBundleHelperManager>();
        _game.Add<DataHub>();
        _game.Add<TimeManager>();
        _sounds = _game.Add<SoundManager>();
        // The two clips differ in length: calm lasts two seconds, wild one. The times in the test
        // of the states rest on this.
        _game.Write("Moods.clips", """
            clip calm 2 loop
              . y 0
            clip wild 1 loop
              . y 1
            """);
    }

    [TearDown]
    public void End() => _game.Dispose();

    [Test]
    public void ASoundMayWaitForItsBundle()
    {
        // Both nodes wait for the bundle, but the second is meant only for the first two days of
        // July. The test sets no date itself, so it relies on the game starting outside those
        // days.
        Spawn("""<SoundTrigger soundFX="Ding" waitForAudioBundle="true" />""");
        Spawn(
            """<SoundTrigger soundFX="Ding" waitForAudioBundle="true" /><TimedObject startDay="1" startMonth="7" endDay="2" endMonth="7" />""");
        // The trigger has to keep waiting for well over a second and must still sound once the
        // bundle arrives.
        _game.Advance(1.5f);
        Load();
        _game.Advance(1);
        Assert.That(Heard, Is.EqualTo("Beep"), "the other one is for summer");
    }

    [Test]
    public void AClipPlaysUntilItsNodeIsGone()
    {
        var node = Spawn("""<SoundClipTrigger soundClip="Beep" loop="true" />""");
        _game.Advance(1);
        // Switching off and on within one frame must not leave a second source playing; Single
        // below would throw on two.
        node.IsSwitchedOn = false;
        node.IsSwitchedOn = true;
        _game.Advance(1);
        // A clip played directly belongs to no named sound, so its source is found under the
        // default id.
        var source = _sounds.GetSources(default).Single();
        Assert.That(source.IsPlaying, Is.True);
        node.Destroy();
        _game.Step();
        Assert.That(source.IsPlaying, Is.False);
    }

    [Test]
    public void StatesOfAnAnimationSound()
    {
        Load();
        _game.Write("Mood.xml", """
            <StateMachine clips="Moods">
              <State name="Calm" clip="calm"><AudioTriggerTiming sound="Ding" time="0.5" /></State>
              <State name="Wild" clip="wild"><AudioTrigger sound="Dong" /></State>
            </StateMachine>
            """);
        var animator = Spawn("""<Animator machine="Mood" />""").Get<Animator>();
        _game.Advance(0.45f);
        Assert.That(_game.Sounds, Is.Empty);
        // Ding sounds 0.5 seconds into each loop of two seconds. At 0.45 nothing has been heard;
        // at 2.95 it has sounded at 0.5 and at 2.5.
        _game.Advance(2.5f);
        Assert.That(Heard, Is.EqualTo("Beep Beep"), "once in every loop");
        animator.Play("Wild");
        _game.Advance(0.1f);
        Assert.That(_sounds.GetAudioInstances("Dong"), Has.Count.EqualTo(1));
        // Leaving the state must stop the sound that entering it began.
        animator.Play("Calm");
        _game.Advance(0.1f);
        Assert.That(_sounds.GetAudioInstances("Dong"), Is.Empty);
    }

    [Test]
    public void EventsOfAFigureSound()
    {
        Load();
        _game.Write("Bell.skeleton", """
            bone bell at 0 0
            clip ring 1
              event Strike at 0.5
            """);
        // Strike comes once, as the clip does not loop, and starts both a clip and a sound: Beep-3
        // directly and Beep by way of Ding. Crack does not occur in the clip, so Dong stays
        // silent. The order of the two is left open.
        Spawn("""
            <Skeleton content="Bell" animation="ring" loops="false" />
            <SkeletonSoundTrigger animation="#Figure">
              <EventTriggers><Both event="Strike" soundFX="Beep-3" soundId="Ding" /><Other event="Crack" soundId="Dong" /></EventTriggers>
            </SkeletonSoundTrigger>
            """);
        _game.Advance(1.5f);
        Assert.That(_game.Sounds, Is.EquivalentTo(new[] { "Beep-3", "Beep" }));
    }

    /// <summary>
    /// Writes the same scene file anew at each call and takes no step, so the components begin to
    /// work only when the test advances the game.
    /// </summary>
    private Node Spawn(string components)
    {
        _game.Write("Figure.xml", $"<Node>{components}</Node>");
        return _game.Spawn("Figure");
    }

    private void Load()
    {
        _sounds.Run(_sounds.LoadAudioBundle("toys"));
        _game.Step();
    }

    /// <summary>
    /// The doubled braces mark the inserted value, which leaves the single ones to the JSON.
    /// </summary>
    private void Put(string name, string clip) => _game.App.Get<Assets>().Put(
        new(AudioItem.Kind, name, $"{name}.sound", Encoding.UTF8.GetBytes($$"""{"Clips":["{{clip}}"]}""")));
}
