using Pelmora.Engine.Files;
using Pelmora.Engine.Platform;
using GameLog = Pelmora.Engine.Running.Log;

namespace Pelmora.Content;

/// <summary>
/// Knows which version of the content this computer has, keeps the folders of fetched versions, and a log of its own that goes
/// on from play to play.
/// </summary>
public sealed class RemoteManager : ManagerBase
{
    private const float AnswerSeconds = 5;
    private const int StartsToProveItself = 2;
    private const string UnprovenStarts = "UnprovenStarts";
    private const string Refused = "RefusedVersion";

    private static readonly string[] DebuggedBundles =
        [
            "brushes", "brushtoolprefabs", "coloring_book_pages", "coloringpages", "lineart", "patterns", "stamps", "stickers",
            "effects", "data",
        ];

    private RemoteData _remoteData = new();
    private bool _keepsLog = true;

    /// <summary>Answers when the computer is online.</summary>
    public string TestInternetURL { get; set; } = "";
    public LogMode LogMode { get; set; }

    public RemoteUpdateMode RemoteMode { get; private set; }
    public RemoteStatus RemoteSettingsStatus { get; private set; }

    public string CurrentDataVersion => _remoteData.CurrentDataVersion;
    public string CachedDataVersion => _remoteData.CachedDataVersion;

    /// <summary>The game could not be played with this version, so it does not come again by itself; empty for none.</summary>
    public string RefusedVersion => Preferences.Current.Get(Refused);

    /// <summary>The computer speaks British or Irish English.</summary>
    public bool IsUKLanguage => Device.Current.Language.ToLowerInvariant() is "en_gb" or "en_ie";

    /// <summary>Whether the version that was fetched last is still whole.</summary>
    public bool HasCachedData => CachedDataVersion.Length > 0 && ContentVersion.Cached(CachedDataVersion) != null;

    private static string CacheFolder => Data.PDP_PATH + "CACHES";

    public override IEnumerator<Step> RunInitialization()
    {
        RemoteMode = RemoteUpdateMode.LocalMode;
        Log(LogType.Info, "Initialize");
        // Nobody waits for the answer: the game plays without a network.
        Run(TestInternetConnection(null));
        RemoteSettingsStatus = RemoteStatus.UpToDate;
        _remoteData = RemoteData.LoadOrCreate();
        ForgetContentOfOlderGame();
        RefuseContentThatFails();
        InitState = InitState.Initialized;
        yield return Step.NextFrame;
    }

    public override IEnumerator<Step> RunSetup()
    {
        Log(LogType.Info, "Setting Up RemoteManager");
        InitState = InitState.Complete;
        yield return Step.NextFrame;
    }

    public override IEnumerator<Step> Reset(Action<string>? finished = null)
    {
        Log(LogType.Info, "RESET");
        yield return Step.NextFrame;
    }

    public IEnumerator<Step> TestInternetConnection(Action<bool>? onComplete)
    {
        if (!WebAddress.TryParse(TestInternetURL, out _))
        {
            GameLog.Warning("RemoteManager.TestInternetConnection: Error, no valid URL specified for Internet Test",
                isRoutine: TestInternetURL.Length == 0);
            onComplete?.Invoke(false);
            yield break;
        }

        var address = new Uri($"{TestInternetURL}?p={Chance.Range(0, int.MaxValue)}");
        var isOnline = false;
        yield return Step.Through(JobQueue.Instance.Await(() => isOnline = Answers(address)));
        onComplete?.Invoke(isOnline);
    }

    /// <summary>The same for code that awaits.</summary>
    public Task<bool> TestInternetConnectionAsync()
    {
        var answer = new TaskCompletionSource<bool>();
        Run(TestInternetConnection(answer.SetResult));
        return answer.Task;
    }

    /// <summary>Deletes all fetched content; the game goes on with what it came with.</summary>
    public IEnumerator<Step> ClearCache()
    {
        if (!Directory.Exists(CacheFolder))
            yield break;
        foreach (var folder in FindCaches())
        {
            Delete(folder);
            Log(LogType.Warning, $"Deleting directory: {folder.FullName}");
            yield return Step.NextFrame;
        }

        Log(LogType.Warning, " Wiped CACHES folder!!");
    }

    /// <summary>Makes the folder of the current version the one that counts.</summary>
    public IEnumerator<Step> CreateNewCache()
    {
        Try(() => Directory.CreateDirectory(FolderOf(CurrentDataVersion)));
        _remoteData.CachedDataVersion = CurrentDataVersion;
        _remoteData.Save();
        yield return Step.NextFrame;
    }

    public IEnumerator<Step> ClearAllCacheButCurrent(string version)
    {
        foreach (var folder in FindCaches())
        {
            Log(LogType.Warning, $"File Name: {folder.Name}");
            Log(LogType.Warning, $"File Full Name: {folder.FullName}");
            if (folder.Name == version)
                continue;
            Log(LogType.Warning, $"Deleting Cache at: {folder.FullName}");
            Managers.AssetBundleHelperManager.BatchLog.CacheRemoved = CachedDataVersion;
            Delete(folder);
            yield return Step.NextFrame;
        }
    }

    public IEnumerator<Step> ClearAllCache()
    {
        foreach (var folder in FindCaches().Where(folder => folder.Name != CurrentDataVersion))
        {
            Delete(folder);
            yield return Step.NextFrame;
        }
    }

    /// <summary>The child can play, so the content is good.</summary>
    public void ProveContent() => Preferences.Current.Delete(UnprovenStarts);

    /// <summary>For grown-ups who ask for the newest content, whatever happened with it.</summary>
    public void ForgetRefusal() => Preferences.Current.Delete(Refused);

    /// <summary>
    /// Deletes every version that was fetched, also the one that plays now; the next start plays what came with the game.
    /// </summary>
    public void DeleteAllCaches() => Array.ForEach(FindCaches(), Delete);

    /// <summary>Logs a line here and in "log.txt", which keeps it.</summary>
    public void Log(LogType type, string text)
    {
        var line = "[RemoteManager] " + text;
        if (type == LogType.Error)
            GameLog.Error(line);
        else if (LogMode == LogMode.JustErrors)
            return;
        else if (type == LogType.Warning)
            GameLog.Warning(line, isRoutine: true);
        else
            GameLog.Message(line);
        Keep(line);
    }

    public void PrintAllCachedVersion(string bundle)
    {
        Log(LogType.Info, $"{bundle} Cached Versions");
        var versions = FindCaches().Select(folder => ContentVersion.Cached(folder.Name)).OfType<ContentVersion>();
        foreach (var entry in versions.SelectMany(
            version => version.Bundles.Where(entry => entry.Name == bundle && version.Holds(entry))))
            Log(LogType.Info, entry.Hash);
    }

    public void PrintDebugCache() => Array.ForEach(DebuggedBundles, PrintAllCachedVersion);

    internal static string FolderOf(string version) => SafeFile.PathOf(CacheFolder, version);

    /// <summary>Takes the version in; "NONE" goes back to what came with the game.</summary>
    internal void UseVersion(string version)
    {
        if (version == CurrentDataVersion)
            return;
        (_remoteData.PrevDataVersion, _remoteData.CurrentDataVersion) = (CurrentDataVersion, version);
        _remoteData.Save();
    }

    private static bool Answers(Uri address)
    {
        try
        {
            WebFiles.Current.Read(address, AnswerSeconds);
            return true;
        }
        catch (WebFileException)
        {
            return false;
        }
    }

    private void Keep(string line)
    {
        try
        {
            if (_keepsLog)
#pragma warning disable RS0030 // A log only grows.
                File.AppendAllLines(Data.PDP_PATH + "log.txt", [line]);
#pragma warning restore RS0030
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            _keepsLog = false;
            GameLog.Warning($"[RemoteManager] keeps no log: {exception.Message}");
        }
    }

    /// <summary>
    /// Content that was fetched for an older version of the game may be older than what the new one brought along.
    /// </summary>
    private void ForgetContentOfOlderGame()
    {
        const string CleanedFor = "CacheCleaned";
        var version = App.Current.Settings.Version;
        if (Preferences.Current.Get(CleanedFor) == version)
            return;
        UseVersion(RemoteData.kDefaultDataVersion);
        ForgetRefusal();
        DeleteAllCaches();
        Log(LogType.Info, $"Cache cleared: {FindCaches().Length == 0}");
        Preferences.Current.Set(CleanedFor, version);
    }

    /// <summary>
    /// Content may arrive whole and still be of no use, and then nobody would come as far as to fetch what mends it.
    /// </summary>
    private void RefuseContentThatFails()
    {
        if (CurrentDataVersion == RemoteData.kDefaultDataVersion || Managers.EditorStart)
            return;
        var starts = Preferences.Current.Get(UnprovenStarts, 0);
        if (starts < StartsToProveItself)
        {
            Preferences.Current.Set(UnprovenStarts, starts + 1);
            return;
        }

        Log(LogType.Warning, $"With the content {CurrentDataVersion} nobody could play; the game plays what it came with.");
        Preferences.Current.Set(Refused, CurrentDataVersion);
        ProveContent();
        UseVersion(RemoteData.kDefaultDataVersion);
    }

    private DirectoryInfo[] FindCaches()
    {
        DirectoryInfo[] folders = [];
        if (Directory.Exists(CacheFolder))
            Try(() => folders = new DirectoryInfo(CacheFolder).GetDirectories());
        return folders;
    }

    private void Delete(DirectoryInfo folder) => Try(() => folder.Delete(true));

    private void Try(Action onDisk)
    {
        try
        {
            onDisk();
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log(LogType.Error, $"Fail: {exception.Message}");
        }
    }
}
