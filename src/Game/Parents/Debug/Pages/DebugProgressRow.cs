using Pelmora.Engine.Texts;

namespace Pelmora.Parents.Debug.Pages;

/// <summary>Tells how far something is, with a button that leads it on.</summary>
public abstract class DebugProgressRow : Component
{
    public required Text NameText { get; set; }
    public required Text StatusText { get; set; }
    public required Image StatusImage { get; set; }
    public required Text SetStatusText { get; set; }
    public required Image SetStatusImage { get; set; }

    public abstract void ChangeStatus();
}

/// <summary>One that is planned for some time, and shows its parts when it is chosen.</summary>
public abstract class DebugPlannedRow : DebugProgressRow
{
    private static readonly Color Selected = new(0.9f, 0.9f, 1);
    private static readonly Color Now = new(0, 1, 1, 0.3f);

    public required Image Background { get; set; }
    public required Text DatesText { get; set; }
    public required Image DatesImage { get; set; }
    public abstract string ID { get; }

    public abstract void Select();

    public void SetSelected(bool isSelected) => Background.Color = isSelected ? Selected : Color.White;

    /// <summary>Shows the first time for which it is planned, and tells whether that is now.</summary>
    protected bool ShowDates(List<ScheduleData>? schedule)
    {
        DatesText.Content = "";
        if (schedule?.Find(entry => entry.Reference == ID) is not { } window)
            return false;
        var (start, end) = (DebugDates.Write(window.StartYear, window.StartMonth, window.StartDay),
            DebugDates.Write(window.EndYear, window.EndMonth, window.EndDay));
        DatesText.Content = $"{start}\n{end}";
        if (window.IsCurrent)
            DatesImage.Color = Now;
        return window.IsCurrent;
    }
}
