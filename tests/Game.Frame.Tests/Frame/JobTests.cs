/*
 * Drives the shared job queue by stepping a headless app, and reads the order of work from the
 * names that jobs write into one list. LongJob supplies that trace: it logs its name on each turn
 * and ends after a set number of turns. The last test leaves the queue aside and moves time
 * forward to see when a join of coroutines ends.
 */
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Frame;

public sealed class JobTests
{
    private readonly List<string> _done = [];

    /// <summary>
    /// NUnit by default uses one instance for all tests of a class, so names from the test before
    /// would still be in the list.
    /// </summary>
    [SetUp]
    public void Forget() => _done.Clear();

    [Test]
    public void JobsOfTheGamesThreadTakeTurns()
    {
        using var app = new HeadlessApp();
        JobQueue.Instance.AddMainThreadJob(new LongJob("a", _done, 3));
        JobQueue.Instance.AddMainThreadJob(new LongJob("b", _done, 2));
        // Each step gives one job one turn, so four steps are shared as a b a b. By then b has
        // used its two turns, and the next four steps hold just the third turn of a.
        app.Step(4);
        Assert.That(string.Join(' ', _done), Is.EqualTo("a b a b"));
        app.Step(4);
        Assert.That(string.Join(' ', _done), Is.EqualTo("a b a b a"));
    }

    [Test]
    public void NobodyWaitsForWorkersThatWereKilled()
    {
        using var app = new HeadlessApp();
        JobQueue.Instance.WaitsForWorkers = true;
        var (stuck, waiting) = (new LongJob("stuck", _done, 1), new LongJob("waiting", _done, 1));
        // This dependency is not in any queue, so stuck cannot start, and waiting hangs on stuck.
        // Killing the workers must release waiting, while stuck and the job added afterwards leave
        // no trace.
        stuck.AddDependency(new LongJob("never queued", _done, 1));
        waiting.AddDependency(stuck);
        JobQueue.Instance.AddBackgroundJob(stuck);
        JobQueue.Instance.AddMainThreadJob(waiting);

        JobQueue.Instance.KillBackgroundThreads();
        JobQueue.Instance.AddBackgroundJob(new LongJob("late", _done, 1));
        app.Step(3);

        Assert.That(_done, Is.EqualTo(["waiting"]));
    }

    [Test]
    public void AJobWaitsForWhatItNeeds()
    {
        using var app = new HeadlessApp();
        JobQueue.Instance.WaitsForWorkers = true;
        var last = new LongJob("last", _done, 1);
        var first = new LongJob("first", _done, 5);
        last.AddDependency(first);
        // Queued in the wrong order on purpose: the dependency, not the place in the queue, must
        // put the five turns of first ahead of last.
        JobQueue.Instance.AddBackgroundJob(last);
        JobQueue.Instance.AddBackgroundJob(first);
        app.Step(2);
        Assert.That(string.Join(' ', _done), Is.EqualTo("first first first first first last"));
    }

    [Test]
    public void ManyTasksAreWaitedForAtOnce()
    {
        using var app = new HeadlessApp();
        var join = new CoroutineJoin(new Node().Add<KeystrokeManager>());
        Assert.That(join.WaitForAll().Running, Is.False, "there is nothing to wait for");
        join.StartSubtask(Take(0.2f));
        join.StartSubtask(Take(0.1f));
        var waiting = join.WaitForAll();
        // At 0.15 seconds the shorter wait is over and the longer is not, so the join still runs.
        // At 0.25 both are over.
        app.Advance(0.15f);
        Assert.That(waiting.Running, Is.True);
        app.Advance(0.1f);
        Assert.That(waiting.Running, Is.False);

        static IEnumerator<Step> Take(float seconds)
        {
            yield return Step.Seconds(seconds);
        }
    }

    private sealed class LongJob(string name, List<string> done, int steps) : Job
    {
        private int _left = steps;

        public override bool DoWork()
        {
            done.Add(name);
            // Needs at least one step: starting from 0, the first call would count down to -1 and
            // not report the end.
            return --_left == 0;
        }
    }
}
