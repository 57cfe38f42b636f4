/*
 * Turns each store operation into one request to the service, and keeps no state but the client it
 * is given. The operations come in two parallel sets, one under a user's path and one under the
 * application's, and a change to one set usually has a counterpart in the other. Entries are found
 * by key, by numeric id or by group. The API version is written into each path and differs between
 * operations, so it can't be changed in one place. The tasks of the client are handed back as they
 * are, and a result may be null.
 */
namespace Pelmora.CloudClient.CloudStore;

/// <summary>Keeps named JSON values, for one user or for the whole application.</summary>
public sealed class CloudStoreSdk(IKCloudClient client)
{
    /// <summary>
    /// Finds the entry by the key in the request body; the path names only the application and the
    /// user.
    /// </summary>
    public Task<CloudStoreEntryDto?> GetUserCloudStoreEntry(int appId, int userId, CloudStoreGetRequest request) =>
        client.Request<CloudStoreEntryDto>($"api/v2/applications/{appId}/cloudstore/user/{userId}/get", request);

    /// <summary>
    /// T appears in no parameter, so the caller has to spell it out. Without type arguments the
    /// call goes to the untyped overload.
    /// </summary>
    public Task<CloudStoreEntryDto<T>?> GetUserCloudStoreEntry<T>(int appId, int userId, CloudStoreGetRequest request) =>
        client.Request<CloudStoreEntryDto<T>>($"api/v2/applications/{appId}/cloudstore/user/{userId}/get", request);

    /// <summary>Unlike its typed twin, this asks the first version of the API.</summary>
    public Task<CloudStoreEntryDto?> GetUserCloudStoreEntry(int appId, int userId, int entryId) =>
        client.Request<CloudStoreEntryDto>($"api/v1/applications/{appId}/cloudstore/user/{userId}/{entryId}/get");

    /// <summary>
    /// The third argument picks the overload: an int is an entry id and goes into the path, while a
    /// CloudStoreGetRequest is sent as the body.
    /// </summary>
    public Task<CloudStoreEntryDto<T>?> GetUserCloudStoreEntry<T>(int appId, int userId, int entryId) =>
        client.Request<CloudStoreEntryDto<T>>($"api/v2/applications/{appId}/cloudstore/user/{userId}/{entryId}/get");

    /// <summary>
    /// Fetches the version without the value, for a caller that wants to know whether a copy it
    /// holds is still current.
    /// </summary>
    public Task<CloudStoreGetCurrentVersionResponse?> GetUserCloudStoreEntryCurrentVersionById(
        int appId, int userId, int entryId) =>
        client.Request<CloudStoreGetCurrentVersionResponse>(
            $"api/v1/applications/{appId}/cloudstore/user/{userId}/{entryId}/getCurrentVersion");

    /// <summary>
    /// Does the same as the lookup by id, but takes the key from the body, so the path has no entry
    /// id.
    /// </summary>
    public Task<CloudStoreGetCurrentVersionResponse?> GetUserCloudStoreEntryCurrentVersion(
        int appId, int userId, CloudStoreGetCurrentVersionRequest request) =>
        client.Request<CloudStoreGetCurrentVersionResponse>(
            $"api/v1/applications/{appId}/cloudstore/user/{userId}/getCurrentVersion", request);

    /// <summary>
    /// The group travels in the body. The list may itself be null, so check it before looping.
    /// </summary>
    public Task<List<CloudStoreEntryDto>?> GetUserCloudStoreEntriesByGroup(
        int appId, int userId, CloudStoreGetAllByGroupRequest request) =>
        client.Request<List<CloudStoreEntryDto>>($"api/v2/applications/{appId}/cloudstore/user/{userId}/getAllByGroup", request);

    /// <summary>
    /// One T serves the whole list, so the entries of the group should share a shape. For mixed
    /// values use the untyped overload.
    /// </summary>
    public Task<List<CloudStoreEntryDto<T>>?> GetUserCloudStoreEntriesByGroup<T>(
        int appId, int userId, CloudStoreGetAllByGroupRequest request) =>
        client.Request<List<CloudStoreEntryDto<T>>>(
            $"api/v2/applications/{appId}/cloudstore/user/{userId}/getAllByGroup", request);

    /// <summary>
    /// One call both creates and replaces, and the key in the request tells which entry is meant.
    /// The answer is the entry, with its id and version.
    /// </summary>
    public Task<CloudStoreEntryDto?> CreateOrUpdateUserCloudStoreEntry(int appId, int userId, CloudStoreSetDataRequest request) =>
        client.Request<CloudStoreEntryDto>($"api/v1/applications/{appId}/cloudstore/user/{userId}/set", request);

    /// <summary>
    /// T is inferred from the request and is also the type the answer is read as. A typed request
    /// passed without type arguments lands here and not in the untyped overload, because its type
    /// matches exactly.
    /// </summary>
    public Task<CloudStoreEntryDto<T>?> CreateOrUpdateUserCloudStoreEntry<T>(
        int appId, int userId, CloudStoreSetDataRequest<T> request) =>
        client.Request<CloudStoreEntryDto<T>>($"api/v1/applications/{appId}/cloudstore/user/{userId}/set", request);

    /// <summary>
    /// The path ends at the user id and names no operation, so the GET method has to be passed
    /// explicitly.
    /// </summary>
    public Task<List<CloudStoreEntryDto>?> ListUserEntries(int appId, int userId) =>
        client.Request<List<CloudStoreEntryDto>>($"api/v1/applications/{appId}/cloudstore/user/{userId}", HttpMethod.Get);

    /// <summary>
    /// Here the HTTP method alone says that the entry is to be deleted: the path ends in the entry
    /// id, with no verb after it.
    /// </summary>
    public Task DeleteUserEntryById(int appId, int userId, int cloudStoreEntryId) =>
        client.Request($"api/v1/applications/{appId}/cloudstore/user/{userId}/{cloudStoreEntryId}", HttpMethod.Delete);

    /// <summary>
    /// Unlike the user's lookup by id, the untyped and typed forms here ask the same path.
    /// </summary>
    public Task<CloudStoreEntryDto?> GetApplicationCloudStoreEntryById(int appId, int cloudStoreEntryId) =>
        client.Request<CloudStoreEntryDto>($"api/v2/applications/{appId}/cloudstore/app/{cloudStoreEntryId}/get");

    public Task<CloudStoreEntryDto<T>?> GetApplicationCloudStoreEntryById<T>(int appId, int cloudStoreEntryId) =>
        client.Request<CloudStoreEntryDto<T>>($"api/v2/applications/{appId}/cloudstore/app/{cloudStoreEntryId}/get");

    /// <summary>
    /// The segment app stands where the user's path has user and an id, so the same key can be
    /// asked for in either place.
    /// </summary>
    public Task<CloudStoreEntryDto?> GetApplicationCloudStoreEntry(int appId, CloudStoreGetRequest request) =>
        client.Request<CloudStoreEntryDto>($"api/v2/applications/{appId}/cloudstore/app/get", request);

    public Task<CloudStoreEntryDto<T>?> GetApplicationCloudStoreEntry<T>(int appId, CloudStoreGetRequest request) =>
        client.Request<CloudStoreEntryDto<T>>($"api/v2/applications/{appId}/cloudstore/app/get", request);

    /// <summary>
    /// Needs only the entry id; use the overload-like twin below when just the key is known.
    /// </summary>
    public Task<CloudStoreGetCurrentVersionResponse?> GetApplicationCloudStoreEntryCurrentVersionById(int appId, int entryId) =>
        client.Request<CloudStoreGetCurrentVersionResponse>(
            $"api/v1/applications/{appId}/cloudstore/app/{entryId}/getCurrentVersion");

    public Task<CloudStoreGetCurrentVersionResponse?> GetApplicationCloudStoreEntryCurrentVersion(
        int appId, CloudStoreGetCurrentVersionRequest request) =>
        client.Request<CloudStoreGetCurrentVersionResponse>(
            $"api/v1/applications/{appId}/cloudstore/app/getCurrentVersion", request);

    /// <summary>
    /// Reads the application's entries of one group; a user's entries are asked for through the
    /// user's path.
    /// </summary>
    public Task<List<CloudStoreEntryDto>?> GetApplicationCloudStoreEntriesByGroup(
        int appId, CloudStoreGetAllByGroupRequest request) =>
        client.Request<List<CloudStoreEntryDto>>($"api/v2/applications/{appId}/cloudstore/app/getAllByGroup", request);

    public Task<List<CloudStoreEntryDto<T>>?> GetApplicationCloudStoreEntriesByGroup<T>(
        int appId, CloudStoreGetAllByGroupRequest request) =>
        client.Request<List<CloudStoreEntryDto<T>>>($"api/v2/applications/{appId}/cloudstore/app/getAllByGroup", request);

    /// <summary>
    /// Writes to the application's own entries, so no user id is sent.
    /// </summary>
    public Task<CloudStoreEntryDto?> CreateOrUpdateApplicationCloudStoreEntry(int appId, CloudStoreSetDataRequest request) =>
        client.Request<CloudStoreEntryDto>($"api/v1/applications/{appId}/cloudstore/app/set", request);

    /// <summary>
    /// The typed request is passed on with its own type, and the answer is read with the same T.
    /// </summary>
    public Task<CloudStoreEntryDto<T>?> CreateOrUpdateApplicationCloudStoreEntry<T>(
        int appId, CloudStoreSetDataRequest<T> request) =>
        client.Request<CloudStoreEntryDto<T>>($"api/v1/applications/{appId}/cloudstore/app/set", request);

    /// <summary>
    /// Unlike the user's list, this path ends in a verb, and no HTTP method is passed.
    /// </summary>
    public Task<List<CloudStoreEntryDto>?> ListApplicationCloudStoreEntries(int appId) =>
        client.Request<List<CloudStoreEntryDto>>($"api/v1/applications/{appId}/cloudstore/app/list");

    /// <summary>
    /// The path carries the verb delete, where the user's counterpart relies on the HTTP method.
    /// </summary>
    public Task DeleteApplicationCloudStoreEntryById(int appId, int cloudStoreEntryId) =>
        client.Request($"api/v1/applications/{appId}/cloudstore/app/{cloudStoreEntryId}/delete");
}
