/*
 * Fills a receipt with the pictures of what was ordered, then marks its six lines as right or
 * wrong, each with a beep. Setup has to run before AnimateResults: it keeps the order, looks up
 * the pictures and blanks marks and pictures from an earlier round. AnimateResults compares the
 * order's Request with its Current and hands the outcomes to one tween set, whose callbacks show
 * the marks.
 */
namespace Pelmora.Activities.Arcade.Pizza;

/// <summary>The receipt: what was ordered, ticked off line by line.</summary>
public sealed class CosmicPizzaResults : Component
{
    private const float SecondsPerRow = 0.3f;

    private CosmicPizzaOrder _order = null!;
    /// <summary>
    /// These six lists start empty and are filled together by FindDetails, which takes a filled
    /// _doughs as the sign that the search is done.
    /// </summary>
    private List<ResultDetail<CosmicPizzaDoughs.Type>> _doughs = [];
    private List<ResultDetail<CosmicPizzaOven.BakeType>> _baking = [];
    private List<ResultDetail<CosmicPizzaCuts.Type>> _slices = [];
    private List<ResultDetailGroup<CosmicPizzaSauces.Type>> _sauces = [];
    private List<ResultDetailGroup<CosmicPizzaCheeses.Type>> _cheeses = [];
    private List<ResultDetailGroup<CosmicPizzaToppings.Type>> _toppings = [];

    /// <summary>
    /// Each line has a checkmark and a cross. Setup switches both off, and Judge later switches on
    /// one of the two.
    /// </summary>
    public required Node DoughCheckmark { get; set; }
    public required Node SauceCheckmark { get; set; }
    public required Node CheeseCheckmark { get; set; }
    public required Node ToppingCheckmark { get; set; }
    public required Node BakeCheckmark { get; set; }
    public required Node SliceCheckmark { get; set; }
    public required Node DoughCross { get; set; }
    public required Node SauceCross { get; set; }
    public required Node CheeseCross { get; set; }
    public required Node ToppingCross { get; set; }
    public required Node BakeCross { get; set; }
    public required Node SliceCross { get; set; }

    // The pictures of each line, named and grouped as on the monitor.
    public required Node Doughs { get; set; }
    public required Node Sauces { get; set; }
    public required Node Cheeses { get; set; }
    public required Node Toppings { get; set; }
    public required Node Baking { get; set; }
    public required Node Slices { get; set; }

    /// <summary>
    /// Lists of sauces, cheeses and toppings are judged by the order's own Match; the lines with a
    /// single choice are compared with == in AnimateResults.
    /// </summary>
    public static bool IsCorrect<T>(IReadOnlyCollection<T> made, IReadOnlyCollection<T> requested) =>
        CosmicPizzaOrder.Match(made, requested);

    public void Setup(CosmicPizzaOrder order)
    {
        _order = order;
        // The details must be found before they are cleared below; on the first call the lists
        // would otherwise still be empty.
        FindDetails();
        foreach (var mark in new[]
        {
            DoughCheckmark, SauceCheckmark, CheeseCheckmark, ToppingCheckmark, BakeCheckmark, SliceCheckmark,
            DoughCross, SauceCross, CheeseCross, ToppingCross, BakeCross, SliceCross,
        })
            mark.IsSwitchedOn = false;
        _doughs.ForEach(detail => detail.Clear());
        _baking.ForEach(detail => detail.Clear());
        _slices.ForEach(detail => detail.Clear());
        _sauces.ForEach(group => group.Clear());
        _cheeses.ForEach(group => group.Clear());
        _toppings.ForEach(group => group.Clear());
    }

    public void AnimateResults()
    {
        var (asked, made) = (_order.Request, _order.Current);
        // The pictures come from the request, also where something else was made: only the mark
        // tells of the mistake.
        _doughs.ForEach(detail => detail.Setup(asked.Dough));
        _sauces.ForEach(group => group.Setup(asked.Sauces));
        _cheeses.ForEach(group => group.Setup(asked.Cheeses));
        _toppings.ForEach(group => group.Setup(asked.Toppings));
        _baking.ForEach(detail => detail.Setup(asked.Baking));
        _slices.ForEach(detail => detail.Setup(asked.Slicing));

        var ticking = Tween.CreateSet("results");
        // The comparison is made now, not when the mark appears, so a later change to Current does
        // not alter the result. The order of these calls is the order in which the steps are
        // added.
        Judge(made.Dough == asked.Dough, DoughCheckmark, DoughCross);
        Judge(IsCorrect(made.Sauces, asked.Sauces), SauceCheckmark, SauceCross);
        Judge(IsCorrect(made.Cheeses, asked.Cheeses), CheeseCheckmark, CheeseCross);
        Judge(IsCorrect(made.Toppings, asked.Toppings), ToppingCheckmark, ToppingCross);
        Judge(made.Baking == asked.Baking, BakeCheckmark, BakeCross);
        Judge(made.Slicing == asked.Slicing, SliceCheckmark, SliceCross);
        ticking.Play();

        // Each call captures its own isRight and pair of marks for the callback. It also adds to
        // ticking, so that set must exist before the first call and be played after the last.
        void Judge(bool isRight, Node checkmark, Node cross) => ticking.AddTrack(0).AddWait(SecondsPerRow, () =>
        {
            (isRight ? checkmark : cross).IsSwitchedOn = true;
            Managers.SoundManager.PlaySound(isRight ? "CosmicPizza_Correct_Beep" : "CosmicPizza_Error_Beep");
        });
    }

    private void FindDetails()
    {
        // The nodes are searched once and the details reused in later rounds, so pictures added
        // under these nodes afterwards are not picked up. If Doughs yields no details, the search
        // is repeated at each Setup.
        if (_doughs.Count > 0)
            return;
        (_doughs, _baking, _slices) =
            (ResultDetail<CosmicPizzaDoughs.Type>.In(Doughs), ResultDetail<CosmicPizzaOven.BakeType>.In(Baking),
                ResultDetail<CosmicPizzaCuts.Type>.In(Slices));
        (_sauces, _cheeses, _toppings) = (ResultDetailGroup<CosmicPizzaSauces.Type>.GroupsIn(Sauces),
            ResultDetailGroup<CosmicPizzaCheeses.Type>.GroupsIn(Cheeses),
            ResultDetailGroup<CosmicPizzaToppings.Type>.GroupsIn(Toppings));
    }
}
