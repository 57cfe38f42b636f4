namespace Pelmora.Presentation.Themes;

/// <summary>Something scheduled that is on, and who has switched it on.</summary>
public sealed class SavedSchedule
{
    public string Tag = "";
    public string ScheduleId = "";

    public SavedSchedule() { }

    public SavedSchedule(string tag, string scheduleId) => (Tag, ScheduleId) = (tag, scheduleId);
}
