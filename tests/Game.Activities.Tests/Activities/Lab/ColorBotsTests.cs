/*
 * Plays Color Bots through the game state and helpers of the Lesson base and of FactoryWork, such
 * as ServeRobot and WaitingRobots. The tests follow a round from serving robots to the cutscene
 * and its payment, and then the side paths: leaving early, wrong buckets, robots that give up, the
 * hint, and a single colour.
 */
using Pelmora.Activities.Lab.ColorBots;
using Pelmora.Engine.Values;
using Pelmora.Tests.Activities.Learning;
using static Pelmora.Testing.FactoryWork;

namespace Pelmora.Tests.Activities.Lab;

public sealed class ColorBotsTests() : Lesson<ColorBotsLocation>("ColorBotsGame", District.Space, -36, "ColorBotsSign")
{
    [Test]
    public void RobotsAreServedByTouchUntilTheMachineMakesTheirCrayons()
    {
        // Null in the first round, when the old crayons need only differ from the new paint. In
        // the second they must show the paint of the first.
        Color? before = null;
        foreach (var count in new[] { 3, 4 })
        {
            Assert.That(All<ColorBotsObjective>().Count(mark => mark.Objective.Node.IsActive), Is.EqualTo(count));
            var paint = default(Color);
            // Each robot overwrites the paint, so the crayons are compared with the colour of the
            // last one served.
            for (var i = 0; i < count; i++)
                paint = Play.ServeRobot();
            Play.Until(() => Place.IsCutscene, seconds: 5);
            // Completion is signalled before the cutscene and the dust follows later, so equal
            // counts mean that this round has been paid.
            Play.Until(() => Dust.Count == Completed.Count, seconds: 20);
            Assert.That(Place.CutsceneNewCrayons.Select(crayon => crayon.CurrentColor), Is.All.EqualTo(paint));
            Assert.That(Place.CutsceneLastCrayons.Select(crayon => crayon.CurrentColor),
                before is { } last ? Is.All.EqualTo(last) : Is.All.Not.EqualTo(paint));
            before = paint;
            Play.Until(() => Place.IsPlaying, seconds: 20);
        }

        Assert.That(Completed, Is.EqualTo(new[] { "ColorBotsGame", "ColorBotsGame" }));
        GoBack();
        // Two rounds give 2 dust, and 3 + 4 robots give 7 correct sounds.
        Assert.That((Dust.Count, Heard("ColorBots_Correct")), Is.EqualTo((2, 7)));
        Assert.That(All<ColorBotsRobot>(), Is.Empty);
    }

    [Test]
    public void WhoLeavesWhileTheLastRobotFliesOffIsPaidOnce()
    {
        for (var i = 0; i < 3; i++)
            Play.ServeRobot();
        // Stops in the gap between the completion signal and the start of the cutscene.
        Play.Until(() => Completed.Count > 0);
        Assert.That(Place.IsCutscene, Is.False);
        GoBack();
        // Leaves time for a second payment to show itself.
        Play.Advance(5);
        Assert.That(Dust, Has.Count.EqualTo(1));
    }

    [Test]
    public void AWrongBucketIsRefusedAndAWantedOneComesBack()
    {
        Play.Until(() => WaitingRobots.Length == 1);
        var robot = WaitingRobots[0];
        var wanted = BucketFor(robot);
        var platform = wanted.Platform!;
        // Dropped on another bucket instead of a robot, it must return to its own platform with
        // its pattern unchanged.
        Drag(wanted.Node, OfferedBuckets.First(bucket => bucket != wanted).Node);
        Play.Advance(2);
        Assert.That((platform.BucketsColorPattern, platform.IsDown), Is.EqualTo((robot.ColorPattern, false)));

        var wrong = OfferedBuckets.First(bucket => !robot.ColorPattern!.Equals(bucket.ColorPattern));
        // Read before the drag, because a refused bucket gives way to one with another pattern.
        var (other, refused) = (wrong.Platform!, wrong.ColorPattern);
        Drag(wrong.Node, robot.LED);
        Assert.That(robot.CurrentAnim, Is.EqualTo(ColorBotsRobotAnim.Incorrect));
        Play.Advance(2);
        Assert.That((robot.Active, robot.CurrentAnim), Is.EqualTo((true, ColorBotsRobotAnim.Idle)));
        // Both drags end in a drop sound, but only the one onto the robot is judged incorrect.
        Assert.That((Heard("ColorBots_Incorrect"), Heard("ColorBots_Drop")), Is.EqualTo((1, 2)));
        Assert.That(other.BucketsColorPattern, Is.Not.EqualTo(refused));
        Assert.That(OfferedBuckets.Select(bucket => bucket.ColorPattern).Distinct().Count(), Is.EqualTo(5));
        Play.ServeRobot();
        Assert.That(Heard("ColorBots_Correct"), Is.EqualTo(1));
    }

    [Test]
    public void ARobotThatWaitsInVainMakesRoomForAnother()
    {
        Place.RobotWaitTime = new(1, 1);
        Play.Until(() => Heard("ColorBots_TimeOut") == 1);
        // Raised as soon as the first robot has given up, so that its successor stays long enough
        // to be checked.
        Place.RobotWaitTime = new(40, 40);
        Play.Until(() => WaitingRobots.Length == 0);
        Play.Until(() => WaitingRobots.Length == 1);
        Assert.That(BucketFor(WaitingRobots[0]), Is.Not.Null);
        // A robot that gave up was not served, so all three objective marks remain.
        Assert.That(All<ColorBotsObjective>().Count(mark => mark.Objective.Node.IsActive), Is.EqualTo(3));
    }

    [Test]
    public void WhoHasServedARobotIsNotToldHow()
    {
        Play.ServeRobot();
        // The next test hears the hint within 15 seconds when nobody is served, so silence for
        // that long means it was dropped.
        Play.Advance(15);
        Assert.That(Heard("ColorBots_DragColor"), Is.Zero);
    }

    [Test]
    public void TheHandStopsAllPatienceUntilItsBucketIsDelivered()
    {
        Play.Until(() => Heard("ColorBots_DragColor") == 1, seconds: 15);
        var timer = WaitingRobots[0].Door!.Timer;
        var progress = timer.Progress;
        Play.Advance(2);
        Assert.That((timer.Progress, Managers.OnboardingManager.IsPlaying), Is.EqualTo((progress, true)));
        Play.ServeRobot();
        Assert.That(Managers.OnboardingManager.Viewed, Does.Contain("ColorBotsGame_DragDrop"));
        Play.Until(() => WaitingRobots.Length == 1);
        Play.Advance(3);
        // Below 1 after three seconds, the timer shows that patience runs again.
        Assert.That(WaitingRobots[0].Door!.Timer.Progress, Is.LessThan(1));
    }

    [Test]
    public void OneColourForAllStillMakesAGame()
    {
        GoBack();
        Managers.DataHub.GetData<ColorsData>()!.ColorBotsColors = ["72"];
        Managers.LocationManager.GoTo("ColorBotsGame");
        Play.Until(() => Launch.IsShowing("ColorBotsGame") && Launch.IsIdle);
        // One colour and one null pattern leave a single combination, so the buckets cannot differ
        // as they do in a usual game.
        Place.Patterns = [null];
        for (var i = 0; i < 3; i++)
            Play.ServeRobot();
        Play.Until(() => Place.CurrentRound == 1, seconds: 30);
    }
}
