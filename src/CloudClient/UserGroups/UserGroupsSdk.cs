/*
 * Turns each operation on user groups into one request through the client it was given, and hands
 * back that client's task without awaiting it. It keeps no state and checks no argument. Creating,
 * listing, joining and leaving go through the account of a user, while the other calls address the
 * group by its id alone.
 */
namespace Pelmora.CloudClient.UserGroups;

/// <summary>Groups of users, which nest and are entered with a code.</summary>
public sealed class UserGroupsSdk(IKCloudClient client)
{
    /// <summary>
    /// Shares its address with GetGroups, so only the verb tells creating from listing.
    /// </summary>
    public Task<UserGroupDto?> CreateGroup(int appId, int userId, CreateUserGroupRequest request) =>
        client.Request<UserGroupDto>($"api/v1/applications/{appId}/accounts/{userId}/userGroups", request, HttpMethod.Post);

    public Task<List<UserGroupDto>?> GetGroups(int appId, int userId) =>
        client.Request<List<UserGroupDto>>($"api/v1/applications/{appId}/accounts/{userId}/userGroups", HttpMethod.Get);

    /// <summary>
    /// Offset and Limit in the request choose the slice of members.
    /// </summary>
    public Task<QueryUserGroupMembersResponse?> GetGroupMembers(
        int appId, int userGroupId, QueryUserGroupMembersRequest request) =>
        client.Request<QueryUserGroupMembersResponse>($"api/v1/applications/{appId}/userGroups/{userGroupId}/members", request);

    public Task<List<UserGroupDto>?> GetSubgroups(int appId, int userGroupId) =>
        client.Request<List<UserGroupDto>>($"api/v1/applications/{appId}/userGroups/{userGroupId}/subgroups", HttpMethod.Get);

    public Task LeaveGroup(int appId, int userId, int userGroupId) =>
        client.Request($"api/v1/applications/{appId}/accounts/{userId}/userGroups/{userGroupId}/leave");

    /// <summary>
    /// The path holds no group id, so the JoinCode in the request has to name the group.
    /// </summary>
    public Task<UserGroupMemberDto?> JoinGroup(int appId, int userId, JoinUserGroupRequest request) =>
        client.Request<UserGroupMemberDto>($"api/v1/applications/{appId}/accounts/{userId}/userGroups/join", request);

    public Task<UserGroupDto?> RegenerateJoinCode(int appId, int userGroupId) =>
        client.Request<UserGroupDto>($"api/v1/applications/{appId}/userGroups/{userGroupId}/regenerateJoinCode");

    public Task<UserGroupDto?> DeleteGroup(int appId, int userGroupId) =>
        client.Request<UserGroupDto>($"api/v1/applications/{appId}/userGroups/{userGroupId}/delete");
}
