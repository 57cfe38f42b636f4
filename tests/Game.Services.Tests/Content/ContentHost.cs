using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Pelmora.Engine.Content;
using Pelmora.Engine.Platform;

namespace Pelmora.Tests.Content;

/// <summary>What goes wrong with a bundle on its way.</summary>
[Flags]
public enum Trouble
{
    None = 0,
    Breaks = 1,
    Stalls = 2,
    Scrambles = 4,
    NoRanges = 8,
    NoLength = 16,
    NoBundle = 32,
}

/// <summary>A plain web server on this computer, with a version of the content in which one data file is newer.</summary>
internal sealed class ContentHost : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("pelmora-host-").FullName;
    private readonly LoopbackServer _server;

    public ContentHost() => _server = new(Answer);

    public string Address => _server.Address + "/";

    public Trouble Trouble { get; set; }

    /// <summary>How many answers of a bundle meet the trouble.</summary>
    public int TroubledAnswers { get; set; } = int.MaxValue;

    /// <summary>What was asked for, with the place in the file where the answer was to begin.</summary>
    public List<string> Asked { get; } = [];

    /// <summary>The packaged content, but with the version as the tag of the game's settings.</summary>
    /// <param name="change">what goes wrong with the manifest</param>
    /// <param name="title">another title scene; empty for none at all</param>
    public void Publish(string version, Func<string, string>? change = null, string? title = null)
    {
        var manifest = BundleManifest.Read(Path.Combine(GameFolders.Content, BundleManifest.FileName));
        var newer = new List<BundleManifestEntry> { Change("data", "GameConfigData", $$"""{ "Tag": "{{version}}" }""") };
        if (title != null)
            newer.Add(Change("frame", "TitleSplash", title));
        var all = JsonSerializer.Serialize(new BundleManifest
        {
            Bundles = [.. manifest.Bundles.Select(bundle => newer.Find(one => one.Name == bundle.Name) ?? bundle)],
        });
        File.WriteAllText(Path.Combine(_folder, version, BundleManifest.FileName), change?.Invoke(all) ?? all);
        File.WriteAllText(Path.Combine(_folder, "1.0.0.txt"), version + "\n");

        BundleManifestEntry Change(string name, string asset, string text)
        {
            var path = Path.Combine(_folder, version, name + ".bundle");
            using (var bundle = Bundle.Open(Path.Combine(GameFolders.Content, name + ".bundle"), name))
            {
                var files = bundle.Entries.Select(bundle.Read).Where(file => file.Name != asset || text.Length > 0);
                Bundle.Write(path,
                    files.Select(file => file.Name == asset ? file with { Bytes = Encoding.UTF8.GetBytes(text) } : file));
            }

            if (Trouble.HasFlag(Trouble.NoBundle))
                File.WriteAllText(path, "This is true to its checksum, and of no use.");
            var bytes = File.ReadAllBytes(path);
            return new(name, "", bytes.Length, Convert.ToHexString(SHA256.HashData(bytes)));
        }
    }

    public void Dispose()
    {
        _server.Dispose();
        Directory.Delete(_folder, true);
    }

    private WebAnswer Answer(WebCall call)
    {
        var path = Path.Combine(_folder, call.Path[1..]);
        var from = call.Header("Range") is { } range ? int.Parse(range["bytes=".Length..^1]) : 0;
        Asked.Add($"{Path.GetFileName(path)} {from}");
        if (!File.Exists(path))
            return new(404);

        var trouble = path.EndsWith(".bundle", StringComparison.Ordinal) && TroubledAnswers-- > 0 ? Trouble : Trouble.None;
        if (Trouble.HasFlag(Trouble.NoRanges))
            from = 0;
        var bytes = File.ReadAllBytes(path)[from..];
        if (trouble.HasFlag(Trouble.Scrambles))
            bytes[^1] ^= 1;

        // It is always the same place in the file that gives trouble.
        var half = (from + bytes.Length) / 2;
        var isCut = trouble.HasFlag(Trouble.Stalls) || trouble.HasFlag(Trouble.Breaks) && from < half;
        return new(from > 0 ? 206 : 200, bytes)
        {
            Headers = from > 0 ? [$"Content-Range: bytes {from}-{from + bytes.Length - 1}/{from + bytes.Length}"] : [],
            TellsLength = !trouble.HasFlag(Trouble.NoLength),
            CutAfterBytes = isCut ? Math.Max(0, half - from) : bytes.Length,
            Stalls = trouble.HasFlag(Trouble.Stalls),
        };
    }
}
