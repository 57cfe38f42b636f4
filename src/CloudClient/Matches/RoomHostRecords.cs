namespace Pelmora.CloudClient.Matches;

public enum ApplicationRoomHostStatus { Active, InActive, Deleted }

/// <summary>A server that runs the rooms of matches.</summary>
public sealed class ApplicationRoomHostDto
{
    public int Id { get; set; }
    public int? ApplicationId { get; set; }
    public Guid Identifier { get; set; }
    public ApplicationRoomHostStatus Status { get; set; }
    public ApplicationRoomHostStatisticsDto? Statistics { get; set; }
    public string[]? SupportedPlugins { get; set; }
}

public sealed class ApplicationRoomHostStatisticsDto
{
    public int ActiveRoomCount { get; set; }
    public int MaxRoomCount { get; set; }
    public DateTime LastContact { get; set; }
}

public sealed class MatchRoomHostQueryRequestDto
{
    public ApplicationRoomHostStatus? Status { get; set; }
    public double? MaxLastContactSeconds { get; set; }
    public string[]? SupportedPlugins { get; set; }
}

public class MatchRoomHostRegisterRequestDto
{
    public Guid Identifier { get; set; }
    public ApplicationRoomHostStatisticsDto? Statistics { get; set; }
    public string[]? SupportedPlugins { get; set; }
}

public sealed class MatchRoomHostStatisticUpdateRequestDto : MatchRoomHostRegisterRequestDto;
