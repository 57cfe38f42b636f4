using System.Diagnostics.CodeAnalysis;

namespace Pelmora.Engine.Platform;

/// <summary>Tells addresses that a browser or mail program opens from those that could start something else.</summary>
public static class WebAddress
{
    public static bool TryParse(string address, [NotNullWhen(true)] out Uri? safe)
    {
        var isSafe = Uri.TryCreate(address, UriKind.Absolute, out safe)
            && (safe.Scheme == Uri.UriSchemeHttp || safe.Scheme == Uri.UriSchemeHttps || safe.Scheme == Uri.UriSchemeMailto);
        safe = isSafe ? safe : null;
        return isSafe;
    }
}
