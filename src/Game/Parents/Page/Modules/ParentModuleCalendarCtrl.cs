/*
 * Fills a grid with the scheduled windows that have not ended, and builds it again when the
 * language changes. ShowEvents clears the list, spawns two texts for each window, sets the rows to
 * match and switches the module off when nothing is left.
 */
using System.Globalization;
using Pelmora.Engine.Interface.Layouts;
using Pelmora.Engine.Texts;

namespace Pelmora.Parents.Page.Modules;

/// <summary>What happens in the game, and when. It is gone when nothing more is planned.</summary>
public sealed class ParentModuleCalendarCtrl : ParentModuleModule
{
    /// <summary>What each entry looks like; an empty one follows as a gap.</summary>
    public required Template EventText { get; set; }

    /// <summary>The list.</summary>
    public required Node Container { get; set; }

    /// <summary>That of the list.</summary>
    public required Grid ParentLayoutGroup { get; set; }
    public int Columns { get; set; } = 3;

    protected override void OnStart()
    {
        Listen(LocalizationService.LocaleChanged, (_, _) => ShowEvents());
        ShowEvents();
    }

    private static string Describe(ScheduleData window)
    {
        var texts = Managers.LocalizationManager;
        var (name, end) = (texts.GetText(window.Reference), Date(window.EndMonth, window.EndDay));
        return window.IsCurrent
            ? $"{name}\n{texts.GetText("calendar_ends")}    {end}"
            : $"{name}\n{Date(window.StartMonth, window.StartDay)} - {end}";
    }

    /// <summary>
    /// The 14th of March becomes 3/14 or 14/3, as the language has it.
    /// </summary>
    private static string Date(int month, int day)
    {
        var (first, second) = Managers.LocalizationManager.PutsMonthFirst ? (month, day) : (day, month);
        return string.Create(CultureInfo.InvariantCulture, $"{first}/{second}");
    }

    private void ShowEvents()
    {
        // Walks a copy, since destroying a child may change the list of children.
        foreach (var old in Container.Children.ToArray())
            old.Destroy();
        var windows = Managers.DataHub.GetData<CalendarScheduleData>()?.Schedule.FindAll(window => !window.IsPastEndDate) ?? [];
        foreach (var words in windows.SelectMany(window => new[] { Describe(window), "" }))
            EventText.Spawn<Text>(Container).Content = words;
        // Rounds up, then doubles for the gaps: four windows in three columns give (4 + 2) / 3 =
        // 2, so 4 rows. Columns must not be zero.
        ParentLayoutGroup.Rows = 2 * ((windows.Count + Columns - 1) / Columns);
        if (windows.Count == 0)
            Node.IsSwitchedOn = false;
    }
}
