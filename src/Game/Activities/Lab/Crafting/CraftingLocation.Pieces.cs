/*
 * Runs the choice of parts and the turning of the toy. PlayIntro slides the scene in and starts
 * StartPartSelection partway through, which sets the step and opens the parts tray; each chosen
 * part then goes through OnSelectPart to the section it belongs to. The first choice also prompts
 * the child to rotate the toy, and RotateCraftable ends that prompt at the first drag. SlideIn is
 * shared with the paint tray of the next step.
 */
namespace Pelmora.Activities.Lab.Crafting;

// The first step: which parts it is made of.
public sealed partial class CraftingLocation
{
    /// <summary>
    /// A drag of 100 pixels turns the toy by 50 degrees.
    /// </summary>
    private const float DegreesPerPixel = 0.5f;

    /// <summary>
    /// Keeps the rotation prompt to the first chosen part; later choices only swap parts.
    /// </summary>
    private bool _hasChosenPart;
    private bool _showingRotatingPrompt;

    /// <summary>The tray shows all parts as free, whatever the toy wears.</summary>
    public bool IsUsingPart(string id) => false;

    /// <summary>
    /// The place of the drop is ignored: a part released anywhere is put on just as if tapped.
    /// </summary>
    public void OnSelectPart(Vector2 position, CraftablePartModule module) => OnSelectPart(module);

    public void OnSelectPart(CraftablePartModule module)
    {
        // The tray can still be touched while it slides away.
        if (_currentStep != CraftingStep.SelectPieces || _isMovingOn || IsLeaving || module.Data is not { } part)
            return;
        Managers.OnboardingManager.Stop();
        Managers.SoundManager.PlaySound("Crafting_Part_Swapping");
        SetContinueActive(true);
        // The part names its own section. An unknown section is logged and changes nothing on the
        // toy, but the continue button is already shown by then.
        if (_craftable!.GetSection(part.CraftableSectionId) is { } section)
            section.SetActivePart(part.Id);
        else
            Log.Error($"{part.Id} belongs to a section that {_craftable.Id} does not have: '{part.CraftableSectionId}'.");
        if (_hasChosenPart)
            return;

        _hasChosenPart = _showingRotatingPrompt = true;
        Say("Crafting_TryRotating");
        ShowHint(OnboardingGesture.DRAG, new(0, -2), new(0, 2), 0.75f, 0.5f);
    }

    public void RotateCraftable(Vector2 delta)
    {
        if (_showingRotatingPrompt)
        {
            _showingRotatingPrompt = false;
            Managers.OnboardingManager.Stop();
        }

        StopSound("Crafting_TryRotating");
        var data = _craftableData!;
        // The data decides whether the toy or its attach point turns. The limits below apply to
        // the local angles of that same node.
        var target = data.ManualRotationTargetsParent ? CraftableAttachPoint : _craftable!.Node;
        // Normalizing keeps rounding errors from building up over many small drags, since each one
        // multiplies the last rotation.
        target.Rotation = Quaternion.Normalize(Angles.Turn(delta.X * DegreesPerPixel, delta.Y * DegreesPerPixel, 0) * target.Rotation);
        var angles = target.LocalAngles;
        target.LocalAngles = new(Limit(angles.X, data.XRotationLimits), Limit(angles.Y, data.YRotationLimits), Limit(angles.Z, data.ZRotationLimits));

        // Angles above 180 are made negative before limiting. With limits of -30 and 30, 350
        // becomes -10 and stays; unconverted it would jump to 30.
        static float Limit(float degrees, Vector2 limits) => MathF.Min(MathF.Max(degrees > 180 ? degrees - 360 : degrees, limits.X), limits.Y);
    }

    private void PlayIntro()
    {
        var intro = Tween.CreateSet("craftableIntro");
        intro.AddTrack(0).AddLocalMoveTo(BackgroundObjects, default, TransitionTime, EaseType.EaseOutQuad);
        // A relative move: the attach point has to start OutOfSight to the right of its place to
        // end there.
        intro.AddTrack(1).AddLocalMoveBy(CraftableAttachPoint, new(-OutOfSight, 0, 0), TransitionTime, EaseType.EaseOutQuad);
        intro.AddTrack(2).AddLocalMoveTo(Tray, default, TransitionTime, EaseType.EaseOutQuad);
        intro.AddTrack(3).AddWait(0.92f * TransitionTime, () => Swing(InitialSwingJoints));
        // The tray is called at 0.3 of the transition, while the scene is still sliding; the
        // joints get their kick near the end, at 0.92.
        intro.AddTrack(4).AddWait(0.3f * TransitionTime, StartPartSelection);
        intro.Play();
    }

    private void StartPartSelection()
    {
        _currentStep = CraftingStep.SelectPieces;
        ShowDialog<CraftingPartSelection_Ctrl>(PartDialog, dialog =>
        {
            // Setup has to come before IsEmpty is read, as it is given the craftable whose parts
            // are offered.
            dialog.Setup(_craftableData!.Id);
            // Nothing to choose from is no reason to be stuck.
            if (dialog.IsEmpty)
                SetContinueActive(true);
            SlideIn(dialog, EaseType.EaseOutQuad, "Crafting_FindTheRightPieces");
        });
        ShowHint(OnboardingGesture.DRAG, new(0, -4), new(0, 0.1f), 0.75f, 2.5f);
    }

    /// <summary>Lets a tray come in from the right; then its line is spoken.</summary>
    private void SlideIn(DialogController dialog, EaseType ease, SoundId line)
    {
        // Shifted right by the same distance that the slide moves it left, so the dialog ends
        // exactly where it was placed.
        dialog.SetPosition(dialog.Position + new Vector2(OutOfSight, 0));
        var slide = Tween.CreateSet("selectionAnim");
        slide.AddTrack(0).AddUIMoveBy(dialog.Node, new(-OutOfSight, 0), TransitionTime, ease, () => Say(line));
        slide.Play();
    }

    private void Swing(IReadOnlyList<SwingJoint> joints)
    {
        foreach (var joint in joints)
        {
            // The joints swing only during this step; StartColorSelection switches the initial
            // ones off again.
            joint.IsActive = true;
            joint.SetVelocity(SwingKick);
        }
    }
}
