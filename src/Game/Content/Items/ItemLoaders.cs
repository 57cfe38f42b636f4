/*
 * Turns the entries of data tables into inventory items and puts their assets into them as these
 * arrive. Load picks a step sequence by kind, and the table loaders hand LoadAll their entries and
 * a make callback that builds one item and asks for its assets. LoadAll gives each entry a LoadOne
 * of its own, which adds the item either before or after the wait for the assets. The arrival
 * callbacks capture the item, so an asset that comes late still reaches the right one. Colours
 * have no assets to wait for and go into the inventory directly.
 */
namespace Pelmora.Content.Items;

/// <summary>Makes the items of each kind from the data files, and loads what belongs to them.</summary>
internal sealed partial class ItemLoaders(Inventory inventory)
{
    private static DataHub Hub => Managers.DataHub;

    /// <summary>What is not in here yet, or must be earned first, is left out.</summary>
    private static AssetManager Released => Managers.AssetManager;

    /// <summary>
    /// The onlyIds set goes on to mould modifiers and moulds alone; the other kinds ignore it. A
    /// kind without a loader gets an empty sequence, so a caller can step through the result
    /// without a null check.
    /// </summary>
    public IEnumerator<Step> Load(InvType type, HashSet<string> onlyIds) => type switch
    {
        InvType.Tool => LoadTools(),
        InvType.Stamp => LoadStamps(),
        InvType.Sticker => LoadStickers(),
        InvType.Pattern => LoadPatterns(),
        InvType.Brush => LoadBrushes(),
        InvType.Color => LoadColors(),
        InvType.LineArt => LoadLineArt(),
        InvType.Effect => LoadEffects(),
        InvType.PetPart => LoadPetParts(),
        InvType.AccessoryUI => LoadAccessoriesUI(),
        InvType.PetTreat => LoadPetTreats(),
        InvType.PetTreatFlavor => LoadPetTreatFlavors(),
        InvType.PetActivity => LoadPetActivities(),
        InvType.Instrument => LoadInstruments(),
        InvType.MoldModifier => LoadMoldModifiers(onlyIds),
        InvType.Mold => LoadMolds(onlyIds),
        InvType.ShapeObject => LoadShapeObjects(),
        InvType.CraftingUI => LoadCraftingUI(),
        // Others keep these: books and pages, eggs, plants, films.
        _ => Enumerable.Empty<Step>().GetEnumerator(),
    };

    private IEnumerator<Step> LoadTools() =>
        WhenLoaded(InvType.Tool, Hub.GetData<ToolsData>()?.Tools, "Tools Data is not found.", (tool, assets) =>
        {
            var item = new ToolItem(tool);
            // A tool whose asset is "Crayon" asks for "Icon_Crayon".
            assets.Need<Template>("Icon_" + tool.Asset, icon => item.Prefab = icon);
            return item;
        });

    private IEnumerator<Step> LoadStamps() =>
        WhenLoaded(InvType.Stamp, Hub.GetData<StampsData>()?.Stamps, "Stamps Data is not found.", (stamp, assets) =>
        {
            var item = new StampItem(stamp);
            assets.Need<Picture>(stamp.Asset, picture => item.Stamp = picture,
                () => Log.Warning($"Could not find Sprite for Stamp: {stamp.Asset}"));
            return item;
        });

    /// <summary>
    /// These items go in before their pictures, so whoever reads one from the inventory must allow
    /// for a null Sticker or StickerIcon.
    /// </summary>
    private IEnumerator<Step> LoadStickers() =>
        AtOnce(InvType.Sticker, Released.StickersData?.Stickers, "Sticker Data is not found.", (sticker, assets) =>
        {
            var item = new StickerItem(sticker);
            Sprite(assets, sticker.Asset, picture => item.Sticker = picture);
            // The asset "Star" asks for two pictures, "Star" and "Star_Icon".
            Sprite(assets, sticker.Asset + "_Icon", picture => item.StickerIcon = picture);
            return item;
        });

    private IEnumerator<Step> LoadPatterns()
    {
        // The organizer must exist before the query, which uses it twice: HasTemplate drops
        // entries without a template, and CreatePattern then looks the template up without a
        // check. The filter is lazy and runs while LoadAll goes through the entries. Missing
        // pattern data makes the whole query null, which LoadAll reports.
        var organizer = new PatternOrganizer(Hub.GetData<RoughPatternsData>());
        return WhenLoaded(InvType.Pattern, Released.PatternsData?.Patterns.Where(organizer.HasTemplate),
            "Patterns Data is not found.", organizer.CreatePattern);
    }

    private IEnumerator<Step> LoadBrushes() =>
        WhenLoaded(InvType.Brush, Hub.GetData<BrushesData>()?.Brushes, "Brushes Data is not found.", MakeBrush);

    /// <summary>
    /// Copies the plain settings at once and asks for the assets through Part, so the returned
    /// brush may still lack its materials, mesh and textures.
    /// </summary>
    public static BrushItem MakeBrush(BrushData brush, ItemAssets assets)
    {
        var item = new BrushItem
        {
            Id = brush.Id,
            Size = brush.Size,
            Spacing = brush.Spacing,
            AlphaMultiplier = brush.AlphaMultiplier,
            PatternScale = brush.PatternScale,
            TaperLength = brush.TaperLength,
            TaperEaseType = brush.TaperEaseType,
            Rotation = brush.Rotation,
            StrokeOpacity = brush.StrokeOpacity,
            ExtraDotDabs = brush.ExtraDotDabs,
            RandomRotation = brush.RandomRotation,
            GlitterMask = brush.GlitterMask,
            SoundId = brush.SoundId,
        };
        Part<Material>(brush.BrushMaterial, "Brush Material", material => item.BrushMaterial = material);
        Part<Template>(brush.BrushMesh, "Brush Mesh Game Object", template => TakeMesh(item, template, brush.BrushMesh));
        Part<Texture>(brush.Tip, "Tip Texture", texture => item.Tip = texture);
        Part<Texture>(brush.Pattern, "Pattern Texture", texture => item.Pattern = texture);
        Part<Texture>(brush.ExtraImage, "Extra image Texture", texture => item.ExtraImage = texture);
        Part<Material>(brush.StrokeMaterial, "Stroke Material", material => item.StrokeMaterial = material);
        return item;

        // Assets are asked for by the last piece of their path: "Brushes/Tips/Round" becomes
        // "Round". Without a slash LastIndexOf gives -1, the slice starts at 0 and the whole name
        // stays. The warning keeps the full path, so that the entry can be found in the data.
        void Part<T>(string path, string kind, Action<T> arrived) where T : class, IAsset<T> =>
            assets.Load(path[(path.LastIndexOf('/') + 1)..], arrived, () => Log.Warning($"Could not load {kind}: {path}"));
    }

    /// <summary>
    /// The yield at the end makes this an iterator, so the table is read at the first step and not
    /// when Load is called.
    /// </summary>
    private IEnumerator<Step> LoadColors()
    {
        if (Hub.GetData<ColorsData>() is { } colors)
            colors.Colors.ForEach(color => inventory.AddItem(InvType.Color, color));
        else
            Log.Error("Colors Data is not found.");
        yield break;
    }

    private IEnumerator<Step> LoadLineArt()
    {
        var data = Hub.GetData<LineArtData>();
        // Pairs each group with the art whose Group text contains its id, so one drawing can yield
        // several items: "farm,sea" matches the groups "farm" and "sea" and gives two. Art that
        // matches no group yields none.
        var places = data?.Groups.SelectMany(group => data.LineArt
            .Where(art => art.Group.Contains(group.Id, StringComparison.Ordinal))
            .Select(art => (group, art)));
        // The entries are pairs and not BaseData, so this calls LoadAll directly and names the art
        // as the data of each pair.
        return LoadAll(InvType.LineArt, places, "LineArt Data is not found.", place => place.art, (place, assets) =>
        {
            // The initializer runs after the constructor and replaces the full Group text of the
            // art with the id of this one group.
            var item = new StickerItem(place.art) { Group = place.group.Id };
            assets.Need<Picture>(place.art.Asset, picture => item.Sticker = picture,
                () => Log.Error($"Could not find Sprite for LineArt{place.art.Asset}"));
            return item;
        }, false);
    }

    private IEnumerator<Step> LoadEffects() =>
        WhenLoaded(InvType.Effect, Hub.GetData<EffectsData>()?.Effects, "Effects Data is not found.", MakeEffect);

    /// <summary>
    /// Works like MakeBrush, but passes the names on uncut, and a missing asset is logged as an
    /// error.
    /// </summary>
    public static EffectItem MakeEffect(EffectData effect, ItemAssets assets)
    {
        var item =
            new EffectItem { Id = effect.Id, BrushId = effect.BrushId, FollowEffectKillDelay = effect.FollowEffectKillDelay };
        Part<Template>("Spawn Effect", effect.SpawnEffect, template => item.SpawnEffect = template);
        Part<Template>("Follow Effect", effect.FollowEffect, template => item.FollowEffect = template);
        Part<Picture>("Thumb", effect.Thumb, picture => item.Thumb = picture);
        return item;

        void Part<T>(string kind, string name, Action<T> arrived) where T : class, IAsset<T> =>
            assets.Load(name, arrived, () => Log.Error($"Effect {kind} not found: {name}"));
    }

    /// <summary>Puts the items into the inventory at once, and their assets into the items as they come.</summary>
    private IEnumerator<Step> AtOnce<T>(
        InvType type, IEnumerable<T>? entries, string missing, Func<T, ItemAssets, BaseInventoryData> make)
        where T : BaseData => LoadAll(type, entries, missing, entry => entry, make, true);

    /// <summary>Puts each item into the inventory when all its assets have come.</summary>
    private IEnumerator<Step> WhenLoaded<T>(
        InvType type, IEnumerable<T>? entries, string missing, Func<T, ItemAssets, BaseInventoryData> make)
        where T : BaseData => LoadAll(type, entries, missing, entry => entry, make, false);

    /// <summary>
    /// Null entries mean that the table is missing: that is logged and the sequence ends. An empty
    /// table is no error.
    /// </summary>
    private IEnumerator<Step> LoadAll<T>(
        InvType type, IEnumerable<T>? entries, string missing, Func<T, BaseData> dataOf,
        Func<T, ItemAssets, BaseInventoryData> make, bool isThereAtOnce)
    {
        if (entries == null)
        {
            Log.Error(missing);
            yield break;
        }

        // The spread runs the lazy query to its end here, so every entry has been handed to
        // inventory.Run before the wait for them begins.
        yield return Step.AfterAll([.. entries.Select(entry => inventory.Run(LoadOne(entry)))]);

        IEnumerator<Step> LoadOne(T entry)
        {
            // Each entry has its own ItemAssets, so its wait and its completeness do not depend on
            // other entries.
            var assets = new ItemAssets(inventory, dataOf(entry));
            var item = make(entry, assets);
            if (isThereAtOnce)
                inventory.Add(type, item, assets);
            // Read only after make has asked for the assets.
            yield return assets.All;
            // Of the two Add calls at most one runs for an item. One that waits is left out of the
            // inventory if its assets are incomplete, while one added at once stays in.
            if (!isThereAtOnce && assets.IsComplete)
                inventory.Add(type, item, assets);
        }
    }

    private static void Sprite(ItemAssets assets, string name, Action<Picture> arrived) =>
        assets.Load("Sprite Texture", name, arrived);
    private static void Prefab(ItemAssets assets, string name, Action<Template> arrived) => assets.Load("Prefab", name, arrived);

    /// <summary>A mesh comes as the model of a template.</summary>
    private static void TakeMesh(BrushItem item, Template template, string path)
    {
        // The template is spawned only to read the mesh of its model, and the node goes again at
        // once. The mesh must be taken before Destroy. Without a model or mesh BrushMesh is null,
        // and BrushMeshPrefabName stays unset.
        var node = template.Spawn();
        item.BrushMesh = node.Find<Model>()?.Mesh;
        node.Destroy();
        if (item.BrushMesh == null)
            Log.Warning($"Could not load Brush Mesh Mesh Filter from GameObject: {path}");
        else
            item.BrushMeshPrefabName = template.Name;
    }
}
