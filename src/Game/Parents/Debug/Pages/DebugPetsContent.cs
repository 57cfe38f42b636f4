/*
 * Fills a debug page with one row for each pet the builder holds, and builds the rows anew after a
 * change. Each row keeps its pet's id in its own text and hands it back through a callback, so the
 * page keeps no list of rows. Adding a pet redraws at once, while deleting one redraws only when
 * the builder's removal routine has ended.
 */
using Pelmora.Engine.Texts;

namespace Pelmora.Parents.Debug.Pages;

/// <summary>Lists the pets, adds some by chance, and lets the child's own go.</summary>
public sealed class DebugPetsContent : DebugContent_Controller
{
    private const float RowHeight = 60;

    public required Node PetsContainer { get; set; }

    private static PetBuilder Builder => Managers.PetBuilder;

    public void HandleAddPetToInventoryButton()
    {
        Builder.AddUserPet(Builder.GenerateRandomPet(), save: true);
        ListAgain();
    }

    protected override void Initialize() => LoadPetDefinitions();

    private void LoadPetDefinitions()
    {
        foreach (var (index, pet) in Builder.PetsList.Index())
            AddRow<PetsItem_Module>("PetsItemModule", PetsContainer, index, RowHeight)
                .SetUp(pet, !PetBuilder.IsCompanionPet(pet.Id), OnDeleteTapped);
    }

    private void OnDeleteTapped(string petId)
    {
        Run(Delete());

        IEnumerator<Step> Delete()
        {
            // The removal is a routine of its own, so a list drawn before it has ended could still
            // hold the pet.
            yield return Step.After(Builder.Run(Builder.RemoveUserPet(petId)));
            ListAgain();
        }
    }

    private void ListAgain()
    {
        // The old rows go first, or the new ones would be added to them.
        DestroyAllModules();
        LoadPetDefinitions();
    }
}

/// <summary>A pet in the list.</summary>
public sealed class PetsItem_Module : DialogModule
{
    private Action<string>? _onDeleteTapped;

    public required Text IdText { get; set; }
    public required Text PetNameText { get; set; }
    public required Node DeleteButton { get; set; }

    /// <param name="isOwn">a friend that came with the game has no name to show, and stays</param>
    public void SetUp(PetDefinition pet, bool isOwn, Action<string> onDeleteTapped)
    {
        (_onDeleteTapped, IdText.Content) = (onDeleteTapped, pet.Id);
        PetNameText.Content = pet.PetName.AsRichText(Color.Black, emptyStringIfNone: true);
        // A companion pet gets neither name nor delete button, so a tap can't ask for its removal.
        PetNameText.Node.IsSwitchedOn = DeleteButton.IsSwitchedOn = isOwn;
    }

    public void OnDeleteTapped() => _onDeleteTapped?.Invoke(IdText.Content);
}
