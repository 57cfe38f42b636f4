/*
 * Leads from the parts to the paints and colours the toy section by section. StartColorSelection
 * moves the workbench on, and ShowPaints then opens the tray and unlocks the step. Paint is chosen
 * by a tap or carried to the toy, and both ways end in SetPartColor, which uses SelectedColor.
 */
using CraftingStep = Pelmora.Activities.Lab.Crafting.CraftingLocation.CraftingStep;

namespace Pelmora.Activities.Lab.Crafting;

/// <summary>The second step in the workshop: paint for each section.</summary>
public sealed class CraftingPaints(CraftingLocation workshop)
{
    private const int PaintsBeforeContinue = 2;

    private readonly RayHit[] _hits = new RayHit[32];
    /// <summary>
    /// Counts strokes of paint and not sections, so painting one section twice is enough for the
    /// button.
    /// </summary>
    private int _colorsSet;

    /// <summary>The paint that is taken.</summary>
    public Color SelectedColor { get; private set; } = Color.White;

    public void SetupColors(CraftingPaintSelection_Ctrl? dialog)
    {
        // The set must be loaded first, as the random pick does nothing without swatches.
        dialog?.SetColorSet(ColorSelection_Ctrl.ColorSet.Basic);
        dialog?.PickRandomColor();
    }

    public void SelectColor(Color color)
    {
        Managers.SoundManager.PlaySound("Crafting_Paint_Brush");
        SelectedColor = color;
    }

    /// <summary>Paints what lies under the finger that has carried the paint there.</summary>
    public void SelectColorPosition(Color color, Vector2 position)
    {
        SelectedColor = color;
        // The workshop listens to this signal and calls SelectColor, which plays the brush sound.
        Signal.Send(SignalType.CraftableColorSelect, color);
        var (origin, direction) = workshop.MainCamera.ScreenRay(position);
        // The buffer is used again for each ray, so only the hits counted this time are read, 32
        // at most.
        foreach (var hit in _hits.AsSpan(0, PhysicsWorld.Current.RayAll(origin, direction, _hits)))
        {
            // Colliders that belong to no section of the toy are passed over; the first that does
            // gets the paint.
            if (workshop.Toy?.GetSection(hit.Collider.Node) is not { } section)
                continue;
            SetPartColor(hit.Point, section);
            return;
        }
    }

    public void SetPartColor(Vector3 position, Craftable.CraftableSection section)
    {
        // Taps and drops can arrive in any step, also while the bench is still moving.
        if (workshop.CurrentStep != CraftingStep.SelectColors || workshop.IsMovingOn || workshop.IsLeaving)
            return;
        Managers.SoundManager.PlaySound("Crafting_Paint_Fill");
        foreach (var material in workshop.PaintClicParticleRenderers.SelectMany(renderer => renderer.OwnMaterials()))
            Craftable.CraftableSection.CraftablePart.SetShaderPropertyColor(material, "_BaseColor", SelectedColor);
        workshop.PaintClickParticles.Node.Position = position;
        workshop.PaintClickParticles.Play();
        Managers.OnboardingManager.Stop();
        // From the second stroke on, each one shows the button again and so restarts the wait for
        // its reminder.
        if (++_colorsSet >= PaintsBeforeContinue)
            workshop.SetContinueActive(true);
        section.SetColor(SelectedColor, allowOverride: true, doDissolve: true);
    }

    public void StartColorSelection()
    {
        // CurrentStep remains SelectPieces until the tray opens; this flag keeps the button from
        // starting the move twice.
        workshop.IsMovingOn = true;
        workshop.SetContinueActive(false);
        foreach (var joint in workshop.InitialSwingJoints)
            joint.IsActive = false;
        workshop.Say("Crafting_ILoveYourDesign");
        Managers.SoundManager.PlaySound("Crafting_Step_Transition_Out");

        var start = workshop.Tween.CreateSet("startColor");
        if (Managers.DialogManager.GetDialog(CraftingLocation.PartDialog) is { } parts)
        {
            start.AddTrack(0).AddUIMoveBy(
                parts.Node, new(-CraftingLocation.OutOfSight, 0), workshop.TransitionTime, EaseType.EaseInQuad,
                () => Managers.DialogManager.Remove(CraftingLocation.PartDialog));
        }

        // Runs as long as the parts take to slide out, and only its end brings the paints.
        start.AddTrack(1).AddLocalMoveBy(
            workshop.Background, new(-CraftingLocation.ScreenfulWidth, 0, 0), workshop.TransitionTime, EaseType.EaseInOutQuad,
            ShowPaints);
        start.Play();
    }

    private void ShowPaints()
    {
        workshop.ShowDialog<CraftingPaintSelection_Ctrl>(CraftingLocation.PaintDialog, dialog =>
        {
            (workshop.CurrentStep, workshop.IsMovingOn) = (CraftingStep.SelectColors, false);
            Managers.SoundManager.PlaySound("Crafting_Step_Transition_In");
            workshop.SlideIn(dialog, EaseType.EaseInOutQuad, "Crafting_ColorEachPiece");
        }, loaded: SetupColors);
        workshop.ShowHint(OnboardingGesture.TAP, new(0, -4), CraftingLocation.OnToy, 1.2f, 2.5f);
    }
}
