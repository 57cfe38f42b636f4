namespace Pelmora.Pets;

public delegate void LoadAccessoryCallback(AccessoryItem? accessory);
public delegate void ApplyAccessoryCallback(List<PetAccessory> pieces);

/// <summary>
/// Dresses pets. What they wear stays loaded until the scene that shows them calls <see cref="UnloadAccessories"/>.
/// </summary>
public sealed partial class PetBuilder
{
    private readonly Dictionary<string, AccessoryItem> _loadedAccessories = [];

    /// <summary>Calls back once, and at once when it is loaded already; with none when there is no such thing.</summary>
    public void LoadAccessory(string accessoryId, LoadAccessoryCallback? onLoaded)
    {
        if (_loadedAccessories.TryGetValue(accessoryId, out var loaded))
            onLoaded?.Invoke(loaded);
        else if (FindAccessories()?.Find(entry => entry.AccessoryId.Length > 0 && entry.AccessoryId == accessoryId) is { } entry)
            Run(Load(entry, onLoaded));
        else
            onLoaded?.Invoke(null);
    }

    public void PreLoadAccessories(Action? onComplete) => Run(PreLoadAccessoriesCoroutine(onComplete));

    /// <summary>Loads all that there is to wear.</summary>
    public IEnumerator<Step> PreLoadAccessoriesCoroutine(Action? onComplete)
    {
        if (FindAccessories() is not { } accessories)
            yield break;
        yield return Step.AfterAll([.. accessories
            .Where(entry => entry.AccessoryId.Length > 0 && !_loadedAccessories.ContainsKey(entry.Id))
            .Select(entry => Run(Load(entry, null)))]);
        onComplete?.Invoke();
    }

    public void UnloadAccessories()
    {
        foreach (var accessory in _loadedAccessories.Values)
            Managers.AssetBundleHelperManager.UnloadAssetFromMap<Template>(accessory.AccessoryPrefab.Name);
        _loadedAccessories.Clear();
    }

    public void ApplyAccessory(PetBase body, string accessoryId, ApplyAccessoryCallback? onApplied = null) =>
        LoadAccessory(accessoryId, accessory => ApplyAccessory(body, accessory, onApplied));

    /// <summary>Without an accessory or a body nothing happens, and nobody is called back.</summary>
    public void ApplyAccessory(PetBase? body, AccessoryItem? accessory, ApplyAccessoryCallback? onApplied = null)
    {
        if (!body.Exists() || accessory == null)
            return;
        var whole = accessory.AccessoryPrefab.Spawn(body.MeshParent ?? body.Node);
        var pieces = whole.FindAll<PetAccessory>(evenInactive: true);
        foreach (var piece in pieces)
            (piece.AccessoryId, piece.AccessoryType) = (accessory.Id, accessory.Type);
        HandleAccessoryInterferences(pieces, body);
        pieces.ForEach(body.AddAccessory);
        // A thing of one piece may have that piece on its root.
        if (whole.Find<PetAccessory>() is not { } single || !body.IsWearing(single))
            whole.Destroy();
        onApplied?.Invoke(pieces);
    }

    /// <summary>Takes off what cannot be worn with the new pieces; it is enough when one of two minds the other.</summary>
    public static void HandleAccessoryInterferences(IReadOnlyList<PetAccessory> newPieces, PetBase body)
    {
        var wardrobe = Managers.LocationManager.GetCurrentLocation<IWardrobe>();
        var worn = new List<PetAccessory>();
        body.GetAccessories(worn);
        foreach (var old in worn)
        {
            var isInTheWay = newPieces.Any(piece => old.InterferesWithAccessories.Contains(piece.AccessoryType)
                || piece.InterferesWithAccessories.Contains(old.AccessoryType));
            if (!isInTheWay || !old.Exists() || old.Node.IsDestroyed)
                continue;
            if (wardrobe != null)
                wardrobe.RemoveAccessory(old.AccessoryId, playEffect: false);
            else
                body.RemoveAccessory(old.AccessoryId);
        }
    }

    public static void RemoveAccessory(PetBase body, string accessoryId) => body.RemoveAccessory(accessoryId);

    public static void RemoveAccessoriesForNewType(PetBase body, AccessoryType type)
    {
        var displaced = new List<AccessoryType>();
        GetAccessoryTypesToRemoveForNewType(type, displaced);
        displaced.ForEach(body.RemoveAccessoriesOfType);
    }

    /// <summary>Fills the list with what comes off when something of a type is put on.</summary>
    public static void GetAccessoryTypesToRemoveForNewType(AccessoryType type, List<AccessoryType> displaced)
    {
        displaced.Clear();
        displaced.AddRange(type switch
        {
            AccessoryType.COSTUME => [AccessoryType.COSTUME, AccessoryType.HEAD, AccessoryType.CHEST, AccessoryType.FEET],
            AccessoryType.HEAD => [AccessoryType.HEAD, AccessoryType.COSTUME],
            _ => [type],
        });
    }

    /// <summary>The pet wears from now on what its body wears.</summary>
    public void SaveAccessoryDefintion(PetBase? body)
    {
        if (!body.Exists() || body.PetDef is not { } pet)
            return;
        pet.Accessories.Clear();
        body.GetAccessoryIds(pet.Accessories);
        SaveUserPets();
    }

    private static List<AccessoryData>? FindAccessories()
    {
        var accessories = Managers.DataHub.GetData<AccessoriesData>()?.Accessories;
        if (accessories == null)
            Log.Error("AccessoriesData is not found.");
        return accessories;
    }

    private IEnumerator<Step> Load(AccessoryData entry, LoadAccessoryCallback? onLoaded)
    {
        var assets = Managers.AssetBundleHelperManager;
        Template? template = null;
        yield return Step.Through(assets.LoadAssetAsyncFromMap<Template>(entry.AccessoryId, false, found => template = found));
        if (template == null)
            Log.Warning($"Could not find Prefab for Accessory: {entry.AccessoryId}");
        else if (_loadedAccessories.ContainsKey(entry.Id))
            assets.UnloadAssetFromMap<Template>(template.Name);
        else
            _loadedAccessories[entry.Id] = new(entry.Id, entry.Type, template);
        onLoaded?.Invoke(template == null ? null : _loadedAccessories[entry.Id]);
    }
}
