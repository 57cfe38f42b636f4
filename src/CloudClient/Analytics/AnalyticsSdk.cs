namespace Pelmora.CloudClient.Analytics;

/// <summary>Sends batches of events, and keeps the list of their types.</summary>
public sealed class AnalyticsSdk(IKCloudClient client)
{
    public Task Log(int appId, AnalyticRequest request) => client.Request($"api/v1/applications/{appId}/analytics/log", request);

    public Task LogOnBehalf(int appId, AnalyticRequest request) =>
        client.Request($"api/v1/applications/{appId}/analytics/logOnBehalf", request);

    public Task LogAnonymous(int appId, AnalyticRequest request) =>
        client.RequestAnonymous($"api/v1/applications/{appId}/analytics/legacy/log", request);

    public Task SetAnalyticsConfiguration(int appId, SetAnalyticsConfigurationRequest request) =>
        client.Request($"api/v1/applications/{appId}/analytics/configuration/set", request);

    public Task DeleteAndDropEventType(int appId, string eventType) =>
        client.Request($"api/v1/applications/{appId}/analytics/configuration/{eventType}/delete");
}
