namespace Pelmora.CloudClient.Administration;

/// <summary>What the cloud calls the outside services.</summary>
public static class ProviderName
{
    public const string Google = "google";
    public const string Firebase = "firebase";
    public const string Nintendo = "nintendo";
    public const string NintendoDeviceIdentifier = "nintendo-deviceIdentifier";
    public const string DeviceIdentifier = "deviceIdentifier";
    public const string Steam = "steam";
    public const string Playstation = "psn";
    public const string Xbox = "xbox";
    public const string GameCenter = "gamecenter";
    public const string Apple = "apple";
    public const string Email = "email";
    public const string Epic = "epic";
    public const string SendGrid = "sendgrid";
    public const string Amazon = "amazon";
    public const string Fixer = "fixer";
    public const string Samsung = "samsung";
    public const string Hive = "hive";
}

public sealed class XboxServiceCredentialDto
{
    public string? Pem { get; set; }
}

public sealed class SteamServiceCredentialDto
{
    public string? AppId { get; set; }
    public string? ApiKey { get; set; }
}

public sealed class SonyServiceCredentialDto
{
    public string? ClientId { get; set; }
    public string? ClientSecret { get; set; }
}

public sealed class SendGridServiceCredentialDto
{
    public string? ApiKey { get; set; }
    public string? FromEmail { get; set; }
    public Dictionary<string, string>? Templates { get; set; }
    public Dictionary<string, string>? Redirects { get; set; }
}

public sealed class SamsungServiceCredentialDto
{
    public string? SharedSecret { get; set; }
}

public sealed class NintendoServiceCredentialDto
{
    public string? ApplicationId { get; set; }
}

public sealed class HiveServiceCredentialDto
{
    public string? TextModerationApiToken { get; set; }
}

public sealed class FixerServiceCredentialDto
{
    public string? ApiKey { get; set; }
}

public sealed class EpicGamesServiceCredentialDto
{
    public string? ClientId { get; set; }
}

public sealed class AppleServiceCredentialDto
{
    public string? AppSharedSecret { get; set; }
}

public sealed class AmazonServiceCredentialDto
{
    public string? SharedSecret { get; set; }
    public bool UseSandbox { get; set; }
}
