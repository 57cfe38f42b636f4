using Pelmora.Engine.Files;

namespace Pelmora.Content;

/// <summary>
/// With a content host, newer content comes to this computer on the title screen. Without one, or without a network, the game
/// plays what it has.
/// </summary>
public sealed partial class AssetBundleHelperManager
{
    /// <summary>The bundles that were opened in place of packaged ones, or beside them, with their files.</summary>
    private Dictionary<string, string> _newerBundles = [];
    private ContentUpdate? _update;

    /// <summary>It still comes while the child plays.</summary>
    private ContentUpdate? _rest;
    private FrameTask? _updating;

    /// <summary>The folder on the web that newer content comes from; empty for none. See <see cref="ContentUpdate"/>.</summary>
    public string RemoteURL { get; set; } = "";

    /// <summary>Instead of the version that is remembered, for those who try something out.</summary>
    public string OverrideDataVersion { get; set; } = "";

    /// <summary>How many bundles are fetched side by side.</summary>
    public int AssetBundleDownloadGrpSize { get; set; } = 2;

    /// <summary>How long a bundle may take while nothing arrives, in seconds.</summary>
    public float Timeout { get; set; } = 60;

    /// <summary>
    /// How long a child waits for newer content, in seconds: enough for a small change, since there is always content to play
    /// with. What has not come by then comes while it plays, and counts from the next start on.
    /// </summary>
    public float LongestWait { get; set; } = 5;

    /// <summary>A grown-up has asked for the newest content, and waits until all of it is there.</summary>
    public bool IsAskedForAll { get; set; }

    /// <summary>The share of the newer content's bytes that has come; none while there is no download.</summary>
    public float? DownloadProgress => _update?.Progress;

    /// <summary>
    /// Fetches newer content when the host has some, and tells how much there is and when each piece has come. When that fails,
    /// everything stays as it was, and what has come already need not come again.
    /// </summary>
    public IEnumerator<Step> InitDownloadNewBundles()
    {
        // A download goes on when whoever asked for it has gone, and two would write the same files.
        yield return Step.Until(IsAtRest);
        yield return Step.Through(LeaveRest());
        BatchLog = new();
        _updating = Run(RemoteURL.Length > 0 ? Update(Managers.RemoteManager) : PreLoadAllBundles());
        // Waiting for the task itself would also go on when the game is closed in the middle of it.
        yield return Step.Until(IsAtRest);
        BatchLog.LoadComplete = true;

        bool IsAtRest() => _updating is not { Running: true };
    }

    /// <summary>To be called before anybody else touches the files of newer content.</summary>
    public IEnumerator<Step> LeaveRest()
    {
        if (_rest is { } rest)
            yield return Step.Through(JobQueue.Instance.Await(rest.End));
        _rest = null;
    }

    /// <summary>Whether every bundle of the map is open.</summary>
    public bool CheckIfAssetsAreLoaded() => _map.Bundles.All(IsOpen);

    public IEnumerator<Step> PreLoadAllBundles()
    {
        var bundles = _update?.Bundles.Select(bundle => bundle.Name).ToArray() ?? _map.Bundles;
        BatchLog.BundleCount = bundles.Count;
        return PreLoadBundles(bundles);
    }

    /// <summary>Makes sure that the bundles are on this computer.</summary>
    public IEnumerator<Step> PreLoadBundles(IReadOnlyList<string> bundles)
    {
        Signal.Send(SignalType.LoadingPrepComplete, bundles.Count);
        foreach (var group in bundles.Chunk(Math.Max(1, AssetBundleDownloadGrpSize)))
        {
            var loads = new List<FrameTask>();
            foreach (var name in group)
            {
                var bundle = _update?.Bundles.FirstOrDefault(bundle => bundle.Name == name);
                if (bundle != null && _update!.Needs(bundle))
                {
                    loads.Add(Run(Fetch(_update, bundle)));
                    continue;
                }

                BatchLog.AddAlreadyLoaded(name, bundle?.Hash ?? "");
                Signal.Send(SignalType.WebDownloadComplete, name, AssetUpdateStatus.AlreadyUpToDate);
            }

            yield return Step.AfterAll([.. loads]);
        }

        yield return Step.NextFrame;
    }

    private static bool IsOpen(string bundle) => Assets.Current.Bundles.Any(open => open.Name == bundle);

    private IEnumerator<Step> Update(RemoteManager remote)
    {
        var (current, refused) = (remote.CurrentDataVersion, remote.RefusedVersion);
        ContentUpdate? update = null;
        yield return Step.Through(JobQueue.Instance.Await(() => update = FindUpdate(current, refused)));
        // What is left of downloads that never ended may be what fills the disk.
        if (update?.HasRoom() == false)
            yield return Step.Through(remote.ClearAllCache());
        if (update?.HasRoom() == false)
        {
            Log.Warning("[AssetBundleHelper] No newer content: there is no room for it.");
            update = null;
        }

        (BatchLog.FromVersion, BatchLog.ToVersion) = (current, update?.Version ?? current);
        _update = update;
        var waiting = update == null || IsAskedForAll ? null : Run(StopInTime(update));
        IsAskedForAll = false;
        yield return Step.Through(PreLoadAllBundles());
        waiting?.Stop();
        _update = null;
        if (update != null)
            yield return Step.Through(TakeIn(update, remote));
    }

    private IEnumerator<Step> StopInTime(ContentUpdate update)
    {
        yield return Step.UnscaledSeconds(LongestWait);
        update.Stop();
    }

    private IEnumerator<Step> TakeIn(ContentUpdate update, RemoteManager remote)
    {
        var isWhole = false;
        if (!update.IsMissingSomething)
            yield return Step.Through(JobQueue.Instance.Await(() => isWhole = Finish(update)));
        if (!isWhole)
        {
            remote.Log(LogType.Warning, BatchLog.ToString());
            if (!update.HasRoom())
                yield return Step.Through(remote.ClearAllCache());
            else if (update.IsStopped)
                (_rest = update).GoOn(Timeout);
            yield break;
        }

        BatchLog.CacheAdded = update.Version;
        remote.UseVersion(update.Version);
        yield return Step.Through(SetupBundleManager(null));
        yield return Step.Through(remote.ClearAllCacheButCurrent(update.Version));
        yield return Step.Through(remote.CreateNewCache());
    }

    private ContentUpdate? FindUpdate(string current, string refused)
    {
        try
        {
            return ContentUpdate.Find(RemoteURL, current, refused);
        }
        catch (Exception exception) when (exception is IOException or InvalidDataException)
        {
            Log.Warning($"[AssetBundleHelper] No newer content: {exception.Message}");
            return null;
        }
    }

    private IEnumerator<Step> Fetch(ContentUpdate update, BundleManifestEntry bundle)
    {
        var hasCome = false;
        // Where one bundle does not come, the others would only keep the child waiting.
        if (update.IsMissingSomething)
        {
            BatchLog.AddMessage(nameof(Fetch), $"{bundle.Name} is left out after a failure");
        }
        else
        {
            ActiveLoadCount++;
            BatchLog.AddNewDownload(bundle.Name, bundle.Hash);
            WebFileException? failure = null;
            yield return Step.Through(JobQueue.Instance.Await(() => hasCome = (failure = update.Fetch(bundle, Timeout)) == null));
            BatchLog.FinishDownloading(bundle.Name, (ulong)bundle.Length,
                hasCome ? 200 : failure?.ResponseCode ?? 0, failure?.Message ?? "");
            if (!hasCome && !update.IsStopped)
                Log.Error($"[AssetBundleHelper] {failure?.Message}: {bundle.Name} from URL: {update.AddressOf(bundle)}");
            EndLoad();
        }

        // The content that was there before still plays, so nobody is told to try again.
        Signal.Send(SignalType.WebDownloadComplete, bundle.Name,
            hasCome ? AssetUpdateStatus.SuccessfulUpdate : AssetUpdateStatus.FailedButRecovered);
    }

    private static bool Finish(ContentUpdate update)
    {
        try
        {
            update.Finish();
            return true;
        }
        catch (Exception exception) when (exception is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Log.Error($"[AssetBundleHelper] The newer content cannot be kept: {exception.Message}");
            return false;
        }
    }

    /// <summary>
    /// Opens the bundles of the version that was fetched last over those that came with the game: all of them or none.
    /// </summary>
    private IEnumerator<Step> OpenNewerBundles()
    {
        var remote = Managers.RemoteManager;
        var version = OverrideDataVersion.Length > 0 ? OverrideDataVersion : remote.CurrentDataVersion;
        Dictionary<string, string>? files = null;
        if (version != RemoteData.kDefaultDataVersion)
        {
            yield return Step.Through(JobQueue.Instance.Await(() => files = FindVerifiedFiles(version)));
            if (files == null)
                Log.Warning($"[AssetBundleHelper] The content {version} is not whole; the game plays what it came with.");
            // The host is asked for it again, and sends what is wrong.
            if (files == null && version == remote.CurrentDataVersion)
                remote.UseVersion(RemoteData.kDefaultDataVersion);
        }

        files ??= [];
        foreach (var name in _newerBundles.Keys.Except(files.Keys))
        {
            var packaged = Path.Combine(App.Current.Settings.ContentFolder, name + ".bundle");
            if (!File.Exists(packaged) || !Assets.Current.Mount(packaged, name))
                Assets.Current.Unmount(name);
        }

        foreach (var (name, path) in files.Except(_newerBundles))
            Assets.Current.Mount(path, name);
        foreach (var name in files.Keys)
            AddMissingScenes(name);
        _newerBundles = files;
    }

    /// <summary>
    /// Scenes that newer content lacks come from the packaged bundle. Without the title, for one, the game could neither be
    /// played nor fetch what would mend it.
    /// </summary>
    private static void AddMissingScenes(string bundle)
    {
        var path = Path.Combine(App.Current.Settings.ContentFolder, bundle + ".bundle");
        if (!File.Exists(path))
            return;
        try
        {
            using var packaged = Bundle.Open(path, bundle);
            var scenes = packaged.Entries.Where(asset => asset.Kind == SceneContent.Kind);
            foreach (var scene in scenes.Where(scene => !Assets.Current.Has<SceneContent>(scene.Name)))
                Assets.Current.Put(packaged.Read(scene));
        }
        catch (Exception exception) when (exception is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Log.Error($"[AssetBundleHelper] {exception.Message} Scenes that the newer content lacks may be missing.");
        }
    }

    private static Dictionary<string, string>? FindVerifiedFiles(string version) =>
        ContentVersion.Cached(version) is { } cached && cached.Beyond(ContentVersion.Packaged) is var newer
        && newer.All(cached.Verifies)
            ? newer.ToDictionary(bundle => bundle.Name, cached.PathOf)
            : null;
}
