/*
 * Wraps another service and passes everything on, but routes the task of each request through the
 * main loop.
 */
using Pelmora.CloudClient.Http;

namespace Pelmora.Backend.Accounts;

/// <summary>The cloud's HTTP layer, with its answers coming back through the game's loop.</summary>
internal sealed class CloudLine(IApiService service) : IApiService
{
    public TimeSpan RequestTimeout { get => service.RequestTimeout; set => service.RequestTimeout = value; }

    public void Configure(string hostUrl, string? apiKey) => service.Configure(hostUrl, apiKey);

    /// <summary>
    /// The cast picks the overload below; without it this method would call itself endlessly.
    /// </summary>
    public Task<ApiResponse> Request<T>(ApiRequest<T> apiRequest) => Request((ApiRequest)apiRequest);

    public Task<ApiResponse> Request(ApiRequest apiRequest)
    {
        var exchange = service.Request(apiRequest);
        return MainLoop.Current.Beside(_ => exchange);
    }
}
