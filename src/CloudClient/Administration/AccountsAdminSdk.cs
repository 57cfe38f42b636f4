namespace Pelmora.CloudClient.Administration;

/// <summary>Finds, changes and deletes users and their sessions.</summary>
public sealed class AccountsAdminSdk(IKCloudClient client)
{
    public Task<GetUsersResponse?> GetUsers(GetUsersRequest request) =>
        client.Request<GetUsersResponse>("api/v1/accounts", request);

    public Task<UserDto?> GetUserById(int userId) => client.Request<UserDto>($"api/v1/accounts/{userId}/get");

    public Task UpdateUserById(int userId, UpdateUserRequest request) =>
        client.Request($"api/v1/accounts/{userId}/update", request);

    public Task DeleteUserById(int userId) => client.Request($"api/v1/accounts/{userId}/delete");

    public Task<List<UserAssociatedAccountDto>?> GetUserAssociatedAccountsById(
        int userId, GetUserAssociatedAccountsRequest request) =>
        client.Request<List<UserAssociatedAccountDto>>($"api/v1/accounts/{userId}/associatedAccounts/get", request);

    public Task<List<UserSessionDto>?> GetUserSessionsById(int userId, GetUserSessionsRequest request) =>
        client.Request<List<UserSessionDto>>($"api/v1/accounts/{userId}/sessions/get", request);

    public Task DeleteUserSessionById(int userId, int userSessionId) =>
        client.Request($"api/v1/accounts/{userId}/sessions/{userSessionId}/delete");
}
