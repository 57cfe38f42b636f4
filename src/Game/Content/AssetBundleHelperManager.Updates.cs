using Pelmora.Content.Bundles;
using Pelmora.Engine.Files;

namespace Pelmora.Content;

/// <summary>
/// With a content host, newer content comes to this computer on the title screen. Without one, or without a network, the game
/// plays what it has.
/// </summary>
public sealed partial class AssetBundleHelperManager
{
    /// <summary>The bundles that were opened in place of packaged ones.</summary>
    private readonly HashSet<string> _newerBundles = [];
    private ContentUpdate? _update;

    /// <summary>The folder on the web that newer content comes from; empty for none. See <see cref="ContentUpdate"/>.</summary>
    public string RemoteURL { get; set; } = "";

    /// <summary>Instead of the version that is remembered, for those who try something out.</summary>
    public string OverrideDataVersion { get; set; } = "";

    /// <summary>How many bundles are fetched side by side.</summary>
    public int AssetBundleDownloadGrpSize { get; set; } = 2;

    /// <summary>How long a bundle may take while nothing arrives, in seconds.</summary>
    public float Timeout { get; set; } = 60;

    /// <summary>
    /// Fetches newer content when the host has some, and tells how much there is and when each piece has come. When that fails,
    /// everything stays as it was, and what has come already need not come again.
    /// </summary>
    public IEnumerator<Step> InitDownloadNewBundles()
    {
        BatchLog = new();
        if (RemoteURL.Length > 0 && Managers.RemoteManager is { } remote)
            yield return Step.Through(Update(remote));
        else
            yield return Step.Through(PreLoadAllBundles());
        BatchLog.LoadComplete = true;
    }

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
                if (_update?.Bundles.FirstOrDefault(bundle => bundle.Name == name) is { } bundle && _update.Needs(bundle))
                    loads.Add(Run(Fetch(_update, bundle)));
                else
                    Signal.Send(SignalType.WebDownloadComplete, name, AssetUpdateStatus.AlreadyUpToDate);
            }

            yield return Step.AfterAll([.. loads]);
        }
    }

    private IEnumerator<Step> Update(RemoteManager remote)
    {
        var current = remote.CurrentDataVersion;
        yield return Step.Through(JobQueue.Instance.Await(() => _update = FindUpdate(current)));
        yield return Step.Through(PreLoadAllBundles());
        if (_update is { IsMissingSomething: false } update)
        {
            (BatchLog.FromVersion, BatchLog.ToVersion, BatchLog.CacheAdded) = (current, update.Version, update.Version);
            var isWhole = false;
            yield return Step.Through(JobQueue.Instance.Await(() => isWhole = Finish(update)));
            if (isWhole)
            {
                remote.UseVersion(update.Version);
                yield return Step.Through(remote.CreateNewCache());
                yield return Step.Through(SetupBundleManager(null));
                yield return Step.Through(remote.ClearAllCacheButCurrent(update.Version));
            }
        }

        _update = null;
    }

    private ContentUpdate? FindUpdate(string current)
    {
        try
        {
            return ContentUpdate.Find(RemoteURL, current);
        }
        catch (Exception exception) when (exception is IOException or InvalidDataException)
        {
            Log.Warning($"[AssetBundleHelper] No newer content: {exception.Message}");
            return null;
        }
    }

    private IEnumerator<Step> Fetch(ContentUpdate update, BundleManifestEntry bundle)
    {
        // Where one bundle does not come, the others would only keep the child waiting.
        var failure = update.IsMissingSomething ? new WebFileException("left out after a failure", 0, null) : null;
        if (failure == null)
        {
            ActiveLoadCount++;
            BatchLog.AddNewDownload(bundle.Name, bundle.Hash);
            yield return Step.Through(JobQueue.Instance.Await(() => failure = update.Fetch(bundle, Timeout)));
            BatchLog.FinishDownloading(bundle.Name, (ulong)bundle.Length, failure?.ResponseCode ?? 200, failure?.Message ?? "");
            if (failure != null)
                Log.Error($"[AssetBundleHelper] {failure.Message}: {bundle.Name} from URL: {update.AddressOf(bundle)}");
            ActiveLoadCount--;
            ShutDownWhenIdle();
        }

        // The content that was there before still plays.
        Signal.Send(SignalType.WebDownloadComplete, bundle.Name, failure == null ? AssetUpdateStatus.SuccessfulUpdate : AssetUpdateStatus.FailedButRecovered);
    }

    private static bool Finish(ContentUpdate update)
    {
        try
        {
            update.Finish();
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error($"[AssetBundleHelper] The newer content cannot be kept: {exception.Message}");
            return false;
        }
    }

    /// <summary>Opens the bundles of the version that was fetched last over those that came with the game.</summary>
    private void OpenNewerBundles()
    {
        if (Managers.RemoteManager is not { } remote)
            return;
        var version = OverrideDataVersion.Length > 0 ? OverrideDataVersion : remote.CurrentDataVersion;
        if (version == RemoteData.kDefaultDataVersion)
            return;
        var packaged = ContentVersion.Packaged;
        if (ContentVersion.Find(RemoteManager.FolderOf(version)) is not { } newer || !newer.IsWholeWith(packaged))
        {
            Log.Warning($"[AssetBundleHelper] The content {version} is not whole; the game plays what it came with.");
            remote.UseVersion(RemoteData.kDefaultDataVersion);
            return;
        }

        foreach (var bundle in newer.Bundles)
        {
            if (newer.HasFileOf(bundle) && Assets.Current.Mount(newer.PathOf(bundle), bundle.Name))
                _newerBundles.Add(bundle.Name);
            else if (_newerBundles.Remove(bundle.Name))
                Assets.Current.Mount(packaged!.PathOf(bundle), bundle.Name);
        }
    }
}
