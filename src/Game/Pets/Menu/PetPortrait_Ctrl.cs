namespace Pelmora.Pets.Menu;

/// <summary>Shows one photo of a pet, large.</summary>
public sealed class PetPortrait_Ctrl : DialogController
{
    private bool _isClosing;

    public required Image Portrait { get; set; }
    public required PopIn PopIn { get; set; }

    /// <summary>Switched off by a screen that has a way out of its own.</summary>
    public required Node CloseButton { get; set; }
    public string PetId { get; private set; } = "";

    public void SetData(Picture sprite, string id) => (Portrait.Picture, PetId) = (sprite, id);

    public void Close()
    {
        if (_isClosing)
            return;
        _isClosing = true;
        PopIn.Pop(reverse: true);
        Tween.Wait(0.15f, () => Managers.DialogManager.Remove(Name));
    }

    /// <summary>The photo gives way under a finger.</summary>
    public void OnTouched()
    {
        if (_isClosing)
            return;
        PopIn.Pop();
        Managers.SoundManager.PlaySound("General_Button_Press");
    }
}
