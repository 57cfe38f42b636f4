/*
 * Passes named events on to as many as three outputs: the engine, the hosted backend and the
 * cloud. LogEvent lets the throttle data drop an event first, then hands it to each output that
 * its flags name; the cloud call runs on without being awaited and renews a refused session
 * itself. RunInitialization turns hosted collection on and sets the first user properties, and
 * RunSetup loads the throttle data, so events logged before that are not thinned out. User
 * properties go to the hosted output at once and are also kept here, to be copied into each cloud
 * event.
 */
using System.Globalization;
using System.Runtime.CompilerServices;
using Pelmora.CloudClient;
using Pelmora.CloudClient.Http;
using Pelmora.Engine.Platform;

namespace Pelmora.Backend.Analytics;

/// <summary>The outputs that an event goes to.</summary>
[Flags]
public enum AnalyticsFlags : byte
{
    NONE = 0,
    ENGINE = 1,
    FIREBASE = 2,

    /// <summary>The maker's cloud.</summary>
    KIV = 4,
    /// <summary>
    /// Sets every bit of the byte, so HasFlag is true for each output, and would be for a new one
    /// given a free bit.
    /// </summary>
    ALL = 255,
}

/// <summary>
/// Tells the makers how the game is used, through the outputs that are set up. Nobody waits for an event, and none is repeated.
/// </summary>
public sealed class AnalyticsManager : ManagerBase
{
    private const int LongestHostedName = 40;

    /// <summary>
    /// Setting a property again replaces its value; events already handed over carry their own
    /// copy.
    /// </summary>
    private readonly Dictionary<string, string> _kivUserProperties = [];
    private AnalyticsData? _analyticsData;
    /// <summary>
    /// Starts out completed so that the first refused event may begin a recovery; while one runs,
    /// other refused events leave it alone.
    /// </summary>
    private Task _recovering = Task.CompletedTask;

    public IKCloudClient? KCloudClient => Managers.AccountManager.KCloudClient;

    private static IHostedEvents? Hosted => Managers.BackendManager.Hosted?.Events;

    /// <summary>
    /// The lower bound belongs to the bin: 37 seconds gives "30-40 seconds", exactly 60 gives "1-2
    /// minutes" and 150 gives "2-3 minutes".
    /// </summary>
    public static string GetTimeSpentBin(float seconds) => seconds < 60
        ? $"{(int)(seconds / 10) * 10}-{(int)(seconds / 10) * 10 + 10} seconds"
        : $"{(int)(seconds / 60)}-{(int)(seconds / 60) + 1} minutes";

    /// <summary>
    /// A name of 43 characters loses its last three, so two long names that differ only at the end
    /// become the same event.
    /// </summary>
    public static string FirebaseMakeValidEventName(string name)
    {
        if (name.Length <= LongestHostedName)
            return name;
        Log.Error(
            $"~~~> Analytics error: '{name}' event: Firebase event names can only be {LongestHostedName} characters long! Truncating.");
        return name[..LongestHostedName];
    }

    public override IEnumerator<Step> RunInitialization()
    {
        Log.Message("Initializing AnalyticsManager...");
        // Does nothing when no hosted backend is set up. LogEvent skips the hosted output unless
        // this is true.
        Hosted?.IsCollecting = true;
        Log.Message("Initializing KIV Analytics...");
        InitUserProperties();
        Log.Message("...Done.");
        InitState = InitState.Initialized;
        yield break;
    }

    public override IEnumerator<Step> RunSetup()
    {
        _analyticsData = Managers.BackendManager.GetRemoteData<AnalyticsData>();
        InitState = InitState.Complete;
        yield break;
    }

    public void LogEvent(string name, AnalyticsFlags flags = AnalyticsFlags.ALL) => LogEvent(name, null, flags);

    /// <summary>
    /// An untyped second argument such as new() would fit both overloads; the priority makes it the
    /// dictionary.
    /// </summary>
    [OverloadResolutionPriority(1)]
    public void LogEvent(string name, Dictionary<string, object>? parameters, AnalyticsFlags flags = AnalyticsFlags.ALL)
    {
        // One draw decides for all outputs together. While the throttle data is still null the
        // comparison is false, and the event passes.
        if (_analyticsData?.DoLog(name) == false)
            return;
        if (flags.HasFlag(AnalyticsFlags.ENGINE))
            EngineAnalytics.Current.CustomEvent(name, parameters);
        // The cloud call outlives this method, so it gets its own dictionary and the caller may go
        // on changing the one passed in.
        if (flags.HasFlag(AnalyticsFlags.KIV) && KCloudClient != null)
            _ = LogKIVEvent(name, new(parameters ?? []));
        if (!flags.HasFlag(AnalyticsFlags.FIREBASE))
            return;

        // The name is cut only here, after the other two outputs have had it in full. It happens
        // before the check for a hosted backend, so a name that is too long is reported even where
        // none is set up.
        name = FirebaseMakeValidEventName(name);
        if (Hosted is not { IsCollecting: true } hosted)
            return;
        if (parameters != null)
            Log.Message($"[ANALYTICS] Send Firebase Analytics Event: {name}\n{parameters.ToDebugString()}");
        hosted.LogEvent(name, (parameters ?? []).ToDictionary(parameter => parameter.Key, parameter => Typed(parameter.Value)));
    }

    /// <summary>There is no such output.</summary>
    public void LogAppsFlyerEvent(string name, Dictionary<string, object> parameters) { }

    public void AddSessionParameters(Dictionary<string, object> parameters)
    {
        // Without a game manager there is no session id, and the session counts as the first. Add
        // throws on a key that is already there, so this may run only once for a dictionary.
        var game = Managers.GetManager<Game>();
        if (game != null)
            parameters.Add(AnalyticsStrings.session_id, game.SessionId);
        parameters.Add(AnalyticsStrings.is_first_session, game?.IsFirstSession ?? true);
    }

    public void AddTimeParameters(Dictionary<string, object> parameters, float seconds)
    {
        parameters.Add(AnalyticsStrings.time_spent, seconds);
        parameters.Add(AnalyticsStrings.time_spent_bin, GetTimeSpentBin(seconds));
        parameters.Add(AnalyticsStrings.timestamp, Managers.TimeManager.UtcNow);
    }

    /// <summary>Tells something about the player that goes with all later events.</summary>
    public void SetUserProperty(string name, string value)
    {
        Log.Message($"[ANALYTICS] Set User Properties: PROPERTY: {name} VALUE: {value}");
        Hosted?.SetUserProperty(name, value);
        _kivUserProperties[name] = value;
    }

    /// <summary>Sets nothing: a property cannot be given to single outputs.</summary>
    public void SetUserProperty(string name, string value, AnalyticsFlags flags)
    {
        if (flags.HasFlag(AnalyticsFlags.ENGINE))
            Log.Warning($"[ANALYTICS] The engine's analytics takes no user properties, so {name} is not set to {value}.");
    }

    public void SetPlatFormUserProperty() =>
        SetUserProperty(UserPropertyNames.PlatForm, OperatingSystem.IsIOS() ? "iOS" : RemoteConfigManager.GetPlatform());

    public void InitUserProperties()
    {
        SetPlatFormUserProperty();
        // Other accounts get no account_type at all, rather than a different value.
        if (Managers.AccountManager.IsEducationAccount)
            SetUserProperty("account_type", "educator");
    }

    /// <summary>Never fails; what cannot be sent is lost.</summary>
    public async Task LogKIVEvent(string name, Dictionary<string, object> parameters)
    {
        // An event logged before sign-in is dropped here, not kept for later.
        if (Managers.AccountManager is not { IsUserAuthenticated: true } account || KCloudClient is not { } client)
        {
            Log.Message($"User is not authenticated to send event: {name}...");
            return;
        }

        // Remembers the session that the event was sent under. It stands outside the try so that
        // the handler can tell whether that session is still the current one.
        object? signer = null;
        try
        {
            if (!await IsOnline() || client.Accounts.LocalUser.Session is not { ApplicationId: { } application } session)
                return;
            signer = session;
            await client.Analytics.Log(application, new()
            {
                Data =
                [
                    new()
                    {
                        EventType = name,
                        Context = new Dictionary<string, object> { ["user"] = new Dictionary<string, string>(_kivUserProperties),
                            ["params"] = parameters },
                        AppVersion = App.Current.Settings.Version,
                        Timestamp = (long)(App.Current.Clock.UtcNow - DateTime.UnixEpoch).TotalSeconds,
                    },
                ],
            });
        }
        catch (ApiErrorException error)
        {
            // Several events may be refused together, and somebody else may have signed in since.
            if (error.ApiErrorResponse?.StatusCode == ApiErrorCode.TokenInvalid && _recovering.IsCompleted
                && signer == client.Accounts.LocalUser.Session)
                await (_recovering = RecoverSession(account, client));
        }
        catch (Exception exception)
        {
            // Other failures end here unseen, except in development, because nobody awaits this
            // task to notice them.
            if (App.Current.Settings.IsDevelopment)
                Log.Warning($"[ANALYTICS] {name} was not sent: {exception.Message}");
        }
    }

    private static Task<bool> IsOnline()
    {
        // A configured test address is preferred; the device's own answer is used only when that
        // address is null or empty.
        if (Managers.RemoteManager is { TestInternetURL.Length: > 0 } remote)
            return remote.TestInternetConnectionAsync();

        // The system goes through all its network adapters for this, which can take longer than a frame.
        var device = Device.Current;
        return MainLoop.Current.Beside(_ => Task.FromResult(device.IsOnline));
    }

    /// <summary>A grown-up's account is given up only when it cannot be renewed.</summary>
    private static async Task RecoverSession(AccountManager account, IKCloudClient client)
    {
        // Kept for the filter below: if the session has changed during the renewal, the newer
        // sign-in must not be replaced by a device account.
        var session = client.Accounts.LocalUser.Session;
        try
        {
            try
            {
                // A session that can be refreshed is renewed in place; one that cannot goes
                // straight to a sign-in with the device id.
                await (client.Accounts.LocalUser.CanRefreshAccessToken
                    ? client.EnsureAccessTokenRefresh(forceRefresh: true)
                    : account.AuthenticateWithDeviceId());
            }
            catch (ApiErrorException error) when (error.RefusesSession && session == client.Accounts.LocalUser.Session)
            {
                // Reached only when the cloud refuses the session itself. Other cloud failures go
                // to the outer handler and leave the account as it is.
                await account.AuthenticateWithDeviceId();
            }
        }
        catch (Exception failure) when (failure.IsOfTheCloud)
        {
            Log.Message($"[ANALYTICS] The session could not be renewed. {failure.Message}");
        }
    }

    /// <summary>
    /// Narrows values to text, long or double: 3 becomes 3L, true becomes 1L and 2.5f becomes 2.5.
    /// Null and other types, such as lists, become "&lt;unknown&gt;" instead of failing.
    /// </summary>
    private static object Typed(object? value) => value switch
    {
        string text => text,
        short or int or long or bool => Convert.ToInt64(value, CultureInfo.InvariantCulture),
        float or double or decimal => Convert.ToDouble(value, CultureInfo.InvariantCulture),
        _ => "<unknown>",
    };
}
