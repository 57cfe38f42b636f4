using System.Text.Json.Nodes;
using Pelmora.Engine.Files;
using Pelmora.Engine.Running;
using static Pelmora.Backend.BackendManager;

namespace Pelmora.Tests.Backend;

public sealed class HostedBackendTests
{
    private const string Copy = "USERS/user1/MEMBERS";

    private StandInBackend _backend = null!;
    private string _folder = "";

    private static FirebaseBackendManager Manager => Managers.BackendManager;
    private static SaveManager Saves => Managers.SaveManager;

    [SetUp]
    public void Begin() => (_backend, _folder) = (new(), Directory.CreateTempSubdirectory("pelmora-hosted-").FullName);

    [TearDown]
    public void End()
    {
        _backend.Dispose();
        Directory.Delete(_folder, true);
    }

    [TestCase(false, "user1", TestName = "The next start is the same user")]
    [TestCase(true, "user2", TestName = "A user whom the backend has forgotten is replaced, and the saves stay")]
    public void NextStart(bool isForgotten, string user)
    {
        // Disposed before the next start, because both games use the same folder.
        using (var first = Start(_folder))
            SaveEggs(first, 9);
        // Without its refresh token the old user cannot be signed in again, so the start creates
        // user2 and the local save has to be copied to that user's path.
        if (isForgotten)
            _backend.RefreshTokens.Clear();

        using var game = Start(_folder);
        Assert.That(game.App.Clock.Seconds, Is.LessThan(1), "Nobody waits for a configuration that has come.");
        Assert.That(Manager.User?.UserId, Is.EqualTo(user));
        // The copy is written beside the start, so it may not be there yet.
        game.Until(() => _backend.Tree.ContainsKey($"USERS/{user}/MEMBERS"));
        Assert.That(EggsIn($"USERS/{user}/MEMBERS"), Is.EqualTo(9));
    }

    [Test]
    public void ASecondComputerWithTheSameUserGetsTheSavesAndNoSecretIsTold()
    {
        _backend.Add("kim@example.org", "secret-word");
        // Started without the shared folder, so the second game can get these saves from the
        // backend alone.
        using (var first = Start())
        {
            SignInAsKim(first);
            Play(first, Saves.Reset());
            SaveEggs(first, 9);
        }

        using (var second = Start(_folder))
        {
            SignInAsKim(second);
            // Saved before this computer has read the copy. The 3 must stay local, and the reset
            // below then replaces it with the 9.
            SaveEggs(second, 3);
            Assert.That(EggsIn(Copy), Is.EqualTo(9), "A copy is not written over before it was read.");
            Play(second, Saves.Reset());
            Assert.That(Saves.SaveFile!.Rewards.Eggs, Is.EqualTo(9));
            // The password contains "secret", so this search, like the one through the files,
            // would find it.
            Assert.That(second.Logged, Has.None.Contain("secret"));
        }

        Assert.That(Directory.GetFiles(_folder, "*", SearchOption.AllDirectories).Select(File.ReadAllText),
            Has.None.Contain("secret"));

        static void SignInAsKim(HeadlessGame game) =>
            Play(game, Manager.AutoAuthenticateWithEmail("kim@example.org", "secret-word"));
    }

    [Test]
    public void WhatALaterVersionWroteSurvivesAPushButNotANewStart()
    {
        // Holds "Boats" and "_pearls" beside the eggs. A normal save must change the eggs from 5
        // to 8 and keep the other two, whereas clearing the save data replaces the whole copy.
        _backend.Tree[Copy] = """{"Boats":[1,2],"Rewards":{"_eggs":5,"_pearls":7}}""";
        using var game = Start();
        SaveEggs(game, 8);

        var copy = JsonNode.Parse(_backend.Tree[Copy])!;
        Assert.That((copy["Boats"]?.ToJsonString(), (int?)copy["Rewards"]!["_pearls"], EggsIn(Copy)),
            Is.EqualTo(("[1,2]", 7, 8)));
        Play(game, Saves.ClearPlayerSaveData());
        Assert.That(_backend.Tree[Copy], Does.Not.Contain("Boats"));
    }

    [TestCase(true, TestName = "A token that has run out is renewed once for all who need it")]
    [TestCase(false, TestName = "So is one that is refused before its time")]
    public void Renewal(bool hasRunOut)
    {
        using var game = Start();
        // The start writes its copies beside the game.
        game.Until(() => _backend.Tree.Count == 2);
        game.Advance(1);
        // The backend now refuses the token the game holds. With the clock moved an hour as well,
        // the game can see the expiry itself; otherwise it learns of it from the refusal.
        _backend.IdTokens.Clear();
        if (hasRunOut)
            game.App.Clock.SetUtc(game.App.Clock.UtcNow.AddHours(1));

        List<StatusCode> answers = [];
        // Both requests start before either is answered, so they need a new token at the same time
        // and have to share one renewal.
        Manager.GetPlayerData((_, status, _) => answers.Add(status));
        Manager.GetAdminData((_, status, _) => answers.Add(status));
        game.Until(() => answers.Count == 2);

        Assert.That(answers, Is.All.EqualTo(StatusCode.eSuccess));
        Assert.That(_backend.Calls.Count(call => call.Path.StartsWith("/tokens")), Is.EqualTo(1));
    }

    [Test]
    public void AnOldSaveNeverOvertakesANewOne()
    {
        using var game = Start();
        // The start writes its copies beside the game.
        game.Advance(1);
        var slow = new TaskCompletionSource();
        // Holds back the answer to the first save; the later ones contain other numbers and are
        // answered normally.
        _backend.Interfere = call => call.Body.Contains("\"_eggs\":1") ? new(204) { After = slow.Task } : null;
        var before = _backend.Calls.Count;
        // Lets the game go on stepping while the first answer is outstanding.
        MainLoop.Current.WaitsForAnswers = false;
        List<StatusCode> answers = [];
        for (var eggs = 1; eggs <= 4; eggs++)
        {
            Saves.SaveFile!.Rewards.Eggs = eggs;
            // Not waited for, so that saves 2 to 4 are requested while the first is still under
            // way.
            Manager.Run(Manager.WritePlayerData((status, _) => answers.Add(status)));
            game.Step();
        }

        slow.SetResult();
        MainLoop.Current.WaitsForAnswers = true;
        game.Until(() => answers.Count == 4);
        // Four saves make two calls: the held one with 1 egg, then a single one with the latest
        // state, 4. The skipped saves still report success.
        Assert.That((EggsIn(Copy), _backend.Calls.Count - before), Is.EqualTo((4, 2)));
        Assert.That(answers, Is.All.EqualTo(StatusCode.eSuccess));
    }

    [TestCase("page", StatusCode.eError)]
    [TestCase("cut", StatusCode.eError)]
    [TestCase("huge", StatusCode.eError)]
    [TestCase("denied", StatusCode.eError)]
    [TestCase("silent", StatusCode.eCanceled)]
    public void ABadAnswerIsNoSuccess(string trouble, StatusCode expected)
    {
        using var game = Start();
        // Four answers arrive but cannot be used, and one never comes. The huge one holds 9 << 20
        // = 9,437,184 characters in a single value, so the size alone is what makes it fail.
        var answer = trouble switch
        {
            "page" => new WebAnswer(200, "<html>Please sign in to the hotel's network</html>"),
            "cut" => WebAnswer.Json("""{"LanguageId":"de"}""") with { CutAfterBytes = 5 },
            "huge" => WebAnswer.Json($$"""{"LanguageId":"{{new string('x', 9 << 20)}}"}"""),
            "denied" => WebAnswer.Json("""{"error":"Permission denied"}""", 401),
            _ => WebAnswer.Never,
        };
        // Limited to the tree, so signing in is not disturbed.
        _backend.Interfere = call => call.Path.StartsWith("/tree") ? answer : null;
        MainLoop.Current.WaitsForAnswers = trouble != "silent";

        List<StatusCode> answers = [];
        Manager.GetPlayerData((_, status, _) => answers.Add(status));
        Manager.Run(Manager.WritePlayerData((status, _) => answers.Add(status)));
        // Long enough for the silent case to reach its time limit; the others have failed by then.
        game.Advance(8.1f);

        // Two entries, as the read and the write must each report the trouble exactly once.
        Assert.That(answers, Is.EqualTo(new[] { expected, expected }));
        Assert.That(game.Logged, Has.None.Contain("secret"));
    }

    [Test]
    public void ASilentBackendKeepsTheFirstScreenNoLongerThanItsLimit()
    {
        _backend.Interfere = _ => WebAnswer.Never;
        using var game = new HeadlessGame();
        _backend.Connect();
        MainLoop.Current.WaitsForAnswers = false;
        game.Start();

        // The saves must be ready within 9 seconds although the sign-in gets no answer; after that
        // the remaining managers still have to finish.
        game.Until(() => Managers.SaveManager.IsInitialized, seconds: 9);
        game.ExpectWarning("Authenticate User: Anonymous Failed: Server Timed Out!");
        game.Until(() => ManagerDirector.Inst!.InitState == InitState.Initialized);
    }

    [Test]
    public void SecretsAreNotSentInTheClear()
    {
        using var game = new HeadlessGame();
        _backend.Connect();
        // Changed before the manager is added, because the address is checked as it starts. No
        // call at all may leave the game.
        ServiceSettings.Current.HostedBackend.DatabaseAddress = "http://example.org";
        game.Add<FirebaseBackendManager>();

        game.ExpectWarning("is no https address");
        Assert.That((Manager.FirebaseActive, _backend.Calls.Count), Is.EqualTo((false, 0)));
    }

    [Test]
    public void ConfigurationIsTriedUntilItComesAndHoldsAtTheNextStart()
    {
        (_backend.Config["SSO"], _backend.Config["Price"]) = ("Off", "1,5");
        Func<WebCall, WebAnswer?> down = call => call.Path.StartsWith("/config") ? new(503, "<html>") : null;
        _backend.Interfere = down;
        using (var game = Start(_folder))
        {
            game.Advance(11);
            _backend.Interfere = null;
            // The backend answers again from second 11, but nothing is fetched by second 39 and
            // the values are there by 41, so the next attempt falls between those two.
            game.Advance(28);
            Assert.That(Manager.GetRemoteConfigValueString("SSO"), Is.Empty);
            game.Advance(2);
            // The comma is read as a group separator, as in .NET's invariant culture, which turns
            // "1,5" into 15.
            Assert.That((Manager.GetRemoteConfigValueString("SSO"), Manager.GetRemoteConfigValueDouble("Price")),
                Is.EqualTo(("Off", 15)));
            Assert.That(game.TakeComplaints(), Is.All.Contain("503"));
        }

        // The configuration is down again, so the value has to come from what the first game left
        // in the folder.
        _backend.Interfere = down;
        using var offline = Start(_folder);
        Assert.That(Manager.GetRemoteConfigValueString("SSO"), Is.EqualTo("Off"));
        offline.TakeComplaints();
    }

    [TestCase("sendSupportEmail", true)]
    [TestCase("answersNothing", null)]
    [TestCase("unknown", null)]
    public void AFunctionGivesItsResultOrFails(string name, bool? result)
    {
        // Gives true just when the argument arrives unchanged, so the result also checks what was
        // sent.
        _backend.Functions["sendSupportEmail"] = data => (string?)data["emailBody"] == "Hello";
        _backend.Functions["answersNothing"] = _ => null;
        using var game = Start();

        var calling = Manager.CallCloudFunction<bool>(name, new Dictionary<string, object> { ["emailBody"] = "Hello" });
        game.Until(() => calling.IsCompleted);

        // An IOException counts as null, the expected value for a missing function or an empty
        // answer. Reading Result rethrows other failures, so they break the test.
        Assert.That(calling.Exception?.InnerException is IOException ? (bool?)null : calling.Result, Is.EqualTo(result));
    }

    [TestCase(true, "new@example.org", "secret-word", StatusCode.eSuccess, AuthenticationType.Email)]
    [TestCase(true, "kim@example.org", "secret-word", StatusCode.eError, AuthenticationType.Anonymous)]
    [TestCase(false, "kim@example.org", "secret-word", StatusCode.eSuccess, AuthenticationType.Email)]
    [TestCase(false, "kim@example.org", "secret-slip", StatusCode.eError, AuthenticationType.Anonymous)]
    [TestCase(false, null, null, StatusCode.eCanceled, AuthenticationType.Anonymous)]
    public void TheFormWaitsForTheGrownUpAndFreesTheWayAfterwards(
        bool isNew, string? email, string? password, StatusCode status, AuthenticationType type)
    {
        _backend.Add("kim@example.org", "secret-word");
        using var game = Start();
        game.AddDialogs("Dialog");
        List<StatusCode> answers = [];
        Manager.Run(Manager.AuthenticateUser(AuthenticationType.Email, isNew, (answer, _) => answers.Add(answer)));
        // Ten seconds without input must not end the attempt, since a person is filling in the
        // form.
        game.Advance(10);
        // Refused at once while the form is open, which is why eCanceled is the first answer in
        // the list.
        Manager.AuthenticateAnonymously((answer, _) => answers.Add(answer));
        game.ExpectWarning("already attempting authentication");

        // A row without an email closes the form; the others submit it.
        var form = Managers.DialogManager.GetDialog<AcountInfo_Ctrl>("AccountInfoDialog")!;
        (form.User.Content, form.Password.Content) = (email ?? "", password ?? "");
        (email == null ? form.HandleClose : (Action)form.HandleSubmit)();
        game.Advance(1);
        // Answered with eNotSupported instead of eCanceled, which shows that the finished form no
        // longer blocks other attempts.
        Manager.AuthenticateWithGoogle((answer, _) => answers.Add(answer));

        Assert.That(answers, Is.EqualTo(new[] { StatusCode.eCanceled, status, StatusCode.eNotSupported }));
        // A failed or closed form leaves the anonymous user signed in.
        Assert.That(Manager.CurrentAuthType, Is.EqualTo(type));
        Assert.That(game.Logged, Has.None.Contain("secret"));
    }

    /// <summary>
    /// The steps run on the save manager, even those that come from the backend manager, so the
    /// game must contain one.
    /// </summary>
    private static void Play(HeadlessGame game, IEnumerator<Step> steps)
    {
        var task = Saves.Run(steps);
        game.Until(() => !task.Running);
    }

    /// <summary>
    /// Returns once the save's steps have ended, so callers can look at the backend's copy straight
    /// away.
    /// </summary>
    private static void SaveEggs(HeadlessGame game, int eggs)
    {
        Saves.SaveFile!.Rewards.Eggs = eggs;
        Play(game, Saves.SavePlayerData(force: true));
    }

    /// <summary>
    /// Reads the backend's side, not the game's save. The path must exist already, so tests wait
    /// for it where the copy may come late.
    /// </summary>
    private int EggsIn(string path) => RecordJson.Read<PelmoraSaveFile>(_backend.Tree[path]).Rewards.Eggs;

    /// <summary>
    /// The backend manager goes in first, since the saves and the configuration pass through it. A
    /// user is already signed in on return.
    /// </summary>
    private HeadlessGame Start(string folder = "")
    {
        var game = new HeadlessGame(dataFolder: folder);
        _backend.Connect();
        game.Add<FirebaseBackendManager>();
        game.Add<SaveManager>();
        game.Add<RemoteConfigManager>();
        return game;
    }
}
