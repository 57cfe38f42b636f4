/*
 * Reads and writes JSON texts at paths of the hosted tree, each request carrying the token that
 * WebAuth supplies. Reads go out directly, while writes to one path queue through its Writes
 * entry; different paths do not wait for one another.
 */
using System.Text.Json.Nodes;

namespace Pelmora.Backend.Hosted;

/// <summary>The backend's JSON tree.</summary>
internal sealed class WebDatabase(HostedBackendSettings settings, WebAuth auth) : IHostedDatabase
{
    private readonly Dictionary<string, Writes> _writes = [];

    public async Task<string> Read(string path) => (await Send(HttpMethod.Get, path, null))?.ToJsonString() ?? "";

    public Task Write(string path, string json)
    {
        if (!_writes.TryGetValue(path, out var writes))
            _writes[path] = writes = new();

        // One at a time, or an old text could overtake a new one. Of those that wait, only the newest is sent.
        var isOneWaiting = writes.Waiting != null;
        writes.Waiting = json;
        // With A on its way, B starts a waiting task; C then only replaces B's text and gets the
        // same task, so both callers learn the outcome of sending C.
        if (!isOneWaiting)
            writes.Last = WriteAfter(writes.Last);
        return writes.Last;

        async Task WriteAfter(Task before)
        {
            // A failed earlier write must not stop this one; its own caller gets the exception.
            await before.ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing | ConfigureAwaitOptions.ContinueOnCapturedContext);
            var newest = writes.Waiting;
            // Cleared before the sending starts: a text that comes during it must begin a new
            // task, or it would never be sent.
            writes.Waiting = null;
            await Send(HttpMethod.Put, path, newest, "&print=silent");
        }
    }

    private Task<JsonNode?> Send(HttpMethod method, string path, string? json, string options = "")
    {
        var address = $"{settings.DatabaseAddress}/{string.Join('/', path.Split('/').Select(Uri.EscapeDataString))}.json";
        return auth.Signed(token =>
            HostedLine.Current.Send(method, $"{address}?auth={Uri.EscapeDataString(token)}{options}",
                json == null ? null : HostedLine.Json(json)));
    }

    private sealed class Writes
    {
        public Task Last { get; set; } = Task.CompletedTask;
        public string? Waiting { get; set; }
    }
}
