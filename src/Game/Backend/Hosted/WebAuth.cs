/*
 * Signs users in over HTTP and supplies the tokens for requests made in their name. Each sign-in
 * sends a request through Ask or AskRenewal and gives the answer to Begin, which checks it, makes
 * it the current Session, stores the refresh token of an anonymous user and raises StateChanged.
 * Signed wraps other requests and gets its token from TokenOf, which renews it when it is due or
 * was refused. Methods hold on to their Session across waits, as _session may be another one
 * afterwards.
 */
using System.Text.Json.Nodes;
using Pelmora.Engine.Files;
using static Pelmora.Backend.Hosted.HostedLine;

namespace Pelmora.Backend.Hosted;

/// <summary>Signs in and keeps the token fresh. Every start signs in anonymously, so only that user is remembered.</summary>
internal sealed class WebAuth(HostedBackendSettings settings) : IHostedAuth
{
    private const string AnonymousKey = "HOSTED_ANONYMOUS_USER";
    /// <summary>
    /// A token told to last 3600 seconds is renewed after 3300, so it does not run out on the way.
    /// </summary>
    private const int EarlyRenewalSeconds = 300;

    private Session? _session;

    public event EventHandler? StateChanged;

    public HostedUser? CurrentUser => _session?.User;

    /// <summary>
    /// A stored refresh token brings back the earlier user. If the refusal says that this user is
    /// finished, a new one is made; other failures, such as no connection, are passed on, so the
    /// stored user is not replaced.
    /// </summary>
    public async Task<HostedUser> SignInAnonymously()
    {
        if (CurrentUser is { IsAnonymous: true } user)
            return user;

        try
        {
            if (CredentialStore.Current.Find(AnonymousKey) is { } stored)
                return Begin(await AskRenewal(stored), isAnonymous: true);
        }
        catch (HostedBackendException refusal) when (EndsSession(refusal))
        {
            Log.Message($"[FirebaseBackendManager] The stored user is given up: {refusal.Reason}");
        }

        // The same operation as in CreateUser, but without address and password it makes an
        // anonymous user.
        return Begin(await Ask("signUp", []), isAnonymous: true);
    }

    public async Task<HostedUser> SignIn(string email, string password) =>
        Begin(await Ask("signInWithPassword", new() { ["email"] = email, ["password"] = password }));

    public async Task<HostedUser> CreateUser(string email, string password) =>
        Begin(await Ask("signUp", new() { ["email"] = email, ["password"] = password }));

    public async Task UpdateEmail(string email)
    {
        var session = SignedIn();
        var answer = await Ask("update", new() { ["idToken"] = await TokenOf(session), ["email"] = email });
        // The old tokens stay in use unless the answer brings new ones.
        if (TextIn(answer, "idToken").Length > 0)
            session.Tokens = Tokens.Of(answer);
        // After CreateUser the address is usually known already, and then no event is raised.
        if (session.User.Email == email)
            return;
        session.User = session.User with { Email = email };
        StateChanged?.Invoke(this, EventArgs.Empty);
    }

    public void SignOut()
    {
        // Looks at the user before the session is cleared. Signing out an email user leaves the
        // stored anonymous one for the next start.
        if (CurrentUser is { IsAnonymous: true })
            CredentialStore.Current.Delete(AnonymousKey);
        _session = null;
        StateChanged?.Invoke(this, EventArgs.Empty);
    }

    /// <summary>Sends in the name of whoever is signed in now; once more with a new token when the old one is refused.</summary>
    public async Task<JsonNode?> Signed(Func<string, Task<JsonNode?>> send)
    {
        // Taken once, so the second try is for the same user even if somebody else signs in during
        // the first.
        var session = SignedIn();
        var token = await TokenOf(session);
        try
        {
            // The await has to stay inside the try, or a 401 would miss the catch. As send may run
            // twice, it must build a new request each time.
            return await send(token);
        }
        catch (HostedBackendException refusal) when (refusal.ErrorCode == 401)
        {
            return await send(await TokenOf(session, refused: token));
        }
    }

    /// <summary>Silence, a wrong key and a gateway's pages say nothing about the user.</summary>
    private static bool EndsSession(HostedBackendException refusal) =>
        refusal.Reason is "TOKEN_EXPIRED" or "USER_DISABLED" or "USER_NOT_FOUND" or "INVALID_REFRESH_TOKEN";

    private Session SignedIn() => _session ?? throw new HostedBackendException("Nobody is signed in.", 0);

    private HostedUser Begin(JsonNode? answer, bool isAnonymous = false)
    {
        var id = TextIn(answer, "localId") is { Length: > 0 } local ? local : TextIn(answer, "user_id");
        // The id becomes a part of paths.
        if (id.Length == 0 || id.AsSpan().ContainsAny("/."))
            throw new HostedBackendException("The answer names no user.", 200);

        // Tokens.Of may throw, so the new session is complete before it replaces the old one; a
        // bad answer leaves the old one in place.
        var session =
            new Session(new(id, TextIn(answer, "displayName"), TextIn(answer, "email"), isAnonymous), Tokens.Of(answer));
        // Set before the next two lines, since Remember compares with it and the listeners read
        // CurrentUser.
        _session = session;
        Remember(session);
        StateChanged?.Invoke(this, EventArgs.Empty);
        return session.User;
    }

    private void Remember(Session session)
    {
        // A late renewal of a session that has ended must not bring back a token that SignOut
        // deleted. An unchanged token is not written again.
        if (session == _session && session.User.IsAnonymous
            && CredentialStore.Current.Find(AnonymousKey) != session.Tokens.Refresh)
            CredentialStore.Current.Set(AnonymousKey, session.Tokens.Refresh);
    }

    private async Task<string> TokenOf(Session session, string? refused = null)
    {
        // If another call has renewed meanwhile, the id differs from the refused one and is used
        // as it is. Calls that come during a renewal wait for that same task.
        if (session.Tokens.Id == refused || App.Current.Clock.UtcNow >= session.Tokens.RenewAt)
            await (session.Renewal is { IsCompleted: false } underWay ? underWay : session.Renewal = Renew(session));
        return session.Tokens.Id;
    }

    private async Task Renew(Session session)
    {
        try
        {
            session.Tokens = Tokens.Of(await AskRenewal(session.Tokens.Refresh));
            Remember(session);
        }
        catch (HostedBackendException refusal) when (EndsSession(refusal) && session == _session)
        {
            // Reached only for the current session. The exception goes on, so those who wait for
            // the token fail as well.
            SignOut();
            throw;
        }
    }

    private Task<JsonNode?> Ask(string operation, JsonObject request)
    {
        request["returnSecureToken"] = true;
        return Current.Post($"{settings.SignInAddress}/v1/accounts:{operation}?key={Uri.EscapeDataString(settings.ApiKey)}",
            request);
    }

    private Task<JsonNode?> AskRenewal(string refreshToken) => Current.Send(
        HttpMethod.Post,
        $"{settings.TokenAddress}/v1/token?key={Uri.EscapeDataString(settings.ApiKey)}",
        new FormUrlEncodedContent([new("grant_type", "refresh_token"), new("refresh_token", refreshToken)]));

    /// <summary>
    /// A class and not a record, so == asks whether it is the same sign-in, even after its tokens
    /// have changed.
    /// </summary>
    private sealed class Session(HostedUser user, Tokens tokens)
    {
        public HostedUser User { get; set; } = user;
        public Tokens Tokens { get; set; } = tokens;
        public Task? Renewal { get; set; }
    }

    private sealed record Tokens(string Id, string Refresh, DateTime RenewAt)
    {
        /// <summary>A sign-in and a renewal spell the same things differently.</summary>
        public static Tokens Of(JsonNode? answer)
        {
            // The lifetime is read from text; if it is missing, no number or not above zero, 3600
            // seconds are assumed. One of 300 or less is due at once.
            var seconds = int.TryParse(Either("expiresIn", "expires_in"), out var told) && told > 0 ? told : 3600;
            var renewAt = App.Current.Clock.UtcNow.AddSeconds(seconds - EarlyRenewalSeconds);
            return new Tokens(Either("idToken", "id_token"), Either("refreshToken", "refresh_token"), renewAt)
                is { Id.Length: > 0, Refresh.Length: > 0 } tokens
                ? tokens
                : throw new HostedBackendException("The answer holds no token.", 200);

            string Either(string name, string other) =>
                TextIn(answer, name) is { Length: > 0 } text ? text : TextIn(answer, other);
        }
    }
}
