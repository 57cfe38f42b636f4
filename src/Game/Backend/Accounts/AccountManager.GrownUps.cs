using System.Runtime.CompilerServices;
using System.Text.Json;
using Pelmora.CloudClient.Accounts;

namespace Pelmora.Backend.Accounts;

// Signing a grown-up in and out. A sign-in that fails leaves everything as it was.
public sealed partial class AccountManager
{
    private GoogleSignIn? _googleSignIn;

    /// <summary>The browser is open, and the game waits for the grown-up to come back.</summary>
    public bool WaitsForBrowser => _googleSignIn is { IsWaiting: true };

    /// <summary>Creates an account and signs it in; its address is not confirmed yet.</summary>
    public async Task<UserAuthenticatedResponse> RegisterNewUser(string email, string password)
    {
        await WaitForDevice();
        var (accounts, earlier) = (Client.Accounts, Session);
        accounts.LocalUser.Session = null;
        try
        {
            var session = await accounts.RegisterWithUserCredentials(new() { Email = email, Password = password });
            DeviceData = null;
            SetEducator(false);
            KeepAccount(email);
            return session;
        }
        finally
        {
            accounts.LocalUser.Session ??= earlier;
        }
    }

    public Task SendVerificationEmail(string email) => Client.Accounts.VerifyEmailRequest(new() { Email = email });

    public async Task ValidateCodeAsync(string code)
    {
        var user = await Client.Accounts.GetUserProfile() ?? throw new JsonException("The answer holds no user.");
        await Client.Accounts.VerifyEmailFulfillmentRequest(user.Id, new() { UserId = user.Id, VerificationToken = code });
        // Only a new session says that the address is confirmed.
        await Client.EnsureAccessTokenRefresh(forceRefresh: true);
        KeepAccount(UserEmail);
        await GetDeviceData();
    }

    public async Task LoginWithUserCredentials(string email, string password)
    {
        await ChangeAccount(() => Client.Accounts.LoginWithUserCredentials(new() { Email = email, Password = password }));
        KeepAccount(email);
    }

    /// <exception cref="GoogleSignInException">The grown-up did not come back from the browser with an account.</exception>
    public async Task LoginWithGoogle()
    {
        try
        {
            _googleSignIn ??= new(ServiceSettings.Current.GoogleSignIn);
            var user = await _googleSignIn.SignIn();
            await ChangeAccount(() => Client.Accounts.LoginWithGoogle(new() { UniqueId = user.IdToken }));
            KeepAccount(Session?.User?.Email ?? user.Email);
        }
        catch (Exception failure)
        {
            Log.Message(
                $"Sign-in through the browser failed: {(failure as GoogleSignInException)?.Status.ToString() ?? failure.Source}");
            Log.Message(failure.Message);
            throw;
        }
    }

    public void CancelGoogleSignIn() => _googleSignIn?.Cancel();

    /// <summary>Leaves the grown-up's account for that of the device, and goes to the title. The cloud need not answer.</summary>
    public async Task Logout()
    {
        var place = Managers.LocationManager.CurrentLocation;
        DeleteStoredSession();
        if (IsCredentialAuthenticated && DeviceData != null)
        {
            DeviceData.Remove(ThisDevice.ID);
            await SaveDeviceData();
        }

        Begin(Try("sign in", AuthenticateWithDeviceId()));
        // The cloud may take its time, and a child who has gone somewhere else meanwhile is left to play.
        if (Managers.LocationManager.CurrentLocation == place && place is not { IsExiting: true })
            Managers.LocationManager.GoToTitleSplash();
        Managers.AnalyticsManager.SetUserProperty("account_type", "standard");
    }

    /// <summary>For whoever does not wait for the end.</summary>
    public void BeginLogout() => Begin(Logout());

    protected override void OnDestroyed() => CancelGoogleSignIn();

    /// <summary>Nobody waits for the work, so a fault in it goes to the game's loop.</summary>
    private static async void Begin(Task work) => await work;

    /// <summary>A sign-in of the device that ends later would take the grown-up's session away.</summary>
    private ConfiguredTaskAwaitable WaitForDevice() => _deviceSignIn.ConfigureAwait(
        ConfigureAwaitOptions.SuppressThrowing | ConfigureAwaitOptions.ContinueOnCapturedContext);

    private async Task ChangeAccount(Func<Task> login)
    {
        await WaitForDevice();
        var earlier = (Session, Client.ApplicationId, DeviceData);
        await login();
        DeviceData = null;
        try
        {
            await GetDeviceData();
        }
        catch
        {
            (Client.Accounts.LocalUser.Session, Client.ApplicationId, DeviceData) = earlier;
            throw;
        }

        if (DeviceData == null)
            SetEducator(false);
    }

    private void KeepAccount(string email)
    {
        StoreSession();
        IsCredentialAuthenticated = true;
        UserEmail = email;
    }
}
