/*
 * Lists, creates, deletes and invokes the web hooks of an application, each by one request through
 * the client it was given. The Invoke overloads differ in two ways: with a hook id they address
 * that hook, without one they go by type, and a second type argument decides whether the answer's
 * payload is read.
 */
namespace Pelmora.CloudClient.WebHooks;

/// <summary>Keeps web hooks and invokes them: one by its id, or all that listen to the type of the event.</summary>
public sealed class WebHooksSdk(IKCloudClient client)
{
    public Task<List<ApplicationWebHookDto>?> ListWebHooks(int appId) =>
        client.Request<List<ApplicationWebHookDto>>($"api/v1/applications/{appId}/webhooks");

    public Task<ApplicationWebHookDto?> CreateWebHook(int appId, ApplicationWebHookDto request) =>
        client.Request<ApplicationWebHookDto>($"api/v1/applications/{appId}/webhooks/create", request);

    public Task DeleteWebHook(int appId, int webHookId) =>
        client.Request($"api/v1/applications/{appId}/webhooks/{webHookId}/delete");

    /// <summary>
    /// Throws at once when the id is null, before any task exists or any request is sent.
    /// </summary>
    public Task DeleteWebHook(int appId, ApplicationWebHookDto webHook) =>
        DeleteWebHook(appId, webHook.Id ?? throw new InvalidOperationException("The web hook has no id."));

    public Task<WebHookResponse<TResponse>?> Invoke<TRequest, TResponse>(
        int appId, int webHookId, WebHookEvent<TRequest> webHookEvent) =>
        client.Request<WebHookResponse<TResponse>>($"api/v1/applications/{appId}/webhooks/{webHookId}/invoke", webHookEvent);

    /// <summary>
    /// No id is sent, so Type in the event must be set to say which hooks are meant.
    /// </summary>
    public Task<WebHookResponse<TResponse>?> Invoke<TRequest, TResponse>(int appId, WebHookEvent<TRequest> webHookEvent) =>
        client.Request<WebHookResponse<TResponse>>($"api/v1/applications/{appId}/webhooks/invokeByType", webHookEvent);

    /// <summary>
    /// Sends the same request as the overload with TResponse, but keeps only Success and StatusCode
    /// of the answer.
    /// </summary>
    public Task<WebHookResponse?> Invoke<TRequest>(int appId, int webHookId, WebHookEvent<TRequest> webHookEvent) =>
        client.Request<WebHookResponse>($"api/v1/applications/{appId}/webhooks/{webHookId}/invoke", webHookEvent);

    public Task<WebHookResponse?> Invoke<TRequest>(int appId, WebHookEvent<TRequest> webHookEvent) =>
        client.Request<WebHookResponse>($"api/v1/applications/{appId}/webhooks/invokeByType", webHookEvent);
}
