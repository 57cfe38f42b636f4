/*
 * Plays small skeletons written as text and checks when their movements, events and callbacks are
 * reported. Begin writes the Puppet for every test, and Spawn wraps the given components in a node
 * of their own. What happens is added to one log in order, so a test compares the whole course of
 * events as a single line.
 */
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Presentation;

public sealed class SkeletonTests
{
    private HeadlessGame _game = null!;
    private readonly List<string> _log = [];

    private string Log => string.Join(", ", _log);

    [SetUp]
    public void Begin()
    {
        _log.Clear();
        _game = new();
        _game.Write("Puppet.skeleton", """
            bone body at 0 100
            clip stand 1 loop
              body y 0
            clip bow 0.5
              body y 0:0 0.5:-50
              event Down at 0.25
            """);
    }

    [TearDown]
    public void End() => _game.Dispose();

    [Test]
    public void TheEndOfAMovementIsToldOnce()
    {
        var puppet = Spawn("""<Skeleton content="Puppet" animation="stand" /><SkeletonUtil />""").Get<SkeletonUtil>();
        puppet.ActionOnEvent("Down", () => _log.Add("down"));
        // Hands the events of the animation to the SkeletonUtil, which looks up the action
        // registered for their name.
        puppet.Animation!.Happened.Add(puppet.AnimationActionEvent);
        puppet.PlayAnimation("bow", false, () => _log.Add("first"));
        _game.Advance(0.3f);
        // The first bow is cut off at 0.3 of its 0.5 seconds, so its callback must not come. The
        // second reaches its event after 0.25 and its first end after 0.5, and is still looping at
        // 1.45. That gives two more events, at 0.75 and 1.25, but no second report of the end.
        puppet.PlayAnimation("bow", true, () => _log.Add("second"));
        _game.Advance(0.45f);
        Assert.That(Log, Is.EqualTo("down, down"), "it began again");
        _game.Advance(1);
        Assert.That(Log, Is.EqualTo("down, down, second, down, down"));

        puppet.Reset();
        Assert.That(puppet.Animation!.Current()!.Animation, Is.EqualTo("stand"));
    }

    [Test]
    public void MovementsArePlayedDownTheList()
    {
        var puppet = Spawn("""
            <Skeleton content="Puppet" mixSeconds="0" />
            <SkeletonPlayer animation="#Figure" playDelay="2">
              <AnimSettings><Bows animation="bow" loop="true" loopCount="3" loopDelay="1" /><Stand animation="bow" /></AnimSettings>
            </SkeletonPlayer>
            """);
        var player = puppet.Get<SkeletonPlayer>();
        player.OnComplete.Add(() => _log.Add("complete"));
        Signal.AddListener(SignalType.SkeletonEvent, _log.Add);
        _game.Advance(1);
        // Whoever starts it again while it waits must not freeze it.
        player.Play();
        _game.Advance(1.9f);
        Assert.That(_log, Is.Empty);
        _game.Advance(1.7f);
        Assert.That(Log, Is.EqualTo("Down, Down, Down"));
        _game.Advance(0.8f);
        Assert.That(_log, Has.Count.EqualTo(3));
        _game.Advance(1);
        Assert.That(Log, Is.EqualTo("Down, Down, Down, Down, complete"));
    }

    [Test]
    public void HiddenThingsComeBackAtTheirEvent()
    {
        var flower = Spawn("""<EnableOnSkeletonEvent enableEvent="Rain" disableEvent="Frost" />""");
        _game.Step();
        var seen = new List<bool> { flower.IsActive };
        foreach (var happened in new[] { "Sun", "Rain", "Sun", "Frost" })
        {
            // The flower has to hear the signal while it is hidden, or Rain could not bring it
            // back. Sun is neither of its events and leaves it as it is.
            Signal.Send(SignalType.SkeletonEvent, happened);
            seen.Add(flower.IsActive);
        }

        Assert.That(seen, Is.EqualTo(new[] { false, false, true, true, false }));
    }

    private Node Spawn(string components)
    {
        _game.Write("Figure.xml", $"<Node>{components}</Node>");
        var node = _game.Spawn("Figure");
        // Gives the components a frame to start before the test touches them.
        _game.Step();
        return node;
    }
}
