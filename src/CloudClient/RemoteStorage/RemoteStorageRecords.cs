namespace Pelmora.CloudClient.RemoteStorage;

public sealed class RemoteFileInfo
{
    public string? FileName { get; set; }
    public string? FilePath { get; set; }
    public DateTime LastModified { get; set; }
}

public sealed class UploadFileRequest
{
    public string? FilePath { get; set; }
    public string? Base64EncodedFileContent { get; set; }
}

public sealed class ListFilesRequest
{
    public string? BaseDirectoryPath { get; set; }
    public string? ContinuationToken { get; set; }
}

/// <summary>One page of files; its token, if it has one, asks for the next.</summary>
public sealed class ListFilesResponse
{
    public List<RemoteFileInfo> Files { get; set; } = [];
    public string? ContinuationToken { get; set; }
}

public sealed class DownloadFileRequest
{
    public string? FilePath { get; set; }
}

public sealed class DownloadFileResponse
{
    public string? Base64EncodedFileContent { get; set; }
}

public sealed class DeleteFileRequest
{
    public string? FilePath { get; set; }
}
