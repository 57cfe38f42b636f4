/*
 * Turns data file records for pets, accessories, treats, instruments, moulds, shapes and craft
 * parts into inventory items. Each loader passes its records, a message for when they are not
 * found, and a function that makes one item to AtOnce, WhenLoaded or LoadAll. That function copies
 * the plain values at once and requests the assets through ItemAssets; the callbacks fill in the
 * same item as assets arrive, so its pictures and templates can still be null. MakeTreat and
 * MakeFlavor are shared with Inventory, which uses them for single items that it does not list.
 */
using Pelmora.Activities.Pet;

namespace Pelmora.Content.Items;

/// <summary>The kinds that belong to pets, to the lab and to learning.</summary>
internal sealed partial class ItemLoaders
{
    private IEnumerator<Step> LoadPetParts()
    {
        var options = Hub.GetData<PetOptionsData>();
        // The five bodies are plain asset ids in the options, so each gets a record here with its
        // id as prefab name too: a body "Cat" becomes Id "Cat", Type BASE, PrefabId "Cat". They
        // come before the parts of PartList.
        var bodies = options == null ? [] : new[] { options.BaseAssetId, options.PrismAssetId, options.HueyAssetId,
            options.TibbitAssetId, options.CometAssetId }
            .Select(body => new PetPartData { Id = body, Type = PetPartType.BASE, PrefabId = body });
        // Without options the list has to be null and not empty, as the message is meant for a
        // file that is not found.
        return WhenLoaded(InvType.PetPart, options == null ? null : bodies.Concat(options.PartList),
            "PetOptionsData is not found.", (part, assets) =>
            {
                var item = new PetPartItem { Id = part.Id, Type = part.Type };
                // The prefab is requested with Need, so IsComplete stays false until it has come.
                // Need writes no log line of its own, hence the explicit warning.
                assets.Need<Template>(part.PrefabId, template => item.PartPrefab = template, () => Log.Warning(
                    $"Could not find Prefab: '{part.PrefabId}', for Inventory data: '{nameof(PetPartData)}, id = {part.Id}'."));
                return item;
            });
    }

    private IEnumerator<Step> LoadAccessoriesUI() =>
        AtOnce(InvType.AccessoryUI, Released.AccessoriesData?.Accessories, "AccessoriesData is not found.", (accessory, assets) =>
        {
            var item = new AccessoryUIItem { Id = accessory.Id, Type = accessory.Type };
            Sprite(assets, accessory.Icon, picture => item.Icon = picture);
            // The shadow has no field in the record; its name follows from the icon, so "Hat" also
            // asks for "Hat_Shadow".
            Sprite(assets, accessory.Icon + "_Shadow", picture => item.Shadow = picture);
            return item;
        });

    private IEnumerator<Step> LoadPetTreats() =>
        WhenLoaded(InvType.PetTreat, Hub.GetData<PetTreatsData>()?.Treats, "PetTreatsData is not found.", MakeTreat);

    /// <summary>
    /// Returns before the assets are there. Inventory.Create waits for the loads that were
    /// requested by the time this returns, so a load begun later, in a callback, would not be
    /// waited for.
    /// </summary>
    public static PetTreatItem MakeTreat(PetTreatData treat, ItemAssets assets)
    {
        var item = new PetTreatItem { Id = treat.Id };
        Sprite(assets, treat.Icon, picture => item.Icon = picture);
        Sprite(assets, treat.Thumbnail, picture => item.Thumbnail = picture);
        // The treat's id is written to the PetTreat found in the prefab; if there is none, the
        // assignment is skipped and the template is still kept.
        Prefab(assets, treat.TreatPrefab,
            template => item.TreatPrefab = template.With(node => node.Find<PetTreat>()?.TypeId = treat.Id));
        return item;
    }

    private IEnumerator<Step> LoadPetTreatFlavors() =>
        WhenLoaded(InvType.PetTreatFlavor, Hub.GetData<PetTreatsData>()?.Flavors, "PetTreatsData is not found.", MakeFlavor);

    public static PetTreatFlavorItem MakeFlavor(PetTreatFlavorData flavor, ItemAssets assets)
    {
        var item = new PetTreatFlavorItem
        {
            Id = flavor.Id,
            BaseColor = ReadColor(flavor.BaseColor, Color.White),
            AccentColor = ReadColor(flavor.AccentColor, Color.White),
            ShadeColor = ReadColor(flavor.ShadeColor, Color.White),
        };
        Sprite(assets, flavor.Icon, picture => item.Icon = picture);
        Sprite(assets, flavor.Icon2, picture => item.Icon2 = picture);
        Sprite(assets, flavor.Background, picture => item.Background = picture);
        Sprite(assets, flavor.Particle, picture => item.Particle = picture);
        // "Texture" is only the wording for the log. A missing texture is warned about and leaves
        // the item without it; an empty name is passed over silently.
        assets.Load<Texture>("Texture", flavor.TreatTexture, texture => item.TreatTexture = texture);
        Prefab(assets, flavor.EffectsPrefab, template => item.EffectsPrefab = template);
        return item;
    }

    private IEnumerator<Step> LoadPetActivities() =>
        AtOnce(InvType.PetActivity, Hub.GetData<PetActivitiesData>()?.Activities,
            "PetActivitiesData is not found.", (activity, assets) =>
            {
                // Unreadable colours turn black here, but white for flavours.
                var item = new PetActivityItem { Id = activity.Id, PetActivityType = activity.PetActivityType,
                    Color = ReadColor(activity.Color, Color.Black) };
                Sprite(assets, activity.Icon, picture => item.Icon = picture);
                return item;
            });

    private IEnumerator<Step> LoadInstruments() =>
        AtOnce(InvType.Instrument, Hub.GetData<InstrumentsData>()?.Instruments,
            "InstrumentsData is not found.", (instrument, assets) =>
            {
                var item = new InstrumentItem { Id = instrument.Id };
                // Picture and prefab are named by InstrumentId, not Id: "Drum" loads "Drum_Sprite"
                // and "Drum". GetInstrumentThumbName builds the same picture name, so the suffix
                // must change in both places.
                Sprite(assets, instrument.InstrumentId + "_Sprite", picture => item.Icon = picture);
                Prefab(assets, instrument.InstrumentId, template => item.InstrumentPrefab = template);
                assets.Load<AudioItem>("Auddio Item", instrument.Audio, audio => item.InstrumentAudio = audio);
                return item;
            });

    private IEnumerator<Step> LoadMoldModifiers(HashSet<string> onlyIds) =>
        AtOnce(InvType.MoldModifier, Only(onlyIds, Released.MoldsData?.MoldModifiers),
            "MoldsData is not found.", (modifier, assets) =>
            {
                var item = new MoldModifierItem { Id = modifier.Id, Name = modifier.Name };
                Sprite(assets, modifier.Icon, picture => item.Icon = picture);
                Prefab(assets, modifier.Item, template => item.ItemPrefab = template);
                Prefab(assets, modifier.TankFX, template => item.TankFXPrefab = template);
                Prefab(assets, modifier.FX, template => item.FXPrefab = template);
                return item;
            });

    private IEnumerator<Step> LoadMolds(HashSet<string> onlyIds) =>
        AtOnce(InvType.Mold, Only(onlyIds, Released.MoldsData?.Molds), "MoldsData is not found.", (mold, assets) =>
        {
            var item = new MoldItem { Id = mold.Id, Name = mold.Name };
            Sprite(assets, mold.Icon, picture => item.Icon = picture);
            Sprite(assets, mold.Shape, picture => item.Shape = picture);
            Sprite(assets, mold.ShapeBlur, picture => item.ShapeBlur = picture);
            Sprite(assets, mold.Shading, picture => item.Shading = picture);
            return item;
        });

    private IEnumerator<Step> LoadShapeObjects() =>
        AtOnce(InvType.ShapeObject, Hub.GetData<ShapesData>()?.ShapeObjects, "ShapesData is not found.", (shape, assets) =>
        {
            var item = new ShapeObjectItem { Id = shape.Id, Name = shape.Name };
            Prefab(assets, shape.Object, template => item.ObjectPrefab = template);
            return item;
        });

    private IEnumerator<Step> LoadCraftingUI()
    {
        // Flattens craftables, sections and parts into one row per part, keeping both parents
        // because the item stores their ids. Two craftables with three sections of four parts each
        // give 24 rows. Without the file the whole chain is null.
        var parts = Hub.GetData<CraftingData>()?.Craftables.SelectMany(craftable =>
            craftable.Sections.SelectMany(section => section.Parts.Select(part => (craftable, section, part))));
        // A row is a tuple and no BaseData, so place.part tells which record it stands for.
        return LoadAll(InvType.CraftingUI, parts, "CraftingData is not found.", place => place.part, (place, assets) =>
        {
            var item = new CraftablePartUIItem
            {
                Id = place.part.Id,
                Group = place.part.Group,
                CraftableId = place.craftable.Id,
                CraftableSectionId = place.section.Id,
                Order = place.part.Order,
            };
            Sprite(assets, place.part.Icon, picture => item.Icon = picture);
            return item;
        }, true);
    }

    /// <summary>
    /// An empty set means all entries. Otherwise the file's order is kept and unknown ids are
    /// ignored: "a" and "z" asked of "a", "b" give "a". Null entries stay null, so a missing file
    /// is still told apart from no match.
    /// </summary>
    private static IEnumerable<T>? Only<T>(HashSet<string> ids, List<T>? entries) where T : BaseData =>
        ids.Count == 0 ? entries : entries?.Where(entry => ids.Contains(entry.Id));

    /// <summary>
    /// Text that cannot be parsed gives the fallback without a line in the log.
    /// </summary>
    private static Color ReadColor(string hex, Color otherwise) => Color.TryParse(hex, out var color) ? color : otherwise;
}
