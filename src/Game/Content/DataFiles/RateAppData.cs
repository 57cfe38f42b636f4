namespace Pelmora.Content.DataFiles;

/// <summary>When grown-ups are asked to rate the game.</summary>
public sealed class RateAppData : DataFile
{
    /// <summary>So many times the game must have been played within the period. Ten are remembered.</summary>
    public int SessionsInTimePeriod = 6;
    public int TimePeriodInDays = 3;
    public int MaxTimesDisplayed = 3;
    public int HoursBetweenViews = 1;
}
