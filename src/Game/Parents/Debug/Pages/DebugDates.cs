using Pelmora.Engine.Texts;

namespace Pelmora.Parents.Debug.Pages;

/// <summary>How the lists write days: month, day and year.</summary>
internal static class DebugDates
{
    private static readonly Color Now = new(0, 1, 1, 0.3f);

    public static string Write(int year, int month, int day) => $"{month}/{day}/{year}";

    /// <summary>Shows the first time for which a quest or an event is planned, and tells whether that is now.</summary>
    public static bool Show(List<ScheduleData>? schedule, string reference, Text text, Image box)
    {
        text.Content = "";
        if (schedule?.Find(entry => entry.Reference == reference) is not { } window)
            return false;
        text.Content = $"{Write(window.StartYear, window.StartMonth, window.StartDay)}\n{Write(window.EndYear, window.EndMonth, window.EndDay)}";
        if (window.IsCurrent)
            box.Color = Now;
        return window.IsCurrent;
    }
}
