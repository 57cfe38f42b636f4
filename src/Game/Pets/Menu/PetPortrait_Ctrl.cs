namespace Pelmora.Pets.Menu;

/// <summary>Shows one photo of a pet, large.</summary>
public sealed class PetPortrait_Ctrl : DialogController
{
    public required Image Portrait { get; set; }
    public string PetId { get; private set; } = "";

    public void SetData(Picture sprite, string id) => (Portrait.Picture, PetId) = (sprite, id);
    public void Close() => Managers.DialogManager.Remove(Name);
}
