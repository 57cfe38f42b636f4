using static Pelmora.Content.DataFiles.TutorialData;

namespace Pelmora.Guidance;

/// <summary>The actions of tutorials that move the camera, the menu and the pets of the world.</summary>
internal static class TutorialWorldStaging
{
    private const string FigureMarker = "PixelArt";
    private const float MenuSlideSeconds = 0.3f;
    private const float PlacedPetDistance = 12;
    private const float LongestPlacingSeconds = 1;

    /// <summary>A pet whose way is barred gives up then.</summary>
    private const float LongestWalkSeconds = 15;
    private const float NearEnough = 0.5f;
    private const float RestSeconds = 3;

    /// <summary>Does nothing for an action that is not one of these, or outside the world.</summary>
    public static IEnumerator<Step> Do(TutorialStep step)
    {
        if (WorldEnvironment.S_World_Environment is not { } world)
            yield break;

        var (menu, pet) = (world.QuickNav as QuickNav, world.Characters.FirstOrDefault());
        switch (step.ActionType)
        {
            case "ZoomOutCamera":
                Pan(world, step);
                yield return Step.After(Managers.DialogManager.ShowAsync(TutorialStaging.PeekDialog));
                break;
            case "PanCamera" when !world.IsExiting:
                yield return Step.After(Pan(world, step));
                break;
            case "SetCameraPosition":
                world.SetCameraPosition(step.Vector3Data);
                break;
            case "DisableCameraMovement" or "EnableCameraMovement":
                world.CameraMovementDisabled = step.ActionType == "DisableCameraMovement";
                break;
            case "WaitForQuickNavClose":
                yield return Step.Until(() => !menu.Exists() || !menu.IsOpen);
                break;
            case "ShowQuickNav" when menu.Exists():
                menu.Node.IsSwitchedOn = true;
                menu.AnimateMenu(open: true);
                break;
            case "EnableQuickNav" when menu.Exists():
                menu.Node.IsSwitchedOn = true;
                world.Run(menu.SlideButtonRoutine(open: true, MenuSlideSeconds, remove: false));
                break;
            case "HideWorldUI":
                yield return Step.Through(HideMenu(world));
                break;
            case "TagPixelArt":
                TagNearestFigure(world);
                break;
            case "DisablePets":
                world.Characters.ForEach(each => each.Node.IsSwitchedOn = false);
                break;
            case "PlacePet" when pet.Exists():
                yield return Step.Through(Place(world, pet));
                break;
            case "PetGoToPosition":
                world.Run(PetGoToRoutine(pet, step.Vector3Data));
                break;
            case "ShowPetActivity" when pet.Exists() && Enum.TryParse<PetActivityType>(step.StringData, out var activity):
                world.StartRequest(pet, activity);
                break;
        }
    }

    /// <summary>
    /// The pet goes there, looks at the child for a while, and then does as it likes. It gives up a way that is barred.
    /// </summary>
    public static IEnumerator<Step> PetGoToRoutine(Character? pet, Vector3 position)
    {
        if (!pet.Exists())
            yield break;
        pet.Node.IsSwitchedOn = true;
        using var hold = pet.Hold(walks: true);
        pet.SetDestination(position);
        yield return Step.Within(
            LongestWalkSeconds, () => hold.IsOver || Vector3.Distance(pet.Node.Position, position) <= NearEnough);
        if (hold.IsOver)
            yield break;

        pet.WarpAgent();
        pet.FaceChild();
        pet.AnimationController.GoToState(AnimNames.GENERIC_Idle);
        yield return Step.Seconds(RestSeconds);
        // A pet comes to where the child looks, and would hide what that is asked to touch.
        yield return Step.Until(() => WorldEnvironment.S_World_Environment is not { CameraMovementDisabled: true });
    }

    private static FrameTask Pan(WorldEnvironment world, TutorialStep step) =>
        world.PanCamera(step.Vector3Data, step.FloatData, restartZoomHold: true, remember: true);

    private static IEnumerator<Step> HideMenu(WorldEnvironment world)
    {
        yield return Step.Until(() => world.QuickNav != null || world.IsExiting);
        yield return Step.Frames(2);
        if (world is not { IsExiting: false, QuickNav: QuickNav menu })
            yield break;
        world.Run(menu.SlideButtonRoutine(open: false, 0, remove: false));
        menu.Node.IsSwitchedOn = false;
    }

    private static void TagNearestFigure(WorldEnvironment world)
    {
        // One that is new has its marker, and may still be in the printer.
        if (TutorialManager.GetTutorialMarkers(FigureMarker).Length > 0)
            return;
        world.Node.FindAll<PixelArt>().Where(art => art.Node.IsActive)
            .MinBy(art => Vector3.Distance(art.Node.Position, world.CameraPosition))
            ?.Node.Add(new TutorialMarker { Id = FigureMarker });
    }

    private static IEnumerator<Step> Place(WorldEnvironment world, Character pet)
    {
        yield return Step.Through(
            world.TeleportSelectedPet(pet.Id, snap: false, pan: false, PlacedPetDistance, air: false));
        // Only from a floor can it walk on, and one that is put into the air never has any.
        yield return Step.Within(LongestPlacingSeconds, () => pet is { IsDestroyed: true } or { Agent.IsOnFloor: true });
        if (pet.Exists())
            pet.Hold(world);
    }
}
