/*
 * Brings in the stations of the kitchen one after another, from the dough to the box. Most Start
 * methods have two ways: going forward, trays slide in and out and hints may be spoken; with
 * isUndo the same station is emptied behind the fade. They collect their moves in a set from
 * NewTransition, which blocks taps until it ends, and nothing moves before Play. Choosing a dough
 * is the exception: OnSelectDough first loads pictures through LoadPizza, and SpreadDough follows
 * when they are through. StopLoading breaks off that wait and the one for the sauce.
 */
namespace Pelmora.Activities.Arcade.Pizza;

// How each station comes in, and how it begins anew.
public sealed partial class CosmicPizzaLocation
{
    /// <summary>Waits for the pictures of the dough that was chosen.</summary>
    private FrameTask? _loading;

    public void OnSelectDough(CosmicPizzaDough dough)
    {
        // A tap and a drop can both arrive for the same ball. The first sets IsTransitioning, and
        // the second is turned away here.
        if (IsTransitioning || IsLeaving || _currentStep != PizzaStep.SelectDough)
            return;
        IsTransitioning = true;
        Order.Current.Dough = dough.Type;
        Pizza.SetDoughType(dough.Type);
        Managers.OnboardingManager.Stop();
        Managers.SoundManager.PlaySound("CosmicPizza_Dough_Ball_Plop");
        // IsTransitioning stays true during the loading, and the transition made in SpreadDough
        // clears it at its end. The handle is kept so that StopLoading can break off.
        _loading = Run(LoadPizza(dough.Data.Id));
    }

    private void StartPizzaDoughSelection(bool isUndo)
    {
        HideUndoButtons();
        Doughs.Node.IsSwitchedOn = false;
        var set = NewTransition();
        Fade(set, () =>
        {
            Pizza.Reset();
            Pizza.Node.IsSwitchedOn = false;
            Doughs.Reset();
            TrayImage.IsSwitchedOn = true;
            TrayImage.LocalPosition = Vector3.Zero;
            RollingPin.SetActive(false);
            RollingPin.Reset();
            RollingPinParent.IsSwitchedOn = OrderWindow.Node.IsSwitchedOn = false;
            // Switched on while the screen is covered, after the balls have been put back in their
            // places.
            Doughs.Node.IsSwitchedOn = Monitor.Node.IsSwitchedOn = true;
            ContinueButton.Display(show: false, immediate: true);
            SetStep(PizzaStep.SelectDough);
        });
        if (isUndo)
        {
            // SpreadDough has moved the tray to y -2000, and the undo has no slide to bring it
            // back, so it is set to its place directly.
            Doughs.Tray.LocalPosition = Vector3.Zero;
            Pizza.Node.IsSwitchedOn = false;
            set.Play();
            return;
        }

        Doughs.Tray.LocalPosition = new(-3000, 0, 0);
        Monitor.Monitor.LocalPosition = new(0, 10, 0);
        var track = set.AddTrack(1);
        track.AddWait(TransitionTime * 2);
        // The clock starts when the monitor has come down into place. Undo returns before this
        // line and so doesn't start the time afresh.
        track.AddLocalMoveTo(Monitor.Monitor, Vector3.Zero, TransitionTime, EaseType.EaseOutQuad, Monitor.StartTimer);
        // While explaining, track stays the one that speaks, so the dough tray slides in after
        // both lines. Otherwise the tray goes on track 0 and doesn't queue behind the monitor.
        if (IsHintDue("cosmic_pizza_monitor"))
        {
            Say(track, "CosmicPizza_FTUE_OrderScreen", Monitor.AnimateArrow);
            Say(track, "CosmicPizza_FTUE_Timer", Monitor.AnimateClockArrow);
            // The dough comes while it is spoken of.
            track.AddWait(0, () => PlaySound("CosmicPizza_FTUE_Dough"));
        }
        else
        {
            track = set.AddTrack(0);
        }

        SlideIn(track, Doughs.Tray, TransitionTime);
        set.Play();
    }

    private IEnumerator<Step> LoadPizza(string doughId)
    {
        Pizza.PlayPoof();
        // Without data, or without an entry for this id, the loading is skipped and the dough is
        // spread with the look it has.
        if (_cosmicPizzaData?.Doughs.Find(dough => dough.Id == doughId) is { } pictures)
        {
            yield return Step.Through(LoadImage(pictures.Step1Image, Pizza.SetDoughStep1));
            yield return Step.Through(LoadImage(pictures.Step2Image, Pizza.SetDoughStep2));
            yield return Step.Through(LoadImage(pictures.FinalImage, Pizza.SetDoughFinal));
        }

        // Reached after the three pictures have been tried in turn, so the rolling doesn't begin
        // with a picture still on its way.
        SpreadDough();
    }

    /// <summary>What cannot be loaded leaves the dough as it looked before.</summary>
    private static IEnumerator<Step> LoadImage(string name, Action<Texture> show)
    {
        // A name that isn't in the assets ends here, before the try, so nothing is unloaded that
        // was never asked for.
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
        SetStep(PizzaStep.SpreadDough);
        // Added to the place where the pin was left: from x 0 it starts at 2000. The tween below
        // ends at zero from wherever it starts.
        RollingPinParent.LocalPosition += new Vector3(2000, 0, 0);
        RollingPinParent.IsSwitchedOn = Pizza.Node.IsSwitchedOn = true;

        var set = NewTransition();
        var track = set.AddTrack(0);
        // The pin can't be used until it has arrived, since it is made active in the end action of
        // its move.
        track.AddLocalMoveTo(RollingPinParent, Vector3.Zero, TransitionTime, EaseType.EaseOutCubic, () => RollingPin.SetActive(true));
        set.AddTrack(1).AddWait(0, () => Managers.SoundManager.PlaySound("CosmicPizza_Tray_Close"));
        set.AddTrack(1).AddLocalMoveTo(Doughs.Tray, new(0, -2000, 0), TransitionTime, EaseType.EaseInCubic);
        // The tray image sinks by 20 and is then hidden; StartSauce raises it again from there.
        set.AddTrack(2).AddLocalMoveTo(TrayImage, new(0, -20, 0), TransitionTime, EaseType.EaseInCubic, () => TrayImage.IsSwitchedOn = false);
        if (IsHintDue("cosmic_pizza_dough"))
        {
            // The undo button appears while it is being spoken of. Without the hint it comes in
            // the end action below.
            Say(track, "CosmicPizza_FTUE_Undo", () => UndoButtonLower.IsSwitchedOn = true);
            Say(track, "CosmicPizza_FTUE_RollingPin", () => Point(new(
                OnboardingGesture.DRAG, [new(4, 0, 0), new(-4, 0, 0), new(-4, 0, 0), new(4, 0, 0)], PointSeconds, PointDelay)));
            // Takes the pointing hand away once the line about the rolling pin has been said.
            track.AddWait(0, Managers.OnboardingManager.Stop);
        }

        set.SetEndAction(() =>
        {
            // The balls are switched off after the tray has slid out of view, not at the start of
            // the slide.
            Doughs.Node.IsSwitchedOn = false;
            UndoButtonLower.IsSwitchedOn = true;
        });
        set.Play();
    }

    private void StartSauce(bool isUndo)
    {
        // On both ways, so an order never carries sauces from an earlier try; OnContinue fills the
        // list again when the painting is done.
        Order.Current.Sauces.Clear();
        HideUndoButtons();
        var set = NewTransition();
        if (isUndo)
        {
            // On undo the step changes at once. Going forward it stays SpreadDough until the sauce
            // tray has arrived.
            SetStep(PizzaStep.SelectSauce);
            Fade(set, () =>
            {
                TrayImage.IsSwitchedOn = true;
                TrayImage.LocalPosition = Vector3.Zero;
                Sauces.Reset();
                RollingPin.SetActive(false);
                RollingPinParent.IsSwitchedOn = false;
                Sauces.Tray.LocalPosition = Vector3.Zero;
                Sauces.Node.IsSwitchedOn = true;
                // Wipes the painted sauce at the midpoint, under the cover, and shuts the input
                // until a sauce is chosen again.
                Surface.Coloring.Clear();
                Surface.DisableInputs();
                ContinueButton.Display(show: false, immediate: true);
            });
            set.Play();
            return;
        }

        Sauces.Reset();
        // The pin stops working at once, although it is still seen sliding off to the left.
        RollingPin.SetActive(false);
        Sauces.Tray.LocalPosition = new(0, -2000, 0);
        // Both must be on before they move: the sauce tray comes up from y -2000, the image from
        // the -20 where SpreadDough left it.
        Sauces.Node.IsSwitchedOn = TrayImage.IsSwitchedOn = true;
        var track = set.AddTrack(0);
        SlideIn(track, Sauces.Tray, TransitionTime, () => SetStep(PizzaStep.SelectSauce));
        set.AddTrack(1).AddLocalMoveTo(
            RollingPinParent, new(-37, 0, 0), TransitionTime, EaseType.EaseInQuad, () => RollingPinParent.IsSwitchedOn = false);
        set.AddTrack(2).AddLocalMoveTo(TrayImage, Vector3.Zero, TransitionTime, EaseType.EaseOutQuad);
        if (IsHintDue("cosmic_pizza_sauce"))
            Say(track, "CosmicPizza_FTUE_Sauce");
        set.Play();
    }

    private void StartCheese(bool isUndo)
    {
        HideUndoButtons();
        var set = NewTransition();
        if (isUndo)
        {
            // BeginAnew plays the set itself, hence the plain return.
            BeginAnew(set, PizzaStep.Cheese, Cheeses.Reset);
            return;
        }

        Cheeses.Reset();
        Cheeses.Tray.LocalPosition = new(-3500, 0, 0);
        Cheeses.Node.IsSwitchedOn = true;
        // The last stroke belongs to the picture, too.
        Surface.Coloring.FinishStroke();
        // The wet sauce is kept as a picture here, before the lines below switch off the camera
        // and the canvas that showed it.
        Sauces.SetTexture(Surface.Coloring.GetCaptureImage());
        ColoringCamera.Node.IsSwitchedOn = ColoringCanvas.IsSwitchedOn = false;
        Surface.DisableInputs();

        var track = set.AddTrack(0);
        SlideOut(track, Sauces.Tray, 3000, () => Sauces.Node.IsSwitchedOn = false);
        // Gives the sauce tray a head start of a quarter of TransitionTime, 0.125 seconds at the
        // default of 0.5.
        set.AddTrack(1).AddWait(TransitionTime / 4);
        SlideIn(set.AddTrack(1), Cheeses.Tray, TransitionTime, () =>
        {
            SetStep(PizzaStep.Cheese);
            ContinueButton.Display(show: false, immediate: false);
        });
        if (IsHintDue("cosmic_pizza_cheese"))
            Say(track, "CosmicPizza_FTUE_Cheese");
        set.Play();
    }

    private void StartToppings(bool isUndo)
    {
        HideUndoButtons();
        var set = NewTransition();
        if (isUndo)
        {
            BeginAnew(set, PizzaStep.Toppings, Toppings.Reset);
            return;
        }

        Toppings.Reset();
        // This tray starts almost twice as far out as the cheese tray and gets twice the time for
        // its slide, one second at the default.
        Toppings.Tray.LocalPosition = new(-6600, 0, 0);
        Toppings.Node.IsSwitchedOn = true;
        var track = set.AddTrack(0);
        SlideOut(track, Cheeses.Tray, 3500, () => Cheeses.Node.IsSwitchedOn = false);
        set.AddTrack(1).AddWait(TransitionTime / 2);
        SlideIn(set.AddTrack(1), Toppings.Tray, TransitionTime * 2, () => SetStep(PizzaStep.Toppings));
        // If no hint is due, the usual line is spoken at every second order: with a count of 0, 2,
        // 4 and so on.
        if (IsHintDue("cosmic_pizza_topping"))
            Say(track, "CosmicPizza_FTUE_Toppings");
        else if (TotalOrderCount % 2 == 0)
            PlaySound("CosmicPizza_Toppings");
        set.Play();
    }

    private void StartBaking(bool isUndo)
    {
        HideUndoButtons();
        var set = NewTransition();
        var track = set.AddTrack(0);
        if (isUndo)
        {
            SetStep(PizzaStep.Oven);
            Fade(set, () =>
            {
                // The oven begins from nothing, but the pizza and its toppings in the order stay
                // as they are.
                Oven.Reset();
                // The child goes on baking the same pizza behind the same door.
                Oven.LightFire();
                ContinueButton.Display(show: false, immediate: true);
            });
        }
        else
        {
            // The picture is taken first, because the fade below switches off the pizza and its
            // toppings.
            Pizza.CapturePizza();
            Oven.Reset();
            Fade(set, () =>
            {
                Oven.Node.IsSwitchedOn = true;
                TrayImage.IsSwitchedOn = Pizza.Node.IsSwitchedOn = Toppings.Node.IsSwitchedOn = false;
                ContinueButton.Display(show: false, immediate: true);
                Oven.AnimateClosed(TransitionTime);
                SetStep(PizzaStep.Oven);
            });
            if (IsHintDue("cosmic_pizza_oven"))
                Say(track, "CosmicPizza_FTUE_Bake", () => Point(new(OnboardingGesture.TAP, [Oven.BellowPosition], PointSeconds, PointDelay, FlipHand: true)));
        }

        // Spoken while the streak stands at 0, 1 or 2. It is added to the same track as the baking
        // hint and so follows it.
        if (Order.NumCorrect <= 2)
            track.AddWait(0, () => PlaySound("CosmicPizza_FTUE_Temperature"));
        set.SetEndAction(() => UndoButtonHigher.IsSwitchedOn = true);
        set.Play();
    }

    private void StartCutting(bool isUndo)
    {
        var set = NewTransition();
        // Needed on both ways, since it decides from the order which cutting lines are switched
        // on.
        Cuts.Setup(Order);
        if (isUndo)
        {
            SetStep(PizzaStep.Slicing);
            Fade(set, () =>
            {
                Cuts.Reset();
                // Cuts.Reset clears the count of the lines; the number of slices noted in the
                // order has to be taken back separately.
                Order.Current.Slicing = CosmicPizzaCuts.Type.Zero;
                ContinueButton.Display(show: true, immediate: false);
            });
            set.Play();
            return;
        }

        Cuts.Reset();
        Fade(set, () =>
        {
            Oven.Node.IsSwitchedOn = Pizza.Node.IsSwitchedOn = false;
            Cuts.Node.IsSwitchedOn = true;
            // Shown from the beginning, so the child may go on to the box without having made a
            // cut.
            ContinueButton.Display(show: true, immediate: true);
            SetStep(PizzaStep.Slicing);
        });
        if (IsHintDue("cosmic_pizza_slicing"))
        {
            Say(set.AddTrack(0), "CosmicPizza_Slice");
            Say(set.AddTrack(0), "CosmicPizza_FTUE_TapCut");
        }

        set.Play();
    }

    /// <summary>
    /// Has no isUndo, because beginning anew does the same as coming in: OnUndo calls it again at
    /// the Boxing step.
    /// </summary>
    private void StartBoxing()
    {
        Box.Reset();
        // CaptureObject is on just for the picture, so these calls must keep their order: switch
        // on, capture, switch off.
        Cuts.SetupForCapture();
        Pizza.CapturePizza();
        Pizza.Node.IsSwitchedOn = false;
        Cuts.HideCapture();
        HideUndoButtons();

        var set = NewTransition();
        Fade(set, () =>
        {
            Box.Node.IsSwitchedOn = true;
            Box.OnReveal();
            // Nothing ticks while no time runs.
            Monitor.StopTimer();
            Monitor.Node.IsSwitchedOn = Oven.Node.IsSwitchedOn = Pizza.Node.IsSwitchedOn = Cuts.Node.IsSwitchedOn = false;
            SetStep(PizzaStep.Boxing);
        });
        // Without the hint one of three lines is spoken: the first if Chance.Value is above 0.66.
        // Otherwise the value is read again, and above 0.5 gives the second line, the rest the
        // third.
        if (IsHintDue("cosmic_pizza_boxing"))
            Say(set.AddTrack(0), "CosmicPizza_Box_It_Up");
        else
            set.AddTrack(0).AddWait(0, () => PlaySound(
                Chance.Value > 0.66f ? "CosmicPizza_Careful" : Chance.Value > 0.5f ? "CosmicPizza_Smells_Delicious" : "CosmicPizza_Order_Up"));
        // The box takes input at the end of the set, so it can't be closed while it is still being
        // revealed.
        set.SetEndAction(Box.SetReadyForInput);
        set.Play();
    }

    /// <summary>Empties a tray's station behind the curtain. The tray stays.</summary>
    private void BeginAnew(KivTween.Set set, PizzaStep step, Action reset)
    {
        // The step is set before the cover closes, while the emptying waits for the midpoint.
        SetStep(step);
        Fade(set, () =>
        {
            reset();
            ContinueButton.Display(show: false, immediate: true);
        });
        set.Play();
    }

    /// <summary>
    /// The caller puts the tray out of view first; the slide ends at zero from any side. The sound
    /// is a step of the track, so it comes when the slide begins and not when the set is built.
    /// </summary>
    private static void SlideIn(KivTween.Track track, Node tray, float seconds, Action? end = null)
    {
        track.AddWait(0, () => Managers.SoundManager.PlaySound("CosmicPizza_Tray_Open"));
        track.AddLocalMoveTo(tray, Vector3.Zero, seconds, EaseType.EaseOutQuad, end);
    }

    /// <summary>
    /// The value of to is an x position: 3000 sends the sauce tray off to the right. The end action
    /// is where callers hide the station.
    /// </summary>
    private void SlideOut(KivTween.Track track, Node tray, float to, Action end)
    {
        track.AddWait(0, () => Managers.SoundManager.PlaySound("CosmicPizza_Tray_Close"));
        track.AddLocalMoveTo(tray, new(to, 0, 0), TransitionTime, EaseType.EaseInQuad, end);
    }

    private void StopLoading()
    {
        _loading?.Stop();
        _loading = null;
        // An empty name no longer matches the pattern that StartDrawing waits for, so its late
        // callback does nothing.
        _pouring = "";
    }
}
