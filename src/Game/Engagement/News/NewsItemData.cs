namespace Pelmora.Engagement.News;

/// <summary>Which calendar an item of the news comes from.</summary>
public enum NewsDataSource
{
    News,
    TacoTuesday,
    Theme,
}

/// <summary>The news that a panel shows.</summary>
public sealed class NewsFeedItem(NewsData data)
{
    public NewsData Data => data;
}

/// <summary>News with the time in which they are shown.</summary>
public sealed class NewsItemData
{
    private readonly TimeSpan _offset;
    private readonly DateTime? _start;
    private readonly DateTime? _end;

    public NewsItemData(ScheduleData window, ThemeData? theme = null)
    {
        ID = window.Id;
        (Type, Description, Source) = theme == null
            ? (window.Reference, "", NewsDataSource.News)
            : (theme.NewsFeedId, theme.ThemeName, NewsDataSource.Theme);
        (StartYear, StartMonth, StartDay) = (window.StartYear, window.StartMonth, window.StartDay);
        (EndYear, EndMonth, EndDay) = (window.EndYear, window.EndMonth, window.EndDay);
        (DaysTillRepeat, SessionsTillRepeat, TargetSession) =
            (window.DaysTillRepeat, window.SessionsTillRepeat, window.TargetSession);
        (_offset, _start, _end) = (window.Offset(), window.StartDate(), window.EndDate());
    }

    public string ID { get; }

    /// <summary>The id of the news that it shows.</summary>
    public string Type { get; }
    public string Description { get; }
    public NewsDataSource Source { get; }
    public int StartYear { get; }
    public int StartMonth { get; }
    public int StartDay { get; }
    public int EndYear { get; }
    public int EndMonth { get; }
    public int EndDay { get; }

    // The days, and the stretches of play, after which it may be shown once more; below 1 never.
    public int DaysTillRepeat { get; }
    public int SessionsTillRepeat { get; }

    /// <summary>It is also shown in the stretch of play of this number, whatever the day.</summary>
    public int TargetSession { get; }

    public bool IsCurrent => _start is { } start && _end is { } end
        && (TargetSession >= 1 && Managers.SaveManager.DeviceSave.SessionCount == TargetSession || start <= Now && Now < end);

    /// <summary>It tells of what is always there.</summary>
    public bool IsForGood => EndYear == DateTime.MaxValue.Year;

    public bool IsFuture => _start is { } start && _end is { } end && Now < start && Now < end;

    private DateTime Now => Managers.TimeManager.LocalNow + _offset;
}
