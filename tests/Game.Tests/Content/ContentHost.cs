/*
 * Serves a temporary folder over HTTP from a thread of its own, so that a test can offer the game
 * newer content. Publish fills the folder; the thread takes one connection at a time, answers it
 * from the disk and notes it in Asked. The test steers the answers through BrokenAnswers and
 * Scrambles.
 */
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Pelmora.Engine.Content;
using Pelmora.Engine.Platform;

namespace Pelmora.Tests.Content;

/// <summary>A plain web server on this computer, with a version of the content in which one data file is newer.</summary>
internal sealed class ContentHost : IDisposable
{
    /// <summary>
    /// Port 0 lets the system choose a free port, so the number is known only after Start, and
    /// Address is put together after that.
    /// </summary>
    private readonly TcpListener _listener = new(IPAddress.Loopback, 0);
    private readonly string _folder = Directory.CreateTempSubdirectory("pelmora-host-").FullName;
    private readonly Thread _serving;

    public ContentHost()
    {
        _listener.Start();
        Address = $"http://{_listener.LocalEndpoint}/";
        _serving = new(Serve);
        _serving.Start();
    }

    public string Address { get; }

    /// <summary>How many answers of a bundle break off in the middle.</summary>
    public int BrokenAnswers { get; set; }

    /// <summary>The bundles are damaged on their way.</summary>
    public bool Scrambles { get; set; }

    /// <summary>What was asked for, with the place in the file where the answer began.</summary>
    public List<string> Asked { get; } = [];

    /// <summary>The packaged content, but with another text in one data file.</summary>
    public void Publish(string version, string dataFile, string text)
    {
        var packaged = GameFolders.Content;
        var manifest = BundleManifest.Read(Path.Combine(packaged, BundleManifest.FileName));
        var path = Path.Combine(_folder, version, "data.bundle");
        using (var data = Bundle.Open(Path.Combine(packaged, "data.bundle"), "data"))
        {
            // The entries are read lazily while the new bundle is written, so the packaged one
            // must stay open until then.
            Bundle.Write(path, data.Entries.Select(data.Read).Select(file =>
                file.Name == dataFile ? file with { Bytes = Encoding.UTF8.GetBytes(text) } : file));
        }

        var bytes = File.ReadAllBytes(path);
        // Size and hash are taken from the file just written, so they agree with what is served
        // unless Scrambles is set.
        var newer = new BundleManifestEntry("data", "", bytes.Length, Convert.ToHexString(SHA256.HashData(bytes)));
        var all = new BundleManifest { Bundles = [.. manifest.Bundles.Select(bundle => bundle.Name == "data" ? newer : bundle)] };
        File.WriteAllText(Path.Combine(_folder, version, BundleManifest.FileName), JsonSerializer.Serialize(all));
        File.WriteAllText(Path.Combine(_folder, "1.0.0.txt"), version + "\n");
    }

    public void Dispose()
    {
        // Stopping makes the waiting accept throw, which ends the thread; only after Join is
        // nobody reading the folder that is then deleted.
        _listener.Stop();
        _serving.Join();
        Directory.Delete(_folder, true);
    }

    private void Serve()
    {
        try
        {
            while (true)
            {
                using var visitor = _listener.AcceptTcpClient();
                Answer(visitor.GetStream());
            }
        }
        catch (SocketException)
        {
            // The host has closed.
        }
    }

    private void Answer(Stream stream)
    {
        var lines = ReadRequest(stream);
        // From "GET /2/data.bundle HTTP/1.1" this takes "2/data.bundle"; with its slash the path
        // would count as rooted and Combine would drop the folder.
        var path = Path.Combine(_folder, lines[0].Split(' ')[1][1..]);
        // Only open ranges are understood: "Range: bytes=500-" gives 500, and no such line gives
        // 0.
        var from = lines.Find(line => line.StartsWith("Range: bytes=")) is { } range ? int.Parse(range["Range: bytes=".Length..^1]) : 0;
        Asked.Add($"{Path.GetFileName(path)} {from}");
        if (!File.Exists(path))
        {
            stream.Write("HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\nConnection: close\r\n\r\n"u8);
            return;
        }

        var bytes = File.ReadAllBytes(path)[from..];
        var isBundle = path.EndsWith(".bundle", StringComparison.Ordinal);
        // One flipped bit leaves the length right and the hash wrong.
        if (isBundle && Scrambles)
            bytes[^1] ^= 1;
        // From 500 in a file of 1500 bytes, 1000 are left, which gives "bytes 500-1499/1500".
        var status = from > 0 ? $"206 Partial Content\r\nContent-Range: bytes {from}-{from + bytes.Length - 1}/{from + bytes.Length}" : "200 OK";
        stream.Write(Encoding.ASCII.GetBytes($"HTTP/1.1 {status}\r\nContent-Length: {bytes.Length}\r\nConnection: close\r\n\r\n"));
        // The header has promised the full length, so a third of it looks like a lost connection.
        // Only bundles use up the count.
        stream.Write(bytes, 0, isBundle && BrokenAnswers-- > 0 ? bytes.Length / 3 : bytes.Length);
    }

    private static List<string> ReadRequest(Stream stream)
    {
        var lines = new List<string>();
        using var reader = new StreamReader(stream, Encoding.ASCII, leaveOpen: true);
        while (reader.ReadLine() is { Length: > 0 } line)
            lines.Add(line);
        return lines;
    }
}
