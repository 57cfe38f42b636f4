namespace Pelmora.CloudClient.Leaderboards;

/// <summary>Tables of scores. An operation that names no player acts for the one who is signed in.</summary>
public sealed class LeaderboardsSdk(IKCloudClient client)
{
    public Task<LeaderboardDefinitionDto?> CreateLeaderboard(int appId, CreateLeaderboardRequest request) =>
        client.Request<LeaderboardDefinitionDto>($"api/v1/applications/{appId}/leaderboards/create", request);

    public Task DeleteLeaderboard(int appId, string leaderboardName) =>
        client.Request($"api/v1/applications/{appId}/leaderboards/{leaderboardName}/delete");

    public Task ResetLeaderboard(int appId, string leaderboardName) =>
        client.Request($"api/v1/applications/{appId}/leaderboards/{leaderboardName}/reset");

    public Task<ListLeaderboardsResponse?> ListLeaderboards(int appId) =>
        client.Request<ListLeaderboardsResponse>($"api/v1/applications/{appId}/leaderboards/list");

    public Task<ListLeaderboardScoresResponse?> FetchScoresForIdentifiers(
        int appId, string leaderboardName, ListLeaderboardScoresForIdentifiersRequest request) =>
        client.Request<ListLeaderboardScoresResponse>(
            $"api/v1/applications/{appId}/leaderboards/{leaderboardName}/scoresForIdentifiers", request);

    public Task IncrementScoreOnBehalf(int appId, string leaderboardName, IncrementLeaderboardScoresOnBehalfRequest request) =>
        client.Request($"api/v1/applications/{appId}/leaderboards/{leaderboardName}/incrementOnBehalf", request);

    public Task ReportScore(int appId, string leaderboardName, ReportLeaderboardScoreRequest request) =>
        client.Request($"api/v1/applications/{appId}/leaderboards/{leaderboardName}/report", request);

    public Task ReportScoresOnBehalf(int appId, string leaderboardName, ReportLeaderboardScoresOnBehalfRequest request) =>
        client.Request($"api/v1/applications/{appId}/leaderboards/{leaderboardName}/reportOnBehalf", request);

    public Task IncrementScore(int appId, string leaderboardName, IncrementLeaderboardScoreRequest request) =>
        client.Request($"api/v1/applications/{appId}/leaderboards/{leaderboardName}/increment", request);

    public Task<ListLeaderboardScoresResponse?> FetchScores(
        int appId, string leaderboardName, ListLeaderboardScoresRequest request) =>
        client.Request<ListLeaderboardScoresResponse>(
            $"api/v1/applications/{appId}/leaderboards/{leaderboardName}/scores", request);

    public Task<ListLeaderboardScoresResponse?> FetchPreviousOccurrenceScores(
        int appId, string leaderboardName, ListLeaderboardScoresRequest request) =>
        client.Request<ListLeaderboardScoresResponse>(
            $"api/v1/applications/{appId}/leaderboards/{leaderboardName}/scores/last", request);

    public Task<FetchLeaderboardScoreResponse?> FetchScore(int appId, string leaderboardName) =>
        client.Request<FetchLeaderboardScoreResponse>($"api/v1/applications/{appId}/leaderboards/{leaderboardName}/score");

    public Task<FetchLeaderboardScoreResponse?> FetchPreviousOccurrenceScore(int appId, string leaderboardName) =>
        client.Request<FetchLeaderboardScoreResponse>($"api/v1/applications/{appId}/leaderboards/{leaderboardName}/score/last");
}
