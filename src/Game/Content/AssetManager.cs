/*
 * Builds the lists of pages, books, stickers, patterns, accessories and molds that are released
 * and earned, and answers the same questions for single ids. Initialize waits for the saved
 * unlocks, then Setup takes the release information from the data hub and fills the public
 * properties with filtered copies. The id queries look up the sets in that same information, so
 * lists and answers rest on one state. Once initialized, loading a scene can rebuild the lists
 * after an hour, so holders of an old list must fetch it again.
 */
namespace Pelmora.Content;

/// <summary>
/// Decides which content a child sees: what has come out, and what it has earned. The files that it gives out are copies of the
/// data hub's without the rest; each is none when the hub lacks it.
/// </summary>
public sealed class AssetManager : ManagerBase
{
    /// <summary>
    /// Compared with the time of the last Setup, and only when a scene has loaded; no timer runs.
    /// </summary>
    private static readonly TimeSpan RefreshTime = TimeSpan.FromHours(1);

    /// <summary>
    /// Starts as a default object, so the id queries never meet null, and Setup keeps it so when
    /// the hub has none. It is the hub's own object and not a copy: read it, don't change it.
    /// </summary>
    private AssetInformationData _information = new();
    private DateTime _lastRefreshTime;
    /// <summary>
    /// Set once the first Setup is through. It keeps Initialize from listening to scenes a second
    /// time.
    /// </summary>
    private bool _isInitialized;

    /// <summary>The kinds of content that have release dates.</summary>
    public enum AssetSetType
    {
        ColoringBooks,
        PixelPages,
        Gardening,
        Accessory,
        ColoringPages,
        Patterns,
        Stickers,
    }

    public PixelPagesData? PixelPagesData { get; private set; }
    public ColoringBooksData? ColoringBooksData { get; private set; }
    public ColoringPagesData? ColoringPagesData { get; private set; }
    public StickersData? StickersData { get; private set; }
    public PatternsData? PatternsData { get; private set; }
    public AccessoriesData? AccessoriesData { get; private set; }
    public MoldsData? MoldsData { get; private set; }

    /// <summary>
    /// On the first run Initialize does the Setup itself. On later runs Initialize ends at once, so
    /// the direct call is what brings the new content into the lists.
    /// </summary>
    public override IEnumerator<Step> RunInitialization()
    {
        // The managers come up once more when newer content has come.
        if (_isInitialized)
            Setup();
        yield return Step.Through(Initialize());
        InitState = InitState.Initialized;
    }

    /// <summary>
    /// After RunInitialization there is nothing left for Initialize to do, and only the state moves
    /// on. If this runs first, it does the whole work.
    /// </summary>
    public override IEnumerator<Step> RunSetup()
    {
        yield return Step.Through(Initialize());
        InitState = InitState.Complete;
    }

    /// <summary>Looks again what the child may see, and lets the lists of books and pages follow.</summary>
    public void Refresh()
    {
        // The lists must be replaced before the organizer is refreshed, or it would follow the old
        // ones.
        Setup();
        Managers.ArtOrganizer.Refresh();
    }

    public bool IsReleased(string id, AssetSetType type) => IsReleased(id, SetsOf(type).Sets);
    /// <summary>
    /// The pattern always matches; it merely gives names to both halves of the pair. The kind is
    /// needed because unlocks are looked up by kind and id.
    /// </summary>
    public bool IsEarned(string id, AssetSetType type) => SetsOf(type) is var (sets, kind) && IsEarned(id, sets, kind);

    /// <summary>Whether it may be drawn as a gift.</summary>
    public bool IsRewardable(string id, AssetSetType type) => IsRewardable(id, SetsOf(type).Sets);

    /// <inheritdoc cref="IsRewardable(string, AssetSetType)"/>
    public bool IsRewardable(string id, InvType type) => IsRewardable(id, type switch
    {
        InvType.Sticker => _information.StickerAssets,
        InvType.Pattern => _information.PatternAssets,
        InvType.Page or InvType.LineArt or InvType.GlowArt => _information.ColoringPageAssets,
        InvType.Book => _information.ColoringBookAssets,
        InvType.AccessoryUI => _information.AccessoryAssets,
        InvType.Plant or InvType.Gardening => _information.GardeningAssets,
        InvType.PixelArt => _information.PixelPageAssets,
        _ => [],
    });

    /// <summary>The first set that holds an id decides for it.</summary>
    private static AssetSet? Find(string id, List<AssetSet> sets) => sets.Find(set => set.AssetIDs.Contains(id));

    /// <summary>
    /// True for an id that is in no set, and for a set without release information, as the pattern
    /// then fails to match. Only an explicit false hides something.
    /// </summary>
    private static bool IsReleased(string id, List<AssetSet> sets) =>
        Find(id, sets) is not { ReleaseInformation.IsReleased: false };
    /// <summary>
    /// As with releases, an id that no set names may be given; only a set that says false prevents
    /// it.
    /// </summary>
    private static bool IsRewardable(string id, List<AssetSet> sets) => Find(id, sets) is not { Rewardable: false };

    /// <summary>
    /// What needs no earning counts as earned: an id in no set, or a set whose earn information is
    /// absent or not earnable. Otherwise an unlock must exist. For example, a page in an earnable
    /// set that is not unlocked as a page still passes when it has an unlock of the glowing kind.
    /// </summary>
    private static bool IsEarned(string id, List<AssetSet> sets, InvType type)
    {
        var unlocks = Managers.UnlocksManager;
        return Find(id, sets) is not { EarnInformation.Earnable: true } || unlocks.IsUnlocked(type, id)
            // Pages that glow or are made of pixels are won as such.
            || type == InvType.Page && (IsWonAs(InvType.GlowArt) || IsWonAs(InvType.PixelArt));

        // Both a missing state and one of type None count as not won.
        bool IsWonAs(InvType kind) => unlocks.GetUnlockState(kind, id) is { Unlock: not UnlockType.None };
    }

    /// <summary>
    /// Keeps the order and returns a new list of copies, so neither the hub's list nor its entries
    /// are altered. The id is what idOf gives, or the entry's own Id when there is no idOf; it must
    /// be the name that the sets use.
    /// </summary>
    private static List<T> Choose<T>(List<T> entries, List<AssetSet> sets, InvType type, Func<T, string>? idOf = null)
        where T : BaseData =>
        [.. entries.Where(entry => (idOf?.Invoke(entry) ?? entry.Id) is var id && IsReleased(id, sets)
            && IsEarned(id, sets, type))
            .Select(entry => entry.Copy())];

    private static T? Copy<T>() where T : DataFile => Managers.DataHub.GetData<T>()?.Copy();

    /// <summary>
    /// Unlocks have to be loaded before Setup, because Choose asks for them while it filters. The
    /// flag comes last, so it is not set while the wait is still going on.
    /// </summary>
    private IEnumerator<Step> Initialize()
    {
        if (_isInitialized)
            yield break;
        Listen(SceneTree.Current.Loaded, RefreshNowAndThen);
        yield return Step.Through(Managers.UnlocksManager.RefreshSaveData());
        Setup();
        _isInitialized = true;
    }

    private void RefreshNowAndThen(Scene scene)
    {
        // With a Setup at 14:00, a scene loaded at 14:40 changes nothing, while one at 15:05
        // refreshes. Setup then sets the time anew, and the hour starts again.
        if (Waiting.IsOver(_lastRefreshTime.Ticks, RefreshTime, Clock.LocalNow))
            Refresh();
    }

    /// <summary>
    /// Pairs the sets with the kind under which unlocks are kept. Pixel pages go as Page, which
    /// lets IsEarned accept a win as pixel art too. An unknown type gets no sets, so its ids count
    /// as released and earned.
    /// </summary>
    private (List<AssetSet> Sets, InvType Kind) SetsOf(AssetSetType type) => type switch
    {
        AssetSetType.ColoringBooks => (_information.ColoringBookAssets, InvType.Book),
        AssetSetType.PixelPages => (_information.PixelPageAssets, InvType.Page),
        AssetSetType.Gardening => (_information.GardeningAssets, InvType.Plant),
        AssetSetType.Accessory => (_information.AccessoryAssets, InvType.AccessoryUI),
        AssetSetType.ColoringPages => (_information.ColoringPageAssets, InvType.Page),
        AssetSetType.Patterns => (_information.PatternAssets, InvType.Pattern),
        AssetSetType.Stickers => (_information.StickerAssets, InvType.Sticker),
        _ => ([], InvType.None),
    };

    private void Setup()
    {
        _lastRefreshTime = Clock.LocalNow;
        // Must come before the lists below, which are all filtered by it.
        _information = Managers.DataHub.GetData<AssetInformationData>() ?? new();

        // The property is assigned even when the hub has no such file, so an old list does not
        // outlive it. The other files follow the same pattern.
        if ((PixelPagesData = Copy<PixelPagesData>()) is { } pixelPages)
        {
            // Copying the file still shares its sets, so new ones are built instead of changing
            // the pages of the hub's. A set stays in the list even when none of its pages is left.
            pixelPages.PageSets = [.. pixelPages.PageSets.Select(set => new PixelPageSet
            {
                Name = set.Name,
                Pages = Choose(set.Pages, _information.PixelPageAssets, InvType.Page),
            })];
        }

        if ((StickersData = Copy<StickersData>()) is { } stickers)
        {
            stickers.Stickers = Choose(stickers.Stickers, _information.StickerAssets, InvType.Sticker);
            // Groups are copied but not filtered, so one may remain without stickers.
            stickers.Groups = stickers.Groups.ConvertAll(group => group.Copy());
        }

        if ((PatternsData = Copy<PatternsData>()) is { } patterns)
            patterns.Patterns = Choose(patterns.Patterns, _information.PatternAssets, InvType.Pattern);
        if ((AccessoriesData = Copy<AccessoriesData>()) is { } accessories)
            accessories.Accessories = Choose(accessories.Accessories, _information.AccessoryAssets, InvType.AccessoryUI);
        if ((ColoringBooksData = Copy<ColoringBooksData>()) is { } books)
            books.Books = Choose(books.Books, _information.ColoringBookAssets, InvType.Book);
        if ((ColoringPagesData = Copy<ColoringPagesData>()) is { } pages)
        {
            pages.Pages = Choose(pages.Pages, _information.ColoringPageAssets, InvType.Page);
            // Gives the copy a list of its own with the same entries; these are not filtered here.
            pages.FeaturedPages = [.. pages.FeaturedPages];
        }

        if ((MoldsData = Copy<MoldsData>()) is { } molds)
        {
            // The sets for molds hold names, not ids, hence the last argument. Molds and modifiers
            // share the same sets but are unlocked as different kinds.
            molds.Molds = Choose(molds.Molds, _information.MoldMakerAssets, InvType.Mold, mold => mold.Name);
            molds.MoldModifiers =
                Choose(molds.MoldModifiers, _information.MoldMakerAssets, InvType.MoldModifier, modifier => modifier.Name);
        }
    }
}
