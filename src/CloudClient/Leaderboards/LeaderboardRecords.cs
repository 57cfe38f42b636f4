namespace Pelmora.CloudClient.Leaderboards;

public static class LeaderboardType
{
    public const string Standard = "normal";
    public const string HourlyRecurring = "hourly_recurring";
}

public class LeaderboardConfigDto
{
    public string? LeaderboardType { get; set; } = Leaderboards.LeaderboardType.Standard;
    public int HoursPerOccurrence { get; set; }
    public DateTime? FirstOccurrenceStart { get; set; }
    public DateTime? CurrentOccurrence { get; set; }
    public DateTime? NextOccurrence { get; set; }
}

public sealed class LeaderboardDefinitionDto
{
    public string? Name { get; set; }
    public long EntryCount { get; set; }
    public LeaderboardConfigDto? Config { get; set; }
}

public sealed class LeaderboardScoreEntryDto
{
    public string? Identifier { get; set; }
    public double Score { get; set; }
    public long Rank { get; set; }
    public object? Context { get; set; }
}

public sealed class CohortLeaderboardScoreEntryDto
{
    public string? Cohort { get; set; }
    public double Score { get; set; }
    public object? Context { get; set; }
}

public sealed class FetchLeaderboardScoreResponse
{
    public string? Player { get; set; }
    public long Rank { get; set; }
    public double Score { get; set; }
    public object? Context { get; set; }
}

public sealed class ListLeaderboardScoresResponse
{
    public long TotalCount { get; set; }
    public List<LeaderboardScoreEntryDto> Entries { get; set; } = [];
}

public sealed class ListLeaderboardsResponse
{
    public int Count { get; set; }
    public List<LeaderboardDefinitionDto> Rows { get; set; } = [];
}

public sealed class CreateLeaderboardRequest : LeaderboardConfigDto
{
    public string? Name { get; set; }
}

public sealed class ReportLeaderboardScoreRequest
{
    public double Score { get; set; }
    public object? Context { get; set; }
}

public class IncrementLeaderboardScoreRequest
{
    public double Amount { get; set; }
    public object? Context { get; set; }
}

public sealed class IncrementCohortLeaderboardScoreRequest : IncrementLeaderboardScoreRequest
{
    public string? Cohort { get; set; }
}

public sealed class ReportLeaderboardScoresOnBehalfRequest
{
    public List<ReportLeaderboardScoresOnBehalfRequestEntry>? Entries { get; set; }
}

/// <summary>The amount is the whole score.</summary>
public sealed class ReportLeaderboardScoresOnBehalfRequestEntry
{
    public string? Identifier { get; set; }
    public double Amount { get; set; }
    public object? Context { get; set; }
}

public sealed class IncrementLeaderboardScoresOnBehalfRequest
{
    public List<IncrementLeaderboardScoresOnBehalfRequestEntry>? Entries { get; set; }
}

public sealed class IncrementLeaderboardScoresOnBehalfRequestEntry
{
    public string? Identifier { get; set; }
    public double Amount { get; set; }
    public object? Context { get; set; }
}

public sealed class ListLeaderboardScoresForIdentifiersRequest
{
    public List<string>? Identifiers { get; set; }
}

/// <summary>A page of the scores from the start down to the stop.</summary>
public sealed class ListLeaderboardScoresRequest
{
    public double Start { get; set; } = double.PositiveInfinity;
    public double Stop { get; set; } = double.NegativeInfinity;
    public long? Offset { get; set; } = 0;
    public long? Limit { get; set; } = 100;
}
