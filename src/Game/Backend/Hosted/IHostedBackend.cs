using System.Text.Json.Nodes;

namespace Pelmora.Backend.Hosted;

/// <summary>
/// The hosted backend. A service that is not set up is none. All tasks end on the game's thread, and fail with an
/// <see cref="IOException"/> that tells no secret.
/// </summary>
public interface IHostedBackend
{
    /// <summary>Why it cannot be used, if it cannot.</summary>
    string? Problem { get; }

    IHostedAuth Auth { get; }
    IHostedDatabase? Database { get; }
    IHostedConfig? Config { get; }
    IHostedFunctions? Functions { get; }
    IHostedEvents? Events { get; }
}

public sealed record HostedUser(string UserId, string DisplayName = "", string Email = "", bool IsAnonymous = false);

/// <summary>Knows who is signed in.</summary>
public interface IHostedAuth
{
    event EventHandler? StateChanged;

    HostedUser? CurrentUser { get; }

    /// <summary>It is the same user from one start to the next, until that user is signed out.</summary>
    Task<HostedUser> SignInAnonymously();
    Task<HostedUser> SignIn(string email, string password);
    Task<HostedUser> CreateUser(string email, string password);
    Task UpdateEmail(string email);
    void SignOut();
}

/// <summary>Keeps JSON texts outside this computer, by paths such as "USERS/12/ADMIN".</summary>
public interface IHostedDatabase
{
    /// <summary>Empty when there is nothing.</summary>
    Task<string> Read(string path);

    /// <summary>Of several writes to a path, the last one stays.</summary>
    Task Write(string path, string json);
}

public enum LastFetchStatus
{
    Pending,
    Success,
    Failure,
}

public sealed record FetchInfo(LastFetchStatus LastFetchStatus, DateTime FetchTime = default, DateTime? ThrottledEndTime = null);

/// <summary>Texts that the makers can change without a new version.</summary>
public interface IHostedConfig
{
    FetchInfo Info { get; }

    /// <summary>The value that was activated last, in this run or an earlier one; else the default, else empty.</summary>
    string GetValue(string key);
    void SetDefault(string key, string value);
    Task Fetch();

    /// <summary>Puts what was fetched in force.</summary>
    void Activate();
}

/// <summary>Runs the makers' code on the backend.</summary>
public interface IHostedFunctions
{
    Task<JsonNode?> Call(string name, IReadOnlyDictionary<string, object> data);
}

/// <summary>Counts what happens. An event that cannot be delivered is lost.</summary>
public interface IHostedEvents
{
    bool IsCollecting { get; set; }

    void SetUserProperty(string name, string value);

    /// <param name="parameters">each a string, a long or a double</param>
    void LogEvent(string name, IReadOnlyDictionary<string, object> parameters);
}

/// <summary>The hosted backend has refused, was silent, or has answered something that cannot be read.</summary>
/// <param name="errorCode">the HTTP status; 0 without an answer</param>
public sealed class HostedBackendException(string message, int errorCode) : IOException(message)
{
    public int ErrorCode => errorCode;

    /// <summary>The backend's own word for a refusal, such as "EMAIL_EXISTS".</summary>
    public string Reason { get; init; } = "";
    public TimeSpan? RetryAfter { get; init; }
}
