namespace Pelmora.Parents.Debug.Pages;

/// <summary>How the lists write days: month, day and year.</summary>
internal static class DebugDates
{
    public static string Write(int year, int month, int day) => $"{month}/{day}/{year}";
}
