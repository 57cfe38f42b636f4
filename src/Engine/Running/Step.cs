namespace Pelmora.Engine.Running;

/// <summary>What a frame-stepped task waits for before it goes on.</summary>
public readonly struct Step
{
    internal enum Wait : byte
    {
        Frames,
        Seconds,
        UnscaledSeconds,
        EndOfFrame,
        Condition,
        Task,
        Tasks,
        Nested,
    }

    private Step(Wait kind, float amount = 0, object? on = null) => (Kind, Amount, On) = (kind, amount, on);

    internal Wait Kind { get; }
    internal float Amount { get; }
    internal object? On { get; }

    public static Step NextFrame => new(Wait.Frames, 1);

    /// <summary>After this frame's cameras have drawn.</summary>
    public static Step EndOfFrame => new(Wait.EndOfFrame);

    public static Step Frames(int count) => new(Wait.Frames, count);
    public static Step Seconds(float seconds) => new(Wait.Seconds, seconds);
    public static Step UnscaledSeconds(float seconds) => new(Wait.UnscaledSeconds, seconds);

    /// <summary>Tested at once and then once per frame.</summary>
    public static Step Until(Func<bool> condition) => new(Wait.Condition, 0, condition);

    /// <summary>Like <see cref="Until"/>, but gives up after these unscaled seconds.</summary>
    public static Step Within(float seconds, Func<bool> condition)
    {
        var clock = App.Current.Clock;
        var latest = clock.UnscaledSeconds + seconds;
        return Until(() => condition() || clock.UnscaledSeconds >= latest);
    }

    /// <summary>Goes on in the very frame in which the other task ends, however it ends.</summary>
    public static Step After(FrameTask task) => new(Wait.Task, 0, task);

    /// <summary>Goes on when code that awaits has ended, however it ends.</summary>
    public static Step After(Task task) => Until(() => task.IsCompleted);

    /// <summary>Goes on in the frame in which the last of them ends.</summary>
    public static Step AfterAll(params FrameTask[] tasks) => new(Wait.Tasks, 0, tasks);

    /// <summary>Plays other steps as if they stood here.</summary>
    public static Step Through(IEnumerator<Step> steps) => new(Wait.Nested, 0, steps);
}
