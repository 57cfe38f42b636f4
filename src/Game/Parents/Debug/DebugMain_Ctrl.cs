namespace Pelmora.Parents.Debug;

/// <summary>The menu of those who work on the game: a column of tabs, and the page of the one that was chosen.</summary>
public sealed class DebugMain_Ctrl : DialogController
{
    private const float TabStep = 125;

    private int _activeSection = -1;

    /// <summary>The pages, in the order of their tabs.</summary>
    public required IReadOnlyList<DebugContent_Controller> Sections { get; set; }
    public required Node TabContainer { get; set; }

    /// <summary>The page that shows when the menu opens.</summary>
    public int StartSection { get; set; }

    private DebugContent_Controller? ActivePage => Sections.ElementAtOrDefault(_activeSection);

    public void ActivateSection(DebugMenuTab_Module tab)
    {
        ActivePage?.Deactiviate();
        _activeSection = tab.SectionIndex;
        ActivePage?.Activate();
    }

    public override void SelectModule(DialogModule module)
    {
        if (module is DebugMenuTab_Module tab)
            ActivateSection(tab);
    }

    public void Close() => Managers.DialogManager.Remove(Name);

    protected override void OnInitialize()
    {
        var start = LoadTabs();
        foreach (var page in Sections.Skip(1))
            page.Deactiviate();
        if (start != null)
            ActivateSection(start);
    }

    protected override void OnTerminate() => ActivePage?.Terminate();

    private DebugMenuTab_Module? LoadTabs()
    {
        DebugMenuTab_Module? start = null;
        foreach (var (index, page) in Sections.Index())
        {
            var tab = AddModule<DebugMenuTab_Module>("DebugMenuModule", TabContainer, new(0, -TabStep * index))!;
            tab.SetData(page.SectionName, index);
            (page.MyTab, tab.Node.Name) = (tab, page.Node.Name);
            if (index == StartSection)
                start = tab;
        }

        return start;
    }
}
