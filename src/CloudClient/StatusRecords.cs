namespace Pelmora.CloudClient;

/// <summary>What the service tells of itself.</summary>
public sealed class KCloudConfiguration
{
    public List<MaintenanceWindow>? MaintenanceWindows { get; set; }
}

/// <summary>A time in which services are down, in Unix seconds.</summary>
public sealed class MaintenanceWindow
{
    public string? Id { get; set; }
    public MaintenanceType MaintenanceType { get; set; }
    public ServicesType ServicesType { get; set; } = ServicesType.All;
    public long StartTimeUtc { get; set; }
    public long EndTimeUtc { get; set; }
}

public enum MaintenanceType { Planned, Unplanned }

/// <summary>A set of services. <see cref="All"/> is a flag of its own, not the sum of the others.</summary>
[Flags]
public enum ServicesType
{
    All = 1,
    Accounts = 2,
    Applications = 4,
    Analytics = 8,
    CloudStore = 16,
    Exchange = 32,
    Leaderboards = 64,
    Matches = 128,
    Logging = 512,
    Economy = 1024,
    Stats = 2048,
    WebHooks = 4096,
    Cohorts = 8192,
    TestCases = 16384,
    UserGroups = 32768,
    RemoteStorage = 65536,
}

/// <summary>The caller's address as the server sees it, and the server's time.</summary>
public sealed class PingResponse
{
    public string? IpAddress { get; set; }
    public DateTime Timestamp { get; set; }
}
