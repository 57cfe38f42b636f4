/*
 * Takes one news from Setup to its closing. Setup has to come before OnEnter, which starts the
 * load; Place then spawns the panel, listens to its button and reports the entry, or fails and
 * closes. A tap on the button leads to a location, an activity or another dialog, and the dialog
 * closes once that has answered. Closing goes through the DialogManager; OnExit tells the
 * NewsManager, and OnTerminate lets the loaded panel go.
 */
namespace Pelmora.Engagement.News;

/// <summary>Shows the panel of one news, and takes the child to what it tells of.</summary>
public sealed class NewsDialog_Ctrl : DialogController
{
    /// <summary>
    /// Stays null when Setup was given nothing usable, and Place then reports the failure.
    /// </summary>
    private NewsFeedItem? _newsData;
    /// <summary>
    /// Null until Place has succeeded.
    /// </summary>
    private NewsFeaturePrefab? _prefab;
    private string _loaded = "";

    /// <summary>The child is on its way to what the news tell of, and the dialog stays until it has arrived.</summary>
    private bool _leadsAway;

    public enum NewsAnalyticsType
    {
        NEWS_SHOWN,
        NEWS_ACTION,
    }

    /// <summary>Where the panel is placed; the dialog itself when none is named.</summary>
    public Node? PrefabContainer { get; set; }
    public required Node NavigationButton { get; set; }

    private NewsData? News => _newsData?.Data;

    public void Setup(NewsFeedItem? item)
    {
        // News without a prefab have no panel to show, so they are treated like none.
        if (item is not { Data.Prefab.Length: > 0 })
            return;
        NavigationButton.IsSwitchedOn = !item.Data.HideNavigation;
        _newsData = item;
    }

    /// <summary>Ends an entry that leads nowhere, and takes the dialog away.</summary>
    public void EnterFail()
    {
        // The entry is reported first, so that a dialog which is taken away has still finished
        // entering. NewsAlertHandler calls this too, when its 4 seconds of waiting are over.
        Entered();
        SelectClose();
    }

    public void HandleGoButton()
    {
        // Small hands tap in bursts, and one journey is enough.
        if (_prefab != null)
            StopListening(_prefab.ActionButton.Clicked, HandleGoButton);
        // Must be set before Launch: the journey may signal LocationLeaving, and OnEnter's
        // listener would close the dialog too early.
        _leadsAway = true;
        Launch(News?.BaseSetupData);
    }

    public void SelectClose() => Managers.DialogManager.Remove(Name);

    public void AnalyticsLogNews(NewsAnalyticsType type) => Managers.AnalyticsManager.LogEvent(AnalyticsStrings.NEWS, new()
    {
        ["type"] = type switch
        {
            NewsAnalyticsType.NEWS_SHOWN => "shown",
            NewsAnalyticsType.NEWS_ACTION => "action",
            _ => "unknown",
        },
        ["id"] = News is { Id.Length: > 0 } ? News.Id : "unknown",
    });

    protected override void OnEnter()
    {
        // A journey that did not start from this panel takes the dialog away, or it would lie over
        // the next place.
        Listen(SignalType.LocationLeaving, _ =>
        {
            if (!_leadsAway)
                SelectClose();
        });
        Run(LoadPrefab());
        this.CoverWorld(toggleAudio: false);
    }

    protected override void OnExit()
    {
        Managers.NewsManager.HandleNewsFeedComplete(News);
        Exited();
    }

    protected override void OnTerminate()
    {
        // Empty when nothing was loaded, and then there is nothing to give back.
        if (_loaded.Length > 0)
            Managers.AssetBundleHelperManager.UnloadAssetFromMap<Template>(_loaded);
    }

    private IEnumerator<Step> LoadPrefab()
    {
        Template? panel = null;
        if (News is { } news)
            yield return Step.Through(
                Managers.AssetBundleHelperManager.LoadAssetAsyncFromMap<Template>(news.Prefab, false, found => panel = found));
        _loaded = panel?.Name ?? "";
        // Puts a frame between loading and placing, also when there are no news, so Place does not
        // run inside OnEnter.
        yield return Step.NextFrame;
        Place(panel);
    }

    private void Place(Template? panel)
    {
        // Three things can go wrong in turn: no news, no asset, or a panel without the component.
        // Each closes the dialog, so the child is not left before an empty one.
        if (News is not { } news)
        {
            Fail("News Dialog failed to load because NewsData is null");
        }
        else if (panel == null)
        {
            Fail($"News Dialog was unable to load asset for:{news.Prefab}");
        }
        else if (panel.Spawn(PrefabContainer ?? Node).Find<NewsFeaturePrefab>() is not { } prefab)
        {
            Fail($"News Feature Prefab: {news.Prefab} does not have a NewsFeaturePrefab component.");
        }
        else
        {
            _prefab = prefab;
            Listen(prefab.ActionButton.Clicked, HandleGoButton);
            prefab.AnimateIn();
            AnalyticsLogNews(NewsAnalyticsType.NEWS_SHOWN);
            // Comes last, when the panel is placed and its button already answers.
            Entered();
        }
    }

    private void Fail(string reason)
    {
        EnterFail();
        Log.Warning(reason);
    }

    private void Launch(NewsSetupData? setup)
    {
        // The first target that is filled in wins: with both a Location and an ActivityLocation,
        // the child goes to the location. With none, the tap just closes the dialog.
        if (setup is { Location.Length: > 0 })
            GoToLocation(setup);
        else if (setup is { ActivityLocation.Length: > 0 })
            GoToActivity(setup);
        else if (setup is { Dialog.Length: > 0 })
            Managers.DialogManager.ShowAsync(setup.Dialog, setup.DialogCanvas, _ => SelectClose());
        else
            SelectClose();
    }

    private void GoToLocation(NewsSetupData setup)
    {
        AnalyticsLogNews(NewsAnalyticsType.NEWS_ACTION);
        var locations = Managers.LocationManager;
        // Written before the journey, so that it is already saved when the location comes up. A
        // key that is not found writes nothing.
        if (setup.LocationState.Length > 0)
            DestinationKey.Find(setup.LocationStateKey)?.Write(locations.GetCurrentLocationStateSave(), setup.LocationState);
        SayWhere(setup.Location, setup.LocationState);

        // Any name with "World" in it, in upper or lower case, means the one location "World"; the
        // camera position says where in it.
        var isInWorld = setup.Location.Contains("World", StringComparison.OrdinalIgnoreCase);
        if (locations.SceneLoaded(setup.Location))
        {
            // The child is there already, so no arrival will close the dialog, and the camera
            // moves instead of the location changing.
            SelectClose();
            if (isInWorld)
                WorldEnvironment.S_World_Environment?.PanCamera(setup.CameraPosition, 2, restartZoomHold: true, remember: true);
            return;
        }

        // The starting point is set before GoTo, for the world to begin there.
        if (isInWorld)
            WorldEnvironment.BeginAt(setup.CameraPosition);
        locations.GoTo(isInWorld ? "World" : setup.Location, _ => SelectClose());
    }

    private void GoToActivity(NewsSetupData setup)
    {
        SayWhere(setup.ActivityLocation, setup.LocationState);
        var info = new ActivityLaunchInfo(setup.ActivityLocation)
        {
            Source = "Modal",
            LocationChangeCallback = _ => SelectClose(),
        };
        // Here the state travels with the launch and is not written to the save of the current
        // location.
        if (setup.LocationState.Length > 0 && DestinationKey.Find(setup.LocationStateKey) is { } key)
            info.DestinationData[key] = setup.LocationState;
        Managers.ActivityLauncher.LaunchActivity(info);
    }

    private void SayWhere(string location, string detail)
    {
        // Goes on only for a location that belongs to an activity; for others the panel's voice
        // keeps talking.
        if (Managers.ActivityLauncher.ActivityMap.GetPetActivity(location) is not (not PetActivityType.None and var activity))
            return;
        // The panel falls silent first, so that two voices do not overlap.
        _prefab?.StopAudio();
        ActivitySelector.PlayActivitySound(activity, detail);
    }
}
