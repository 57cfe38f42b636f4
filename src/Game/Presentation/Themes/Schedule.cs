namespace Pelmora.Presentation.Themes;

/// <summary>The windows of one calendar.</summary>
public sealed class SchedulesData : BaseData
{
    /// <summary>The name under which this computer remembers which windows are open.</summary>
    public string Tag = "";
    public List<ScheduleData> Schedule = [];
}

/// <summary>A window of whole days, the same for everybody on earth. An annual one is the latest that has begun.</summary>
public sealed class Schedule : IComparable<Schedule>
{
    /// <summary>Throws <see cref="ArgumentOutOfRangeException"/> when start or end are no days.</summary>
    public Schedule(ScheduleData data)
    {
        (Id, Reference) = (data.Id, data.Reference);
        var now = App.Current.Clock.UtcNow;
        Start = DayOf(data.IsAnnual ? now.Year : data.StartYear, data.StartMonth, data.StartDay);
        if (data.IsAnnual && Start > now)
            Start = Start.AddYears(-1);
        End = DayOf(data.IsAnnual ? Start.Year + data.EndYear - data.StartYear : data.EndYear, data.EndMonth, data.EndDay);
        if (data.IsAnnual && End < Start)
            End = End.AddYears(1);
    }

    /// <summary>One that is opened by hand, for a day.</summary>
    public Schedule(string reference)
    {
        (Id, Reference) = ("empty", reference);
        Start = App.Current.Clock.UtcNow;
        End = Start.AddDays(1);
    }

    public string Id { get; }
    public DateTime Start { get; }

    /// <summary>The first moment after it.</summary>
    public DateTime End { get; }

    /// <summary>The id of what the window is for.</summary>
    public string Reference { get; }

    public bool IsActive => App.Current.Clock.UtcNow is var now && Start <= now && now < End;
    public bool IsPast => App.Current.Clock.UtcNow >= End;

    /// <summary>The one that ends earlier comes first.</summary>
    public int CompareTo(Schedule? other) => other == null ? 1 : End.CompareTo(other.End);

    /// <summary>The last day of February stands in for a 29th that its year does not have.</summary>
    private static DateTime DayOf(int year, int month, int day) =>
        new(year, month, month == 2 && day == 29 ? DateTime.DaysInMonth(year, month) : day, 0, 0, 0, DateTimeKind.Utc);
}
