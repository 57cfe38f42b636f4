namespace Pelmora.CloudClient.Leaderboards;

/// <summary>
/// The score of one user: the signed-in user's own, or another's on their behalf. Failures come through the task.
/// </summary>
public static class UserLeaderboardExtensions
{
    extension(UserDto user)
    {
        public async Task ReportLeaderboardScore(IKCloudClient client, string leaderboardName, double score, object? context) =>
            await (client.IsSignedInAs(user.Id)
                ? client.Leaderboards.ReportScore(client.AppId, leaderboardName, new() { Score = score, Context = context })
                : client.Leaderboards.ReportScoresOnBehalf(client.AppId, leaderboardName, new()
                {
                    Entries = [new() { Identifier = user.Uuid.ToString(), Amount = score, Context = context }],
                }));

        public async Task IncrementLeaderboardScore(
            IKCloudClient client, string leaderboardName, double amount, object? context) =>
            await (client.IsSignedInAs(user.Id)
                ? client.Leaderboards.IncrementScore(client.AppId, leaderboardName, new() { Amount = amount, Context = context })
                : client.Leaderboards.IncrementScoreOnBehalf(client.AppId, leaderboardName, new()
                {
                    Entries = [new() { Identifier = user.Uuid.ToString(), Amount = amount, Context = context }],
                }));

        /// <summary>Null if the user has no score.</summary>
        public async Task<LeaderboardScoreEntryDto?> FetchLeaderboardScore(IKCloudClient client, string leaderboardName)
        {
            var identifier = user.Uuid.ToString();
            if (client.IsSignedInAs(user.Id))
            {
                return await client.Leaderboards.FetchScore(client.AppId, leaderboardName) is { } own
                    ? new() { Identifier = identifier, Score = own.Score, Rank = own.Rank, Context = own.Context }
                    : null;
            }

            var request = new ListLeaderboardScoresForIdentifiersRequest { Identifiers = [identifier] };
            var found = await client.Leaderboards.FetchScoresForIdentifiers(client.AppId, leaderboardName, request);
            return found?.Entries is [var first, ..] ? first : null;
        }
    }

    extension(LocalUser user)
    {
        public async Task ReportLeaderboardScore(IKCloudClient client, string leaderboardName, double score, object? context) =>
            await user.SignedIn.ReportLeaderboardScore(client, leaderboardName, score, context);

        public async Task IncrementLeaderboardScore(
            IKCloudClient client, string leaderboardName, double amount, object? context) =>
            await user.SignedIn.IncrementLeaderboardScore(client, leaderboardName, amount, context);

        public async Task<LeaderboardScoreEntryDto?> FetchLeaderboardScore(IKCloudClient client, string leaderboardName) =>
            await user.SignedIn.FetchLeaderboardScore(client, leaderboardName);
    }
}
