/*
 * Hands two typed values to a callback that the opener supplies. SetData fills the labels and
 * stores the callback, HandleSubmit passes it both field contents as typed, and HandleClose
 * removes the dialog by its name. Submitting leaves the dialog open, so closing is a separate
 * step.
 */
using Pelmora.Engine.Texts;

namespace Pelmora.Backend.Accounts;

/// <summary>Asks for an e-mail address and a password on behalf of the hosted backend.</summary>
public sealed class AcountInfo_Ctrl : DialogController
{
    private Action<string, string>? _submitCallback;

    public required Text Title { get; set; }
    public required Text NameLabel { get; set; }
    public required Text ButtonLabel { get; set; }
    public required TextField User { get; set; }
    public required TextField Password { get; set; }

    public void SetData(string title, string button, string userLabel, Action<string, string>? submitCallback) =>
        (Title.Content, ButtonLabel.Content, NameLabel.Content, _submitCallback) = (title, button, userLabel, submitCallback);

    public void HandleSubmit()
    {
        Log.Message("Submit: " + User.Content);
        if (_submitCallback == null)
            Log.Error("Could not Submit account info. Callback is Null.");
        // Without a callback the press ends with the logged error.
        _submitCallback?.Invoke(User.Content, Password.Content);
    }

    public void HandleClose() => Managers.DialogManager.Remove(Name);

    protected override void OnEnter()
    {
        // Pairs with OnExit, which turns the debug keys on again.
        Managers.Game.ToggleDebugKeys(false);
        User.Focus();
        Entered();
    }

    protected override void OnExit()
    {
        Managers.Game.ToggleDebugKeys(true);
        Exited();
    }
}
