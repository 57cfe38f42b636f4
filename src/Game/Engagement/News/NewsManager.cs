namespace Pelmora.Engagement.News;

/// <summary>
/// Knows what is new in the game and which of it this computer has shown, and has the rest shown when its time has come.
/// </summary>
public sealed class NewsManager : ManagerBase
{
    private readonly NewsAlertHandler _alerts;
    private readonly DeviceSaveFile.ViewedData _viewed = new();
    private readonly OrderedDictionary<string, NewsItemData> _news = [];
    private DateTime _lastEvaluation;

    public NewsManager() => _alerts = new(this);

    /// <summary>By their ids, in the order of the calendars.</summary>
    public IReadOnlyDictionary<string, NewsItemData> News => _news;

    /// <summary>In local time.</summary>
    public DateTime LastAlertView => _alerts.LastAlert;

    /// <summary>News are coming up, or up.</summary>
    public bool IsShowingNews => _alerts.IsShowingNews;

    private static DeviceSaveFile Device => Managers.SaveManager.DeviceSave;
    private static bool IsSilent => Managers.AccountManager.IsEducationAccount;

    public override IEnumerator<Step> RunInitialization()
    {
        _alerts.Initialize();
        yield return Step.Through(ReadSchedules());
        InitState = InitState.Initialized;
    }

    public override IEnumerator<Step> RunSetup()
    {
        yield return Step.Through(ReadSchedules());
        InitState = InitState.Complete;
    }

    public bool ContainsNews(string id) => _news.ContainsKey(id);
    public bool IsNewsCurrent(string id) => _news.TryGetValue(id, out var item) && IsNewsCurrent(item);
    public bool IsNewsCurrent(NewsItemData item) => item.IsCurrent;
    public bool IsNewsFuture(string id) => _news.TryGetValue(id, out var item) && IsNewsFuture(item);
    public bool IsNewsFuture(NewsItemData item) => item.IsFuture;

    /// <summary>Queues all news that this computer has not shown yet, or so long ago that they may come again.</summary>
    public void EvaluateForNewNews()
    {
        if (IsSilent)
            return;
        // A child who plays once in a while would else hear of the first ones again and again, and never of the last.
        foreach (var item in _news.Values.OrderBy(item => item.IsForGood && WasNewsViewed(item.ID)))
        {
            if (MayBeShown(item) && item.IsCurrent)
                QueueNews(item);
        }

        RememberViewed();
        var today = Managers.TimeManager.LocalNow.Date;
        if (_lastEvaluation.Date != today)
            Device.LastNewsEval = (_lastEvaluation = today).Ticks;
        Managers.SaveManager.SaveDeviceData();
    }

    public void QueueNews(NewsItemData item) => _alerts.QueueAlert(item);

    /// <summary>Queues news whatever their dates are.</summary>
    public void ForceQueueNews(string id)
    {
        if (!IsSilent && _news.TryGetValue(id, out var item))
            QueueNews(item);
    }

    /// <summary>Shows news at once, whatever speaks against it. The task ends when they are up.</summary>
    public IEnumerator<Step> ForceShowNews(string id)
    {
        if (!IsSilent && !IsShowingNews && _news.TryGetValue(id, out var item))
            yield return Step.Through(_alerts.ForceShowNews(item));
    }

    public bool WasNewsViewed(string id) => _viewed.Contains(id);

    /// <summary>Whoever calls this saves the document of the computer.</summary>
    public void AddViewedNews(NewsItemData item)
    {
        _viewed.Add(item.ID, Managers.TimeManager.LocalNow.Ticks, Device.SessionCount);
        RememberViewed();
    }

    public void MarkNewsAsNotviewed(string id, bool saveToDevice)
    {
        _viewed.Remove(id);
        RememberViewed();
        if (saveToDevice)
            Managers.SaveManager.SaveDeviceData();
    }

    public List<NewsItemData> GetViewedNewsList() => [.. _news.Values.Where(item => WasNewsViewed(item.ID))];
    public List<NewsItemData> GetUpcommingNewsList() => [.. _news.Values.Where(item => item.IsFuture)];

    /// <inheritdoc cref="NewsAlertHandler.GetQueuedList"/>
    public List<NewsItemData> GetQueuedList() => _alerts.GetQueuedList();

    /// <inheritdoc cref="NewsAlertHandler.ClearQueue"/>
    public void ClearQueue() => _alerts.ClearQueue();

    /// <inheritdoc cref="NewsAlertHandler.GetFailedCriteria"/>
    public List<string> GetFailedCriteria() => _alerts.GetFailedCriteria();

    public void StartNewSession() => _alerts.StartNewSession();

    /// <inheritdoc cref="NewsAlertHandler.EvaluateShowAlert"/>
    public IEnumerator<Step> EvaluateShowAlert()
    {
        _alerts.IsShowingNews = false;
        return _alerts.EvaluateShowAlert();
    }

    /// <summary>The panel has gone.</summary>
    /// <param name="news">what it has shown; none when it never got anything to show</param>
    public void HandleNewsFeedComplete(NewsData? news)
    {
        _alerts.IsShowingNews = false;
        Managers.SoundManager.MuteAllSpatialSFX(false);
        if (news != null)
            Signal.Send(SignalType.FinishShowNewsAlert, news);
    }

    private bool MayBeShown(NewsItemData item) => _viewed[item.ID] is not { } view
        || item.DaysTillRepeat >= 1 && Waiting.IsOver(view.TimeSinceLastViewed, TimeSpan.FromDays(item.DaysTillRepeat))
        || item.SessionsTillRepeat >= 1 && view.SessionsSinceLastViewed >= item.SessionsTillRepeat;

    private void RememberViewed() => Device.Viewed = new(_viewed);

    private IEnumerator<Step> ReadSchedules()
    {
        _lastEvaluation = new(Device.LastNewsEval);
        foreach (var view in Device.Viewed.Data)
            _viewed.Add(view);

        // What stands in both calendars is told as the first one says.
        foreach (var window in Managers.DataHub.GetData<NewsScheduleData>()?.Schedule ?? [])
        {
            if (window.ModalActive != "false" && !_news.ContainsKey(window.Id))
                _news.Add(window.Id, new(window));
        }

        yield return Step.NextFrame;
        var calendar = Managers.DataHub.GetData<ThemesData>();
        foreach (var window in calendar?.Schedule.Schedule ?? [])
        {
            if (!_news.ContainsKey(window.Id))
                _news.Add(window.Id, new(window, calendar!.Themes.Find(theme => theme.Id == window.Reference)));
        }

        yield return Step.NextFrame;
        EvaluateForNewNews();
    }
}
