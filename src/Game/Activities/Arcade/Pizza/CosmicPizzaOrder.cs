/*
 * Holds what a guest wants and what the child has made, and decides whether the two agree.
 * Randomize fills Request by drawing from lists of choices, with NumCorrect setting how hard the
 * draw is, and IsCorrect compares Request with Current part by part. Randomize leaves Current
 * alone, so Reset has to empty it between two pizzas.
 */
namespace Pelmora.Activities.Arcade.Pizza;

/// <summary>What a pizza is made of: as it was ordered, or as it has become.</summary>
public sealed class CosmicPizzaOrderDetails
{
    public List<CosmicPizzaCheeses.Type> Cheeses { get; } = [];
    public List<CosmicPizzaSauces.Type> Sauces { get; } = [];
    public CosmicPizzaCuts.Type Slicing { get; set; }
    public CosmicPizzaDoughs.Type Dough { get; set; }
    public List<CosmicPizzaToppings.Type> Toppings { get; } = [];
    public CosmicPizzaOven.BakeType Baking { get; set; }

    /// <summary>
    /// Lists can be emptied, but the single choices always have some value. They fall back to fixed
    /// ones, which IsCorrect compares like any other.
    /// </summary>
    public void Reset()
    {
        Cheeses.Clear();
        Sauces.Clear();
        Toppings.Clear();
        (Slicing, Dough, Baking) = (CosmicPizzaCuts.Type.Zero, CosmicPizzaDoughs.Type.Tan, CosmicPizzaOven.BakeType.Rare);
    }
}

/// <summary>What a guest asks for, and what the child has made of it so far.</summary>
public sealed class CosmicPizzaOrder(Chance chance)
{
    /// <summary>After this many right ones in a row, guests ask for two of each kind and for more slices.</summary>
    private const int EasyOrders = 2;

    public CosmicPizzaOrderDetails Request { get; } = new();
    public CosmicPizzaOrderDetails Current { get; } = new();

    /// <summary>The right ones in a row.</summary>
    public int NumCorrect { get; set; }

    /// <summary>
    /// Strictly more: two right ones still bring an easy order, and three bring the first hard one.
    /// </summary>
    private bool IsHard => NumCorrect > EasyOrders;

    /// <summary>
    /// NumCorrect is kept, since the row runs on over several orders.
    /// </summary>
    public void Reset()
    {
        Current.Reset();
        Request.Reset();
    }

    /// <summary>Thinks of a new wish.</summary>
    public void Randomize(bool showWinterIngredients)
    {
        Request.Dough = chance.Pick(Among(
            [CosmicPizzaDoughs.Type.Tan, CosmicPizzaDoughs.Type.Yellow, CosmicPizzaDoughs.Type.Blue, CosmicPizzaDoughs.Type.Red],
            CosmicPizzaDoughs.Type.CandyCane));
        Draw(Request.Sauces, Among(
            [CosmicPizzaSauces.Type.Blue, CosmicPizzaSauces.Type.Red, CosmicPizzaSauces.Type.Yellow],
            CosmicPizzaSauces.Type.CandyCane));
        Draw(Request.Toppings, Among(
        [
            CosmicPizzaToppings.Type.Bacon, CosmicPizzaToppings.Type.Basil, CosmicPizzaToppings.Type.Chilis,
            CosmicPizzaToppings.Type.Cookies,
            CosmicPizzaToppings.Type.Cracker, CosmicPizzaToppings.Type.Macaroni, CosmicPizzaToppings.Type.Marshmellow,
            CosmicPizzaToppings.Type.Mushrooms, CosmicPizzaToppings.Type.Pepperoni, CosmicPizzaToppings.Type.Pickles,
            CosmicPizzaToppings.Type.Pretzel, CosmicPizzaToppings.Type.Raisins, CosmicPizzaToppings.Type.Worm,
        ], CosmicPizzaToppings.Type.CandyCanes));
        Draw(Request.Cheeses,
            [CosmicPizzaCheeses.Type.Blue, CosmicPizzaCheeses.Type.Mozzarella, CosmicPizzaCheeses.Type.Swiss,
                CosmicPizzaCheeses.Type.Cheddar]);
        Request.Slicing = IsHard
            ? chance.Pick([CosmicPizzaCuts.Type.Four, CosmicPizzaCuts.Type.Eight])
            : chance.Pick([CosmicPizzaCuts.Type.Two, CosmicPizzaCuts.Type.Four]);
        // Value is read again for the second test. With even, separate draws from 0 to 1 that
        // makes 0.34 for Rare, 0.66 × 0.5 = 0.33 for Medium and 0.33 for Well.
        Request.Baking = chance.Value > 0.66f ? CosmicPizzaOven.BakeType.Rare
            : chance.Value > 0.5f ? CosmicPizzaOven.BakeType.Medium : CosmicPizzaOven.BakeType.Well;

        // Changes the list it is given. Each call passes a newly written one, so winter choices do
        // not pile up from order to order.
        List<T> Among<T>(List<T> always, T inWinter)
        {
            if (showWinterIngredients)
                always.Add(inWinter);
            return always;
        }
    }

    public bool IsCorrect() =>
        Request.Baking == Current.Baking && Request.Dough == Current.Dough && Request.Slicing == Current.Slicing
        && Match(Current.Cheeses, Request.Cheeses) && Match(Current.Sauces, Request.Sauces)
        && Match(Current.Toppings, Request.Toppings);

    /// <summary>The same ones, whatever came first. Nobody asks for anything twice.</summary>
    public static bool Match<T>(IReadOnlyCollection<T> made, IReadOnlyCollection<T> asked) =>
        made.Count == asked.Count && asked.All(made.Contains);

    /// <summary>
    /// Takes its wishes out of the given choices, so a hard order needs at least two of them.
    /// </summary>
    private void Draw<T>(List<T> wishes, List<T> choices)
    {
        wishes.Clear();
        for (var i = 0; i < (IsHard ? 2 : 1); i++)
        {
            var wish = chance.Pick(choices);
            // Without this a wish could be drawn twice, and Match relies on that not happening: if
            // Red and Red were asked for, Red and Blue would pass.
            choices.Remove(wish);
            wishes.Add(wish);
        }
    }
}
