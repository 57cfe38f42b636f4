/*
 * Holds the shapes that travel to and from the store of JSON values. Requests name an entry by key
 * or by group, and a set request also carries the value and an optional version. The entry and the
 * set request each have a typed variant that swaps the untyped value for one of type T.
 */
namespace Pelmora.CloudClient.CloudStore;

/// <summary>A named JSON value that belongs to a user, or else to an application.</summary>
public class CloudStoreEntryDto
{
    public int Id { get; set; }
    public string? Key { get; set; }
    public object? Data { get; set; }
    public string? Group { get; set; }
    public DateTime CreatedAt { get; set; }
    public DateTime UpdatedAt { get; set; }
    public int? UserId { get; set; }
    public int? ApplicationId { get; set; }
    public Guid? Version { get; set; }
}

/// <summary>An entry whose value is read as a record; the untyped value stays empty.</summary>
public sealed class CloudStoreEntryDto<T> : CloudStoreEntryDto
{
    /// <summary>
    /// Hides the base property instead of overriding it, so the object holds two separate values
    /// and the static type decides which one is read. T has no constraint, so for an int a missing
    /// value reads 0, not null.
    /// </summary>
    public new T? Data { get; set; }
}

public sealed class CloudStoreGetCurrentVersionResponse
{
    public Guid Version { get; set; }
}

public sealed class CloudStoreGetRequest
{
    public string? Key { get; set; }
}

public sealed class CloudStoreGetCurrentVersionRequest
{
    public string? Key { get; set; }
}

public sealed class CloudStoreGetAllByGroupRequest
{
    public string? Group { get; set; }
}

public class CloudStoreSetDataRequest
{
    public string? Key { get; set; }
    public string? Group { get; set; }
    public object? Data { get; set; }
    public Guid? Version { get; set; }
}

public sealed class CloudStoreSetDataRequest<T> : CloudStoreSetDataRequest
{
    /// <summary>
    /// Set this through the typed class: an assignment made through a base reference fills the
    /// hidden property and leaves this one at its default.
    /// </summary>
    public new T? Data { get; set; }
}

public sealed class CloudStoreDeleteRequest
{
    public string? Key { get; set; }
}

public sealed class CloudStoreReportUserRequest
{
    public object? Data { get; set; }
}

/// <summary>
/// Carries no owner and no version, unlike CloudStoreEntryDto.
/// </summary>
public sealed class CloudStoreAdminGetResponse
{
    public int Id { get; set; }
    public string? Key { get; set; }
    public object? Data { get; set; }
    public DateTime CreatedAt { get; set; }
    public DateTime UpdatedAt { get; set; }
    public string? Group { get; set; }
}
