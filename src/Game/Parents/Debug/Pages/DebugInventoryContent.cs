/*
 * Builds a column of tabs and lists the items of the chosen one, a row at a time over many frames.
 * SelectTab leads to FillTabContent, which stops the listing under way, removes the old rows,
 * gives back what was loaded for them and runs the steps that Listing picks for the tab. Most
 * kinds share List, while colouring pages go through ListPages, as their thumbnails come one by
 * one. Whatever a listing loads is noted in _loadedType or _thumbnails, so that GiveBackItems can
 * unload it at the next change of tab or when the page is destroyed.
 */
namespace Pelmora.Parents.Debug.Pages;

/// <summary>A kind of items that can be listed.</summary>
public sealed class InvTabInfo
{
    public string Label { get; set; } = "";
    public string Id { get; set; } = "";
}

/// <summary>Lists all items of a kind with how the child came by them, and gives or takes them.</summary>
public sealed class DebugInventoryContent : DebugContent_Controller
{
    private const float RowHeight = 120;
    private const float TabStep = 100;
    private static readonly Color StampColor = new(0.5f, 0.5f, 0.5f);

    /// <summary>
    /// Keyed by the id of the tab, which must be unique: Add throws on a second one.
    /// </summary>
    private readonly Dictionary<string, DebugInvTypeTab> _tabs = [];
    private readonly List<DebugInventoryItemModule> _items = [];
    /// <summary>
    /// One entry for each thumbnail that was really loaded, so each load is matched by one unload.
    /// </summary>
    private readonly List<string> _thumbnails = [];
    private string _selectedTab = "";
    /// <summary>
    /// The kind this page has loaded itself; null when there is nothing to give back.
    /// </summary>
    private InvType? _loadedType;
    private FrameTask? _listing;

    public required Template InvTabPrefab { get; set; }
    public required Node TabContainer { get; set; }

    /// <summary>Holds the rows, and is as high as they are.</summary>
    public required Node ScrollContainer { get; set; }

    /// <summary>The ids are those in <see cref="Listing"/>.</summary>
    public IReadOnlyList<InvTabInfo> Tabs { get; set; } = [];

    public void SelectTab(string id)
    {
        // An unknown id leaves the chosen tab and its list as they are.
        if (!_tabs.TryGetValue(id, out var tab))
            return;
        // The old tab goes off before the new one goes on. In the other order, choosing the same
        // tab again would leave it dark.
        _tabs.GetValueOrDefault(_selectedTab)?.ToggleActive(false);
        tab.ToggleActive(true);
        _selectedTab = id;
        FillTabContent();
    }

    public void ToggleDefaultUnlock(InvType type, string id, bool isUnlocked)
    {
        if (isUnlocked)
            Managers.UnlocksManager.UnlockItem(id, type, UnlockType.Debug, save: true);
        else
            Managers.UnlocksManager.LockItem(id, type, save: true);
    }

    public void HandleUnlockAllItems()
    {
        Managers.UnlocksManager.UnlockAllItems();
        Managers.SaveManager.StartSavePlayerRecordCoroutine(SaveRecordType.Rewards, force: true);
        Managers.RewardManager.ResetRewardQueue();
    }

    protected override void Initialize() => LoadButtons();

    protected override void OnDestroyed() => GiveBackItems();

    private void LoadButtons()
    {
        foreach (var (index, info) in Tabs.Index())
        {
            var tab = InvTabPrefab.Spawn<DebugInvTypeTab>(TabContainer);
            // Tabs are stacked downwards: the third one, index 2, stands at -200.
            tab.Node.UseBox().Place = new(0, -TabStep * index);
            tab.SetUp(info.Id, info.Label, this);
            _tabs.Add(info.Id, tab);
        }

        if (Tabs.Count > 0)
            SelectTab(Tabs[0].Id);
    }

    private void FillTabContent()
    {
        // One that is still under way would mix its rows with the new ones.
        _listing?.Stop();
        ClearOldItems();
        if (Listing(_selectedTab) is { } listing)
            _listing = Run(listing);
    }

    private void ClearOldItems()
    {
        // The rows go before their pictures are unloaded, so that none is left showing a picture
        // that is gone.
        _items.ForEach(DestroyModule);
        _items.Clear();
        SetHeight(ScrollContainer, 0);
        GiveBackItems();
    }

    private void GiveBackItems()
    {
        if (_loadedType is { } type)
            Managers.Inventory.UnloadType(type);
        // Both records are emptied after use, so a second call, such as the one from OnDestroyed,
        // unloads nothing twice.
        _loadedType = null;
        foreach (var thumbnail in _thumbnails)
            Managers.AssetBundleHelperManager.UnloadAssetFromMap<Texture>(thumbnail);
        _thumbnails.Clear();
    }

    /// <summary>
    /// The ids must match those in Tabs; any other gives null and the list stays empty. The chosen
    /// method does nothing until its steps are run, so it loads only after the old items were given
    /// back.
    /// </summary>
    private IEnumerator<Step>? Listing(string tab) => tab switch
    {
        "AccessoryUI" => List<AccessoryUIItem>(InvType.AccessoryUI, item => ($"{item.Type} - {item.Id}", item.Icon)),
        "Instrument" => List<InstrumentItem>(InvType.Instrument, item => (item.InstrumentPrefab?.Name ?? "", item.Icon)),
        "Mold" => List<MoldItem>(InvType.Mold, item => (item.Name, item.Icon)),
        "MoldModifier" => List<MoldModifierItem>(InvType.MoldModifier, item => (item.Name, item.Icon)),
        "Stamp" => List<StampItem>(InvType.Stamp, item => (item.Name, item.Stamp), StampColor),
        "Sticker" => List<StickerItem>(InvType.Sticker, item => (item.Name, item.Thumb)),
        "LineArt" => List<StickerItem>(InvType.LineArt, item => ($"{item.Group} - {item.Name}", item.Sticker)),
        "Pattern" => List<PatternItem>(InvType.Pattern, item => (item.Name, item.Thumbnail)),
        "Pages" => ListPages(),
        _ => null,
    };

    private IEnumerator<Step> List<T>(InvType type, Func<T, (string Name, Picture? Icon)> describe, Color? tint = null)
        where T : BaseInventoryData
    {
        // What the screen below has loaded is not this page's to unload. It may be only a few of the kind.
        if (Managers.Inventory.GetInventoryKeyList(type).Count == 0)
            _loadedType = type;
        // The kind is noted before this wait, so a listing stopped in the middle of it still has
        // its kind unloaded.
        yield return Step.Through(Managers.Inventory.LoadType(type));
        var items = Managers.Inventory.GetItemList<T>(type);
        foreach (var item in items)
        {
            var (name, icon) = describe(item);
            Add(type, item.Id, name, icon, tint ?? Color.White);
            // Uses the full count from the first row on, so the height does not grow as rows come
            // in: 40 items give 4800.
            SetHeight(ScrollContainer, RowHeight * items.Length);
            yield return Step.NextFrame;
        }
    }

    private IEnumerator<Step> ListPages()
    {
        var catalogue = Managers.ArtOrganizer;
        var entries = new List<(string Book, ColoringPage Page)>();
        // Works on a copy, as the loop spans several frames and a change to the order in between
        // could break the enumeration.
        foreach (var id in catalogue.BookOrder.ToArray())
        {
            foreach (var pageId in catalogue.GetBook(id)?.Pages ?? [])
            {
                // Pages that the catalogue does not know are left out, so the count used for the
                // height covers real rows only.
                if (catalogue.GetPage(pageId) is { } page)
                    entries.Add((id, page));
            }

            yield return Step.NextFrame;
        }

        foreach (var (book, page) in entries)
        {
            Picture? icon = null;
            // A page made by the user has its thumbnail in a file; the others have theirs in the
            // asset bundles.
            if (page.UserGenerated)
            {
                icon = ArtOrganizer.CreateSpriteFromFile(page.Thumb);
                yield return Step.NextFrame;
            }
            else
            {
                yield return Step.Through(
                    Managers.AssetBundleHelperManager.LoadAssetAsyncFromMap<Texture>(page.Thumb, false, texture =>
                    {
                        // A failed load leaves the icon null and is not noted, so it is never
                        // unloaded; the page still gets its row.
                        if (texture == null)
                            return;
                        _thumbnails.Add(page.Thumb);
                        icon = Picture.Of(texture);
                    }));
            }

            Add(InvType.Page, page.Id, $"{book} - {page.Id}", icon, Color.White);
            SetHeight(ScrollContainer, RowHeight * entries.Count);
        }
    }

    private void Add(InvType type, string id, string name, Picture? icon, Color tint)
    {
        // The count of rows so far is the place of the new one, so the row joins _items only after
        // it is placed.
        var (unlocks, row) = (Managers.UnlocksManager,
            AddRow<DebugInventoryItemModule>("InventoryItemModule", ScrollContainer, _items.Count, RowHeight));
        var state = unlocks.GetUnlockState(type, id);
        row.SetUp(id, name, icon, unlocks.IsUnlocked(type, id), this, type, state.Unlock, state.IsNew);
        // Without a picture the image is made clear, or it would show as a plain tinted box.
        row.Icon.Color = icon == null ? Color.Clear : tint;
        row.Node.Name = id;
        _items.Add(row);
    }
}
