namespace Pelmora.Progression.Events;

/// <summary>
/// Knows which events take place now, shows the way to them on the maps, and credits a day when its activity has been played.
/// </summary>
public sealed class EventManager : ManagerBase
{
    /// <summary>
    /// What an event dialog leaves in the state of a location, to be shown again when the child comes back there.
    /// </summary>
    public const string StateRecord = "Event";
    public const string LaunchDialog = "LaunchDialog";
    [NamesSoundBundle] public const string GeneralSounds = "audio/events/general";

    /// <summary>From these the child finds the way to an event.</summary>
    [NamesLocation] private static readonly string[] Maps = ["World", "ActivityMap", "LabMap", "ColoringMap"];
    private static readonly TimeSpan LongestUnchecked = TimeSpan.FromHours(1);

    private readonly List<EventInformation> _events = [];

    /// <summary>Those whose dialog was open when the child left the last location.</summary>
    private List<EventInformation> _leftOpen = [];
    private bool _isInitialized;
    private long _lastRefreshTime;
    private bool _launchedActivity;
    private string _currentEventRewardID = "";

    /// <summary>Those that take place now.</summary>
    public IReadOnlyList<EventInformation> Events => _events;
    public bool HasActiveEvent => _events.Count > 0;
    public bool HasDialogOpen => _events.Exists(one => Managers.DialogManager.IsActiveUI(one.Dialog));
    public bool HasCalloutDialogOpen => _events.Exists(one => Managers.DialogManager.IsActiveUI(one.DialogCallout));

    /// <summary>The event from which the child was sent to play, and to which it comes back.</summary>
    private static string DialogLeft
    {
        get
        {
            var dialog = "";
            Managers.LocationManager.GetCurrentLocationStateSave().GetString(StateRecord, LaunchDialog, ref dialog);
            return dialog;
        }
    }

    public override IEnumerator<Step> RunInitialization()
    {
        Initialize();
        InitState = InitState.Initialized;
        yield return Step.NextFrame;
    }

    public override IEnumerator<Step> RunSetup()
    {
        Initialize();
        InitState = InitState.Complete;
        yield return Step.NextFrame;
    }

    public override IEnumerator<Step> Reset(Action<string>? finished = null)
    {
        yield return Step.Through(RunInitialization());
        finished?.Invoke("");
    }

    /// <summary>None when it does not take place now.</summary>
    public EventInformation? Find(string eventId) => _events.FindLast(one => one.Id == eventId);

    /// <summary>An event sends the child to play; what is completed next counts for it.</summary>
    /// <param name="dayId">the only day that this can earn; empty for every open day with that activity</param>
    public void LaunchEventActivity(string dayId) => (_currentEventRewardID, _launchedActivity) = (dayId, true);

    /// <summary>The child is back at the event without having made anything. What it makes later is not for the event.</summary>
    public void ForgetLaunch() => _launchedActivity = false;

    public void CompleteActivity(string activity)
    {
        if (!_launchedActivity)
            return;
        _launchedActivity = false;
        foreach (var one in _events)
        {
            foreach (var day in one.EventRewards)
            {
                if (!day.ActivityNames.Contains(activity) || !day.Date.IsCurrent
                    || _currentEventRewardID.Length > 0 && _currentEventRewardID != day.Id)
                    continue;
                SaveUtil.Events.EarnReward(day.KeyIn(one.Id));
                Save();
            }
        }
    }

    /// <summary>Opens an event that takes place now.</summary>
    public void DisplayEventDialog(string eventId)
    {
        if (_events.Find(one => one.Id == eventId) is not { } found)
            return;
        if (found.Dialog.Length > 0)
            Managers.DialogManager.ShowAsync(found.Dialog, "ForegroundDialog");
        else if (found.Scene.Length > 0)
            Managers.LocationManager.GoTo(found.Scene);
    }

    /// <summary>Takes away the ways to all events.</summary>
    public void RemoveDialogs()
    {
        foreach (var one in _events.Where(one => one.DialogCallout.Length > 0))
            Managers.DialogManager.Remove(one.DialogCallout);
    }

    /// <summary>Looks at the calendar again.</summary>
    public void Refresh()
    {
        RemoveDialogs();
        _events.Clear();
        Setup();
    }

    /// <summary>For whoever works on the game: nothing was ever earned.</summary>
    public void ResetAllEvents()
    {
        SaveUtil.Events.Reset();
        Save();
    }

    /// <summary>Writes what was earned and handed out.</summary>
    internal static void Save() => Managers.SaveManager.StartSavePlayerRecordCoroutine(SaveRecordType.Events, force: true);

    /// <summary>Gives the sticker for all days of an event, and only once.</summary>
    internal static void EarnSticker(string eventId)
    {
        if (SaveUtil.Quests.HasSticker(eventId))
            return;
        SaveUtil.Quests.EarnSticker(eventId);
        Managers.SaveManager.StartSavePlayerRecordCoroutine(SaveRecordType.Quests, force: true);
    }

    private void Initialize()
    {
        if (_isInitialized)
            return;
        Listen(SceneTree.Current.Loaded, OnSceneLoaded);
        Listen(SignalType.LocationEnterFinishing, OnArrival);
        Listen(SignalType.LocationLeaving, OnLeaving);
        Listen(SignalType.ActivityComplete, CompleteActivity);
        Listen(SignalType.WorldLoadedScene, OnDistrictLoaded);
        Listen(SignalType.WorldUnloadScene, _ => UnloadSounds());
        Setup();
        _isInitialized = true;
    }

    private void Setup()
    {
        if (Managers.AccountManager.IsEducationAccount)
            return;
        _lastRefreshTime = Managers.TimeManager.LocalNow.Ticks;
        if (Managers.DataHub.GetData<EventScheduleData>() is not { } schedule
            || Managers.DataHub.GetData<EventInformationData>() is not { } all)
            return;
        foreach (var window in schedule.Schedule.Where(window => window.IsCurrent))
        {
            if (all.Events.Find(one => one.Id == window.Reference) is { } found && !_events.Contains(found)
                && found.EventRewards.Exists(day => !day.Date.HasPassedRange(TimeSpan.FromDays(1))))
            {
                _events.Add(found);
            }
        }
    }

    private void OnSceneLoaded(Scene scene)
    {
        // A school may have signed in meanwhile.
        var isOverForSchool = HasActiveEvent && Managers.AccountManager.IsEducationAccount;
        if (isOverForSchool || Waiting.IsOver(_lastRefreshTime, LongestUnchecked, Managers.TimeManager.LocalNow))
            Refresh();
        // A dialog that is shown on arrival speaks at once.
        if (!Maps.Contains(scene.Name))
            return;
        LoadSounds();
        if (DialogLeft is { Length: > 0 } dialog)
            Run(KeepForEvent(dialog));
    }

    /// <summary>Nothing else comes up on this arrival until the event is closed.</summary>
    private static IEnumerator<Step> KeepForEvent(string dialog)
    {
        using var turn = Attention.Ask(Moment.Event);
        yield return Step.Until(() => Managers.LocationManager.IsReady);
        yield return Step.Until(() => !Managers.DialogManager.IsActiveUI(dialog));
    }

    private void OnArrival(string from, string to)
    {
        // A child may touch a sign and then an event. The sign leads away a moment later, and the event must not come along.
        _leftOpen.ForEach(one => Managers.DialogManager.Remove(one.Dialog));
        _leftOpen = [];
        // Some tasks are begun in the event's own place, and given up by leaving it.
        if (DialogLeft.Length > 0 || _events.Exists(one => one.Scene == to || one.Scene == from && Maps.Contains(to)))
            ForgetLaunch();
        if (!Maps.Contains(to))
        {
            RemoveDialogs();
            return;
        }

        foreach (var one in _events)
        {
            var dialog = DialogLeft;
            Managers.LocationManager.GetCurrentLocationStateSave().SetString(StateRecord, LaunchDialog, "");
            if (dialog.Length > 0)
                Managers.DialogManager.ShowAsync(dialog, "ForegroundDialog");
            else
                ShowCallout(one);
        }
    }

    private static void ShowCallout(EventInformation one)
    {
        if (TutorialManager.ForcedTutorialComplete && one.DialogCallout.Length > 0)
            Managers.DialogManager.ShowAsync(one.DialogCallout, "Standard");
    }

    private void OnDistrictLoaded(string district)
    {
        LoadSounds();
        // The calendar may have been looked at during the flight, which clears the corner. On arrival in the world it is filled
        // later.
        if (Managers.LocationManager.IsReady)
            _events.ForEach(ShowCallout);
    }

    /// <summary>The world tells of its districts; the other maps have none.</summary>
    private void OnLeaving(LocationController location)
    {
        _leftOpen = _events.FindAll(one => Managers.DialogManager.IsActiveUI(one.Dialog));
        if (Maps.Contains(location.Name))
            UnloadSounds();
    }

    private void LoadSounds()
    {
        foreach (var bundle in SoundBundles())
            Run(Managers.SoundManager.LoadAudioBundle(bundle));
    }

    private void UnloadSounds()
    {
        foreach (var bundle in SoundBundles())
            Managers.SoundManager.UnloadAudioBundle(bundle);
    }

    private IEnumerable<string> SoundBundles() =>
        HasActiveEvent ? [GeneralSounds, .. _events.Where(one => one.AudioBundle.Length > 0).Select(one => one.SoundBundle)] : [];
}
