using System.Net;
using System.Net.Sockets;
using System.Text;
using Duende.IdentityModel.Client;
using Duende.IdentityModel.OidcClient;

namespace Pelmora.Backend.Accounts;

public enum GoogleSignInStatus { Canceled, NetworkError, Error }

/// <summary>The grown-up did not come back from the browser with an account.</summary>
public sealed class GoogleSignInException(GoogleSignInStatus status, string message) : Exception(message)
{
    public GoogleSignInStatus Status { get; } = status;
}

/// <summary>Who has signed in. The token is a secret, and it is the cloud that checks its signature.</summary>
public sealed class GoogleSignInUser(string idToken, string email)
{
    public string IdToken { get; } = idToken;
    public string Email { get; } = email;
}

/// <summary>
/// Signs in through the system's browser, which hands its answer back to a port on this computer. Nothing of it is kept: the
/// browser asks each time which account it is to be.
/// </summary>
public sealed class GoogleSignIn(GoogleSignInSettings settings)
{
    private TaskCompletionSource? _canceled;

    public bool IsWaiting => _canceled != null;

    /// <exception cref="GoogleSignInException" />
    public async Task<GoogleSignInUser> SignIn()
    {
        using var door = new HttpListener();
        var redirect = $"http://127.0.0.1:{FreePort()}/";
        door.Prefixes.Add(redirect);
        door.Start();

        var client = new OidcClient(new()
        {
            Authority = settings.Authority,
            ClientId = settings.ClientId,
            ClientSecret = settings.ClientSecret.Length > 0 ? settings.ClientSecret : null,
            Scope = "openid email",
            RedirectUri = redirect,
            LoadProfile = false,
            BackchannelTimeout = TimeSpan.FromSeconds(15),
            // The provider hands out its tokens on another host than the one that signs in.
            Policy = { Discovery = { ValidateEndpoints = false } },
        });
        var start = await Ask(closing => client.PrepareLoginAsync(new Parameters { { "prompt", "select_account" } }, closing));
        if (start.IsError || !Engine.Platform.Device.Current.OpenAddress(start.StartUrl))
            throw new GoogleSignInException(GoogleSignInStatus.Error, start.Error ?? "The browser could not be opened.");

        var answer = await WaitForBrowser(door, start.State);
        var result = await Ask(closing => client.ProcessResponseAsync(answer, start, null, closing));
        if (result.Error == "access_denied")
            throw new GoogleSignInException(GoogleSignInStatus.Canceled, "The sign-in was declined.");
        if (result.IsError || string.IsNullOrEmpty(result.IdentityToken))
            throw new GoogleSignInException(GoogleSignInStatus.Error, result.Error ?? "The answer names no account.");
        return new(result.IdentityToken, result.User.FindFirst("email")?.Value ?? "");
    }

    /// <summary>Nobody tells the game when the browser is closed, so the grown-up has to.</summary>
    public void Cancel() => _canceled?.TrySetResult();

    private static int FreePort()
    {
        using var probe = new TcpListener(IPAddress.Loopback, 0);
        probe.Start();
        return ((IPEndPoint)probe.LocalEndpoint).Port;
    }

    private static async Task<T> Ask<T>(Func<CancellationToken, Task<T>> provider)
    {
        try
        {
            return await MainLoop.Current.Beside(provider);
        }
        catch (Exception failure) when (failure is InvalidOperationException or HttpRequestException
            or OperationCanceledException)
        {
            throw new GoogleSignInException(GoogleSignInStatus.NetworkError, "The sign-in service does not answer.");
        }
    }

    private async Task<string> WaitForBrowser(HttpListener door, string state)
    {
        var words = WebUtility.HtmlEncode(Managers.LocalizationManager.GetText("browser-done"));
        var page = Encoding.UTF8.GetBytes($"""
            <!doctype html><meta charset="utf-8"><title>Pelmora</title>
            <body style="font:1.6em sans-serif;color:#4B2A55;background:#FFF6E4;text-align:center;margin:30vh 2em 0">{words}
            """);
        _canceled = new();
        try
        {
            var visit = Task.Run(() => Receive(door, state, page));
            return await Task.WhenAny(visit, _canceled.Task) == visit
                ? await visit
                : throw new GoogleSignInException(GoogleSignInStatus.Canceled, "The sign-in was canceled.");
        }
        finally
        {
            _canceled = null;
        }
    }

    private static async Task<string> Receive(HttpListener door, string state, byte[] page)
    {
        while (true)
        {
            // Any page and any program can knock here, but only the provider knows the state.
            var visit = await door.GetContextAsync();
            var isOurs = visit.Request.QueryString["state"] == state;
            visit.Response.StatusCode = isOurs ? 200 : 404;
            visit.Response.ContentType = "text/html";
            visit.Response.Close(isOurs ? page : [], willBlock: true);
            if (isOurs)
                return visit.Request.Url!.Query;
        }
    }
}
