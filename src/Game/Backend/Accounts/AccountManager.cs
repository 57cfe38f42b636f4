using System.Text.Json;
using Pelmora.CloudClient;
using Pelmora.CloudClient.Accounts;
using Pelmora.CloudClient.Http;
using Pelmora.Engine.Files;

namespace Pelmora.Backend.Accounts;

/// <summary>
/// Owns the cloud client and keeps it signed in: as this device, or with a grown-up's account, which lasts from one start to the
/// next. Its tasks end on the game's thread, and pass the cloud's failures on unless they say otherwise.
/// </summary>
public sealed partial class AccountManager : ManagerBase
{
    public const string USER_KEY = "LOCAL_USER";
    public const string TOKEN_KEY = "TOKEN";
    public const string CREDENTIAL_KEY = "CREDENTIALED";
    public const string EMAIL_KEY = "USER_EMAIL";
    private const string EducationKey = "EDUCATION_ACCOUNT";

    private readonly ApiServiceSerializer _apiServiceSerializer = new();
    private List<MaintenanceWindow>? _maintenanceWindows;
    private Task? _headStart;
    private Task _deviceSignIn = Task.CompletedTask;

    /// <summary>None while no cloud is set up.</summary>
    public IKCloudClient? KCloudClient { get; private set; }

    /// <summary>None until the cloud has told them.</summary>
    public GetRegistrationRequirementsResponse? RegistrationRequirements { get; private set; }

    public int? ApplicationId => Session?.ApplicationId;
    public int AppId => App.Current.Settings.IsDevelopment ? 5 : 100;

    /// <summary>Empty while no account site is set up.</summary>
    public string WebUrl => AccountPage("/login");
    public string WebUrlForgotPassword => AccountPage("/forgotPassword");

    /// <summary>A grown-up's account is signed in, and not just the device.</summary>
    public bool IsCredentialAuthenticated
    {
        get => Preferences.Current.Get(CREDENTIAL_KEY) == "TRUE";
        set => Preferences.Current.Set(CREDENTIAL_KEY, value ? "TRUE" : "FALSE");
    }

    public string UserEmail
    {
        get => Preferences.Current.Get(EMAIL_KEY);
        set => Preferences.Current.Set(EMAIL_KEY, value);
    }

    public bool IsEducationAccount => IsEducator && IsCredentialAuthenticated;

    /// <summary>The cloud has answered the sign-in of this start, so further questions are worth waiting for.</summary>
    public bool HasReachedCloud { get; private set; }
    public bool IsUserAuthenticated => Session != null;

    /// <summary>The e-mail address of the account is confirmed.</summary>
    public bool IsUserVerified => Session is { IsEmailVerified: true };

    /// <summary>The accounts are closed for repairs just now.</summary>
    public bool InMaintenanceWindow
    {
        get
        {
            var now = (Managers.TimeManager.UtcNow - DateTime.UnixEpoch).TotalSeconds;
            return _maintenanceWindows?.Exists(window => window?.StartTimeUtc < now && now < window.EndTimeUtc) == true;
        }
    }

    /// <summary>What the device list said last. It is stored, since a school's computer may start without a network.</summary>
    private static bool IsEducator
    {
        get => Preferences.Current.Get(EducationKey) == "TRUE";
        set => Preferences.Current.Set(EducationKey, value ? "TRUE" : "FALSE");
    }

    private IKCloudClient Client => KCloudClient ?? throw new InvalidOperationException("No cloud is set up.");
    private UserAuthenticatedResponse? Session => KCloudClient?.Accounts.LocalUser.Session;

    public override IEnumerator<Step> RunInitialization()
    {
        var cloud = ServiceSettings.Current.Cloud;
        if (cloud.IsSetUp)
        {
            var starting = _headStart ?? InitializeTask();
            _headStart = null;
            yield return Step.After(starting);
            if (starting.Exception is { } failure)
                Log.Error($"Account Manager: {failure.InnerException}");
        }
        else if (cloud.Host.Length > 0)
        {
            Log.Warning($"Account Manager: '{cloud.Host}' is no https address, so there are no accounts.");
        }

        InitState = InitState.Initialized;
    }

    /// <summary>What fails is logged. Nobody waits for the rules: they are asked for again when they are needed.</summary>
    public async Task InitializeTask()
    {
        if (KCloudClient == null)
        {
            var clock = new CloudClock(this);
            var apiService = new ApiService(_apiServiceSerializer, clock);
            apiService.Configure(ServiceSettings.Current.Cloud.Host, ServiceSettings.Current.Cloud.ApiKey);
            KCloudClient = new KCloudClient(new CloudLine(apiService), clock);
            KCloudClient.Accounts.LocalUser.SessionUpdated += OnSessionUpdated;
        }

        // Side by side, so that a silent cloud costs the start one time-out and no more.
        var status = Try("read the status", ReadStatus());
        HasReachedCloud = await Try("sign in", AuthenticateUser());
        if (HasReachedCloud)
            Begin(ReadRegistrationRequirements());
        await status;

        async Task ReadStatus() => _maintenanceWindows = (await Client.GetStatus())?.MaintenanceWindows;
    }

    /// <summary>Asks for the rules, unless they are known. A failure is only logged.</summary>
    public Task ReadRegistrationRequirements()
    {
        return RegistrationRequirements == null && KCloudClient != null
            ? Try("read the registration rules", Read())
            : Task.CompletedTask;

        async Task Read() => RegistrationRequirements = await Client.Accounts.GetRegistrationRequirements();
    }

    /// <summary>The key of the text about the first rule that is broken, or none.</summary>
    public string? GetRegistrationError(string? email, string? password, string? confirmPassword) =>
        RegistrationRequirements is { } rules
            ? rules.FirstBroken(email, password, confirmPassword)
            : "subscribe-screen-data-needed";

    /// <summary>
    /// Takes up the stored account, or else signs the device in. Only the cloud's refusal gives a stored account up.
    /// </summary>
    public async Task AuthenticateUser()
    {
        try
        {
            if (!await RestoreSession())
                await AuthenticateWithDeviceId();
        }
        catch (ApiErrorException error) when (IsCredentialAuthenticated ? error.RefusesSession : error.ApiErrorResponse != null)
        {
            if (App.Current.Settings.IsDevelopment)
                Log.Error("Error logging in user: " + error.ApiErrorResponse?.Message);
            await AuthenticateWithDeviceId();
        }
    }

    /// <summary>Whoever was signed in is forgotten at once, whether or not the cloud answers.</summary>
    public Task AuthenticateWithDeviceId() => _deviceSignIn = SignInDevice();

    /// <summary>There is no such sign-in on a desktop.</summary>
    public Task AuthenticateWithGameCenter() => Task.CompletedTask;

    public void OnSessionUpdated(LocalUser localUser)
    {
        CredentialStore.Current.Set(USER_KEY, _apiServiceSerializer.Serialize(localUser));
        CredentialStore.Current.Set(TOKEN_KEY, _apiServiceSerializer.Serialize(localUser.Session));
    }

    /// <summary>The sign-in needs no other manager, so it has its time behind the first screens.</summary>
    protected override void OnStart()
    {
        if (InitState == InitState.Uninitialized && InitLayer.Length > 0 && ServiceSettings.Current.Cloud.IsSetUp)
            _headStart = InitializeTask();
    }

    private static void SetEducator(bool isEducator)
    {
        if (isEducator || IsEducator)
            Managers.AnalyticsManager.SetUserProperty("account_type", isEducator ? "educator" : "standard");
        IsEducator = isEducator;
    }

    private static string AccountPage(string path) =>
        ServiceSettings.Current.Cloud.AccountSite is { Length: > 0 } site ? site + path : "";

    private static async Task<bool> Try(string what, Task work)
    {
        try
        {
            await work;
            return true;
        }
        catch (Exception failure) when (failure.IsOfTheCloud)
        {
            Log.Warning($"Account Manager: Could not {what}. {failure.Message}");
            return false;
        }
    }

    private static void DeleteStoredSession()
    {
        CredentialStore.Current.Delete(USER_KEY);
        CredentialStore.Current.Delete(TOKEN_KEY);
    }

    /// <summary>Earlier versions kept their secrets among the preferences.</summary>
    private static string? FindSecret(string key)
    {
        if (Preferences.Current.Has(key) && CredentialStore.Current.Find(key) == null)
            CredentialStore.Current.Set(key, Preferences.Current.Get(key));
        Preferences.Current.Delete(key);
        return CredentialStore.Current.Find(key);
    }

    /// <summary>A damaged one counts as none.</summary>
    private T? ReadSecret<T>(string key) where T : class
    {
        try
        {
            return FindSecret(key) is { } text ? _apiServiceSerializer.Deserialize<T>(text) : null;
        }
        catch (JsonException)
        {
            Log.Warning($"Account Manager: The stored {key} cannot be read, and is left out.");
            return null;
        }
    }

    private void StoreSession() => OnSessionUpdated(Client.Accounts.LocalUser);

    private async Task SignInDevice()
    {
        if (IsCredentialAuthenticated)
            DeleteStoredSession();
        DeviceData = null;
        SetEducator(false);
        IsCredentialAuthenticated = false;
        UserEmail = "";
        if (KCloudClient is not { Accounts: var accounts })
            return;

        accounts.LocalUser.Session = null;
        await accounts.LoginWithDeviceIdentifier(new() { UniqueId = ThisDevice.ID });
        StoreSession();
        await GetDeviceData();
    }

    /// <summary>False when no grown-up's session is stored that can still be renewed.</summary>
    private async Task<bool> RestoreSession()
    {
        var (user, session) = (ReadSecret<LocalUser>(USER_KEY), ReadSecret<UserAuthenticatedResponse>(TOKEN_KEY));
        if (session == null || !IsCredentialAuthenticated)
            return false;

        if (user != null)
        {
            user.SessionUpdated += OnSessionUpdated;
            Client.Accounts.LocalUser = user;
        }

        Client.Accounts.LocalUser.Session = session;
        Client.ApplicationId = session.ApplicationId;
        var now = new DateTimeOffset(Clock.UtcNow).ToUnixTimeSeconds();
        if (session.RefreshTokenExpiresAt is not { } end || now >= end)
            return false;

        if (now > session.AccessTokenExpiresAt)
            await Client.EnsureAccessTokenRefresh();
        try
        {
            await GetDeviceData();
        }
        catch (ApiErrorException error) when (error.RefusesSession)
        {
            // By a clock that is slow, a token that has run out still looks good.
            await Client.EnsureAccessTokenRefresh(forceRefresh: true);
            await GetDeviceData();
        }

        StoreSession();
        return true;
    }
}
