/*
 * Gives the cloud client its time and its time-outs from the game: CreateTimer runs a wait on the
 * owner component, and the returned timer can only call it off.
 */
namespace Pelmora.Backend.Accounts;

#pragma warning disable RS0030 // This is the game's clock, in the shape that the library asks for.
/// <summary>The game's clock, for the cloud client: tokens run out by it, and a request gives up by it, once.</summary>
internal sealed class CloudClock(Component owner) : TimeProvider
{
    public override DateTimeOffset GetUtcNow() => App.Current.Clock.UtcNow;

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
    {
        var timer = new OneShot();
        owner.Run(Wait());
        return timer;

        IEnumerator<Step> Wait()
        {
            // The wait runs once, in unscaled seconds; the period is ignored.
            yield return Step.UnscaledSeconds((float)dueTime.TotalSeconds);
            // Dispose only sets this flag, so the wait still runs out, but without the callback.
            if (!timer.IsOver)
                callback(state);
        }
    }

    private sealed class OneShot : ITimer
    {
        public volatile bool IsOver;

        public bool Change(TimeSpan dueTime, TimeSpan period) => false;

        public void Dispose() => IsOver = true;

        public ValueTask DisposeAsync()
        {
            Dispose();
            return default;
        }
    }
}
