/*
 * Plays a cloud of accounts, stored data, statistics and evaluations, and a sign-in provider, all
 * on one loopback server. A call goes to Interfere first and then to Answer, which hands paths
 * outside "/api/" to AnswerAsProvider, serves status and sign-in itself, and passes the rest to
 * AnswerTo once Signer has found the account behind the token. NewSession issues the tokens, and
 * their ends are measured against Now, so they run out only when a test moves that time. Connect
 * must be called before the game starts, since it fills the settings with this address and key.
 */
using System.Buffers.Text;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Web;
using Pelmora.CloudClient.Http;

namespace Pelmora.Testing;

/// <summary>
/// The maker's cloud on this computer, and a provider for the sign-in through the browser. It outlives a game, so that the next
/// one finds the same accounts. Change it only between two steps of the game.
/// </summary>
public sealed class StandInCloud : IDisposable
{
    public const string ApiKey = "stand-in-key";
    /// <summary>
    /// The only code that verifies an address; AnswerTo compares it with the "verificationToken" of
    /// the request.
    /// </summary>
    public const string EmailedCode = "482913";
    /// <summary>
    /// The address inside the provider's id token. The account that signs in that way is found by
    /// it, or added on the first occasion.
    /// </summary>
    public const string BrowsersEmail = "browser@example.org";

    private readonly LoopbackServer _server;
    private readonly List<Account> _accounts = [];
    /// <summary>
    /// Holds access and refresh tokens together, by their whole text. End is in Unix seconds, like
    /// the times sent to the game.
    /// </summary>
    private readonly Dictionary<string, (Account Account, long End)> _tokens = [];
    private int _sessions;

    public StandInCloud() => _server = new(call => Interfere?.Invoke(call) ?? Answer(call));

    public string Address => _server.Address;
    public IReadOnlyList<WebCall> Calls => _server.Calls;

    /// <summary>Answers in the cloud's place, unless it gives null.</summary>
    public Func<WebCall, WebAnswer?>? Interfere { get; set; }

    /// <summary>
    /// Stands still, at the time that a test's game starts with. Access tokens last an hour, refresh tokens 30 days.
    /// </summary>
    public DateTime Now { get; set; } = new(2026, 3, 1, 10, 0, 0, DateTimeKind.Utc);

    /// <summary>
    /// Sent with each new session. The application's number in a request's path is not compared
    /// with it.
    /// </summary>
    public int ApplicationId { get; set; } = 5;
    /// <summary>
    /// Null means that the status lists no maintenance window.
    /// </summary>
    public (DateTime Start, DateTime End)? Maintenance { get; set; }

    /// <summary>What the evaluations answer, as JSON.</summary>
    public string Cohorts { get; set; } = "[]";
    public string TestCases { get; set; } = "[]";

    /// <summary>The statistics and the events that were accepted, each as it was sent.</summary>
    public List<JsonNode> Stats { get; } = [];
    public List<JsonNode> Events { get; } = [];

    /// <summary>Switches the cloud on for the game that is about to start.</summary>
    public void Connect()
    {
        // Development and production are set alike, so whichever the game chooses leads here. The
        // sign-in's Authority is this server too, which is why Answer has to tell the provider's
        // paths from the cloud's.
        var settings = ServiceSettings.Current;
        settings.DevelopmentCloud = settings.ProductionCloud =
            new() { Host = Address, ApiKey = ApiKey, AccountSite = "https://account.example.org" };
        settings.GoogleSignIn = new() { ClientId = "stand-in-client", Authority = Address };
    }

    /// <summary>
    /// Ids count from 1 and stay unique because no account is ever removed. The caller makes sure
    /// that the address is new, as the register path does, because Find throws when two accounts
    /// share one.
    /// </summary>
    public Account Add(string? email, string password = "", bool isVerified = true)
    {
        _accounts.Add(new(_accounts.Count + 1, email, password) { IsVerified = isVerified });
        return _accounts[^1];
    }

    /// <summary>
    /// Throws if no account has the address, so a test that expects a sign-up stops here when none
    /// took place.
    /// </summary>
    public Account Find(string email) => _accounts.Single(account => account.Email == email);

    /// <summary>Every token so far is refused from now on.</summary>
    public void RevokeSessions() => _tokens.Clear();

    public void Dispose() => _server.Dispose();

    /// <summary>
    /// The body's statusCode is the number of the ApiErrorCode, while the HTTP status is given
    /// separately: an unknown user gets 404 with the number of UserNotFound in the body.
    /// </summary>
    public static WebAnswer Refusal(int status, ApiErrorCode code) =>
        Json(new { statusCode = (int)code, message = $"{code}" }, status);

    private static WebAnswer Json(object body, int status = 200) => WebAnswer.Json(JsonSerializer.Serialize(body), status);

    /// <summary>
    /// Cuts off fractions of a second. Ends of tokens and the present time both go through here, so
    /// they compare in the same unit.
    /// </summary>
    private static long Seconds(DateTime time) => (long)(time - DateTime.UnixEpoch).TotalSeconds;

    private static object UserOf(Account account) =>
        new { id = account.Id, email = account.Email, isEmailVerified = account.IsVerified };

    private WebAnswer Answer(WebCall call)
    {
        // Comes before the check of the key, so the provider's paths need none.
        if (!call.Path.StartsWith("/api/", StringComparison.Ordinal))
            return AnswerAsProvider(call);
        if (call.Header("x-api-key") != ApiKey)
            return Refusal(401, ApiErrorCode.ApplicationApiKeyInvalid);

        // A request without a body, such as a GET, is read as an empty object. The three values
        // below are then null instead of the parser throwing.
        var body = JsonNode.Parse(call.Body.Length > 0 ? call.Body : "{}")!;
        var (email, password, uniqueId) = ((string?)body["email"], (string?)body["password"], (string?)body["uniqueId"]);
        // Accounts of devices have a null address, so without the test for null a request that
        // names no address would match the first of them.
        var named = _accounts.Find(account => email != null && account.Email == email);
        // Drops the empty piece before the first slash, "api" and the one after it, so
        // "/api/v1/accounts/login" becomes "accounts", "login". Even "/api/" splits into three
        // pieces, so the range always fits.
        string[] path = call.Path.Split('/')[3..];
        // The order counts: a taken address is refused before the plain register case, and an
        // unknown one before login reads named.Password. A device is known by its uniqueId, kept
        // as the password of an account without an address; the first call adds that account and
        // later ones find it. Whatever matches none of these needs a token, a refresh token if the
        // path ends in "refresh" and an access token otherwise.
        return path switch
        {
            ["status"] => Json(new
            {
                maintenanceWindows = Maintenance is var (start, end)
                    ? [new { startTimeUtc = Seconds(start), endTimeUtc = Seconds(end) }]
                    : Array.Empty<object>(),
            }),
            ["accounts", "register", "requirements"] => Json(new
            {
                emailRegex = @"^\S+@\S+\.\S+$", passwordRegex = @"^\S+$",
                minimumPasswordLength = 8, minimumPasswordLetterCount = 2, minimumPasswordNumberCount = 1,
                minimumSpecialCharacterCount = 1,
            }),
            ["accounts", "auth", "deviceIdentifier"] =>
                NewSession(_accounts.Find(account => account.Email == null && account.Password == uniqueId)
                    ?? Add(null, uniqueId!, false)),
            ["accounts", "auth", "google", "token"] when uniqueId == IdToken() =>
                NewSession(_accounts.Find(account => account.Email == BrowsersEmail) ?? Add(BrowsersEmail)),
            ["accounts", "register"] when named != null => Refusal(400, ApiErrorCode.AssociatedAccountAlreadyAssociated),
            ["accounts", "register"] => NewSession(Add(email, password!, isVerified: false)),
            ["accounts", "login"] when named == null => Refusal(404, ApiErrorCode.UserNotFound),
            ["accounts", "login"] => named.Password == password
                ? NewSession(named)
                : Refusal(401, ApiErrorCode.InvalidAuthentication),
            _ => Signer(call, path is [.., "refresh"] ? "refresh" : "access") is { } user
                ? AnswerTo(user, path, body)
                : Refusal(401, ApiErrorCode.TokenInvalid),
        };
    }

    /// <summary>
    /// The text of a token begins with its kind, so "access-token-1" cannot be used to refresh. The
    /// end itself is too late: an access token issued at 10:00:00 still works at 10:59:59 and is
    /// refused at 11:00:00. A token that was revoked is simply no longer found.
    /// </summary>
    private Account? Signer(WebCall call, string kind) =>
        call.Header("Authorization")?.Split(' ') is ["Bearer", var token] && token.StartsWith(kind, StringComparison.Ordinal)
        && _tokens.TryGetValue(token, out var session) && Seconds(Now) < session.End ? session.Account : null;

    /// <summary>
    /// The user comes from the token. Where a case compares the id in the path with it, another
    /// account's id falls through to InvalidRequest.
    /// </summary>
    private WebAnswer AnswerTo(Account user, string[] path, JsonNode body)
    {
        switch (path)
        {
            case ["accounts", "auth", "refresh"]:
                return NewSession(user);
            case ["accounts", "profile"]:
                return Json(UserOf(user));
            case ["accounts", "request", "verifyEmail"]:
                return Json(new { id = 1, userId = user.Id });
            case ["accounts", var id, "handle", "verifyEmail"] when id == $"{user.Id}":
                // Verification is never taken back, so an account that is already verified gets
                // 204 even with a wrong code.
                user.IsVerified |= (string?)body["verificationToken"] == EmailedCode;
                return user.IsVerified ? new(204) : Refusal(400, ApiErrorCode.TokenInvalid);
            case ["applications", _, "cloudstore", "user", var id, "get"] when id == $"{user.Id}":
                return user.Store.TryGetValue((string)body["key"]!, out var data)
                    ? Json(new { data = JsonNode.Parse(data) })
                    : Refusal(404, ApiErrorCode.CloudStoreKeyNotFound);
            case ["applications", _, "cloudstore", "user", var id, "set"] when id == $"{user.Id}":
                // Kept as text, since a JsonNode belongs to the document it was parsed in; each
                // read parses a node of its own. An earlier value under the key is replaced.
                user.Store[(string)body["key"]!] = body["data"]!.ToJsonString();
                return Json(body);
            case ["applications", _, "stats", "user", "set"]:
                // Adds the elements one by one, so a request with three statistics makes three
                // entries.
                Stats.AddRange(body["stats"]!.AsArray()!);
                return new(204);
            case ["applications", _, "analytics", "log"]:
                Events.AddRange(body["data"]!.AsArray()!);
                return new(204);
            case ["applications", _, var kind, "user", _, "evaluate"]:
                // Anything but "cohorts" in this place of the path is answered with TestCases.
                return WebAnswer.Json(kind == "cohorts" ? Cohorts : TestCases);
            default:
                return Refusal(400, ApiErrorCode.InvalidRequest);
        }
    }

    private WebAnswer NewSession(Account account)
    {
        // The first string raises the counter and the second only reads it, so a pair shares its
        // number, as in "access-token-1" and "refresh-token-1". Earlier sessions of the account
        // stay valid until they run out or are revoked.
        var (access, refresh) = ($"access-token-{++_sessions}", $"refresh-token-{_sessions}");
        _tokens[access] = (account, Seconds(Now.AddHours(1)));
        _tokens[refresh] = (account, Seconds(Now.AddDays(30)));
        return Json(new
        {
            id = _sessions, userId = $"{account.Id}", accessToken = access, accessTokenExpiresAt = _tokens[access].End,
            refreshToken = refresh, refreshTokenExpiresAt = _tokens[refresh].End, isEmailVerified = account.IsVerified,
            applicationId = ApplicationId, user = UserOf(account),
        });
    }

    /// <summary>The grown-up in the browser agrees at once. The code is the challenge, so only its maker can redeem it.</summary>
    private WebAnswer AnswerAsProvider(WebCall call)
    {
        // The browser sends its values in the address, and the exchange of the code sends them as
        // a form in the body.
        var asked = HttpUtility.ParseQueryString(call.Method == "GET" ? new Uri(Address + call.Target).Query : call.Body);
        // The SHA-256 of the verifier in Base64Url is how PKCE makes a challenge. "/authorize"
        // gave the challenge out as the code, so a verifier that belongs to it yields the same
        // text here. This runs for each path, hence the fallback for calls without a verifier.
        var proof = Base64Url.EncodeToString(
            System.Security.Cryptography.SHA256.HashData(Encoding.ASCII.GetBytes(asked["code_verifier"] ?? "")));
        return call.Path switch
        {
            "/.well-known/openid-configuration" =>
                Json(new { issuer = Address, authorization_endpoint = Address + "/authorize", token_endpoint = Address + "/token",
                    jwks_uri = Address + "/keys" }),
            "/keys" => WebAnswer.Json("""{"keys":[]}"""),
            "/authorize" =>
            new(302) { Headers = [$"Location: {asked["redirect_uri"]}?code={asked["code_challenge"]}&state={asked["state"]}"] },
            "/token" when asked["code"] == proof =>
            Json(new { access_token = "access-token-0", token_type = "Bearer", expires_in = 60, id_token = IdToken() }),
            _ => Json(new { error = "invalid_request" }, 400),
        };
    }

    /// <summary>
    /// The text depends on nothing but Address, so Answer can build it again and compare it with
    /// the uniqueId that the game sends.
    /// </summary>
    private string IdToken()
    {
        object[] parts =
            [new { alg = "RS256" }, new { iss = Address, sub = "1", aud = "stand-in-client", email = BrowsersEmail }, "signed"];
        // Header, claims and a last part, each Base64Url and joined by dots, give the shape of a
        // JWT. The last part is only the word "signed" as JSON, and "/keys" lists no keys.
        return string.Join('.', parts.Select(part => Base64Url.EncodeToString(JsonSerializer.SerializeToUtf8Bytes(part))));
    }

    /// <summary>That of a device has no address, and its id for a password.</summary>
    public sealed record Account(int Id, string? Email, string Password)
    {
        public bool IsVerified { get; set; }

        /// <summary>Its entries in the cloud store, as JSON.</summary>
        public Dictionary<string, string> Store { get; } = [];
    }
}
