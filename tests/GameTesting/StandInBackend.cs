/*
 * Answers the game's web calls on a loopback server: sign-in, token renewal, a tree of JSON
 * values, configuration, functions and events. Each call goes to Interfere first, and to Answer if
 * that is unset or gives null. Answer chooses by method and path and leaves accounts to SignIn,
 * whose tokens go into IdTokens and RefreshTokens, where later calls are looked up. Connect has to
 * run before the game starts, because it writes the server's addresses into the current settings.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Web;

namespace Pelmora.Testing;

/// <summary>The hosted backend on this computer. It outlives a game; change it only between two steps of one.</summary>
public sealed class StandInBackend : IDisposable
{
    private const string ApiKey = "hosted-key";

    private readonly LoopbackServer _server;
    /// <summary>
    /// An address that is not here yields a default pair whose Id is null, and SignIn tells unknown
    /// users by that.
    /// </summary>
    private readonly Dictionary<string, (string Id, string? Password)> _emailUsers = [];
    /// <summary>
    /// Shared by Add and the sign-up without an address, so no id comes twice: after one Add, the
    /// next such sign-up becomes "user2".
    /// </summary>
    private int _users;
    private int _tokens;

    public StandInBackend() => _server = new(call => Interfere?.Invoke(call) ?? Answer(call));

    public IReadOnlyList<WebCall> Calls => _server.Calls;

    /// <summary>Answers in the backend's place, unless it gives null.</summary>
    public Func<WebCall, WebAnswer?>? Interfere { get; set; }

    /// <summary>The users "user1", "user2" and so on by their tokens, which all begin with "secret".</summary>
    public Dictionary<string, string> IdTokens { get; } = [];
    public Dictionary<string, string> RefreshTokens { get; } = [];

    /// <summary>By paths such as "USERS/user1/MEMBERS".</summary>
    public Dictionary<string, string> Tree { get; } = [];
    public Dictionary<string, string> Config { get; } = [];

    /// <summary>Each request with events, as it was sent.</summary>
    public List<JsonNode> Events { get; } = [];

    /// <summary>The functions by name, from their data to their result.</summary>
    public Dictionary<string, Func<JsonNode, object?>> Functions { get; } = [];

    /// <summary>Switches the backend on for the game that is about to start.</summary>
    public void Connect() => ServiceSettings.Current.HostedBackend = new()
    {
        ApiKey = ApiKey,
        ProjectId = "project",
        AppId = "1:2:app",
        EventsSecret = "events-key",
        SignInAddress = _server.Address + "/auth",
        TokenAddress = _server.Address + "/tokens",
        DatabaseAddress = _server.Address + "/tree",
        FunctionsAddress = _server.Address + "/functions",
        RemoteConfigAddress = _server.Address + "/config",
        EventsAddress = _server.Address + "/events",
    };

    /// <summary>
    /// Ids follow the order of the calls, the first being "user1". An address that is already there
    /// makes the dictionary throw.
    /// </summary>
    public void Add(string email, string? password) => _emailUsers.Add(email, ($"user{++_users}", password));

    public void Dispose() => _server.Dispose();

    private static WebAnswer Json(object body) => WebAnswer.Json(JsonSerializer.Serialize(body));
    private static WebAnswer Refusal(int status, string message) =>
        Json(new { error = new { code = status, message } }) with { Status = status };

    private WebAnswer Answer(WebCall call)
    {
        // The query is read from a full address, since Uri gives no Query for a relative one.
        var query = HttpUtility.ParseQueryString(new Uri(_server.Address + call.Target).Query);
        var hasKey = query["key"] == ApiKey;
        // The path starts with a slash, so the split begins with an empty piece, which the range
        // drops: "/auth/v1/accounts:signUp" becomes "auth", "v1", "accounts:signUp". A case whose
        // condition fails falls through to the later ones, so a wrong key ends in the 404.
        switch (call.Method, call.Path.Split('/')[1..])
        {
            case ("POST", ["auth", "v1", var operation]) when hasKey:
                return SignIn(operation, JsonNode.Parse(call.Body)!);
            case ("POST", ["tokens", "v1", "token"]) when hasKey:
                var refresh = HttpUtility.ParseQueryString(call.Body)["refresh_token"]!;
                // The refresh token stays the same and only the id token is new. Taking a token
                // out of RefreshTokens is thus enough to make the next renewal fail.
                return RefreshTokens.TryGetValue(refresh, out var renewed)
                    ? Json(new { user_id = renewed, id_token = NewToken(IdTokens, renewed),
                        refresh_token = refresh, expires_in = "3600" })
                    : Refusal(400, "TOKEN_EXPIRED");
            // Has to stand before the two cases for the tree, or they would answer first. For
            // "/tree/USERS/user1/MEMBERS.json" the token must belong to "user1"; a missing or
            // unknown token belongs to nobody and is refused.
            case (_, ["tree", "USERS", var owner, _]) when IdTokens.GetValueOrDefault(query["auth"] ?? "") != owner:
                return WebAnswer.Json("""{"error":"Permission denied"}""", 401);
            case ("GET", ["tree", ..]):
                // Cuts "/tree/USERS/user1/MEMBERS.json" down to the key "USERS/user1/MEMBERS".
                // Keys are matched whole, so a value put at a parent is not found below it, and a
                // key without a value reads as JSON null.
                return WebAnswer.Json(Tree.GetValueOrDefault(call.Path["/tree/".Length..^".json".Length], "null"));
            case ("PUT", ["tree", ..]):
                Tree[call.Path["/tree/".Length..^".json".Length]] = call.Body;
                return new(204);
            case ("POST", ["config", "v1", "projects", "project", "namespaces", "firebase:fetch"]) when hasKey:
                return Config.Count > 0 ? Json(new { entries = Config, state = "UPDATE" }) : Json(new { state = "NO_TEMPLATE" });
            case ("POST", ["functions", var name]) when Functions.TryGetValue(name, out var function):
                // The token is what follows "Bearer " in the header. The function runs only if
                // that token is known, and receives the "data" part of the body.
                return IdTokens.ContainsKey(call.Header("Authorization")?["Bearer ".Length..] ?? "")
                    ? Json(new { result = function(JsonNode.Parse(call.Body)!["data"]!) })
                    : Refusal(401, "Unauthenticated");
            case ("POST", ["events", "mp", "collect"]) when query["api_secret"] == "events-key":
                Events.Add(JsonNode.Parse(call.Body)!);
                return new(204);
            default:
                return Refusal(404, "Not found");
        }
    }

    private WebAnswer SignIn(string operation, JsonNode body)
    {
        var (email, password) = ((string?)body["email"], (string?)body["password"]);
        var known = _emailUsers.GetValueOrDefault(email ?? "");
        switch (operation)
        {
            // A sign-up without an address makes a user that has tokens but no entry in
            // _emailUsers.
            case "accounts:signUp" when email == null:
                return Session($"user{++_users}");
            case "accounts:signUp" when known.Id == null:
                Add(email, password);
                return Session(_emailUsers[email].Id);
            case "accounts:signUp":
                return Refusal(400, "EMAIL_EXISTS");
            case "accounts:signInWithPassword" when known.Id != null && known.Password == password:
            // The token must belong to the user who has the address in the body. The default of ""
            // matters: with null, an unknown token would equal the null Id of an unknown address
            // and pass.
            case "accounts:update" when IdTokens.GetValueOrDefault((string)body["idToken"]!, "") == known.Id:
                return Session(known.Id!);
            default:
                return Refusal(400, "INVALID_LOGIN_CREDENTIALS");
        }

        // Each session adds two new tokens and leaves the user's earlier ones valid.
        WebAnswer Session(string user) =>
            Json(new { localId = user, email, idToken = NewToken(IdTokens, user),
                refreshToken = NewToken(RefreshTokens, user), expiresIn = "3600" });
    }

    private string NewToken(Dictionary<string, string> tokens, string user)
    {
        // One counter serves both kinds, so no token is in both dictionaries: the first session
        // gets "secret-1" as its id token and "secret-2" for renewal.
        var token = $"secret-{++_tokens}";
        tokens[token] = user;
        return token;
    }
}
