/*
 * Leads from one guest to the next. StartOrders clears the kitchen, rolls a new order and greets;
 * StartResults ends an order, finished or out of time, and shows the verdict; StartStreak shows
 * how many were right in a row. Each of the three runs a transition that leaves the clock stopped,
 * and ends up in SetStep, which keeps _currentStep, the monitor and the winter scenery in line.
 */
namespace Pelmora.Activities.Arcade.Pizza;

// From guest to guest: the wish, the verdict, and the end of a streak.
public sealed partial class CosmicPizzaLocation
{
    private void StartOrders()
    {
        IsTransitioning = true;
        Reset();
        Pizza.ForgetPicture();
        Order.Reset();
        // The order is emptied first and filled here, before Monitor.Setup is handed the same
        // object.
        OrderWindow.SetupRandomOrder(Order, _showWinterIngredients);
        Monitor.Setup(Order);
        TrayImage.IsSwitchedOn = false;
        // Has to follow Reset, which switches this window off along with the stations.
        OrderWindow.Node.IsSwitchedOn = true;
        OrderWindow.BringInPet();

        var set = NewTransition(startsTimer: false);
        var track = set.AddTrack(0);
        track.AddWait(0);
        SoundId greeting = TotalOrderCount > 0 ? "CosmicPizza_New_Customer" : "CosmicPizza_Session_Start";
        track.AddWait(0.2f, () => PlaySound(greeting));
        // The intro is queued behind the full length of the greeting, so the two lines don't talk
        // over each other.
        if (IsHintDue("cosmic_pizza_intro"))
        {
            track.AddWait(LengthOf(greeting));
            track.AddWait(0, () => PlaySound("CosmicPizza_Intro"));
        }

        SetStep(PizzaStep.Order);
        set.Play();
    }

    /// <summary>Puts everything away for the next pizza.</summary>
    private void Reset()
    {
        Monitor.Reset();
        Pizza.Reset();
        Doughs.Reset();
        Sauces.Reset();
        Cheeses.Reset();
        Toppings.Reset();
        Oven.Reset();
        Cuts.Reset();
        Box.Reset();
        foreach (var part in new Component[] { Monitor, Pizza, Doughs, Sauces, Cheeses, Toppings, Oven, Cuts, Box, Streak, OrderWindow })
            part.Node.IsSwitchedOn = false;
        RollingPin.SetActive(false);
        RollingPin.Reset();
        RollingPinParent.IsSwitchedOn = false;
        Surface.Coloring.Clear();
        Surface.DisableInputs();
        ColoringCanvas.IsSwitchedOn = StreakContinueButton.IsSwitchedOn = false;
        ContinueButton.Display(show: false, immediate: true);
        HideUndoButtons();
    }

    private void StartResults(bool didTimeRunOut)
    {
        // Nothing of a station that is still on its way may come in behind the results.
        KivTween.KillTweensWithTag(Transition);
        // A dough picture or a ladle that is still being loaded would otherwise call back into a
        // kitchen that has been put away.
        StopLoading();
        Managers.OnboardingManager.Stop();
        Monitor.StopTimer();
        Signal.Send(SignalType.ActivityComplete, ActivityName);
        IsTransitioning = true;
        // Counts orders that ran out of time as well. From here on IsHintDue answers false,
        // because it gives hints while the count is 0.
        TotalOrderCount++;

        var set = NewTransition(startsTimer: false);
        Fade(set, () =>
        {
            // Runs at the midpoint of the fade, when the cover is opaque, so the child doesn't see
            // the stations vanish.
            Reset();
            TrayImage.IsSwitchedOn = false;
            EnvCamera.Node.LocalPosition = _cameraHome;
            OrderWindow.Node.IsSwitchedOn = true;
            OrderWindow.ShowOrderResults(didTimeRunOut);
            SetStep(PizzaStep.Results);
        });
        set.Play();
    }

    private void StartStreak()
    {
        IsTransitioning = true;
        var set = NewTransition(startsTimer: false);
        Fade(set, () =>
        {
            Streak.Node.IsSwitchedOn = true;
            // Order.NumCorrect is still the full streak here; it goes back to 0 when the child
            // continues from this step.
            Streak.DisplayStreak(Order.NumCorrect);
            if (Managers.DialogManager.IsActiveUI("NavigationDialog"))
                Managers.DialogManager.Hide("NavigationDialog");
            ContinueButton.Display(show: false, immediate: true);
            OrderWindow.Node.IsSwitchedOn = false;
            SetStep(PizzaStep.Streak);
        });
        set.Play();
    }

    private void SetStep(PizzaStep step)
    {
        _currentStep = step;
        Monitor.SetStep(step);
        SetWinterIngredientsEnabledIfNecessary();
    }

    private void SetWinterIngredientsEnabledIfNecessary()
    {
        // Once true it stays true for the visit, because the new answer is or-ed to the old one.
        _showWinterIngredients |= AdventRewards.IsWinter && AdventRewards.IsEarned(WinterDay);
        DefaultBackground.IsSwitchedOn = !_showWinterIngredients;
        WinterBackground.IsSwitchedOn = _showWinterIngredients;
        foreach (var ingredient in WinterIngredients)
            ingredient.IsSwitchedOn = _showWinterIngredients;
    }
}
