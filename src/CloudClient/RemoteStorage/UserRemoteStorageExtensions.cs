namespace Pelmora.CloudClient.RemoteStorage;

/// <summary>The files of one user, as bytes.</summary>
public static class UserRemoteStorageExtensions
{
    extension(UserDto user)
    {
        public Task UploadFile(IKCloudClient client, string filePath, byte[] contents) => client.RemoteStorage.UploadFile(
            client.AppId, user.Id, new() { FilePath = filePath, Base64EncodedFileContent = Convert.ToBase64String(contents) });

        public Task<ListFilesResponse?> ListFiles(IKCloudClient client, ListFilesRequest request) =>
            client.RemoteStorage.ListFiles(client.AppId, user.Id, request);

        public async Task<byte[]> DownloadFile(IKCloudClient client, string filePath)
        {
            var answer = await client.RemoteStorage.DownloadFile(client.AppId, user.Id, new() { FilePath = filePath });
            return Convert.FromBase64String(
                answer?.Base64EncodedFileContent ?? throw new ArgumentException("The answer holds no file.", nameof(filePath)));
        }

        public Task DeleteFile(IKCloudClient client, string filePath) =>
            client.RemoteStorage.DeleteFile(client.AppId, user.Id, new() { FilePath = filePath });
    }

    extension(LocalUser user)
    {
        public Task UploadFile(IKCloudClient client, string filePath, byte[] contents) =>
            user.SignedIn.UploadFile(client, filePath, contents);

        public Task<ListFilesResponse?> ListFiles(IKCloudClient client, ListFilesRequest request) =>
            user.SignedIn.ListFiles(client, request);

        public async Task<byte[]> DownloadFile(IKCloudClient client, string filePath) =>
            await user.SignedIn.DownloadFile(client, filePath);

        public Task DeleteFile(IKCloudClient client, string filePath) => user.SignedIn.DeleteFile(client, filePath);
    }
}
