using Pelmora.Engine.Texts;

namespace Pelmora.Frame.Dialogs;

/// <summary>A question with yes and no.</summary>
public sealed class ConfirmMessage_Ctrl : DialogController
{
    private Action<bool>? _callback;
    private SoundId _spokenQuestion;

    public required Text Title { get; set; }
    public required Text Message { get; set; }

    /// <summary>Shows what the question is about, where the dialog has room for it.</summary>
    public TextureImage? Picture { get; set; }

    /// <summary>Hidden, until the question is about the camera.</summary>
    public Node? Camera { get; set; }

    /// <summary>Says no. Of two fingers that answer together, the one here counts.</summary>
    public required Button No { get; set; }

    /// <param name="spokenQuestion">for a child, who cannot read the message</param>
    public void SetUp(string title, string message, Action<bool>? callback, SoundId spokenQuestion = default)
    {
        Title.Content = title.ToUpperInvariant();
        Message.Content = message;
        (_callback, _spokenQuestion) = (callback, spokenQuestion);
    }

    public void HandleOk()
    {
        if (!No.IsPressed)
            Answer(true);
    }

    public void HandleCancel() => Answer(false);

    public void Ask() => Managers.SoundManager.Ask(Node, _spokenQuestion);

    protected override void OnEnter()
    {
        Ask();
        Entered();
    }

    protected override void OnExit()
    {
        Managers.SoundManager.EndQuestion(Node);
        Exited();
    }

    private void Answer(bool isYes)
    {
        var callback = _callback;
        _callback = null;
        // The answer may lead to the next question, which needs this one gone.
        Managers.DialogManager.Remove(Name);
        callback?.Invoke(isYes);
    }
}
