using Pelmora.Engine.Platform;

namespace Pelmora.Frame;

/// <summary>The shop that this build of the game is made for.</summary>
public enum Platform
{
    UNKNOWN,
    iOS,
    GooglePlay,
    Amazon,
    Samsung,
}

/// <summary>
/// Brings the managers up in layers. The first half runs when the game starts and ends with the first screen; the title
/// screen starts the second half behind its loading bar.
/// </summary>
public sealed class ManagerDirector : Component
{
    private const float LayerSeconds = 30;
    private const int SmallMemoryMegabytes = 1024;

    public IReadOnlyList<ManagerInitLayer> ManagerPreInitLayers { get; set; } = [];
    public IReadOnlyList<ManagerInitLayer> ManagerInitLayers { get; set; } = [];
    public IReadOnlyList<ManagerInitLayer> ManagerSetupLayers { get; set; } = [];

    /// <summary>The screen that the first half ends with.</summary>
    [NamesLocation] public string FirstLocation { get; set; } = "InitialSetup";

    /// <summary>The shop that this build goes to.</summary>
    public Platform Shop { get; set; } = Platform.GooglePlay;

    public static ManagerDirector? Inst => App.Current.Get<ManagerTable>().Director;
    public static Platform CurrentPlatform => Inst?.Shop ?? Platform.UNKNOWN;

    public InitState InitState { get; private set; }
    public int ManagerCount => App.Current.Get<ManagerTable>().All.Count;

    /// <summary>How many managers have loaded their assets.</summary>
    public int ManagerAssetLoadCount { get; private set; }
    public bool AssetDownloadComplete { get; private set; }

    /// <summary>The manager of exactly this class.</summary>
    public static T? GetManager<T>() where T : ManagerBase => (T?)GetManager(typeof(T));
    public static ManagerBase? GetManager(Type type) => App.Current.Get<ManagerTable>().Find(type);

    protected override void OnCreated()
    {
        if (Inst.Exists())
        {
            Node.Destroy();
            return;
        }

        App.Current.Get<ManagerTable>().Director = this;
        Atlases.Current.Find = FindAtlas;
    }

    protected override void OnStart() => Run(FullInit());

    /// <summary>The first half.</summary>
    public IEnumerator<Step> FullInit()
    {
        InitState = InitState.Initializing;
        yield return Step.Through(InitLayers(ManagerPreInitLayers));
        if (Managers.EditorStart)
            yield return Step.Through(StartManagersInit());
        else
            Managers.LocationManager.GoTo(FirstLocation, hideLoadingScreen: true);
    }

    /// <summary>Brings the managers of the first half up once more, as for a new start.</summary>
    public IEnumerator<Step> RestartSystems() => InitLayers(ManagerPreInitLayers);

    /// <summary>The second half. It may run again, to take in new content.</summary>
    public IEnumerator<Step> StartManagersInit()
    {
        yield return Step.Through(InitLayers(ManagerInitLayers));
        yield return Step.Through(SetupLayers());
        yield return Step.Through(Managers.SaveManager.SaveAndMoveOn());
        yield return Step.Through(LoadManagerAssets());

        InitState = InitState.Initialized;
        OnManagerLocatorInitialized();
    }

    /// <summary>Lets every manager load its assets, one after another.</summary>
    public IEnumerator<Step> LoadManagerAssets()
    {
        ManagerAssetLoadCount = 0;
        foreach (var manager in App.Current.Get<ManagerTable>().All)
        {
            yield return Step.After(manager.Run(manager.RunAssetLoad()));
            ManagerAssetLoadCount++;
        }

        AssetDownloadComplete = true;
    }

    private static void OnManagerLocatorInitialized()
    {
        foreach (var manager in App.Current.Get<ManagerTable>().All)
            manager.Do(manager.OnFullyInitialized);
    }

    /// <summary>Computers with little memory get sheets with half the detail.</summary>
    private static Texture? FindAtlas(string tag)
    {
        var isSmall = Device.Current.MemoryMegabytes < SmallMemoryMegabytes || CurrentPlatform == Platform.Amazon;
        return Assets.Current.Find<Texture>(isSmall ? tag + "-SD" : tag);
    }

    private IEnumerator<Step> InitLayers(IReadOnlyList<ManagerInitLayer> layers) =>
        BringUp(layers, InitState.Initializing, InitState.Initialized,
            manager => manager.RunInitialization(), "Initialization Failed");

    private IEnumerator<Step> SetupLayers() =>
        BringUp(ManagerSetupLayers, InitState.SettingUp, InitState.Complete,
            manager => manager.RunSetup(), "Manager Setup Failed");

    private IEnumerator<Step> BringUp(
        IReadOnlyList<ManagerInitLayer> layers, InitState during, InitState after,
        Func<ManagerBase, IEnumerator<Step>> start, string failure)
    {
        foreach (var layer in layers)
        {
            var joined = App.Current.Get<ManagerTable>().All.Where(manager =>
                layer.LayerName.Length > 0
                && layer.LayerName == (during == InitState.SettingUp ? manager.SetupLayer : manager.InitLayer));
            var waiting = joined.Union(layer.Managers).ToList();
            while (waiting.Count > 0)
            {
                foreach (var manager in waiting)
                {
                    manager.InitState = during;
                    manager.Enabled = true;
                    manager.Run(start(manager));
                }

                var latest = Clock.UnscaledSeconds + LayerSeconds;
                yield return Step.Until(() =>
                {
                    waiting.RemoveAll(manager => manager.InitState == after);
                    return waiting.TrueForAll(HasFailed) || Clock.UnscaledSeconds > latest;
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
        if (!Managers.DialogManager.IsInitialized)
            yield break;
        var isClosed = false;
        GenericMessage_Ctrl.Show("Sorry!", "Something did not start as it should. Let's try again.", () => isClosed = true);
        yield return Step.Until(() => isClosed);
    }
}
