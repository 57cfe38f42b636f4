/*
 * Calls a hosted function by name, with its arguments wrapped in "data", and unwraps the answer. A
 * signed-in user's token goes along; without a user the call is made with none.
 */
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Pelmora.Backend.Hosted;

/// <summary>The backend's callable functions.</summary>
internal sealed class WebFunctions(HostedBackendSettings settings, WebAuth auth) : IHostedFunctions
{
    public async Task<JsonNode?> Call(string name, IReadOnlyDictionary<string, object> data)
    {
        var request = new JsonObject { ["data"] = JsonSerializer.SerializeToNode(data) };
        var answer = await (auth.CurrentUser == null ? Send(null) : auth.Signed(Send)) as JsonObject;
        // An "error" member outweighs a result. A null under "result" falls back to "data", and if
        // that is missing too the caller gets null.
        return answer != null && !answer.ContainsKey("error") && (answer.ContainsKey("result") || answer.ContainsKey("data"))
            ? answer["result"] ?? answer["data"]
            : throw new HostedBackendException($"{name} has given no result.", 200);

        Task<JsonNode?> Send(string? token) =>
            HostedLine.Current.Post($"{settings.FunctionsAddress}/{Uri.EscapeDataString(name)}", request, token);
    }
}
