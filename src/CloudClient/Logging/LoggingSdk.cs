namespace Pelmora.CloudClient.Logging;

/// <summary>Writes lines into the application's log in the cloud.</summary>
public sealed class LoggingSdk(IKCloudClient client)
{
    public Task Log(int appId, LogRequest request) => client.Request($"api/v1/applications/{appId}/logging/log", request);
}
