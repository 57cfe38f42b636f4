namespace Pelmora.CloudClient.Administration;

public sealed class ApplicationDto
{
    public int? Id { get; set; }
    public string? Name { get; set; }
    public DateTime CreatedAt { get; set; }
    public DateTime UpdatedAt { get; set; }
    public byte[]? Icon { get; set; }
}

public sealed class ApplicationApiKeyDto
{
    public int? Id { get; set; }
    public int? ApplicationId { get; set; }
    public string? Name { get; set; }
    public Guid? Uuid { get; set; }
    public List<string>? Scopes { get; set; }
    public ApplicationApiKeyAudience? Audience { get; set; }
}

/// <summary>The credential is the record of its provider.</summary>
public sealed class ApplicationServiceCredentialDto
{
    public int Id { get; set; }
    public int? ApplicationId { get; set; }
    public string? Provider { get; set; }
    public object? Credential { get; set; }
    public ApplicationServiceCredentialUsageType UsageType { get; set; }
}

public sealed class CreateApplicationRequestDto
{
    public string? Name { get; set; }
}

public sealed class CreateApplicationApiKeyRequest
{
    public string? Name { get; set; }
    public ApplicationApiKeyAudience Audience { get; set; }
    public List<string>? Scopes { get; set; }
}

public sealed class CreateApplicationServiceCredentialRequest
{
    public string? Provider { get; set; }
    public object? Credential { get; set; }
    public ApplicationServiceCredentialUsageType UsageType { get; set; }
}

public sealed class SetApplicationIconRequest
{
    public string? Base64IconData { get; set; }
}

public sealed class CreateServiceAccountResponse
{
    public UserDto? User { get; set; }
    public string? Password { get; set; }
}

/// <summary>The whole configuration of an application.</summary>
public sealed class ExportedApplicationDto
{
    public ApplicationDto? Application { get; set; }
    public ApplicationAnalyticsConfigurationDto? AnalyticsConfiguration { get; set; }
    public List<ApplicationServiceCredentialDto>? ServiceCredentials { get; set; }
    public List<CloudStoreEntryDto>? CloudStoreEntries { get; set; }
    public List<ApplicationCohortDto>? Cohorts { get; set; }
    public List<ApplicationItemDto>? EconomyItems { get; set; }
    public List<ApplicationExchangeEntryDto>? ExchangeEntries { get; set; }
    public List<LeaderboardDefinitionDto>? LeaderboardDefinitions { get; set; }
    public List<ApplicationUserStatDto>? Stats { get; set; }
    public List<ApplicationTestCaseDto>? TestCases { get; set; }
    public List<ApplicationWebHookDto>? WebHooks { get; set; }
}

public enum ApplicationApiKeyAudience { AllUsers, ServiceAccounts }

public enum ApplicationServiceCredentialUsageType { Default, Authentication }
