/*
 * Posts each event on its own, together with the user properties set so far. Until IsCollecting is
 * turned on, events are dropped, though properties are still remembered. An event whose delivery
 * fails is lost, since this class neither queues nor repeats it.
 */
using System.Text.Json.Nodes;

namespace Pelmora.Backend.Hosted;

/// <summary>The backend's analytics. Nothing that it sends may be used for advertising.</summary>
internal sealed class WebEvents(HostedBackendSettings settings) : IHostedEvents
{
    private readonly JsonObject _userProperties = [];
    private bool _isFailing;

    public bool IsCollecting { get; set; }

    public void SetUserProperty(string name, string value) => _userProperties[name] = new JsonObject { ["value"] = value };

    public async void LogEvent(string name, IReadOnlyDictionary<string, object> parameters)
    {
        if (!IsCollecting)
            return;

        // Long and finite double values stay numbers; the rest become text, so an int 5 is sent as
        // "5", and NaN, which JSON cannot hold as a number, as "NaN".
        var values = new JsonObject(
            parameters.Select(parameter => KeyValuePair.Create<string, JsonNode?>(parameter.Key, parameter.Value switch
            {
                long count => count,
                double number when double.IsFinite(number) => number,
                var other => other.ToString(),
            })));
        try
        {
            var (app, secret) = (Uri.EscapeDataString(settings.AppId), Uri.EscapeDataString(settings.EventsSecret));
            // A JSON node can have only one parent, so the properties go in as a clone; the second
            // event would throw otherwise.
            await HostedLine.Current.Post(
                $"{settings.EventsAddress}/mp/collect?firebase_app_id={app}&api_secret={secret}", new JsonObject
                {
                    ["app_instance_id"] = HostedLine.InstanceId,
                    ["consent"] = new JsonObject { ["ad_user_data"] = "DENIED", ["ad_personalization"] = "DENIED" },
                    ["user_properties"] = _userProperties.DeepClone(),
                    ["events"] = new JsonArray(new JsonObject { ["name"] = name, ["params"] = values }),
                });
            // A success arms the warning again for the next outage.
            _isFailing = false;
        }
        catch (HostedBackendException failure)
        {
            // One warning is enough for the whole time without a network.
            if (!_isFailing)
                Log.Warning($"[ANALYTICS] {name} was not delivered. {failure.Message}");
            _isFailing = true;
        }
    }
}
