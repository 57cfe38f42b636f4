namespace Pelmora.CloudClient.RemoteStorage;

/// <summary>Keeps a user's files, which travel as Base64 text.</summary>
public sealed class RemoteStorageSdk(IKCloudClient client)
{
    public Task UploadFile(int appId, int userId, UploadFileRequest request) =>
        client.Request($"api/v1/applications/{appId}/remotestorage/user/{userId}/upload", request);

    public Task<ListFilesResponse?> ListFiles(int appId, int userId, ListFilesRequest request) =>
        client.Request<ListFilesResponse>($"api/v1/applications/{appId}/remotestorage/user/{userId}/list", request);

    public Task<DownloadFileResponse?> DownloadFile(int appId, int userId, DownloadFileRequest request) =>
        client.Request<DownloadFileResponse>($"api/v1/applications/{appId}/remotestorage/user/{userId}/download", request);

    public Task DeleteFile(int appId, int userId, DeleteFileRequest request) =>
        client.Request($"api/v1/applications/{appId}/remotestorage/user/{userId}/delete", request);
}
