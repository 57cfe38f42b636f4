using Pelmora.Engine.Files;

namespace Pelmora.Content;

/// <summary>Loads what the screens need, and lets go of it. Whoever loads an asset gives it back once.</summary>
public sealed partial class AssetBundleHelperManager : ManagerBase
{
    /// <summary>More would make a frame late.</summary>
    private const int BytesPerFrame = 1 << 20;

    private readonly Dictionary<AssetKey, Hold> _holds = [];
    private MasterAssetToBundleMap _map = new();
    private Action? _shutdownCompleteAction;
    private long _frame;
    private long _bytesInFrame;

    /// <summary>The bundle, and the text in it, that say which bundle holds an asset.</summary>
    public string AssetBundleMapBundle { get; set; } = BundleManifest.MapBundle;
    public string AssetBundleMapName { get; set; } = BundleManifest.MapName;

    /// <summary>False as long as there is no content.</summary>
    public bool SetUpSuccessful { get; private set; }
    public int ActiveLoadCount { get; private set; }
    public BundleLogger BatchLog { get; set; } = new();

    public override IEnumerator<Step> RunInitialization()
    {
        BatchLog = new();
        return SetupBundleManager(message =>
        {
            if (message.Length > 0)
                Log.Warning($"[AssetBundleHelper] Warning: AssetBundleHelperManager Failed to SetUp: {message}");
            SetUpSuccessful = message.Length == 0;
            InitState = InitState.Initialized;
        });
    }

    public override IEnumerator<Step> Reset(Action<string>? finished = null) => SetupBundleManager(finished);

    /// <summary>Calls back when nothing is being loaded any more.</summary>
    public override void ShutDown(Action? onComplete = null)
    {
        if (ActiveLoadCount > 0)
            Log.Warning("[AssetBundleHelper] Waiting for Active Load Operations to complete before shutdown.", isRoutine: true);
        _shutdownCompleteAction = onComplete;
        ShutDownWhenIdle();
    }

    /// <summary>
    /// Finds an asset by its name; calls back with none when there is no such one, and at once when there is time.
    /// </summary>
    /// <param name="sticky">it stays until the game ends</param>
    public IEnumerator<Step> LoadAssetAsyncFromMap<T>(string assetName, bool sticky, Action<T?> onComplete)
        where T : class, IAsset<T>
    {
        if (GetBundle<T>(assetName).Length == 0)
        {
            onComplete(null);
            yield break;
        }

        // Held from now on, since it may be given back before it has come.
        var hold = TakeHold(new(assetName, typeof(T)), sticky);
        T? asset = null;
        ActiveLoadCount++;
        try
        {
            var length = Assets.Current.LengthOf<T>(assetName);
            yield return Step.Until(() => HasTurn(length));
            hold.Asset = asset = Assets.Current.Find<T>(assetName);
        }
        finally
        {
            // Nobody gives back what never came.
            if (asset == null)
                hold.GiveBack();
            EndLoad();
        }

        onComplete(asset);
    }

    /// <summary>
    /// Gives an asset back. It goes with the next <see cref="UnloadUnusedAssets"/>, unless others still have it.
    /// </summary>
    public bool UnloadAssetFromMap<T>(string assetName) where T : class, IAsset<T>
    {
        if (GetBundle<T>(assetName).Length == 0)
        {
            Log.Warning($"[AssetBundleHelper] UnloadAssetFromMap Could Not Find Bundle For : {assetName}");
            return false;
        }

        _holds.GetValueOrDefault(new(assetName, typeof(T)))?.GiveBack();
        return true;
    }

    /// <summary>Begins to load a scene beside the others; none when the content has no such one.</summary>
    public Scene? LoadSceneAsyncFromMap(string sceneName)
    {
        if (Assets.Current.Find<SceneContent>(sceneName) is not { } content)
            return null;
        TakeHold(new(sceneName, MasterAssetToBundleMap.SceneTypeName), sticky: false).Asset = content;
        return SceneTree.Current.BeginLoading(sceneName);
    }

    /// <summary>Gives back what a scene was made of, once it is closed.</summary>
    public bool UnloadSceneFromMap(string sceneName) =>
        Assets.Current.Has<SceneContent>(sceneName) && UnloadAssetFromMap<SceneContent>(sceneName);

    /// <inheritdoc cref="Assets.UnloadUnused"/>
    public IEnumerator<Step> UnloadUnusedAssets(bool isSeen = false)
    {
        foreach (var key in _holds.Keys.Where(key => _holds[key] is { Count: 0, IsSticky: false }).ToArray())
            _holds.Remove(key);
        Assets.Current.UnloadUnused(isSeen);
        yield break;
    }

    /// <summary>Reloads the managers whose data comes from the content, one after another.</summary>
    public static IEnumerator<Step> ResetBundleDependentManagers()
    {
        Log.Warning("[AssetBundleHelper] Performing Data Reset on Managers...", isRoutine: true);
        ManagerBase[] managers =
            [Managers.SaveManager, Managers.DataHub, Managers.ArtOrganizer, Managers.UnlocksManager, Managers.RewardManager];
        foreach (var manager in managers)
            yield return Step.Through(manager.Reset());
    }

    private IEnumerator<Step> SetupBundleManager(Action<string>? onComplete)
    {
        yield return Step.Through(OpenNewerBundles());
        if (!IsOpen(AssetBundleMapBundle))
        {
            Log.Warning("[AssetBundleHelper] WARNING: Game Is Initializeing with no data and no Internet !!!");
            (_map, SetUpSuccessful) = (new(), false);
            onComplete?.Invoke("No Internet");
            yield break;
        }

        if (Assets.Current.Find<TextAsset>(AssetBundleMapName) is not { } text)
        {
            Log.Error($"[AssetBundleHelper] Missing AssetBundleMap: {AssetBundleMapName} from bundle:{AssetBundleMapBundle}");
        }
        else if (!ReadMap(text.Text))
        {
            onComplete?.Invoke("JSON error. Could not parse mapRequest: \n" + text.Text);
            yield break;
        }

        SetUpSuccessful = true;
        onComplete?.Invoke("");
        yield return Step.NextFrame;
    }

    private bool ReadMap(string text)
    {
        try
        {
            _map = RecordJson.Read<MasterAssetToBundleMap>(text);
            _map.RefreshMap();
            return true;
        }
        catch (InvalidDataException)
        {
            return false;
        }
    }

    /// <summary>
    /// Empty for an asset that is not there. What an author or a test has put beside the bundles stands in no map.
    /// </summary>
    private string GetBundle<T>(string assetName) where T : class, IAsset<T>
    {
        var key = new AssetKey(assetName, typeof(T));
        return !_map.MapContainsAsset(key) && Assets.Current.Has<T>(assetName) ? "none" : _map.GetBundleFromAsset(key);
    }

    private bool HasTurn(int length)
    {
        if (_frame != Clock.Frame)
            (_frame, _bytesInFrame) = (Clock.Frame, 0);
        var isFirst = _bytesInFrame == 0;
        // What has to wait counts too: smaller ones must not overtake it, or lists would fill in another order.
        _bytesInFrame += length;
        return isFirst || _bytesInFrame <= BytesPerFrame;
    }

    private Hold TakeHold(AssetKey key, bool sticky)
    {
        if (!_holds.TryGetValue(key, out var hold))
            _holds[key] = hold = new();
        hold.Count++;
        hold.IsSticky |= sticky;
        return hold;
    }

    private void EndLoad()
    {
        ActiveLoadCount--;
        ShutDownWhenIdle();
    }

    private void ShutDownWhenIdle()
    {
        if (ActiveLoadCount > 0 || _shutdownCompleteAction is not { } action)
            return;
        _shutdownCompleteAction = null;
        action();
    }

    /// <summary>An asset that somebody has loaded and not given back.</summary>
    private sealed class Hold
    {
        public object? Asset { get; set; }
        public int Count { get; set; }
        public bool IsSticky { get; set; }

        public void GiveBack() => Count = Math.Max(0, Count - 1);
    }
}
