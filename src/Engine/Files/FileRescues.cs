using System.Collections.Concurrent;
using Pelmora.Engine.Running;

namespace Pelmora.Engine.Files;

/// <summary>
/// What has to be done before a file is written over that was there but could not be read: it may hold what a child has made. A
/// rescue throws <see cref="IOException"/> as long as it does not succeed, and so keeps the file from being written.
/// </summary>
internal sealed class FileRescues
{
    private readonly ConcurrentDictionary<string, Action> _rescues = new(StringComparer.Ordinal);

    public static FileRescues Current => App.Current.Get<FileRescues>();

    public bool Wants(string path) => _rescues.ContainsKey(Path.GetFullPath(path));
    public void Plan(string path, Action rescue) => _rescues[Path.GetFullPath(path)] = rescue;
    public void Forget(string path) => _rescues.TryRemove(Path.GetFullPath(path), out _);

    public void CarryOut(string path)
    {
        if (!_rescues.TryGetValue(Path.GetFullPath(path), out var rescue))
            return;
        rescue();
        Forget(path);
    }
}
