/*
 * Shows the order station by station and runs the clock the child works against. Setup fills the
 * panels from the request and keeps the order, SetStep chooses which panel and lights are seen,
 * and StartTimer takes the length of the round from the order's NumCorrect, so Setup has to come
 * before it. From then on Update counts TimeLeft down while IsTimerActive holds, and tells the
 * Location when nothing is left. TimeLeft keeps its value once the clock has stopped, and
 * CosmicPizzaOrderWindow reads it to judge whether the pizza came in time.
 */
using PizzaStep = Pelmora.Activities.Arcade.Pizza.CosmicPizzaLocation.PizzaStep;

namespace Pelmora.Activities.Arcade.Pizza;

/// <summary>Shows what was ordered, as far as it matters at the present station, and how much time is left.</summary>
public sealed class CosmicPizzaMonitor : Component
{
    private const float HurrySeconds = 15;
    private const float FirstOrderSeconds = 330;
    private const float SecondOrderSeconds = 170;
    /// <summary>
    /// Holds for two right ones, and each further one takes FewerSecondsEach off: three give 110 -
    /// 10 = 100 seconds. From ten on, 110 - 80 = 30, the time stays at ShortestSeconds.
    /// </summary>
    private const float LaterOrderSeconds = 110;
    private const float FewerSecondsEach = 10;
    private const float ShortestSeconds = 30;
    private const float ChangeEffectDelaySeconds = 0.5f;

    private const string TickingSound = "CosmicPizza_Timer_Ticking";

    /// <summary>
    /// These lists stay empty until OnCreated has searched the panels, and Setup has nothing to
    /// fill before that.
    /// </summary>
    private List<ResultDetailGroup<CosmicPizzaCheeses.Type>> _cheeses = [];
    private List<ResultDetailGroup<CosmicPizzaToppings.Type>> _toppings = [];
    private List<ResultDetailGroup<CosmicPizzaSauces.Type>> _sauces = [];
    private List<ResultDetail<CosmicPizzaOven.BakeType>> _baking = [];
    private List<ResultDetail<CosmicPizzaDoughs.Type>> _doughs = [];
    private List<ResultDetail<CosmicPizzaCuts.Type>> _slices = [];
    /// <summary>
    /// ShowTime divides by this, so it must not be zero. StartTimer replaces it with the full
    /// length of the round.
    /// </summary>
    private float _maxTime = 90;
    private CosmicPizzaOrder? _order;

    public required CosmicPizzaLocation Location { get; set; }

    /// <summary>Slides in and out.</summary>
    public required Node Monitor { get; set; }
    public required Node TimerHand { get; set; }

    /// <summary>Lies over the face of the clock, and covers less and less of it.</summary>
    public required SpriteMask Mask { get; set; }

    // The order, one panel for each station. Those of cheese, toppings and sauce hold a layout for each number of things.
    public required Node Cheese { get; set; }
    public required Node Topping { get; set; }
    public required Node Sauce { get; set; }
    public required Node Bake { get; set; }
    public required Node Dough { get; set; }
    public required Node Slicing { get; set; }

    public required CosmicPizzaArrow TutorialArrow { get; set; }
    public required CosmicPizzaArrow TutorialClockArrow { get; set; }
    public required CosmicPizzaArrow TutorialUndoArrow { get; set; }
    public required CosmicPizzaArrow TutorialBellowArrow { get; set; }

    /// <summary>One for each station, and so are the effects.</summary>
    public IReadOnlyList<Sprite> StepLights { get; set; } = [];
    [OneForEach(nameof(StepLights))] public IReadOnlyList<Particles> StepLightEffects { get; set; } = [];
    public required Particles ChangeEffect { get; set; }

    public float TimeLeft { get; private set; }
    public bool IsTimerActive { get; set; }

    /// <summary>
    /// Call it once the wishes are drawn, as it hands on what the request holds now. The order
    /// itself is kept for StartTimer.
    /// </summary>
    public void Setup(CosmicPizzaOrder order)
    {
        _order = order;
        _cheeses.ForEach(group => group.Setup(order.Request.Cheeses));
        _toppings.ForEach(group => group.Setup(order.Request.Toppings));
        _sauces.ForEach(group => group.Setup(order.Request.Sauces));
        _baking.ForEach(detail => detail.Setup(order.Request.Baking));
        _doughs.ForEach(detail => detail.Setup(order.Request.Dough));
        _slices.ForEach(detail => detail.Setup(order.Request.Slicing));
    }

    public void SetStep(PizzaStep step)
    {
        Dough.IsSwitchedOn = step is PizzaStep.SelectDough or PizzaStep.SpreadDough;
        Sauce.IsSwitchedOn = step is PizzaStep.SelectSauce or PizzaStep.SpreadSauce;
        Cheese.IsSwitchedOn = step == PizzaStep.Cheese;
        Topping.IsSwitchedOn = step == PizzaStep.Toppings;
        Bake.IsSwitchedOn = step == PizzaStep.Oven;
        Slicing.IsSwitchedOn = step == PizzaStep.Slicing;

        // Choosing and spreading share a station. A step that is not named here counts as station
        // 0, the dough.
        var station = step switch
        {
            PizzaStep.SelectSauce or PizzaStep.SpreadSauce => 1,
            PizzaStep.Cheese => 2,
            PizzaStep.Toppings => 3,
            PizzaStep.Oven => 4,
            PizzaStep.Slicing => 5,
            _ => 0,
        };
        // Lights stay on for the stations already passed, while an effect runs at the present one
        // alone: at Toppings, station 3, lights 0 to 3 are on and only effect 3 plays.
        for (var i = 0; i < StepLights.Count; i++)
            StepLights[i].Node.IsSwitchedOn = i <= station;
        for (var i = 0; i < StepLightEffects.Count; i++)
        {
            StepLightEffects[i].Node.IsSwitchedOn = i == station;
            if (i == station)
                StepLightEffects[i].Play();
        }

        // SpreadDough and SpreadSauce are left out, for they belong to a station that the step of
        // choosing has already announced.
        if (step is PizzaStep.SelectDough or PizzaStep.SelectSauce or PizzaStep.Cheese or PizzaStep.Toppings
            or PizzaStep.Oven or PizzaStep.Slicing)
            Tween.Wait(ChangeEffectDelaySeconds, () => ChangeEffect.Play(), "delay");
    }

    public void StartTimer()
    {
        IsTimerActive = Mask.Enabled = true;
        // Both start equal, so the clock begins full. Without an order it counts as none right,
        // which gives 330 seconds.
        _maxTime = TimeLeft = SecondsFor(_order?.NumCorrect ?? 0);
        ShowTime();
    }

    /// <summary>The time stays as it is, for whoever judges the pizza.</summary>
    public void StopTimer()
    {
        Managers.SoundManager.StopSounds(TickingSound);
        IsTimerActive = false;
    }

    /// <summary>
    /// Pauses and resumes without touching TimeLeft or the ticking, whereas StopTimer silences the
    /// ticking as well.
    /// </summary>
    public void SetTimerActive(bool isActive) => IsTimerActive = isActive;

    /// <summary>
    /// Clears only what is seen. TimeLeft and IsTimerActive stay as they are, so a running clock
    /// turns its hand again at the next Update.
    /// </summary>
    public void Reset()
    {
        Mask.Enabled = false;
        TimerHand.LocalRotation = Quaternion.Identity;
        foreach (var arrow in new[] { TutorialArrow, TutorialClockArrow, TutorialUndoArrow, TutorialBellowArrow })
            arrow.Node.IsSwitchedOn = false;
    }

    public void AnimateArrow() => TutorialArrow.Animate();
    public void AnimateClockArrow() => TutorialClockArrow.Animate();
    public void AnimateUndoArrow() => TutorialUndoArrow.Animate();
    public void AnimateBellowArrow() => TutorialBellowArrow.Animate();

    public void PlayTimerBuzzSound()
    {
        Managers.SoundManager.StopSounds(TickingSound);
        Managers.SoundManager.PlaySound("CosmicPizza_Timer_Buzz");
    }

    /// <summary>The better a child is, the less time it gets.</summary>
    public static float SecondsFor(int correctOrders) => correctOrders switch
    {
        0 => FirstOrderSeconds,
        1 => SecondOrderSeconds,
        _ => Math.Max(LaterOrderSeconds - FewerSecondsEach * (correctOrders - 2), ShortestSeconds),
    };

    protected override void OnCreated()
    {
        _cheeses = ResultDetailGroup<CosmicPizzaCheeses.Type>.GroupsIn(Cheese);
        _toppings = ResultDetailGroup<CosmicPizzaToppings.Type>.GroupsIn(Topping);
        _sauces = ResultDetailGroup<CosmicPizzaSauces.Type>.GroupsIn(Sauce);
        _baking = ResultDetail<CosmicPizzaOven.BakeType>.In(Bake);
        _doughs = ResultDetail<CosmicPizzaDoughs.Type>.In(Dough);
        _slices = ResultDetail<CosmicPizzaCuts.Type>.In(Slicing);
        Reset();
    }

    protected override void Update()
    {
        if (!IsTimerActive)
            return;
        var before = TimeLeft;
        TimeLeft -= Clock.DeltaSeconds;
        // Comparing the time before and after this frame makes the warning sound once, in the
        // frame that crosses the limit: 15.01 to 14.99 sets it off, 14.99 to 14.97 does not.
        if (before > HurrySeconds && TimeLeft <= HurrySeconds)
        {
            Managers.SoundManager.PlaySound(TickingSound);
            Location.PlaySound("CosmicPizza_Hurry");
        }

        if (TimeLeft < 0)
        {
            (TimeLeft, IsTimerActive) = (0, false);
            // TimeLeft is already 0 and the clock is off here, so whoever is told now finds the
            // final state.
            Location.TimeRanOut();
            PlayTimerBuzzSound();
        }

        ShowTime();
    }

    /// <summary>
    /// The sound manager plays the ticking, not this component, so it has to be told to stop.
    /// </summary>
    protected override void OnDestroyed() => Managers.SoundManager.StopSounds(TickingSound);

    private void ShowTime()
    {
        // Mask and hand follow the same share of the time: 85 of 170 seconds left give a cutoff of
        // 0.5 and an angle of 180 degrees, and at the end both are 0.
        Mask.AlphaCutoff = TimeLeft / _maxTime;
        TimerHand.LocalAngles = new(0, 0, TimeLeft * 360 / _maxTime);
    }
}
