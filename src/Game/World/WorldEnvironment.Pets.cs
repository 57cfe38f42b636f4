/*
 * Opens the pet picker and hands it a callback that runs the teleport routine.
 */
namespace Pelmora.World;

// Pets come and go, and the child calls one of them.
public sealed partial class WorldEnvironment
{
    /// <summary>
    /// The inner lambda reads SelectedPetId when it is invoked, not during set-up, so a later
    /// choice counts.
    /// </summary>
    public void ShowPetSelection() => Managers.DialogManager.ShowAsync<PetSelectionDialog>("PetSelectionDialog", "Dialog",
        picker => picker.SetActivity(() => Run(TeleportSelectedPet(picker.SelectedPetId, true, true, 12, true)), PetActivityType.Teleport));

    public IEnumerator<Step> TeleportSelectedPet(string petId, bool snap, bool pan, float distance, bool air)
    {
        yield break;
    }

    private static IEnumerator<Step> GreetTargetPet()
    {
        yield break;
    }
}
