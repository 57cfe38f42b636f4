namespace Pelmora.Activities.Arcade.Pizza;

/// <summary>The lines along which the pizza is cut, as many as the order needs.</summary>
public sealed class CosmicPizzaCuts : Component
{
    private int _totalCuts;
    private CosmicPizzaOrder _order = null!;

    /// <summary>How many slices there are.</summary>
    public enum Type
    {
        Zero = 0,
        Two = 2,
        Four = 4,
        Six = 6,
        Eight = 8,
    }

    public required CosmicPizzaCut VerticalCut { get; set; }
    public required CosmicPizzaCut HorizontalCut { get; set; }
    public required CosmicPizzaCut DiagonalRightCut { get; set; }
    public required CosmicPizzaCut DiagonalLeftCut { get; set; }
    public required CosmicPizzaLocation Location { get; set; }

    // Crumbs on the board, in the colour of the dough.
    public IReadOnlyList<Node> TanDoughEffects { get; set; } = [];
    public IReadOnlyList<Node> YellowDoughEffects { get; set; } = [];
    public IReadOnlyList<Node> BlueDoughEffects { get; set; } = [];
    public IReadOnlyList<Node> RedDoughEffects { get; set; } = [];
    public IReadOnlyList<Node> CandyCaneDoughEffects { get; set; } = [];

    /// <summary>Lies over the pizza while its picture is taken for the box.</summary>
    public required Node CaptureObject { get; set; }

    private IEnumerable<CosmicPizzaCut> Lines => [VerticalCut, HorizontalCut, DiagonalRightCut, DiagonalLeftCut];

    public void Setup(CosmicPizzaOrder order)
    {
        _order = order;
        Show(TanDoughEffects, CosmicPizzaDoughs.Type.Tan);
        Show(YellowDoughEffects, CosmicPizzaDoughs.Type.Yellow);
        Show(BlueDoughEffects, CosmicPizzaDoughs.Type.Blue);
        Show(RedDoughEffects, CosmicPizzaDoughs.Type.Red);
        Show(CandyCaneDoughEffects, CosmicPizzaDoughs.Type.CandyCane);

        VerticalCut.Node.IsSwitchedOn = true;
        HorizontalCut.Node.IsSwitchedOn = order.Request.Slicing is Type.Four or Type.Eight;
        DiagonalRightCut.Node.IsSwitchedOn = DiagonalLeftCut.Node.IsSwitchedOn = order.Request.Slicing is Type.Six or Type.Eight;
    }

    public void Reset()
    {
        foreach (var line in Lines)
            line.Reset();
        _totalCuts = 0;
        CaptureObject.IsSwitchedOn = false;
    }

    /// <param name="cut">the line that the child is on; none when it has let go</param>
    public void SelectCut(CosmicPizzaCut? cut)
    {
        foreach (var line in Lines)
            line.SetCut(cut);
        if (cut != null && _totalCuts == 0 && _order.NumCorrect == 0)
            Location.PlaySound("CosmicPizza_FTUE_TraceSlice");
    }

    /// <summary>Whoever touches the pizza itself sees where a cut begins.</summary>
    public void InviteToTrace()
    {
        foreach (var line in Lines)
            line.Beckon();
        Managers.SoundManager.PlaySound("General_ObjectDrop");
    }

    public void CompleteCut()
    {
        // A quick child is on its way to the box while the wheel still rolls. The cut counts all the same.
        if (Location is { CurrentStep: CosmicPizzaLocation.PizzaStep.Slicing, IsStationReady: true })
        {
            if (Location.TotalOrderCount == 0 && _totalCuts == 0)
                Location.PlaySound("CosmicPizza_Slices");
            Location.ContinueButton.Display(show: true, immediate: false);
        }

        Location.Hints.Complete(KitchenLessons.Skill.Cut);
        SelectCut(null);
        if (++_totalCuts <= Lines.Count())
            _order.Current.Slicing = (Type)(_totalCuts * 2);
    }

    public void SetupForCapture() => CaptureObject.IsSwitchedOn = true;
    public void HideCapture() => CaptureObject.IsSwitchedOn = false;

    private void Show(IReadOnlyList<Node> crumbs, CosmicPizzaDoughs.Type dough)
    {
        foreach (var crumb in crumbs)
            crumb.IsSwitchedOn = _order.Current.Dough == dough;
    }
}
