using System.Text;

namespace Pelmora.CloudClient.Http;

/// <summary>Makes one HTTP exchange of each request. No status and no broken line fails its task.</summary>
public interface IApiService
{
    /// <summary>Counts in whole seconds, for the whole exchange; less than one means no limit.</summary>
    TimeSpan RequestTimeout { get; set; }

    /// <param name="hostUrl">scheme and host, without a slash at the end</param>
    void Configure(string hostUrl, string? apiKey);

    Task<ApiResponse> Request(ApiRequest apiRequest);

    Task<ApiResponse> Request<T>(ApiRequest<T> apiRequest);
}

/// <summary>The HTTP layer. The exchange itself never runs on the caller's thread.</summary>
/// <param name="clock">measures the time-out</param>
public sealed class ApiService(IApiServiceSerializer serializer, TimeProvider? clock = null) : IApiService
{
    public const string ApiKeyHeader = "x-api-key";

    /// <summary>A longer answer counts as none. Files of 48 MB fit in, more than a request has the time for.</summary>
    public const int MaxBodyBytes = 64 << 20;

    // A redirect would carry the application key, and perhaps a password, to whoever it names.
    private static readonly Lazy<HttpClient> Web = new(() => new(new SocketsHttpHandler
    {
        AllowAutoRedirect = false,
        UseCookies = false,
        PooledConnectionLifetime = TimeSpan.FromMinutes(5),
    }) { Timeout = Timeout.InfiniteTimeSpan, MaxResponseContentBufferSize = MaxBodyBytes });

    private readonly Dictionary<string, string> _defaultHeaders = [];
    private string _hostUrl = "";

    public TimeSpan RequestTimeout { get; set; } = TimeSpan.FromSeconds(6);

    public void Configure(string hostUrl, string? apiKey)
    {
        _hostUrl = hostUrl;
        if (string.IsNullOrEmpty(apiKey))
            _defaultHeaders.Remove(ApiKeyHeader);
        else
            _defaultHeaders[ApiKeyHeader] = apiKey;
    }

    public Task<ApiResponse> Request<T>(ApiRequest<T> apiRequest) => Request((ApiRequest)apiRequest);

    public Task<ApiResponse> Request(ApiRequest apiRequest)
    {
        foreach (var (key, value) in _defaultHeaders)
            apiRequest.Headers.TryAdd(key, value);

        var message = ToMessage(apiRequest);
        var url = $"{_hostUrl}/{apiRequest.Endpoint}";
        var seconds = (long)RequestTimeout.TotalSeconds;
        var patience = new CancellationTokenSource(
            seconds > 0 ? TimeSpan.FromSeconds(seconds) : Timeout.InfiniteTimeSpan, clock ?? TimeProvider.System);
        return Task.Run(() => Exchange(url, message, patience));
    }

    private HttpRequestMessage ToMessage(ApiRequest request)
    {
        var message = new HttpRequestMessage { Method = request.HttpMethod };
        if (request.Content != null)
        {
            message.Content = new ByteArrayContent(Encoding.UTF8.GetBytes(serializer.Serialize(request.Content)));
            message.Content.Headers.ContentType = new("application/json");
        }

        foreach (var (key, text) in request.Headers)
        {
            // Tokens come from outside, and a line break in one would begin another header.
            var value = text.ReplaceLineEndings("");
            if (message.Headers.TryAddWithoutValidation(key, value))
                continue;
            message.Content?.Headers.Remove(key);
            message.Content?.Headers.TryAddWithoutValidation(key, value);
        }

        return message;
    }

    private async Task<ApiResponse> Exchange(string url, HttpRequestMessage message, CancellationTokenSource patience)
    {
        try
        {
            message.RequestUri = new(url, UriKind.Absolute);
            using var answer = await Web.Value.SendAsync(message, patience.Token);
            var headers = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
            foreach (var (key, values) in answer.Headers.NonValidated.Concat(answer.Content.Headers.NonValidated))
                headers[key] = values.ToString();
            var body = await answer.Content.ReadAsByteArrayAsync(patience.Token);
            return new() { HttpStatusCode = (long)answer.StatusCode, RawData = body, Headers = headers, Serializer = serializer };
        }
        catch (Exception exception) when (exception is HttpRequestException or IOException or OperationCanceledException
            or UriFormatException or NotSupportedException)
        {
            return new() { Serializer = serializer };
        }
        finally
        {
            message.Dispose();
            patience.Dispose();
        }
    }
}
