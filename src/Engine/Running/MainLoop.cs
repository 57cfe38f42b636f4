using System.Collections.Concurrent;

namespace Pelmora.Engine.Running;

/// <summary>
/// The way back from other threads. Code that awaits on the game's thread goes on there, at the beginning of a later step, so
/// that thread must never block on such code. What has not come back when the game ends is dropped.
/// </summary>
public sealed class MainLoop : SynchronizationContext, IDisposable
{
    private readonly BlockingCollection<(SendOrPostCallback Callback, object? State)> _arrived = [];
    private readonly CancellationTokenSource _closing = new();
    private readonly SynchronizationContext? _before = SynchronizationContext.Current;
    private int _underWay;

    public MainLoop()
    {
        SetSynchronizationContext(this);
        App.Current.During(Stage.Input, Update);
    }

    public static new MainLoop Current => App.Current.Get<MainLoop>();

    /// <summary>
    /// Each step first waits for all that runs <see cref="Beside{T}"/> the game, so that in a test an answer takes no time. A
    /// test of answers that are slow or never come switches this off.
    /// </summary>
    public bool WaitsForAnswers { get; set; }

    /// <summary>
    /// Does work that waits for the outside, such as a web request, on other threads. The task ends on the game's thread.
    /// </summary>
    /// <param name="work">is told when the game closes</param>
    public Task<T> Beside<T>(Func<CancellationToken, Task<T>> work)
    {
        var answer = new TaskCompletionSource<T>();
        _underWay++;
        Task.Run(() => work(_closing.Token)).ContinueWith(done => Post(Deliver, done), TaskScheduler.Default);
        return answer.Task;

        void Deliver(object? done)
        {
            _underWay--;
            answer.SetFromTask((Task<T>)done!);
        }
    }

    /// <summary>Waits for what has yet to come back, without letting the game's time pass. For tests and tools only.</summary>
    public void WaitUntil(Func<bool> isSo)
    {
        while (!isSo())
            Call(_arrived.Take());
    }

    public override void Post(SendOrPostCallback d, object? state) => _arrived.Add((d, state));

    public override void Send(SendOrPostCallback d, object? state) =>
        throw new NotSupportedException("Nobody waits for the game's thread.");

    public override SynchronizationContext CreateCopy() => this;

    public void Dispose()
    {
        _closing.Cancel();
        if (SynchronizationContext.Current == this)
            SetSynchronizationContext(_before);
    }

    private void Update()
    {
        // What arrives meanwhile has its turn in the next step, so that yielding waits a frame.
        for (var count = _arrived.Count; count > 0; count--)
            Call(_arrived.Take());
        while (WaitsForAnswers && _underWay > 0)
            Call(_arrived.Take());
    }

    private static void Call((SendOrPostCallback Callback, object? State) arrival)
    {
        try
        {
            arrival.Callback(arrival.State);
        }
        catch (Exception exception) when (!App.Current.Settings.ThrowFailures)
        {
            Log.Error($"What came back to the game failed: {exception}");
        }
    }
}
