namespace Pelmora.CloudClient.Matches;

public enum ApplicationMatchStatus { Matchmaking, WaitingForRoomHost, WaitingForRoom, Active, Disposed }

public enum ApplicationMatchHostType { AutomatedRoomHost, External }

[Flags]
public enum ApplicationMatchJoinType : byte { None, Matchmaker = 2, UserJoinable = 4 }

public enum ApplicationMatchPlayerStatus { WaitingForAcceptance = -1, Joined, LeftEarly, Kicked }

public enum MatchPlayerType { Human, AI }

public enum MatchPropertyComparisonType { Equals, NotEquals, LessThan, LessThanOrEquals, GreaterThan, GreaterThanOrEquals, Like }

public enum MatchPropertyType { String, Int32, Int64, Double, Decimal, DateTime, Boolean }

public sealed class ApplicationMatchDto
{
    public int Id { get; set; }
    public int? ApplicationId { get; set; }
    public int? ApplicationRoomHostId { get; set; }
    public int MinPlayers { get; set; }
    public int MaxPlayers { get; set; }
    public string? PluginName { get; set; }
    public object? Properties { get; set; }
    public object? ApplicationRoomConnectionDetails { get; set; }
    public List<MatchPlayerDto>? Players { get; set; }
    public ApplicationMatchStatus Status { get; set; }
    public ApplicationMatchHostType HostType { get; set; }
    public ApplicationMatchJoinType JoinType { get; set; }
}

public sealed class MatchPlayerDto
{
    public int Id { get; set; }
    public Guid? Uuid { get; set; }
    public int? UserId { get; set; }
    public ApplicationMatchPlayerStatus Status { get; set; }
    public MatchPlayerType MatchPlayerType { get; set; }
    public long Rank { get; set; }
    public DateTime CreatedAt { get; set; }
    public DateTime LastContact { get; set; }
}

public sealed class MatchQueryResponseDto
{
    public int Count { get; set; }
    public List<ApplicationMatchDto>? Entries { get; set; }
}

public sealed class MatchCreateRequestDto
{
    public int MinPlayers { get; set; }
    public int MaxPlayers { get; set; }
    public string? PluginName { get; set; }
    public ApplicationMatchHostType? HostType { get; set; } = ApplicationMatchHostType.AutomatedRoomHost;
    public ApplicationMatchJoinType? JoinType { get; set; } =
        ApplicationMatchJoinType.Matchmaker | ApplicationMatchJoinType.UserJoinable;
    public object? Properties { get; set; }
}

public sealed class MatchUpdateRequestDto
{
    public int? MinPlayers { get; set; }
    public int? MaxPlayers { get; set; }
    public string? PluginName { get; set; }
    public ApplicationMatchHostType? HostType { get; set; } = ApplicationMatchHostType.AutomatedRoomHost;
    public ApplicationMatchJoinType? JoinType { get; set; } =
        ApplicationMatchJoinType.Matchmaker | ApplicationMatchJoinType.UserJoinable;
    public object? Properties { get; set; }
}

/// <summary>A new one finds only matches that are still being made; clear what should not filter.</summary>
public sealed class MatchQueryRequestDto
{
    public string? PluginName { get; set; }
    public ApplicationMatchStatus? MatchStatus { get; set; } = ApplicationMatchStatus.Matchmaking;
    public ApplicationMatchHostType? MatchHostType { get; set; } = ApplicationMatchHostType.AutomatedRoomHost;
    public ApplicationMatchJoinType? MatchJoinType { get; set; } =
        ApplicationMatchJoinType.Matchmaker | ApplicationMatchJoinType.UserJoinable;
    public List<MatchPropertyQuery>? PropertyQueries { get; set; }
    public int? Offset { get; set; }
    public int? Limit { get; set; } = 100;
    public int? MinPlayerSlotsAvailable { get; set; }
    public int? MaxPlayerSlotsAvailable { get; set; }
    public int? ApplicationRoomHostId { get; set; }
}

/// <summary>Compares a value with what a path finds in the properties of a match.</summary>
public sealed class MatchPropertyQuery
{
    public string? PropertyPath { get; set; }
    public MatchPropertyComparisonType ComparisonType { get; set; }
    public MatchPropertyType PropertyType { get; set; }
    public object? Value { get; set; }
}

public sealed class MatchAssignRoomHostRequestDto
{
    public int ApplicationMatchRoomHostId { get; set; }
}

public sealed class MatchAssignRoomConnectionDetailsRequestDto
{
    public object? RoomConnectionDetails { get; set; }
}

public sealed class MatchRemovePlayersRequestDto
{
    public int[]? MatchPlayerIds { get; set; }
}
