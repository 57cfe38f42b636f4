using Pelmora.CloudClient.Http;

namespace Pelmora.Tests.Backend;

public sealed class AnalyticsTests
{
    private StandInCloud _cloud = null!;
    private StandInBackend _backend = null!;

    [SetUp]
    public void Begin() => (_cloud, _backend) = (new(), new());

    [TearDown]
    public void End()
    {
        _cloud.Dispose();
        _backend.Dispose();
    }

    [Test]
    public void EachOutputGetsTheEventInItsOwnForm()
    {
        using var game = Start();
        // One character over the hosted backend's limit of 40: that output gets a cut name and an
        // error is logged, while the cloud gets all 41.
        var name = new string('x', 41);
        var parameters = new Dictionary<string, object> { ["name"] = "Red", ["completed"] = true };
        Managers.AnalyticsManager.AddTimeParameters(parameters, 35.5f);
        Managers.AnalyticsManager.LogEvent(name, parameters);
        game.Step();

        game.ExpectError("Truncating");
        var (hosted, cloud) = (_backend.Events.Single(), _cloud.Events.Single());
        Assert.That(hosted["events"]![0]!["name"]!.ToString(), Is.EqualTo(name[..40]));
        // Compares values in order. For the hosted backend true becomes 1, and the 35.5 seconds
        // appear both as a number and as the bin "30-40 seconds".
        Assert.That(hosted["events"]![0]!["params"]!.AsObject().Select(pair => pair.Value!.ToString()),
            Is.EqualTo(new[] { "Red", "1", "35.5", "30-40 seconds", "<unknown>" }));
        Assert.That((string?)hosted["user_properties"]!["PlatForm"]!["value"], Is.EqualTo("Android"));
        Assert.That(((string?)cloud["eventType"], (string?)cloud["context"]!["user"]!["PlatForm"]),
            Is.EqualTo((name, "Android")));
        Assert.That((string?)cloud["context"]!["params"]!["timestamp"], Does.StartWith("2026-03-01T10:00"));
    }

    [Test]
    public void OneDrawDecidesForAllOutputs()
    {
        // Percent is a fraction: 0 lets nothing through and 0.5 about half. An event that is not
        // listed is not throttled.
        _backend.Config["AnalyticsData"] = """{"AnalyticsThrottle":[{"Id":"Never","Percent":0},{"Id":"Half","Percent":0.5}]}""";
        using var game = Start();
        // Run by hand after Start, so that the throttle table above is in force before the first
        // event.
        Managers.AnalyticsManager.Run(Managers.AnalyticsManager.RunSetup());
        List<string> passed = [];
        EngineAnalytics.Current.Received += (name, _) => passed.Add(name);
        foreach (var name in Enumerable.Repeat("Half", 20).Append("Never").Append("Unlisted"))
            Managers.AnalyticsManager.LogEvent(name);
        game.Step();

        // The count includes "Unlisted", so 3 to 17 of the 20 "Half" events may pass. With
        // independent even draws, a result outside that range comes about once in 2,500 runs.
        Assert.That(passed, Has.Count.InRange(4, 18).And.Member("Unlisted").And.No.Member("Never"));
        // Were the draw repeated for each output, the numbers of "Half" events would usually
        // differ.
        Assert.That(_cloud.Events.Select(sent => (string?)sent["eventType"]), Is.EquivalentTo(passed));
        Assert.That(_backend.Events.Select(sent => (string?)sent["events"]![0]!["name"]), Is.EquivalentTo(passed));
    }

    [TestCase(false, TestName = "A refused token is renewed, and the grown-up stays signed in")]
    [TestCase(true, TestName = "A refused session makes way for the device's")]
    public void RefusedEvents(bool isRevoked)
    {
        _cloud.Add("kim@example.org", "word");
        using var game = Start();
        var signingIn = Managers.AccountManager.LoginWithUserCredentials("kim@example.org", "word");
        game.Until(() => signingIn.IsCompleted);
        // A revoked session cannot be renewed, which leaves the device's own sign-in as the way
        // on.
        if (isRevoked)
            _cloud.RevokeSessions();
        _cloud.Interfere = call => call.Body.Contains("Lost") ? StandInCloud.Refusal(401, ApiErrorCode.TokenInvalid) : null;

        // Both go out in the same step, so two refusals arrive for one session.
        foreach (var name in new[] { "Lost", "Lost" })
            Managers.AnalyticsManager.LogEvent(name);
        // Leaves time for the renewal or the device's sign-in before the next event is sent.
        game.Advance(1);
        Managers.AnalyticsManager.LogEvent("Next");
        game.Step();

        Assert.That(_cloud.Events.Select(sent => (string?)sent["eventType"]), Is.EqualTo(new[] { "Next" }));
        Assert.That(Managers.AccountManager.IsCredentialAuthenticated, Is.EqualTo(!isRevoked));
    }

    [Test]
    public void ADeviceWhoseSessionCannotBeRenewedSignsInAnew()
    {
        using var game = Start();
        // Without an expiry the game cannot tell by date that the session is beyond renewal; it
        // has to find out from the cloud.
        Managers.AccountManager.KCloudClient!.Accounts.LocalUser.Session!.RefreshTokenExpiresAt = null;
        _cloud.RevokeSessions();
        foreach (var name in new[] { "Lost", "Next" })
        {
            Managers.AnalyticsManager.LogEvent(name);
            // Two steps let the sign-in that follows the first refusal finish before "Next" is
            // logged.
            game.Step(2);
        }

        Assert.That(_cloud.Events.Select(sent => (string?)sent["eventType"]), Is.EqualTo(new[] { "Next" }));
    }

    [Test]
    public void AVisitIsReportedOnceWithItsRoundsAndNothingClaimsToBeSent()
    {
        using var game = new HeadlessGame();
        List<IReadOnlyDictionary<string, object>> visits = [];
        // The conditional list keeps mini-game visits and adds nothing for other events.
        EngineAnalytics.Current.Received += (name, parameters) =>
            visits.AddRange(name == "MINI_GAME_PLAYED" ? [parameters!] : []);
        game.Start("Coloring");
        game.Until(() => Launch.IsIdle);
        FirstDay.Skip();
        // A total that exists before the dust is added; the report must show the 2 points of this
        // visit, not the sum.
        SaveUtil.Rewards.TotalRewards = 3;
        Managers.RewardManager.AddCreativityDust(2);
        // Both signals count as rounds, whichever value they carry, hence the 2 in the report.
        Signal.Send(SignalType.MiniGameRoundFinished, false);
        Signal.Send(SignalType.MiniGameRoundFinished, true);
        game.Advance(11);
        // Leaving the game ends the visit. The second move is there to catch a repeated report, on
        // which Single would throw.
        foreach (var location in new[] { "BookBrowser", "TracingBrowser" })
        {
            Managers.LocationManager.GoTo(location);
            game.Until(() => Launch.IsShowing(location) && Launch.IsIdle);
        }

        game.ExpectError("ColoringSaveId is not set");
        string[] keys = ["game_id", "rounds_completed", "creativity_points_awarded", "time_spent_bin", "type"];
        Assert.That(string.Join('|', keys.Select(key => visits.Single()[key])),
            Is.EqualTo("Coloring|2|2|10-20 seconds|FreeDraw"));
        Assert.That(game.Logged, Has.None.Contain("Send Firebase").And.None.Contain("to send event"));
    }

    [Test]
    public void AttributionStartsOnlyAfterItsLimitsAndKnowsTheUser()
    {
        using var game = new HeadlessGame();
        _backend.Connect();
        List<string> calls = [];
        // Subscribed before the game starts, or the earliest calls would be missed.
        AttributionPlatform.Current.Called += calls.Add;
        game.Start();
        game.Until(() => ManagerDirector.Inst!.InitState == InitState.Initialized);

        // The order is part of the check: the limits on data sharing and the user's id have to be
        // set before Initialize.
        Assert.That(calls,
            Is.EqualTo(new[] { "LimitDataSharing True", "RegisterAppForAdNetworkAttribution", "TrackingUnder13",
                "SetCustomUserId user1", "Initialize" }));
    }

    /// <summary>
    /// A bin includes its lower bound: 59.9 is still in the last ten-second bin, and 60 opens the
    /// minute bins.
    /// </summary>
    [TestCase(0, ExpectedResult = "0-10 seconds")]
    [TestCase(59.9f, ExpectedResult = "50-60 seconds")]
    [TestCase(60, ExpectedResult = "1-2 minutes")]
    public string Bins(float seconds) => AnalyticsManager.GetTimeSpentBin(seconds);

    private HeadlessGame Start()
    {
        var game = new HeadlessGame();
        game.Device.IsOnline = true;
        _cloud.Connect();
        _backend.Connect();
        game.Add<FirebaseBackendManager>();
        game.Add<AnalyticsManager>();
        game.Add<AccountManager>();
        game.Add<RemoteConfigManager>();
        return game;
    }
}
