namespace Pelmora.Presentation.Themes;

/// <summary>A day in the calendar, as data files and saves hold it: from then on something is there.</summary>
public sealed class Date : IFaulty
{
    public int Year;
    public int Month;
    public int Day;

    /// <summary>See <see cref="TimeOffsets"/>; none when empty.</summary>
    public string TimeOffsetKey = "";

    public Date() { }

    public Date(int year, int month, int day) => (Year, Month, Day) = (year, month, day);

    public bool IsValid => Year != 0;

    public string? Fault => IsValid && !IsDay(Year, Month, Day) ? $"no day is {Year}-{Month}-{Day}" : null;

    /// <summary>Its beginning. What is no day counts as long past.</summary>
    public DateTime Time
    {
        get
        {
            if (Year < 1 || Month < 1 || Day < 1)
                return DateTime.MinValue;
            if (Year > DateTime.MaxValue.Year)
                return DateTime.MaxValue;
            if (Month > 12)
                Log.Error($"Invalid Month: {Month}");
            else if (Day > DateTime.DaysInMonth(Year, Month))
                Log.Error($"Invalid Day: {Day} For Month: {Month}");
            else
                return new(Year, Month, Day);
            return DateTime.MinValue;
        }
    }

    public bool IsCurrentWithoutOffset => Time < TimeOffsets.Now;

    /// <summary>The day has come, by the child's own calendar.</summary>
    public bool IsCurrent => Time < TimeOffsets.Now + Offset();

    public TimeSpan Offset() =>
        TimeOffsetKey.Length > 0 && IsCurrentWithoutOffset ? TimeOffsets.Find(TimeOffsetKey, Time) : TimeSpan.Zero;

    /// <summary>More than this time has passed since the day began.</summary>
    public bool HasPassedRange(TimeSpan range) => TimeOffsets.Now - Time > range;

    internal static bool IsDay(int year, int month, int day) =>
        year is >= 1 and <= 9999 && month is >= 1 and <= 12 && day >= 1 && day <= DateTime.DaysInMonth(year, month);
}
