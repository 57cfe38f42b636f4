using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Pelmora.Engine.Platform;

namespace Pelmora.Backend.Hosted;

/// <summary>
/// Sends to the hosted backend beside the game. Addresses and answers hold secrets, so its failures quote neither.
/// </summary>
internal sealed partial class HostedLine : IDisposable
{
    private const int MostBytes = 8 << 20;

    private static readonly JsonDocumentOptions Strict = new() { AllowDuplicateProperties = false };

    // Made on another thread, since that takes longer than a frame.
    private readonly Lazy<HttpClient> _web = new(() => new(new SocketsHttpHandler { AllowAutoRedirect = false })
    {
        Timeout = TimeSpan.FromSeconds(30),
        MaxResponseContentBufferSize = MostBytes,
    });

    public static HostedLine Current => App.Current.Get<HostedLine>();

    /// <summary>Names this installation, in the 32 hexadecimal digits that the backend expects.</summary>
    public static string InstanceId => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(Device.Current.Id)))[..32];

    public static StringContent Json(string text) => new(text, Encoding.UTF8, "application/json");

    /// <summary>Empty when there is no text of that name.</summary>
    public static string TextIn(JsonNode? node, string name) =>
        (node as JsonObject)?[name] is JsonValue value && value.TryGetValue<string>(out var text) ? text : "";

    public Task<JsonNode?> Post(string address, JsonNode body, string? token = null) =>
        Send(HttpMethod.Post, address, Json(body.ToJsonString()), token);

    /// <summary>None when the answer is empty or null.</summary>
    public Task<JsonNode?> Send(HttpMethod method, string address, HttpContent? content = null, string? token = null) =>
        MainLoop.Current.Beside(async closing =>
        {
            try
            {
                using var request = new HttpRequestMessage(method, address) { Content = content };
                if (token != null)
                    request.Headers.Authorization = new("Bearer", token);
                using var response = await _web.Value.SendAsync(request, closing);
                return Read(response, await response.Content.ReadAsByteArrayAsync(closing));
            }
            catch (HttpRequestException exception)
            {
                throw new HostedBackendException($"No whole answer: {exception.HttpRequestError}.", 0);
            }
            catch (OperationCanceledException) when (!closing.IsCancellationRequested)
            {
                throw new HostedBackendException("No answer in time.", 0);
            }
            catch (FormatException)
            {
                throw new HostedBackendException("The address or the token is malformed.", 0);
            }
        });

    public void Dispose()
    {
        if (_web.IsValueCreated)
            _web.Value.Dispose();
    }

    private static JsonNode? Read(HttpResponseMessage response, byte[] body)
    {
        var status = (int)response.StatusCode;
        JsonNode? answer;
        try
        {
            // By way of text, so that broken letters show here and not when somebody looks at them.
            answer = body.Length == 0 ? null : JsonNode.Parse(Encoding.UTF8.GetString(body), documentOptions: Strict);
            _ = answer?.ToJsonString();
        }
        catch (Exception exception) when (exception is JsonException or InvalidOperationException)
        {
            throw new HostedBackendException($"The answer ({status}) is no JSON.",
                status) { RetryAfter = response.Headers.RetryAfter?.Delta };
        }

        if (response.IsSuccessStatusCode)
            return answer;
        var reason = Reason().Match(TextIn((answer as JsonObject)?["error"], "message")).Value;
        throw new HostedBackendException($"Refused ({status}) {reason}".TrimEnd(), status)
        {
            Reason = reason,
            RetryAfter = response.Headers.RetryAfter?.Delta,
        };
    }

    [GeneratedRegex(@"^[A-Z_]{4,40}\b")]
    private static partial Regex Reason();
}
