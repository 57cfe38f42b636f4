/*
 * Checks the rules of the pizza orders without starting a game. Randomize fills Request from a
 * seeded source of chance, and IsCorrect compares Current with it, so the tests either draw many
 * wishes or fill both sides by hand. The last test checks how the time shrinks as the streak
 * grows.
 */
using Pelmora.Activities.Arcade.Pizza;
using Pelmora.Engine.Running;
using Dough = Pelmora.Activities.Arcade.Pizza.CosmicPizzaDoughs.Type;
using Sauce = Pelmora.Activities.Arcade.Pizza.CosmicPizzaSauces.Type;
using Slices = Pelmora.Activities.Arcade.Pizza.CosmicPizzaCuts.Type;
using Topping = Pelmora.Activities.Arcade.Pizza.CosmicPizzaToppings.Type;

namespace Pelmora.Tests.Activities.Arcade.Pizza;

/// <summary>What guests ask for, and when they are pleased.</summary>
public sealed class PizzaOrderTests
{
    /// <summary>
    /// The step lies between 2 and 3 right pizzas: from then on guests want two of each kind and
    /// more slices.
    /// </summary>
    [TestCase(0, false, 1, new[] { Slices.Two, Slices.Four })]
    [TestCase(2, true, 1, new[] { Slices.Two, Slices.Four })]
    [TestCase(3, false, 2, new[] { Slices.Four, Slices.Eight })]
    [TestCase(9, true, 2, new[] { Slices.Four, Slices.Eight })]
    public void Wishes(int correctBefore, bool isWinter, int ofEachKind, Slices[] slices)
    {
        var order = new CosmicPizzaOrder(new(3)) { NumCorrect = correctBefore };
        var hasCandy = false;
        // One order object is drawn from 400 times, so leftovers of an earlier wish would show up
        // as too many kinds.
        for (var i = 0; i < 400; i++)
        {
            order.Randomize(isWinter);
            var wish = order.Request;
            Assert.That(
                (wish.Sauces.Distinct().Count(), wish.Cheeses.Distinct().Count(), wish.Toppings.Distinct().Count()),
                Is.EqualTo((ofEachKind, ofEachKind, ofEachKind)));
            Assert.That(slices, Does.Contain(wish.Slicing));
            Assert.That(wish.Baking, Is.InRange(CosmicPizzaOven.BakeType.Rare, CosmicPizzaOven.BakeType.Well));
            // Gathers over all draws: in winter candy must come at least once, otherwise never.
            hasCandy |= wish.Dough == Dough.CandyCane || wish.Sauces.Contains(Sauce.CandyCane)
                || wish.Toppings.Contains(Topping.CandyCanes);
        }

        Assert.That(hasCandy, Is.EqualTo(isWinter));
    }

    [TestCase(new[] { Topping.Worm, Topping.Basil }, Slices.Four, true,
        TestName = "The order in which things came makes no difference")]
    [TestCase(new[] { Topping.Basil }, Slices.Four, false, TestName = "One topping is missing")]
    [TestCase(new[] { Topping.Basil, Topping.Worm, Topping.Bacon }, Slices.Four, false, TestName = "One topping is too many")]
    [TestCase(new[] { Topping.Basil, Topping.Worm }, Slices.Two, false, TestName = "There are too few slices")]
    public void Judging(Topping[] made, Slices slicing, bool isRight)
    {
        var order = new CosmicPizzaOrder(new Chance(1));
        // Only toppings and slices are set; the other parts stay equal on both sides and cannot
        // decide the result.
        order.Request.Toppings.AddRange([Topping.Basil, Topping.Worm]);
        order.Request.Slicing = Slices.Four;
        order.Current.Toppings.AddRange(made);
        order.Current.Slicing = slicing;
        Assert.That(order.IsCorrect(), Is.EqualTo(isRight));
    }

    /// <summary>
    /// The time never falls below 30 seconds, so 10 and 25 right pizzas give the same.
    /// </summary>
    [TestCase(0, 330)]
    [TestCase(1, 170)]
    [TestCase(2, 110)]
    [TestCase(3, 100)]
    [TestCase(10, 30)]
    [TestCase(25, 30)]
    public void TheBetterTheCookTheLessTime(int correct, float seconds) =>
    Assert.That(CosmicPizzaMonitor.SecondsFor(correct), Is.EqualTo(seconds));
}
