using System.Text.Json;
using Pelmora.CloudClient.Http;

namespace Pelmora.Backend.Accounts;

/// <summary>The cloud's HTTP layer, with its answers coming back through the game's loop.</summary>
internal sealed class CloudLine(IApiService service) : IApiService
{
    public TimeSpan RequestTimeout { get => service.RequestTimeout; set => service.RequestTimeout = value; }

    public void Configure(string hostUrl, string? apiKey) => service.Configure(hostUrl, apiKey);

    public Task<ApiResponse> Request<T>(ApiRequest<T> apiRequest) => Request((ApiRequest)apiRequest);

    public Task<ApiResponse> Request(ApiRequest apiRequest)
    {
        var exchange = service.Request(apiRequest);
        return MainLoop.Current.Beside(_ => exchange);
    }
}

#pragma warning disable RS0030 // This is the game's clock, in the shape that the library asks for.
/// <summary>The game's clock, for the cloud client: tokens run out by it, and a request gives up by it, once.</summary>
internal sealed class CloudClock(Component owner) : TimeProvider
{
    public override DateTimeOffset GetUtcNow() => App.Current.Clock.UtcNow;

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
    {
        var timer = new OneShot();
        owner.Run(Wait());
        return timer;

        IEnumerator<Step> Wait()
        {
            yield return Step.UnscaledSeconds((float)dueTime.TotalSeconds);
            if (!timer.IsOver)
                callback(state);
        }
    }

    private sealed class OneShot : ITimer
    {
        public volatile bool IsOver;

        public bool Change(TimeSpan dueTime, TimeSpan period) => false;

        public void Dispose() => IsOver = true;

        public ValueTask DisposeAsync()
        {
            Dispose();
            return default;
        }
    }
}
#pragma warning restore RS0030

/// <summary>Tells the failures of the cloud apart.</summary>
public static class CloudFailures
{
    extension(Exception failure)
    {
        /// <summary>The cloud has refused, was silent, or has answered something that cannot be read.</summary>
        public bool IsOfTheCloud => failure is ApiErrorException or JsonException;

        /// <summary>The session itself is no good. Silence, repairs, a wrong key and a gateway's pages say nothing about it.</summary>
        public bool RefusesSession => failure is ApiErrorException { ApiResponse: { HttpStatusCode: >= 400 and < 500 } answer } error
            && error.ApiErrorResponse?.StatusCode switch
            {
                ApiErrorCode.TokenInvalid or ApiErrorCode.UserSessionNotFound or ApiErrorCode.UserNotFound => true,
                ApiErrorCode.InvalidAuthentication or ApiErrorCode.UserMustAuthenticateWithCredentials => true,
                ApiErrorCode.Maintenance or ApiErrorCode.ApplicationApiKeyInvalid => false,
                null => answer is { HttpStatusCode: 401, RawData: null or [] },
                _ => answer.HttpStatusCode == 401,
            };
    }
}
