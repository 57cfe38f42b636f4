namespace Pelmora.Presentation.Themes;

/// <summary>A time with a start and an end, to the hour, in which something happens.</summary>
public sealed class ScheduleData : BaseData, IFaulty
{
    public int StartYear = 1;
    public int StartMonth;
    public int StartDay;
    public int StartHour;
    public int EndYear = 1;
    public int EndMonth;
    public int EndDay;
    public int EndHour;

    /// <summary>The days after which news may be shown once more.</summary>
    public int DaysTillRepeat = -1;

    /// <summary>The stretches of play after which news may be shown once more.</summary>
    public int SessionsTillRepeat = -1;

    /// <summary>It comes back every year. Only a <see cref="Scheduler"/> heeds that.</summary>
    public bool IsAnnual;

    /// <summary>The id of what happens.</summary>
    public string Reference = "";

    /// <summary>"false" keeps it out of the news.</summary>
    public string ModalActive = "";

    /// <summary>News are also shown in the stretch of play of this number.</summary>
    public int TargetSession;

    /// <summary>See <see cref="TimeOffsets"/>; none when empty.</summary>
    public string TimeOffsetKey = "";

    public ScheduleData() { }

    public ScheduleData(ScheduleData other)
    {
        Id = other.Id;
        (StartYear, StartMonth, StartDay, StartHour) = (other.StartYear, other.StartMonth, other.StartDay, other.StartHour);
        (EndYear, EndMonth, EndDay, EndHour) = (other.EndYear, other.EndMonth, other.EndDay, other.EndHour);
        (Reference, IsAnnual) = (other.Reference, other.IsAnnual);
    }

    /// <summary>It goes on now, by the child's own calendar.</summary>
    public bool IsCurrent =>
        StartDate() is { } start && EndDate() is { } end && TimeOffsets.Now + Offset() is var now && start <= now && now < end;

    /// <summary>It is over for everybody who has not begun it.</summary>
    public bool IsPastEndDate => EndDate() is { } end && TimeOffsets.Now >= end;

    public string? Fault
    {
        get
        {
            var start = TimeOf(StartYear, StartMonth, StartDay, StartHour);
            var end = TimeOf(EndYear, EndMonth, EndDay, EndHour);
            return start == null ? $"begins on no day: {StartYear}-{StartMonth}-{StartDay}, hour {StartHour}"
                : end == null ? $"ends on no day: {EndYear}-{EndMonth}-{EndDay}, hour {EndHour}"
                : start < end ? null : "ends before it begins";
        }
    }

    public DateTime? StartDate() => Read(StartYear, StartMonth, StartDay, StartHour, "Invalid Start Date");

    public DateTime? EndDate() => Read(EndYear, EndMonth, EndDay, EndHour, "Invalid End Date");

    public TimeSpan Offset() => TimeOffsetKey.Length > 0 && StartDate() is { } start && start <= TimeOffsets.Now
        ? TimeOffsets.Find(TimeOffsetKey, start)
        : TimeSpan.Zero;

    private static DateTime? TimeOf(int year, int month, int day, int hour) =>
        Date.IsDay(year, month, day) && hour is >= 0 and <= 23 ? new(year, month, day, hour, 0, 0) : null;

    private DateTime? Read(int year, int month, int day, int hour, string fault)
    {
        var time = TimeOf(year, month, day, hour);
        if (time == null)
            Log.Error(fault);
        return time;
    }
}
