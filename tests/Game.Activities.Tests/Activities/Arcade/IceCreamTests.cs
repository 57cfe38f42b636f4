/*
 * Plays the ice cream tower game through its lesson base, which opens the place from its sign and
 * supplies the play, the sounds heard and the rewards. CatchScoops moves the cone under falling
 * scoops, and its aimsOff says how far to miss, which makes a good or a clumsy player. Where only
 * the end of a round matters, the tests call OnScoopBreakOff themselves once a scoop is caught. A
 * round then runs through the fall and a cutscene with the results before the next begins.
 */
using System.Numerics;
using Pelmora.Activities.Arcade.IceCream;
using Pelmora.Engine.Input;
using Pelmora.Engine.Running;
using Pelmora.Testing.Watching;
using Pelmora.Tests.Activities.Learning;

namespace Pelmora.Tests.Activities.Arcade;

public sealed class IceCreamTests() : Lesson<IceCreamLocation>("IceCreamGame", District.MainStreet, -32, "IceCreamSign")
{
    /// <summary>
    /// The sideways lean of the top scoop, three times its Up.X, and 0 while there is no scoop. It
    /// is positive when the tower leans to the right.
    /// </summary>
    private static float Bend => Place.Stack.Top is { } top ? top.Node.Up.X * 3 : 0;

    [Test]
    public void AGoodPlayerReachesTheMoonAndLeavesWithTheBest()
    {
        // Each scoop is set against the lean to keep the tower upright. An Up.X of 0.2 gives a
        // bend of 0.6 and an aim 0.3 to the left, and the clamp keeps the miss within 0.4.
        Play.CatchScoops(until: () => Place.StackCount >= 65, speed: 14, aimsOff: _ => Math.Clamp(-Bend * 0.5f, -0.4f, 0.4f));

        var count = Place.StackCount;
        // The count goes on to 65 while the stack holds only 15 links, so the height must be taken
        // from StackCount.
        Assert.That((count, Place.Stack.Links.Count, Heard("IceCream_Encourage")), Is.EqualTo((65, 15, 1)));
        Assert.That(Place.EnvCamera.Node.Position.Y, Is.GreaterThan(50));
        GoBack();
        // Leaving a standing tower saves the record and completes the game, but brings no dust.
        Assert.That((SaveUtil.Games.GetIceCreamHighScore(), string.Join(' ', Completed), Dust.Count),
            Is.EqualTo((count, "IceCreamGame", 0)));
    }

    [Test]
    public void AClumsyPlayerTopplesIsPaidAndBeginsAgain()
    {
        Play.RestThumb(0.02f, 0.3f);
        var whim = new Chance(5);
        // The errors are drawn beforehand from a fixed seed and looked up by the number of scoops,
        // so the aim for one scoop stays the same however often it is asked for.
        var errors = Enumerable.Range(0, 400).Select(_ => whim.Range(-1.6f, 1.6f)).ToArray();
        // The condition is never met, so it is the fall of the tower that ends the catching.
        Play.CatchScoops(until: () => false, speed: 30, aimsOff: count => errors[count]);

        var count = Place.StackCount;
        Assert.That(Heard("IceCream_Tip"), Is.EqualTo(1));
        Assert.That((Place.IsPlaying, SaveUtil.Games.GetIceCreamHighScore()), Is.EqualTo((false, count)));
        Assert.That(count, Is.InRange(5, 60));
        Play.Advance(1);
        Assert.That(All<IceCreamScoop>().Where(scoop => scoop.State == IceCreamScoopState.Fell).Any(IsInView),
            "the child sees it fall");
        Play.Until(() => Place.IsCutscene);
        Assert.That(Heard("IceCream_Score_Splat"), Is.EqualTo(1), "it bursts where it goes out of sight");
        // The first stack shows this round and the second the best before it, which is 0 here.
        Assert.That((Place.ScoreStack1.ScoreNumText.Content, Place.ScoreStack2.ScoreNumText.Content),
            Is.EqualTo(($"{count}", "0")));
        Assert.That(Place.ScoreStack2.ScoreCanvas.Node.IsActive, Is.False, "there was no tower before");
        Play.Until(() => Place.IsPlaying);
        Assert.That((Place.StackCount, Dust.Count, Heard("IceCream_NewHighScore")), Is.EqualTo((0, 1, 1)));
        // With perfect aim the tower grows until the line of the best comes up, which must bear
        // the count of the fallen tower.
        Play.CatchScoops(until: () => Place.StackCount > 0 && Place.BestLine.IsActive, speed: 14, aimsOff: _ => 0);
        Assert.That((Place.IsPlaying, Place.BestNumText.Content), Is.EqualTo((true, $"{count}")));
    }

    [Test]
    public void TheTowersAreSeenAlsoWhereNothingIsEarned()
    {
        Managers.SaveManager.SaveFile!.SeenTutorials = [];
        Play.Until(() => Place.StackCount > 0);
        // Taken before the break, to compare it later with the tower among the results.
        var scoop = Place.Stack.Links[0].Scoop.Picture;
        Place.OnScoopBreakOff();
        Play.Until(() => Heard("IceCream_NewHighScore") == 1);
        Assert.That(Place.ScoreStack1.TopScoops[0].Picture, Is.EqualTo(scoop), "it is the child's own tower");
        // The cutscene must still be running 2.6 seconds after the praise began.
        Play.Advance(2.6f);
        Assert.That(Place.IsCutscene, "the praise is heard to its end");
        Play.Until(() => Place.IsPlaying);
    }

    [TestCase("ToppingFudge", "IceCream_Topping_Sauce")]
    [TestCase("ToppingCookie", "IceCream_Topping_Treat")]
    public void AToppingStaysOnTheTopScoop(string name, string sound)
    {
        Play.Until(() => Place.StackCount > 0);
        var scoop = Place.Stack.Top!;
        var topping = Place.Toppings.Single(template => template.Name == name).Spawn().Get<IceCreamTopping>();
        // The topping starts above the top scoop and a little to the side, so it has to fall and
        // be caught by itself.
        topping.Node.Position = scoop.Node.Position + new Vector3(0.3f, 1.6f, 0);
        topping.Setup(Place, new());
        Play.Advance(2);

        Assert.That((scoop.Topping, Heard(sound)), Is.EqualTo((topping, 1)));
        Assert.That(Vector3.Distance(topping.Node.Position, scoop.Node.Position), Is.LessThan(1));
    }

    [Test]
    public void TheConeWaitsUnderAFingerThatLiesStillWhateverBrushesTheScreen()
    {
        Play.Touch(TouchPhase.Began, 0.5f, 0.3f, finger: 5, steps: 2);
        Play.Touch(TouchPhase.Moved, 0.7f, 0.3f, finger: 5, steps: 2);
        // Time for the cone to settle, so that a later change can only come from the tap.
        Play.Advance(1);
        var cone = Place.Cone.Node.Position.X;
        Play.Tap(0.2f, 0.5f);
        Play.Advance(0.5f);
        // The tap was left of the middle. Had it steered, the cone would not have stayed right of
        // 1.
        Assert.That(Place.Cone.Node.Position.X, Is.GreaterThan(1).And.EqualTo(cone).Within(0.5f));
    }

    [Test]
    public void TheConeFollowsAFingerThatCameBeforeTheRound()
    {
        Play.Until(() => Place.StackCount > 0);
        Place.OnScoopBreakOff();
        Play.Until(() => Place.IsCutscene);
        // The finger goes down during the cutscene, so the new round sees no beginning of the
        // touch, only its move.
        Play.Touch(TouchPhase.Began, 0.5f, 0.2f);
        Play.Until(() => Place.IsPlaying);
        Play.Touch(TouchPhase.Moved, 0.7f, 0.2f, steps: 30);
        Assert.That(Place.Cone.Node.Position.X, Is.GreaterThan(1));
    }

    /// <summary>The tower grows by itself meanwhile, and the hand of the lesson stays in view.</summary>
    [Test]
    public void WhoTouchesNothingIsShownHowToCatchAndNotWarned()
    {
        Play.Until(() => Heard("IceCream_Swipe") == 3);
        Play.Advance(2);
        Assert.That((Place.StackCount > 5, Hands.Shown != null, Heard("IceCream_Tip")), Is.EqualTo((true, true, 0)));
    }

    [Test]
    public void WhoLeavesDuringTheFallSeesNoResultsButIsPaid()
    {
        Play.Until(() => Place.StackCount > 0);
        Place.OnScoopBreakOff();
        // Long enough for the tower to be falling, but too early for the results. The round is
        // over by then, so it is paid.
        Play.Advance(2.8f);
        GoBack();
        Assert.That((Dust.Count, Heard("IceCream_NewHighScore")), Is.EqualTo((1, 0)));
    }

    private static bool IsInView(IceCreamScoop scoop) =>
        Place.EnvCamera.WorldToViewport(scoop.Node.Position) is { X: > 0 and < 1, Y: > 0 and < 1 };
}
