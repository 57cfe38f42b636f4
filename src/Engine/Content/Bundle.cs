using System.Text.Json;
using Microsoft.Win32.SafeHandles;
using Pelmora.Engine.Running;

namespace Pelmora.Engine.Content;

/// <summary>Where one asset stands in a bundle.</summary>
public sealed record BundleEntry(string Kind, string Name, string Source, long Offset, int Length)
{
    /// <summary>One text for the thousands that share it.</summary>
    public string Kind { get; init; } = string.Intern(Kind);
}

/// <summary>
/// Many built assets in one file: a mark, the length of everything, the index as JSON, then the assets one after another.
/// </summary>
public sealed class Bundle : IDisposable
{
    private const int HeaderLength = 20;
    private static ReadOnlySpan<byte> Mark => "PELMORA1"u8;

    private readonly SafeFileHandle _file;
    private readonly long _start;

    private Bundle(string name, SafeFileHandle file, long start, IReadOnlyList<BundleEntry> entries) =>
        (Name, _file, _start, Entries) = (name, file, start, entries);

    public string Name { get; }
    public IReadOnlyList<BundleEntry> Entries { get; }

    /// <summary>Opens a bundle; throws <see cref="InvalidDataException"/> when it is cut off or no bundle.</summary>
    public static Bundle Open(string path, string name)
    {
        // A build or an update may put a newer one in its place meanwhile.
        var file = File.OpenHandle(path, share: FileShare.Read | FileShare.Delete);
        try
        {
            Span<byte> header = stackalloc byte[HeaderLength];
            if (RandomAccess.Read(file, header, 0) < HeaderLength || !header.StartsWith(Mark))
                throw new InvalidDataException($"{path} is no bundle.");
            var length = BitConverter.ToInt64(header[8..]);
            var indexLength = BitConverter.ToInt32(header[16..]);
            if (RandomAccess.GetLength(file) != length || indexLength < 0 || HeaderLength + indexLength > length)
                throw new InvalidDataException($"{path} is cut off.");

            var index = new byte[indexLength];
            RandomAccess.Read(file, index, HeaderLength);
            var entries = JsonSerializer.Deserialize<List<BundleEntry>>(index) ?? [];
            return new(name, file, HeaderLength + indexLength, entries);
        }
        catch (Exception exception)
        {
            file.Dispose();
            if (exception is JsonException)
                throw new InvalidDataException($"{path} has a damaged index.", exception);
            throw;
        }
    }

    public static void Write(string path, IEnumerable<AssetFile> assets)
    {
        var files = assets.ToList();
        var offset = 0L;
        var entries = new List<BundleEntry>(files.Count);
        foreach (var file in files)
        {
            entries.Add(new(file.Kind, file.Name, file.Source, offset, file.Bytes.Length));
            offset += file.Bytes.Length;
        }

        var index = JsonSerializer.SerializeToUtf8Bytes(entries);
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        using var output = File.Create(path);
        output.Write(Mark);
        output.Write(BitConverter.GetBytes(HeaderLength + index.Length + offset));
        output.Write(BitConverter.GetBytes(index.Length));
        output.Write(index);
        foreach (var file in files)
            output.Write(file.Bytes.Span);
    }

    /// <summary>May be called from any thread.</summary>
    public AssetFile Read(BundleEntry entry)
    {
        var bytes = GC.AllocateUninitializedArray<byte>(entry.Length);
        if (RandomAccess.Read(_file, bytes, _start + entry.Offset) != entry.Length)
            throw new InvalidDataException($"bundle {Name} ends inside '{entry.Name}'.");
        return new(entry.Kind, entry.Name, entry.Source, bytes) { ReadAgain = () => ReadAgain(entry) };
    }

    public void Dispose() => _file.Dispose();

    private ReadOnlyMemory<byte> ReadAgain(BundleEntry entry)
    {
        try
        {
            return Read(entry).Bytes;
        }
        catch (ObjectDisposedException)
        {
            // The game has ended while a worker was still unpacking something for it.
            return default;
        }
        catch (Exception exception) when (exception is IOException or InvalidDataException)
        {
            Log.Error($"{entry.Source}: {exception.Message}");
            return default;
        }
    }
}
