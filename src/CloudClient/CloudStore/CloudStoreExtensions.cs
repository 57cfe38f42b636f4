namespace Pelmora.CloudClient.CloudStore;

/// <summary>The entries of one user.</summary>
public static class UserCloudStoreExtensions
{
    extension(UserDto user)
    {
        /// <summary>Makes an entry in memory; nothing is sent until it is saved.</summary>
        public CloudStoreEntryDto<T> CreateCloudStoreEntry<T>(string key, string? group = null) =>
            new() { Key = key, Group = group, UserId = user.Id };

        public Task<CloudStoreEntryDto<T>?> GetCloudStoreEntry<T>(IKCloudClient client, string key) =>
            client.CloudStore.GetUserCloudStoreEntry<T>(client.AppId, user.Id, new CloudStoreGetRequest { Key = key });

        public Task<List<CloudStoreEntryDto<T>>?> GetCloudStoreEntriesByGroup<T>(IKCloudClient client, string group) =>
            client.CloudStore.GetUserCloudStoreEntriesByGroup<T>(client.AppId, user.Id, new() { Group = group });

        public Task<CloudStoreGetCurrentVersionResponse?> GetCloudStoreCurrentVersion(IKCloudClient client, string key) =>
            client.CloudStore.GetUserCloudStoreEntryCurrentVersion(client.AppId, user.Id, new() { Key = key });
    }

    extension(LocalUser user)
    {
        public CloudStoreEntryDto<T> CreateCloudStoreEntry<T>(string key, string? group = null) =>
            user.SignedIn.CreateCloudStoreEntry<T>(key, group);

        public Task<CloudStoreEntryDto<T>?> GetCloudStoreEntry<T>(IKCloudClient client, string key) =>
            user.SignedIn.GetCloudStoreEntry<T>(client, key);

        public Task<List<CloudStoreEntryDto<T>>?> GetCloudStoreEntriesByGroup<T>(IKCloudClient client, string group) =>
            user.SignedIn.GetCloudStoreEntriesByGroup<T>(client, group);

        public Task<CloudStoreGetCurrentVersionResponse?> GetCloudStoreCurrentVersion(IKCloudClient client, string key) =>
            user.SignedIn.GetCloudStoreCurrentVersion(client, key);
    }
}

/// <summary>Operations on an entry at hand. One that names a user is that user's, even if it names an application too.</summary>
public static class CloudStoreEntryExtensions
{
    public static Task<CloudStoreEntryDto?> Save(this CloudStoreEntryDto entry, IKCloudClient client)
    {
        var request =
            new CloudStoreSetDataRequest { Key = entry.Key, Group = entry.Group, Data = entry.Data, Version = entry.Version };
        return OwningUser(entry) is { } userId
            ? client.CloudStore.CreateOrUpdateUserCloudStoreEntry(client.AppId, userId, request)
            : client.CloudStore.CreateOrUpdateApplicationCloudStoreEntry(client.AppId, request);
    }

    public static Task<CloudStoreEntryDto<T>?> Save<T>(this CloudStoreEntryDto<T> entry, IKCloudClient client)
    {
        var request =
            new CloudStoreSetDataRequest<T> { Key = entry.Key, Group = entry.Group, Data = entry.Data, Version = entry.Version };
        return OwningUser(entry) is { } userId
            ? client.CloudStore.CreateOrUpdateUserCloudStoreEntry(client.AppId, userId, request)
            : client.CloudStore.CreateOrUpdateApplicationCloudStoreEntry(client.AppId, request);
    }

    public static Task Delete(this CloudStoreEntryDto entry, IKCloudClient client) => OwningUser(entry) is { } userId
        ? client.CloudStore.DeleteUserEntryById(client.AppId, userId, entry.Id)
        : client.CloudStore.DeleteApplicationCloudStoreEntryById(client.AppId, entry.Id);

    public static Task<CloudStoreGetCurrentVersionResponse?> GetCurrentVersion(
        this CloudStoreEntryDto entry, IKCloudClient client) =>
        OwningUser(entry) is { } userId
            ? client.CloudStore.GetUserCloudStoreEntryCurrentVersionById(client.AppId, userId, entry.Id)
            : client.CloudStore.GetApplicationCloudStoreEntryCurrentVersionById(client.AppId, entry.Id);

    private static int? OwningUser(CloudStoreEntryDto entry) => entry is { UserId: null, ApplicationId: null }
        ? throw new NotImplementedException($"The entry '{entry.Key}' belongs to no user and no application.")
        : entry.UserId;
}
