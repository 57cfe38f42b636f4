namespace Pelmora.Frame.Tweens;

// Values for whoever takes them one after another, such as one in each frame.
public static partial class Easing
{
    /// <summary>The seconds since the first value was taken. The last one is the first that reaches the duration.</summary>
    public static IEnumerable<float> NewTimer(float duration)
    {
        var start = App.Current.Clock.Seconds;
        for (var elapsed = 0f; duration > 0; elapsed = (float)(App.Current.Clock.Seconds - start))
        {
            yield return elapsed;
            if (elapsed >= duration)
                yield break;
        }
    }

    public static IEnumerable<int> NewCounter(int start, int end, int step)
    {
        for (var i = start; i <= end; i += step)
            yield return i;
    }

    /// <summary>The way from one place to another in the time of the game.</summary>
    public static IEnumerable<Vector3> NewEase(Function ease, Vector3 start, Vector3 end, float duration) =>
        NewEase(ease, start, end, duration, NewTimer(duration));

    /// <summary>Both ends, and this many places between them.</summary>
    public static IEnumerable<Vector3> NewEase(Function ease, Vector3 start, Vector3 end, int slices) =>
        NewEase(ease, start, end, slices + 1, NewCounter(0, slices + 1, 1).Select(static i => (float)i));

    public static IEnumerable<Vector3> NewEase(
        Function ease, Vector3 start, Vector3 end, float total, IEnumerable<float> driver) =>
        driver.Select(i => EaseVector(ease, start, end, i / total));
}
