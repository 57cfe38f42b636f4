/*
 * Draws requests and choices from a shape dealer for thousands of seeds and checks that they are
 * fair. A round begins with BeginObject and then repeats DrawRequest, DrawChoices and Collect
 * until nothing is left to collect.
 */
using Pelmora.Activities.Learning.Shapes;
using Pelmora.Engine.Running;
using Pelmora.Engine.Values;

namespace Pelmora.Tests.Activities.Learning.Shapes;

public sealed class ShapeDealerTests
{
    private static readonly ShapesType[] Decoys = [ShapesType.Star, ShapesType.Hexagon, ShapesType.Heart];

    [TestCase(7, 3, 20, TestName = "Requests as the game makes them")]
    [TestCase(7, 3, 100, TestName = "Requests by colour alone, also when the unused colours run out")]
    [TestCase(2, 3, 100, TestName = "Requests with fewer colours than choices")]
    [TestCase(7, 12, 50, TestName = "Requests with more choices than there are shapes")]
    public void EveryShapeIsAskedForOnceAmongChoicesThatDiffer(int colors, int count, int sameShapePercent)
    {
        // Hues go up in eighths, so seven colours end at 6/8 and none reaches 1, which would be
        // the same red as 0.
        var palette = Enumerable.Range(0, colors).Select(index => Color.FromHsv(index / 8f, 1, 1)).ToArray();
        var wanted = Enum.GetValues<ShapesType>().Except(Decoys).ToArray();
        // A seed gives one request per wanted shape, so dividing by their number keeps the total
        // just above 10,000 requests.
        for (var seed = 0; seed < 10_000 / wanted.Length + 1; seed++)
        {
            var dealer = new ShapeDealer(new Chance(seed), palette, Decoys);
            dealer.BeginObject(wanted);
            List<ShapeColorSetting> asked = [];
            while (!dealer.IsAllCollected)
            {
                var request = dealer.DrawRequest();
                var choices = dealer.DrawChoices(request, count, sameShapePercent);
                // Choices differ either by colour alone or by shape throughout: three choices may
                // show one shape or three, but not two.
                var shapes = choices.DistinctBy(choice => choice.Shape).Count();
                var isFair = choices.Count == Math.Min(count, 9) && choices.Contains(request)
                    && (shapes == 1 || shapes == choices.Count)
                    && choices.All(choice => choices.Count(other => choice.Equals(other)) == 1);
                Assert.That(isFair, $"seed {seed}");
                asked.Add(request);
                dealer.Collect(request.Shape);
            }

            Assert.That(asked.Select(request => request.Shape).Order().SequenceEqual(wanted), $"seed {seed}");
            // Colours must be spread as widely as possible: with two colours both are used, and
            // with enough of them none comes twice.
            Assert.That(asked.DistinctBy(request => request.Color).Count(),
                Is.EqualTo(Math.Min(colors, wanted.Length)), $"seed {seed}");
        }
    }
}
