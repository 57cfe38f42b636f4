/*
 * Carries the data of user groups between this client and the cloud. UserGroupsSdk sends the
 * request classes and gets the others back as answers, so a property's name and type are part of
 * what goes over the wire. Nothing here checks a value or ties one property to another.
 */
namespace Pelmora.CloudClient.UserGroups;

/// <summary>
/// Unlimited comes first and so is 0, which a new CreateUserGroupRequest carries until
/// ProvisionType is set.
/// </summary>
public enum UserGroupProvisionType { Unlimited, Fixed, ApplicationItemId, Inherit }

/// <summary>
/// Owner is 0, so an association whose role was never filled in reads as Owner.
/// </summary>
public enum UserGroupRole { Owner, Member }

public sealed class UserGroupDto
{
    public int Id { get; set; }
    public string? Name { get; set; }
    public int ApplicationId { get; set; }
    public int? ParentId { get; set; }
    public UserGroupProvisionType ProvisionType { get; set; }
    public int? FixedMemberCount { get; set; }
    public int? ApplicationItemId { get; set; }
    public string? UserInventoryName { get; set; }
    public string? JoinCode { get; set; }
    public UserGroupAssociationDto? UserGroupAssociation { get; set; }
}

/// <summary>A membership.</summary>
public sealed class UserGroupAssociationDto
{
    public int Id { get; set; }
    public int UserGroupId { get; set; }
    public int UserId { get; set; }
    public UserGroupRole Role { get; set; }
}

public sealed class UserGroupMemberDto
{
    public UserGroupAssociationDto? UserGroupAssociation { get; set; }
    public UserDto? User { get; set; }
}

public sealed class QueryUserGroupMembersResponse
{
    public int TotalCount { get; set; }
    public List<UserGroupMemberDto>? Members { get; set; }
}

public sealed class CreateUserGroupRequest
{
    public string? Name { get; set; }
    public UserGroupProvisionType ProvisionType { get; set; }
    public int? ApplicationItemId { get; set; }
    public string? UserInventoryName { get; set; }
    public int? FixedMemberCount { get; set; }
    public int? ParentUserGroupId { get; set; }
}

public sealed class JoinUserGroupRequest
{
    public string? JoinCode { get; set; }
}

public sealed class QueryUserGroupMembersRequest
{
    public int? Offset { get; set; }
    /// <summary>
    /// Starts at 100, but can be set to null, as Offset is from the start.
    /// </summary>
    public int? Limit { get; set; } = 100;
}
