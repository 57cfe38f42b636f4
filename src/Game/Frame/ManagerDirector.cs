namespace Pelmora.Frame;

/// <summary>
/// Brings the managers up in layers. The first half runs when the game starts and ends with the first screen; the title
/// screen starts the second half behind its loading bar.
/// </summary>
public sealed class ManagerDirector : Component
{
    private const float LayerSeconds = 30;

    public IReadOnlyList<ManagerInitLayer> ManagerPreInitLayers { get; set; } = [];
    public IReadOnlyList<ManagerInitLayer> ManagerInitLayers { get; set; } = [];
    public IReadOnlyList<ManagerInitLayer> ManagerSetupLayers { get; set; } = [];

    /// <summary>The screen that the first half ends with.</summary>
    public string FirstLocation { get; set; } = "InitialSetup";

    /// <summary>Begins here at once, without the title screen; for people who work on a location.</summary>
    public string StartLocation { get; set; } = "";

    public static ManagerDirector? Inst => App.Current.Get<ManagerTable>().Director;

    public InitState InitState { get; private set; }
    public int ManagerCount => App.Current.Get<ManagerTable>().All.Count;

    /// <summary>How many managers have loaded their assets.</summary>
    public int ManagerAssetLoadCount { get; private set; }
    public bool AssetDownloadComplete { get; private set; }

    protected override void OnCreated() => App.Current.Get<ManagerTable>().Director = this;
    protected override void OnStart() => Run(FullInit());

    /// <summary>The first half. Run again, it starts the game anew from its first screen.</summary>
    public IEnumerator<Step> FullInit()
    {
        InitState = InitState.Initializing;
        yield return Step.Through(InitLayers(ManagerPreInitLayers));
        if (StartLocation.Length > 0)
            yield return Step.Through(StartManagersInit());
        else
            Managers.LocationManager?.GoTo(FirstLocation, hideLoadingScreen: true);
    }

    /// <summary>The second half. It may run again, to take in new content.</summary>
    public IEnumerator<Step> StartManagersInit()
    {
        yield return Step.Through(InitLayers(ManagerInitLayers));
        yield return Step.Through(SetupLayers());
        if (Managers.SaveManager is { } saveManager)
            yield return Step.Through(saveManager.SaveAllData(force: false));
        yield return Step.Through(LoadManagerAssets());

        InitState = InitState.Initialized;
        // Each in a task of its own, so that one that fails does not take the others along.
        foreach (var manager in App.Current.Get<ManagerTable>().All)
            manager.Run(Tell(manager));
    }

    private static IEnumerator<Step> Tell(ManagerBase manager)
    {
        manager.OnFullyInitialized();
        yield break;
    }

    private IEnumerator<Step> InitLayers(IReadOnlyList<ManagerInitLayer> layers) =>
        BringUp(layers, InitState.Initializing, InitState.Initialized, manager => manager.RunInitialization(), "Initialization Failed");

    private IEnumerator<Step> SetupLayers() =>
        BringUp(ManagerSetupLayers, InitState.SettingUp, InitState.Complete, manager => manager.RunSetup(), "Manager Setup Failed");

    private IEnumerator<Step> BringUp(
        IReadOnlyList<ManagerInitLayer> layers, InitState during, InitState after,
        Func<ManagerBase, IEnumerator<Step>> start, string failure)
    {
        foreach (var layer in layers)
        {
            var waiting = layer.Managers.ToList();
            while (waiting.Count > 0)
            {
                foreach (var manager in waiting)
                {
                    manager.InitState = during;
                    manager.Enabled = true;
                    manager.Run(start(manager));
                }

                var latest = App.Current.Clock.UnscaledSeconds + LayerSeconds;
                yield return Step.Until(() =>
                {
                    waiting.RemoveAll(manager => manager.InitState == after);
                    return waiting.TrueForAll(HasFailed) || App.Current.Clock.UnscaledSeconds > latest;
                });
                if (waiting.Count == 0)
                    continue;

                InitState = InitState.Failed;
                Log.Error($"{failure}: {string.Join(", ", waiting.Select(manager => manager.GetType().Name))}");
                yield return Step.Through(WaitForRetry());
                waiting.ForEach(manager => manager.StopTasks());
                InitState = InitState.Initializing;
            }
        }
    }

    // A manager that threw is switched off and will never report anything.
    private static bool HasFailed(ManagerBase manager) => manager.InitState == InitState.Failed || !manager.IsRunning;

    /// <summary>Lets a grown-up see that something is wrong, and decide when to try again.</summary>
    private static IEnumerator<Step> WaitForRetry()
    {
        yield return Step.UnscaledSeconds(1);
        if (Managers.DialogManager is not { IsInitialized: true })
            yield break;
        var isClosed = false;
        GenericMessage_Ctrl.Show("Sorry!", "Something did not start as it should. Let's try again.", () => isClosed = true);
        yield return Step.Until(() => isClosed);
    }

    private IEnumerator<Step> LoadManagerAssets()
    {
        ManagerAssetLoadCount = 0;
        foreach (var manager in App.Current.Get<ManagerTable>().All)
        {
            yield return Step.After(manager.Run(manager.RunAssetLoad()));
            ManagerAssetLoadCount++;
        }

        AssetDownloadComplete = true;
    }
}
