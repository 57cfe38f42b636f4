namespace Pelmora.CloudClient.Accounts;

/// <summary>A session. Its tokens run out at Unix seconds; without the second expiry it cannot be renewed.</summary>
public class UserAuthenticatedResponse
{
    public int Id { get; set; }
    public string? UserId { get; set; }
    public string? AccessToken { get; set; }
    public long AccessTokenExpiresAt { get; set; }
    public string? RefreshToken { get; set; }
    public long? RefreshTokenExpiresAt { get; set; }
    public Dictionary<string, object?>? Context { get; set; } = [];
    public List<string>? Scopes { get; set; }
    public bool? IsEmailVerified { get; set; }
    public int? ApplicationId { get; set; }
    public UserDto? User { get; set; }
}

/// <summary>A user of the cloud; paths name it by its number.</summary>
public sealed class UserDto
{
    public int Id { get; set; }
    public Guid Uuid { get; set; }
    public string? ShortCode { get; set; }
    public string? Email { get; set; }
    public string[]? Scopes { get; set; }
    public DateTime CreatedAt { get; set; }
    public DateTime UpdatedAt { get; set; }
    public bool IsEmailVerified { get; set; }
    public bool IsServiceAccount { get; set; }
    public List<UserApplicationResourceDto>? UserApplicationResources { get; set; }
    public List<UserApplicationFeatureBanDto>? UserApplicationFeatureBans { get; set; }
    public List<UsernameEntryDto>? UsernameEntries { get; set; }
    public UserDto? CreatedByUser { get; set; }
}

public sealed class UserApplicationResourceDto
{
    public int Id { get; set; }
    public int UserId { get; set; }
    public int ApplicationId { get; set; }
    public string[]? Scopes { get; set; }
    public DateTime CreatedAt { get; set; }
}

public sealed class UserApplicationFeatureBanDto
{
    public int Id { get; set; }
    public int UserId { get; set; }
    public int ApplicationId { get; set; }
    public ServicesType Services { get; set; }
    public DateTime CreatedAt { get; set; }
}

public sealed class UsernameEntryDto
{
    public int Id { get; set; }
    public int ApplicationId { get; set; }
    public string? BaseName { get; set; }
    public int NumericSuffix { get; set; }
    public string Username => FormattableString.Invariant($"{BaseName}{NumericSuffix}");
    public UsernameActiveState ActiveState { get; set; }
}

public enum UsernameActiveState { Active, Inactive }
