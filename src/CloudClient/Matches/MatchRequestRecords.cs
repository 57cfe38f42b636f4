namespace Pelmora.CloudClient.Matches;

public enum ApplicationMatchRequestStatus { Queued, Fulfilled, Cancelled }

public enum ApplicationMatchRequestOrderByType { Default, Rank }

public enum ApplicationMatchRequestOrderByDirection { Ascending, Descending }

public enum ApplicationMatchRequestRankProviderType { Leaderboard, CloudStoreUserEntry, UserStat }

/// <summary>A player's place in the queue for a match.</summary>
public sealed class ApplicationMatchRequestDto
{
    public int Id { get; set; }
    public int? ApplicationId { get; set; }
    public int? ApplicationMatchId { get; set; }
    public DateTime CreatedAt { get; set; }
    public DateTime? FulFilledAt { get; set; }
    public int MinPlayers { get; set; }
    public int MaxPlayers { get; set; }
    public string? PluginName { get; set; }
    public List<MatchPropertyQuery>? PropertyQueries { get; set; }
    public ApplicationMatchRequestStatus Status { get; set; }
    public long Rank { get; set; }
    public int? UserId { get; set; }
    public DateTime LastContact { get; set; }
}

public sealed class MatchRequestQueryResponseDto
{
    public int Count { get; set; }
    public List<ApplicationMatchRequestDto>? Entries { get; set; }
}

public sealed class MatchQueueRequestDto
{
    public int MinPlayers { get; set; }
    public int MaxPlayers { get; set; }
    public string? PluginName { get; set; }
    public List<MatchPropertyQuery>? PropertyQueries { get; set; }
    public ApplicationMatchRequestRankProviderType? RankProviderType { get; set; }
    public string? RankProviderIdentity { get; set; }
}

public sealed class MatchRequestQueryDto
{
    public ApplicationMatchRequestStatus? Status { get; set; } = ApplicationMatchRequestStatus.Queued;
    public List<MatchPropertyQuery>? PropertyQueries { get; set; }
    public int? Offset { get; set; }
    public int? Limit { get; set; } = 100;
    public List<MatchRequestQueryOrderByDto>? OrderBy { get; set; }
    public int? MinRankInclusive { get; set; }
    public int? MaxRankInclusive { get; set; }
    public int? ApplicationMatchId { get; set; }
    public double? MinLastContactSeconds { get; set; }
    public double? MaxLastContactSeconds { get; set; }
}

public sealed class MatchRequestQueryOrderByDto
{
    public ApplicationMatchRequestOrderByType OrderByType { get; set; }
    public ApplicationMatchRequestOrderByDirection OrderByDirection { get; set; }
}

public sealed class MatchRequestFulfillRequestDto
{
    public int ApplicationMatchId { get; set; }
}
