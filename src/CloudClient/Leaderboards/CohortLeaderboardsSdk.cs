namespace Pelmora.CloudClient.Leaderboards;

/// <summary>Tables in which cohorts score instead of players.</summary>
public sealed class CohortLeaderboardsSdk(IKCloudClient client)
{
    public Task<LeaderboardDefinitionDto?> CreateCohortLeaderboard(int appId, CreateLeaderboardRequest request) =>
        client.Request<LeaderboardDefinitionDto>($"api/v1/applications/{appId}/leaderboards/cohort/create", request);

    public Task DeleteLeaderboard(int appId, string leaderboardName) =>
        client.Request($"api/v1/applications/{appId}/leaderboards/cohort/{leaderboardName}/delete");

    public Task ResetLeaderboard(int appId, string leaderboardName) =>
        client.Request($"api/v1/applications/{appId}/leaderboards/cohort/{leaderboardName}/reset");

    public Task<ListLeaderboardsResponse?> ListLeaderboards(int appId) =>
        client.Request<ListLeaderboardsResponse>($"api/v1/applications/{appId}/leaderboards/cohort/list");

    public Task IncrementScore(int appId, string leaderboardName, IncrementCohortLeaderboardScoreRequest request) =>
        client.Request($"api/v1/applications/{appId}/leaderboards/cohort/{leaderboardName}/increment", request);

    public Task<ListLeaderboardScoresResponse?> FetchScores(
        int appId, string leaderboardName, ListLeaderboardScoresRequest request) =>
        client.Request<ListLeaderboardScoresResponse>(
            $"api/v1/applications/{appId}/leaderboards/cohort/{leaderboardName}/scores", request);

    public Task<ListLeaderboardScoresResponse?> FetchPreviousOccurrenceScores(
        int appId, string leaderboardName, ListLeaderboardScoresRequest request) =>
        client.Request<ListLeaderboardScoresResponse>(
            $"api/v1/applications/{appId}/leaderboards/cohort/{leaderboardName}/scores/last", request);
}
