namespace Pelmora.Presentation.Audio;

/// <summary>The sounds that are loaded, by their names. They come and go in bundles.</summary>
internal sealed class AudioLibrary(SoundManager manager)
{
    /// <summary>
    /// A season brings some sounds of its own. They are heard in the place of those before them, which come back afterwards.
    /// </summary>
    private readonly Dictionary<string, List<AudioItem>> _items = [];

    /// <summary>Also those that are still on their way.</summary>
    private readonly HashSet<string> _loadedBundles = [];

    private static AudioData? List => Managers.DataHub is { IsInitialized: true } hub ? hub.GetData<AudioData>() : null;

    public bool IsEmpty => _items.Count == 0;

    public AudioItem? Find(SoundId sound) => sound.IsNone ? null : _items.GetValueOrDefault(sound.Name)?[^1];

    /// <summary>False for a name that no bundle has. As long as there is no list of them, any name will do.</summary>
    public static bool Knows(SoundId sound) => List is not { } list || list.Has(sound);

    public void Clear()
    {
        _items.Clear();
        _loadedBundles.Clear();
    }

    public IEnumerator<Step> Load(string bundle)
    {
        if (_loadedBundles.Contains(bundle))
            yield break;
        Log.Message($"Loading Audio Asset Bundle: {bundle}");
        if (List?.Bundles.Find(one => one.Id == bundle) is not { } content)
        {
            Log.Warning($"Could not find audio asset bundle: {bundle}");
            yield break;
        }

        _loadedBundles.Add(bundle);
        yield return Step.AfterAll([
            .. content.Items.Select(name => LoadItem(name, name)),
            .. content.ItemInfo.Select(info => LoadItem(info.AssetName, info.Id)),
        ]);
        PrintToAuthors();

        FrameTask LoadItem(string asset, string name) =>
            manager.Run(Managers.AssetBundleHelperManager.LoadAssetAsyncFromMap<AudioItem>(asset, false, item =>
            {
                // The bundle may have been let go while this was on its way.
                if (item != null && !_loadedBundles.Contains(bundle))
                    Managers.AssetBundleHelperManager.UnloadAssetFromMap<AudioItem>(asset);
                else if (item != null)
                    Add(name, item.LoadedAs(name, bundle));
            }));
    }

    public void Unload(string bundle)
    {
        Log.Message($"Unloading Audio Asset Bundle: {bundle}");
        foreach (var (name, items) in _items.ToArray())
        {
            foreach (var item in items.FindAll(item => item.Bundle == bundle))
            {
                Managers.AssetBundleHelperManager.UnloadAssetFromMap<AudioItem>(item.Name);
                items.Remove(item);
            }

            if (items.Count == 0)
                _items.Remove(name);
        }

        _loadedBundles.Remove(bundle);
        PrintToAuthors();
    }

    public void Print() => Log.Warning(string.Join('\n', _items.Keys.Prepend("Loaded Audio Items")), isRoutine: true);

    private void Add(string name, AudioItem item)
    {
        if (_items.TryGetValue(name, out var items))
            items.Add(item);
        else
            _items[name] = [item];
    }

    /// <summary>
    /// The list is long and comes with every change of place, so in a log of plain play there would be little else.
    /// </summary>
    private void PrintToAuthors()
    {
        if (App.Current.Settings.AdminCode.Length > 0)
            Print();
    }
}
