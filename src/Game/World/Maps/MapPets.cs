namespace Pelmora.World.Maps;

/// <summary>The pets of a map, and the one that the child has chosen.</summary>
public sealed class MapPets(EnvironmentMap map)
{
    private const string ActivityDialogName = "PetActivityDialog";

    private Character? _focusedPet;
    private KivTween.Set? _focusWait;

    public Character? GetFocusedPet() => _focusedPet.Exists() ? _focusedPet : null;

    /// <summary>
    /// The camera goes to a pet, which stops and turns to the child, and its menu opens. Does nothing on a map without the menu.
    /// </summary>
    /// <param name="endAction">runs when the camera has arrived</param>
    public void FocusPet(Character pet, Action? endAction = null)
    {
        if (FindActivityDialog() is not { } menu)
            return;
        if (_focusedPet != pet)
            UnFocusPet(hideActivities: false);
        _focusedPet = pet;
        pet.DragEnvObject?.ShadowManager?.ToggleDropTarget(true);
        map.SlideCameraToTarget(pet.Node.Position, endAction);
        Signal.Send(
            SignalType.TriggerReaction, new ReactInfo { Source = map.EnvCam.Node, Target = pet, FaceSource = true, Range = 100 });
        _focusWait?.Kill();
        _focusWait = map.Tween.Wait(1, () =>
        {
            // One that hops into a toy meanwhile stays there.
            if (pet.DragEnvObject is not { IsIntercepted: true })
                pet.Hold(map);
        });
        menu.Expand();
    }

    /// <param name="hideActivities">also closes the menu, even when no pet has the focus</param>
    public void UnFocusPet(bool hideActivities)
    {
        if (hideActivities)
            FindActivityDialog()?.Contract();
        if (_focusedPet is not { } pet)
            return;
        _focusedPet = null;
        _focusWait?.Kill();
        if (!pet.Exists())
            return;
        pet.LetGo(map);
        pet.DragEnvObject?.ShadowManager?.ToggleDropTarget(false);
        (pet.DragEnvObject as PetDrag)?.DeselectPet();
    }

    /// <summary>Of two that are equally near, the earlier one.</summary>
    /// <param name="filterIntercepted">leaves out pets that sit in a <see cref="DragIntercept"/></param>
    /// <param name="filterEngaged">leaves out pets that play with a toy</param>
    public Character? GetClosestCharacter(
        Vector3 position, float range, bool filterIntercepted = false, bool filterEngaged = false)
    {
        Character? closest = null;
        var least = float.PositiveInfinity;
        foreach (var character in map.Characters)
        {
            if (Passes(character, filterIntercepted, filterEngaged)
                && Vector3.Distance(character.Node.Position, position) is var distance && distance <= range && distance < least)
                (closest, least) = (character, distance);
        }

        return closest;
    }

    public Character? GetCharacter(string petID, bool filterIntercepted = false, bool filterEngaged = false) =>
        map.Characters.Find(character => Passes(character, filterIntercepted, filterEngaged) && character.Id == petID);

    /// <summary>Takes the chosen pet to an activity, or else the one that is nearest.</summary>
    public void SelectActivity(PetActivityType activity)
    {
        _focusedPet = GetFocusedPet() ?? GetClosestCharacter(map.EnvCam.Node.Position, 1000);
        if (_focusedPet == null || StationPress.LacksPetToDress(activity))
            map.Run(StationPress.HatchPetToDress());
        else if (activity == PetActivityType.Dress && PetBuilder.IsCompanionPet(_focusedPet.Id))
            AskWhoIsDressed();
        else
            LaunchActivity(activity, _focusedPet);
    }

    /// <summary>Companions wear no clothes, and no other pet comes without having been asked for.</summary>
    private void AskWhoIsDressed()
    {
        Managers.LocationManager.SetDestinationData(DestinationKey.PetId, "");
        var dressing = new ActivityLaunchInfo(ActivitySelector.GetLocationFromActivity(PetActivityType.Dress))
            { Source = "request_bubble" };
        dressing.LocationChangeCallback += success =>
        {
            if (!success)
                FindActivityDialog()?.GiveUp();
        };
        Managers.ActivityLauncher.LaunchActivity(dressing);
    }

    public void SelectStereo() => SelectActivity(PetActivityType.Dance);

    public void LaunchActivity(PetActivityType activity, Character character)
    {
        var location = ActivitySelector.GetLocationFromActivity(activity);
        Managers.ActivityLauncher.LaunchActivity(new(location) { Source = "request_bubble", CharacterId = character.Id });
    }

    public PetActivity_Ctrl? FindActivityDialog() =>
        map.ActivityDialog.Exists()
            ? map.ActivityDialog
            : map.ActivityDialog = Managers.DialogManager.GetDialog(ActivityDialogName) as PetActivity_Ctrl;

    private static bool Passes(Character character, bool filterIntercepted, bool filterEngaged) =>
        character.Exists() && !(filterIntercepted && character.DragEnvObject is { IsIntercepted: true })
        && !(filterEngaged && character.EngagedWithObject.Exists());
}
