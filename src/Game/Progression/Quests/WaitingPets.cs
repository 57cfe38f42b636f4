namespace Pelmora.Progression.Quests;

/// <summary>Pets that have a part in a quest, and stand at their places in the world until their task is over.</summary>
public sealed class WaitingPets
{
    private readonly List<Character> _pets = [];

    /// <param name="areSpecial">companions among them glow</param>
    public void Place(IReadOnlyList<QuestPetSetup> setups, bool areSpecial)
    {
        if (WorldEnvironment.S_World_Environment is not { IsExiting: false } world)
            return;
        foreach (var setup in setups)
        {
            // Nobody takes a pet out of the child's hand.
            if (setup.PetID.Length == 0 || setup.PetPosition == QuestPetSetup.Nowhere
                || world.GetCharacter(setup.PetID) is not { IsDragging: false, BeingTransferred: false } pet)
                continue;
            Place(pet, setup.PetPosition);
            if (areSpecial)
                pet.Find<CompanionPet>()?.SetEffectActive(true);
        }
    }

    /// <summary>All others go on with their day.</summary>
    public void Dismiss(IReadOnlyList<string> except)
    {
        for (var i = _pets.Count - 1; i >= 0; i--)
        {
            if (!_pets[i].Exists())
                _pets.RemoveAt(i);
            else if (!except.Contains(_pets[i].Id))
                Dismiss(_pets[i]);
        }
    }

    private void Place(Character pet, Vector3 place)
    {
        if (!_pets.Contains(pet))
        {
            _pets.Add(pet);
            (pet.DragEnvObject as PetDrag)?.OnDrag.Add(HandOver);
        }

        if (pet.CurrentlyConstrained)
            pet.ReleaseConstrained(reset: false, enableBehavior: false);
        pet.Hold(Managers.QuestManager);
        pet.Persistence?.Enabled = false;
        pet.AnimationController.GoToState(AnimNames.GENERIC_Idle);
        pet.PutAt(place);
        pet.FaceChild();
    }

    private void Dismiss(Character pet)
    {
        HandOver(pet);
        pet.LetGo(Managers.QuestManager);
    }

    /// <summary>The child may carry it off; it walks on from where it is put down.</summary>
    private void HandOver(Character pet)
    {
        _pets.Remove(pet);
        (pet.DragEnvObject as PetDrag)?.OnDrag.Remove(HandOver);
        pet.Persistence?.Enabled = true;
        pet.Find<CompanionPet>()?.SetEffectActive(false);
    }
}
