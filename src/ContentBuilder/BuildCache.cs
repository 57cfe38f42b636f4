using System.Reflection;
using System.Security.Cryptography;
using System.Text;
using Pelmora.Engine.Content;

namespace Pelmora.ContentBuilder;

/// <summary>
/// Results of earlier builds, outside the source tree and shared by all trees of this machine. A result is found by the hash
/// of everything it was made of, wherever that lies by now, and appears whole or not at all.
/// </summary>
public static class BuildCache
{
    private const int HeldOnWindows = unchecked((int)0x80070020);
    private const int HeldOnLinux = 11;
    private const int HeldOnMac = 35;

    private static readonly TimeSpan Day = TimeSpan.FromDays(1);
    private static readonly Dictionary<string, string> CodeHashes = typeof(BuildCache).Assembly
        .GetCustomAttributes<AssemblyMetadataAttribute>()
        .ToDictionary(attribute => attribute.Key, attribute => attribute.Value ?? "");

    /// <summary>Among the data of this user, unless PELMORA_CACHE names another place.</summary>
    public static string Folder { get; } = Environment.GetEnvironmentVariable("PELMORA_CACHE") ?? Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create),
        "pelmora-build");

    public static BuiltSource Get(Source source, IBuilder builder)
    {
        var first = HashOf(source, builder);
        if (!builder.KeepsResults)
        {
            // These may be made of more than their source, such as a list of other files.
            AssetFile[] results = [.. builder.Build(source)];
            return BuiltSource.Of(HashOf([first, source.Path, .. results.Select(asset => HashOf(asset.Bytes.Span))]), results);
        }

        var listPath = PathOf(first, "reads");
        if (Find(first, listPath, source) is { } known)
            return known;

        // Another build may be making the same thing right now; waiting for it is cheaper than making it twice.
        using var turn = WaitForTurn(PathOf(first, "lock"));
        if (Find(first, listPath, source) is { } madeMeanwhile)
            return madeMeanwhile;

        var assets = builder.Build(source).ToArray();
        var key = HashOf(first, source.AlsoRead, source);
        Fill(PathOf(key, "bundle"), path => Bundle.Write(path, assets));
        Fill(listPath, path => File.WriteAllLines(path, source.AlsoRead));
        return BuiltSource.In(key, PathOf(key, "bundle")).From(source);
    }

    /// <summary>What has been made of several results, and stays the same as long as these and the maker's code do.</summary>
    public static BuiltSource Keep(Type maker, IEnumerable<string> madeOf, Func<IEnumerable<AssetFile>> make)
    {
        var key = HashOf([CodeOf(maker), .. madeOf]);
        if (Open(key) is { } known)
            return known;
        using var turn = WaitForTurn(PathOf(key, "lock"));
        if (Open(key) is { } madeMeanwhile)
            return madeMeanwhile;
        var path = PathOf(key, "bundle");
        Fill(path, temporary => Bundle.Write(temporary, make()));
        return BuiltSource.In(key, path);
    }

    /// <summary>A piece of a result that takes long, and is often the same when other pieces change.</summary>
    public static byte[] KeepPiece(Type maker, IEnumerable<string> madeOf, Func<byte[]> make) =>
        Keep(maker, madeOf.Prepend(maker.Name), () => [new("piece", maker.Name, "", make())]).Load()[0].Bytes.ToArray();

    /// <summary>Makes a file or folder under a temporary name and then gives it its own.</summary>
    public static void Fill(string path, Action<string> make)
    {
        var temporary = $"{path}.{Guid.NewGuid():N}";
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        try
        {
            make(temporary);
            // Windows lets a file be deleted that the running game has open, but not replaced.
            if (OperatingSystem.IsWindows() && File.Exists(path))
                File.Delete(path);
            if (!Directory.Exists(temporary))
                File.Move(temporary, path, overwrite: true);
            else if (!Directory.Exists(path))
                Directory.Move(temporary, path);
        }
        finally
        {
            if (Directory.Exists(temporary))
                Directory.Delete(temporary, recursive: true);
            File.Delete(temporary);
        }
    }

    /// <summary>Holds a lock that ends with the result, or with the process.</summary>
    public static FileStream WaitForTurn(string path)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        // Windows would refuse whoever comes while the file is being deleted, as if they had no right to it.
        var ending = OperatingSystem.IsWindows() ? FileOptions.None : FileOptions.DeleteOnClose;
        while (true)
        {
            try
            {
                return new(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None, 1, ending);
            }
            catch (IOException exception) when (exception.HResult is HeldOnWindows or HeldOnLinux or HeldOnMac)
            {
                Thread.Sleep(20);
            }
        }
    }

    /// <summary>Forgets, once a day, what no build has used for a month.</summary>
    public static void Prune()
    {
        var mark = Path.Combine(Folder, "pruned");
        if (File.GetLastWriteTimeUtc(mark) > DateTime.UtcNow - Day)
            return;
        File.WriteAllText(mark, "");
        foreach (var file in new DirectoryInfo(Path.Combine(Folder, "built")).EnumerateFiles("*", SearchOption.AllDirectories))
        {
            if (file.LastWriteTimeUtc < DateTime.UtcNow - 30 * Day)
                file.Delete();
        }
    }

    public static string HashOf(IEnumerable<string> parts) => HashOf(Encoding.UTF8.GetBytes(string.Join('\n', parts)));

    public static string HashOf(ReadOnlySpan<byte> bytes) => Convert.ToHexStringLower(SHA256.HashData(bytes)[..16]);

    /// <summary>Changes when the code in a folder of this program does, or what that code rests on.</summary>
    internal static string CodeIn(string folder) => CodeHashes.GetValueOrDefault(folder, "");

    internal static string FolderOf(Type builder) => builder.Namespace!.Split('.')[^1];

    private static string CodeOf(Type builder) => CodeIn(FolderOf(builder));

    private static string HashOf(Source source, IBuilder builder)
    {
        var settings = builder.Settings.Append("from").Append("atlas").Select(setting => source.Setting(setting));
        return HashOf([CodeOf(builder.GetType()), builder.GetType().Name, source.Name, source.Ending, .. settings,
            HashOf(source.Bytes.Span)]);
    }

    private static string HashOf(string first, IEnumerable<string> files, Source source) =>
        HashOf([first, .. files.Select(file => $"{file} {source.HashOf(file)}")]);

    private static BuiltSource? Find(string first, string listPath, Source source)
    {
        if (!File.Exists(listPath))
            return null;
        var alsoRead = File.ReadAllLines(listPath);
        var key = HashOf(first, alsoRead, source);
        if (Open(key) is not { } built)
            return null;
        MarkAsUsed(listPath);
        source.AlsoRead.UnionWith(alsoRead);
        return built.From(source);
    }

    private static BuiltSource? Open(string key)
    {
        var path = PathOf(key, "bundle");
        if (!File.Exists(path))
            return null;
        try
        {
            MarkAsUsed(path);
            return BuiltSource.In(key, path);
        }
        catch (InvalidDataException)
        {
            // The machine stopped while it was written; it is made again.
            return null;
        }
    }

    private static void MarkAsUsed(string path)
    {
        if (File.GetLastWriteTimeUtc(path) < DateTime.UtcNow - Day)
            File.SetLastWriteTimeUtc(path, DateTime.UtcNow);
    }

    private static string PathOf(string key, string ending) => Path.Combine(Folder, "built", key[..2], $"{key}.{ending}");
}
