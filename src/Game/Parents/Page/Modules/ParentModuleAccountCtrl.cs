/*
 * Keeps the account card in step with the sign-in state by polling: OnStart runs a loop that
 * redraws the card about once a second, so a finished login or a changed device list shows up by
 * itself. The buttons open the login dialog, end the session, open the web address behind the gate
 * or ask for deletion. Deletion is a letter sent through ParentModuleContactCtrl, and only an
 * accepted letter ends the session. Heights are counted down from the one measured at the start,
 * so OnStart has to measure before the loop first draws.
 */
using Pelmora.Engine.Platform;
using Pelmora.Engine.Texts;

namespace Pelmora.Parents.Page.Modules;

/// <summary>The grown-up's account: who is signed in, on which devices, and the ways in and out.</summary>
public sealed class ParentModuleAccountCtrl : ParentModuleModule
{
    /// <summary>
    /// Taken off the full height for each row without a device: five views and two devices leave
    /// three empty rows, so the card is 750 lower.
    /// </summary>
    private const float RowHeight = 250;

    /// <summary>The way in is as high as an account with this many devices.</summary>
    private const int RowsOfSignIn = 2;

    /// <summary>
    /// The container's height before ShowAccount first changes it. Later heights are worked out
    /// from this and not from the live size, which would shrink further at each pass.
    /// </summary>
    private float _fullHeight;

    /// <summary>Shown while nobody is signed in.</summary>
    public required Node SignInPanel { get; set; }

    /// <summary>Shown while somebody is.</summary>
    public required Node InfoPanel { get; set; }

    /// <summary>Shown while there is no cloud to have an account in.</summary>
    public required Text MissingPanel { get; set; }
    public required Text EmailField { get; set; }
    public required Node ManageButton { get; set; }
    public required Node DeleteButton { get; set; }
    public IReadOnlyList<DeviceView> DeviceViews { get; set; } = [];

    /// <summary>The frame around it all, as high as the shown devices need.</summary>
    public required Node Container { get; set; }
    public IReadOnlyList<Node> EducationDisabledObjects { get; set; } = [];

    private static AccountManager Accounts => Managers.AccountManager;
    private static DialogManager Dialogs => Managers.DialogManager;

    public void OnSignIn() => ShowLogin(LoginDialogState.Default);
    public void OnCreateAccount() => ShowLogin(LoginDialogState.CreationPanel);

    public void OnLogOut()
    {
        Accounts.BeginLogout();
        // The panels switch at once for a quick answer; the next pass of Refresh sets them again
        // from the real state.
        Dialogs.Remove(ParentPage_Ctrl.DialogName);
        (SignInPanel.IsSwitchedOn, InfoPanel.IsSwitchedOn) = (true, false);
    }

    public void OnManage() => GrownUpGate.OpenAddress(Accounts.WebUrl);

    public void OnDeleteAccount()
    {
        var texts = Managers.LocalizationManager;
        Dialogs.ShowAsync<LoginDialog>("LoginDialog", "Dialog", loaded: dialog =>
        {
            if (dialog == null)
                return;
            // The popup for creating an account serves as the question here, with its confirmation
            // led to OnConfirmDeleteAccount and its words replaced below.
            dialog.OnCreateConfirmOverride = OnConfirmDeleteAccount;
            dialog.ShowState(LoginDialogState.CreationPopup);
            dialog.SetCreateMessage(texts.GetText("account-delete-question"), texts.GetText("account-delete-body"));
        });
    }

    /// <summary>The makers delete it. The grown-up stays signed in until they have been asked for sure.</summary>
    public void OnConfirmDeleteAccount()
    {
        Dialogs.Remove("LoginDialog");
        // Whoever closes the page meanwhile has asked all the same.
        Accounts.Run(AskForDeletion(Accounts.UserEmail));
    }

    protected override void OnStart()
    {
        _fullHeight = Container.UseBox().Size.Y;
        Run(Refresh());
    }

    private static void ShowLogin(LoginDialogState state)
    {
        // Read at the press, so a window that opens or ends while the dialog loads does not change
        // what it shows.
        var isClosed = Accounts.InMaintenanceWindow;
        Dialogs.ShowAsync<LoginDialog>("LoginDialog", "Dialog", loaded: dialog =>
        {
            if (isClosed)
                dialog?.ShowMessagePanel("maintenance", "maintenance-message");
            else
                dialog?.ShowState(state);
        });
    }

    private static void Tell(string title, string message) =>
        GenericMessage_Ctrl.Show(Managers.LocalizationManager.GetText(title), Managers.LocalizationManager.GetText(message));

    private static IEnumerator<Step> AskForDeletion(string email)
    {
        var asking = ParentModuleContactCtrl.SendEmail(new Dictionary<string, object>
        {
            ["emailSubject"] = $"Delete request: {email}",
            ["emailAddress"] = email,
            ["emailBody"] = $"Delete request for User ID =  {Accounts.KCloudClient?.Accounts.LocalUser.Session?.UserId}",
        });
        yield return Step.After(asking);
        // Success is asked for along with the result, because reading Result of a failed task
        // throws. A failure, a cancelled call and a plain false all end in the message below, with
        // the session kept.
        if (asking is { IsCompletedSuccessfully: true, Result: true })
        {
            Tell("parents-delete", "account-delete-sent");
            Accounts.BeginLogout();
            yield break;
        }

        // A task wraps its failure, so the cause is the inner exception. There is none when the
        // call came back with false.
        Log.Warning($"The account stays: {asking.Exception?.InnerException?.Message ?? "the request was refused."}",
            isRoutine: true);
        Tell("parents-delete", "account-delete-failed");
    }

    private IEnumerator<Step> Refresh()
    {
        while (true)
        {
            var height = Container.UseBox().Size.Y;
            ShowAccount();
            // The page is stacked anew only when the height has changed, not at every pass.
            if (height != Container.UseBox().Size.Y)
                Restack();
            yield return Step.Seconds(1);
        }
    }

    private void ShowAccount()
    {
        // At most one of the three panels shows: being signed in wins, then a missing client, then
        // the way in.
        var (isSignedIn, isMissing) = (Accounts.IsCredentialAuthenticated, Accounts.KCloudClient == null);
        MissingPanel.Node.IsSwitchedOn = isMissing && !isSignedIn;
        SignInPanel.IsSwitchedOn = !isMissing && !isSignedIn;
        InfoPanel.IsSwitchedOn = isSignedIn;
        ManageButton.IsSwitchedOn = Accounts.WebUrl.Length > 0;
        DeleteButton.IsSwitchedOn = ParentModuleContactCtrl.HasForm;
        var hidden = isSignedIn ? ShowDevices() : DeviceViews.Count - RowsOfSignIn;
        var height = MissingPanel.Node.IsSwitchedOn
            ? TextBlocks.FitHeight(MissingPanel.Node, MissingPanel)
            : _fullHeight - RowHeight * hidden;
        foreach (var node in new[] { Container, Node })
            node.UseBox().Size = node.UseBox().Size with { Y = height };
        // Repeated at each pass, so a node that something else switches on goes off again at the
        // next one.
        if (!Accounts.IsEducationAccount)
            return;
        foreach (var node in EducationDisabledObjects)
            node.IsSwitchedOn = false;
    }

    /// <returns>how many rows have no device to show</returns>
    private int ShowDevices()
    {
        EmailField.Content = Accounts.UserEmail;
        // An education account, or one without device data, counts as having no devices: every row
        // is hidden and its height taken off.
        var devices = Accounts.IsEducationAccount ? [] : Accounts.DeviceData?.Devices ?? [];
        for (var i = 0; i < DeviceViews.Count; i++)
        {
            var (view, device) = (DeviceViews[i], devices.ElementAtOrDefault(i));
            view.Node.IsSwitchedOn = device != null;
            if (device == null)
                continue;
            view.DeviceId = device.ID;
            // The device in use cannot be removed from its own list.
            view.RemoveButton.IsSwitchedOn = device.ID != Device.Current.Id;
            view.FriendlyName.Content = device.FriendlyName;
        }

        // Devices beyond the views are not shown. Seven devices on five views give 0 and not -2,
        // which would make the card 500 too high.
        return Math.Max(0, DeviceViews.Count - devices.Count);
    }
}
