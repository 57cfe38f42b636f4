namespace Pelmora.CloudClient.Accounts;

/// <summary>Signs users in, registers them and looks after their e-mail addresses and names.</summary>
public sealed class AccountsSdk(IKCloudClient client)
{
    /// <summary>Holds the session. Its owner may put a stored one in its place.</summary>
    public LocalUser LocalUser
    {
        get;
        set => (field = value).Clock = client.Clock;
    } = new() { Clock = client.Clock };

    public UserAuthenticatedResponse? UserAuthenticatedResponse => LocalUser.Session;

    public Task<GetUserVerificationTokenStatusResponse?> CheckVerificationTokenStatus(int verificationTokenId) =>
        client.Request<GetUserVerificationTokenStatusResponse>(
            $"api/v1/accounts/verificationTokens/{verificationTokenId}/status");

    public Task<GetRegistrationRequirementsResponse?> GetRegistrationRequirements() =>
        client.Request<GetRegistrationRequirementsResponse>("api/v1/accounts/register/requirements");

    public Task<UserDto?> GetUserProfile() => client.Request<UserDto>("api/v1/accounts/profile");

    public Task<LocalUser> LoginWithUserCredentials(LoginWithUserCredentialsRequest request) =>
        Login("api/v1/accounts/login", request);

    public Task<LocalUser> LoginWithServiceAccount(LoginWithUserCredentialsRequest request) =>
        Login("api/v1/accounts/loginWithServiceAccount", request);

    public Task<LocalUser> LoginWithDeviceIdentifier(LoginWithUniqueIdRequest request) =>
        Login("api/v1/accounts/auth/deviceIdentifier", request);

    public Task<LocalUser> LoginWithGoogle(LoginWithUniqueIdRequest request) =>
        Login("api/v1/accounts/auth/google/token", request);

    public Task<LocalUser> LoginWithFirebase(LoginWithUniqueIdRequest request) =>
        Login("api/v1/accounts/auth/firebase/token", request);

    public Task<LocalUser> LoginWithEpic(LoginWithUniqueIdRequest request) => Login("api/v1/accounts/auth/epic/token", request);

    public Task<LocalUser> LoginWithNintendoNSAToken(LoginWithUniqueIdRequest request) =>
        Login("api/v1/accounts/auth/nintendo/token", request);

    public Task<LocalUser> LoginWithAppleIdentityToken(LoginWithUniqueIdRequest request) =>
        Login("api/v1/accounts/auth/apple/token", request);

    public Task<LocalUser> LoginWithSteam(LoginWithSteamTokenRequest request) =>
        Login("api/v1/accounts/auth/steam/token", request);

    public Task<LocalUser> LoginWithXbox(LoginWithUniqueIdRequest request) => Login("api/v1/accounts/auth/xbox/token", request);

    public Task<LocalUser> LoginWithPlaystation(LoginWithUniqueIdRequest request) =>
        Login("api/v1/accounts/auth/psn/token", request);

    public Task<LocalUser> LoginWithGameCenter(LoginWithGameCenterRequest request) =>
        Login("api/v1/accounts/auth/gamecenter", request);

    public async Task<RegisterWithUserCredentialsResponse> RegisterWithUserCredentials(RegisterWithUserCredentialsRequest request)
    {
        var session = await client.RequestSession<RegisterWithUserCredentialsResponse>("api/v1/accounts/register", request);
        LocalUser.Session = session;
        client.ApplicationId = session.ApplicationId;
        return session;
    }

    public Task<VerifyEmailResponse?> ResetPasswordRequest(ResetPasswordRequest request) =>
        client.Request<VerifyEmailResponse>("api/v1/accounts/request/resetPassword", request);

    public Task ResetPasswordFulfillmentRequest(ResetPasswordFulfillmentRequest request) =>
        client.Request("api/v1/accounts/handle/resetPassword", request);

    public Task<VerifyEmailResponse?> VerifyEmailRequest(VerifyEmailRequest request) =>
        client.Request<VerifyEmailResponse>("api/v1/accounts/request/verifyEmail", request);

    public Task<VerifyEmailResponse?> ResendEmailVerification(int verificationTokenId) =>
        client.Request<VerifyEmailResponse>($"api/v1/accounts/request/resendVerifyEmail/{verificationTokenId}");

    public Task VerifyEmailFulfillmentRequest(VerifyEmailFulfillmentRequest request) =>
        client.Request("api/v1/accounts/handle/verifyEmail", request);

    public Task VerifyEmailFulfillmentRequest(int userId, VerifyEmailFulfillmentRequest request) =>
        client.Request($"api/v1/accounts/{userId}/handle/verifyEmail", request);

    public Task VerifyToken(VerifyTokenRequest request) => client.Request("api/v1/accounts/auth/verifyToken", request);

    public Task<UsernameEntryDto?> GenerateUsername(int appId, int userId, GenerateUsernameRequest request) =>
        client.Request<UsernameEntryDto>($"api/v1/applications/{appId}/accounts/{userId}/generateUsername", request);

    public Task CheckUsername(int appId, int userId, GenerateUsernameRequest request) =>
        client.Request($"api/v1/applications/{appId}/accounts/{userId}/checkUsername", request);

    public Task<UsernameEntryDto?> GetUsername(int appId, int userId) =>
        client.Request<UsernameEntryDto>($"api/v1/applications/{appId}/accounts/{userId}/username", HttpMethod.Get);

    public Task<GetUsernameCountResponse?> GetUsernameCount(int appId, GetUsernameCountRequest request) =>
        client.Request<GetUsernameCountResponse>($"api/v1/applications/{appId}/usernameCount", request);

    public Task<VerifyEmailResponse?> AccountDeletionRequest(int userId) =>
        client.Request<VerifyEmailResponse>($"api/v1/accounts/{userId}/request/accountDeletion");

    public Task VerifyAccountDeletionRequest(int userId, VerifyEmailFulfillmentRequest request) =>
        client.Request($"api/v1/accounts/{userId}/handle/accountDeletion", request);

    private async Task<LocalUser> Login(Endpoint endpoint, object request)
    {
        var user = LocalUser;
        user.Session = await client.RequestSession<UserAuthenticatedResponse>(endpoint, request);
        client.ApplicationId = user.Session.ApplicationId;
        return LocalUser;
    }
}
