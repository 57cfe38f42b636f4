using static Pelmora.Content.DataFiles.TutorialData;

namespace Pelmora.Guidance;

/// <summary>The actions of tutorials that move the camera, the menu and the pets of the world.</summary>
internal static class TutorialWorldStaging
{
    private const string FigureMarker = "PixelArt";
    private const float MenuSlideSeconds = 0.3f;
    private const float PlacedPetDistance = 12;
    private const float LongestPlacingSeconds = 1;
    private const float LongestWalkSeconds = 15;
    private const float NearEnough = 0.5f;
    private const float RestSeconds = 3;
    private const float HelloSeconds = 1.2f;

    /// <summary>Longer than the hello, so that what is lit next comes in before all is bright again.</summary>
    private const float HelloLightSeconds = 1.9f;
    private const float ShowingSeconds = 0.7f;

    /// <summary>Times its usual speed.</summary>
    private const float Haste = 4;
    private static readonly Vector3 PetSize = new(4);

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
            case "PlaceFriend" when world.GetPetCharacter(step.StringData)
                is { CurrentlyConstrained: false, EngagedWithObject: null } friend:
                friend.PutAt(step.Vector3Data);
                friend.FaceChild();
                world.Run(StandBy(friend));
                break;
            case "HoldTrain":
                world.Run(HoldTrain(world.TrainController));
                break;
            case "PetCallsChild" when pet.Exists():
                pet.FaceChild();
                pet.AnimationController.GoToState(AnimNames.PET_PickMe);
                break;
            case "PetSaysHello" when pet.Exists():
                if (NamedMarker(step) is { } place)
                    world.Run(Light(place, Step.Seconds(HelloLightSeconds)));
                pet.FaceChild();
                pet.AnimationController.GoToState(AnimNames.PET_Cheer);
                Managers.SoundManager.PlaySound("Pet_Hello");
                yield return Step.Seconds(HelloSeconds);
                break;
            case "PetGoToPosition":
                var goal = NamedMarker(step);
                if (pet.Exists() && goal != null)
                {
                    world.Run(Light(goal, Step.Until(() => !IsLeading)));
                    yield return Step.Through(ShowTheWay(pet, goal.Node));
                }

                world.Run(PetGoToRoutine(pet, step.Vector3Data, goal?.Node));
                break;
            case "ShowPetActivity" when pet.Exists() && Enum.TryParse<PetActivityType>(step.StringData, out var activity):
                world.StartRequest(pet, activity);
                break;
        }
    }

    /// <summary>
    /// The pet runs there, looks at the child for a while, and then does as it likes. It gives up a way that is barred. When the
    /// view leaves it behind, it is there first.
    /// </summary>
    /// <param name="sight">what it looks at instead, as long as the child is led</param>
    public static IEnumerator<Step> PetGoToRoutine(Character? pet, Vector3 position, Node? sight = null)
    {
        if (!pet.Exists())
            yield break;
        pet.Node.IsSwitchedOn = true;
        pet.SetBehaviorEnabled(false);
        pet.SetNavigationEnabled(true);
        // The camera flies ahead, and the child looks for its pet there.
        pet.SetSpeedOverride(pet.GetBaseSpeed() * Haste);
        pet.ShowsFaceWhileWalking = true;
        pet.SetDestination(position);
        for (var seconds = 0f; seconds < LongestWalkSeconds && pet.Exists()
            && Vector3.Distance(pet.Node.Position, position) > NearEnough; seconds += App.Current.Clock.DeltaSeconds)
        {
            if (!pet.IsSeen && WorldEnvironment.S_Env_Camera?.Sees(new(position, PetSize)) == false)
                pet.PutAt(position);
            yield return Step.NextFrame;
        }

        if (pet.IsDestroyed)
            yield break;

        pet.ClearSpeedOverride();
        pet.ShowsFaceWhileWalking = false;
        pet.WarpAgent();
        pet.AnimationController.GoToState(sight == null ? AnimNames.GENERIC_Idle : AnimNames.PET_ShowWay);
        if (sight == null)
            pet.FaceChild();
        else
            yield return Step.Through(LookAt(pet, sight));
        yield return Step.Seconds(RestSeconds);
        if (!pet.Exists())
            yield break;
        pet.SetBehaviorEnabled(true);
        yield return Step.Through(StandBy(pet));
    }

    private static TutorialMarker? NamedMarker(TutorialStep step) =>
        step.StringData.Length > 0 ? TutorialManager.GetCenteredTutorialMarker(step.StringData) : null;

    private static IEnumerator<Step> Light(TutorialMarker place, Step end)
    {
        place.Invite(true);
        try
        {
            yield return end;
        }
        finally
        {
            if (place.Exists())
                place.Invite(false);
        }
    }

    /// <summary>The child sees where it is to come along to, before the pet goes.</summary>
    private static IEnumerator<Step> ShowTheWay(Character pet, Node goal)
    {
        pet.AnimationController.GoToState(AnimNames.PET_ShowWay);
        for (var seconds = 0f; seconds < ShowingSeconds && pet.Exists() && goal.Exists();
            seconds += App.Current.Clock.DeltaSeconds)
        {
            pet.ShowFaceTowards(goal.Position);
            yield return Step.NextFrame;
        }
    }

    private static IEnumerator<Step> LookAt(Character pet, Node sight)
    {
        pet.SetNavigationEnabled(false);
        while (pet.Exists() && sight.Exists() && IsLeading)
        {
            pet.ShowFaceTowards(sight.Position);
            yield return Step.NextFrame;
        }
    }

    private static bool IsLeading => Managers.TutorialManager.TutorialRunning
        && WorldEnvironment.S_World_Environment is { CameraMovementDisabled: true };

    /// <summary>It would drive past before what the child is asked to touch.</summary>
    private static IEnumerator<Step> HoldTrain(TrainController train)
    {
        while (IsLeading)
        {
            // It sets off whenever a district comes in.
            train.StopTrain(immediate: true);
            yield return Step.NextFrame;
        }

        train.StartTrain(0);
    }

    /// <summary>
    /// As long as the child is led, the pet stays where it is seen and hides nothing. Otherwise it does as it likes.
    /// </summary>
    private static IEnumerator<Step> StandBy(Character pet)
    {
        while (pet.Exists() && IsLeading)
        {
            // Whoever has held it meanwhile sets it going again.
            if (pet is { IsFree: true, Agent.IsStopped: false })
                pet.SetNavigationEnabled(false);
            yield return Step.NextFrame;
        }

        if (pet.Exists() && pet.IsFree)
            pet.SetNavigationEnabled(true);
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
        pet.Node.IsSwitchedOn = true;
        pet.SetBehaviorEnabled(false);
        // It ends when the pet has a floor under it, which one that is put into the air never has.
        var teleport = world.Run(world.TeleportSelectedPet(pet.Id, snap: false, pan: false, PlacedPetDistance, air: false));
        yield return Step.Within(LongestPlacingSeconds, () => !teleport.Running);
        teleport.Stop();
        if (pet.Exists())
            pet.SetBehaviorEnabled(false);
    }
}
