namespace Pelmora.CloudClient.UserGroups;

/// <summary>The groups of one user, and operations on a group at hand.</summary>
public static class UserGroupExtensions
{
    extension(UserDto user)
    {
        public Task<List<UserGroupDto>?> GetGroups(IKCloudClient client) => client.UserGroups.GetGroups(client.AppId, user.Id);

        public Task<UserGroupDto?> CreateGroup(IKCloudClient client, CreateUserGroupRequest request) =>
            client.UserGroups.CreateGroup(client.AppId, user.Id, request);

        /// <summary>Writes the parent's id into the caller's request.</summary>
        public Task<UserGroupDto?> CreateSubgroup(IKCloudClient client, UserGroupDto parentGroup, CreateUserGroupRequest request)
        {
            request.ParentUserGroupId = parentGroup.Id;
            return user.CreateGroup(client, request);
        }

        public Task LeaveGroup(IKCloudClient client, UserGroupDto group) =>
            client.UserGroups.LeaveGroup(client.AppId, user.Id, group.Id);

        public Task<UserGroupMemberDto?> JoinGroup(IKCloudClient client, string joinCode) =>
            client.UserGroups.JoinGroup(client.AppId, user.Id, new() { JoinCode = joinCode });
    }

    extension(LocalUser user)
    {
        public Task<List<UserGroupDto>?> GetGroups(IKCloudClient client) => user.SignedIn.GetGroups(client);

        public Task<UserGroupDto?> CreateGroup(IKCloudClient client, CreateUserGroupRequest request) =>
            user.SignedIn.CreateGroup(client, request);

        public Task<UserGroupDto?> CreateSubgroup(
            IKCloudClient client, UserGroupDto parentGroup, CreateUserGroupRequest request) =>
            user.SignedIn.CreateSubgroup(client, parentGroup, request);

        public Task LeaveGroup(IKCloudClient client, UserGroupDto group) => user.SignedIn.LeaveGroup(client, group);

        public Task<UserGroupMemberDto?> JoinGroup(IKCloudClient client, string joinCode) =>
            user.SignedIn.JoinGroup(client, joinCode);
    }

    extension(UserGroupDto group)
    {
        public Task RegenerateJoinCode(IKCloudClient client) => client.UserGroups.RegenerateJoinCode(client.AppId, group.Id);

        public Task Delete(IKCloudClient client) => client.UserGroups.DeleteGroup(client.AppId, group.Id);

        public Task<List<UserGroupDto>?> GetSubgroups(IKCloudClient client) =>
            client.UserGroups.GetSubgroups(client.AppId, group.Id);

        public Task<QueryUserGroupMembersResponse?> GetGroupMembers(IKCloudClient client, QueryUserGroupMembersRequest request) =>
            client.UserGroups.GetGroupMembers(client.AppId, group.Id, request);
    }
}
