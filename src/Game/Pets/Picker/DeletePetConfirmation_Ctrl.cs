/*
 * Puts a yes-or-no question and holds the pet's image while it is open. SetUp moves the image in
 * and notes its parent and color. An answer, or the end of the dialog, puts it back, and only an
 * answer reaches the callback.
 */
using Pelmora.Engine.Audio;

namespace Pelmora.Pets.Picker;

/// <summary>Asks whether a pet is really to go. The pet looks on, in the picture that is borrowed from its card.</summary>
public sealed class DeletePetConfirmation_Ctrl : DialogController
{
    private (TextureImage Image, Node Parent, Color Color)? _borrowed;
    private Action<bool>? _completion;

    public Sound? AudioClip { get; set; }
    public required Node PetRawImageContainer { get; set; }

    /// <param name="completion">told true when the pet is to go</param>
    public void SetUp(TextureImage image, Action<bool> completion)
    {
        (_borrowed, _completion) = ((image, image.Node.Parent!, image.Color), completion);
        image.Node.SetParent(PetRawImageContainer, keepWorldPlace: false);
        (image.Color, PetRawImageContainer.LocalScale) = (Color.White, Vector3.One);
    }

    public void OnDeleteSelected() => Answer(true);
    public void OnCancelSelected() => Answer(false);

    protected override void OnEnter()
    {
        if (AudioClip != null)
            Managers.SoundManager.PlaySoundClip(AudioClip);
        Entered();
    }

    protected override void OnTerminate() => GiveBack();

    private void Answer(bool deletes)
    {
        GiveBack();
        var completion = _completion;
        // Cleared before the call, so a second tap finds nothing left to invoke.
        _completion = null;
        completion?.Invoke(deletes);
        Managers.DialogManager.Remove(Name);
    }

    private void GiveBack()
    {
        // When the old parent has been destroyed there is nowhere to return to, so the image stays
        // here.
        if (_borrowed is var (image, parent, color) && parent.Exists())
        {
            image.Node.SetParent(parent, keepWorldPlace: false);
            image.Color = color;
        }

        _borrowed = null;
    }
}
