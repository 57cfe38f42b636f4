using System.Diagnostics.CodeAnalysis;

namespace Pelmora.Engine.Platform;

/// <summary>Tells which addresses are safe for what.</summary>
public static class WebAddress
{
    /// <summary>Tells addresses that a browser or mail program opens from those that could start something else.</summary>
    public static bool TryParse(string address, [NotNullWhen(true)] out Uri? safe)
    {
        var isSafe = Uri.TryCreate(address, UriKind.Absolute, out safe)
            && (safe.Scheme == Uri.UriSchemeHttp || safe.Scheme == Uri.UriSchemeHttps || safe.Scheme == Uri.UriSchemeMailto);
        safe = isSafe ? safe : null;
        return isSafe;
    }

    /// <summary>Whether nobody on the way can read what is sent there: it is an https address, or on this computer.</summary>
    public static bool KeepsSecrets(string address) =>
        Uri.TryCreate(address, UriKind.Absolute, out var parsed)
        && parsed is { Scheme: "https" } or { Scheme: "http", IsLoopback: true };
}
