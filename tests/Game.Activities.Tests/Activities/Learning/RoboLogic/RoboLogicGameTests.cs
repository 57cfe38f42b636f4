/*
 * Plays the cannon lesson by touch, as a child would, and checks the board, the sounds heard and
 * the dust paid. The usual path is to fill the one empty slot, tap the cannon's button and let
 * game time run until the ball has hit or left paint. Slots and Gap search the current grid on
 * each use, so what they give changes with each tile laid and each board. SkipBoard passes over
 * boards without playing them, and Shoot fires a ball that is meant to miss.
 */
using System.Numerics;
using Pelmora.Activities.Learning.RoboLogic;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Input;
using Pelmora.Engine.Platform;

namespace Pelmora.Tests.Activities.Learning.RoboLogic;

public sealed class RoboLogicGameTests() : Lesson<RoboLogicLocation>("RoboLogicGame", District.Space, -25, "CodeToTargetSign")
{
    private static List<RoboLogicInputSlot> Slots => Place.Grid.FindAll<RoboLogicInputSlot>();
    /// <summary>
    /// Single throws unless exactly one slot is empty, so a test that goes on to fill the gap must
    /// first keep it in a local.
    /// </summary>
    private static RoboLogicInputSlot Gap => Slots.Single(slot => slot.Tile == null);

    [Test]
    public void EveryBoardOfTheTableIsSolvedByTouchAndPaid()
    {
        // One board more than the table has entries, so play also goes past the end of the table.
        var boards = Place.RoundSettings.Count + 1;
        List<Picture> pictures = [];
        // A full meter would bring a chest.
        Place.RewardSize = CreativityRewardSize.Small;
        for (var board = 0; board < boards; board++)
        {
            // Read before the shot, because a solved board gives way to the next within the six
            // seconds below.
            pictures.Add(Place.BoardBG.Picture!);
            Play.LayPath();
            Play.Tap(Place.CannonButtonUp.Node);
            Play.Until(() => !Place.IsPlaying, seconds: 10);
            Play.Advance(6);
            Assert.That(All<RoboLogicBallSplatFX>(), Is.Empty);
        }

        // At the small reward size a board pays 8, so the list must hold one 8 per board: a missed
        // payment or a double one changes its length.
        Assert.That(Dust, Is.EqualTo(Enumerable.Repeat(8, boards)));
        Assert.That((Heard("RoboLogic_Splat"), Heard("RoboLogic_Spring") > 0), Is.EqualTo((0, true)));
        Assert.That(pictures.Take(4), Is.Unique);
        GoBack();
        Assert.That(Completed, Is.EqualTo(new[] { "RoboLogicGame" }));
    }

    [Test]
    public void WhoLeavesRightAfterTheHitIsPaidOnce()
    {
        Play.LayPath();
        Play.Tap(Place.CannonButtonUp.Node);
        Play.Until(() => !Place.IsPlaying, seconds: 10);
        // Leaving comes as soon as play has stopped; the five seconds after it give a second
        // payment time to show up.
        GoBack();
        Play.Advance(5);
        Assert.That(Dust, Is.EqualTo(new[] { 15 }));
    }

    [Test]
    public void PaintShowsWhereThePathWasWrong()
    {
        var gap = Gap;
        // With the gap still empty, the ball must burst at the gap itself.
        Assert.That(Vector3.Distance(Shoot().Node.Position, gap.Node.Position), Is.LessThan(0.45f));

        Drag(PathLaying.TileInDrawer(RoboLogicInputType.Up), gap.Node);
        // An Up tile in the gap sends the ball one row higher, so the paint is expected one grid
        // spacing above the gap.
        Assert.That(Vector3.Distance(Shoot().Node.Position, gap.Node.Position + Vector3.UnitY * Place.GridSpacing.Y),
            Is.LessThan(0.45f));
        Assert.That((Heard("RoboLogic_Oops"), Heard("RoboLogic_Almost"), Dust.Count), Is.EqualTo((1, 1, 0)));

        Drag(PathLaying.TileInDrawer(RoboLogicInputType.Right), gap.Node);
        // As many tiles as slots means that Right has replaced Up; had both stayed, there would be
        // one tile too many.
        Assert.That(Place.Grid.FindAll<RoboLogicInputTile>(), Has.Count.EqualTo(Slots.Count), "the wrong one has made room");
        Play.Tap(Place.CannonButtonUp.Node);
        Play.Advance(0.4f);
        // The second shot follows after 0.4 seconds, while the first ball is still flying. Both
        // take the correct path, yet only one hit may sound and 15 be paid.
        Play.Tap(Place.CannonButtonUp.Node);
        Play.Advance(0.4f);
        Assert.That(All<RoboLogicBall>(), Has.Count.EqualTo(2));
        Play.Advance(10);
        Assert.That((Heard("RoboLogic_HitTarget"), Dust.Sum()), Is.EqualTo((1, 15)));
    }

    [Test]
    public void NothingStaysInTheHandOrPressedDown()
    {
        var (gap, tiles) = (Gap, All<RoboLogicInputTile>().Count);
        // Any slot but the gap holds a tile, and dragging that tile back to the drawer must take
        // it out of the game.
        Drag(Slots.First(slot => slot != gap).Node, Place.InputDrawer);
        Assert.That(All<RoboLogicInputTile>(), Has.Count.EqualTo(tiles - 1));

        // The finger presses the button and slides to the target without lifting. The button stays
        // down until the touch ends, and ending it away from the button must not launch a ball.
        Hold(Place.CannonButtonUp.Node, Place.Target);
        Assert.That(Place.CannonButtonDown.Enabled);
        Play.Touch(TouchPhase.Ended, Fingers.PlaceOf(Place.Target));
        Play.Advance(1);
        Assert.That((Place.CannonButtonDown.Enabled, Heard("RoboLogic_Launch")), Is.EqualTo((false, 0)));

        Hold(PathLaying.TileInDrawer(RoboLogicInputType.Spring), gap.Node);
        // Losing focus ends the drag while the tile is over the gap: the tile must settle there,
        // and the drawer must offer its Spring again.
        Lifecycle.Current.Focus(false);
        Assert.That(gap.Tile?.InputType, Is.EqualTo(RoboLogicInputType.Spring));
        Assert.That(Place.GetDrawerTile(RoboLogicInputType.Spring)!.Grp.IsActive);
    }

    [Test]
    public void AChildWhoHesitatesIsShownTheTileAndThenTheButton()
    {
        Play.Advance(6);
        Assert.That((Heard("RoboLogic_Instruction"), Managers.OnboardingManager.IsPlaying), Is.EqualTo((1, true)));
        Play.LayPath();
        Play.Advance(1);
        Assert.That((Heard("RoboLogic_UseLaunch"), Managers.OnboardingManager.IsPlaying), Is.EqualTo((1, true)));
        Play.Tap(Place.CannonButtonUp.Node);
        Assert.That(Managers.OnboardingManager.Viewed, Is.SupersetOf(new[] { "RoboLogicGame_DragDrop", "RoboLogicGame_Tap" }));

        // Half a second after the shot the ball is still on its way, so leaving now shows whether
        // it is cleared away with the game.
        Play.Advance(0.5f);
        GoBack();
        Assert.That(All<RoboLogicBall>(), Is.Empty);
    }

    [Test]
    public void AWrongArrowDoesNotEndTheHelp()
    {
        var gap = Gap;
        Drag(PathLaying.TileInDrawer(RoboLogicInputType.Spring), gap.Node);
        Play.Advance(6);
        Assert.That((Heard("RoboLogic_Instruction"), Managers.OnboardingManager.IsPlaying), Is.EqualTo((1, true)));
        // A second wrong tile replaces the first, and the instruction must come again, which makes
        // two in all.
        Drag(PathLaying.TileInDrawer(RoboLogicInputType.Up), gap.Node);
        Play.Advance(7);
        Assert.That((Heard("RoboLogic_Instruction"), Managers.OnboardingManager.IsPlaying), Is.EqualTo((2, true)));
    }

    [Test]
    public void TheBoardsAreWintryOnceTheirDayOfAdventIsEarned()
    {
        Play.App.Clock.SetUtc(new(2026, 12, 20, 12, 0, 0));
        // The date alone must not change the boards; the reward of the day has to be earned too.
        Assert.That(NextCycle(), Is.SubsetOf(Place.BoardBGs));
        SaveUtil.Events.EarnReward(AdventRewards.EventId + "Day8");
        // The cycle under way when the reward is earned goes unchecked; only the one after it must
        // be wintry throughout.
        NextCycle();
        Assert.That(NextCycle(), Is.EquivalentTo(Place.HolidayBoardBGs));

        // Skips as many boards as there are ordinary backgrounds. The set drops repeats, so the
        // wintry check passes only if each holiday picture turns up within that many boards.
        HashSet<Picture> NextCycle() => [.. Place.BoardBGs.Select(_ => SkipBoard())];
    }

    [Test]
    public void ADeveloperIsShownEveryCellAndTheSolution()
    {
        // Set before the rebuild, since the new board is the one that must show them.
        Place.EditorShowGrid = Place.EditorShowPath = true;
        SkipBoard();

        Assert.That(Slots, Has.Count.EqualTo(Place.GridRows * Place.GridColumns));
        // Not.Empty is needed because All.True would also pass if no slot held a tile.
        Assert.That(Slots.Where(slot => slot.Tile != null).Select(slot => slot.Tile!.InputType == slot.InputType),
            Is.Not.Empty.And.All.True);
    }

    private Picture SkipBoard()
    {
        Place.EditorRebuildGrid = true;
        Play.Step();
        return Place.BoardBG.Picture!;
    }

    private RoboLogicBallSplatFX Shoot()
    {
        // Earlier paint may still be on the board, so the new splat is found by leaving out those
        // seen before. Single throws if the shot left none or several.
        var before = All<RoboLogicBallSplatFX>();
        Play.Tap(Place.CannonButtonUp.Node);
        Play.Advance(5);
        return All<RoboLogicBallSplatFX>().Except(before).Single();
    }
}
