namespace Pelmora.Frame;

/// <summary>
/// Tells whether something is long enough ago to come again. Its time may have been noted on a day when the clock was wrong, and
/// lie ahead since it was put right: nobody waits until that date comes.
/// </summary>
public static class Waiting
{
    /// <summary>Local time goes back by nearly as much on a journey around the world, and that is no wrong clock.</summary>
    private static readonly TimeSpan LongestJourney = TimeSpan.FromDays(1);

    /// <param name="last">in ticks, of the same kind of time as now</param>
    public static bool IsOver(long last, TimeSpan pause, DateTime now) => IsOver(new TimeSpan(now.Ticks - last), pause);

    /// <param name="since">less than nothing when its time lies ahead</param>
    public static bool IsOver(TimeSpan since, TimeSpan pause) =>
        since >= pause || -since.Ticks >= Math.Min(pause.Ticks, LongestJourney.Ticks);

    /// <summary>
    /// For what comes once a day: whether the last time was before this day, which begins at one in the morning. Before one it is
    /// still the day before, and that counts from five in the morning on.
    /// </summary>
    /// <inheritdoc cref="IsOver"/>
    public static bool HasBeenDay(long last, DateTime now) =>
        last < (now.Hour >= 1 ? now.Date.AddHours(1) : now.Date.AddHours(5 - 24)).Ticks
        || last >= now.Ticks + LongestJourney.Ticks;
}
