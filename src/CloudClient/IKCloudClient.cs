namespace Pelmora.CloudClient;

/// <summary>
/// The way to the cloud: its services, and the pipeline through which they all send. A request is a POST unless it names a
/// method, and is never repeated. It fails with <see cref="ApiErrorException"/> when it is refused or not answered, and with
/// <see cref="System.Text.Json.JsonException"/> when a success cannot be read; an empty success gives null.
/// </summary>
public interface IKCloudClient
{
    AccountsAdminSdk AccountsAdmin { get; }
    AnalyticsSdk Analytics { get; }
    ApplicationsAdminSdk ApplicationsAdmin { get; }
    AccountsSdk Authentication { get; }
    AccountsSdk Accounts { get; }
    CohortLeaderboardsSdk CohortLeaderboards { get; }
    LeaderboardsSdk Leaderboards { get; }
    UserGroupsSdk UserGroups { get; }
    LoggingSdk Logging { get; }
    MatchesSdk Matches { get; }
    CloudStoreSdk CloudStore { get; }
    ExchangeSdk Exchange { get; }
    StatsSdk Stats { get; }
    EconomySdk Economy { get; }
    WebHooksSdk WebHooks { get; }
    CohortsSdk Cohorts { get; }
    TestCaseSdk TestCases { get; }
    RemoteStorageSdk RemoteStorage { get; }

    /// <summary>The application that the session belongs to.</summary>
    int? ApplicationId { get; set; }

    bool AutoRefreshAccessToken { get; set; }

    /// <summary>Tells whether a token has run out.</summary>
    TimeProvider Clock { get; }

    Task<KCloudConfiguration?> GetStatus();

    Task<PingResponse?> Ping();

    /// <summary>Renews the session if it has run out and can be renewed. Whoever asks meanwhile shares that renewal.</summary>
    Task EnsureAccessTokenRefresh(bool forceRefresh = false);

    Task Request(Endpoint endpoint, HttpMethod? method = null);

    Task<T?> Request<T>(Endpoint endpoint, object request, HttpMethod? method = null);

    Task Request(Endpoint endpoint, object request, HttpMethod? method = null);

    Task<T?> Request<T>(Endpoint endpoint, HttpMethod? method = null);

    /// <summary>Neither renews nor signs.</summary>
    Task RequestAnonymous(Endpoint endpoint, object request, HttpMethod? method = null);

    /// <summary>Asks for a new session. The old one signs the request, unless its renewal fails.</summary>
    Task<T> RequestSession<T>(Endpoint endpoint, object request) where T : UserAuthenticatedResponse;
}

/// <summary>What the operations on records need of the client, and fail without.</summary>
internal static class ClientFacts
{
    extension(IKCloudClient client)
    {
        public int AppId => client.ApplicationId ?? throw new InvalidOperationException("The client has no application id.");

        public bool IsSignedInAs(int userId) => userId == client.Accounts.LocalUser.Id;
    }
}
