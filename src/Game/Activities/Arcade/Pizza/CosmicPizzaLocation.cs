/*
 * Runs a visit as a chain of steps kept in CurrentStep. OnContinue and OnUndo both pass
 * LeaveStation, which blocks further taps and stops the running transition, and then choose by
 * CurrentStep which start method of _stations or _guests to call. NewTransition, Fade, SetStep and
 * Reset are the shared tools for a change of scene; the end of a transition opens the taps again.
 * Initialize sets up the stations, Enter brings the first guest, and Exit stops whatever is still
 * loading, ticking or moving. KeepUnfinished and SumUp settle the streak and the reward.
 */
namespace Pelmora.Activities.Arcade.Pizza;

/// <summary>
/// The diner on an asteroid: a pet orders, and the child makes the pizza station by station while the clock runs. This class
/// holds the visit, what stands in the kitchen, and what the buttons do.
/// </summary>
public sealed class CosmicPizzaLocation : ActivityLocation, ISurfaceManagerReference
{
    public const string Transition = "transition";
    public const string ActivityName = "CosmicPizza";
    private const string WinterDay = "Day19";
    public const float CanvasCameraSize = 841.8f;

    private readonly KitchenLessons _lessons;
    private readonly KitchenStations _stations;
    private readonly KitchenGuests _guests;
    private readonly SauceLadle _ladle;
    /// <summary>
    /// Holds until InitializeAsync or SetBackLocation puts another name here; Parent returns it.
    /// </summary>
    private string _backLocation = "World";

    public CosmicPizzaLocation()
    {
        Order = new(App.Current.Get<Chance>());
        // Made before the stations, the guests and the ladle, since all three are given it in
        // their constructors.
        _lessons = new(this);
        Hints.AreForEveryVisit = true;
        (_stations, _guests, _ladle) = (new(this, _lessons), new(this, _lessons), new(this, _lessons));
    }

    /// <summary>
    /// A pizza passes through the steps from top to bottom. From Results a right one leads straight
    /// back to Order, while any other goes by way of Streak.
    /// </summary>
    public enum PizzaStep
    {
        Order,
        SelectDough,
        SpreadDough,
        SelectSauce,
        SpreadSauce,
        Cheese,
        Toppings,
        Oven,
        Slicing,
        Boxing,
        Results,
        Streak,
    }

    /// <summary>The canvas on which sauce is painted. It lies apart, as large as the child sees it on the pizza.</summary>
    public required SurfaceManager Surface { get; set; }
    public required Camera EnvCamera { get; set; }

    /// <summary>Shows the buttons.</summary>
    public required Canvas Buttons { get; set; }
    public required Camera MainCamera { get; set; }
    public required Camera ColoringCamera { get; set; }
    public required CosmicPizza Pizza { get; set; }

    /// <summary>Shows the paint on the pizza while it is wet.</summary>
    public required Node ColoringCanvas { get; set; }
    public required CosmicPizzaContinueButton ContinueButton { get; set; }

    /// <summary>Leads a beginner from station to station.</summary>
    public required BeginnerHand ContinueHand { get; set; }
    public required Node StreakContinueButton { get; set; }

    // Each station shows the one that is out of its way.
    public required Node UndoButtonHigher { get; set; }
    public required Node UndoButton { get; set; }
    public required Node UndoButtonLower { get; set; }

    public required CosmicPizzaOrderWindow OrderWindow { get; set; }
    public required CosmicPizzaDoughs Doughs { get; set; }
    public required CosmicPizzaRollingPin RollingPin { get; set; }
    public required Node RollingPinParent { get; set; }
    public required CosmicPizzaSauces Sauces { get; set; }
    public required CosmicPizzaCheeses Cheeses { get; set; }
    public required CosmicPizzaToppings Toppings { get; set; }
    public required CosmicPizzaCuts Cuts { get; set; }
    public required CosmicPizzaStreak Streak { get; set; }
    public required CosmicPizzaOven Oven { get; set; }
    public required CosmicPizzaMonitor Monitor { get; set; }
    public required CosmicPizzaBox Box { get; set; }

    /// <summary>Lies under the dough and the sauce.</summary>
    public required Node TrayImage { get; set; }

    /// <summary>Covers everything while a station changes.</summary>
    public required Sprite FadeRenderer { get; set; }
    public required AspectScaler AspectScaler { get; set; }
    public required Node DefaultBackground { get; set; }
    public required Node WinterBackground { get; set; }
    public IReadOnlyList<Node> WinterIngredients { get; set; } = [];

    /// <summary>How long a station takes to come, in seconds.</summary>
    public float TransitionTime { get; set; } = 0.5f;

    /// <summary>The second one is the play time that earns the whole reward.</summary>
    public IReadOnlyList<float> RewardTimeLimits { get; set; } = [15, 120];

    /// <summary>How much wider than usual the ladle pours.</summary>
    public float SauceWidth { get; set; } = 1;

    /// <summary>The ball of dough that a finger holds; only one at a time.</summary>
    public CosmicPizzaDough? DraggedDough { get; set; }

    /// <summary>
    /// Changed through SetStep, which also tells the monitor and stops running hints.
    /// </summary>
    public PizzaStep CurrentStep { get; private set; }
    /// <summary>
    /// Null until Enter has fetched it.
    /// </summary>
    public CosmicPizzaData? Data { get; private set; }
    public bool ShowsWinterIngredients { get; private set; }
    /// <summary>
    /// Taken in Initialize after the camera has been fitted to the screen, so returning here keeps
    /// that fit.
    /// </summary>
    public Vector3 CameraHome { get; private set; }

    /// <summary>A station is on its way, and taps wait.</summary>
    public bool IsTransitioning { get; internal set; }

    /// <summary>The things of the station can be used, also while somebody still explains them.</summary>
    public bool IsStationReady => !IsTransitioning || _lessons.IsExplaining;
    /// <summary>
    /// One object for the whole visit. The stations keep a reference to it, so it is emptied and
    /// filled anew for each guest, not replaced.
    /// </summary>
    public CosmicPizzaOrder Order { get; }
    public SurfaceManager SurfaceManager => Surface;

    /// <inheritdoc cref="KitchenGuests.TotalOrderCount"/>
    public int TotalOrderCount => _guests.TotalOrderCount;

    public override string Parent => _backLocation;
    public override IReadOnlyList<string> SoundBundles => ["audio/coloring", "audio/cosmicpizza", "audio/pets"];

    protected override IReadOnlyList<InvType> ItemKinds =>
        [InvType.Color, InvType.Tool, InvType.Brush, InvType.Pattern, InvType.Stamp, InvType.Sticker, InvType.PetPart];

    /// <summary>
    /// A right pizza doesn't count once the clock has reached 0.
    /// </summary>
    private bool IsRightInTime => Order.IsCorrect() && Monitor.TimeLeft > 0;

    ISurfaceManager? ISurfaceManagerReference.SurfaceManager => Surface;

    public void SetBackLocation([NamesLocation] string location) => _backLocation = location;
    public void PlaySound(SoundId sound) => Managers.SoundManager.PlaySound(sound);
    public void OnSelectDough(CosmicPizzaDough dough) => _stations.OnSelectDough(dough);

    /// <inheritdoc cref="KitchenLessons.ShowNextStep"/>
    public void ShowNextStep() => _lessons.ShowNextStep();

    /// <inheritdoc cref="KitchenLessons.Remind"/>
    public void Remind() => _lessons.Remind();

    /// <inheritdoc cref="KitchenLessons.Explain"/>
    public void Explain() => _lessons.Explain();

    public void ColoringHudSetup(ColoringHud_Ctrl hud) => _ladle.ColoringHudSetup(hud);

    public void OnContinue()
    {
        if (!LeaveStation())
            return;
        // Hidden on leaving; a station shows it again when there is something to go on from.
        ContinueButton.Display(show: false, immediate: false);
        switch (CurrentStep)
        {
            case PizzaStep.Order:
                _stations.StartPizzaDoughSelection(isUndo: false);
                break;
            case PizzaStep.SpreadDough:
                _stations.StartSauce(isUndo: false);
                break;
            case PizzaStep.SpreadSauce:
                // Cleared before the copy, so that sauces noted earlier are not counted twice.
                Order.Current.Sauces.Clear();
                Order.Current.Sauces.AddRange(Sauces.PlacedSauces);
                _stations.StartCheese(isUndo: false);
                break;
            case PizzaStep.Cheese:
                _stations.StartToppings(isUndo: false);
                break;
            case PizzaStep.Toppings:
                _stations.StartBaking(isUndo: false);
                break;
            case PizzaStep.Oven:
                _stations.StartCutting(isUndo: false);
                break;
            case PizzaStep.Slicing:
                _stations.StartBoxing();
                break;
            case PizzaStep.Boxing:
                _guests.StartResults(didTimeRunOut: false);
                break;
            // The guard is tested at the tap. With two right so far, a right pizza in time makes
            // three, and the next guest comes without the streak being shown. A wrong or late one
            // falls to the case below.
            case PizzaStep.Results when IsRightInTime:
                Order.NumCorrect++;
                _guests.StartOrders();
                break;
            case PizzaStep.Results:
                _guests.StartStreak();
                break;
            case PizzaStep.Streak:
                // Set back to 0 after the streak has been shown, since its display needs the
                // number.
                Order.NumCorrect = 0;
                _guests.StartOrders();
                break;
            // LeaveStation has already blocked the taps, and no transition starts here that would
            // open them again.
            default:
                // Dough and sauce are chosen, and nothing else leads on from there.
                IsTransitioning = false;
                break;
        }
    }

    /// <summary>
    /// Begins the present station anew and doesn't go back to the one before. The two halves of
    /// dough and of sauce count as one station: undoing during SpreadSauce leads back to the choice
    /// of sauce.
    /// </summary>
    public void OnUndo()
    {
        if (!LeaveStation())
            return;
        HideUndoButtons();
        PlaySound("Coloring_Charge_Up");
        switch (CurrentStep)
        {
            case PizzaStep.SelectDough or PizzaStep.SpreadDough:
                _stations.StartPizzaDoughSelection(isUndo: true);
                break;
            case PizzaStep.SelectSauce or PizzaStep.SpreadSauce:
                _stations.StartSauce(isUndo: true);
                break;
            case PizzaStep.Cheese:
                _stations.StartCheese(isUndo: true);
                break;
            case PizzaStep.Toppings:
                _stations.StartToppings(isUndo: true);
                break;
            case PizzaStep.Oven:
                _stations.StartBaking(isUndo: true);
                break;
            case PizzaStep.Slicing:
                _stations.StartCutting(isUndo: true);
                break;
            // Boxing has no separate way for undo; the same start resets the box.
            case PizzaStep.Boxing:
                _stations.StartBoxing();
                break;
            // Order, Results and Streak have nothing to undo, so the taps are simply opened again.
            default:
                IsTransitioning = false;
                break;
        }
    }

    /// <summary>The order ends, whatever the child is doing.</summary>
    public void TimeRanOut() => _guests.StartResults(didTimeRunOut: true);

    public override void Terminate()
    {
        // The canvas is cleaned up before the base class ends the location.
        Surface.CleanUp();
        base.Terminate();
    }

    public void HideUndoButtons() =>
        UndoButtonHigher.IsSwitchedOn = UndoButton.IsSwitchedOn = UndoButtonLower.IsSwitchedOn = false;

    /// <summary>A change of station; until it has ended, taps wait.</summary>
    public KivTween.Set NewTransition(bool startsTimer = true)
    {
        (IsTransitioning, _lessons.IsExplaining) = (true, false);
        // The end action opens the taps and marks the explanation as over. It also lets the clock
        // run on, which a spoken hint may have halted, unless startsTimer is false.
        return Tween.CreateSet(Transition, () =>
        {
            IsTransitioning = _lessons.IsExplaining = false;
            if (startsTimer)
                Monitor.IsTimerActive = true;
        });
    }

    /// <summary>Changes the scene while it is covered.</summary>
    public void Fade(KivTween.Set set, Action midpoint)
    {
        // The cover has to be enabled before it can be seen to darken, and is disabled again once
        // it is clear.
        FadeRenderer.Enabled = true;
        var track = set.AddTrack(0);
        // Half the time goes to darkening and half to clearing, 0.25 seconds each at the default.
        // The midpoint action runs when the cover is opaque, so changes made in it are not seen
        // happening.
        track.AddSpriteFadeTo(FadeRenderer, 1, TransitionTime / 2, EaseType.EaseInQuad, midpoint);
        track.AddSpriteFadeTo(FadeRenderer, 0, TransitionTime / 2, EaseType.EaseOutQuad, () => FadeRenderer.Enabled = false);
    }

    /// <summary>Puts everything away for the next pizza.</summary>
    public void Reset()
    {
        // The parts are reset first and switched off afterwards, because a reset may switch things
        // on, as each dough ball does with its own node.
        Monitor.Reset();
        Pizza.Reset();
        Doughs.Reset();
        Sauces.Reset();
        Cheeses.Reset();
        Toppings.Reset();
        Oven.Reset();
        Cuts.Reset();
        Box.Reset();
        // Streak and OrderWindow are hidden here without having been reset above.
        Component[] parts = [Monitor, Pizza, Doughs, Sauces, Cheeses, Toppings, Oven, Cuts, Box, Streak, OrderWindow];
        foreach (var part in parts)
            part.Node.IsSwitchedOn = false;
        RollingPin.SetActive(false);
        RollingPin.Reset();
        RollingPinParent.IsSwitchedOn = false;
        // Wipes the canvas, so the next pizza doesn't begin with the sauce of this one.
        Surface.Coloring.Clear();
        Surface.DisableInputs();
        ColoringCanvas.IsSwitchedOn = StreakContinueButton.IsSwitchedOn = false;
        ContinueButton.Display(show: false, immediate: true);
        HideUndoButtons();
    }

    public void SetStep(PizzaStep step)
    {
        // Set before the other calls, so that whatever they reach already reads the new step.
        CurrentStep = step;
        Hints.StopAll();
        Monitor.SetStep(step);
        SetWinterIngredientsEnabledIfNecessary();
    }

    public void SelectSauce(CosmicPizzaSauce sauce) => _ladle.StartDrawing(sauce.ID);

    /// <summary>
    /// Switches the surface back on but hides the drawing on it, and then leaves the location
    /// through LeaveBack.
    /// </summary>
    public void ExitColoring()
    {
        Surface.EnableColoringSurface(exclusive: false);
        Surface.Node.IsSwitchedOn = true;
        ColoringCanvas.IsSwitchedOn = Surface.Coloring.Node.IsSwitchedOn = false;
        LeaveBack();
    }

    public void StopLoading()
    {
        // Two waits can be open: the pictures of the dough and the filling of the ladle. Both are
        // given up, so neither calls back into a station that has gone.
        _stations.StopLoading();
        _ladle.StopWaiting();
    }

    protected override void Initialize()
    {
        Managers.NotificationManager.ScheduleArcadeActivityReminderNotification();
        if (Managers.Game.ScreenType == ScreenAspectType.Tablet)
            ColoringCamera.Size = CanvasCameraSize;
        var screen = App.Current.Get<Screen>();
        // Scales z alone: with a factor of 1.2 a z of -10 becomes -12, while x and y stay.
        // CameraHome must be read after this line.
        EnvCamera.Node.LocalPosition *= new Vector3(1, 1, AspectScaler.ScaleAmount(screen.Aspect));
        CameraHome = EnvCamera.Node.LocalPosition;

        SetStep(PizzaStep.Order);
        Doughs.Setup();
        RollingPinParent.IsSwitchedOn = Sauces.Node.IsSwitchedOn = Cuts.Node.IsSwitchedOn = Box.Node.IsSwitchedOn = false;
        // Toppings, cheeses and oven all get the same order object, so what they note in it is
        // what IsRightInTime judges.
        Toppings.Setup(Order);
        Cheeses.Setup(Order);
        Oven.Setup(Order);
        RollingPin.Setup();
        Monitor.Node.IsSwitchedOn = Streak.Node.IsSwitchedOn = false;
        base.Initialize();
    }

    protected override IEnumerator<Step> InitializeAsync()
    {
        var returnLocation = LocationStateInfo.Get(DestinationKey.ReturnLocation);
        // Falls back on base.Parent and not on Parent, which is overridden here to return this
        // very field.
        _backLocation = returnLocation.Length > 0 ? returnLocation : base.Parent;
        yield return Step.Through(LoadContent());
        Managers.DialogManager.Remove("PillarBoxDialog");
        ColoringCanvas.IsSwitchedOn = false;
        // Asked again once the content is loaded; SetStep has asked before, and a reward seen then
        // is kept.
        SetWinterIngredientsEnabledIfNecessary();
    }

    protected override void Enter()
    {
        Surface.Initialize();
        Surface.PinchAllowed = false;
        Managers.DialogManager.Remove("ColoringToolsDialog");
        // Fetched before the first order starts, so the data is there by the time a dough is
        // chosen.
        Data = Managers.DataHub.GetData<CosmicPizzaData>();
        Pizza.Node.IsSwitchedOn = false;
        _guests.StartOrders();
        Entered();
    }

    /// <summary>The best row of guests, of whom the last may still be eating.</summary>
    protected override void KeepUnfinished() =>
        CosmicPizzaStreak.KeepBest(
            Order.NumCorrect + ((Box.IsClosed || CurrentStep == PizzaStep.Results) && IsRightInTime ? 1 : 0));

    protected override void Exit(bool back)
    {
        // Left true, so that LeaveStation turns away taps that still arrive during the way out.
        IsTransitioning = true;
        Surface.DeactivateInputs();
        // Comes before the tweens are killed, so no finished load can start a new transition
        // behind them.
        StopLoading();
        Monitor.StopTimer();
        // Besides the transition itself, this ends the tweens that run under tags of their own.
        Tween.Kill(Transition, "reveal", "bounce", "arrow_bounce", "Squish", "pizzabox", "Return", "plop", "button", "Cut", "delay",
            "results");
        // Taken away by name, whether or not the sauce station has opened them in this visit.
        foreach (var dialog in new[] { "ColoringHud", "ColoringControls", "ColoringToolsDialog", "CraftingPaintSelectionDialog" })
            Managers.DialogManager.Remove(dialog);
        Exited();
    }

    protected override void SumUp()
    {
        // A pizza in its box is done, also before its guest has seen it.
        if (TotalOrderCount < 1 && !Box.IsClosed)
            return;
        // Reached when at least one order has ended, even by running out of time, or when the
        // first box is closed. Leaving earlier earns nothing.
        Signal.Send(SignalType.ActivityComplete, ActivityName);
        // RewardTimeLimits needs two entries; with the default, 120 seconds of play bring the
        // whole reward.
        OweDustForTime(SecondsHere, RewardTimeLimits[1]);
    }

    protected override void Update()
    {
        ContinueHand.Waits = _lessons.IsToBeCut;
        // All four conditions are needed. The step and the transition keep this out of other
        // stations, and the check of the button ends the repeated calls from frame to frame once
        // it is active.
        if (CurrentStep == PizzaStep.SpreadSauce && !IsTransitioning && !ContinueButton.IsActive && Sauces.IsFinished)
            _ladle.ShowSauceFinished();
    }

    /// <summary>Taps wait while a station is on its way, but not until all about it has been said.</summary>
    private bool LeaveStation()
    {
        // During an explanation IsStationReady is true in spite of the transition, so a child who
        // knows the way can go on before the voice has finished.
        if (!IsStationReady || IsLeaving)
            return false;
        // The line belongs to the station being left, and it would otherwise talk on into the next
        // one.
        if (_lessons.IsExplaining)
            Managers.SoundManager.FallSilent();
        IsTransitioning = true;
        // Steps still waiting in the old transition, such as a late SetStep, must not come in
        // among those of the next station.
        Tween.Kill(Transition);
        Managers.OnboardingManager.Stop();
        return true;
    }

    private void SetWinterIngredientsEnabledIfNecessary()
    {
        // The flag can turn true during the visit but not back, so winter scenery doesn't vanish
        // between two pizzas.
        ShowsWinterIngredients |= AdventRewards.IsWinter && AdventRewards.IsEarned(WinterDay);
        // The two backgrounds are set from the same flag, so exactly one of them is on.
        DefaultBackground.IsSwitchedOn = !ShowsWinterIngredients;
        WinterBackground.IsSwitchedOn = ShowsWinterIngredients;
        foreach (var ingredient in WinterIngredients)
            ingredient.IsSwitchedOn = ShowsWinterIngredients;
    }
}
