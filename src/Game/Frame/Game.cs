/*
 * Keeps the current stretch of play, the current section with its colours and the drawing surface,
 * and starts the first location once everything is ready. Setup begins a stretch in InitSession;
 * signals then raise its counts, OnPaused copies it into the save, and the next InitSession either
 * carries it on or reports it and begins another. The same _session object is shared by all these
 * steps, and InitSession replaces it. The remaining methods handle the title screen, the dialogs
 * about play time, low memory and the fetching of new content.
 */
using Pelmora.Engine.Platform;
using Pelmora.Startup;

namespace Pelmora.Frame;

/// <summary>How wide the window is; a wide one shows bars beside some locations.</summary>
public enum ScreenAspectType
{
    Tablet,
    Phone,
    X,
}

/// <summary>What belongs to the whole game and to no part of it: the window's shape, the section, the stretch of play.</summary>
public sealed class Game : ManagerBase, IKeyListener
{
    /// <summary>
    /// A pause up to about this long does not split a stretch of play; InitSession checks it when
    /// it is not forced.
    /// </summary>
    private static readonly TimeSpan LongestBreak = TimeSpan.FromMinutes(3);

    /// <summary>
    /// Never null, so rewards and games can be counted even before a save exists. InitSession puts
    /// another object in its place.
    /// </summary>
    private SessionRecord _session = new();
    /// <summary>
    /// What GetGameSectionInfo searches: either GameSectionInfos itself or a copy of a season's
    /// list, set by SetSectionGradients.
    /// </summary>
    private IReadOnlyList<GameSectionInfo> _activeSectionInfos = [];
    /// <summary>
    /// The latest freeing of memory, which keeps running through its waiting time and so holds back
    /// the next one.
    /// </summary>
    private FrameTask? _lowMemoryCooldown;
    /// <summary>
    /// Until OnFullyInitialized sets this, OnPaused does nothing. It is not set back, not even by
    /// ShutDown.
    /// </summary>
    private bool _fullyInitialized;
    private bool _debugKeysActive = true;

    /// <summary>Where play begins when the title screen has not led anywhere.</summary>
    [NamesLocation] public string DefaultStartLocation { get; set; } = "TitleSplash";

    /// <summary>Where it begins instead, for people who work on a location.</summary>
    [NamesLocation] public string StartLocationOverride { get; set; } = "";
    public IReadOnlyList<GameSectionInfo> GameSectionInfos { get; set; } = [];

    /// <summary>The drawing canvas that is up.</summary>
    public ISurfaceManager? Surface { get; private set; }
    public GameSection CurrentGameSection { get; private set; }
    public bool ShowNavigation { get; set; }
    public bool ShowMeter { get; set; }

    /// <summary>The long side of the window by the short one.</summary>
    public float AspectRatio => App.Current.Get<Screen>().Aspect is var aspect && aspect < 1 ? 1 / aspect : aspect;
    /// <summary>
    /// The bounds are exclusive, so exactly 1.8 is still Phone. A 4:3 window (1.33) is Tablet, 16:9
    /// (1.78) is Phone and 19.5:9 (2.17) is X; turning the window changes nothing, since
    /// AspectRatio is never below 1.
    /// </summary>
    public ScreenAspectType ScreenType => AspectRatio switch
    {
        > 1.8f => ScreenAspectType.X,
        > 1.35f => ScreenAspectType.Phone,
        _ => ScreenAspectType.Tablet,
    };

    /// <summary>
    /// The live record and not a copy. InitSession swaps the object, so whoever holds on to it may
    /// be looking at an earlier stretch.
    /// </summary>
    public SessionRecord Session => _session;
    public string SessionId => _session.SessionId;
    public bool IsFirstSession => _session.IsFirstSession;

    /// <summary>
    /// There is no yield here, so these lines run at the call, before any step of the base.
    /// GameSectionInfos must be filled by then: a list assigned later is not used until this runs
    /// again or SetSectionGradients falls back to it.
    /// </summary>
    public override IEnumerator<Step> RunInitialization()
    {
        Listen(Lifecycle.Current.MemoryIsLow, FreeMemory);
        (ShowNavigation, ShowMeter) = (false, false);
        _activeSectionInfos = GameSectionInfos;
        return base.RunInitialization();
    }

    public override IEnumerator<Step> RunSetup()
    {
        // Comes before NoteVersion, which reads from the save whether this is the first session, a
        // value that InitSession has just put there. It is forced, so a start of the game begins a
        // new stretch however short the break was.
        InitSession(force: true);
        NoteVersion();
        (ShowNavigation, ShowMeter) = (true, true);
        return base.RunSetup();
    }

    public override IEnumerator<Step> RunAssetLoad()
    {
        yield return Step.After(Managers.DialogManager.ShowAsync<TouchPulse_Ctrl>("TouchPulseDialog", "Standard"));
    }

    public override void OnFullyInitialized()
    {
        _fullyInitialized = true;
        Listen(SignalType.RewardEarned, CountReward);
        Listen(SignalType.MiniGameFinished, CountGame);
        // This may happen again, as for new content, and a key is to be heard once.
        var keys = Managers.GetManager<KeystrokeManager>();
        keys?.RemoveKeyListener(OnKeyDown);
        keys?.AddKeyListener(OnKeyDown);

        Signal.Send(SignalType.CoreInitializeComplete);
        // Goes on only when the locations are ready and none has been entered. When this method
        // runs again during play, the child therefore stays where it is.
        if (Managers.LocationManager is not { CurrentLocation: null, IsReady: true } locations)
            return;
        Managers.DialogManager.Remove("SpinnerDialog");
        if (StartLocationOverride.Length > 0)
            locations.GoTo(StartLocationOverride);
        else
            locations.GoTo(DefaultStartLocation, hideLoadingScreen: true);
    }

    public override void ShutDown(Action? onComplete = null)
    {
        StopListening(SignalType.RewardEarned, CountReward);
        StopListening(SignalType.MiniGameFinished, CountGame);
        StopListening(SignalType.SessionTimeUp, HandleSessionTimeUp);
        Managers.GetManager<KeystrokeManager>()?.RemoveKeyListener(OnKeyDown);
    }

    /// <summary>A copy of what is remembered of the last stretch of play.</summary>
    public static SessionRecord GetSessionData()
    {
        // Without a save the record stays as newly made, so the caller gets an object in either
        // case.
        var session = new SessionRecord();
        if (Managers.SaveManager.SaveFile is { } save)
            session.SetData(save.Session);
        return session;
    }

    /// <summary>Begins a new stretch of play, unless the last one ended only a moment ago.</summary>
    public void InitSession(bool force)
    {
        // Without a save no stretch begins, and _session stays as it is.
        if (Managers.SaveManager is not { SaveFile: { } save } saves)
            return;

        var now = Clock.UtcNow;
        _session = GetSessionData();
        // An empty id in the save means that no stretch was ever stored, so this one is the first
        // and there is nothing to report.
        var isFirst = _session.SessionId.Length == 0;
        if (isFirst)
        {
            Managers.AnalyticsManager.LogEvent("Install");
        }
        else
        {
            // Leaving here carries the stretch on: _session already holds the saved copy with its
            // id and counts. Paused at 12:00 and back at 12:02, play goes on under the same id;
            // back at 12:05, the old stretch is reported and a new one begins. A LastTimestamp of
            // 0 gives no break to measure, so it also leads to a new stretch.
            if (!force && _session.LastTimestamp != 0 && !Waiting.IsOver(_session.LastTimestamp, LongestBreak, now))
                return;
            // A stretch is reported only when the next one begins, because until then it might
            // still be carried on.
            Report(_session);
        }

        // Start and end are equal at first; OnPaused moves the end.
        var seconds = (float)Clock.Seconds;
        _session = new()
        {
            SessionId = Guid.NewGuid().ToString(),
            IsFirstSession = isFirst,
            StartTime = seconds,
            LastTime = seconds,
            LastTimestamp = Managers.TimeManager.StartSession(false, TimeSpan.Zero).Ticks,
        };
        saves.DeviceSave.SessionCount++;
        saves.DeviceSave.AddSessionTimestamp(now.Ticks);
        // The new record has to be in the save before the saving below is started. That saving
        // runs as a task, and InitSession does not wait for it.
        save.Session.SetData(_session);
        Run(saves.SavePlayerRecord(SaveRecordType.Session, force: true));
        Managers.NewsManager.StartNewSession();
    }

    public void RegisterSurfaceManager(ISurfaceManager surface)
    {
        // A second surface is only warned about, and then takes the place of the first.
        if (Surface != null)
            Log.Warning("[Game] WARNING: Attempt to Register Multiple Surface Managers");
        Surface = surface;
    }

    /// <summary>
    /// Drops whichever surface is up, whoever calls. When one follows another, the old one has to
    /// be removed before the new one registers, or the new one is lost.
    /// </summary>
    public void RemoveSurfaceManager() => Surface = null;

    public void SetGameSection(GameSection section)
    {
        CurrentGameSection = section;
        ChangeLoadingColors(section);
    }

    /// <summary>Gives the curtain the colours of a section.</summary>
    public void ChangeLoadingColors(GameSection section)
    {
        var curtain = Managers.DialogManager.GetDialog("LoadingScreen") as LoadingScreen_Ctrl;
        // A section without an entry in the active list leaves the curtain in the colours it had,
        // and a curtain that is not found is passed over.
        if (GetGameSectionInfo(section) is { } info)
            curtain?.SetGradient(info.RoomColor.Grad);
    }

    public GameSectionInfo? GetGameSectionInfo(GameSection section) =>
        _activeSectionInfos.FirstOrDefault(info => info.Section == section);

    /// <summary>Takes the colours of a season; anything but one for each section brings back the game's own.</summary>
    public void SetSectionGradients(IReadOnlyList<GameSectionInfo>? infos) =>
        _activeSectionInfos = infos is { Count: 5 } ? [.. infos] : GameSectionInfos;

    /// <summary>Fetches new content and saves, and takes them in behind the title screen.</summary>
    public void DownlaodLatestGameAssets(bool clearCache) => Run(DownloadLatestAssets(clearCache));

    /// <summary>Throws away everything that the child has made and earned, for good.</summary>
    public static IEnumerator<Step> ClearAllUserGeneratedContent(Action? end = null)
    {
        // Nothing is removed until the caller runs these steps. Each removal finishes before the
        // next begins, and the callback comes after the last; if the run is stopped midway, what
        // was already removed stays removed and the callback does not come.
        yield return Step.Through(Managers.ArtOrganizer.RemoveAllUserGeneratedArt());
        yield return Step.Through(Managers.PetBuilder.RemoveAllUserPets());
        yield return Step.Through(SaveUtil.RemoveAllTrophies());
        yield return Step.Through(SaveUtil.RemoveAllPlants());
        foreach (var type in new[] { MediaType.PetPortrait, MediaType.PetSelfie, MediaType.ARCapture })
            Managers.MediaOrganizer.DeleteAllMedia(type);
        yield return Step.Through(Managers.SaveManager.ClearPlayerSaveData());
        Managers.UnlocksManager.ClearPlayerUnlocks();
        end?.Invoke();
    }

    public void ReturnToTitleSplash(Action? onComplete = null)
    {
        // The location changes only in the callback of the loading screen. The data for the
        // destination is set before going there, so that it is in place when the title screen is
        // entered.
        Managers.DialogManager.ShowLoading(_ =>
        {
            Managers.LocationManager.SetDestinationData(DestinationKey.Returning, true);
            Managers.LocationManager.GoToTitleSplash(_ => onComplete?.Invoke());
        });
    }

    /// <summary>Asks a child that has touched nothing for a while whether it is still there.</summary>
    public void HandleInactivity(float seconds)
    {
        // Stays quiet on the title screen, and while either dialog is up, so repeated calls do not
        // stack questions or cover the end of the session.
        if (Managers.LocationManager.CurrentLocationName != "TitleSplash"
            && !Managers.DialogManager.IsActiveUI("StillPlayingDialog")
            && !Managers.DialogManager.IsActiveUI("SessionOverDialog"))
        {
            Managers.DialogManager.ShowAsync("StillPlayingDialog", "Dialog");
        }
    }

    /// <summary>The time to play is over.</summary>
    public void HandleSessionTimeUp()
    {
        // Listening ends first, so that further signals do not open the dialog again.
        StopListening(SignalType.SessionTimeUp, HandleSessionTimeUp);
        Managers.DialogManager.ShowAsync("SessionOverDialog", "Dialog");
    }

    public void ToggleDebugKeys(bool areActive) => _debugKeysActive = areActive;

    /// <summary>
    /// On return, InitSession decides whether the stretch goes on or a new one begins. On leaving,
    /// the end of the stretch is noted, since the game may not come back.
    /// </summary>
    protected override void OnPaused(bool isPaused)
    {
        if (!_fullyInitialized)
            return;
        if (!isPaused)
        {
            InitSession(force: false);
            return;
        }

        // Both values are needed: LastTime gives Report the length of play, and LastTimestamp
        // gives InitSession the length of the break. They are set before SetData below, which
        // passes them to the save.
        var ticks = Clock.UtcNow.Ticks;
        (_session.LastTime, _session.LastTimestamp) = ((float)Clock.Seconds, ticks);
        if (Managers.SaveManager is not { SaveFile: { } save } saves)
            return;
        saves.DeviceSave.AddSessionTimestamp(ticks);
        save.Session.SetData(_session);
    }

    private static void Report(SessionRecord session)
    {
        var analytics = Managers.AnalyticsManager;
        var length = new Dictionary<string, object>
        {
            ["session_id"] = session.SessionId,
            ["is_first_session"] = session.IsFirstSession,
        };
        // Started at 10 seconds and last paused at 130, a stretch counts as 120. One that was
        // never paused still has its end equal to its start and counts as 0.
        analytics.AddTimeParameters(length, session.LastTime - session.StartTime);
        analytics.LogEvent("SESSION", length);
        analytics.LogEvent("SESSION_COUNTS", new()
        {
            ["session_id"] = session.SessionId,
            ["reward_count"] = session.RewardCount,
            ["coloring_activity_count"] = session.ColoringActivityCount,
            ["pet_activity_count"] = session.PetActivityCount,
            ["lab_activity_count"] = session.LabActivityCount,
            ["arcade_activity_count"] = session.ArcadeActivityCount,
            ["learning_activity_count"] = session.LearningActivityCount,
        });
    }

    /// <summary>Remembers which version was installed first, and starts afresh what counts for each version.</summary>
    private static void NoteVersion()
    {
        // Runs through only when the version differs from the one noted last, so the resets at the
        // end happen once for each change of version.
        var version = App.Current.Settings.Version;
        if (Managers.SaveManager is not { SaveFile: { } save, Admin: var admin } || admin.LastAppVersion == version)
            return;
        // Filled a single time and then kept through later versions. A save that already has an
        // earlier session but no original version gets the fixed text and no install date, as
        // neither can be known any more.
        if (admin.OriginalAppVersion.Length == 0)
        {
            admin.OriginalAppVersion = save.Session.IsFirstSession ? version : "Pre-1.7";
            if (save.Session.IsFirstSession)
                admin.InstallDate = Managers.TimeManager.LocalNow.Ticks;
        }

        admin.LastAppVersion = version;
        admin.RatedApp = false;
        save.Rewards.RewardsThisVersion = 0;
    }

    /// <summary>
    /// Every reward counts the same, whatever its type. The count reaches the save when OnPaused
    /// copies the record.
    /// </summary>
    private void CountReward(InvType type) => _session.RewardCount++;

    private void CountGame(GameSection section)
    {
        // The discard is there because a switch expression must give a value; only the increments
        // matter. NONE falls to the last arm and counts nothing.
        _ = section switch
        {
            GameSection.COLORING => _session.ColoringActivityCount++,
            GameSection.PETS => _session.PetActivityCount++,
            GameSection.LAB => _session.LabActivityCount++,
            GameSection.ARCADE => _session.ArcadeActivityCount++,
            GameSection.LEARNING => _session.LearningActivityCount++,
            _ => 0,
        };
    }

    /// <summary>For people who try the game out.</summary>
    public void OnKeyDown(Keystroke key)
    {
        // The listener stays registered while the keys are switched off; the strokes are just
        // ignored.
        if (!_debugKeysActive)
            return;
        switch (key)
        {
            case Keystroke.One:
                Managers.LocalizationManager.SetNextLocal();
                break;
            case Keystroke.Five:
                Signal.Send(SignalType.FiveFingerTouch);
                break;
            case Keystroke.O or Keystroke.U:
                Log.Message(Managers.UnlocksManager.PrintUnlocks());
                break;
        }
    }

    private void FreeMemory()
    {
        // Not again within half a minute, however often the system warns.
        if (_lowMemoryCooldown is not { Running: true })
            _lowMemoryCooldown = Run(Free());

        static IEnumerator<Step> Free()
        {
            Assets.Current.UnloadUnused();
            Log.Message("[GAME] Low Memory detected, calling unload unused assets.");
            // Nothing is left to do after this wait. It only keeps the task running, which is what
            // FreeMemory checks before it starts another.
            yield return Step.Seconds(30);
        }
    }

    private static IEnumerator<Step> DownloadLatestAssets(bool clearCache)
    {
        // These steps run one after another, so the bundle manager has finished its unloading
        // before the cache is cleared.
        if (clearCache)
        {
            yield return Step.Through(Managers.AssetBundleHelperManager.UnloadUnusedAssets());
            yield return Step.Through(Managers.AssetBundleHelperManager.LeaveRest());
            yield return Step.Through(Managers.RemoteManager.ClearAllCache());
            Managers.RemoteManager.ForgetRefusal();
        }

        // Set before the saves are reset and the title screen starts over, so that both already
        // run with everything asked for.
        Managers.AssetBundleHelperManager.IsAskedForAll = true;
        yield return Step.Through(Managers.SaveManager.Reset());

        // On the title screen, it is set up again in place. From anywhere else the game goes
        // there, with Returning set to false, where ReturnToTitleSplash sets it to true.
        if (Managers.LocationManager.GetCurrentLocation<TitleSplashLocation>() is { } title)
        {
            yield return Step.Through(title.ReInitailize());
        }
        else
        {
            Managers.LocationManager.SetDestinationData(DestinationKey.Returning, false);
            Managers.LocationManager.GoToTitleSplash();
        }
    }
}
