/*
 * Slides the toy and the tray into view, puts the parts that the child selects onto the toy and
 * lets it be turned by dragging. PlayIntro comes first: its animation calls StartPartSelection,
 * which sets the step that OnSelectPart insists on and opens the tray. The first accepted part
 * starts a hint about rotating, which RotateCraftable ends at the next drag. Step, toy and data
 * are held by the workshop.
 */
using CraftingStep = Pelmora.Activities.Lab.Crafting.CraftingLocation.CraftingStep;

namespace Pelmora.Activities.Lab.Crafting;

/// <summary>The first step in the workshop: which parts the toy is made of.</summary>
public sealed class CraftingPieces(CraftingLocation workshop)
{
    private const float DegreesPerPixel = 0.5f;

    private bool _showingRotatingPrompt;

    public bool HasChosen { get; private set; }

    public void OnSelectPart(CraftablePartModule module)
    {
        // The tray can still be touched while it slides away.
        if (workshop.CurrentStep != CraftingStep.SelectPieces || workshop.IsMovingOn || workshop.IsLeaving)
            return;
        if (module.Data is not { } part)
            return;
        Managers.OnboardingManager.Stop();
        Managers.SoundManager.PlaySound("Crafting_Part_Swapping");
        workshop.SetContinueActive(true);
        if (workshop.Toy!.GetSection(part.CraftableSectionId) is { } section)
            section.SetActivePart(part.Id);
        else
            Log.Error($"{part.Id} belongs to a section that {workshop.Toy.Id} does not have: '{part.CraftableSectionId}'.");
        if (HasChosen)
            return;

        HasChosen = _showingRotatingPrompt = true;
        workshop.Say("Crafting_TryRotating");
        workshop.ShowHint(OnboardingGesture.DRAG, CraftingLocation.OnToy, new(2.5f, 0), 0.75f, 0.5f);
    }

    public void RotateCraftable(Vector2 delta)
    {
        if (_showingRotatingPrompt)
        {
            _showingRotatingPrompt = false;
            Managers.OnboardingManager.Stop();
        }

        CraftingLocation.StopSound("Crafting_TryRotating");
        var data = workshop.Data!;
        var target = data.ManualRotationTargetsParent ? workshop.CraftableAttachPoint : workshop.Toy!.Node;
        // The turn is multiplied from the left, so a drag turns the toy about fixed axes and not
        // about its own, already turned ones. 100 pixels give 50 degrees before the limits.
        target.Rotation = Quaternion.Normalize(
            Angles.Turn(delta.X * DegreesPerPixel, delta.Y * DegreesPerPixel, 0) * target.Rotation);
        var angles = target.LocalAngles;
        target.LocalAngles = new(
            Limit(angles.X, data.XRotationLimits), Limit(angles.Y, data.YRotationLimits), Limit(angles.Z, data.ZRotationLimits));

        // Angles above 180 lose 360 before they are clamped, so that a small turn backwards counts
        // as negative. With limits of -30 and 30, 350 becomes -10 and stays; unconverted, it would
        // jump to 30.
        static float Limit(float degrees, Vector2 limits) => MathF.Min(
            MathF.Max(degrees > 180 ? degrees - 360 : degrees, limits.X), limits.Y);
    }

    public void PlayIntro()
    {
        var intro = workshop.Tween.CreateSet("craftableIntro");
        intro.AddTrack(0).AddLocalMoveTo(workshop.BackgroundObjects, default, workshop.TransitionTime, EaseType.EaseOutQuad);
        // This move is relative, unlike those of the background and the tray: where the toy ends
        // depends on where it stood, and a second run would shift it further.
        intro.AddTrack(1).AddLocalMoveBy(
            workshop.CraftableAttachPoint, new(-CraftingLocation.OutOfSight, 0, 0), workshop.TransitionTime,
            EaseType.EaseOutQuad);
        intro.AddTrack(2).AddLocalMoveTo(workshop.Tray, default, workshop.TransitionTime, EaseType.EaseOutQuad);
        intro.AddTrack(3).AddWait(0.92f * workshop.TransitionTime, () => workshop.Swing(workshop.InitialSwingJoints));
        // Selection opens while the tray still slides: with a transition of 1 second, at 0.3
        // seconds, and the swing follows at 0.92.
        intro.AddTrack(4).AddWait(0.3f * workshop.TransitionTime, StartPartSelection);
        intro.Play();
    }

    private void StartPartSelection()
    {
        workshop.CurrentStep = CraftingStep.SelectPieces;
        workshop.ShowDialog<CraftingPartSelection_Ctrl>(CraftingLocation.PartDialog, dialog =>
        {
            dialog.Setup(workshop.Data!.Id, workshop.Toy!);
            // Nothing to choose from is no reason to be stuck.
            if (dialog.IsEmpty)
                workshop.SetContinueActive(true);
            workshop.SlideIn(dialog, EaseType.EaseOutQuad, "Crafting_FindTheRightPieces");
        });
        workshop.ShowHint(OnboardingGesture.DRAG, new(0, -4), new(0, 0.1f), 0.75f, 2.5f);
    }
}
