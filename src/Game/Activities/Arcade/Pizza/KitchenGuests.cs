/*
 * Leads the kitchen through the steps in which no pizza is made: order, results and streak. Each
 * method sets IsTransitioning, builds a transition that doesn't start the timer, and enters its
 * step with SetStep. StartOrders clears the kitchen at once and draws a new wish, while the other
 * two hand their changes to Fade. TotalOrderCount, raised by StartResults, tells the first guest
 * from later ones.
 */
using PizzaStep = Pelmora.Activities.Arcade.Pizza.CosmicPizzaLocation.PizzaStep;

namespace Pelmora.Activities.Arcade.Pizza;

/// <summary>From guest to guest: the wish, the verdict, and the end of a streak.</summary>
public sealed class KitchenGuests(CosmicPizzaLocation kitchen, KitchenLessons lessons)
{
    /// <summary>The orders that ended in this visit, in time or not.</summary>
    public int TotalOrderCount { get; private set; }

    public void StartOrders()
    {
        kitchen.IsTransitioning = true;
        kitchen.Reset();
        kitchen.Pizza.ForgetPicture();
        kitchen.Order.Reset();
        // A pizza that never saw the fire is not lightly baked.
        kitchen.Order.Current.Baking = CosmicPizzaOven.BakeType.None;
        // The wish goes into the freshly reset order, and the monitor is then set up from that
        // same order, so these steps must keep their sequence.
        kitchen.OrderWindow.SetupRandomOrder(kitchen.Order, kitchen.ShowsWinterIngredients);
        kitchen.Monitor.Setup(kitchen.Order);
        kitchen.TrayImage.IsSwitchedOn = false;
        kitchen.OrderWindow.Node.IsSwitchedOn = true;
        kitchen.OrderWindow.BringInPet();

        var set = kitchen.NewTransition(startsTimer: false);
        var track = set.AddTrack(0);
        track.AddWait(0);
        SoundId greeting = TotalOrderCount > 0 ? "CosmicPizza_New_Customer" : "CosmicPizza_Session_Start";
        track.AddWait(0.2f, () => kitchen.PlaySound(greeting));
        // A yes writes the hint down as given, so it is asked only where the intro is really
        // queued, behind the full length of the greeting.
        if (lessons.IsHintDue("cosmic_pizza_intro"))
        {
            track.AddWait(KitchenLessons.LengthOf(greeting));
            track.AddWait(0, () => kitchen.PlaySound("CosmicPizza_Intro"));
        }

        kitchen.SetStep(PizzaStep.Order);
        set.Play();
    }

    public void StartResults(bool didTimeRunOut)
    {
        // Nothing of a station that is still on its way may come in behind the results.
        kitchen.Tween.Kill(CosmicPizzaLocation.Transition);
        kitchen.StopLoading();
        Managers.OnboardingManager.Stop();
        kitchen.Monitor.StopTimer();
        Signal.Send(SignalType.ActivityComplete, CosmicPizzaLocation.ActivityName);
        kitchen.IsTransitioning = true;
        TotalOrderCount++;

        var set = kitchen.NewTransition(startsTimer: false);
        kitchen.Fade(set, () =>
        {
            kitchen.Reset();
            kitchen.TrayImage.IsSwitchedOn = false;
            kitchen.EnvCamera.Node.LocalPosition = kitchen.CameraHome;
            kitchen.OrderWindow.Node.IsSwitchedOn = true;
            kitchen.OrderWindow.ShowOrderResults(didTimeRunOut);
            kitchen.SetStep(PizzaStep.Results);
        });
        set.Play();
    }

    public void StartStreak()
    {
        kitchen.IsTransitioning = true;
        var set = kitchen.NewTransition(startsTimer: false);
        kitchen.Fade(set, () =>
        {
            // Switched on first, because DisplayStreak looks at once for active boxes to place the
            // marker of the best pile.
            kitchen.Streak.Node.IsSwitchedOn = true;
            kitchen.Streak.DisplayStreak(kitchen.Order.NumCorrect);
            // The last tween step of DisplayStreak takes this back; its set starts with a delay,
            // so that comes after this line.
            kitchen.HidesWayBack = true;
            kitchen.ContinueButton.Display(show: false, immediate: true);
            kitchen.OrderWindow.Node.IsSwitchedOn = false;
            kitchen.SetStep(PizzaStep.Streak);
        });
        set.Play();
    }
}
