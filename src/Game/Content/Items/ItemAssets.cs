namespace Pelmora.Content.Items;

/// <summary>What one item has loaded, and has to give back.</summary>
internal sealed class ItemAssets(Inventory inventory, BaseData data)
{
    private readonly List<FrameTask> _loads = [];
    private readonly List<Action> _givingBack = [];
    private int _needed;
    private bool _isGivenBack;

    /// <summary>Everything without which there is no item has come.</summary>
    public bool IsComplete => _needed == 0;
    public Step All => Step.AfterAll([.. _loads]);

    /// <param name="kind">what the log calls it when there is none</param>
    public void Load<T>(string kind, string name, Action<T> arrived) where T : class, IAsset<T> =>
        Load(name, arrived,
            () => Log.Warning($"Could not find {kind}: '{name}', for Inventory data: '{data.GetType().Name}, id = {data.Id}'."));

    /// <summary>Without this asset there is no item.</summary>
    public void Need<T>(string name, Action<T> arrived, Action? missing = null) where T : class, IAsset<T>
    {
        _needed++;
        Load<T>(name, asset =>
        {
            _needed--;
            arrived(asset);
        }, missing);
    }

    /// <summary>An empty name stands for no asset.</summary>
    public void Load<T>(string name, Action<T> arrived, Action? missing) where T : class, IAsset<T>
    {
        if (name.Length == 0)
            return;
        _loads.Add(inventory.Run(Managers.AssetBundleHelperManager.LoadAssetAsyncFromMap<T>(name, false, asset =>
        {
            if (asset == null)
            {
                missing?.Invoke();
                return;
            }

            _givingBack.Add(() => Managers.AssetBundleHelperManager.UnloadAssetFromMap<T>(name));
            arrived(asset);
            if (_isGivenBack)
                GiveBack();
        })));
    }

    public void GiveBack()
    {
        _isGivenBack = true;
        _givingBack.ForEach(giveBack => giveBack());
        _givingBack.Clear();
    }
}
