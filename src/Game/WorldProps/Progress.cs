namespace Pelmora.WorldProps;

/// <summary>Movements frame by frame, for the tasks of toys.</summary>
public static class Progress
{
    /// <summary>Tells in each frame which share of the time is over; the last share is exactly 1.</summary>
    public static Step Over(float seconds, Action<float> show) => Step.Through(Steps(seconds, show));

    /// <summary>From one value to another at a steady rate, so that what is turned round halfway needs only half the time.</summary>
    public static IEnumerator<Step> Towards(float from, float to, float perSecond, Action<float> show) =>
        Steps(MathF.Abs(to - from) / perSecond, share => show(float.Lerp(from, to, share)));

    private static IEnumerator<Step> Steps(float seconds, Action<float> show)
    {
        var clock = App.Current.Clock;
        for (var elapsed = clock.DeltaSeconds; elapsed < seconds; elapsed += clock.DeltaSeconds)
        {
            show(elapsed / seconds);
            yield return Step.NextFrame;
        }

        show(1);
    }
}
