using Pelmora.Engine.Texts;

namespace Pelmora.Frame.Dialogs;

/// <summary>A question with yes and no.</summary>
public sealed class ConfirmMessage_Ctrl : DialogController
{
    private Action<bool>? _callback;

    public required Text Title { get; set; }
    public required Text Message { get; set; }

    public void SetUp(string title, string message, Action<bool>? callback)
    {
        Title.Content = title.ToUpperInvariant();
        Message.Content = message;
        _callback = callback;
    }

    public void HandleOk() => Answer(true);
    public void HandleCancel() => Answer(false);

    private void Answer(bool isYes)
    {
        var callback = _callback;
        _callback = null;
        // The answer may lead to the next question, which needs this one gone.
        Managers.DialogManager.Remove(Name);
        callback?.Invoke(isYes);
    }
}
