using System.Text.Json;

namespace Pelmora.CloudClient;

/// <summary>
/// The client of the cloud API. It logs and locks nothing: every operation goes on in the synchronization context that it was
/// started in, so a program with a main loop gets all its answers there.
/// </summary>
public sealed class KCloudClient : IKCloudClient
{
    private readonly IApiService _apiService;
    private (UserAuthenticatedResponse Session, Task Task)? _renewal;

    public KCloudClient(IApiService apiService, TimeProvider? clock = null)
    {
        _apiService = apiService;
        Clock = clock ?? TimeProvider.System;
        AccountsAdmin = new(this);
        Accounts = new(this);
        ApplicationsAdmin = new(this);
        Analytics = new(this);
        CohortLeaderboards = new(this);
        Leaderboards = new(this);
        Logging = new(this);
        Matches = new(this);
        CloudStore = new(this);
        Exchange = new(this);
        Stats = new(this);
        Economy = new(this);
        WebHooks = new(this);
        Cohorts = new(this);
        TestCases = new(this);
        UserGroups = new(this);
        RemoteStorage = new(this);
    }

    public AccountsAdminSdk AccountsAdmin { get; }
    public AnalyticsSdk Analytics { get; }
    public ApplicationsAdminSdk ApplicationsAdmin { get; }
    public AccountsSdk Authentication => Accounts;
    public AccountsSdk Accounts { get; }
    public CohortLeaderboardsSdk CohortLeaderboards { get; }
    public LeaderboardsSdk Leaderboards { get; }
    public UserGroupsSdk UserGroups { get; }
    public LoggingSdk Logging { get; }
    public MatchesSdk Matches { get; }
    public CloudStoreSdk CloudStore { get; }
    public ExchangeSdk Exchange { get; }
    public StatsSdk Stats { get; }
    public EconomySdk Economy { get; }
    public WebHooksSdk WebHooks { get; }
    public CohortsSdk Cohorts { get; }
    public TestCaseSdk TestCases { get; }
    public RemoteStorageSdk RemoteStorage { get; }

    public int? ApplicationId { get; set; }
    public bool AutoRefreshAccessToken { get; set; } = true;
    public TimeProvider Clock { get; }

    public Task<KCloudConfiguration?> GetStatus() => Request<KCloudConfiguration>("api/v1/status");

    public Task<PingResponse?> Ping() => Request<PingResponse>("api/v1/ping");

    public Task Request(Endpoint endpoint, HttpMethod? method = null) => SendSigned(Build(endpoint, null, method));

    public async Task<T?> Request<T>(Endpoint endpoint, object request, HttpMethod? method = null) =>
        (await SendSigned(Build(endpoint, request, method))).GetContent<T>();

    public Task Request(Endpoint endpoint, object request, HttpMethod? method = null) =>
        SendSigned(Build(endpoint, request, method));

    public async Task<T?> Request<T>(Endpoint endpoint, HttpMethod? method = null) =>
        (await SendSigned(Build(endpoint, null, method))).GetContent<T>();

    public Task RequestAnonymous(Endpoint endpoint, object request, HttpMethod? method = null) =>
        Send(Build(endpoint, request, method));

    public async Task<T> RequestSession<T>(Endpoint endpoint, object request) where T : UserAuthenticatedResponse
    {
        var apiRequest = Build(endpoint, request, null);
        try
        {
            await RenewAndSign(apiRequest);
        }
        catch (Exception exception) when (exception is ApiErrorException or JsonException)
        {
            // A revoked session must not stand in the way of the next one.
        }

        return SessionIn<T>(await Send(apiRequest));
    }

    public Task EnsureAccessTokenRefresh(bool forceRefresh = false)
    {
        var user = Accounts.LocalUser;
        if (user.Session is not { } session || !(forceRefresh || user.IsAccessTokenExpired) || !user.CanRefreshAccessToken)
            return Task.CompletedTask;

        if (_renewal is not { Task.IsCompleted: false } running || running.Session != session)
            _renewal = running = (session, Renew(user, session));
        return running.Task;
    }

    private static ApiRequest Build(Endpoint endpoint, object? record, HttpMethod? method) =>
        record == null
            ? new ApiRequest(endpoint.ToString(), method)
            : new ApiRequest<object>(endpoint.ToString(), record, method);

    private static T SessionIn<T>(ApiResponse answer) where T : UserAuthenticatedResponse =>
        answer.GetContent<T>() is { AccessToken.Length: > 0 } session
            ? session
            : throw new JsonException("The answer holds no session.");

    private async Task Renew(LocalUser user, UserAuthenticatedResponse session)
    {
        var renewed = await RefreshAccessToken(session);
        // Somebody who has signed out meanwhile is not signed in again by a late answer.
        if (user.Session != session)
            return;
        user.Session = renewed;
        Accounts.LocalUser.NotifySessionUpdated();
    }

    private async Task<UserAuthenticatedResponse> RefreshAccessToken(UserAuthenticatedResponse session)
    {
        var request = new ApiRequest("api/v1/accounts/auth/refresh")
            .WithHeader("Authorization", "Bearer " + session.RefreshToken);
        return SessionIn<UserAuthenticatedResponse>(await Send(request));
    }

    private async Task<ApiResponse> SendSigned(ApiRequest request)
    {
        await RenewAndSign(request);
        return await Send(request);
    }

    private async Task RenewAndSign(ApiRequest request)
    {
        if (AutoRefreshAccessToken)
            await EnsureAccessTokenRefresh();
        AddSigningHeaders(request);
    }

    private void AddSigningHeaders(ApiRequest request)
    {
        if (Accounts.LocalUser.Session is { } session)
            request.WithHeader("Authorization", "Bearer " + session.AccessToken);
    }

    private async Task<ApiResponse> Send(ApiRequest request)
    {
        var answer = await _apiService.Request(request);
        return answer.IsSuccess ? answer : throw new ApiErrorException(answer);
    }
}
