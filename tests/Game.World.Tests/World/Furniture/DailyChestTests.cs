/*
 * Follows the daily chest through its day: none on the first, then one that waits, is pointed at
 * if not found, is opened once and returns the next day. The chest controller decides anew
 * whenever it is reset, so the tests change the day or the clock first and reset afterwards. A
 * second test checks that the pointer and the prompt to explore do not compete.
 */
using System.Numerics;
using Pelmora.Engine.Content;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.World.Furniture;

public sealed class DailyChestTests
{
    private static WorldChestController Chests => SceneTree.Current.FindAll<WorldChestController>().Single();
    /// <summary>
    /// Null when no chest is out; throws if more than one is, so each use also checks that rule.
    /// </summary>
    private static ChestBehavior? Waiting => Chests.Chests.SingleOrDefault(chest => chest.Node.IsActive);
    private static bool IsPointing => Managers.DialogManager.IsActiveUI("PointerDialog");

    [TestCase(1, TestName = "A chest that is found at once is never pointed at")]
    [TestCase(31, TestName = "A chest that is not found is pointed at until it is")]
    public void OneADay(int secondsToFindIt)
    {
        using var game = new HeadlessGame();
        game.StartInWorld(District.MainStreet);
        Assert.That(Waiting, Is.Null, "on the first day there is enough to see");
        FirstDay.Skip();
        Chests.Reset();
        var chest = Waiting!;
        game.LookAt(chest.Node.Position with { Y = chest.Node.Position.Y + 5, Z = District.ViewDepth });
        game.Advance(secondsToFindIt);
        // The hand appears only after 30 seconds, which the cases of 1 and 31 lie on either side
        // of.
        Assert.That(IsPointing, Is.EqualTo(secondsToFindIt > 30));

        var prizes = 0;
        Chests.Listen(SignalType.ChestSelect, _ => prizes++);
        // While another sign holds the attention, a tap must not open the chest. The hold ends
        // with the block, and the same tap works below.
        using (Attention.Take())
        {
            game.Tap(chest.TransformTarget);
            game.Advance(1);
        }

        Assert.That(prizes, Is.Zero, "not while a sign is leading elsewhere");
        game.Advance(1);
        // Who comes by does not take the touch that the hand asks for.
        if (IsPointing)
            game.HideBehindPet(chest.TransformTarget.Position);
        game.Tap(chest.TransformTarget);
        game.Advance(0.2f);
        Assert.That(chest.IsTaken);
        chest.ShowReward();
        game.Advance(2);
        Assert.That((prizes, Managers.DialogManager.IsActiveUI("RewardDialog")), Is.EqualTo((1, true)));
        Managers.DialogManager.Remove("RewardDialog");
        // Longer than the 30 seconds after which a waiting chest is pointed at, so a hand for the
        // taken one would show by now.
        game.Advance(31);
        Assert.That((IsPointing, WorldEnvironment.S_World_Environment!.IsDialogShowing), Is.EqualTo((false, false)));

        Chests.Reset();
        // A reset on the same day must not bring a second chest; only the clock moved on by a day
        // does.
        Assert.That(Waiting, Is.Null);
        game.App.Clock.SetUtc(game.App.Clock.UtcNow.AddDays(1));
        Chests.Reset();
        Assert.That(Waiting, Is.SameAs(chest));
    }

    [Test]
    public void OneHintAtATimeShowsTheWayAlsoDuringASearch()
    {
        using var game = new HeadlessGame();
        game.StartInWorld(District.MainStreet);
        FirstDay.Skip();
        Chests.Reset();
        var hidingPlace = SceneTree.Current.FindAll<QuestWorldPosition>().First();
        // Far off to the side, so the search is not solved by chance and its hints stay due.
        hidingPlace.Node.Position = new(500, 0, 0);
        hidingPlace.Setup(Assets.Current.Find<Template>("QuestFindStar")!, "FTUE", "FindStars");
        game.Advance(70);
        // Exactly one of the two hints has to show: both together fail, and so does neither.
        Assert.That(IsPointing, Is.Not.EqualTo(IsSentExploring()));

        static bool IsSentExploring() => WorldEnvironment.S_World_Environment!.ExplorePrompt!.IsShown;
    }
}
