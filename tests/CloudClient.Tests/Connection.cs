/*
 * Sets up a client that talks to a loopback server, and serves both client and service as their
 * clock. A test hands in the answers, acts through Client or Service, and then reads from the
 * server's calls what was sent. Time stands at Now, and a timer made here fires when TimeOut is
 * called.
 */
namespace Pelmora.CloudClient.Tests;

/// <summary>A client and its server, with a clock that stands still. User 7 of application 5 is signed in.</summary>
internal sealed class Connection : TimeProvider, IDisposable
{
    /// <summary>
    /// In Unix seconds. The session above ends at 2000000, so its token is still live at this time.
    /// </summary>
    public const long Now = 1_000_000;
    public const string NewSession = """{"accessToken":"new","accessTokenExpiresAt":2000000,"applicationId":6,"user":{"id":8}}""";

    private Action? _timeOut;

    public Connection(Func<WebCall, WebAnswer> answer)
    {
        Server = new(answer);
        Service = new(new ApiServiceSerializer(), this);
        Service.Configure(Server.Address, "key");
        Client = new(Service, this) { ApplicationId = 5 };
        // Both tokens have one second left; a test lets one end by setting its time to Now.
        User.Session = new()
        {
            AccessToken = "access", AccessTokenExpiresAt = Now + 1, RefreshToken = "refresh", RefreshTokenExpiresAt = Now + 1,
            User = new() { Id = 7 },
        };
    }

    public Connection(string answer = "") : this(_ => WebAnswer.Json(answer))
    {
    }

    public LoopbackServer Server { get; }
    public ApiService Service { get; }
    public KCloudClient Client { get; }
    public LocalUser User => Client.Accounts.LocalUser;

    /// <summary>How long the last request would have waited.</summary>
    public TimeSpan Patience { get; private set; }

    /// <summary>The last word of each path, and who signed.</summary>
    public string Signatures =>
        string.Join(", ",
            Server.Calls.Select(call => $"{call.Path.Split('/')[^1]} {call.Header("Authorization") ?? "unsigned"}"));

    /// <summary>
    /// Single throws unless exactly one call came, so reading this also checks the count.
    /// </summary>
    public string OnlyCall => $"{Server.Calls.Single()} {Server.Calls[0].Body}".TrimEnd();

    public void TimeOut() => _timeOut!();

    public override DateTimeOffset GetUtcNow() => DateTimeOffset.FromUnixTimeSeconds(Now);

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
    {
        (Patience, _timeOut) = (dueTime, () => callback(state));
        // The real timer never comes due; the wanted wait is just noted in Patience.
        return base.CreateTimer(callback, state, Timeout.InfiniteTimeSpan, period);
    }

    public void Dispose() => Server.Dispose();
}
