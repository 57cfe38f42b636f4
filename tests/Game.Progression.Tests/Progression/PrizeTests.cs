/*
 * Opens reward chests in a headless game and checks what comes out. One test opens 420 chests to
 * see the whole stock won and eggs fill the rest; the others give a short schedule or settled
 * state and compare a few prizes or saved fields. A HeadlessGame has to be begun first, since
 * Rewards, Record, Won and the Managers are read from the running game.
 */
using static Pelmora.Tests.Progression.Earning;

namespace Pelmora.Tests.Progression;

public sealed class PrizeTests
{
    [Test]
    public void EverythingIsWonExactlyOnceAndThenComeEggs()
    {
        using var game = new HeadlessGame();
        game.Begin();
        var eggs = Rewards.NewEggs;
        List<InvType> kinds = [];
        while (kinds.Count < 420)
        {
            // Counts 4, 9, 14 and so on come from the world, so both sorts of chest draw on the
            // stock within one run.
            kinds.Add(game.OpenChest(inWorld: kinds.Count % 5 == 4));

            // As after a merge with the cloud copy, which forgets what was set aside.
            if (kinds.Count % 7 == 0)
                Rewards.Run(Managers.UnlocksManager.RefreshSaveData());
        }

        // Filters by what is unlocked by default, not by what is unlocked now, so the list still
        // holds the prizes won during the run.
        var toWin = Managers.DataHub.GetData<UnlocksData>()!.UnlockableTypes
            .SelectMany(kind => NamesItemAttribute.Catalogue(kind).Select(item => new InventoryKey(kind, item.Id)))
            .Where(key => !Managers.UnlocksManager.GetUnlockState(key.InvType, key.ID).DefaultUnlocked
                && Managers.AssetManager.IsRewardable(key.ID, key.InvType));
        // Order does not matter, but a prize won twice or never makes the two collections differ.
        Assert.That(Won, Is.EquivalentTo(toWin));
        Assert.That(kinds.Count(kind => kind != InvType.Egg), Is.EqualTo(Won.Count).And.AtLeast(330),
            "a score of them belongs to seasons, which are left out here");
        Assert.That(Rewards.NewEggs - eggs, Is.EqualTo(kinds.Count - Won.Count));
        // Six groups of 60 chests must each hold 6 to 12 eggs; a total alone would not notice eggs
        // that come all at once.
        Assert.That(kinds.Take(360).Chunk(60).Select(chests => chests.Count(kind => kind == InvType.Egg)), Has.All.InRange(6, 12),
            "until all is won, not only at first");
    }

    [TestCase("2, 2, 19", "Sticker Sticker Egg Sticker", TestName = "The schedule goes round")]
    [TestCase("0, 1", "Stamp Stamp", TestName = "A kind with nothing to win is skipped")]
    [TestCase("15", "Instrument Egg Egg", TestName = "Eggs come when nothing is left, though none is scheduled")]
    [TestCase("", "Egg Egg", TestName = "An empty schedule gives eggs")]
    public void TheScheduleSaysWhatComes(string schedule, string prizes)
    {
        using var game = new HeadlessGame();
        game.Begin(schedule);

        // Of the four instruments, the chests of the world have set aside one and the meter three.
        if (schedule == "15")
            _ = (game.OpenChest(), game.OpenChest());
        // For schedule 15 the two chests above leave one of the meter's three instruments, hence
        // one Instrument and then eggs.
        Assert.That(string.Join(' ', prizes.Split(' ').Select(_ => game.OpenChest()).ToList()), Is.EqualTo(prizes));
    }

    [Test]
    public void AKindWithoutAPictureIsPassedOver()
    {
        using var game = new HeadlessGame();
        game.Write("DefaultUnlocksData.json", """{ "UnlockableTypes": [3] }""");
        game.Begin("3, 19");
        Assert.That(game.OpenChest(), Is.EqualTo(InvType.Egg));
        // The two warnings prove that kind 3 was tried and given up, and not simply left out.
        game.ExpectWarning("Count not find Thumbnail Icon name for Reward: ");
        game.ExpectWarning("[RewardMgr] Icon failed to load for Reward: ");
    }

    [TestCase(false)]
    [TestCase(true)]
    public void AChestOfTheWorldLeavesTheMeterAlone(bool isFished)
    {
        using var game = new HeadlessGame();
        game.Begin();
        Settle(meter: 40);
        Rewards.GiveNextReward(worldChest: true, isFished);
        game.PlayAlong(() => Reveal == null);

        Assert.That((Record.CreativityMeter, Record.LastRewardTime, Record.LastRewardIndex, Record.LastWorldRewardIndex),
            Is.EqualTo((40, Noon.Ticks, -1, 0)));
        // Just one of the two times is stamped, depending on isFished.
        Assert.That((Record.LastFishingRewardTime > 0, Record.LastWorldRewardTime > 0), Is.EqualTo((isFished, !isFished)));
        Assert.That(game.Sounds, Does.Contain("SpecialChest").And.No.Member("TreasureChest_MeterOpen"));
    }

    [Test]
    public void ATesterChoosesWhereTheScheduleGoesOn()
    {
        using var game = new HeadlessGame();
        game.Begin("2, 1, 19, 5, 11");
        Managers.DialogManager.ShowAsync("RewardScheduleDialog", "Dialog");
        game.Advance(0.1f);
        var dialog = Managers.DialogManager.GetDialog("RewardScheduleDialog")!;
        game.Tap(dialog.Modules[3].Node);
        game.Advance(0.5f);

        var marked = dialog.Modules.Cast<RewardSched_Module>().Where(row => row.Background.Color.R == 0)
            .Select(row => row.Label.Content);
        // Row 3 holds kind 5, shown as Page. The next chest takes entry 4, the AccessoryUI, and
        // the one after goes round to entry 0, the Sticker.
        Assert.That(marked, Is.EqualTo(new[] { "Page" }));
        Assert.That((game.OpenChest(), game.OpenChest()), Is.EqualTo((InvType.AccessoryUI, InvType.Sticker)));
    }
}
