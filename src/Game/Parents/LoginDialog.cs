/*
 * Leads a grown-up through signing in, registering and confirming the e-mailed code, by switching
 * panels of one dialog on and off. ShowState picks the panel, while ShowErrorPanel can lay an
 * error over it. Requests to the cloud go through Ask, which shows the waiting cover, turns
 * exceptions into error messages and tells the caller whether to go on. Signing in and registering
 * first claim the dialog with BeginRequest, which also hides the close button, so each way out
 * must bring that button back or show a panel that settles it. OnCloseAction carries what closing
 * means at the moment, such as a logout while the code is still missing.
 */
using System.Text.Json;
using Pelmora.CloudClient.Http;
using Pelmora.Engine.Texts;

namespace Pelmora.Parents;

/// <summary>
/// Default comes first and so is what Panel holds before ShowState has run. ShowState treats any
/// value without a case of its own like Default and shows the sign-in panel.
/// </summary>
public enum LoginDialogState
{
    Default,
    CreationPanel,
    ValidationPanel,
    CreationPopup,
    ErrorPanel,
    MessagePanel,
}

/// <summary>
/// Where a grown-up signs in, creates an account and types the e-mailed code. It chooses its first panel as it comes, so whoever
/// wants another one asks for it when the dialog has loaded.
/// </summary>
public sealed class LoginDialog : DialogController
{
    private const string NoAnswerKey = "subscribe-screen-data-needed";

    /// <summary>
    /// Keeps a second sign-in or registration from starting, and the creation panel from opening,
    /// while one runs.
    /// </summary>
    private bool _requestInProgress;
    /// <summary>
    /// The running wait that gives the close button back on the validation panel.
    /// </summary>
    private FrameTask? _closeDelay;

    public required Node CloseButton { get; set; }
    public required Node SignInPanel { get; set; }
    public required Node CreationPanel { get; set; }
    public required Node ValidationPanel { get; set; }
    public required Node CreatePopup { get; set; }
    public required Node ErrorPanel { get; set; }
    public required Node MessagePanel { get; set; }
    public required Node Blocker { get; set; }

    /// <summary>Covers everything while the cloud is asked.</summary>
    public required Node Waiting { get; set; }

    /// <summary>Says that the browser is open, and lets the grown-up give up.</summary>
    public required Node BrowserNote { get; set; }

    public required TextField LoginEmailField { get; set; }
    public required TextField LoginPasswordField { get; set; }
    public required TextField CreationEmailField { get; set; }
    public required TextField CreationPasswordField { get; set; }
    public required TextField CreationConfirmPasswordField { get; set; }
    public required TextField CodeVerificationField { get; set; }
    public required Text PasswordRules { get; set; }
    public required Text CodeNote { get; set; }
    public required Text ErrorTitle { get; set; }
    public required Text ErrorBody { get; set; }
    public required Text MessageTitle { get; set; }
    public required Text MessageBody { get; set; }
    public required Text CreateTitle { get; set; }
    public required Text CreateBody { get; set; }
    public required Node ForgotPasswordLink { get; set; }
    public IReadOnlyList<Node> PrivacyPolicyLinks { get; set; } = [];
    public IReadOnlyList<Node> AppleSignInButtons { get; set; } = [];
    public IReadOnlyList<Node> GoogleSignInButtons { get; set; } = [];

    /// <summary>Runs once, when the dialog is closed.</summary>
    public Action? OnCloseAction { get; set; }

    /// <summary>Runs once when the popup is confirmed, instead of opening the creation panel.</summary>
    public Action? OnCreateConfirmOverride { get; set; }

    /// <summary>What was asked for last. An error may lie over it.</summary>
    public LoginDialogState Panel { get; private set; }

    private static AccountManager Accounts => Managers.AccountManager;

    /// <summary>
    /// Apart from the wrong password, the name of the code is itself the key. GetName gives null
    /// for a number the enum doesn't define, and then the key is "Error".
    /// </summary>
    public static string GetErrorTitleLocalizationKey(ApiErrorCode code) =>
        code == ApiErrorCode.InvalidAuthentication ? "password-invalid" : Enum.GetName(code) ?? "Error";

    /// <summary>
    /// Null means that there is nothing to add, and ShowErrorPanel then hides the body.
    /// </summary>
    public static string? GetErrorBodyLocalizationKey(ApiErrorCode code) =>
        code == ApiErrorCode.UserNotFound ? "profile-not-found-details" : null;

    public void ShowState(LoginDialogState state)
    {
        // Without a cloud client only messages and errors can be shown. MessagePanel must stay
        // exempt, because ShowMessagePanel calls back into this method and would otherwise never
        // end.
        if (Accounts.KCloudClient == null && state is not (LoginDialogState.MessagePanel or LoginDialogState.ErrorPanel))
        {
            ShowMessagePanel("accounts-unavailable", "accounts-unavailable-message");
            return;
        }

        Panel = state;
        // A wait left over from the validation panel would switch the close button on two seconds
        // later, even over a panel that hides it.
        _closeDelay?.Stop();
        SwitchOff(SignInPanel, CreationPanel, ValidationPanel, CreatePopup, ErrorPanel, MessagePanel);
        switch (state)
        {
            case LoginDialogState.CreationPanel:
                CreationPanel.IsSwitchedOn = true;
                CreationEmailField.Focus();
                ShowPasswordRules();
                break;
            case LoginDialogState.ValidationPanel:
                ValidationPanel.IsSwitchedOn = true;
                CodeVerificationField.Focus();
                CodeNote.SetLocalizedText("code-sent", false, Accounts.UserEmail);
                // After a sign-in or registration the close button is still hidden here, and this
                // wait is what brings it back.
                _closeDelay = Run(EnableBackButtonSoon());
                break;
            case LoginDialogState.CreationPopup:
                (CreatePopup.IsSwitchedOn, CloseButton.IsSwitchedOn) = (true, false);
                break;
            case LoginDialogState.ErrorPanel:
                ErrorPanel.IsSwitchedOn = true;
                break;
            case LoginDialogState.MessagePanel:
                (MessagePanel.IsSwitchedOn, CloseButton.IsSwitchedOn) = (true, false);
                break;
            default:
                SignInPanel.IsSwitchedOn = true;
                LoginEmailField.Focus();
                ShowOutsideAccounts();
                break;
        }
    }

    public void ShowMessagePanel(string title, string body, bool withBlocker = false)
    {
        // The panel comes first, since ShowState clears the others away and hides the close
        // button; the texts are filled in afterwards.
        ShowState(LoginDialogState.MessagePanel);
        MessageTitle.SetLocalizedText(title, toUpper: true);
        MessageBody.SetLocalizedText(body);
        // Set on each call, so a blocker from an earlier message doesn't stay.
        Blocker.IsSwitchedOn = withBlocker;
    }

    /// <summary>
    /// Unlike ShowState this leaves Panel and, unless asked, the panels below as they are, so the
    /// grown-up returns to what was typed. With hideOtherPanels, hiding the error later closes the
    /// dialog, unless a message panel is still on.
    /// </summary>
    public void ShowErrorPanel(string titleMessage, string? bodyMessage = null, bool hideOtherPanels = false)
    {
        if (hideOtherPanels)
            SwitchOff(SignInPanel, CreationPanel, ValidationPanel, CreatePopup);
        ErrorPanel.IsSwitchedOn = true;
        ErrorTitle.SetLocalizedText(titleMessage);
        ErrorBody.SetLocalizedText(bodyMessage ?? "");
        // Only null hides the body. An empty string keeps it on, which ShowFailure needs when it
        // writes the text itself afterwards.
        ErrorBody.Node.IsSwitchedOn = bodyMessage != null;
    }

    /// <summary>Goes back to the panel under the error, or closes when there is none.</summary>
    public void HideErrorPanel()
    {
        ErrorPanel.IsSwitchedOn = false;
        if (!(SignInPanel.IsActive || CreationPanel.IsActive || ValidationPanel.IsActive || CreatePopup.IsActive
            || MessagePanel.IsActive))
            OnClose();
    }

    /// <summary>The texts are shown as they are.</summary>
    public void SetCreateMessage(string title, string body)
    {
        foreach (var (text, words) in new[] { (CreateTitle, title), (CreateBody, body) })
        {
            // The localising view goes before the plain words are written, so that it can't put a
            // text of its own in their place.
            text.Find<LocalizationTextView>()?.Destroy();
            text.Content = words;
        }
    }

    public void SetBackButtonEnabled() => CloseButton.IsSwitchedOn = true;

    public void ShowAccountCreationPanel()
    {
        if (OnCreateConfirmOverride is { } instead)
        {
            // Cleared before the call, so that it runs once and the action may set a new one for
            // another popup.
            OnCreateConfirmOverride = null;
            instead();
        }
        else if (!_requestInProgress)
        {
            ShowState(LoginDialogState.CreationPanel);
            // The popup has hidden it, and there is no other way out of this panel.
            SetBackButtonEnabled();
        }
    }

    /// <summary>
    /// The e-mail is trimmed but the password is taken as typed, since a blank may belong to it.
    /// </summary>
    public void OnSignIn() =>
        SignIn(() => Accounts.LoginWithUserCredentials(Read(LoginEmailField), LoginPasswordField.Content));

    public void OnGoogleSignIn() => SignIn(Accounts.LoginWithGoogle);

    public void OnCancelGoogleSignIn() => Accounts.CancelGoogleSignIn();

    /// <summary>There is no such sign-in on a desktop, and the dialog has no button for it.</summary>
    public void OnAppleSignIn()
    {
    }

    public async void OnCreateAccount()
    {
        // The order counts: if a request already runs, BeginRequest is false and the requirements
        // are not asked for. If Ask fails, it has already ended the request and shown the error.
        if (!BeginRequest() || !await Ask(Accounts.ReadRegistrationRequirements))
            return;

        var (email, password) = (Read(CreationEmailField), CreationPasswordField.Content);
        // Null means that nothing is wrong with the input; otherwise it is the key of the message
        // to show.
        if (Accounts.GetRegistrationError(email, password, CreationConfirmPasswordField.Content) is { } broken)
        {
            // The rules have just been read, so they are shown without asking again.
            ShowPasswordRules(mayAsk: false);
            // Ask went well and so left the request open; it must be ended here, or the close
            // button would stay hidden and no new try could begin.
            EndRequest();
            ShowErrorPanel(broken);
        }
        else if (await Ask(() => Accounts.RegisterNewUser(email, password)))
        {
            AskForCode();
        }
    }

    public async void ValidateCode()
    {
        if (await Ask(() => Accounts.ValidateCodeAsync(Read(CodeVerificationField))))
        {
            Welcome(withBlocker: false);
            // Drops the logout that AskForCode or a failed try had set, as closing must no longer
            // give up an account that is now confirmed.
            OnCloseAction = null;
        }
        else
        {
            // Whoever closes the dialog now gives the account up.
            OnCloseAction = Accounts.BeginLogout;
        }
    }

    public async void OnResendCode()
    {
        if (await Ask(() => Accounts.SendVerificationEmail(Accounts.UserEmail)))
            CodeNote.SetLocalizedText("code-sent-again", false, Accounts.UserEmail);
    }

    public void OnForgotPassword() => GrownUpGate.OpenAddress(Accounts.WebUrlForgotPassword);

    public void OnPrivacyPolicy() => GrownUpGate.OpenAddress(ServiceSettings.Current.Links.PrivacyPolicy);

    public void OnClose()
    {
        var action = OnCloseAction;
        // Taken out before it is invoked, so that an action which itself leads back here doesn't
        // run twice.
        OnCloseAction = null;
        action?.Invoke();
        Managers.DialogManager.Remove("LoginDialog");
    }

    protected override void OnInitialize()
    {
        // A link without an address would lead nowhere, so it is hidden.
        ForgotPasswordLink.IsSwitchedOn = Accounts.WebUrlForgotPassword.Length > 0;
        foreach (var link in PrivacyPolicyLinks)
            link.IsSwitchedOn = ServiceSettings.Current.Links.PrivacyPolicy.Length > 0;
        // Someone who signed in earlier but never typed the code goes on at that step instead of
        // signing in again.
        var awaitsCode = Accounts is { IsCredentialAuthenticated: true, IsUserVerified: false };
        ShowState(awaitsCode ? LoginDialogState.ValidationPanel : LoginDialogState.Default);
    }

    /// <summary>
    /// A sign-in that still waits for the browser must not outlive the dialog.
    /// </summary>
    protected override void OnTerminate() => Accounts.CancelGoogleSignIn();

    protected override void Update() => BrowserNote.IsSwitchedOn = Accounts.WaitsForBrowser;

    /// <summary>What is pasted often brings a blank along.</summary>
    private static string Read(TextField field) => field.Content.Trim();

    private static void SwitchOff(params Node[] nodes) => Array.ForEach(nodes, node => node.IsSwitchedOn = false);

    private IEnumerator<Step> EnableBackButtonSoon()
    {
        yield return Step.Seconds(2);
        SetBackButtonEnabled();
    }

    private void ShowOutsideAccounts()
    {
        // Only the exact value "Off" closes these ways in; a missing or different value leaves
        // them open. Google's button also needs its settings to be filled in.
        var isOff = Managers.BackendManager.GetRemoteConfigValueString("SSO") == "Off";
        foreach (var button in GoogleSignInButtons)
            button.IsSwitchedOn = !isOff && ServiceSettings.Current.GoogleSignIn.IsSetUp;
        if (isOff)
            SwitchOff([.. AppleSignInButtons]);
    }

    private async void ShowPasswordRules(bool mayAsk = true)
    {
        if (mayAsk)
            await Accounts.ReadRegistrationRequirements();
        // The dialog may have gone during the wait. Without requirements the text stays as it was.
        if (this.Exists() && Accounts.RegistrationRequirements is { } rules)
        {
            PasswordRules.SetLocalizedText("password-rules", false, rules.MinimumPasswordLength, rules.MinimumPasswordLetterCount,
                rules.MinimumPasswordNumberCount, rules.MinimumSpecialCharacterCount, RegistrationRules.SPECIAL_CHARACTERS);
        }
    }

    private async void SignIn(Func<Task> login)
    {
        // A failure needs nothing more here, because Ask has then freed the dialog and shown the
        // error.
        if (!BeginRequest() || !await Ask(login))
            return;
        _requestInProgress = false;
        if (Accounts.IsUserVerified)
            Welcome(withBlocker: true);
        else
            AskForCode();
    }

    private void AskForCode()
    {
        // Set before the panel is shown, so that closing it without a code logs the half-made
        // sign-in out.
        OnCloseAction = Accounts.BeginLogout;
        ShowState(LoginDialogState.ValidationPanel);
    }

    private void Welcome(bool withBlocker)
    {
        _requestInProgress = false;
        ShowMessagePanel("account-all-set", "account-have-access", withBlocker);
        Managers.DialogManager.Remove("ParentPageDialog");
    }

    /// <summary>False while another request runs.</summary>
    private bool BeginRequest()
    {
        if (_requestInProgress)
            return false;
        // While the request runs the grown-up can't close the dialog by this button; EndRequest or
        // the next panel gives it back.
        CloseButton.IsSwitchedOn = false;
        return _requestInProgress = true;
    }

    private void EndRequest()
    {
        _requestInProgress = false;
        SetBackButtonEnabled();
    }

    /// <summary>
    /// Waits for the work, and shows what went wrong with it. True if all went well and the dialog is still there.
    /// </summary>
    private async Task<bool> Ask(Func<Task> work)
    {
        Waiting.IsSwitchedOn = true;
        Exception? failure = null;
        try
        {
            await work();
        }
        catch (Exception exception)
        {
            // Whatever it was, the grown-up must not be left without a way out.
            failure = exception;
            // These two kinds are expected and only shown; anything else is logged as well.
            if (failure is not (ApiErrorException or GoogleSignInException))
                Log.Error("Login Dialog exception: " + failure.Message);
        }

        // The dialog may have been destroyed during the wait, so none of its nodes may be touched
        // before this check. False also keeps the caller from going on.
        if (!this.Exists())
            return false;
        Waiting.IsSwitchedOn = false;
        if (failure == null)
            return true;
        // The close button comes back first, so that the back key answers the message over it.
        EndRequest();
        ShowFailure(failure);
        return false;
    }

    private void ShowFailure(Exception failure)
    {
        switch (failure)
        {
            // Matches only when the cloud sent a response to read the code from. The next case
            // takes every other ApiErrorException, so it must stay below this one.
            case ApiErrorException { ApiErrorResponse.StatusCode: var code }:
                ShowErrorPanel(GetErrorTitleLocalizationKey(code), GetErrorBodyLocalizationKey(code));
                break;
            case ApiErrorException:
                ShowErrorPanel(NoAnswerKey);
                break;
            case JsonException:
                ShowErrorPanel("Error", NoAnswerKey);
                break;
            default:
                // The empty body switches the text on, and the line with the details then fills
                // it. A Google failure puts its status in front of the message.
                ShowErrorPanel("Error", "");
                var status = failure is GoogleSignInException google ? $"{google.Status}: " : "";
                ErrorBody.SetLocalizedText("error-details", false, status + failure.Message);
                break;
        }
    }
}
