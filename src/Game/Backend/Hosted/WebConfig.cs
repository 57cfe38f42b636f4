/*
 * Looks up configuration texts in three steps: the values in force, then the defaults, then an
 * empty text. Fetch only puts its result aside in _fetched; GetValue sees it after Activate, which
 * also writes it to the preferences. The constructor reads that stored copy, so values activated
 * in one run hold from the start of the next.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using Pelmora.Engine.Files;
using Pelmora.Engine.Platform;

namespace Pelmora.Backend.Hosted;

/// <summary>
/// The backend's remote configuration. What is in force is kept, and so holds at a start without a network too.
/// </summary>
internal sealed class WebConfig(HostedBackendSettings settings) : IHostedConfig
{
    private const string StoredAs = "RemoteConfig";

    private readonly Dictionary<string, string> _defaults = [];
    private Dictionary<string, string> _active = ReadStored();
    private Dictionary<string, string>? _fetched;

    public FetchInfo Info { get; private set; } = new(LastFetchStatus.Pending);

    /// <summary>
    /// An empty text in _active still counts as a value and hides the default; only a missing or
    /// null one falls through.
    /// </summary>
    public string GetValue(string key) => _active.GetValueOrDefault(key) ?? _defaults.GetValueOrDefault(key, "");

    public void SetDefault(string key, string value) => _defaults[key] = value;

    public async Task Fetch()
    {
        var clock = App.Current.Clock;
        if (clock.UtcNow < Info.ThrottledEndTime)
            throw new HostedBackendException("Fetching is throttled.", 429);

        try
        {
            var (project, key) = (Uri.EscapeDataString(settings.ProjectId), Uri.EscapeDataString(settings.ApiKey));
            _fetched = ValuesIn(await HostedLine.Current.Post(
                $"{settings.RemoteConfigAddress}/v1/projects/{project}/namespaces/firebase:fetch?key={key}",
                new JsonObject
                {
                    ["appId"] = settings.AppId,
                    ["appInstanceId"] = HostedLine.InstanceId,
                    ["appVersion"] = App.Current.Settings.Version,
                    ["languageCode"] = Device.Current.Language.Replace('_', '-'),
                }));
            Info = new(LastFetchStatus.Success, clock.UtcNow);
        }
        catch (HostedBackendException failure)
        {
            // Only code 429 sets a pause, of one minute if the failure names none. For other
            // failures the sum with null is null, which compares as false above, so the next Fetch
            // may go out at once.
            var pause = failure.ErrorCode == 429 ? failure.RetryAfter ?? TimeSpan.FromMinutes(1) : (TimeSpan?)null;
            Info = new(LastFetchStatus.Failure, Info.FetchTime, clock.UtcNow + pause);
            throw;
        }
    }

    public void Activate()
    {
        _active = _fetched ?? _active;
        Preferences.Current.Set(StoredAs, JsonSerializer.Serialize(_active));
    }

    private static Dictionary<string, string> ReadStored()
    {
        try
        {
            return JsonSerializer.Deserialize<Dictionary<string, string>>(Preferences.Current.Get(StoredAs)
                is { Length: > 0 } text ? text : "{}") ?? [];
        }
        catch (JsonException)
        {
            Log.Warning("[FirebaseBackendManager] The stored remote configuration is damaged, and is fetched anew.");
            return [];
        }
    }

    /// <summary>
    /// Entries count whatever the state says. Without them, NO_CHANGE gives back the values in
    /// force, and the three other known states give an empty set, so that after Activate the
    /// defaults show through. Anything else throws into the catch of Fetch, which leaves _fetched
    /// as it was.
    /// </summary>
    private Dictionary<string, string> ValuesIn(JsonNode? answer) =>
        (HostedLine.TextIn(answer, "state"), (answer as JsonObject)?["entries"]) switch
        {
            (_, JsonObject entries) => entries.ToDictionary(entry => entry.Key, entry => entry.Value?.ToString() ?? ""),
            ("NO_CHANGE", _) => _active,
            ("NO_TEMPLATE" or "EMPTY_CONFIG" or "UPDATE", null) => [],
            _ => throw new HostedBackendException("The answer holds no configuration.", 200),
        };
}
