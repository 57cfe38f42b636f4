namespace Pelmora.Activities.Arcade.Pizza;

/// <summary>
/// The diner on an asteroid: a pet orders, and the child makes the pizza station by station while the clock runs. This file
/// holds the visit and what the buttons do.
/// </summary>
public sealed partial class CosmicPizzaLocation : ActivityLocation, ISurfaceManagerReference
{
    private const string Transition = "transition";
    private const string ActivityName = "CosmicPizza";
    private const string WinterDay = "Day19";
    private const float CanvasCameraSize = 841.8f;

    private static readonly string[] TweenTags =
    [
        "reveal", "selectionAnim", "applyDrawing", "startColor", "rotate", Transition, "paint", "bounce", "continue", "arrow_bounce", "Squish",
        "pizzabox", "Return", "plop", "button", "Cut", "delay", "results",
    ];

    private string _backLocation = "World";
    private PizzaStep _currentStep;
    private CosmicPizzaData? _cosmicPizzaData;
    private bool _showWinterIngredients;
    private float _coloringTime;
    private Vector3 _cameraHome;

    public CosmicPizzaLocation() => Order = new(App.Current.Get<Chance>());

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

    /// <summary>A station is on its way, and taps wait.</summary>
    public bool IsTransitioning { get; private set; }

    /// <summary>The things of the station can be used, also while somebody still explains them.</summary>
    public bool IsStationReady => !IsTransitioning || _isExplaining;

    /// <summary>The orders that ended in this visit, in time or not.</summary>
    public int TotalOrderCount { get; private set; }
    public CosmicPizzaOrder Order { get; }
    public PizzaStep CurrentStep => _currentStep;
    public SurfaceManager SurfaceManager => Surface;

    /// <summary>The ball of dough that a finger holds; only one at a time.</summary>
    public CosmicPizzaDough? DraggedDough { get; set; }

    public override string Parent => _backLocation;
    public override IReadOnlyList<string> SoundBundles => ["audio/coloring", "audio/cosmicpizza", "audio/pets"];

    protected override string Map => "ArcadeMap";
    protected override IReadOnlyList<InvType> ItemKinds =>
        [InvType.Color, InvType.Tool, InvType.Brush, InvType.Pattern, InvType.Stamp, InvType.Sticker, InvType.PetPart];

    private bool IsRightInTime => Order.IsCorrect() && Monitor.TimeLeft > 0;

    ISurfaceManager? ISurfaceManagerReference.SurfaceManager => Surface;

    public void SetBackLocation([NamesLocation] string location) => _backLocation = location;

    public void PlaySound(SoundId sound) => Managers.SoundManager.PlaySound(sound);

    public void OnContinue()
    {
        if (IsTransitioning || IsLeaving)
            return;
        IsTransitioning = true;
        ContinueButton.Display(show: false, immediate: false);
        Managers.OnboardingManager.Stop();
        switch (_currentStep)
        {
            case PizzaStep.Order:
                StartPizzaDoughSelection(isUndo: false);
                break;
            case PizzaStep.SpreadDough:
                StartSauce(isUndo: false);
                break;
            case PizzaStep.SpreadSauce:
                Order.Current.Sauces.Clear();
                Order.Current.Sauces.AddRange(Sauces.PlacedSauces);
                StartCheese(isUndo: false);
                break;
            case PizzaStep.Cheese:
                StartToppings(isUndo: false);
                break;
            case PizzaStep.Toppings:
                StartBaking(isUndo: false);
                break;
            case PizzaStep.Oven:
                StartCutting(isUndo: false);
                break;
            case PizzaStep.Slicing:
                StartBoxing();
                break;
            case PizzaStep.Boxing:
                StartResults(didTimeRunOut: false);
                break;
            case PizzaStep.Results when IsRightInTime:
                Order.NumCorrect++;
                StartOrders();
                break;
            case PizzaStep.Results:
                StartStreak();
                break;
            case PizzaStep.Streak:
                Order.NumCorrect = 0;
                StartOrders();
                break;
            default:
                // Dough and sauce are chosen, and nothing else leads on from there.
                IsTransitioning = false;
                break;
        }
    }

    public void OnUndo()
    {
        if (IsTransitioning || IsLeaving)
            return;
        IsTransitioning = true;
        HideUndoButtons();
        PlaySound("Coloring_Charge_Up");
        Managers.OnboardingManager.Stop();
        switch (_currentStep)
        {
            case PizzaStep.SelectDough or PizzaStep.SpreadDough:
                StartPizzaDoughSelection(isUndo: true);
                break;
            case PizzaStep.SelectSauce or PizzaStep.SpreadSauce:
                StartSauce(isUndo: true);
                break;
            case PizzaStep.Cheese:
                StartCheese(isUndo: true);
                break;
            case PizzaStep.Toppings:
                StartToppings(isUndo: true);
                break;
            case PizzaStep.Oven:
                StartBaking(isUndo: true);
                break;
            case PizzaStep.Slicing:
                StartCutting(isUndo: true);
                break;
            case PizzaStep.Boxing:
                StartBoxing();
                break;
            default:
                IsTransitioning = false;
                break;
        }
    }

    /// <summary>The order ends, whatever the child is doing.</summary>
    public void TimeRanOut() => StartResults(didTimeRunOut: true);

    /// <summary>Brings the way back again when the streak has been told.</summary>
    public void ShowNavigation()
    {
        if (!IsLeaving)
            Managers.DialogManager.ShowAsync("NavigationDialog");
    }

    public override void Terminate()
    {
        Surface.CleanUp();
        KivTween.KillTweensWithTag(Transition);
        base.Terminate();
    }

    protected override void Initialize()
    {
        Managers.NotificationManager.ScheduleArcadeActivityReminderNotification();
        if (Managers.Game.ScreenType == ScreenAspectType.Tablet)
            ColoringCamera.Size = CanvasCameraSize;
        var screen = App.Current.Get<Screen>();
        EnvCamera.Node.LocalPosition *= new Vector3(1, 1, AspectScaler.ScaleAmount(screen.Aspect));
        _cameraHome = EnvCamera.Node.LocalPosition;

        TotalOrderCount = 0;
        SetStep(PizzaStep.Order);
        Doughs.Setup();
        RollingPinParent.IsSwitchedOn = Sauces.Node.IsSwitchedOn = Cuts.Node.IsSwitchedOn = Box.Node.IsSwitchedOn = false;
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
        _backLocation = returnLocation.Length > 0 ? returnLocation : base.Parent;
        yield return Step.Through(LoadContent());
        Managers.DialogManager.Remove("PillarBoxDialog");
        ColoringCanvas.IsSwitchedOn = false;
        SetWinterIngredientsEnabledIfNecessary();
    }

    protected override void Enter()
    {
        Surface.Initialize();
        Surface.PinchAllowed = false;
        Managers.DialogManager.Remove("ColoringToolsDialog");
        _cosmicPizzaData = Managers.DataHub.GetData<CosmicPizzaData>();
        Pizza.Node.IsSwitchedOn = false;
        StartOrders();
        Entered();
    }

    protected override void Exit(bool back)
    {
        IsTransitioning = true;
        Surface.DeactivateInputs();
        StopLoading();
        Monitor.StopTimer();
        foreach (var tag in TweenTags)
            KivTween.KillTweensWithTag(tag);
        foreach (var dialog in new[] { "ColoringHud", "ColoringControls", "ColoringToolsDialog", "CraftingPaintSelectionDialog" })
            Managers.DialogManager.Remove(dialog);
        // The guest may still be eating.
        CosmicPizzaStreak.KeepBest(Order.NumCorrect + (_currentStep == PizzaStep.Results && IsRightInTime ? 1 : 0));
        if (TotalOrderCount < 1)
        {
            Exited();
            return;
        }

        Signal.Send(SignalType.ActivityComplete, ActivityName);
        PayDustForTime(_coloringTime, RewardTimeLimits[1], _ => Exited());
    }

    protected override void Update()
    {
        _coloringTime += Clock.DeltaSeconds;
        if (_currentStep == PizzaStep.SpreadSauce && !IsTransitioning && !ContinueButton.IsActive && Sauces.IsFinished)
            ShowSauceFinished();
    }

    private void HideUndoButtons() =>
        UndoButtonHigher.IsSwitchedOn = UndoButton.IsSwitchedOn = UndoButtonLower.IsSwitchedOn = false;

    /// <summary>A change of station; until it has ended, taps wait.</summary>
    private KivTween.Set NewTransition(bool startsTimer = true)
    {
        (IsTransitioning, _isExplaining) = (true, false);
        return Tween.CreateSet(Transition, () =>
        {
            IsTransitioning = _isExplaining = false;
            if (startsTimer)
                Monitor.IsTimerActive = true;
        });
    }

    /// <summary>Changes the scene while it is covered.</summary>
    private void Fade(KivTween.Set set, Action midpoint)
    {
        FadeRenderer.Enabled = true;
        var track = set.AddTrack(0);
        track.AddSpriteFadeTo(FadeRenderer, 1, TransitionTime / 2, EaseType.EaseInQuad, midpoint);
        track.AddSpriteFadeTo(FadeRenderer, 0, TransitionTime / 2, EaseType.EaseOutQuad, () => FadeRenderer.Enabled = false);
    }
}
