namespace Pelmora.Backend;

public enum LoginDialogState
{
    Default,
    CreationPanel,
    ValidationPanel,
    CreationPopup,
    ErrorPanel,
    MessagePanel,
}

/// <summary>Everything that a grown-up does with the account.</summary>
public sealed class LoginDialog : DialogController
{
    public LoginDialogState Panel { get; private set; }

    /// <summary>Runs once, when the dialog closes.</summary>
    public Action? OnCloseAction { get; set; }

    public void ShowState(LoginDialogState state) => Panel = state;

    public void ShowMessagePanel(string titleKey, string bodyKey, bool showBlocker) => Panel = LoginDialogState.MessagePanel;

    protected override void OnTerminate() => OnCloseAction?.Invoke();
}
