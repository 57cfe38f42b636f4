namespace Pelmora.CloudClient.Administration;

public sealed class GetUsersRequest
{
    public string? Uuid { get; set; }
    public string? Email { get; set; }
    public string? Query { get; set; }
    public int? AppId { get; set; }
    public string? Provider { get; set; }
    public int? Offset { get; set; }
    public int? Limit { get; set; }
}

public sealed class UpdateUserRequest
{
    public string? Email { get; set; }
    public string? Password { get; set; }
    public string[]? Scopes { get; set; }
    public UpdateUserApplicationResource[]? UserApplicationResources { get; set; }
    public UpdateUserApplicationFeatureBan[]? UserApplicationFeatureBans { get; set; }
    public bool IsServiceAccount { get; set; }
}

public sealed class UpdateUserApplicationResource
{
    public int ApplicationId { get; set; }
    public string[]? Scopes { get; set; }
}

public sealed class UpdateUserApplicationFeatureBan
{
    public int ApplicationId { get; set; }
    public ServicesType? Services { get; set; }
}

public sealed class GetUserAssociatedAccountsRequest
{
    public int Offset { get; set; }
    public int Limit { get; set; }
}

public sealed class GetUserSessionsRequest
{
    public int Offset { get; set; }
    public int Limit { get; set; }
}

public sealed class GetUsersResponse
{
    public int Count { get; set; }
    public List<UserDto>? Rows { get; set; }
}

public sealed class UserAssociatedAccountDto
{
    public int Id { get; set; }
    public string? AssociatedId { get; set; }
    public DateTime CreatedAt { get; set; }
    public DateTime UpdatedAt { get; set; }
    public string? Provider { get; set; }
}

public sealed class UserSessionDto
{
    public int Id { get; set; }
    public ApplicationDto? Application { get; set; }
    public Guid Uuid { get; set; }
    public string? RefreshToken { get; set; }
    public DateTime CreatedAt { get; set; }
    public DateTime UpdatedAt { get; set; }
    public string? Provider { get; set; }
}
