using System.Collections.Concurrent;
using Pelmora.Engine.Running;

namespace Pelmora.Engine.Files;

/// <summary>What the disk has not taken yet, by its path. Whoever reads such a file gets what is held here.</summary>
internal sealed class HeldFiles
{
    private readonly ConcurrentDictionary<string, Held> _held = new(StringComparer.Ordinal);

    public static HeldFiles Current => App.Current.Get<HeldFiles>();

    public int Count => _held.Count;
    public IEnumerable<string> Paths => _held.Keys;

    public Held? Find(string path) => _held.GetValueOrDefault(Path.GetFullPath(path));
    public void Hold(string path, byte[] bytes) => _held[Path.GetFullPath(path)] = new(bytes, App.Current.Clock.UtcNow);
    public void Forget(string path) => _held.TryRemove(Path.GetFullPath(path), out _);

    public sealed record Held(byte[] Bytes, DateTime Written);
}
