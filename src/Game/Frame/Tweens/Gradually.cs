namespace Pelmora.Frame.Tweens;

/// <summary>A change over time as part of a task, which stops when that task does.</summary>
public static class Gradually
{
    /// <param name="show">given the share of the time that has passed: 0 at once, then more in every frame, and 1 at the
    /// end</param>
    public static IEnumerator<Step> Over(float seconds, Action<float> show)
    {
        for (var elapsed = 0f; elapsed < seconds; elapsed += App.Current.Clock.DeltaSeconds)
        {
            show(elapsed / seconds);
            yield return Step.NextFrame;
        }

        show(1);
    }

    /// <summary>
    /// From one value to another at a steady rate, so that what is turned round halfway needs only half the time.
    /// </summary>
    public static IEnumerator<Step> Towards(float from, float to, float perSecond, Action<float> show) =>
        Over(MathF.Abs(to - from) / perSecond, share => show(float.Lerp(from, to, share)));
}
