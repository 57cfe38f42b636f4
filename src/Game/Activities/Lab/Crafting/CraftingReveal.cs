/*
 * Saves the finished drawing, puts it on the toy behind a moving spray painter and then shows the
 * toy before a new background. The steps form a chain of callbacks: ApplyDrawing locks the
 * workshop and serializes the surface, KeepDesign saves, SprayDrawing captures the picture,
 * PlaySpray animates, and StartReveal leads to Complete. IsMovingOn stays set from the first step
 * to the last, which marks the whole chain as one transition. If the child leaves before the
 * design is saved, the chain ends after the saving.
 */
using CraftingStep = Pelmora.Activities.Lab.Crafting.CraftingLocation.CraftingStep;

namespace Pelmora.Activities.Lab.Crafting;

/// <summary>The end in the workshop: the drawing is sprayed onto the toy, which is seen from all sides.</summary>
public sealed class CraftingReveal(CraftingLocation workshop)
{
    private const float SpraySeconds = 4;
    private const float SprayWay = 8000;
    private const float SprayDepth = 700;

    /// <summary>Its tangent is 3, where the painter begins and ends.</summary>
    private const float SprayCurve = 1.2490457f;

    /// <summary>From here on the toy is kept, whether the child stays or not.</summary>
    public bool IsHandedOver { get; private set; }

    public void ApplyDrawing()
    {
        workshop.IsMovingOn = IsHandedOver = true;
        workshop.SetContinueActive(false);
        workshop.Tween.Kill("rotate");
        workshop.Tray.IsSwitchedOn = false;
        workshop.Toy!.IsPlayingHighlightParticles = false;
        // Input stops before the surface is serialized, so that no further stroke comes between
        // the saved design and the picture captured later.
        workshop.Surface.DisableInputs();
        workshop.Surface.DisablePinch();
        workshop.Surface.Serialize(_ => KeepDesign());
    }

    private void KeepDesign()
    {
        // The drawing belongs to this design, also when the child has left meanwhile.
        SaveUtil.Crafting.SaveCraftable(workshop.Toy!);
        Managers.SaveManager.StartSavePlayerRecordCoroutine(SaveRecordType.Crafting, force: true);
        // Without this check the animation would start on a workshop that is being left or is
        // already gone.
        if (!workshop.IsLeaving && !workshop.IsDestroyed)
            SprayDrawing();
    }

    private void SprayDrawing()
    {
        var toy = workshop.Toy!;
        // The picture is taken before the drawing dialogs are removed and before PlaySpray moves
        // the colouring camera away. The casts cut off any fraction of a pixel.
        var drawing = ImageCapturer.CaptureImage(
            workshop.Surface.CaptureCamera!, (int)workshop.Surface.SurfaceBaseWidth, (int)workshop.Surface.SurfaceBaseHeight);
        // The pattern fits only a result of exactly two colours; otherwise the particles keep the
        // colours they have.
        if (drawing.SampleColorFromTexture() is [var primary, var secondary])
        {
            foreach (var particles in workshop.PrimaryParticleColors)
                particles.Colors = [primary];
            foreach (var particles in workshop.SecondaryParticleColors)
                particles.Colors = [secondary];
        }

        toy.SetTexture(drawing);
        workshop.CurrentStep = CraftingStep.Applied;
        CraftingLocation.RemoveDrawingDialogs();
        // The toy's own turning has to stop, or it would work against the rotation to
        // DefaultRotation in PlaySpray.
        toy.IsRotating = false;
        PlaySpray(workshop.Data!, toy);
    }

    private void PlaySpray(CraftableData data, Craftable toy)
    {
        var spray = workshop.Tween.CreateSet("applyDrawing");
        spray.AddTrack(0).AddLocalMoveTo(
            workshop.CraftableAttachPoint, data.SprayOffset + new Vector3(0, 0, SprayDepth), workshop.TransitionTime,
            EaseType.EaseInOutCubic);
        spray.AddTrack(1).AddRotateTo(
            workshop.CraftableAttachPoint, data.SprayRotation, workshop.TransitionTime, EaseType.EaseInOutCubic,
            minimizeRotation: true);
        spray.AddTrack(10).AddLocalRotateTo(
            toy.Node, toy.DefaultRotation, workshop.TransitionTime, EaseType.EaseInOutCubic, minimizeRotation: true);
        spray.AddTrack(2).AddScaleTo(toy.Node, data.SprayScale, workshop.TransitionTime, EaseType.EaseInOutCubic);
        // This track sets the length of the whole: a wait of one transition, then 4 seconds of
        // painting, then StartReveal. With a transition of 1 second the reveal begins after 5.
        var pass = spray.AddTrack(3);
        pass.AddWait(workshop.TransitionTime, () =>
        {
            workshop.Say("Crafting_ILoveThisPart");
            Managers.SoundManager.PlaySound("Crafting_Spray_Ring");
        });
        // The start is read once, so that each step is measured from the same place and the
        // offsets do not add up.
        var from = workshop.Painter.LocalPosition;
        // PainterShare bends the even time into fast, slow, fast. After 1 of the 4 seconds the
        // share is 0.25 and the painter has done about 0.38 of its way, or 3040 of 8000; the
        // middle 2 seconds cover only about 1920.
        pass.AddStepFunction(
            share => workshop.Painter.LocalPosition = from + new Vector3(SprayWay * PainterShare(share), 0, 0), SpraySeconds,
            EaseType.Linear, StartReveal);
        spray.AddTrack(5).AddStepFunction(
            share => toy.FadeMainHighlight(on: false, share), workshop.TransitionTime, EaseType.EaseInOutCubic);
        // Waits on one track add up: the mist starts 1 second into the painting and stops at 3,
        // evenly around the moment when the painter is halfway.
        var mist = spray.AddTrack(6);
        mist.AddWait(workshop.TransitionTime + 1, () => workshop.SprayEffect.Play());
        mist.AddWait(2, () => workshop.SprayEffect.Stop());
        // The canvas and its camera are switched off only when the slide has ended, so that the
        // page stays visible on its way out.
        spray.AddTrack(7).AddLocalMoveBy(
            workshop.ColoringCamera.Node, new(0, -CraftingPaper.PageAbove, 0), 1, EaseType.EaseInOutCubic,
            () => workshop.ColoringCanvas.IsSwitchedOn = workshop.ColoringCamera.Node.IsSwitchedOn = false);
        spray.AddTrack(8).AddWait(workshop.TransitionTime + 0.5f, toy.Paint);
        spray.Play();
    }

    /// <summary>It slows down where the toy is.</summary>
    private static float PainterShare(float share) => Math.Clamp((MathF.Tan((2 * share - 1) * SprayCurve) + 3) / 6, 0, 1);

    private void StartReveal()
    {
        var (data, toy) = (workshop.Data!, workshop.Toy!);
        // When the world shows it for the first time, it shows what it can do.
        Managers.LocationManager.GetLocationStateSave("CraftingLocation").SetBool("TriggerAnimation", data.Id, true);

        var reveal = workshop.Tween.CreateSet("reveal");
        // Only this track carries Complete, so the toy becomes free to turn when the background
        // has arrived. The swing starts shortly before, at 0.9 of the same time.
        reveal.AddTrack(0).AddLocalMoveBy(
            workshop.Background, new(-CraftingLocation.ScreenfulWidth, 0, 0), workshop.TransitionTime, EaseType.EaseInOutQuad,
            Complete);
        reveal.AddTrack(1).AddWait(0.9f * workshop.TransitionTime, () => workshop.Swing(workshop.RevealSwingJoints));
        reveal.AddTrack(2).AddRotateTo(
            workshop.CraftableAttachPoint, data.Rotation, workshop.TransitionTime, EaseType.EaseInOutCubic,
            minimizeRotation: true);
        reveal.AddTrack(3).AddLocalRotateTo(
            toy.Node, toy.DefaultRotation, workshop.TransitionTime, EaseType.EaseInOutCubic, minimizeRotation: true);
        reveal.AddTrack(4).AddScaleTo(toy.Node, data.Scale, workshop.TransitionTime, EaseType.EaseInOutCubic);
        reveal.Play();
    }

    private void Complete()
    {
        var toy = workshop.Toy!;
        // Gives back what the chain took away: turning, stopped in SprayDrawing, and the continue
        // button, switched off in ApplyDrawing.
        toy.IsRotating = toy.CanRotate = true;
        Managers.SoundManager.PlaySound("Crafting_Reveal");
        workshop.SetContinueActive(true);
        // The button is the only way out from here: it brings the reward.
        workshop.HidesWayBack = true;
        workshop.RevealEffect.IsSwitchedOn = true;
        toy.SetComplete();
        workshop.Say("Crafting_ThatsAwesome");
        (workshop.CurrentStep, workshop.IsMovingOn) = (CraftingStep.Complete, false);
    }
}
