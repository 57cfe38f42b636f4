namespace Pelmora.Activities.Lab.CrayonSort;

// Taking a crayon from a belt, and what becomes of it.
public sealed partial class CrayonSortLocation
{
    private const float CarryDepth = 7;
    private const float HintAgainSeconds = 12;

    private CrayonSortCrayon? _targetCrayon;
    private CrayonSortCrayon? _onboardingDragTarget;

    protected override void Drop(Vector2 position)
    {
        if (_targetCrayon != null)
            OnUp(position);
    }

    private void OnDown(Vector2 position)
    {
        if (!IsPlaying || IsCutscene || _targetCrayon != null)
            return;
        var crayon = CheckRay<CrayonSortCrayon>(position);
        if (crayon is { State: not CrayonSortCrayonState.OnBelt })
            return;
        if (!AllowsTouch || crayon == null)
        {
            // What cannot be taken, or not yet, shows that it has felt the finger.
            (crayon?.Scale ?? CheckRay<CrayonSortBox>(position)?.Node)?.FindOrAdd<Hop>().Play();
            return;
        }

        crayon.OnRemoveFromBelt();
        _targetCrayon = crayon;
        Managers.InputManager.Hold();
        Managers.SoundManager.PlaySound("General_ObjectPickUp");
        if (Managers.OnboardingManager.IsPlaying)
            Managers.OnboardingManager.Stop();
        OnUpdate(position);
    }

    private void OnUpdate(Vector2 position)
    {
        if (!IsPlaying || IsCutscene || _targetCrayon is not { State: CrayonSortCrayonState.Dragging } crayon)
            return;
        crayon.Node.Position = EnvCamera.ScreenToWorld(new(position, CarryDepth));
        crayon.Node.Rotation = Quaternion.Identity;
    }

    private void OnUp(Vector2 position)
    {
        if (!IsPlaying || IsCutscene)
            return;
        var held = _targetCrayon;
        _targetCrayon = null;
        if (held is { State: CrayonSortCrayonState.Dragging })
        {
            // Whoever has sorted a crayon need not be told how.
            if (TryPutInBox(held, position))
                Hints.Complete(CrayonSortOnboardingStep.DragDrop);
            else
                held.OnDropped();
        }

        if (_onboardingDragTarget == null)
            return;
        _onboardingDragTarget = null;
        Hints.Start(CrayonSortOnboardingStep.DragDrop, HintAgainSeconds, ShowOnboardingStep);
        UnpauseGame();
    }

    private bool TryPutInBox(CrayonSortCrayon crayon, Vector2 position)
    {
        if (CheckRay<CrayonSortBox>(position) is not { } box)
        {
            Managers.SoundManager.PlaySound("General_ObjectDrop");
            return false;
        }

        if (box.IsFull || !box.CurrentColor.IsSame(crayon.CurrentColor))
        {
            box.OnIncorrect();
            return false;
        }

        if (!box.OnAddCrayon(crayon))
            return false;
        CheckBoxes();
        if (IsDevelopment && EditorQuickCutscene)
            PlayCutscene();
        return true;
    }

    /// <summary>The first crayon that is wanted may still be on its way.</summary>
    private void ShowFirstHint()
    {
        ShowOnboardingStep();
        if (_onboardingDragTarget == null)
            Hints.Start(CrayonSortOnboardingStep.DragDrop, 1, ShowOnboardingStep);
    }

    /// <summary>Of a crayon at the edge, a child sees too little to know what the hand has fetched.</summary>
    private bool IsInReach(CrayonSortCrayon crayon) => EnvCamera.WorldToViewport(crayon.Node.Position).X is > 0.1f and < 0.9f;

    /// <summary>Stops the belts and shows the way of a crayon into its box.</summary>
    private void ShowOnboardingStep()
    {
        AllowsTouch = true;
        if (GetActiveBoxes() is not [{ IsFull: false } box, ..])
            return;
        _onboardingDragTarget = _crayonsSpawnPool.GetAllActive(CrayonPrefab).Select(node => node.Get<CrayonSortCrayon>())
            .FirstOrDefault(crayon => crayon.State == CrayonSortCrayonState.OnBelt
                && crayon.CurrentColor.IsSame(box.CurrentColor) && IsInReach(crayon));
        if (_onboardingDragTarget is not { } target)
            return;
        PauseGame();
        Managers.SoundManager.PlaySound("CrayonSort_DragCrayons");
        Managers.OnboardingManager.Play(EnvCamera,
            [new(OnboardingGesture.DRAG, [target.Node.Position, box.Node.Position], 0.75f, 0.5f)]);
    }
}
