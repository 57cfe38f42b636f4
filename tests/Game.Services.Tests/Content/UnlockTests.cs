/*
 * Plays small made-up content against the unlocks and asset managers, to see what is shown, owned
 * and given. Play builds a game on a chosen day of March 2026 with the JSON below and waits until
 * the unlocks are ready. Released lists the stickers the asset manager shows, while Own lists
 * those the unlocks manager counts as the child's, so the two can differ. Games of one test share
 * _dataFolder, which carries saved unlocks from one to the next.
 */
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Content;

/// <summary>What a child sees of the content: here five stickers, of which two are its own from the start.</summary>
public sealed class UnlockTests
{
    private const string Stickers = """
        { "Stickers": [ { "Id": "Fox" }, { "Id": "Owl" }, { "Id": "Bee" }, { "Id": "Cat" }, { "Id": "Elk" } ], "Groups": [] }
        """;

    /// <summary>
    /// Type 2 is the stickers' kind here, so Fox and Owl belong to the child without being won.
    /// </summary>
    private const string Defaults = """
        { "UnlockableTypes": [2, 5], "Unlocks": [ { "Id": "Sticker", "Type": 2, "Unlocked": ["Fox", "Owl"] } ] }
        """;

    /// <summary>The game's first day is the first of March 2026.</summary>
    private const string Information = """
        { "StickerAssets": [
          { "Id": "Soon", "ReleaseInformation": { "Releaseable": true, "Date": { "Year": 2026, "Month": 3, "Day": 2 } }, "AssetIDs": ["Owl"] },
          { "Id": "Earned", "EarnInformation": { "Earnable": true }, "AssetIDs": ["Bee", "Owl"] },
          { "Id": "No gift", "Rewardable": false, "AssetIDs": ["Cat"] } ],
          "PixelPageAssets": [ { "EarnInformation": { "Earnable": true }, "AssetIDs": ["Boat", "Star"] } ] }
        """;

    /// <summary>
    /// A new folder for each test, so that nothing saved by one test reaches another.
    /// </summary>
    private string _dataFolder = "";

    /// <summary>
    /// Looked up at each use, because a test may play several games in turn and each has its own
    /// manager.
    /// </summary>
    private static UnlocksManager Unlocks => Managers.UnlocksManager;
    private static string Released =>
        string.Join(' ', Managers.AssetManager.StickersData!.Stickers.Select(sticker => sticker.Id));

    [SetUp]
    public void Begin() => _dataFolder = Directory.CreateTempSubdirectory("pelmora-unlocks-").FullName;

    [TearDown]
    public void End() => Directory.Delete(_dataFolder, true);

    [Test]
    public void WhatIsNotOutOrNotEarnedIsHidden()
    {
        using var game = Play();
        // Owl is the child's own but not out until the second of March, and Bee still has to be
        // earned. Cat is shown, as being no gift does not hide it.
        Assert.That(Released, Is.EqualTo("Fox Cat Elk"));

        Unlocks.UnlockItem("Bee", InvType.Sticker, UnlockType.Chest, save: true);
        Assert.That(Released, Is.EqualTo("Fox Bee Cat Elk"));

        // The new date is followed by a load of the title scene before the list is read again. Owl
        // now shows although the set "Earned" names it too: the first set that holds it decides.
        game.App.Clock.SetUtc(new DateTime(2026, 3, 2, 10, 0, 0));
        SceneTree.Current.Load("TitleSplash");
        Assert.That(Released, Is.EqualTo("Fox Owl Bee Cat Elk"));
    }

    [Test]
    public void APageOfPixelsShowsWhenItIsWonAndNotBefore()
    {
        using var game = Play();
        Unlocks.UnlockItem("Star", InvType.PixelArt, UnlockType.Chest, save: true);
        Assert.That(Managers.AssetManager.PixelPagesData!.PageSets[0].Pages.Select(page => page.Id),
            Is.EqualTo(new[] { "Star" }));
    }

    [Test]
    public void UnlocksLastAsLongAsTheyShould()
    {
        using (var game = Play())
        {
            // Cat is given until the fifth of March and Elk for this session only. Using Cat takes
            // its star away, and Bee is won but never used, so its star should still be there in
            // the next game.
            Unlocks.UnlockItem("Cat", InvType.Sticker, UnlockType.Event, save: true, new Date(2026, 3, 5));
            Unlocks.SessionUnlockItem(new(InvType.Sticker, "Elk"), UnlockType.Theme);
            Assert.That(Own(), Is.EqualTo("Fox Owl Cat* Elk*"));
            Unlocks.UseUnlockable(InvType.Sticker, "Cat");
            Unlocks.UnlockItem("Bee", InvType.Sticker, UnlockType.Chest, save: true);
            game.Advance(1);
        }

        // On the same day Elk has gone with its session, while Cat has kept both its place and its
        // used state.
        using (Play())
            Assert.That(Own(), Is.EqualTo("Fox Owl Bee* Cat"));
        // The sixth is past Cat's last day, but Bee was saved without an end and stays.
        using (Play(day: 6))
            Assert.That(Own(), Is.EqualTo("Fox Owl Bee*"));
        using (Play())
        {
            Unlocks.ClearPlayerUnlocks();
            Assert.That(Own(), Is.EqualTo("Fox Owl"));
        }
    }

    [Test]
    public void GiftsAreDrawnFromWhatTheChildLacks()
    {
        using var game = Play();
        var gift = new Reward { Type = InvType.Sticker };
        Unlocks.ReserveLockedRewardType(gift);
        // Fox and Owl are owned, Bee is earnable and Cat is not rewardable, which leaves Elk
        // alone. Elk is then reserved, so the second draw finds nothing and its id stays empty.
        Assert.That(gift.Id, Is.EqualTo("Elk"), "one is no gift, one has to be earned, and the others are there");

        var nothing = new Reward { Type = InvType.Sticker };
        Unlocks.ReserveLockedRewardType(nothing);
        Assert.That(nothing.Id, Is.Empty, "nothing is promised twice");
    }

    /// <summary>The child's stickers; new ones have a star.</summary>
    private static string Own() => string.Join(' ', new[] { "Fox", "Owl", "Bee", "Cat", "Elk" }
        .Where(id => Unlocks.IsUnlocked(InvType.Sticker, id))
        .Select(id => id + (Unlocks.IsNewContent(InvType.Sticker, id) ? "*" : "")));

    /// <summary>
    /// The clock and the files are set before the managers are added, so that these start on the
    /// right day and with this content. The unlocks manager is initialised by hand and waited for,
    /// since the tests ask it at once. The caller disposes the game.
    /// </summary>
    private HeadlessGame Play(int day = 1)
    {
        var game = new HeadlessGame(dataFolder: _dataFolder);
        game.App.Clock.SetUtc(new DateTime(2026, 3, day, 10, 0, 0));
        game.Write("StickersData.json", Stickers);
        game.Write("PixelPagesData.json",
            """{ "PageSets": [ { "Pages": [ { "Id": "Boat", "Name": "Boat" }, { "Id": "Star", "Name": "Star" } ] } ] }""");
        game.Write("DefaultUnlocksData.json", Defaults);
        game.Write("AssetInformationData.json", Information);
        game.Add<AssetBundleHelperManager>();
        game.Add<DataHub>();
        game.Add<SaveManager>();
        new Node("UnlocksManager").Add<UnlocksManager>();
        game.Add<AssetManager>();
        var unlocks = Unlocks.Run(Unlocks.RunInitialization());
        game.Until(() => !unlocks.Running);
        return game;
    }
}
