using Pelmora.CloudClient.Http;
using Pelmora.Engine.Files;
using Pelmora.Engine.Running;
using Pelmora.Parents;

namespace Pelmora.Tests.Parents;

/// <summary>The sign-in dialog, played from the title of the whole game.</summary>
public sealed class SignInTests
{
    private const string Email = "mum@example.org";
    private const string Password = "tiger-lily7!";

    private StandInCloud _cloud = null!;
    private HeadlessGame _game = null!;

    private static AccountManager Accounts => Managers.AccountManager;
    /// <summary>
    /// Looked up anew on each use, so it is null before the dialog opens and after it closes.
    /// </summary>
    private static LoginDialog? Dialog => Managers.DialogManager.GetActiveDialog<LoginDialog>("LoginDialog");

    /// <summary>The panel, with the key of its message or of the error over it.</summary>
    private static string Shown => Dialog switch
    {
        null => "",
        { ErrorPanel.IsActive: true } => $"{Dialog.Panel} {KeyOf(Dialog.ErrorTitle)}",
        { MessagePanel.IsActive: true } => KeyOf(Dialog.MessageTitle),
        _ => $"{Dialog.Panel}",
    };

    /// <summary>
    /// Joins the active buttons in the fixed order of the array, for example "GrownUpsBeside
    /// SignIn". The three nodes must exist even when inactive, or the lookup fails.
    /// </summary>
    private static string TitleButtons =>
        string.Join(' ', new[] { "GrownUps", "GrownUpsBeside", "SignIn" }.Where(name => HeadlessGame.Find(name)!.IsActive));

    [SetUp]
    public void Open()
    {
        _cloud = new();
        _game = new();
    }

    [TearDown]
    public void Close()
    {
        _cloud.Dispose();
        _game.Dispose();
    }

    [Test]
    public void WithoutSettingsNobodyIsAskedToSignIn()
    {
        ReachTitle(isConnected: false);
        Assert.That(TitleButtons, Is.EqualTo("GrownUpsBeside"));
        Managers.DialogManager.ShowAsync("LoginDialog", "Dialog");
        _game.Advance(1);
        Assert.That((Shown, Accounts.KCloudClient), Is.EqualTo(("accounts-unavailable", (object?)null)));
        _game.Tap("Done");
        Assert.That(Shown, Is.Empty);
    }

    [Test]
    public void AnAccountIsCreatedWithTheKeyboardAndAnEmailedCode()
    {
        // The refusal covers only the start of the game. It is lifted before the dialog opens, and
        // the check on PasswordRules shows that the rules still appear.
        _cloud.Interfere = call => call.Path.EndsWith("requirements") ? new(503) : null;
        ReachTitle();
        _game.ExpectWarning("registration rules");
        _cloud.Interfere = null;
        OpenDialog();
        _game.Tap("ToCreation");
        _game.Type(Email);
        _game.Press("Tab");
        // The confirmation lacks the last character: "tiger-lily7" against "tiger-lily7!". It
        // stays in its field after the message, so typing only "!" further down completes it.
        Enter(Password, Password[..^1]);
        Assert.That(Shown, Is.EqualTo("CreationPanel password-not-matched"));
        Assert.That(Dialog!.PasswordRules.Content, Does.StartWith("At least 8"));

        Understand();
        Dialog.CreationConfirmPasswordField.Focus();
        Enter("!");
        // Straight after creation the code panel offers no close button.
        Assert.That((Shown, Dialog.CloseButton.IsActive), Is.EqualTo(("ValidationPanel", false)));
        Enter("1");
        Assert.That(Shown, Is.EqualTo("ValidationPanel TokenInvalid"));

        Understand();
        _game.Tap("Resend");
        _game.Step();
        Assert.That(_cloud.Calls.Last(call => call.Path.EndsWith("request/verifyEmail")).Body, Does.Contain(Email));
        // Assigning the content replaces the wrong "1" typed before. The leading space shows that
        // a code pasted with blanks is still accepted.
        Dialog.CodeVerificationField.Content = " " + StandInCloud.EmailedCode;
        _game.Tap("DoValidate");
        _game.Step();
        Assert.That(Shown, Is.EqualTo("account-all-set"));
        _game.Tap("Done");
        _game.Step();

        Assert.That((Accounts.IsUserVerified, TitleButtons), Is.EqualTo((true, "GrownUps")));
        Assert.That(_cloud.Find(Email).Store["DeviceData"], Does.Contain("Playroom"));
        Assert.That(string.Concat(_game.Logged), Does.Not.Contain(Password).And.Not.Contain("-token-"));
    }

    private static IEnumerable<TestCaseData> SignIns() =>
    [
        new(Email + " ", Password, null, "account-all-set"),
        new(Email, "wrong", null, "Default password-invalid"),
        new("dad@example.org", Password, null, "Default UserNotFound"),
        new(Email, Password, new WebAnswer(502, "<html>"), "Default subscribe-screen-data-needed"),
        new(Email, Password, StandInCloud.Refusal(400, (ApiErrorCode)31), "Default Error"),
        new(Email, Password, new WebAnswer(200, "<html>"), "Default Error"),
    ];

    [TestCaseSource(nameof(SignIns))]
    public void SigningInEndsWithAWelcomeOrAReason(string email, string password, WebAnswer? answer, string shown)
    {
        _cloud.Add(Email, Password);
        // Only the login request is replaced, so the requests made while the title loads still get
        // normal answers.
        _cloud.Interfere = call => call.Path.EndsWith("login") ? answer : null;
        ReachTitle();
        OpenDialog();
        Enter(email, password);

        var isWelcome = shown == "account-all-set";
        Assert.That((Shown, Accounts.IsCredentialAuthenticated, Dialog!.CloseButton.IsActive),
            Is.EqualTo((shown, isWelcome, !isWelcome)));
        // Of these cases only the 200 with an unreadable body is expected to log an exception. A
        // null answer compares as false and skips this.
        if (answer?.Status == 200)
            _game.ExpectError("Login Dialog exception: ");

        _game.Press("Escape");
        _game.Step();
        Assert.That(Shown, Is.EqualTo(isWelcome ? "" : "Default"), "the back key takes away the message only");
    }

    [TestCase(false, TestName = "The title asks an unconfirmed account for its code, and closing gives it up")]
    [TestCase(true, TestName = "Signing out needs no cloud")]
    public void GivingUp(bool isOffline)
    {
        _cloud.Add(Email, Password, isVerified: false);
        _cloud.Connect();
        _game.Start();
        _game.Until(() => Accounts.IsUserAuthenticated);
        _ = Accounts.LoginWithUserCredentials(Email, Password);
        WaitForTitle();
        Assert.That((Shown, TitleButtons), Is.EqualTo(("ValidationPanel", "GrownUps")));

        // From here on the offline case gets 503 for any request. The local sign-out must succeed
        // regardless; the two cases differ only in whether a user is authenticated afterwards.
        _cloud.Interfere = _ => isOffline ? new(503) : null;
        _game.Tap(Dialog!.CloseButton);
        WaitForTitle();

        Assert.That((Shown, TitleButtons, Accounts.IsUserAuthenticated), Is.EqualTo(("", "GrownUpsBeside SignIn", !isOffline)));
        Assert.That(CredentialStore.Current.Find("TOKEN") + CredentialStore.Current.Find("LOCAL_USER"), Does.Not.Contain(Email));
        if (isOffline)
            _game.ExpectWarning("Could not");
    }

    [Test]
    public void SigningOutTakesTheDeviceOffTheSchoolsList()
    {
        // The stored userType is what makes this an education account after signing in. Signing
        // out must keep that field and leave an empty device list beside it.
        _cloud.Add(Email, Password).Store["DeviceData"] = """{"userType":"educator"}""";
        ReachTitle();
        OpenDialog();
        Enter(Email, Password);
        _game.Tap("Done");
        Assert.That(Accounts.IsEducationAccount);

        // SignIn is not among the active title buttons while an account is signed in, so the click
        // handler is called directly.
        Managers.LocationManager.GetCurrentLocation<Startup.TitleSplashLocation>()!.OnLoginButtonClicked();
        _game.AnswerGate(true);
        WaitForTitle();

        Assert.That((Accounts.IsEducationAccount, Accounts.UserEmail, Accounts.IsUserAuthenticated),
            Is.EqualTo((false, "", true)));
        Assert.That(_cloud.Find(Email).Store["DeviceData"], Is.EqualTo("""{"userType":"educator","devices":[]}"""));
    }

    [Test]
    public void ACloudThatAnswersLateDoesNotTakeTheChildOutOfItsGame()
    {
        _cloud.Add(Email, Password);
        ReachTitle();
        _ = Accounts.LoginWithUserCredentials(Email, Password);
        _game.Until(() => Accounts.IsCredentialAuthenticated);
        var answer = new TaskCompletionSource();
        // Holds back the answer to the "/set" request until the task source is completed, which
        // keeps the sign-out unfinished while the game moves on.
        _cloud.Interfere = call => call.Path.EndsWith("/set") ? new(200, "{}") { After = answer.Task } : null;
        // Must be off while the answer is held back, so that the loop can carry on to ShapesGame.
        // It is switched on again once the answer is released.
        MainLoop.Current.WaitsForAnswers = false;
        Accounts.BeginLogout();
        Managers.LocationManager.GoTo("ShapesGame");
        _game.Until(() => Launch.IsShowing("ShapesGame") && Launch.IsIdle);

        answer.SetResult();
        MainLoop.Current.WaitsForAnswers = true;
        _game.Until(() => !Accounts.IsCredentialAuthenticated);
        // Gives a late jump to the title time to show itself before the location is checked.
        _game.Advance(1);
        Assert.That(Managers.LocationManager is { IsReady: true, CurrentLocationName: "ShapesGame" });
    }

    [Test]
    public void TheBrowserSignsInAndCanBeGivenUp()
    {
        ReachTitle();
        OpenDialog();
        _game.Tap("Google");
        _game.Advance(1);
        _game.Tap("GiveUp");
        _game.Step(2);
        Assert.That(Dialog!.ErrorBody.Content, Does.StartWith("Canceled: "));

        Understand();
        _game.Tap("Google");
        _game.Step();
        // The device records an opened page as "open " plus its address, so the prefix is cut off
        // to get the address.
        var address = new Uri(_game.Device.Requests[^1]["open ".Length..]);
        var door = System.Web.HttpUtility.ParseQueryString(address.Query)["redirect_uri"];
        using var browser = new HttpClient();
        // Comes before the real visit, while the dialog still waits: a request with a foreign
        // state must be refused without ending the sign-in. Task.Run keeps the continuations off
        // this thread, which blocks on the result.
        var stranger = Task.Run(() => browser.GetAsync(door + "?code=stolen&state=guessed")).Result;
        var page = Task.Run(() => browser.GetStringAsync(address)).Result;
        MainLoop.Current.WaitUntil(() => !Dialog.Waiting.IsActive);

        Assert.That((stranger.IsSuccessStatusCode, Shown, Accounts.UserEmail),
            Is.EqualTo((false, "account-all-set", StandInCloud.BrowsersEmail)));
        Assert.That(page, Does.Contain("go back to Pelmora"));
    }

    [Test]
    public void TheRemoteConfigurationCanHideTheBrowsersButton()
    {
        // Has to be set before the title is reached, since the configuration is in place by the
        // time the dialog opens.
        _cloud.TestCases = """[{"name":"plain","context":{"ConfigId":"SSO","Content":"Off"}}]""";
        ReachTitle();
        OpenDialog();
        Assert.That((Shown, HeadlessGame.Find("Google")!.IsActive), Is.EqualTo(("Default", false)));
    }

    [Test]
    public void TheUserIdForSupportMayWaitForAFailedLoad()
    {
        using var backend = new StandInBackend();
        backend.Connect();
        ReachTitle(isConnected: false);
        // Select is lazy: the body runs only when the assertion below reads the sequence, once for
        // false and once for true. The backend must therefore live until the end of the method.
        var shown = new[] { false, true }.Select(hasFailed =>
        {
            Managers.SaveManager.DeviceSave.LastLoadUnsuccessful = hasFailed;
            var field = _game.Spawn("UserIdText", HeadlessGame.Find("Dialog")).Find<UserIdField>()!;
            field.OnlyShowOnFailedLoad = true;
            _game.Step();
            return field.Node.IsActive ? field.TextField.Content : "hidden";
        });
        Assert.That(shown, Is.EqualTo(new[] { "hidden", "user1" }));
    }

    [Test]
    public void TheDialogAndItsLinksOpenOnlyBehindTheGate()
    {
        ReachTitle();
        _game.Tap("SignIn");
        _game.AnswerGate(false);
        Assert.That(Shown, Is.Empty);
        OpenDialog();
        // The link is tapped twice, first with the gate failed and then passed, so exactly one
        // opened address proves that the failed try opened nothing.
        foreach (var hasPassed in new[] { false, true })
        {
            _game.Tap("Forgot");
            _game.AnswerGate(hasPassed);
        }

        Assert.That(_game.Device.Requests, Is.EqualTo(new[] { "open https://account.example.org/forgotPassword" }));
    }

    [Test]
    public void TheBackKeyDoesNotCloseTheDialogWhileTheCloudIsAsked()
    {
        ReachTitle();
        OpenDialog();
        // Switched on by hand to imitate a pending request without having to hold one open.
        Dialog!.Waiting.IsSwitchedOn = true;
        // The first press only ends the typing.
        _game.Press("Escape");
        _game.Press("Escape");
        _game.Step();
        Assert.That(Shown, Is.EqualTo("Default"));
    }

    [Test]
    public void ThePopupServesAnotherQuestionOnce()
    {
        ReachTitle();
        OpenDialog();
        var confirmed = 0;
        Dialog!.OnCreateConfirmOverride = () => confirmed++;
        Dialog.ShowState(LoginDialogState.CreationPopup);
        Dialog.SetCreateMessage("Really?", "For good.");
        _game.Tap("Popup/Yes");
        Assert.That((confirmed, Shown, Dialog.CreateTitle.Content), Is.EqualTo((1, "CreationPopup", "Really?")));
        // The override was used up by the first Yes, so this one takes the normal path to
        // CreationPanel and the count stays at 1.
        _game.Tap("Popup/Yes");
        Assert.That((confirmed, Shown), Is.EqualTo((1, "CreationPanel")));
    }

    [Test]
    public void DuringRepairsThereIsOnlyAMessage()
    {
        // The period starts at the cloud's own present time and must be set before the start,
        // because the message appears without a tap.
        _cloud.Maintenance = (_cloud.Now, _cloud.Now.AddHours(1));
        ReachTitle();
        Assert.That(Shown, Is.EqualTo("maintenance"));
        _game.Tap("Done");
        _game.Tap("SignIn");
        Assert.That(Shown, Is.EqualTo("maintenance"));
    }

    [Test]
    public void TheBackendsFormHandsOverWhatWasTypedAndLogsNoPassword()
    {
        // The form needs no started game or title, only the dialogs loaded under this node.
        _game.AddDialogs("Dialog");
        var submitted = new List<string>();
        Managers.DialogManager.ShowAsync<AcountInfo_Ctrl>(
            "AccountInfoDialog", "Dialog",
            form => form.SetData("Who?", "Go", "Name", (user, password) => submitted.AddRange(user, password)));
        Enter(Email, Password);
        Assert.That(submitted, Is.EqualTo(new[] { Email, Password }));
        Assert.That(string.Concat(_game.Logged), Does.Contain("Submit: " + Email).And.Not.Contain(Password));
    }

    /// <summary>
    /// Collects the names without a text, so a failure lists exactly the missing ones.
    /// </summary>
    [Test]
    public void EveryRefusalHasAText() =>
        Assert.That(Enum.GetNames<ApiErrorCode>().Where(name => !NamesTextAttribute.Exists(name)), Is.Empty);

    /// <summary>
    /// Compares by localization key, which keeps the tests independent of wording and language.
    /// </summary>
    private static string KeyOf(Engine.Texts.Text text) => text.Find<LocalizationTextView>()!.LocalizationId;

    /// <summary>
    /// The cloud is connected before the game starts; passing false leaves the game without a cloud
    /// client.
    /// </summary>
    private void ReachTitle(bool isConnected = true)
    {
        if (isConnected)
            _cloud.Connect();
        _game.Start();
        WaitForTitle();
    }

    /// <summary>
    /// The first steps let a change just asked for begin. Without them the condition could be met
    /// at once by the title that is about to be left.
    /// </summary>
    private void WaitForTitle()
    {
        _game.Step(2);
        _game.Until(() => Managers.LocationManager.IsReady && HeadlessGame.Find("Play") is { IsActive: true });
        _game.Advance(1);
    }

    /// <summary>
    /// Needs the title with an active SignIn button, so an account must not be signed in.
    /// </summary>
    private void OpenDialog()
    {
        _game.Tap("SignIn");
        _game.AnswerGate(true);
    }

    /// <summary>Reads a message, puts it away, and sees what lies under it.</summary>
    private void Understand()
    {
        _game.Advance(1);
        _game.Tap("Understood");
        _game.Advance(1);
    }

    /// <summary>
    /// Types into whichever field has the focus. Return moves on to the next field or, in the last
    /// one, submits: Enter(Email, Password) fills both fields and sends them.
    /// </summary>
    private void Enter(params string[] lines)
    {
        foreach (var line in lines)
        {
            _game.Type(line);
            _game.Press("Return");
        }

        _game.Step();
    }
}
