namespace Pelmora.CloudClient.Stats;

/// <summary>Declares statistics and keeps each user's values of them.</summary>
public sealed class StatsSdk(IKCloudClient client)
{
    public Task<List<ApplicationUserStatDto>?> ListApplicationUserStats(int appId) =>
        client.Request<List<ApplicationUserStatDto>>($"api/v1/applications/{appId}/stats");

    public Task<ApplicationUserStatDto?> CreateApplicationUserStat(int appId, ApplicationUserStatDto applicationUserStat) =>
        client.Request<ApplicationUserStatDto>($"api/v1/applications/{appId}/stats/create", applicationUserStat);

    public Task<ApplicationUserStatDto?> UpdateApplicationUserStat(int appId, ApplicationUserStatDto applicationUserStat) =>
        client.Request<ApplicationUserStatDto>(
            $"api/v1/applications/{appId}/stats/{applicationUserStat.Id}/update", applicationUserStat);

    public Task DeleteApplicationUserStat(int appId, int applicationUserStatId) =>
        client.Request($"api/v1/applications/{appId}/stats/{applicationUserStatId}/delete");

    public Task SetUserStats(int appId, SetUserStatsRequest request) =>
        client.Request($"api/v1/applications/{appId}/stats/user/set", request);

    public Task SetUserStatsOnBehalf(int appId, SetUserStatsOnBehalfRequest request) =>
        client.Request($"api/v1/applications/{appId}/stats/user/setOnBehalf", request);

    public Task<UserStatDto?> GetUserStat(int appId, GetUserStatRequest request) =>
        client.Request<UserStatDto>($"api/v1/applications/{appId}/stats/user/get", request);

    public Task<UserStatDto?> GetUserStat(int appId, int userId, GetUserStatRequest request) =>
        client.Request<UserStatDto>($"api/v1/applications/{appId}/stats/user/{userId}/get", request);

    public Task<QueryUserStatsResponse?> QueryUserStats(int appId, QueryUserStatsRequest request) =>
        client.Request<QueryUserStatsResponse>($"api/v1/applications/{appId}/stats/user/query", request);

    public Task<List<UserStatDto>?> ListUserStats(int appId, int userId) =>
        client.Request<List<UserStatDto>>($"api/v1/applications/{appId}/stats/user/{userId}", HttpMethod.Get);
}
