/*
 * Rebuilds the content when a source file changes and mounts the bundles that came out different.
 * The watcher only counts saves; Update, run in the input stage, compares that count with the one
 * it last acted on, starts the builder as a separate process and looks in later rounds whether it
 * has ended. At most one build runs at a time.
 */
using System.Diagnostics;
using Pelmora.Engine.Content;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Running;

namespace Pelmora.Desktop;

/// <summary>For authors: a content file that is saved while the game runs shows in the game a moment later.</summary>
public sealed class HotReload : IDisposable
{
    private readonly string _built;
    private readonly string _builder;
    private readonly FileSystemWatcher _watcher;
    /// <summary>
    /// Hash of each bundle by name, as of the last manifest read.
    /// </summary>
    private Dictionary<string, string> _hashes;
    private Process? _building;
    private int _savesSeen;
    /// <summary>
    /// Raised on the watcher's threads, hence Interlocked and Volatile; _savesSeen is touched by
    /// Update alone.
    /// </summary>
    private int _saves;

    private HotReload(string built, string sources, string builder)
    {
        (_built, _builder) = (built, builder);
        // Read before any build can start, so that the first one has something to be compared
        // with.
        _hashes = ReadHashes();
        _watcher = new(sources) { IncludeSubdirectories = true };
        _watcher.Changed += Notice;
        _watcher.Created += Notice;
        _watcher.Renamed += Notice;
        _watcher.Deleted += Notice;
        _watcher.EnableRaisingEvents = true;
        App.Current.During(Stage.Input, Update);
    }

    /// <summary>None when the game does not run among its sources.</summary>
    public static HotReload? Begin()
    {
        if (GameFolders.FindBuilt("content") is not { } built)
            return null;
        // The built folder lies two levels below the repository, as bin/content does.
        var repository = Path.GetFullPath("../..", built);
        var sources = Path.Combine(repository, "content");
        var builder = Path.Combine(repository, "src/ContentBuilder/bin/Debug/net10.0/Pelmora.ContentBuilder.dll");
        return Directory.Exists(sources) && File.Exists(builder) ? new(built, sources, builder) : null;
    }

    public void Dispose() => _watcher.Dispose();

    private void Notice(object sender, FileSystemEventArgs file) => Interlocked.Increment(ref _saves);

    private void Update()
    {
        // Asks without waiting, so the game keeps running during a build.
        if (_building is { HasExited: true })
        {
            var (before, now) = (_hashes, ReadHashes());
            _building.Dispose();
            (_building, _hashes) = (null, now);
            // A bundle that is new has no earlier hash and so counts as changed; one that has
            // vanished is passed over. If the manifest is unchanged, nothing is mounted and
            // nothing is shown again.
            var changed = now.Where(bundle => before.GetValueOrDefault(bundle.Key) != bundle.Value)
                .Select(bundle => bundle.Key).ToList();
            changed.ForEach(bundle => Assets.Current.Mount(Path.Combine(_built, bundle + ".bundle"), bundle));
            if (changed.Count > 0)
                Launch.ShowAgain();
        }

        // Editors save in several steps; whatever comes during a build is built by the next one.
        if (_building != null || _savesSeen == Volatile.Read(ref _saves))
            return;
        // Noted before the builder starts: if the count is 3 here and a save during the build
        // makes it 4, the two differ afterwards and another build follows.
        _savesSeen = Volatile.Read(ref _saves);
        _building = Process.Start("dotnet", [_builder, "build", "content", "bin/content"]);
    }

    private Dictionary<string, string> ReadHashes() =>
        BundleManifest.Read(Path.Combine(_built, BundleManifest.FileName)).Bundles.ToDictionary(
            bundle => bundle.Name, bundle => bundle.Hash);
}
