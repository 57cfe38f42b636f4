namespace Pelmora.Activities.Lab.Crafting;

// The third step: a drawing on paper that has the colour of the toy.
public sealed partial class CraftingLocation
{
    private const float PageAbove = 1500;
    private const float TurnSeconds = 5;
    private const float LeastContrast = 0.35f;

    /// <summary>Where the toy waits, as a share of the height of the screen.</summary>
    private const float DrawingCraftableHeight = 0.64f;

    /// <summary>Room around the paper for tools and toy: left, bottom, right, top, in reference pixels of the screen.</summary>
    public Vector4 PageMargins { get; set; } = new(255, 205, 455, 55);

    public void OpenToolBox() => Managers.OnboardingManager.Stop();

    public void ColoringHudSetup(ColoringHud_Ctrl hud)
    {
        hud.SetTools(Tools, true);
        Signal.Send(SignalType.SelectColoringTool, DefaultTool);
    }

    private void StartDrawing()
    {
        _isMovingOn = true;
        SetContinueActive(false);
        var (data, toy) = (_craftableData!, _craftable!);
        toy.CanRotate = false;
        ColoringCanvas.IsSwitchedOn = true;
        Surface.ResetZoom();
        Surface.ResetPan();
        ColoringCamera.Node.IsSwitchedOn = true;
        ColoringCamera.Node.LocalPosition = new(0, -PageAbove, 0);
        ColoringBackground.Color = toy.MainColor;
        _currentStep = CraftingStep.Drawing;
        Managers.SoundManager.PlaySound("Crafting_CanvasEntering");

        var start = Tween.CreateSet("startColor");
        start.AddTrack(0).AddMoveTo(CraftableAttachPoint, DrawingCraftablePosition.Position + data.DrawingOffset, TransitionTime, EaseType.EaseInOutCubic);
        start.AddTrack(1).AddRotateTo(CraftableAttachPoint, data.DrawingRotation, TransitionTime, EaseType.EaseInOutCubic, minimizeRotation: true);
        start.AddTrack(2).AddScaleTo(toy.Node, data.DrawingScale, TransitionTime, EaseType.EaseInOutCubic, OpenDrawing);
        start.AddTrack(3).AddStepFunction(share => toy.FadeMainHighlight(on: true, share), TransitionTime, EaseType.EaseInOutCubic);
        start.AddTrack(4).AddLocalMoveBy(Background, new(-ScreenfulWidth, 0, 0), TransitionTime, EaseType.EaseInOutQuad);
        if (Managers.DialogManager.GetDialog(PaintDialog) is { } paints)
        {
            start.AddTrack(5).AddUIMoveBy(paints.Node, new(0, -BelowSight), TransitionTime, EaseType.EaseInQuad,
                () => Managers.DialogManager.Remove(PaintDialog));
        }

        start.AddTrack(6).AddLocalMoveBy(Tray, new(0, -BelowSight, 0), TransitionTime, EaseType.EaseInQuad);
        start.AddTrack(7).AddLocalMoveTo(ColoringCamera.Node, default, TransitionTime, EaseType.EaseInOutCubic);
        start.AddTrack(8).AddWait(TransitionTime, () => ShowHint(OnboardingGesture.TAP, new(0, -4.5f), null, 0.75f, 2.5f));
        start.Play();
    }

    private void OpenDrawing()
    {
        var toy = _craftable!;
        Say("Crafting_LetsDrawADesign");
        toy.IsPlayingHighlightParticles = true;
        if (toy.CanAutoRotate)
        {
            var turn = Tween.CreateSet("rotate");
            var track = turn.AddTrack(0);
            track.AddRotateTo(CraftableAttachPoint, Angles.Of(DrawingCraftablePosition.Rotation) + new Vector3(0, 360, 0), TurnSeconds, EaseType.Linear);
            track.Loop(-1);
            turn.Play();
        }

        SetContinueActive(true);
        _isMovingOn = false;
        Surface.Deserialize(_ =>
        {
            ShowDialog(ControlsDialog);
            ShowDialog<ColoringHud_Ctrl>(HudDialog, ColoringHudSetup, _ =>
            {
                if (_currentStep != CraftingStep.Drawing || IsLeaving)
                    return;
                Surface.EnableInputs();
                Surface.EnablePinch();
                Signal.Send(SignalType.SelectColoringTool, DefaultTool);
                TakeColorThatShows();
            });
        });
    }

    /// <summary>A first stroke in the colour of the paper would look as if nothing worked.</summary>
    private void TakeColorThatShows()
    {
        var paper = ColoringBackground.Color.ToVector();
        if (Managers.DialogManager.GetDialog(HudDialog) is not ColoringHud_Ctrl hud || Vector4.Distance(hud.SelectedColor.ToVector(), paper) > LeastContrast)
            return;
        if (ColorSelection_Ctrl.GetSet(ColorSelection_Ctrl.ColorSet.Basic).MaxBy(swatch => Vector4.Distance(swatch.ToColor().ToVector(), paper)) is { } clear)
            Signal.Send(SignalType.SelectColor, clear);
    }

    /// <summary>Shows the paper as large as the tools and the toy allow, in every shape of window.</summary>
    private void FitPage()
    {
        var screen = App.Current.Get<Screen>().Size;
        var room = screen - new Vector2(PageMargins.X + PageMargins.Z, PageMargins.Y + PageMargins.W);
        var scale = MathF.Min(room.X / Surface.SurfaceBaseWidth, room.Y / Surface.SurfaceBaseHeight);
        ColoringCamera.Size = screen.Y / 2 / scale;
        // It stands right above the tools, and hides what waits behind it for the toy.
        var middle = new Vector2((PageMargins.X - PageMargins.Z) / 2, PageMargins.Y + (Surface.SurfaceBaseHeight * scale - screen.Y) / 2);
        Surface.Node.Position = new(middle / scale, 0);
        // In the middle of the room that is left at its right.
        var edge = screen.X / 2 + middle.X + Surface.SurfaceBaseWidth * scale / 2;
        var place = new Vector2((edge + screen.X) / 2 / screen.X, DrawingCraftableHeight);
        DrawingCraftablePosition.Position = MainCamera.ViewportToWorld(new(place, Depth));
    }
}
