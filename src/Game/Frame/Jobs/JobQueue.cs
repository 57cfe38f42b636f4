namespace Pelmora.Frame.Jobs;

/// <summary>
/// Does work beside the game on three threads, and hands results back to the game's own thread, which takes one step of
/// one job per frame.
/// </summary>
public sealed class JobQueue : IDisposable
{
    private const int WorkerCount = 3;

    private readonly object _gate = new();
    private readonly List<Job> _mainThreadJobs = [];
    private readonly List<Job> _backgroundJobs = [];
    private readonly Thread _mainThread = Thread.CurrentThread;
    private Thread[] _workers = [];
    private int _busy;
    private int _handingOver;
    private bool _isClosed;
    private bool _areWorkersKilled;

    public JobQueue() => App.Current.During(Stage.Update, Update);

    public static JobQueue Instance => App.Current.Get<JobQueue>();

    /// <summary>Each frame first waits for the workers, so that a test always sees the same order of things.</summary>
    public bool WaitsForWorkers { get; set; }

    public void AddBackgroundJob(Job job)
    {
        lock (_gate)
        {
            if (_areWorkersKilled)
                return;
            _backgroundJobs.Add(job);
            if (_workers.Length == 0)
                _workers = [.. Enumerable.Range(1, WorkerCount).Select(StartWorker)];
            Monitor.PulseAll(_gate);
        }
    }

    /// <summary>Does work beside the game, for a task that goes on when it is done.</summary>
    public IEnumerator<Step> Await(Action work)
    {
        var isDone = false;
        AddBackgroundJob(new DelegateJob(() =>
        {
            try
            {
                work();
            }
            finally
            {
                Volatile.Write(ref isDone, true);
            }
        }));
        yield return Step.Until(() => Volatile.Read(ref isDone));
    }

    /// <summary>
    /// Queues a job for the game's thread. A forced one is finished when this returns: a worker waits for it, and the game's
    /// own thread does it at once.
    /// </summary>
    public void AddMainThreadJob(Job job, bool forceSynchronous = false)
    {
        if (!forceSynchronous)
        {
            lock (_gate)
                _mainThreadJobs.Add(job);
        }
        else if (Thread.CurrentThread == _mainThread)
        {
            DoNow(job);
        }
        else
        {
            HandOver(job);
        }
    }

    /// <summary>
    /// Ends the workers for good, each after its step; what waits for them counts as done. Not while one of them waits for the
    /// game's thread.
    /// </summary>
    public void KillBackgroundThreads()
    {
        lock (_gate)
        {
            _areWorkersKilled = true;
            Monitor.PulseAll(_gate);
        }

        foreach (var worker in _workers)
            worker.Join();
        _backgroundJobs.ForEach(job => PutBack(job, isDone: true, _backgroundJobs));
        _backgroundJobs.Clear();
    }

    /// <summary>Does what was still waiting for a worker, so that no file is lost; nobody hears of it any more.</summary>
    public void Dispose()
    {
        lock (_gate)
        {
            _isClosed = true;
            _mainThreadJobs.ForEach(job => job.Destroy());
            Monitor.PulseAll(_gate);
        }

        foreach (var worker in _workers)
            worker.Join();
    }

    private static void DoNow(Job job)
    {
        while (!job.DoWork())
        {
            if (!job.HasDependency)
                continue;
            Log.Error("Job that was synchronously on the main thread attempted to wait on dependencies which is not supported");
            return;
        }
    }

    private void HandOver(Job job)
    {
        using var done = new ManualResetEventSlim();
        lock (_gate)
        {
            if (_isClosed)
                return;
            _mainThreadJobs.Add(new HandedOverJob(this, job, done));
            _handingOver++;
            Monitor.PulseAll(_gate);
        }

        done.Wait();
    }

    private void Update()
    {
        if (WaitsForWorkers)
            WaitForWorkers();

        Job? job;
        lock (_gate)
            job = TakeReady(_mainThreadJobs);
        if (job == null)
            return;

        var isDone = true;
        try
        {
            isDone = job.DoWork();
        }
        catch (Exception exception) when (!App.Current.Settings.ThrowFailures)
        {
            Log.Error($"{job} failed: {exception}");
        }

        PutBack(job, isDone, _mainThreadJobs);
    }

    /// <summary>Returns when all workers have nothing to do, or wait for the game's thread.</summary>
    private void WaitForWorkers()
    {
        lock (_gate)
        {
            while (_busy > _handingOver || _handingOver < WorkerCount && _backgroundJobs.Exists(job => !job.HasDependency))
                Monitor.Wait(_gate);
        }
    }

    private Thread StartWorker(int number)
    {
        var worker = new Thread(Work) { Name = $"Worker {number}", IsBackground = true };
        worker.Start();
        return worker;
    }

    private void Work()
    {
        while (WaitForBackgroundJob() is { } job)
        {
            var isDone = true;
            try
            {
                isDone = job.DoWork();
            }
            catch (Exception exception)
            {
                Log.Error($"{job} failed: {exception}");
            }

            lock (_gate)
                _busy--;
            PutBack(job, isDone, _backgroundJobs);
        }
    }

    private Job? WaitForBackgroundJob()
    {
        lock (_gate)
        {
            while (!_areWorkersKilled)
            {
                if (TakeReady(_backgroundJobs) is { } job)
                {
                    _busy++;
                    return job;
                }

                if (_isClosed)
                    return null;
                Monitor.Wait(_gate);
            }

            return null;
        }
    }

    private static Job? TakeReady(List<Job> jobs)
    {
        var place = jobs.FindIndex(static job => !job.HasDependency);
        if (place < 0)
            return null;
        var job = jobs[place];
        jobs.RemoveAt(place);
        return job;
    }

    private void PutBack(Job job, bool isDone, List<Job> jobs)
    {
        lock (_gate)
        {
            if (isDone)
            {
                _mainThreadJobs.ForEach(waiting => waiting.ClearDependency(job));
                _backgroundJobs.ForEach(waiting => waiting.ClearDependency(job));
            }
            else
            {
                jobs.Add(job);
            }

            Monitor.PulseAll(_gate);
        }
    }

    private sealed class HandedOverJob(JobQueue queue, Job job, ManualResetEventSlim done) : Job
    {
        public override bool DoWork()
        {
            var isDone = true;
            try
            {
                isDone = job.DoWork();
            }
            finally
            {
                if (isDone)
                    Release();
            }

            return isDone;
        }

        public override void Destroy() => done.Set();

        private void Release()
        {
            // From here on the worker counts as busy, although it has yet to wake up.
            lock (queue._gate)
                queue._handingOver--;
            done.Set();
        }
    }
}
