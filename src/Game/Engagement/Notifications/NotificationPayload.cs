using System.Text.Json;

namespace Pelmora.Engagement.Notifications;

/// <summary>What a notification carries along: a JSON object of texts that says what it is and where it leads.</summary>
public static class NotificationPayload
{
    public const string InformationId = "InformationId";
    public const string DestinationLocation = "DestinationLocation";
    public const string WorldFocusPoint = "WorldFocusPoint";

    /// <summary>What is empty is left out; none when all is.</summary>
    public static string? Write(string? informationId, string? destinationLocation, string? worldFocusPoint)
    {
        (string Key, string? Value)[] all =
            [(InformationId, informationId), (DestinationLocation, destinationLocation), (WorldFocusPoint, worldFocusPoint)];
        var pairs = all.Where(pair => !string.IsNullOrEmpty(pair.Value)).ToDictionary();
        return pairs.Count > 0 ? JsonSerializer.Serialize(pairs) : null;
    }

    /// <summary>None when it is no such object.</summary>
    public static Dictionary<string, string?>? Read(string? data)
    {
        try
        {
            return string.IsNullOrEmpty(data) ? null : JsonSerializer.Deserialize<Dictionary<string, string?>>(data);
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
