using PizzaStep = Pelmora.Activities.Arcade.Pizza.CosmicPizzaLocation.PizzaStep;

namespace Pelmora.Activities.Arcade.Pizza;

/// <summary>The ladle is a tool of the drawing canvas, as in the colouring books, whose controls stay out of sight.</summary>
public sealed class SauceLadle(CosmicPizzaLocation kitchen, KitchenLessons lessons)
{
    private static readonly Vector2 OutOfSight = new(0, 20000);

    /// <summary>The pattern that the ladle is being filled with; empty when nobody waits for it any more.</summary>
    private string _pouring = "";

    public void ColoringHudSetup(ColoringHud_Ctrl hud) => hud.Node.UseBox().Place = OutOfSight;
    public void StopWaiting() => _pouring = "";

    public void StartDrawing(string patternId)
    {
        kitchen.Surface.DisableInputs();
        kitchen.ColoringCanvas.IsSwitchedOn = kitchen.ColoringCamera.Node.IsSwitchedOn = true;
        kitchen.SetStep(PizzaStep.SpreadSauce);
        _pouring = patternId;
        kitchen.Surface.Deserialize(_ =>
        {
            if (_pouring != patternId)
                return;
            if (Managers.DialogManager.GetActiveDialog<ColoringHud_Ctrl>("ColoringHud") is { IsEntering: false })
            {
                Pour(patternId);
                return;
            }

            kitchen.ShowDialog<ColoringControls_Ctrl>("ColoringControls", controls => controls.Node.UseBox().Place = OutOfSight);
            // It comes with a crayon, which is not for the pizza.
            kitchen.ShowDialog<ColoringHud_Ctrl>(
                "ColoringHud", ColoringHudSetup, _ => Pour(_pouring), loaded: _ => kitchen.Surface.DisableInputs());
        });
    }

    public void ShowSauceFinished()
    {
        if (!lessons.IsHintDue("cosmic_pizza_sauce_finished"))
        {
            kitchen.ContinueButton.Display(show: true, immediate: false);
            return;
        }

        var set = kitchen.Tween.CreateSet(
            CosmicPizzaLocation.Transition, () => kitchen.ContinueButton.Display(show: true, immediate: false));
        set.AddTrack(0).AddWait(0, () => kitchen.PlaySound("CosmicPizza_FTUE_KeepMoving"));
        set.Play();
    }

    private void Pour(string patternId)
    {
        if (patternId.Length == 0 || kitchen.IsLeaving)
            return;
        Signal.Send(SignalType.SelectColoringTool, ToolType.PizzaSauce);
        Signal.Send(SignalType.SelectPattern, patternId);
        if (Managers.Inventory.GetItem<PatternItem>(InvType.Pattern, patternId) is { } pattern)
            kitchen.Surface.Coloring.HandleSetPattern(pattern);
        else
            Log.Error($"Pattern doesn't exist for: {patternId}");
        kitchen.Surface.Coloring.HandleColoringToolScaleChange(kitchen.SauceWidth);
        kitchen.Surface.EnableInputs();
        kitchen.ColoringCamera.Size = CosmicPizzaLocation.CanvasCameraSize;
        // The first pot that is pulled onto the pizza is on its way before the canvas is ready.
        if (InputState.Current.Leading is { Phase: not TouchPhase.Ended } finger)
            Managers.InputManager.FakeSingleInputStart(finger.Position, finger.Finger);
    }
}
