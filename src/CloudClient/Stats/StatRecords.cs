namespace Pelmora.CloudClient.Stats;

public enum UserStatType { None, Number, Text, Date, Boolean }

[Flags]
public enum UserStatPermissions { None, Readable, Writable }

public enum UserStatsQueryDirection { Ascending, Descending }

/// <summary>Declares a statistic for an application.</summary>
public sealed class ApplicationUserStatDto
{
    public int? Id { get; set; }
    public string? Name { get; set; }
    public UserStatPermissions Permissions { get; set; }
    public UserStatType Type { get; set; }
}

/// <summary>One user's value of a statistic, in the field that suits its type.</summary>
public sealed class UserStatDto
{
    public int? Id { get; set; }
    public int? UserId { get; set; }
    public int? ApplicationUserStatId { get; set; }
    public string? Name { get; set; }
    public UserStatPermissions? Permissions { get; set; }
    public UserStatType? Type { get; set; }
    public long? NumberValue { get; set; }
    public string? TextValue { get; set; }
    public DateTime? DateValue { get; set; }
    public bool? BooleanValue { get; set; }
}

public sealed class GetUserStatRequest
{
    public string? Name { get; set; }
}

public sealed class SetUserStatsRequest
{
    public UserStatDto[]? Stats { get; set; }
}

public sealed class SetUserStatsOnBehalfRequest
{
    public UserStatDto[]? Stats { get; set; }
}

public sealed class QueryUserStatsRequest
{
    public int? Offset { get; set; }
    public int? Limit { get; set; } = 100;
    public string? Name { get; set; }
    public int? MinInclusiveNumberValue { get; set; }
    public int? MaxInclusiveNumberValue { get; set; }
    public DateTime? MinInclusiveDateTimeValue { get; set; }
    public DateTime? MaxInclusiveDateTimeValue { get; set; }
    public bool? BooleanValue { get; set; }
    public string? TextualValue { get; set; }
    public UserStatType? Type { get; set; }
    public UserStatsQueryDirection? OrderingDirection { get; set; } = UserStatsQueryDirection.Ascending;
}

public sealed class QueryUserStatsResponse
{
    public int TotalCount { get; set; }
    public List<UserStatDto>? UserStats { get; set; }
}
