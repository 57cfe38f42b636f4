namespace Pelmora.CloudClient.Http;

/// <summary>Why the service has refused a request.</summary>
public enum ApiErrorCode
{
    InvalidRequest,
    AssociatedAccountUserNotFound,
    AssociatedAccountAlreadyAssociated,
    ServiceCredentialInvalid,
    AssociatedAccountAuthenticationFailed,
    TokenInvalid,
    UserSessionNotFound,
    ApplicationNotFound,
    ApplicationAlreadyExists,
    ApplicationApiKeyInvalid,
    UserNotFound,
    CloudStoreKeyNotFound,
    ExchangeNotFound,
    ExchangeExpired,
    ExchangeDepleted,
    ProviderIdentifierInvalid,
    ApplicationMatchNotFound,
    ApplicationMatchFull,
    ApplicationRoomHostNotFound = 19,
    ApplicationMatchRequestNotFound,
    UserEmailNotVerified,
    UserMustAuthenticateWithCredentials,
    Maintenance,
    StatNotFound,
    UserInventoryNotFound,
    OwnedItemQuantityLimitReached,
    ApplicationItemNotFound = 26,
    ApplicationItemPriceNotFound,
    ApplicationItemPriceArchived,
    InsufficientItemQuantity,
    InsufficientStatPermissions,
    FeatureBanned = 32,
    UsernameNotFound,
    ConcurrencyRevisionMismatch,
    ContentModerationError,
    InvalidAuthentication,
}

/// <summary>What is left out, the service chooses.</summary>
public sealed class PaginatedRequest
{
    public int? Limit { get; set; }
    public int? Offset { get; set; }
}

/// <summary>One page; the total counts the items of all pages.</summary>
public sealed class PaginatedResponse<T>
{
    public List<T>? Items { get; set; }
    public int TotalCount { get; set; }
}
