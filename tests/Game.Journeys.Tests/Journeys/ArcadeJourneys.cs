/*
 * Plays each arcade activity from the world to its end and checks what is still there when the
 * child is home. Journey prepares the game and the way there; ComeHome closes and reopens the
 * game, so dust and high scores checked after it come from the save.
 */
using Pelmora.Activities.Arcade.IceCream;
using Pelmora.Activities.Pet.DanceClub;
using Pelmora.Activities.Pet.Dash;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Journeys;

public sealed class ArcadeJourneys : Journey
{
    [Test]
    public void ATowerOfIceCreamTopples()
    {
        GoByMenu(PetActivityType.IceCream);
        // Whoever always misses by as much would catch nothing more once the tower leans.
        Play.CatchScoops(until: () => false, speed: 30, aimsOff: _ => 1.3f * MathF.Sin((float)Play.App.Clock.UnscaledSeconds));
        // Read while the tower still stands, since the place is gone after ComeHome.
        var scoops = Place<IceCreamLocation>().StackCount;
        AwaitDust();
        Assert.That(ComeHome().Dust, Is.EqualTo(15));
        Assert.That(SaveUtil.Games.GetIceCreamHighScore(), Is.EqualTo(scoops).And.Positive);
    }

    [Test]
    public void TheCaterpillarFindsAllCritters()
    {
        GoBySign(PetActivityType.ColorCritters);
        Play.ClearTheLeaf();
        AwaitDust();
        Assert.That(ComeHome().Dust, Is.EqualTo(15));
    }

    [Test]
    public void APictureIsPutTogether()
    {
        GoByMenu(PetActivityType.Puzzle);
        Play.SolvePuzzle();
        Assert.That(ComeHome().Dust, Is.EqualTo(15));
    }

    [Test]
    public void ThePetRunsAndCatchesCrayons()
    {
        GoBySign(PetActivityType.PetDash);
        var dash = Place<PetDashLocation>().DashGameRef;
        // Three crayons are enough to end the run, which keeps the test short.
        dash.TargetCrayons = 3;
        // Taps the middle every 0.4 seconds until the activity reports that it is complete, which
        // Journey gathers in Completed.
        while (Completed.Count == 0)
        {
            Play.Tap(0.5f, 0.5f);
            Play.Advance(0.4f);
        }

        AssertThePetHasCome();
        AwaitDust();
        Assert.That(ComeHome().Dust, Is.EqualTo(15));
    }

    [Test]
    public void ThePetWinsARoundOfTheDanceOff()
    {
        GoByMenu(PetActivityType.SimonDance);
        var club = Place<DanceLocation>();
        Play.Until(() => club.VersusRecord.LocalPosition.X < 0);
        Play.Tap("VersusAlbum");
        Play.AwaitTurn(round: 1);
        AssertThePetHasCome();
        // One right step wins the first round; the second is lost on purpose, so the high score is
        // 1.
        Play.TapPad(DanceOffs.DanceOff.CurrentSequence[0]);
        Play.LoseDanceOff(round: 2);
        Assert.That(ComeHome().Dust, Is.Positive);
        Assert.That(SaveUtil.Games.GetSimonHighScore(), Is.EqualTo(1));
    }

    [Test]
    public void ThePetSlidesUntilItsPaintIsGone()
    {
        GoBySign(PetActivityType.RainbowRush);
        AssertThePetHasCome();
        Play.Until(() => SlideRider.IsOver, seconds: 300);
        // Taken before going home, to compare the score on the meter with the one that was saved.
        var score = SlideRider.Place.FillMeter.Score;
        ComeHome();
        Assert.That(SaveUtil.Scores.DataSet.GetIntScore("rainbow_rush_score"), Is.EqualTo(score).And.Positive);
    }

    /// <summary>
    /// The pet chosen on the way must be among the active characters, not merely loaded.
    /// </summary>
    private void AssertThePetHasCome() =>
        Assert.That(SceneTree.Current.FindAll<Character>().Where(one => one.Node.IsActive)
            .Select(one => one.Id), Does.Contain(Pet));
}
