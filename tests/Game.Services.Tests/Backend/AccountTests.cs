using Pelmora.CloudClient.Accounts;
using Pelmora.CloudClient.Http;
using Pelmora.Engine.Files;
using Pelmora.Engine.Running;

namespace Pelmora.Tests.Backend;

public sealed class AccountTests
{
    private const string Email = "mum@example.org";
    private const string Password = "tiger-lily7!";
    /// <summary>
    /// Must match what the game writes for its own device: the id is the one NewGame sets, and the
    /// list tests compare the stored text character by character.
    /// </summary>
    private const string Here = """{"id":"here","friendlyName":"Playroom"}""";

    private StandInCloud _cloud = null!;
    private StandInCloud.Account _mum = null!;
    private HeadlessGame _game = null!;
    private string _folder = null!;
    /// <summary>
    /// Hours by which the computer's clock is ahead of the cloud's, negative when it is slow.
    /// NewGame reads it, so a change takes effect at the next Restart.
    /// </summary>
    private int _hoursFast;

    /// <summary>
    /// Looked up at each use, because Restart replaces the game and its manager.
    /// </summary>
    private static AccountManager Accounts => Managers.AccountManager;

    /// <summary>Who is signed in, by the session, by the preferences, and by what the next start would find.</summary>
    private static string State =>
        $"{Who(Accounts.KCloudClient!.Accounts.UserAuthenticatedResponse)}, {Preferences.Current.Get("CREDENTIALED")} '{Accounts.UserEmail}', "
        + Who(new ApiServiceSerializer().Deserialize<UserAuthenticatedResponse>(CredentialStore.Current.Find("TOKEN") ?? "null"));

    /// <summary>
    /// The parts stand in State's order: the session in play, the flag and address in the
    /// preferences, and the session read back from the credential store.
    /// </summary>
    private const string AsMum = $"{Email}, TRUE '{Email}', {Email}";
    private const string AsDevice = "device, FALSE '', device";

    [SetUp]
    public void Open()
    {
        _cloud = new();
        _mum = _cloud.Add(Email, Password);
        _folder = Directory.CreateTempSubdirectory("pelmora-account-").FullName;
        _hoursFast = 0;
        // Comes last, since NewGame reads the cloud, the folder and the clock offset.
        Start();
    }

    [TearDown]
    public void Close()
    {
        _cloud.Dispose();
        try
        {
            _game.Dispose();
        }
        finally
        {
            // Runs even when closing the game throws, so no folder is left behind.
            Directory.Delete(_folder, true);
        }
    }

    /// <summary>
    /// In the slow-clock row the computer shows 2 - 3 = -1 hours since the sign-in, yet one renewal
    /// is expected, so comparing the computer's time with the expiry is not enough. After 30 * 24 =
    /// 720 hours no renewal is even tried and the device signs in instead.
    /// </summary>
    [TestCase(0, AsMum, 0, TestName = "At once")]
    [TestCase(2, AsMum, 1, TestName = "When the access token has run out")]
    [TestCase(2, AsMum, 1, -3, TestName = "When it has run out, and the computer's clock is slow")]
    [TestCase(30 * 24, AsDevice, 0, TestName = "When the refresh token has run out too")]
    public void TheNextStartFindsTheAccount(int hoursLater, string state, int renewals, int hoursFast = 0)
    {
        Assert.That(State, Is.EqualTo(AsDevice));
        SignIn();
        // Set after the sign-in, so that the session is obtained with a right clock and the next
        // start alone sees the wrong one.
        _hoursFast = hoursFast;
        Restart(hoursLater);
        Assert.That((State, _cloud.Calls.Count(call => call.Path.EndsWith("refresh"))), Is.EqualTo((state, renewals)));
    }

    [Test]
    public void ARenewalInPlayIsStoredAndNoSecretLiesOpen()
    {
        SignIn();
        Restart();
        // Forced, because the access token is still fresh and would not need renewing yet.
        Finish(Accounts.KCloudClient!.EnsureAccessTokenRefresh(forceRefresh: true));
        var token = Accounts.KCloudClient.Accounts.LocalUser.Session!.RefreshToken!;
        Assert.That(CredentialStore.Current.Find("TOKEN"), Does.Contain(token));

        // Taken before Restart, which replaces the game and its log.
        var log = string.Concat(_game.Logged);
        Restart();
        var files = Directory.GetFiles(_folder, "*", SearchOption.AllDirectories).Select(File.ReadAllText);
        // Finding the address shows that the search covers real account data; without it, the two
        // negative checks would also pass on empty text.
        Assert.That(log + string.Concat(files), Does.Contain(Email).And.Not.Contain("-token-").And.Not.Contain(Password));
    }

    [Test]
    public void SecretsMoveOutOfThePreferencesAndTheTokenWinsOverTheUser()
    {
        SignIn();
        // Sets up a token that lies in the preferences and is missing from the credential store,
        // beside a LOCAL_USER with a stale session. The start has to move the first and prefer it
        // to the second.
        Preferences.Current.Set("TOKEN", CredentialStore.Current.Find("TOKEN")!);
        CredentialStore.Current.Delete("TOKEN");
        CredentialStore.Current.Set("LOCAL_USER", """{"session":{"accessToken":"stale"}}""");
        Restart();
        Assert.That((State, Preferences.Current.Has("TOKEN")), Is.EqualTo((AsMum, false)));
    }

    /// <summary>
    /// Rows of path ending, answer and expected state. A bare 401 to the renewal or an invalid
    /// token ends the stored session; a refused application key, maintenance, server errors and
    /// unreadable bodies leave it alone.
    /// </summary>
    private static IEnumerable<TestCaseData> Troubles()
    {
        static TestCaseData Row(string name, string path, WebAnswer answer, string state) =>
            new TestCaseData(path, answer, state).SetName(name);
        return
        [
            Row("A refused renewal", "refresh", new(401), AsDevice),
            Row("A refused token", "get", StandInCloud.Refusal(401, ApiErrorCode.TokenInvalid), AsDevice),
            Row("A refused key", "refresh", StandInCloud.Refusal(401, ApiErrorCode.ApplicationApiKeyInvalid), AsMum),
            Row("Repairs", "refresh", StandInCloud.Refusal(400, ApiErrorCode.Maintenance), AsMum),
            Row("A gateway's page", "refresh", new(502, "<html>"), AsMum),
            Row("A hotel's page", "refresh", new(200, "<html>"), AsMum),
            Row("A cut list", "get", new(200, """{"data":{}}""") { CutAfterBytes = 4 }, AsMum),
            Row("No list at all", "get", new(200), AsMum),
            Row("No status", "status", new(500), AsMum),
        ];
    }

    [TestCaseSource(nameof(Troubles))]
    public void OnlyARefusalOfTheSessionGivesTheStoredAccountUp(string path, WebAnswer answer, string state)
    {
        SignIn();
        _cloud.Interfere = call => call.Path.EndsWith(path) ? answer : null;
        // Two hours are enough for the access token to run out, so the start has to call
        // "refresh"; at once, those rows would meet no trouble.
        Restart(hoursLater: 2);
        Assert.That(State, Is.EqualTo(state));
        // The condition groups as (kept or development) ? 1 : 0, so giving the account up brings a
        // complaint in development settings alone.
        Assert.That(_game.TakeComplaints(), Has.Count.EqualTo(state == AsMum || App.Current.Settings.IsDevelopment ? 1 : 0));
    }

    [Test]
    public void SecretsAreNotSentInTheClear()
    {
        _game.Dispose();
        _game = NewGame();
        // Has to be set before the manager is added, because adding it starts it and makes the
        // client.
        ServiceSettings.Current.DevelopmentCloud.Host = "http://cloud.invalid";
        _game.Add<AccountManager>();
        _game.ExpectWarning("is no https address");
        Assert.That(Accounts.KCloudClient, Is.Null);
    }

    [Test]
    public void ASilentCloudCostsTheStartOneTimeOut()
    {
        SignIn();
        _cloud.Interfere = _ => WebAnswer.Never;
        _game.Dispose();
        _game = NewGame();
        MainLoop.Current.WaitsForAnswers = false;
        // Added and run by hand, so that the test can look at the manager halfway through its
        // start.
        var accounts = new Engine.Scenes.Node("Accounts").Add<AccountManager>();
        accounts.Run(accounts.RunInitialization());

        // The start must still be waiting at 5.9 seconds and be over by 6.1, although two calls go
        // unanswered.
        _game.Advance(5.9f);
        Assert.That(accounts.IsInitialized, Is.False);
        _game.Advance(0.2f);
        MainLoop.Current.WaitsForAnswers = true;
        _game.Step(2);

        Assert.That((accounts.IsInitialized, State), Is.EqualTo((true, AsMum)));
        Assert.That(_game.ExpectWarning("HttpStatusCode: 0"), Is.EqualTo(2));
    }

    [Test]
    public void AFailedSignInOrRegistrationChangesNothing()
    {
        SignIn();
        _cloud.Add("dad@example.org", Password);
        // Makes the third attempt fail after its correct password was accepted. It comes after
        // SignIn, which needs the same call to succeed.
        _cloud.Interfere = call => call.Path.EndsWith("/get") ? new(500) : null;
        // Kept as functions so that each attempt begins once the one before has ended, inside the
        // assertion that expects its exception.
        Func<Task>[] attempts =
        [
            () => Accounts.LoginWithUserCredentials("dad@example.org", "wrong"),
            () => Accounts.RegisterNewUser("dad@example.org", Password),
            () => Accounts.LoginWithUserCredentials("dad@example.org", Password),
        ];
        foreach (var attempt in attempts)
        {
            Assert.Throws<ApiErrorException>(() => Finish(attempt()));
            Assert.That(State, Is.EqualTo(AsMum));
        }
    }

    [Test]
    public void ALateAnswerToTheDeviceDoesNotSignAGrownUpOut()
    {
        var late = new TaskCompletionSource();
        // The late user has no email, so State would read "device" if this answer replaced the
        // grown-up's session.
        _cloud.Interfere = call => call.Path.EndsWith("deviceIdentifier")
            ? new(200, """{"accessToken":"late","user":{"id":9}}""") { After = late.Task }
            : null;
        MainLoop.Current.WaitsForAnswers = false;
        var device = Accounts.AuthenticateWithDeviceId();
        var grownUp = Accounts.LoginWithUserCredentials(Email, Password);
        // By the time that these have come and gone, the grown-up would be signed in.
        for (var call = 0; call < 10; call++)
        {
            var status = Accounts.KCloudClient!.GetStatus();
            MainLoop.Current.WaitUntil(() => status.IsCompleted);
        }

        late.SetResult();
        MainLoop.Current.WaitsForAnswers = true;
        Finish(device);
        Finish(grownUp);
        Assert.That(State, Is.EqualTo(AsMum));
    }

    /// <summary>
    /// The school's list shows the tidying: property names are read in either case, the null entry
    /// and the second "a" go, the first "a" keeps its name, and this device is appended. In the
    /// last row a rewrite would show, since written lists carry a userType.
    /// </summary>
    [TestCase(null, $$"""{"userType":null,"devices":[{{Here}}]}""", TestName = "The first device makes the list")]
    [TestCase("""{"UserType":"educator","Devices":[{"ID":"a","FriendlyName":"One"},null,{"ID":"a","FriendlyName":"Two"}]}""",
        $$"""{"userType":"educator","devices":[{"id":"a","friendlyName":"One"},{{Here}}]}""",
        TestName = "A school's list is tidied")]
    [TestCase("""{"devices":[{"id":"here"}]}""", """{"devices":[{"id":"here"}]}""",
        TestName = "A list that has the device is not written")]
    public void SigningInPutsTheDeviceOnTheList(string? before, string after)
    {
        if (before != null)
            _mum.Store["DeviceData"] = before;
        SignIn();
        Restart();
        Assert.That((_mum.Store["DeviceData"], Accounts.IsEducationAccount), Is.EqualTo((after, after.Contains("educator"))));
    }

    [Test]
    public void ASchoolIsKnownWithoutANetworkUntilTheCloudSaysOtherwise()
    {
        _mum.Store["DeviceData"] = """{"userType":"educator"}""";
        SignIn();
        // With the list out of reach, the account type has to come from what the previous game
        // stored.
        _cloud.Interfere = call => call.Path.EndsWith("/get") ? new(503) : null;
        Restart();
        _game.ExpectWarning("Could not sign in");
        Assert.That(Accounts.IsEducationAccount);

        (_cloud.Interfere, _mum.Store["DeviceData"]) = (null, "{}");
        Restart();
        Assert.That(Accounts.IsEducationAccount, Is.False);
    }

    /// <summary>
    /// A damaged LOCAL_USER still leaves the token to sign in with; a damaged TOKEN makes the start
    /// fall back to the device.
    /// </summary>
    [TestCase("LOCAL_USER", AsMum)]
    [TestCase("TOKEN", AsDevice)]
    public void ADamagedSecretCountsAsNone(string key, string state)
    {
        SignIn();
        CredentialStore.Current.Set(key, "{\"accessT");
        Restart();
        _game.ExpectWarning($"The stored {key} cannot be read");
        Assert.That(State, Is.EqualTo(state));
    }

    [Test]
    public void ARowRemovesAnotherDeviceButNotThisOne()
    {
        _mum.Store["DeviceData"] = """{"devices":[{"id":"a"}]}""";
        SignIn();
        _game.AddDialogs("Dialog");
        var row = _game.Spawn("DeviceRow", HeadlessGame.Find("Dialog")).Find<Pelmora.Parents.DeviceView>()!;
        // Removing "a" leaves this device alone on the list, and removing "here" must then change
        // nothing, so one expected text serves both rounds.
        foreach (var id in new[] { "a", "here" })
        {
            row.DeviceId = id;
            _game.Tap(row.RemoveButton);
            _game.Step();
            Assert.That(_mum.Store["DeviceData"], Is.EqualTo($$"""{"userType":null,"devices":[{{Here}}]}"""));
        }
    }

    /// <summary>
    /// Order matters where several rules are broken: "a" against "A" is also too short, but the
    /// mismatch is named. "12345!--" passes without a letter, having three characters that are no
    /// digits, while "123456!a" has two and fails.
    /// </summary>
    [TestCase("", "", "", "email-empty")]
    [TestCase("mum", "", "", "email-invalid")]
    [TestCase(Email, "", "x", "password-empty")]
    [TestCase(Email, "a", "A", "password-not-matched")]
    [TestCase(Email, "ab1!", "ab1!", "password-too-short")]
    [TestCase(Email, "abcdefgh", "abcdefgh", "password-insufficient-numbers")]
    [TestCase(Email, "12345678", "12345678", "password-insufficient-special")]
    [TestCase(Email, "123456!a", "123456!a", "password-insufficient-letters")]
    [TestCase(Email, "12345! a", "12345! a", "password-invalid")]
    [TestCase(Email, "12345!--", "12345!--", null)]
    public void TheFirstBrokenRuleIsNamed(string email, string password, string again, string? key) =>
        Assert.That(Accounts.GetRegistrationError(email, password, again), Is.EqualTo(key));

    [Test]
    public void AMaintenanceWindowHasNeitherOfItsEnds()
    {
        _cloud.Maintenance = (_cloud.Now.AddSeconds(10), _cloud.Now.AddSeconds(12));
        Restart();
        // The query is lazy: the clock moves while the assertion reads it. Of 10, 11 and 12
        // seconds just 11 counts as closed, so both bounds are exclusive.
        var closed = new[] { 10, 11, 12 }.Where(seconds =>
        {
            _game.App.Clock.SetUtc(_cloud.Now.AddSeconds(seconds));
            return Accounts.InMaintenanceWindow;
        });
        Assert.That(closed, Is.EqualTo(new[] { 11 }));
    }

    /// <summary>
    /// A missing session gives "nobody" and a user without an email gives "device"; a session
    /// without a user would throw.
    /// </summary>
    private static string Who(UserAuthenticatedResponse? session) => session == null ? "nobody" : session.User!.Email ?? "device";

    /// <summary>
    /// Leaves the account manager out, so that a test can change settings before the manager
    /// starts.
    /// </summary>
    private HeadlessGame NewGame()
    {
        var game = new HeadlessGame(dataFolder: _folder);
        game.Device.Id = "here";
        game.App.Clock.SetUtc(_cloud.Now.AddHours(_hoursFast));
        _cloud.Connect();
        return game;
    }

    private void Start()
    {
        _game = NewGame();
        _game.Add<AccountManager>();
    }

    private void Restart(int hoursLater = 0)
    {
        // The old game closes before the clock moves, so it never sees the later time. The cloud
        // keeps its accounts, recorded calls and Interfere.
        _game.Dispose();
        _cloud.Now = _cloud.Now.AddHours(hoursLater);
        Start();
    }

    private void SignIn() => Finish(Accounts.LoginWithUserCredentials(Email, Password));

    private void Finish(Task task)
    {
        _game.Until(() => task.IsCompleted);
        // Rethrows the task's own exception instead of an AggregateException, which the tests
        // expecting ApiErrorException rely on.
        task.GetAwaiter().GetResult();
    }
}
