namespace Pelmora.Content;

/// <summary>
/// Holds the content items that the screens work with. A screen loads the kinds that it needs when it begins, and unloads them
/// when it ends. Nobody counts the screens, so the first that unloads a kind takes it from all.
/// </summary>
public sealed partial class Inventory : ManagerBase
{
    private readonly OrderedDictionary<InventoryKey, (BaseInventoryData Item, ItemAssets? Assets)> _inventory = [];
    private readonly ItemLoaders _loaders;

    public Inventory() => _loaders = new(this);

    public IEnumerator<Step> LoadType(InvType type) => LoadType(type, []);

    /// <summary>Ends when the items of the kind are there, with all their assets.</summary>
    /// <param name="onlyLoadIds">Moulds and what is mixed into them can be loaded one by one; none means all.</param>
    public IEnumerator<Step> LoadType(InvType type, HashSet<string> onlyLoadIds) => _loaders.Load(type, onlyLoadIds);

    public void UnloadType(InvType type)
    {
        foreach (var key in GetInventoryKeyList(type))
            _inventory[key].Assets?.GiveBack();
        RemoveItemType(type);
    }

    /// <summary>Only forgets the items; <see cref="UnloadType"/> gives their assets back too.</summary>
    public void RemoveItemType(InvType type) => GetInventoryKeyList(type).ForEach(key => _inventory.Remove(key));

    /// <summary>None when the kind is not loaded or has no such item.</summary>
    public BaseInventoryData? GetItem(InvType type, string id) => _inventory.GetValueOrDefault(new(type, id)).Item;
    public T? GetItem<T>(InvType type, string id) where T : BaseInventoryData => GetItem(type, id) as T;

    /// <summary>All items of a kind, in their order. For lists that open, and not for every frame.</summary>
    public T[] GetItemList<T>(InvType type) where T : BaseInventoryData =>
        [.. _inventory.Where(pair => pair.Key.InvType == type).Select(pair => pair.Value.Item).OfType<T>()];

    /// <summary>Those that the child has.</summary>
    public T[] GetUnlockedItemList<T>(InvType type) where T : BaseInventoryData =>
        Array.FindAll(GetItemList<T>(type), item => Managers.UnlocksManager.IsUnlocked(type, item.Id));

    public List<InventoryKey> GetInventoryKeyList(InvType type) => [.. _inventory.Keys.Where(key => key.InvType == type)];

    public void AddItem(InvType type, BaseInventoryData item) => Add(type, item, null);

    /// <summary>The part of the game that an item belongs to.</summary>
    public static GameSection GetSectionOfItem(InvType type) => type switch
    {
        InvType.Tool or InvType.Stamp or InvType.Sticker or InvType.Pattern or InvType.Brush or InvType.Page or InvType.Book
            or InvType.Color or InvType.LineArt or InvType.Effect or InvType.GlowArt or InvType.PixelArt => GameSection.COLORING,
        InvType.PetPart or InvType.AccessoryUI or InvType.PetTreat or InvType.PetTreatFlavor or InvType.PetActivity
            or InvType.Instrument or InvType.Egg => GameSection.PETS,
        InvType.MoldModifier or InvType.Mold or InvType.CraftingUI => GameSection.LAB,
        InvType.ShapeObject => GameSection.LEARNING,
        _ => GameSection.NONE,
    };

    /// <summary>The picture that shows an item as a gift; empty when there is none.</summary>
    public string GetThumbnailNameForInventory(InvType type, string id) => type switch
    {
        InvType.Stamp => GetStampThumbName(id),
        InvType.Sticker => GetStickerThumbName(id),
        InvType.LineArt => GetLineArtThumbName(id),
        InvType.AccessoryUI => GetAccessoryThumbName(id),
        InvType.Instrument => GetInstrumentThumbName(id),
        InvType.MoldModifier => GetMoldModifierThumbName(id),
        InvType.Mold => GetMoldThumbName(id),
        InvType.Egg => "EggIcon",
        _ => "",
    };

    public static string GetStampThumbName(string id) => Find(Managers.DataHub.GetData<StampsData>()?.Stamps, id)?.Asset ?? "";
    public static string GetStickerThumbName(string id) => Find(Managers.AssetManager.StickersData?.Stickers, id)?.Asset ?? "";
    public static string GetLineArtThumbName(string id) =>
        Find(Managers.DataHub.GetData<LineArtData>()?.LineArt, id)?.Asset ?? "";
    public static string GetAccessoryThumbName(string id) =>
        Find(Managers.AssetManager.AccessoriesData?.Accessories, id)?.Icon ?? "";
    public static string GetMoldModifierThumbName(string id) =>
        Find(Managers.AssetManager.MoldsData?.MoldModifiers, id)?.Icon ?? "";
    public static string GetMoldThumbName(string id) => Find(Managers.AssetManager.MoldsData?.Molds, id)?.Icon ?? "";

    public static string GetInstrumentThumbName(string id) =>
        Find(Managers.DataHub.GetData<InstrumentsData>()?.Instruments, id) is { } instrument
            ? instrument.InstrumentId + "_Sprite"
            : "";

    // For a single item beside the inventory. It is handed over when all its assets have come, and the caller gives them back.
    public IEnumerator<Step> CreateBrushFromDataAsync(BrushData data, Action<BrushItem>? finished) =>
        Create(data, ItemLoaders.MakeBrush, finished);
    public IEnumerator<Step> CreateEffectFromDataAsync(EffectData data, Action<EffectItem>? finished) =>
        Create(data, ItemLoaders.MakeEffect, finished);
    public IEnumerator<Step> CreatePetTreatItem(PetTreatData data, Action<PetTreatItem>? finished) =>
        Create(data, ItemLoaders.MakeTreat, finished);

    public IEnumerator<Step> CreatePetTreatFlavorItem(PetTreatFlavorData data, Action<PetTreatFlavorItem>? finished) =>
        Create(data, ItemLoaders.MakeFlavor, finished);

    // For a single asset, as for the picture of a gift. What is missing is logged, and an empty name is no asset.
    public FrameTask LoadPrefabForData(string assetName, BaseData data, Action<Template>? onSuccess) =>
        LoadForData("Prefab", assetName, data, onSuccess);

    public FrameTask LoadSpriteForData(string assetName, BaseData data, Action<Picture>? onSuccess) =>
        LoadForData("Sprite Texture", assetName, data, onSuccess);

    public FrameTask LoadTextureForData(string assetName, BaseData data, Action<Texture>? onSuccess) =>
        LoadForData("Texture", assetName, data, onSuccess);

    public FrameTask LoadAudioForData(string assetName, BaseData data, Action<AudioItem>? onSuccess) =>
        LoadForData("Auddio Item", assetName, data, onSuccess);

    internal void Add(InvType type, BaseInventoryData item, ItemAssets? assets)
    {
        var key = new InventoryKey(type, item.Id);
        _inventory.GetValueOrDefault(key).Assets?.GiveBack();
        _inventory[key] = (item, assets);
    }

    private static T? Find<T>(List<T>? entries, string id) where T : BaseData => entries?.Find(entry => entry.Id == id);

    private FrameTask LoadForData<T>(string kind, string assetName, BaseData data, Action<T>? onSuccess)
        where T : class, IAsset<T> =>
        Run(Create(data, (_, assets) =>
        {
            assets.Load(kind, assetName, onSuccess ?? (_ => { }));
            return data;
        }, null));

    private IEnumerator<Step> Create<TData, TItem>(TData data, Func<TData, ItemAssets, TItem> make, Action<TItem>? finished)
        where TData : BaseData
    {
        var assets = new ItemAssets(this, data);
        var item = make(data, assets);
        yield return assets.All;
        finished?.Invoke(item);
    }
}
