namespace Pelmora.Frame.Tweens;

/// <summary>A change over time as part of a task, which stops when that task does.</summary>
public static class Gradually
{
    /// <param name="show">given the share of the time that has passed: 0 at once, then more in every frame, and 1 at the end</param>
    public static IEnumerator<Step> Over(float seconds, Action<float> show)
    {
        for (var elapsed = 0f; elapsed < seconds; elapsed += App.Current.Clock.DeltaSeconds)
        {
            show(elapsed / seconds);
            yield return Step.NextFrame;
        }

        show(1);
    }
}
