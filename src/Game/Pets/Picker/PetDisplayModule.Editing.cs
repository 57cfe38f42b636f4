/*
 * Takes a card through editing, with _currentSubmenu as its state. BeginEditing enters PetEdit,
 * from which the name or the deletion dialog opens; a new name or a refused deletion leads back
 * there, while confirming the edits or the deletion ends in None. The picker is told of each start
 * and end, because it fades the other cards and holds the overlay meanwhile. RememberRest has to
 * run before Raise, which reckons from _rest.
 */
namespace Pelmora.Pets.Picker;

// Renaming a pet, and giving it up.
public sealed partial class PetDisplayModule
{
    private Submenu _currentSubmenu;
    private KivTween.Set? _raise;
    /// <summary>
    /// The height reached so far, from 0 to 1, so that a new Raise can start where a stopped one
    /// left off.
    /// </summary>
    private float _raised;
    private (Vector2 Fill, Vector2 Overlay, Vector3 Name, Vector3 Background) _rest;

    public enum Submenu
    {
        None,
        PetEdit,
        EditName,
        DeletePet,
    }

    /// <summary>Holds the name tag and all buttons.</summary>
    public required Node OverlayUI { get; set; }

    /// <summary>The picker takes it out of the card while the pet is edited, so that it lies over all others.</summary>
    public required Node OverlayUIContainer { get; set; }
    public required CanvasGroup EditButtonContainer { get; set; }
    public required CanvasGroup PetNameContainer { get; set; }
    public required Node PetNameTagBackground { get; set; }
    public required CanvasGroup EditFunctionalityContainer { get; set; }

    /// <summary>Is there while the pet is edited, for whoever does not know how to go on.</summary>
    public required Node WayOut { get; set; }

    public bool IsEditing => _currentSubmenu != Submenu.None;

    public void OnEditButtonSelected()
    {
        if (!IsEditing)
            BeginEditing();
    }

    public void OnPetNameMedallionTapped()
    {
        if (_currentSubmenu == Submenu.PetEdit)
            OnChangeNameButtonSelected();
        else
            BeginEditing();
    }

    public void OnChangeNameButtonSelected()
    {
        // Opening a dialog leaves PetEdit, so a second tap in a burst ends here and opens no
        // second one.
        if (_currentSubmenu != Submenu.PetEdit || _petDefinition is not { } pet)
            return;
        _currentSubmenu = Submenu.EditName;
        Managers.DialogManager.ShowAsync<PetNameSelection_Ctrl>("PetNameSelectionDialog", "ForegroundDialog",
            dialog => dialog.SetUp(pet.PetName, name =>
            {
                (_currentSubmenu, pet.PetName) = (Submenu.PetEdit, name);
                Managers.PetBuilder.SaveUserPets();
                ShowName();
            }, pet));
    }

    public void OnDeleteButtonSelected()
    {
        if (_currentSubmenu != Submenu.PetEdit)
            return;
        _currentSubmenu = Submenu.DeletePet;
        Managers.SoundManager.PlaySound("Pet_Remove_VO");
        Managers.DialogManager.ShowAsync<DeletePetConfirmation_Ctrl>(
            "DeletePetConfirmationDialog", "ForegroundDialog", dialog => dialog.SetUp(Image, OnDeletionAnswered));
    }

    public void OnEditConfirmButtonSelected()
    {
        if (!IsEditing)
            return;
        _currentSubmenu = Submenu.None;
        PetSelectionDialog?.FadeInContentAfterPetEdits();
        Raise(0);
        _editButtonFade.Fade(true);
        // The overlay goes back into the card only when the fade has ended, so the controls don't
        // change parents while still visible.
        _editControlsFade.Fade(false, TakeOverlayBack);
    }

    /// <summary>
    /// CanInteract is asked only when editing starts, because it is false for as long as IsEditing
    /// is true.
    /// </summary>
    private void BeginEditing()
    {
        // A card that is fading away, because another one is edited, still has its buttons for a moment.
        if (!_data.ShowPetEditingControls || IsCompanionPet || PetSelectionDialog is { IsChoosing: true }
            || !IsEditing && !CanInteract)
            return;
        (_currentSubmenu, _isFocused) = (Submenu.PetEdit, true);
        Raise(1);
        _editButtonFade.Fade(false);
        _nameFade.Fade(true);
        _editControlsFade.Fade(true);
        // Comes after the state is set: the picker recognizes this card by IsEditing and its id,
        // and would otherwise fade it out with the rest.
        PetSelectionDialog?.OnEditPetModuleSelected(PetId);
    }

    private void OnDeletionAnswered(bool isConfirmed)
    {
        _currentSubmenu = isConfirmed ? Submenu.None : Submenu.PetEdit;
        Managers.SoundManager.StopSounds("Pet_Remove_VO");
        if (!isConfirmed)
            return;
        // Marks the pet's entry and fades the other cards back in; the pet itself is removed when
        // the picker exits or the game closes.
        PetSelectionDialog?.OnPetDeleted(PetId);
        HideControls();
        _petPreview?.FadeOut();
    }

    private void RememberRest() =>
        _rest =
        (Fill.Node.UseBox().Place, OverlayUI.UseBox().Place, PetNameContainer.Node.LocalScale, PetNameTagBackground.LocalScale);

    /// <param name="height">1 lifts the card and enlarges its tag, 0 puts both back</param>
    private void Raise(float height)
    {
        _raise?.Kill();
        var from = _raised;
        _raise = Tween.StepFunction(share =>
        {
            _raised = float.Lerp(from, height, share);
            // Reckoned from the rest place, so repeated raises don't add up: at 0.5 the card is
            // offset by 15, the overlay by 7.5, and the tag is 1.1 times its size.
            Fill.Node.UseBox().Place = _rest.Fill + new Vector2(0, 30 * _raised);
            OverlayUI.UseBox().Place = _rest.Overlay + new Vector2(0, 15 * _raised);
            PetNameContainer.Node.LocalScale = _rest.Name * (1 + 0.2f * _raised);
            PetNameTagBackground.LocalScale = _rest.Background * (1 + 0.2f * _raised);
        }, 0.15f, EaseType.Linear);
    }

    private void TakeOverlayBack()
    {
        // Scale and place are reset so that nothing remains of the overlay's time in the picker's
        // container.
        OverlayUIContainer.SetParent(Content.Node, keepWorldPlace: false);
        (OverlayUIContainer.LocalScale, OverlayUIContainer.UseBox().Place) = (Vector3.One, default);
    }
}
