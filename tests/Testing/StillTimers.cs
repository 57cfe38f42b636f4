namespace Pelmora.Testing;

/// <summary>Timers that run out when the test says so and never by themselves, however slow the computer is.</summary>
public sealed class StillTimers : TimeProvider
{
    private readonly HashSet<StillTimer> _running = [];

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
    {
        var timer = new StillTimer(this, () => callback(state));
        timer.Change(dueTime, period);
        return timer;
    }

    /// <summary>All that are running now have had their time.</summary>
    public void RunOut()
    {
        StillTimer[] due;
        lock (_running)
        {
            due = [.. _running];
            _running.Clear();
        }

        foreach (var timer in due)
            timer.Ring();
    }

    private sealed class StillTimer(StillTimers timers, Action ring) : ITimer
    {
        public void Ring() => ring();

        public bool Change(TimeSpan dueTime, TimeSpan period)
        {
            lock (timers._running)
            {
                timers._running.Remove(this);
                if (dueTime != Timeout.InfiniteTimeSpan)
                    timers._running.Add(this);
            }

            return true;
        }

        public void Dispose() => Change(Timeout.InfiniteTimeSpan, Timeout.InfiniteTimeSpan);

        public ValueTask DisposeAsync()
        {
            Dispose();
            return ValueTask.CompletedTask;
        }
    }
}
