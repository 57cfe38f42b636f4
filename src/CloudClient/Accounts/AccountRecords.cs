namespace Pelmora.CloudClient.Accounts;

public sealed class LoginWithUserCredentialsRequest
{
    public string? Email { get; set; }
    public string? Password { get; set; }
    public AuthenticationOptions? Options { get; set; }
}

public sealed class RegisterWithUserCredentialsRequest
{
    public string? Email { get; set; }
    public string? Password { get; set; }
    public string? AssociatedDeviceIdentifier { get; set; }
    public AuthenticationOptions? Options { get; set; }
}

public sealed class AuthenticationOptions
{
    public long? AccessTokenLifetimeSeconds { get; set; }
    public long? RefreshTokenLifetimeSeconds { get; set; }
    public bool IncludeRefreshToken { get; set; } = true;
    public string[]? OnlyScopes { get; set; }
}

/// <summary>The id is that of a device, or the token of a sign-in provider.</summary>
public class LoginWithUniqueIdRequest
{
    public string? UniqueId { get; set; }
    public bool AutoCreate { get; set; } = true;
}

public sealed class LoginWithSteamTokenRequest : LoginWithUniqueIdRequest
{
    public string? AppId { get; set; }
}

public sealed class LoginWithGameCenterRequest
{
    public string? TeamPlayerId { get; set; }
    public string? AppBundleId { get; set; }
    public string? PublicKeyUrl { get; set; }
    public ulong Timestamp { get; set; }
    public string? Salt { get; set; }
    public string? Signature { get; set; }
    public bool IsAnonymous { get; set; }
}

public sealed class ResetPasswordRequest
{
    public string? Email { get; set; }
}

public sealed class ResetPasswordFulfillmentRequest
{
    public int UserId { get; set; }
    public string? VerificationToken { get; set; }
    public string? Password { get; set; }
}

public sealed class VerifyEmailRequest
{
    public string? Email { get; set; }
}

public sealed class VerifyEmailFulfillmentRequest
{
    public int UserId { get; set; }
    public string? VerificationToken { get; set; }
}

public sealed class VerifyTokenRequest
{
    public string? Token { get; set; }
    public string[]? RequiredUserScopes { get; set; }
    public Dictionary<int, string[]>? RequiredAppScopes { get; set; }
}

public sealed class GenerateUsernameRequest
{
    public string? BaseName { get; set; }
    public NumericSuffixGenerationMode? NumericSuffixGenerationMode { get; set; } = Accounts.NumericSuffixGenerationMode.Random;
}

public sealed class GetUsernameCountRequest
{
    public string? BaseName { get; set; }
}

public sealed class DissociateAccountRequest
{
    public string? UniqueId { get; set; }
}

public sealed class LoginWithPhotonRequest
{
    public string? AccessToken { get; set; }
}

public sealed class RegisterWithUserCredentialsResponse : UserAuthenticatedResponse
{
    public VerifyEmailResponse? VerifyEmailResponse { get; set; }
}

public sealed class VerifyEmailResponse
{
    public int Id { get; set; }
    public int UserId { get; set; }
}

/// <summary>What the address and the password of a new account must be like.</summary>
public sealed class GetRegistrationRequirementsResponse
{
    public string? EmailRegex { get; set; }
    public string? PasswordRegex { get; set; }
    public int MinimumPasswordLength { get; set; }
    public int MinimumPasswordLetterCount { get; set; }
    public int MinimumPasswordNumberCount { get; set; }
    public int MinimumSpecialCharacterCount { get; set; }
}

public sealed class GetUserVerificationTokenStatusResponse
{
    public int Id { get; set; }
    public bool IsConsumed { get; set; }
}

public sealed class GetUsernameCountResponse
{
    public int Count { get; set; }
}

public sealed class LoginWithPhotonResponse
{
    public int ResultCode { get; set; }
    public string? UserId { get; set; }
    public Dictionary<string, object?>? AuthCookie { get; set; }
}

public enum NumericSuffixGenerationMode { Random, Sequential }

public enum VerificationTokenType { None, GenericEmailVerification, ResetPassword, AppDefined, AccountDeletion }

/// <summary>Whom the e-mailed tokens are meant for.</summary>
public static class AccountEmailAudience
{
    public const string RequestResetPasswordAud = "/accounts/request/resetPassword";
    public const string HandleResetPasswordAud = "/accounts/handle/resetPassword";
    public const string RequestVerifyEmailAud = "/accounts/request/verifyEmail";
    public const string HandleVerifyEmailAud = "/accounts/handle/verifyEmail";
    public const string RequestAccountDeletionEmailAud = "/accounts/request/accountDeletion";
    public const string HandleAccountDeletionAud = "/accounts/handle/accountDeletion";
}
