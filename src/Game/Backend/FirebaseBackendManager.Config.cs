/*
 * Fetches the remote configuration and reads its values as text, bool, number or data file.
 * InitializeRemoteConfig waits for one attempt and, if that fails, starts a loop that keeps trying
 * in the background. Both go through FetchRemoteConfigData, whose two flags stop fetches from
 * overlapping and from being repeated after a success. Text and data files are read through
 * RemoteConfigManager, bools and numbers straight from the hosted configuration.
 */
using System.Globalization;

namespace Pelmora.Backend;

// Remote configuration: fetched once in a run, and tried until it has come.
public sealed partial class FirebaseBackendManager
{
    public const string s_RemoteConfigABTestTag = "ABTestTag";
    public const string s_RemoteConfigABTestTag02 = "ABTestTag02";
    public const string s_RemoteConfigABTestTag03 = "ABTestTag03";
    public const string s_RemoteConfigABTestTag04 = "ABTestTag04";
    public const string s_RemoteConfigABTestTag05 = "ABTestTag05";
    public const string s_RemoteConfigDataVersion = "data_version";

    /// <summary>
    /// Types already warned about. GetRemoteData tries the remote value again at every call, and
    /// this keeps the log to one warning for each type.
    /// </summary>
    private readonly HashSet<Type> _unreadableValues = [];
    private bool _fetchingConfig;
    private bool _configFetched;
    private FrameTask? _retrying;

    /// <summary>Empty when it is not set. An A/B test's override wins.</summary>
    public string GetRemoteConfigValueString(string key) =>
        Managers.GetManager<RemoteConfigManager>()?.GetConfigString(key) ?? "";

    /// <summary>
    /// Never null: a key that is not set reads as empty text and gives false, as does any unlisted
    /// word. "TRUE" and "Yes" give true.
    /// </summary>
    public bool? GetRemoteConfigValueBool(string key) =>
        GetHostedValue(key).ToLowerInvariant() is "1" or "true" or "t" or "yes" or "y" or "on";

    /// <summary>
    /// Independent of the computer's language: "1,234.5" gives 1234.5. A missing or unreadable
    /// value gives 0, so callers cannot tell it from a real 0.
    /// </summary>
    public double GetRemoteConfigValueDouble(string key) =>
        double.TryParse(GetHostedValue(key), NumberStyles.Any, CultureInfo.InvariantCulture, out var number) ? number : 0;

    /// <summary>The remote value of the data file's name; the data file itself when that is not set or cannot be read.</summary>
    public T? GetRemoteData<T>() where T : DataFile
    {
        try
        {
            // The key is the bare class name without its namespace, for example "AnalyticsData",
            // so renaming a data class also changes the key it is looked up by.
            if (GetRemoteConfigValueString(typeof(T).Name) is { Length: > 0 } text)
                return Engine.Files.RecordJson.Read<T>(text);
        }
        catch (InvalidDataException exception)
        {
            if (_unreadableValues.Add(typeof(T)))
                Log.Warning($"[FirebaseBackendManager] The remote value is {exception.Message} The data file is used.");
        }

        return Managers.DataHub.GetData<T>();
    }

    /// <summary>Ends at once, and reports nothing, while a fetch is under way and after one has succeeded.</summary>
    public IEnumerator<Step> FetchRemoteConfigData(ServerResponse? onComplete = null)
    {
        if (_fetchingConfig || _configFetched)
            yield break;
        if (Hosted?.Config is not { } config)
        {
            onComplete?.Invoke(StatusCode.eNotSupported, "FetchRemoteConfigData: No remote configuration is set up.");
            yield break;
        }

        var fetching = Fetch(config);
        yield return Step.After(fetching);
        // The task has ended by now, so taking its result does not hold up the frame.
        var (status, message) = fetching.GetAwaiter().GetResult();
        onComplete?.Invoke(status, message);
    }

    internal string GetHostedValue(string key) => Hosted?.Config?.GetValue(key) ?? "";

    private IEnumerator<Step> InitializeRemoteConfig()
    {
        if (Hosted?.Config is not { } config)
            yield break;
        Log.Message("Initailizing Remote Config");
        config.SetDefault(s_RemoteConfigABTestTag, "");
        yield return Step.Through(FetchRemoteConfigData());
        // The loop is started but not waited for, so initialization goes on without the remote
        // values. The check on the running task prevents a second loop.
        if (config.Info.LastFetchStatus == LastFetchStatus.Failure && _retrying is not { Running: true })
            _retrying = Run(RetryRemoteConfig(config));
    }

    private IEnumerator<Step> RetryRemoteConfig(IHostedConfig config)
    {
        // Waits 10 seconds before the first new attempt and 30 before each later one, with no
        // limit on their number.
        for (var pauseSeconds = 10; config.Info.LastFetchStatus != LastFetchStatus.Success; pauseSeconds = 30)
        {
            yield return Step.UnscaledSeconds(pauseSeconds);
            yield return Step.Through(FetchRemoteConfigData());
            Log.Message($"[FirebaseBackendManager] Last fetch status {config.Info}");
        }
    }

    private async Task<Outcome> Fetch(IHostedConfig config)
    {
        // Set before the first await, so it already holds when the call returns to
        // FetchRemoteConfigData, and a second caller in the same frame is turned away.
        _fetchingConfig = true;
        try
        {
            await config.Fetch();
            Log.Message("FetchRemoteConfigData: Fetch succeeded.");
        }
        catch (OperationCanceledException)
        {
            Log.Message("FetchRemoteConfigData: Fetch cancelled.");
        }
        catch (IOException failure)
        {
            Log.Message("FetchRemoteConfigData: Fetch encountered an error.");
            HandleError(failure);
        }

        _fetchingConfig = false;
        // The configuration's own status decides the outcome, not which exception was caught
        // above. The failure with a throttle end must come before the plain one, which would match
        // it as well.
        switch (config.Info)
        {
            case { LastFetchStatus: LastFetchStatus.Pending }:
                return new(StatusCode.eError, "FetchRemoteConfigData: Latest Fetch call still pending.");
            case { LastFetchStatus: LastFetchStatus.Failure, ThrottledEndTime: { } end }:
                return new(StatusCode.eError, $"FetchRemoteConfigData: Fetch throttled until {end}");
            case { LastFetchStatus: LastFetchStatus.Failure }:
                return new(StatusCode.eError, "FetchRemoteConfigData: Fetch failed for unknown reason");
            default:
                config.Activate();
                // Set only on this path, so after the other outcomes a later call may fetch again.
                _configFetched = true;
                return new(StatusCode.eSuccess,
                    $"FetchRemoteConfigData: Remote data loaded and ready (last fetch time {config.Info.FetchTime}).");
        }
    }
}
