namespace Pelmora.CloudClient.Analytics;

/// <summary>One event, at a time in Unix seconds.</summary>
public sealed class AnalyticModel
{
    public string? AppVersion { get; set; }
    public string? AccountId { get; set; }
    public object? Context { get; set; }
    public string? EventType { get; set; }
    public long Timestamp { get; set; }
}

public sealed class AnalyticRequest
{
    public AnalyticModel[]? Data { get; set; }
}

public sealed class SetAnalyticsConfigurationRequest
{
    public string[]? EventTypes { get; set; }
}

public sealed class ApplicationAnalyticsConfigurationDto
{
    public int Id { get; set; }
    public string[]? EventTypes { get; set; }
}

public sealed class AnalyticQueueModel
{
    public ApplicationDto? Application { get; set; }
    public Dictionary<string, List<AnalyticModel>>? Data { get; set; }
}
