/*
 * Follows creativity dust from the moment it is earned to the meter, the prize chest and the saved
 * record. Settle puts the meter and the count of prizes at a known start, three prizes if none are
 * given, and AddCreativityDust answers through a callback once its dust has had its turn.
 * PlayAlong moves the game on, chests included, until a condition holds. The tests set the clock
 * and the time of the last prize, because the first dust of a day fills the whole meter.
 */
using Pelmora.Engine.Platform;
using static Pelmora.Progression.Rewards.CreativityFillReturnType;
using static Pelmora.Tests.Progression.Earning;

namespace Pelmora.Tests.Progression;

public sealed class DustTests
{
    /// <summary>
    /// Medium is worth 15, which gives 45, 30 and 15 after one, two and three prizes. Large is
    /// worth 35: from 95 it reaches 130, wins a prize and leaves 30. After a single prize the rest
    /// is dropped, so 80 ends at 0.
    /// </summary>
    [TestCase(0, 0, CreativityRewardSize.Small, 0, 1, TestName = "The first dust of all earns a prize")]
    [TestCase(1, 0, CreativityRewardSize.Medium, 45, 1, TestName = "After one prize dust counts three times")]
    [TestCase(1, 80, CreativityRewardSize.Large, 0, 2, TestName = "That never spills over")]
    [TestCase(2, 0, CreativityRewardSize.Medium, 30, 2, TestName = "After two it counts twice")]
    [TestCase(3, 0, CreativityRewardSize.Medium, 15, 3, TestName = "From then on once")]
    [TestCase(3, 95, CreativityRewardSize.Large, 30, 4, TestName = "What spills over stays")]
    [TestCase(3, 0, CreativityRewardSize.TwoStepFill, 99, 3, TestName = "The first of two steps")]
    [TestCase(3, 99, CreativityRewardSize.TwoStepFill, 99, 4, TestName = "The second of two steps")]
    public void DustFillsTheMeter(int prizes, int meter, CreativityRewardSize size, int meterAfter, int prizesAfter)
    {
        using var game = new HeadlessGame();
        game.Begin();
        Settle(meter, prizes);
        List<CreativityFillReturnType> heard = [];
        Rewards.AddCreativityDust(size, heard.Add);
        game.PlayAlong(() => heard.Count > 0);
        game.Advance(1);

        // The answer tells whether the dust won a prize or only moved the meter.
        Assert.That(heard, Is.EqualTo(new[] { prizesAfter > prizes ? RewardContinue : FillMeter }));
        Assert.That((Record.CreativityMeter, Record.TotalRewards), Is.EqualTo((meterAfter, prizesAfter)));
        // The file is read while the game still runs, so the value must have been written without
        // waiting for a proper exit.
        Assert.That(File.ReadAllText(Managers.SaveManager.SaveFilePath), Does.Contain($"\"_creativityMeter\":{meterAfter},"),
            "computers get switched off");
        // The bar is 7.5 wide per point, so 45 points give 337.5. The tolerance of half a unit
        // leaves room for rounding.
        Assert.That(HeadlessGame.Find("Bar/Fill")!.Box!.Size.X, Is.EqualTo(meterAfter * 7.5).Within(0.5));
        Assert.That(Launch.IsShowing("RewardFillDialog"), Is.False);
    }

    /// <summary>
    /// Fourteen hours after noon it is two in the morning of the next day. With -72 the clock
    /// stands three days before the last prize, and that must not block the daily gift until the
    /// date is reached.
    /// </summary>
    [TestCase(14, 100, TestName = "The first dust of the next day fills the meter")]
    [TestCase(-72, 100, TestName = "So it does when the last prize was won on a date that is yet to come")]
    public void TheDayCounts(int hoursLater, int dust)
    {
        using var game = new HeadlessGame();
        game.Begin();
        Settle();
        game.App.Clock.SetUtc(Noon.AddHours(hoursLater));
        Assert.That(Rewards.GetAmountForSize(CreativityRewardSize.Small), Is.EqualTo(dust));
    }

    [Test]
    public void ASeasonHurriesItsPrizes()
    {
        using var game = new HeadlessGame();
        game.App.Clock.SetUtc(Noon);
        game.Start(Place);
        game.Until(() => Launch.IsShowing(Place) && Launch.IsIdle);
        FirstDay.Skip();
        Settle();
        Managers.ThemeManager.ManuallySetActiveTheme("sharks");
        game.Advance(1);
        Rewards.AddCreativityDust(CreativityRewardSize.Medium);
        game.Advance(4);
        // Medium is worth 15 after three prizes, and the theme makes it half as much again, 22.5.
        Assert.That(Record.CreativityMeter, Is.EqualTo(22), "22.5 goes to the even neighbour");

        game.OpenChest();
        Assert.That(Managers.ThemeManager.CurrentTheme!.IsRewardFromTheme(Won.Single()), Is.True, Won.Single().ID);
        Assert.That((Record.CurrentThemeRewardCount, Record.LastRewardIndex), Is.EqualTo((1, -1)));
    }

    [Test]
    public void NothingIsEarnedBeforeTheTutorials()
    {
        using var game = new HeadlessGame();
        game.Begin();
        Managers.SaveManager.SaveFile!.SeenTutorials.Clear();
        List<CreativityFillReturnType> heard = [];
        Rewards.AddCreativityDust(50, heard.Add);
        // The refusal comes within the call itself, before any time has passed. The four seconds
        // after it make sure that nothing arrives late.
        Assert.That(heard, Is.EqualTo(new[] { Fail }));
        game.Advance(4);
        Assert.That(Record.CreativityMeter, Is.Zero);
    }

    [Test]
    public void DustThatComesMeanwhileWaitsItsTurn()
    {
        using var game = new HeadlessGame();
        game.Begin();
        Settle(meter: 10);
        // Yesterday's prize makes the first Small of today fill the meter from 10, which opens the
        // chest that the others have to wait for.
        Record.LastRewardTime = Noon.AddDays(-1).Ticks;
        List<string> heard = [];
        Rewards.AddCreativityDust(CreativityRewardSize.Small, result => heard.Add($"first {result}"));
        game.Advance(1);
        Rewards.AddCreativityDust(CreativityRewardSize.Small, result =>
        {
            heard.Add($"second {result}");
            // Asked for inside an answer, this dust goes to the end of the line, behind the third,
            // which was added while the first chest was open.
            Rewards.AddCreativityDust(1, again => heard.Add($"fourth {again}"));
        });
        game.Until(() => Reveal != null);
        Rewards.AddCreativityDust(20, result => heard.Add($"third {result}"));
        Rewards.GiveNextReward(worldChest: true);
        game.PlayAlong(() => heard.Count == 4 && Reveal == null);

        Assert.That(heard,
            Is.EqualTo(new[] { "first RewardContinue", "second FillMeter", "third FillMeter", "fourth FillMeter" }));
        // The first dust empties the meter with its prize, then 8, 20 and 1 make 29. The prize of
        // the filled meter and that of the world chest bring three to five.
        Assert.That((Record.CreativityMeter, Record.TotalRewards), Is.EqualTo((29, 5)));
        Assert.That(game.Sounds.Count(sound => sound == "TreasureChest_PrizeBurst"), Is.EqualTo(2), "both chests were seen");
    }

    [Test]
    public void DustWaitsForAChestThatWantsATap()
    {
        using var game = new HeadlessGame();
        game.Begin();
        Settle();
        Rewards.GiveNextReward(worldChest: true);
        game.Until(() => Reveal != null);
        game.Advance(1);
        var isPaid = false;
        Rewards.AddCreativityDust(CreativityRewardSize.Fill, _ => isPaid = true);
        // The chest stands untouched for four seconds before PlayAlong goes on. Its prize is the
        // fourth, and the filled meter wins the fifth.
        game.Advance(4);
        game.PlayAlong(() => isPaid);
        Assert.That(Record.TotalRewards, Is.EqualTo(5));
    }

    [TestCase(true, TestName = "Dust on its way outlives the closing of the window")]
    [TestCase(false, TestName = "Dust on its way outlives a restart")]
    public void DustOnItsWayIsKept(bool closesWindow)
    {
        using var game = new HeadlessGame();
        game.Begin();
        Settle(meter: 50);
        var answers = 0;
        Rewards.AddCreativityDust(20, _ => answers++);
        Rewards.AddCreativityDust(40, _ => answers++);
        // After one second the dust has not all arrived, which is the moment to interrupt it.
        game.Advance(1);
        if (closesWindow)
            Lifecycle.Current.Close();
        else
            Rewards.ShutDown();
        // 50, 20 and 40 would make 110, but the meter stops at 100 and keeps the chest for later.
        Assert.That(Record.CreativityMeter, Is.EqualTo(100));
        if (closesWindow)
            return;
        game.Advance(5);
        // Each callback is answered just once, and the dust is not added again.
        Assert.That((answers, Record.CreativityMeter), Is.EqualTo((2, 100)));
    }

    /// <summary>
    /// On the same day the waiting chest brings the fourth prize, and two Smalls of 8 make 16. A
    /// day later the first dust also fills the meter for that day, so there is a fifth prize, and
    /// only the second Small is left as 8.
    /// </summary>
    [TestCase(0, 4, 16, TestName = "A chest that was won and not seen comes with the next dust")]
    [TestCase(1, 5, 8, TestName = "On the next day it does not take the place of that day's own")]
    public void AChestThatWaits(int daysLater, int prizes, int meter)
    {
        using var game = new HeadlessGame();
        game.Begin();
        Settle();
        Record.LastRewardTime = Noon.AddDays(-1).Ticks;
        Rewards.AddCreativityDust(CreativityRewardSize.Small);
        game.Advance(1);
        // The meter is full by now but its chest has not been opened, so the prize is still owed.
        Rewards.ShutDown();

        game.App.Clock.SetUtc(Noon.AddDays(daysLater));
        var answers = 0;
        for (var rounds = 1; rounds <= 2; rounds++)
        {
            Rewards.AddCreativityDust(CreativityRewardSize.Small, _ => answers++);
            game.PlayAlong(() => answers == rounds);
        }

        Assert.That((Record.TotalRewards, Record.CreativityMeter), Is.EqualTo((prizes, meter)));
    }

    [Test]
    public void AChestWhoseTurnDidNotComeStaysOutOfAGame()
    {
        using var game = new HeadlessGame();
        game.Begin(location: "LabMap");
        Settle(meter: 100);
        // Attention is held for the whole journey, so the chest gets no turn on the ActivityMap.
        // Once it is released the child is in a game, where the chest must not open.
        using (Attention.Ask(Moment.Arrival))
        {
            foreach (var place in new[] { "ActivityMap", Place })
            {
                Managers.LocationManager.GoTo(place);
                game.Reach(place);
            }
        }

        game.Advance(3);
        Assert.That(Launch.IsShowing("RewardFillDialog"), Is.False);
    }

    [Test]
    public void AChestThatWaitsComesToTheNextPlaceWithAMeter()
    {
        using var game = new HeadlessGame();
        game.Begin(location: "LabMap");
        Settle();
        Record.LastRewardTime = Noon.AddDays(-1).Ticks;
        Rewards.AddCreativityDust(CreativityRewardSize.Small);
        Rewards.ShutDown();
        game.Advance(3);
        // The LabMap has no meter to show, so the full one stays at 100 and the prize is not
        // counted. Both change only when the ActivityMap is reached.
        Assert.That((Record.TotalRewards, Record.CreativityMeter), Is.EqualTo((3, 100)));
        Managers.LocationManager.GoTo("ActivityMap");
        game.PlayAlong(() => Record.TotalRewards == 4);
        Assert.That(Record.CreativityMeter, Is.Zero);
    }

    [Test]
    public void GrownUpsAreAskedForARatingOnceAfterTheThirdPrize()
    {
        using var game = new HeadlessGame();
        ServiceSettings.Current = new() { Links = { StoreAddress = "https://store.example/details" } };
        game.Begin();
        Rewards.AllowRateAppForKids = true;
        // ToList runs the four turns once, here. Left lazy, the sequence would open more chests
        // each time it is read.
        var asked = Enumerable.Range(0, 4).Select(turn =>
        {
            game.OpenChest();
            Rewards.EvaluateShowRateApp();
            game.Advance(1);
            var isAsked = Managers.DialogManager.IsActiveUI(GrownUpGate.DialogName);
            // The gate is taken away after each turn, so that the next one sees only what it has
            // caused itself.
            Managers.DialogManager.Remove(GrownUpGate.DialogName);
            game.Advance(1);
            return isAsked;
        }).ToList();
        Assert.That(asked, Is.EqualTo(new[] { false, false, true, false }));
    }
}
