namespace Pelmora.CloudClient.Stats;

/// <summary>The statistics of one user.</summary>
public static class UserStatsExtensions
{
    extension(UserDto user)
    {
        public Task<List<UserStatDto>?> ListStats(IKCloudClient client) => client.Stats.ListUserStats(client.AppId, user.Id);

        public Task<UserStatDto?> GetStat(IKCloudClient client, string name) =>
            client.Stats.GetUserStat(client.AppId, user.Id, new() { Name = name });

        /// <summary>Writes the user's id into the caller's records.</summary>
        public Task SetStats(IKCloudClient client, params UserStatDto[] stats)
        {
            foreach (var stat in stats)
                stat.UserId = user.Id;
            return client.IsSignedInAs(user.Id)
                ? client.Stats.SetUserStats(client.AppId, new() { Stats = stats })
                : client.Stats.SetUserStatsOnBehalf(client.AppId, new() { Stats = stats });
        }
    }

    extension(LocalUser user)
    {
        public Task<List<UserStatDto>?> ListStats(IKCloudClient client) => user.SignedIn.ListStats(client);

        public Task<UserStatDto?> GetStat(IKCloudClient client, string name) => user.SignedIn.GetStat(client, name);

        public Task SetStats(IKCloudClient client, params UserStatDto[] stats) => user.SignedIn.SetStats(client, stats);
    }
}
