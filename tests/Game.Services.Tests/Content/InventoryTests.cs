/*
 * Loads content through the Inventory manager in a headless game and looks at what arrives, what
 * is logged and what stays in memory. Two tests start the whole game and wait for its Play button;
 * the other two add just the managers they need, one of them with small data files of its own.
 * Loading runs as a task that moves on only while the game is stepped, so the Load helper starts
 * it and drives the game until it has ended. Lists are read after that.
 */
using Pelmora.Activities.Pet;

namespace Pelmora.Tests.Content;

/// <summary>The content as the game finds it when it has started.</summary>
public sealed class InventoryTests
{
    /// <summary>Callers rely on these being there.</summary>
    private static readonly (InvType Kind, int AtLeast)[] Kinds =
    [
        (InvType.Tool, 21), (InvType.Brush, 15), (InvType.Color, 96), (InvType.Pattern, 24),
        (InvType.Stamp, 80), (InvType.Sticker, 120),
        (InvType.LineArt, 50), (InvType.Effect, 6), (InvType.PetActivity, 5), (InvType.Mold, 12), (InvType.MoldModifier, 8),
        (InvType.ShapeObject, 10), (InvType.CraftingUI, 72), (InvType.AccessoryUI, 40),
        (InvType.Instrument, 8), (InvType.PetTreat, 12),
        (InvType.PetTreatFlavor, 6), (InvType.PetPart, 20),
    ];

    [Test]
    public void EverythingIsThereWithAllThatBelongsToIt()
    {
        using var game = new HeadlessGame();
        game.Start();
        game.Until(() => HeadlessGame.Find("Play") is { IsActive: true });
        var inventory = Managers.Inventory;
        // Lines logged during the start are left out, so that only what loading the kinds adds is
        // judged.
        var before = game.Logged.Count;

        // Goes through the whole enum, not just the kinds in the table, so a new kind is loaded
        // and its log lines are checked without a minimum being set for it.
        foreach (var kind in Enum.GetValues<InvType>())
            Load(game, kind);

        // The first letter is left off so that both "Could not" and "could not" match.
        Assert.That(game.Logged.Skip(before)
            .Where(line => line.Contains("ould not") || line.Contains("No Bundle") || line.Contains("not found")), Is.Empty);
        foreach (var (kind, atLeast) in Kinds)
            Assert.That(inventory.GetItemList<BaseInventoryData>(kind),
                Has.Length.GreaterThanOrEqualTo(atLeast), kind.ToString());

        // Giving back one kind must empty its own list and leave the others: the stamp is still
        // found after the stickers are gone.
        inventory.UnloadType(InvType.Sticker);
        Assert.That(inventory.GetItemList<StickerItem>(InvType.Sticker), Is.Empty);
        Assert.That(inventory.GetItem(InvType.Stamp, "Heart"), Is.Not.Null);
    }

    [Test]
    public void WhatIsMissingCostsOnlyItself()
    {
        using var game = new HeadlessGame();
        // The files are in place before any manager is added, so the managers find these whenever
        // they first read. Of the two stamps only Heart has a picture, and the treat names an icon
        // that does not exist.
        game.Write("StampsData.json",
            """{ "Stamps": [ { "Id": "Gone", "Asset": "Stamp_Gone" }, { "Id": "Heart", "Asset": "Stamp_Heart" } ] }""");
        game.Write("PetTreatsData.json", """{ "Treats": [ { "Id": "Bun", "Icon": "NoBun", "TreatPrefab": "Bun" } ] }""");
        game.Write("Bun.xml", "<Node><PetTreat glaze=\"TreatGlaze\" /></Node>");
        game.Add<AssetBundleHelperManager>();
        game.Add<DataHub>();
        game.Add<Inventory>();

        Load(game, InvType.Stamp);
        Load(game, InvType.PetTreat);

        // A stamp without its picture is dropped, and the one after it still loads.
        Assert.That(Managers.Inventory.GetItemList<StampItem>(InvType.Stamp).Select(stamp => stamp.Id),
            Is.EqualTo(new[] { "Heart" }));
        game.ExpectWarning("Could not find Sprite for Stamp: Stamp_Gone");
        game.ExpectWarning("Could not find Sprite Texture: 'NoBun', for Inventory data: 'PetTreatData, id = Bun'.");
        // Unlike the stamp, a treat without its icon stays in the inventory, and its prefab can
        // still be spawned.
        Assert.That(Managers.Inventory.GetItem<PetTreatItem>(InvType.PetTreat, "Bun")!.TreatPrefab!.Spawn<PetTreat>().TypeId,
            Is.EqualTo("Bun"));
        game.ExpectWarning("No Bundle for Key");
    }

    [Test]
    public void AKindThatIsUnloadedLeavesTheMemoryHoweverOftenItWasLoaded()
    {
        using var game = new HeadlessGame();
        var bundles = game.Add<AssetBundleHelperManager>();
        game.Add<DataHub>();
        var inventory = game.Add<Inventory>();
        Load(game, InvType.Stamp);
        Load(game, InvType.Stamp);
        // Taken while the stamps are loaded, since the list is needed to reach their textures.
        var pictures = Watch();

        inventory.UnloadType(InvType.Stamp);
        bundles.Run(bundles.UnloadUnusedAssets());
        GC.Collect();

        // Not.Empty matters, because a test for all being false would also pass on no pictures at
        // all.
        Assert.That(pictures.Select(picture => picture.IsAlive), Is.Not.Empty.And.All.False);

        // A function of its own, so that the test method keeps only weak references; a strong one
        // in a local variable would hold a texture through the collection.
        WeakReference[] Watch() =>
            [.. inventory.GetItemList<StampItem>(InvType.Stamp).Select(stamp => new WeakReference(stamp.Stamp!.Texture))];
    }

    [Test]
    public void AnExhibitionBeginsWithPetsAndPhotosThatAreKept()
    {
        using var game = new HeadlessGame();
        game.Start();
        game.Until(() => HeadlessGame.Find("Play") is { IsActive: true });

        // SadCloud has a texture and a habitat, Faceless has neither, so one pet should be saved
        // and the other left out.
        var pets = Managers.Inventory.LoadExperiencePets(
            [new() { Id = "SadCloud", TexturePath = "SadCloud.png" }, new() { Id = "Faceless" }],
            [new() { PetId = "SadCloud", HabitatId = "Beach" }]);
        var photos = Managers.Inventory.LoadExperienceGallery(["SadCloud", "LogoP"]);
        game.Until(() => !pets.Running && !photos.Running);
        game.Advance(1);

        var builder = Managers.PetBuilder;
        // Joins all saved pet files into one text, which makes the check independent of their
        // names and number.
        Assert.That(string.Concat(Directory.GetFiles(builder.UserPetsPath).Select(File.ReadAllText)),
            Does.Contain("SadCloud.png").And.Contain("Beach").And.Not.Contain("Faceless"));
        Assert.That(builder.Skins.Load("SadCloud.png"), Is.Not.Null);
        MediaItem[]? gallery = null;
        // The result comes through a callback in a later step, so gallery stays null until then
        // and serves as the signal to stop waiting. The newest come first, and that has to give
        // the order in which the photos were listed.
        Managers.Inventory.Run(Managers.MediaOrganizer.LoadMedia(MediaType.PetPortrait, oldestFirst: false, 0, default, default,
            found => gallery = found));
        game.Until(() => gallery != null);
        Assert.That(gallery!.Select(photo => photo.Id), Is.EqualTo(["SadCloud", "LogoP"]));
        game.ExpectWarning("Could not find Sprite Texture: 'Faceless'");
        game.ExpectWarning("No Bundle for Key");
    }

    private static void Load(HeadlessGame game, InvType kind)
    {
        var load = Managers.Inventory.Run(Managers.Inventory.LoadType(kind));
        game.Until(() => !load.Running);
    }
}
