namespace Pelmora.Activities.Learning.Letters;

/// <summary>Which pack of words or sums is played on a day.</summary>
public static class WordPacks
{
    /// <summary>
    /// The last running event decides, else the wish of the launch, else the schedule's default. None without any pack.
    /// </summary>
    public static WordPackData? Choose(LettersData data, LettersScheduleData schedule, bool isMath,
        string targetPackId, DateTime utcNow)
    {
        var (packs, events, defaultId) = isMath
            ? (data.Equations, schedule.EquationEvents, schedule.DefaultEquationPackId)
            : (data.Words, schedule.WordEvents, schedule.DefaultWordPackId);
        var id = events.FindLast(dated => IsActive(dated, utcNow))?.WordPackId
            ?? (targetPackId.Length > 0 ? targetPackId : defaultId);
        return packs.FindLast(pack => pack.Id == id) ?? packs.FirstOrDefault();
    }

    private static bool IsActive(LettersScheduleEvent dated, DateTime now) =>
        DayOf(dated.StartYear, dated.StartMonth, dated.StartDay) <= now
        && now <= DayOf(dated.EndYear, dated.EndMonth, dated.EndDay);

    /// <summary>None for a day that no calendar has; such an event never comes.</summary>
    private static DateTime? DayOf(int year, int month, int day) =>
        year is >= 1 and <= 9999 && month is >= 1 and <= 12 && day >= 1 && day <= DateTime.DaysInMonth(year, month)
            ? new(year, month, day)
            : null;
}
