namespace Pelmora.Backend;

/// <summary>What is counted.</summary>
public sealed class AnalyticsData : DataFile;
