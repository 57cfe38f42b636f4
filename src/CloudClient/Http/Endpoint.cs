using System.Globalization;
using System.Runtime.CompilerServices;
using System.Text;

namespace Pelmora.CloudClient.Http;

/// <summary>
/// A path after the host, written as <c>$"leaderboards/{name}/reset"</c>: whatever fills a hole stays one segment.
/// </summary>
[InterpolatedStringHandler]
public readonly struct Endpoint(int literalLength, int formattedCount)
{
    private readonly StringBuilder _path = new(literalLength + 8 * formattedCount);

    public static implicit operator Endpoint(string path)
    {
        var endpoint = new Endpoint(path.Length, 0);
        endpoint.AppendLiteral(path);
        return endpoint;
    }

    public void AppendLiteral(string text) => _path.Append(text);

    public void AppendFormatted(int? id) => _path.Append(id?.ToString(CultureInfo.InvariantCulture));

    public void AppendFormatted(string name)
    {
        // Escaped or not, these two are steps through the path and no names.
        if (name is "." or "..")
            throw new ArgumentException($"'{name}' cannot be a name in a path.", nameof(name));
        _path.Append(Uri.EscapeDataString(name));
    }

    public override string ToString() => _path.ToString();
}
