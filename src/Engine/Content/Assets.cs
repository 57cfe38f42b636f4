using System.Diagnostics;
using System.Reflection;
using System.Runtime;
using Pelmora.Engine.Audio;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Content;

/// <summary>Finds content by kind and name, wherever it is packed.</summary>
public sealed class Assets : IDisposable
{
    private static readonly MethodInfo FindMethod =
        typeof(Assets).GetMethod(nameof(FindAs), BindingFlags.Instance | BindingFlags.NonPublic)!;

    private readonly Dictionary<(string Kind, string Name), (Bundle? Bundle, BundleEntry? Entry, AssetFile? Loose)> _places = [];
    private readonly Dictionary<(Type Type, string Name), WeakReference<object>> _read = [];
    private readonly HashSet<object> _held = new(ReferenceEqualityComparer.Instance);
    private readonly Dictionary<(Type Type, string Name), Task<object>> _coming = [];
    private readonly List<object?> _readAhead = [];
    private readonly Dictionary<Type, Func<string, object?>> _findByType = [];
    private readonly List<Bundle> _bundles = [];

    public Assets()
    {
        var folder = App.Current.Settings.ContentFolder;
        if (folder.Length > 0 && Directory.Exists(folder))
            MountFolder(folder);
    }

    /// <summary>An asset, by kind and name, has become another while the game runs, because its author saved it.</summary>
    public Listeners<Action<string, string>> Replaced { get; } = new();

    public static Assets Current => App.Current.Get<Assets>();

    public IReadOnlyList<Bundle> Bundles => _bundles;

    /// <summary>Opens all bundles of a folder. A damaged one is logged and left out.</summary>
    public void MountFolder(string folder)
    {
        foreach (var path in Directory.EnumerateFiles(folder, "*.bundle", SearchOption.AllDirectories)
            .Order(StringComparer.Ordinal))
            Mount(path, Path.GetRelativePath(folder, path)[..^".bundle".Length].Replace('\\', '/'));
    }

    /// <summary>Opens one bundle; it takes the place of an open one with the same name.</summary>
    public bool Mount(string path, string name)
    {
        Bundle bundle;
        try
        {
            bundle = Bundle.Open(path, name);
        }
        catch (Exception exception) when (exception is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Log.Error($"{exception.Message} Its content is missing.");
            return false;
        }

        Unmount(name);
        _bundles.Add(bundle);
        foreach (var entry in bundle.Entries)
        {
            _places[(entry.Kind, entry.Name)] = (bundle, entry, null);
            Forget(entry.Name);
            Replaced.Tell(entry.Kind, entry.Name);
        }

        return true;
    }

    public void Unmount(string name)
    {
        if (_bundles.Find(bundle => bundle.Name == name) is not { } bundle)
            return;
        foreach (var entry in bundle.Entries)
        {
            if (_places.TryGetValue((entry.Kind, entry.Name), out var place) && place.Bundle == bundle)
                _places.Remove((entry.Kind, entry.Name));
            Forget(entry.Name);
        }

        // Its file is closed when nothing lives any more that may be read from it again.
        _bundles.Remove(bundle);
    }

    /// <summary>Adds or replaces a single asset, as when an author saves a file or a test brings its own.</summary>
    public void Put(AssetFile file)
    {
        // The bundle that it may come from need not stay open.
        _places[(file.Kind, file.Name)] = (null, null, file with { ReadAgain = null });
        Forget(file.Name);
        Replaced.Tell(file.Kind, file.Name);
    }

    public bool Has<T>(string name) where T : class, IAsset<T> => _places.ContainsKey((T.Kind, name));

    /// <summary>The bytes of its built file; 0 when there is none.</summary>
    public int LengthOf<T>(string name) where T : class, IAsset<T> =>
        _places.TryGetValue((T.Kind, name), out var place) ? place.Entry?.Length ?? place.Loose!.Bytes.Length : 0;

    public IEnumerable<string> NamesOf<T>() where T : class, IAsset<T> => NamesOf(T.Kind);

    /// <summary>The asset, or none; a damaged file is logged.</summary>
    public T? Find<T>(string name) where T : class, IAsset<T>
    {
        if (_read.TryGetValue((typeof(T), name), out var reference) && reference.TryGetTarget(out var known))
        {
            _held.Add(known);
            return (T)known;
        }

        if (!_places.TryGetValue((T.Kind, name), out var place))
            return null;

        try
        {
            var asset = _coming.Remove((typeof(T), name), out var coming)
                ? (T)coming.GetAwaiter().GetResult()
                : T.Read(place.Loose ?? place.Bundle!.Read(place.Entry!));
            _read[(typeof(T), name)] = new(asset);
            _held.Add(asset);
            return asset;
        }
        catch (Exception exception) when (exception is InvalidDataException or IOException or FormatException
            or ArgumentException or ArithmeticException or System.Xml.XmlException)
        {
            Log.Error($"{SourceOf(T.Kind, name)}: {exception.Message}");
            return null;
        }
    }

    /// <summary>The asset, or its kind's placeholder and a line in the log.</summary>
    public T? FindOrPlaceholder<T>(string name, string wantedBy) where T : class, IAsset<T>
    {
        if (Find<T>(name) is { } asset)
            return asset;
        Log.Error($"{wantedBy}: no {T.Kind} '{name}', showing {(T.Placeholder == null ? "nothing" : "the placeholder")}");
        return T.Placeholder;
    }

    /// <summary>The same for a type that is only known while running.</summary>
    public object? Find(Type type, string name)
    {
        if (!_findByType.TryGetValue(type, out var find))
        {
            find = FindMethod.MakeGenericMethod(type).CreateDelegate<Func<string, object?>>(this);
            _findByType[type] = find;
        }

        return find(name);
    }

    public static bool IsAsset(Type type) =>
        type.GetInterfaces().Any(one => one.IsGenericType && one.GetGenericTypeDefinition() == typeof(IAsset<>)
            && one.GenericTypeArguments[0] == type);

    /// <summary>Reads beforehand what a scene names, a little in each step, so that the scene comes up at once.</summary>
    /// <param name="isForWindow">also unpacks pictures and sounds, which are only needed where there is something to see and
    /// hear</param>
    public IEnumerator<Step> Prepare(string scene, bool isForWindow)
    {
        const int AssetsInAStep = 4;
        if (Find<SceneContent>(scene) is not { } content)
            yield break;
        foreach (var _ in ReadAllOf(content, isForWindow).Chunk(AssetsInAStep))
            yield return Step.NextFrame;
    }

    /// <summary>
    /// The same while another scene is still shown. The scenes that this one names are read, too, since they follow it. No
    /// picture is unpacked yet, so it takes little room. What is read outlasts <see cref="UnloadUnused"/> until everything has
    /// loaded.
    /// </summary>
    public IEnumerator<Step> ReadAhead(string scene)
    {
        var timeInAStep = TimeSpan.FromMilliseconds(4);
        if (!Renderer.Current.HasWindow || Find<SceneContent>(scene) is not { } content)
            yield break;
        var start = Stopwatch.GetTimestamp();
        var scenes = new Queue<SceneContent>([content]);
        while (scenes.TryDequeue(out var next))
        {
            _readAhead.Add(next);
            foreach (var asset in ReadAllOf(next, isForWindow: false))
            {
                _readAhead.Add(asset);
                (asset as Mesh)?.PrepareLighter();
                if (asset is SceneContent following)
                    scenes.Enqueue(following);
                if (Stopwatch.GetElapsedTime(start) < timeInAStep)
                    continue;
                yield return Step.NextFrame;
                start = Stopwatch.GetTimestamp();
            }
        }
    }

    /// <summary>
    /// Begins to unpack the pictures that were read ahead, now that those of the scene before are on their way out.
    /// </summary>
    public void UnpackAhead()
    {
        var unpacked = new HashSet<Texture>();
        _readAhead.ForEach(asset => Unpack(asset, unpacked));
    }

    /// <summary>Lets go of everything that nothing in the game uses any more.</summary>
    /// <param name="isSeen">the game stays in view, so the collector works beside it; the heap is not made smaller then</param>
    public void UnloadUnused(bool isSeen = false)
    {
        var renderer = Renderer.Current;
        _held.Clear();
        renderer.Room.TakeOff(renderer.WindowsDrawn, downToBytes: 0);
        if (isSeen && renderer.HasWindow)
        {
            // What it finds leaves the card while the next frames are drawn.
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
            return;
        }

        renderer.Device?.Painter.ForgetOldPrograms();
        ShrinkHeap();
        foreach (var key in _read.Where(pair => !pair.Value.TryGetTarget(out _)).Select(pair => pair.Key).ToArray())
            _read.Remove(key);
    }

    public void Dispose() => _bundles.ForEach(bundle => bundle.Dispose());

    /// <summary>
    /// Reads what a scene and its templates name, each when it is asked for. Where somebody looks on, it gives nothing as long as
    /// the next one is still being unpacked, so that no picture waits for it.
    /// </summary>
    internal IEnumerable<object?> ReadAllOf(SceneContent scene, bool isForWindow)
    {
        var (known, unpacked) = (new HashSet<(Type, string)>(), new HashSet<Texture>());
        var files = new Queue<ContentTree>([scene.Tree]);
        while (files.TryDequeue(out var file))
        {
            var named = file.NamedAssets().Where(known.Add).ToList();
            foreach (var (_, name) in named.Where(asset => asset.Item1 == typeof(Mesh)))
                PrepareMesh(name);
            foreach (var (type, name) in named)
            {
                while (isForWindow && !SceneTree.Current.LoadsInAHurry
                    && _coming.GetValueOrDefault((type, name)) is { IsCompleted: false })
                    yield return null;
                var asset = Find(type, name);
                if (asset is Template template)
                    files.Enqueue(template.Tree);
                else if (isForWindow && asset is Sound sound)
                    sound.Prepare();
                else if (isForWindow && Renderer.Current.Room.TakesAll)
                    Unpack(asset, unpacked);
                yield return asset;
            }
        }
    }

    /// <summary>Unpacks it beside the game, for whoever finds it next. Meshes are most of the work of reading a scene.</summary>
    internal void PrepareMesh(string name)
    {
        var key = (typeof(Mesh), name);
        var isRead = _read.TryGetValue(key, out var reference) && reference.TryGetTarget(out _);
        if (isRead || _coming.ContainsKey(key) || !_places.TryGetValue((Mesh.Kind, name), out var place))
            return;
        var isDrawn = Renderer.Current.HasWindow && !Mesh.HasStandIn(name);
        _coming[key] = Task.Run<object>(() =>
        {
            var file = place.Loose ?? place.Bundle!.Read(place.Entry!);
            return isDrawn ? Mesh.Read(file) : Mesh.ReadOutline(file);
        });
    }

    /// <summary>To be called when the scene has loaded, since it then holds by itself what it needs.</summary>
    internal void ForgetReadAhead()
    {
        _readAhead.Clear();
        _coming.Clear();
    }

    internal IEnumerable<string> NamesOf(string kind) =>
        _places.Keys.Where(place => place.Kind == kind).Select(place => place.Name).Order(StringComparer.Ordinal);

    /// <summary>Gives all memory back that is not used. It takes long enough to be seen.</summary>
    internal static void ShrinkHeap()
    {
        var renderer = Renderer.Current;
        renderer.Device?.ReleaseCompiler();
        // Where nobody looks on, as in a test, the collector decides whether it is time: to search the whole heap takes long.
        var shrinks = renderer.HasWindow;
        CollectWithSound(shrinks ? GCCollectionMode.Aggressive : GCCollectionMode.Optimized, shrinks);
        // Pictures and meshes that were found have their copies on the card deleted by their finalizers.
        GC.WaitForPendingFinalizers();
        renderer.Device?.DeleteUnused();
        SystemMemory.GiveBackUnused();
        // The first background collection after a compacting one is slow. It had better come now than while the child plays.
        if (shrinks)
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
    }

    internal string SourceOf(string kind, string name) =>
        _places[(kind, name)] is { Entry: { } entry } ? entry.Source : _places[(kind, name)].Loose!.Source;

    /// <summary>Where everything comes from that is of none of these kinds.</summary>
    internal IEnumerable<(string Kind, string Source)> Others(ICollection<string> kinds) => _places
        .Where(place => !kinds.Contains(place.Key.Kind))
        .Select(place => (place.Key.Kind, place.Value.Entry?.Source ?? place.Value.Loose!.Source));

    internal static Texture? TextureOf(object? asset) => asset as Texture ?? (asset as Picture)?.Texture;

    internal static void Unpack(object? asset, HashSet<Texture> unpacked)
    {
        // A scene with more pictures than these shows them one after the other.
        const long MostPixels = 3_000_000;
        if (TextureOf(asset) is { } picture && unpacked.Add(picture)
            && unpacked.Sum(one => (long)one.Width * one.Height) <= MostPixels)
            picture.Prepare();
    }

    /// <summary>Collecting stops all threads, so sound is mixed ahead meanwhile.</summary>
    private static void CollectWithSound(GCCollectionMode mode, bool compacting)
    {
        var sound = App.Current.Get<SoundDevice>();
        (var wasAhead, sound.MixesAhead) = (sound.MixesAhead, true);
        if (compacting)
            GCSettings.LargeObjectHeapCompactionMode = GCLargeObjectHeapCompactionMode.CompactOnce;
        GC.Collect(GC.MaxGeneration, mode, blocking: true, compacting);
        sound.MixesAhead = wasAhead;
    }

    private object? FindAs<T>(string name) where T : class, IAsset<T> => Find<T>(name);

    private void Forget(string name)
    {
        _coming.Remove((typeof(Mesh), name));
        foreach (var key in _read.Keys.Where(key => key.Name == name).ToArray())
            _read.Remove(key);
    }
}
