namespace Pelmora.Presentation.Themes;

/// <summary>Stands in its scene only at one time of the year.</summary>
public class TimedObject : Component
{
    public int StartDay { get; set; }
    public int StartMonth { get; set; }

    /// <summary>The first day on which it is gone again.</summary>
    public int EndDay { get; set; }
    public int EndMonth { get; set; }

    public bool IsCurrent => IsCurrentInYear(StartDay, StartMonth, EndDay, EndMonth);

    /// <summary>Whether today lies between two days of the year; the new year may lie between them too.</summary>
    public static bool IsCurrentInYear(int startDay, int startMonth, int endDay, int endMonth)
    {
        if (ManagerDirector.Inst == null)
            return false;
        var now = Managers.TimeManager.UtcNow;
        var (startYear, endYear) = (now.Year, now.Year);
        if ((endMonth, endDay).CompareTo((startMonth, startDay)) < 0)
        {
            if (now.Month <= 6)
                startYear--;
            else
                endYear++;
        }

        return new Date(startYear, startMonth, startDay).IsCurrent && !new Date(endYear, endMonth, endDay).IsCurrent;
    }

    protected override void OnStart() => Node.IsSwitchedOn = IsCurrent;
}
