/*
 * Pins down when frame tasks run, wait and end, as seen from the order of words in one list. Say
 * is the usual task: it notes a word, waits for one step and notes another, so the list shows how
 * far a task has come. Worker is an empty component that owns the tasks, and the tests move the
 * frames by hand through HeadlessApp.
 */
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Tests.Running;

public sealed class Worker : Component;

public sealed class FrameTaskTests
{
    private readonly List<string> _heard = [];

    /// <summary>
    /// NUnit by default runs the tests of a fixture on one instance, so words would otherwise carry
    /// over from test to test.
    /// </summary>
    [SetUp]
    public void Forget() => _heard.Clear();

    [Test]
    public void FirstStepsRunInsideTheCall()
    {
        using var app = new HeadlessApp();
        new Node().Add<Worker>().Run(Say("a", Step.Seconds(0.5f), "b"));
        Assert.That(_heard, Is.EqualTo(new[] { "a" }));

        // Half a second is 30 frames at 60 a second, so after 29 steps the task still waits.
        app.Step(29);
        Assert.That(_heard, Has.Count.EqualTo(1));
        app.Step();
        Assert.That(_heard, Is.EqualTo(new[] { "a", "b" }));
    }

    [Test]
    public void JoinEndsInTheFrameInWhichTheLastOneEnds()
    {
        using var app = new HeadlessApp();
        var worker = new Node().Add<Worker>();
        IEnumerator<Step> Join()
        {
            // Both tasks start while the arguments are evaluated, hence "1 1". They end in frames
            // 2 and 4, and the join follows within frame 4.
            yield return Step.AfterAll(worker.Run(Say("1", Step.Frames(2), "2")), worker.Run(Say("1", Step.Frames(4), "4")));
            _heard.Add("joined");
        }

        worker.Run(Join());
        app.Step(3);
        Assert.That(string.Join(' ', _heard), Is.EqualTo("1 1 2"));
        app.Step();
        Assert.That(string.Join(' ', _heard), Is.EqualTo("1 1 2 4 joined"));
    }

    [TestCase(false, TestName = "A task dies when its node is switched off")]
    [TestCase(true, TestName = "A task dies when its node is destroyed")]
    public void TaskDiesWithItsNode(bool isDestroyed)
    {
        using var app = new HeadlessApp();
        var node = new Node();
        var task = node.Add<Worker>().Run(Say("a", Step.NextFrame, "b"));
        if (isDestroyed)
            node.Destroy();
        else
            node.IsSwitchedOn = false;
        app.Step(3);

        Assert.That((_heard.Count, task.Running), Is.EqualTo((1, false)));
    }

    [Test]
    public void TheEndOfTheGameWakesNobody()
    {
        using (new HeadlessApp())
        {
            var (waiter, worker) = (new Node().Add<Worker>(), new Node().Add<Worker>());
            // The worker's task is started as an argument, so "works" is heard before "waits".
            waiter.Run(Say("waits", Step.After(worker.Run(Say("works", Step.Seconds(1), "done"))), "goes on"));
        }

        Assert.That(string.Join(' ', _heard), Is.EqualTo("works waits"));
    }

    [Test]
    public void TasksGoOnInTheOrderInWhichTheyStarted()
    {
        using var app = new HeadlessApp();
        var (first, second) = (new Node().Add<Worker>(), new Node().Add<Worker>());
        // At 60 frames a second, 0.1 seconds are 6 frames, so both waits end in the same frame and
        // the order of starting decides.
        second.Run(Say("1", Step.Seconds(0.1f), "second"));
        first.Run(Say("1", Step.Frames(6), "first"));
        app.Step(6);

        Assert.That(string.Join(' ', _heard), Is.EqualTo("1 1 second first"));
    }

    [Test]
    public void EndOfFrameComesAfterLateUpdates()
    {
        using var app = new HeadlessApp();
        app.App.During(Stage.LateUpdate, () => _heard.Add("late"));
        new Node().Add<Worker>().Run(Say("a", Step.EndOfFrame, "b"));
        app.Step();
        Assert.That(string.Join(' ', _heard), Is.EqualTo("a late b"));
    }

    private IEnumerator<Step> Say(string first, Step wait, string last)
    {
        _heard.Add(first);
        yield return wait;
        _heard.Add(last);
    }
}
