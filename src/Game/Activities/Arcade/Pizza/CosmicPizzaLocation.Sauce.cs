/*
 * Fills the ladle with the chosen sauce and lets the child paint it. SelectSauce leads to
 * StartDrawing, which opens the canvas and waits for the surface and, if need be, for the
 * colouring dialogs; Pour then picks tool and pattern and opens the input. The field _pouring
 * remembers the latest choice, so that late callbacks can tell whether they still matter.
 */
namespace Pelmora.Activities.Arcade.Pizza;

// The ladle is a tool of the drawing canvas, which hears of it as in the colouring books. Their controls stay out of sight.
public sealed partial class CosmicPizzaLocation
{
    private static readonly Vector2 OutOfSight = new(0, 20000);

    /// <summary>The pattern that the ladle is being filled with; empty when nobody waits for it any more.</summary>
    private string _pouring = "";

    public void SelectSauce(CosmicPizzaSauce sauce) => StartDrawing(sauce.ID);

    public void ColoringHudSetup(ColoringHud_Ctrl hud) => hud.Node.UseBox().Place = OutOfSight;

    public void ExitColoring()
    {
        // Stops tweens by their tags before the surface is handed back, so they don't go on moving
        // things during the way out.
        foreach (var tag in new[] { "Drop", "Dispense", "Rotate" })
            KivTween.KillTweensWithTag(tag);
        Surface.EnableColoringSurface(exclusive: false);
        Surface.Node.IsSwitchedOn = true;
        ColoringCanvas.IsSwitchedOn = Surface.Coloring.Node.IsSwitchedOn = false;
        LeaveBack();
    }

    private void StartDrawing(string patternId)
    {
        // Input stays shut until Pour has set tool and pattern; strokes made earlier would have no
        // sauce.
        Surface.DisableInputs();
        ColoringCanvas.IsSwitchedOn = ColoringCamera.Node.IsSwitchedOn = true;
        SetStep(PizzaStep.SpreadSauce);
        _pouring = patternId;
        Surface.Deserialize(_ =>
        {
            // If sauce B is chosen while A still waits, _pouring is B when A's callback comes, and
            // A gives up. StopLoading empties the field to the same end.
            if (_pouring != patternId)
                return;
            // With the dialog open and done entering there is nothing to wait for, so the sauce is
            // poured at once.
            if (Managers.DialogManager.GetActiveDialog<ColoringHud_Ctrl>("ColoringHud") is { IsEntering: false })
            {
                Pour(patternId);
                return;
            }

            ShowDialog<ColoringControls_Ctrl>("ColoringControls", controls => controls.Node.UseBox().Place = OutOfSight);
            // Reads _pouring when the dialog is ready instead of the captured patternId, so a
            // choice made meanwhile wins and an emptied one ends in Pour's first check.
            ShowDialog<ColoringHud_Ctrl>("ColoringHud", ColoringHudSetup, _ => Pour(_pouring));
        });
    }

    private void Pour(string patternId)
    {
        if (patternId.Length == 0 || IsLeaving)
            return;
        Signal.Send(SignalType.SelectColoringTool, ToolType.PizzaSauce);
        Signal.Send(SignalType.SelectPattern, patternId);
        if (Managers.Inventory.GetItem<PatternItem>(InvType.Pattern, patternId) is { } pattern)
            Surface.Coloring.HandleSetPattern(pattern);
        else
            Log.Error($"Pattern doesn't exist for: {patternId}");
        Surface.Coloring.HandleColoringToolScaleChange(SauceWidth);
        Surface.EnableInputs();
        ColoringCamera.Size = CanvasCameraSize;
    }

    private void ShowSauceFinished()
    {
        if (!IsHintDue("cosmic_pizza_sauce_finished"))
        {
            ContinueButton.Display(show: true, immediate: false);
            return;
        }

        // The button comes in the end action of the set, after the spoken hint has been started.
        var set = Tween.CreateSet(Transition, () => ContinueButton.Display(show: true, immediate: false));
        set.AddTrack(0).AddWait(0, () => PlaySound("CosmicPizza_FTUE_KeepMoving"));
        set.Play();
    }
}
