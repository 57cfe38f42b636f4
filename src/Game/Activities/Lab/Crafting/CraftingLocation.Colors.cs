/*
 * Runs the painting step. StartColorSelection slides the parts tray and background away,
 * ShowPaints opens the paint tray, and only once that is shown does the step become SelectColors.
 * Paint reaches the toy by a tap on a section or by a drop from the tray, which finds its section
 * with a ray; both end in SetPartColor, which uses SelectedColor. Enough strokes bring up the
 * continue button.
 */
namespace Pelmora.Activities.Lab.Crafting;

// The second step: paint for each section.
public sealed partial class CraftingLocation
{
    private const int PaintsBeforeContinue = 2;

    /// <summary>
    /// Reused for every drop, so no array is made each time. A ray can report at most 32 hits, and
    /// only the entries counted by RayAll belong to the current drop.
    /// </summary>
    private readonly RayHit[] _hits = new RayHit[32];
    /// <summary>
    /// Counts strokes, not sections: painting the same section twice is enough to continue.
    /// </summary>
    private int _colorsSet;

    /// <summary>The paint that is taken.</summary>
    public Color SelectedColor { get; private set; } = Color.White;

    public void SetupColors(CraftingPaintSelection_Ctrl? dialog)
    {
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
        // Paints in the tray listen for this and move their mark to the dropped colour.
        Signal.Send(SignalType.CraftableColorSelect, color);
        var (origin, direction) = MainCamera.ScreenRay(position);
        foreach (var hit in _hits.AsSpan(0, PhysicsWorld.Current.RayAll(origin, direction, _hits)))
        {
            // Hits on anything but the toy are passed over; the first one that belongs to a
            // section is painted and ends the search.
            if (_craftable?.GetSection(hit.Collider.Node) is not { } section)
                continue;
            SetPartColor(hit.Point, section);
            return;
        }
    }

    public void SetPartColor(Vector3 position, Craftable.CraftableSection section)
    {
        // The toy's callback is connected from the moment it is spawned, so taps arrive in the
        // other steps too and have to be ignored here.
        if (_currentStep != CraftingStep.SelectColors || _isMovingOn || IsLeaving)
            return;
        Managers.SoundManager.PlaySound("Crafting_Paint_Fill");
        // The particles take the colour before they play, so the splash matches the paint.
        foreach (var material in PaintClicParticleRenderers.SelectMany(renderer => renderer.OwnMaterials()))
            Craftable.CraftableSection.CraftablePart.SetShaderPropertyColor(material, "_BaseColor", SelectedColor);
        PaintClickParticles.Node.Position = position;
        PaintClickParticles.Play();
        Managers.OnboardingManager.Stop();
        if (++_colorsSet >= PaintsBeforeContinue)
            SetContinueActive(true);
        section.SetColor(SelectedColor, allowOverride: true, doDissolve: true);
    }

    private void StartColorSelection()
    {
        // The step is still SelectPieces until the paints are shown, so this flag alone keeps late
        // taps on parts from changing the toy.
        _isMovingOn = true;
        SetContinueActive(false);
        foreach (var joint in InitialSwingJoints)
            joint.IsActive = false;
        Say("Crafting_ILoveYourDesign");
        Managers.SoundManager.PlaySound("Crafting_Step_Transition_Out");

        var start = Tween.CreateSet("startColor");
        if (Managers.DialogManager.GetDialog(PartDialog) is { } parts)
        {
            // The parts dialog is removed only when its slide has ended, so it does not vanish in
            // view.
            start.AddTrack(0).AddUIMoveBy(parts.Node, new(-OutOfSight, 0), TransitionTime, EaseType.EaseInQuad,
                () => Managers.DialogManager.Remove(PartDialog));
        }

        // The end of this move opens the paints, so the next tray waits for the background.
        start.AddTrack(1).AddLocalMoveBy(Background, new(-ScreenfulWidth, 0, 0), TransitionTime, EaseType.EaseInOutQuad, ShowPaints);
        start.Play();
    }

    private void ShowPaints()
    {
        ShowDialog<CraftingPaintSelection_Ctrl>(PaintDialog, dialog =>
        {
            (_currentStep, _isMovingOn) = (CraftingStep.SelectColors, false);
            Managers.SoundManager.PlaySound("Crafting_Step_Transition_In");
            SlideIn(dialog, EaseType.EaseInOutQuad, "Crafting_ColorEachPiece");
        }, loaded: SetupColors);
        ShowHint(OnboardingGesture.TAP, new(0, -4), new(0, 1.5f), 1.2f, 2.5f);
    }
}
