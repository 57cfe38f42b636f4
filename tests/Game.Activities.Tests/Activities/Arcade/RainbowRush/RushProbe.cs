/*
 * Rides the slide with seeds 1 to 4, once clumsily and once well, and writes time, score,
 * difficulty and sound counts to the test progress. It asserts nothing, so its result is the
 * printed lines.
 */
using Pelmora.Engine.Running;

namespace Pelmora.Tests.Activities.Arcade.RainbowRush;

public sealed class RushProbe
{
    [Test]
    public void Balance()
    {
        for (var seed = 1; seed <= 4; seed++)
        {
            foreach (var kind in new[] { "clumsy", "good" })
            {
                // Both kinds of rider get a fresh game with the same seed, which keeps their lines
                // comparable.
                using var play = new RushPlay(seed);
                float seconds;
                if (kind == "still") { var f = 0; for (; f < 400 * 60 && !play.IsOver; f++) play.Game.Step(); seconds = f / 60f; }
                else seconds = play.Ride(kind == "clumsy" ? new Chance(seed) : null, 400);
                TestContext.Progress.WriteLine($"{seed} {kind}: {seconds:0} s, score {RushPlay.Place.FillMeter.Score}, difficulty {RushPlay.Place.DifficultyController.CurrentDifficulty}, hits {play.Heard("RainbowRushHitObstacle")} falls {play.Heard("RainbowRushFallOffTrack")} walls {play.Heard("RainbowRushSmashIntoWall")} right {play.Heard("RainbowRushCollectCorrectCrayon")} wrong {play.Heard("RainbowRushCollectIncorrectCrayon")} rainbow {play.Heard("RainbowRushRRMode")}");
            }
        }
    }
}
