namespace Pelmora.Content;

/// <summary>How the download of a piece of content has ended.</summary>
public enum AssetUpdateStatus
{
    AlreadyUpToDate,
    SuccessfulUpdate,
    FailedButRecovered,
    FailedUnrecoverable,
    FailedTimeOut,
}
