/*
 * Brings each kitchen station onto the screen, either following the one before it or emptied again
 * after an undo. A Start method takes a new transition set from the kitchen, puts fades, slides,
 * waits and spoken hints on its tracks, and plays it; callbacks on those tracks switch nodes and
 * often move the kitchen to its next step. Choosing a dough goes another way: OnSelectDough runs
 * LoadPizza, which fetches the pictures and then hands over to SpreadDough. Apart from the loading
 * task, the state changed here belongs to the kitchen, so the order of resets, captures and
 * switches matters.
 */
using PizzaStep = Pelmora.Activities.Arcade.Pizza.CosmicPizzaLocation.PizzaStep;

namespace Pelmora.Activities.Arcade.Pizza;

/// <summary>How each station of the kitchen comes in, and how it begins anew.</summary>
public sealed class KitchenStations(CosmicPizzaLocation kitchen, KitchenLessons lessons)
{
    /// <summary>
    /// Delay before the continue button returns at the slicing station, counted on a track of its
    /// own, apart from the spoken hints.
    /// </summary>
    private const float SecondsToLook = 1.5f;

    /// <summary>Waits for the pictures of the dough that was chosen.</summary>
    private FrameTask? _loading;

    private static Chance Chance => App.Current.Get<Chance>();

    /// <summary>
    /// Takes a tap on a dough ball, but only while that station is current and nothing is moving.
    /// The order gets the dough's type, while the loader finds the pictures by the id in its data.
    /// </summary>
    public void OnSelectDough(CosmicPizzaDough dough)
    {
        if (kitchen.IsTransitioning || kitchen.IsLeaving || kitchen.CurrentStep != PizzaStep.SelectDough)
            return;
        // Set by hand because no transition set exists while the pictures load. The step stays
        // SelectDough until SpreadDough runs, so without this flag a second tap would pass the
        // check above and start another load.
        kitchen.IsTransitioning = true;
        kitchen.Order.Current.Dough = dough.Type;
        kitchen.Pizza.SetDoughType(dough.Type);
        Managers.OnboardingManager.Stop();
        Managers.SoundManager.PlaySound("CosmicPizza_Dough_Ball_Plop");
        _loading = kitchen.Run(LoadPizza(dough.Data.Id));
    }

    /// <summary>
    /// Does nothing when no load was ever started, and clearing the field makes a second call
    /// harmless.
    /// </summary>
    public void StopLoading()
    {
        _loading?.Stop();
        _loading = null;
    }

    /// <summary>
    /// On an undo the tray is simply there after the fade. Otherwise it slides in from the left,
    /// while the monitor drops into place and starts its timer on arrival.
    /// </summary>
    public void StartPizzaDoughSelection(bool isUndo)
    {
        kitchen.HideUndoButtons();
        kitchen.Doughs.Node.IsSwitchedOn = false;
        var set = kitchen.NewTransition();
        kitchen.Fade(set, () =>
        {
            kitchen.Pizza.Reset();
            kitchen.Pizza.Node.IsSwitchedOn = false;
            kitchen.Doughs.Reset();
            kitchen.TrayImage.IsSwitchedOn = true;
            kitchen.TrayImage.LocalPosition = Vector3.Zero;
            kitchen.RollingPin.SetActive(false);
            kitchen.RollingPin.Reset();
            kitchen.RollingPinParent.IsSwitchedOn = kitchen.OrderWindow.Node.IsSwitchedOn = false;
            kitchen.Doughs.Node.IsSwitchedOn = kitchen.Monitor.Node.IsSwitchedOn = true;
            kitchen.ContinueButton.Display(show: false, immediate: true);
            kitchen.SetStep(PizzaStep.SelectDough);
        });
        if (isUndo)
        {
            kitchen.Doughs.Tray.LocalPosition = Vector3.Zero;
            set.Play();
            return;
        }

        // Both starting places are set before the set plays: the tray 3000 units to the left, the
        // monitor 10 units above its resting place.
        kitchen.Doughs.Tray.LocalPosition = new(-3000, 0, 0);
        kitchen.Monitor.Monitor.LocalPosition = new(0, 10, 0);
        var track = set.AddTrack(1);
        track.AddWait(kitchen.TransitionTime * 2);
        track.AddLocalMoveTo(
            kitchen.Monitor.Monitor, Vector3.Zero, kitchen.TransitionTime, EaseType.EaseOutQuad, kitchen.Monitor.StartTimer);
        // This decides which track the tray's slide joins. With the hint due it stays behind the
        // monitor's move and the spoken sentences; otherwise it goes on track 0 and need not wait
        // for the monitor.
        if (lessons.IsHintDue("cosmic_pizza_monitor"))
        {
            lessons.Say(track, "CosmicPizza_FTUE_OrderScreen", kitchen.Monitor.AnimateArrow);
            lessons.Say(track, "CosmicPizza_FTUE_Timer", kitchen.Monitor.AnimateClockArrow);
            // The dough comes while it is spoken of.
            track.AddWait(0, () => kitchen.PlaySound("CosmicPizza_FTUE_Dough"));
        }
        else
        {
            track = set.AddTrack(0);
        }

        SlideIn(track, kitchen.Doughs.Tray, kitchen.TransitionTime);
        set.Play();
    }

    /// <summary>
    /// The order's sauces are cleared on both ways in, so whatever was chosen before an undo no
    /// longer counts.
    /// </summary>
    public void StartSauce(bool isUndo)
    {
        kitchen.Order.Current.Sauces.Clear();
        kitchen.HideUndoButtons();
        var set = kitchen.NewTransition();
        if (isUndo)
        {
            // An undo sets the step at once, whereas the ordinary way sets it only when the tray
            // has arrived.
            kitchen.SetStep(PizzaStep.SelectSauce);
            kitchen.Fade(set, () =>
            {
                kitchen.TrayImage.IsSwitchedOn = true;
                kitchen.TrayImage.LocalPosition = Vector3.Zero;
                kitchen.Sauces.Reset();
                kitchen.RollingPin.SetActive(false);
                kitchen.RollingPinParent.IsSwitchedOn = false;
                kitchen.Sauces.Tray.LocalPosition = Vector3.Zero;
                kitchen.Sauces.Node.IsSwitchedOn = true;
                // The painting is wiped and the canvas stops listening; SauceLadle enables its
                // inputs again once a sauce has been chosen and poured.
                kitchen.Surface.Coloring.Clear();
                kitchen.Surface.DisableInputs();
                kitchen.ContinueButton.Display(show: false, immediate: true);
            });
            set.Play();
            return;
        }

        kitchen.Sauces.Reset();
        kitchen.RollingPin.SetActive(false);
        kitchen.Sauces.Tray.LocalPosition = new(0, -2000, 0);
        kitchen.Sauces.Node.IsSwitchedOn = kitchen.TrayImage.IsSwitchedOn = true;
        var track = set.AddTrack(0);
        SlideIn(track, kitchen.Sauces.Tray, kitchen.TransitionTime, () => kitchen.SetStep(PizzaStep.SelectSauce));
        // The rolling pin is switched off only at the end of its move, so that it can be seen
        // leaving.
        set.AddTrack(1).AddLocalMoveTo(
            kitchen.RollingPinParent, new(-37, 0, 0), kitchen.TransitionTime, EaseType.EaseInQuad,
            () => kitchen.RollingPinParent.IsSwitchedOn = false);
        set.AddTrack(2).AddLocalMoveTo(kitchen.TrayImage, Vector3.Zero, kitchen.TransitionTime, EaseType.EaseOutQuad);
        if (lessons.IsHintDue("cosmic_pizza_sauce"))
            lessons.Say(track, "CosmicPizza_FTUE_Sauce");
        set.Play();
    }

    /// <summary>
    /// Turns the painted sauce into a still picture before the cheese arrives. On an undo that
    /// picture is left alone and only the cheese is reset.
    /// </summary>
    public void StartCheese(bool isUndo)
    {
        kitchen.HideUndoButtons();
        var set = kitchen.NewTransition();
        if (isUndo)
        {
            BeginAnew(set, PizzaStep.Cheese, kitchen.Cheeses.Reset);
            return;
        }

        kitchen.Cheeses.Reset();
        kitchen.Cheeses.Tray.LocalPosition = new(-3500, 0, 0);
        kitchen.Cheeses.Node.IsSwitchedOn = true;
        // The last stroke belongs to the picture, too.
        kitchen.Surface.Coloring.FinishStroke();
        // The capture is taken while the canvas and its camera are still on. Moving it below the
        // next line would ask for a picture of a canvas already switched off.
        kitchen.Sauces.SetTexture(kitchen.Surface.Coloring.GetCaptureImage());
        kitchen.ColoringCamera.Node.IsSwitchedOn = kitchen.ColoringCanvas.IsSwitchedOn = false;
        kitchen.Surface.DisableInputs();

        var track = set.AddTrack(0);
        SlideOut(track, kitchen.Sauces.Tray, 3000, () => kitchen.Sauces.Node.IsSwitchedOn = false);
        // Gives the sauce tray a head start of a quarter transition, so the two trays overlap for
        // only part of their way.
        set.AddTrack(1).AddWait(kitchen.TransitionTime / 4);
        SlideIn(set.AddTrack(1), kitchen.Cheeses.Tray, kitchen.TransitionTime, () =>
        {
            kitchen.SetStep(PizzaStep.Cheese);
            kitchen.ContinueButton.Display(show: false, immediate: false);
        });
        if (lessons.IsHintDue("cosmic_pizza_cheese"))
            lessons.Say(track, "CosmicPizza_FTUE_Cheese");
        set.Play();
    }

    /// <summary>
    /// Follows the pattern of StartCheese, but also calls ShowWanted after the reset, before the
    /// tray comes into view.
    /// </summary>
    public void StartToppings(bool isUndo)
    {
        kitchen.HideUndoButtons();
        var set = kitchen.NewTransition();
        if (isUndo)
        {
            BeginAnew(set, PizzaStep.Toppings, kitchen.Toppings.Reset);
            return;
        }

        kitchen.Toppings.Reset();
        kitchen.Toppings.Tray.LocalPosition = new(-6600, 0, 0);
        kitchen.Toppings.Node.IsSwitchedOn = true;
        kitchen.Toppings.ShowWanted();
        var track = set.AddTrack(0);
        SlideOut(track, kitchen.Cheeses.Tray, 3500, () => kitchen.Cheeses.Node.IsSwitchedOn = false);
        // The tray has 6600 units to go, against 3500 for the cheese, and gets twice the time, so
        // both move at about the same average speed. The step changes after 2.5 transition times:
        // half a one of waiting and two of sliding.
        set.AddTrack(1).AddWait(kitchen.TransitionTime / 2);
        SlideIn(set.AddTrack(1), kitchen.Toppings.Tray, kitchen.TransitionTime * 2, () => kitchen.SetStep(PizzaStep.Toppings));
        // The hint takes precedence over the short announcement, which otherwise sounds only when
        // the order count is even, such as 0, 2 or 4.
        if (lessons.IsHintDue("cosmic_pizza_topping"))
            lessons.Say(track, "CosmicPizza_FTUE_Toppings");
        else if (kitchen.TotalOrderCount % 2 == 0)
            kitchen.PlaySound("CosmicPizza_Toppings");
        set.Play();
    }

    public void StartBaking(bool isUndo)
    {
        kitchen.HideUndoButtons();
        var set = kitchen.NewTransition();
        var track = set.AddTrack(0);
        if (isUndo)
        {
            kitchen.SetStep(PizzaStep.Oven);
            kitchen.Fade(set, () =>
            {
                kitchen.Oven.Reset();
                // The order is still the same one, so the earlier baking result has to be taken
                // back along with the oven's own state.
                kitchen.Order.Current.Baking = CosmicPizzaOven.BakeType.None;
                // The child goes on baking the same pizza behind the same door.
                kitchen.Oven.LightFire();
                kitchen.ContinueButton.Display(show: false, immediate: true);
            });
        }
        else
        {
            // Captured before the fade, whose callback switches the pizza and its toppings off.
            kitchen.Pizza.CapturePizza();
            kitchen.Oven.Reset();
            kitchen.Fade(set, () =>
            {
                kitchen.Oven.Node.IsSwitchedOn = true;
                kitchen.TrayImage.IsSwitchedOn = kitchen.Pizza.Node.IsSwitchedOn = kitchen.Toppings.Node.IsSwitchedOn = false;
                kitchen.ContinueButton.Display(show: false, immediate: true);
                kitchen.Oven.AnimateClosed(kitchen.TransitionTime);
                kitchen.SetStep(PizzaStep.Oven);
            });
            if (lessons.IsHintDue("cosmic_pizza_oven"))
                lessons.Say(track, "CosmicPizza_FTUE_Bake", () => lessons.Show(KitchenLessons.Skill.PumpBellows));
        }

        // Applies to an undo as well. It shares the track with the baking hint, so when both are
        // due the temperature is spoken of last.
        if (kitchen.Order.NumCorrect <= 2)
            track.AddWait(0, () => kitchen.PlaySound("CosmicPizza_FTUE_Temperature"));
        // The undo button was hidden at the start and comes back only when the whole set is done,
        // so no undo can be tapped from it midway.
        set.SetEndAction(() =>
        {
            kitchen.UndoButtonHigher.IsSwitchedOn = true;
            lessons.ShowAgain(KitchenLessons.Skill.PumpBellows);
        });
        set.Play();
    }

    public void StartCutting(bool isUndo)
    {
        var set = kitchen.NewTransition();
        // Cuts are set up from the order before either branch resets them, so keep this call ahead
        // of the split.
        kitchen.Cuts.Setup(kitchen.Order);
        if (isUndo)
        {
            kitchen.SetStep(PizzaStep.Slicing);
            kitchen.Fade(set, () =>
            {
                kitchen.Cuts.Reset();
                // The reset clears the cuts on the board; this line clears the slicing already
                // noted in the order.
                kitchen.Order.Current.Slicing = CosmicPizzaCuts.Type.Zero;
                kitchen.ContinueButton.Display(show: true, immediate: false);
            });
            set.Play();
            return;
        }

        kitchen.Cuts.Reset();
        kitchen.Fade(set, () =>
        {
            kitchen.Oven.Node.IsSwitchedOn = kitchen.Pizza.Node.IsSwitchedOn = false;
            kitchen.Cuts.Node.IsSwitchedOn = true;
            kitchen.ContinueButton.Display(show: false, immediate: true);
            kitchen.SetStep(PizzaStep.Slicing);
        });
        // It lies where it was tapped just now, and the child is to see the pizza first.
        set.AddTrack(1).AddWait(SecondsToLook, () => kitchen.ContinueButton.Display(show: true, immediate: false));
        if (lessons.IsHintDue("cosmic_pizza_slicing"))
        {
            lessons.Say(set.AddTrack(0), "CosmicPizza_Slice");
            lessons.Say(set.AddTrack(0), "CosmicPizza_FTUE_TapCut");
        }

        set.SetEndAction(() => lessons.ShowAgain(KitchenLessons.Skill.Cut));
        set.Play();
    }

    /// <summary>
    /// The pizza must be captured between SetupForCapture and HideCapture, and before its node is
    /// switched off, so that the picture is taken with the cuts prepared for it.
    /// </summary>
    public void StartBoxing()
    {
        kitchen.Box.Reset();
        kitchen.Cuts.SetupForCapture();
        kitchen.Pizza.CapturePizza();
        kitchen.Pizza.Node.IsSwitchedOn = false;
        kitchen.Cuts.HideCapture();
        kitchen.HideUndoButtons();

        var set = kitchen.NewTransition();
        kitchen.Fade(set, () =>
        {
            kitchen.Box.Node.IsSwitchedOn = true;
            kitchen.Box.OnReveal();
            // Nothing ticks while no time runs.
            kitchen.Monitor.StopTimer();
            kitchen.Monitor.Node.IsSwitchedOn =
                kitchen.Oven.Node.IsSwitchedOn = kitchen.Pizza.Node.IsSwitchedOn = kitchen.Cuts.Node.IsSwitchedOn = false;
            kitchen.SetStep(PizzaStep.Boxing);
        });
        // Without a hint, one of three lines is chosen when the track reaches it. The second test
        // reads Chance.Value anew, so with even draws from 0 to 1 the shares are 34, 33 and 33
        // percent.
        if (lessons.IsHintDue("cosmic_pizza_boxing"))
            lessons.Say(set.AddTrack(0), "CosmicPizza_Box_It_Up");
        else
            set.AddTrack(0).AddWait(0, () => kitchen.PlaySound(
                Chance.Value > 0.66f ? "CosmicPizza_Careful" : Chance.Value > 0.5f ? "CosmicPizza_Smells_Delicious"
                : "CosmicPizza_Order_Up"));
        set.Play();
    }

    /// <summary>
    /// Loads the three pictures one after another and spreads the dough only after the last. When
    /// the data is missing or holds no such id, it goes straight on with the pictures already in
    /// place.
    /// </summary>
    private IEnumerator<Step> LoadPizza(string doughId)
    {
        kitchen.Pizza.PlayPoof();
        if (kitchen.Data?.Doughs.Find(dough => dough.Id == doughId) is { } pictures)
        {
            yield return Step.Through(LoadImage(pictures.Step1Image, kitchen.Pizza.SetDoughStep1));
            yield return Step.Through(LoadImage(pictures.Step2Image, kitchen.Pizza.SetDoughStep2));
            yield return Step.Through(LoadImage(pictures.FinalImage, kitchen.Pizza.SetDoughFinal));
        }

        SpreadDough();
    }

    /// <summary>What cannot be loaded leaves the dough as it looked before.</summary>
    private static IEnumerator<Step> LoadImage(string name, Action<Texture> show)
    {
        // Leaves before the try block, so an asset that was never requested is not unloaded
        // either.
        if (!Assets.Current.Has<Texture>(name))
            yield break;
        var assets = Managers.AssetBundleHelperManager;
        try
        {
            yield return Step.Through(assets.LoadAssetAsyncFromMap<Texture>(name, false, texture =>
            {
                if (texture != null)
                    show(texture);
            }));
        }
        finally
        {
            // Whoever shows it keeps it.
            assets.UnloadAssetFromMap<Texture>(name);
        }
    }

    private void SpreadDough()
    {
        kitchen.SetStep(PizzaStep.SpreadDough);
        // Added to wherever the pin lies now: from x 0 it starts at 2000, from the -37 where
        // StartSauce sends it at 1963. The move below ends at zero in both cases.
        kitchen.RollingPinParent.LocalPosition += new Vector3(2000, 0, 0);
        kitchen.RollingPinParent.IsSwitchedOn = kitchen.Pizza.Node.IsSwitchedOn = true;

        var set = kitchen.NewTransition();
        var track = set.AddTrack(0);
        track.AddLocalMoveTo(
            kitchen.RollingPinParent, Vector3.Zero, kitchen.TransitionTime, EaseType.EaseOutCubic,
            () => kitchen.RollingPin.SetActive(true));
        set.AddTrack(1).AddWait(0, () => Managers.SoundManager.PlaySound("CosmicPizza_Tray_Close"));
        set.AddTrack(1).AddLocalMoveTo(kitchen.Doughs.Tray, new(0, -2000, 0), kitchen.TransitionTime, EaseType.EaseInCubic);
        set.AddTrack(2).AddLocalMoveTo(
            kitchen.TrayImage, new(0, -20, 0), kitchen.TransitionTime, EaseType.EaseInCubic,
            () => kitchen.TrayImage.IsSwitchedOn = false);
        if (lessons.IsHintDue("cosmic_pizza_dough"))
        {
            // Shows the undo button along with the sentence about it, ahead of the end action that
            // shows it in any case.
            lessons.Say(track, "CosmicPizza_FTUE_Undo", () => kitchen.UndoButtonLower.IsSwitchedOn = true);
            lessons.Say(track, "CosmicPizza_FTUE_RollingPin", () => lessons.Show(KitchenLessons.Skill.RollDough));
            track.AddWait(0, Managers.OnboardingManager.Stop);
        }

        set.SetEndAction(() =>
        {
            kitchen.Doughs.Node.IsSwitchedOn = false;
            kitchen.UndoButtonLower.IsSwitchedOn = true;
            // The pin works from the moment it arrives, so the dough may already be rolled out
            // while hints are still being spoken; then the lesson is not repeated.
            if (!kitchen.Pizza.IsFinal)
                lessons.ShowAgain(KitchenLessons.Skill.RollDough);
        });
        set.Play();
    }

    /// <summary>Empties a tray's station behind the curtain. The tray stays.</summary>
    private void BeginAnew(KivTween.Set set, PizzaStep step, Action reset)
    {
        kitchen.SetStep(step);
        kitchen.Fade(set, () =>
        {
            reset();
            kitchen.ContinueButton.Display(show: false, immediate: true);
        });
        set.Play();
    }

    /// <summary>
    /// The tray starts from wherever the caller has put it and always ends at zero, so its position
    /// must be set first.
    /// </summary>
    private static void SlideIn(KivTween.Track track, Node tray, float seconds, Action? end = null)
    {
        track.AddWait(0, () => Managers.SoundManager.PlaySound("CosmicPizza_Tray_Open"));
        track.AddLocalMoveTo(tray, Vector3.Zero, seconds, EaseType.EaseOutQuad, end);
    }

    /// <summary>
    /// Moves along x only and takes one transition time; callers use the end action to switch the
    /// station off once its tray is gone.
    /// </summary>
    private void SlideOut(KivTween.Track track, Node tray, float to, Action end)
    {
        track.AddWait(0, () => Managers.SoundManager.PlaySound("CosmicPizza_Tray_Close"));
        track.AddLocalMoveTo(tray, new(to, 0, 0), kitchen.TransitionTime, EaseType.EaseInQuad, end);
    }
}
