/*
 * Takes the toy from the finished drawing to its completion. ApplyDrawing locks the step and
 * writes the paper to its page, then KeepDesign saves the toy, SprayDrawing turns the paper into a
 * texture, and PlaySpray animates the painter. StartReveal and Complete follow, each called when a
 * track of the set before has ended. _isMovingOn stays true from the first of them to the last,
 * and nothing after the saving runs once the child has left.
 */
namespace Pelmora.Activities.Lab.Crafting;

// The end: the drawing is kept, sprayed onto the toy, and all cheer.
public sealed partial class CraftingLocation
{
    private const float SpraySeconds = 4;
    private const float SprayWay = 8000;
    private const float SprayDepth = 700;

    /// <summary>Its tangent is 3, where the painter begins and ends.</summary>
    private const float SprayCurve = 1.2490457f;

    /// <summary>From here on the toy is kept, whether the child stays or not.</summary>
    private bool _isHandedOver;

    private void ApplyDrawing()
    {
        // Set before the saving begins, because its callback comes later and the child may leave
        // in between.
        _isMovingOn = _isHandedOver = true;
        SetContinueActive(false);
        // The endless turn from the drawing step moves the same attach point as the spray tracks
        // and would pull against them.
        KivTween.KillTweensWithTag("rotate");
        Tray.IsSwitchedOn = false;
        _craftable!.IsPlayingHighlightParticles = false;
        Surface.DisableInputs();
        Surface.DisablePinch();
        // The page is about to be written from the paper, so nothing has to be read into it first.
        Surface.SetColoringSavePageId(_craftableData!.SaveId + _additionalSaveId, false);
        Surface.Serialize(_ => KeepDesign());
    }

    private void KeepDesign()
    {
        // The drawing belongs to this design, also when the child has left meanwhile.
        SaveUtil.Crafting.SaveCraftable(_craftable!);
        Managers.SaveManager.StartSavePlayerRecordCoroutine(SaveRecordType.Crafting, force: true);
        // Saving is done by now either way; only the show needs a workshop that is still there.
        if (!IsLeaving && !IsDestroyed)
            SprayDrawing();
    }

    private void SprayDrawing()
    {
        var toy = _craftable!;
        // Captured while the paper is still in view: PlaySpray moves its camera away and switches
        // the canvas off.
        var drawing = ImageCapturer.CaptureImage(Surface.CaptureCamera!, (int)Surface.SurfaceBaseWidth, (int)Surface.SurfaceBaseHeight);
        // Matches only when exactly two colours come back; otherwise the particles keep the
        // colours they have.
        if (drawing.SampleColorFromTexture() is [var primary, var secondary])
        {
            foreach (var particles in PrimaryParticleColors)
                particles.Colors = [primary];
            foreach (var particles in SecondaryParticleColors)
                particles.Colors = [secondary];
        }

        toy.SetTexture(drawing);
        _currentStep = CraftingStep.Applied;
        foreach (var name in new[] { ControlsDialog, HudDialog, ToolsDialog, PartDialog })
            Managers.DialogManager.Remove(name);
        toy.IsRotating = false;
        PlaySpray(_craftableData!, toy);
    }

    /// <summary>
    /// Tracks run side by side, and the entries of one track follow each other. With a
    /// TransitionTime of 2, the toy is in place at 2 seconds, is painted at 2.5, has mist from 3 to
    /// 5, and the reveal starts at 6.
    /// </summary>
    private void PlaySpray(CraftableData data, Craftable toy)
    {
        var spray = Tween.CreateSet("applyDrawing");
        spray.AddTrack(0).AddLocalMoveTo(CraftableAttachPoint, data.SprayOffset + new Vector3(0, 0, SprayDepth), TransitionTime, EaseType.EaseInOutCubic);
        spray.AddTrack(1).AddRotateTo(CraftableAttachPoint, data.SprayRotation, TransitionTime, EaseType.EaseInOutCubic, minimizeRotation: true);
        spray.AddTrack(10).AddLocalRotateTo(toy.Node, toy.DefaultRotation, TransitionTime, EaseType.EaseInOutCubic, minimizeRotation: true);
        spray.AddTrack(2).AddScaleTo(toy.Node, data.SprayScale, TransitionTime, EaseType.EaseInOutCubic);
        var pass = spray.AddTrack(3);
        pass.AddWait(TransitionTime, () =>
        {
            Say("Crafting_ILoveThisPart");
            Managers.SoundManager.PlaySound("Crafting_Spray_Ring");
        });
        var from = Painter.LocalPosition;
        // Each call sets the place anew from the stored start, so no error adds up. After a
        // quarter of the time the tangent is about -0.72, which gives a share of 0.38 or some 3040
        // units; after half the time it is 4000.
        pass.AddStepFunction(share => Painter.LocalPosition = from + new Vector3(SprayWay * PainterShare(share), 0, 0), SpraySeconds, EaseType.Linear, StartReveal);
        spray.AddTrack(5).AddStepFunction(share => toy.FadeMainHighlight(on: false, share), TransitionTime, EaseType.EaseInOutCubic);
        // The mist covers the middle half of the painter's ride, where it is slowest.
        var mist = spray.AddTrack(6);
        mist.AddWait(TransitionTime + 1, () => SprayEffect.Play());
        mist.AddWait(2, () => SprayEffect.Stop());
        spray.AddTrack(7).AddLocalMoveBy(ColoringCamera.Node, new(0, -PageAbove, 0), 1, EaseType.EaseInOutCubic,
            () => ColoringCanvas.IsSwitchedOn = ColoringCamera.Node.IsSwitchedOn = false);
        spray.AddTrack(8).AddWait(TransitionTime + 0.5f, toy.Paint);
        spray.Play();
    }

    /// <summary>It slows down where the toy is.</summary>
    private static float PainterShare(float share) => Math.Clamp((MathF.Tan((2 * share - 1) * SprayCurve) + 3) / 6, 0, 1);

    private void StartReveal()
    {
        var (data, toy) = (_craftableData!, _craftable!);
        // When the world shows it for the first time, it shows what it can do.
        Managers.LocationManager.GetLocationStateSave("CraftingLocation").SetBool("TriggerAnimation", data.Id, true);

        var reveal = Tween.CreateSet("reveal");
        // The last screenful comes in, and Complete hangs on this track alone; the others last no
        // longer.
        reveal.AddTrack(0).AddLocalMoveBy(Background, new(-ScreenfulWidth, 0, 0), TransitionTime, EaseType.EaseInOutQuad, Complete);
        reveal.AddTrack(1).AddWait(0.9f * TransitionTime, () => Swing(RevealSwingJoints));
        // Rotation and scale go back to the values the toy had when it was put on the stage.
        reveal.AddTrack(2).AddRotateTo(CraftableAttachPoint, data.Rotation, TransitionTime, EaseType.EaseInOutCubic, minimizeRotation: true);
        reveal.AddTrack(3).AddLocalRotateTo(toy.Node, toy.DefaultRotation, TransitionTime, EaseType.EaseInOutCubic, minimizeRotation: true);
        reveal.AddTrack(4).AddScaleTo(toy.Node, data.Scale, TransitionTime, EaseType.EaseInOutCubic);
        reveal.Play();
    }

    private void Complete()
    {
        var toy = _craftable!;
        // Turning was off for the drawing and the spray, and is given back now that no track moves
        // the toy.
        toy.IsRotating = toy.CanRotate = true;
        Managers.SoundManager.PlaySound("Crafting_Reveal");
        SetContinueActive(true);
        // The button is the only way out from here: it brings the reward.
        Managers.DialogManager.Remove(NavigationDialog);
        RevealEffect.IsSwitchedOn = true;
        toy.SetComplete();
        Say("Crafting_ThatsAwesome");
        (_currentStep, _isMovingOn) = (CraftingStep.Complete, false);
    }
}
