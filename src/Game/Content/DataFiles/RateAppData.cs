namespace Pelmora.Content.DataFiles;

/// <summary>When grown-ups are asked to rate the game.</summary>
public sealed class RateAppData : DataFile
{
    /// <summary>How often the game must have been played within the period; the last ten times are remembered.</summary>
    public int SessionsInTimePeriod = 6;
    public int TimePeriodInDays = 3;
    public int MaxTimesDisplayed = 3;
    public int HoursBetweenViews = 1;
}
