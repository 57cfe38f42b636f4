namespace Pelmora.CloudClient.Administration;

/// <summary>Looks after applications, with their keys, credentials and service accounts.</summary>
public sealed class ApplicationsAdminSdk(IKCloudClient client)
{
    public Task<ApplicationDto?> CreateApplication(CreateApplicationRequestDto request) =>
        client.Request<ApplicationDto>("api/v1/applications/create", request);

    public Task DeleteApplication(int applicationId) => client.Request($"api/v1/applications/{applicationId}/delete");

    public Task<List<ApplicationDto>?> ListApplications() => client.Request<List<ApplicationDto>>("api/v1/applications");

    public Task<ApplicationDto?> GetApplication(int applicationId) =>
        client.Request<ApplicationDto>($"api/v1/applications/{applicationId}");

    public Task<ApplicationApiKeyDto?> CreateApiKeyForApplication(int applicationId, CreateApplicationApiKeyRequest request) =>
        client.Request<ApplicationApiKeyDto>($"api/v1/applications/{applicationId}/apiKeys/create", request);

    public Task<ApplicationApiKeyDto?> UpdateApiKeyForApplication(int applicationId, ApplicationApiKeyDto model) =>
        client.Request<ApplicationApiKeyDto>($"api/v1/applications/{applicationId}/apiKeys/update", model);

    public Task DeleteApiKeyForApplication(int applicationId, int apiKeyId) =>
        client.Request($"api/v1/applications/{applicationId}/apiKeys/{apiKeyId}/delete");

    public Task<List<ApplicationApiKeyDto>?> GetApiKeysForApplication(int applicationId) =>
        client.Request<List<ApplicationApiKeyDto>>($"api/v1/applications/{applicationId}/apiKeys");

    public Task<List<ApplicationServiceCredentialDto>?> GetServiceCredentialsForApplication(int applicationId) =>
        client.Request<List<ApplicationServiceCredentialDto>>($"api/v1/applications/{applicationId}/serviceCredentials");

    public Task DeleteServiceCredentialForApplication(int applicationId, int serviceCredentialId) =>
        client.Request($"api/v1/applications/{applicationId}/serviceCredentials/{serviceCredentialId}/delete");

    public Task<ApplicationServiceCredentialDto?> CreateServiceCredentialForApplication(
        int applicationId, CreateApplicationServiceCredentialRequest request) =>
        client.Request<ApplicationServiceCredentialDto>(
            $"api/v1/applications/{applicationId}/serviceCredentials/create", request);

    public Task UpdateServiceCredentialForApplication(
        int applicationId, int serviceCredentialId, CreateApplicationServiceCredentialRequest request) =>
        client.Request($"api/v1/applications/{applicationId}/serviceCredentials/{serviceCredentialId}/update", request);

    public Task SetIconForApplication(int applicationId, SetApplicationIconRequest request) =>
        client.Request($"api/v1/applications/{applicationId}/setIcon", request);

    public Task<List<UserDto>?> ListServiceAccounts(int applicationId) =>
        client.Request<List<UserDto>>($"api/v1/applications/{applicationId}/serviceAccounts", HttpMethod.Get);

    public Task<CreateServiceAccountResponse?> CreateServiceAccount(int applicationId) =>
        client.Request<CreateServiceAccountResponse>($"api/v1/applications/{applicationId}/serviceAccounts", HttpMethod.Post);

    public Task DeleteServiceAccount(int applicationId, int serviceAccountId) =>
        client.Request($"api/v1/applications/{applicationId}/serviceAccounts/{serviceAccountId}", HttpMethod.Delete);
}
