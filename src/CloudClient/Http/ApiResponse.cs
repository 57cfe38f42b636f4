using System.Text;
using System.Text.Json;

namespace Pelmora.CloudClient.Http;

/// <summary>One answer, as it came.</summary>
public sealed class ApiResponse
{
    /// <summary>0 when no whole answer came.</summary>
    public long HttpStatusCode { get; set; }

    public byte[]? RawData { get; set; }
    public Dictionary<string, string>? Headers { get; set; }
    public required IApiServiceSerializer Serializer { get; set; }

    public bool IsSuccess => HttpStatusCode is >= 200 and <= 299;

    /// <summary>Null for an empty body.</summary>
    /// <exception cref="JsonException">The body is not such a record.</exception>
    public T? GetContent<T>() =>
        RawData is { Length: > 0 } ? Serializer.Deserialize<T>(Encoding.UTF8.GetString(RawData)) : default;

    /// <summary>Null unless the service itself has explained: proxies and gateways answer with pages of their own.</summary>
    public ApiErrorResponse? GetError()
    {
        try
        {
            return GetContent<ApiErrorResponse>();
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
