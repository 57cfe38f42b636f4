namespace Pelmora.Content.Bundles;

/// <summary>Where the content comes from.</summary>
public enum RemoteUpdateMode
{
    LocalMode,
    RemoteMode,
    LocalOnlyInEditor,
    LocalInitial,
}

/// <summary>Whether the content is the newest.</summary>
public enum RemoteStatus
{
    UpToDate,
    Fetching,
    OutOfDate,
}

/// <summary>How much a line of the content's own log matters.</summary>
public enum LogType
{
    Info,
    Warning,
    Error,
}

/// <summary>What the content's own log takes.</summary>
public enum LogMode
{
    All,
    JustErrors,
}
