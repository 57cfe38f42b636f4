/*
 * Puts the hosted services together from the settings, all within the constructor. Sign-in is made
 * first, because the database and the functions sign their requests through it. An address that
 * fails the https check sets Problem and ends the construction, so the four optional services stay
 * null.
 */
using Pelmora.Engine.Platform;

namespace Pelmora.Backend.Hosted;

/// <summary>The hosted backend by its public web interfaces.</summary>
public sealed class WebBackend : IHostedBackend
{
    public WebBackend(HostedBackendSettings settings)
    {
        string[] needed = [settings.SignInAddress, settings.TokenAddress, settings.RemoteConfigAddress, settings.EventsAddress];
        string[] optional = [settings.DatabaseAddress, settings.FunctionsAddress];
        var auth = new WebAuth(settings);
        Auth = auth;
        var all = needed.Concat(optional.Where(address => address.Length > 0));
        if (all.FirstOrDefault(address => !WebAddress.KeepsSecrets(address)) is { } unsafeAddress)
        {
            Problem = $"'{unsafeAddress}' is no https address";
            return;
        }

        if (settings.DatabaseAddress.Length > 0)
            Database = new WebDatabase(settings, auth);
        if (settings.FunctionsAddress.Length > 0)
            Functions = new WebFunctions(settings, auth);
        // Each service depends on its own values: with a ProjectId and an AppId but no
        // EventsSecret, Config is there and Events is null.
        if (settings is { ProjectId.Length: > 0, AppId.Length: > 0 })
            Config = new WebConfig(settings);
        if (settings is { EventsSecret.Length: > 0, AppId.Length: > 0 })
            Events = new WebEvents(settings);
    }

    public string? Problem { get; }
    public IHostedAuth Auth { get; }
    public IHostedDatabase? Database { get; }
    public IHostedConfig? Config { get; }
    public IHostedFunctions? Functions { get; }
    public IHostedEvents? Events { get; }
}
