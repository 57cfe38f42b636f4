using System.Globalization;

namespace Pelmora.Presentation.Themes;

/// <summary>
/// Lets every child have the whole of an event, however late it first comes by: what has an offset key is judged by a clock
/// that stood five minutes after its start at that first time. The difference is remembered under the key.
/// </summary>
internal static class TimeOffsets
{
    // What is remembered may come from the cloud, and must not lead the clock out of the calendar.
    private const int FarthestDays = 1000 * 365;

    private static readonly TimeSpan HeadStart = TimeSpan.FromMinutes(5);

    public static DateTime Now => Managers.TimeManager.LocalNow;

    /// <summary>What to add to the clock, for something that has started.</summary>
    public static TimeSpan Find(string key, DateTime start)
    {
        var records = SaveUtil.Misc.DataSet;
        if (TimeSpan.TryParseExact(records.GetValue(key), "c", CultureInfo.InvariantCulture, out var stored)
            && Math.Abs(stored.Days) < FarthestDays)
        {
            return stored;
        }

        var offset = start - (Now - HeadStart);
        records.SetValue(key, offset.ToString("c", CultureInfo.InvariantCulture));
        return offset;
    }
}
