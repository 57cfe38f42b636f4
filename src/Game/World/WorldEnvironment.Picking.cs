namespace Pelmora.World;

// Pets come and go, and the child calls one of them.
public sealed partial class WorldEnvironment
{
    public void ShowPetSelection()
    {
        if (IsDialogShowing || !Managers.LocationManager.IsReady)
            return;
        Managers.DialogManager.ShowAsync<PetSelectionDialog>("PetSelectionDialog", "Dialog",
            picker => picker.SetActivity(() => Run(TeleportSelectedPet(picker.SelectedPetId)), PetActivityType.Teleport));
        Managers.AnalyticsManager.LogEvent("UI_Open", new() { [AnalyticsStrings.name] = "PetSelectionDialog" }, AnalyticsFlags.ALL);
    }

    /// <summary>Brings a pet to the front, also one that had stayed at home.</summary>
    public IEnumerator<Step> TeleportSelectedPet(string petId)
    {
        if (Managers.PetBuilder.GetUserPet(petId) is not { } pet)
            yield break;
        if (!_pets.Exists(inhabitant => inhabitant.Node.Name == petId))
            MoveIn(pet, Node.Position);
        (Habitat_Environment.S_NewPet, Habitat_Environment.S_TargetPetId) = (true, petId);
        LineUpForNewPet();
        yield return Step.Until(() => !IsDialogShowing);
        Sparkles.Node.XPositionSet(_cameraPlace.TargetValue);
        WelcomeNewPet();
    }

    private void MoveIn(PetDefinition pet, Vector3 place)
    {
        var inhabitant = PetHome.Spawn<MeadowPet>(Node);
        (inhabitant.Node.Name, inhabitant.Node.Position) = (pet.Id, place);
        inhabitant.MoveIn(pet);
        _pets.Add(inhabitant);
    }

    /// <summary>Its body goes by itself; whoever was on the way to it does something else.</summary>
    private void MoveOut(string petId)
    {
        if (_pets.Find(inhabitant => inhabitant.Node.Name == petId) is not { } gone)
            return;
        _pets.Remove(gone);
        foreach (var friend in _pets.Where(friend => friend.Friend == gone))
            friend.Arrive();
    }
}
