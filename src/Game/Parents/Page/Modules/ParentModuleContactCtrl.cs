/*
 * Runs the support form and holds the call that sends a letter, which the account module also uses
 * to ask for deletion. HandleSend checks both fields and starts Send, which adds facts about the
 * user and the device, waits for the answer and then shows either the success panel or the failure
 * text with the button back. HandleContactAgain leads from success to a fresh form. HasForm
 * decides in OnStart whether the form or the plain contact text is shown.
 */
using Pelmora.Engine.Platform;
using Pelmora.Engine.Texts;

namespace Pelmora.Parents.Page.Modules;

/// <summary>A letter to the makers. Where it could not be sent from here, it says so or names an address.</summary>
public sealed class ParentModuleContactCtrl : ParentModuleModule
{
    /// <summary>
    /// True from the start of Send until the call has ended, so another press meanwhile does not
    /// send a second letter.
    /// </summary>
    private bool _sending;

    public required Node InputPanel { get; set; }
    public required Node SuccessPanel { get; set; }
    public required Node SendButton { get; set; }
    public required TextField EmailInput { get; set; }
    public required TextField BodyInput { get; set; }
    public required Text EmailHintTextField { get; set; }
    public required Text BodyHintTextField { get; set; }

    /// <summary>Says how the sending goes.</summary>
    public required Text Status { get; set; }
    [NamesText] public string SendingText { get; set; } = "";
    [NamesText] public string RequiredText { get; set; } = "";
    [NamesText] public string FailedText { get; set; } = "";

    public IReadOnlyList<Node> ContactFields { get; set; } = [];

    /// <summary>Shown instead of the form.</summary>
    public IReadOnlyList<Node> SimpleContact { get; set; } = [];
    public required Text SimpleText { get; set; }

    /// <summary>With a place for the address.</summary>
    [NamesText] public string AmazonHeaderText { get; set; } = "";

    /// <summary>There is somebody to take a letter.</summary>
    public static bool HasForm => ManagerDirector.CurrentPlatform != Platform.Amazon && Managers.BackendManager.HasCloudFunctions;

    /// <summary>False or a failure when the letter has not gone out.</summary>
    public static Task<bool> SendEmail(IReadOnlyDictionary<string, object> letter) =>
        Managers.BackendManager.CallCloudFunction<bool>("sendSupportEmail", letter);

    /// <summary>
    /// Breaks go only between two texts: "Hi" and "Bye" with 2 breaks have an empty line between
    /// them, while an empty text gives just "Bye".
    /// </summary>
    public static string AddTextWithLineBreaks(string text, string addition, int breaks) =>
        (text.Length > 0 ? text + new string('\n', breaks) : "") + addition;

    public void HandleSend()
    {
        // The single & runs both checks even if the first fails, so one press marks both empty
        // fields.
        var isComplete = !IsMissing(EmailInput, EmailHintTextField) & !IsMissing(BodyInput, BodyHintTextField);
        if (!isComplete)
            Status.SetLocalizedText(RequiredText);
        else if (!_sending)
            Run(Send());
        ShowStatus(true);
    }

    public void HandleContactAgain()
    {
        (InputPanel.IsSwitchedOn, SendButton.IsSwitchedOn, SuccessPanel.IsSwitchedOn) = (true, true, false);
        // Only the words are emptied; the email address stays for the next letter.
        BodyInput.Content = "";
        ShowStatus(false);
    }

    protected override void OnStart()
    {
        // Cleared and saved as soon as the module starts, whether or not a letter is ever sent.
        Managers.SaveManager.DeviceSave.LastLoadUnsuccessful = false;
        Managers.SaveManager.SaveDeviceData();
        var address = ServiceSettings.Current.Links.SupportEmail;
        SimpleText.SetLocalizedText(address.Length > 0 ? AmazonHeaderText : "contact-not-set-up", false, address);
        foreach (var field in ContactFields)
            field.IsSwitchedOn = HasForm;
        foreach (var simple in SimpleContact)
            simple.IsSwitchedOn = !HasForm;
        SuccessPanel.IsSwitchedOn = false;
        ShowStatus(false);
    }

    private static bool IsMissing(TextField field, Text hint)
    {
        const string MarkEnd = "</color>";
        if (field.Content.Length > 0)
            return false;
        // The closing tag tells that the hint is marked already. "Email" becomes red with a star
        // at the first press, and further presses add no second star.
        if (!hint.Content.EndsWith(MarkEnd, StringComparison.Ordinal))
            hint.Content = $"<color=red>{hint.Content} *{MarkEnd}";
        return true;
    }

    private void ShowStatus(bool isShown)
    {
        Status.Node.IsSwitchedOn = isShown;
        // Showing or hiding the line changes the height of the card, so the page is stacked again.
        Restack();
    }

    private IEnumerator<Step> Send()
    {
        _sending = true;
        SendButton.IsSwitchedOn = false;
        Status.SetLocalizedText(SendingText);
        var email = EmailInput.Content.Trim();
        // The facts are added to a copy. The field keeps what the user wrote, ready for another
        // try after a failure.
        var body = BodyInput.Content;
        foreach (var line in new[]
        {
            $"Email: {email}",
            $"User Id: {Managers.BackendManager.User?.UserId}",
            $"Device: {Device.Current.Model}",
            $"Operating System: {Device.Current.OperatingSystem}",
            $"Application Version: {App.Current.Settings.Version}",
        })
        {
            body = AddTextWithLineBreaks(body, line, 1);
        }

        var sending = SendEmail(new Dictionary<string, object>
        {
            ["emailSubject"] = $"Support request: {email}",
            ["emailAddress"] = email,
            ["emailBody"] = body,
        });
        yield return Step.After(sending);

        // Reset before the result is looked at, so that a new letter can be sent after either
        // outcome.
        _sending = false;
        if (sending is { IsCompletedSuccessfully: true, Result: true })
        {
            (InputPanel.IsSwitchedOn, SuccessPanel.IsSwitchedOn) = (false, true);
            ShowStatus(false);
            yield break;
        }

        Log.Warning($"The letter was not sent: {sending.Exception?.InnerException?.Message ?? "it was refused."}",
            isRoutine: true);
        // The input panel was never hidden, so bringing back the button is enough to try again.
        SendButton.IsSwitchedOn = true;
        Status.SetLocalizedText(FailedText);
        ShowStatus(true);
    }
}
