using Pelmora.Engine.Audio;
using Pelmora.Startup;

namespace Pelmora.Frame.Locations;

/// <summary>
/// Brings the player from one location to the next. Each is a scene of its name, loaded beside the core scene, with a
/// <see cref="LocationController"/> in it. What a location writes with <c>SetDestinationData</c> reaches the next one.
/// </summary>
public sealed class LocationManager : ManagerBase
{
    [NamesLocation] public const string TitleLocation = "TitleSplash";
    [NamesLocation] private const string RecoveryLocation = "ErrorRecovery";
    [NamesLocation] private const string World = "World";
    [NamesDialog] private const string Bar = "NavigationDialog";

    private readonly Dictionary<string, SaveFile> _locationStateHistory = [];
    private readonly Queue<TransitionRequest> _transitionQueue = [];
    private readonly HashSet<string> _failedInARow = [];
    private TransitionRequest? _currentTransition;
    private string _startOfJourney = World;
    private int _hidingWayBack;
    private ScreenAspectType? _screenType;
    private bool _isUnloading;
    private double _enteredAt;

    /// <summary>False during a change of location.</summary>
    public bool IsReady => _currentTransition == null;

    /// <summary>The old location has let the child go, and the next one is not all there yet.</summary>
    public bool IsOnTheWay { get; private set; }

    /// <summary>A dialog or the location wants no way back just now.</summary>
    public bool IsWayBackHidden => _hidingWayBack > 0 || CurrentLocation is { HidesWayBack: true };

    public LocationController? CurrentLocation { get; private set; }
    public string CurrentLocationName => CurrentLocation?.Name ?? "";
    public string CurrentLocationParentName => CurrentLocation?.Parent ?? "";
    public string PreviousLocationName { get; private set; } = "";

    public override IEnumerator<Step> RunInitialization()
    {
        // What locations have left for each other does not outlive a restart of the managers.
        if (CurrentLocation != null)
            _locationStateHistory.Clear();
        return base.RunInitialization();
    }

    /// <summary>
    /// Goes to a location. During another change this waits for its end; only while the old location is still being left, the
    /// running change gets the new destination instead.
    /// </summary>
    public void GoTo(
        [NamesLocation] string location, LocationChangeCallback? endAction = null, bool goingBack = false,
        bool hideLoadingScreen = false,
        string destinationDetails = "")
    {
        if (CurrentLocation != null)
            PreviousLocationName = CurrentLocationName;
        var request = new TransitionRequest(location, endAction)
        {
            TravelingBack = goingBack,
            HideLoadingScreen = hideLoadingScreen,
            DestinationDetails = destinationDetails,
        };

        if (_isUnloading)
            _currentTransition!.Retarget(request);
        else
            Enqueue(request);
    }

    public void GoToTitleSplash(LocationChangeCallback? onComplete = null) => GoTo(TitleLocation, onComplete);

    /// <summary>Goes where the current location's way back leads.</summary>
    public void GoBack(LocationChangeCallback? endAction = null)
    {
        if (CurrentLocation is not { } location)
        {
            Log.Warning("[LocationMgr] Request to GoBack failed. Current Locaiton is not set.");
            return;
        }

        if (location.GoBackOverride())
        {
            endAction?.Invoke(false);
            return;
        }

        switch (location.Parent)
        {
            case "":
                Log.Warning("[LocationMgr] Request to GoBack failed. Current Locaiton PARENT is not set.");
                break;
            case LocationController.Root:
                // Small hands press the button a second time, when it has just led here.
                Log.Warning("[LocationMgr] The current Scene is the Root Location. You cannot travel Back from here.",
                    isRoutine: true);
                break;
            default:
                GoTo(WayBackFrom(location), endAction, goingBack: true);
                break;
        }
    }

    /// <summary>
    /// Puts the bar with the way back away, also that of a location which only comes meanwhile. The escape key does not find it
    /// then, either.
    /// </summary>
    public Hold HideWayBack()
    {
        _hidingWayBack++;
        ShowOrHideWayBack();
        return new(() =>
        {
            _hidingWayBack--;
            ShowOrHideWayBack();
        });
    }

    /// <inheritdoc cref="LocationController.AskToLeave"/>
    public void AskToLeave(Action<bool> answer)
    {
        if (CurrentLocation is { IsActive: true } location)
            location.AskToLeave(answer);
        else
            answer(true);
    }

    /// <summary>Leaves the current location without going to another.</summary>
    public void UnloadCurrentScene(LocationChangeCallback? onComplete = null)
    {
        if (CurrentLocation != null)
            GoTo("", onComplete);
    }

    /// <summary>Leaves a value for the location that comes next.</summary>
    public void SetDestinationData<T>(DestinationKey<T> key, T value)
    {
        if (CurrentLocation != null)
            GetCurrentLocationStateSave().Set(key, value);
    }

    /// <summary>
    /// What a sign, a quest or an event wanted, and nobody has taken, is not meant for the place that comes next.
    /// </summary>
    public void ForgetWishes()
    {
        foreach (var wish in DestinationKey.Wishes)
        {
            foreach (var store in _locationStateHistory.Values)
                wish.Forget(store);
        }
    }

    /// <summary>What every location gets that is reached from the one of this name.</summary>
    public SaveFile GetLocationStateSave(string name)
    {
        if (!_locationStateHistory.TryGetValue(name, out var save))
            _locationStateHistory[name] = save = new();
        return save;
    }

    public SaveFile GetCurrentLocationStateSave() => GetLocationStateSave(CurrentLocationName);

    /// <summary>The drawing canvas of the current location, if it has one.</summary>
    public ISurfaceManager? FindSurfaceManager() => GetCurrentLocation<ISurfaceManagerReference>()?.SurfaceManager;

    public LocationController? GetCurrentLocationController() => CurrentLocation;
    public T? GetCurrentLocation<T>() where T : class => CurrentLocation as T;

    public bool SceneLoaded(string sceneName) => SceneTree.Current.Find(sceneName) != null;

    protected override void Update()
    {
        Clock.KeepsUp = CurrentLocation is { OnlyWaits: true } || !IsReady && PreviousLocationName.Length > 0;
        // The window may get another shape at any time.
        var type = Managers.Game.ScreenType;
        if (!IsReady || type == _screenType)
            return;
        _screenType = type;
        ShowBars(CurrentLocation is { ShowBars: true });
    }

    protected override void OnPaused(bool isPaused)
    {
        if (CurrentLocation == null)
            return;
        if (isPaused)
            ReportExited();
        else
            ReportEntered(CurrentLocationName, 0, "");
    }

    private void Enqueue(TransitionRequest request)
    {
        _transitionQueue.Enqueue(request);
        if (IsReady)
            Run(Travel());
    }

    private string WayBackFrom(LocationController location)
    {
        var wayBack = GetCurrentLocationStateSave().Take(DestinationKey.BackOverride);
        if (wayBack.Length == 0)
            wayBack = location.BackLocationOverride;
        if (wayBack.Length > 0)
            return wayBack;
        // Whoever has set out from a room of the studio expects to come back there, and not to the street.
        return location is { Parent: World, BeginsJourneys: false } ? _startOfJourney : location.Parent;
    }

    private IEnumerator<Step> Travel()
    {
        while (_transitionQueue.TryDequeue(out var request))
        {
            _currentTransition = request;
            // No variable here holds the old location: it would keep the whole scene in memory.
            if (CurrentLocation != null)
            {
                // The screens of the start hold little, and have already unpacked pictures of the next location.
                var makesRoom = !CurrentLocation.OnlyWaits;
                _isUnloading = true;
                var reading = Run(Assets.Current.ReadAhead(request.Destination));
                yield return Step.Through(Leave(CurrentLocation, request));
                reading.Stop();
                yield return Step.Through(MakeRoom(makesRoom));
                _isUnloading = false;
            }

            if (request.Destination.Length == 0)
                request.End(false);
            else
                yield return Step.Through(Load(request));
        }

        WorkUnseen(false);
        _currentTransition = null;
        IsOnTheWay = false;
        ShowNavigation();
    }

    private IEnumerator<Step> Leave(LocationController location, TransitionRequest request)
    {
        request.FromLocation = location.Name;
        Managers.DialogManager.Hide(Bar);
        Managers.DialogManager.Hide("QuickNavDialog");
        Managers.DialogManager.Remove("RewardDialog");
        ReportExited();

        var hasLeft = false;
        location.Do(() => location.LeaveLocation(request.TravelingBack, _ => hasLeft = true));
        // A location that failed is switched off and will never report anything.
        yield return Step.Until(() => hasLeft || !location.IsRunning);
        IsOnTheWay = true;
        location.Do(() => Signal.Send(SignalType.LocationLeaving, location));
        if (request.Destination.Length > 0)
            location.Do(() => location.SaveReturnData(GetLocationStateSave(request.Destination), request.Destination));

        yield return Step.Through(ShowLoadingScreen(request));
        WorkUnseen(!request.HideLoadingScreen);
        // A link may lead away under a question, which is not meant for the next place.
        Managers.DialogManager.Remove(GrownUpGate.DialogName);
        Managers.DialogManager.Remove("PetSelectionDialog");
        Managers.DialogManager.Remove("CraftableSelectionDialog");
        location.Terminated = false;
        location.Do(location.Terminate);
        yield return Step.Until(() => location.Terminated || !location.IsRunning);
        Unload(location.Node.Scene);
        CurrentLocation = null;
    }

    /// <summary>Lets the old scene end with this frame, and frees its memory, before the new one is loaded.</summary>
    /// <param name="isNeeded">whether memory has to be freed first, so that the pictures of two locations are not in it
    /// together</param>
    private static IEnumerator<Step> MakeRoom(bool isNeeded)
    {
        var (renderer, drawn) = (Renderer.Current, Renderer.Current.WindowsDrawn);
        Assets.Current.UnpackAhead();
        yield return Step.NextFrame;
        if (!isNeeded || !renderer.HasWindow)
            yield break;
        // Pictures that were in the last frame count as in use, so one more is drawn without the old location.
        yield return Step.Until(() => renderer.WindowsDrawn > drawn);
        yield return Step.Through(Managers.AssetBundleHelperManager.UnloadUnusedAssets());
    }

    /// <summary>Behind the curtain long frames do no harm, as long as the music goes on.</summary>
    private static void WorkUnseen(bool isUnseen) =>
        SceneTree.Current.LoadsInAHurry = App.Current.Get<SoundDevice>().MixesAhead = isUnseen;

    private IEnumerator<Step> Load(TransitionRequest request)
    {
        _enteredAt = Clock.Seconds;
        Managers.DialogManager.Remove(Bar);
        yield return Step.Through(ShowLoadingScreen(request));
        var isFilled = false;
        Managers.RewardManager.FillRewardQueue(() => isFilled = true);
        yield return Step.Until(() => isFilled);

        yield return Step.Through(Managers.SaveManager.SaveAndMoveOn());

        var start = Clock.UtcNow;
        var scene = Managers.AssetBundleHelperManager.LoadSceneAsyncFromMap(request.Destination)
            ?? SceneTree.Current.BeginLoading(request.Destination);
        yield return Step.Until(() => scene is not { IsLoading: true });
        var location = scene?.Roots.SelectMany(root => root.FindAll<LocationController>()).FirstOrDefault();
        if (location != null)
        {
            CurrentLocation = location;
            SceneTree.Current.Activate(location.Node.Scene);
            ReportEntered(request.Destination, (float)(Clock.UtcNow - start).TotalSeconds, request.DestinationDetails);
            var received = GetLocationStateSave(request.FromLocation);
            // What the game was started with is only for the first location.
            _locationStateHistory.Remove("");
            if (location.BeginsJourneys)
            {
                _startOfJourney = location.Name;
                ForgetWishes();
            }

            location.Do(() => location.Begin(received));
            yield return Step.Until(() => location.IsInitComplete || !location.IsRunning);
        }

        if (location is { IsRunning: true })
        {
            _failedInARow.Clear();
            yield return Step.Through(Finish(location, request));
        }
        else
        {
            CurrentLocation = null;
            if (scene != null)
                Unload(scene);
            yield return Step.Through(Recover(request));
        }
    }

    private static void Unload(Scene scene)
    {
        SceneTree.Current.Unload(scene);
        Managers.AssetBundleHelperManager.UnloadSceneFromMap(scene.Name);
    }

    private IEnumerator<Step> Finish(LocationController location, TransitionRequest request)
    {
        WorkUnseen(false);
        yield return Step.Through(Managers.AssetBundleHelperManager.UnloadUnusedAssets(isSeen: true));
        location.Do(() => request.End(true));
        yield return Step.NextFrame;

        if (location.EnableAlerts)
        {
            yield return Step.Through(Managers.ThemeManager.EvaluateCurrent());
            Managers.NewsManager.EvaluateForNewNews();
            yield return Step.NextFrame;
        }

        ShowBars(location.ShowBars);
        if (location.EnableAlerts)
            yield return Step.Through(Managers.NewsManager.EvaluateShowAlert());

        location.Do(() => Signal.Send(SignalType.LocationInitialized, location));
        location.Do(() => Signal.Send(SignalType.LocationEnterFinishing, request.FromLocation, request.Destination));
        Log.Message($"[LocationMgr] At {location.Name}");
        location.Do(location.BeginEntering);
        Managers.GetManager<SplashVideoManager>()?.ToggleSplash();
        yield return Step.NextFrame;
        yield return Step.Until(() => !Managers.TutorialManager.TutorialInitializing);

        var isHidden = false;
        Managers.DialogManager.Hide("LoadingScreen", _ => isHidden = true);
        yield return Step.Until(() => isHidden);
    }

    /// <summary>
    /// Tells what went wrong, and goes back to where the player was, or else to the nearest place that still works.
    /// </summary>
    private IEnumerator<Step> Recover(TransitionRequest request)
    {
        Log.Error($"[LocationMgr] Scene Load Failed: {request.Destination}");
        WorkUnseen(false);
        _failedInARow.Add(request.Destination);
        var isClosed = false;
        // Messages wait for each other, and one of the old location lies under the loading screen, where nobody can close it.
        Managers.DialogManager.Remove("GenericMessageDialog");
        GenericMessage_Ctrl.Show("Sorry!",
            "Something went wrong loading this scene. Please try connecting to WiFi and restarting your game.",
            () => isClosed = true,
            // Over the loading screen, which covers everything else.
            canvas: "ForegroundDialog");
        yield return Step.Until(() => isClosed);

        request.End(false);
        // When another change is waiting already, the child need not go to the title screen.
        string[] places = _transitionQueue.Count > 0
            ? [request.FromLocation]
            : [request.FromLocation, TitleLocation, RecoveryLocation];
        var place = Array.Find(places, place => place.Length > 0 && !_failedInARow.Contains(place));
        if (place != null)
            _transitionQueue.Enqueue(new(place, null) { TravelingBack = true });
    }

    private static IEnumerator<Step> ShowLoadingScreen(TransitionRequest request)
    {
        // The screen may be up already, as after a restart. Whether it is seen is then decided by this change.
        Managers.DialogManager.GetActiveDialog<DialogController>("LoadingScreen")?.Node.IsSwitchedOn = !request.HideLoadingScreen;
        if (request.HideLoadingScreen)
            yield break;

        var hasEntered = false;
        Managers.DialogManager.ShowLoading(_ => hasEntered = true);
        // A dialog of the same canvas, such as an event, may have come up after it.
        Managers.DialogManager.MoveToFront("LoadingScreen");
        yield return Step.Until(() => hasEntered);
    }

    private static void ShowBars(bool areWanted)
    {
        if (areWanted && Managers.Game.ScreenType == ScreenAspectType.X)
            Managers.DialogManager.ShowAsync("PillarBoxDialog", "Dialog");
        else
            Managers.DialogManager.Remove("PillarBoxDialog");
    }

    private void ShowNavigation()
    {
        ShowOrHideWayBack();
        if (CurrentLocation is { ShowQuickNav: true })
            Managers.DialogManager.ShowAsync("QuickNavDialog", "Standard");
    }

    /// <summary>During a change of location the bar is away, and at its end this is called once more.</summary>
    internal void ShowOrHideWayBack()
    {
        if (!IsReady || CurrentLocation is not { DisableNavigation: false } location)
            return;
        if (IsWayBackHidden)
            Managers.DialogManager.Hide(Bar);
        else
            Managers.DialogManager.ShowAsync<DialogController>(Bar, "Standard",
                loaded: bar => (bar as INavigationBar)?.SetUp(location.Name, location.NavigationStyle));
    }

    private void ReportExited()
    {
        var analytics = Managers.AnalyticsManager;
        var parameters = new Dictionary<string, object> { ["name"] = CurrentLocationName };
        analytics.AddTimeParameters(parameters, (float)(Clock.Seconds - _enteredAt));
        analytics.AddSessionParameters(parameters);
        analytics.LogEvent("LOCATION_EXITED", parameters);
    }

    private static void ReportEntered(string name, float loadSeconds, string details)
    {
        var analytics = Managers.AnalyticsManager;
        var parameters = new Dictionary<string, object> { ["name"] = name, ["load_time"] = loadSeconds };
        if (details.Length > 0)
            parameters["type"] = details;
        analytics.AddSessionParameters(parameters);
        analytics.LogEvent("LOCATION_ENTERED", parameters);
    }
}
