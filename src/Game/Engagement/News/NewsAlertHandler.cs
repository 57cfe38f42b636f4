namespace Pelmora.Engagement.News;

/// <summary>Holds the news that are due, and shows one when nothing speaks against it.</summary>
public sealed class NewsAlertHandler
{
    [NamesDialog] internal const string NewsDialog = "NewsDialog";
    private const float LongestLoadSeconds = 4;

    private readonly NewsManager _manager;
    private readonly List<NewsItemData> _queue = [];
    private readonly Dictionary<string, NewsFeedItem> _news = [];
    private readonly NewsAlertLimits _limits = new();
    private readonly INewsAlertHandlerCriteria[] _criteria;

    public NewsAlertHandler(NewsManager manager)
    {
        _manager = manager;
        _criteria =
        [
            new QuestManagerDialogNotOpenCriteria(),
            new EnoughTotalRewardsCriteria(),
            new NotFirstSessionCriteria(),
            new NotEducationAccountCriteria(),
            new FTUETutorialCompleteCriteria(),
            new QuestManagerNotPreventingNewsCriteria(),
            new NotificationManagerNotSuppressingNewsCriteria(),
            new EnoughTimePassedCriteria(_limits),
            new NotTooManyAlertsThisSessionCriteria(_limits),
            new NotTooManyAlertsTodayCriteria(_limits),
        ];
    }

    /// <summary>News are coming up, or up.</summary>
    public bool IsShowingNews { get; internal set; }
    public DateTime LastAlert => _limits.LastAlert;

    public void Initialize() => LoadData();

    public void LoadData()
    {
        var information = Managers.DataHub.GetData<NewsInformationData>();
        if (information != null)
        {
            _news.Clear();
            foreach (var news in information.News)
                _news.TryAdd(news.Id, new(news));
        }

        _limits.Load(information?.AlertSettings);
    }

    public void QueueAlert(NewsItemData item)
    {
        if (!_news.ContainsKey(item.Type))
            Log.Warning($"Attempted to Queue a news feed but the feed: {item.Type} could not be found.");
        else if (!_queue.Any(queued => queued.ID == item.ID))
            _queue.Add(item);
    }

    /// <summary>The next one first.</summary>
    public List<NewsItemData> GetQueuedList() => [.. _queue];

    /// <summary>Also forgets that any was ever shown by itself.</summary>
    public void ClearQueue()
    {
        _queue.Clear();
        _limits.Clear();
        Managers.SaveManager.SaveDeviceData();
    }

    /// <summary>Why no news may be shown now.</summary>
    public List<string> GetFailedCriteria() =>
        [.. _criteria.Where(criterion => !criterion.IsEligible).Select(criterion => criterion.FailureDebugString)];

    /// <summary>Shows the next news if nothing speaks against it. The task ends when they are up.</summary>
    public IEnumerator<Step> EvaluateShowAlert()
    {
        if (_queue.Count == 0 || !Attention.IsFree)
            yield break;
        if (GetFailedCriteria() is { Count: > 0 } reasons)
        {
            Tell("Not showing news because:" + string.Concat(reasons.Select(reason => $"\n\t- {reason}")));
            yield break;
        }

        _limits.StartNewDay();
        yield return Step.Through(ShowNextAlert());
    }

    public IEnumerator<Step> ShowNextAlert()
    {
        if (Managers.GetManager<DeepLinkManager>() is { OpeningDeepLink: true })
            yield break;
        while (_queue is [var item, ..])
        {
            _queue.RemoveAt(0);
            if (CanShow(item))
            {
                yield return Step.Through(ForceShowNews(item));
                yield break;
            }

            Log.Error($"[AlertQueue] Unable to find next Alert: {item.Type}");
        }
    }

    /// <summary>Shows news at once, whatever speaks against it.</summary>
    public IEnumerator<Step> ForceShowNews(NewsItemData item)
    {
        if (!_news.TryGetValue(item.Type, out var news))
            yield break;
        // The child may have asked for it, at the sign in the street, and then need not be told.
        _queue.Remove(item);
        _limits.CountAlert();
        _manager.AddViewedNews(item);
        Managers.SaveManager.SaveDeviceData();
        yield return Step.Through(LaunchNewsDialog(new(news.Data.Copy())));
    }

    /// <summary>The task ends when the panel is up, or is given up because it does not load.</summary>
    public IEnumerator<Step> LaunchNewsDialog(NewsFeedItem item)
    {
        if (item.Data.Prefab.Length == 0)
            yield break;
        IsShowingNews = true;
        var hasEntered = false;
        yield return Step.After(
            Managers.DialogManager.ShowAsync<NewsDialog_Ctrl>(NewsDialog, "Dialog", dialog => dialog.Setup(item), success =>
            {
                Log.Warning("[AlertQueue] News Dialog Finished Entering", isRoutine: true);
                (hasEntered, IsShowingNews) = (true, success);
            }));

        yield return Step.Within(LongestLoadSeconds, () => hasEntered);
        if (hasEntered)
        {
            yield return Step.NextFrame;
            yield break;
        }

        Log.Warning("[AlertQueue] News Dialog Loading Timed out.", isRoutine: true);
        // The child must not sit before an empty screen, and others wait until no news are shown.
        Managers.DialogManager.GetActiveDialog<NewsDialog_Ctrl>(NewsDialog)?.EnterFail();
        IsShowingNews = false;
    }

    public void StartNewSession()
    {
        _limits.StartNewSession();
        if (Managers.LocationManager is { IsReady: true, CurrentLocation.EnableAlerts: true } && !IsShowingNews)
            _manager.Run(EvaluateShowAlert());
    }

    private static void Tell(string text) => Log.Message($"[NewsAlertHandler] {text}");

    private bool CanShow(NewsItemData item) => _news.TryGetValue(item.Type, out var news)
        && !(news.Data.HideOnFirstSession && Managers.SaveManager.DeviceSave.SessionTimestamps.Count == 0);
}
