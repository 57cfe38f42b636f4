using CraftingStep = Pelmora.Activities.Lab.Crafting.CraftingLocation.CraftingStep;

namespace Pelmora.Activities.Lab.Crafting;

/// <summary>The third step in the workshop: a drawing on paper that has the colour of the toy.</summary>
public sealed class CraftingPaper(CraftingLocation workshop)
{
    public const float PageAbove = 1500;
    private const float TurnSeconds = 5;
    private const float LeastContrast = 0.35f;

    /// <summary>Where the toy waits, as a share of the height of the screen.</summary>
    private const float DrawingCraftableHeight = 0.64f;

    /// <summary>The room at its side that it fills as it is, as a share of the height of the screen.</summary>
    private const float UsualRoom = 0.3f;
    private const float NearestDepth = 0.62f;

    /// <summary>What is seen of it, in shares of the screen from the lower left.</summary>
    public Rect OnScreen
    {
        get
        {
            var (surface, camera) = (workshop.Surface, workshop.ColoringCamera);
            var corner = new Vector3(surface.SurfaceBaseWidth / 2, surface.SurfaceBaseHeight / 2, 0);
            return Rect.Between(Place(-corner), Place(corner));

            Vector2 Place(Vector3 offset) => Vector2.Clamp(
                camera.WorldToViewport(surface.Node.Position + offset).AsVector2(), Vector2.Zero, Vector2.One);
        }
    }

    public void ColoringHudSetup(ColoringHud_Ctrl hud)
    {
        hud.SetTools(workshop.Tools, true);
        Signal.Send(SignalType.SelectColoringTool, workshop.DefaultTool);
    }

    public void StartDrawing()
    {
        workshop.IsMovingOn = true;
        workshop.SetContinueActive(false);
        var (data, toy) = (workshop.Data!, workshop.Toy!);
        toy.CanRotate = false;
        workshop.ColoringCanvas.IsSwitchedOn = true;
        workshop.Surface.ResetZoom();
        workshop.Surface.ResetPan();
        workshop.ColoringCamera.Node.IsSwitchedOn = true;
        workshop.ColoringCamera.Node.LocalPosition = new(0, -PageAbove, 0);
        workshop.ColoringBackground.Color = toy.MainColor;
        workshop.CurrentStep = CraftingStep.Drawing;
        Managers.SoundManager.PlaySound("Crafting_CanvasEntering");

        var start = workshop.Tween.CreateSet("startColor");
        start.AddTrack(0).AddMoveTo(
            workshop.CraftableAttachPoint, workshop.DrawingCraftablePosition.Position + data.DrawingOffset,
            workshop.TransitionTime, EaseType.EaseInOutCubic);
        start.AddTrack(1).AddRotateTo(
            workshop.CraftableAttachPoint, data.DrawingRotation, workshop.TransitionTime, EaseType.EaseInOutCubic,
            minimizeRotation: true);
        start.AddTrack(2).AddScaleTo(toy.Node, data.DrawingScale, workshop.TransitionTime, EaseType.EaseInOutCubic, OpenDrawing);
        start.AddTrack(3).AddStepFunction(
            share => toy.FadeMainHighlight(on: true, share), workshop.TransitionTime, EaseType.EaseInOutCubic);
        start.AddTrack(4).AddLocalMoveBy(
            workshop.Background, new(-CraftingLocation.ScreenfulWidth, 0, 0), workshop.TransitionTime, EaseType.EaseInOutQuad);
        if (Managers.DialogManager.GetDialog(CraftingLocation.PaintDialog) is { } paints)
        {
            start.AddTrack(5).AddUIMoveBy(
                paints.Node, new(0, -CraftingLocation.BelowSight), workshop.TransitionTime, EaseType.EaseInQuad,
                () => Managers.DialogManager.Remove(CraftingLocation.PaintDialog));
        }

        start.AddTrack(6).AddLocalMoveBy(
            workshop.Tray, new(0, -CraftingLocation.BelowSight, 0), workshop.TransitionTime, EaseType.EaseInQuad);
        start.AddTrack(7).AddLocalMoveTo(workshop.ColoringCamera.Node, default, workshop.TransitionTime, EaseType.EaseInOutCubic);
        start.AddTrack(8).AddWait(
            workshop.TransitionTime, () => workshop.ShowHint(OnboardingGesture.TAP, new(0, -4.5f), null, 0.75f, 2.5f));
        start.Play();
    }

    /// <summary>Shows the paper as large as the tools and the toy allow, in every shape of window.</summary>
    public void FitPage()
    {
        var screen = App.Current.Get<Screen>().Size;
        var room = screen - new Vector2(
            workshop.PageMargins.X + workshop.PageMargins.Z, workshop.PageMargins.Y + workshop.PageMargins.W);
        var scale = MathF.Min(room.X / workshop.Surface.SurfaceBaseWidth, room.Y / workshop.Surface.SurfaceBaseHeight);
        workshop.ColoringCamera.Size = screen.Y / 2 / scale;
        // It stands right above the tools, and hides what waits behind it for the toy.
        var middle = new Vector2(
            (workshop.PageMargins.X - workshop.PageMargins.Z) / 2,
            workshop.PageMargins.Y + (workshop.Surface.SurfaceBaseHeight * scale - screen.Y) / 2);
        workshop.Surface.Node.Position = new(middle / scale, 0);
        // In the middle of the room that is left at its right.
        var edge = screen.X / 2 + middle.X + workshop.Surface.SurfaceBaseWidth * scale / 2;
        var place = new Vector2((edge + screen.X) / 2 / screen.X, DrawingCraftableHeight);
        // A wide window has room for a larger toy, which comes nearer.
        var depth = workshop.Depth * Math.Clamp(UsualRoom * screen.Y / (screen.X - edge), NearestDepth, 1);
        workshop.DrawingCraftablePosition.Position = workshop.MainCamera.ViewportToWorld(new(place, depth));
        if (workshop is { CurrentStep: CraftingStep.Drawing, IsMovingOn: false })
            PutToyAside();
    }

    private void PutToyAside() =>
        workshop.CraftableAttachPoint.Position = workshop.DrawingCraftablePosition.Position + workshop.Data!.DrawingOffset;

    private void OpenDrawing()
    {
        var toy = workshop.Toy!;
        // The window may have changed on the way.
        PutToyAside();
        workshop.Say("Crafting_LetsDrawADesign");
        toy.IsPlayingHighlightParticles = true;
        if (toy.CanAutoRotate)
        {
            var turn = workshop.Tween.CreateSet("rotate");
            var track = turn.AddTrack(0);
            track.AddRotateTo(
                workshop.CraftableAttachPoint, Angles.Of(workshop.DrawingCraftablePosition.Rotation) + new Vector3(0, 360, 0),
                TurnSeconds, EaseType.Linear);
            track.Loop(-1);
            turn.Play();
        }

        workshop.SetContinueActive(true);
        workshop.IsMovingOn = false;
        // Who only paints the toy anew keeps the drawing that is on it, and who wants another one can take a clean sheet.
        var hasDrawing = ColoringSerialization.FindColoringSaveFile(workshop.SavePageId) != null
            && !ColoringSerialization.IsBlank(workshop.SavePageId);
        workshop.Surface.SetColoringSavePageId(workshop.SavePageId, needsDeserialization: hasDrawing);
        workshop.Surface.Deserialize(_ =>
        {
            workshop.ShowDialog(CraftingLocation.ControlsDialog);
            workshop.ShowDialog<ColoringHud_Ctrl>(CraftingLocation.HudDialog, ColoringHudSetup, _ =>
            {
                if (workshop.CurrentStep != CraftingStep.Drawing || workshop.IsLeaving)
                    return;
                if (hasDrawing)
                    Managers.DialogManager.GetDialog<ColoringHud_Ctrl>(CraftingLocation.HudDialog)?.LetRefresh();
                workshop.Surface.EnableInputs();
                workshop.Surface.EnablePinch();
                Signal.Send(SignalType.SelectColoringTool, workshop.DefaultTool);
                TakeColorThatShows();
            });
        });
    }

    /// <summary>A first stroke in the colour of the paper would look as if nothing worked.</summary>
    private void TakeColorThatShows()
    {
        var paper = workshop.ColoringBackground.Color.ToVector();
        if (Managers.DialogManager.GetDialog(CraftingLocation.HudDialog) is not ColoringHud_Ctrl hud)
            return;
        if (Vector4.Distance(hud.SelectedColor.ToVector(), paper) > LeastContrast)
            return;
        var colors = ColorSelection_Ctrl.GetSet(ColorSelection_Ctrl.ColorSet.Basic);
        if (colors.MaxBy(swatch => Vector4.Distance(swatch.ToColor().ToVector(), paper)) is { } clear)
            Signal.Send(SignalType.SelectColor, clear);
    }
}
