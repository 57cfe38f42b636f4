namespace Pelmora.Presentation;

/// <summary>A day in the calendar, as data files and saves hold it.</summary>
public sealed class Date
{
    public int Year;
    public int Month;
    public int Day;

    /// <summary>Names the stored time by which the day is later for this child.</summary>
    public string TimeOffsetKey = "";

    public bool IsValid => Year != 0;
}
