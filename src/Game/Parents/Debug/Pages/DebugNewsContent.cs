/*
 * Fills three lists of news from the news manager and keeps the rows of each, so that one list can
 * be cleared and loaded again without the others. The lists are built in Initialize, while the
 * reasons against showing news are asked for at each Activate. A row does not know the page: its
 * unview button sends a signal with the id, which MarkAsUnViewed hears between Initialize and
 * OnTerminate.
 */
using System.Globalization;
using Pelmora.Engine.Texts;

namespace Pelmora.Parents.Debug.Pages;

/// <summary>Lists the news that wait, that are still to come and that were seen, and says why none may be shown now.</summary>
public sealed class DebugNewsContent : DebugContent_Controller
{
    private const float RowHeight = 60;

    private readonly List<NewsItem_Module> _queued = [];
    private readonly List<NewsItem_Module> _upcoming = [];
    private readonly List<NewsItem_Module> _viewed = [];

    public required Node QueuedContainer { get; set; }
    public required Node UpcomingContainer { get; set; }
    public required Node ViewedContainer { get; set; }

    /// <summary>When news came up by themselves for the last time.</summary>
    public required Text LastAlert { get; set; }
    public required Text CriteriaTitleLabel { get; set; }
    public required Text CriteriaFailureReasonsLabel { get; set; }

    private static NewsManager News => Managers.NewsManager;

    public override void Activate()
    {
        base.Activate();
        var reasons = News.GetFailedCriteria();
        CriteriaTitleLabel.Content = reasons.Count == 0 ? "Can show news :)" : "Can't show news :(";
        // Puts each reason on a line of its own with a dash. The first dash is added by hand, as
        // Join writes only between entries.
        CriteriaFailureReasonsLabel.Content = reasons.Count == 0 ? "" : "- " + string.Join("\n- ", reasons);
    }

    public void MarkAsUnViewed(string id)
    {
        Log.Message("Unview News Feed: " + id);
        // Must come before the lists are loaded again, as they are read from the manager. An item
        // may move from the viewed to the upcoming list, so both are rebuilt; the queue is left
        // alone.
        News.MarkNewsAsNotviewed(id, saveToDevice: true);
        ClearUpcoming();
        ClearViewed();
        LoadUpcommingNews();
        LoadViewedNews();
    }

    public void ResetViewHistory()
    {
        Log.Message("Resest News Feed History");
        // The ids are copied first, because each call clears and refills _viewed. They are taken
        // from the last row to the first.
        foreach (var id in _viewed.Select(row => row.GetId).Reverse().ToArray())
            MarkAsUnViewed(id);
    }

    public void ClearAlertQueue()
    {
        News.ClearQueue();
        ClearQueued();
        LoadQueuedNews();
    }

    protected override void Initialize()
    {
        // Clearing first keeps rows from doubling when the page is initialized again.
        ClearQueued();
        ClearUpcoming();
        ClearViewed();
        LoadQueuedNews();
        LoadViewedNews();
        LoadUpcommingNews();
        Listen(SignalType.MarkNewsFeedAsUnViewed, MarkAsUnViewed);
    }

    protected override void OnTerminate()
    {
        StopListening(SignalType.MarkNewsFeedAsUnViewed, MarkAsUnViewed);
        // With the listener gone the page must not count as initialized, as only Initialize adds
        // it back.
        IsInitialized = false;
    }

    private void LoadQueuedNews() => Load(News.GetQueuedList(), _queued, QueuedContainer, canUnview: false);
    private void LoadUpcommingNews() => Load(News.GetUpcommingNewsList(), _upcoming, UpcomingContainer, canUnview: false);

    private void LoadViewedNews()
    {
        Load(News.GetViewedNewsList(), _viewed, ViewedContainer, canUnview: true);
        // Refreshed here, so the time is also renewed whenever an item is marked as not viewed.
        LastAlert.Content = News.LastAlertView.ToString(CultureInfo.CurrentCulture);
    }

    private void ClearQueued() => Clear(_queued, QueuedContainer);
    private void ClearUpcoming() => Clear(_upcoming, UpcomingContainer);
    private void ClearViewed() => Clear(_viewed, ViewedContainer);

    /// <summary>
    /// Expects an emptied list and container, since rows are placed from index 0: the third one is
    /// at index 2.
    /// </summary>
    private void Load(List<NewsItemData> items, List<NewsItem_Module> rows, Node container, bool canUnview)
    {
        foreach (var (index, item) in items.Index())
        {
            var row = AddRow<NewsItem_Module>("NewsItemModule", container, index, RowHeight);
            row.SetUp(item, canUnview);
            rows.Add(row);
        }
    }

    private void Clear(List<NewsItem_Module> rows, Node container)
    {
        // The rows must be destroyed while the list still holds them; emptied first, it would
        // leave them on screen.
        rows.ForEach(DestroyModule);
        rows.Clear();
        SetHeight(container, 0);
    }
}

/// <summary>News in a list.</summary>
public sealed class NewsItem_Module : DialogModule
{
    public required Text Id { get; set; }
    public required Text Title { get; set; }
    public required Text Date { get; set; }
    public required Node Unview { get; set; }

    /// <summary>News are shown in the world only.</summary>
    public required Node ForceShowNewsButton { get; set; }
    public string GetId { get; private set; } = "";

    public void SetUp(NewsItemData item, bool canUnview)
    {
        (GetId, Id.Content, Title.Content) = (item.ID, item.ID, $"{item.Source}");
        Date.Content =
            $"{DebugDates.Write(item.StartYear, item.StartMonth, item.StartDay)} : {DebugDates.Write(item.EndYear, item.EndMonth, item.EndDay)}";
        Unview.IsSwitchedOn = canUnview;
        // Set once when the row is filled, so it tells whether there was a world at that moment.
        ForceShowNewsButton.IsSwitchedOn = WorldEnvironment.S_World_Environment != null;
    }

    public void ShowNews()
    {
        // The news manager runs the steps, not this row, so they are not tied to the dialog
        // removed next.
        Managers.NewsManager.Run(Managers.NewsManager.ForceShowNews(GetId));
        Managers.DialogManager.Remove("DebugDialog");
    }

    public void SelectUnview() => Signal.Send(SignalType.MarkNewsFeedAsUnViewed, GetId);
}
