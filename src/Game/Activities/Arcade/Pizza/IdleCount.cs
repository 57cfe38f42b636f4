namespace Pelmora.Activities.Arcade.Pizza;

/// <summary>Counts how long a child does nothing.</summary>
internal static class IdleCount
{
    /// <summary>
    /// Called in each idle frame; true in the one in which the time is up. Whoever sets the count back to 0 waits anew.
    /// </summary>
    public static bool IsDue(ref float seconds, float limit)
    {
        if (seconds >= limit)
            return false;
        seconds += App.Current.Clock.DeltaSeconds;
        return seconds >= limit;
    }
}
