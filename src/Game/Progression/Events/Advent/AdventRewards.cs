namespace Pelmora.Progression.Events.Advent;

/// <summary>Some days of the advent calendar bring winter into an activity.</summary>
public static class AdventRewards
{
    public const string EventId = "AdventCalendar2023";

    /// <summary>The months in which what was earned shows.</summary>
    public static bool IsWinter => Managers.TimeManager.LocalNow.Month is 12 or 1;

    /// <param name="dayId">such as "Day19"</param>
    public static bool IsEarned(string dayId, string eventId = EventId) =>
        SaveUtil.Events.EarnedRewardIDs.Contains(eventId + dayId);
}
